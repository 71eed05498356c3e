#include "actors/dynamic_object.h"

#include "actors/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/objects/app.h"
#include "engine/physics/physics.h"
#include "world/monster_attribute.h"

bool CDynamicObject::IsAgentObj() const {
    switch (BrType) {
        case BrObjType::CtMonster:
        case BrObjType::CtNumen:
        case BrObjType::Ct_CAMION:
        case BrObjType::CtPlayer:
        case BrObjType::CtNpc:
        case BrObjType::Ct_ITEMBOX:
            return true;
        default:
            return false;
    }
}

bool CDynamicObject::IsAttackState() const {
    auto* agent = dynamic_cast<const Agent*>(this);
    if (!agent) return false;
    if (IsPlayer()) return agent->BaseAttribute()->GetAttackState();
    auto monster = std::dynamic_pointer_cast<MonsterAttribute>(agent->BaseAttribute());
    return IsMonster() && monster && monster->CurAction == EHirelingAction::HCM_ATTACK;
}

void CDynamicObject::ClearAnimationEvent() {
    m_DicAnimationEvent.Clear();
    m_FiredInClip = false;
}

void CDynamicObject::SetAnimationStartPlayTime(const std::string& clip) {
    m_DicAnimationEvent.Set(clip, engine::App::Get().Clock.Now());
    m_FiredInClip = false;
}

bool CDynamicObject::IsFireTimeCorrect(float /*time*/, bool isCameraIn) {
    if (m_FiredInClip && isCameraIn) return false;
    return m_FiredInClip = true;
}

int CDynamicObject::FlyAreaMask() {
    const auto& navigation = engine::Single<engine::Navigation>();
    return navigation.MaskOf(navigation.AreaNumber("Fly"));
}

int CDynamicObject::GroundLayerMask() {
    return int(1u << (engine::App::Get().LayerNumber("NavMesh") & 31));
}

namespace {

// How far above and below a place ground is looked for.
constexpr float Reach = 200;
using RayHits = std::array<engine::RayHit, 10>;

int FindGround(const engine::Vector3& top, float depth, RayHits& hits) {
    engine::Ray down{top, engine::Vector3::Down};
    return engine::Single<engine::Physics>().RaycastAll(down, hits, depth, CDynamicObject::GroundLayerMask());
}

std::optional<engine::Vector3> MeshNear(const engine::Vector3& point, bool ignoresFlyLayer) {
    constexpr float tolerance = 0.5f;
    int flyArea = CDynamicObject::FlyAreaMask();
    return engine::Single<engine::Navigation>().Sample(point, tolerance, ignoresFlyLayer ? ~flyArea : flyArea);
}

}  // namespace

engine::Vector3 CDynamicObject::GetAgentPos(const engine::Vector3& pos, bool bIgnoreFlyLayer, bool& bSuccess) const {
    RayHits hits;
    bSuccess = true;
    for (int i = FindGround(pos + engine::Vector3::Up * Reach, 2 * Reach, hits); i-- > 0;)
        if (auto place = MeshNear(hits[size_t(i)].Point, bIgnoreFlyLayer)) return *place;
    bSuccess = false;
    return pos;
}

engine::Vector3 CDynamicObject::GroundUnder(const engine::Vector3& feet, bool bIgnoreFlyLayer) const {
    if (auto place = MeshNear(feet, bIgnoreFlyLayer)) return *place;
    // A ray meets each collider once, so it has to begin below the ceiling.
    constexpr float knee = 1;
    RayHits hits;
    int count = FindGround(feet + engine::Vector3::Up * knee, Reach, hits);
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count)))
        if (auto place = MeshNear(hit.Point, bIgnoreFlyLayer)) return *place;
    bool found = false;
    return GetAgentPos(feet, bIgnoreFlyLayer, found);
}
