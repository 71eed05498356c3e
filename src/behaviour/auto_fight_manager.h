#pragma once

#include <vector>

#include "engine/objects/component.h"

// Fights for the main player.
// Unfinished.
class CAutoFightManager final : public engine::Component {
 public:
    // Takes the display of automatic fighting away.
    engine::Callback<> StopAutoFightEffect;

    void UpdateMoveTime() {}
    void SetActivateSkill(const std::vector<int>& /*skillIds*/) {}
    void AutoFightOK() {}
    void AutoFightNO() {}
};
