#include "actors/dynamic_object.h"

#include "actors/agent.h"
#include "engine/objects/app.h"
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
