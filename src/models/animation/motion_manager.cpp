/*
 * Plays the clips of one model and keeps count of how far the current one has come. Awake fills
 * the table of clips by name, which has to happen before anything can play. Requests by name or
 * clip meet in DealWithPlayAnimator, which may wait for the state machine, and then in
 * PlayAnimator, which tells the old clip's end, starts the new state and tells its beginning.
 * UpdateAnimation counts the seconds from there and reports loops and ends. All of them share
 * currentAnimationData.
 */
#include "models/animation/motion_manager.h"

#include <algorithm>
#include <cmath>

#include "actors/agent.h"
#include "core/logger.h"
#include "engine/animation/state_machine.h"
#include "engine/assets/data_asset.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/rendering/renderer.h"
#include "models/animation/skill_transitions.h"
#include "models/look/player_change_equip.h"

using engine::Clip;
using engine::Ref;
using engine::WrapMode;

namespace {

constexpr float ClipTransition = 0.15f;
// GetAnimationLenth sets a clip that is slower than this back to speed 1.
constexpr float SlowestTimedSpeed = 0.1f;
// How often, and how long each time, a start waits for the state machine.
constexpr int MachineWaits = 999;
// With 999 waits of a thirtieth of a second, a start is held back for about 33 seconds at most.
constexpr float MachineWait = 1.0f / 30;

// Only a clip's name tells whether it loops.
bool IsLoopingClip(std::string_view name) {
    // A part may stand anywhere in the name and in any case: "Run_fast" loops, and so would
    // "trunk".
    constexpr std::string_view parts[] = {"fly02",   "flyidle01", "walk",    "run",   "idle",
                                          "caiji02", "SP04",      "fly01_2", "qixing"};
    return std::ranges::any_of(parts, [&](auto part) { return engine::ContainsIgnoringCase(name, part); });
}

}  // namespace

// Needs a clip, which SetAllAnimationData checks first. The speed goes back to 1, so an
// extension's speed has to be applied after Awake.
void CMotionManager::AnimationData::NameAfterClip() {
    clipName = clip->Name;
    clipMirror = MirrorSuffix;
    speed = 1;
}

// A divisor for lengths, and so never 0 or negative: speed -2 gives 2, and speed 0 gives 1.
float CMotionManager::AnimationData::Pace() const {
    return speed == 0 ? 1 : std::abs(speed);
}

// A clip of 3 seconds at speed 1.5 lasts 2.
float CMotionManager::AnimationData::Duration() const {
    return clip ? clip->Length / Pace() : 0;
}

float CMotionManager::CTransitionBaseData::GetAnimationLenth() {
    if (!CurrentAnimation || !CurrentAnimation->clip) {
        Logger::LogError("GetAnimationLength::ERROR::::");
        return 0;
    }
    // Negative speeds fall under this too. The correction is written into the model's own data for
    // the clip, so it outlasts this call.
    if (CurrentAnimation->speed < SlowestTimedSpeed) {
        Logger::LogError(engine::Format("ERROR::::GetAnimationLength::::::{0}:::animState.speed is  error::::{1}",
                                        CurrentAnimation->clip->Length, CurrentAnimation->speed));
        CurrentAnimation->speed = 1;
    }
    // A length from the transition table, when there is one above 0, goes before the clip's own.
    return CurrentAnimationLength > 0 ? CurrentAnimationLength : CurrentAnimation->Duration();
}

void CMotionManager::CTransitionBaseData::Log() const {
    Logger::LogStep(
        engine::Format("CurrentAnimationName:::::{0}::::TransitionPlayRatio:::::{1}"
                       ":::TranstionBlendRatio:::::{2}:::CurrentAnimationLength::::{3}",
                       CurrentAnimation ? CurrentAnimation->clipName : "", TransitionPlayRatio, TranstionBlendRatio,
                       CurrentAnimationLength));
}

void CMotionManager::Awake() {
    PlayerAnimator = Host().Get<engine::StateMachine>();
    // Has to come before the default clip is chosen, because that is looked up in the table filled
    // here.
    SetAllAnimationData();
    if (PlayerAnimator) PlayerAnimator->Culling = 0;
    if (!m_AnimationClipDefault) Logger::LogError("ERROR:::::" + Host().Describe() + "::AnimationClipDefault is null");
    // A default that already has a clip is kept. Otherwise the table's entry for
    // m_AnimationClipDefault supplies clip, speed and wrap mode; a null clip finds no entry and is
    // just logged.
    if (!m_defaultAnimation->clip && !m_AllAnimations.empty()) {
        if (auto found = GetAnimationData(m_AnimationClipDefault))
            SetDefaultClip(found->clip, m_AnimationClipDefault->Name, found->speed, found->wrapMode, false);
        else
            Logger::Log(Host().Describe() + " does not find Default animation clip ::");
    }
    InitSkinnedMeshRenderData();
}

void CMotionManager::SetAllAnimationData() {
    for (size_t i = 0; i < m_AllAnimations.size(); ++i) {
        Animation animation = m_AllAnimations[i];
        if (!animation || !animation->clip) {
            Logger::LogError(engine::Format("ERROR:::::SetAllAnimationData::::animation is null :::{0}::::Index:::{1}",
                                            Host().Describe(), i));
            continue;
        }
        animation->NameAfterClip();
        animation->transitionDuration = ClipTransition;
        animation->regular_state = engine::StateHash(animation->clipName);
        // The mirrored form is a state of its own, named after the clip with the suffix added.
        // PlayAnimator chooses between the two hashes.
        animation->mirror_state = engine::StateHash(animation->clipName + animation->clipMirror);
        SetWrapMode(animation, IsLoopingClip(animation->clipName) ? WrapMode::Loop : WrapMode::Once);
        // Of two entries with the same clip name, the later one takes the place in the table.
        m_DicAnimation[animation->clipName] = animation;
    }
    m_bInitFinish = true;
}

void CMotionManager::SetDefaultClip(const Ref<Clip>& clip, const std::string& name, float speed, WrapMode mode,
                                    bool /*mirror*/) {
    m_defaultAnimation->clip = clip;
    m_defaultAnimation->clipName = name;
    m_defaultAnimation->speed = speed;
    SetWrapMode(m_defaultAnimation, mode == WrapMode::Default ? defaultWrapMode : mode);
    // Makes the default current without playing it. PlayAnimator refuses to start anything while
    // there is no current clip, so this lets the first one through.
    if (!currentAnimationData) currentAnimationData = m_defaultAnimation;
}

void CMotionManager::SetNewClip() {
    if (!PlayerAnimator) return;
    for (const Animation& animation : m_AllAnimations) {
        if (!animation || !animation->clip) continue;
        // The state machine gets copies that belong to this model, while the entries in
        // m_AllAnimations keep pointing to the shared clips.
        Ref<Clip> copy = engine::CopyAsset(animation->clip);
        copy->Owner = this;
        PlayerAnimator->ReplacedClips[animation->clipName] = copy;
    }
}

std::vector<Ref<engine::SkinnedRenderer>> CMotionManager::InitSkinnedMeshRenderData() {
    // Starting from an empty map drops renderers that are gone; the old map is still needed for
    // the root bones that are off.
    auto before = std::exchange(m_DicAllSkinnedMeshRenderer, {});
    for (const auto& child : Placement().Children()) {
        auto renderer = child->Host().Get<engine::SkinnedRenderer>();
        if (!renderer) continue;
        // A root bone that is off for the current clip must not be lost.
        const auto* detached = m_RootBonesIsRemoved && !renderer->RootBone ? before.TryGet(renderer) : nullptr;
        m_DicAllSkinnedMeshRenderer.Set(renderer, detached ? *detached : renderer->RootBone);
    }
    return m_DicAllSkinnedMeshRenderer.Keys();
}

// Looks for the exact name first. A name with "AQ" in it then loses its last three characters and
// is tried again, so "attackAQ1" falls back to "attack"; each try is shorter, so this ends. Other
// names can still match the default clip, which need not be in the table.
CMotionManager::Animation CMotionManager::GetAnimationData(const std::string& name) const {
    constexpr size_t variantSuffix = 3;
    if (name.empty()) return nullptr;
    if (auto found = m_DicAnimation.find(name); found != m_DicAnimation.end()) return found->second;
    if (engine::Contains(name, "AQ"))
        return name.size() > variantSuffix ? GetAnimationData(name.substr(0, name.size() - variantSuffix)) : nullptr;
    return m_AnimationClipDefault && name == m_defaultAnimation->clipName ? m_defaultAnimation : nullptr;
}

// The name decides, not the object: another clip of the same name leads to the same entry.
CMotionManager::Animation CMotionManager::GetAnimationData(const Ref<Clip>& clip) const {
    return clip ? GetAnimationData(clip->Name) : nullptr;
}

std::shared_ptr<CMotionManager::CTransitionBaseData> CMotionManager::GetAnimationTransitionDurationRatio(
    const std::string& nextName) const {
    if (!currentAnimationData) {
        Logger::LogError("GetAnimationTransitionDurationRatio::::fail" + nextName);
        return nullptr;
    }
    auto transition = std::make_shared<CTransitionBaseData>();
    // Despite the field's name this is the clip to come. It is null for an unknown name, which
    // GetAnimationLenth checks.
    transition->CurrentAnimation = GetAnimationData(nextName);
    int position = 0;
    // The table holds the three values at positions 1 to 3 for this pair of clips. An empty text
    // leaves the field as it was made.
    for (float* value :
         {&transition->TransitionPlayRatio, &transition->TranstionBlendRatio, &transition->CurrentAnimationLength}) {
        std::string text =
            SkillTransitions::Instance().GetSkillAnimationValue(currentAnimationData->clipName, nextName, ++position);
        if (!text.empty()) IsFloatParse(text, *value);
    }
    return transition;
}

// Writes the value only on success, so a text that is no number keeps the earlier one.
bool CMotionManager::IsFloatParse(const std::string& text, float& value) {
    auto number = engine::TryParse<float>(text);
    if (number)
        value = *number;
    else
        Logger::LogError("IsFloatParse:::Fail:::::Content is :::::" + text);
    return number.has_value();
}

bool CMotionManager::CrossFade(const std::string& name, float blend, float start, bool mirror) {
    if (auto animation = GetAnimationData(name))
        DealWithPlayAnimator(animation->clip, blend, start, mirror);
    else
        Logger::LogError("ERROR:::CrossFade::name  dose not find::" + Name() + ":::clipName::" + name);
    return false;
}

void CMotionManager::Play(const Ref<Clip>& clip, float blend, float start, bool mirror) {
    DealWithPlayAnimator(clip, blend, start, mirror);
}

void CMotionManager::Play(const std::string& name, bool mirror) {
    if (auto animation = GetAnimationData(name)) Play(animation->clip, mirror);
}

void CMotionManager::Play(const Animation& animation, bool mirror) {
    if (animation) Play(animation->clip, animation->transitionDuration, 0, mirror);
}

// Does not halt the model but blends it into the default clip, on the side it is mirrored to now.
// Without a default clip the current one goes on.
void CMotionManager::Stop() {
    Play(m_defaultAnimation->clip, defaultTransitionDuration, 0, currentMirror);
}

void CMotionManager::DealWithPlayAnimator(const Ref<Clip>& clip, float blend, float start, bool mirror) {
    // Only the last request is played.
    StopRoutine(std::exchange(m_CurrentCorotine, nullptr));
    if (!PlayerAnimator) return;
    // A hidden model notes what it plays, and shows it later.
    if (PlayerAnimator->Initialized() || !Running())
        PlayAnimator(clip, blend, start, mirror);
    else
        m_CurrentCorotine = StartRoutine(IsInitSuccess(clip, blend, start, mirror));
}

// The clip is taken by value, because the routine outlives the call that started it and a
// reference could dangle across the waits.
engine::Routine CMotionManager::IsInitSuccess(Ref<Clip> clip, float blend, float start, bool mirror) {
    const engine::Clock& clock = engine::App::Get().Clock;
    if (debugMode) Logger::LogStep(engine::Format("IsInitSuccess:::start::::{0}", clock.Now()));
    for (int waits = 0; waits < MachineWaits && PlayerAnimator && !PlayerAnimator->Initialized(); ++waits)
        co_await engine::Seconds(MachineWait);
    if (debugMode) Logger::LogStep(engine::Format("IsInitSuccess:::end::::{0}", clock.Now()));
    // Comes also after the last wait has run out, or when the state machine has gone; PlayAnimator
    // checks for the latter itself.
    PlayAnimator(clip, blend, start, mirror);
}

bool CMotionManager::PlayAnimator(const Ref<Clip>& clip, float blend, float start, bool mirror) {
    // Nothing has been changed up to here or by the next check, so a refused request leaves the
    // current clip and its count alone.
    if (!m_bInitFinish || !currentAnimationData || !currentAnimationData->clip) return false;
    Animation target = GetAnimationData(clip);
    if (!target) return false;
    float length = clip->Length;
    SetRootBone(*target);
    currentMirror = mirror;
    // A blend of -1 asks for the default duration, whereas 0 cuts straight to the new clip.
    if (blend == -1) blend = defaultTransitionDuration;
    // Listeners hear of the end while the old clip is still current. They get a pointer of their
    // own, since one that starts another clip would change the member under them. A clip that ran
    // out was already reported by UpdateAnimation, and is reported again here.
    OnAnimationEnd(Animation(currentAnimationData));
    if (!PlayerAnimator) return false;

    target->currentState = mirror ? target->mirror_state : target->regular_state;
    if (blend <= 0)
        PlayerAnimator->Play(target->currentState, start);
    else
        PlayerAnimator->CrossFade(target->currentState, blend / target->Pace(), start);
    target->timesPlayed = 0;
    target->secondsPlayed = length * start / target->Pace();
    target->length = length;
    SetSpeed(target->speed);
    currentAnimationData = target;
    // The beginning is dated back for a start inside the clip: at 0.5 of a clip that lasts 2
    // seconds, it lies 1 second ago. GoOn works out the place from this.
    m_ClipBegan = engine::App::Get().Clock.Now() - start * target->Duration();

    if (CDynamicBaseObject) CDynamicBaseObject->SetAnimationStartPlayTime(target->clipName);
    // Told last, when the new clip is current and its counts are reset, so a listener can ask for
    // them or start yet another clip.
    OnAnimationBegin(target);
    return true;
}

// Puts the state machine back to where the current clip would be by the clock, without telling
// listeners or resetting counts. A clip whose currentState is 0 has no state to go back to.
void CMotionManager::GoOn() {
    constexpr float LastPose = 0.99f;
    const Animation& current = currentAnimationData;
    if (!PlayerAnimator || !current || current->currentState == 0) return;
    float length = current->Duration();
    float position = length > 0 ? (engine::App::Get().Clock.Now() - m_ClipBegan) / length : 0;
    // A repeating clip of 2 seconds that began 5 seconds ago is at 2.5, and goes on at 0.5. One
    // that plays once stops at LastPose, just short of its end.
    bool repeats = current->wrapMode != WrapMode::Once;
    PlayerAnimator->Play(current->currentState,
                         repeats ? position - std::floor(position) : std::min(position, LastPose));
}

void CMotionManager::SetRootBone(const AnimationData& target) {
    using MeshState = CCombineSkinnedMeshRender::EMeshState;
    // The renderers and the actor's look are touched only when the need for root bones changes,
    // not at each start of a clip.
    if (target.skinnedMeshRemoveRootBone == m_RootBonesIsRemoved) return;
    m_RootBonesIsRemoved = target.skinnedMeshRemoveRootBone;
    for (const auto& [renderer, rootBone] : m_DicAllSkinnedMeshRenderer) {
        // The bones come back from the map, the one place that remembers them while they are off.
        if (renderer) renderer->RootBone = m_RootBonesIsRemoved ? nullptr : rootBone;
    }
    if (auto look = AgentObject ? AgentObject->PlayerChangerEquip : nullptr)
        look->SetSkinnedMeshState(m_RootBonesIsRemoved ? MeshState::TypeRecover : MeshState::TypeCombine);
}

// Undoes a passing change by SetSpeed(float), which leaves the speed in the clip's data alone.
void CMotionManager::RestoreSpeed() {
    if (currentAnimationData) SetSpeed(currentAnimationData->speed);
}

void CMotionManager::SetSpeed(float speed) {
    // The state machine gets the size of the speed; the sign stays in the clip's data.
    if (PlayerAnimator) PlayerAnimator->SetSpeed(std::abs(speed));
}

float CMotionManager::GetSpeed() const {
    return PlayerAnimator ? PlayerAnimator->Speed() : 0;
}

void CMotionManager::SetSpeed(const std::string& name, float speed) {
    Animation animation = GetAnimationData(name);
    if (!animation) return;
    animation->speed = speed;
    // For a clip that isn't playing the speed is just noted, and takes effect at its next start.
    if (IsPlaying(animation)) SetSpeed(speed);
}

float CMotionManager::GetSpeed(const std::string& name) const {
    Animation animation = GetAnimationData(name);
    return animation ? animation->speed : 0;
}

float CMotionManager::GetSpeed(const Ref<Clip>& clip) const {
    return clip ? GetSpeed(clip->Name) : 0;
}

void CMotionManager::SetWrapMode(const Animation& animation, WrapMode mode) {
    if (!animation) return;
    animation->wrapMode = mode;
    // The mode goes into the clip object as well, and so reaches whoever else uses that clip.
    if (animation->clip) animation->clip->WrapMode = mode;
}

void CMotionManager::SetWrapMode(const Ref<Clip>& clip, WrapMode mode) {
    SetWrapMode(GetAnimationData(clip), mode);
}

void CMotionManager::SetWrapMode(const std::string& name, WrapMode mode) {
    SetWrapMode(GetAnimationData(name), mode);
}

void CMotionManager::SetMirror(bool mirror, float blend) {
    if (mirror == currentMirror || !currentAnimationData) return;
    // The other side is another state, so the same clip is started again at the place it has
    // reached, and listeners hear an end and a beginning. Here a blend of 0 means the default
    // duration, not a cut.
    Play(currentAnimationData->clip, blend == 0 ? defaultTransitionDuration : blend, GetCurrentClipPosition(), mirror);
}

bool CMotionManager::IsPlaying(const Animation& animation, float /*weight*/) const {
    if (!animation || animation != currentAnimationData) return false;
    // A clip that plays once counts as playing until its first end; the others do so as long as
    // they are current.
    return animation->wrapMode != WrapMode::Once || animation->timesPlayed < 1;
}

std::string CMotionManager::GetCurrentClipName() const {
    return currentAnimationData ? currentAnimationData->clipName : "";
}

int CMotionManager::GetCurrentClipPlayCount() const {
    return currentAnimationData ? currentAnimationData->timesPlayed : 0;
}

float CMotionManager::GetCurrentClipTime() const {
    if (currentAnimationData) return currentAnimationData->secondsPlayed;
    Logger::LogError("GetCurrentClipTime::::ERROR::::currentAnimationData is null::::");
    return 0;
}

float CMotionManager::GetCurrentClipLength() const {
    // The length at speed 1: a clip of 3 seconds gives 3 even at speed 1.5, where Duration gives
    // 2.
    if (currentAnimationData) return currentAnimationData->length;
    Logger::LogError("GetCurrentClipLength::::ERROR::::currentAnimationData is null::::");
    return 0;
}

// A share of the clip as the state machine has it, not seconds; SetMirror passes it on as the new
// start.
float CMotionManager::GetCurrentClipPosition() const {
    return PlayerAnimator ? PlayerAnimator->CurrentState().NormalizedTime : 0;
}

void CMotionManager::UpdateAnimation() {
    // A pointer of its own keeps this clip at hand when a listener told below makes another one
    // current.
    Animation current = currentAnimationData;
    if (!current || !m_bInitFinish) return;
    // The exact comparison works because the sum is capped at the length and so lands on it. The
    // end is noticed one update after that.
    if (current->secondsPlayed != current->length) {
        const engine::Clock& clock = engine::App::Get().Clock;
        current->secondsPlayed =
            std::min(current->secondsPlayed + clock.Delta() * GetSpeed() * clock.TimeScale, current->length);
    } else if (current->wrapMode == WrapMode::Loop || current->wrapMode == WrapMode::PingPong) {
        OnAnimationLoop(current);
        ++current->timesPlayed;
        if (current->wrapMode == WrapMode::PingPong) SetSpeed(current->clipName, -current->speed);
    } else if (current->timesPlayed == 0) {
        OnAnimationEnd(current);
        // Ends the clip for IsPlaying, and keeps later updates from telling the same end again.
        current->timesPlayed = 1;
        if (!alwaysPlay) Pause();
    }
}
