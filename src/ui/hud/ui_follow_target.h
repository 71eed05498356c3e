#pragma once

#include "engine/objects/component.h"
#include "engine/objects/transform.h"

class CDynamicObject;
namespace engine {
class Camera;
}

// Keeps a group of widgets over an object of the world, and hides them while that object is out of sight.
class UIFollowTarget : public engine::Component {
 public:
    // The widgets follow after all cameras have moved.
    static constexpr int LateRank = 1000;

    // This object gives the height; the followed object gives the place.
    engine::Ref<engine::Transform> target;
    // Only the height of the offset counts.
    engine::Vector3 offsetPosition;
    // Without a choice, the main camera and the one that draws this layer.
    engine::Ref<engine::Camera> gameCamera, uiCamera;
    // The widgets are also hidden while the object lies beside the view.
    bool disableIfInvisible = true;

    void Start() override;
    void LateUpdate() override;

    void SetCurrentTarget(const engine::Ref<CDynamicObject>& object) { m_CurrentTarget = object; }
    // Switches all children but the marks, which have setters of their own.
    void SetVisible(bool val);
    void MoveOutOfSight();

 protected:
    // Called after each placement in view.
    virtual void OnUpdate(bool /*isVisible*/) {}

 private:
    bool IsInView(const engine::Vector3& viewportPoint) const;
    void MoveTo(const engine::Vector3& viewportPoint);

    engine::Ref<CDynamicObject> m_CurrentTarget;
    bool mIsVisible = false;
};
