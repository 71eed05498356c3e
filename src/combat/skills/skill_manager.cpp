#include "combat/skills/skill_manager.h"

#include <algorithm>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/target_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_manager_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "tables/find.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// The id of a companion is that of its skill plus this.
constexpr int CompanionOffset = 10000;

std::shared_ptr<Skill> LearnedSkill(int skillId) {
    auto* skill = Ioo::User()->CacheSkilllvData->TryGet(skillId);
    return skill ? *skill : nullptr;
}

// Offers the skill that the server has chosen, or the one that is asked for as soon as it is ready.
class SkillManagerMonster final : public SkillManager {
 public:
    using SkillManager::SkillManager;

    void SetUsableSkillList(Skills& skillList) override {
        skillList.clear();
        if (IsMonsterUseSkill() && SkillCurrentAttack) return skillList.push_back(SkillCurrentAttack);
        if (auto skill = PendingSkill(); skill && !skill->IsCooldown()) skillList.push_back(skill);
    }
};

}  // namespace

std::shared_ptr<SkillManager> SkillManagerFactory::Create(Agent& agent) {
    if (dynamic_cast<AgentPlayer*>(&agent)) return std::make_shared<SkillManagerPlayer>(agent);
    if (dynamic_cast<AgentMonster*>(&agent)) return std::make_shared<SkillManagerMonster>(agent);
    Logger::LogError(engine::Format("[SkillManager] invalid agent type, {0}", &agent));
    return nullptr;
}

SkillManager::SkillManager(Agent& agent)
    : m_Agent(&agent),
      m_AgentPlayer(dynamic_cast<AgentPlayer*>(&agent)),
      m_BuffMng(agent.AttributeEffect->BuffManager),
      m_AttackMng(agent.AttackManager) {}

void SkillManager::SetCurrentClickSkill(int /*skillId*/, Ref<Agent>& target, std::shared_ptr<Skill>& currentSkill) {
    target = nullptr;
    currentSkill = nullptr;
}

void SkillManager::CreateSkillList(const SkillList& skills) {
    auto list = std::make_shared<Skills>();
    ReticentSkills.clear();
    if (skills) {
        for (const auto& info : *skills) {
            int id = info->m_ID;
            SetSkill(*list, int(list->size()), id, GetSkillLv(id), GetSkillRuneIndex(id), info->ESkillIndexPlayer);
        }
    }
    for (const auto& skill : Skills(*list)) {
        int id = engine::WrappingAdd(skill->SkillId, CompanionOffset);
        if (!RowIfAny<SSkillMain>(id)) continue;
        SetSkill(*list, int(list->size()), id, 1, 0, skill->ESkillIndexPlayer);
        list->back()->IsRealSkill = false;
    }
    // The cooldowns of the main player's last list go on, as the buttons show them.
    auto user = Ioo::User();
    auto role = m_AgentPlayer ? m_AgentPlayer->RoleAttribute : nullptr;
    if (role && user->IsCurPlayer(role->GlobalDBID)) {
        for (const auto& skill : *list) skill->SetCooldownEndTime(user->GetSkillCoolDownOverTime(skill->SkillId));
    }
    ActivatedSkillList = list;
    OnClearSkillData();
}

bool SkillManager::SetSkill(Skills& skillList, int index, int skillId, int skillLv, int skillRuneIndex,
                            SkillIndexPlayer eIndex) {
    auto skill = std::make_shared<Skill>(skillId, skillLv, skillRuneIndex, index, eIndex);
    if (skill->SkillDate && skill->SkillDate->IsReleaseSkill() && !CanBeForbidden(skillId))
        ReticentSkills.push_back(skill);
    skillList.push_back(skill);
    return true;
}

int SkillManager::GetSkillLv(int skillID) const {
    auto learned = LearnedSkill(skillID);
    return learned ? learned->SkillLv : 1;
}

int SkillManager::GetSkillRuneIndex(int skillID) const {
    auto learned = LearnedSkill(skillID);
    return learned ? learned->SkillRuneIndex : 0;
}

std::shared_ptr<Skill> SkillManager::GetSkill(int index) const {
    if (!ActivatedSkillList) return nullptr;
    if (index >= 0 && index < std::ssize(*ActivatedSkillList)) return (*ActivatedSkillList)[index];
    Logger::LogStep("GetSkill::NoAativate skill list:::" + std::to_string(index), engine::LogKind::Warning);
    return nullptr;
}

std::shared_ptr<Skill> SkillManager::GetSkill(SkillIndexPlayer type) const {
    int index = IndexOfSlot(type);
    if (ActivatedSkillList && index >= 0 && index < std::ssize(*ActivatedSkillList)) return GetSkill(index);
    Logger::LogError("GetSkill:::::fail:::SkillIndexPlayer:::" + engine::EnumName(type));
    return nullptr;
}

std::shared_ptr<Skill> SkillManager::GetActivatedSkill(int skillId) const {
    if (IsMonsterUseSkill()) return SkillCurrentAttack;
    if (!ActivatedSkillList) return nullptr;
    for (const auto& skill : *ActivatedSkillList) {
        if (skill && skill->SkillId == skillId) return skill;
    }
    if (skillId != -1) Logger::LogError("GetActivatedSkill failed   skill Id is " + std::to_string(skillId));
    return nullptr;
}

int SkillManager::MainSkillID() {
    if (m_MainSkillID == -1) m_MainSkillID = IndexOfSlot(SkillIndexPlayer::SkillSerial1);
    return m_MainSkillID;
}

std::shared_ptr<Skill> SkillManager::PendingSkill() const {
    auto skill = DesiredSkillIndex == -1 ? nullptr : DesiredSkill();
    return skill && IsMainPlayer() && skill->IsCommonAttack() ? nullptr : skill;
}

void SkillManager::ForgetPendingSkill() {
    if (auto skill = PendingSkill()) skill->ForgetAim();
    DesiredSkillIndex = -1;
}

void SkillManager::AskAgain() {
    if (auto skill = PendingSkill()) RefreshFightState(skill);
}

int SkillManager::SetDesiredSkillIndex(int skillId) {
    if (!ActivatedSkillList) return DesiredSkillIndex;
    bool isKnown = false;
    for (int index = 0; const auto& skill : *ActivatedSkillList) {
        if (skill && skill->SkillId == skillId) {
            isKnown = true;
            DesiredSkillIndex = index;
            RefreshFightState(skill);
        }
        ++index;
    }
    // A monster without its skill stands idle, and only this message tells why.
    if (!isKnown && (DesiredSkillIndex == -1 || IsMonsterUseSkill())) {
        std::string ids;
        for (const auto& skill : *ActivatedSkillList) ids += (skill ? std::to_string(skill->SkillId) : "") + "|";
        Logger::LogError(
            engine::Format("{0}:::SetDesiredSkillIndex::Fail:::{1}:::ActivatedSkillList:::{2}", m_Agent, skillId, ids));
    }
    return DesiredSkillIndex;
}

bool SkillManager::GetReticentSkill(int id) const {
    return m_BuffMng->IsUseSkill() || !CanBeForbidden(id);
}

bool SkillManager::CanBeForbidden(int skillId) const {
    return std::ranges::any_of(ReticentSkills, [skillId](const auto& skill) { return skill->SkillId == skillId; });
}

bool SkillManager::IsMonsterUseSkill() const {
    return m_Agent->IsMonster() || m_Agent->IsNumen() || m_Agent->IsCt_CAMION();
}

void SkillManager::SetMatchConditionSkill(int mainSkillID, int subSkillID) {
    if (!IsMonsterUseSkill()) return;
    SkillCurrentAttack = std::make_shared<Skill>(mainSkillID, 1, 1, 1, SkillIndexPlayer::SkillCommon);
    SkillCurrentAttack->SetSubSkill(subSkillID);
}

void SkillManager::SkillReset() {
    if (IsMainPlayer()) IsClickAttack = false;
    SkillCurrentAttack = nullptr;
    DesiredSkillIndex = LastSkillIndex = -1;
}

void SkillManager::InerruptSkill() {
    SetFact(PropKey::AttackTarget, false);
    m_AttackMng->SetReachTargetState(false);
    SkillReset();
    IsHitBreak = true;
}

void SkillManager::ClearData(bool all) {
    SkillReset();
    OnClearSkillData();
    RemoveZones();
    if (all) m_Agent->DelAllBuffEffect();
}

bool SkillManager::IsMainPlayer() const {
    return m_Agent->SelfMainPlayer;
}

std::shared_ptr<Skill> SkillManager::CurrentSkill() const {
    return m_AttackMng->Skill;
}

int SkillManager::IndexOfSlot(SkillIndexPlayer slot) const {
    return m_AgentPlayer && m_AgentPlayer->RoleAttribute ? m_AgentPlayer->RoleAttribute->GetSpecialSkillIndex(slot)
                                                         : -1;
}

void SkillManager::SetFact(PropKey key, bool value) {
    m_Agent->WorldState->SetWsProperty(key, value);
}

void SkillManager::RefreshFightState(const std::shared_ptr<Skill>& skill) {
    m_Agent->TargetMng->SetFightState(skill);
}
