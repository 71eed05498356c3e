#pragma once

#include "engine/objects/component.h"
#include "engine/objects/transform.h"

class CDynamicObject;
namespace engine {
class Camera;
}

// Keeps a group of widgets over an object of the world, and out of sight while that is.
class UIFollowTarget : public engine::Component {
 public:
    // After all cameras have moved.
    static constexpr int LateRank = 1000;

    // Gives the height; the followed object gives the place.
    engine::Ref<engine::Transform> target;
    // Only its height counts.
    engine::Vector3 offsetPosition;
    // Where there are none, the main camera and the one that draws this layer.
    engine::Ref<engine::Camera> gameCamera, uiCamera;
    // Also what lies beside the view is out of sight.
    bool disableIfInvisible = true;

    void Start() override;
    void LateUpdate() override;

    void SetCurrentTarget(const engine::Ref<CDynamicObject>& object) { m_CurrentTarget = object; }
    // All children but the marks, which have setters of their own.
    void SetVisible(bool val);
    void MoveOutOfSight();

 protected:
    // After each placement in view.
    virtual void OnUpdate(bool /*isVisible*/) {}

 private:
    bool IsInView(const engine::Vector3& viewportPoint) const;
    void MoveTo(const engine::Vector3& viewportPoint);

    engine::Ref<CDynamicObject> m_CurrentTarget;
    bool mIsVisible = false;
};
