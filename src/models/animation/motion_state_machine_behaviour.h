#pragma once

#include "engine/animation/state_behaviour.h"

// Sits on the states of a model's machine, so that others can hear of them. Its slots are those of the engine, under
// the names by which the game knows them.
class CMotionStateMachineBehaviour final : public engine::StateBehaviour {
 public:
    StateEvent& EventOnStateEnter() { return OnEnter; }
    StateEvent& EventOnStateUpdate() { return OnUpdate; }
    StateEvent& EventOnStateExit() { return OnExit; }
    StateEvent& EventOnStateMove() { return OnMove; }
    StateEvent& EventOnStateIK() { return OnIk; }
    GroupEvent& EventOnStateMachineEnter() { return OnGroupEnter; }
    GroupEvent& EventOnStateMachineExit() { return OnGroupExit; }
};
