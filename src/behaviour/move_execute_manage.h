#pragma once

class Agent;

// Gives an actor its orders to move.
// Unfinished.
class CDynamicObjectMoveExecuteManage {
 public:
    explicit CDynamicObjectMoveExecuteManage(Agent& /*agent*/) {}

    void CreateOrderStop() {}
};
