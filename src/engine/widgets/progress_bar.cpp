#include "engine/widgets/progress_bar.h"

#include "engine/maths/interpolation.h"
#include "engine/objects/scene_object.h"

namespace engine {

void ProgressBar::SetValue(float value) {
    value = Clamp01(value);
    if (value == m_Value) return;
    m_Value = value;
    // Nobody listens to a template.
    if (!Host().InScene()) return;
    Show();
    if (!Changed) return;
    Ref<ProgressBar> before = std::exchange(Current, this);
    Changed.Raise(this);
    Current = before;
}

void ProgressBar::Show() {
    if (!Foreground) return;
    auto [low, high] = Filled();
    float end = high;
    if (IsInverted()) {
        end = 1 - high;
        high = 1 - low;
        low = end;
    }
    if (Foreground->Type() == SpriteType::Filled)
        Foreground->SetFillAmount(m_Value);
    else
        Foreground->SetDrawnPart(IsHorizontal() ? Vector4(low, 0, high, 1) : Vector4(0, low, 1, high));
    if (!Thumb) return;
    Vector4 sides = Foreground->Sides();
    float x = IsHorizontal() ? end : 0.5f, y = IsHorizontal() ? 0.5f : end;
    Vector3 place(LerpUnclamped(sides.x, sides.z, x), LerpUnclamped(sides.y, sides.w, y));
    Thumb->SetLocalPosition(Foreground->Placement().ToSpaceOf(Thumb->Parent().get(), place));
}

float ProgressBar::Alpha() const {
    return Foreground ? Foreground->Alpha() : Background ? Background->Alpha() : 1;
}

void ProgressBar::SetAlpha(float alpha) {
    Ref<Widget> thumb = Thumb ? Thumb->Host().Get<Widget>() : nullptr;
    for (const Ref<Widget>& part : {Ref<Widget>(Foreground), Background, thumb}) {
        if (part) part->SetAlpha(alpha);
    }
}

}  // namespace engine
