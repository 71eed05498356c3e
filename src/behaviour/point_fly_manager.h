#pragma once

#include "engine/base/ref.h"

class Agent;

// Flies actors along the lines of a scene.
// Unfinished.
class CPointFlyManager {
 public:
    void Clear() {}
    void SetSplineRoot(const engine::Ref<Agent>& /*agent*/, int /*lineIndex*/, float /*time*/) {}
};
