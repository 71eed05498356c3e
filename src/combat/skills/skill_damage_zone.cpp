#include "combat/skills/skill_damage_zone.h"

#include "actors/agent.h"
#include "core/tools/objects.h"
#include "engine/rendering/renderer.h"
#include "tables/find.h"
#include "tables/records/table_define.h"

using engine::Vector3;

void CSkillDamageZone::Start() {
    m_fAngleMoveSpeed = Constant<float>(CTableDefine::TypeSkillTouchRotationSpeedAndroid, m_fAngleMoveSpeed);
}

void CSkillDamageZone::Init(const std::shared_ptr<CSkillScope>& scope, const Vector3& direction, float ratio,
                            const engine::Ref<Agent>& owner) {
    if (!scope) return;
    m_Agent = owner;
    m_SkillScope = scope;
    ZoneType = scope->GetZoneType();
    // The turn to the last aim must not go on.
    StopRotation();
    m_vecPlayerOldTargetAngle = YawTurn::NoTarget;

    if (m_ObjectDamageZoneMax) m_ObjectDamageZoneMax->SetLocalScale(Vector3::One * scope->MaxScope);
    SetNewDirection(direction, ratio);
    if (m_ObjectDamageZone) FitShape();
    SetState(true);
}

void CSkillDamageZone::FitShape() {
    float size = m_SkillScope->Inpdoc2;
    if (ZoneType == EZoneType::TypeCirle) {
        m_ObjectDamageZone->Placement().SetLocalScale(Vector3::One * size);
        SetCirlePosition();
    } else if (ZoneType == EZoneType::TypeRectangle) {
        m_ObjectDamageZone->Placement().SetLocalScale({size, 1, m_SkillScope->MaxScope});
    } else if (ZoneType == EZoneType::TypeSector) {
        auto renderer = m_ObjectDamageZone->Get<engine::MeshRenderer>();
        if (renderer && renderer->SharedMaterial()) renderer->SharedMaterial()->SetFloat("_Angle", size);
    }
}

void CSkillDamageZone::UpdateDirection(const Vector3& direction, float ratio) {
    if (!m_ObjectDamageZone) return;
    if (ZoneType == EZoneType::TypeCirle) {
        SetNewDirection(direction, ratio);
        SetCirlePosition();
    } else if (ZoneType == EZoneType::TypeRectangle || ZoneType == EZoneType::TypeSector) {
        UpdateAngle(direction, ratio);
    }
}

void CSkillDamageZone::SetNewDirection(const Vector3& direction, float ratio) {
    m_fMoveRatio = ratio;
    if (!m_ObjectDamageZone) return;
    Vector3 angles = m_ObjectDamageZone->Placement().EulerAngles();
    angles.y = engine::Quaternion::LookRotation(direction).EulerAngles().y;
    m_ObjectDamageZone->Placement().SetEulerAngles(angles);
}

void CSkillDamageZone::SetCirlePosition() {
    engine::Transform& circle = m_ObjectDamageZone->Placement();
    circle.SetPosition(Placement().Position() + circle.Forward() * GetCurrentDamageDistance());
    if (!m_Agent || m_ArrayCirleOject.size() < 2) return;
    ReleaseSkill = m_Agent->IsCanGoToTarget(circle.Position());
    if (m_ArrayCirleOject[0]) m_ArrayCirleOject[0]->SetActive(ReleaseSkill);
    if (m_ArrayCirleOject[1]) m_ArrayCirleOject[1]->SetActive(!ReleaseSkill);
}

void CSkillDamageZone::UpdateAngle(const Vector3& direction, float ratio) {
    m_fMoveRatio = ratio;
    YawTurn turn(m_ObjectDamageZone->Placement().EulerAngles(),
                 engine::Quaternion::LookRotation(direction).EulerAngles());
    if (turn.Target == m_vecPlayerOldTargetAngle) return;
    m_vecPlayerOldTargetAngle = turn.Target;
    StopRotation();
    m_CurrentCoroutine = StartRoutine(SetSkillDirMove(turn));
}

engine::Routine CSkillDamageZone::SetSkillDirMove(YawTurn turn) {
    for (int steps = turn.CountSteps(m_fAngleMoveSpeed); steps > 0; --steps) {
        turn.Step(m_fAngleMoveSpeed);
        m_ObjectDamageZone->Placement().SetEulerAngles(turn.Current);
        co_await engine::Seconds(YawTurn::StepSeconds);
    }
}

void CSkillDamageZone::StopRotation() {
    StopRoutine(m_CurrentCoroutine);
    m_CurrentCoroutine = nullptr;
}

void CSkillDamageZone::SetState(bool shown) {
    SetLayer(&Host(), shown ? "Effect" : "NotRender");
}

float CSkillDamageZone::GetCurrentDamageDistance() const {
    if (!m_SkillScope) return 0;
    return ZoneType == EZoneType::TypeNone ? m_SkillScope->MaxScope : m_SkillScope->MaxScope * m_fMoveRatio;
}

Vector3 CSkillDamageZone::GetReleasePosition() const {
    return m_ObjectDamageZone ? m_ObjectDamageZone->Placement().Position() : Vector3::Zero;
}
