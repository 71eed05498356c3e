#pragma once

#include <vector>

#include "engine/objects/component.h"

class Skill;

// Fights for the main player.
// Unfinished.
class CAutoFightManager final : public engine::Component {
 public:
    // Takes the display of automatic fighting away.
    engine::Callback<> StopAutoFightEffect;
    engine::Callback<> PlayAutoFightEffect;
    engine::Callback<int> HideUI;
    NAMED_ENUM(ESkillType, TypeNone, TypeSkillAuto, TypeSkillManual);
    void SetCurrentSkill(const std::shared_ptr<Skill>& /*skill*/, ESkillType /*eCurrentType*/) {}

    void UpdateMoveTime() {}
    void SetActivateSkill(const std::vector<int>& /*skillIds*/) {}
    void AutoFightOK() {}
    void AutoFightNO() {}
};
