/*
 * Enters each component in the manager's list when it is enabled, and lets one update out of a
 * full round have that list sorted. The manager then asks each component for its distance to the
 * main camera and gives the visible ones their depths. A component passes them on to its widgets
 * in tree order, parents before children.
 */
#include "ui/hud/ui_hud_sorting.h"

#include "engine/cameras/camera.h"
#include "engine/objects/app.h"
#include "engine/widgets/widget.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_hud_manager.h"

namespace {

// Counts the updates of all sortings, so that only one of them has the list sorted in a frame.
struct SortingTurn {
    size_t m_iUpdateSign = 0;
};

}  // namespace

engine::Ref<UIHUDManager> UIHUDSorting::HudMng() {
    if (!m_HudMng) m_HudMng = UIHUDManager::Instance();
    return m_HudMng;
}

void UIHUDSorting::OnEnable() {
    if (auto manager = HudMng()) manager->AddUIHUDSorting(this);
}

void UIHUDSorting::OnDisable() {
    if (m_HudMng) m_HudMng->RemoveUIHUDSorting(this);
}

void UIHUDSorting::Update() {
    if (m_IsDynamicUpdate) CollectWidgets();
    auto manager = HudMng();
    if (!manager) return;
    size_t& sign = engine::Single<SortingTurn>().m_iUpdateSign;
    size_t count = manager->sortingObjects.size();
    // With three sortings the sign runs 1, 2, 3, and 3 % 3 == 0 starts the next pass. The count is
    // tested first because a remainder by zero is undefined.
    if (count > 0 && sign % count == 0) {
        sign = 0;
        manager->UpdateUIHUDSortings();
    }
    ++sign;
}

void UIHUDSorting::CollectWidgets() {
    m_Widgets.clear();
    if (m_SortingParent) InitWidgets(*m_SortingParent);
}

void UIHUDSorting::InitWidgets(const engine::Transform& parent) {
    for (int i = 0; i < parent.ChildCount(); ++i) {
        auto child = parent.Child(i);
        if (auto widget = child->Host().Get<engine::Widget>()) m_Widgets.push_back(widget);
        InitWidgets(*child);
    }
}

bool UIHUDSorting::IsVisible() const {
    return std::ranges::any_of(m_Widgets, [](const auto& widget) { return widget && widget->Running(); });
}

void UIHUDSorting::UpdateDepth(int addDepth) {
    int depth = startDepth + addDepth;
    for (const auto& widget : m_Widgets) {
        if (widget) widget->SetDepth(depth);
        // A null widget still uses up its number, so the span always matches GetWidgetCount and
        // the next display starts above it.
        ++depth;
    }
}

float UIHUDSorting::GetDistanceToGameCamera() const {
    auto camera = hud::MainCamera();
    if (!camera) return 0;
    engine::Vector3 pivot = dynamicTarget ? dynamicTarget->Position() : Placement().Position();
    return (camera->Placement().Position() - pivot - offset).Length();
}
