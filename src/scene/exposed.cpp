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
        .Field<&Rig::CurveAngleUpdate>("CurveAngleUpdate")
        .Field<&Rig::CurveCameraBackToPlayerUpdate>("CurveCameraBackToPlayerUpdate")
        .Field<&Rig::defaultLocal>("defaultLocal")
        .Field<&Rig::defaultFocus>("defaultFocus")
        .Field<&Rig::currentFocus>("currentFocus")
        .Field<&Rig::currentPosition>("currentPosition")
        .Field<&Rig::currentDistance>("currentDistance")
        .Field<&Rig::currentAngle>("currentAngle")
        .Field<&Rig::currentDirection>("currentDirection")
        .Field<&Rig::currentFollowFocus>("currentFollowFocus")
        .Field<&Rig::currentFollowDirection>("currentFollowDirection")
        .Field<&Rig::currentOffsetDirection>("currentOffsetDirection")
        .Field<&Rig::positionSlideMode>("positionSlideMode")
        .Field<&Rig::distanceSlideMode>("distanceSlideMode")
        .Field<&Rig::angleSlideMode>("angleSlideMode")
        .Field<&Rig::directionSlideMode>("directionSlideMode")
        .Field<&Rig::defaultPositionSlideSpeed>("defaultPositionSlideSpeed")
        .Field<&Rig::defaultDistanceSlideSpeed>("defaultDistanceSlideSpeed")
        .Field<&Rig::defaultAngleSlideSpeed>("defaultAngleSlideSpeed")
        .Field<&Rig::defaultDirectionSlideSpeed>("defaultDirectionSlideSpeed")
        .Field<&Rig::verticalShake>("verticalShake")
        .Field<&Rig::horizontalShake>("horizontalShake")
        .Field<&Rig::vecShakeParameter>("vecShakeParameter")
        .Field<&Rig::bOpenShake>("bOpenShake")
        .Field<&Rig::vibrateMode>("vibrateMode")
        .Field<&Rig::vibratePower>("vibratePower")
        .Field<&Rig::testVibrate>("testVibrate")
        .Field<&Rig::minPostion>("minPostion")
        .Field<&Rig::minDistance>("minDistance")
        .Field<&Rig::minAngle>("minAngle")
        .Field<&Rig::minDirection>("minDirection");
}

void ExposeCameraRigToScripts() {
    using Rig = CameraController;
    engine::Describe<Rig>()
        .Transient<&Rig::SetBaseInfo>("SetBaseInfo")
        .Transient<&Rig::CameraIsMove>("CameraIsMove")
        .Transient<&Rig::CurrentSceneSkybox>("CurrentSceneSkybox")
        .Transient<&Rig::DefaultDistance>("DefaultDistance")
        .Transient<&Rig::DefaultAngle>("DefaultAngle")
        .Transient<&Rig::DefaultDirection>("DefaultDirection")
        .Transient<&Rig::DefaultFollowFocus>("DefaultFollowFocus")
        .Transient<&Rig::DefaultFollowDirection>("DefaultFollowDirection")
        .Transient<&Rig::DefaultOffsetDirection>("DefaultOffsetDirection")
        .Method<&Rig::setFocus>("setFocus")
        .Method<&Rig::setFocusRightNow>("setFocusRightNow")
        .Method<&Rig::changeDefaultFocus>("changeDefaultFocus")
        .Method<&Rig::resetFocus>("resetFocus")
        .Method<&Rig::setFocusPosition>("setFocusPosition")
        .Method<engine::Takes<float, bool, float, bool>(&Rig::setDistance)>("setDistance")
        .Method<engine::Takes<float, float>(&Rig::setDistance)>("setDistance")
        .Method<engine::Takes<float, bool, float, bool>(&Rig::setAngle)>("setAngle")
        .Method<engine::Takes<float, float>(&Rig::setAngle)>("setAngle")
        .Method<engine::Takes<float, bool, float, bool, bool>(&Rig::setDirection)>("setDirection")
        .Method<engine::Takes<float, float, bool, bool>(&Rig::setDirection)>("setDirection")
        .Method<&Rig::autoResetDir>("autoResetDir")
        .Method<engine::Takes<const engine::Vector3&>(&Rig::SetDefaultPosition)>("SetDefaultPosition")
        .Method<engine::Takes<>(&Rig::SetDefaultPosition)>("SetDefaultPosition")
        .Method<&Rig::GetDefaultPosition>("GetDefaultPosition")
        .Method<&Rig::SetShapeShiftPosition>("SetShapeShiftPosition")
        .Method<&Rig::GetCurrentPosition>("GetCurrentPosition")
        .Method<&Rig::vibrate>("vibrate")
        .Method<&Rig::verticalVibrate>("verticalVibrate")
        .Method<&Rig::horizontalVibrate>("horizontalVibrate")
        .Method<&Rig::verticalVibreateRepeatedly>("verticalVibreateRepeatedly")
        .Method<&Rig::SetShakeCameraData>("SetShakeCameraData")
        .Method<&Rig::SetShakeDate>("SetShakeDate")
        .Method<&Rig::UpdateNextShakeData>("UpdateNextShakeData")
        .Method<&Rig::UpdateShakeCamera>("UpdateShakeCamera")
        .Method<&Rig::ClearData>("ClearData")
        .Method<&Rig::updateTransform>("updateTransform");
}

void ExposeCameraVolume() {
    using Volume = CCameraRotation;
    engine::Describe<Volume>("CCameraRotation")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Volume::m_ECameraType>("m_ECameraType")
        .Field<&Volume::m_bRandomValue>("m_bRandomValue")
        .Field<&Volume::m_bCameraDirection>("m_bCameraDirection")
        .Field<&Volume::m_vecCameraDirection>("m_vecCameraDirection")
        .Field<&Volume::m_AnimationCurveCameraDirection>("m_AnimationCurveCameraDirection")
        .Field<&Volume::m_bCameraAngle>("m_bCameraAngle")
        .Field<&Volume::m_vecCameraAngle>("m_vecCameraAngle")
        .Field<&Volume::m_AnimationCurveCameraAngle>("m_AnimationCurveCameraAngle")
        .Field<&Volume::m_bCameraDistance>("m_bCameraDistance")
        .Field<&Volume::m_vecCameraDistance>("m_vecCameraDistance")
        .Field<&Volume::m_AnimationCurveCameraDistance>("m_AnimationCurveCameraDistance")
        .Field<&Volume::m_bCameraPos>("m_bCameraPos")
        .Field<&Volume::m_vecCameraPosStart>("m_vecCameraPosStart")
        .Field<&Volume::m_vecCameraPosEnd>("m_vecCameraPosEnd")
        .Field<&Volume::m_AnimationCurveCameraPos>("m_AnimationCurveCameraPos")
        .Field<&Volume::m_MainCameraController>("m_MainCameraController")
        .Field<&Volume::m_bUnlock>("m_bUnlock");
}

void ExposeCameraMoves() {
    using Moves = CMoveCameraManager;
    engine::Describe<Moves>("CMoveCameraManager")
        .Base<engine::Component>()
        .Transient<&Moves::IsTestState>("IsTestState")
        .Transient<&Moves::IsPlayCameraAni>("IsPlayCameraAni")
        .Transient<&Moves::IsMoveState>("IsMoveState")
        .Transient<&Moves::IsPlayAnimation>("IsPlayAnimation")
        .Transient<&Moves::CurMainCameraState>("CurMainCameraState")
        .Transient<&Moves::m_3dCameraState>("m_3dCameraState")
        .ReadOnly<&Moves::IsPlayBoosAnimationState>("IsPlayBoosAnimationState")
        .Property<&Moves::CurrentMainCamera>("CurrentMainCamera")
        .Property<&Moves::CurrentCameraContrller>("CurrentCameraContrller")
        .Property<&Moves::CameraAnimator>("CameraAnimator")
        .Property<&Moves::CurrentUICamera>("CurrentUICamera")
        .Property<&Moves::Current3DSceneCamera>("Current3DSceneCamera")
        .Property<&Moves::GetRootUIHUDObj>("GetRootUIHUDObj")
        .Property<&Moves::GetAgentPlayer>("GetAgentPlayer")
        .Property<&Moves::GetDungeonManager>("GetDungeonManager")
        .Property<[](Moves&) -> LuaScriptMgr& { return LuaScriptMgr::Instance(); }>("GetLuaMgr")
        .Method<&Moves::SetSceneMoveType>("SetSceneMoveType")
        .Method<&Moves::SetMoveCameraData>("SetMoveCameraData")
        .Method<&Moves::OnAnimationComplete>("OnAnimationComplete")
        .Method<&Moves::OnSetCurrentAgentAndAnimation>("OnSetCurrentAgentAndAnimation")
        .Method<&Moves::SetBoosAnimationInfo>("SetBoosAnimationInfo")
        .Method<&Moves::OnPlaySpecialCameraAniamtion>("OnPlaySpecialCameraAniamtion")
        .Method<&Moves::OnBossAnimationPlayComplete>("OnBossAnimationPlayComplete")
        .Method<&Moves::GetAnimationInfo>("GetAnimationInfo")
        .Method<&Moves::OnClearPlotComplete>("OnClearPlotComplete")
        .Method<&Moves::OnPlayDoorComplete>("OnPlayDoorComplete")
        .Method<&Moves::OnPlayDoorShake>("OnPlayDoorShake")
        .Method<&Moves::OnAnimationStart>("OnAnimationStart")
        .Method<&Moves::OnCreateEffectComplete>("OnCreateEffectComplete")
        .Method<&Moves::OnPlayerAnimation_3>("OnPlayerAnimation_3")
        .Method<&Moves::OnEffectPlayComplete>("OnEffectPlayComplete")
        .Method<&Moves::ClearData>("ClearData")
        .Method<&Moves::OnSetAnimationData>("OnSetAnimationData")
        .Method<&Moves::OnPlayCameraAnimation>("OnPlayCameraAnimation");
}

void ExposeSmallCameras() {
    using Fashion = CFashionCamera;
    engine::Describe<Fashion>("CFashionCamera")
        .Base<engine::Component>()
        .Field<&Fashion::m_fDistanceSpeed>("m_fDistanceSpeed")
        .Field<&Fashion::m_fDistanceScaleStatic>("m_fDistanceScaleStatic")
        .Field<&Fashion::m_CameraCurve>("m_CameraCurve")
        .Field<&Fashion::m_MinDistance>("m_MinDistance")
        .Field<&Fashion::m_MaxDistance>("m_MaxDistance")
        .Method<&Fashion::SetCameraDistance>("SetCameraDistance")
        .Method<&Fashion::IsEnlarge>("IsEnlarge");

    using Login = LoginCameraController;
    engine::Describe<Login>("LoginCameraController")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Login::m_fDistanceSpeed>("m_fDistanceSpeed")
        .Field<&Login::m_fDistanceScaleStatic>("m_fDistanceScaleStatic")
        .Field<&Login::cameraZY>("cameraZY")
        .Field<&Login::minZDistance>("minZDistance")
        .Field<&Login::maxZDistance>("maxZDistance")
        .Field<&Login::minYDistance>("minYDistance")
        .Field<&Login::MaxYDistance>("maxYDistance")
        .Transient<&Login::MaxYDistance>("MaxYDistance")
        .Method<&Login::SetCompShow>("SetCompShow");

    engine::Describe<RootGameCamera>("RootGameCamera").Base<engine::Component>().Hidden();
}

void ExposeControls() {
    engine::Describe<CAlterCamera>("CAlterCamera")
        .Hidden()
        .Method<&CAlterCamera::SetCameraType>("SetCameraType")
        .Method<&CAlterCamera::GetCameraType>("GetCameraType")
        .Method<&CAlterCamera::SetCameraDefaultAngle>("SetCameraDefaultAngle")
        .Method<&CAlterCamera::Is3DCamera>("Is3DCamera")
        .Method<&CAlterCamera::SetDefaultCamera>("SetDefaultCamera")
        .Method<&CAlterCamera::SetCameraBackToPlayerStart>("SetCameraBackToPlayerStart")
        .Method<&CAlterCamera::SetCameraBackToPlayerEnd>("SetCameraBackToPlayerEnd")
        .Method<&CAlterCamera::IsRotationSccuess>("IsRotationSccuess")
        .Method<&CAlterCamera::IsFlyState>("IsFlyState")
        .Transient<&CAlterCamera::WholeUpdateCamera>("WholeUpdateCamera")
        .Transient<&CAlterCamera::CameraBackToPlayerUpdateLeaveTime>("CameraBackToPlayerUpdateLeaveTime")
        .Method<&CAlterCamera::InitBaseInfo>("InitBaseInfo")
        .Method<&CAlterCamera::SetCameraDefaultProperty>("SetCameraDefaultProperty")
        .Method<&CAlterCamera::SetShapeShiftCameraProperty>("SetShapeShiftCameraProperty")
        .Method<&CAlterCamera::CheckCameraClipPlane>("CheckCameraClipPlane");

    using Touches = CTouchInputProvider;
    engine::Describe<Touches>("CTouchInputProvider")
        .Base<engine::Component>()
        .Hidden()
        .Transient<&Touches::AlterCamera>("AlterCamera")
        .Property<&Touches::MainCamera>("MainCamera")
        .Method<engine::Takes<>(&Touches::IsClickUI)>("IsClickUI")
        .Method<engine::Takes<const engine::Vector3&>(&Touches::IsClickUI)>("IsClickUI")
        .Method<&Touches::IsClickCancelSkillReleaseUI>("IsClickCancelSkillReleaseUI")
        .Method<&Touches::IsTouchScale>("IsTouchScale")
        .Method<&Touches::OnMouseClick>("OnMouseClick")
        .Method<&Touches::OnSelectAgent>("OnSelectAgent")
        .Method<&Touches::InitTargetEffect>("InitTargetEffect")
        .Method<&Touches::Init>("Init")
        .Method<&Touches::IsUpdateAngle>("IsUpdateAngle")
        .Method<&Touches::SetTouchEndState>("SetTouchEndState")
        .Method<&Touches::OnMouseClickEvent>("OnMouseClickEvent");

    engine::Describe<CUIJoystick>("CUIJoystick")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CUIJoystick::cursor>("cursor")
        .Field<&CUIJoystick::cursorBG>("cursorBG")
        .Field<&CUIJoystick::m_sprite>("m_sprite")
        .Field<&CUIJoystick::m_radius>("m_radius")
        .Field<&CUIJoystick::m_stayRadius>("m_stayRadius")
        .Property<&CUIJoystick::AgentPlayer, &CUIJoystick::SetAgentPlayer>("AgentPlayer")
        .Method<&CUIJoystick::GetMovementDir>("GetMovementDir")
        .Method<&CUIJoystick::SetMoveState>("SetMoveState")
        .Method<&CUIJoystick::CloseJoystick>("CloseJoystick");
}

void ExposeFlights() {
    engine::Describe<FlightPoint>("SplineController.CMovePathPoint")
        .Hidden()
        .Field<&FlightPoint::TransformMovePoint>("TransformMovePoint")
        .Field<&FlightPoint::m_fMoveSpeed>("m_fMoveSpeed")
        .Field<&FlightPoint::m_VecCameraAngle2Direction>("m_VecCameraAngle2Direction")
        .Field<&FlightPoint::m_CurveCameraMove>("m_CurveCameraMove")
        .Field<&FlightPoint::m_CurvePlayerMove>("m_CurvePlayerMove");

    engine::Describe<SplineInterpolator>("SplineInterpolator").Base<engine::Component>().Hidden();

    using Flight = SplineController;
    engine::Describe<Flight>("SplineController")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Flight::SplineRoot>("SplineRoot")
        .Field<&Flight::Duration>("Duration")
        .Field<&Flight::OrientationMode>("OrientationMode")
        .Field<&Flight::WrapMode>("WrapMode")
        .Field<&Flight::m_bAutoStart>("m_bAutoStart")
        .Field<&Flight::m_AutoClose>("m_AutoClose")
        .Field<&Flight::HideOnExecute>("HideOnExecute")
        .Transient<&Flight::m_FlyType>("m_FlyType")
        .Transient<&Flight::m_FlyLineIndex>("m_FlyLineIndex")
        .Transient<&Flight::CameraAutoPlayerMove>("CameraAutoPlayerMove")
        .Transient<&Flight::IsStart>("IsStart")
        .Transient<&Flight::StartTime>("StartTime")
        .Transient<&Flight::MoveDuration>("MoveDuration")
        .Transient<&Flight::EndTransform>("EndTransform")
        .Property<&Flight::CurrentMainCamera>("CurrentMainCamera")
        .Property<&Flight::SkillMng>("SkillMng")
        .Property<&Flight::Camera2D, &Flight::SetCamera2D>("Camera2D")
        .Property<&Flight::Camera3D, &Flight::SetCamera3D>("Camera3D")
        .Property<&Flight::CurrentUICamera, &Flight::SetCurrentUICamera>("CurrentUICamera")
        .Method<engine::Takes<>(&Flight::SetSplineInterp)>("SetSplineInterp")
        .Method<engine::Takes<float>(&Flight::SetSplineInterp)>("SetSplineInterp")
        .Method<&Flight::SetTransforms>("SetTransforms")
        .Method<&Flight::FollowSpline>("FollowSpline")
        .Method<&Flight::Clear>("Clear")
        .Method<&Flight::DisableTransforms>("DisableTransforms");

    using Door = CTransferDoor;
    engine::Describe<Door>("CTransferDoor")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Door::m_FlyRoot>("m_FlyRoot")
        .Field<&Door::m_FlyType>("m_FlyType")
        .Field<&Door::m_FlyEffect>("m_FlyEffect")
        .Field<&Door::m_FlyLineIndex>("m_FlyLineIndex")
        .Field<&Door::m_AutoClose>("m_AutoClose")
        .Field<&Door::CameraAutoPlayerMove>("CameraAutoPlayerMove")
        .Field<&Door::m_bAutoFly>("m_bAutoFly")
        .Field<&Door::m_ListMovePathPoint>("m_ListMovePathPoint")
        .Field<&Door::m_IsUseFog>("m_IsUseFog")
        .Field<&Door::m_fogStartDistance>("m_fogStartDistance")
        .Field<&Door::m_fogEndDistance>("m_fogEndDistance");
}

void ExposeDressing() {
    using Fog = CFogEffect;
    engine::Describe<Fog>("CFogEffect")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Fog::m_bFogStartDistance>("m_bFogStartDistance")
        .Field<&Fog::m_vecFogStartDistance>("m_vecFogStartDistance")
        .Field<&Fog::m_AnimationCurveFogStartDistance>("m_AnimationCurveFogStartDistance")
        .Field<&Fog::m_bFogEndDistance>("m_bFogEndDistance")
        .Field<&Fog::m_vecFogEndDistance>("m_vecFogEndDistance")
        .Field<&Fog::m_AnimationCurveFogEndDistance>("m_AnimationCurveFogEndDistance")
        .Field<&Fog::m_bFogDistance>("m_bFogDistance")
        .Field<&Fog::m_ColorStart>("m_ColorStart")
        .Field<&Fog::m_ColorEnd>("m_ColorEnd")
        .Field<&Fog::m_AnimationCurveFogColor>("m_AnimationCurveFogColor")
        .Field<&Fog::m_bCameraDistance>("m_bCameraDistance")
        .Field<&Fog::m_ColorStartCamera>("m_ColorStartCamera")
        .Field<&Fog::m_ColorEndCamera>("m_ColorEndCamera")
        .Field<&Fog::m_AnimationCurveCameraColor>("m_AnimationCurveCameraColor")
        .Field<&Fog::m_bFogDensity>("m_bFogDensity")
        .Field<&Fog::m_vecFogDensity>("m_vecFogDensity")
        .Field<&Fog::m_AnimationCurveFogDensity>("m_AnimationCurveFogDensity");

    engine::Describe<CLightmapProperty>("CLightmapProperty")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CLightmapProperty::lightmapIndex>("lightmapIndex")
        .Field<&CLightmapProperty::lightmapScaleOffset>("lightmapScaleOffset");

    engine::Describe<CSetRenderQueue>("CSetRenderQueue")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CSetRenderQueue::m_CurrentRender>("m_CurrentRender")
        .Field<&CSetRenderQueue::m_iRenderQ>("m_iRenderQ")
        .Field<&CSetRenderQueue::m_iOrderInLayer>("m_iOrderInLayer");

    engine::Describe<BaseMaterial>("BaseMaterial")
        .Base<engine::Component>()
        .Hidden()
        .Field<&BaseMaterial::life>("life")
        .Field<&BaseMaterial::_TintColor>("_TintColor")
        .Field<&BaseMaterial::alphaCurve>("alphaCurve")
        .Field<&BaseMaterial::UVTile>("UVTile")
        .Field<&BaseMaterial::UVSpeed>("UVSpeed")
        .Method<&BaseMaterial::TovinDelete>("TovinDelete");

    engine::Describe<Vortex>("Vortex")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Vortex::direction>("direction")
        .Field<&Vortex::strength>("strength")
        .Field<&Vortex::useCurve>("useCurve")
        .Field<&Vortex::vortexOverLifetime>("vortexOverLifetime");
}

void ExposeStreaming() {
    using Node = CPrefabInstanceData;
    engine::Describe<Node>("CPrefabInstanceData")
        .Hidden()
        .Field<&Node::name>("name")
        .Field<&Node::layer>("layer")
        .Field<&Node::staticFlags>("staticFlags")
        .Field<&Node::activeSelf>("activeSelf")
        .Field<&Node::isPrefabRoot>("isPrefabRoot")
        .Field<&Node::position>("position")
        .Field<&Node::rotation>("rotation")
        .Field<&Node::scale>("scale")
        .Field<&Node::hasRender>("hasRender")
        .Field<&Node::renderEnabled>("renderEnabled")
        .Field<&Node::lightmapIndex>("lightmapIndex")
        .Field<&Node::lightmapOffset>("lightmapOffset")
        .Field<&Node::materialChanged>("materialChanged")
        .Field<&Node::materialPath>("materialPath")
        .Field<&Node::hasCollider>("hasCollider")
        .Field<&Node::isTrigger>("isTrigger")
        .Field<&Node::colliderType>("colliderType")
        .Field<&Node::colliderBounds>("colliderBounds");

    using Data = CSceneObjectData;
    engine::Describe<Data>("CSceneObjectData")
        .Hidden()
        .Field<&Data::prefabPath>("prefabPath")
        .Field<&Data::assetName>("assetName")
        .Field<&Data::bundleName>("bundleName")
        .Field<&Data::parentPath>("parentPath")
        .Field<&Data::layer>("layer")
        .Field<&Data::staticBatching>("staticBatching")
        .Field<&Data::bounds>("bounds")
        .Field<&Data::prefabDatas>("prefabDatas");

    engine::Describe<CSceneObject>("CSceneObject").Hidden().Field<&CSceneObject::data>("data");

    engine::Describe<CSceneTile>("CSceneTile")
        .Hidden()
        .Field<&CSceneTile::tileX>("tileX")
        .Field<&CSceneTile::tileZ>("tileZ")
        .Field<&CSceneTile::bounds>("bounds")
        .Field<&CSceneTile::sceneObjects>("sceneObjects");

    using Manager = CSceneObjectManager;
    engine::Describe<Manager>("CSceneObjectManager")
        .Base<engine::Component>()
        .Hidden()
        .Field<&Manager::sceneName>("sceneName")
        .Field<&Manager::sceneTiles>("sceneTiles")
        .Field<&Manager::sceneBigObjects>("sceneBigObjects")
        .Field<&Manager::staticObjects>("staticObjects")
        .Field<&Manager::sceneCamera>("sceneCamera")
        .Field<&Manager::sceneTileRoot>("sceneTileRoot")
        .Field<&Manager::tileObjects>("tileObjects")
        .Field<&Manager::bigObjectRoot>("bigObjectRoot")
        .Field<&Manager::staticBatchingRoot>("staticBatchingRoot")
        .Field<&Manager::assetLoadMode>("assetLoadMode");
}

void ExposeGridEditor() {
    engine::Describe<CFallCube>("CFallCube")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CFallCube::m_fallSpeed>("m_fallSpeed")
        .Field<&CFallCube::m_livingTime>("m_livingTime")
        .Field<&CFallCube::m_vecZoneRange>("m_vecZoneRange");

    engine::Describe<CubeCreator>("CubeCreator")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CubeCreator::m_CubeTemplate>("m_CubeTemplate")
        .Field<&CubeCreator::m_HeightY>("m_HeightY")
        .Field<&CubeCreator::m_GridSize>("m_GridSize")
        .Field<&CubeCreator::m_Rect>("m_Rect");
}

void ExposeMapManager() {
    using Map = CMapManager;
    using engine::Vector3;
    engine::Describe<Map>("CMapManager")
        .Transient<&Map::SceneCameraDistance>("SceneCameraDistance")
        .Method<&Map::ClearData>("ClearData")
        .Method<&Map::SetReflectLayer>("SetReflectLayer")
        .Method<&Map::SetNPCMove>("SetNPCMove")
        .Method<&Map::SetAutoPathStopDistance>("SetAutoPathStopDistance")
        .Method<&Map::SetSceneMovePoint>("SetSceneMovePoint")
        .Method<&Map::IsCurrentPositionMove>("IsCurrentPositionMove")
        .Method<engine::Takes<int, int>(&Map::IsCanPassCurrentPosition)>("IsCanPassCurrentPosition")
        .Method<engine::Takes<const Vector3&>(&Map::IsCanPassCurrentPosition)>("IsCanPassCurrentPosition")
        .Method<[](Map& map, const std::shared_ptr<std::vector<Vector3>>& corners) {
            if (corners) map.SetNewPosition(*corners);
            return corners;
        }>("SetNewPosition")
        .Method<&Map::SetMapIcon>("SetMapIcon")
        .Method<&Map::GetCurrentMaterial>("GetCurrentMaterial")
        .Method<&Map::GetNewMesh>("GetNewMesh")
        .Method<&Map::SetSkyBox>("SetSkyBox")
        .Method<&Map::SetDefaultSkyBox>("SetDefaultSkyBox");
}

void ExposeMapViews() {
    engine::Describe<CRadarMap>("CRadarMap")
        .Base<engine::Component>()
        .Field<&CRadarMap::m_SpriteSelf>("m_SpriteSelf")
        .Field<&CRadarMap::m_objectIcon>("m_objectIcon")
        .Field<&CRadarMap::m_ObjectMoveParent>("m_ObjectMoveParent")
        .Field<&CRadarMap::m_ListTextureNPC>("m_ListTextureNPC")
        .Field<&CRadarMap::m_ListTextureManster>("m_ListTextureManster")
        .Field<&CRadarMap::m_ListTextureOtherPlayer>("m_ListTextureOtherPlayer")
        .Field<&CRadarMap::m_ListTextureTransfer>("m_ListTextureTransfer")
        .Field<&CRadarMap::m_ListTextureBoss>("m_ListTextureBoss")
        .Field<&CRadarMap::m_ListTextureGather>("m_ListTextureGather")
        .Field<&CRadarMap::m_fMapScale>("m_fMapScale")
        .Field<&CRadarMap::m_vecPosOff>("m_vecPosOff")
        .Field<&CRadarMap::m_textureSize>("m_textureSize")
        .Field<&CRadarMap::m_dist>("m_dist")
        .Field<&CRadarMap::m_vecUVOff>("m_vecUVOff")
        .Method<&CRadarMap::SetMapMaterial>("SetMapMaterial")
        .Method<&CRadarMap::UpdateAllDrawObject>("UpdateAllDrawObject");

    engine::Describe<CSceneMap>("CSceneMap")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CSceneMap::m_SpriteSelf>("m_SpriteSelf")
        .Field<&CSceneMap::m_SceneMapTexture>("m_SceneMapTexture")
        .Field<&CSceneMap::m_CurrentPos>("m_CurrentPos")
        .Method<&CSceneMap::SetMapTexture>("SetMapTexture")
        .Method<&CSceneMap::CalculateMapScale>("CalculateMapScale")
        .Method<&CSceneMap::GetPlayerObject>("GetPlayerObject")
        .Method<&CSceneMap::UpdatePlayerSelfObject>("UpdatePlayerSelfObject");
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
