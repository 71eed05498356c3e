#include "story/films/movie_plot_manager.h"

#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/slow_motion.h"
#include "behaviour/move_execute_manage.h"
#include "combat/buffer_manage.h"
#include "combat/buffer_property_effect.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/base/format.h"
#include "engine/sequencer/sequencer.h"
#include "features/dungeon_manager.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scene/cameras/shown_cameras.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "story/films/movie_plot_event.h"
#include "story/films/sequence_events.h"
#include "story/films/sequence_manager.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/filmdata_info.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_manager.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// The film of new players: the publisher counts who has seen it.
constexpr int OpeningFilm = 10010;
constexpr const char* CloseFilmPanel = "MoviePlotPanel.ClosetPanel";
// The film's panel may be on its way for so long before it is asked for again.
constexpr float SecondsUntilAskedAgain = 0.5f;
// How long a panel that is left from the film before may take to start this one.
constexpr float LongestSilence = 2;

// The main player's buffs; null while he has no actor.
std::shared_ptr<CBufferManage> BuffsOfViewer() {
    auto player = Ioo::MainPlayer();
    return player ? player->AttributeEffect->BuffManager : nullptr;
}

}  // namespace

template <class Visit>
void CMoviePlotManager::ForEachListener(const Visit& visit) {
    auto listener = [&]<class... A>(const char* event, void (CMoviePlotManager::*method)(A...)) {
        visit(event, engine::Callback<A...>(this, method));
    };
    listener(MoviePlotEvent::Awake, &CMoviePlotManager::OnPlotAwake);
    listener(MoviePlotEvent::Start, &CMoviePlotManager::OnPlotStart);
    listener(MoviePlotEvent::Skip, &CMoviePlotManager::OnPlotSkip);
    listener(MoviePlotEvent::End, &CMoviePlotManager::OnPlotEnd);
    listener(Events::PlotDialogEvent::Show, &CMoviePlotManager::OnShowDialog);
    listener(Events::PlotDialogEvent::Hide, &CMoviePlotManager::OnHideDialog);
    listener(Events::UIEvent::LoadMainFinish, &CMoviePlotManager::OnLoadMainFinish);
}

void CMoviePlotManager::Start() {
    ForEachListener([]<class... A>(const char* event, const engine::Callback<A...>& listener) {
        EventDispatcher::AddEventListener<A...>(event, listener);
    });
}

void CMoviePlotManager::OnDestroy() {
    ForEachListener([]<class... A>(const char* event, const engine::Callback<A...>& listener) {
        EventDispatcher::RemoveEventListener<A...>(event, listener);
    });
}

void CMoviePlotManager::OnPlotAwake(std::shared_ptr<ByteBuffer> buffer) {
    if (buffer) Ioo::User()->MoviePlotID = buffer->ReadInt();
    IsPlotAwake = true;
    if (!buffer) return;
    IsMoviePlot = true;
    if (IsLoadMainFinish) ReadyPlayPlot();
}

void CMoviePlotManager::OnLoadMainFinish() {
    IsLoadMainFinish = true;
    if (IsPlotAwake) ReadyPlayPlot();
}

void CMoviePlotManager::GetPlotData() {
    m_FilmDataInfo = Row<CFilmdataInfo>(Ioo::User()->MoviePlotID);
    if (m_FilmDataInfo) m_PlotType = m_FilmDataInfo->Type;
}

void CMoviePlotManager::ReadyPlayPlot() {
    GetPlotData();
    Ioo::User()->SequenceManager->Stop();
    m_Sequencer = nullptr;
    m_PlayingId = 0;
    m_IsPrepared = true;
    EndSlowMotion();
    HaltPlayer();
    if (m_PlotType == FullFilm) ClearScreen();
    IsPlotAwake = false;
    StopRoutine(m_Opening);
    m_Opening = StartRoutine(OpenPanel());
}

// The panel answers with "MoviePlotEvent.Start". A panel that opens at the same time may shut it out, so it is asked
// for again.
engine::Routine CMoviePlotManager::OpenPanel() {
    auto panels = Ioo::PanelManager();
    const auto& clock = engine::App::Get().Clock;
    bool isOfAnother = panels->IsExistsPanel(ENUM_PANEL_MOVIEPLOTPANEL);
    float latestStart = clock.Now() + LongestSilence, next = clock.Now() + SecondsUntilAskedAgain;
    panels->CreatePanel(ENUM_PANEL_MOVIEPLOTPANEL, true);
    while (true) {
        co_await engine::NextFrame();
        if (!m_IsPrepared || Ioo::User()->SequenceManager->IsPlaying()) co_return;
        // The panel's scripts may start a film only when the panel is made or opens, or take this film for the last
        // one.
        if (isOfAnother && m_PlayingId == 0 && clock.Now() >= latestStart) {
            isOfAnother = false;
            CallLua(CloseFilmPanel);
            next = clock.Now();
        }
        if (!panels->IsExistsPanel(ENUM_PANEL_MOVIEPLOTPANEL) && clock.Now() < next) continue;
        next = clock.Now() + SecondsUntilAskedAgain;
        panels->OpenPanel(ENUM_PANEL_MOVIEPLOTPANEL, true, nullptr, -1);
    }
}

void CMoviePlotManager::HaltPlayer() const {
    auto player = Ioo::MainPlayer();
    if (!player) return;
    // A walk that was ordered in this frame has not begun, and no stop would take its path away.
    if (player->AutoMovePath)
        player->MoveBreak();
    else
        player->AgentOrderMng->CreateOrderStop();
    player->IsSeek = false;
    if (m_PlotType == FullFilm) player->RideMountManager->StateChangeGetOffMount();
}

// The player may have steered on while the film's panel loaded. Its scripts hide him now, in the middle of a step, and
// for the servers and the other players he would run on.
void CMoviePlotManager::TellWherePlayerStands() {
    auto player = Ioo::MainPlayer();
    if (player && player->AgentPlayerEvent->m_IsMove) player->AgentPlayerEvent->EventMoveOrStop(false);
}

void CMoviePlotManager::ClearScreen() {
    m_IsScreenCleared = true;
    HideBuffEffects();
    for (int panel : {ENUM_PANEL_EFFECTSPANEL, ENUM_PANEL_FIGHTVALUESHOWPANEL})
        Ioo::PanelManager()->DisablePanel(panel, -1, true);
    CSDKManager::HideSDKUI();
}

void CMoviePlotManager::RestoreScreen() {
    m_IsScreenCleared = false;
    ShowBuffEffects();
    auto panels = Ioo::PanelManager();
    if (!panels->IsOpenPanel(ENUM_PANEL_EFFECTSPANEL)) panels->CreatePanel(ENUM_PANEL_EFFECTSPANEL, true);
    CSDKManager::ShowSDKUI();
}

void CMoviePlotManager::HideBuffEffects() {
    if (auto buffs = BuffsOfViewer()) buffs->HideBuffEffects();
}

void CMoviePlotManager::ShowBuffEffects() {
    if (auto buffs = BuffsOfViewer()) buffs->ShowBuffEffects();
}

void CMoviePlotManager::OnPlotStart() {
    // The panel was opened for the scene that is being left.
    if (Ioo::User()->LoadPromptManager->IsPreparing()) return;
    GetPlotData();
    if (!m_FilmDataInfo) {
        Logger::LogError(engine::Format("当前剧情Id：{0} 不存在,请检查您的配置信息!", Ioo::User()->MoviePlotID));
        return OnPlotEnd();
    }
    if (m_PlotType == FullFilm) TellWherePlayerStands();
    CallLua("MoviePlotPanel.SetPlotType", {m_PlotType});
    m_PlayingId = Ioo::User()->MoviePlotID;
    Ioo::User()->SequenceManager->Play(m_PlayingId);
}

void CMoviePlotManager::OnShowDialog(std::shared_ptr<CPlotDialogInfo> info, engine::Ref<engine::Sequencer> sequencer,
                                     float skipTime) {
    m_Sequencer = sequencer;
    m_SkipTime = skipTime;
    CallLua("MoviePlotPanel.ShowPlotDialog", {info});
}

void CMoviePlotManager::OnHideDialog() {
    m_Sequencer = nullptr;
    m_SkipTime = 0;
    CallLua("MoviePlotPanel.HidePlotDialog");
}

void CMoviePlotManager::OnPlotSkip() {
    if (m_Sequencer) m_Sequencer->SetTime(m_SkipTime);
}

int CMoviePlotManager::NextFilm() const {
    int asked = Ioo::User()->MoviePlotID;
    return IsPlotAwake || asked != m_PlayingId ? asked : 0;
}

void CMoviePlotManager::OnPlotEnd() {
    int& film = Ioo::User()->MoviePlotID;
    int next = 0;
    // Ends the film that plays, and keeps a newer request.
    if (m_PlayingId != 0) {
        next = NextFilm();
        film = std::exchange(m_PlayingId, 0);
    }
    GetPlotData();
    m_IsPrepared = false;
    IsMoviePlot = IsPlotAwake = next != 0;
    RestoreWorld();
    if (film == OpeningFilm) CSDKManager::EventHook("watched-first-movie");
    AllPlotComplete(next);
}

void CMoviePlotManager::RestoreWorld() {
    if (auto player = Ioo::MainPlayer()) player->IsSeek = true;
    // The film's scripts may have halted the camera's rig, and hidden the world.
    ShownCameras::Get().TakeWorld(CameraUser::Script, false);
    SetObjectState(Ioo::SceneManager()->CreateBrObjectManager->ObjectParent, true);
}

void CMoviePlotManager::AllPlotComplete(int next) {
    CMainPlayerInfo& user = *Ioo::User();
    if (m_PlotType == FullFilm || m_IsScreenCleared) RestoreScreen();
    if (m_PlotType == FullFilm) OnSendMessageComplete();
    user.MoviePlotID = next;
    user.SequenceManager->Stop();
    CallLua(CloseFilmPanel);
    CallLua("DungeonProtocol.OnPlotEnd");
    user.MissionManager->TraceCurMission();
    user.DungeonManager->CheckAutoFight();
    user.MissionManager->TraceMissionAfterDialog();
}

void CMoviePlotManager::OnSendMessageComplete() {
    auto message = NetworkManager::Begin(GMI_CTOS_END_FILM);
    message->WriteInt(Ioo::User()->MoviePlotID);
    Ioo::NetworkManager()->SendMessage(message);
}

void CMoviePlotManager::PutOff() {
    Clear();
    if (Ioo::User()->SequenceManager->IsPlaying()) return;
    m_PlayingId = 0;
    BreakOff();
}

void CMoviePlotManager::BreakOff() {
    if (!m_IsPrepared && m_PlayingId == 0) return;
    CMainPlayerInfo& user = *Ioo::User();
    user.MoviePlotID = NextFilm();
    m_PlayingId = 0;
    IsMoviePlot = IsPlotAwake = user.MoviePlotID != 0;
    m_IsPrepared = false;
    user.SequenceManager->Stop();
    RestoreWorld();

    // The loading screen brings the effects' panel back, and the publisher's button when it leaves.
    auto panels = Ioo::PanelManager();
    if (std::exchange(m_IsScreenCleared, false) && !panels->IsOpenPanel(ENUM_PANEL_LOADING)) CSDKManager::ShowSDKUI();
    if (panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL))
        CallLua(CloseFilmPanel);
    else  // It may be on its way.
        panels->DisablePanel(ENUM_PANEL_MOVIEPLOTPANEL, -1, true);
}

void CMoviePlotManager::ClearData() {
    if (Ioo::User()->MoviePlotID == 0) IsMoviePlot = IsPlotAwake = false;
}
