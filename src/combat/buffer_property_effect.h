#pragma once

#include <memory>

class Agent;

// The buffs of an actor.
// Unfinished.
class CBufferManage {
 public:
    void HideBuffEffects() {}
    void ShowBuffEffects() {}
};

// The buffs of an actor and what they do to it.
// Unfinished.
class CBufferPropertyEffect {
 public:
    explicit CBufferPropertyEffect(Agent& /*agent*/) {}

    std::shared_ptr<CBufferManage> BuffManager;

    void AddEffect(int /*buffId*/, int /*level*/, float /*time*/) {}
    void DelBuff(int /*buffId*/) {}
    void Clear() {}
};
