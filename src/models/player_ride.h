#pragma once

#include "actors/dynamic_object.h"
#include "engine/base/ref.h"

class Agent;

// A mount that carries a player.
// Unfinished.
class CPlayerRide final : public CDynamicObject {
 public:
    // The rider.
    engine::Ref<::Agent> Agent;
};
