/*
 * Builds the state and feature managers of the logged-in character, then keeps them in step with
 * logins, scene changes and frames. The constructor creates the managers and ClearData resets
 * state between characters. InitMainPlayerBaseInfo attaches the actor, and the methods that need
 * one test for it, since it can be null. Travel runs through shared fields: SetSeekData stores the
 * goal, TransferIds holds the route, and Update hands the goal to the actor. Messages that come
 * too early wait in a queue until InitMainMessage passes them on.
 */
#include "world/main_player_info.h"

#include "actors/agent_player.h"
#include "actors/drop_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/point_fly_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "effects/shake_manager.h"
#include "engine/base/ref.h"
#include "engine/input/input.h"
#include "features/activity_manager.h"
#include "features/auction_manager.h"
#include "features/danger_scene_boss_manager.h"
#include "features/dungeon_manager.h"
#include "features/fashion_manager.h"
#include "features/guild_manager.h"
#include "features/items/bag_manager.h"
#include "features/items/use_medicine_manager.h"
#include "features/life_skill_manager.h"
#include "features/mail_manager.h"
#include "features/player_setting_manager.h"
#include "features/reward_manager.h"
#include "features/team_manager.h"
#include "net/broadcast_msg_manager.h"
#include "net/candgs_msg.h"
#include "scene/cameras/move_camera_manager.h"
#include "sdk/local_notification_manager.h"
#include "shell/debug/gm_manager.h"
#include "story/films/movie_plot_manager.h"
#include "story/films/plot_model_manager.h"
#include "story/films/sequence_manager.h"
#include "story/missions/mission_manager.h"
#include "story/new_player_guide_manager.h"
#include "story/npc_chat_info.h"
#include "tables/data_table_manager.h"
#include "ui/load_prompt_manager.h"
#include "update/on_demand/web_bundle_prompt_manager.h"
#include "world/plane_manager.h"
#include "world/player_enter_game_info.h"
#include "world/player_revive_manager.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

// Several managers receive *this while the object is still being built. Those created further down
// are null at that moment, so a manager's constructor must not reach for them through this
// reference.
CMainPlayerInfo::CMainPlayerInfo(CSceneManager& sceneMng)
    : RoleAttribute(std::make_shared<::RoleAttribute>()),
      CacheSkilllvData(std::make_shared<decltype(CacheSkilllvData)::element_type>()),
      ShortcutSkills(std::make_shared<std::vector<int>>()),
      CapturePetList(std::make_shared<std::vector<Ref<Agent>>>()),
      m_SceneManager(sceneMng) {
    // Managers made with Add are attached to the scene manager's host object, the others are plain
    // shared objects owned through their pointers.
    auto& object = sceneMng.Host();
    MissionManager = std::make_shared<::MissionManager>(*this);
    NpcChatInfo = std::make_shared<::NpcChatInfo>();
    BagManager = std::make_shared<CBagManager>(*this);
    // The dungeon manager needs the settings.
    PlayerSettingManager = std::make_shared<CPlayerSettingManager>();
    DungeonManager = std::make_shared<CDungeonManager>(PlayerSettingManager);
    GetGMManager = std::make_shared<GmManager>();
    GetMailManager = std::make_shared<MailManager>(*this);
    GetReveiveManager = std::make_shared<PlayerReviveManager>();
    GetPlayerGuideManager = object.Add<CNewPlayerGuideManager>();
    GetMoviePlotManager = object.Add<CMoviePlotManager>();
    GetShakeManager = std::make_shared<CShakeManager>(sceneMng);
    GetMoveCameraManager = object.Add<CMoveCameraManager>();
    AutoAttackManager = object.Add<CAutoFightManager>();
    UseMedManager = std::make_shared<CUseMedicineManager>(*this);
    TransferIds = std::make_shared<std::vector<int>>();
    RewardManager = std::make_shared<CRewardManager>(*this);
    ActivityManager = std::make_shared<CActivityManager>();
    GuildManager = std::make_shared<CGuildManager>();
    DangerSceneBossMng = std::make_shared<CDangerSceneBossManager>();
    PointFlyManager = std::make_shared<CPointFlyManager>();
    PlotModelManager = object.Add<CPlotModelManager>();
    SequenceManager = object.Add<CSequenceManager>();
    LoadPromptManager = object.Add<CLoadPromptManager>();
    WebBundlePromptManager = object.Add<CWebBundlePromptManager>();
    DropManager = object.Add<CDropManager>();
    AuctionManager = object.Add<CAuctionManager>();
    FashionManager = object.Add<CFashionManager>();
    LifeSkillManager = object.Add<CLifeSkillManager>();
    PlaneManager = object.Add<CPlaneManager>();
    BroadcastMsgManager = object.Add<CBroadcastMsgManager>();
    TeamManager = object.Add<CTeamManager>();
    LocalNotificationManager = object.Add<CLocalNotificationManager>();
    // Local notifications are set up when the tables report that they have loaded, not here.
    DataTableManager::Instance().OnFinishLoadTable += {this, &CMainPlayerInfo::InitLocalNotification};
}

CMainPlayerInfo::~CMainPlayerInfo() = default;

void CMainPlayerInfo::InitLocalNotification() {
    LocalNotificationManager->Init();
}

void CMainPlayerInfo::InitMng() {
    GetShakeManager->InitShakeData();
}

// Starts a requested journey once. With TransferIds {5, 8}, target scene 30 and current scene 20,
// the 5 is dropped, {8} remains and the actor is sent towards scene 30. Were the player already in
// scene 30, the whole list would be emptied.
void CMainPlayerInfo::Update() {
    if (SelfSeek && IsSeekTarget() && m_AgentMainPlayer) {
        // Erasing the first element needs a non-empty list, which IsSeekTarget has just ensured.
        TransferIds->erase(TransferIds->begin());
        if (TargetSceneId == m_SceneManager.SceneID) TransferIds->clear();
        m_AgentMainPlayer->SetSeekTarget(TargetSceneId, TargetPos);
    }
    // The request counts for one call only. If it was made without an actor or a route it lapses
    // here and is not kept for a later frame.
    SelfSeek = false;
    AutoAttackManager->UpdateMoveTime();
}

void CMainPlayerInfo::ClearData() {
    Logger::Log("ClearData:::m_AgentMainPlayer = null::::");
    m_AgentMainPlayer = nullptr;
    GlobalDBID = 0;
    NotBindDiamond = BindCoin = 0;
    // Messages still waiting belong to the old character and must not reach the next one.
    m_QueueMainMessage = {};
    SelfSeek = false;
    TransferIds->clear();
    TargetPos = LeaderEndPos = Vector3::Zero;
    UserAreaMask = NoAreaMask;
    IsShowLeaderIcon = IsFlyWingBar = IsLockMode = false;
    m_LeaderArrow.End();
    MoviePlotID = PlotID = 0;
    IsOnRiding = false;
    CacheSkilllvData->Clear();
    // The effect is switched off while the handle still exists, because the next line gives it up.
    if (m_screenHpEff) m_screenHpEff->SetActive(false);
    m_screenHpEff = nullptr;
    // A new object replaces the old one, so whoever kept the earlier pointer still sees the old
    // values. Fetch it again after a clear.
    RoleAttribute = std::make_shared<::RoleAttribute>();

    // Calls ClearData on each argument from left to right. The managers themselves stay the same
    // objects, so pointers to them remain valid.
    auto clear = [](const auto&... managers) { (managers->ClearData(), ...); };
    clear(MissionManager, NpcChatInfo, BagManager, DungeonManager, GetGMManager, GetMailManager, GetReveiveManager,
          GetPlayerGuideManager, GetMoviePlotManager, GetShakeManager, GetMoveCameraManager, UseMedManager,
          RewardManager, ActivityManager, GuildManager, PlayerSettingManager, DangerSceneBossMng, BroadcastMsgManager,
          TeamManager);
}

// The actor is stored first, so that the steps below and the listeners of AttributeInited can
// already get it from GetCurPlayer.
void CMainPlayerInfo::InitMainPlayerBaseInfo(const Ref<AgentPlayer>& mainPlayer) {
    m_AgentMainPlayer = mainPlayer;
    Logger::Log("InitMainPlayerBaseInfo:::::::m_AgentMainPlayer::::" + (mainPlayer ? mainPlayer->Describe() : ""));
    UseMedManager->Initialize();
    InitScreenHpEff();
    EventDispatcher::TriggerEvent(Events::PlayerEvent::AttributeInited);
}

void CMainPlayerInfo::OnEnteredScene(bool isNewBody) {
    // The arrow is brought in line with its flag even when there is no actor yet, hence the null
    // test comes after it.
    if (IsShowLeaderIcon)
        CreateLeaderEffect();
    else
        CloseLeaderEffect();
    if (!m_AgentMainPlayer) return;
    // Read before the flag is reset: a new body that arrives with the flag set still resumes
    // fighting below, although its own flag is then false.
    bool fightsOn = m_AgentMainPlayer->BaseAttribute()->IsAutoFight;
    // The flag, which one body has handed on to the next, says nothing about later scenes.
    if (isNewBody) m_AgentMainPlayer->BaseAttribute()->IsAutoFight = false;
    if (fightsOn) return AutoAttackManager->AutoFightOK();
    // A journey that leads through this scene goes on.
    std::vector<int> route = *TransferIds;
    // The route is copied beforehand and written back afterwards, so stopping the fight cannot
    // cost the player the rest of the journey.
    AutoAttackManager->AutoFightNO();
    *TransferIds = route;
}

// The packet is unpacked into a temporary object, which then applies the values itself.
// SetMainBaseInfo must therefore come after Serialize.
void CMainPlayerInfo::DealMainPlayerInfo(const std::shared_ptr<ByteBuffer>& data) {
    engine::Need(data);
    CPlayerEnterGameInfo info;
    info.Serialize(*data);
    info.SetMainBaseInfo();
}

bool CMainPlayerInfo::IsPlane() const {
    return RoleAttribute->PlaneID > 0;
}

// The queue shares the buffer with the caller and does not copy its bytes, so the buffer should
// not be reused before the message is handled.
void CMainPlayerInfo::AddMainMessage(uint16_t event, const std::shared_ptr<ByteBuffer>& data) {
    engine::Need(data);
    m_QueueMainMessage.push({event, data});
}

// The count is taken once at the start. If three messages wait and one is queued again, the loop
// ends after three rounds with that one left, whereas looping until the queue is empty would never
// finish.
void CMainPlayerInfo::InitMainMessage() {
    // A message whose object is still missing is queued again, and waits for the next time.
    for (size_t left = m_QueueMainMessage.size(); left > 0; --left) {
        // The entry is copied out and removed before it is handled, so a message queued again
        // joins the end as a new entry.
        auto [event, data] = m_QueueMainMessage.front();
        m_QueueMainMessage.pop();
        // Messages with another event number are taken off the queue without effect.
        if (event == GMI_STOC_ABNORMITY_DATA) m_SceneManager.UpdataBuffData(event, data);
    }
}

// Drops the old route, so the transfer points of a new one have to be added after this call. While
// the list is empty, Update does not start the journey.
void CMainPlayerInfo::SetSeekData(bool isSelfSeek, int targetSceneId, const Vector3& targetPos) {
    TransferIds->clear();
    SelfSeek = isSelfSeek;
    TargetSceneId = targetSceneId;
    TargetPos = targetPos;
}

// The wish is remembered even when no effect object exists yet, so it can be read through
// AutoSeekEffectIsOn later.
void CMainPlayerInfo::SetAutoSeekEffectIsOn(bool on) {
    m_AutoSeekEffectIsOn = on;
    if (AutoSeekEffect) AutoSeekEffect->SetActive(on);
}

void CMainPlayerInfo::OnSetPlayerNavMesh(int monsterLayer, bool isOpen) {
    if (m_AgentMainPlayer) m_AgentMainPlayer->OnSetPlayerNavType(monsterLayer, isOpen);
}

// Reports one key at most, with Enter before Up before Down: if Enter and Up go down in the same
// frame, the result is "Return". Without any of them it is the text "none", not an empty string.
std::string CMainPlayerInfo::GetKeyBoardValue() const {
    using engine::Key;
    const auto& input = engine::Single<engine::Input>();
    if (input.WentDown(Key::Enter)) return "Return";
    if (input.WentDown(Key::Up)) return "UpArrow";
    if (input.WentDown(Key::Down)) return "DownArrow";
    return "none";
}
