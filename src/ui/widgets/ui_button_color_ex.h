#pragma once

#include <utility>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/component.h"
#include "engine/widgets/touch_handler.h"

namespace engine {
class Widget;
}

// Tints an object by its state. A press darkens all widgets on it and below it, each from its own colour.
class CUIButtonColorEx : public engine::Component, public engine::TouchHandler {
 public:
    NAMED_ENUM(State, Normal, Hover, Pressed, Disabled);

    // The object that takes the colours of hovering and of being disabled; the button's own when there is none.
    engine::Ref<engine::SceneObject> tweenTarget;
    engine::Color hover = engine::Color::White, pressed{0.8f, 0.8f, 0.8f}, disabledColor = engine::Color::Black;
    float duration = 0.2f;

    State state() const { return mState; }
    virtual void SetState(State state, bool instant);
    virtual bool isEnabled() const { return Enabled(); }
    virtual void SetIsEnabled(bool value) { SetEnabled(value); }
    engine::Color defaultColor();
    void SetDefaultColor(const engine::Color& color);
    void ResetDefaultColor();
    void CacheDefaultColor();

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnHover(bool isOver) override;
    void OnPress(bool isPressed) override;
    void OnDragOver(const engine::Ref<engine::SceneObject>& /*dragged*/) override { React(State::Pressed); }
    void OnDragOut() override { React(State::Normal); }

 protected:
    // Records the colours that the widgets have now.
    virtual void OnInit();

    bool mInitDone = false;
    // The target's widget.
    engine::Ref<engine::Widget> mWidget;

 private:
    void React(State state);
    void Tint(const engine::Ref<engine::SceneObject>& object, const engine::Color& color, bool instant) const;

    State mState = State::Normal;
    engine::Color mStartingColor, mDefaultColor;
    std::vector<std::pair<engine::Ref<engine::SceneObject>, engine::Color>> m_AllObjsColors;
};
