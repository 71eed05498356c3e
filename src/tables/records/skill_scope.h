#pragma once

#include "tables/kinds/zone_type.h"
#include "tables/record.h"

#define SKILL_SCOPE_COLUMNS(column)          \
    column(uint16_t, Id, "id")               \
    column(float, MaxScope, "max_scope")     \
    column(int, DamageScope, "damage_scope") \
    column(float, Inpdoc1, "inpdoc_1")       \
    column(float, Inpdoc2, "inpdoc_2")

// The aim zone of a sub-skill on the ground. Inpdoc2 is a circle's size, a sector's angle or a rectangle's width.
struct CSkillScope {
    TABLE_RECORD(CSkillScope, "skill_scope", SKILL_SCOPE_COLUMNS)

    EZoneType GetZoneType() const { return static_cast<EZoneType>(DamageScope); }
    bool IsShowDamageScope() const { return DamageScope == 0; }
};
