/*
 * Picks a child of the scrolled content and lets a spring pull the panel until that child lies at
 * the wanted place. Start, enabling and the end of a drag all lead to Recenter, which finds the
 * scroll view once, works out a picking point from the momentum, takes the nearest active child
 * and may go on to its neighbour after a long drag. The choice ends in BringTo, which remembers
 * the child, starts the spring and tells onCenter.
 */
#include "engine/widgets/center_on_child.h"

#include "engine/log/log.h"
#include "engine/maths/interpolation.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/panel_spring.h"
#include "engine/widgets/scroll_area.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_tools.h"
#include "engine/widgets/wrap_content.h"

namespace engine {

static Vector3 MiddleOf(const Panel& panel) {
    Vector4 sides = panel.Sides();
    return {(sides.x + sides.z) / 2, (sides.y + sides.w) / 2};
}

void CenterOnChild::OnEnable() {
    // Before the first Attach there is nothing to register with; Recenter, called from Start,
    // makes up for it.
    if (!m_ScrollView) return;
    m_ScrollView->centerOnChild = this;
    Recenter();
}

void CenterOnChild::OnDisable() {
    if (m_ScrollView) m_ScrollView->centerOnChild = nullptr;
}

void CenterOnChild::OnDragFinished() {
    // The handler stays subscribed while the component is disabled, so it has to ask here.
    if (Enabled()) Recenter();
}

Ref<ScrollArea> CenterOnChild::FindScrollView() const {
    return Host().GetInParents<ScrollView>();
}

std::string CenterOnChild::MissingScrollView() const {
    return "CenterOnChild requires ScrollView on a parent object in order to work";
}

bool CenterOnChild::Attach() {
    if (m_ScrollView) return true;
    m_ScrollView = FindScrollView();
    if (!m_ScrollView) {
        LogError(MissingScrollView(), this);
        SetEnabled(false);
        return false;
    }
    m_ScrollView->centerOnChild = this;
    Callback<> finished(this, &CenterOnChild::OnDragFinished);
    // Reached once for a scroll view, as later calls return at the top; otherwise one drag would
    // recentre several times.
    m_ScrollView->onDragFinished += finished;
    for (const auto& bar : {m_ScrollView->horizontalScrollBar, m_ScrollView->verticalScrollBar}) {
        if (bar) bar->DragFinished += finished;
    }
    return true;
}

void CenterOnChild::Recenter() {
    if (!Attach()) return;
    Ref<Panel> panel = m_ScrollView->Panel();
    auto candidates = Candidates();
    // Without candidates the last choice stays and nobody is told, whereas candidates that are all
    // inactive clear it and raise onCenter with null.
    if (!panel || candidates.empty()) return;

    auto nearest = Nearest(candidates, PickingPoint(*panel), panel->Placement());
    if (!nearest) return CenterOn(nullptr);
    Ref<Transform> chosen = candidates[nearest->Place];
    if (Ref<Transform> next = NextPage(candidates, *nearest)) chosen = next;
    CenterOn(chosen);
}

std::vector<Ref<Transform>> CenterOnChild::Candidates() const {
    Ref<Grid> grid = Host().Get<Grid>();
    return grid ? grid->Children() : LastingChildren(Placement());
}

Vector3 CenterOnChild::PickingPoint(const Panel& panel) const {
    // The child that lies at the picking point now would glide to the middle.
    Vector3 momentum = m_ScrollView->CurrentMomentum() * m_ScrollView->momentumAmount;
    Vector3 way = SpringDampen(momentum, 9, 2) * 0.01f;
    const Transform& placement = panel.Placement();
    // The difference of two converted points turns the way into the panel's space without the
    // panel's position. If the content would glide 30 to the right, the child 30 left of the
    // middle is the one to pick.
    Vector3 point = MiddleOf(panel) - (placement.ToLocal(way) - placement.ToLocal({}));
    if (!isOpenMoveRatio) return point;

    Vector4 sides = panel.Sides();
    auto touch = Single<TouchEvents>().Current();
    Vector2 moved = touch ? touch->TotalMovement : Vector2();
    auto place = [&](float low, float high, float way) {
        // For sides from -200 to 200 and a ratio of 0.15, a positive drag gives -200 + 400 * 0.15
        // = -140; a negative one, or none, gives 140. This replaces the glide on that axis.
        return low + std::abs(high - low) * (way > 0 ? MoveRatio : 1 - MoveRatio);
    };
    if (m_ScrollView->movement == ScrollArea::Movement::Horizontal) {
        point.x = place(sides.x, sides.z, moved.x);
    } else if (m_ScrollView->movement == ScrollArea::Movement::Vertical) {
        point.y = place(sides.y, sides.w, moved.y);
    }
    return point;
}

std::optional<CenterOnChild::Choice> CenterOnChild::Nearest(const std::vector<Ref<Transform>>& candidates,
                                                            const Vector3& point, const Transform& panel) const {
    std::optional<Choice> nearest;
    float least = INFINITY;
    size_t active = 0;
    for (size_t i = 0; i < candidates.size(); ++i) {
        if (!candidates[i]->Host().ActiveInTree()) continue;
        // Squared lengths are enough to compare. Of two children equally far away the earlier one
        // wins.
        float distance = (candidates[i]->ToSpaceOf(&panel, {}) - point).SquaredLength();
        if (distance < least) {
            least = distance;
            nearest = {i, active};
        }
        ++active;
    }
    return nearest;
}

Ref<Transform> CenterOnChild::NextPage(const std::vector<Ref<Transform>>& candidates, const Choice& nearest) const {
    auto touch = Single<TouchEvents>().Current();
    // If the drag has already brought another child nearest, that child is the choice and no
    // further page is turned.
    bool staysOnPage = m_Centered && m_Centered == &candidates[nearest.Place]->Host();
    if (nextPageThreshold <= 0 || !touch || !staysOnPage) return nullptr;

    Vector3 moved = Placement().Rotation() * Vector3(touch->TotalMovement);
    float way = moved.Length();
    if (m_ScrollView->movement == ScrollArea::Movement::Horizontal) way = moved.x;
    if (m_ScrollView->movement == ScrollArea::Movement::Vertical) way = moved.y;
    if (std::abs(way) <= nextPageThreshold) return nullptr;

    // An endless strip goes on at its other end.
    bool endless = bool(Host().Get<WrapContent>());
    size_t last = candidates.size() - 1, place = nearest.ActiveBefore;
    // A positive way leads to the earlier child. At place 0 of three it goes to place 2 on an
    // endless strip and stays at 0 otherwise.
    if (way > 0) return candidates[place > 0 ? place - 1 : endless ? last : 0];
    return candidates[place < last ? place + 1 : endless ? 0 : last];
}

void CenterOnChild::CenterOn(const Ref<Transform>& child) {
    Ref<Panel> panel = m_ScrollView ? m_ScrollView->Panel() : nullptr;
    if (panel) BringTo(MiddleOf(*panel), child);
}

void CenterOnChild::CenterOn(const Ref<Transform>& child, const Vector3& panelCenter) {
    Ref<Panel> panel = m_ScrollView ? m_ScrollView->Panel() : nullptr;
    BringTo(panel ? panel->Placement().ToLocal(panelCenter) : panelCenter, child);
}

void CenterOnChild::BringTo(const Vector3& place, const Ref<Transform>& child) {
    Ref<Panel> panel = m_ScrollView ? m_ScrollView->Panel() : nullptr;
    // Cleared first, so that a null child or a missing panel is told to onCenter as null.
    m_Centered = nullptr;
    if (child && panel) {
        m_Centered = &child->Host();
        const Transform& placement = panel->Placement();
        // The panel moves against this way: a child at x = 120 that belongs at 20 gives 100, and
        // the panel's target lies 100 further left.
        Vector3 way = child->ToSpaceOf(&placement, {}) - place;
        // An axis that cannot scroll keeps its position, even if the child lies off the middle
        // there.
        if (!m_ScrollView->CanMoveHorizontally()) way.x = 0;
        if (!m_ScrollView->CanMoveVertically()) way.y = 0;
        way.z = 0;
        PanelSpring::Begin(&panel->Host(), placement.LocalPosition() - way, springStrength)->Finished = onFinished;
    }
    onCenter.Raise(m_Centered);
}

}  // namespace engine
