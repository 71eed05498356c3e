/*
 * Extends the engine's scroll area so that content smaller than the window is pulled to one edge.
 * Awake turns the settings of older templates into contentPivot and movement, on which
 * ConstrainRect depends. CalculateConstrainOffset works out the area inside the window, and
 * ConstrainRect returns how far the content has to move to fit it.
 */
#include "ui/widgets/scrolling/ui_scroll_view_ex.h"

#include "engine/base/integers.h"
#include "engine/maths/interpolation.h"

using engine::Vector2;

// The pivot nearest to a point, whose coordinates run from 0 at the left and the top to 1.
static engine::Pivot PivotNearest(Vector2 point) {
    // Each share falls on 0, 1 or 2: the point (0.5, 1) gives 2 * 3 + 1 = 7, as pivots count row
    // by row from the top left.
    auto place = [](float share) { return engine::RoundToInt32(engine::Clamp01(share) * 2); };
    return engine::Pivot(place(point.y) * 3 + place(point.x));
}

void CUIScrollViewEx::Awake() {
    ScrollArea::Awake();
    // The default scale is (1, 0, 0), so a view that sets neither the scale nor Custom becomes
    // horizontal.
    if (movement != Movement::Custom && scale.SquaredLength() > 0.001f) ConvertScale();
    if (contentPivot == engine::Pivot::TopLeft) contentPivot = PivotNearest(std::exchange(relativePositionOnReset, {}));
}

void CUIScrollViewEx::ConvertScale() {
    Vector2 weights(std::exchange(scale, {}));
    movement = weights == Vector2(1, 0)   ? Movement::Horizontal
               : weights == Vector2(0, 1) ? Movement::Vertical
               : weights == Vector2(1, 1) ? Movement::Unrestricted
                                          : Movement::Custom;
    if (movement == Movement::Custom) customMovement = weights;
}

void CUIScrollViewEx::OnEnable() {
    list().Enter(*this);
    ScrollArea::OnEnable();
}

bool CUIScrollViewEx::m_bUpdateMoveZone() const {
    if (movement == Movement::Horizontal && Bounds().Size().x < Panel()->Width()) return false;
    if (movement == Movement::Vertical && Bounds().Size().y < Panel()->Height()) return false;
    return SticksOut();
}

engine::Vector3 CUIScrollViewEx::CalculateConstrainOffset(Vector2 min, Vector2 max) const {
    const engine::Panel& panel = *Panel();
    engine::Vector4 sides = panel.Sides();
    Vector2 border = panel.SoftBorderInside && panel.Clipping() == engine::Clipping::Soft ? panel.Softness : Vector2();
    return ConstrainRect(min, max, Vector2(sides.x, sides.y) + border, Vector2(sides.z, sides.w) - border);
}

Vector2 CUIScrollViewEx::ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea) const {
    Vector2 excess = (maxRect - minRect) - (maxArea - minArea);
    Vector2 growth(std::max(0.0f, excess.x), std::max(0.0f, excess.y));
    Vector2 toMin = minArea - growth - minRect, toMax = maxArea + growth - maxRect;
    // For an area from 0 to 100 and content from 20 to 170, growth is 50, toMin -70 and toMax -20,
    // so the offset is -20 and the left edges meet.
    if (m_bUpdateMoveZone())
        return {std::max(0.0f, toMin.x) + std::min(0.0f, toMax.x), std::max(0.0f, toMin.y) + std::min(0.0f, toMax.y)};
    // Content from 20 to 80 in the same area gets -20 when horizontal; a vertical one is lined up
    // at the top.
    return {movement == Movement::Horizontal ? toMin.x : 0, movement == Movement::Vertical ? toMax.y : 0};
}

void CUIDragScrollViewEx::OnEnable() {
    // A scrollView that is already set wins over the older name.
    if (!scrollView && draggablePanel) scrollView = std::exchange(draggablePanel, nullptr);
    DragScrollView::OnEnable();
}
