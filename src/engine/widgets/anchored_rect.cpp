/*
 * Keeps rectangles in line with the objects that their sides are anchored to, and works out
 * corners and inherited alpha. ResetAnchors gathers the targets and enters the rectangle in the
 * list of WidgetLayout. FollowAnchors compares a sum of versions with the one last seen and places
 * the sides only when they differ. The placing is done in the parent's space, and the derived
 * class takes over the result in TakeSides. Only gathered targets are watched, which is why a
 * changed anchor needs ResetAnchors.
 */
#include "engine/widgets/anchored_rect.h"

#include "engine/widgets/panel.h"
#include "engine/widgets/widget.h"
#include "engine/widgets/widget_layout.h"
#include "engine/widgets/widget_root.h"

namespace engine {

namespace {

engine::Corners CornersOf(const Vector4& sides) {
    // The sides come as left, bottom, right and top, so corner 0 is the low one and corner 2 the
    // high one; PlaceByAnchors relies on that.
    return {Vector3(sides.x, sides.y), Vector3(sides.x, sides.w), Vector3(sides.z, sides.w), Vector3(sides.z, sides.y)};
}

// Where the anchors of one axis put its two sides.
void Settle(std::optional<float> lowAnchor, std::optional<float> highAnchor, float& low, float& high) {
    // Measured before a side moves, so that a single anchor shifts the rectangle and keeps its
    // size. Sides at 0 and 50 with a low anchor at 20 become 20 and 70. With a high anchor at 15
    // as well, both end at 20, so the size never turns negative.
    float size = high - low;
    if (lowAnchor) {
        low = *lowAnchor;
        high = highAnchor ? std::max(low, *highAnchor) : low + size;
    } else if (highAnchor) {
        high = *highAnchor;
        low = high - size;
    }
}

}  // namespace

engine::Corners AnchoredRect::LocalCorners() const {
    return CornersOf(Sides());
}

engine::Corners AnchoredRect::CornersIn(const Transform* space) const {
    engine::Corners corners = LocalCorners();
    for (Vector3& corner : corners) corner = Placement().ToSpaceOf(space, corner);
    return corners;
}

float AnchoredRect::FinalAlpha() const {
    float alpha = Alpha();
    for (const SceneObject* object = &Host(); object;) {
        for (const auto& component : object->Components()) {
            auto* rect = dynamic_cast<const AnchoredRect*>(component.get());
            // Its own alpha is in the product from the start. A widget of alpha 0.5 below a panel
            // of 0.8 comes to 0.4.
            if (!rect || rect == this) continue;
            // On the same object a widget lies on the panel, and not the other way round.
            if (object != &Host() || dynamic_cast<const Panel*>(rect)) alpha *= rect->Alpha();
        }
        Ref<Transform> parent = object->Placement().Parent();
        object = parent ? &parent->Host() : nullptr;
    }
    return alpha;
}

void AnchoredRect::AlphaChanged() {
    // The final alpha of widgets at or below this object can contain this alpha, so what they have
    // drawn is out of date.
    for (const Ref<Widget>& widget : Host().GetAllInChildren<Widget>()) widget->Invalidate();
}

void AnchoredRect::OnEnable() {
    ResetAnchors();
}

void AnchoredRect::OnDisable() {
    std::erase(Single<WidgetLayout>().Anchored, this);
}

bool AnchoredRect::IsAnchored() const {
    return LeftAnchor.Target || BottomAnchor.Target || RightAnchor.Target || TopAnchor.Target;
}

void AnchoredRect::ResetAnchors() {
    // DependencyVersion starts its sum at 1, so 0 stands for "not placed yet" and makes the next
    // FollowAnchors place the sides if there are targets.
    m_SeenVersion = 0;
    m_Targets.clear();
    for (const Anchor* anchor : {&LeftAnchor, &BottomAnchor, &RightAnchor, &TopAnchor}) {
        auto known = [&](const AnchorTarget& target) { return target.Placement == anchor->Target; };
        if (!anchor->Target || std::any_of(m_Targets.begin(), m_Targets.end(), known)) continue;
        m_Targets.push_back({anchor->Target, anchor->Target->Host().Get<AnchoredRect>()});
    }
    auto& anchored = Single<WidgetLayout>().Anchored;
    // Taken out first, so that repeated calls do not enter the rectangle twice, and one that has
    // lost its anchors or no longer runs stays out.
    std::erase(anchored, this);
    if (IsAnchored() && Running()) anchored.push_back(this);
}

uint64_t AnchoredRect::DependencyVersion() const {
    // All versions only grow, so the sum stays the same when none has changed.
    uint64_t version = 1 + Placement().Version() + m_ShapeVersion + Single<WidgetLayout>().ViewVersion();
    for (const AnchorTarget& target : m_Targets) {
        if (target.Placement) version += target.Placement->Version();
        if (target.Rect) version += target.Rect->m_ShapeVersion;
    }
    return version;
}

bool AnchoredRect::FollowAnchors() {
    if (m_Targets.empty() || DependencyVersion() == m_SeenVersion) return false;
    PlaceByAnchors();
    // Asked again after the placing, because the rectangle's own position and shape are part of
    // the sum. With the number from before, the next call would take its own move for a change.
    m_SeenVersion = DependencyVersion();
    return true;
}

void AnchoredRect::PlaceByAnchors() {
    Ref<Transform> parent = Placement().Parent();
    // Left, bottom, right and top of the target in the parent's space. An object without a rectangle is a point.
    auto sidesOf = [&](const Ref<Transform>& target) {
        Ref<AnchoredRect> rect = target->Host().Get<AnchoredRect>();
        // A target without a rectangle may still be a widget root; then the root's view serves as
        // its sides.
        Ref<WidgetRoot> root = rect ? nullptr : target->Host().Get<WidgetRoot>();
        engine::Corners corners = rect ? rect->LocalCorners() : root ? CornersOf(root->View()) : CornersOf({});
        Vector3 low = target->ToSpaceOf(parent.get(), corners[0]), high = target->ToSpaceOf(parent.get(), corners[2]);
        return Vector4(low.x, low.y, high.x, high.y);
    };
    // The sides lie at whole units, so that pictures and letters stay sharp.
    auto place = [&](const Anchor& anchor, bool horizontal) -> std::optional<float> {
        if (!anchor.Target) return {};
        Vector4 sides = sidesOf(anchor.Target);
        float low = horizontal ? sides.x : sides.y, high = horizontal ? sides.z : sides.w;
        // Adding 0.5 before the floor rounds to the nearest unit. Between 10 and 110, a Relative
        // of 0.5 and an Offset of 3.4 give 63.4, which ends at 63.
        return std::floor(low + (high - low) * anchor.Relative + anchor.Offset + 0.5f);
    };
    // Starts from the present sides, so that an axis without anchors is handed on unchanged.
    Vector4 sides = SidesInParent();
    Settle(place(LeftAnchor, true), place(RightAnchor, true), sides.x, sides.z);
    Settle(place(BottomAnchor, false), place(TopAnchor, false), sides.y, sides.w);
    TakeSides(sides);
}

void AnchoredRect::MoveBy(float x, float y) {
    for (Anchor* anchor : {&LeftAnchor, &RightAnchor}) {
        if (anchor->Target) anchor->Offset += x;
    }
    for (Anchor* anchor : {&BottomAnchor, &TopAnchor}) {
        if (anchor->Target) anchor->Offset += y;
    }
    // The offsets alone would show only at the next placing, and the position alone would be
    // undone by it, so both move by the same way.
    Placement().SetLocalPosition(Placement().LocalPosition() + Vector3(x, y));
    // Offsets are not part of the version sum, so the next placing has to be asked for here.
    m_SeenVersion = 0;
}

}  // namespace engine
