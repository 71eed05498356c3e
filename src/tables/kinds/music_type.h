#pragma once

#include "engine/base/enum_names.h"

// The categories of sounds.
struct CTableAudio {
    NAMED_ENUM(EMusicType, TypeMusic = 1, TypeAudio = 2);
    using enum EMusicType;
};
