/*
 * Runs the game shell on a few built-in scenes and panels and steps it through start-up, the
 * showing of roles and the return to the login, which may begin in four ways and at awkward
 * moments. GameShellTest creates the engine, the asset manager and the shell, and replaces script
 * functions with stubs that append a word to the string calls. A test of a return calls StartUp,
 * begins the return, lets FinishReturn step frames until GetBackState is 0, and compares the words
 * from TakeCalls. Server messages are queued with NetworkManager::AddEvent and take effect when a
 * frame is stepped.
 */
#include "shell/game_manager.h"

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/base/date_time.h"
#include "engine/input/input.h"
#include "engine/lua/lua_state.h"
#include "engine/physics/physics.h"
#include "engine/preferences/preferences.h"
#include "engine/rendering/render_settings.h"
#include "engine/scenes/scene.h"
#include "exposed.h"
#include "net/candgs_msg.h"
#include "net/notice_manager.h"
#include "sdk/sdk_manager.h"
#include "shell/start_game.h"
#include "tables/data_table_manager.h"
#include "tables/records/load_order_info.h"
#include "tables/records/map_info.h"
#include "tables/records/panel_name_info.h"
#include "tests/support/bundles.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"
#include "tests/support/network.h"
#include "tests/support/tables.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_manager.h"
#include "ui/ui_loading.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Single;

namespace {

// The real game shell with a little content. The scripts write down which of their functions are called.
class GameShellTest : public testing::Test {
 protected:
    GameShellTest() {
        ExposeGame();
        App.SetLayers(GameLayers());
        Constants::Instance().IsUpdateAsset = false;
        Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts({
            {"scene_start.scene", R"({"objects": [{"name": "Login"}]})"},
            {"scene_UI.scene", R"({"objects": []})"},
            {"Loading.scene", R"({"objects": [{"name": "Loading", "components": [{"class": "CUILoading"}]}]})"},
            {"AllPrefabs/UI/Panel.prefab", "{}"},
            {"AllPrefabs/UI/Loading.prefab", "{}"},
            {"System/UI/DebugPanel.prefab", R"({"name": "Console"})"},
        }));
        // Both panels name the same resource, an empty prefab, because the tests ask whether they
        // are open and not what they hold.
        for (int panel : {ENUM_PANEL_ONLOGIN, ENUM_PANEL_CHANGELOADINGPANEL})
            AddRow(CPanelNameInfo{.m_Id = panel, .m_ResourcePath = "Panel"});
        // The row is for another scene: there is nothing to create for the login.
        AddRow(CLoadOrderInfo{.Mapdate = 1, .Platform = 1});

        auto screen = SceneObject::Create("UIRoot(2D)");
        screen->Tag = "UI(2D)";
        screen->Survive();
        Ioo::SetAssetBundleManager(SceneObject::Create("AssetManager")->Add<CAssetManager>());
        Shell = SceneObject::Create("GameManager")->Add<GameManager>();
        // The stubs are in place before the first frame. EquipChangeCompleted uses the globals
        // asked and answer, which are not set here: a test that shows a list with roles must set
        // them first.
        Shell->luaMgr().DoString(R"(
            calls = ''
            local function note(name) return function(...) calls = calls .. name .. ' ' end end
            LuaGameManager = {ClearLogicData = note('clear'), InitPanels = function() end}
            CreateAndSelectRoleScene = {Init = note('init'), CreateRoleStart = note('create'),
                SelectRoleStart = note('select'),
                EquipChangeCompleted = function() asked = asked + 1 return unpack(answer) end}
            Event = {DispatchEvent = function(name, value)
                if name == 'OnApplicationPause' then calls = calls .. tostring(value) .. ' ' end end}
        )");
        App.Step();
    }

    // Reads and empties calls in one script, so each result covers the time since the last one.
    // Every word keeps its trailing blank: init followed by create gives "init create ".
    std::string TakeCalls() {
        return engine::Value(*Shell->luaMgr().DoString("local c = calls calls = '' return c")).ToText();
    }
    void Run(const std::string& script) { Shell->luaMgr().DoString(script); }

    // Up to the login scene.
    void StartUp() {
        EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
        // The scripts would name this one.
        Ioo::PanelManager()->CreatePanel(ENUM_PANEL_ONLOGIN, false);
        App.Step(20);
    }
    // The server has sent the player to a scene, which is there now.
    void AwaitMainPlayer() {
        // The test must have added a MapInfo row with Id 12 before this.
        Ioo::SceneManager()->LoadScene(12, 7, -1);
        for (int frame = 0; frame < 300 && !Ioo::SceneManager()->CurrentSceneWaitMainPlayerFinish; ++frame)
            App.Step(0.1f);
        // A failed ASSERT leaves just this helper, so the caller wraps it in
        // ASSERT_NO_FATAL_FAILURE to stop as well.
        ASSERT_TRUE(Ioo::SceneManager()->CurrentSceneWaitMainPlayerFinish);
    }
    // False when the return does not end.
    bool FinishReturn() {
        // The state is tested before the first step, so this is true at once when no return is
        // running. A test that must know that one began has to look at GetBackState itself.
        for (int frame = 0; frame < 200 && Shell->GetBackState() != 0; ++frame) {
            App.Step();
        }
        return Shell->GetBackState() == 0;
    }
    size_t CountObjects() const {
        size_t count = 0;
        // The visitor adds one through the comma operator and then gives false, so that the walk
        // goes on to the next object.
        for (const auto& scene : App.Scenes()) scene->Walk(true, [&](const SceneObject&) { return ++count, false; });
        return count;
    }

    // Declared first, so the engine exists before Log and Shell and is destroyed after them.
    engine::App App;
    LogRecorder Log;
    Ref<GameManager> Shell;
};

}  // namespace

TEST_F(GameShellTest, SetsUpTheRun) {
    EXPECT_EQ(Ioo::GameManager(), Shell);
    EXPECT_TRUE(Ioo::PanelManager() && Ioo::ResourceManager() && Ioo::MusicManager() && Ioo::TimerManager() &&
                Ioo::NetworkManager() && Ioo::SceneManager() && Ioo::PerformanceManager());
    const auto& physics = Single<engine::Physics>();
    auto ignored = [&](const char* a, const char* b) {
        return physics.LayersIgnored(App.LayerNumber(a), App.LayerNumber(b));
    };
    EXPECT_TRUE(ignored("Player", "Player") && ignored("Player", "Monster") && ignored("Item", "Monster"));
    EXPECT_FALSE(ignored("Player", "Item") || ignored("Monster", "Monster"));

    engine::DateTimeOverride now({2025, 3, 21, 14, 5, 9});
    // The name puts the day first and uses a twelve-hour clock: 14:05:09 becomes 02-05-09. A
    // second manager gets its own name but does not take the place of the first in Ioo.
    EXPECT_EQ(SceneObject::Create("Second")->Add<GameManager>()->StrFileName, "21-03-2025_02-05-09Log.txt");
    EXPECT_EQ(Ioo::GameManager(), Shell);
}

TEST_F(GameShellTest, LoadsStepByStepUpToTheLoginScene) {
    std::vector<float> progress;
    int startups = 0;
    // Values up to 0.3 are left out, so the exact comparison below covers the later steps alone.
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::Load, [&](float value) {
        if (value > 0.3f) progress.push_back(value);
    });
    EventDispatcher::AddEventListener(Events::GameManagerEvent::Startup, [&] { ++startups; });
    StartUp();
    EXPECT_EQ(progress, (std::vector{0.8f, 0.9f, 0.99f, 1.0f}));
    EXPECT_EQ(startups, 1);
    EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
    EXPECT_TRUE(Constants::Instance().ShowVersion());
    // A second update starts nothing.
    EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
    EXPECT_EQ(std::ranges::count(Log.Texts, "InitUI"), 1);
}

TEST_F(GameShellTest, StartsAlsoWhenTheScriptsNameNoPanels) {
    // StartUp would create the login panel, which this test must do without, so the events are
    // raised by hand.
    EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
    DataTableManager::Instance().OnFinishLoadTable.Raise();
    App.Step(20);
    EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
}

TEST_F(GameShellTest, ASceneThatCannotBeDownloadedLeadsBackToTheLogin) {
    AddRow(CPanelNameInfo{.m_Id = ENUM_PANEL_LOADING, .m_ResourcePath = "Loading"});
    AddRow(MapInfo{.Id = 12, .CreateFileName = "city"});
    StartUp();
    auto manifest = std::make_shared<CAssetManifest>();
    AddEntry(*manifest, AssetPath::GetSceneName("city"))->DownloadMode = BundleDownloadMode::Web;
    // The manifest is put in after StartUp, so the login scene was loaded without it. Its entry
    // marks the bundle of "city", the scene of row 12, as one to fetch from the web.
    Ioo::AssetBundleManager()->SaveAssetData(manifest, nullptr);

    Ioo::SceneManager()->LoadScene(12, 7, -1);
    // Nothing here asks for a return: the loop waits for the failed download to begin one by
    // itself.
    for (int frame = 0; frame < 300 && Shell->GetBackState() == 0; ++frame) App.Step(0.1f);
    EXPECT_TRUE(Log.Has("场景资源下载失败!!!"));
    ASSERT_TRUE(FinishReturn());
    App.Step(100);
    EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
    EXPECT_FALSE(Ioo::PanelManager()->IsExistsPanel(ENUM_PANEL_LOADING));
    // The steps that tell the server of an arrival.
    EXPECT_FALSE(Log.Has("SendLoadScene") || Log.Has("SendServerLoadFinish"));
}

TEST_F(GameShellTest, FiveFingersOfATesterOpenTheConsole) {
    auto& input = Single<engine::Input>();
    auto hold = [&](int fingers, float seconds) {
        for (int finger = 0; finger < fingers; ++finger) input.TouchDown(finger, {});
        App.Step();
        App.Step(seconds);
        for (int finger = 0; finger < fingers; ++finger) input.TouchUp(finger);
        App.Step(2, 0);
        // The instance of a prefab bears its name with "(Clone)" added, and the prefab is called
        // Console.
        return bool(engine::FindActive("Console(Clone)"));
    };
    EXPECT_FALSE(hold(5, 9));
    Constants::Instance().IsTestUser = true;
    // The number of fingers must be exactly five: four and six fail even after nine seconds.
    EXPECT_FALSE(hold(4, 9) || hold(6, 9));
    EXPECT_FALSE(hold(5, 3));
    // The first three seconds were not enough, but they count towards this hold. The nine seconds
    // from before IsTestUser was set did not, or the previous hold would have opened the console.
    EXPECT_TRUE(hold(5, 3));
}

TEST_F(GameShellTest, TheScriptsHearOfAPause) {
    App.Pause(true);
    App.Pause(false);
    // Of the events that reach the stub, OnApplicationPause alone leaves a word: its value.
    EXPECT_EQ(TakeCalls(), "true false ");
}

TEST_F(GameShellTest, RolesAreShownOnceBothTheSceneAndTheListAreThere) {
    Single<engine::Preferences>().SetText("AccountName", "Ann");
    // The list comes before the login scene, so nothing may be shown yet. It is kept, and its
    // count of 0 later leads to creating a role rather than selecting one.
    Shell->OnListRoleOK(0);
    EXPECT_EQ(TakeCalls(), "");
    StartUp();
    Shell->CheckOpenSelectRolePanel();
    App.Step();
    EXPECT_EQ(TakeCalls(), "init create ");
    EXPECT_EQ(Single<engine::Preferences>().GetText("BootstrapUserName"), "Ann");

    const struct {
        const char* script;
        // How often EquipChangeCompleted is called during the 301 frames below. No value and the
        // text 'TRUE' end the questions at the first one, while false has them repeated, 300 times
        // here.
        int asked;
    } cases[] = {{"answer = {}", 1}, {"answer = {false}", 300}, {"answer = {'TRUE'}", 1}};
    for (const auto& c : cases) {
        Run(std::string("asked = 0 ") + c.script);
        Shell->OnListRoleOK(2);
        App.Step(301);
        EXPECT_EQ(TakeCalls(), "init select ");
        EXPECT_EQ(Shell->luaMgr().Read("asked").ToInt(), c.asked) << c.script;
    }
    // With the login scene shut, a list of roles shows nothing.
    Shell->LoginSceneShut();
    Shell->OnListRoleOK(2);
    EXPECT_EQ(TakeCalls(), "");
}

TEST_F(GameShellTest, AllWaysLeadBackToTheLoginAndLeaveNothingBehind) {
    auto loggedOut = std::make_shared<CSDKResultData>(CSDKResultData{true, {}});
    // The order matters: the index plus one is the state that GetBackState must report, so
    // RestartNetWork at index 2 gives 3.
    const std::function<void()> ways[] = {[&] { Shell->ChangeAccount(); }, [&] { Shell->ChangeRoleClick(); },
                                          [&] { Shell->RestartNetWork(); }, [&] { Shell->OnSDKLogout(loggedOut); }};
    // Before the login scene there is nothing to return from.
    Shell->ChangeAccount();
    EXPECT_EQ(Shell->GetBackState(), 0);
    StartUp();
    MessageServer server;
    ConnectTo(server);
    App.Step();
    auto& light = Single<engine::RenderSettings>();
    auto& views = *Ioo::PanelManager()->M_3dSceneUIManager;
    size_t objects = 0, assets = 0;
    for (int round = 0; round < 10; ++round) {
        for (int way = 0; way < 4; ++way) {
            Ioo::PanelManager()->DestroyAllPanelsExcepts({});
            Ioo::SceneManager()->SetIsInGame(true);
            Constants::Instance().SetShowVersion(false);
            // The world was dark, and a boss had stopped the time.
            light.AmbientSky = engine::Color::Black;
            // The view manager looks at the light while it is black. When SetRenderSettingColor is
            // called after the return, the scene's own AmbientSky must be there and not this
            // black.
            views.GetRenderSetting();
            // The return must reach its end although it begins with the time standing still.
            App.Clock.TimeScale = 0;
            // Shutting the login scene before the list arrives keeps the roles from being shown,
            // so "clear " is the single word expected below.
            Shell->LoginSceneShut();
            Shell->OnListRoleOK(2);
            ways[way]();
            EXPECT_EQ(Shell->GetBackState(), way + 1);
            ASSERT_TRUE(FinishReturn()) << way;
            EXPECT_EQ(TakeCalls(), "clear ");
            EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
            EXPECT_FALSE(Ioo::SceneManager()->isInGame());
            // The version was hidden above. Three of the ways bring it back; ChangeRoleClick, at
            // index 1, leaves it hidden.
            EXPECT_EQ(Constants::Instance().ShowVersion(), way != 1);
            EXPECT_EQ(Shell->connectionState + Shell->roleNum, 0);
            views.SetRenderSettingColor(false);
            EXPECT_EQ(light.AmbientSky, engine::AuthoredSettings("scene_start").AmbientSky);
        }
        App.Step(100);
        // The first round may load things that stay, so the counts are taken after it. The nine
        // later rounds, 36 returns in all, must add neither an object nor an asset.
        if (round == 0) objects = CountObjects(), assets = App.Assets().size();
    }
    EXPECT_EQ(CountObjects(), objects);
    EXPECT_EQ(App.Assets().size(), assets);
}

TEST_F(GameShellTest, AReturnMayBeginAtAnyMomentOfAnother) {
    StartUp();
    for (int frame = 0; frame < 20; ++frame) {
        Shell->ChangeAccount();
        // With frame 0 no frame passes, and the second return begins right on top of the first.
        App.Step(frame);
        Shell->RestartNetWork();
        ASSERT_TRUE(FinishReturn()) << frame;
        App.Step(100);
        // The hundred frames give a leftover of the first return time to show itself; the state
        // must still be 0 after them.
        EXPECT_EQ(Shell->GetBackState(), 0);
        // The words are dropped, as this loop makes no claim about how often the data is cleared.
        TakeCalls();
    }
    // A return may also begin from inside another one.
    Run("LuaGameManager.ClearLogicData = function() calls = calls .. 'clear ' if calls == 'clear ' then "
        "Ioo.GameManager:ChangeRoleClick() end end");
    // The script begins its inner return when calls is exactly 'clear '. At the second clearing it
    // is 'clear clear ', so the nesting stops there.
    Shell->ChangeAccount();
    ASSERT_TRUE(FinishReturn());
    EXPECT_EQ(TakeCalls(), "clear clear ");

    // And when the scripts hear that its panel closes.
    Run("LuaGameManager.ClearLogicData = function() calls = calls .. 'clear ' end "
        "Event.DispatchEvent = function(name, panel) if name == 'UIEvent.OnPanelClosed' and panel == 110 and "
        "calls == 'clear ' then Ioo.GameManager:ChangeAccount() end end");
    // ClearLogicData only notes its word again, so the second clearing must come from the return
    // begun in the event stub. The test on calls keeps that to one as well.
    Shell->ChangeRoleClick();
    ASSERT_TRUE(FinishReturn());
    App.Step(100);
    EXPECT_EQ(TakeCalls(), "clear clear ");
    EXPECT_FALSE(Ioo::PanelManager()->IsOpenPanel(ENUM_PANEL_CHANGELOADINGPANEL));
}

TEST_F(GameShellTest, AReturnEndsAChangeOfTheScene) {
    AddRow(CPanelNameInfo{.m_Id = ENUM_PANEL_LOADING, .m_ResourcePath = "Loading"});
    StartUp();
    CMainPlayerInfo& player = *Ioo::User();
    bool hasBegun = false;
    for (int frame = 0; frame < 30; ++frame) {
        player.LoadPromptManager->InitUI(player);
        // The return waits for two pictures first.
        App.Step(2, 3.1f);
        App.Step(frame);
        // Remembers whether the loading screen was ever met. Without this the test would also pass
        // if no change of scene had started.
        hasBegun |= bool(engine::FindComponent<CUILoading>());
        Shell->RestartNetWork();
        ASSERT_TRUE(FinishReturn()) << frame;
        // A change that was merely put off would finish in these frames and bring back its scene,
        // its screen or its panel.
        App.Step(100);
        EXPECT_EQ(engine::ActiveSceneName(), "scene_start") << frame;
        EXPECT_FALSE(engine::FindComponent<CUILoading>()) << frame;
        EXPECT_FALSE(Ioo::PanelManager()->IsExistsPanel(ENUM_PANEL_LOADING)) << frame;
    }
    EXPECT_TRUE(hasBegun);
}

TEST_F(GameShellTest, AReturnMayBeginInTheFrameInWhichTheMainPlayerArrives) {
    AddRow(CPanelNameInfo{.m_Id = ENUM_PANEL_LOADING, .m_ResourcePath = "Loading"});
    // Row 12 leads to scene_start, a scene that the fixture has, so this load can succeed.
    AddRow(MapInfo{.Id = 12, .CreateFileName = "scene_start"});
    StartUp();
    // Sometimes the return waits for a picture first.
    for (int time = 0; time < 8; ++time) {
        Ioo::PanelManager()->DestroyAllPanelsExcepts({});
        ASSERT_NO_FATAL_FAILURE(AwaitMainPlayer());
        // A copy, taken before the return begins, so that the arrival can still be raised whatever
        // the return does to the player's own callback.
        engine::Callback<> arrive = Ioo::User()->MainPlayerFinish;
        Shell->RestartNetWork();
        arrive();
        ASSERT_TRUE(FinishReturn());
        App.Step(30);
        EXPECT_FALSE(Log.Has("切换角色UI加载失败!!!!"));
    }
}

TEST_F(GameShellTest, AReturnNeedsNoPanel) {
    // No built-in prefab matches this resource, so the panel of the return cannot be loaded.
    AddRow(CPanelNameInfo{.m_Id = ENUM_PANEL_CHANGELOADINGPANEL, .m_ResourcePath = "Missing"});
    StartUp();
    Shell->ChangeAccount();
    // 150 frames of 0.1 make 15 seconds, in which the return must give up on the panel and still
    // end at the login.
    App.Step(150, 0.1f);
    EXPECT_TRUE(Log.Has("切换角色UI加载失败!!!!"));
    EXPECT_EQ(Shell->GetBackState(), 0);
    EXPECT_TRUE(Ioo::PanelManager()->IsOpenPanel(ENUM_PANEL_ONLOGIN));
}

TEST_F(GameShellTest, APlayerWhoHasLeftEntersNoWorldBeforeTheNextListOfRoles) {
    StartUp();
    Run("ParameterToMessageTextBox = {RestartNetworkCasueNetwork = function() calls = calls .. 'lost ' end}");
    // Whether a login server that lets the player in, and a game server that has a scene for him, take him there.
    auto enters = [this] {
        constexpr int scene = 0x0101;
        for (int id : {E_NTOC_ENTER_GAMESERVER_RETURNEX, GMI_STOC_ENTERROOM}) {
            // Both bodies are forty bytes of 1, so a scene number read from two of them is 0x0101,
            // or 257, whatever their order.
            NetworkManager::AddEvent(uint16_t(id), std::make_shared<ByteBuffer>(std::vector<uint8_t>(40, 1)));
        }
        App.Step();
        // Each exchange also resets what it reads, so a later call cannot count an old entry. The
        // sum is 2 when both messages worked and 0 when neither did.
        return int(std::exchange(NetWorkClient::InstanceGS().IsConnectGS, false)) +
               int(std::exchange(Ioo::SceneManager()->SceneID, -1) == scene);
    };
    EXPECT_EQ(enters(), 2);
    TakeCalls();
    Shell->ChangeAccount();
    EXPECT_EQ(enters(), 0);
    // The list belongs to the account that the player leaves.
    Shell->OnListRoleOK(2);
    ASSERT_TRUE(FinishReturn());
    EXPECT_EQ(enters(), 0);
    // Nothing went over the lost connection, which would have been reported.
    EXPECT_EQ(TakeCalls(), "clear ");
    // A list that arrives after the return belongs to the new login, and entering works again.
    Shell->OnListRoleOK(0);
    EXPECT_EQ(enters(), 2);
}

TEST_F(GameShellTest, ScriptsMayLogInAnewAtAnyMomentOfAReturn) {
    StartUp();
    MessageServer login, game;
    auto& gameServer = NetWorkClient::InstanceGS();
    auto receive = [](int id, const std::string& body) {
        NetworkManager::AddEvent(uint16_t(id),
                                 std::make_shared<ByteBuffer>(std::vector<uint8_t>(body.begin(), body.end())));
    };
    auto number = [](int value) { return MessagePeer::Number(uint32_t(value), 4); };
    const std::function<void()> ways[] = {[&] { Shell->ChangeAccount(); }, [&] { Shell->RestartNetWork(); },
                                          [&] { Shell->ChangeRoleClick(); }};
    // Each of the three ways is tried with 0 to 29 frames between its start and the new login, so
    // the login falls early in the return, late in it or after it.
    for (int frames = 0; frames < 30; ++frames) {
        SCOPED_TRACE(frames);
        for (const auto& begin : ways) {
            begin();
            App.Step(frames);
            ConnectTo(login);
            App.Step();
            Shell->OnListRoleOK(0);
            ASSERT_TRUE(FinishReturn());
            App.Step(2);
            // The list may have come in the middle of the return, but the roles must appear after
            // the clearing and just once.
            EXPECT_EQ(TakeCalls(), "clear init create ");
            EXPECT_FALSE(Ioo::PanelManager()->IsOpenPanel(ENUM_PANEL_ONLOGIN));
            // A logout would end the new login.
            EXPECT_TRUE(TakeSentTo(login).empty());

            // Or they enter with the last role at once.
            begin();
            App.Step(frames);
            ConnectTo(login);
            constexpr int Role = 77, Scene = 12;
            // Seventeen bytes: two zero numbers, the role at offset 8 and five zeros.
            receive(E_NTOC_ENTER_GAME_RETURN, number(0) + number(0) + number(Role) + std::string(5, 0));
            // After eight zeros come the bytes 7f 00 00 01, the loopback address, and then the
            // port of the game server. The zeros are made with std::string(2, 0) because a literal
            // appended as a C string would end at the first of them.
            receive(E_NTOC_ENTER_GAMESERVER_RETURNEX,
                    std::string(8, 0) + "\x7f" + std::string(2, 0) + "\x01" + number(game.Port) + std::string(17, 0));
            ASSERT_TRUE(FinishReturn());
            App.Step(2);
            ASSERT_TRUE(gameServer.IsConnected());
            game.Accept();
            // The role may have arrived while the return was still running, and clearing the old
            // player must not lose it.
            EXPECT_EQ(Ioo::User()->GlobalDBID, uint32_t(Role));
            receive(GMI_STOC_ENTERROOM, std::string(1, Scene) + std::string(19, 0) + "\x01" + std::string(5, 0));
            App.Step();
            EXPECT_EQ(Ioo::SceneManager()->SceneID, Scene);
            EXPECT_EQ(TakeCalls(), "clear ");
            // Closed so that the next way starts without a game connection and IsConnected cannot
            // report this one.
            gameServer.ClientClose();
        }
    }
}

TEST_F(GameShellTest, AChangeOfRoleShowsTheRolesOnceTheLoginSceneIsThere) {
    StartUp();
    MessageServer server;
    ConnectTo(server);
    App.Step();
    for (int frames = 0; frames < 40; ++frames) {
        Shell->ChangeRoleClick();
        App.Step(frames);
        // Depending on frames, the list comes before, while or after the login scene loads. In
        // each case the roles are shown one time.
        Shell->OnListRoleOK(0);
        ASSERT_TRUE(FinishReturn());
        App.Step();
        EXPECT_EQ(TakeCalls(), "clear init create ") << frames;
    }

    Ioo::NetworkManager()->Logout();
    // The panel is closed first, so it can be open at the end only because the return opened it.
    // After the logout a change of role has no connection to use and ends at the login panel.
    Ioo::PanelManager()->DisablePanel(ENUM_PANEL_ONLOGIN, -1, true);
    Shell->ChangeRoleClick();
    ASSERT_TRUE(FinishReturn());
    App.Step(30);
    EXPECT_TRUE(Ioo::PanelManager()->IsOpenPanel(ENUM_PANEL_ONLOGIN) && Constants::Instance().ShowVersion());
}
