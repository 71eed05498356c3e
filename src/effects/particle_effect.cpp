/*
 * Writes the values of the enabled tracks into the effect's material in each update once the delay
 * has passed. OnEnable resets the delay and the tracks, Update asks each timed track to advance,
 * and the track's progress then picks the value from its curve and range. Without a material
 * nothing is written.
 */
#include "effects/particle_effect.h"

#include "effects/effect_material.h"
#include "engine/maths/interpolation.h"
#include "engine/objects/app.h"

// The shaders take more than 1 for "on".
static constexpr float ShaderSwitchOn = 1.5f;

bool CParticleEffect::Track::Advance(float period) {
    const engine::Clock& clock = engine::App::Get().Clock;
    // OnEnable sets the end to one second ago, which is negative while the clock is below 1. Such
    // a track starts its period here at once; a later one goes through the reset below first.
    if (EndTime < 0) EndTime = clock.Now() + period;
    if (EndTime > clock.Now()) {
        // With a frame of 0.02 seconds and a period of 2, progress grows by 0.01.
        Progress += clock.Delta() / period;
        return true;
    }
    *this = {clock.Now() + period, 0};
    return false;
}

float CParticleEffect::Track::ValueOf(const Curve& curve, Vector2 range) const {
    return engine::Lerp(range.x, range.y, curve.Evaluate(Progress));
}

void CParticleEffect::Awake() {
    m_Material = EffectMaterial(Host(), m_IndexMaterial);
    if (m_Material) m_vecUVOffset = m_Material->GetTextureOffset("_MainTex");
}

void CParticleEffect::OnEnable() {
    float now = engine::App::Get().Clock.Now();
    m_fDelayEndTime = now + m_fDelayLastTime;
    m_Scale = m_Color = m_Alpha = m_Amount = m_CurveUV = {now - 1, 0};
    Update();
}

void CParticleEffect::Update() {
    float now = engine::App::Get().Clock.Now();
    // Even with a delay of 0, nothing is written until the clock has passed the moment of
    // enabling.
    if (!m_Material || now <= m_fDelayEndTime) return;
    if (m_TypeEffectUV) Scroll(m_EMoveEffect, m_vecUVSpeed * now);
    if (m_TypeEffectRoration) {
        m_Material->SetFloat("_Speed", m_vecUVRotationSpeed);
        m_Material->SetFloat("_IsOpenSpeed", ShaderSwitchOn);
    }
    if (m_TypeEffectScale && m_Scale.Advance(m_TimeScale)) {
        m_Material->SetFloat("_Scale", m_Scale.ValueOf(m_AnimationCurveScale, m_vecScaleRange));
        m_Material->SetFloat("_IsOpenScale", ShaderSwitchOn);
    }
    UpdateTint();
    if (m_TypeEffectAmount && m_Amount.Advance(m_TimeAmount)) {
        m_Material->SetFloat("_Amount", m_Amount.ValueOf(m_AnimationCurveAmount, m_vecAmountRange));
    }
    if (m_TypeEffectCurveUV) UpdateCurveUV();
}

void CParticleEffect::Scroll(EUVMoveEffect axes, Vector2 offset) {
    // No axis means holding still, so the last offset is written again.
    if (axes == EUVMoveEffect::TypeNone) return m_Material->SetTextureOffset("_MainTex", m_vecUVOffset);
    SetOffsetAxes(*m_Material, "_MainTex", axes, offset);
    m_vecUVOffset = m_Material->GetTextureOffset("_MainTex");
}

void CParticleEffect::UpdateTint() {
    if (m_TypeEffectColor && m_Color.Advance(m_TimeColor)) {
        float share = m_AnimationCurveColor.Evaluate(m_Color.Progress);
        m_Material->SetColor("_TintColor", engine::Lerp(m_ColorFrom, m_ColorTo, share));
    }
    // Must follow the colour, which overwrites the whole tint; this replaces its alpha alone and
    // keeps red, green and blue.
    if (m_TypeEffectAlpha && m_Alpha.Advance(m_TimeAlpha)) {
        engine::Color tint = m_Material->GetColor("_TintColor");
        tint.a = m_Alpha.ValueOf(m_AnimationCurveAlpha, m_vecAlphaRange);
        m_Material->SetColor("_TintColor", tint);
    }
}

void CParticleEffect::UpdateCurveUV() {
    // In the frame that begins a new period the last offset is held, so the texture does not jump
    // to the value at progress 0.
    bool isRunning = m_CurveUV.Advance(m_TimeCurveUV);
    Scroll(isRunning ? m_EMoveEffectCurveUV : EUVMoveEffect::TypeNone,
           {m_AnimationCurveUVPosX.Evaluate(m_CurveUV.Progress) * m_vecSpeedCurveUV.x,
            m_AnimationCurveUVPosY.Evaluate(m_CurveUV.Progress) * m_vecSpeedCurveUV.y});
}
