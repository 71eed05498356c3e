/*
 * Moves children by setting their local positions, either in even cells or in a table fitted to
 * their contents. Both ways take the children from ChildrenOf, and nothing here watches for
 * changes, so Arrange has to run again after one.
 */
#include "engine/widgets/grid.h"

#include "engine/widgets/widget_tools.h"

namespace engine {

static std::vector<Ref<Transform>> ChildrenOf(const Transform& parent, bool inactive) {
    std::vector<Ref<Transform>> children = LastingChildren(parent);
    if (!inactive) std::erase_if(children, [](const Ref<Transform>& child) { return !child->Host().Active(); });
    return children;
}

std::vector<Ref<Transform>> Grid::Children() const {
    return ChildrenOf(Placement(), !SkipsInactive);
}

void Grid::Arrange() {
    auto children = Children();
    if (children.empty()) return;
    int count = int(children.size()), perLine = MaxPerLine > 0 ? std::min(MaxPerLine, count) : count;
    // Rounds up: 7 children at 3 to a line make 3 lines.
    int lines = (count + perLine - 1) / perLine;
    bool rows = Arrangement == GridArrangement::Rows;
    Vector2 pivot = OffsetOf(Pivot);
    // From the middle of the first cell to the middle of the last.
    float width = CellWidth * float((rows ? perLine : lines) - 1);
    float height = CellHeight * float((rows ? lines : perLine) - 1);
    for (int i = 0; i < count; ++i) {
        int inLine = i % perLine, line = i / perLine;
        float x = CellWidth * float(rows ? inLine : line) - width * pivot.x;
        // With 3 rows, cells 200 high and a pivot.y of 1, the rows lie at 0, -200 and -400.
        float y = height * (1 - pivot.y) - CellHeight * float(rows ? line : inLine);
        Transform& child = *children[size_t(i)];
        child.SetLocalPosition({x, y, child.LocalPosition().z});
    }
}

void TableLayout::Arrange() {
    auto children = ChildrenOf(Placement(), false);
    // Without children this is 0, but then neither loop runs and nothing is divided by it.
    size_t columns = Columns > 0 ? std::min(size_t(Columns), children.size()) : children.size();
    std::vector<Bounds> boxes;
    std::vector<float> widths(columns), heights;
    for (size_t i = 0; i < children.size(); ++i) {
        boxes.push_back(WidgetBounds(children[i], &Placement()));
        Vector3 size = boxes[i].Size();
        if (i % columns == 0) heights.push_back(0);
        widths[i % columns] = std::max(widths[i % columns], size.x + 2 * Padding.x);
        heights.back() = std::max(heights.back(), size.y + 2 * Padding.y);
    }
    float x = 0, y = 0;
    for (size_t i = 0; i < children.size(); ++i) {
        size_t column = i % columns;
        if (column == 0) {
            x = 0;
            if (i > 0) y -= heights[i / columns - 1];
        }
        // Places the child by its box, not its origin: at x 100 with padding 5 and a box that
        // starts at -20, it moves by 125 and the box starts at 105.
        Vector3 way(x + Padding.x - boxes[i].Min().x, y - Padding.y - boxes[i].Max().y);
        children[i]->SetLocalPosition(children[i]->LocalPosition() + way);
        x += widths[column];
    }
}

}  // namespace engine
