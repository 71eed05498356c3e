#pragma once

#include "engine/maths/curve.h"
#include "scene/depth_volume.h"

namespace engine {
class Camera;
}

// Changes the scene's fog while the main player walks through the volume's box. When he leaves, the fog stays as it is.
class CFogEffect final : public DepthVolume {
 public:
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerStay(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

    // Which numbers are blended, from x to y, along which curve.
    bool m_bFogStartDistance = false, m_bFogEndDistance = false, m_bFogDensity = false;
    engine::Vector2 m_vecFogStartDistance, m_vecFogEndDistance, m_vecFogDensity;
    engine::Curve m_AnimationCurveFogStartDistance, m_AnimationCurveFogEndDistance, m_AnimationCurveFogDensity;

    // The fog's colour.
    bool m_bFogDistance = false;
    engine::Color m_ColorStart = engine::Color::Clear, m_ColorEnd = engine::Color::Clear;
    engine::Curve m_AnimationCurveFogColor;
    // The camera's background.
    bool m_bCameraDistance = false;
    engine::Color m_ColorStartCamera = engine::Color::Clear, m_ColorEndCamera = engine::Color::Clear;
    engine::Curve m_AnimationCurveCameraColor;

 private:
    engine::Ref<engine::Camera> m_CurrentSceneCamera;
};
