// What templates bind to the events of three controls.
#pragma once

#include "engine/objects/scene_object.h"

namespace engine {
class Slider;
class TextInput;
}  // namespace engine

// Hides the chat's background once it has faded out.
class UIChatManager final : public engine::Component {
 public:
    engine::Ref<engine::SceneObject> UIChatBackground;

    void OnTweenAlpha() const;
};

// Hands the auction's script the names that match its search box.
class CSearchInput final : public engine::Component {
 public:
    engine::Ref<engine::TextInput> m_SearchInput;

    void OnChange() const;
    void OnSubmit() const;
};

// Tells the settings' script where the slider for the number of players shown stands.
class UISameScreenPlayer final : public engine::Component {
 public:
    engine::Ref<engine::Slider> m_UISlider;

    void Change() const;
};
