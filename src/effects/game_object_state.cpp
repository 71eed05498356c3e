/*
 * Hides, shows and destroys an object by delayed calls, by switching its parts and moving it to a
 * layer of its own while hidden.
 */
#include "effects/game_object_state.h"

#include "effects/particle_effect.h"
#include "engine/animation/simple_animation.h"
#include "engine/particles/particle_system.h"

void CGameObjectState::Start() {
    if (m_Animation) m_Animation->PlaysAutomatically = false;
    m_iCurrentLayer = Host().Layer();
    if (m_bStateDestroy) engine::DestroyAfter(&Host(), m_fDestroyTime);
    m_bFirstUse = false;
    SetObjectState();
}

void CGameObjectState::OnEnable() {
    // The first activation is left to Start, which must save the layer before SetHide replaces it.
    if (!m_bFirstUse) SetObjectState();
}

void CGameObjectState::SetObjectState() {
    if (m_bStateShow) {
        SetHide();
        RestartCall(&CGameObjectState::SetShow, m_fShowTime);
    }
    // Both delays count from the same moment: shown after 1 second and hidden after 3, the object
    // is visible for 2.
    if (m_bStateHide) {
        RestartCall(&CGameObjectState::SetHide, m_fHideTime);
    }
}

void CGameObjectState::SetHide() {
    if (m_ParticleEffect) m_ParticleEffect->SetEnabled(false);
    if (m_Animation) m_Animation->SetEnabled(false);
    if (m_ParticleSystem) m_ParticleSystem->Stop();
    Host().SetLayer(engine::App::Get().LayerNumber("NotRender"));
}

void CGameObjectState::SetShow() {
    if (m_ParticleEffect) m_ParticleEffect->SetEnabled(true);
    if (m_Animation) {
        m_Animation->SetEnabled(true);
        m_Animation->Play();
    }
    if (m_ParticleSystem) m_ParticleSystem->Play();
    Host().SetLayer(m_iCurrentLayer);
}
