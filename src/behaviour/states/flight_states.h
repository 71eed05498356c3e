// Flights along the lines of a scene, and on a player's own wings.
#pragma once

#include "behaviour/states/animator_state.h"
#include "scene/flights/flight_settings.h"

class SplineController;

// The line's controller carries the player; this state plays the clips of take-off, flight and landing to its times.
class CAnimatorStateAviate final : public CAnimatorState {
 public:
    NAMED_ENUM(EFlyState, TypeNone, TypeStart, TypeFly, TypeDrop, TypeJumpDown, TypeEnd, TypeLaunch);

    explicit CAnimatorStateAviate(Agent& agent) : CAnimatorState(agent, ActionType::TypeAviate) {}

    bool HandleNewAction(const Command& action) override { return Acknowledge(action); }
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    // Starts the controller. A flight that is joined on its way has no take-off.
    void SetFlyTime(bool isStart, float startTime);
    void PlayFlyAnim();
    void Land();
    void PutOnGear(AgentPlayer& player) const;
    void TakeOffGear() const;
    void TellWings(bool flies) const;
    void ResumeJourney(AgentPlayer& player) const;
    bool IsInBasket() const { return m_FlyType == FlyType::FT_Basket; }

    engine::Ref<SplineController> m_SplineController;
    FlyType m_FlyType = FlyType::FT_Wing;
    FlyLineIndex m_Line = FlyLineIndex::FLI_1;
    EFlyState m_EFlyState = EFlyState::TypeNone;
    // When the take-off ends, the landing begins, and the flight ends.
    float m_fLaunchTime = 0, m_fStartDropTime = 0, m_fEndOfStateTime = 0;
    Vector3 m_vecStartPosition;
};

// The player spreads his wings. Unless he moves, attacks or is hit meanwhile, the servers are asked to let him fly.
class CAnimatorStateFlyPrepare final : public CAnimatorState {
 public:
    explicit CAnimatorStateFlyPrepare(Agent& agent) : CAnimatorState(agent, ActionType::TypeFlyPrepare) {}

    bool HandleNewAction(const Command& action) override { return RestartWith(action); }
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void PlayAnimation();
    void SetOtherStateBreak();

    EPlayState m_EPlayState = EPlayState::TypeNone;
    // What is left of the clip, and of the time in which it can be broken off.
    float m_fLastTime = 0, m_fCollectTime = 0;
};

// The straight way between the ground and the flight layer, and a clip at its end.
class LayerChangeState : public CAnimatorState {
 public:
    void OnActivate(const Command& action) override;
    void Update() override;

 protected:
    NAMED_ENUM(EFlyState, TypeNone, TypeLaunch, TypeEnd);

    using CAnimatorState::CAnimatorState;
    void Launch(const Vector3& velocity, float seconds, EAnimationType lastClip);
    void Leave() override;
    virtual void Arrive(AgentPlayer& player) const = 0;

 private:
    EFlyState m_EFlyState = EFlyState::TypeNone;
    Vector3 m_Velocity;
    float m_fHeight = 0, m_fMoveTime = 0, m_fElapsed = 0, m_fEndOfStateTime = 0;
    EAnimationType m_LastClip = EAnimationType::TypeNone;
};

// Up to the flight layer.
class CAnimatorStateFightOver final : public LayerChangeState {
 public:
    explicit CAnimatorStateFightOver(Agent& agent) : LayerChangeState(agent, ActionType::TypeFightOver) {}

    bool HandleNewAction(const Command& action) override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void Arrive(AgentPlayer& player) const override;
};

// Down to the ground.
class CAnimatorStateFlyFall final : public LayerChangeState {
 public:
    explicit CAnimatorStateFlyFall(Agent& agent) : LayerChangeState(agent, ActionType::TypeFlyFall) {}

    bool HandleNewAction(const Command& action) override { return RestartWith(action); }

 private:
    void Initialize(const Command& action) override;
    void Arrive(AgentPlayer& player) const override;
};
