#pragma once

#include "engine/objects/component.h"

class CParticleEffect;
namespace engine {
class ParticleSystem;
class SimpleAnimation;
}  // namespace engine

// The timetable of an effect or a decoration: when it appears, when it vanishes, and when it is destroyed.
class CGameObjectState final : public engine::Component {
 public:
    // Whether each activation hides the object, and after how many seconds it is shown.
    bool m_bStateShow = false;
    float m_fShowTime = 0;
    // Whether the object is destroyed, and how many seconds after its first frame.
    bool m_bStateDestroy = false;
    float m_fDestroyTime = 0;
    // Whether the object is hidden again, and how many seconds after each activation.
    bool m_bStateHide = false;
    float m_fHideTime = 0;
    // The parts that stop while the object is hidden; all may be missing.
    engine::Ref<CParticleEffect> m_ParticleEffect;
    engine::Ref<engine::SimpleAnimation> m_Animation;
    engine::Ref<engine::ParticleSystem> m_ParticleSystem;

    void Start() override;
    void OnEnable() override;

    void SetObjectState();
    void SetHide();
    void SetShow();

 private:
    bool m_bFirstUse = true;
    // The object's layer while it is shown.
    int m_iCurrentLayer = 0;
};
