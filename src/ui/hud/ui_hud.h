#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/value.h"
#include "engine/objects/component.h"
#include "tables/kinds/camp_relation_type.h"
#include "tables/kinds/monster_boss_type.h"
#include "tables/records/monster_info.h"
#include "ui/hud/ui_hud_manager.h"
#include "world/object_kinds.h"

class Agent;
class CDynamicObject;
class UIHUDFix;
class UIHUDFloat;

// The kinds of texts that rise over an actor.
NAMED_ENUM(UIHUDFloatType, BeHit, CriticalBeHit, BeHeal, GetExp, Count);

// The head-up display of an actor or a drop. It hangs in the world object and draws nothing: its parts live among the
// widgets, follow it, and go with it.
class UIHUD final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // The template of a part, and how far from the display it stands.
    struct HUDProperty {
        Ref<engine::SceneObject> Prefab;
        engine::Vector3 Position;
    };
    // By UIHUDFloatType.
    std::vector<HUDProperty> HUDFloatProp;
    HUDProperty HUDFixProp;

    // Any part may be missing.
    std::array<Ref<::UIHUDFloat>, UIHUDFloatType::Count> UIHUDFloat;
    Ref<::UIHUDFix> UIHUDFix;
    Ref<CDynamicObject> Agent;

    // One that hangs on an inactive attach point never wakes, and is not told of its end.
    ~UIHUD() override { DestroyUIObject(); }
    void Start() override;
    void OnDestroy() override { DestroyUIObject(); }

    // Makes the parts that are missing.
    void CreateUIObject(BrObjType eType, MonsterBossType eMonsterBossType);
    void DestroyUIObject();
    // It was built for the kind that the actor has now.
    bool IsSameResource(const Ref<::Agent>& currentObject) const;
    static void SetCreateType(const Ref<::Agent>& currentObject, BrObjType& eType, MonsterBossType& eMonsterBossType);
    // For an actor that goes back to its pool: nothing that it has shown is left for its next life.
    void Renew();
    // The fixed part; rising texts go on.
    void Show();
    void Hide();
    void SetPosition(float hudOffy);
    Ref<engine::SceneObject> GetUIHUDPropObject(UIHUDFloatType textType) const;

    // A float or a 32-bit integer is shown rounded, anything else as its text. Heals wait for their turn.
    void AddFloatText(UIHUDFloatType textType, const engine::Value& numobj, const engine::Value& strobj,
                      const engine::Value& teamExpObj = {});
    void NextHUDFloat();

    // All that follow are handed to the fixed part, which says what they do.
    void SetUIHudFixShowType(MonsterInfo::EMonsterHpType hpType);
    void SetNameShowType(MonsterInfo::EMonsterNameShowType showType);
    void InitShow();
    void SetHpActive(bool active);
    void SetHp(float hp);
    void SetPlayerHp(float hp);
    void SetNotHitNum(float hitNum);
    void SetFightState(bool active);
    void SetName(const std::string& hudName);
    void SetTittle(const std::string& hudName);
    void SetTittle(int textId);
    void SetRandomAttr(const std::shared_ptr<std::vector<int>>& attrTextIds);
    void SetLiaoTianPromptState(bool state);
    void SetLiaoTianPromptContent(const std::string& content);
    void InitPetCaptureHud(int monsterID);
    void SetMainPlayerHpSprite(MonsterBossType monsterType);
    void SetHpSprite(CampRelationType type, MonsterBossType monsterType);
    void SetNameColor(CampRelationType type, int sceneId);
    void SetNameColorByKillValue(int killValue, int pkRiskState, int sceneId);
    void SetPKInfo(uint16_t mType);
    void SetVipLv(uint8_t lv);
    void SetGuildName(const std::string& guildName, const std::string& guildJobName, const std::string& guildFlagName,
                      int guildLevel);
    void SetGuildWarTeamID(uint8_t ID);
    void SetGuildWarWeaponSp(int ID);
    void SetBorderWarLetterSp(int taskID);
    // -1 leaves the picture.
    void SetBattleMode(int picId);
    void SetBattleModeState(bool state);
    void SetTitleIcon(int pictureId);

 private:
    struct UIHUDFloatInfo {
        UIHUDFloatType Type;
        engine::Value NumObj, StrObj, TeamExpObj;
    };
    void ShowFloatText(const UIHUDFloatInfo& text);

    BrObjType m_EType = BrObjType::CtOtherM;
    MonsterBossType m_EMonsterBossType = MonsterBossType::MonsterNormal;
    std::deque<UIHUDFloatInfo> m_UIHUDFloatInfos;
};
