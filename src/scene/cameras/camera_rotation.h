#pragma once

#include "engine/maths/curve.h"
#include "scene/cameras/alter_camera.h"
#include "scene/depth_volume.h"

// Turns the camera rig while the main player walks through the volume's box. Meanwhile his fingers turn nothing.
class CCameraRotation final : public DepthVolume {
    using Player = engine::Ref<AgentPlayer>;

 public:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerStay(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

    // Whether the player's camera is of the type that the volume works for.
    bool IsUpdateCamere(const Player& player) const;
    // The turn starts at the rig's yaw, and goes the shorter way.
    void SetStartAngle();
    void SetState(const Player& player, bool bState) const;
    void SetCameraUpdateState(const engine::Collider& Other, bool bState) const;

    engine::Ref<CameraController> m_MainCameraController;
    // The type of follow camera for which the volume works; TypeNone for all.
    CAlterCamera::ECameraType m_ECameraType = CAlterCamera::ECameraType::TypeNone;
    // The blends start from where the rig is when the player enters.
    bool m_bRandomValue = false;
    // The volume removes itself in dungeons, in dangerous scenes and in those of guilds.
    bool m_bUnlock = false;

    // Which values are blended, from x to y, along which curve.
    bool m_bCameraDirection = false, m_bCameraAngle = false, m_bCameraDistance = false, m_bCameraPos = false;
    engine::Vector2 m_vecCameraDirection, m_vecCameraAngle, m_vecCameraDistance;
    engine::Vector3 m_vecCameraPosStart, m_vecCameraPosEnd;
    engine::Curve m_AnimationCurveCameraDirection, m_AnimationCurveCameraAngle, m_AnimationCurveCameraDistance,
        m_AnimationCurveCameraPos;

 private:
    void StartFromRig();
    // The player's fingers turn the camera again.
    void LetGo();

    Player m_ObjectMainPlayer;
};
