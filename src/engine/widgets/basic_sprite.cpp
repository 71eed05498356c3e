/*
 * Builds the rectangles that show one picture in the way the sprite type asks for. Fill gets the
 * picture from Area, cuts the sides to the drawn part, mirrors the picture for a flip, takes off
 * the padding and hands the resulting Drawing to the method for the type. The two gradient types
 * and radial clipping return from there, as they apply their own render type; the others go on to
 * the common gradient and the normal type. Colours are worked on from index 0, so Fill counts on
 * geometry that is still empty.
 */
#include "engine/widgets/basic_sprite.h"

#include "engine/maths/interpolation.h"

namespace engine {

namespace {

void Stretch(const Vector4& sides, const Vector4& coordinates, const Color& color, WidgetGeometry& geometry) {
    // Parts without width or height add nothing. They are common: a border of 0 or a fill amount
    // of 0 leads to one.
    if (sides.z > sides.x && sides.w > sides.y) geometry.AddRectangle(sides, coordinates, color);
}

// Repeats a picture of this size in pixels from the bottom left corner on, and cuts the last ones off.
void Tile(const Vector4& sides, const Vector4& coordinates, Vector2 size, const Color& color,
          WidgetGeometry& geometry) {
    // A picture of a few points on a large widget would be worth thousands of rectangles that nobody can tell apart.
    constexpr float Most = 10000;
    // Room for less than this is left over from rounding.
    constexpr float Sliver = 0.01f;
    float width = sides.z - sides.x, height = sides.w - sides.y;
    // A size of 0 would keep the loops below from ever moving on. The product compares the number
    // of tiles without a division: 1000 by 1000 units with a picture of 2 by 2 would need 250000,
    // so the picture is stretched once instead.
    if (size.x <= 0 || size.y <= 0 || width * height > Most * size.x * size.y) {
        Stretch(sides, coordinates, color, geometry);
        return;
    }
    for (float y = sides.y; sides.w - y > Sliver; y += size.y) {
        // The last row and column show only the share that fits, and their coordinates are cut by
        // the same share. A width of 250 with a picture of 100 gives columns of 1, 1 and 0.5.
        float rows = std::min(1.0f, (sides.w - y) / size.y);
        for (float x = sides.x; sides.z - x > Sliver; x += size.x) {
            float columns = std::min(1.0f, (sides.z - x) / size.x);
            Vector4 part(x, y, x + size.x * columns, y + size.y * rows);
            Stretch(part,
                    {coordinates.x, coordinates.y, LerpUnclamped(coordinates.x, coordinates.z, columns),
                     LerpUnclamped(coordinates.y, coordinates.w, rows)},
                    color, geometry);
        }
    }
}

// Where the four lines that cut one axis in three lie, borders first; too small a space shrinks the borders alike.
std::array<float, 4> Cut(float low, float high, float lowBorder, float highBorder) {
    float borders = lowBorder + highBorder;
    // Borders of 30 and 10 in a room of 20 are scaled by 0.5 to 15 and 5, which leaves the middle
    // empty. Unscaled, the two inner lines would cross.
    float scale = borders > high - low ? (high - low) / borders : 1;
    return {low, low + lowBorder * scale, high - highBorder * scale, high};
}

}  // namespace

void BasicSprite::SetFillAmount(float amount) {
    Set(m_FillAmount, Clamp01(amount));
}

Vector4 BasicSprite::Border() const {
    auto picture = Area();
    return picture ? picture->Border : Vector4();
}

void BasicSprite::ResizeToPixels() {
    auto picture = Area();
    if (!picture) return;
    const Vector4& padding = picture->Padding;
    // The padding was cut away from the picture but still takes room in Fill, so it counts here:
    // 60 pixels with 2 on either side make a width of 64, and Fill then draws the 60 pixels on 60
    // units when the whole widget is drawn.
    SetSize(int(std::lround(picture->Size.x + padding.x + padding.z)),
            int(std::lround(picture->Size.y + padding.y + padding.w)));
}

void BasicSprite::Fill(WidgetGeometry& geometry) {
    auto picture = Area();
    Vector4 sides = Sides();
    float width = sides.z - sides.x, height = sides.w - sides.y;
    // The drawn part holds shares of the rectangle, as left, bottom, right and top. With a width
    // of 200, a left share of 0.25 starts the picture 50 units further right.
    sides = {sides.x + width * m_DrawnPart.x, sides.y + height * m_DrawnPart.y, sides.x + width * m_DrawnPart.z,
             sides.y + height * m_DrawnPart.w};
    width = sides.z - sides.x, height = sides.w - sides.y;
    // Tested after the cut, so that an empty drawn part ends here as well.
    if (!picture || width <= 0 || height <= 0) return;
    auto turn = [&](float Vector4::*low, float Vector4::*high) {
        // Swapped coordinates mirror the picture, while the sides of the widget stay as they are.
        // Border and padding belong to the sides of the picture, so they change places with them.
        // This has to come before the padding is used below.
        for (Vector4* turned : {&picture->Coordinates, &picture->Border, &picture->Padding}) {
            std::swap(turned->*low, turned->*high);
        }
    };
    if (m_Flip == Flip::Horizontal || m_Flip == Flip::Both) turn(&Vector4::x, &Vector4::z);
    if (m_Flip == Flip::Vertical || m_Flip == Flip::Both) turn(&Vector4::y, &Vector4::w);

    // The padding takes its share of the room.
    Drawing drawing{*picture, sides, FinalColor()};
    const Vector4& padding = picture->Padding;
    // Units for each pixel, with the padding counted in. A picture of 60 pixels with 2 on either
    // side, drawn 128 wide, gets 2 units a pixel, so 4 units stay free on each side.
    float columns = width / (picture->Size.x + padding.x + padding.z);
    float rows = height / (picture->Size.y + padding.y + padding.w);
    drawing.Sides =
        drawing.Sides + Vector4(padding.x * columns, padding.y * rows, -padding.z * columns, -padding.w * rows);

    switch (m_Type) {
        case SpriteType::RadialGradient:
            return RadialGradientFill(drawing, geometry);
        case SpriteType::ColorGradient:
            return ColorGradientFill(drawing, geometry);
        case SpriteType::RadialClipping:
            return RadialClippingFill(drawing, geometry);
        case SpriteType::Sliced:
        case SpriteType::Advanced:
            SlicedFill(drawing, geometry);
            break;
        case SpriteType::Tiled:
            Tile(drawing.Sides, drawing.Picture.Coordinates, drawing.Picture.Size, drawing.Color, geometry);
            break;
        case SpriteType::Filled:
            FilledFill(drawing, geometry);
            break;
        default:
            Stretch(drawing.Sides, drawing.Picture.Coordinates, drawing.Color, geometry);
    }
    ApplyGradient(geometry, 0, drawing.Sides.y, drawing.Sides.w);
    geometry.ApplyRadialGradient(WidgetRenderType::Normal, 0, 0, 0);
}

void BasicSprite::SlicedFill(const Drawing& drawing, WidgetGeometry& geometry) const {
    const auto& [coordinates, size, border, padding] = drawing.Picture;
    const Vector4& sides = drawing.Sides;
    // Texture coordinates for each pixel. They are negative for a flipped picture, which makes the
    // cuts in u and v run from the mirrored side inwards.
    float du = (coordinates.z - coordinates.x) / size.x, dv = (coordinates.w - coordinates.y) / size.y;
    // Only the lines on the widget shrink when room is short; those in the picture stay, so that a
    // small widget shows its whole borders, only smaller.
    auto x = Cut(sides.x, sides.z, border.x, border.z), y = Cut(sides.y, sides.w, border.y, border.w);
    std::array u{coordinates.x, coordinates.x + border.x * du, coordinates.z - border.z * du, coordinates.z};
    std::array v{coordinates.y, coordinates.y + border.y * dv, coordinates.w - border.w * dv, coordinates.w};

    constexpr PartMode Corner = PartMode::Stretched;
    // Rows go from bottom to top and columns from left to right, as the cuts in x and y do.
    // Corners have no mode of their own.
    const PartMode modes[3][3] = {
        {Corner, m_BottomMode, Corner}, {m_LeftMode, m_CenterMode, m_RightMode}, {Corner, m_TopMode, Corner}};
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            PartMode mode = m_Type == SpriteType::Advanced ? modes[row][column] : PartMode::Stretched;
            Vector4 part(x[column], y[row], x[column + 1], y[row + 1]);
            Vector4 picture(u[column], v[row], u[column + 1], v[row + 1]);
            // A tile has the size of its part in pixels, found by dividing the coordinates by du
            // and dv; for a flipped picture the two minus signs cancel out. A part whose mode is
            // neither of these two is left out.
            if (mode == PartMode::Stretched)
                Stretch(part, picture, drawing.Color, geometry);
            else if (mode == PartMode::Tiled)
                Tile(part, picture, {(picture.z - picture.x) / du, (picture.w - picture.y) / dv}, drawing.Color,
                     geometry);
        }
    }
}

void BasicSprite::FilledFill(const Drawing& drawing, WidgetGeometry& geometry) const {
    if (m_FillDirection == FillDirection::Radial) return RadialFill(drawing, geometry);
    Vector4 sides = drawing.Sides, coordinates = drawing.Picture.Coordinates;
    auto cut = [&](float Vector4::*low, float Vector4::*high) {
        // Sides and coordinates are cut by the same share, so the picture is cut off and not
        // squeezed. With sides at 0 and 200 and an amount of 0.25, the right side moves to 50;
        // inverted, the left side moves to 150.
        for (Vector4* filled : {&sides, &coordinates}) {
            float& end = filled->*(m_InvertsFill ? low : high);
            float start = filled->*(m_InvertsFill ? high : low);
            end = LerpUnclamped(start, end, m_FillAmount);
        }
    };
    if (m_FillDirection == FillDirection::Horizontal)
        cut(&Vector4::x, &Vector4::z);
    else
        cut(&Vector4::y, &Vector4::w);
    Stretch(sides, coordinates, drawing.Color, geometry);
}

void BasicSprite::RadialFill(const Drawing& drawing, WidgetGeometry& geometry) const {
    const Vector4 &sides = drawing.Sides, &coordinates = drawing.Picture.Coordinates;
    auto add = [&](Vector2 point) {  // from -1 to 1
        // The mirrored x is used for the place and for the coordinates alike, so inverting turns
        // the direction of the fill and leaves the picture itself unmirrored.
        float x = (m_InvertsFill ? 1 - point.x : 1 + point.x) / 2, y = (1 + point.y) / 2;
        geometry.Vertices.emplace_back(LerpUnclamped(sides.x, sides.z, x), LerpUnclamped(sides.y, sides.w, y));
        geometry.Coordinates.emplace_back(LerpUnclamped(coordinates.x, coordinates.z, x),
                                          LerpUnclamped(coordinates.y, coordinates.w, y));
        geometry.Colors.push_back(drawing.Color);
    };
    // The point on the edge of the square at this share of a turn from the top.
    auto edge = [](float turn) {
        float angle = turn * 2 * Pi;
        Vector2 direction(std::sin(angle), std::cos(angle));
        // Dividing by the larger part pushes the point from the circle out to the square. At 0.125
        // of a turn, sine and cosine are both about 0.707, which gives the corner (1, 1).
        return direction / std::max(std::abs(direction.x), std::abs(direction.y));
    };
    // Triangles from the middle to the edge, cut at the corners. Each is a rectangle that has two corners in one place.
    float start = 0;
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        // An amount of 0.5 makes pieces that end at 0.125, 0.375 and 0.5. The next end is 0.5
        // again, no further than the start, and the loop stops; an amount of 0 stops it at once.
        float end = std::min(corner, m_FillAmount);
        if (end <= start) break;
        for (Vector2 point : {Vector2(), edge(start), edge(end), Vector2()}) add(point);
        start = end;
    }
}

void BasicSprite::RadialGradientFill(const Drawing& drawing, WidgetGeometry& geometry) const {
    geometry.AddRectangle(drawing.Sides, drawing.Picture.Coordinates, drawing.Color);
    ApplyCircle(drawing, WidgetRenderType::RadialGradient, geometry);
}

void BasicSprite::ColorGradientFill(const Drawing& drawing, WidgetGeometry& geometry) const {
    geometry.AddRectangle(drawing.Sides, drawing.Picture.Coordinates, drawing.Color);
    // Whether each corner has the top colour, from the bottom left one on clockwise.
    constexpr bool Top[4][4] = {{false, true, true, false},   // TopToBottom
                                {true, true, false, false},   // LeftToRight
                                {false, false, true, true},   // RightToLeft
                                {true, false, false, true}};  // BottomToTop
    for (size_t corner = 0; corner < 4; ++corner) {
        // The mask keeps the row within the table whatever the number is: 5 becomes 1, which gives
        // the two left corners the top colour.
        bool top = Top[mColorChangeDirection & 3][corner];
        geometry.Colors[corner] = drawing.Color * (top ? GradientTop() : GradientBottom());
    }
    geometry.ApplyRadialGradient(WidgetRenderType::ColorGradient, 0, 0, 0);
}

void BasicSprite::RadialClippingFill(const Drawing& drawing, WidgetGeometry& geometry) const {
    if (AppliesGradient())
        ColorGradientFill(drawing, geometry);
    else
        geometry.AddRectangle(drawing.Sides, drawing.Picture.Coordinates, drawing.Color);
    // Both ways above have added the rectangle by now. ColorGradientFill applies a render type
    // too, so the one for clipping is applied last.
    ApplyCircle(drawing, WidgetRenderType::RadialClipping, geometry);
}

void BasicSprite::ApplyCircle(const Drawing& drawing, WidgetRenderType type, WidgetGeometry& geometry) const {
    const Vector4& coordinates = drawing.Picture.Coordinates;
    // Centre and radius are given in the widget's units and turned into texture coordinates here.
    // With a width of 200 and coordinates that span 0.5, du is 0.0025, so 40 units move the centre
    // by 0.1 from the middle of the picture. The radius goes by the height, without the sign that
    // a vertical flip gives dv.
    float du = (coordinates.z - coordinates.x) / float(Width()), dv = (coordinates.w - coordinates.y) / float(Height());
    geometry.ApplyRadialGradient(type, (coordinates.x + coordinates.z) / 2 + radialCircleCenterPos.x * du,
                                 (coordinates.y + coordinates.w) / 2 + radialCircleCenterPos.y * dv,
                                 float(radialCircleRadius) * std::abs(dv));
}

}  // namespace engine
