#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/widgets/widget.h"
#include "ui/widgets/ui_list_cell.h"

namespace engine {
class ProgressBar;
}

// A list of any length inside a panel. Only the lines in view have cells, which its owner fills as they come in.
// Changes show after the frame's updates; callbacks may make them too.
//
// Lines are laid out in the list's own space: along the scroll axis it grows downwards or to the right.
class UIListView final : public engine::Component, public engine::TouchHandler {
    using Cell = engine::Ref<UIListCell>;
    using Data = const engine::Value&;
    using List = const engine::Ref<UIListView>&;
    using Object = const engine::Ref<engine::SceneObject>&;
    using Style = const std::string&;

 public:
    NAMED_ENUM(Movement, Vertical, Horizontal);
    NAMED_ENUM(DragEffect, Elastic, Clamped);
    NAMED_ENUM(Alignment, Top, Middle, Bottom, Left, Center, Right);

    using OnInit = engine::Callback<List, const Cell&, Data>;
    // Gets the object that was touched, too: the cell's own, or one inside it.
    using OnTouchEvent = engine::Callback<List, const Cell&, Object>;
    using OnSelectEvent = engine::Callback<List, int>;
    using OnSelectionChanged = engine::Callback<List>;
    using OnUpScrollEvent = engine::Callback<List>;
    using OnDownScrollEvent = engine::Callback<List>;

    // Fills a cell.
    OnInit onInit;
    OnTouchEvent onClick, onPress;
    OnSelectEvent onSelected, onDeselected;
    OnSelectionChanged onSelectionChanged;
    // Called once in a drag when the list is pulled past its top or right end, and past its bottom or left end.
    OnUpScrollEvent onUpScrolled;
    OnDownScrollEvent onDownScrolled;

    // The templates of the cells, one for each style.
    std::vector<Cell> m_CellTemplates;
    Movement m_Movement = Movement::Vertical;
    DragEffect m_DragEffect = DragEffect::Elastic;
    // The time of the spring back.
    float m_Elasticity = 0.1f;
    bool m_Inertia = true;
    // The share of the speed that is left after a second.
    float m_DecelerationRate = 0.135f;
    // Where a line's cells stand across the axis, and a short cell in its line.
    Alignment m_Alignment = Alignment::Top;
    engine::Pivot m_CellPivot = engine::Pivot::TopLeft;
    // A single selection can be taken back.
    bool m_Cancelable = false;
    // How many items can be selected; 0 for any number.
    int m_MaxSelection = 1;
    int m_MaxPerLine = 1;
    bool m_DisableDragIfFits = false;
    // The list only writes the bar, which may be missing.
    engine::Ref<engine::ProgressBar> scrollBar;
    bool clickToSelect = true;

    bool m_Dragging = false;
    // The generation of the data.
    int checksum = 0;

    // Methods for items. With an index that names none, they do nothing, and answer nil, null or false.
    void AddData(Data data, Style cellStyle = {});
    void AddDataList(const engine::Value::List& dataList, Style cellStyle = {});
    void InsertData(int index, Data data, Style cellStyle);
    void SetData(int index, Data data, Style cellStyle);
    void ReplaceData(Data oldData, Data newData, Style cellStyle) { SetData(GetIndex(oldData), newData, cellStyle); }
    void RemoveData(int index);
    void RemoveAll();
    int dataCount() const { return int(m_Values.size()); }
    engine::Value GetData(int index) const;
    // The item's index; -1 when the list doesn't have it.
    int GetIndex(Data data) const;
    // Null while the item is out of view.
    Cell GetCell(int index) const;
    void SetCellBounds(int index, const engine::Bounds& bounds);
    // Fills the cells again.
    void Refresh();
    void AddCellPrefab(Object prefab);

    // These bring a line to the start of the view, as far as the list's end lets them.
    void JumpToLine(float index);
    void JumpToIndex(int index);
    void LookAt(int index, bool autoSelect);
    // The lines at the edges of the view, with the fraction of a line that is cut off.
    float GetMinLine() const;
    float GetMaxLine() const;

    // Selection.
    void HandleClick(Cell cell, Object target);
    void HandlePress(bool pressed, Cell cell, Object target);
    void SetSelect(int dataIndex, bool fireEvent);
    void Deselect(int dataIndex, bool fireEvent);
    void SetDisable(int dataIndex);
    bool IsSelected(int index) const { return HasState(index, UIListCell::State::Selected); }
    bool IsDisabled(int index) const { return HasState(index, UIListCell::State::Disabled); }
    int selectedIndex() const { return m_Selections.empty() ? -1 : m_Selections.front(); }
    std::vector<int> selectedIndexs() const { return m_Selections; }

    void Awake() override;
    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override;
    void OnDragStart() override;
    void OnDragEnd() override { m_Dragging = false; }
    // By the mouse wheel, which leads back to the start when it is turned away from the user.
    void OnScroll(float turns) override;

 private:
    struct Item {
        engine::Value data;
        std::string cellStyle;
        UIListCell::State state = UIListCell::State::Normal;
        engine::Bounds bounds = {};
    };
    // A stretch along the axis.
    struct Span {
        float Start = 0, End = 0;

        float Length() const { return End - Start; }
    };

    template <class Callback, class... Args>
    void Tell(const Callback& callback, const Args&... arguments) {
        engine::Guarded([&] { callback(this, arguments...); });
    }
    bool IsItem(int index) const { return index >= 0 && index < dataCount(); }
    void Fill(Cell cell);
    void Forget(UIListCell& cell) const;

    // Cells.
    Cell CreateCell(Style cellStyle);
    Cell TakeCell(int dataIndex, size_t pos);
    Cell CreateOrReuseCell(int dataIndex, size_t pos);
    static void ReuseCell(UIListCell& cell);
    void ReuseCellRange(int beginIndex, int endIndex);
    void ApplyReuseCell();

    // Lines.
    bool IsVertical() const { return m_Movement == Movement::Vertical; }
    float Along(engine::Vector2 size) const { return IsVertical() ? size.y : size.x; }
    float Across(engine::Vector2 size) const { return IsVertical() ? size.x : size.y; }
    int PerLine() const { return std::max(1, m_MaxPerLine); }
    float ViewLength() const { return Along(m_ViewSize); }
    void MeasureView(const engine::Ref<engine::Panel>& panel);
    void FollowWindow();
    std::optional<Span> SetLineCells(int index, float edge, bool forwardPositive);
    void PlaceCells(const std::vector<Cell>& cells, Span line) const;
    bool AddLineBefore();
    bool AddLineAfter();
    std::optional<Span> LineOf(int index) const;
    void FreeFirstLine(float viewStart);
    void FreeLastLine(float viewStart);
    void InitializeCellLayout(float line);
    void MoveContentToPosition(float viewStart);

    // Motion.
    float ViewStart() const;
    void SetViewStart(float start);
    void ShowFrom(float viewStart);
    float CalculateOffset(float viewStart) const;
    void OnAnyPress(Object object, bool pressed);
    void Grab();
    void FollowPointer();
    void ReportEdge(float offset);
    void Settle(bool laidOut, float dt);
    void Coast(float dt);
    void Roll(float dt);
    void Rest();
    void SpringBack(float offset, float dt);
    void UpdateScrollBar();

    // Selection.
    bool HasState(int index, UIListCell::State state) const;
    bool InSelection(int index) const { return std::ranges::count(m_Selections, index) > 0; }
    void SetItemState(int index, UIListCell::State state);
    bool MakeRoomInSelection(bool fireEvent);
    void UpdateSelection(int dataIndex, bool fireEvent);

    std::vector<Item> m_Values;
    // The selected items, in the order in which they were selected.
    std::vector<int> m_Selections;
    // All cells, bound and free.
    std::vector<Cell> m_Cells;
    // The cell that its owner fills at the moment, before it is bound.
    Cell m_Binding;
    std::unordered_map<std::string, engine::Ref<engine::SceneObject>> m_CellPrefabs;
    engine::Ref<engine::Transform> m_Content;
    engine::Ref<engine::Panel> m_Panel;

    engine::Vector2 m_ViewSize;
    // The panel's region when the view was measured.
    engine::Vector4 m_MeasuredRegion;
    // The stretch that is laid out: as a whole, each line by its number, and the first and the last item.
    Span m_ContentRect;
    std::unordered_map<int, Span> m_LineRects;
    int m_MinIndex = -1, m_MaxIndex = -1;
    // By how many places the first laid-out item has moved since, as others came or went before it.
    int m_Moved = 0;
    // The line to jump to; negative for none.
    float m_LookAtLine = -1;
    // A full layout is due.
    bool m_Dirty = false;
    // Items have changed their indexes, so no line can be added to those that stand until then.
    bool m_Renumbered = false;

    // Speed and places of the view's start.
    float m_Velocity = 0, m_PrevPosition = 0, m_ContentStartPosition = 0;
    // The way that the mouse wheel has left to go.
    float m_RollingWay = 0;
    // Where the pointer was when the drag began.
    engine::Vector2 m_LastEventPosition;
    // An end of the list has been reported, and the list has not moved by itself since.
    bool m_ScrollEdge = false;
};
