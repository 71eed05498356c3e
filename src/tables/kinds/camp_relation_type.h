#pragma once

#include "engine/base/enum_names.h"

// How a character stands to another one.
NAMED_ENUM(CampRelationType, TypeNone, Allied, Opposed, Neutral);
