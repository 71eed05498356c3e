#include "engine/widgets/panel.h"

#include "engine/objects/scene_object.h"
#include "engine/widgets/widget.h"
#include "engine/widgets/widget_layout.h"
#include "engine/widgets/widget_root.h"

namespace engine {

const std::vector<Ref<Panel>>& Panel::All() {
    return Single<WidgetLayout>().Panels;
}

void Panel::Awake() {
    // The panel may have been inactive while younger ones came in.
    auto& panels = Single<WidgetLayout>().Panels;
    auto younger = std::find_if(panels.begin(), panels.end(),
                                [&](const Ref<Panel>& panel) { return panel->InstanceId() > InstanceId(); });
    panels.insert(younger, this);
    Placement().Moved = Callback<>(Ref<Panel>(this), &Panel::OnMoved);
}

void Panel::OnDestroy() {
    std::erase(Single<WidgetLayout>().Panels, this);
}

void Panel::OnEnable() {
    AnchoredRect::OnEnable();
    HandOverWidgets();
}

void Panel::OnDisable() {
    AnchoredRect::OnDisable();
    HandOverWidgets();
}

void Panel::HandOverWidgets() {
    // Also those that are yet to hear that they are switched off: a callback may move them elsewhere before.
    for (const Ref<Widget>& widget : Host().GetAllInChildren<Widget>(true)) widget->FindPanel();
}

void Panel::OnMoved() {
    ClipMoved.Raise(this);
}

void Panel::SetAlpha(float alpha) {
    if (alpha == m_Alpha) return;
    m_Alpha = alpha;
    AlphaChanged();
}

void Panel::SetClipping(engine::Clipping clipping) {
    m_Clipping = clipping;
    ShapeChanged();
}

void Panel::SetBaseRegion(const Vector4& region) {
    m_BaseRegion = region;
    ShapeChanged();
}

void Panel::SetClipOffset(Vector2 offset) {
    if (offset.x == m_ClipOffset.x && offset.y == m_ClipOffset.y) return;
    m_ClipOffset = offset;
    ShapeChanged();
    ClipMoved.Raise(this);
}

Vector4 Panel::FinalRegion() const {
    if (m_Clipping != Clipping::None) {
        return {m_BaseRegion.x + m_ClipOffset.x, m_BaseRegion.y + m_ClipOffset.y, m_BaseRegion.z, m_BaseRegion.w};
    }
    Ref<WidgetRoot> root = Host().GetInParents<WidgetRoot>();
    if (!root) {
        Vector2 size = WidgetRoot::ScreenSize();
        return {0, 0, size.x, size.y};
    }
    Vector4 view = root->View();
    Vector3 low = root->Placement().ToSpaceOf(&Placement(), {view.x, view.y});
    Vector3 high = root->Placement().ToSpaceOf(&Placement(), {view.z, view.w});
    return {(low.x + high.x) / 2, (low.y + high.y) / 2, high.x - low.x, high.y - low.y};
}

Vector4 Panel::Sides() const {
    Vector4 region = FinalRegion();
    return {region.x - region.z / 2, region.y - region.w / 2, region.x + region.z / 2, region.y + region.w / 2};
}

Vector4 Panel::SidesInParent() const {
    Vector3 position = Placement().LocalPosition();
    return Sides() + Vector4(position.x, position.y, position.x, position.y);
}

void Panel::TakeSides(const Vector4& sides) {
    if (m_Clipping == Clipping::None) return;
    Vector3 position = Placement().LocalPosition();
    SetBaseRegion({(sides.x + sides.z) / 2 - position.x - m_ClipOffset.x,
                   (sides.y + sides.w) / 2 - position.y - m_ClipOffset.y, sides.z - sides.x, sides.w - sides.y});
}

Vector2 Panel::ConstrainOffset(Vector2 min, Vector2 max) const {
    Vector4 area = Sides();
    if (m_Clipping == Clipping::Soft && SoftBorderInside) {
        area = area + Vector4(Softness.x, Softness.y, -Softness.x, -Softness.y);
    }
    auto constrain = [](float low, float high, float areaLow, float areaHigh) {
        if (high - low > areaHigh - areaLow) std::swap(areaLow, areaHigh), std::swap(low, high);
        if (low < areaLow) return areaLow - low;
        return high > areaHigh ? areaHigh - high : 0;
    };
    return {constrain(min.x, max.x, area.x, area.z), constrain(min.y, max.y, area.y, area.w)};
}

bool Panel::CutsOff(const Vector3& worldPoint) const {
    if (IsUnseen) return true;
    if (Clips()) {
        Vector3 point = Placement().ToLocal(worldPoint);
        Vector4 sides = Sides();
        if (point.x < sides.x || point.x > sides.z || point.y < sides.y || point.y > sides.w) return true;
    }
    Ref<Transform> parent = Placement().Parent();
    Ref<Panel> above = parent ? parent->Host().GetInParents<Panel>() : nullptr;
    return above && above->CutsOff(worldPoint);
}

void Panel::SetIsGrayScale(bool isGrayScale) {
    if (isGrayScale == m_IsGrayScale) return;
    m_IsGrayScale = isGrayScale;
    InvalidateAll();
}

void Panel::SetGeneratesSecondCoordinates(bool generates) {
    if (generates == m_GeneratesSecondCoordinates) return;
    m_GeneratesSecondCoordinates = generates;
    InvalidateAll();
}

void Panel::InvalidateAll() {
    for (const Ref<Widget>& widget : Host().GetAllInChildren<Widget>()) widget->Invalidate();
}

std::vector<Ref<Widget>> Panel::Widgets() const {
    std::vector<Ref<Widget>> widgets;
    for (const Entry& entry : m_Widgets) widgets.push_back(entry.Drawn);
    return widgets;
}

void Panel::Add(Widget& widget) {
    m_Widgets.push_back({&widget, &widget.Placement(), 0});
    m_Sorted = false;
}

void Panel::Remove(Widget& widget) {
    std::erase_if(m_Widgets, [&](const Entry& entry) { return entry.Drawn == &widget; });
    if (std::exchange(widget.m_DrawCall, nullptr)) m_Arranged = false;
}

void Panel::Refresh() {
    UpdateWidgets();
    if (!m_Sorted || !m_Arranged) Arrange();
    if (std::exchange(m_CallChanged, false)) Write();
}

void Panel::UpdateWidgets() {
    bool anyChanged = std::exchange(m_WidgetChanged, false);
    for (Entry& entry : m_Widgets) {
        uint32_t version = entry.Placement->Version();
        bool hasMoved = std::exchange(entry.SeenVersion, version) != version;
        if (hasMoved || (anyChanged && entry.Drawn->m_Changed)) Draw(*entry.Drawn);
    }
}

void Panel::Draw(Widget& widget) {
    if (!widget.UpdateGeometry()) return;
    DrawCall* call = widget.m_DrawCall;
    if (widget.m_Geometry.Empty() ? call != nullptr : !call || !(call->Source == widget.m_Source)) {
        m_Arranged = false;
    } else if (call) {
        call->m_Changed = m_CallChanged = true;
    }
}

void Panel::Arrange() {
    if (!m_Sorted) {
        // Widgets of the same depth stand in order of creation, however often they were switched on since.
        auto place = [](const Entry& entry) { return std::pair(entry.Drawn->m_Depth, entry.Drawn->InstanceId()); };
        std::sort(m_Widgets.begin(), m_Widgets.end(),
                  [&](const Entry& a, const Entry& b) { return place(a) < place(b); });
    }
    m_Sorted = m_Arranged = true;
    size_t count = 0;
    for (const Entry& entry : m_Widgets) {
        Widget& widget = *entry.Drawn;
        widget.m_DrawCall = nullptr;
        if (widget.m_Geometry.Empty()) continue;
        if (count == 0 || !(m_DrawCalls[count - 1]->Source == widget.m_Source)) {
            if (count == m_DrawCalls.size()) m_DrawCalls.push_back(std::make_unique<DrawCall>());
            m_DrawCalls[count++]->Source = widget.m_Source;
        }
        widget.m_DrawCall = m_DrawCalls[count - 1].get();
    }
    m_DrawCalls.resize(count);
    for (const auto& call : m_DrawCalls) call->m_Changed = true;
    m_CallChanged = true;
}

void Panel::Write() {
    for (const Entry& entry : m_Widgets) {
        DrawCall* call = entry.Drawn->m_DrawCall;
        if (call && call->m_Changed) entry.Drawn->m_Geometry.Write(call->Lists, m_GeneratesSecondCoordinates);
    }
    for (const auto& call : m_DrawCalls) {
        if (std::exchange(call->m_Changed, false)) call->Upload();
    }
}

}  // namespace engine
