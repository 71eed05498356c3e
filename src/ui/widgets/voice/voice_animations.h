#pragma once

#include <vector>

#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/sprite_animation.h"

// The icon of a voice message: it moves while the message plays, and rests on a chosen picture.
class CUIVoiceAnimation final : public engine::SpriteAnimation {
 public:
    int stopFrameIndex = 0;
    // These settings become the animation's own when it wakes.
    std::string m_PrefixName;
    bool m_Loop = true;
    int m_FrameRate = 0;

    void SetSprite(int index) { SetFrameIndex(index); }
    // Plays on from the picture at which the icon rests.
    void ReResetToBeginning();
    void Pause();

    void Awake() override;
    void OnDisable() override { SetSprite(stopFrameIndex); }
};

// Lets a row of bars jump at random while somebody talks.
class CUIRealTimeVoiceAnimation final : public engine::Component {
 public:
    std::vector<engine::Ref<engine::HeightTween>> m_TweenHeights;
    // Each bar grows from the first height to some height short of the second, whichever of the two is greater.
    int m_MinHeight = 34, m_MaxHeight = 5;
    float m_MinDuration = 0.2f, m_MaxDuration = 0.5f;
    float m_UpdateTime = 0.2f;

    void Update() override;
    void OnDisable() override { m_Time = 0; }

 private:
    // When the bars get their next targets.
    float m_Time = 0;
};
