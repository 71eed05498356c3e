// Stand-ins for bodies that are being written.
#pragma GCC diagnostic ignored "-Wunused-parameter"
#include "actors/agent.h"
#include "combat/base_buffer_property.h"
#include "combat/buffer_manage.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_change_dir.h"
#include "combat/skills/skill_damage_zone.h"
#include "combat/skills/skill_manager.h"
auto Skill::SetSubSkill(const SSkillMain& skillMain, int skillRuneIndex) -> void {}
auto Skill::SetSubSkill(int subSkillId) -> void {}
auto Skill::StartCooldown(float fDelayTime, float fRatioTime) -> void {}
auto Skill::SetCommonAttackLastFire(bool bStateUpdate) -> void {}
auto Skill::ClearData() -> void {}
auto Skill::IsCooldown() const -> bool {
    return {};
}
auto Skill::IsPublicdown() const -> bool {
    return {};
}
auto Skill::GetCooldownTime() const -> float {
    return {};
}
auto Skill::GetPublicTime() const -> float {
    return {};
}
auto Skill::IsCommonAttack() const -> bool {
    return {};
}
auto Skill::IsMoveSkill() const -> bool {
    return {};
}
auto Skill::GetMoveDir() const -> int {
    return {};
}
auto Skill::IsAttackMove() const -> bool {
    return {};
}
auto Skill::NeedTarget() const -> bool {
    return {};
}
auto Skill::NeedTargetType() const -> ::NeedTargetType {
    return {};
}
auto Skill::IsManualAutoZoneSkill() const -> bool {
    return {};
}
auto Skill::GetSkillDamageZoneType() const -> uint8_t {
    return {};
}
auto Skill::IsNumenBySkill() const -> bool {
    return {};
}
auto SkillManager::SetCurrentClickSkill(int skillId, Ref<Agent>& target, std::shared_ptr<Skill>& currentSkill) -> void {
}
auto SkillManager::CreateSkillList(const SkillList& skills) -> void {}
auto SkillManager::SetSkill(Skills& skillList, int index, int skillId, int skillLv, int skillRuneIndex,
                            SkillIndexPlayer eIndex) -> bool {
    return {};
}
auto SkillManager::GetSkillLv(int skillID) const -> int {
    return {};
}
auto SkillManager::GetSkillRuneIndex(int skillID) const -> int {
    return {};
}
auto SkillManager::GetSkill(int index) const -> std::shared_ptr<Skill> {
    return {};
}
auto SkillManager::GetSkill(SkillIndexPlayer type) const -> std::shared_ptr<Skill> {
    return {};
}
auto SkillManager::GetActivatedSkill(int skillId) const -> std::shared_ptr<Skill> {
    return {};
}
auto SkillManager::MainSkillID() -> int {
    return {};
}
auto SkillManager::SetDesiredSkillIndex(int skillId) -> int {
    return {};
}
auto SkillManager::GetReticentSkill(int id) const -> bool {
    return {};
}
auto SkillManager::IsMonsterUseSkill() const -> bool {
    return {};
}
auto SkillManager::SetMatchConditionSkill(int mainSkillID, int subSkillID) -> void {}
auto SkillManager::SkillReset() -> void {}
auto SkillManager::InerruptSkill() -> void {}
auto SkillManager::ClearData(bool all) -> void {}
auto SkillManager::SetManualSelectPosition(int SkillID, const Vector3& pos, bool bState) -> void {}
auto SkillManager::SetManualSelectEulerAngles(int SkillID, const Vector3& vecEulerAngles) -> void {}
auto SkillManager::SetManualSelectDamageZone(int SkillID, const Ref<CSkillDamageZone>& zone) -> void {}
auto SkillManager::SetManualSelectDistance(int SkillID, float iDistance, bool bServer) -> void {}
auto SkillManager::IsManualSelectCirleSkill(const std::shared_ptr<Skill>& currentSkill) const -> bool {
    return {};
}
auto SkillManager::GetManualSelectPosition() -> Vector3 {
    return {};
}
auto SkillManager::GetMoveSkillTargetPosition() -> Vector3 {
    return {};
}
auto SkillManager::SetMoveSkill(const std::shared_ptr<Skill>& skillInfo, const Ref<Agent>& target)
    -> std::shared_ptr<Skill> {
    return {};
}
auto SkillManager::SetMoveSkillDistance(const std::shared_ptr<Skill>& skillInfo) -> void {}
auto SkillManager::SetMoveSkillDistance(const Ref<Agent>& target, const std::shared_ptr<Skill>& skillInfo,
                                        float& fDistanceRatio) -> void {}
auto SkillManager::AlterMoveDistance(const Ref<Agent>& target, const std::shared_ptr<Skill>& info) -> void {}
auto SkillManager::IsFastMoveSkill(int SkillIndex) const -> bool {
    return {};
}
auto SkillManager::IsFastMoveSkill(const std::shared_ptr<Skill>& info) const -> bool {
    return {};
}
auto SkillManager::IsFastMoveSkill() const -> bool {
    return {};
}
auto SkillManager::GetFastSkillRange() const -> engine::Vector2 {
    return {};
}
auto SkillManager::SetHitDirection(bool bForwardState) -> void {}
auto SkillManager::GetMoveTargetPosition(ENUM_HIT_EFFECT AttackHitEffect) -> engine::Vector2 {
    return {};
}
auto SkillManager::IsMainPlayer() const -> bool {
    return {};
}
auto SkillManager::CurrentSkill() const -> std::shared_ptr<Skill> {
    return {};
}
auto SkillManager::IndexOfSlot(SkillIndexPlayer slot) const -> int {
    return {};
}
auto SkillManagerFactory::Create(Agent& agent) -> std::shared_ptr<SkillManager> {
    return {};
}
auto AttackBullet::Clear() -> void {}
auto AttackManager::GetCurrentAttackState(EAttackState type) const -> bool {
    return {};
}
auto AttackManager::CreateAttack(SkillPtr& outSkill, Ref<Agent>& outTarget, bool bTip) -> bool {
    return {};
}
auto AttackManager::CanUseSkill(const SkillPtr& skill, const Ref<Agent>& target, Ref<Agent>& finallTarget) -> bool {
    return {};
}
auto AttackManager::GetSkillTarget(const SkillPtr& skill, ESearchConditionType type) -> Ref<Agent> {
    return {};
}
auto AttackManager::IsSameTarget(const Ref<Agent>& NewTarget, const SkillPtr& skillInfo) const -> bool {
    return {};
}
auto AttackManager::SkillTip(bool bState) -> void {}
auto AttackManager::SetAttackData(const SkillPtr& skill, const Ref<Agent>& target) -> void {}
auto AttackManager::BeginAttack() -> void {}
auto AttackManager::EndAttack() -> void {}
auto AttackManager::ClearAttackData() -> void {}
auto AttackManager::GetAddHeathTarget() const -> Ref<Agent> {
    return {};
}
auto AttackManager::CanAttack() const -> bool {
    return {};
}
auto AttackManager::GetAttackRange() const -> float {
    return {};
}
auto AttackManager::TargetInAttackRange() const -> bool {
    return {};
}
auto AttackManager::LookingAtTarget() const -> bool {
    return {};
}
auto AttackManager::SetReachTargetState(bool bState) -> void {}
auto AttackManager::NeedForceInterrupt() const -> bool {
    return {};
}
auto AttackManager::SetSkillBreakState(SkillManager::ESkillBreak type, const Ref<Agent>& newTarget) -> void {}
auto AttackManager::SetMoveBreak() -> bool {
    return {};
}
auto AttackManager::ClearAttackDataWhenBreak() -> void {}
auto AttackManager::IsBreakSkillMonster(bool bMainPlayer) const -> bool {
    return {};
}
auto AttackManager::UpdateSkillChangeDir(const Vector3& vecTarget) -> void {}
auto AttackManager::UpdateNPCDir(const Vector3& vecDir) -> void {}
auto AttackManager::StopRotation() -> void {}
auto AttackManager::FireBullet(float fireTime, const std::string& strName) -> void {}
auto AttackManager::FillBullet() -> void {}
auto AttackManager::ClearBullet() -> void {}
auto AttackManager::JewelFireBullet(uint32_t roleId, int skillId, int bulletId, float fx, float fz) -> void {}
auto AttackManager::CofLevel() -> int {
    return {};
}
auto AttackManager::Tips1() -> int {
    return {};
}
auto AttackManager::Tips2() -> int {
    return {};
}
auto CSkillDamageZone::Start() -> void {}
auto CSkillDamageZone::OnDestroy() -> void {}
auto CSkillDamageZone::Init(const std::shared_ptr<CSkillScope>& scope, const engine::Vector3& direction, float ratio,
                            const engine::Ref<Agent>& owner) -> void {}
auto CSkillDamageZone::UpdateDirection(const engine::Vector3& direction, float ratio) -> void {}
auto CSkillDamageZone::StopRotation() -> void {}
auto CSkillDamageZone::SetState(bool shown) -> void {}
auto CSkillDamageZone::GetCurrentDamageDistance() const -> float {
    return {};
}
auto CSkillDamageZone::GetReleasePosition() const -> engine::Vector3 {
    return {};
}
auto CCTOSSkillChangeDir::InitDir(const engine::Quaternion& rotation) -> void {}
auto CCTOSSkillChangeDir::UpdateDir(float deltaDegrees) -> void {}
auto CCTOSSkillChangeDir::GetAllCollideAgent(CSceneManager& sceneMng, float fDistance)
    -> std::vector<engine::Ref<Agent>> {
    return {};
}
auto CCTOSSkillChangeDir::DirCmd() -> std::shared_ptr<ByteBuffer> {
    return {};
}
auto CBaseBufferProperty::Create() -> std::shared_ptr<CBaseBufferProperty> {
    return {};
}
auto CBaseBufferProperty::Delete(const std::shared_ptr<CBaseBufferProperty>& buff) -> void {}
auto CBaseBufferProperty::SetBuffId(int buffId) -> void {}
auto CBaseBufferProperty::BuffInfo() const -> std::shared_ptr<CBuffInfo> {
    return {};
}
auto CBufferManage::AddBuff(int buffId, int level, float time) -> bool {
    return {};
}
auto CBufferManage::DelBuff(int buffId) -> void {}
auto CBufferManage::DelBuff(const std::shared_ptr<CBaseBufferProperty>& buff) -> void {}
auto CBufferManage::Clear() -> void {}
auto CBufferManage::ShowBuffEffects() -> void {}
auto CBufferManage::HideBuffEffects() -> void {}
auto CBufferManage::IsMove() const -> bool {
    return {};
}
auto CBufferManage::IsUseSkill() const -> bool {
    return {};
}
auto CBufferManage::IsDizzyEffect() const -> bool {
    return {};
}
auto CBufferManage::GetBuff(int buffId) const -> std::shared_ptr<CBaseBufferProperty> {
    return {};
}
auto CBufferManage::SetBuffTime(int buffId, float time) -> void {}
auto CBufferManage::SetBuffLevel(int buffId, int level) -> void {}
auto CBufferManage::SetBuffLayer(int buffId, int layer) -> void {}
auto CBufferManage::GetBuffTime(int buffId) const -> float {
    return {};
}
auto CBufferManage::GetBuffLevel(int buffId) const -> int {
    return {};
}
auto CBufferManage::GetBuffLayer(int buffId) const -> int {
    return {};
}
auto CBufferManage::GetBuffMaxLayer(int buffId) const -> int {
    return {};
}
Skill::Skill(int a, int b, int c, int d, SkillIndexPlayer e)
    : SkillId(a), SkillLv(b), SkillRuneIndex(c), SkillIndex(d), ESkillIndexPlayer(e) {}
SkillManager::SkillManager(Agent&) {}
AttackManager::AttackManager(Agent&) {}
AttackManager::~AttackManager() = default;
CBufferManage::CBufferManage(Agent&) {}
