// Standing, walking and gathering.
#pragma once

#include <vector>

#include "behaviour/states/animator_state.h"
#include "behaviour/states/move_reports.h"
#include "engine/routines/routine.h"

class CAlterCamera;

namespace engine {
class NavigationAgent;
}

// What an actor does when it wants nothing. NPCs and summoned creatures fidget now and then, and a height or a size
// that has gone wrong is mended.
class CAnimatorStateStand final : public CAnimatorState {
 public:
    explicit CAnimatorStateStand(Agent& agent);

    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void PlayIdleAnim();
    void UpdateAnimatorState();
    void UpdateStandAnimation();
    void CheckAgentPosition();
    void CheckAgentScale();

    // The clip follows the stance and the mount; a door's does not.
    bool m_bUpdateMotion = false;
    std::vector<EAnimationType> m_ListStandAnimation;
    // The pause between two of these clips, in seconds.
    float m_fTimeIntervalMin = 0, m_fTimeIntervalMax = 0, m_fTimeCurrentLeaveTime = 0;
    // How far the height, and by what factor the size, may be off.
    float m_fCheckPosition = 0, m_fCheckScale = 0;
};

// Walks in the joystick's direction, or along the corners of the actor's path.
class CAnimatorStateWalk final : public CAnimatorState {
 public:
    explicit CAnimatorStateWalk(Agent& agent) : CAnimatorState(agent, ActionType::TypeWalk), m_Reports(agent) {}

    bool HandleNewAction(const Command& action) override;
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void BeginPath();
    void FollowPath();
    // Sets out for the next corner; false when there is none, or no way to it.
    bool WalkStep();
    // An actor that has mounted or dismounted on the way goes on to the same corner.
    void HandOverCorner();
    // The way to this corner is over.
    bool IsStopMove() const;
    bool IsAtLastCorner() const;
    void WalkByDirection();
    void StopMove(bool bSendServer, bool arrived);

    // Chooses the clip as soon as the path is there.
    static engine::Routine SetAnimatorState(engine::Ref<CAnimatorStateWalk> state);
    void UpdateAnimatorState();

    // On a long way the main player's camera swings behind him.
    std::shared_ptr<CAlterCamera> AlterCamera() const;
    void UpdateCameraBackToPlayer();
    void StopCameraBackToPlayer();

    MoveReports m_Reports;
    std::vector<Vector3> m_Paths;
    size_t m_PathIndex = 0;
    // The navigation agent that was sent to the current corner: the actor's own, or its mount's.
    engine::Ref<engine::NavigationAgent> m_Walker;
    // How near to a corner is near enough on this path.
    float m_StoppingDistance = 0;
    engine::Routine m_CoroutineAnimator;
    float m_fUpdateCurrentTime = 0;
    bool m_bUpdateAngle = false;
};

// A player runs to one point.
class CAnimatorStateMoveTo final : public CAnimatorState {
 public:
    explicit CAnimatorStateMoveTo(Agent& agent) : CAnimatorState(agent, ActionType::MoveTo) {}

    bool HandleNewAction(const Command& action) override { return GoOnWith(action); }
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void UpdateAnim();

    Vector3 m_FinalPosition;
    // The player has not set out yet.
    bool _checkPath = false;
    bool m_bSetPathSuccess = false;
};

// A player bends down, gathers and gets up again.
class CAnimatorStateGather final : public CAnimatorState {
 public:
    NAMED_ENUM(EState, TypeNone, TypeStart, Gathering, Finished);

    explicit CAnimatorStateGather(Agent& agent) : CAnimatorState(agent, ActionType::TypeGather) {}

    bool HandleNewAction(const Command& action) override { return Acknowledge(action); }
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void SetState(EState state);

    EState m_State = EState::TypeNone;
    // How long the phase lasts, and how much of that has passed.
    float m_phaseTime = 0, m_runTime = 0;
};
