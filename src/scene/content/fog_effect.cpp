/*
 * Blends the scene's fog and the camera's background while the main player is inside a trigger.
 * Entering remembers the player's transform and, once, the world's camera; leaving forgets the
 * player. In between, each stay call turns the player's depth into new values for those settings
 * whose flag is set. Leaving restores nothing here, so the last blended values remain.
 */
#include "scene/content/fog_effect.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/cameras/camera.h"
#include "engine/maths/interpolation.h"
#include "engine/rendering/render_settings.h"
#include "world/scene_manager.h"

void CFogEffect::OnTriggerEnter(engine::Collider& other) {
    if (!MainPlayerOf(other)) return;
    m_CurrentMainPlayer = &other.Placement();
    if (!m_CurrentSceneCamera) m_CurrentSceneCamera = Ioo::SceneManager()->GetMainCamera();
}

void CFogEffect::OnTriggerExit(engine::Collider& other) {
    if (MainPlayerOf(other)) m_CurrentMainPlayer = nullptr;
}

void CFogEffect::OnTriggerStay(engine::Collider& /*other*/) {
    // Other colliders in the trigger raise this call too, so it goes by the remembered player and
    // not by its argument.
    if (!IsPlayerInside()) return;
    float depth = PlayerDepth();
    auto blend = [depth](const auto& from, const auto& to, const engine::Curve& curve) {
        // The curve turns the depth into the share of the way from one value to the other: from 10
        // to 50, a curve value of 0.25 gives 20.
        return engine::Lerp(from, to, curve.Evaluate(depth));
    };
    auto& scene = engine::Single<engine::RenderSettings>();
    if (m_bFogStartDistance)
        scene.FogStart = blend(m_vecFogStartDistance.x, m_vecFogStartDistance.y, m_AnimationCurveFogStartDistance);
    if (m_bFogEndDistance)
        scene.FogEnd = blend(m_vecFogEndDistance.x, m_vecFogEndDistance.y, m_AnimationCurveFogEndDistance);
    if (m_bFogDistance) scene.FogColor = blend(m_ColorStart, m_ColorEnd, m_AnimationCurveFogColor);
    if (m_bCameraDistance && m_CurrentSceneCamera)
        m_CurrentSceneCamera->BackgroundColor =
            blend(m_ColorStartCamera, m_ColorEndCamera, m_AnimationCurveCameraColor);
    if (m_bFogDensity) scene.FogDensity = blend(m_vecFogDensity.x, m_vecFogDensity.y, m_AnimationCurveFogDensity);
}
