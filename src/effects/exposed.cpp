#include "exposed.h"

#include "effects/game_object_state.h"
#include "effects/particle_effect.h"
#include "engine/animation/simple_animation.h"
#include "engine/members/describe.h"
#include "engine/particles/particle_system.h"

using engine::Describe;

void ExposeEffects() {
    Describe<CGameObjectState>("CGameObjectState")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CGameObjectState::m_bStateShow>("m_bStateShow")
        .Field<&CGameObjectState::m_fShowTime>("m_fShowTime")
        .Field<&CGameObjectState::m_bStateDestroy>("m_bStateDestroy")
        .Field<&CGameObjectState::m_fDestroyTime>("m_fDestroyTime")
        .Field<&CGameObjectState::m_bStateHide>("m_bStateHide")
        .Field<&CGameObjectState::m_fHideTime>("m_fHideTime")
        .Field<&CGameObjectState::m_ParticleEffect>("m_ParticleEffect")
        .Field<&CGameObjectState::m_Animation>("m_Animation")
        .Field<&CGameObjectState::m_ParticleSystem>("m_ParticleSystem");
}
