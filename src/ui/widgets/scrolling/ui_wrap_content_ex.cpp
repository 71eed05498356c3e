/*
 * Makes a limited number of children serve a long strip: a child that drifts out on one side is
 * moved to the other end and updated. InitItem sorts and places the children, wraps them once and
 * has the panel report its movement to OnMove. Update rescales the children by their distance from
 * the middle while a spring runs or a rescale is asked for. Clicks and MoveBy start such a spring,
 * and at its end the centring component is switched off and on again.
 */
#include "ui/widgets/scrolling/ui_wrap_content_ex.h"

#include "engine/base/integers.h"
#include "engine/widgets/panel_spring.h"
#include "engine/widgets/widget_tools.h"
#include "ui/widgets/scrolling/scroll_window.h"
#include "ui/widgets/scrolling/ui_scroll_view_ex.h"

void CUIWrapContentEx::Start() {
    m_UICenterOnChild = Host().Get<CUICenterOnChild>();
    if (!m_UICenterOnChild) return;
    InitItem();
    // mScroll is known only after InitItem, which finds it by way of CacheScrollView.
    if (mScroll) mScroll->onMomentumMove += {this, &CUIWrapContentEx::OnUpdateScale};
    m_UICenterOnChild->onCenter += {this, &CUIWrapContentEx::OnCenter};
}

void CUIWrapContentEx::InitItem() {
    SortBasedOnScrollMovement();
    WrapContent();
    // Assigned, not added, so a second InitItem does not register OnMove twice.
    if (mScroll) mPanel->ClipMoved = {{this, &CUIWrapContentEx::OnMove}};
    mFirstTime = false;
    mNeedUpdateScale = true;
}

bool CUIWrapContentEx::CacheScrollView() {
    using Movement = CUIScrollViewEx::Movement;
    mPanel = Host().GetInParents<engine::Panel>();
    mScroll = mPanel ? mPanel->Host().Get<CUIScrollViewEx>() : nullptr;
    mHorizontal = mScroll && mScroll->movement == Movement::Horizontal;
    // Other movements count as failure, and the sorting methods then leave the children unsorted
    // and unplaced.
    return mHorizontal || (mScroll && mScroll->movement == Movement::Vertical);
}

bool CUIWrapContentEx::CollectChildren() {
    if (!CacheScrollView()) return false;
    mChildren = engine::LastingChildren(Placement());
    for (const Child& child : mChildren) m_ListItemScale.push_back(child->LocalScale());
    return true;
}

void CUIWrapContentEx::SortBasedOnScrollMovement() {
    if (!CollectChildren()) return;
    // Rows run downwards, where y falls, so the negated y puts the top child first.
    auto place = [&](const Child& child) { return mHorizontal ? child->LocalPosition().x : -child->LocalPosition().y; };
    if (itemSize == gridSize) std::ranges::stable_sort(mChildren, {}, place);
    ResetChildPositions();
}

void CUIWrapContentEx::SortAlphabetically() {
    if (!CollectChildren()) return;
    std::ranges::stable_sort(mChildren, {}, [](const Child& child) { return child->Name(); });
    ResetChildPositions();
}

void CUIWrapContentEx::ResetChildPositions() {
    for (size_t i = 0; i < mChildren.size(); ++i) {
        Child child = mChildren[i];
        if (!child) continue;
        float way = float(i) * float(gridSize);
        child->SetLocalPosition(mHorizontal ? engine::Vector3(way, 0) : engine::Vector3(0, -way));
        UpdateItem(child, int(i));
    }
}

ScrollWindow CUIWrapContentEx::Window() const {
    return {*mPanel, Placement(), mHorizontal};
}

void CUIWrapContentEx::WrapContent() {
    if (!mScroll || !mPanel->Holds(Placement())) return;
    ScrollWindow window = Window();
    // With itemSize 300 and gridSize 100, a horizontal strip gets a margin of 200.
    float margin = mHorizontal && itemSize != gridSize ? std::abs(float(itemSize) - float(gridSize)) : float(gridSize);
    bool allWithinRange = true;
    for (size_t i = 0; i < mChildren.size(); ++i) {
        Child child = mChildren[i];
        // The operator &= does not short-circuit, so each child is wrapped even after one has met
        // its limit.
        if (child) allWithinRange &= Wrap(child, int(i), window);
        if (child && cullContent) window.Cull(*child, margin);
    }
    // An endless strip has no limits, one that has come to its end keeps to them.
    if (mScroll) mScroll->restrictWithinPanel = !allWithinRange;
}

bool CUIWrapContentEx::Wrap(const Child& child, int index, const ScrollWindow& window) {
    // Five children of size 100 span 500. One at 300, with the window's middle at 40, is 260 away,
    // more than 250, and goes to -200.
    float length = float(itemSize) + float(gridSize) * float(mChildren.size() - 1);
    float distance = window.DistanceTo(*child);
    if (std::abs(distance) <= length / 2) {
        if (mFirstTime) UpdateItem(child, index);
        return true;
    }
    engine::Vector3 position = child->LocalPosition();
    // A horizontal strip of unequal sizes leaves its children where they are.
    if (!mHorizontal || itemSize == gridSize) position -= Axis() * std::copysign(length, distance);
    // The place -200 with gridSize 100 gives -2. In a vertical strip the indices fall on the way
    // down: y -300 gives -3, so the limits have to be negative there.
    int realIndex = engine::RoundToInt32(window.Along(position) / float(gridSize));
    // Equal limits mean no limits.
    if (minIndex != maxIndex && (realIndex < minIndex || realIndex > maxIndex)) return false;
    child->SetLocalPosition(position);
    UpdateItem(child, index);
    return true;
}

void CUIWrapContentEx::Initialize(const Child& item, int index, int size) {
    int realIndex = engine::RoundToInt32(Dot(item->LocalPosition(), Axis()) / float(size));
    onInitializeItem(&item->Host(), index, realIndex);
}

void CUIWrapContentEx::CenterItem(const Child& item, int index) {
    Initialize(item, index, gridSize);
    // The handler called by Initialize may have destroyed the item.
    if (item) OnUpdateCenterObject(&item->Host());
}

void CUIWrapContentEx::Update() {
    if (mNeedUpdateScale || mIsMoving || (mSpringPanel && mSpringPanel->Enabled())) UpdateScale();
}

void CUIWrapContentEx::UpdateScale() {
    constexpr float NearTheMiddle = 0.4f;
    // Cleared before the loop, so that a request raised by a handler in it holds for the next
    // frame.
    mNeedUpdateScale = false;
    if (!mScroll) return;
    ScrollWindow window = Window();
    for (size_t i = 0; i < mChildren.size(); ++i) {
        Child child = mChildren[i];
        if (!child) continue;
        float distance = std::abs(window.DistanceTo(*child));
        // Skips the curve in the exact middle, which also avoids 0 / 0 in a window without length.
        float factor = distance == 0 ? 1 : m_CurveItemScale.Evaluate(distance / window.HalfLength());
        child->SetLocalScale(m_ListItemScale[i] * factor);
        // For gridSize 100 this means nearer than 40, so neighbours that stand 100 apart never
        // qualify together.
        if (distance < float(gridSize) * NearTheMiddle) CenterItem(child, int(i));
    }
}

void CUIWrapContentEx::OnClickMove(Object object) {
    mNeedUpdateScale = true;
    if (!mScroll || !object) return;
    float distance = Window().DistanceTo(object->Placement());
    // A vertical strip does not move for a child nearer to the middle than half an item.
    if (mHorizontal || std::abs(distance) >= float(itemSize) / 2) MoveBy(-distance);
}

void CUIWrapContentEx::MoveBy(float way) {
    mNeedUpdateScale = true;
    if (mScroll) StartMove(mScroll->Placement().LocalPosition() + Axis() * way);
}

void CUIWrapContentEx::StartMove(const engine::Vector3& position) {
    if (!mScroll) return;
    mSpringPanel = engine::PanelSpring::Begin(&mScroll->Host(), position, m_fSpringStrength);
    // Keeps Update rescaling until OnMoveFinish clears it.
    mIsMoving = true;
    mSpringPanel->Finished += {this, &CUIWrapContentEx::OnUpdateScale};
    mSpringPanel->Finished += {this, &CUIWrapContentEx::OnMoveFinish};
}

void CUIWrapContentEx::OnMoveFinish() {
    mIsMoving = false;
    if (!m_UICenterOnChild) return;
    // Switched on again, the component attaches itself anew, and centres.
    m_UICenterOnChild->SetEnabled(false);
    m_UICenterOnChild->SetEnabled(true);
}
