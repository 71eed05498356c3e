#include "engine/lua/lua_view.h"
#include "engine/members/describe.h"
#include "engine/widgets/progress_bar.h"
#include "exposed.h"
#include "ui/widgets/ui_list_view.h"

using engine::Describe;

static void ExposeListCells() {
    using Cell = UIListCell;
    engine::DescribeEnum<Cell::State>("UIListCell.State");
    engine::DescribeEnum<Cell::SizeMode>("UIListCell.SizeMode");
    Describe<UIListCellTrigger>("UIListCellTrigger")
        .Base<engine::Component>()
        .Transient<&UIListCellTrigger::listView, &UIListCellTrigger::listCell>();
    Describe<Cell>("UIListCell")
        .Base<UIListCellTrigger>()
        // The names that templates use.
        .Field<&Cell::cellStyle>("m_CellStyle")
        .Field<&Cell::precreateCount>("m_PrecreateCount")
        .Fields<&Cell::m_Bounds, &Cell::m_RequireUpdateWidgets, &Cell::m_NormalState, &Cell::m_SelectedState,
                &Cell::m_DisabledState>()
        .Field<&Cell::padding>("m_Padding")
        .Field<&Cell::sizeMode>("m_SizeMode")
        .Field<&Cell::updateBoundsOnInit>("m_UpdateBoundsOnInit")
        // The names that scripts use.
        .ReadOnly<&Cell::cellStyle, &Cell::precreateCount, &Cell::sizeMode>()
        .Property<[](Cell& cell) { return int(cell.sizeMode); }>("intSizeMode")
        .Property<&Cell::state, &Cell::SetState>()
        .Property<[](Cell& cell) { return int(cell.state()); }, &Cell::SetIntState>("intState")
        .Transient<&Cell::checksum, &Cell::dataIndex, &Cell::actived, &Cell::updateBoundsOnInit, &Cell::padding>()
        .Property<&Cell::bounds, [](Cell& cell, const engine::Bounds& bounds) { cell.m_Bounds = bounds; }>()
        .Property<&Cell::size>()
        .Methods<&Cell::UpdateBounds, &Cell::SetPosition>();
}

// Scripts name an item by its index, its data or its cell.
template <auto Method, class... Rest>
struct ForListItem {
    static auto WithData(UIListView& list, const engine::Value& data, Rest... rest) {
        return (list.*Method)(list.GetIndex(data), rest...);
    }
    static auto OfCell(UIListView& list, const engine::Ref<UIListCell>& cell, Rest... rest) {
        return (list.*Method)(cell ? cell->dataIndex : -1, rest...);
    }
};

template <auto Field>
struct ListCallback {
    using Type = std::remove_cvref_t<decltype(std::declval<UIListView>().*Field)>;
    static void Set(UIListView& list, const Type& callback) { list.*Field = callback; }
};

static void ExposeListSettings() {
    using List = UIListView;
    engine::DescribeEnum<List::Movement>("UIListView.Movement");
    engine::DescribeEnum<List::DragEffect>("UIListView.DragEffect");
    engine::DescribeEnum<List::Alignment>("UIListView.Alignment");
    Describe<List>("UIListView")
        .Base<engine::Component>()
        .Fields<&List::m_CellTemplates, &List::m_Movement, &List::m_DragEffect, &List::m_Elasticity, &List::m_Inertia,
                &List::m_DecelerationRate, &List::m_Alignment, &List::m_CellPivot, &List::m_Cancelable,
                &List::m_MaxSelection, &List::m_DisableDragIfFits, &List::scrollBar, &List::clickToSelect>()
        .Field<&List::m_MaxPerLine>("m_MaxPerLine", engine::AtLeast(1))
        .Transient<&List::onInit, &List::onClick, &List::onPress, &List::onSelected, &List::onDeselected,
                   &List::onSelectionChanged, &List::onUpScrolled, &List::onDownScrolled>()
        .Method<&ListCallback<&List::onInit>::Set>("SetInitCallback")
        .Method<&ListCallback<&List::onClick>::Set>("SetClickCallback")
        .Method<&ListCallback<&List::onPress>::Set>("SetPressCallback")
        .Method<&ListCallback<&List::onSelected>::Set>("SetSelectedCallback")
        .Method<&ListCallback<&List::onDeselected>::Set>("SetDeselectedCallback")
        .Method<&ListCallback<&List::onSelectionChanged>::Set>("SetSelectChangedCallback")
        .Method<&ListCallback<&List::onUpScrolled>::Set>("SetUpScrollCallback")
        .Method<&ListCallback<&List::onDownScrolled>::Set>("SetDownScrollCallback");
}

static void ExposeListItems() {
    using List = UIListView;
    Describe<List>()
        .ReadOnly<&List::checksum>()
        .Property<&List::dataCount>()
        .Method<&List::AddData>("AddData", {""})
        .Method<[](List& list, const engine::Value& dataList, const std::string& cellStyle) {
            list.AddDataList(engine::ElementsOf(dataList), cellStyle);
        }>("AddDataList", {""})
        .Method<&List::InsertData>("InsertData", {""})
        .Method<&List::SetData>("SetData", {""})
        .Method<&List::ReplaceData>("ReplaceData", {""})
        .Methods<&List::RemoveData, &List::RemoveAll, &List::GetData, &List::GetIndex, &List::GetCell,
                 &List::SetCellBounds, &List::Refresh, &List::AddCellPrefab>()
        .Method<&ForListItem<&List::RemoveData>::WithData>("RemoveData")
        .Method<&List::RemoveData>("RemoveDataByIndex")
        .Method<&ForListItem<&List::GetData>::OfCell>("GetData")
        .Method<[](List&, const engine::Ref<UIListCell>& cell) { return cell ? cell->dataIndex : -1; }>("GetIndex")
        .Method<&List::GetIndex>("GetIndexByData")
        .Method<&List::GetCell>("GetCellByIndex")
        .Method<&ForListItem<&List::GetCell>::WithData>("GetCellByData");
}

static void ExposeListHandling() {
    using List = UIListView;
    Describe<List>()
        .Properties<&List::selectedIndex, &List::selectedIndexs>()
        .Methods<&List::JumpToLine, &List::JumpToIndex, &List::LookAt, &List::GetMinLine, &List::GetMaxLine,
                 &List::OnDragStart, &List::OnDragEnd, &List::HandleClick, &List::HandlePress, &List::SetSelect,
                 &List::Deselect, &List::SetDisable, &List::IsSelected, &List::IsDisabled>()
        .Method<&ForListItem<&List::JumpToIndex>::WithData>("JumpTo")
        .Method<&ForListItem<&List::LookAt, bool>::WithData>("LookAtByData")
        .Method<[](List& list, engine::Vector2 delta) { list.OnDrag(delta); }>("OnDrag")
        .Method<&ForListItem<&List::SetSelect, bool>::WithData>("SetSelect")
        .Method<&ForListItem<&List::SetSelect, bool>::OfCell>("SetSelect")
        .Method<&ForListItem<&List::SetSelect, bool>::WithData>("SetSelectByData")
        .Method<&ForListItem<&List::Deselect, bool>::WithData>("Deselect")
        .Method<&ForListItem<&List::Deselect, bool>::OfCell>("Deselect")
        .Method<&ForListItem<&List::Deselect, bool>::WithData>("DeselectByData")
        .Method<&ForListItem<&List::SetDisable>::WithData>("SetDisableByData");
}

void ExposeUiLists() {
    ExposeListCells();
    ExposeListSettings();
    ExposeListItems();
    ExposeListHandling();
}
