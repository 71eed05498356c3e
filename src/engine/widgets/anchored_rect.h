// The base of widgets and panels: a rectangle whose sides can follow other objects.
#pragma once

#include <array>
#include <vector>

#include "engine/objects/component.h"

namespace engine {

class AnchoredRect;

// One side of a rectangle that follows another object.
struct Anchor {
    Ref<Transform> Target;  // none: the side is free
    float Relative = 0;     // 0 at the target's left or bottom side, 1 at its right or top side
    float Offset = 0;       // units from there, to the right or upwards
};

// The corners of a rectangle, always in this order: bottom-left, top-left, top-right, bottom-right.
using Corners = std::array<Vector3, 4>;

class AnchoredRect : public Component {
 public:
    // Two anchored sides of an axis stretch the rectangle, a single one moves it. Call ResetAnchors after a change.
    Anchor LeftAnchor, BottomAnchor, RightAnchor, TopAnchor;
    void ResetAnchors();
    bool IsAnchored() const;
    // Follows the anchors now; otherwise it happens before the frame is drawn.
    void UpdateAnchors() { FollowAnchors(); }
    // Moves the rectangle in the parent's space, together with its anchors.
    void MoveBy(float x, float y);

    // Left, bottom, right and top in own space.
    virtual Vector4 Sides() const = 0;
    engine::Corners LocalCorners() const;
    engine::Corners WorldCorners() const { return CornersIn(nullptr); }
    // In another object's space, or in the world for null.
    engine::Corners CornersIn(const Transform* space) const;

    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    // With the alpha of all rectangles above it.
    float FinalAlpha() const;

    void OnEnable() override;
    void OnDisable() override;

 protected:
    // Takes the sides, given in the parent's space. Only the sides of an anchored axis differ from what they were.
    virtual void TakeSides(const Vector4& sides) = 0;
    // Left, bottom, right and top in the parent's space.
    virtual Vector4 SidesInParent() const = 0;
    // The rectangle has another size or shape: rectangles that are anchored to it must follow.
    void ShapeChanged() { ++m_ShapeVersion; }
    // Widgets on this object and below it show another alpha.
    void AlphaChanged();

 private:
    friend class WidgetLayout;

    struct AnchorTarget {
        Ref<Transform> Placement;
        Ref<AnchoredRect> Rect;  // may be missing: then the target is a point
    };

    // Grows whenever something that the sides depend on has changed.
    uint64_t DependencyVersion() const;
    // False when nothing has changed since the last time.
    bool FollowAnchors();
    void PlaceByAnchors();

    std::vector<AnchorTarget> m_Targets;  // each one once
    uint64_t m_SeenVersion = 0;
    uint32_t m_ShapeVersion = 0;
};

}  // namespace engine
