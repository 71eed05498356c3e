/*
 * Splits the scripts' transition entries into a table of two levels, first clip and then following
 * clip, and reads single texts back out of it.
 */
#include "models/animation/skill_transitions.h"

#include "core/logger.h"
#include "engine/base/ref.h"
#include "engine/base/text.h"
#include "engine/lua/lua_value.h"

void SkillTransitions::GetSkillAnimationTable(const std::shared_ptr<engine::LuaTable>& table) {
    for (const auto& [key, value] : engine::Need(table).Entries()) {
        auto clips = engine::SplitIgnoringCase(key.ToText(), "_and_");
        auto values = engine::Split(value.ToText(), '|');
        // For run_and_attack the table gets "run", then "attack". An entry without two clips or
        // two values is skipped silently.
        if (clips.size() < 2 || values.size() < 2) continue;
        if (!m_DicAnimationInfo[clips[0]].Add(clips[1], values))
            Logger::LogError("GetSkillAnimationTable::repeat::Key_1::" + clips[0] + ":::Key_2::" + clips[1]);
    }
}

std::string SkillTransitions::GetSkillAnimationValue(const std::string& key1, const std::string& key2,
                                                     int position) const {
    auto* followers = m_DicAnimationInfo.TryGet(key1);
    auto* values = followers ? followers->TryGet(key2) : nullptr;
    // Positions start at 1: of "0.9|0.1|1.2", position 2 gives "0.1", while 0 and 4 give an empty
    // text.
    return values && position >= 1 && position <= std::ssize(*values) ? (*values)[position - 1] : "";
}
