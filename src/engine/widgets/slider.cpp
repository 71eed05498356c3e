#include "engine/widgets/slider.h"

#include "engine/maths/interpolation.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/touch_events.h"

namespace engine {

void Slider::Start() {
    std::vector<Ref<SceneObject>> parts = {&Host()};
    for (const Ref<Component>& part : {Ref<Component>(Background), Ref<Component>(Foreground), Ref<Component>(Thumb)}) {
        Ref<SceneObject> object = part ? &part->Host() : nullptr;
        if (object && std::find(parts.begin(), parts.end(), object) == parts.end()) parts.push_back(object);
    }
    for (const Ref<SceneObject>& part : parts) {
        Ref<EventListener> listener = EventListener::Of(part);
        listener->Press += Callback<Ref<SceneObject>, bool>(this, &Slider::OnPress);
        listener->Drag += Callback<Ref<SceneObject>, Vector2>(this, &Slider::OnDrag);
    }
}

bool Slider::IsOnThumb(const Ref<SceneObject>& touched, float /*share*/) const {
    return Thumb && touched == &Thumb->Host();
}

void Slider::OnPress(const Ref<SceneObject>& touched, bool pressed) {
    if (!Running()) return;
    if (!pressed) return DragFinished.Raise();
    auto share = TouchedShare();
    if (!share) return;
    m_Grip = IsOnThumb(touched, *share) ? Value() - ValueAt(*share) : 0;
    SetValue(ValueAt(*share) + m_Grip);
}

void Slider::OnDrag(const Ref<SceneObject>& /*touched*/, Vector2 /*delta*/) {
    auto share = Running() ? TouchedShare() : std::nullopt;
    if (share) SetValue(ValueAt(*share) + m_Grip);
}

std::optional<float> Slider::TouchedShare() const {
    const auto& touch = Single<TouchEvents>().Current();
    if (!touch || !Foreground) return {};
    const Transform& placement = Foreground->Placement();
    auto point = touch->PointOn({placement.Forward(), placement.Position()});
    if (!point) return {};
    Vector3 place = placement.ToLocal(*point);
    Vector4 sides = Foreground->Sides();
    float share =
        IsHorizontal() ? (place.x - sides.x) / (sides.z - sides.x) : (place.y - sides.y) / (sides.w - sides.y);
    return IsInverted() ? 1 - share : share;
}

void ScrollBar::SetSize(float size) {
    m_Size = Clamp01(size);
    Show();
}

std::pair<float, float> ScrollBar::Filled() const {
    float start = (1 - m_Size) * Value();
    return {start, start + m_Size};
}

float ScrollBar::ValueAt(float share) const {
    return m_Size < 1 ? (share - m_Size / 2) / (1 - m_Size) : Value();
}

bool ScrollBar::IsOnThumb(const Ref<SceneObject>& /*touched*/, float share) const {
    auto [start, end] = Filled();
    return share >= start && share <= end;
}

}  // namespace engine
