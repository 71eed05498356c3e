#pragma once

#include "engine/base/enum_names.h"

// The slot of a skill on a player's main screen.
NAMED_ENUM(SkillIndexPlayer, Invalid = -1, SkillSerial1 = 0, SkillSerial2 = 1, SkillSerial3 = 2, SkillSerial4 = 3,
           SkillSerial6 = 6, SkillFastFly = 8, SkillChange1 = 9, SkillCommon = 10, SkillFastMove_1 = 11,
           SkillFastMove_2 = 12, SkillRoll = 13);
