#include "engine/widgets/widget.h"

#include "engine/objects/scene_object.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_tools.h"

namespace engine {

Vector2 OffsetOf(Pivot pivot) {
    return {float(pivot % 3) / 2, 1 - float(pivot / 3) / 2};
}

void Widget::SetColor(const engine::Color& color) {
    bool alphaChanged = color.a != m_Color.a;
    if (!alphaChanged && color.r == m_Color.r && color.g == m_Color.g && color.b == m_Color.b) return;
    m_Color = color;
    if (alphaChanged)
        AlphaChanged();
    else
        Invalidate();
}

void Widget::SetAlpha(float alpha) {
    SetColor({m_Color.r, m_Color.g, m_Color.b, alpha});
}

engine::Color Widget::FinalColor() const {
    return {m_Color.r, m_Color.g, m_Color.b, FinalAlpha()};
}

void Widget::SetDepth(int depth) {
    if (depth == m_Depth) return;
    m_Depth = depth;
    if (m_Panel) m_Panel->m_Sorted = false;
}

void Widget::SetSize(int width, int height) {
    Vector2 growth(float(std::max(0, width) - Width()), float(std::max(0, height) - Height()));
    Vector2 pivot = PivotOffset();
    // Templates have the anchors that they are meant to have.
    bool stretched = Host().InScene();
    if (stretched && LeftAnchor.Target && RightAnchor.Target) {
        LeftAnchor.Offset -= growth.x * pivot.x;
        RightAnchor.Offset += growth.x * (1 - pivot.x);
    }
    if (stretched && BottomAnchor.Target && TopAnchor.Target) {
        BottomAnchor.Offset -= growth.y * pivot.y;
        TopAnchor.Offset += growth.y * (1 - pivot.y);
    }
    TakeSize(width, height);
}

void Widget::TakeSize(int width, int height) {
    width = std::max(0, width), height = std::max(0, height);
    if (width == m_Width && height == m_Height) return;
    m_Width = width, m_Height = height;
    ContentChanged();
}

const Widget& Widget::Measured() const {
    if (m_Unmeasured) {
        auto* self = const_cast<Widget*>(this);
        self->m_Unmeasured = false;
        self->Measure();
        // The size that the widget has taken is no news to it.
        self->m_Unmeasured = false;
    }
    return *this;
}

void Widget::ContentChanged() {
    m_Unmeasured = true;
    ShapeChanged();
    Invalidate();
}

void Widget::SetPivot(engine::Pivot pivot) {
    if (pivot == m_Pivot) return;
    Vector4 before = Sides();
    m_Pivot = pivot;
    // In a template, the position and the pivot belong together already.
    if (Host().InScene()) {
        Vector4 after = Sides();
        Transform& placement = Placement();
        Vector3 scale = placement.LocalScale();
        Vector3 shift((before.x - after.x) * scale.x, (before.y - after.y) * scale.y);
        placement.SetLocalPosition(placement.LocalPosition() + placement.LocalRotation() * shift);
    }
    ShapeChanged();
    Invalidate();
}

void Widget::SetAmount(float& stored, float amount) {
    amount = amount > 2 ? 2 : amount < 0 ? 0 : amount;
    if (stored == amount) return;
    stored = amount;
    Invalidate();
}

Vector4 Widget::Sides() const {
    Vector2 pivot = PivotOffset();
    float width = float(Width()), height = float(Height());
    float left = -pivot.x * width, bottom = -pivot.y * height;
    return {left, bottom, left + width, bottom + height};
}

Vector4 Widget::SidesInParent() const {
    Vector4 sides = Sides();
    Vector3 position = Placement().LocalPosition(), scale = Placement().LocalScale();
    return {position.x + sides.x * scale.x, position.y + sides.y * scale.y, position.x + sides.z * scale.x,
            position.y + sides.w * scale.y};
}

void Widget::TakeSides(const Vector4& sides) {
    Vector3 scale = Placement().LocalScale();
    auto units = [](float size, float scale, int now) { return scale == 0 ? now : int(std::lround(size / scale)); };
    TakeSize(units(sides.z - sides.x, scale.x, Width()), units(sides.w - sides.y, scale.y, Height()));
    Vector2 pivot = PivotOffset();
    Vector3 position(sides.x + (sides.z - sides.x) * pivot.x, sides.y + (sides.w - sides.y) * pivot.y,
                     Placement().LocalPosition().z);
    if (!(position == Placement().LocalPosition())) Placement().SetLocalPosition(position);
}

void Widget::OnEnable() {
    AnchoredRect::OnEnable();
    m_Changed = true;
    FindPanel();
}

void Widget::OnDisable() {
    AnchoredRect::OnDisable();
    if (m_Panel) m_Panel->Remove(*this);
    m_Panel = nullptr;
}

void Widget::FindPanel() {
    Ref<engine::Panel> found = Running() ? PanelOf(Host()) : nullptr;
    if (found == m_Panel) return;
    if (m_Panel) m_Panel->Remove(*this);
    m_Panel = found;
    if (m_Panel) m_Panel->Add(*this);
    Invalidate();
}

void Widget::Invalidate() {
    m_Changed = true;
    if (m_Panel) m_Panel->m_WidgetChanged = true;
}

void Widget::UpdateNow() {
    if (!m_Panel) return;
    UpdateAnchors();
    m_Panel->Draw(*this);
}

glm::mat4 Widget::MatrixToPanel() const {
    // The matrix is built from the local values alone, so that it stays exactly the same while the panel itself moves.
    glm::mat4 matrix(1);
    const Transform* end = &m_Panel->Placement();
    for (const Transform* step = &Placement(); step && step != end; step = step->Parent().get()) {
        Vector3 scale = step->LocalScale();
        glm::mat3 axes = glm::mat3_cast(glm::quat(step->LocalRotation()));
        glm::mat4 local(glm::vec4(axes[0] * scale.x, 0), glm::vec4(axes[1] * scale.y, 0),
                        glm::vec4(axes[2] * scale.z, 0), glm::vec4(glm::vec3(step->LocalPosition()), 1));
        matrix = local * matrix;
    }
    return matrix;
}

bool Widget::UpdateGeometry() {
    bool filled = m_Changed;
    if (filled) {
        Measured();
        m_Changed = false;
        m_Geometry.Clear();
        bool whole = false;
        Guarded([&] {
            if (!HasFadedOut(*this)) Fill(m_Geometry);
            m_Source = Source();
            whole = true;
        });
        if (!whole) m_Geometry.Clear();
    }
    glm::mat4 toPanel = MatrixToPanel();
    if (!filled && toPanel == m_ToPanel) return false;
    m_ToPanel = toPanel;
    m_Geometry.ApplyTransform(toPanel);
    m_Geometry.ApplyImageDeal(m_BrightnessAmount, m_SaturationAmount, m_ContrastAmount, m_Panel->IsGrayScale());
    return true;
}

}  // namespace engine
