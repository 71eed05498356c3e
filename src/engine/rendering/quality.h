// How much effort drawing may take.
#pragma once

#include "engine/base/enum_names.h"

namespace engine {

NAMED_ENUM(ShadowQuality, Off, All);

// `Single<Quality>()` holds the values in force.
struct Quality {
    ShadowQuality Shadows = ShadowQuality::All;
    float ShadowDistance = 40;
    int BonesPerVertex = 4;
};

}  // namespace engine
