#pragma once

#include "engine/base/enum_names.h"

// What the search for a target prefers: the candidate most in front, the nearest one, or the one with the lowest
// health.
NAMED_ENUM(ESearchConditionType, TypeNone, TypeAngle, TypeDistance, TypeHP);
