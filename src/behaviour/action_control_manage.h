#pragma once

#include <memory>
#include <vector>

#include "engine/base/ref.h"

class Agent;
class CDynamicObjectAction;

// Hands an actor's commands to its action states, and the ended ones back to the pool.
class CDynamicObjectActionControlManage {
 public:
    explicit CDynamicObjectActionControlManage(Agent& agent);

    // A state takes the command inside this call.
    void ActionAdd(const std::shared_ptr<CDynamicObjectAction>& action);
    // Retires one ended command.
    void Update();
    void ActionDone(const std::shared_ptr<CDynamicObjectAction>& action);
    // Gives all commands back, also those that no state ever took: the actor's life is over.
    void Clear();

    const std::vector<std::shared_ptr<CDynamicObjectAction>>& ActiveActions() const { return _activeAction; }

 private:
    engine::Ref<Agent> _agent;
    std::vector<std::shared_ptr<CDynamicObjectAction>> _activeAction;
};
