#pragma once

#include <string>

#include "engine/objects/component.h"

// Plays a film over the whole screen, once. Its object goes when that is done.
class CAsynPlayVideo final : public engine::Component {
 public:
    static void PlayVideo(const std::string& moviePath);
    // The file of a film: a downloaded one, else that of the package.
    static std::string GetMoviePath(const std::string& moviePath);

    void Awake() override;
    void Start() override { StartRoutine(Play()); }

 private:
    engine::Routine Play();

    std::string m_MoviePath;
};
