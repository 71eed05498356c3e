#include "actors/agent_player_event.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "effects/effects_manager.h"
#include "engine/rendering/render_settings.h"
#include "engine/sequencer/sequencer.h"
#include "engine/widgets/label.h"
#include "models/animation/bind_model_info.h"
#include "net/candgs_msg.h"
#include "story/films/movie_plot_event.h"
#include "story/films/movie_plot_manager.h"
#include "story/films/plot_model_manager.h"
#include "story/films/plot_roles.h"
#include "story/films/sequence_manager.h"
#include "tests/story/story_world.h"
#include "tests/support/animation.h"
#include "tests/support/content.h"
#include "world/creation/dynamic_object_manage.h"

namespace {

constexpr int Meeting = 1, Short = 2, Roles = 3, Missing = 4, Empty = 5, Twins = 6;

// Four seconds: the player bows, and a line is shown from 1 to 3. The first test gives the camera its move.
constexpr const char* MeetingClip = R"({"name": "Meeting", "components": [{"class": "Sequencer", "Duration": 4}],
  "children": [
    {"name": "StandIn", "position": [1, 2, 3]},
    {"name": "Eye", "components": [{"class": "Camera"}]},
    {"name": "Timelines for StandIn", "components": [
      {"class": "TimelineContainer", "Index": 1, "AffectedObject": "Meeting/StandIn"},
      {"class": "AnimationTimeline", "Cues": [{"Time": 0, "State": "bow"}]},
      {"class": "SequenceLightFogEvent", "m_FogDensity": 0.5},
      {"class": "SequencePlotDialogEvent", "FireTime": 1, "Duration": 2, "m_TextId": 70, "m_SoundInfos": [{"m_Id": 6}]}]},
    {"name": "Timelines for Eye", "components": [
      {"class": "TimelineContainer", "Index": 2, "AffectedObject": "Meeting/Eye"}, {"class": "AnimationTimeline"}]}]})";
constexpr const char* RolesClip = R"({"name": "Roles", "components": [{"class": "Sequencer"},
    {"class": "CPlotRoleManager", "m_AllRoleGos": ["Roles/Warrior", "Roles/Mage"]}],
  "children": [
    {"name": "Warrior"},
    {"name": "Mage", "position": [1, 2, 3], "children": [{"name": "Hand", "children": [{"name": "Staff"}]}],
     "components": [{"class": "CPlotRoleWing"}, {"class": "CBindModelInfo", "m_GameObjects": ["Roles/Mage/Hand/Staff"]}]},
    {"name": "Timelines for Warrior", "components": [{"class": "TimelineContainer", "AffectedObject": "Roles/Warrior"}]},
    {"name": "Timelines for Mage", "components": [{"class": "TimelineContainer", "AffectedObject": "Roles/Mage"}]}]})";
// Two stand-ins for all professions. The first has a machine for each profession, the second shows no wings.
constexpr const char* TwinsClip = R"({"name": "Twins", "components": [{"class": "Sequencer"},
    {"class": "CPlotRoleManager", "m_AllRoleGos": ["Twins/Own"], "m_SameRoles": ["Twins/First", "Twins/Second"]},
    {"class": "MovieEffectAction", "m_AllEffects": ["Twins/First/Spark", null, "Twins/Second/Spark"]}],
  "children": [
    {"name": "Own"},
    {"name": "First", "position": [1, 0, 0], "children": [{"name": "Spark"}], "components": [{"class": "StateMachine"},
      {"class": "CBindModelInfo", "m_AnimatorControllers": ["machines/a.asset", "machines/b.asset"]}]},
    {"name": "Second", "position": [2, 0, 0], "children": [{"name": "Spark"}],
     "components": [{"class": "CPlotRoleWing", "m_IsShow": false}]},
    {"name": "Timelines for Own", "components": [{"class": "TimelineContainer", "AffectedObject": "Twins/Own"}]},
    {"name": "Timelines for First", "components": [{"class": "TimelineContainer", "AffectedObject": "Twins/First"}]},
    {"name": "Timelines for Second", "components": [{"class": "TimelineContainer", "AffectedObject": "Twins/Second"},
      {"class": "SequenceAgentActiveEvent", "FireTime": 1, "Active": false}]}]})";

struct Films : Story {
    Films() {
        AddPanels({{ENUM_PANEL_MOVIEPLOTPANEL, "MoviePlotPanel"},
                   {ENUM_PANEL_EFFECTSPANEL, "Effects"},
                   {ENUM_PANEL_FIGHTVALUESHOWPANEL, "Power"}});
        InstallFiles(
            {{"AllPrefabs/UI/MoviePlotPanel.prefab", "{}"},
             {"AllPrefabs/UI/Effects.prefab", "{}"},
             {"AllPrefabs/UI/Power.prefab", "{}"},
             {"AllPrefabs/Plot/Empty/Empty.prefab", "{}"},
             {"AllPrefabs/Npc/Wing.prefab", "{}"},
             {"AllPrefabs/Plot/Meeting/Meeting.prefab", MeetingClip},
             {"AllPrefabs/Plot/Roles/Roles.prefab", RolesClip},
             {"AllPrefabs/Plot/Twins/Twins.prefab", TwinsClip},
             {"AllPrefabs/Plot/Short/Short.prefab", R"({"components": [{"class": "Sequencer", "Duration": 1}]})"}});
        for (auto [id, name] : {std::pair(Meeting, "Meeting"),
                                {Short, "Short"},
                                {Roles, "Roles"},
                                {Twins, "Twins"},
                                {Missing, "Missing"},
                                {Empty, "Empty"}}) {
            AddRow(CFilmres{uint16_t(id), std::string("Plot/") + name});
            AddRow(CFilmresChange{uint16_t(id), id, 1, 1});
        }
        User->PlotModelManager->Initialize();
        RunScript(R"(Module("MoviePlotPanel", "HidePlotDialog")
            function MoviePlotPanel.ShowPlotDialog(line) Record("ShowPlotDialog")(line.TextId, line.SoundInfos[0].m_Id) end
            function MoviePlotPanel.ClosetPanel() Ioo.PanelManager:DisablePanel(144, -1, true) end)");
        Create(ENUM_PANEL_EFFECTSPANEL);
        Player = Hero({5, 0, 5});
        AddMachine(&Player->Host(), {new engine::Clip("idle", 1), new engine::Clip("bow", 8)});
        View->Tag = "MainCamera";
        View->Add<engine::Camera>();
        Scene->SetMainCamera();
        Scene->CreateBrObjectManager->ObjectParent = Actors;
        EventDispatcher::TriggerEvent(Events::UIEvent::LoadMainFinish);
    }

    // Starts the film as the scripts' panel does, which also takes the world off the screen.
    void StartFilm() {
        ASSERT_TRUE(PlayUntil([&] { return Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL); }));
        View->SetActive(false);
        Actors->SetActive(false);
        RunScript("LuaEventDispatcher.TriggerEvent(MoviePlotEvent.Start)");
    }
    void Request(const CFilmdataInfo& film) {
        AddRow(film);
        Receive(GMI_STOC_SCENE_STORY_DATA, Message(film.Id));
        StartFilm();
    }
    static Object AwaitClip(const char* name) {
        PlayUntil([&] { return bool(engine::FindActive(name)); });
        return engine::FindActive(name);
    }
    static Object ActorOf(const Object& clip, const std::string& role) {
        return clip->Find("Timelines for " + role)->Get<engine::TimelineContainer>()->AffectedObject;
    }
    Object PlayMeeting() {
        Request({10, 1, Meeting});
        return AwaitClip("Meeting");
    }
    bool Ends() {
        return PlayUntil([&] { return !User->GetMoviePlotManager->IsMoviePlot; });
    }
    void ExpectWorldAsBefore() {
        Play(30);
        EXPECT_TRUE(View->Active() && Actors->Active());
        EXPECT_TRUE(!Player || Player->IsSeek);
        EXPECT_FALSE(engine::Single<engine::RenderSettings>().Fog);
        EXPECT_FALSE(Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL) || User->GetMoviePlotManager->IsMoviePlot);
        EXPECT_EQ(User->MoviePlotID, 0);
        for (const char* clip : {"Meeting", "Short", "Meeting(Clone)"}) EXPECT_FALSE(engine::FindByPath(clip)) << clip;
    }

    engine::Ref<AgentPlayer> Player;
    Object View = engine::SceneObject::Create("View"), Actors = engine::SceneObject::Create("Actors");
};

}  // namespace

TEST_F(Films, AFilmPlaysItsClipsWithThePlayersFigureACameraMoveAndALine) {
    Request({10, 1, Meeting, 0, Meeting, Short});
    Object clip = AwaitClip("Meeting");
    ASSERT_TRUE(clip);
    engine::Ref<engine::Clip> move = new engine::Clip("move", 4);
    engine::Curve line({{0, 0, 1, 1}, {4, 4, 1, 1}}), flat({{0, 0}, {4, 0}});
    move->Tracks = {{"", {line, flat, flat}}};
    clip->Find("Timelines for Eye")->Get<engine::AnimationTimeline>()->Cues = {{.Clip = move}};
    Wait(2);

    Object figure = ActorOf(clip, "StandIn");
    EXPECT_FALSE(clip->Find("StandIn")->Active() || figure->Get<Agent>());
    EXPECT_EQ(figure->Layer(), App.LayerNumber("Plot"));
    EXPECT_EQ(figure->Placement().LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(figure->Get<engine::StateMachine>()->CurrentState().NameHash, engine::StateHash("bow"));
    EXPECT_NEAR(clip->Find("Eye")->Placement().LocalPosition().x, 2, 0.1f);
    EXPECT_EQ(engine::Single<engine::RenderSettings>().FogDensity, 0.5f);
    EXPECT_FALSE(Player->IsSeek || Panels->IsOpenPanel(ENUM_PANEL_EFFECTSPANEL));
    EXPECT_EQ(Calls("PlotDialog"), "ShowPlotDialog(70,6)");

    EXPECT_TRUE(AwaitClip("Short"));
    EXPECT_EQ(Calls("PlotDialog"), "MoviePlotPanel.HidePlotDialog()");
    EXPECT_TRUE(Ends());
    ExpectWorldAsBefore();
    EXPECT_TRUE(Panels->IsOpenPanel(ENUM_PANEL_EFFECTSPANEL));
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}), Texts{Wrote(GMI_CTOS_END_FILM, 10)});
}

TEST_F(Films, NeitherABossNorAPanelThatClosesMeanwhileMeddlesWithAFilm) {
    App.Clock.TimeScale = 0.2f;
    PlayMeeting();
    EXPECT_EQ(App.Clock.TimeScale, 1);
    Create(ENUM_PANEL_EFFECTSPANEL);
    Panels->DisablePanel(ENUM_PANEL_EFFECTSPANEL, -1, true);
    EXPECT_FALSE(View->Active());
}

TEST_F(Films, APlayerWhoIsSentOffAsAFilmComesStaysWhereHeIs) {
    Vector3 place = Player->Position();
    Player->SetMovePath(place + Vector3(3, 0, 0), nullptr);
    ASSERT_TRUE(Player->IsMove);
    PlayMeeting();
    EXPECT_FALSE(Player->IsMove || Player->AutoMovePath);
    ASSERT_TRUE(Ends());
    Play(30);
    EXPECT_LT(Distance(Player->Position(), place), 0.01f);
}

TEST_F(Films, APlayerIsHeldAlsoInTheShapeThatHeTakesOnMeanwhile) {
    constexpr uint16_t film = 2;
    AddRow(CFilmdataInfo{film, 2, Short});
    Receive(GMI_STOC_SCENE_STORY_DATA, Message(int(film)));
    NextId = Player->BaseAttribute()->CRID;
    Player = Enter<AgentPlayer>(Player->RoleAttribute, BrObjType::CtPlayer, Player->Position());
    EXPECT_FALSE(Player->IsSeek);
    StartFilm();
    EXPECT_TRUE(Ends());
    ExpectWorldAsBefore();
}

TEST_F(Films, TheServersKnowWhereAPlayerStandsWhoWalkedUntilThePanelCame) {
    const struct {
        uint16_t Type;
        size_t Stops;
    } films[] = {{1, 1}, {2, 0}};
    for (auto [type, stops] : films) {
        AddRow(CFilmdataInfo{type, type, Short});
        Receive(GMI_STOC_SCENE_STORY_DATA, Message(int(type)));
        ASSERT_TRUE(PlayUntil([&] { return Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL); }));
        Player->AgentPlayerEvent->EventMoveOrStop(true);
        Sent({});
        StartFilm();
        EXPECT_EQ(Sent({GMI_CTOS_GS_RECEIVECOMMAND}).size(), stops) << "type " << type;
        EXPECT_TRUE(Ends());
    }
}

TEST_F(Films, AFilmPlaysAlsoWhileSomebodyElseHasTheFigureThatThePlayerHad) {
    AddRow(CFilmdataInfo{1, 1, Short});
    Receive(GMI_STOC_SCENE_STORY_DATA, Message(1));
    Scene->Objects.DestroySceneObj(Player->BaseAttribute()->CRID);
    auto other = std::make_shared<RoleAttribute>();
    other->GlobalDBID = 99;
    other->CRID = NextId++;
    Player->SetAgentAttribute(other);
    Play(3);
    EXPECT_FALSE(Ioo::MainPlayer());
    StartFilm();
    EXPECT_TRUE(Ends());
}

TEST_F(Films, GiveTheSceneItsOwnFogBack) {
    auto& settings = engine::Single<engine::RenderSettings>();
    auto fog = [&] {
        return std::tuple(settings.FogMode, settings.FogColor.r, settings.FogStart, settings.FogEnd,
                          settings.FogDensity);
    };
    settings.FogMode = engine::FogMode::Linear;
    settings.FogColor = engine::Color::Red;
    std::tie(settings.FogStart, settings.FogEnd, settings.FogDensity) = std::tuple(20, 80, 0.3f);
    auto before = fog();
    PlayMeeting();
    EXPECT_NE(fog(), before);
    EXPECT_TRUE(Ends());
    EXPECT_EQ(fog(), before);
}

TEST_F(Films, NoticesWaitForTheEndOfAFullFilm) {
    auto effects = Panels->GetPanel(ENUM_PANEL_EFFECTSPANEL);
    auto manager = effects->Add<CEffectsManager>();
    manager->m_LevelUpObj = effects;
    auto level = manager->m_LevelUpLabel = effects->Add<engine::Label>();
    Play(2);
    PlayMeeting();
    User->PlayFightValue(500, true, 20);
    User->PlayRoleUpLevel(9);
    Play(5);
    EXPECT_FALSE(effects->Active() || Panels->IsExistsPanel(ENUM_PANEL_FIGHTVALUESHOWPANEL));
    EXPECT_TRUE(Ends());
    EXPECT_EQ(level->Text(), "9");
    EXPECT_TRUE(PlayUntil([&] { return Panels->IsOpenPanel(ENUM_PANEL_FIGHTVALUESHOWPANEL); }));
}

TEST_F(Films, ALineAndTheWholeFilmCanBeSkippedAndTheMissionGoesOn) {
    AddRow(MissionInfo{.Id = 1, .CompleteKey = 103});
    Missions.InitMissionData();
    RunScript("Module('Main_LeftMiddle', 'ChangeTraceMissionId') missions.CurTraceMissionID = 1");
    auto sequencer = PlayMeeting()->Get<engine::Sequencer>();
    EventDispatcher::TriggerEvent(MoviePlotEvent::Skip);
    Wait(1.2f);
    EXPECT_LT(sequencer->Time(), 2);
    EventDispatcher::TriggerEvent(MoviePlotEvent::Skip);
    Play();
    EXPECT_NEAR(sequencer->Time(), 3, 0.1f);
    EXPECT_EQ(Calls("PlotDialog"), "ShowPlotDialog(70,6) MoviePlotPanel.HidePlotDialog()");
    EventDispatcher::TriggerEvent(MoviePlotEvent::End);
    ExpectWorldAsBefore();
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}).size(), 1u);
    EXPECT_NE(Calls("ChangeTraceMissionId(1)"), "");
}

TEST_F(Films, AFilmOfAnotherTypeThatOvertakesAFullOneBringsTheScreenBack) {
    Object first = PlayMeeting();
    Request({11, 2, Short});
    Play();
    EXPECT_FALSE(first);
    EXPECT_TRUE(Ends());
    ExpectWorldAsBefore();
    EXPECT_TRUE(Panels->IsOpenPanel(ENUM_PANEL_EFFECTSPANEL));
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}), Texts{});
}

TEST_F(Films, ClipsThatComeForAnOvertakenFilmAreDestroyed) {
    Request({10, 1, Meeting, Roles});
    Play();
    Request({11, 1, Short});
    EXPECT_TRUE(AwaitClip("Short"));
    EXPECT_TRUE(Ends());
    ExpectWorldAsBefore();
    EXPECT_EQ(Calls("PlotDialog"), "");
}

TEST_F(Films, AChangeOfTheSceneCutsTheFilmAndTheNextRequestWaitsForTheMainScreen) {
    PlayMeeting();
    Scene->ReleaseSceneData();
    ExpectWorldAsBefore();
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}), Texts{});

    // A request without a buffer, for a film of a type that hides nothing.
    Create(ENUM_PANEL_EFFECTSPANEL);
    User->MoviePlotID = AddRow(CFilmdataInfo{11, 2, Meeting})->Id;
    EventDispatcher::TriggerEvent(MoviePlotEvent::Awake, std::shared_ptr<ByteBuffer>());
    Play(30);
    EXPECT_FALSE(Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL));
    EventDispatcher::TriggerEvent(Events::UIEvent::LoadMainFinish);
    StartFilm();
    EXPECT_TRUE(AwaitClip("Meeting")->Find("StandIn")->Active());
    EXPECT_TRUE(Errors.Has("创建主角模型Bug"));
    EXPECT_TRUE(Panels->IsOpenPanel(ENUM_PANEL_EFFECTSPANEL));
}

TEST_F(Films, AFilmThatWaitsForTheNextSceneOutlivesTheFilmOfThisScene) {
    auto& films = *User->GetMoviePlotManager;
    PlayMeeting();
    films.PutOff();
    Receive(GMI_STOC_SCENE_STORY_DATA, Message(AddRow(CFilmdataInfo{11, 2, Short})->Id));
    EventDispatcher::TriggerEvent(MoviePlotEvent::End);
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}), Texts{Wrote(GMI_CTOS_END_FILM, 10)});
    EventDispatcher::TriggerEvent(Events::UIEvent::LoadMainFinish);
    StartFilm();
    EXPECT_TRUE(AwaitClip("Short"));
    EXPECT_TRUE(Ends());
    ExpectWorldAsBefore();
}

TEST_F(Films, ThePanelOfAFilmThatIsPutOffDoesNotOpenAndAfterItsEndNothingIsLeftToPlay) {
    Receive(GMI_STOC_SCENE_STORY_DATA, Message(AddRow(CFilmdataInfo{10, 1, Meeting})->Id));
    User->GetMoviePlotManager->PutOff();
    Play(30);
    EXPECT_FALSE(Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL));
    EventDispatcher::TriggerEvent(MoviePlotEvent::End);
    EventDispatcher::TriggerEvent(Events::UIEvent::LoadMainFinish);
    ExpectWorldAsBefore();
}

TEST_F(Films, AFilmBeginsAlsoWhenItsPanelIsShutOutBefore) {
    auto isOpen = [&] { return Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL); };
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"on its way", [] {}}, {"open", [&] { PlayUntil(isOpen); }}, {"begun, and its clips are on their way", [&] {
                                                                          StartFilm();
                                                                      }}};
    for (const auto& [moment, await] : moments) {
        Receive(GMI_STOC_SCENE_STORY_DATA, Message(AddRow(CFilmdataInfo{10, 1, Short})->Id));
        await();
        Panels->DisablePanel(ENUM_PANEL_MOVIEPLOTPANEL, -1, true);
        EXPECT_FALSE(isOpen()) << moment;
        StartFilm();
        EXPECT_TRUE(AwaitClip("Short")) << moment;
        Panels->DisablePanel(ENUM_PANEL_MOVIEPLOTPANEL, -1, true);
        Wait(0.8f);
        EXPECT_FALSE(isOpen()) << "it plays on without";
        EXPECT_TRUE(Ends());
        ExpectWorldAsBefore();
        EXPECT_EQ(Sent({GMI_CTOS_END_FILM}).size(), 1u);
        Panels->DestroyPanel(ENUM_PANEL_MOVIEPLOTPANEL);
    }
}

TEST_F(Films, AFilmThatOvertakesAnotherBeginsAlsoIfScriptsStartFilmsOnlyWhenTheirPanelOpens) {
    RunScript("function MoviePlotPanel.OnEnable() LuaEventDispatcher.TriggerEvent(MoviePlotEvent.Start) end");
    auto send = [&](const CFilmdataInfo& film) { Receive(GMI_STOC_SCENE_STORY_DATA, Message(AddRow(film)->Id)); };
    send({10, 1, Meeting});
    ASSERT_TRUE(AwaitClip("Meeting"));
    send({11, 1, Short});
    EXPECT_TRUE(AwaitClip("Short"));
    EXPECT_TRUE(Ends());
    ExpectWorldAsBefore();
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}), Texts{Wrote(GMI_CTOS_END_FILM, 11)});
}

TEST_F(Films, ARequestThatWaitsAtTheLogoutDoesNotReachTheNextRole) {
    Receive(GMI_STOC_SCENE_STORY_DATA, Message(AddRow(CFilmdataInfo{10, 1, Meeting})->Id));
    RunScript("user.GetMoviePlotManager:ClearData()");
    EXPECT_TRUE(User->GetMoviePlotManager->IsMoviePlot);
    ASSERT_TRUE(PlayUntil([&] { return Panels->IsOpenPanel(ENUM_PANEL_MOVIEPLOTPANEL); }));
    Scene->ClearData();
    User->ClearData();
    EventDispatcher::TriggerEvent(Events::UIEvent::LoadMainFinish);
    ExpectWorldAsBefore();
}

TEST_F(Films, AFilmEndsAlsoWhenItsClipsOrItsRowAreMissing) {
    for (const CFilmdataInfo& film :
         {CFilmdataInfo{10, 1}, {11, 1, Missing}, {12, 1, Short, 0, 0, 99, Empty}, {14, 1, Empty}}) {
        Request(film);
        EXPECT_TRUE(film.Id != 12 || AwaitClip("Short"));
        EXPECT_TRUE(Ends()) << film.Id;
        ExpectWorldAsBefore();
    }
    Receive(GMI_STOC_SCENE_STORY_DATA, Message(13));
    StartFilm();
    EXPECT_TRUE(Errors.Has("当前剧情Id：13 不存在"));
    ExpectWorldAsBefore();
    EXPECT_EQ(Sent({GMI_CTOS_END_FILM}).size(), 5u);
}

TEST_F(Films, TheActorOfThePlayersProfessionHandsOverHisPropsAndGetsThePlayersWings) {
    CModelResInfo wing{};
    wing.ModelID = 8;
    wing.ResourceName = "Wing";
    AddRow(wing);
    User->RoleAttribute->ProID = 2;
    User->RoleAttribute->WingModelID = 8;
    engine::SceneObject::Create("Hand", &Player->Placement());
    engine::SceneObject::Create("Worn", &engine::SceneObject::Create("CB_gen", &Player->Placement())->Placement());
    Request({10, 1, Roles});
    Object clip = AwaitClip("Roles");
    Wait(1);
    Object figure = ActorOf(clip, "Mage");
    EXPECT_FALSE(clip->Find("Warrior")->Active() || clip->Find("Timelines for Warrior")->Active());
    EXPECT_EQ(figure->Placement().LocalPosition(), Vector3::Zero);
    EXPECT_TRUE(figure->Find("Hand/Staff"));
    EXPECT_FALSE(figure->Find("CB_gen/Worn"));
    EXPECT_EQ(figure->Find("CB_gen/Wing(Clone)")->Layer(), figure->Layer());
    EXPECT_TRUE(Player->Host().Find("CB_gen/Worn"));
}

TEST_F(Films, RolesForAllProfessionsAreAllPlayedByThePlayerWithTheMachineOfHisOwn) {
    engine::SceneObject::Create("Worn", &engine::SceneObject::Create("CB_gen", &Player->Placement())->Placement());
    const char* machine = R"({"class": "StateMachineAsset"})";
    MakeBundle({{"machines/a.asset", machine}, {"machines/b.asset", machine}});
    for (int profession : {1, 2, 3}) {
        User->RoleAttribute->ProID = profession;
        Request({10, 1, Twins});
        Object clip = AwaitClip("Twins");
        Play();
        Object first = ActorOf(clip, "First"), second = ActorOf(clip, "Second");
        EXPECT_EQ(ActorOf(clip, "Own"), clip->Find("Own"));
        EXPECT_EQ(second->Placement().LocalPosition(), Vector3(2, 0, 0));
        EXPECT_TRUE(first->Find("CB_gen/Worn") && second->Find("CB_gen") && !second->Find("CB_gen/Worn"));

        auto machines = clip->Find("First")->Get<CBindModelInfo>()->m_AnimatorControllers;
        machines.push_back(Player->Host().Get<engine::StateMachine>()->Asset());
        ASSERT_TRUE(machines[0] && machines[1]);
        EXPECT_EQ(first->Get<engine::StateMachine>()->Asset(), machines[size_t(profession) - 1]);

        auto effects = clip->Get<MovieEffectAction>();
        EXPECT_EQ(effects->GetGameObjectByName("Spark"), clip->Find("Second/Spark"));
        EXPECT_FALSE(effects->GetGameObjectByName("Own"));
        Wait(1.1f);
        EXPECT_TRUE(first->Active() && !second->Active());
        EventDispatcher::TriggerEvent(MoviePlotEvent::End);
        Play();
    }
}
