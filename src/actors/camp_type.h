#pragma once

#include "engine/base/enum_names.h"

// The side that a character is on: of players (_P), of the scene's own characters (_N), or of an arena.
NAMED_ENUM(CampType, Invalid = -1, CT_Allied_P, CT_Opposed_P, CT_Allied_N, CT_Neutral_N, CT_Opposed_N, CT_Buddy_N,
           CT_Arena_One, CT_Arena_Two, CT_Trail, Count);
