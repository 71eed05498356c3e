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
        .Transient<&UIListCellTrigger::listView>("listView")
        .Transient<&UIListCellTrigger::listCell>("listCell");
    Describe<Cell>("UIListCell")
        .Base<UIListCellTrigger>()
        // As templates name them.
        .Field<&Cell::cellStyle>("m_CellStyle")
        .Field<&Cell::precreateCount>("m_PrecreateCount")
        .Field<&Cell::m_Bounds>("m_Bounds")
        .Field<&Cell::padding>("m_Padding")
        .Field<&Cell::sizeMode>("m_SizeMode")
        .Field<&Cell::updateBoundsOnInit>("m_UpdateBoundsOnInit")
        .Field<&Cell::m_RequireUpdateWidgets>("m_RequireUpdateWidgets")
        .Field<&Cell::m_NormalState>("m_NormalState")
        .Field<&Cell::m_SelectedState>("m_SelectedState")
        .Field<&Cell::m_DisabledState>("m_DisabledState")
        // As scripts do.
        .ReadOnly<&Cell::cellStyle>("cellStyle")
        .ReadOnly<&Cell::precreateCount>("precreateCount")
        .ReadOnly<&Cell::sizeMode>("sizeMode")
        .Property<[](Cell& cell) { return int(cell.sizeMode); }>("intSizeMode")
        .Property<&Cell::state, &Cell::SetState>("state")
        .Property<[](Cell& cell) { return int(cell.state()); }, &Cell::SetIntState>("intState")
        .Transient<&Cell::checksum>("checksum")
        .Transient<&Cell::dataIndex>("dataIndex")
        .Transient<&Cell::actived>("actived")
        .Transient<&Cell::updateBoundsOnInit>("updateBoundsOnInit")
        .Transient<&Cell::padding>("padding")
        .Property<&Cell::bounds, [](Cell& cell, const engine::Bounds& bounds) { cell.m_Bounds = bounds; }>("bounds")
        .Property<&Cell::size>("size")
        .Method<&Cell::UpdateBounds>("UpdateBounds")
        .Method<&Cell::SetPosition>("SetPosition");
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
        .Field<&List::m_CellTemplates>("m_CellTemplates")
        .Field<&List::m_Movement>("m_Movement")
        .Field<&List::m_DragEffect>("m_DragEffect")
        .Field<&List::m_Elasticity>("m_Elasticity")
        .Field<&List::m_Inertia>("m_Inertia")
        .Field<&List::m_DecelerationRate>("m_DecelerationRate")
        .Field<&List::m_Alignment>("m_Alignment")
        .Field<&List::m_CellPivot>("m_CellPivot")
        .Field<&List::m_Cancelable>("m_Cancelable")
        .Field<&List::m_MaxSelection>("m_MaxSelection")
        .Field<&List::m_MaxPerLine>("m_MaxPerLine", engine::AtLeast(1))
        .Field<&List::m_DisableDragIfFits>("m_DisableDragIfFits")
        .Field<&List::scrollBar>("scrollBar")
        .Field<&List::clickToSelect>("clickToSelect")
        .Transient<&List::onInit>("onInit")
        .Transient<&List::onClick>("onClick")
        .Transient<&List::onPress>("onPress")
        .Transient<&List::onSelected>("onSelected")
        .Transient<&List::onDeselected>("onDeselected")
        .Transient<&List::onSelectionChanged>("onSelectionChanged")
        .Transient<&List::onUpScrolled>("onUpScrolled")
        .Transient<&List::onDownScrolled>("onDownScrolled")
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
        .ReadOnly<&List::checksum>("checksum")
        .Property<&List::dataCount>("dataCount")
        .Method<&List::AddData>("AddData", {""})
        .Method<[](List& list, const engine::Value& dataList, const std::string& cellStyle) {
            list.AddDataList(engine::ElementsOf(dataList), cellStyle);
        }>("AddDataList", {""})
        .Method<&List::InsertData>("InsertData", {""})
        .Method<&List::SetData>("SetData", {""})
        .Method<&List::ReplaceData>("ReplaceData", {""})
        .Method<&List::RemoveData>("RemoveData")
        .Method<&ForListItem<&List::RemoveData>::WithData>("RemoveData")
        .Method<&List::RemoveData>("RemoveDataByIndex")
        .Method<&List::RemoveAll>("RemoveAll")
        .Method<&List::GetData>("GetData")
        .Method<&ForListItem<&List::GetData>::OfCell>("GetData")
        .Method<&List::GetIndex>("GetIndex")
        .Method<[](List&, const engine::Ref<UIListCell>& cell) { return cell ? cell->dataIndex : -1; }>("GetIndex")
        .Method<&List::GetIndex>("GetIndexByData")
        .Method<&List::GetCell>("GetCell")
        .Method<&List::GetCell>("GetCellByIndex")
        .Method<&ForListItem<&List::GetCell>::WithData>("GetCellByData")
        .Method<&List::SetCellBounds>("SetCellBounds")
        .Method<&List::Refresh>("Refresh")
        .Method<&List::AddCellPrefab>("AddCellPrefab");
}

static void ExposeListHandling() {
    using List = UIListView;
    Describe<List>()
        .Method<&List::JumpToLine>("JumpToLine")
        .Method<&List::JumpToIndex>("JumpToIndex")
        .Method<&ForListItem<&List::JumpToIndex>::WithData>("JumpTo")
        .Method<&List::LookAt>("LookAt")
        .Method<&ForListItem<&List::LookAt, bool>::WithData>("LookAtByData")
        .Method<&List::GetMinLine>("GetMinLine")
        .Method<&List::GetMaxLine>("GetMaxLine")
        .Method<&List::OnDragStart>("OnDragStart")
        .Method<[](List& list, engine::Vector2 delta) { list.OnDrag(delta); }>("OnDrag")
        .Method<&List::OnDragEnd>("OnDragEnd")
        .Method<&List::HandleClick>("HandleClick")
        .Method<&List::HandlePress>("HandlePress")
        .Method<&List::SetSelect>("SetSelect")
        .Method<&ForListItem<&List::SetSelect, bool>::WithData>("SetSelect")
        .Method<&ForListItem<&List::SetSelect, bool>::OfCell>("SetSelect")
        .Method<&ForListItem<&List::SetSelect, bool>::WithData>("SetSelectByData")
        .Method<&List::Deselect>("Deselect")
        .Method<&ForListItem<&List::Deselect, bool>::WithData>("Deselect")
        .Method<&ForListItem<&List::Deselect, bool>::OfCell>("Deselect")
        .Method<&ForListItem<&List::Deselect, bool>::WithData>("DeselectByData")
        .Method<&List::SetDisable>("SetDisable")
        .Method<&ForListItem<&List::SetDisable>::WithData>("SetDisableByData")
        .Method<&List::IsSelected>("IsSelected")
        .Method<&List::IsDisabled>("IsDisabled")
        .Property<&List::selectedIndex>("selectedIndex")
        .Property<&List::selectedIndexs>("selectedIndexs");
}

void ExposeUiLists() {
    ExposeListCells();
    ExposeListSettings();
    ExposeListItems();
    ExposeListHandling();
}
