#include "ui/hud/ui_hud.h"

#include "actors/agent_monster.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/hud/ui_hud_float.h"
#include "ui/root_ui.h"
#include "world/monster_attribute.h"

using engine::Ref;
using engine::Value;

namespace {

constexpr float SecondsBetweenHeals = 0.2f;

bool IsFloatType(UIHUDFloatType type) {
    return type >= 0 && type < UIHUDFloatType::Count;
}

template <class T>
void DestroyPart(Ref<T>& part) {
    if (part) engine::Destroy(&part->Host());
    part = nullptr;
}

}  // namespace

void UIHUD::Start() {
    CallRepeating(&UIHUD::NextHUDFloat, 0, SecondsBetweenHeals);
}

void UIHUD::CreateUIObject(BrObjType eType, MonsterBossType eMonsterBossType) {
    auto manager = UIHUDManager::Instance();
    if (!manager) return;
    for (size_t kind = 0; kind < UIHUDFloat.size(); ++kind) {
        HUDProperty part = kind < HUDFloatProp.size() ? HUDFloatProp[kind] : HUDProperty();
        if (!UIHUDFloat[kind]) UIHUDFloat[kind] = manager->CreateHUDFloat(this, part.Prefab, part.Position);
    }
    if (!UIHUDFix) UIHUDFix = manager->CreateHUDFix(this, HUDFixProp.Prefab, HUDFixProp.Position);
    m_EType = eType;
    m_EMonsterBossType = eMonsterBossType;
}

void UIHUD::DestroyUIObject() {
    for (auto& part : UIHUDFloat) DestroyPart(part);
    DestroyPart(UIHUDFix);
}

bool UIHUD::IsSameResource(const Ref<::Agent>& currentObject) const {
    BrObjType type;
    MonsterBossType bossType;
    SetCreateType(currentObject, type, bossType);
    return type == m_EType && bossType == m_EMonsterBossType;
}

void UIHUD::SetCreateType(const Ref<::Agent>& currentObject, BrObjType& eType, MonsterBossType& eMonsterBossType) {
    eType = currentObject->BrType;
    eMonsterBossType = MonsterBossType::MonsterNormal;
    auto monster = engine::As<AgentMonster>(currentObject);
    auto row = monster && monster->MonsterAttribute ? monster->MonsterAttribute->MonsterInfo() : nullptr;
    if (row && engine::IsDefinedEnum(MonsterBossType(row->MonsterType)))
        eMonsterBossType = MonsterBossType(row->MonsterType);
}

void UIHUD::Renew() {
    m_UIHUDFloatInfos.clear();
    for (const auto& part : UIHUDFloat) {
        if (part) part->Clear();
    }
    if (!UIHUDFix || !RootUIHUD::Root()) return;
    // Only the template knows how all marks, texts and colours were at first.
    Hide();
    DestroyPart(UIHUDFix);
    engine::DestroyNow(Host().Find("HUDFixPivot"));
    if (auto manager = UIHUDManager::Instance())
        UIHUDFix = manager->CreateHUDFix(this, HUDFixProp.Prefab, HUDFixProp.Position);
}

void UIHUD::Show() {
    hud::SetShown(UIHUDFix, true);
}

void UIHUD::Hide() {
    hud::SetShown(UIHUDFix, false);
}

void UIHUD::SetPosition(float hudOffy) {
    Placement().SetLocalPosition({0, hudOffy, 0});
}

Ref<engine::SceneObject> UIHUD::GetUIHUDPropObject(UIHUDFloatType textType) const {
    return IsFloatType(textType) && size_t(textType) < HUDFloatProp.size() ? HUDFloatProp[textType].Prefab : nullptr;
}

void UIHUD::AddFloatText(UIHUDFloatType textType, const Value& numobj, const Value& strobj, const Value& teamExpObj) {
    if (!IsFloatType(textType)) return;
    UIHUDFloatInfo text{textType, numobj, strobj, teamExpObj};
    if (textType == UIHUDFloatType::BeHeal)
        m_UIHUDFloatInfos.push_back(std::move(text));
    else
        ShowFloatText(text);
}

void UIHUD::NextHUDFloat() {
    if (m_UIHUDFloatInfos.empty()) return;
    UIHUDFloatInfo text = std::move(m_UIHUDFloatInfos.front());
    m_UIHUDFloatInfos.pop_front();
    ShowFloatText(text);
}

void UIHUD::ShowFloatText(const UIHUDFloatInfo& text) {
    if (auto part = UIHUDFloat[text.Type]) part->Add(text.NumObj, text.StrObj, text.TeamExpObj);
}

void UIHUD::SetUIHudFixShowType(MonsterInfo::EMonsterHpType hpType) {
    if (UIHUDFix) UIHUDFix->ShowType = hpType;
}

void UIHUD::SetNameShowType(MonsterInfo::EMonsterNameShowType showType) {
    if (UIHUDFix) UIHUDFix->NameShowType = showType;
}

void UIHUD::InitShow() {
    if (UIHUDFix) UIHUDFix->InitShow();
}

void UIHUD::SetHpActive(bool active) {
    if (UIHUDFix) UIHUDFix->SetHpShow(active);
}

void UIHUD::SetHp(float hp) {
    if (UIHUDFix) UIHUDFix->SetHp(hp);
}

void UIHUD::SetPlayerHp(float hp) {
    if (UIHUDFix) UIHUDFix->SetPlayerHp(hp);
}

void UIHUD::SetNotHitNum(float hitNum) {
    if (UIHUDFix) UIHUDFix->SetNotHitNum(hitNum);
}

void UIHUD::SetFightState(bool active) {
    if (UIHUDFix) UIHUDFix->SetFightState(active);
}

void UIHUD::SetName(const std::string& hudName) {
    if (UIHUDFix) UIHUDFix->SetName(hudName);
}

void UIHUD::SetTittle(const std::string& hudName) {
    if (UIHUDFix) UIHUDFix->SetTittle(hudName);
}

void UIHUD::SetTittle(int textId) {
    if (UIHUDFix) UIHUDFix->SetTittle(textId);
}

void UIHUD::SetRandomAttr(const std::shared_ptr<std::vector<int>>& attrTextIds) {
    if (UIHUDFix) UIHUDFix->SetRandomAttr(attrTextIds);
}

void UIHUD::SetLiaoTianPromptState(bool state) {
    if (UIHUDFix) UIHUDFix->SetLiaoTianPromptState(state);
}

void UIHUD::SetLiaoTianPromptContent(const std::string& content) {
    if (UIHUDFix) UIHUDFix->SetLiaoTianPromptContent(content);
}

void UIHUD::InitPetCaptureHud(int monsterID) {
    if (UIHUDFix) UIHUDFix->InitPetCaptureHud(monsterID);
}

void UIHUD::SetMainPlayerHpSprite(MonsterBossType monsterType) {
    if (UIHUDFix) UIHUDFix->SetMainPlayerHpSprite(monsterType);
}

void UIHUD::SetHpSprite(CampRelationType type, MonsterBossType monsterType) {
    if (UIHUDFix) UIHUDFix->SetHpSprite(type, monsterType);
}

void UIHUD::SetNameColor(CampRelationType type, int sceneId) {
    if (UIHUDFix) UIHUDFix->SetNameColor(type, sceneId);
}

void UIHUD::SetNameColorByKillValue(int killValue, int pkRiskState, int sceneId) {
    if (UIHUDFix) UIHUDFix->SetNameColorByKillValue(killValue, pkRiskState, sceneId);
}

void UIHUD::SetPKInfo(uint16_t mType) {
    if (UIHUDFix) UIHUDFix->SetPKInfo(mType);
}

void UIHUD::SetVipLv(uint8_t lv) {
    if (UIHUDFix) UIHUDFix->SetVipLv(lv);
}

void UIHUD::SetGuildName(const std::string& guildName, const std::string& guildJobName,
                         const std::string& guildFlagName, int guildLevel) {
    if (UIHUDFix) UIHUDFix->SetGuildName(guildName, guildJobName, guildFlagName, guildLevel);
}

void UIHUD::SetGuildWarTeamID(uint8_t ID) {
    if (UIHUDFix) UIHUDFix->SetGuildWarTeamID(ID);
}

void UIHUD::SetGuildWarWeaponSp(int ID) {
    if (UIHUDFix) UIHUDFix->SetGuildWarWeaponSp(ID);
}

void UIHUD::SetBorderWarLetterSp(int taskID) {
    if (UIHUDFix) UIHUDFix->SetBorderWarLetterSp(taskID);
}

void UIHUD::SetBattleMode(int picId) {
    if (UIHUDFix && picId != -1) UIHUDFix->SetBattleMode(picId);
}

void UIHUD::SetBattleModeState(bool state) {
    if (UIHUDFix) UIHUDFix->SetBattleModeState(state);
}

void UIHUD::SetTitleIcon(int pictureId) {
    if (UIHUDFix) UIHUDFix->SetTitleIcon(pictureId);
}
