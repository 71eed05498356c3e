// Effects over the whole picture of a camera.
#pragma once

#include "engine/objects/component.h"
#include "engine/rendering/shader.h"

namespace engine {

// Works on the camera of its object while it is enabled.
class ScreenEffect : public Component {
 public:
    static constexpr bool HasSwitch = true;

    Ref<engine::Shader> Shader;

    // Whether this machine can show screen effects.
    static bool Supported() { return true; }
};

class MotionBlur final : public ScreenEffect {
 public:
    // The share of the last picture that stays.
    float BlurAmount = 0.8f;
    bool ExtraBlur = false;
};

class GreyScale final : public ScreenEffect {};
class Sharpening final : public ScreenEffect {};
class Bloom final : public ScreenEffect {};

}  // namespace engine
