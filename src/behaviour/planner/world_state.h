#pragma once

#include <memory>

#include "engine/base/enum_names.h"

class Agent;

// Facts of the goal planner.
NAMED_ENUM(PropKey, AtTargetPos = 4, AttackTarget = 5, AttackEnd = 6, EventType = 11, Fly = 13, InBorn = 14, Giddy = 16,
           TypeFightHitStraight = 17, TypeFightHitRetreat = 18, TypeFightHitFlight = 19, TypeFightHitFlySky = 20,
           TypeFightGrabMove = 22, TypeFlyPrepare = 24);

// What has happened to an actor, as the fact EventType says it.
// Unfinished.
NAMED_ENUM(GoapEventType, None = 0, Died = 2);

// One fact that an actor's planner knows.
// Unfinished.
class WorldStateProp {
 public:
    bool GetBool() const { return false; }
};

// What an actor's planner knows about its world.
// Unfinished.
class WorldState {
 public:
    explicit WorldState(Agent& /*agent*/) {}

    void Initialize() {}
    bool GetBool(PropKey /*key*/) const { return false; }
    std::shared_ptr<WorldStateProp> GetWsProperty(PropKey /*key*/) const { return nullptr; }
    void SetWsProperty(PropKey /*key*/, bool /*value*/) {}
    void SetWsProperty(PropKey /*key*/, GoapEventType /*value*/) {}
};
