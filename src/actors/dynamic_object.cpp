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

engine::Vector3 CDynamicObject::GetAgentPos(const engine::Vector3& pos, bool bIgnoreFlyLayer, bool& bSuccess) const {
    // How far above and below the point ground is looked for, and how far beside a hit the mesh may lie.
    constexpr float reach = 200, tolerance = 0.5f;
    const auto& navigation = engine::Single<engine::Navigation>();
    int flyArea = FlyAreaMask();
    std::array<engine::RayHit, 10> hits;
    engine::Ray down{pos + engine::Vector3(0, reach, 0), engine::Vector3::Down};
    // Of several floors the last one wins.
    for (int i = engine::Single<engine::Physics>().RaycastAll(down, hits, 2 * reach, GroundLayerMask()); i-- > 0;) {
        auto place = navigation.Sample(hits[size_t(i)].Point, tolerance, bIgnoreFlyLayer ? ~flyArea : flyArea);
        if (!place) continue;
        bSuccess = true;
        return *place;
    }
    bSuccess = false;
    return pos;
}
