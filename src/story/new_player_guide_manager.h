#pragma once

#include "engine/objects/component.h"

// Leads new players by the hand.
// Unfinished.
class CNewPlayerGuideManager final : public engine::Component {
 public:
    void ClearData() {}
};
