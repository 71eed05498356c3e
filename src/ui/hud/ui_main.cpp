/*
 * Runs the main screen's buttons and marks for mounting, flying and automatic fighting, and lets
 * the screen be folded away. Start hooks its methods into the user object and the buttons, then
 * shows the main player's state; m_bCreateSuccess, set last, lets OnEnable repeat that and Update
 * begin the advance loading. Clicks and keys lead to the same handlers, which send a request or
 * show a tip. OnClickHideMainPanel and Unfold are a pair that moves the show button and hides or
 * restores the actors' displays and the SDK's UI. A routine keeps reporting the last ping value to
 * the script.
 */
#include "ui/hud/ui_main.h"

#include "actors/agent_player.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/touch_events.h"
#include "features/player_setting_manager.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "scene/cameras/alter_camera.h"
#include "scene/map_manager.h"
#include "scene/touch_input_provider.h"
#include "scripting/flow_tips.h"
#include "scripting/lua_helper.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/mounts.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_hud.h"
#include "ui/hud/ui_main_skill_view.h"
#include "world/creation/load_order_manager.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Format;
using engine::Ref;

namespace {

constexpr int RideWaitText = 1545;
constexpr float NetworkReportSeconds = 5;
constexpr int FramesBetweenLoadAttempts = 50;
constexpr float AdvanceLoadingDelay = 0.5f;

// The tip that says why the player can neither mount nor dismount now; null when he can.
const char* RideObstacle(const AgentPlayer& player, const Ref<CPlayerWing>& wing) {
    // The first obstacle found decides the tip, so the order of these checks matters when several
    // hold at once.
    if (wing && !wing->IsMovement()) return "ENUM_CANNOTUSERIDE_FLYANDDOWN";
    if (player.SkillMng->IsClickWing) return "ENUM_CANNOTUSERIDE_FLYING";
    if (const auto& map = Ioo::SceneManager()->MapInfo; map && map->IsForbidMount()) return "ENUM_CANNOTUSERIDE_SCENE";
    const RoleAttribute& role = *player.RoleAttribute;
    if (role.IsChangeModelState() || role.IsChangeModelIng) return "ENUM_CANNOTUSERIDE_CHANGINGMODEL";
    if (player.WorldState->GetBool(PropKey::Fly)) return "ENUM_CANNOTUSERIDE_FLYANDDOWN";
    // A mounted player who gets this far may dismount. Fighting and a missing mount only stand in
    // the way of getting on.
    if (role.IsOnRide) return nullptr;
    if (role.GetAttackState()) return "ENUM_CANNOTUSERIDE_FIGHTING";
    return role.MountID == 0 ? "ENUM_CANNOTUSERIDE_NOTSETMOUNTID" : nullptr;
}

std::optional<CSceneResourceLoad::ELoadSpeedLevel> AdvanceLoadingSpeed(CPlayerSettingManager::GameQualityLevel device) {
    using Device = CPlayerSettingManager::GameQualityLevel;
    using Speed = CSceneResourceLoad::ELoadSpeedLevel;
    if (device == Device::TYPE_GAME_LEVEL_High) return Speed::TypeHight;
    if (device == Device::TYPE_GAME_LEVEL_Middle) return Speed::TypeMiddle;
    if (device == Device::TYPE_GAME_LEVEL_Low) return Speed::TypeLow;
    // For any other level the caller sets no loading step.
    return std::nullopt;
}

}  // namespace

void CUIMain::Start() {
    Connect();
    InitShow();
    SetObjectState(m_ObjectCameraAngle, true);
    InitMultiHit();
    auto user = Ioo::User();
    user->AutoSeekEffect = m_autoSeekEffect;
    SetObjectState(m_autoSeekEffect, user->AutoSeekEffectIsOn());
    StartNetworkReports();
    m_bCreateSuccess = true;
}

void CUIMain::Connect() {
    auto user = Ioo::User();
    user->InitMainPanelShow = {this, &CUIMain::InitShow};
    user->DelegateSetMainPanelCollectButtonState = {this, &CUIMain::InitSkillShow};
    user->MainPanelRefreshPingValue = {this, &CUIMain::RefreshPingValue};
    user->DelegateSetMainPanelFlyState = {this, &CUIMain::OnSetFlyShow};
    user->DelegateSetMainPanelRideState = {this, &CUIMain::OnSetRideShow};
    user->OnMultiHit = {this, &CUIMain::OnMultiHitAdd};
    user->AutoAttackManager->PlayAutoFightEffect = {this, &CUIMain::PlayAutoFightEffect};
    user->AutoAttackManager->StopAutoFightEffect = {this, &CUIMain::StopAutoFightEffect};
    auto onClick = [this](const Object& button, void (CUIMain::*handler)(const Object&)) {
        // A button that the template does not have is left out.
        if (button) engine::EventListener::Of(button)->Click = engine::Callback<Object>(this, handler);
    };
    onClick(m_ObjectCameraAngle, &CUIMain::CameraDefaultAngle);
    onClick(m_WingFly, &CUIMain::OnClickFly);
    onClick(m_AutoFight, &CUIMain::OnAutoFightClick);
    onClick(m_rideButton, &CUIMain::OnRideClick);
    onClick(m_HideMainPanel, &CUIMain::OnClickHideMainPanel);
    onClick(m_ShowMainPanel, &CUIMain::OnClickShowMainPanel);
}

void CUIMain::OnEnable() {
    // The screen may be switched on by something other than its show button; the fold is undone
    // then too.
    Unfold();
    // Until Start is through, it does this set-up itself, after Connect.
    if (!m_bCreateSuccess) return;
    InitShow();
    StartNetworkReports();
}

void CUIMain::Update() {
    UpdateAdvanceLoading();
    // A key does nothing while its button is hidden, or lies behind another panel, such as a question.
    auto presses = [this](bool key, const Object& button) {
        // A missing button does not count as hidden; IsCovered alone decides then.
        if (!key || (button && !button->ActiveInTree())) return false;
        return !engine::Single<engine::TouchEvents>().IsCovered(button, Host());
    };
    const auto& input = engine::Single<engine::Input>();
    // Mounting answers to the press and flying to the release. When both fall in one frame, only
    // mounting is handled.
    if (presses(input.WentDown(engine::Key::Z), m_rideButton))
        OnRideClick(m_rideButton);
    else if (presses(input.WentUp(engine::Key::X), m_WingFly))
        OnClickFly(m_WingFly);
}

void CUIMain::OnDestroy() {
    // A screen destroyed while folded away still has to bring back the actors' displays and the
    // SDK's UI.
    Unfold();
    if (m_MainAgentPlayer && m_MainAgentPlayer->AttackManager->IsAutoFight) {
        StopAutoFightEffect();
        // At the end of the run automatic fighting can be gone before the screen.
        auto user = Ioo::User();
        if (user && user->AutoAttackManager) user->AutoAttackManager->AutoFightNO();
    }
    LuaHelper::StopSkillCDAndMpHpCoroutines();
}

void CUIMain::Init() {
    auto player = Ioo::MainPlayer();
    m_CPlayerWingOpen = player ? player->PlayerWingOpen : nullptr;
    // While the screen is folded away, only this button brings it back.
    if (Host().Active()) SetObjectState(m_ShowMainPanel, false);
}

void CUIMain::InitShow() {
    auto player = Ioo::MainPlayer();
    if (!player) return Logger::LogError("MainAgentPlayer为null, 技能切换可能导致不刷新");
    m_MainAgentPlayer = player;
    // Each life of the actor has a skill book of its own.
    player->SkillMng->SetWingStateAfter = {this, &CUIMain::InitWingShow};
    Init();
    // This comes before InitWingShow, because it reads the unlock level that InitWingShow compares
    // with the player's level.
    InitSkillShow();
    OnSetRideShow(player->RoleAttribute->IsOnRide);
    InitWingShow(player->SkillMng->IsClickWing);
    SetObjectState(m_AutoFightEffect, player->AttackManager->IsAutoFight);
}

void CUIMain::InitSkillShow() {
    if (m_SkillView) m_SkillView->InitSkillShow();
    if (!Ioo::MainPlayer()) return;
    m_iLevelUnlockWing = LuaScriptMgr::Instance().Read("G_OpenWingLevel").ToInt();
    OnSetFlyShow(true);
}

void CUIMain::OnSetFlyShow(bool clickFlyState) {
    auto player = Ioo::MainPlayer();
    if (!player) return;
    // The argument can hide the button but not force it into view: with an unlock level of 30, a
    // player of level 29 does not see it even when true is passed.
    bool canFly = !player->RoleAttribute->IsChangeModelState() && player->RoleAttribute->Level >= m_iLevelUnlockWing;
    SetObjectState(m_WingFly, canFly && clickFlyState);
}

void CUIMain::InitWingShow(bool bState) {
    auto player = Ioo::MainPlayer();
    // For a player of sufficient level only the selection mark changes; whether the button itself
    // is shown is left to OnSetFlyShow.
    if (player && m_WingFly && player->RoleAttribute->Level >= m_iLevelUnlockWing)
        SetObjectState(m_flyButtonSelect, bState);
    else
        OnSetFlyShow(false);
    // Looked up once, as 0 means not yet known. OnClickFly shows this tip to a player without
    // wings.
    if (m_SysFlowTipsEventIDNoWing == 0) m_SysFlowTipsEventIDNoWing = FlowTipId("ENUM_EVENT_SKILL_NOT_WING");
}

void CUIMain::OnSetRideShow(bool clickRideState) {
    SetObjectState(m_rideButtonSelect, clickRideState);
}

void CUIMain::PlayAutoFightEffect() {
    SetObjectState(m_AutoFightEffect, true);
}

void CUIMain::StopAutoFightEffect() {
    SetObjectState(m_AutoFightEffect, false);
}

void CUIMain::OnRideClick(const Object&) {
    auto player = Ioo::MainPlayer();
    if (!player) return;
    if (const char* obstacle = RideObstacle(*player, m_CPlayerWingOpen)) {
        ShowFlowTip(FlowTipId(obstacle));
    } else if (player->RoleAttribute->IsOnRide) {
        player->RideMountManager->SendGetOnMountMsg(false);
        // The pause before the next mounting counts from this request, not from the moment when
        // IsOnRide turns false.
        m_downRideTime = engine::App::Get().Clock.Now();
    } else {
        GetOnMount(*player);
    }
}

void CUIMain::GetOnMount(AgentPlayer& player) const {
    float pause = Constant<float>(CTableDefine::NextOnRideCD);
    float elapsed = engine::App::Get().Clock.Now() - m_downRideTime;
    if (elapsed <= pause) {
        // With a pause of 5 seconds and 2 elapsed, the tip names 3 seconds. With 4.9 elapsed the
        // rest comes to 0, so no tip is shown, but the click is still refused.
        int secondsLeft = engine::ToInt32(pause - elapsed);
        if (secondsLeft >= 1) CallLua("ShowSystemFlowTips", {Format(Text(RideWaitText), secondsLeft), 0});
        return;
    }
    int mount = player.RoleAttribute->MountID;
    // A mount without a table row is logged and no request is sent.
    if (!Row<CMounts>(mount)) return Logger::LogError(Format("当前坐骑表中不存在此坐骑ID的数据:::::{0}", mount));
    player.RideMountManager->SendGetOnMountMsg(true);
}

void CUIMain::OnClickFly(const Object&) {
    // The player's wings may have come, or been exchanged, since the screen was set up.
    Init();
    if (m_CPlayerWingOpen) return m_CPlayerWingOpen->OnClickWing();
    ShowFlowTip(m_SysFlowTipsEventIDNoWing);
}

void CUIMain::OnAutoFightClick(const Object&) {
    auto autoFight = Ioo::User()->AutoAttackManager;
    if (!Ioo::MainPlayer()) return;
    // The effect object doubles as the on/off state, which PlayAutoFightEffect and
    // StopAutoFightEffect keep up to date. It has to be set for a click to end automatic fighting.
    if (m_AutoFightEffect && m_AutoFightEffect->Active()) return autoFight->AutoFightNO();
    // Following ends before automatic fighting begins.
    if (AskLua("EveryDayTaskManager.GetIsCamionFollow").ToBool()) Ioo::MainPlayer()->DelCamionFollow();
    autoFight->AutoFightOK();
}

void CUIMain::OnClickHideMainPanel(const Object&) {
    // The show button must leave the screen before the screen is switched off; as a child of it,
    // it would vanish along with it.
    if (m_ShowMainPanel) m_ShowMainPanel->Placement().SetParent(Placement().Parent());
    Host().SetActive(false);
    SetObjectState(m_ShowMainPanel, true);
    m_IsFoldedAway = true;
    if (auto displays = UIHUDManager::Instance()) displays->FoldAway(true);
    CSDKManager::HideSDKUI();
}

void CUIMain::OnClickShowMainPanel(const Object&) {
    Host().SetActive(true);
    // If enabling the screen has already unfolded it, this call finds the flag cleared and does
    // nothing.
    Unfold();
}

void CUIMain::Unfold() {
    // The flag is cleared at once, so OnEnable, OnDestroy and the button can all call this and
    // only the first call after a fold has an effect.
    if (!std::exchange(m_IsFoldedAway, false)) return;
    SetObjectState(m_ShowMainPanel, false);
    // The button's former parent is not remembered; it is put beside the hide button instead.
    if (m_ShowMainPanel && m_HideMainPanel)
        m_ShowMainPanel->Placement().SetParent(m_HideMainPanel->Placement().Parent());
    if (auto displays = UIHUDManager::Instance()) displays->FoldAway(false);
    CSDKManager::ShowSDKUI();
}

void CUIMain::CameraDefaultAngle(const Object&) {
    auto player = Ioo::MainPlayer();
    if (player && player->TouchInput && player->TouchInput->AlterCamera)
        player->TouchInput->AlterCamera->SetCameraDefaultAngle();
}

void CUIMain::RefreshPingValue(double value) {
    // Kept even when the label is not updated, since CheckNetWorkState reports it.
    m_curPingValue = value;
    bool isOnline = engine::Single<engine::Device>().Reachability != engine::Reachability::None;
    if (Constants::Instance().IsShowPingValue && isOnline)
        hud::SetText(m_pingValueLabel, Format("PING {0}", engine::ToInt32(value)));
}

void CUIMain::StartNetworkReports() {
    // The earlier routine is stopped first; otherwise each enabling would add another loop and the
    // script would get several reports per interval.
    StopRoutine(m_NetworkReports);
    m_NetworkReports = StartRoutine(CheckNetWorkState());
}

engine::Routine CUIMain::CheckNetWorkState() {
    while (true) {
        // The wait comes first, so the script gets its first report 5 seconds after the start. The
        // value is read after the wait and is therefore the latest one.
        co_await engine::Seconds(NetworkReportSeconds);
        CallLua("Main_MiddleBottom.InitNetworkState", {engine::ToInt32(m_curPingValue)});
    }
}

void CUIMain::UpdateAdvanceLoading() {
    m_iUpdateTime = engine::WrappingAdd(m_iUpdateTime, 1);
    // At each multiple of 50, such as 50 or 100, loading is asked for again until OnBeforehandLoad
    // has gone through.
    if (m_iUpdateTime % FramesBetweenLoadAttempts == 0 && !m_bResourceLoadSuccess) m_bFirstLoadResource = true;
    // The request stays set while the screen is not ready or there is no player, so it is served
    // in the first frame in which both are there. Clearing it then keeps one request from
    // scheduling a call in each frame.
    if (!m_bCreateSuccess || !m_bFirstLoadResource || !Ioo::MainPlayer()) return;
    m_bFirstLoadResource = false;
    RestartCall(&CUIMain::OnBeforehandLoad, AdvanceLoadingDelay);
}

void CUIMain::OnBeforehandLoad() {
    // A screen that is not running when the delay ends leaves m_bResourceLoadSuccess unset, so a
    // later multiple of 50 frames asks again.
    if (!Running()) return;
    m_bResourceLoadSuccess = true;
    auto scene = Ioo::SceneManager();
    if (const auto& map = scene->GetMapManager()) StartRoutine(map->SetSceneMovePoint(this));
    Logger::Log("OnBeforehandLoad::::::TypeAdvancedLoadResource");

    CSceneResourceLoad::CloadProgressInfo step;
    step.CompnentType = CLoadProgress::ECompnentType::TypeHasNoProgressBar;
    step.LoadType = CSceneResourceLoad::ELoadType::TypeAdvancedLoadResource;
    if (auto speed = AdvanceLoadingSpeed(scene->UserInfo()->PlayerSettingManager->GetCurrentModileSetting()))
        scene->GetSceneResLoadMng()->SetLoadProgress(step, *speed);
    using Kind = CLoadOrderManager::ELoadResourceType;
    // The resources are requested even when no speed was found and no step was set above.
    scene->LoadOrderMng()->OnSetResourcesData(scene->SceneID, nullptr, Kind::TypeCommonOtherResource,
                                              Kind::TypeSceneOtherResource);
}
