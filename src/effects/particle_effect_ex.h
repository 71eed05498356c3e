#pragma once

#include <string>

#include "engine/base/enum_names.h"
#include "engine/maths/curve.h"
#include "engine/objects/component.h"

namespace engine {
class Material;
}

// Moves one number or one texture offset of an effect's material along a curve.
class CParticleEffectEx final : public engine::Component {
 public:
    NAMED_ENUM(EPropertyType, TypeNone, TypeValue, TypeUVOffset);

    int m_IndexMaterial = 0;
    float m_fDelayLastTime = 0;
    // "_Amount" for a number; "_MainTex|UV|X", "...|Y" or "...|XY" for an offset.
    std::string m_valueName;
    engine::Vector2 m_vecScaleRange{1, 1};
    engine::Curve m_AnimationCurve;
    float m_CurveTotalTime = 1;
    // A single run switches itself off at its end, and begins again when the effect is next shown.
    bool m_isLoop = true;

    void Awake() override;
    void OnEnable() override;
    void Update() override;

    // Starts again from the beginning.
    void InitMaterial();
    // Starts a single run anew, also where it has ended or the template has switched it off.
    void PlayAgain();
    // A run that somebody has started does not begin again by itself.
    void OnHidden();

 private:
    void ReadValueName();
    float ValueAt(float progress) const;
    void Write(float value);

    engine::Ref<engine::Material> m_Material;
    EPropertyType m_PropertyType = EPropertyType::TypeNone;
    std::string m_Property;
    bool m_MovesX = false, m_MovesY = false;
    float m_fDelayEndTime = 0, m_fEndTime = 0, m_fProgress = 0;
    // The template has switched this component on.
    bool m_RunsByItself = true;
    // The single run has switched itself off at its last value.
    bool m_IsOver = false;
};
