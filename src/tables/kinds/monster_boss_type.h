#pragma once

#include "engine/base/enum_names.h"

// The kind of head-up display that a monster's row asks for.
NAMED_ENUM(MonsterBossType, MonsterNormal = 1, MonsterBoss1, MonsterBoss2);
