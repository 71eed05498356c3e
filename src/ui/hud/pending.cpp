#include "ui/hud/fight_value_show.h"
#include "ui/hud/ui_air_bladder_say.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/hud/ui_follow_target.h"
#include "ui/hud/ui_hud.h"
#include "ui/hud/ui_hud_float.h"
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
using engine::Ref;
UIHUDManager::UIHUDManager() {}
auto CFightValueShow::Start() -> void {}
auto CFightValueShow::OnEnable() -> void {}
auto CFightValueShow::Update() -> void {}
auto CFightValueShow::InitData(const engine::Value& obj) -> bool {
    return {};
}
auto UIAirBladderSay::ShowAirBladder(const std::string& airBladderContent, float time) -> void {}
auto UIAirBladderSay::SetPPOffy(float ppOffy) -> void {}
auto UIBuffManager::UpdataBuff(const std::shared_ptr<ByteBuffer>& buffer) -> void {}
auto UIBuffManager::UpdataBuff(const std::shared_ptr<UIBuffInfo>& buffInfo) -> void {}
auto UIBuffManager::AddBuffInfo(int CRID, const std::shared_ptr<UIBuffInfo>& buffInfo) -> void {}
auto UIBuffManager::RemoveBuffInfo(int CRID, int buffId) -> void {}
auto UIBuffManager::UpdateBuffInfos(int CRID) -> void {}
auto UIBuffManager::GetBuffInfo(int buffId) const -> std::shared_ptr<CBuffInfo> {
    return {};
}
auto UIFollowTarget::Start() -> void {}
auto UIFollowTarget::LateUpdate() -> void {}
auto UIFollowTarget::SetVisible(bool val) -> void {}
auto UIHUD::Start() -> void {}
auto UIHUD::CreateUIObject(BrObjType eType, MonsterBossType eMonsterBossType) -> void {}
auto UIHUD::DestroyUIObject() -> void {}
auto UIHUD::IsSameResource(const Ref<::Agent>& currentObject) const -> bool {
    return {};
}
auto UIHUD::SetCreateType(const Ref<::Agent>& currentObject, BrObjType& eType, MonsterBossType& eMonsterBossType)
    -> void {}
auto UIHUD::Renew() -> void {}
auto UIHUD::Show() -> void {}
auto UIHUD::Hide() -> void {}
auto UIHUD::SetPosition(float hudOffy) -> void {}
auto UIHUD::GetUIHUDPropObject(UIHUDFloatType textType) const -> Ref<engine::SceneObject> {
    return {};
}
auto UIHUD::AddFloatText(UIHUDFloatType textType, const engine::Value& numobj, const engine::Value& strobj,
                         const engine::Value& teamExpObj) -> void {}
auto UIHUD::NextHUDFloat() -> void {}
auto UIHUD::SetUIHudFixShowType(MonsterInfo::EMonsterHpType hpType) -> void {}
auto UIHUD::SetNameShowType(MonsterInfo::EMonsterNameShowType showType) -> void {}
auto UIHUD::InitShow() -> void {}
auto UIHUD::SetHpActive(bool active) -> void {}
auto UIHUD::SetHp(float hp) -> void {}
auto UIHUD::SetPlayerHp(float hp) -> void {}
auto UIHUD::SetNotHitNum(float hitNum) -> void {}
auto UIHUD::SetFightState(bool active) -> void {}
auto UIHUD::SetName(const std::string& hudName) -> void {}
auto UIHUD::SetTittle(const std::string& hudName) -> void {}
auto UIHUD::SetTittle(int textId) -> void {}
auto UIHUD::SetRandomAttr(const std::shared_ptr<std::vector<int>>& attrTextIds) -> void {}
auto UIHUD::SetLiaoTianPromptState(bool state) -> void {}
auto UIHUD::SetLiaoTianPromptContent(const std::string& content) -> void {}
auto UIHUD::InitPetCaptureHud(int monsterID) -> void {}
auto UIHUD::SetMainPlayerHpSprite(MonsterBossType monsterType) -> void {}
auto UIHUD::SetHpSprite(CampRelationType type, MonsterBossType monsterType) -> void {}
auto UIHUD::SetNameColor(CampRelationType type, int sceneId) -> void {}
auto UIHUD::SetNameColorByKillValue(int killValue, int pkRiskState, int sceneId) -> void {}
auto UIHUD::SetPKInfo(uint16_t mType) -> void {}
auto UIHUD::SetVipLv(uint8_t lv) -> void {}
auto UIHUD::SetGuildName(const std::string& guildName, const std::string& guildJobName,
                         const std::string& guildFlagName, int guildLevel) -> void {}
auto UIHUD::SetGuildWarTeamID(uint8_t ID) -> void {}
auto UIHUD::SetGuildWarWeaponSp(int ID) -> void {}
auto UIHUD::SetBorderWarLetterSp(int taskID) -> void {}
auto UIHUD::SetBattleMode(int picId) -> void {}
auto UIHUD::SetBattleModeState(bool state) -> void {}
auto UIHUD::SetTitleIcon(int pictureId) -> void {}
auto UIHUDFloat::OnEnable() -> void {}
auto UIHUDFloat::OnDisable() -> void {}
auto UIHUDFloat::Update() -> void {}
auto UIHUDFloat::Add(const engine::Value& numobj, const engine::Value& strobj, const engine::Value& teamExpObj)
    -> void {}
auto UIHUDFloat::Create() -> EntryPointer {
    return {};
}
auto UIHUDFloat::Delete(EntryPointer ent) -> void {}
auto UIHUDFloat::Comparison(const EntryPointer& a, const EntryPointer& b) -> int {
    return {};
}
auto UIHUDFloat::ambigiousFont() const -> Ref<engine::Object> {
    return {};
}
auto UIHUDFloat::SetAmbigiousFont(const Ref<engine::Object>& value) -> void {}
auto UIHUDFloat::OnLoadFont(const Ref<engine::Object>& atlas, const engine::Value& obj) -> void {}
auto UIHUDManager::Instance() -> Ref<UIHUDManager> {
    return {};
}
auto UIHUDManager::Startup() -> void {}
auto UIHUDManager::Shutdown() -> void {}
auto UIHUDManager::SetHUDPrefabName(int characterType, int bossType, const std::string& prefabName) -> void {}
auto UIHUDManager::LoadHUD() -> void {}
auto UIHUDManager::LoadHUDComplete(const Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param)
    -> void {}
auto UIHUDManager::LoadAirBladderSayCompelete(const Ref<engine::Object>& loadedObject,
                                              const std::shared_ptr<CHandleParam>& param) -> void {}
auto UIHUDManager::GetLoadProgress() const -> float {
    return {};
}
auto UIHUDManager::IsLoadComplete() const -> bool {
    return {};
}
auto UIHUDManager::GetHUDPrefab(int objectType, int bossType) const -> Object {
    return {};
}
auto UIHUDManager::GetHUDPrefabKey(int objectType, int bossType) -> int {
    return {};
}
auto UIHUDManager::CreateHUD(const Ref<Agent>& agent) -> Ref<UIHUD> {
    return {};
}
auto UIHUDManager::CreateHUD(const Ref<CFallItem>& item) -> Ref<UIHUD> {
    return {};
}
auto UIHUDManager::GetLocator(const Ref<CDynamicObject>& owner, const std::string& locator) const -> Object {
    return {};
}
auto UIHUDManager::CreateHUDFloat(const Ref<UIHUD>& hud, const Object& prefab, const engine::Vector3& position)
    -> Ref<UIHUDFloat> {
    return {};
}
auto UIHUDManager::CreateHUDFix(const Ref<UIHUD>& hud, const Object& prefab, const engine::Vector3& position)
    -> Ref<UIHUDFix> {
    return {};
}
auto UIHUDManager::AddUIHUDSorting(const Ref<UIHUDSorting>& target) -> void {}
auto UIHUDManager::RemoveUIHUDSorting(const Ref<UIHUDSorting>& target) -> void {}
auto UIHUDManager::UpdateUIHUDSortings() -> void {}
auto UIHUDManager::SortHUD(const Ref<UIHUDSorting>& s1, const Ref<UIHUDSorting>& s2) const -> int {
    return {};
}
#pragma GCC diagnostic pop
