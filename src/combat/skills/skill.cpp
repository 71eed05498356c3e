#include "combat/skills/skill.h"

#include "actors/agent.h"
#include "combat/cone.h"
#include "combat/skills/skill_change_dir.h"
#include "core/ioo.h"
#include "tables/find.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_scope.h"
#include "world/base_attribute.h"
#include "world/scene_manager.h"

namespace {

float GameTime() {
    return engine::App::Get().Clock.Now();
}

}  // namespace

Skill::Skill(int skillId, int skillLv, int skillRuneIndex, int skillIndex, SkillIndexPlayer eIndex)
    : SkillId(skillId),
      SkillLv(skillLv),
      SkillRuneIndex(skillRuneIndex),
      SkillIndex(skillIndex),
      SkillMain(Row<SSkillMain>(skillId)),
      ESkillIndexPlayer(engine::IsDefinedEnum(eIndex) ? eIndex : SkillIndexPlayer::Invalid),
      PlayerSkillChangeDir(std::make_shared<CCTOSSkillChangeDir>()) {
    if (!SkillMain) return;
    SetSubSkill(*SkillMain, skillRuneIndex);
    SkillType = SkillMain->GetSkillType();
}

void Skill::SetSubSkill(const SSkillMain& skillMain, int skillRuneIndex) {
    const int sons[] = {skillMain.SonSkill0, skillMain.SonSkill1, skillMain.SonSkill2,
                        skillMain.SonSkill3, skillMain.SonSkill4, skillMain.SonSkill5,
                        skillMain.SonSkill6, skillMain.SonSkill7, skillMain.SonSkill8};
    SetSubSkill(sons[skillRuneIndex > 0 && skillRuneIndex < std::ssize(sons) ? skillRuneIndex : 0]);
}

void Skill::SetSubSkill(int subSkillId) {
    SkillDate = Row<SSkillDate>(subSkillId);
    SkillScope = SkillDate ? SkillDate->GetSkillScope() : nullptr;
}

void Skill::StartCooldown(float fDelayTime, float fRatioTime) {
    if (!SkillDate) return;
    float now = GameTime();
    m_NextTime = now + SkillDate->BackCd;
    m_PublicTime = now + GetPublicTime();
    if (!LeadsToNextStep()) return;
    m_fLastAttackTimeStart = now + GetPublicTime() * fRatioTime;
    m_fLastAttackTimeEnd = m_PublicTime + fDelayTime;
    CommonAttackLastFire = false;
}

void Skill::SetCommonAttackLastFire(bool bStateUpdate) {
    bool windowIsOpen = m_fLastAttackTimeStart <= GameTime() && GameTime() <= m_fLastAttackTimeEnd;
    if (!LeadsToNextStep())
        CommonAttackLastFire = false;
    else if (bStateUpdate)
        CommonAttackLastFire = windowIsOpen;
    else if (windowIsOpen)
        CommonAttackLastFire = false;
}

void Skill::ClearData() {
    EndPublicCooldown();
    ForgetAim();
}

void Skill::EndPublicCooldown() {
    m_PublicTime = GameTime() - 1;
}

void Skill::ForgetAim() {
    VecManualSelectPosition = VecRorationEulerAngles = engine::Vector3::Zero;
    ManualSelectPosition = false;
    MoveDistance = 0;
    SkillDamageZone = nullptr;
    SkillBreakSelectMonster = false;
}

bool Skill::IsCooldown() const {
    return GameTime() < m_NextTime;
}

bool Skill::IsPublicdown() const {
    return GameTime() < m_PublicTime;
}

float Skill::GetCooldownTime() const {
    return SkillDate ? SkillDate->BackCd : 0;
}

float Skill::GetPublicTime() const {
    constexpr float FramesPerSecond = 30;
    return SkillDate ? SkillDate->PlayTime / FramesPerSecond : 0;
}

bool Skill::IsCommonAttack() const {
    return LeadsToNextStep() || ESkillIndexPlayer == SkillIndexPlayer::SkillSerial4;
}

bool Skill::LeadsToNextStep() const {
    return ESkillIndexPlayer >= SkillIndexPlayer::SkillSerial1 && ESkillIndexPlayer <= SkillIndexPlayer::SkillSerial3;
}

bool Skill::IsMoveSkill() const {
    return SkillMain && SkillMain->IsMove();
}

int Skill::GetMoveDir() const {
    return SkillMain && SkillMain->SkillType == ST_ReverseMove ? -1 : 1;
}

bool Skill::IsWholeWay() const {
    return IsMoveSkill() && (ESkillIndexPlayer == SkillIndexPlayer::SkillRoll || GetMoveDir() < 0);
}

bool Skill::IsAttackMove() const {
    return SkillMain && SkillMain->SkillType == ST_AttackMove;
}

bool Skill::NeedTarget() const {
    return SkillDate && SkillDate->NeedTarget != ::NeedTargetType::NTT_One;
}

NeedTargetType Skill::NeedTargetType() const {
    return ::NeedTargetType(SkillDate ? SkillDate->NeedTarget : 0);
}

bool Skill::IsManualAutoZoneSkill() const {
    return GetSkillDamageZoneType() != 0;
}

uint8_t Skill::GetSkillDamageZoneType() const {
    EZoneType shape = SkillScope ? SkillScope->GetZoneType() : EZoneType::TypeNone;
    if (shape == EZoneType::TypeRectangle || shape == EZoneType::TypeSector) return 1;
    return shape == EZoneType::TypeCirle ? 2 : 0;
}

bool Skill::IsAimedAt(const engine::Vector3& place, const engine::Vector3& caster) const {
    if (!SkillScope) return false;
    auto level = [](engine::Vector3 way) { return engine::Vector3(way.x, 0, way.z); };
    float size = SkillScope->Inpdoc2;
    if (SkillScope->GetZoneType() == EZoneType::TypeCirle)
        return level(place - VecManualSelectPosition).Length() <= size;
    engine::Vector3 way = level(place - caster);
    engine::Vector3 ahead = engine::Quaternion::Euler(VecRorationEulerAngles) * engine::Vector3::Forward;
    if (SkillScope->GetZoneType() == EZoneType::TypeSector) return IsInCone(way, ahead, size);
    float along = Dot(way, ahead);
    return along >= 0 && (way - ahead * along).Length() <= size / 2;
}

bool Skill::IsNumenBySkill() const {
    if (!SkillDate || !SkillDate->IsNumenBySkill()) return false;
    for (const auto& [crid, object] : *Ioo::SceneManager()->Objects.CreateSceneObjs) {
        auto actor = engine::As<Agent>(object);
        if (actor && actor->IsMonster() && SkillDate->IsCurrentSkillMonster(actor->BaseAttribute()->ExcelID))
            return true;
    }
    return false;
}
