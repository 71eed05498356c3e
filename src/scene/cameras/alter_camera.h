#pragma once

#include "engine/base/enum_names.h"

// How the main camera follows the main player.
// Unfinished.
class CAlterCamera {
 public:
    NAMED_ENUM(ECameraType, TypeNone, Type3D, Type2_5D);

    void SetCameraType(ECameraType /*type*/) {}
};
