#pragma once

class Agent;

// The buffs of an actor and what they do to it.
// Unfinished.
class CBufferPropertyEffect {
 public:
    explicit CBufferPropertyEffect(Agent& /*agent*/) {}

    void AddEffect(int /*buffId*/, int /*level*/, float /*time*/) {}
    void DelBuff(int /*buffId*/) {}
    void Clear() {}
};
