// The way to the target, the skill, and the clip that ends a combo. Bullets are fired by the clips' events.
#pragma once

#include "behaviour/states/animator_state.h"
#include "behaviour/states/move_reports.h"

class CameraController;
class Skill;
namespace engine {
class Transform;
}

// Plays a skill: its clip, the turn to the target, the dash, and the lift of the main player's camera.
class CAnimatorStateFightTarget final : public CAnimatorState {
 public:
    NAMED_ENUM(EState, Preparing, Attacking, Finished);

    explicit CAnimatorStateFightTarget(Agent& agent) : CAnimatorState(agent, ActionType::TypeFightTarget) {}

    bool HandleNewAction(const Command& action) override { return RestartWith(action); }
    void Update() override;
    // The actor's next body begins where the dash leads.
    void OnActorReleased() override { Dash(m_fMoveSkilMoveTime); }
    // Ends the state at once.
    void SetCommonSkillEnd();

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void PlayAnim();
    void InitAnimationBaseInfo(const std::string& clip);
    void SetSkillEnd();

    // False for a dash that leads nowhere.
    bool InitMoveSkillInfo();
    void UpdateMoveSkill();
    // Moves the actor by as much of the dash as takes so long, or as is left.
    void Dash(float seconds);

    // Null for all but the main player.
    engine::Ref<CameraController> Camera() const;
    void InitCameraInfo();
    void SetCameraMove();
    void RecoverMainCamera();
    float TransformedCameraHeight() const;

    EState _state = EState::Preparing;
    std::shared_ptr<Skill> m_CurrentSkill;
    // When the attack and the turning end, in game time.
    float m_fAttackEndTime = 0, m_fChangeDirTEndime = 0;
    // The dash: how fast, from when, for how much longer, and where to.
    float m_fMoveSkillSpeed = -1, m_fMoveSkillStartTime = 0, m_fMoveSkilMoveTime = 0;
    engine::Vector3 m_DashAim;
    // The camera keeps this height above the spine, while the skill lifts it.
    engine::Ref<engine::Transform> m_MainBipNode;
    float m_CameraOffset = 0;
};

// Plays a skill during which the actor runs on.
class CAnimatorStateFightMove final : public CAnimatorState {
 public:
    explicit CAnimatorStateFightMove(Agent& agent) : CAnimatorState(agent, ActionType::TypeFightMove) {}

    bool HandleNewAction(const Command& action) override { return RestartWith(action); }
    void OnActivate(const Command& action) override;
    void Update() override;
    bool IsMove() const;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void PlayAnim();
    void Run();
    void EndRun();

    float m_endOfStateTime = 0, m_endMoveTime = 0;
    // The skill still lets the actor run, and he does.
    bool m_isMove = false, m_IsUnderWay = false;
};

// Runs until the target is within reach.
class CAnimatorStateFightArriveTarget final : public CAnimatorState {
 public:
    explicit CAnimatorStateFightArriveTarget(Agent& agent)
        : CAnimatorState(agent, ActionType::TypeFightArriveTarget), m_Reports(agent) {}

    bool HandleNewAction(const Command& action) override;
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void PlayAnimation();
    bool RunsOn() const;

    MoveReports m_Reports;
    EPlayState m_EPlayState = EPlayState::TypeNone;
    // The actor sets out anew in the middle of the run.
    bool m_bUpdateAction = false;
};

// The closing clip of a combo.
class CAnimatorStateFightToStand final : public CAnimatorState {
 public:
    explicit CAnimatorStateFightToStand(Agent& agent) : CAnimatorState(agent, ActionType::TypeFightToStand) {}

    bool HandleNewAction(const Command& action) override { return RestartWith(action); }
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    std::string GetName() const;
    void PlayAnimation();

    EPlayState m_EPlayState = EPlayState::TypeNone;
    float m_fLastTime = 0;
};
