// The base of all that a panel shows: a rectangle with a colour and a depth.
#pragma once

#include "engine/base/enum_names.h"
#include "engine/widgets/anchored_rect.h"
#include "engine/widgets/draw_call.h"

namespace engine {

class Panel;

// The point of a rectangle that lies on its object's position.
NAMED_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);
// From 0 at the left and the bottom to 1.
Vector2 OffsetOf(Pivot pivot);

// Shows nothing itself: takes touches and room, and is what others anchor to.
class Widget : public AnchoredRect {
 public:
    const engine::Color& Color() const { return m_Color; }
    void SetColor(const engine::Color& color);
    float Alpha() const override { return m_Color.a; }
    void SetAlpha(float alpha) override;

    // Widgets with a higher depth are drawn over others of the same panel. May be negative.
    int Depth() const { return m_Depth; }
    void SetDepth(int depth);

    int Width() const { return Measured().m_Width; }
    int Height() const { return Measured().m_Height; }
    void SetWidth(int width) { SetSize(width, Height()); }
    void SetHeight(int height) { SetSize(Width(), height); }
    // Below 0 counts as 0. A side that is anchored together with its opposite moves its anchor.
    void SetSize(int width, int height);
    // Left, bottom, right and top.
    virtual Vector4 Border() const { return {}; }
    // Takes the size in pixels of what is shown.
    virtual void ResizeToPixels() {}

    engine::Pivot Pivot() const { return m_Pivot; }
    // In a scene the rectangle stays where it is, and its object's position moves.
    void SetPivot(engine::Pivot pivot);
    Vector2 PivotOffset() const { return OffsetOf(m_Pivot); }

    // How the colours are treated, 1 is the normal look. From 0 to 2.
    float BrightnessAmount() const { return m_BrightnessAmount; }
    float SaturationAmount() const { return m_SaturationAmount; }
    float ContrastAmount() const { return m_ContrastAmount; }
    void SetBrightnessAmount(float amount) { SetAmount(m_BrightnessAmount, amount); }
    void SetSaturationAmount(float amount) { SetAmount(m_SaturationAmount, amount); }
    void SetContrastAmount(float amount) { SetAmount(m_ContrastAmount, amount); }

    // The panel that draws this: the nearest one on the object or above it. Null while the widget is switched off.
    Ref<engine::Panel> Panel() const { return m_Panel; }
    // Looks the panel up again.
    void FindPanel();
    // Draws this widget again; nothing else is redrawn.
    void Invalidate();
    // Anchors and geometry at once; otherwise they follow before the frame is drawn.
    void UpdateNow();
    const WidgetGeometry& Geometry() const { return m_Geometry; }

    Vector4 Sides() const override;
    void OnEnable() override;
    void OnDisable() override;

 protected:
    // Adds the rectangles of the widget; nothing is there yet.
    virtual void Fill(WidgetGeometry& /*geometry*/) {}
    virtual DrawSource Source() const { return {}; }
    // Gives the widget the size that its content asks for. Called when the size is read after the content or the size
    // has changed.
    virtual void Measure() {}
    // The size as it is, before the widget is measured.
    int StoredWidth() const { return m_Width; }
    int StoredHeight() const { return m_Height; }
    // The content is another one: it is measured and drawn again.
    void ContentChanged();
    // Draws the widget again where the value is another one.
    template <class T>
    void Set(T& field, const T& value) {
        if (field == value) return;
        field = value;
        Invalidate();
    }
    // With the alpha of all rectangles above.
    engine::Color FinalColor() const;
    // Sets the size without a thought for anchors.
    void TakeSize(int width, int height);

    void TakeSides(const Vector4& sides) override;
    Vector4 SidesInParent() const override;

 private:
    friend class Panel;

    const Widget& Measured() const;
    void SetAmount(float& stored, float amount);
    // True when the panel must write the widget again.
    bool UpdateGeometry();
    glm::mat4 MatrixToPanel() const;

    engine::Color m_Color;
    int m_Depth = 0;
    int m_Width = 100, m_Height = 100;
    engine::Pivot m_Pivot = Pivot::Center;
    float m_BrightnessAmount = 1, m_SaturationAmount = 1, m_ContrastAmount = 1;

    Ref<engine::Panel> m_Panel;
    WidgetGeometry m_Geometry;
    DrawSource m_Source;  // of the geometry
    glm::mat4 m_ToPanel{1};
    DrawCall* m_DrawCall = nullptr;  // of the panel; null when there is nothing to draw
    bool m_Changed = true;
    bool m_Unmeasured = false;
};

}  // namespace engine
