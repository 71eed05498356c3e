#pragma once

#include <string>
#include <vector>

#include "engine/rendering/renderer.h"

// A property of materials that follows the alpha of the wings.
struct CWingAlphaEffectData {
    // A number, or the alpha of a colour.
    NAMED_ENUM(PropType, Float, Color);

    std::vector<engine::Ref<engine::Renderer>> renderer;
    // The place of the material on each renderer; negative for none.
    int materialIndex = 0;
    PropType propType = PropType::Float;
    std::string propName;
    // The value at full alpha.
    float defaultValue = 1;
};

// Knows whether wings may be shown, and can make them invisible. The times of fading are only kept.
class CWingAlphaEffect final : public engine::Component {
 public:
    NAMED_ENUM(State, RandomWait, Show, GradientHide, Hide, GradientShow);

    // False only for another player's wings in the world, when the settings say so.
    bool isShowWing() const;
    // Lets the materials blend.
    void InitMaterial();
    void ChangeAlpha();
    void Hide();

    float MaxTime = 5, keepSeconds = 5, gradientSeconds = 1.5f, hideSeconds = 10;
    std::vector<CWingAlphaEffectData> m_WingRenders;

    // Whether the wings are in the world, and not in a panel.
    bool showInScene = true;
    // Whether the wings are the main player's.
    bool isSelfWing = false;
    bool flyState = false;

 private:
    State m_State = State::RandomWait;
    float m_Alpha = 1;
    float m_LastAlpha = -1;
};
