#pragma once

#include "engine/base/enum_names.h"
#include "engine/objects/component.h"
#include "engine/widgets/touch_handler.h"

// Plays a sound of the sound table when its object is clicked or pressed.
class UIPlaySound final : public engine::Component, public engine::TouchHandler {
 public:
    // Only the click and the press are heard.
    enum class Trigger { Click, PointerOver, PointerOut, Press, Release, Custom, Enable, Disable };

    int soundID = 4001;
    int trigger = int(Trigger::Click);
    // Templates carry these values; the sound's row decides.
    float volume = 1, pitch = 1;
    engine::Ref<engine::Object> audioClip;

    void OnClick() override;
    void OnPress(bool isPressed) override;

 private:
    void Play() const;
};
