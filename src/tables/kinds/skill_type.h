#pragma once

#include "engine/base/enum_names.h"

// How a skill is used, and how it moves its caster.
NAMED_ENUM(SkillType, ST_None, ST_Initiative, ST_Passivity, ST_Aura, ST_Move, ST_AttackMove, ST_Dodge, ST_Makeovers,
           ST_ReverseMove, ST_Relive);
using enum SkillType;
