#pragma once

#include "engine/objects/component.h"

// Unfinished.
class CTeamManager final : public engine::Component {
 public:
    bool IsFollowing() const { return false; }
    void EnableFollowTime() {}
    void ClearData() {}
};
