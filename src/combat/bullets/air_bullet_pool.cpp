#include "combat/bullets/air_bullet_pool.h"

#include "actors/agent.h"
#include "assets/resource_manager.h"
#include "combat/bullets/air_bullet.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/physics/collider.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "world/creation/new_spawn_pool.h"
#include "world/creation/pool_manage.h"
#include "world/scene_manager.h"

using engine::Vector3;

namespace {

template <class Shape>
bool FitCollider(engine::SceneObject& instance, const Vector3& centre, const Vector3& scale) {
    auto collider = instance.Get<Shape>();
    if (!collider) return false;
    collider->SetIsTrigger(true);
    collider->SetCenter(centre);
    instance.Placement().SetLocalScale(scale);
    return true;
}

// Templates have colliders of unit size. False when the collider of the definition's shape is missing.
bool GiveShape(engine::SceneObject& instance, const BulletLib& lib) {
    switch (lib.HitType) {
        case ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_OBLONG:
            return FitCollider<engine::BoxCollider>(instance, lib.CenterPos, lib.ColliderSize);
        case ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_COLUMN:
            return FitCollider<engine::CapsuleCollider>(instance, lib.CenterPos,
                                                        2 * Vector3(lib.Radius, lib.Height, lib.Radius));
        case ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_SPHERE:
        case ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_BOWED:
            return FitCollider<engine::SphereCollider>(instance, lib.CenterPos, 2 * lib.Radius * Vector3::One);
    }
    return false;
}

std::shared_ptr<SAirBulletInit> ChildOf(const SAirBulletInit& parent, int damageId, const AlreadyHit& parentRecord) {
    auto record = std::make_shared<SAirBulletInit>();
    record->m_dwSkillUnitID = parent.m_dwSkillUnitID;
    record->m_dwSkillDamageID = damageId;
    record->SkillIndex = parent.SkillIndex;
    record->SkillLevel = parent.SkillLevel;
    record->Aim = parent.Aim;
    record->aOrgAttackerAgent = parent.aOrgAttackerAgent;
    record->m_listAlreadyHitInFather = parentRecord;
    record->Depth = parent.Depth + 1;
    return record;
}

}  // namespace

void AirBulletPool::CreateBullet(const Ref<Agent>& attacker, const Ref<Agent>& target, const std::string& bulletName,
                                 int damageId, int skillId, const Vector3& start, const Vector3& end) {
    if (!attacker) return;
    auto record = std::make_shared<SAirBulletInit>();
    record->m_dwSkillUnitID = skillId;
    // A jewel may strike before any skill has been used.
    if (auto skill = attacker->AttackManager->HisSkill) record->SkillLevel = skill->SkillLv;
    record->SkillIndex = attacker->SkillMng->ShiYongSkillIndex;
    record->Aim = attacker->SkillMng->GetManualSelectPosition();
    record->m_dwSkillDamageID = damageId;
    record->aAttackerAgent = record->aOrgAttackerAgent = attacker;
    record->aBeAttackerAgent = target;
    record->m_vecStartPos = start;
    record->m_vDestPos = end;
    Fire(bulletName, record);
}

void AirBulletPool::CreateBeHitBullet(const SAirBulletInit& parent, const Ref<Agent>& target,
                                      const std::string& bulletName, int damageId, const AlreadyHit& parentRecord) {
    auto record = ChildOf(parent, damageId, parentRecord);
    record->aAttackerAgent = parent.aAttackerAgent;
    record->aBeAttackerAgent = target;
    Fire(bulletName, record);
}

void AirBulletPool::CreateDieBullet(const SAirBulletInit& parent, const std::string& bulletName, int damageId,
                                    const Vector3& begin, const Vector3& dest, const AlreadyHit& parentRecord) {
    auto record = ChildOf(parent, damageId, parentRecord);
    record->aAttackerAgent = parent.aOrgAttackerAgent;
    record->m_vecStartPos = begin;
    record->m_vDestPos = dest;
    Fire(bulletName, record);
}

void AirBulletPool::CreateSimulateBullet(const std::string& bulletName, const Request& record) {
    record->IsSimulateBullet = true;
    Load(bulletName, record);
}

void AirBulletPool::Fire(const std::string& bulletName, const Request& record) {
    if (bulletName.empty() || !record->aOrgAttackerAgent.Get()) return;
    if (auto attacker = record->aAttackerAgent.Get()) {
        record->FiredAt = attacker->Position();
        record->FiredFacing = attacker->Rotation();
    }
    if (record->Depth < MaxDepth) return Load(bulletName, record);
    if (engine::Single<AirBulletPool>().m_CutOff.insert(bulletName).second)
        Logger::LogError(engine::Format("Bullets spawn each other without end: \"{0}\" is cut off at a depth of {1}",
                                        bulletName, MaxDepth));
}

void AirBulletPool::Load(const std::string& bulletName, const Request& record) {
    auto loaded = [record](const Ref<engine::Object>& definition, const engine::Value&) {
        OnBuildBullet(definition, record);
    };
    Ioo::ResourceManager()->LoadAssetBullet(bulletName, loaded, nullptr);
}

void AirBulletPool::OnBuildBullet(const Ref<engine::Object>& definition, const Request& record) {
    auto lib = engine::As<BulletLib>(definition);
    if (!lib || !engine::IsDefinedEnum(lib->HitType)) return;
    record->sBulletData = lib;
    auto built = [record](const Ref<engine::Object>& instance, const engine::Value&) {
        if (instance) OnCreateBullet(engine::As<engine::SceneObject>(instance), *record);
    };
    std::string name = engine::Single<AirBulletPool>().TemplateOf(*lib, record->IsSimulateBullet);
    Ioo::SceneManager()->PoolMng->Bullet->BuildObj(name, built, nullptr);
}

std::string AirBulletPool::TemplateOf(const BulletLib& definition, bool isPreview) {
    if (!std::exchange(m_bInitSuccess, true)) {
        for (int id = CTableDefine::TypeBulletPrefabs1; std::string & name : m_Templates)
            name = Constant<std::string>(id++);
    }
    int pair = 2;
    if (definition.HitType == ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_OBLONG) pair = 0;
    if (definition.HitType == ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_COLUMN) pair = 4;
    if (isPreview) return m_Templates[pair] + "_Simulation";
    return m_Templates[definition.BIsRenderMesh ? pair : pair + 1];
}

void AirBulletPool::OnCreateBullet(const Ref<engine::SceneObject>& instance, SAirBulletInit& record) {
    if (!record.sBulletData || !GiveShape(*instance, *record.sBulletData)) return ReturnToPool(instance);
    if (record.IsSimulateBullet) return record.SetSimulateBullet(instance);
    auto bullet = instance->Get<LGC_Bullet>();
    if (!bullet) return ReturnToPool(instance);
    instance->Tag = "Bullet";
    bullet->Init(record);
}

void AirBulletPool::ReturnToPool(const Ref<engine::SceneObject>& instance) {
    Ioo::SceneManager()->PoolMng->Bullet->ReleaseObj(instance);
}
