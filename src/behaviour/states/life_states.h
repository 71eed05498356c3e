// The beginning and the end of an actor's life, and the plain hit between them.
#pragma once

#include <optional>

#include "behaviour/states/animator_state.h"

// Plays the clip of birth or of revival, if one is asked for.
class CAnimatorStateBirth final : public CAnimatorState {
 public:
    explicit CAnimatorStateBirth(Agent& agent) : CAnimatorState(agent, ActionType::TypeBirth) {}

    bool HandleNewAction(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;
    void PlayAnim(const std::string& clip);
    void TellBeginning();
    void TellEnd();

    float m_fEndOfStateTime = 0;
    // When the actor is told that its birth has begun, and whether it has been.
    float m_fHideCameraTime = 0;
    bool m_bExecute = false;
    bool m_IsPlaying = false;
};

// A short clip, which every new hit starts over.
class CAnimatorStateBeat final : public CAnimatorState {
 public:
    explicit CAnimatorStateBeat(Agent& agent) : CAnimatorState(agent, ActionType::TypeBeat) {}

    bool HandleNewAction(const Command& action) override { return GoOnWith(action); }
    void OnActivate(const Command& action) override;
    void Update() override;

 private:
    void Initialize(const Command& action) override;
    void Leave() override;

    float _endOfStateTime = 0;
};

// Never finishes: the actor lies until it is revived or taken away.
class CAnimatorStateDie final : public CAnimatorState {
 public:
    explicit CAnimatorStateDie(Agent& agent) : CAnimatorState(agent, ActionType::TypeDie) {}

    bool HandleNewAction(const Command& action) override;
    void OnActivate(const Command& action) override;
    void Update() override;
    void OnActorReleased() override;

 private:
    struct Body {
        Vector3 Centre;
        float Radius, Height;
    };

    void Initialize(const Command& action) override;
    void Leave() override;
    void EndMoves();
    void PlanSlide();
    bool Slides() const;
    void UpdateMove();
    void MoveEnd();
    void TurnBack();
    // The clip may have slowed the game down.
    void EndSlowMotion();
    // A dead player's body lies around his torso, and is easier to touch.
    void SetCharacterControl();
    void SaveBody();
    // False for an actor without a body.
    bool RestoreBody() const;

    bool _deathEventFired = false;
    float m_fEndOfStateTime = 0;
    // The slide: where to, how fast, from when, and for how much longer.
    Vector3 m_vecMoveTargetDir;
    float m_fMoveSpeed = -1, m_fMoveStartTime = 0, m_fMoveMoveTime = 0;
    std::optional<Body> m_LivingBody;
};
