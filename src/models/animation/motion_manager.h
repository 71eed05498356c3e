#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

class Agent;
class CAnimatorManage;
class CDynamicObject;
class CPlayerRide;
class CPlayerWing;
namespace engine {
class SkinnedRenderer;
class StateMachine;
}  // namespace engine

// Plays the clips of a model by name, through the state machine of the same object. The machine has two states for each
// clip: one of the clip's name, and a mirrored one.
class CMotionManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    static constexpr bool HasSwitch = true;
    static constexpr const char* MirrorSuffix = "_mirror";

    // One clip of the model. Templates give only the clip.
    struct AnimationData {
        // Takes its name from the clip, and plays at normal speed.
        void NameAfterClip();
        // The speed by which times are divided: never negative, and 1 for a clip that stands still.
        float Pace() const;
        // The seconds that the clip takes at its speed.
        float Duration() const;

        Ref<engine::Clip> clip;
        std::string clipName;
        std::string clipMirror = MirrorSuffix;
        // The sign of the speed is ignored in playing: clips never run backwards.
        float speed = 1;
        float transitionDuration = -1;
        engine::WrapMode wrapMode = engine::WrapMode::Default;
        int timesPlayed = 0;
        float secondsPlayed = 0;
        float length = 0;
        // The hashes of the clip's states, and of the state in which the clip was started last.
        int regular_state = 0, mirror_state = 0, currentState = 0;
        // The model's meshes have no root bone while the clip plays.
        bool skinnedMeshRemoveRootBone = false;
    };
    using Animation = std::shared_ptr<AnimationData>;
    using AnimEvent = engine::Multicast<const Animation&>;

    // How the current clip goes over into the next one.
    struct CTransitionBaseData {
        // The length of the next clip, in seconds. A speed below 0.1 is reported and becomes 1.
        float GetAnimationLenth();
        void Log() const;

        // The next clip; null when the model lacks it.
        Animation CurrentAnimation;
        // The share of a clip after which the next one starts.
        float TransitionPlayRatio = 0.9f;
        float TranstionBlendRatio = 0.1f;
        // A length above 0 takes the place of the clip's own.
        float CurrentAnimationLength = 0;
    };

    void Awake() override;
    void SetAllAnimationData();
    void SetDefaultClip(const Ref<engine::Clip>& clip, const std::string& name, float speed, engine::WrapMode mode,
                        bool mirror);
    // Gives the state machine copies of all clips.
    void SetNewClip();
    // Notes the root bones of the model's meshes. To be called again whenever the meshes have changed.
    std::vector<Ref<engine::SkinnedRenderer>> InitSkinnedMeshRenderData();

    // Null for an unknown clip. A name with "AQ" in it also finds the clip without its last three letters.
    Animation GetAnimationData(const std::string& name) const;
    Animation GetAnimationData(const Ref<engine::Clip>& clip) const;
    // Null while there is no current clip.
    std::shared_ptr<CTransitionBaseData> GetAnimationTransitionDurationRatio(const std::string& nextName) const;
    static bool IsFloatParse(const std::string& text, float& value);

    // A blend of 0 jumps, -1 takes the default; the start is a share of the clip. The answer is always false.
    bool CrossFade(const std::string& name, float blend, float start, bool mirror);
    bool CrossFade(const std::string& name, float blend) { return CrossFade(name, blend, 0, currentMirror); }
    void Play(const Ref<engine::Clip>& clip, float blend, float start, bool mirror);
    void Play(const Ref<engine::Clip>& clip, bool mirror) { Play(clip, 0, 0, mirror); }
    void Play(const Ref<engine::Clip>& clip) { Play(clip, currentMirror); }
    void Play(const std::string& name, bool mirror);
    void Play(const std::string& name) { Play(name, currentMirror); }
    void Play(const Animation& animation, bool mirror);
    void Play(const Animation& animation) { Play(animation, currentMirror); }
    // Takes up the clip again where it would be now. The clip's beginning is not told once more.
    void GoOn();
    // Goes on after a pause.
    void Play() { RestoreSpeed(); }
    // Back to the default clip.
    void Stop();
    void Pause() { SetSpeed(0); }
    void RestoreSpeed();
    // The state machine knows no way back, so this too plays forward.
    void Rewind() { RestoreSpeed(); }

    // The speed of the state machine.
    void SetSpeed(float speed);
    float GetSpeed() const;
    // The speed of one clip; 0 for an unknown clip.
    void SetSpeed(const std::string& name, float speed);
    float GetSpeed(const std::string& name) const;
    float GetSpeed(const Ref<engine::Clip>& clip) const;

    void SetWrapMode(engine::WrapMode mode) { defaultWrapMode = mode; }
    void SetWrapMode(const Animation& animation, engine::WrapMode mode);
    void SetWrapMode(const Ref<engine::Clip>& clip, engine::WrapMode mode);
    void SetWrapMode(const std::string& name, engine::WrapMode mode);
    // Goes on from the same moment in the clip's other state.
    void SetMirror(bool mirror, float blend = 0);
    bool GetMirror() const { return currentMirror; }

    bool IsPlaying(const std::string& name) const { return IsPlaying(GetAnimationData(name)); }
    bool IsPlaying(const Animation& animation, float weight = 0) const;
    const Animation& GetCurrentAnimationData() const { return currentAnimationData; }
    std::string GetCurrentClipName() const;
    int GetCurrentClipPlayCount() const;
    float GetCurrentClipTime() const;
    float GetCurrentClipLength() const;
    // The position in lengths of the clip.
    float GetCurrentClipPosition() const;
    void SetCurrentClipPosition(float /*position*/, bool /*pause*/ = false) {}
    // Counts the time of the current clip, its loops and its end, if it is called in every frame.
    void UpdateAnimation();

    // Set by the template.
    Ref<engine::Clip> m_AnimationClipDefault;
    std::vector<Animation> m_AllAnimations;
    bool debugMode = false;
    // The state machine runs on after a clip that plays once.
    bool alwaysPlay = false;
    float defaultTransitionDuration = 0.15f;
    engine::WrapMode defaultWrapMode = engine::WrapMode::Loop;

    // The owners of the model.
    Ref<Agent> AgentObject;
    Ref<CPlayerWing> CPlayerWingObject;
    Ref<CDynamicObject> CDynamicBaseObject;
    Ref<CPlayerRide> PlayerRideObject;
    // The facade that was bound last.
    Ref<CAnimatorManage> Facade;
    Ref<engine::StateMachine> PlayerAnimator;

    // The end of a clip is told just before the beginning of the next one.
    AnimEvent OnAnimationBegin, OnAnimationEnd, OnAnimationLoop;

 private:
    void DealWithPlayAnimator(const Ref<engine::Clip>& clip, float blend, float start, bool mirror);
    engine::Routine IsInitSuccess(Ref<engine::Clip> clip, float blend, float start, bool mirror);
    bool PlayAnimator(const Ref<engine::Clip>& clip, float blend, float start, bool mirror);
    void SetRootBone(const AnimationData& target);

    Animation m_defaultAnimation = std::make_shared<AnimationData>();
    Animation currentAnimationData;
    bool currentMirror = false;
    // When the clip began on the game's clock, as if it had been played from its first pose.
    float m_ClipBegan = 0;
    bool m_bInitFinish = false;
    std::unordered_map<std::string, Animation> m_DicAnimation;
    // The model's meshes, each with its root bone.
    engine::OrderedMap<Ref<engine::SkinnedRenderer>, Ref<engine::Transform>> m_DicAllSkinnedMeshRenderer;
    bool m_RootBonesIsRemoved = false;
    // Waits for the state machine.
    engine::Routine m_CurrentCorotine;
};
