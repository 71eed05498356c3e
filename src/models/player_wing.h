#pragma once

#include "actors/dynamic_object.h"
#include "engine/maths/vectors.h"

// The wings that a player flies with.
// Unfinished.
class CPlayerWing final : public CDynamicObject {
 public:
    // Takes off or lands, as the player's state says.
    void InitWingState() {}
    // Shows or hides it.
    void InitWingState(bool /*visible*/) {}

    engine::Vector3 VecTargetPos;
};
