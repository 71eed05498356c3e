#pragma once

#include "engine/base/enum_names.h"

// When a monster's display shows its health, and when it shows its name.
NAMED_ENUM(EMonsterHpType, TypeNormal = 1, TypeHide, TypeShow);
NAMED_ENUM(EMonsterNameShowType, TypeNormal = 1, TypeHide, TypeShow);
