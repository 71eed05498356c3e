#pragma once

#include "tables/record.h"

#define SKILL_BULLET_INFO_COLUMNS(column) \
    column(int, ID, "id")                 \
    column(std::string, BulletName, "bullet_name")

// The definition that a bullet id stands for.
struct SSkillBulletInfo {
    TABLE_RECORD(SSkillBulletInfo, "skill_bullet", SKILL_BULLET_INFO_COLUMNS)
};
