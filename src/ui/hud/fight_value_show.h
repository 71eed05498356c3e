#pragma once

#include "engine/base/value.h"
#include "engine/objects/component.h"

// Shows how the combat power changes.
// Unfinished.
class CFightValueShow final : public engine::Component {
 public:
    // What the panel is told.
    struct CFightTable {
        int fightValue = 0;
        bool isHigher = false;
        int changeValue = 0;
    };

    bool InitData(const engine::Value& /*parameter*/) { return false; }
};
