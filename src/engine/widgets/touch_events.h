// Tells objects what touches do to them.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"

namespace engine {

class Camera;

// When a release over the pressed object is a click: always, only while the touch has not moved far, or never.
NAMED_ENUM(ClickMode, Always, UnlessMoved, Never);
NAMED_ENUM(ControlScheme, Mouse, Touch, Controller);

// A finger or the left mouse button, from its press to its release.
struct ActiveTouch {
    int Id = 0;  // the finger id of the touch list
    Vector2 Position;
    // Since the press.
    Vector2 TotalMovement;
    Ref<SceneObject> Pressed;
    Ref<Camera> View;        // that shows the pressed object
    Ref<SceneObject> Under;  // the object below it now
    Ref<SceneObject> Over;   // the object that was told last of this drag above it
    ClickMode Click = ClickMode::Always;
    bool Dragging = false;
    bool MovedFar = false;   // farther than the drag distance, at any time
    bool Cancelled = false;  // taken away, not lifted: it lets go of what it holds, and does no more

    // Where the touch meets a plane of the world, if it came from so many pixels farther left and below.
    std::optional<Vector3> PointOn(const Plane& plane, Vector2 offset = {}) const;
};

// A touch belongs to the object on which it began. `Single<TouchEvents>()` hands it on to all components of that object
// that are TouchHandlers.
class TouchEvents final : public FrameService {
 public:
    // For any object, told before the object itself. The first argument is the object.
    Multicast<Ref<SceneObject>, bool> Press;
    Multicast<Ref<SceneObject>> Click;
    Multicast<Ref<SceneObject>, Vector2> Drag;
    Multicast<Ref<SceneObject>> DragEnd;
    Multicast<Ref<SceneObject>, float> Scroll;

    // In pixels; what moves less is no drag.
    float DragDistance = 10;

    // The touch of the event that is delivered at the moment, else null.
    const std::shared_ptr<ActiveTouch>& Current() const { return m_Current; }
    // The event that is delivered at the moment comes from a touch that was taken away.
    bool IsCancelled() const { return m_Current && m_Current->Cancelled; }
    // The place of the touch, or of the mouse, that was looked at last.
    Vector2 LastPosition() const { return m_LastPosition; }
    // Where that touch, or the mouse, met something in the world.
    const Vector3& LastHitPoint() const { return m_LastHitPoint; }
    ControlScheme Scheme() const;

    // The object below the mouse; null without a mouse.
    const Ref<SceneObject>& Hovered() const { return m_Hovered; }
    // The touches, or the mouse, are over something that takes them.
    bool IsOverWidget() const;
    // Something that is no part of the panel takes the touches at the position of the panel's widget.
    bool IsCovered(const Ref<SceneObject>& widget, const SceneObject& panel);
    // A touch presses this very object.
    bool IsPressed(const Ref<SceneObject>& object) const;
    const Ref<SceneObject>& Selected() const { return m_Selected; }
    void Select(const Ref<SceneObject>& object);
    // Takes all touches away, whatever the fingers do until they are lifted.
    void ClearTouches();

    void OnInput() override;

 private:
    using ActiveTouchPointer = std::shared_ptr<ActiveTouch>;

    void Follow(const Touch& touch);
    void Begin(const ActiveTouchPointer& touch);
    void Move(const ActiveTouchPointer& touch, Vector2 delta);
    void End(const ActiveTouchPointer& touch);
    void DragOver(const ActiveTouchPointer& touch, const Ref<SceneObject>& object);
    void FollowMouse();
    void Hover(const Ref<SceneObject>& object);
    // What takes a touch at this point of the screen, and the camera that shows it.
    std::pair<Ref<SceneObject>, Ref<Camera>> Find(Vector2 position);
    std::span<const RayHit> HitsOf(const Ray& ray, const Camera& view);

    std::vector<ActiveTouchPointer> m_Touches, m_Ended;  // m_Ended: in this frame
    ActiveTouchPointer m_Current;
    Vector2 m_LastPosition;
    Vector3 m_LastHitPoint;
    Ref<SceneObject> m_Hovered, m_Selected;
    std::vector<RayHit> m_Hits = std::vector<RayHit>(64);
};

}  // namespace engine
