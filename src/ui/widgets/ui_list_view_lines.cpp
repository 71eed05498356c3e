// The cells of a list, and the lines in which they stand.
#include <climits>

#include "engine/assets/instantiate.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/log/log.h"
#include "engine/physics/collider.h"
#include "engine/widgets/scroll_area.h"
#include "ui/widgets/ui_list_view.h"

namespace {

// Lines that take no room never fill the view: after so many in a row, no more are tried.
class EmptyLineWatch {
 public:
    bool GoesOn(float edge) {
        constexpr int MostEmptyLines = 32;
        m_Empty = std::exchange(m_Edge, edge) == edge ? m_Empty + 1 : 0;
        return m_Empty < MostEmptyLines;
    }

 private:
    float m_Edge = NAN;
    int m_Empty = 0;
};

}  // namespace

void UIListView::AddCellPrefab(Object prefab) {
    Cell pattern = prefab ? prefab->Get<UIListCell>() : nullptr;
    if (!pattern) return;
    if (!prefab->Get<engine::BoxCollider>()) return engine::LogError("沒有找到BoxCollider组件。");
    m_CellPrefabs[pattern->cellStyle] = prefab;
}

UIListView::Cell UIListView::CreateCell(Style cellStyle) {
    auto prefab = m_CellPrefabs.find(cellStyle);
    if (prefab == m_CellPrefabs.end() || !prefab->second) {
        engine::LogError(engine::Format("没有指定样式为 [{0}] 的ListCell。", cellStyle));
        return nullptr;
    }
    engine::Vector3 scale = prefab->second->Placement().LocalScale();
    // A cell may destroy itself as it wakes, here or when it is switched on.
    auto object = engine::AddChild(m_Content, prefab->second);
    Cell cell = object ? object->Get<UIListCell>() : nullptr;
    if (!cell) return nullptr;
    object->Placement().SetLocalScale(scale);
    cell->listView = this;
    object->SetActive(true);
    return cell;
}

// Takes the free cell that showed the item last, else any free one of its style, else a new one. Cells in use gather at
// the front, so the cell that has been free longest is at the back.
UIListView::Cell UIListView::TakeCell(int dataIndex, size_t pos) {
    std::string style = m_Values[size_t(dataIndex)].cellStyle;
    std::optional<size_t> found;
    for (size_t i = m_Cells.size(); i-- > 0;) {
        const Cell& cell = m_Cells[i];
        if (!cell || cell->actived || cell->cellStyle != style) continue;
        bool showsItem = cell->checksum == checksum && cell->dataIndex == dataIndex;
        if (showsItem || !found) found = i;
        if (showsItem) break;
    }
    if (!found) {
        Cell cell = CreateCell(style);
        if (cell) m_Cells.insert(m_Cells.begin() + ptrdiff_t(pos), cell);
        return cell;
    }
    // A script may have freed a cell of the line that is being built.
    pos = std::min(pos, m_Cells.size() - 1);
    std::swap(m_Cells[pos], m_Cells[*found]);
    m_Cells[pos]->Host().SetActive(true);
    return m_Cells[pos];
}

UIListView::Cell UIListView::CreateOrReuseCell(int dataIndex, size_t pos) {
    Cell cell = TakeCell(dataIndex, pos);
    if (!cell || m_Renumbered) return nullptr;
    cell->SetState(m_Values[size_t(dataIndex)].state);
    cell->Host().Name = "Cell_" + std::to_string(dataIndex);
    if (cell->checksum != checksum || cell->dataIndex != dataIndex) {
        cell->dataIndex = dataIndex;
        cell->checksum = checksum;
        m_Binding = cell;
        Fill(cell);
        m_Binding = nullptr;
    }
    if (!cell || m_Renumbered) return nullptr;
    cell->actived = true;
    return cell;
}

void UIListView::ReuseCell(UIListCell& cell) {
    cell.actived = false;
    cell.Host().Name = "Cell_Inactive";
}

void UIListView::ReuseCellRange(int beginIndex, int endIndex) {
    for (const Cell& cell : m_Cells) {
        if (cell && cell->actived && cell->dataIndex >= beginIndex && cell->dataIndex <= endIndex) ReuseCell(*cell);
    }
}

void UIListView::ApplyReuseCell() {
    std::erase_if(m_Cells, [](const Cell& cell) { return !cell; });
    for (const Cell& cell : m_Cells) {
        if (cell && !cell->actived) cell->Host().SetActive(false);
    }
}

// The list stands at the top left corner of the panel's window.
void UIListView::MeasureView(const engine::Ref<engine::Panel>& panel) {
    if (!panel->Holds(Placement())) return;
    m_MeasuredRegion = panel->BaseRegion();
    engine::Corners corners = panel->CornersIn(Placement().Parent().get());
    m_ViewSize = engine::Vector2(corners[2] - corners[0]);
    if (&panel->Host() != &Host()) return Placement().SetLocalPosition(corners[1]);

    // The list may hang on the panel's own object; then the window must not move along with it.
    auto listeners = std::exchange(panel->ClipMoved, nullptr);
    engine::SlideContent(Host(), corners[1] - Placement().LocalPosition());
    panel->ClipMoved = listeners;
}

// Nobody tells when the panel's anchors, or a script, give it another window, or when the list hangs in another panel.
void UIListView::FollowWindow() {
    auto panel = Host().GetInParents<engine::Panel>();
    if (panel == m_Panel && (!panel || panel->BaseRegion() == m_MeasuredRegion)) return;
    if (panel != m_Panel) {
        if (m_Panel) m_Panel->ClipMoved -= {this, &UIListView::MeasureView};
        m_Panel = panel;
        if (!panel) return;
        panel->UpdateAnchors();
        panel->ClipMoved = {{this, &UIListView::MeasureView}};
    }
    MeasureView(panel);
    m_Dirty = true;
}

// Builds the line that begins with this item, after the edge or before it. Null when a callback has moved the items.
std::optional<UIListView::Span> UIListView::SetLineCells(int index, float edge, bool forwardPositive) {
    std::vector<Cell> cells;
    float length = 0;
    for (int i = index; i - index < PerLine() && i < dataCount(); ++i) {
        Cell cell = CreateOrReuseCell(i, cells.size());
        if (m_Renumbered) return std::nullopt;
        if (!cell) continue;
        cells.push_back(cell);
        length = std::max(length, Along(cell->size()));
    }
    Span line = forwardPositive ? Span{edge, edge + length} : Span{edge - length, edge};
    std::erase_if(cells, [](const Cell& cell) { return !cell; });
    PlaceCells(cells, line);
    m_LineRects[index / PerLine()] = line;
    return line;
}

void UIListView::PlaceCells(const std::vector<Cell>& cells, Span line) const {
    float room = Across(m_ViewSize);
    for (const Cell& cell : cells) room -= Across(cell->size());
    // Both ways of naming an alignment go from the start over the middle to the end.
    float across = room * float(m_Alignment % 3) / 2;
    engine::Vector2 pivot = engine::OffsetOf(m_CellPivot);
    float share = IsVertical() ? 1 - pivot.y : pivot.x;
    for (const Cell& cell : cells) {
        float along = line.Start + (line.Length() - Along(cell->size())) * share;
        if (IsVertical())
            cell->SetPosition(across, -along);
        else
            cell->SetPosition(along, -across);
        across += Across(cell->size());
    }
}

bool UIListView::AddLineBefore() {
    if (m_MinIndex <= 0) return false;
    int index = std::max(0, m_MinIndex - PerLine());
    auto line = SetLineCells(index, m_ContentRect.Start, false);
    if (!line) return false;
    m_MinIndex = index;
    m_ContentRect.Start = line->Start;
    return true;
}

bool UIListView::AddLineAfter() {
    if (m_MaxIndex >= dataCount() - 1) return false;
    int index = (m_MaxIndex + 1) / PerLine() * PerLine();
    if (index <= m_MaxIndex) {
        // The last line was short, and its items have got neighbours since.
        ReuseCellRange(index, m_MaxIndex);
        if (auto shortLine = LineOf(index)) m_ContentRect.End = shortLine->Start;
    }
    auto line = SetLineCells(index, m_ContentRect.End, true);
    if (!line) return false;
    m_MinIndex = std::max(m_MinIndex, 0);
    m_MaxIndex = index + std::min(PerLine(), dataCount() - index) - 1;
    m_ContentRect.End = line->End;
    return true;
}

std::optional<UIListView::Span> UIListView::LineOf(int index) const {
    auto line = m_LineRects.find(index / PerLine());
    if (line != m_LineRects.end()) return line->second;
    engine::LogError("列表出错: 不存在的行索引! line:" + std::to_string(index / PerLine()));
    return std::nullopt;
}

void UIListView::FreeFirstLine(float viewStart) {
    // A short line stays, to be completed.
    if (m_MinIndex < 0 || m_MaxIndex - m_MinIndex + 1 < PerLine()) return;
    auto line = LineOf(m_MinIndex);
    if (!line || line->End > viewStart) return;
    ReuseCellRange(m_MinIndex, m_MinIndex + PerLine() - 1);
    m_LineRects.erase(m_MinIndex / PerLine());
    m_MinIndex += PerLine();
    m_ContentRect.Start = line->End;
}

void UIListView::FreeLastLine(float viewStart) {
    if (m_MaxIndex < m_MinIndex) return;
    auto line = LineOf(m_MaxIndex);
    if (!line || line->Start - viewStart < ViewLength()) return;
    int index = m_MaxIndex / PerLine() * PerLine();
    ReuseCellRange(index, m_MaxIndex);
    m_LineRects.erase(index / PerLine());
    m_MaxIndex = index - 1;
    m_ContentRect.End = line->Start;
}

// Lays the list out from this line on. For a negative line the first one stays where it is, whatever has come or gone
// before it.
void UIListView::InitializeCellLayout(float line) {
    bool resetContentRect = line >= 0;
    int lineCount = m_Values.empty() ? 0 : (dataCount() - 1) / PerLine() + 1;
    int firstLine = resetContentRect ? engine::ToInt32(line) : (m_MinIndex + m_Moved + PerLine() / 2) / PerLine();
    int first = std::clamp(firstLine, 0, lineCount) * PerLine();

    m_Renumbered = false;
    m_LineRects.clear();
    ReuseCellRange(INT_MIN, INT_MAX);
    m_MinIndex = m_MaxIndex = -1;
    m_Moved = 0;
    if (resetContentRect || m_Values.empty()) {
        m_ContentRect = {};
        SetViewStart(0);
    }
    m_ContentRect.End = m_ContentRect.Start;
    if (m_Values.empty()) return;

    m_MinIndex = first;
    m_MaxIndex = std::min(first, dataCount()) - 1;
    float origin = ViewStart();
    auto reachesBeyondView = [&] { return m_ContentRect.End - origin > ViewLength(); };
    for (EmptyLineWatch watch; watch.GoesOn(m_ContentRect.End) && AddLineAfter();) {
        if (reachesBeyondView()) return;
    }
    if (m_Renumbered || m_MaxIndex < dataCount() - 1) return;

    for (EmptyLineWatch watch; m_ContentRect.Length() <= ViewLength() && watch.GoesOn(m_ContentRect.Start);) {
        if (!AddLineBefore()) break;
    }
    if (resetContentRect && !m_Renumbered) SetViewStart(m_ContentRect.End - ViewLength());
}

// Closes the gaps that a view from here would show. For each line that comes, one may go at the other end.
void UIListView::MoveContentToPosition(float viewStart) {
    for (EmptyLineWatch watch; !m_Renumbered && m_MinIndex > 0 && m_ContentRect.Start > viewStart;) {
        if (!watch.GoesOn(m_ContentRect.Start)) break;
        FreeLastLine(viewStart);
        AddLineBefore();
    }
    auto endsInView = [&] { return m_ContentRect.End - viewStart < ViewLength(); };
    for (EmptyLineWatch watch; !m_Renumbered && m_MaxIndex < dataCount() - 1 && endsInView();) {
        if (!watch.GoesOn(m_ContentRect.End)) break;
        FreeFirstLine(viewStart);
        AddLineAfter();
    }
}
