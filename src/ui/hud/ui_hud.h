#pragma once

#include <string>

#include "engine/base/enum_names.h"
#include "engine/objects/app.h"
#include "engine/objects/component.h"

class CDynamicObject;

// The kinds of texts that rise over an actor.
NAMED_ENUM(UIHUDFloatType, BeHit, CriticalBeHit, BeHeal, GetExp);

// Name, bars and marks over an actor's head.
// Unfinished.
class UIHUD final : public engine::Component {
 public:
    // It fits the actor's kind.
    bool IsSameResource() const { return false; }
    void Show() {}
    void Hide() {}
    void SetPosition(float /*height*/) {}
    void SetName(const std::string& /*name*/) {}
    void SetNameColorByKillValue(int /*killingValue*/, int /*pkRiskState*/, int /*sceneId*/) {}
    void SetNotHitNum(float /*share*/) {}
    void SetFightState(bool /*fights*/) {}
    void SetHpActive(bool /*active*/) {}
    void SetHp(float /*share*/) {}
    void SetPlayerHp(float /*share*/) {}
    void SetPKInfo(uint16_t /*type*/) {}
    void SetBattleModeState(bool /*visible*/) {}
    void SetLiaoTianPromptState(bool /*visible*/) {}
    void SetGuildWarTeamID(uint8_t /*team*/) {}
    void SetGuildWarWeaponSp(int /*weapon*/) {}
    void SetBorderWarLetterSp(int /*task*/) {}
    void SetVipLv(uint8_t /*level*/) {}
    void AddFloatText(UIHUDFloatType /*type*/, const std::string& /*number*/, const std::string& /*caption*/,
                      const std::string& /*teamExperience*/ = "") {}
};

// Makes the head-up displays.
// Unfinished.
class UIHUDManager final : public engine::Referable {
 public:
    void Startup() {}
    void Shutdown() {}
    // Null while the scene has none.
    static engine::Ref<UIHUDManager> Instance() { return nullptr; }

    engine::Ref<UIHUD> CreateHUD(const engine::Ref<CDynamicObject>& /*object*/) { return nullptr; }
};
