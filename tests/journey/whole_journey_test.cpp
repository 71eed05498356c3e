// The client's whole way, as far as it leads by now, against the sample world's servers. Each stage is checked by what
// the player sees, and by what the servers got.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "actors/agent_monster.h"
#include "core/ioo.h"
#include "core/start_game.h"
#include "engine/base/text.h"
#include "engine/cameras/camera.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/scenes/scene.h"
#include "engine/scenes/scene_loader.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/label.h"
#include "exposed.h"
#include "net/network_manager.h"
#include "sample/server/servers.h"
#include "world/base_attribute.h"

using engine::Single;
using sample::ServerKind;

namespace {

using Object = engine::Ref<engine::SceneObject>;

class WholeJourney : public testing::Test {
 protected:
    WholeJourney() {
        [[maybe_unused]] static const bool exposed = (ExposeGame(), true);
        std::string package = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/sample";
        World = std::make_unique<sample::Servers>(sample::Servers::Options{.Patches = package + "/patches"});
        StartGame(package);
        Single<engine::Screen>().SetSize(1280, 720, false);

        // The package's own configuration, but with the address of these servers.
        auto& roots = Single<engine::DataRoots>();
        std::string shipped = std::exchange(roots.Shipped, roots.Writable + "/shipped");
        engine::Folder::Create(roots.Shipped + "/Android");
        for (std::string file : {"/Config.bytes", "/Android/manifest"}) {
            std::string text = engine::File::ReadText(shipped + file);
            for (auto [port, kind] : {std::pair("5580", ServerKind::Web), std::pair("5581", ServerKind::Zones)}) {
                text = engine::ReplaceAll(text, std::string("127.0.0.1:") + port,
                                          fmt::format("127.0.0.1:{}", World->Port(kind)));
            }
            engine::File::WriteText(roots.Shipped + file, text);
        }
    }

    void Step() { App.Step(1.0f / 30); }
    // Runs frames until it is so.
    void Await(const std::string& what, const std::function<bool()>& isSo) {
        for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30); !isSo(); Step()) {
            if (std::chrono::steady_clock::now() > end) throw std::runtime_error("in vain: " + what);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        std::printf("  %s\n", what.c_str());
    }
    void AwaitMessage(const std::string& what, ServerKind server, int id) {
        Await(what, [&] {
            auto messages = World->Received(server);
            return std::ranges::find(messages, id, &sample::Message::Id) != messages.end();
        });
    }

    // Something on the screen that can be seen; null when it can't. Panels are named after their templates.
    static Object Shown(const std::string& path) {
        size_t end = path.find('/');
        for (const char* suffix : {"", "(Clone)"}) {
            Object found = engine::FindByPath("UIRoot(2D)/" + path.substr(0, end) + suffix + path.substr(end));
            if (found && found->ActiveInTree()) return found;
        }
        return nullptr;
    }
    void AwaitText(const std::string& path, const std::string& text) {
        Await(path + " reads " + text, [&] {
            Object shown = Shown(path);
            return shown && shown->Get<engine::Label>()->Text() == text;
        });
    }
    // With the mouse.
    void Click(const std::string& path) {
        Object shown = Shown(path);
        if (!shown) throw std::runtime_error("there is no " + path + " to click");
        auto view = engine::FindComponent<engine::EventCamera>()->View();
        engine::Vector3 place = view->WorldToScreen(shown->Placement().Position());
        for (bool down : {true, false}) {
            Single<engine::Input>().MouseButton(down, {place.x, place.y});
            Step();
        }
    }

    void Update() {
        AwaitText("UnzibAndUpdate/Box/Title", "有新的资源");
        Click("UnzibAndUpdate/Box/Two/Right");
        AwaitText("NoticePanel/Title", "欢迎");
        Click("NoticePanel/Close");
        // The patch has brought it.
        AwaitText("OnLogin/Season", "云溪的春天");
    }
    void LogIn(const std::string& account) {
        Click("OnLogin/Account");
        Single<engine::Input>().TypeText(account);
        Step();
        Click("OnLogin/Login");
        AwaitText("ComeInGame/Zone", "云溪");
        Click("ComeInGame/Enter");
    }
    void EnterWithNewRole() {
        AwaitText("CreateRole/Title", "创建角色");
        Click("CreateRole/Mage");
        Click("CreateRole/Create");
        AwaitText("Main/Player/Level", "1级");
        AwaitMessage("the server knows that the player is there", ServerKind::Game, 16043);
    }

    std::unique_ptr<sample::Servers> World;
    engine::App App;
};

}  // namespace

TEST_F(WholeJourney, LeadsThroughTheWorldAndBackToTheLogin) {
    Update();
    LogIn("玩家");
    EnterWithNewRole();

    auto monster = [] { return engine::FindActive("Monster000002"); };
    Await("a monster appears", [&] { return bool(monster()); });
    Ioo::NetworkManager()->SendUseSkillMsg(211, 0, 0, 50, 50, 62, 40, 0, 2, 0);
    Await("it is hurt", [&] { return monster()->Get<AgentMonster>()->BaseAttribute()->Health == 40; });

    Ioo::NetworkManager()->SendMoveMsgToServer(50, 50, 50, 80);
    Await("the gate leads to the valley", [] { return engine::ActiveSceneName() == "valley"; });
    Await("others live there", [] { return bool(engine::FindActive("Monster000005")); });

    for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World->Disconnect(server);
    Await("the connections are lost", [] {
        Ioo::NetworkManager()->SendPingTimeTest();
        return bool(Shown("MessageTextBox/Message"));
    });
    Click("MessageTextBox/OK");
    AwaitText("OnLogin/Season", "云溪的春天");
}

TEST_F(WholeJourney, LeadsIntoTheWorldOfSlowServers) {
    for (ServerKind server : {ServerKind::Web, ServerKind::Zones, ServerKind::Login, ServerKind::Game}) {
        World->Misbehave(server, {.Delay = std::chrono::milliseconds(50)});
    }
    Update();
    World->Misbehave(ServerKind::Login, {.Refuses = true});
    LogIn("玩家");
    AwaitText("MessageTextBox/Message", "连不上服务器，请稍后再试。");
    Click("MessageTextBox/OK");
    World->Misbehave(ServerKind::Login, {});
    Click("ComeInGame/Enter");
    EnterWithNewRole();
}

TEST_F(WholeJourney, TellsThePlayerThatTheServersAreAway) {
    World->Misbehave(ServerKind::Zones, {.Refuses = true});
    AwaitText("UnzibAndUpdate/Box/Title", "连不上服务器");
}
