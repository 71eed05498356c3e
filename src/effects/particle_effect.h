#pragma once

#include "engine/base/enum_names.h"
#include "engine/maths/curve.h"
#include "engine/objects/component.h"

namespace engine {
class Material;
}

// Animates the material of an effect while it is enabled, on up to seven tracks that each have a switch. A track with a
// curve runs through it again and again, in so many seconds, and lays it over the track's range.
class CParticleEffect final : public engine::Component {
    using Curve = engine::Curve;
    using Vector2 = engine::Vector2;

 public:
    NAMED_ENUM(EUVMoveEffect, TypeNone, TypeX, TypeY, TypeXY);

    int m_IndexMaterial = 0;
    // Seconds after each enabling in which nothing happens.
    float m_fDelayLastTime = 0;

    // Scrolls by the game's clock, so that all effects of one speed keep in step.
    bool m_TypeEffectUV = false;
    EUVMoveEffect m_EMoveEffect = EUVMoveEffect::TypeXY;
    Vector2 m_vecUVSpeed;

    bool m_TypeEffectRoration = false;
    float m_vecUVRotationSpeed = 0;

    bool m_TypeEffectScale = false;
    float m_TimeScale = 1;
    Vector2 m_vecScaleRange{1, 1};
    Curve m_AnimationCurveScale;

    bool m_TypeEffectColor = false;
    float m_TimeColor = 1;
    engine::Color m_ColorFrom{0, 0, 0, 1}, m_ColorTo{1, 1, 1, 1};
    Curve m_AnimationCurveColor;

    bool m_TypeEffectAlpha = false;
    float m_TimeAlpha = 1;
    Vector2 m_vecAlphaRange{1, 1};
    Curve m_AnimationCurveAlpha;

    bool m_TypeEffectAmount = false;
    float m_TimeAmount = 1;
    Vector2 m_vecAmountRange{1, 1};
    Curve m_AnimationCurveAmount;

    bool m_TypeEffectCurveUV = false;
    EUVMoveEffect m_EMoveEffectCurveUV = EUVMoveEffect::TypeXY;
    float m_TimeCurveUV = 1;
    Vector2 m_vecSpeedCurveUV;
    Curve m_AnimationCurveUVPosX, m_AnimationCurveUVPosY;

    void Awake() override;
    void OnEnable() override;
    void Update() override;

 private:
    struct Track {
        float EndTime = 0, Progress = 0;

        // False in the frame that begins a new period.
        bool Advance(float period);
        float ValueOf(const Curve& curve, Vector2 range) const;
    };

    void Scroll(EUVMoveEffect axes, Vector2 offset);
    void UpdateTint();
    void UpdateCurveUV();

    engine::Ref<engine::Material> m_Material;
    // The offset that was written last; at first the material's own.
    Vector2 m_vecUVOffset;
    float m_fDelayEndTime = 0;
    Track m_Scale, m_Color, m_Alpha, m_Amount, m_CurveUV;
};
