// The loading once the world is there: the panels of the new scene, and where the player goes from here.
#include "actors/agent_player.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/members/type_of.h"
#include "engine/widgets/slider.h"
#include "features/activity_manager.h"
#include "features/dungeon_manager.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "story/missions/mission_manager.h"
#include "ui/panel_jump_manager.h"
#include "ui/panel_manager.h"
#include "ui/ui_loading.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Format;

namespace {

// The first result of a script function; nil without one.
engine::Value Ask(const std::string& function) {
    // CallLua may yield no results at all or an empty list; both come out as nil, so front() is
    // only read where an entry exists.
    auto results = CallLua(function);
    return results && !results->empty() ? results->front() : engine::Value();
}

// Compares the answer as text, without regard to case or outer spaces: " True " counts, "1" does
// not. IsTrue converts the value instead.
bool ReadsTrue(const engine::Value& value) {
    return engine::LowerCase(engine::Trim(value.ToText())) == "true";
}

// Scripts may answer with a number instead of a boolean.
bool IsTrue(const engine::Value& value) {
    try {
        return value.ToBool();
    } catch (const engine::ConversionError&) {
        // An answer that cannot be converted counts as a no and does not break off the loading.
        return false;
    }
}

}  // namespace

// Called when the main player is there, and when all objects are; only the first call counts.
void CUILoading::LoadResourceUI() {
    // The flag is set before the events and scripts below run, so a call that comes back in
    // through them returns here.
    if (m_bLoadUIExecute) return;
    m_bLoadUIExecute = true;
    SetBar(0.9f);
    Logger::Log("LoadResourceUI:::::::");
    m_SceneMng->GetSceneResLoadMng()->SetLoadProgress(
        {CLoadProgress::ECompnentType::TypeSlider, 0.05f, slider, CSceneResourceLoad::ELoadType::TypeUIPrefab, nullptr},
        CSceneResourceLoad::ELoadSpeedLevel::TypeSingleFile);
    EventDispatcher::TriggerEvent(Events::PlaneEvent::PlayerLoadFinish);
    if (!m_SceneMng->isAlreadyInGame) TellFirstScene();
    OpenPanelOfSituation();
    Logger::Log("写入主界面完成后回调打开界面完成");
    // From here the panels follow one another: the finish of the effects panel asks for the main
    // panel, whose finish opens the panels still needed. Only then is the server told.
    CreatePanel(ENUM_PANEL_EFFECTSPANEL, &CUILoading::CreateEffectFinish);
}

// Sets the flag that LoadResourceUI tests, so later scenes skip these steps for as long as it
// stays set.
void CUILoading::TellFirstScene() {
    m_SceneMng->isAlreadyInGame = true;
    User().MissionManager->InitAllMissionsState();
    CallLua("CreateAndSelectRoleScene.ShutDown");
    CallLua("RedHintMng.ServerSendInitAllSysDataOK");
    CallLua("Event.DispatchEvent", {"OnFirstInGame"});
}

// The scripts open that panel as if the server had asked for it.
void CUILoading::OpenPanelOfSituation() {
    // Must come before the choice below: in a battlefield scene the pending revive is dropped, and
    // the next case that applies gets its turn.
    if (ReadsTrue(Ask("BattleFieldManager.IsInBattleFieldScene"))) m_SceneMng->needCreatePlayerRevive = false;
    int panel = ENUM_PANEL_NONE;
    // The first case that applies wins. With a revive pending and a MoviePlotID of 3, only the
    // revive panel is asked for.
    if (m_SceneMng->needCreatePlayerRevive)
        panel = ENUM_PANEL_PLAYERREVIVEPANEL;
    else if (User().MoviePlotID >= 1)
        panel = ENUM_PANEL_MOVIEPLOTPANEL;
    else if (User().RoleAttribute->BirthType == 1)
        panel = ENUM_PANEL_CAMERATYPECHANGEPANEL;
    if (panel == ENUM_PANEL_NONE) return;
    auto body = std::make_shared<ByteBuffer>();
    body->WriteInt(panel);
    body->WriteUInt(0);
    CallLua("network.OnSocket", {int(GMI_STOC_OPEN_PLAYER_PANEL), body});
}

// A panel that exists stays as it is.
void CUILoading::CreatePanel(int panelID, void (CUILoading::*finish)(const Object&)) {
    // For an existing panel the finish runs at once, inside this call; otherwise it runs once the
    // queued panel is created. Code behind a call of CreatePanel must therefore not count on
    // either order.
    if (Object panel = m_PanelMng->GetPanel(panelID)) return (this->*finish)(panel);
    CPanelManager::Queue(std::make_shared<CPanelManager::PanelData>(
        panelID, true, nullptr, -1, CPanelManager::PanelData::EventHandleCreateFinish(this, finish)));
}

void CUILoading::CreateEffectFinish(const Object& /*UIObject*/) {
    CreatePanel(ENUM_PANEL_MAIN, &CUILoading::CreateMainFinish);
}

void CUILoading::CreateMainFinish(const Object& UIObject) {
    Logger::Log(Format("CreateMainFinish::::UIObject::::{0}", UIObject));
    // The rest of the loading hangs on this callback: the server's notice and the removal of the
    // loading object both start in CreateNeedOpenPanelFinish.
    m_PanelMng->JumpMng->AfterLoadSceneOpenPanels({this, &CUILoading::CreateNeedOpenPanelFinish});
    EventDispatcher::TriggerEvent(Events::UIEvent::LoadMainFinish);
}

void CUILoading::CreateNeedOpenPanelFinish() {
    Logger::Log("CreateNeedOpenPanelFinish:::::主界面创建完成回调");
    m_SceneMng->OpenPanelSendByServer();
    // Cleared after the call, so that what was registered for this scene does not run again at the
    // end of the next loading.
    m_SceneMng->OpenPanelSendByServer = nullptr;
    SendServerLoadFinish();
    Logger::Log("CreateNeedOpenPanelFinish::::SendServerLoadFinish::::通知服务器场景加载完成");
    GoOnWithTravel();
    // Comes last, when the server has been told and the player's travel has been taken up again.
    Begin(SetDeleteObject());
}

// The message consists of its number alone, with no body.
void CUILoading::SendServerLoadFinish() {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteShort(GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE);
    Ioo::NetworkManager()->SendMessage(message);
}

// The player may have come here on the way to an activity or to a mission.
void CUILoading::GoOnWithTravel() {
    CActivityManager& activities = *User().ActivityManager;
    auto player = User().GetCurPlayer();
    if (activities.IsSeekEvent && activities.SceneID == m_SceneMng->SceneID && player)
        player->SetSeekTarget(activities.SceneID, activities.m_bossPos);
    // Cleared whether or not the target was set. A seek meant for scene 12 that ends up in scene 7
    // is dropped and does not wake up in a later scene.
    activities.IsSeekEvent = false;

    if (IsTrue(Ask("VipManager.CheckIsTargetPos"))) {
        // Text that is no number gives an empty optional, which equals no scene ID, so the mission
        // is not traced then.
        auto scene = engine::TryParse<int>(Ask("VipManager.GetTargetPosSceneID").ToText());
        if (scene == m_SceneMng->SceneID) User().MissionManager->TraceCurMission();
    }
    CallLua("VipManager.SetIsTargetPos");
}

// While a movie plot is set, neither the automatic fight nor the mission goes on.
void CUILoading::LetPlayerGoOn() {
    if (User().MoviePlotID >= 1) return;
    Logger::Log("SetDeleteObject::::m_SceneMng.UserInfo.MoviePlotID:::::" + std::to_string(User().MoviePlotID));
    User().DungeonManager->CheckAutoFight();
    // The automatic fight has been checked for every scene by now; the mission is only taken up
    // again outside a Fuben, and only if it was being traced.
    if (!User().MissionManager->IsMissionTrace || m_SceneMng->IsInFuben()) return;
    Logger::Log("SetDeleteObject::::TraceCurMission():::::");
    User().MissionManager->TraceCurMission();
}

void CUILoading::Leave() {
    engine::Destroy(&Host());
    // A static call, which needs nothing of the object given up above.
    CSDKManager::ShowSDKUI();
}
