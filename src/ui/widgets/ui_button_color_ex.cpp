#include "ui/widgets/ui_button_color_ex.h"

#include "engine/rendering/light.h"
#include "engine/rendering/material.h"
#include "engine/rendering/renderer.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget.h"

using engine::Color;
using engine::ColorTween;
using engine::Ref;
using engine::SceneObject;
using engine::TouchEvents;

static std::optional<Color> TintableColorOf(const SceneObject& object) {
    if (auto widget = object.Get<engine::Widget>()) return widget->Color();
    auto renderer = object.Get<engine::Renderer>();
    if (auto material = renderer ? renderer->OwnMaterial() : nullptr) return material->GetColor("_Color");
    if (auto light = object.Get<engine::Light>()) return light->Color;
    return std::nullopt;
}

void CUIButtonColorEx::CacheDefaultColor() {
    if (!mInitDone) OnInit();
}

void CUIButtonColorEx::OnInit() {
    if (!tweenTarget) tweenTarget = &Host();
    mWidget = tweenTarget->Get<engine::Widget>();
    std::optional<Color> color = TintableColorOf(*tweenTarget);
    mInitDone = color.has_value();
    if (color)
        mStartingColor = mDefaultColor = *color;
    else
        tweenTarget = nullptr;

    m_AllObjsColors.clear();
    for (const auto& widget : Host().GetAllInChildren<engine::Widget>(true))
        m_AllObjsColors.emplace_back(&widget->Host(), widget->Color());
}

void CUIButtonColorEx::SetState(State state, bool instant) {
    CacheDefaultColor();
    if (std::exchange(mState, state) == state) return;
    if (state == State::Normal || state == State::Pressed) {
        for (const auto& [object, color] : std::vector(m_AllObjsColors))
            Tint(object, state == State::Pressed ? pressed * color : color, instant);
    } else {
        Tint(tweenTarget, state == State::Hover ? hover : disabledColor, instant);
    }
}

void CUIButtonColorEx::Tint(const Ref<SceneObject>& object, const Color& color, bool instant) const {
    if (object) engine::BeginTween<ColorTween>(object, instant ? 0 : duration, color);
}

Color CUIButtonColorEx::defaultColor() {
    CacheDefaultColor();
    return mDefaultColor;
}

void CUIButtonColorEx::SetDefaultColor(const Color& color) {
    CacheDefaultColor();
    mDefaultColor = color;
    SetState(std::exchange(mState, State::Disabled), false);
}

void CUIButtonColorEx::ResetDefaultColor() {
    CacheDefaultColor();
    SetDefaultColor(mStartingColor);
}

void CUIButtonColorEx::Start() {
    CacheDefaultColor();
    if (!isEnabled()) SetState(State::Disabled, true);
}

void CUIButtonColorEx::OnEnable() {
    const auto& events = engine::Single<TouchEvents>();
    if (mInitDone) OnHover(events.Hovered() == &Host());
    auto touch = events.Current();
    if (touch && touch->Pressed == &Host())
        OnPress(true);
    else if (touch && touch->Under == &Host())
        OnHover(true);
}

void CUIButtonColorEx::OnDisable() {
    if (!mInitDone || !tweenTarget || Host().DestroyRequested() || engine::App::Quitting()) return;
    SetState(State::Normal, true);
    if (auto tween = tweenTarget->Get<ColorTween>()) {
        tween->SetValue(mDefaultColor);
        tween->SetEnabled(false);
    }
}

void CUIButtonColorEx::React(State state) {
    if (!isEnabled()) return;
    CacheDefaultColor();
    if (tweenTarget) SetState(state, false);
}

void CUIButtonColorEx::OnHover(bool isOver) {
    React(isOver ? State::Hover : State::Normal);
}

void CUIButtonColorEx::OnPress(bool isPressed) {
    const auto& events = engine::Single<TouchEvents>();
    auto touch = events.Current();
    if (!touch) return;
    if (isPressed) return React(State::Pressed);
    bool canHover = events.Scheme() == engine::ControlScheme::Controller ||
                    (events.Scheme() == engine::ControlScheme::Mouse && events.Hovered() == &Host());
    OnHover(canHover && touch->Under == &Host());
}
