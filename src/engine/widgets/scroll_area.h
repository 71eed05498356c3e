// Lets content slide below the window of a clipped panel.
#pragma once

#include "engine/base/enum_names.h"
#include "engine/maths/shapes.h"
#include "engine/objects/scene_object.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/progress_bar.h"

namespace engine {

class CenterOnChild;

// Moves the panel's object one way and its clip offset the other, so that the window stays in place, and brings the
// scroll bars of the object up to date.
void SlideContent(const SceneObject& panel, const Vector3& way);
// Brings content that comes to rest onto whole units, where its pictures and letters are sharp.
void SettleContent(const SceneObject& panel);

// The base of scroll views; stands beside the panel. Follows touches, glides on when they end, slides with the mouse
// wheel, and brings back content that leaves its limits. Its settings have the names that templates write.
class ScrollArea : public Component {
 public:
    NAMED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom);
    NAMED_ENUM(DragEffect, None, Momentum, MomentumAndSpring);
    NAMED_ENUM(ShowCondition, Always, OnlyIfNeeded, WhenDragging);

    Movement movement = Movement::Horizontal;
    Vector2 customMovement{1, 0};  // the weights of both axes for Custom
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    bool restrictWithinPanel = true;
    bool disableDragIfFits = false;
    bool smoothDragStart = true;    // no jump by the way that a touch makes before it counts as a drag
    bool edgeDragEmulation = true;  // half speed beyond the limits
    float scrollWheelFactor = 0.25f;
    float momentumAmount = 35;
    // May be missing.
    Ref<ProgressBar> horizontalScrollBar, verticalScrollBar;
    ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;
    // The corner or side of the content that ResetPosition puts into the window.
    Pivot contentPivot = Pivot::TopLeft;

    // Objects that are inactive only because they lie far outside the window. They count as content.
    std::vector<Ref<SceneObject>> Culled;

    Multicast<> onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;
    // Decides where the content comes to rest after a release, while it is there.
    Ref<CenterOnChild> centerOnChild;

    // What widgets inside the content hear of touches.
    void Press(bool pressed);
    void Drag();
    void Scroll(float delta);

    Ref<engine::Panel> Panel() const { return Host().Get<engine::Panel>(); }
    bool IsDragging() const { return m_Pressed && m_DragStarted; }
    // The way of one drag step, in the world.
    const Vector3& CurrentMomentum() const { return m_Momentum; }
    void SetCurrentMomentum(const Vector3& momentum);
    bool CanMoveHorizontally() const;
    bool CanMoveVertically() const;
    // The box around all widgets of the content, in own space. Kept until InvalidateBounds.
    const engine::Bounds& Bounds() const;
    void InvalidateBounds() { m_Bounds.reset(); }
    // Whether the content is larger than the window.
    bool ShouldMoveHorizontally() const;
    bool ShouldMoveVertically() const;
    bool ShouldMove() const { return !disableDragIfFits || SticksOut(); }

    // The way that brings a box of content inside the limits.
    virtual Vector3 CalculateConstrainOffset(Vector2 min, Vector2 max) const;
    // True when the content had to be moved.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    void DisableSpring();

    // Moves the content by local units, and by a way in the world.
    void MoveRelative(const Vector3& way);
    void MoveAbsolute(const Vector3& way);
    // Both shares are from 0 to 1: from the left and from the top.
    void SetDragAmount(float x, float y, bool updateScrollbars);
    void ResetPosition();
    // Moves the content to where the bars stand.
    void UpdatePosition();
    void UpdateScrollbars(bool recalculateBounds = true);
    // Shows on one bar how much content lies before the window and after it.
    void UpdateScrollbars(const Ref<ProgressBar>& bar, float contentMin, float contentMax, float contentSize,
                          float viewSize, bool inverted);

    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;

 protected:
    // Some content lies outside the window, along an axis on which it can move.
    bool SticksOut() const;

 private:
    void OnScrollBar();
    void Grab();
    void LetGo();
    void Follow(const Vector3& way);
    void Glide(float seconds);
    void ComeToRest();
    void FadeScrollbars(float seconds);
    // The part of a way in own space that the kind of movement allows.
    Vector3 Allowed(const Vector3& way) const;
    bool Restricts() const { return restrictWithinPanel && Panel() && Panel()->Clipping() != Clipping::None; }

    static constexpr int NoTouch = -10;

    mutable std::optional<engine::Bounds> m_Bounds;
    Ref<SceneObject> m_Held;  // the object by which the user drags the content
    Plane m_DragPlane;
    Vector3 m_LastPoint;  // of the drag, on the plane
    Vector3 m_Momentum;
    float m_Scroll = 0;  // of the wheel, still to come
    Vector2 m_DragStartOffset;
    int m_DragId = NoTouch;
    bool m_Pressed = false, m_DragStarted = false;
    bool m_ShouldMove = false;
    bool m_IgnoresBars = false;
};

// The plain kind. Others derive from ScrollArea too, so that a search for one kind never finds another.
class ScrollView final : public ScrollArea {};

}  // namespace engine
