#pragma once

#include "engine/objects/component.h"

// Moves the camera as a script of the scene says.
// Unfinished.
class CMoveCameraManager final : public engine::Component {
 public:
    void SetSceneMoveType() {}
    void ClearData() {}
};
