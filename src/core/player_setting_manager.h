#pragma once

#include "engine/base/enum_names.h"

// The player's settings on this device.
// Unfinished.
class CPlayerSettingManager {
 public:
    NAMED_ENUM(GameQualityLevel, TYPE_GAME_LEVEL_NONE = 0, TYPE_GAME_LEVEL_Low = 1, TYPE_GAME_LEVEL_Middle = 2,
               TYPE_GAME_LEVEL_High = 4);

    // What the device can do.
    GameQualityLevel GetCurrentModileSetting() const;
    // Whether it has so little memory that unused resources are given up early.
    bool IsClearResource() const;
};
