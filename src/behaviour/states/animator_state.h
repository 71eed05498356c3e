#pragma once

#include <memory>
#include <string>

#include "behaviour/action_commands.h"
#include "behaviour/actor_part.h"
#include "engine/base/enum_names.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class CMotionManager;

// One thing that an actor can be doing, and what all such states share: the way in and out, and the names and
// lengths of clips. A plain state only tells the names of clips.
class CAnimatorState : public engine::Referable, protected ActorPart {
 public:
    using ActionType = CDynamicObjectActionManage::ActionType;
    using Command = std::shared_ptr<CDynamicObjectAction>;

    // The side from which a hit came.
    NAMED_ENUM(EAnimationDirection, TypeNone, TypeMiddle, TypeLeft, TypeRight);
    NAMED_ENUM(EPlayState, TypeNone, TypePrepare, TypeProcessing, TypeFinished);
    NAMED_ENUM(EAnimationType, TypeNone, TypeIdle_1, TypeIdle_2, TypeRun_1, TypeRun_2, TypeHit, TypeDeath, TypeFly,
               TypeFly01, TypeFly02, TypeFly03, TypeFlyIdle01, TypeCollect_1, TypeCollect_2, TypeCollect_3, TypeBorn,
               TypeFly_01_1 = 1050, TypeFly_01_2, TypeFly_01_3, TypeFly_03_1, TypeFly_03_2, TypeWingFly,
               TypeStand_1 = 1101, TypeStand_2, TypeWalk, TypeFastMove, TypeAttackHitStraight_Left,
               TypeAttackHitStraight_Middle, TypeAttackHitStraight_Right, TypeAttackHitRetreat_Left,
               TypeAttackHitRetreat_Middle, TypeAttackHitRetreat_Right, TypeAttackHitFlight_1, TypeAttackHitFlight_2,
               TypeAttackHitFlight_3, TypeAttackHitFlySky_1, TypeAttackHitFlySky_2, TypeAttackHitFlySky_3,
               TypeAttackHitFlySky_4, TypeOpenDoor, TypeCloseDoor, TypePlayerWingOpen, TypePlayerWingFly,
               TypePlayerWingClose, TypeChangeModel1, TypeChangeModel2, TypeChangeModel3, TypeRideFly_1, TypeRideFly_2,
               TypeRideFly_3, TypeRelive = 1249, TypePeaceIdle, TypePeaceRun, TypePeaceFly_1, TypePeaceFly_2,
               TypePeaceFly_3, TypePeaceFlyIdle, TypePeaceRideIdle_1, TypePeaceRideRun_1, TypePeaceRideIdle_2,
               TypePeaceRideIdle_3, TypePeaceRideRun_2, TypePeaceRideRun_3);

    explicit CAnimatorState(Agent& agent, ActionType kind = ActionType::Stand);
    virtual ~CAnimatorState() = default;

    // True when the state keeps the command for itself, so that no other begins.
    virtual bool HandleNewAction(const Command& /*action*/) { return false; }
    // The default state begins without a command.
    virtual void OnActivate(const Command& action);
    // May be called again and again: the state is left once for each time that it has begun.
    void OnDeactivate();
    virtual void Update() {}
    // The actor goes back to its pool, or gets another body, in the middle of this state.
    virtual void OnActorReleased() {}

    // The state's work is done. It stays the current state until the planner has moved on.
    void Release() { SetFinished(true); }
    void SetFinished(bool finished) { _finished = finished; }
    bool IsFinished() const { return _finished; }

    // The kind as it is played now: without the weapon in the hand, some have a peaceful twin.
    EAnimationType GetNewAnimationType(EAnimationType type) const;
    MotionType UpdateCurrentMotionType(MotionType motion) const;
    // Empty for a kind that has no clip.
    std::string GetAnimationName(EAnimationType type) const;
    std::string GetIdleName() const;
    std::string GetBornName() const;
    // Seconds until the next clip may start, or with bState the clip's full length. 0 when the model lacks it.
    float GetAnimationPlayTime(const std::string& name, bool bState = false) const;
    float GetAnimationPlayTime(EAnimationType type, bool bState = false) const;
    // Blends as the model's transition from its current clip says.
    bool CrossFade(const std::string& animationName, float fadeLength, float normalizedTime = 0,
                   bool bMirror = true) const;
    bool CrossFade(EAnimationType type, float fadeLength) const {
        return CrossFade(GetAnimationName(type), fadeLength);
    }

    // The kind of the commands that the state plays.
    const ActionType Kind;

 protected:
    using Vector3 = engine::Vector3;

    // Begins to play the command; one that was played until now has ended.
    virtual void Initialize(const Command& action);
    // Ends the command.
    virtual void Leave();

    bool IsOwn(const Command& action) const { return action && action->Type == Kind; }
    // Ways to take another command of the state's own kind: with the whole entry, without it, or not playing it.
    bool RestartWith(const Command& action);
    bool GoOnWith(const Command& action);
    bool Acknowledge(const Command& action) const;
    // False, with the state finished and the command failed, for a command of another kind.
    bool Accept(const Command& action, const char* complaint);

    static float Now();
    static float Delta();

    // Null for an actor without clips.
    engine::Ref<CMotionManager> Clips() const;
    bool HasClip(const std::string& name) const;
    // Blends as the caller says.
    void PlayClip(const std::string& name, float fadeLength, float normalizedTime = 0) const;

    void SetMotion(MotionType motion) const;
    // Leaves the actor without a direction and a speed.
    void Halt() const;
    void LoseSpeed() const;
    void KeepUpright() const;
    void EnableNavigation(bool enabled) const;
    float NavigationSpeed() const;
    // The step, as far as it leads over ground that can be walked on.
    Vector3 GetMoveTargetOffsetPosition(const Vector3& offset) const;
    void MoveBy(const Vector3& offset) const;
    // Does nothing for actors other than the main player.
    void TellMoveOrStop(bool moves) const;

    Command m_CurrentAction;

 private:
    bool IsPeaceful() const;
    void CompleteGetOffMount(ActionType type) const;
    void CheckIfInterruptCollectBar(ActionType type) const;
    void CheckTaskStartSendProgressBar() const;

    bool _finished = true;
    bool m_Entered = false;
};
