#include "ui/widgets/scrolling/ui_wrap_grid.h"

#include "engine/widgets/scroll_area.h"
#include "ui/widgets/scrolling/scroll_window.h"

void UIWrapGrid::InitGrid() {
    using Movement = engine::ScrollArea::Movement;
    mPanel = Host().GetInParents<engine::Panel>();
    mChildren = Placement().Children();
    auto scroll = mPanel ? mPanel->Host().Get<engine::ScrollView>() : nullptr;
    if (!scroll) return;
    mPanel->ClipMoved = {{this, &UIWrapGrid::OnMove}};
    if (scroll->movement <= Movement::Vertical) mHorizontal = scroll->movement == Movement::Horizontal;
    WrapContent();
}

void UIWrapGrid::WrapContent() {
    constexpr float Margin = 100;
    if (!mPanel || !mPanel->Holds(Placement())) return;
    ScrollWindow window(*mPanel, Placement(), mHorizontal);
    std::vector<engine::Ref<engine::SceneObject>> culled;
    for (const auto& child : std::vector(mChildren)) {
        if (!child) continue;
        window.Cull(*child, Margin);
        if (child && !child->Host().Active()) culled.push_back(&child->Host());
    }
    if (auto scroll = mPanel ? mPanel->Host().Get<engine::ScrollView>() : nullptr) scroll->Culled = culled;
}
