#include "effects/effect_helpers.h"

#include "engine/animation/state_machine.h"
#include "engine/cameras/camera.h"
#include "engine/objects/transform.h"

void CEffectLookAtCamera::Start() {
    if (auto camera = engine::Camera::Main()) m_Camera = &camera->Placement();
}

void CEffectLookAtCamera::Update() {
    // The world has no camera while a panel hides it, and a pooled effect starts only once.
    if (!m_Camera) Start();
    if (m_Camera) Placement().LookAt(m_Camera->Position());
}

void CEffectPlayAnim::Start() {
    m_Started = bool(AnimatorComp);
    OnEnable();
}

void CEffectPlayAnim::OnEnable() {
    if (m_Started && AnimatorComp) AnimatorComp->Play(AnimationName);
}
