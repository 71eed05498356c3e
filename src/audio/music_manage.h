#pragma once

#include <string>

#include "engine/objects/component.h"

// Plays music and sound effects.
// Unfinished.
class CMusicManage final : public engine::Component {
 public:
    // Silences what plays for the object.
    void StopInstanceAllMusicByInstanceID(const engine::Ref<engine::SceneObject>& /*object*/) {}
    // Keeps a clip for later.
    void AddAudioClip(const std::string& /*name*/, const engine::Ref<engine::Object>& /*clip*/) {}
};
