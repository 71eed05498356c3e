#include "ui/widgets/voice/voice_animations.h"

#include "engine/objects/app.h"

void CUIVoiceAnimation::Awake() {
    NamePrefix = m_PrefixName;
    Loop = m_Loop;
    FrameRate = m_FrameRate;
}

void CUIVoiceAnimation::ReResetToBeginning() {
    Play();
    if (stopFrameIndex >= FrameCount()) stopFrameIndex = 0;
    SetSprite(stopFrameIndex);
}

void CUIVoiceAnimation::Pause() {
    SpriteAnimation::Pause();
    SetSprite(stopFrameIndex);
}

void CUIRealTimeVoiceAnimation::Update() {
    auto& app = engine::App::Get();
    if (app.Clock.Now() <= m_Time) return;
    m_Time = app.Clock.Now() + m_UpdateTime;
    for (const auto& tween : m_TweenHeights) {
        if (!tween) continue;
        tween->From = float(m_MinHeight);
        tween->To = float(app.Random.Range(m_MinHeight, m_MaxHeight));
        tween->Duration = app.Random.Range(m_MinDuration, m_MaxDuration);
    }
}
