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
#include "story/films/movie_plot_manager.h"
#include "tables/find.h"
#include "tables/records/dungeon_info.h"
#include "tables/records/effect_info.h"
#include "tables/records/map_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/table_define.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_manager.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// An animation's length is asked for once it has surely begun.
constexpr float SecondsUntilMeasured = 1;
// A move that an effect leads waits so many seconds for the effect, without which nothing of the move is seen.
constexpr float LongestWaitForEffect = 5;

// On the way out of a scene no animation may hide the widgets: the loading screen is one of them, and would wait for
// the animation's end.
bool IsLeaving() {
    return Ioo::User()->LoadPromptManager->IsLeaving();
}

// A film that has begun has lines to show, which entrances and doors would hide with all other widgets.
bool IsFilmRunning() {
    return Ioo::User()->GetMoviePlotManager->HasBegun();
}

}  // namespace

engine::Ref<engine::SceneObject> CMoveCameraManager::CurrentMainCamera() {
    return ShownCameras::OfWorld();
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
    return ShownCameras::OfWidgets();
}

engine::Ref<engine::SceneObject> CMoveCameraManager::Current3DSceneCamera() const {
    return ShownCameras::OfModels();
}

engine::Ref<engine::SceneObject> CMoveCameraManager::GetRootUIHUDObj() const {
    auto camera = CurrentUICamera();
    return camera ? camera->Find("RootUIHUD") : nullptr;
}

engine::Ref<AgentPlayer> CMoveCameraManager::GetAgentPlayer() const {
    return Ioo::MainPlayer();
}

std::shared_ptr<CDungeonManager> CMoveCameraManager::GetDungeonManager() const {
    return Ioo::User()->DungeonManager;
}

void CMoveCameraManager::SetSceneMoveType() {
    int sceneId = Ioo::SceneManager()->SceneID;
    auto map = Row<MapInfo>(sceneId);
    if (!map || map->Category != EMapType::MAP_TYPE_FUBEN) return;
    SetMoveCameraData(GetDungeonManager()->GetDungeonIDByMapID(sceneId), CAMERA_MOVE_TYPE::DUNGEON_CAMERA_MOVE);
}

void CMoveCameraManager::SetMoveCameraData(int animationID, int moveType) {
    bool isPlaying = BeginMove(animationID, moveType);
    if (!isPlaying && moveType == CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE) OpenUnseen(std::exchange(m_NextDoor, {}));
}

bool CMoveCameraManager::BeginMove(int animationID, int moveType) {
    if (!IsTestState) return false;
    if (animationID <= 0) {
        Logger::Log("动画ID为无效值==== " + std::to_string(animationID));
        return false;
    }
    // Neither a boss nor a film is interrupted for a door.
    bool isDoor = moveType == CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE;
    if (isDoor && (IsPlayBoosAnimationState || IsLeaving() || IsFilmRunning())) return false;
    if (!ChooseAnimation(animationID, moveType)) return false;

    if (auto move = Row<CMoveDateInfo>(m_currentAnimationID)) return Play(*move, moveType);
    if (!m_boosMoveInfo) {
        Logger::Log("不存在移动数据的数据====");
        return false;
    }
    Logger::LogStep("Boos动画信息？");
    OnPlaySpecialCameraAniamtion();
    return false;
}

bool CMoveCameraManager::ChooseAnimation(int animationID, int moveType) {
    switch (moveType) {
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

bool CMoveCameraManager::Play(const CMoveDateInfo& move, int moveType) {
    using Id = CTableDefine::EDefineContentID;
    auto animator = CameraAnimator();
    if (!animator) {
        Logger::LogError("主摄像机没有animator");
        return false;
    }
    // What was playing makes room. Cameras that it has hidden come back with the end of the new move.
    if (IsPlayBoosAnimationState) OnBossAnimationPlayComplete();
    OnEffectPlayComplete();
    if (moveType != CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER) EndPlot();
    CancelSteps();
    bool isDoor = moveType == CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE;
    m_BringsWidgetsBack |= !isDoor && moveType != CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER;
    m_currentPlayType = moveType;
    ShownCameras::Get().HoldRig(CameraUser::Move);
    LeaveDoor(isDoor ? std::exchange(m_NextDoor, {}) : Door());
    if (isDoor) ShowOnlyMainCamera();

    m_animationStateName_4 = Constant<std::string>(Id::TypeCreateAnimationName_4);
    m_IsLedByEffect = move.CameraName == m_animationStateName_4;
    // The camera stands still until the leading effect has come.
    animator->SetEnabled(!m_IsLedByEffect);
    // The end of the player's birth ends the move that is marked as playing, and must not end one that an effect leads.
    IsPlayCameraAni = isDoor || !m_IsLedByEffect;
    m_CameraTime = move.CameraTime;
    if (moveType == CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER) IsPlayAnimation = true;
    if (m_IsLedByEffect) {
        m_animationEffect_3 = Constant<int>(Id::TypeCreateEffect_3);
        RestartCall(&CMoveCameraManager::OnClearPlotComplete, LongestWaitForEffect);
        OnAnimationStart(m_animationEffect_3);
    } else {
        animator->Play(move.CameraName);
        AwaitEnd();
    }
    return true;
}

void CMoveCameraManager::AwaitEnd() {
    if (m_currentPlayType == CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER)
        RestartCall(&CMoveCameraManager::OnClearPlotComplete, m_CameraTime);
    else if (m_currentPlayType == CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE)
        RestartCall(&CMoveCameraManager::OnPlayDoorComplete, m_CameraTime);
    else
        RestartCall(&CMoveCameraManager::GetAnimationInfo, SecondsUntilMeasured);
}

void CMoveCameraManager::ShowOnlyMainCamera() {
    auto main = CurrentMainCamera(), models = Current3DSceneCamera();
    if (models) m_3dCameraState = models->Active();
    CurMainCameraState = main->Active();
    auto& cameras = ShownCameras::Get();
    cameras.HideWidgets(CameraUser::Door);
    cameras.HideModels(CameraUser::Door);
    cameras.WatchWorld(CameraUser::Door);
}

void CMoveCameraManager::CancelSteps() {
    CancelCalls(&CMoveCameraManager::GetAnimationInfo);
    CancelCalls(&CMoveCameraManager::OnAnimationComplete);
    CancelCalls(&CMoveCameraManager::OnPlayDoorComplete);
}

void CMoveCameraManager::EndMove() {
    CancelSteps();
    IsPlayCameraAni = IsPlayBoosAnimationState;
    IsMoveState = false;
    LeaveDoor({});

    auto& cameras = ShownCameras::Get();
    if (std::exchange(m_BringsWidgetsBack, false)) cameras.HideWidgets(CameraUser::Script, false);
    cameras.HideWidgets(CameraUser::Door, false);
    cameras.HideModels(CameraUser::Door, false);
    cameras.WatchWorld(CameraUser::Door, false);
    if (auto animator = CameraAnimator()) animator->SetEnabled(false);
    // A shake that outlasts the animation goes on while the camera follows.
    if (auto rig = CurrentCameraContrller(); rig && cameras.IsRigHeldBy(CameraUser::Move)) rig->CameraIsMove = true;
    cameras.HoldRig(CameraUser::Move, false);
    cameras.SettleRig();
}

void CMoveCameraManager::GetAnimationInfo() {
    if (auto animator = CameraAnimator()) {
        IsMoveState = true;
        m_currentAnimationLength = animator->CurrentState().Length;
    }
    float left = m_currentAnimationLength - SecondsUntilMeasured;
    if (m_IsLedByEffect)
        RestartCall(&CMoveCameraManager::OnClearPlotComplete, left);
    else
        CallAfter(&CMoveCameraManager::OnAnimationComplete, left);
}

void CMoveCameraManager::OnAnimationComplete() {
    // An entrance ends by its own time.
    if (!IsPlayCameraAni || IsPlayBoosAnimationState) return;
    Logger::LogStep(m_boosMoveInfo ? "OnAnimationComplete111 ==" : "OnAnimationComplete222 ==");
    m_BringsWidgetsBack |= m_currentPlayType != CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE;
    EndMove();
    if (!m_boosMoveInfo) return;
    IsMoveState = true;
    OnPlaySpecialCameraAniamtion();
}

void CMoveCameraManager::BreakOff() {
    m_boosMoveInfo = nullptr;
    m_Door = m_NextDoor = {};
    EndPlot();
    if (IsPlayBoosAnimationState) EndEntrance();
    if (auto player = GetAgentPlayer()) player->m_IsTriggerBossAnim = false;
    auto& cameras = ShownCameras::Get();
    if (cameras.IsRigHeldBy(CameraUser::Move)) EndMove();
    cameras.ShowWidgets();
}

void CMoveCameraManager::OnSetCurrentAgentAndAnimation(const Ref<Agent>& mAgent, const std::string& animId,
                                                       uint8_t shakeID) {
    m_NextDoor = {mAgent, animId, shakeID};
}

void CMoveCameraManager::LeaveDoor(const Door& next) {
    m_DoorWatch.End();
    OpenUnseen(std::exchange(m_Door, next));
}

void CMoveCameraManager::OpenUnseen(const Door& door) const {
    // The camera may show the door anyway.
    if (!IsInScene(door) || door.Actor == m_Door.Actor) return;
    // The end of the door's clip must not end what the camera plays.
    door.Actor->IsPlayDoorAnimation = false;
    if (!door.IsOpening) door.Actor->OnPlayDoorAnimation(door.Clip);
}

void CMoveCameraManager::OnDoorShut() {
    m_Door = {};
    OnAnimationComplete();
}

void CMoveCameraManager::OnPlayDoorComplete() {
    if (!IsInScene(m_Door)) return OnAnimationComplete();
    OnPlayDoorShake();
    m_Door.IsOpening = true;
    StartRoutine(WatchDoor());
    m_Door.Actor->OnPlayDoorAnimation(m_Door.Clip);
}

// A door that has gone back to its pool still exists, but the scene no longer lists it.
bool CMoveCameraManager::IsInScene(const Door& door) {
    return door.Actor &&
           Ioo::SceneManager()->Objects.GetSceneObj(uint32_t(door.Actor->BaseAttribute()->CRID)) == door.Actor;
}

// A door that goes will never tell of its clip's end.
engine::Routine CMoveCameraManager::WatchDoor() {
    auto mine = m_DoorWatch.Begin();
    while (mine) {
        if (!IsInScene(m_Door)) co_return OnAnimationComplete();
        co_await engine::NextFrame();
    }
}

void CMoveCameraManager::OnPlayDoorShake() {
    if (m_Door.ShakeID != 0) GoShakeCamera(m_Door.ShakeID, false);
}

void CMoveCameraManager::EndPlot() {
    CancelCalls(&CMoveCameraManager::OnClearPlotComplete);
    OnEffectPlayComplete();
    auto player = Ioo::MainPlayer();
    if (std::exchange(IsPlayAnimation, false) && player) player->MoveToLayer("Player");
}

void CMoveCameraManager::OnClearPlotComplete() {
    // Scripts may have put the player elsewhere for any animation.
    IsPlayAnimation = true;
    EndPlot();
    bool wasPlaying = IsPlayCameraAni && !IsPlayBoosAnimationState;
    EndMove();
    if (wasPlaying && m_boosMoveInfo) OnPlaySpecialCameraAniamtion();
}

void CMoveCameraManager::OnAnimationStart(int effectID) {
    auto effect = Row<EffectInfo>(effectID);
    if (!effect || effect->EffectName.empty()) return;

    auto request = std::make_shared<CParticleInfo>(effect);
    request->ESingPlace = ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER;
    if (auto player = GetAgentPlayer()) request->Ower = player->Transform;
    request->MainPlayerTrigger = true;
    // An effect that a script wants for itself leads no move.
    if (effectID != m_animationEffect_3) return Ioo::SceneManager()->ParticleMng->BuildParticle(request);
    request->HCreateAfterFun = {this, &CMoveCameraManager::OnCreateEffectComplete};
    request->CreateFunParam = uint32_t(effectID);
    m_LeadingEffect.Show(request);
}

bool CMoveCameraManager::OnCreateEffectComplete(const engine::Value& param, uint32_t /*key*/,
                                                const Ref<SceneObject>& /*effect*/) {
    if (param.IsNil()) return false;
    auto animator = CameraAnimator();
    if (animator && m_IsLedByEffect && ShownCameras::Get().IsRigHeldBy(CameraUser::Move)) {
        animator->SetEnabled(true);
        CancelCalls(&CMoveCameraManager::OnClearPlotComplete);
        AwaitEnd();
    }
    OnPlayerAnimation_3();
    return true;
}

void CMoveCameraManager::OnPlayerAnimation_3() {
    if (auto animator = CameraAnimator()) animator->Play(m_animationStateName_4);
}

void CMoveCameraManager::OnEffectPlayComplete() {
    m_LeadingEffect.End();
}

void CMoveCameraManager::SetBoosAnimationInfo(int animationID) {
    Logger::LogStep("animationID ==== " + std::to_string(animationID));
    m_boosMoveInfo = Row<CMoveDateInfo>(animationID);
}

void CMoveCameraManager::OnPlaySpecialCameraAniamtion() {
    if (!m_boosMoveInfo) return Logger::LogError("m_boosMoveInfo 为空");
    if (IsLeaving()) return;
    // At the end of the film the boss has long made its entrance.
    if (IsFilmRunning()) return void(m_boosMoveInfo = nullptr);
    float seconds = m_boosMoveInfo->CameraTime;
    if (IsPlayCameraAni && !IsPlayBoosAnimationState) EndMove();
    IsPlayCameraAni = IsPlayBoosAnimationState = true;
    auto& cameras = ShownCameras::Get();
    cameras.HideWidgets(CameraUser::Entrance);
    cameras.TakeWorld(CameraUser::Entrance);
    RestartCall(&CMoveCameraManager::OnBossAnimationPlayComplete, seconds);

    auto player = GetAgentPlayer();
    if (!player || !player->AttackManager->IsAutoFight) return;
    player->m_IsTriggerBossAnim = true;
    Ioo::User()->AutoAttackManager->AutoFightNO();
}

void CMoveCameraManager::OnBossAnimationPlayComplete() {
    Logger::LogStep("OnBossAnimationPlayComplete == D动画播放完成");
    if (!IsPlayBoosAnimationState) return;
    EndEntrance();
    auto player = GetAgentPlayer();
    if (player && std::exchange(player->m_IsTriggerBossAnim, false)) Ioo::User()->AutoAttackManager->AutoFightOK();
}

void CMoveCameraManager::EndEntrance() {
    CancelCalls(&CMoveCameraManager::OnBossAnimationPlayComplete);
    IsPlayCameraAni = IsPlayBoosAnimationState = IsMoveState = false;
    m_boosMoveInfo = nullptr;
    auto& cameras = ShownCameras::Get();
    cameras.HideWidgets(CameraUser::Entrance, false);
    cameras.TakeWorld(CameraUser::Entrance, false);
}
