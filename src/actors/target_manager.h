#pragma once

#include <memory>

#include "engine/base/ref.h"

class Agent;

// Finds whom an actor acts on.
// Unfinished.
class TargetManager {
 public:
    void Update() {}

    engine::Ref<Agent> DesiredTarget;
};

// Unfinished.
class TargetManagerFactory {
 public:
    // Only for players and monsters.
    static std::shared_ptr<TargetManager> Create(Agent& /*agent*/) { return nullptr; }
};
