// The client's whole way into the world and back, against the sample world's servers. Each stage is checked by what the
// player sees, and by what the servers got.
#include "actors/agent_monster.h"
#include "core/ioo.h"
#include "engine/scenes/scene_loader.h"
#include "net/network_manager.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"
#include "tests/journey/other_player.h"
#include "tests/support/log_recorder.h"
#include "world/base_attribute.h"

using sample::ServerKind;

namespace {

class WholeJourney : public Journey {
 protected:
    WholeJourney() : Journey({.Patches = Package() + "/patches"}) {}

    void AcceptUpdate() {
        AwaitText("UnzibAndUpdate/Box/Title", "示例更新");
        Click("UnzibAndUpdate/Box/Two/Right");
    }
    void ReadNotice() {
        AwaitText("NoticePanel/Title", "欢迎");
        Click("NoticePanel/Close");
        AwaitLogin();
    }
    void AwaitLogin() {
        Await("nothing covers the login", [] { return Ioo::GameManager()->GetBackState() == 0; });
        // The patch has brought it.
        AwaitText("OnLogin/Season", "云溪的春天");
    }
    void GoIntoTheWorld() {
        AcceptUpdate();
        ReadNotice();
        TypeAccount();
        LogIn();
        CreateRole();
        AwaitWorld();
    }
    void LoseConnections() {
        for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World.Disconnect(server);
        Await("the connections are lost", [] {
            Ioo::NetworkManager()->SendPingTimeTest();
            return bool(Shown("MessageTextBox/Message"));
        });
        Click("MessageTextBox/OK");
        AwaitLogin();
    }
};

}  // namespace

TEST_F(WholeJourney, LeadsThroughTheWorldAndBackToTheLogin) {
    LogRecorder failures(engine::LogKind::Exception);
    GoIntoTheWorld();
    AwaitText("Main/Player/Level", "1级");

    auto monster = [] { return engine::FindActive("Monster000002"); };
    Await("a monster appears", [&] { return bool(monster()); });
    Ioo::NetworkManager()->SendUseSkillMsg(201, 0, 0, 53, 55, 53, 55, 0, 2, 0);
    Await("it is hurt", [&] { return monster()->Get<AgentMonster>()->BaseAttribute()->Health == 49; });

    auto other = std::make_optional<OtherPlayer>(World);
    std::string name = fmt::format("Player::::{}", other->Role);
    Await("another player comes", [&] { return bool(engine::FindActive(name)); });
    other.reset();
    Await("and goes", [&] { return !engine::FindActive(name); });

    Ioo::NetworkManager()->SendMoveMsgToServer(50, 79, 50, 80);
    Await("the gate leads to the valley", [] { return engine::ActiveSceneName() == "valley"; });
    Await("others live there", [] { return bool(engine::FindActive("Monster000005")); });

    LoseConnections();
    EXPECT_EQ(failures.Texts, std::vector<std::string>{});
}

TEST_F(WholeJourney, LeavesNothingBehindOverTenReturns) {
    // A kept log would grow.
    KeepsLog = false;
    auto leave = [this] {
        // A model that is still on its way at a return stays in its pool until the next change of the scene.
        Await("all are there",
              [] { return engine::FindActive("Monster000002") && engine::FindActive("Monster000003"); });
        LoseConnections();
        App.Step(100);
    };
    auto thereAndBack = [&] {
        LogIn();
        ChooseRole();
        AwaitWorld();
        leave();
    };
    GoIntoTheWorld();
    leave();
    if (LoadsTakeTime()) return thereAndBack();
    // Caches fill, and the scripts are compiled.
    for (int round = 0; round < 3; ++round) thereAndBack();

    Names first = AllThatLives();
    double memory = UsedMemory();
    for (int round = 1; round <= 10; ++round) {
        thereAndBack();
        EXPECT_EQ(Changes(first, AllThatLives()), "") << "in round " << round;
    }
    // Only the scripts' compiled code and the cache of bones grow for a while.
    EXPECT_LT(UsedMemory() - memory, 100'000);
}

TEST_F(WholeJourney, LeadsIntoTheWorldOfSlowServers) {
    for (ServerKind server : {ServerKind::Web, ServerKind::Zones, ServerKind::Login, ServerKind::Game}) {
        World.Misbehave(server, {.Delay = std::chrono::milliseconds(50)});
    }
    AcceptUpdate();
    ReadNotice();
    TypeAccount();
    World.Misbehave(ServerKind::Login, {.Refuses = true});
    LogIn();
    AwaitText("MessageTextBox/Message", "连不上服务器，请稍后再试。");
    Click("MessageTextBox/OK");
    // The server leaves instead of answering.
    World.Misbehave(ServerKind::Login, {.CutAfter = 0});
    Click("ComeInGame/Enter");
    AwaitText("MessageTextBox/Message", "连不上服务器，请稍后再试。");
    Click("MessageTextBox/OK");
    World.Misbehave(ServerKind::Login, {});
    Click("ComeInGame/Enter");
    CreateRole();
    AwaitWorld();
}

TEST_F(WholeJourney, GoesOnAfterThePatchWasCut) {
    AwaitText("UnzibAndUpdate/Box/Title", "示例更新");
    // The head of each answer gets through, and a little of the patch.
    World.Misbehave(ServerKind::Web, {.CutAfter = 200});
    AcceptUpdate();
    AwaitText("UnzibAndUpdate/Box/Title", "下载中断");
    World.Misbehave(ServerKind::Web, {});
    Click("UnzibAndUpdate/Box/Two/Right");
    ReadNotice();
}

TEST_F(WholeJourney, GoesOnAfterTheWayIntoTheWorldWasCut) {
    AcceptUpdate();
    ReadNotice();
    TypeAccount();
    LogIn();
    // The connection breaks in the middle of the player's own record, behind the loading screen.
    World.Misbehave(ServerKind::Game, {.CutAfter = 470});
    CreateRole();
    AwaitText("Loading/NetworkPanel/Text", "网络好像断了。");
    World.Misbehave(ServerKind::Game, {});
    Click("Loading/NetworkPanel/Button_OK");
    AwaitLogin();
    LogIn();
    ChooseRole();
    AwaitWorld();
}
