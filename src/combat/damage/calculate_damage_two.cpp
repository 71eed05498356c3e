#include "combat/damage/calculate_damage_two.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "combat/damage/damage_data_info.h"
#include "combat/damage/damage_formula.h"
#include "combat/damage/use_up_data_skill_damage.h"
#include "combat/skills/attack_manager.h"
#include "core/constants.h"
#include "core/tools/util.h"
#include "tables/find.h"
#include "tables/records/role_date_info.h"
#include "tables/records/skill_data_damage.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

CalCulateDamageTwo::CalCulateDamageTwo(const engine::Ref<AgentPlayer>& attackerPlayer,
                                       const engine::Ref<AgentMonster>& beAttackerMonster, int dwSkillDamageID,
                                       int dwSkillIndex, int skillLevel, ENUM_HIT_EFFECT attackHitEffect)
    : m_AttackerPlayer(attackerPlayer),
      m_BeAttackerMonster(beAttackerMonster),
      m_DwSkillDamageID(dwSkillDamageID),
      m_DwSkillIndex(dwSkillIndex),
      m_SkillLevel(skillLevel),
      m_AttackHitEffect(attackHitEffect) {}

bool CalCulateDamageTwo::ShowHitUnit() {
    constexpr int NoDamage = 2;
    auto row = Row<SSkillDataDamage>(m_DwSkillDamageID);
    auto attacker = m_AttackerPlayer ? m_AttackerPlayer->RoleAttribute : nullptr;
    if (!row || !attacker || !m_BeAttackerMonster || !m_BeAttackerMonster->IsAlive()) return false;
    auto monster = m_BeAttackerMonster->BaseAttribute();
    monster->Attacker = m_AttackerPlayer;
    if (row->AttributeType == NoDamage) return false;

    auto role = attacker->RoleDateInfo();
    HitInput hit{*attacker, *monster, *row, m_SkillLevel, role ? role->MinAtkrange : 1, role ? role->MaxAtkrange : 1};
    HitOutcome outcome = CalculateDamageByRole(hit, [](float min, float max) { return Util::Random(min, max); });

    bool didDamage = outcome.Damage > 0;
    if (didDamage && monster->Health - outcome.Damage <= Agent::LeastHealth) ShowKill();
    ShowOutcome(outcome);
    if (didDamage) AddDicSkillDamage(outcome);
    return didDamage;
}

// Only the selection and a treasure box react at once. The death itself is the server's to tell.
void CalCulateDamageTwo::ShowKill() {
    auto scene = m_AttackerPlayer->SceneMng;
    if (scene->CurrentSelectAgent == m_BeAttackerMonster) scene->OnSetSelectAgentTarget(nullptr, true);
    bool isBox = m_BeAttackerMonster->BaseAttribute()->SecondType == MonsterSecondType::NPC_SECOND_TYPE_TREASURE_BOX;
    if (isBox && m_BeAttackerMonster->BoxEffect.Key != 0) m_BeAttackerMonster->PlayBoxOpenEffect();
}

void CalCulateDamageTwo::ShowOutcome(const HitOutcome& outcome) {
    using enum SDamageDataInfo::BeHitState;
    auto record = std::make_shared<SDamageDataInfo>();
    record->m_nBeHitState = outcome.Damage <= 0 ? Missed : outcome.IsCritical ? Critical : Hit;
    record->m_fDamageValue = -outcome.Damage;
    record->m_eHurtType = SDamageDataInfo::ENUM_HURT_TYPE::E_HURT_TYPE_HP;
    record->m_wAttackerCRID = uint32_t(m_AttackerPlayer->BaseAttribute()->CRID);
    m_BeAttackerMonster->ShowDamage(record);
}

void CalCulateDamageTwo::AddDicSkillDamage(const HitOutcome& outcome) {
    auto& reports = Const::Instance().DicSkillDamage;
    if (!reports) reports = std::make_shared<engine::OrderedMap<int, std::shared_ptr<CCTOSUseUpDataSkillDamage>>>();
    auto& report = (*reports)[m_DwSkillDamageID];
    if (!report) {
        report = std::make_shared<CCTOSUseUpDataSkillDamage>();
        report->m_dwSkillIndex = m_DwSkillIndex;
        report->m_dwSkillDamageID = m_DwSkillDamageID;
    }
    report->Add({.CRID = m_BeAttackerMonster->BaseAttribute()->CRID,
                 .Damage = outcome.Damage,
                 .IsCritical = outcome.IsCritical,
                 .Effect = m_AttackHitEffect,
                 .DamageRoll = outcome.DamageRoll,
                 .CriticalRoll = outcome.IsCritical ? outcome.CriticalRoll : 0,
                 .Landing = m_BeAttackerMonster->SkillMng->GetMoveTargetPosition(m_AttackHitEffect)});
}
