/*
 * Lets a model's clips be tried out by hand from a debug overlay. Start finds the CMotionManager
 * on the same object and subscribes to its events. OnBegin then records when the clip started and
 * when it is due to end, and ShowFrame turns those times into a frame number. PlayAttack and
 * PlayHit play fixed clips by name and need the manager to have been found.
 */
#include "models/animation/play_animator_demo.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/base/text.h"
#include "engine/input/screen.h"
#include "engine/objects/scene_object.h"

namespace {

constexpr float PreviewDegreesPerSecond = 20, PreviewFramesPerSecond = 30;
constexpr float FrameBoxWidth = 300, FrameBoxHeight = 60;

float PreviewTime() {
    return engine::App::Get().Clock.Now();
}

}  // namespace

void CPlayAnimatorDemo::Start() {
    motionControl = Host().Get<CMotionManager>();
    if (!motionControl) return;
    motionControl->OnAnimationBegin += {this, &CPlayAnimatorDemo::OnBegin};
    motionControl->OnAnimationEnd += {this, &CPlayAnimatorDemo::OnEnd};
    motionControl->OnAnimationLoop += {this, &CPlayAnimatorDemo::OnLoop};
}

void CPlayAnimatorDemo::OnBegin(const CMotionManager::Animation& animation) {
    Logger::Log(animation->clipName + " has started.");
    m_fStartTime = PreviewTime();
    if (animation->clip) m_fEndTime = m_fStartTime + animation->clip->Length;
    m_strCurrentAnimationName = animation->clipName;
}

void CPlayAnimatorDemo::OnEnd(const CMotionManager::Animation& animation) {
    Logger::Log(animation->clipName + " has ended.");
}

void CPlayAnimatorDemo::OnLoop(const CMotionManager::Animation& animation) {
    Logger::Log(engine::Format("{0} has looped {1} times.", animation->clipName, animation->timesPlayed));
}

void CPlayAnimatorDemo::Update() {
    // Scaling by the clock's delta keeps the turn at 20 degrees a second at any frame rate, so a
    // full circle takes 18 seconds.
    if (rotate) Placement().Rotate({0, PreviewDegreesPerSecond * engine::App::Get().Clock.Delta(), 0});
}

// The clip's speed counts: 1.2 seconds at speed 2 give 0.6. An unknown clip or a missing manager
// gives 0.
float CPlayAnimatorDemo::GetAnimationLength(const std::string& name) const {
    auto animation = motionControl ? motionControl->GetAnimationData(name) : nullptr;
    return animation ? animation->Duration() : 0;
}

void CPlayAnimatorDemo::OnOverlay(engine::DebugOverlay& overlay) {
    if (!motionControl) return;
    if (overlay.Button("Invert Speed")) motionControl->SetSpeed(-motionControl->GetSpeed());
    if (overlay.Button(engine::Format("Rotate {0}", rotate))) rotate = !rotate;
    if (overlay.Button(engine::Format("Mirror {0}", mirror))) {
        mirror = !mirror;
        motionControl->SetMirror(mirror);
    }
    ShowFrame(overlay);
    overlay.Gap(10);
    for (const auto& animation : motionControl->m_AllAnimations) {
        if (!animation) continue;
        bool isAttack = engine::Contains(animation->clipName, "Attack") || engine::Contains(animation->clipName, "SP0");
        // The name is tested first, so that other clips get no button at all.
        if (isAttack && overlay.Button(animation->clipName)) motionControl->Play(animation, mirror);
    }
}

void CPlayAnimatorDemo::ShowFrame(engine::DebugOverlay& overlay) {
    // Frames count from 1: half a second into a clip gives 15 + 1 = 16. Past the end, the last
    // number stays on display.
    if (PreviewTime() <= m_fEndTime)
        m_iCurrentFrame = engine::ToInt32((PreviewTime() - m_fStartTime) * PreviewFramesPerSecond) + 1;
    float left = float(engine::Single<engine::Screen>().Width) - FrameBoxWidth;
    overlay.Box(engine::Format("动作名字::::::{0}:::::当前帧数:::: {1}", m_strCurrentAnimationName, m_iCurrentFrame),
                engine::Rect{left, 0, FrameBoxWidth, FrameBoxHeight});
}

engine::Routine CPlayAnimatorDemo::PlayAttack() {
    static constexpr const char* attacks[] = {"Attack01", "Attack02", "Attack03", "Attack04"};
    Logger::LogStep(engine::Format("Time:::Start:::{0}", PreviewTime()));
    for (const std::string name : attacks) {
        motionControl->Play(name, mirror);
        // Waits out the clip just started, so that the next attack does not cut it short. A clip
        // that the model lacks adds no waiting time.
        co_await engine::Seconds(GetAnimationLength(name));
    }
    Logger::LogStep(engine::Format("Time:::end:::{0}", PreviewTime()));
}

engine::Routine CPlayAnimatorDemo::PlayHit() {
    // The minus sign does not turn the clip round, since playing ignores it: Die01 runs forward at
    // a tenth of its normal speed. The wait below is fixed and does not follow the clip's length.
    motionControl->SetSpeed("Die01", -0.1f);
    motionControl->CrossFade("Die01", 0, 0, mirror);
    co_await engine::Seconds(0.8f);
    Logger::Log("Die01++++++++++++++");
}
