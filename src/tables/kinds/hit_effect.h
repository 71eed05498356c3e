#pragma once

#include "engine/base/enum_names.h"

// How a character reacts to a hit.
NAMED_ENUM(ENUM_HIT_EFFECT, TYPE_NONE = 0, TYPE_HIT_STRAIGHT = 1, TYPE_HIT_RETREAT = 2, TYPE_HIT_FLIGHT = 3,
           TYPE_HIT_FLYSKY = 4, TYPE_HIT_GRAB = 5, TYPE_HIT_BREAK = 10);
