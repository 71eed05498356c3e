#include <gtest/gtest.h>

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/tools/util.h"
#include "engine/rendering/png.h"
#include "engine/rendering/texture.h"
#include "engine/scenes/scene.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/slider.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "story/films/movie_plot_event.h"
#include "tables/kinds/load_resources_type.h"
#include "tables/records/filmdata_info.h"
#include "tables/records/load_order_info.h"
#include "tables/records/load_prompt.h"
#include "tables/records/map_info.h"
#include "tests/support/network.h"
#include "tests/support/panels.h"
#include "tests/ui/panel_ids.h"
#include "ui/load_prompt_manager.h"
#include "ui/loading_picture.h"
#include "ui/panel_jump_manager.h"
#include "ui/ui_loading.h"
#include "ui/ui_lua_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int Loading = ENUM_PANEL_LOADING, Effects = ENUM_PANEL_EFFECTSPANEL;
constexpr int Field = 11, City = 12;

// A player on a server of the test's own, with two small scenes to go to.
class SceneChange : public testing::Test, protected PanelShell {
 protected:
    SceneChange() {
        AddPanels({{Loading, "Loading"}, {Main, "Main"}, {Effects, "Effects"}, {Bag, "Bag"}});
        WriteLoadingPanel();
        std::vector<uint8_t> picture = engine::EncodePng(1, 1, std::vector<engine::Color32>(1));
        engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts(
            {{"Loading.scene", R"({"objects": [{"name": "Loading", "components": [{"class": "CUILoading"}]}]})"},
             {"scene_UI.scene", R"({"objects": []})"},
             {"field.scene", R"({"objects": [{"name": "Grass"}]})"},
             {"city.scene", R"({"objects": [{"name": "Gate"}]})"},
             {"Textures/LoadingPrompt/UI_Loading_000.png", {picture.begin(), picture.end()}}}));
        AddRow(MapInfo{.Id = Field, .CreateFileName = "field"});
        AddRow(MapInfo{.Id = City, .CreateFileName = "city"});
        // The first scene has a panel created ahead of time.
        constexpr int AllScenes = 65000;
        for (int scene : {AllScenes, 99}) {
            AddRow(CLoadOrderInfo{.Id = scene,
                                  .Mapdate = uint16_t(scene),
                                  .Type = RESOURCES_TYPE_PANELNAME,
                                  .Num = Bag,
                                  .Occupation = 10000,
                                  .Platform = 100});
        }

        auto& shell = *Ioo::Manager();
        shell.Add<CTimeManager>();
        Network = AddNetwork();
        App.Step();
        ConnectTo(Server);
    }

    static void WriteLoadingPanel() {
        WriteBundle(AssetPath::GetAssetBundleName("AllPrefabs/UI/Loading"), "Loading.prefab", R"({
            "name": "Loading", "children": [
                {"name": "Bar", "components": [{"class": "Slider"}]},
                {"name": "Message", "components": [{"class": "Label"}]},
                {"name": "LoadingBackground", "components": [{"class": "Picture"}]},
                {"name": "NetworkPanel", "children": [{"name": "Button_OK"}]}]})");
    }
    // Enters the scenes one after the other.
    void Enter(std::initializer_list<int> scenes) {
        std::string frames;
        for (int scene : scenes) {
            frames += MessageServer::FrameOf(GMI_STOC_ENTERROOM, MessageServer::Number(uint32_t(scene), 2) +
                                                                     MessageServer::Number(7, 2) +
                                                                     std::string(16, '\0') + std::string("\1\1", 2) +
                                                                     MessageServer::Number(uint32_t(-1), 4));
        }
        Server.Write(frames);
    }
    // The next message, except for those that come all the time.
    MessageServer::Message Next() {
        MessageServer::Message message;
        do message = Server.ReadMessage();
        while (message.first == GMI_CTOS_PING_TEST || message.first == GMI_CTOS_REQUEST_PING);
        return message;
    }
    bool StepUntil(const std::function<bool()>& isSo) {
        for (int frame = 0; frame < 3000 && !isSo(); ++frame) {
            App.Step();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return isSo();
    }
    // Adds a film that ends at once.
    int AddFilm() {
        AddPanels({{Loading, "Loading"}, {Main, "Main"}, {Effects, "Effects"}, {ENUM_PANEL_MOVIEPLOTPANEL, "Film"}});
        WriteLoadingPanel();
        RunScript(
            "Film.Start = function() LuaEventDispatcher.TriggerEvent(MoviePlotEvent.Start) end "
            "MoviePlotPanel = {ClosetPanel = function() Ioo.PanelManager:DestroyPanel(144) end}");
        return AddRow(CFilmdataInfo{10, 1})->Id;
    }
    bool IsWaiting() const { return Scene->CurrentSceneWaitMainPlayerFinish; }
    // The server has created the main player.
    void FinishPlayer() { Scene->UserInfo()->MainPlayerFinish(); }
    float Bar() const {
        auto panel = Panels->GetPanel(Loading);
        auto bar = panel ? panel->GetInChildren<engine::Slider>() : nullptr;
        return bar ? bar->Value() : -1;
    }
    static std::string EnterRoom(int scene) {
        return std::string("\1\1", 2) + MessageServer::Number(uint32_t(scene), 2) + MessageServer::Number(7, 2) +
               MessageServer::Number(1, 2) + MessageServer::Number(2, 2);
    }

    MessageServer Server;
    Ref<NetworkManager> Network;
};

}  // namespace

TEST_F(SceneChange, LeadsFromTheServersWordToTheOpenPanelsOfTheNewScene) {
    RunScript("Module('network', 'OnSocket') Module('Bag', 'GetJumpCloseData SetJumpCloseData', 'page 3')");
    PanelRow(Bag).JumpSave = CPanelJumpManager::SaveJumpMode::ChangeScene;
    Create(Bag);
    Enter({Field});
    ASSERT_TRUE(StepUntil([this] { return Bar() == 0.01f; }));
    EXPECT_NE(Util::Get<engine::Picture>(Panels->GetPanel(Loading), "LoadingBackground")->Texture(), nullptr);

    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    EXPECT_EQ(Next(), MessageServer::Message(GMI_CTOS_GS_ENTERROOM_RETURN, EnterRoom(Field)));
    EXPECT_TRUE(engine::FindActive("Grass"));
    EXPECT_EQ(Panels->GetOpenedPanelIds(), std::vector{Loading});
    EXPECT_NEAR(Bar(), 0.8f, 0.001f);

    Scene->UserInfo()->MoviePlotID = 5;
    TakeCalls();
    FinishPlayer();
    EXPECT_FLOAT_EQ(Bar(), 0.9f);
    EXPECT_EQ(TakeCalls(), "Event.DispatchEvent(OnFirstInGame) network.OnSocket(22099,ByteBuffer)");
    ASSERT_TRUE(StepUntil([this] { return Panels->GetPanel(Loading) == nullptr; }));
    EXPECT_EQ(Next(), MessageServer::Message(GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE, ""));
    EXPECT_EQ(Open(), (std::vector{Effects, Main, Bag}));
    EXPECT_NE(TakeCalls().find("Bag.SetJumpCloseData(page 3)"), std::string::npos);
    EXPECT_TRUE(Scene->isInGame());
    App.Step(60);
    EXPECT_FALSE(engine::FindActive("Loading"));
}

TEST_F(SceneChange, CarriesOutANewerChangeThatArrivesMeanwhile) {
    Enter({Field});
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    EXPECT_EQ(Next().second, EnterRoom(Field));
    FinishPlayer();
    // The player moves at once, since the scene is there and waits.
    Scene->LoadScene(City, 7, -1);
    ASSERT_TRUE(StepUntil([this] { return Scene->SceneID == City && IsWaiting(); }));
    EXPECT_EQ(Next().second, EnterRoom(City));
    EXPECT_TRUE(engine::FindActive("Gate"));
    FinishPlayer();
    ASSERT_TRUE(StepUntil([this] { return Scene->isInGame(); }));
    EXPECT_EQ(Next().first, GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE);
    App.Step(60);

    // The second scene is parked until the first is there, which the server then never hears of.
    Enter({Field, City});
    ASSERT_TRUE(StepUntil([this] { return Scene->SceneID == City && IsWaiting(); }));
    EXPECT_EQ(Next().second, EnterRoom(City));
    FinishPlayer();
    ASSERT_TRUE(StepUntil([] { return !engine::FindComponent<CUILoading>(); }));
    EXPECT_EQ(Next().first, GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE);

    // A third scene comes just before the parked one's turn, and is the last word.
    Enter({Field, City});
    ASSERT_TRUE(StepUntil([this] { return Scene->NeedToLoadNextScene(); }));
    ASSERT_TRUE(StepUntil([this] { return Scene->isInGame(); }));
    Scene->LoadScene(Field, 7, -1);
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    EXPECT_EQ(Next().second, EnterRoom(Field));
}

TEST_F(SceneChange, AFilmThatComesWithTheChangeIsShownInTheNewScene) {
    int film = AddFilm();
    auto arrive = [this] {
        ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
        EXPECT_EQ(Next().first, GMI_CTOS_GS_ENTERROOM_RETURN);
        FinishPlayer();
        ASSERT_TRUE(StepUntil([this] { return Scene->isInGame(); }));
        EXPECT_EQ(Next().first, GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE);
    };
    Enter({Field});
    arrive();
    for (bool comesFirst : {false, true}) {
        ASSERT_TRUE(StepUntil([] { return !engine::FindComponent<CUILoading>(); }));
        if (!comesFirst) Scene->LoadScene(City, 7, -1);
        MoviePlotEvent::Request(film);
        if (comesFirst) Scene->LoadScene(City, 7, -1);
        arrive();
        ASSERT_TRUE(StepUntil([this] { return Scene->UserInfo()->MoviePlotID == 0; })) << comesFirst;
        EXPECT_EQ(Next().first, GMI_CTOS_END_FILM);
    }
}

TEST_F(SceneChange, LeavesWhatFollowsAFilmToTheFilmsEnd) {
    constexpr int Dungeon = 13;
    AddRow(MapInfo{.Id = Dungeon, .CreateFileName = "city", .Category = EMapType::MAP_TYPE_FUBEN});
    int film = AddFilm();
    RunScript("Module('EatChickenManager', 'IsInEatChickenScene', false)");
    Scene->LoadScene(Dungeon, 7, -1);
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    MoviePlotEvent::Request(film);
    FinishPlayer();
    ASSERT_TRUE(StepUntil([this] { return Scene->UserInfo()->MoviePlotID == 0; }));
    auto asks = [this] { return TakeCalls().find("IsInEatChickenScene") != std::string::npos; };
    EXPECT_TRUE(asks()) << "whether he fights by himself";
    ASSERT_TRUE(StepUntil([] { return !engine::FindComponent<CUILoading>(); }));
    EXPECT_FALSE(asks()) << "he may have turned it off by now";
}

TEST_F(SceneChange, SharesItsPictureWithAReturnToTheLogin) {
    auto ofTheChange = LoadingPicture::BuiltIn();
    App.Step(3);
    auto ofTheReturn = LoadingPicture::BuiltIn();
    Ref<engine::Texture> picture = ofTheChange->Texture;
    ofTheChange = nullptr;
    EXPECT_TRUE(picture && ofTheReturn->Texture == picture);
    ofTheReturn = nullptr;
    EXPECT_FALSE(picture);

    // A picture that nobody waits for any more is given back.
    size_t assets = App.Assets().size();
    LoadingPicture::BuiltIn();
    App.Step(3);
    EXPECT_EQ(App.Assets().size(), assets);
}

TEST_F(SceneChange, EndsAlsoWhenTheChangeBeforeStillWaitsForItsMainScreen) {
    Install({"AllPrefabs/UI/Loading", "AllPrefabs/UI/Effects", "AllPrefabs/UI/Bag"});
    WriteLoadingPanel();
    Enter({Field});
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    FinishPlayer();
    ASSERT_TRUE(StepUntil([this] { return Panels->m_CreatePanelFinish.Contains(Main); }));
    Scene->LoadScene(City, 7, -1);
    Install({"AllPrefabs/UI/Loading", "AllPrefabs/UI/Effects", "AllPrefabs/UI/Bag", "AllPrefabs/UI/Main"});
    WriteLoadingPanel();
    ASSERT_TRUE(StepUntil([this] { return Scene->SceneID == City && IsWaiting(); }));
    FinishPlayer();
    ASSERT_TRUE(StepUntil([this] { return Scene->isInGame(); }));
    EXPECT_TRUE(Panels->IsOpenPanel(Main));
}

TEST_F(SceneChange, GoesOnWhileSomebodyHidesTheWidgets) {
    engine::SceneObject& widgets = Panels->GuiCamera()->Host();
    auto hideUntil = [&](const std::function<bool()>& isSo) {
        widgets.SetActive(false);
        EXPECT_TRUE(StepUntil(isSo));
        App.Step(2);
        widgets.SetActive(true);
    };
    Scene->LoadScene(Field, 7, -1);
    ASSERT_TRUE(StepUntil([this] { return !Scene->UserInfo()->LoadPromptManager->IsPreparing(); }));
    hideUntil([] { return engine::ActiveSceneName() == "Loading"; });
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    FinishPlayer();
    ASSERT_TRUE(StepUntil([this] { return Scene->isInGame(); }));
    hideUntil([this] { return !Panels->GetPanel(Loading); });
    EXPECT_TRUE(StepUntil([] { return !engine::FindComponent<CUILoading>(); }));
}

TEST_F(SceneChange, AsksThePlayerWhatToDoWhenTheServerIsLost) {
    Enter({Field});
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    Server.Close();
    auto dialog = Panels->GetPanel(Loading)->Find("NetworkPanel");
    EXPECT_FALSE(dialog->Active());
    App.Step(16, 1);
    EXPECT_TRUE(dialog->Active());
    engine::EventListener::Of(dialog->Find("Button_OK"))->OnClick();
    App.Step();
    EXPECT_FALSE(dialog->Active());
    EXPECT_EQ(engine::FindComponent<CUILoading>(), nullptr);
}

TEST_F(SceneChange, NeedsNoPicture) {
    AddRow(CLoadPrompt{.Id = 1, .LevelMax = 100, .Picture = "Textures/Missing"});
    std::vector<uint8_t> picture = engine::EncodePng(1, 1, std::vector<engine::Color32>(1));
    // Neither the table's picture nor the built-in one can be had, whichever is drawn.
    engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts(
        {{"Loading.scene", R"({"objects": [{"name": "Loading", "components": [{"class": "CUILoading"}]}]})"},
         {"scene_UI.scene", R"({"objects": []})"},
         {"field.scene", R"({"objects": []})"}}));
    Install({"AllPrefabs/UI/Bag", "AllPrefabs/UI/Loading", "Textures/Spare"});
    WriteLoadingPanel();
    WriteBundle(AssetPath::GetAssetBundleName("Textures/Spare"), "Spare.png", {picture.begin(), picture.end()});

    auto standIn = Define(CTableDefine::TypeLoadingDefualtPath, "");
    for (auto [path, isThere] : {std::pair("Textures/Spare", true), {"Textures/Gone", false}}) {
        standIn->DefineContent = path;
        Scene->UserInfo()->LoadPromptManager->Initialize();
        Scene->CurrentSceneWaitMainPlayerFinish = false;
        Scene->LoadScene(Field, 7, -1);
        ASSERT_TRUE(StepUntil([this] { return IsWaiting(); })) << path;
        auto background = Util::Get<engine::Picture>(Panels->GetPanel(Loading), "LoadingBackground");
        EXPECT_EQ(background->Texture() != nullptr, isThere) << path;
    }
}

TEST_F(SceneChange, NeedsNothingCreatedAheadOfTime) {
    constexpr int NoPlatform = 0;
    for (const auto& [id, row] : Rows<CLoadOrderInfo>()) row->Platform = NoPlatform;
    Scene->LoadScene(Field, 7, -1);
    EXPECT_TRUE(StepUntil([this] { return IsWaiting(); }));
}

// The panel comes for the overtaken change, long before the picture of the new one is given up.
TEST_F(SceneChange, LoadsItsSceneOnceThoughTheOneBeforeHadAskedForThePanel) {
    Scene->LoadScene(Field, 7, -1);
    ASSERT_TRUE(StepUntil([this] { return Panels->m_CreatePanelFinish.Contains(Loading); }));
    AddRow(CLoadPrompt{.Id = 1, .LevelMax = 100, .Picture = "Textures/Missing"});
    Scene->UserInfo()->LoadPromptManager->Initialize();
    // So that this picture is drawn, not the built-in one.
    App.Random.Seed(2);
    Scene->LoadScene(City, 7, -1);
    ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
    FinishPlayer();
    ASSERT_TRUE(StepUntil([this] { return Scene->isInGame(); }));
    App.Step(300);
    EXPECT_TRUE(engine::FindActive("Gate") && !Panels->GetPanel(Loading));
    EXPECT_EQ(Next().first, GMI_CTOS_GS_ENTERROOM_RETURN);
    EXPECT_EQ(Next().first, GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE);
}

TEST_F(SceneChange, HasTheScriptsOpenThePanelThatTheSituationCallsFor) {
    const struct {
        bool isDead, isBattlefield;
        int plot, birthType;
        const char* panel;
    } cases[] = {
        {true, false, 5, 1, "131"}, {true, true, 5, 1, "144"}, {false, false, 0, 1, "172"}, {true, true, 0, 0, "none"}};
    RunScript("network = {OnSocket = function(id, body) asked = body:ReadInt() end}");
    for (const auto& [isDead, isBattlefield, plot, birthType, panel] : cases) {
        RunScript(
            fmt::format("asked = 'none' Module('BattleFieldManager', 'IsInBattleFieldScene', {})", isBattlefield));
        Scene->LoadScene(Field, 7, -1);
        ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
        Scene->needCreatePlayerRevive = isDead;
        Scene->UserInfo()->MoviePlotID = plot;
        Scene->UserInfo()->RoleAttribute->BirthType = birthType;
        FinishPlayer();
        EXPECT_EQ(RunScript("return asked"), panel);
        ASSERT_TRUE(StepUntil([] { return !engine::FindComponent<CUILoading>(); }));
    }
}

TEST_F(SceneChange, AsksForTheGoalOfAJourneyOnlyWhenThereIsOne) {
    for (auto [answer, isAsked] : {std::pair("true", true), {"1", true}, {"false", false}, {"'perhaps'", false}}) {
        RunScript(fmt::format(
            "Module('VipManager', 'CheckIsTargetPos', {}) Module('VipManager', 'GetTargetPosSceneID', 11)", answer));
        Scene->LoadScene(Field, 7, -1);
        ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
        FinishPlayer();
        ASSERT_TRUE(StepUntil([] { return !engine::FindComponent<CUILoading>(); })) << answer;
        EXPECT_EQ(TakeCalls().find("GetTargetPosSceneID") != std::string::npos, isAsked) << answer;
    }
}

TEST_F(SceneChange, WaitsForACutsceneButNotForEver) {
    for (bool isReady : {true, false}) {
        Scene->LoadScene(Field, 7, -1);
        ASSERT_TRUE(StepUntil([this] { return IsWaiting(); }));
        EventDispatcher::TriggerEvent(MoviePlotEvent::Awake, std::make_shared<ByteBuffer>());
        if (isReady) EventDispatcher::TriggerEvent(Events::UIEvent::DeleteLoadingUI);
        FinishPlayer();
        App.Step(200);
        EXPECT_EQ(engine::FindComponent<CUILoading>() == nullptr, isReady);
        App.Step(1000);
        EXPECT_FALSE(engine::FindComponent<CUILoading>());
    }
}

TEST_F(SceneChange, NamesTheChannelOnlyOnThePlatformsThatHaveOne) {
    std::string common = EnterRoom(Field).substr(0, 8);
    for (auto [platform, code] : {std::pair("ios", MessageServer::Number(1, 2)), {"other", ""}}) {
        Constants::Instance().Platform = platform;
        Network->SendEnterRoomReturn(Field, 7);
        EXPECT_EQ(Next().second, common + code) << platform;
    }
}

class Messages : public SceneChange {};

TEST_F(Messages, ThatTheClientDoesNotHandleAllReachTheScripts) {
    Ioo::Manager()->Add<UILuaManager>();
    App.Step(3);
    RunScript("got = {} network = {OnSocket = function(id, body) got[#got + 1] = id == body:ReadInt() and id end}");
    int count = 0;
    for (int id = 1; id <= 0xFFFF; ++id) {
        if (Network->Handlers.ById.contains(uint16_t(id))) continue;
        auto body = std::make_shared<ByteBuffer>();
        body->WriteInt(id);
        NetworkManager::AddEvent(uint16_t(id), body);
        if (++count % 200 == 0) App.Step();
    }
    App.Step();
    EXPECT_EQ(RunScript("for i = 2, #got do assert(got[i - 1] < got[i]) end return #got"), std::to_string(count));
}

TEST_F(SceneChange, ChoosesATipForThePlayersLevel) {
    auto& screen = *Scene->UserInfo()->LoadPromptManager;
    std::string tip = "old", picture = "old";
    screen.GetLoadPromptInfo(5, tip, picture);
    EXPECT_EQ(tip + picture, "");
    AddRow(CLoadPrompt{.Id = 1, .LevelMin = 1, .LevelMax = 9, .Picture = "low"});
    AddRow(CLoadPrompt{.Id = 2, .LevelMin = 10, .LevelMax = 20, .Picture = "high"});
    screen.Initialize();
    for (auto [level, expected] : {std::pair(9, "low"), {10, "high"}, {20, "high"}, {21, "low"}}) {
        screen.GetLoadPromptInfo(level, tip, picture);
        EXPECT_EQ(picture, expected) << level;
    }
    EXPECT_EQ(RunScript("return select(2, Ioo.SceneManager.UserInfo.LoadPromptManager:GetLoadPromptInfo(15))"), "high");
}
