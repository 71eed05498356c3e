#include "combat/bullets/bullet_move.h"

#include "actors/agent_player.h"
#include "combat/bullets/air_bullet_pool.h"
#include "combat/bullets/bullet_lib.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/log/log.h"
#include "tables/find.h"
#include "tables/records/skill_bullet_info.h"
#include "world/scene_manager.h"

void CBulletMove::Init(const engine::Ref<engine::SceneObject>& current) {
    if (auto player = Ioo::MainPlayer()) {
        VecStartPosition = player->GetAgentPos(VecStartPosition);
        VecTargetPosition = player->GetAgentPos(VecTargetPosition);
    }
    auto row = Row<SSkillBulletInfo>(BulletID);
    m_CurrentBullet->m_vecStartPos = VecStartPosition;
    m_CurrentBullet->DestroyObject = {this, &CBulletMove::SetDestroyObject};
    if (!row || !IsRenderMesh()) return;

    AirBulletPool::CreateSimulateBullet(row->BulletName, m_CurrentBullet);
    m_vecForward = (VecTargetPosition - VecStartPosition).Normalized();
    if (current) current->Name += row->BulletName;
    Logger::LogStep(engine::Format("Init:::m_vecForward:::{0}", m_vecForward));
}

bool CBulletMove::IsRenderMesh() const {
    auto lib = m_CurrentBullet->sBulletData;
    if (!lib || lib->AttackType != ENUM_BULLET_ATTACK_TYPE::BULLET_ATTACK_TYPE_DIRECTTISSIMA ||
        lib->HitType != ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_BOWED)
        return true;
    Logger::LogStep(engine::Format("Init:::m_iBulletID:::{0}::::VecCurrentEuler:::{1}", BulletID, VecCurrentEuler));
    return false;
}

void CBulletMove::SetDestroyObject() {
    using Kind = ENUM_BULLET_ATTACK_TYPE;
    constexpr float Glimpse = 0.2f;
    auto lib = m_CurrentBullet->sBulletData;
    if (!lib) return;
    bool isBrief =
        lib->AttackType == Kind::BULLET_ATTACK_TYPE_DIRECTTISSIMA || lib->AttackType == Kind::BULLET_ATTACK_TYPE_TRACE;
    if (!isBrief && !lib->LivesByRange() && lib->AttackType != Kind::BULLET_ATTACK_TYPE_TRAP) return;
    float seconds = isBrief ? Glimpse : lib->Lifetime();
    engine::DestroyAfter(m_CurrentBullet->CurrentBullet, seconds);
    engine::DestroyAfter(&Host(), seconds);
}

void CBulletMove::Update() {
    auto preview = m_CurrentBullet->CurrentBullet;
    auto lib = m_CurrentBullet->sBulletData;
    if (!preview) return;
    preview->Placement().SetEulerAngles(VecCurrentEuler);
    if (!lib || !lib->LivesByRange()) return;
    preview->Placement().Move(m_vecForward * lib->Speed * engine::App::Get().Clock.Delta(),
                              engine::Transform::Space::World);
}
