#include "combat/bullets/air_bullet_init.h"

#include "actors/agent.h"

ActorLife::ActorLife(const engine::Ref<Agent>& actor) : m_Actor(actor) {
    if (actor) m_Attributes = actor->m_baseAttribute;
}

engine::Ref<Agent> ActorLife::Get() const {
    bool goesOn = m_Actor && m_Actor->Transform && m_Actor->Host().ActiveInTree() &&
                  m_Actor->m_baseAttribute == m_Attributes.lock();
    return goesOn ? m_Actor : nullptr;
}

void SAirBulletInit::SetSimulateBullet(const engine::Ref<engine::SceneObject>& instance) {
    CurrentBullet = instance;
    if (CurrentBullet) CurrentBullet->Placement().SetPosition(m_vecStartPos);
    DestroyObject();
}
