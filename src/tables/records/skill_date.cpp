/*
 * Picks a sub-skill's replacement effect or sound by index and finds its aim zone in another
 * table.
 */
#include "tables/records/skill_date.h"

#include "core/logger.h"
#include "tables/find.h"
#include "tables/records/skill_scope.h"

int SSkillDate::GetEffectID(int Index) const {
    const int effects[] = {TallyEffect1, TallyEffect2, TallyEffect3};
    // The range is checked before the array is read; -1 or 3 is logged and gives 0, the value for
    // nothing.
    if (Index >= 0 && Index < 3) return effects[Index];
    Logger::LogError(fmt::format("ERROR:::超过子技能特效索引的最大值:: error effect index::::{}", Index));
    return 0;
}

int SSkillDate::GetAudioID(int Index) const {
    if (Index == 0) return TallySound1;
    if (Index == 1) return TallySound2;
    Logger::LogError(fmt::format("ERROR:::超过子技能音效索引的最大值:: error effect index::::{}", Index));
    return 0;
}

std::shared_ptr<CSkillScope> SSkillDate::GetSkillScope() const {
    return Row<CSkillScope>(ShowScope);
}
