// Lays out the children of an object.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/widgets/widget.h"

namespace engine {

NAMED_ENUM(GridArrangement, Rows, Columns);

// Places the children in cells of one size. Lays out only when asked.
class Grid final : public Component {
 public:
    // Rows are filled from the left and follow one another downwards, columns the other way round.
    GridArrangement Arrangement = GridArrangement::Rows;
    // Cells in a row or a column; 0 for any number.
    int MaxPerLine = 0;
    float CellWidth = 200, CellHeight = 200;
    // The point of the whole grid that lies at the object's position.
    engine::Pivot Pivot = engine::Pivot::TopLeft;
    // Otherwise inactive children keep their cells.
    bool SkipsInactive = false;

    // The children that have a cell, in their order.
    std::vector<Ref<Transform>> Children() const;
    void Arrange();
};

// Places the active children in rows and columns that are as large as the widgets in them.
class TableLayout final : public Component {
 public:
    // The cells in a row; 0 for any number.
    int Columns = 0;
    // Free room at both sides of each child, and above and below it.
    Vector2 Padding;

    void Arrange();
};

}  // namespace engine
