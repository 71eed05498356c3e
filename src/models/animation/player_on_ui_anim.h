#pragma once

#include "engine/objects/component.h"

// Shows the effects that the clips of a model ask for, in panels.
// Unfinished.
class CPlayerOnUIAnim final : public engine::Component {
 public:
    void Init() {}
};
