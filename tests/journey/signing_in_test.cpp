// The way to the roles and back, with servers that are slow or leave.
#include <thread>

#include "core/ioo.h"
#include "engine/input/input.h"
#include "engine/scenes/scene_loader.h"
#include "net/net_work_client.h"
#include "sample/server/game.h"
#include "scripting/lua_script_mgr.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"
#include "tests/journey/other_player.h"

using sample::ServerKind;

namespace {

class SigningIn : public Journey {
 protected:
    SigningIn() { PrintsStages = false; }

    void AwaitLogin() {
        Await("the login is open", [] { return Ioo::GameManager()->GetBackState() == 0 && Shown("OnLogin/Login"); });
        // Whatever still comes.
        Wait(3);
        EXPECT_TRUE(Shown("OnLogin/Login"));
        EXPECT_FALSE(Shown("MessageTextBox/OK") || Shown("SelectRole/Enter"));
        EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
    }
    void LoseLoginServer() {
        World.Disconnect(ServerKind::Login);
        Await("the client knows", [] { return !NetWorkClient::Instance().IsConnected(); });
    }
    void ChangeRole() {
        Click("Main/Company/Settings");
        Await("the settings are open", [] { return bool(Shown("PlayerSettingPanel/Role")); });
        Click("PlayerSettingPanel/Role");
    }
};

}  // namespace

TEST_F(SigningIn, TheEnterKeyLeadsIntoTheWorldAndSaysALine) {
    // On a slow machine the whole text and the key come in one frame.
    auto pressEnterAt = [this](const std::string& path, const std::string& text = "") {
        Await(path + " is there", [&] { return bool(Shown(path)); });
        Step(3);
        engine::Single<engine::Input>().TypeText(text);
        engine::Single<engine::Input>().KeyDown(engine::Key::Enter);
        Step();
    };
    pressEnterAt("NoticePanel/Close");
    // Any account would do, and one stands there already. Typing replaces it.
    pressEnterAt("OnLogin/Account", "旅人");
    pressEnterAt("ComeInGame/Enter");
    auto isSeen = [](const std::string& figure) { return engine::FindByPath("Login/" + figure)->ActiveInTree(); };
    Await("he sees whom he makes", [&] { return isSeen("Swordsman"); });
    Click("CreateRole/Mage");
    EXPECT_TRUE(isSeen("Mage") && !isSeen("Swordsman"));
    pressEnterAt("CreateRole/Create");
    AwaitWorld();
    EXPECT_EQ(OnServer().Account, "旅人");
    Wait(1);
    Click("Main/Company/Chat");
    pressEnterAt("Chat/Input", "hello");
    AwaitText("Chat/Line1/Text", OnServer().Name + ": hello");
}

TEST_F(SigningIn, TheFigureOfANewRoleGoesOnMoving) {
    CloseNotice();
    TypeAccount();
    LogIn();
    auto spine = [] { return engine::FindByPath("Login/Swordsman/Bip001/Bip001 Spine1"); };
    Await("he sees whom he makes", [&] { return spine() && spine()->ActiveInTree(); });
    Wait(5);
    auto before = spine()->Placement().Rotation();
    Wait(0.5f);
    EXPECT_NE(spine()->Placement().Rotation(), before);
}

TEST_F(SigningIn, APlayerInTheWorldChangesTheRole) {
    CloseNotice();
    TypeAccount();
    LogIn();
    CreateRole();
    AwaitWorld();
    AwaitText("Main/Broadcast", "云溪欢迎你");
    Settle(1);
    ChangeRole();
    ChooseRole();
    AwaitWorld();
    Wait(1);
    // Without the server there are no roles to choose from.
    LoseLoginServer();
    ChangeRole();
    AwaitLogin();
    ComeBack();
    // A server that leaves after the return, or that stays and is silent, sends no roles either.
    for (bool leaves : {true, false}) {
        World.Misbehave(ServerKind::Login, {.Delay = std::chrono::minutes(1)});
        ChangeRole();
        Await("he is back",
              [] { return engine::ActiveSceneName() == "scene_start" && !Ioo::GameManager()->GetBackState(); });
        leaves ? LoseLoginServer() : Wait(30);
        AwaitLogin();
        World.Misbehave(ServerKind::Login, {});
        ComeBack();
    }
    EXPECT_EQ(Exceptions(), std::vector<std::string>{});
}

TEST_F(SigningIn, ADoubleClickMakesOneRoleAndEntersOnce) {
    static constexpr int Enter = 4004;
    World.Misbehave(ServerKind::Login, {.Delay = std::chrono::milliseconds(100)});
    auto clickTwice = [this](const std::string& button) {
        Await(button + " is there", [&] { return bool(Shown(button)); });
        Click(button);
        Click(button);
        AwaitWorld();
        Wait(1);
        EXPECT_FALSE(Shown("MessageTextBox/OK"));
        EXPECT_EQ(std::ranges::count(World.Received(ServerKind::Login), Enter, &sample::Message::Id), 1);
    };
    CloseNotice();
    TypeAccount();
    LogIn();
    clickTwice("CreateRole/Create");
    Leave(Break::ReturnToLogin);
    ForgetMessages();
    LogIn();
    clickTwice("SelectRole/Enter");
}

TEST_F(SigningIn, AfterASilentGameServerAnotherClickEnters) {
    EnterWorld();
    Leave(Break::ReturnToLogin);
    World.Misbehave(ServerKind::Game, {.Delay = std::chrono::minutes(1)});
    LogIn();
    ChooseRole();
    Wait(15);
    World.Misbehave(ServerKind::Game, {});
    ChooseRole();
    AwaitWorld();
}

TEST_F(SigningIn, TheBackKeyLeavesTheGameOnlyAfterAYes) {
    auto pressBack = [this] {
        auto& input = engine::Single<engine::Input>();
        input.KeyDown(engine::Key::Back);
        Step();
        input.KeyUp(engine::Key::Back);
        Step();
    };
    auto expectNoAndNoAgain = [&] {
        for (int time : {1, 2}) {
            pressBack();
            Await("he is asked", [] { return bool(Shown("MessageTextBox/No")); });
            time == 1 ? pressBack() : Click("MessageTextBox/No");
            EXPECT_FALSE(Shown("MessageTextBox/No") || App.QuitRequested());
        }
    };
    CloseNotice();
    expectNoAndNoAgain();
    pressBack();
    Await("he is asked", [] { return bool(Shown("MessageTextBox/No")); });
    engine::Single<engine::Input>().TypeText("behind the question");
    Step();
    EXPECT_FALSE(Reads("behind"));
    pressBack();
    engine::Single<engine::Input>().TypeText("goes on");
    Step();
    EXPECT_TRUE(Reads("goes on"));
    TypeAccount();
    LogIn();
    CreateRole();
    AwaitWorld();
    expectNoAndNoAgain();

    pressBack();
    Await("he is asked", [] { return bool(Shown("MessageTextBox/Yes")); });
    // Nothing behind the question can be touched.
    Click("Main/Bag");
    Wait(1);
    EXPECT_FALSE(Shown("BagPanel/Close"));
    engine::Single<engine::Input>().KeyDown(engine::Key::Enter);
    Step();
    EXPECT_TRUE(App.QuitRequested());
}

TEST_F(SigningIn, ALostConnectionIsConfirmedOnce) {
    EnterWorld();
    Leave(Break::ReturnToLogin);
    LogIn();
    AwaitText("SelectRole/Title", "选择角色");
    LoseLoginServer();
    if (!Shown("MessageTextBox/OK")) Click("SelectRole/Enter");
    Await("he is told", [] { return bool(Shown("MessageTextBox/OK")); });
    Click("MessageTextBox/OK");
    AwaitLogin();
    ComeBack();
}

TEST_F(SigningIn, ScriptsLeadAPlayerBackAfterALostConnection) {
    EnterWorld();
    auto& scripts = LuaScriptMgr::Instance();
    scripts.DoString(R"(
        function ParameterToMessageTextBox.RestartNetworkCasueNetwork()
            Ioo.GameManager:RestartNetWork()
            Zones.Connect()
        end
        function LuaGameManager.ClearLogicData() end)");
    auto loseAll = [this] {
        for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World.Disconnect(server);
        Await("he goes back", [] {
            Ioo::NetworkManager()->SendPingTimeTest();
            return Ioo::GameManager()->GetBackState() != 0;
        });
    };
    for (int time = 0; time < 2; ++time) {
        loseAll();
        ChooseRole();
        AwaitWorld();
        Wait(1);
    }
    // The scripts may also enter with the last role, without asking.
    scripts.DoString("network.listeners[5009] = function() LoginProtocol.Enter(LoginProtocol.roles[1].id) end");
    auto expectToArrive = [this] {
        AwaitWorld();
        Wait(1);
        EXPECT_FALSE(Shown("OnLogin/Login") || Shown("SelectRole/Enter"));
    };
    for (int time = 0; time < 2; ++time) {
        loseAll();
        expectToArrive();
    }
    // A change of the role goes over the old connection, so that only the list tells of the new login.
    scripts.DoString(R"(
        local enter = network.listeners[5009]
        network.listeners[5009] = function()
            Ioo.GameManager:OnListRoleOK(#LoginProtocol.roles)
            enter()
        end)");
    for (int time = 0; time < 2; ++time) {
        scripts.DoString("LoginProtocol.ChangeRole()");
        expectToArrive();
    }
    EXPECT_EQ(Exceptions(), std::vector<std::string>{});
}

TEST_F(SigningIn, AConnectionLostOnTheWayToASceneIsToldAboveTheLoadingScreen) {
    EnterWorld();
    World.InGame([](sample::Game& game) { game.Transfer(game.Players.back(), game.World.SafePlaceIn(2)); });
    Await("the loading begins", [] { return bool(Shown("Loading/LoadingBackground")); });
    for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World.Disconnect(server);
    Await("he is told", [] { return bool(Shown("MessageTextBox/OK")); });
    EXPECT_FALSE(Shown("Loading/NetworkPanel/Button_OK"));
    Click("MessageTextBox/OK");
    AwaitLogin();
    ComeBack();
}

TEST_F(SigningIn, ASlowServersAnswersAreVoidAfterThePlayerHasTurnedBack) {
    constexpr std::chrono::milliseconds Delay(200);
    auto letAnswersCome = [&] {
        std::this_thread::sleep_for(6 * Delay);
        AwaitLogin();
    };
    EnterWorld();
    Leave(Break::ReturnToLogin);
    World.Misbehave(ServerKind::Login, {.Delay = Delay});
    LogIn();
    Step();
    Click("ComeInGame/Back");
    World.Disconnect(ServerKind::Login);
    letAnswersCome();

    LogIn();
    ChooseRole();
    Ioo::GameManager()->ChangeAccount();
    letAnswersCome();
    World.Misbehave(ServerKind::Login, {});
    ComeBack();
}

TEST_F(SigningIn, MessagesWaitForEachOther) {
    CloseNotice();
    TypeAccount();
    LogIn();
    AwaitText("CreateRole/Title", "创建角色");
    Click("CreateRole/Name");
    for (int i = 0; i < 100; ++i) engine::Single<engine::Input>().TypeText("长");
    Step();
    Click("CreateRole/Create");
    AwaitText("MessageTextBox/Message", "这个名字太长了");
    LuaScriptMgr::Instance().DoString("ParameterToMessageTextBox.Show('second')");
    Wait(1);
    AwaitText("MessageTextBox/Message", "这个名字太长了");
    Click("MessageTextBox/OK");
    AwaitText("MessageTextBox/Message", "second");
    Click("MessageTextBox/OK");
    EXPECT_FALSE(Shown("MessageTextBox/OK"));
    engine::Single<engine::Input>().TypeText("and so on");
    Step();
    EXPECT_TRUE(Reads("长and so on")) << "whoever was told of his name can change it at once";
}

TEST_F(SigningIn, ARoleIsPlayedOnce) {
    EnterWorld();
    OtherPlayer twin(World, "玩家", OnServer().Id);
    int players = 0;
    World.InGame([&](sample::Game& game) {
        for (const sample::Player& player : game.Players) players += player.InScene;
    });
    EXPECT_EQ(players, 1);
}
