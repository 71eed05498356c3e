#include "exposed.h"

#include "actors/agent_player.h"
#include "assets/handle_param.h"
#include "combat/skills/skill_manager.h"
#include "engine/animation/state_machine.h"
#include "engine/cameras/camera.h"
#include "engine/lua/lua_value.h"
#include "engine/members/describe.h"
#include "engine/rendering/material.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/sprite.h"
#include "features/dungeon_manager.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/camera_rotation.h"
#include "scene/cameras/fashion_camera.h"
#include "scene/cameras/login_camera_controller.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/cameras/root_game_camera.h"
#include "scene/content/cube_creator.h"
#include "scene/content/dressing.h"
#include "scene/content/fall_cube.h"
#include "scene/content/fog_effect.h"
#include "scene/content/scene_object_manager.h"
#include "scene/flights/spline_controller.h"
#include "scene/flights/transfer_door.h"
#include "scene/map_manager.h"
#include "scene/radar_map.h"
#include "scene/scene_map.h"
#include "scene/touch_input_provider.h"
#include "scene/ui_joystick.h"
#include "scripting/lua_script_mgr.h"

namespace {

void ExposeCameraRig() {
    using Rig = CameraController;
    engine::Describe<Rig>("CameraController")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Rig::CurveAngleUpdate, &Rig::CurveCameraBackToPlayerUpdate, &Rig::defaultLocal, &Rig::defaultFocus,
                &Rig::currentFocus, &Rig::currentPosition, &Rig::currentDistance, &Rig::currentAngle,
                &Rig::currentDirection, &Rig::currentFollowFocus, &Rig::currentFollowDirection,
                &Rig::currentOffsetDirection, &Rig::positionSlideMode, &Rig::distanceSlideMode, &Rig::angleSlideMode,
                &Rig::directionSlideMode, &Rig::defaultPositionSlideSpeed, &Rig::defaultDistanceSlideSpeed,
                &Rig::defaultAngleSlideSpeed, &Rig::defaultDirectionSlideSpeed, &Rig::verticalShake,
                &Rig::horizontalShake, &Rig::vecShakeParameter, &Rig::bOpenShake, &Rig::vibrateMode, &Rig::vibratePower,
                &Rig::testVibrate, &Rig::minPostion, &Rig::minDistance, &Rig::minAngle, &Rig::minDirection>();
}

void ExposeCameraRigToScripts() {
    using Rig = CameraController;
    engine::Describe<Rig>()
        .Transient<&Rig::SetBaseInfo, &Rig::CameraIsMove, &Rig::CurrentSceneSkybox, &Rig::DefaultDistance,
                   &Rig::DefaultAngle, &Rig::DefaultDirection, &Rig::DefaultFollowFocus, &Rig::DefaultFollowDirection,
                   &Rig::DefaultOffsetDirection>()
        .Methods<&Rig::setFocus, &Rig::setFocusRightNow, &Rig::changeDefaultFocus, &Rig::resetFocus,
                 &Rig::setFocusPosition, engine::Takes<float, bool, float, bool>(&Rig::setDistance),
                 engine::Takes<float, float>(&Rig::setDistance),
                 engine::Takes<float, bool, float, bool>(&Rig::setAngle), engine::Takes<float, float>(&Rig::setAngle),
                 engine::Takes<float, bool, float, bool, bool>(&Rig::setDirection),
                 engine::Takes<float, float, bool, bool>(&Rig::setDirection), &Rig::autoResetDir,
                 engine::Takes<const engine::Vector3&>(&Rig::SetDefaultPosition),
                 engine::Takes<>(&Rig::SetDefaultPosition), &Rig::GetDefaultPosition, &Rig::SetShapeShiftPosition,
                 &Rig::GetCurrentPosition, &Rig::vibrate, &Rig::verticalVibrate, &Rig::horizontalVibrate,
                 &Rig::verticalVibreateRepeatedly, &Rig::SetShakeCameraData, &Rig::SetShakeDate,
                 &Rig::UpdateNextShakeData, &Rig::UpdateShakeCamera, &Rig::ClearData, &Rig::updateTransform>();
}

void ExposeCameraVolume() {
    using Volume = CCameraRotation;
    engine::Describe<Volume>("CCameraRotation")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Volume::m_ECameraType, &Volume::m_bRandomValue, &Volume::m_bCameraDirection,
                &Volume::m_vecCameraDirection, &Volume::m_AnimationCurveCameraDirection, &Volume::m_bCameraAngle,
                &Volume::m_vecCameraAngle, &Volume::m_AnimationCurveCameraAngle, &Volume::m_bCameraDistance,
                &Volume::m_vecCameraDistance, &Volume::m_AnimationCurveCameraDistance, &Volume::m_bCameraPos,
                &Volume::m_vecCameraPosStart, &Volume::m_vecCameraPosEnd, &Volume::m_AnimationCurveCameraPos,
                &Volume::m_MainCameraController, &Volume::m_bUnlock>();
}

void ExposeCameraMoves() {
    using Moves = CMoveCameraManager;
    engine::Describe<Moves>("CMoveCameraManager")
        .Base<engine::Component>()
        .Transient<&Moves::IsTestState, &Moves::IsPlayCameraAni, &Moves::IsMoveState, &Moves::IsPlayAnimation,
                   &Moves::CurMainCameraState, &Moves::m_3dCameraState>()
        .ReadOnly<&Moves::IsPlayBoosAnimationState>()
        .Properties<&Moves::CurrentMainCamera, &Moves::CurrentCameraContrller, &Moves::CameraAnimator,
                    &Moves::CurrentUICamera, &Moves::Current3DSceneCamera, &Moves::GetRootUIHUDObj,
                    &Moves::GetAgentPlayer, &Moves::GetDungeonManager>()
        .Property<[](Moves&) -> LuaScriptMgr& { return LuaScriptMgr::Instance(); }>("GetLuaMgr")
        .Methods<&Moves::SetSceneMoveType, &Moves::SetMoveCameraData, &Moves::OnAnimationComplete,
                 &Moves::OnSetCurrentAgentAndAnimation, &Moves::SetBoosAnimationInfo,
                 &Moves::OnPlaySpecialCameraAniamtion, &Moves::OnBossAnimationPlayComplete, &Moves::GetAnimationInfo,
                 &Moves::OnClearPlotComplete, &Moves::OnPlayDoorComplete, &Moves::OnPlayDoorShake,
                 &Moves::OnAnimationStart, &Moves::OnCreateEffectComplete, &Moves::OnPlayerAnimation_3,
                 &Moves::OnEffectPlayComplete, &Moves::ClearData, &Moves::OnSetAnimationData,
                 &Moves::OnPlayCameraAnimation>();
}

void ExposeSmallCameras() {
    using Fashion = CFashionCamera;
    engine::Describe<Fashion>("CFashionCamera")
        .Base<engine::Component>()
        .Fields<&Fashion::m_fDistanceSpeed, &Fashion::m_fDistanceScaleStatic, &Fashion::m_CameraCurve,
                &Fashion::m_MinDistance, &Fashion::m_MaxDistance>()
        .Methods<&Fashion::SetCameraDistance, &Fashion::IsEnlarge>();

    using Login = LoginCameraController;
    engine::Describe<Login>("LoginCameraController")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Login::m_fDistanceSpeed, &Login::m_fDistanceScaleStatic, &Login::cameraZY, &Login::minZDistance,
                &Login::maxZDistance, &Login::minYDistance>()
        .Field<&Login::MaxYDistance>("maxYDistance")
        .Transient<&Login::MaxYDistance>()
        .Method<&Login::SetCompShow>();

    engine::Describe<RootGameCamera>("RootGameCamera").Base<engine::Component>().Hidden();
}

void ExposeControls() {
    engine::Describe<CAlterCamera>("CAlterCamera")
        .Hidden()
        .Transient<&CAlterCamera::WholeUpdateCamera, &CAlterCamera::CameraBackToPlayerUpdateLeaveTime>()
        .Methods<&CAlterCamera::SetCameraType, &CAlterCamera::GetCameraType, &CAlterCamera::SetCameraDefaultAngle,
                 &CAlterCamera::Is3DCamera, &CAlterCamera::SetDefaultCamera, &CAlterCamera::SetCameraBackToPlayerStart,
                 &CAlterCamera::SetCameraBackToPlayerEnd, &CAlterCamera::IsRotationSccuess, &CAlterCamera::IsFlyState,
                 &CAlterCamera::InitBaseInfo, &CAlterCamera::SetCameraDefaultProperty,
                 &CAlterCamera::SetShapeShiftCameraProperty, &CAlterCamera::CheckCameraClipPlane>();

    using Touches = CTouchInputProvider;
    engine::Describe<Touches>("CTouchInputProvider")
        .Base<engine::Component>()
        .Hidden()
        .Transient<&Touches::AlterCamera>()
        .Property<&Touches::MainCamera>()
        .Methods<engine::Takes<>(&Touches::IsClickUI), engine::Takes<const engine::Vector3&>(&Touches::IsClickUI),
                 &Touches::IsClickCancelSkillReleaseUI, &Touches::IsTouchScale, &Touches::OnMouseClick,
                 &Touches::OnSelectAgent, &Touches::InitTargetEffect, &Touches::Init, &Touches::IsUpdateAngle,
                 &Touches::SetTouchEndState, &Touches::OnMouseClickEvent>();

    engine::Describe<CUIJoystick>("CUIJoystick")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CUIJoystick::cursor, &CUIJoystick::cursorBG, &CUIJoystick::m_sprite, &CUIJoystick::m_radius,
                &CUIJoystick::m_stayRadius>()
        .Property<&CUIJoystick::AgentPlayer, &CUIJoystick::SetAgentPlayer>()
        .Methods<&CUIJoystick::GetMovementDir, &CUIJoystick::SetMoveState, &CUIJoystick::CloseJoystick>();
}

void ExposeFlights() {
    engine::Describe<FlightPoint>("SplineController.CMovePathPoint")
        .Hidden()
        .Fields<&FlightPoint::TransformMovePoint, &FlightPoint::m_fMoveSpeed, &FlightPoint::m_VecCameraAngle2Direction,
                &FlightPoint::m_CurveCameraMove, &FlightPoint::m_CurvePlayerMove>();

    engine::Describe<SplineInterpolator>("SplineInterpolator").Base<engine::Component>().Hidden();

    using Flight = SplineController;
    engine::Describe<Flight>("SplineController")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Flight::SplineRoot, &Flight::Duration, &Flight::OrientationMode, &Flight::WrapMode,
                &Flight::m_bAutoStart, &Flight::m_AutoClose, &Flight::HideOnExecute>()
        .Transient<&Flight::m_FlyType, &Flight::m_FlyLineIndex, &Flight::CameraAutoPlayerMove, &Flight::IsStart,
                   &Flight::StartTime, &Flight::MoveDuration, &Flight::EndTransform>()
        .Properties<&Flight::CurrentMainCamera, &Flight::SkillMng>()
        .Property<&Flight::Camera2D, &Flight::SetCamera2D>()
        .Property<&Flight::Camera3D, &Flight::SetCamera3D>()
        .Property<&Flight::CurrentUICamera, &Flight::SetCurrentUICamera>()
        .Methods<engine::Takes<>(&Flight::SetSplineInterp), engine::Takes<float>(&Flight::SetSplineInterp),
                 &Flight::SetTransforms, &Flight::FollowSpline, &Flight::Clear, &Flight::DisableTransforms>();

    using Door = CTransferDoor;
    engine::Describe<Door>("CTransferDoor")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Door::m_FlyRoot, &Door::m_FlyType, &Door::m_FlyEffect, &Door::m_FlyLineIndex, &Door::m_AutoClose,
                &Door::CameraAutoPlayerMove, &Door::m_bAutoFly, &Door::m_ListMovePathPoint, &Door::m_IsUseFog,
                &Door::m_fogStartDistance, &Door::m_fogEndDistance>();
}

void ExposeDressing() {
    using Fog = CFogEffect;
    engine::Describe<Fog>("CFogEffect")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Fog::m_bFogStartDistance, &Fog::m_vecFogStartDistance, &Fog::m_AnimationCurveFogStartDistance,
                &Fog::m_bFogEndDistance, &Fog::m_vecFogEndDistance, &Fog::m_AnimationCurveFogEndDistance,
                &Fog::m_bFogDistance, &Fog::m_ColorStart, &Fog::m_ColorEnd, &Fog::m_AnimationCurveFogColor,
                &Fog::m_bCameraDistance, &Fog::m_ColorStartCamera, &Fog::m_ColorEndCamera,
                &Fog::m_AnimationCurveCameraColor, &Fog::m_bFogDensity, &Fog::m_vecFogDensity,
                &Fog::m_AnimationCurveFogDensity>();

    engine::Describe<CLightmapProperty>("CLightmapProperty")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CLightmapProperty::lightmapIndex, &CLightmapProperty::lightmapScaleOffset>();

    engine::Describe<CSetRenderQueue>("CSetRenderQueue")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CSetRenderQueue::m_CurrentRender, &CSetRenderQueue::m_iRenderQ, &CSetRenderQueue::m_iOrderInLayer>();

    engine::Describe<BaseMaterial>("BaseMaterial")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&BaseMaterial::life, &BaseMaterial::_TintColor, &BaseMaterial::alphaCurve, &BaseMaterial::UVTile,
                &BaseMaterial::UVSpeed>()
        .Method<&BaseMaterial::TovinDelete>();

    engine::Describe<Vortex>("Vortex")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Vortex::direction, &Vortex::strength, &Vortex::useCurve, &Vortex::vortexOverLifetime>();
}

void ExposeStreaming() {
    using Node = CPrefabInstanceData;
    engine::Describe<Node>("CPrefabInstanceData")
        .Hidden()
        .Fields<&Node::name, &Node::layer, &Node::staticFlags, &Node::activeSelf, &Node::isPrefabRoot, &Node::position,
                &Node::rotation, &Node::scale, &Node::hasRender, &Node::renderEnabled, &Node::lightmapIndex,
                &Node::lightmapOffset, &Node::materialChanged, &Node::materialPath, &Node::hasCollider,
                &Node::isTrigger, &Node::colliderType, &Node::colliderBounds>();

    using Data = CSceneObjectData;
    engine::Describe<Data>("CSceneObjectData")
        .Hidden()
        .Fields<&Data::prefabPath, &Data::assetName, &Data::bundleName, &Data::parentPath, &Data::layer,
                &Data::staticBatching, &Data::bounds, &Data::prefabDatas>();

    engine::Describe<CSceneObject>("CSceneObject").Hidden().Field<&CSceneObject::data>();

    engine::Describe<CSceneTile>("CSceneTile")
        .Hidden()
        .Fields<&CSceneTile::tileX, &CSceneTile::tileZ, &CSceneTile::bounds, &CSceneTile::sceneObjects>();

    using Manager = CSceneObjectManager;
    engine::Describe<Manager>("CSceneObjectManager")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Manager::sceneName, &Manager::sceneTiles, &Manager::sceneBigObjects, &Manager::staticObjects,
                &Manager::sceneCamera, &Manager::sceneTileRoot, &Manager::tileObjects, &Manager::bigObjectRoot,
                &Manager::staticBatchingRoot, &Manager::assetLoadMode>();
}

void ExposeGridEditor() {
    engine::Describe<CFallCube>("CFallCube")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CFallCube::m_fallSpeed, &CFallCube::m_livingTime, &CFallCube::m_vecZoneRange>();

    engine::Describe<CubeCreator>("CubeCreator")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CubeCreator::m_CubeTemplate, &CubeCreator::m_HeightY, &CubeCreator::m_GridSize,
                &CubeCreator::m_Rect>();
}

void ExposeMapManager() {
    using Map = CMapManager;
    using engine::Vector3;
    engine::Describe<Map>("CMapManager")
        .Transient<&Map::SceneCameraDistance>()
        .Methods<&Map::ClearData, &Map::SetReflectLayer, &Map::SetNPCMove, &Map::SetAutoPathStopDistance,
                 &Map::SetSceneMovePoint, &Map::IsCurrentPositionMove,
                 engine::Takes<int, int>(&Map::IsCanPassCurrentPosition),
                 engine::Takes<const Vector3&>(&Map::IsCanPassCurrentPosition), &Map::SetMapIcon,
                 &Map::GetCurrentMaterial, &Map::GetNewMesh, &Map::SetSkyBox, &Map::SetDefaultSkyBox>()
        .Method<[](Map& map, const std::shared_ptr<std::vector<Vector3>>& corners) {
            if (corners) map.SetNewPosition(*corners);
            return corners;
        }>("SetNewPosition");
}

void ExposeMapViews() {
    engine::Describe<CRadarMap>("CRadarMap")
        .Base<engine::Component>()
        .Fields<&CRadarMap::m_SpriteSelf, &CRadarMap::m_objectIcon, &CRadarMap::m_ObjectMoveParent,
                &CRadarMap::m_ListTextureNPC, &CRadarMap::m_ListTextureManster, &CRadarMap::m_ListTextureOtherPlayer,
                &CRadarMap::m_ListTextureTransfer, &CRadarMap::m_ListTextureBoss, &CRadarMap::m_ListTextureGather,
                &CRadarMap::m_fMapScale, &CRadarMap::m_vecPosOff, &CRadarMap::m_textureSize, &CRadarMap::m_dist,
                &CRadarMap::m_vecUVOff>()
        .Methods<&CRadarMap::SetMapMaterial, &CRadarMap::UpdateAllDrawObject>();

    engine::Describe<CSceneMap>("CSceneMap")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CSceneMap::m_SpriteSelf, &CSceneMap::m_SceneMapTexture, &CSceneMap::m_CurrentPos>()
        .Methods<&CSceneMap::SetMapTexture, &CSceneMap::CalculateMapScale, &CSceneMap::GetPlayerObject,
                 &CSceneMap::UpdatePlayerSelfObject>();
}

}  // namespace

void ExposeScene() {
    ExposeCameraRig();
    ExposeCameraRigToScripts();
    ExposeCameraVolume();
    ExposeCameraMoves();
    ExposeSmallCameras();
    ExposeControls();
    ExposeFlights();
    ExposeDressing();
    ExposeStreaming();
    ExposeGridEditor();
    ExposeMapManager();
    ExposeMapViews();
}
