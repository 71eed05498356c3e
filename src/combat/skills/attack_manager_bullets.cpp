// The bullets that an actor fires.
#include "actors/agent.h"
#include "combat/bullets/air_bullet_pool.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "engine/maths/interpolation.h"
#include "tables/find.h"
#include "tables/records/skill_bullet_info.h"
#include "tables/records/skill_date.h"
#include "world/agent_manager.h"
#include "world/scene_manager.h"

namespace {

std::shared_ptr<SSkillBulletInfo> BulletRow(int id) {
    return Row<SSkillBulletInfo>(id);
}

}  // namespace

void AttackManager::FillBullet() {
    ClearBullet();
    if (!Skill || !Skill->SkillDate) return;
    const SSkillDate& row = *Skill->SkillDate;
    const struct {
        int Cartridge, DamageId;
        float BornDelay;
    } columns[MaxBullet] = {{row.Cartridge1, row.DamageId1, row.BornDelay1},
                            {row.Cartridge2, row.DamageId2, row.BornDelay2},
                            {row.Cartridge3, row.DamageId3, row.BornDelay3},
                            {row.Cartridge4, row.DamageId4, row.BornDelay4},
                            {row.Cartridge5, row.DamageId5, row.BornDelay5}};
    for (int slot = 0; slot < MaxBullet; ++slot) {
        auto [cartridge, damageId, bornDelay] = columns[slot];
        if (auto bullet = cartridge > 0 ? BulletRow(cartridge) : nullptr)
            m_bulletList[slot] = {bullet->BulletName, damageId, bornDelay, false, Skill->SkillMain, Skill->SkillDate};
    }
}

bool AttackBullet::NeedTarget() const {
    return SkillDate && SkillDate->NeedTarget != NeedTargetType::NTT_One;
}

void AttackManager::ClearBullet() {
    m_bulletList = {};
}

void AttackManager::FireBullet(float fireTime, const std::string& /*strName*/) {
    FillBullet();
    for (AttackBullet& slot : m_bulletList) {
        if (!slot.IsValid() || slot.HaveFire || !engine::NearlyEqual(slot.FireTime, fireTime)) continue;
        slot.HaveFire = true;
        AirBulletPool::CreateBullet(m_AgentPlayer, TargetOfBullets(), slot.BulletName, slot.DamageId,
                                    slot.SkillDate->Id);
    }
}

engine::Ref<Agent> AttackManager::TargetOfBullets() const {
    bool isAimed = IsMainPlayer() && Book().IsManualSelectCirleSkill(Skill);
    if (!isAimed || !CurrentTarget) return CurrentTarget;
    return Skill->IsAimedAt(CurrentTarget->Position(), m_AgentPlayer->Position()) ? CurrentTarget : nullptr;
}

void AttackManager::JewelFireBullet(uint32_t roleId, int skillId, int bulletId, float fx, float fz) {
    if (!std::isfinite(fx) || !std::isfinite(fz)) return;
    auto bullet = BulletRow(bulletId);
    auto row = bullet ? ::Skill(skillId, 1, 0, 0, SkillIndexPlayer::Invalid).SkillDate : nullptr;
    if (!row) return;
    Ref<Agent> firer = m_SceneMng->AgentManager->GetAgentPlayerByCrid(int(roleId));
    if (!firer) {
        Logger::Log("[宝珠]未找到释放子弹的角色::" + std::to_string(roleId));
        firer = m_AgentPlayer;
    }
    Vector3 point(fx, firer->Position().y, fz);
    AirBulletPool::CreateBullet(firer, CurrentTarget, bullet->BulletName, row->DamageId1, row->Id, point, point);
}
