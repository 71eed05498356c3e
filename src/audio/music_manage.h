#pragma once

#include <string>

#include "assets/handle_param.h"
#include "engine/objects/component.h"

// Plays music and sound effects.
// Unfinished.
class CMusicManage final : public engine::Component {
 public:
    // The player's settings: switches are 0 or 1, volumes 0 to 1.
    void SetMusicIsOpen(int /*isOpen*/) {}
    void SetMusicEffectIsOpen(int /*isOpen*/) {}
    void SetMusicVolume(float /*volume*/) {}
    void SetMusicEffectVolume(float /*volume*/) {}
    void ClearData() {}
    // Silences what plays for the object.
    void StopInstanceAllMusicByInstanceID(const engine::Ref<engine::SceneObject>& /*object*/) {}
    // Plays a sound on an object, or on the listener.
    void LoadMusic(int /*Id*/, const engine::Ref<engine::SceneObject>& /*parent*/ = nullptr,
                   const ResCallBackHandle& /*callback*/ = nullptr) {}
    // Keeps a clip for later.
    void AddAudioClip(const std::string& /*name*/, const engine::Ref<engine::Object>& /*clip*/) {}
};
