// The main player's skills and cooldowns, and what the main screen shows of the player.
#include "actors/agent_player.h"
#include "actors/effect_requests.h"
#include "assets/resource_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "effects/play_effect_type.h"
#include "engine/base/ref.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/picture.h"
#include "models/look/player_change_equip.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/equip_info.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

// Cooldown times are stored as readings of this clock, so they may be compared only with it.
float Now() {
    return engine::App::Get().Clock.Now();
}

// The slots that the skill book gives by place; all others are common skills.
SkillIndexPlayer SlotAt(int index) {
    // The index is a zero-based place in the received skill list, so the order of that list
    // decides which slot a skill gets.
    bool ownSlot = (index >= SkillIndexPlayer::SkillSerial1 && index <= SkillIndexPlayer::SkillSerial4) ||
                   index == SkillIndexPlayer::SkillRoll;
    return ownSlot ? SkillIndexPlayer(index) : SkillIndexPlayer::SkillCommon;
}

// Turns only about the vertical axis.
void LookLevelAt(engine::Transform& transform, const Vector3& point) {
    // Giving the target the transform's own height keeps the line of sight level, so the object
    // never tilts up or down.
    transform.LookAt(Vector3(point.x, transform.Position().y, point.z));
}

}  // namespace

// Replaces the whole table: a skill that the message leaves out is gone afterwards. The table is
// stored even without an agent, so levels can be looked up before the player's body exists.
void CMainPlayerInfo::UpdateSkillList(const std::shared_ptr<ByteBuffer>& buffer) {
    engine::Need(buffer);
    auto skills = std::make_shared<decltype(CacheSkilllvData)::element_type>();
    // A message with nothing left to read counts as zero skills and empties the table.
    int count = buffer->Postion < buffer->Length() ? buffer->ReadByte() : 0;
    for (int i = 0; i < count; ++i) {
        int id = buffer->ReadInt();
        int level = buffer->ReadInt();
        int rune = buffer->ReadInt();
        // An entry with id 0 is dropped but still uses up its place: with ids 7, 0, 9 the last one
        // gets SlotAt(2). All three numbers are read before this test, so a dropped entry does not
        // shift the reads that follow.
        if (id != 0 && !skills->Add(id, std::make_shared<Skill>(id, level, rune, 0, SlotAt(i))))
            Logger::LogError("ReadAllSkill:::repeat skill ID:::" + std::to_string(id));
    }
    CacheSkilllvData = skills;
    if (!m_AgentMainPlayer) return;
    // Must follow the assignment above, so that whatever the agent looks up here comes from the
    // new table.
    m_AgentMainPlayer->UpdateSkillLv();
    // In a changed shape the player gets that shape's skills in place of his own.
    m_AgentMainPlayer->SkillMng->CreateSkillList(RoleAttribute->IsChangeModelState() ? RoleAttribute->ChangeSkills()
                                                                                     : RoleAttribute->Skills());
}

// Overwrites the shortcut list in place, so holders of the same pointer see the new ids.
void CMainPlayerInfo::UpdateSkillShortcutList(const std::shared_ptr<ByteBuffer>& buffer) {
    engine::Need(buffer);
    std::vector<int> skills;
    // A count of zero or less reads no ids and leaves the shortcuts empty.
    for (int left = buffer->ReadInt(); left > 0; --left) skills.push_back(buffer->ReadInt());
    *ShortcutSkills = skills;
    AutoAttackManager->SetActivateSkill(*ShortcutSkills);
    // Called last, so the listener finds the new shortcuts stored and already passed to the auto
    // attack.
    if (InitMainPanelShow) InitMainPanelShow();
}

// Hands out the table's own entry, not a copy, so changes made through it stay in the table. Null
// means the player has no such skill.
std::shared_ptr<Skill> CMainPlayerInfo::GetSkillLevelData(int skillId) const {
    const auto* skill = CacheSkilllvData->TryGet(skillId);
    return skill ? *skill : nullptr;
}

// Relies on GetSkillLevelData sharing its entry. The value lasts until the next UpdateSkillList,
// which takes the rune from the message.
void CMainPlayerInfo::UpdateSkillRuneIndex(int skillId, uint8_t skillRuneIndex) {
    if (auto skill = GetSkillLevelData(skillId)) skill->SkillRuneIndex = skillRuneIndex;
}

int CMainPlayerInfo::GetSkillLevel(int skillId) const {
    auto skill = GetSkillLevelData(skillId);
    return skill ? skill->SkillLv : 0;
}

// 0 is returned for an unknown skill as well as for rune index 0; GetSkillLevelData tells them
// apart.
int CMainPlayerInfo::GetSubSkillIndex(int skillId) const {
    auto skill = GetSkillLevelData(skillId);
    return skill ? skill->SkillRuneIndex : 0;
}

// Stores points in time, so nothing has to count down: a cooldown of 8 seconds begun at 100 is
// kept as end 108 and start 100, and is over once the clock reaches 108.
void CMainPlayerInfo::OnSkillCoolDown(int skillID, float time) {
    m_SkillCdEndTimeDict.Set(skillID, Now() + time);
    m_SkillCdStartTimeDict.Set(skillID, Now());
    // The listener receives the duration, not the end time; both times are already stored when it
    // runs.
    if (SkillCoolDown) SkillCoolDown(skillID, time);
}

bool CMainPlayerInfo::IsCoolingDownSkill(int skillId) const {
    return GetSkillCoolDownOverTime(skillId) > Now();
}

float CMainPlayerInfo::GetSkillCoolDownOverTime(int skillId) const {
    const float* time = m_SkillCdEndTimeDict.TryGet(skillId);
    return time ? *time : 0;
}

// With the end time this gives the progress: start 100, end 108 and clock 102 make a quarter.
// Without a recorded cooldown both are 0, so check before dividing by their difference.
float CMainPlayerInfo::GetSkillCoolDownStartTime(int skillId) const {
    const float* time = m_SkillCdStartTimeDict.TryGet(skillId);
    return time ? *time : 0;
}

// Compares each end time, because finished cooldowns stay in the dictionary and its size says
// nothing.
bool CMainPlayerInfo::HasCoolingDownSkill() const {
    for (const auto& [skill, end] : m_SkillCdEndTimeDict) {
        if (end > Now()) return true;
    }
    return false;
}

// The latest call wins, even if it ends sooner: 2 seconds set at 100 end at 102, but half a second
// set at 101 moves the end to 101.5.
void CMainPlayerInfo::SetSkillPublicCdTime(float duration) {
    m_CommonCdEndTime = Now() + duration;
}

bool CMainPlayerInfo::IsInSkillPublicCdTime() const {
    // Two sources can block: the timer set by SetSkillPublicCdTime, and the state of the skill
    // used last. The timer needs no agent, so it is asked first.
    if (m_CommonCdEndTime > Now()) return true;
    if (!m_AgentMainPlayer) return false;
    const auto& skills = m_AgentMainPlayer->SkillMng;
    auto last = skills->GetSkill(skills->LastSkillIndex);
    return last && last->IsPublicdown();
}

// If an arrow is already shown, DelLeaderEffect lowers the flag again, and OnCreateLeaderEffect
// raises it when the new arrow is made.
void CMainPlayerInfo::CreateLeaderEffect() {
    IsShowLeaderIcon = true;
    DelLeaderEffect();
    CreateLeaderInfoEffect();
}

void CMainPlayerInfo::CloseLeaderEffect() {
    IsShowLeaderIcon = false;
    DelLeaderEffect();
}

void CMainPlayerInfo::DelLeaderEffect() {
    // Key 0 means that no arrow is held. The flag is then left alone, so the true set by
    // CreateLeaderEffect survives.
    if (m_LeaderArrow.Key != 0) IsShowLeaderIcon = false;
    m_LeaderArrow.End();
}

void CMainPlayerInfo::CreateLeaderInfoEffect() {
    if (!m_AgentMainPlayer) return Logger::Log("主角不存在 不创建 箭头特效");
    auto effect = EffectOnActor(*m_AgentMainPlayer, Constant<int>(CTableDefine::TypePlayerLeaderModelID),
                                ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER, ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NO_ALLWAY);
    if (!effect) return;
    // Attached before the effect is shown, so that the callback is in place whenever creation
    // completes.
    effect->HCreateAfterFun = {this, &CMainPlayerInfo::OnCreateLeaderEffect};
    m_LeaderArrow.Show(effect);
}

bool CMainPlayerInfo::OnCreateLeaderEffect(const engine::Value& /*param*/, uint32_t /*key*/,
                                           const Ref<SceneObject>& effect) {
    // Aims the new arrow at once instead of leaving it in its first direction until
    // OnUpdateRotation runs.
    if (effect) LookLevelAt(effect->Placement(), LeaderEndPos);
    return IsShowLeaderIcon = true;
}

void CMainPlayerInfo::OnUpdateRotation() {
    if (!IsShowLeaderIcon) return;
    // Looked up by key each time, since the effect may not exist yet or may have ended; then
    // nothing is turned.
    if (auto effect = m_SceneManager.ParticleMng->GetCurrentEffect(m_LeaderArrow.Key))
        LookLevelAt(*effect, LeaderEndPos);
}

void CMainPlayerInfo::InitScreenHpEff() {
    auto panels = Ioo::PanelManager();
    // The overlay is searched for only until it is found. If the panels, the camera or the node
    // are missing, a later call tries again.
    auto screen = panels && !m_screenHpEff ? panels->GuiCamera() : nullptr;
    if (auto overlay = screen ? screen->Find("Camera/LowHpEffect") : nullptr) m_screenHpEff = &overlay->Host();
    IsCreateScreenHpEffect();
}

void CMainPlayerInfo::IsCreateScreenHpEffect() {
    if (!m_screenHpEff) return;
    float share = RoleAttribute->GetHPRatio();
    // The table holds a percentage: 25 becomes 0.25, so a health share of 0.25 still shows the
    // overlay and 0.26 hides it. A share of 0 hides it too.
    float threshold = Constant<float>(CTableDefine::TypeScreenHpPercent) / 100;
    m_screenHpEff->SetActive(share > 0 && share <= threshold);
}

void CMainPlayerInfo::PlayTransferEffect() {
    if (IsTransmitEffect || !m_AgentMainPlayer) return;
    // Set before the effect is requested, so further calls do nothing until StopTransferEffect
    // clears it.
    IsTransmitEffect = true;
    auto effect = EffectOnActor(*m_AgentMainPlayer, Constant<int>(CTableDefine::TypeRransmitEffext),
                                ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER);
    if (!effect) return;
    // Captures nothing, so it does not depend on this object when the effect is created later.
    effect->HCreateAfterFun = [](const engine::Value&, uint32_t, const Ref<SceneObject>& created) {
        if (!created) Logger::LogError("OnAddFastFootLEffect  fail");
        return bool(created);
    };
    m_TransferEffect.Show(effect);
}

void CMainPlayerInfo::StopTransferEffect() {
    m_TransferEffect.End();
    IsTransmitEffect = false;
}

void CMainPlayerInfo::SetNewSystemIcon(const std::string& strSystemResourePath,
                                       const Ref<SceneObject>& objectSystemIcon) {
    // A null object and an object without a picture both end in the error below.
    auto icon = objectSystemIcon ? objectSystemIcon->Get<engine::Picture>() : nullptr;
    if (!icon)
        return Logger::LogError("objectMapIcon have not compont UITexture which name is " +
                                (objectSystemIcon ? objectSystemIcon->Name : ""));
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = "Main";
    // The load callback is not bound to this object, so the picture to fill travels with the
    // request.
    param->EngineObject = icon;
    if (auto resources = Ioo::ResourceManager())
        resources->LoadResource(strSystemResourePath + ".png", &CMainPlayerInfo::SetIconInfo, param);
}

void CMainPlayerInfo::SetIconInfo(const Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param) {
    // A failed load or an object of another type gives null here, and the icon keeps its present
    // texture.
    auto icon = param ? engine::As<engine::Picture>(param->EngineObject) : nullptr;
    auto texture = engine::As<engine::Texture>(loadedObject);
    if (icon && texture) icon->SetTexture(texture);
}

bool CMainPlayerInfo::CanAutoFight() const {
    // A limit that the scripts have not set counts as 0.
    auto global = [](const char* name) {
        // Read anew on each call, so a limit that the scripts change takes effect at once.
        auto value = LuaScriptMgr::Instance().Read(name);
        return value.IsNumber() ? value.ToInt() : 0;
    };
    // Either condition is enough: with a level limit of 20, a player of level 19 may still auto
    // fight if the mission is complete.
    if (MissionManager->IsMissioncomplete(global("G_OpenAutoFightTaskID"))) return true;
    return RoleAttribute->Level >= global("G_OpenAutoFightLevel");
}

void CMainPlayerInfo::AutoFightOn() {
    if (CanAutoFight()) AutoAttackManager->AutoFightOK();
}

// Switching off asks the same question as switching on, so neither call reaches the manager before
// auto fight is open to the player.
void CMainPlayerInfo::AutoFightOff() {
    if (CanAutoFight()) AutoAttackManager->AutoFightNO();
}

void CMainPlayerInfo::UpdatePlayerModel(int excelID) {
    // Each lookup yields null if the one before it failed, so a missing agent, clothes component
    // or table row leaves the look unchanged.
    auto clothes = m_AgentMainPlayer ? m_AgentMainPlayer->PlayerChangerEquip : nullptr;
    auto row = clothes ? Row<EquipInfo>(excelID) : nullptr;
    if (row) clothes->SetChangeEquip(row->ModelResourceID);
}

void CMainPlayerInfo::CallPlaySystemOpenUIEffect(int systemId) {
    if (PlaySystemOpenUIEffect) PlaySystemOpenUIEffect(systemId);
}

void CMainPlayerInfo::CallPlayAchieveFinishEffect(int achieveID) {
    if (PlayAchieveFinishEffect) PlayAchieveFinishEffect(achieveID);
}

// Unlike the overload with an id, this one goes through the general PlayEffectFinish hook and
// passes only the kind of effect.
void CMainPlayerInfo::CallPlayAchieveFinishEffect() {
    if (PlayEffectFinish) PlayEffectFinish(PLAYEFFECTTYPE::ACHIEVEFINISH);
}

void CMainPlayerInfo::CallPlayGetNewEquipEffect(const std::shared_ptr<EquipInfo>& equipInfo) {
    if (PlayGetNewEquipEffect) PlayGetNewEquipEffect(equipInfo);
}
