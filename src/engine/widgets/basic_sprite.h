// The base of all widgets that show a picture.
#pragma once

#include "engine/widgets/gradient_widget.h"

namespace engine {

NAMED_ENUM(SpriteType, Simple, Sliced, Tiled, Filled, Advanced, RadialGradient, ColorGradient, RadialClipping);
NAMED_ENUM(Flip, None, Horizontal, Vertical, Both);
NAMED_ENUM(FillDirection, Horizontal, Vertical, Radial);
// What an advanced sprite does with one of its nine parts.
NAMED_ENUM(PartMode, Hidden, Stretched, Tiled);
// The side named first has the top colour.
NAMED_ENUM(ColorChangeDirection, TopToBottom, LeftToRight, RightToLeft, BottomToTop);

// A part of a texture. Border and padding are pixels at the left, bottom, right and top.
struct PictureArea {
    Vector4 Coordinates;  // left, bottom, right and top, from 0 to 1
    Vector2 Size;         // pixels
    Vector4 Border, Padding;
};

class BasicSprite : public GradientWidget {
 public:
    SpriteType Type() const { return m_Type; }
    void SetType(SpriteType type) { Set(m_Type, type); }
    engine::Flip Flip() const { return m_Flip; }
    void SetFlip(engine::Flip flip) { Set(m_Flip, flip); }

    // For filled sprites: the part that is shown, from 0 to 1, starting at the left, at the bottom, or at the top and
    // clockwise.
    float FillAmount() const { return m_FillAmount; }
    void SetFillAmount(float amount);
    engine::FillDirection FillDirection() const { return m_FillDirection; }
    void SetFillDirection(engine::FillDirection direction) { Set(m_FillDirection, direction); }
    // The fill starts at the other side, or turns the other way.
    bool InvertsFill() const { return m_InvertsFill; }
    void SetInvertsFill(bool inverts) { Set(m_InvertsFill, inverts); }

    // Where on the widget the picture is drawn: left, bottom, right and top, from 0 to 1. Bars grow and shrink with it.
    const Vector4& DrawnPart() const { return m_DrawnPart; }
    void SetDrawnPart(const Vector4& part) { Set(m_DrawnPart, part); }

    // For the types RadialGradient, ColorGradient and RadialClipping. A change shows when the sprite is drawn next.
    ColorChangeDirection mColorChangeDirection = ColorChangeDirection::TopToBottom;
    Vector2 radialCircleCenterPos;  // from the middle of the picture, in units
    int radialCircleRadius = 0;

    // For advanced sprites. The corners are always stretched.
    PartMode LeftMode() const { return m_LeftMode; }
    PartMode BottomMode() const { return m_BottomMode; }
    PartMode RightMode() const { return m_RightMode; }
    PartMode TopMode() const { return m_TopMode; }
    PartMode CenterMode() const { return m_CenterMode; }
    void SetLeftMode(PartMode mode) { Set(m_LeftMode, mode); }
    void SetBottomMode(PartMode mode) { Set(m_BottomMode, mode); }
    void SetRightMode(PartMode mode) { Set(m_RightMode, mode); }
    void SetTopMode(PartMode mode) { Set(m_TopMode, mode); }
    void SetCenterMode(PartMode mode) { Set(m_CenterMode, mode); }

    Vector4 Border() const override;
    void ResizeToPixels() override;

 protected:
    // The picture that is shown; nothing while it is missing.
    virtual std::optional<PictureArea> Area() const = 0;

    void Fill(WidgetGeometry& geometry) override;

 private:
    // The picture as it is drawn: turned by the flip, and where it lies on the widget.
    struct Drawing {
        PictureArea Picture;
        Vector4 Sides;
        engine::Color Color;
    };
    void SlicedFill(const Drawing& drawing, WidgetGeometry& geometry) const;
    void FilledFill(const Drawing& drawing, WidgetGeometry& geometry) const;
    void RadialFill(const Drawing& drawing, WidgetGeometry& geometry) const;
    void RadialGradientFill(const Drawing& drawing, WidgetGeometry& geometry) const;
    void ColorGradientFill(const Drawing& drawing, WidgetGeometry& geometry) const;
    void RadialClippingFill(const Drawing& drawing, WidgetGeometry& geometry) const;
    void ApplyCircle(const Drawing& drawing, WidgetRenderType type, WidgetGeometry& geometry) const;

    SpriteType m_Type = SpriteType::Simple;
    engine::Flip m_Flip = engine::Flip::None;
    engine::FillDirection m_FillDirection = engine::FillDirection::Horizontal;
    PartMode m_LeftMode = PartMode::Stretched, m_BottomMode = PartMode::Stretched, m_RightMode = PartMode::Stretched,
             m_TopMode = PartMode::Stretched, m_CenterMode = PartMode::Stretched;
    float m_FillAmount = 1;
    Vector4 m_DrawnPart{0, 0, 1, 1};
    bool m_InvertsFill = false;
};

}  // namespace engine
