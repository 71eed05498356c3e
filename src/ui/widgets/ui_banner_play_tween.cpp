#include "ui/widgets/ui_banner_play_tween.h"

#include "engine/objects/scene_object.h"
#include "engine/widgets/progress_bar.h"

void CUIBannerPlayTween::Start() {
    tweenProgressBar = Host().Get<engine::ProgressBar>();
    CatchUp();
}

void CUIBannerPlayTween::CatchUp() {
    if (tweenProgressBar && parentProgressBar) tweenProgressBar->SetValue(parentProgressBar->Value());
}

void CUIBannerPlayTween::PlayBannerTween() {
    if (!tweenProgressBar) return Start();
    if (parentProgressBar) StartRoutine(Drain(tweenProgressBar->Value()));
}

engine::Routine CUIBannerPlayTween::Drain(float fromValue) {
    constexpr float StepSeconds = 0.05f;
    // A gap that is only left by rounding takes no step of its own.
    constexpr float Rest = 1e-6f;
    while (tweenProgressBar->Value() > parentProgressBar->Value() + Rest) {
        co_await engine::Seconds(StepSeconds);
        float gap = fromValue - parentProgressBar->Value();
        // The main bar has risen past the point where the draining began.
        if (gap <= 0) break;
        float next = tweenProgressBar->Value() - gap * StepSeconds / coolDownSeconds;
        tweenProgressBar->SetValue(std::max(next, parentProgressBar->Value()));
    }
    CatchUp();
}
