#pragma once

#include "engine/objects/component.h"

// Plays the cutscenes.
// Unfinished.
class CMoviePlotManager final : public engine::Component {
 public:
    void Clear() {}
    void ClearData() {}
};
