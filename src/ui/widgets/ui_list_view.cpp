// The items of a list, and which of them are selected.
#include "ui/widgets/ui_list_view.h"

#include <climits>

#include "engine/base/integers.h"
#include "engine/lua/lua_view.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/touch_events.h"

void UIListView::Awake() {
    // More than any view shows.
    constexpr int MostPrecreated = 1000;
    auto content = engine::SceneObject::Create("_Content", &Placement());
    content->Marks = engine::SceneObject::NotEditable;
    m_Content = &content->Placement();
    for (const Cell& pattern : m_CellTemplates) {
        if (!pattern) continue;
        pattern->Host().SetActive(false);
        m_CellPrefabs[pattern->cellStyle] = &pattern->Host();
        for (int i = 0; i < std::min(pattern->precreateCount, MostPrecreated); ++i) {
            Cell cell = CreateCell(pattern->cellStyle);
            if (!cell) continue;
            m_Cells.push_back(cell);
            cell->Host().SetActive(false);
        }
    }
}

void UIListView::Start() {
    engine::Single<engine::TouchEvents>().Press += {this, &UIListView::OnAnyPress};
    FollowWindow();
}

void UIListView::OnDestroy() {
    m_Values.clear();
    m_Selections.clear();
    m_Renumbered = true;
    if (m_Panel) m_Panel->ClipMoved -= {this, &UIListView::MeasureView};
    m_Panel = nullptr;
    engine::Single<engine::TouchEvents>().Press -= {this, &UIListView::OnAnyPress};
}

void UIListView::AddData(Data data, Style cellStyle) {
    m_Values.push_back({data, cellStyle});
    m_Dirty = true;
}

void UIListView::AddDataList(const engine::Value::List& dataList, Style cellStyle) {
    for (Data data : dataList) AddData(data, cellStyle);
}

void UIListView::InsertData(int index, Data data, Style cellStyle) {
    if (index >= dataCount()) return AddData(data, cellStyle);
    if (index < 0) return;
    m_Values.insert(m_Values.begin() + index, {data, cellStyle});
    for (const Cell& cell : m_Cells) {
        if (cell && cell->dataIndex >= index) ++cell->dataIndex;
    }
    for (int& selected : m_Selections) selected += selected >= index;
    m_Moved += m_MinIndex + m_Moved > index;
    m_Dirty = m_Renumbered = true;
}

void UIListView::SetData(int index, Data data, Style cellStyle) {
    if (!IsItem(index)) return;
    if (m_Values[size_t(index)].cellStyle != cellStyle) {
        int moved = m_Moved;
        RemoveData(index);
        InsertData(index, data, cellStyle);
        // The lines stay where they are, unless a callback has removed all items.
        if (m_MinIndex >= 0) m_Moved = moved;
        return;
    }
    m_Values[size_t(index)].data = data;
    for (const Cell& cell : m_Cells) {
        if (cell && cell->dataIndex == index) Forget(*cell);
    }
    if (Cell cell = GetCell(index)) Fill(cell);
}

void UIListView::RemoveData(int index) {
    if (!IsItem(index)) return;
    m_Values.erase(m_Values.begin() + index);
    for (const Cell& cell : m_Cells) {
        if (cell && cell->dataIndex == index) {
            cell->dataIndex = -1;
            ReuseCell(*cell);
        } else if (cell && cell->dataIndex > index) {
            --cell->dataIndex;
        }
    }
    bool wasSelected = std::erase(m_Selections, index) > 0;
    for (int& selected : m_Selections) selected -= selected > index;
    m_Moved -= m_MinIndex + m_Moved > index;
    m_Dirty = m_Renumbered = true;
    if (wasSelected) Tell(onSelectionChanged);
}

void UIListView::RemoveAll() {
    if (m_Values.empty()) return;
    checksum = engine::WrappingAdd(checksum, 1);
    m_Values.clear();
    m_Selections.clear();
    m_MinIndex = m_MaxIndex = -1;
    m_Moved = 0;
    m_LineRects.clear();
    m_ContentRect = {};
    if (m_Content) m_Content->SetLocalPosition({});
    m_LookAtLine = -1;
    m_Dragging = false;
    m_Velocity = m_RollingWay = m_PrevPosition = m_ContentStartPosition = 0;
    m_LastEventPosition = {};
    ReuseCellRange(INT_MIN, INT_MAX);
    m_Dirty = m_Renumbered = true;
}

engine::Value UIListView::GetData(int index) const {
    return IsItem(index) ? m_Values[size_t(index)].data : engine::Value();
}

int UIListView::GetIndex(Data data) const {
    // Walked by index: a script may decide what is equal, and change the list meanwhile.
    for (int i = 0; i < dataCount(); ++i) {
        if (engine::EqualInLua(GetData(i), data)) return i;
    }
    return -1;
}

UIListView::Cell UIListView::GetCell(int index) const {
    for (const Cell& cell : m_Cells) {
        if (cell && cell->actived && cell->dataIndex == index) return cell;
    }
    return nullptr;
}

void UIListView::SetCellBounds(int index, const engine::Bounds& bounds) {
    if (!IsItem(index)) return;
    m_Values[size_t(index)].bounds = bounds;
    m_Dirty = true;
}

void UIListView::Refresh() {
    for (const Cell& cell : std::vector(m_Cells)) {
        if (!cell) continue;
        Forget(*cell);
        if (cell->actived && cell->checksum == checksum) Fill(cell);
    }
}

void UIListView::Fill(Cell cell) {
    if (!onInit) return;
    Tell(onInit, cell, GetData(cell->dataIndex));
    if (cell && cell->updateBoundsOnInit) cell->UpdateBounds();
}

// A free cell must not bring old content back into view.
void UIListView::Forget(UIListCell& cell) const {
    if (!cell.actived && m_Binding != &cell) cell.dataIndex = -1;
}

void UIListView::JumpToLine(float index) {
    float lastWholeLine = float(dataCount() / PerLine() - 1);
    m_LookAtLine = index < 0 ? 0 : std::min(index, lastWholeLine);
    m_Dirty = true;
}

void UIListView::JumpToIndex(int index) {
    JumpToLine(index < 0 ? -1 : float(index / PerLine()));
}

void UIListView::LookAt(int index, bool autoSelect) {
    index = std::max(0, std::min(index, dataCount() - 1));
    m_LookAtLine = float(index / PerLine());
    m_Dirty = true;
    if (autoSelect) SetSelect(index, true);
}

void UIListView::HandleClick(Cell cell, Object target) {
    if (!cell) return;
    int generation = checksum;
    Tell(onClick, cell, target);
    if (checksum == generation && cell && clickToSelect && !IsDisabled(cell->dataIndex))
        UpdateSelection(cell->dataIndex, true);
}

void UIListView::HandlePress(bool pressed, Cell cell, Object target) {
    if (pressed && cell) Tell(onPress, cell, target);
}

void UIListView::SetSelect(int dataIndex, bool fireEvent) {
    if (!InSelection(dataIndex)) UpdateSelection(dataIndex, fireEvent);
}

void UIListView::Deselect(int dataIndex, bool fireEvent) {
    if (InSelection(dataIndex)) UpdateSelection(dataIndex, fireEvent);
}

void UIListView::SetDisable(int dataIndex) {
    SetItemState(dataIndex, UIListCell::State::Disabled);
}

bool UIListView::HasState(int index, UIListCell::State state) const {
    return IsItem(index) && m_Values[size_t(index)].state == state;
}

void UIListView::SetItemState(int index, UIListCell::State state) {
    if (!IsItem(index)) return;
    m_Values[size_t(index)].state = state;
    if (Cell cell = GetCell(index)) cell->SetState(state);
    if (m_Binding && m_Binding->dataIndex == index) m_Binding->SetState(state);
}

bool UIListView::MakeRoomInSelection(bool fireEvent) {
    if (m_MaxSelection != 1) return m_MaxSelection == 0 || int(m_Selections.size()) < m_MaxSelection;
    for (int index : std::vector(m_Selections.rbegin(), m_Selections.rend())) {
        SetItemState(index, UIListCell::State::Normal);
        if (fireEvent) Tell(onDeselected, index);
    }
    // Callbacks may select further items meanwhile, which go as well.
    for (int index : std::exchange(m_Selections, {})) {
        if (IsSelected(index)) SetItemState(index, UIListCell::State::Normal);
    }
    return true;
}

// Selects the item if it is not selected, and deselects it if it is.
void UIListView::UpdateSelection(int dataIndex, bool fireEvent) {
    if (!IsItem(dataIndex)) return;
    bool selects = !InSelection(dataIndex);
    if (selects) {
        int generation = checksum;
        if (!MakeRoomInSelection(fireEvent) || checksum != generation || !IsItem(dataIndex)) return;
        m_Selections.push_back(dataIndex);
    } else {
        if (m_MaxSelection == 1 && !m_Cancelable) return;
        std::erase(m_Selections, dataIndex);
    }
    SetItemState(dataIndex, selects ? UIListCell::State::Selected : UIListCell::State::Normal);
    if (!fireEvent) return;
    Tell(selects ? onSelected : onDeselected, dataIndex);
    Tell(onSelectionChanged);
}
