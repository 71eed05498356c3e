#include "ui/widgets/ui_list_cell.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_tools.h"
#include "ui/widgets/ui_list_view.h"

void UIListCellTrigger::OnDragStart() {
    m_Dragging = true;
    if (!listView) return;
    listView->OnDragStart();
    // The cell moves along with the finger, and the click would come after the drag's end.
    auto touch = engine::Single<engine::TouchEvents>().Current();
    if (touch && listView->m_Dragging) touch->Click = engine::ClickMode::UnlessMoved;
}

void UIListCellTrigger::OnDragEnd() {
    m_Dragging = false;
    if (listView) listView->OnDragEnd();
}

void UIListCellTrigger::OnClick() {
    if (!m_Dragging && listView) listView->HandleClick(listCell, &Host());
}

void UIListCellTrigger::OnPress(bool pressed) {
    if (!m_Dragging && listView) listView->HandlePress(pressed, listCell, &Host());
}

void UIListCellTrigger::OnScroll(float turns) {
    if (listView) listView->OnScroll(turns);
}

void UIListCell::Awake() {
    if (!Host().Get<engine::Widget>()) Host().Add<engine::Widget>()->SetSize(0, 0);
    UpdateBounds();
}

void UIListCell::Start() {
    listCell = this;
    for (const auto& collider : Host().GetAllInChildren<engine::BoxCollider>(true)) {
        auto trigger = collider->Host().GetOrAdd<UIListCellTrigger>();
        trigger->listView = listView;
        trigger->listCell = this;
    }
    m_Dirty = true;
}

void UIListCell::Update() {
    if (std::exchange(m_Dirty, false)) {
        if (m_NormalState) m_NormalState->SetActive(m_State == State::Normal);
        if (m_SelectedState) m_SelectedState->SetActive(m_State == State::Selected);
        if (m_DisabledState) m_DisabledState->SetActive(m_State == State::Disabled);
    }
    if (sizeMode == SizeMode::Update) UpdateBounds();
}

void UIListCell::SetState(State state) {
    m_Dirty |= std::exchange(m_State, state) != state;
}

void UIListCell::SetIntState(int state) {
    if (engine::IsDefinedEnum(State(state))) SetState(State(state));
}

engine::Bounds UIListCell::bounds() const {
    return engine::Bounds::FromMinMax(m_Bounds.Min() + engine::Vector3(padding.x, padding.y),
                                      m_Bounds.Max() + engine::Vector3(padding.z, padding.w));
}

engine::Vector2 UIListCell::size() const {
    return engine::Vector2(m_Bounds.Size()) + engine::Vector2(padding.x + padding.z, padding.y + padding.w);
}

void UIListCell::UpdateBounds() {
    constexpr float Unnoticed = 1;
    if (sizeMode == SizeMode::Custom) return;
    if (m_RequireUpdateWidgets) UpdateWidgets();
    engine::Bounds measured = engine::WidgetBounds(&Placement());
    if (Distance(measured.Center, m_Bounds.Center) < Unnoticed &&
        Distance(measured.Extents, m_Bounds.Extents) < Unnoticed)
        return;

    m_Bounds = measured;
    if (auto collider = Host().Get<engine::BoxCollider>()) {
        collider->SetCenter(m_Bounds.Center);
        collider->SetSize(m_Bounds.Size());
    }
    if (actived && listView) listView->SetCellBounds(dataIndex, m_Bounds);
}

void UIListCell::UpdateWidgets() const {
    auto widgets = Host().GetAllInChildren<engine::Widget>();
    std::ranges::stable_partition(widgets, [](const auto& widget) { return !widget->IsAnchored(); });
    for (const auto& widget : widgets) widget->UpdateNow();
}

void UIListCell::SetPosition(float x, float y) {
    Placement().SetLocalPosition({x - m_Bounds.Min().x + padding.x, y - m_Bounds.Max().y - padding.y, 0});
}
