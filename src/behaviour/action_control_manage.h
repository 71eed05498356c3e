#pragma once

class Agent;

// Holds the commands that an actor carries out.
// Unfinished.
class CDynamicObjectActionControlManage {
 public:
    explicit CDynamicObjectActionControlManage(Agent& /*agent*/) {}

    void Update() {}
};
