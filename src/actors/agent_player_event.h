#pragma once

#include "engine/base/callback.h"
#include "engine/base/ref.h"

class Agent;

// What the main player does: touch, gather, travel.
// Unfinished.
class AgentPlayerEvent {
 public:
    using DelegateGather = engine::Callback<uint8_t, uint8_t, uint32_t, uint8_t, int, int>;

    // The target is missing, or too far away.
    bool IsLoseTarget(const engine::Ref<Agent>& agent) const { return !agent; }

    // Takes the kind, the step, the CRID of what is gathered, the time, the text and the icon.
    DelegateGather EventGather;
    // The CRID of what is being gathered, 0 for nothing.
    uint32_t GatherCollectionID = 0;
};
