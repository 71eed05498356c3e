/*
 * Drives one material property along a curve, either in a loop or as a single run that switches
 * the component off at its end. Awake reads the target from m_valueName, OnEnable sets up the
 * times through InitMaterial, and Update advances and writes. For single runs, a helper on the
 * same object passes on its hiding, so that they can be made ready for the next showing.
 */
#include "effects/particle_effect_ex.h"

#include "effects/effect_material.h"
#include "engine/base/text.h"
#include "engine/maths/interpolation.h"
#include "engine/objects/app.h"

namespace {

// Tells the single runs of its object when that is hidden. A run that has ended is switched off, and hears nothing.
class SingleRuns final : public engine::Component {
 public:
    void OnDisable() override {
        for (const auto& run : Host().GetAll<CParticleEffectEx>()) run->OnHidden();
    }
};

}  // namespace

void CParticleEffectEx::Awake() {
    m_RunsByItself = Enabled();
    if (!m_isLoop) Host().GetOrAdd<SingleRuns>();
    m_Material = EffectMaterial(Host(), m_IndexMaterial);
    ReadValueName();
}

void CParticleEffectEx::ReadValueName() {
    // "_MainTex|UV|XY" gives three parts and moves both axes. A form that matches neither case
    // leaves the type at TypeNone, and Write then does nothing.
    std::vector<std::string> parts = engine::Split(m_valueName, '|');
    if (parts.size() == 1) {
        m_PropertyType = EPropertyType::TypeValue;
    } else if (parts.size() == 3 && parts[1] == "UV") {
        m_MovesX = parts[2] == "X" || parts[2] == "XY";
        m_MovesY = parts[2] == "Y" || parts[2] == "XY";
        if (m_MovesX || m_MovesY) m_PropertyType = EPropertyType::TypeUVOffset;
    }
    if (!parts.empty()) m_Property = parts[0];
}

void CParticleEffectEx::InitMaterial() {
    // Switching the component on calls this method again.
    if (m_IsOver) return SetEnabled(true);
    if (m_PropertyType == EPropertyType::TypeValue) Write(ValueAt(0));
    // A single run started at 10 with a delay of 1 and a curve of 2 seconds waits until 11 and
    // ends at 13.
    float now = engine::App::Get().Clock.Now();
    m_fDelayEndTime = now + m_fDelayLastTime;
    // A loop begins its period with the first update; the end of a single run is fixed now.
    m_fEndTime = m_isLoop ? now - 1 : now + m_CurveTotalTime + m_fDelayLastTime;
    m_fProgress = 0;
}

void CParticleEffectEx::PlayAgain() {
    // Switching off first makes sure that OnEnable runs even if the component was on.
    SetEnabled(false);
    SetEnabled(true);
}

void CParticleEffectEx::OnEnable() {
    // Has to be cleared before InitMaterial, which would otherwise just switch the component on
    // again and set up no times.
    m_IsOver = false;
    InitMaterial();
    Update();
}

void CParticleEffectEx::OnHidden() {
    bool isOver = std::exchange(m_IsOver, false);
    // Returns an ended or manually started run to the template's setting. One that runs by itself
    // and has not ended is left alone.
    if (!m_isLoop && (isOver || !m_RunsByItself)) SetEnabled(m_RunsByItself);
}

void CParticleEffectEx::Update() {
    const engine::Clock& clock = engine::App::Get().Clock;
    if (clock.Now() <= m_fDelayEndTime) return;
    if (m_fEndTime > clock.Now()) {
        m_fProgress += clock.Delta() / m_CurveTotalTime;
        Write(ValueAt(m_fProgress));
    } else if (m_isLoop) {
        m_fEndTime = clock.Now() + m_CurveTotalTime;
        m_fProgress = 0;
    } else {
        m_IsOver = true;
        SetEnabled(false);
    }
}

float CParticleEffectEx::ValueAt(float progress) const {
    return engine::Lerp(m_vecScaleRange.x, m_vecScaleRange.y, m_AnimationCurve.Evaluate(progress));
}

void CParticleEffectEx::Write(float value) {
    if (!m_Material) return;
    if (m_PropertyType == EPropertyType::TypeValue) m_Material->SetFloat(m_Property, value);
    if (m_PropertyType == EPropertyType::TypeUVOffset) {
        m_Material->SetTextureOffset(m_Property, {m_MovesX ? value : 0, m_MovesY ? value : 0});
    }
}
