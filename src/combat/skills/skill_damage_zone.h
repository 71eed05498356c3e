#pragma once

#include <memory>
#include <vector>

#include "combat/skills/yaw_turn.h"
#include "engine/objects/scene_object.h"
#include "tables/kinds/zone_type.h"

class Agent;
struct CSkillScope;

// The patch of ground that the main player's aim covers. Rectangles and sectors swing after the
// drag; a circle jumps to its place and tells whether one can walk there.
class CSkillDamageZone final : public engine::Component {
 public:
    using EZoneType = ::EZoneType;

    void Start() override;

    // Shows the zone of a skill. Directions are level; the ratio is the chosen share of the skill's reach.
    void Init(const std::shared_ptr<CSkillScope>& scope, const engine::Vector3& direction, float ratio,
              const engine::Ref<Agent>& owner);
    void UpdateDirection(const engine::Vector3& direction, float ratio);
    void StopRotation();
    void SetState(bool shown);
    float GetCurrentDamageDistance() const;
    engine::Vector3 GetReleasePosition() const;

    EZoneType ZoneType = EZoneType::TypeNone;
    // A path leads to the middle of the circle.
    bool ReleaseSkill = false;

    // Parts of the template: the ring of the full reach, the shape, and a circle's looks within and out of reach.
    engine::Ref<engine::Transform> m_ObjectDamageZoneMax;
    engine::Ref<engine::SceneObject> m_ObjectDamageZone;
    std::vector<engine::Ref<engine::SceneObject>> m_ArrayCirleOject;

 private:
    void SetNewDirection(const engine::Vector3& direction, float ratio);
    void UpdateAngle(const engine::Vector3& direction, float ratio);
    void FitShape();
    void SetCirlePosition();
    engine::Routine SetSkillDirMove(YawTurn turn);

    std::shared_ptr<CSkillScope> m_SkillScope;
    engine::Ref<Agent> m_Agent;
    float m_fMoveRatio = 0;
    // Degrees a step.
    float m_fAngleMoveSpeed = 50;
    engine::Vector3 m_vecPlayerOldTargetAngle = YawTurn::NoTarget;
    engine::Routine m_CurrentCoroutine;
};
