#pragma once

#include <array>
#include <memory>

#include "behaviour/states/animator_state.h"

class Agent;

// An actor's action state machine. Commands take it from state to state; without a goal the actor stands.
class CAnimatorStateChange {
 public:
    virtual ~CAnimatorStateChange() = default;

    // Makes the states that all actors have.
    virtual void Initialize();
    void Update();
    // The current state keeps the command, or the state of its kind begins.
    void HandleAction(const std::shared_ptr<CDynamicObjectAction>& action);
    // Ends every state that runs.
    void Reset();
    // Tells the current state that the actor goes back to its pool, or gets another body.
    void OnActorReleased();

    bool IsDefaultState() const { return CurrentState == DefaultState(); }

    std::shared_ptr<CAnimatorState> CurrentState;

 protected:
    explicit CAnimatorStateChange(Agent& agent);

    template <class... States>
    void AddStates() {
        (Add(std::make_shared<States>(*m_Agent)), ...);
    }

 private:
    void Add(const std::shared_ptr<CAnimatorState>& state) { AnimStates[state->Kind] = state; }
    const std::shared_ptr<CAnimatorState>& DefaultState() const {
        return AnimStates[CAnimatorState::ActionType::Stand];
    }
    void ProgressToNextStage(std::shared_ptr<CAnimatorState> next, const std::shared_ptr<CDynamicObjectAction>& action);

    engine::Ref<Agent> m_Agent;
    // The states by the kind of their commands.
    std::array<std::shared_ptr<CAnimatorState>, CAnimatorState::ActionType::Count> AnimStates;
};

struct CAnimatorStateChangeManage {
    // Null for an actor that is neither a player nor a monster.
    static std::shared_ptr<CAnimatorStateChange> Create(Agent& agent);
};
