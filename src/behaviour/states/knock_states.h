// How an actor answers a hit that shakes or moves it. The hit has left direction, speed and duration in its skill book.
#pragma once

#include <initializer_list>

#include "behaviour/states/animator_state.h"

class CTweenPositionEx;

// While a reaction runs, the planner has a break record under its fact. Another hit of its kind starts it over.
class KnockState : public CAnimatorState {
 public:
    bool HandleNewAction(const Command& action) override { return RestartWith(action); }
    void Update() override;

 protected:
    using Keys = std::initializer_list<PropKey>;

    KnockState(Agent& agent, ActionType kind, MotionType motion, PropKey key)
        : CAnimatorState(agent, kind), m_Motion(motion), m_Key(key) {}

    void Initialize(const Command& action) override;
    void Leave() override;
    // Begins a phase, and tells how many seconds it lasts.
    virtual float PlayAnimation() = 0;
    // Called in every frame of a phase, and after its last.
    virtual void OnProcessing() {}
    virtual void OnPhaseOver() = 0;

    float Play(EAnimationType clip) const;
    // Of three clips in the order left, middle, right: the one for the side that was hit.
    EAnimationType ClipForSide(EAnimationType left) const;
    void MoveAwayFor(float seconds);
    // From here on, another hit of this kind may, or may not, start the reaction over.
    void AllowRestart(bool allowed) const;
    // The weaker hits that came meanwhile are not played.
    void Finish(Keys weaker);
    // Ends the reaction for another hit that has come, which is played next.
    void YieldTo(Keys others);

    EPlayState m_EPlayState = EPlayState::TypeNone;
    // The second phase of a reaction that leaves the ground.
    bool m_IsDown = false;

 private:
    const MotionType m_Motion;
    const PropKey m_Key;
    EAnimationDirection m_EAnimDirection = EAnimationDirection::TypeNone;
    // What is left of the phase, and of the movement.
    float m_fLastTime = 0, m_fMoveTime = 0;
    Vector3 m_Velocity;
};

// The actor flinches.
class CAnimatorStateFightKnockMotionless final : public KnockState {
 public:
    explicit CAnimatorStateFightKnockMotionless(Agent& agent);
    void OnActivate(const Command& action) override;

 private:
    float PlayAnimation() override;
    void OnPhaseOver() override;
};

// The actor is pushed back.
class CAnimatorStateFightKnockBack final : public KnockState {
 public:
    explicit CAnimatorStateFightKnockBack(Agent& agent);

 private:
    void Initialize(const Command& action) override;
    float PlayAnimation() override;
    void OnPhaseOver() override;
};

// The actor is thrown, and lies on the ground.
class CAnimatorStateFightKnockFlight final : public KnockState {
 public:
    explicit CAnimatorStateFightKnockFlight(Agent& agent);

 private:
    void Leave() override;
    float PlayAnimation() override;
    void OnProcessing() override;
    void OnPhaseOver() override;
};

// The actor is launched straight up, and lands. The height follows the position tween of its template.
class CAnimatorStateFightKnockFlySky final : public KnockState {
 public:
    explicit CAnimatorStateFightKnockFlySky(Agent& agent);
    void OnActorReleased() override { StopRising(); }

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    float PlayAnimation() override;
    void OnProcessing() override;
    void OnPhaseOver() override;
    void SetFlyHeight(float seconds);
    void StopRising();

    engine::Ref<CTweenPositionEx> m_CurrentTweenPosition;
    // Where the clip of the rise begins; later for an actor that is in the air already.
    float m_fFlySkyNormalizedTime = 0;
    // Seconds left of the last launch's time in the air.
    float m_fFlySkyHeightAllTime = 0;
};

// The actor is pulled.
class CAnimatorStateKnockWalk final : public KnockState {
 public:
    explicit CAnimatorStateKnockWalk(Agent& agent);

 private:
    float PlayAnimation() override;
    void OnPhaseOver() override;
};
