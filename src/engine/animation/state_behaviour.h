// What others hear of the states of a machine.
#pragma once

#include "engine/base/callback.h"

namespace engine {

class StateMachine;

// A state at one moment.
struct StateInfo {
    int NameHash = 0;
    // Hashes of "Group.Name", and of that with the layer before it.
    int PathHash = 0, FullPathHash = 0;
    // In lengths of the clip; the time goes on to count in loops.
    float NormalizedTime = 0;
    float Length = 0;  // in seconds
    float Speed = 0;
    float SpeedFactor = 1;
    int TagHash = 0;
    bool Loops = false;
};

// Belongs to one state of one machine, and lives as long as the machine. A derived class that is described can be named
// in the states of an asset.
class StateBehaviour {
 public:
    virtual ~StateBehaviour() = default;

    // The number is that of the layer, always 0.
    using StateEvent = Multicast<Ref<StateMachine>, StateInfo, int>;
    // The number is the hash of the group.
    using GroupEvent = Multicast<Ref<StateMachine>, int>;

    StateEvent OnEnter;   // when the blend to the state begins
    StateEvent OnUpdate;  // in every later frame
    StateEvent OnExit;    // when the blend to the next state has ended
    StateEvent OnMove;    // after OnUpdate
    StateEvent OnIk;      // after OnMove
    // When the machine comes into the state's group, or leaves it.
    GroupEvent OnGroupEnter, OnGroupExit;
};

}  // namespace engine
