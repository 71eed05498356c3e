#pragma once

#include <memory>

#include "behaviour/move_order.h"
#include "engine/base/callback.h"

class Agent;

// Carries out an actor's move orders: it writes them into the facts, and the planner does the rest.
class CDynamicObjectMoveExecuteManage {
 public:
    explicit CDynamicObjectMoveExecuteManage(Agent& agent);

    // Without a direction, the actor's path steers.
    void CreateOrderMove(const engine::Vector3& dir);
    void CreateOrderStop();
    void OrderAdd(const std::shared_ptr<CDynamicObjectMove>& order);
    void SetMoveStop() { MoveStop(); }

    // The actor's move has finished.
    engine::Multicast<> MoveStop;

 private:
    engine::Ref<Agent> m_AgentPlayer;
};
