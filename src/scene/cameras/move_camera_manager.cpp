#include "scene/cameras/move_camera_manager.h"

#include "actors/agent_player.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/shake_manager.h"
#include "engine/animation/state_machine.h"
#include "engine/cameras/camera.h"
#include "features/dungeon_manager.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/scene_tools.h"
#include "tables/find.h"
#include "tables/records/dungeon_info.h"
#include "tables/records/effect_info.h"
#include "tables/records/map_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/table_define.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/panel_manager.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// An animation's length is asked for once it has surely begun.
constexpr float SecondsUntilMeasured = 1;

engine::Ref<engine::SceneObject> ObjectOfCamera(const engine::Ref<engine::Camera>& camera) {
    return camera ? &camera->Host() : nullptr;
}

void ShowCamera(const engine::Ref<engine::SceneObject>& camera, bool show) {
    if (camera) camera->SetActive(show);
}

}  // namespace

engine::Ref<engine::SceneObject> CMoveCameraManager::CurrentMainCamera() {
    if (auto scene = Ioo::SceneManager(); scene && !m_CurrentMainCamera)
        m_CurrentMainCamera = ObjectOfCamera(scene->GetMainCamera());
    return m_CurrentMainCamera;
}

engine::Ref<CameraController> CMoveCameraManager::CurrentCameraContrller() {
    auto camera = CurrentMainCamera();
    return camera ? camera->Get<CameraController>() : nullptr;
}

engine::Ref<engine::StateMachine> CMoveCameraManager::CameraAnimator() {
    auto camera = CurrentMainCamera();
    return camera ? camera->Get<engine::StateMachine>() : nullptr;
}

engine::Ref<engine::SceneObject> CMoveCameraManager::CurrentUICamera() const {
    auto scene = Ioo::SceneManager();
    return scene ? ObjectOfCamera(scene->GetUICamera()) : nullptr;
}

engine::Ref<engine::SceneObject> CMoveCameraManager::Current3DSceneCamera() const {
    auto panels = Ioo::PanelManager();
    return panels && panels->M_3dSceneUIManager ? ObjectOfCamera(panels->M_3dSceneUIManager->Camera3D) : nullptr;
}

engine::Ref<engine::SceneObject> CMoveCameraManager::GetRootUIHUDObj() const {
    auto camera = CurrentUICamera();
    return camera ? camera->Find("RootUIHUD") : nullptr;
}

engine::Ref<AgentPlayer> CMoveCameraManager::GetAgentPlayer() const {
    return Ioo::MainPlayer();
}

std::shared_ptr<CDungeonManager> CMoveCameraManager::GetDungeonManager() const {
    auto user = Ioo::User();
    return user ? user->DungeonManager : nullptr;
}

void CMoveCameraManager::SetSceneMoveType() {
    int sceneId = Ioo::SceneManager()->SceneID;
    auto map = Row<MapInfo>(sceneId);
    if (!map || map->Category != EMapType::MAP_TYPE_FUBEN) return;
    SetMoveCameraData(GetDungeonManager()->GetDungeonIDByMapID(sceneId), CAMERA_MOVE_TYPE::DUNGEON_CAMERA_MOVE);
}

void CMoveCameraManager::SetMoveCameraData(int animationID, int moveType) {
    if (!IsTestState) return;
    if (animationID <= 0) return Logger::Log("动画ID为无效值==== " + std::to_string(animationID));
    m_currentPlayType = moveType;
    if (!ChooseAnimation(animationID)) return;

    if (auto move = Row<CMoveDateInfo>(m_currentAnimationID)) return Play(*move);
    if (!m_boosMoveInfo) return Logger::Log("不存在移动数据的数据====");
    Logger::LogError("Boos动画信息？");
    OnPlaySpecialCameraAniamtion();
}

bool CMoveCameraManager::ChooseAnimation(int animationID) {
    switch (m_currentPlayType) {
        case CAMERA_MOVE_TYPE::DUNGEON_CAMERA_MOVE: {
            auto dungeon = Row<CDungeonInfo>(animationID);
            if (dungeon) m_currentAnimationID = dungeon->CameraId;
            return dungeon != nullptr;
        }
        case CAMERA_MOVE_TYPE::MAIN_SCENE_CAMERA_MOVE:
        case CAMERA_MOVE_TYPE::OTHER_MOVE_TYPE:
        case CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER:
            return true;
        default:
            m_currentAnimationID = animationID;
            return true;
    }
}

void CMoveCameraManager::Play(const CMoveDateInfo& move) {
    using Id = CTableDefine::EDefineContentID;
    if (auto rig = CurrentCameraContrller()) rig->SetEnabled(false);
    auto animator = CameraAnimator();
    if (!animator) return Logger::LogError("主摄像机没有animator");
    // Not before the animation is certain, since only its end brings the widgets back.
    if (m_currentPlayType == CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE) ShowOnlyMainCamera();
    animator->SetEnabled(true);

    m_animationStateName_4 = Constant<std::string>(Id::TypeCreateAnimationName_4);
    if (move.CameraName == m_animationStateName_4) {
        m_animationEffect_3 = Constant<int>(Id::TypeCreateEffect_3);
        OnAnimationStart(m_animationEffect_3);
    } else {
        IsPlayCameraAni = true;
        animator->Play(move.CameraName);
    }

    if (m_currentPlayType == CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER) {
        IsPlayAnimation = true;
        CallAfter(&CMoveCameraManager::OnClearPlotComplete, move.CameraTime);
    } else if (m_currentPlayType == CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE) {
        CallAfter(&CMoveCameraManager::OnPlayDoorComplete, move.CameraTime);
    } else {
        CallAfter(&CMoveCameraManager::GetAnimationInfo, SecondsUntilMeasured);
    }
}

void CMoveCameraManager::ShowOnlyMainCamera() {
    auto main = CurrentMainCamera(), models = Current3DSceneCamera();
    ShowCamera(CurrentUICamera(), false);
    // A door that opens during another's animation would record what that one has set.
    if (!std::exchange(m_CamerasRecorded, true)) {
        if (models) m_3dCameraState = models->Active();
        CurMainCameraState = main->Active();
    }
    ShowCamera(main, true);
    ShowCamera(models, false);
}

void CMoveCameraManager::RestoreCameras() {
    ShowCamera(CurrentUICamera(), true);
    if (!std::exchange(m_CamerasRecorded, false)) return;
    ShowCamera(Current3DSceneCamera(), m_3dCameraState);
    ShowCamera(CurrentMainCamera(), CurMainCameraState);
}

void CMoveCameraManager::GiveCameraToRig() {
    if (auto rig = CurrentCameraContrller()) rig->SetEnabled(true);
    if (auto animator = CameraAnimator()) animator->SetEnabled(false);
}

void CMoveCameraManager::GetAnimationInfo() {
    if (auto animator = CameraAnimator()) {
        IsMoveState = true;
        m_currentAnimationLength = animator->CurrentState().Length;
    }
    CallAfter(&CMoveCameraManager::OnAnimationComplete, m_currentAnimationLength - SecondsUntilMeasured);
}

void CMoveCameraManager::OnAnimationComplete() {
    if (!IsPlayCameraAni) return;
    if (m_boosMoveInfo) {
        Logger::LogError("OnAnimationComplete111 ==");
        IsMoveState = true;
        return OnPlaySpecialCameraAniamtion();
    }
    Logger::LogError("OnAnimationComplete222 ==");
    IsPlayCameraAni = false;
    RestoreCameras();
    m_currentAgent = nullptr;
    m_animationName.clear();
    IsMoveState = false;
    GiveCameraToRig();
}

void CMoveCameraManager::OnSetCurrentAgentAndAnimation(const Ref<Agent>& mAgent, const std::string& animId,
                                                       uint8_t shakeID) {
    m_currentAgent = mAgent;
    m_animationName = animId;
    m_shakeID = shakeID;
}

void CMoveCameraManager::OnPlayDoorComplete() {
    if (!HasDoor()) return OnAnimationComplete();
    OnPlayDoorShake();
    m_currentAgent->OnPlayDoorAnimation(m_animationName);
    StartRoutine(WatchDoor());
}

// One that has gone back to its pool still exists, but the scene no longer lists it.
bool CMoveCameraManager::HasDoor() const {
    return m_currentAgent &&
           Ioo::SceneManager()->GetSceneObj(uint32_t(m_currentAgent->BaseAttribute()->CRID)) == m_currentAgent;
}

// A door that goes will never tell of its clip's end.
engine::Routine CMoveCameraManager::WatchDoor() {
    while (m_CamerasRecorded && !IsPlayBoosAnimationState) {
        if (!HasDoor()) co_return OnAnimationComplete();
        co_await engine::NextFrame();
    }
}

void CMoveCameraManager::OnPlayDoorShake() {
    if (m_shakeID != 0) GoShakeCamera(m_shakeID, false);
}

void CMoveCameraManager::OnClearPlotComplete() {
    if (auto player = Ioo::MainPlayer()) player->MoveToLayer("Player");
    IsMoveState = false;
    IsPlayAnimation = false;
    OnEffectPlayComplete();
    GiveCameraToRig();
    CancelCalls(&CMoveCameraManager::OnClearPlotComplete);
}

void CMoveCameraManager::OnAnimationStart(int effectID) {
    m_currentEffectID = effectID;
    auto effect = Row<EffectInfo>(effectID);
    if (!effect || effect->EffectName.empty()) return;

    auto request = std::make_shared<CParticleInfo>(effect);
    request->ESingPlace = ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER;
    if (auto player = GetAgentPlayer()) request->Ower = player->Transform;
    request->OnOverFun = {this, &CMoveCameraManager::OnEffectPlayComplete};
    request->HCreateAfterFun = {this, &CMoveCameraManager::OnCreateEffectComplete};
    request->CreateFunParam = uint32_t(effectID);
    Ioo::SceneManager()->ParticleMng->BuildParticle(request);
}

bool CMoveCameraManager::OnCreateEffectComplete(const engine::Value& param, uint32_t key, const Ref<SceneObject>&) {
    if (param.IsNil()) return false;
    if (m_currentEffectID != m_animationEffect_3) return true;
    m_effectKey_3 = key;
    OnPlayerAnimation_3();
    return true;
}

void CMoveCameraManager::OnPlayerAnimation_3() {
    if (auto animator = CameraAnimator()) animator->Play(m_animationStateName_4);
}

void CMoveCameraManager::OnEffectPlayComplete() {
    uint32_t key = std::exchange(m_effectKey_3, 0);
    if (key == 0) return;
    auto effects = Ioo::SceneManager()->ParticleMng;
    effects->StopParticle(key);
    effects->RemoveElem(key);
}

void CMoveCameraManager::SetBoosAnimationInfo(int animationID) {
    Logger::LogError("animationID ==== " + std::to_string(animationID));
    m_boosMoveInfo = Row<CMoveDateInfo>(animationID);
}

void CMoveCameraManager::OnPlaySpecialCameraAniamtion() {
    if (!m_boosMoveInfo) return Logger::LogError("m_boosMoveInfo 为空");
    IsPlayBoosAnimationState = true;
    auto player = GetAgentPlayer();
    if (player && player->AttackManager && player->AttackManager->IsAutoFight) {
        player->m_IsTriggerBossAnim = true;
        Ioo::User()->AutoAttackManager->AutoFightNO();
    }
    OnSetUICameraShow(false);
    OnSetMainCameraShow(false);
    IsPlayCameraAni = true;
    CallAfter(&CMoveCameraManager::OnBossAnimationPlayComplete, m_boosMoveInfo->CameraTime);
}

void CMoveCameraManager::OnBossAnimationPlayComplete() {
    Logger::LogError("OnBossAnimationPlayComplete == D动画播放完成");
    if (!IsPlayBoosAnimationState) return;
    IsPlayCameraAni = false;
    RestoreCameras();
    IsPlayBoosAnimationState = false;
    m_boosMoveInfo = nullptr;
    OnSetMainCameraShow(true);
    GiveCameraToRig();

    auto player = GetAgentPlayer();
    if (!player || !player->m_IsTriggerBossAnim) return;
    Ioo::User()->AutoAttackManager->AutoFightOK();
    player->m_IsTriggerBossAnim = false;
}
