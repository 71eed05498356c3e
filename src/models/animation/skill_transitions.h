#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/app.h"

namespace engine {
class LuaTable;
}

// How the clips of skills go over into each other, as the scripts say.
class SkillTransitions {
 public:
    static SkillTransitions& Instance() { return engine::Single<SkillTransitions>(); }

    // Takes entries like run_and_attack = "0.9|0.1|1.2".
    void GetSkillAnimationTable(const std::shared_ptr<engine::LuaTable>& table);
    // A text of an entry, counted from 1: how much of the clip plays, how much blends, its length. Empty if missing.
    std::string GetSkillAnimationValue(const std::string& key1, const std::string& key2, int position) const;

    // Texts by name, for each animation.
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::vector<std::string>>> m_DicAnimationInfo;
};
