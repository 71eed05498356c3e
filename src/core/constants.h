#pragma once

#include "engine/objects/app.h"

// The settings of the run, from its configuration files and from the device.
// Unfinished.
class Constants {
 public:
    static Constants& Instance() { return engine::Single<Constants>(); }

    // Whether texts are shown in the edition's own language; else in the other one.
    bool IsOriginalLanguage = true;
    // Whether the screen is a tall one, which some panels have templates for.
    bool IsS8Resolution = false;
};
