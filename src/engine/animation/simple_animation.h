// One clip on one object.
#pragma once

#include <optional>

#include "engine/animation/clip_player.h"

namespace engine {

// Plays its clip from the beginning whenever it is enabled, or when it is asked to.
class SimpleAnimation final : public ClipPlayer {
 public:
    Ref<engine::Clip> Clip;
    bool PlaysAutomatically = true;

    void Play() { m_Playback.emplace(); }
    // True until the clip ends; one that loops never does.
    bool IsPlaying() const { return m_Playback.has_value(); }

    void OnEnable() override;
    void OnDisable() override;

 protected:
    void Advance(float seconds, std::vector<Ref<Transform>>& posed) override;

 private:
    std::optional<ClipPlayback> m_Playback;
    bool m_JustEnabled = false;
};

}  // namespace engine
