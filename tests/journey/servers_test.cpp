// The sample world's servers, met with the client's own connections and records.
#include "sample/server/servers.h"
#include "net/candgs_msg.h"
#include "net/protocal.h"

#include <gtest/gtest.h>

#include <thread>

#include "assets/game_zone_info.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/lock_free_queue.h"
#include "engine/files/file.h"
#include "engine/network/http.h"
#include "engine/objects/app.h"
#include "net/net_work_client.h"
#include "net/server_config.h"
#include "net/zone_manager.h"
#include "sample/server/game.h"
#include "shell/messages/handlers.h"
#include "tests/journey/other_player.h"
#include "tests/support/bare_shell.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/world.h"
#include "world/creation/creation_records.h"
#include "world/player_enter_game_info.h"

using sample::ServerKind;
using sample::Servers;

namespace {

// Takes the messages itself, without the client's handlers.
struct Visitor {
    engine::App App;
    Servers World{{}};

    // The body of the next message with this id, from its start on; null when none comes.
    std::shared_ptr<ByteBuffer> Await(int id) {
        auto queue = NetworkManager::sEvents();
        for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
             std::chrono::steady_clock::now() < end;) {
            if (queue->IsEmpty()) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            } else if (auto message = queue->Dequeue(); message.Id == id) {
                return message.Body;
            }
        }
        return nullptr;
    }
    template <class... Values>
    std::shared_ptr<ByteBuffer> Ask(NetWorkClient& server, int answer, Values... values) {
        server.ClientSend(*Message(values...));
        return Await(answer);
    }

    void LogIn(const std::string& account) {
        Constants::Instance().SocketUrl = "http://127.0.0.1";
        Constants::Instance().SocketAddress = "127.0.0.1";
        Constants::Instance().SocketPort = World.Port(ServerKind::Login);
        NetWorkClient::Instance().ConnectNGS();
        auto login = Message(uint16_t(Protocal::E_CTON_LOGIN));
        login->WriteString(account);
        login->WriteString("");
        NetWorkClient::Instance().ClientSend(*login);
        EXPECT_EQ(Await(E_NTOC_LOGIN_RETURN)->ReadInt(), 0);
    }
    // The role's number.
    uint32_t CreateRole(const std::string& name) {
        auto answer = Ask(NetWorkClient::Instance(), E_NTOC_CREATEROLE_RETURN, uint16_t(4007), uint8_t(2), name);
        EXPECT_EQ(answer->ReadInt(), 0);
        return answer->ReadUInt();
    }
    // Gives the scene to be loaded.
    std::shared_ptr<ByteBuffer> Enter(uint32_t role) {
        auto pass = Ask(NetWorkClient::Instance(), E_NTOC_ENTER_GAMESERVER_RETURNEX, uint16_t(4004), role);
        uint32_t a = pass->ReadUInt(), b = pass->ReadUInt();
        pass->ReadBytes(4);
        NetWorkClient::InstanceGS().ConnectGS("127.0.0.1", pass->ReadUInt());
        return Ask(NetWorkClient::InstanceGS(), GMI_STOC_ENTERROOM, uint16_t(GMI_CTOS_LGS_CMD_ENTERWITHCHECKCODE), a, b,
                   0u);
    }
};

// Reads the record behind the header that all messages have.
template <class Record>
Record Read(const std::shared_ptr<ByteBuffer>& body) {
    body->Postion = 9;
    Record record;
    record.Serialize(*body);
    EXPECT_EQ(body->Postion, body->Length()) << "the record and its reader differ";
    return record;
}

}  // namespace

TEST(SampleServers, TellTheClientWhatItNeedsToUpdate) {
    TemporaryFolder folder;
    engine::Folder::Create(folder.Path + "/Android/1-2");
    engine::File::WriteText(folder.Path + "/Android/1-2/Bundles.zip", "0123456789");
    Servers servers({.Patches = folder.Path});
    std::string web = fmt::format("http://127.0.0.1:{}", servers.Port(ServerKind::Web));
    auto load = [](const std::string& address) {
        auto bytes = engine::HttpClient().Load(address);
        return std::string(bytes.begin(), bytes.end());
    };
    auto config = ServerConfig::ParseOrNull(load(web + "/2-1-1-channel-user"));
    EXPECT_EQ(config->SocketIps,
              std::vector<std::string>{fmt::format("127.0.0.1:{}", servers.Port(ServerKind::Zones))});

    engine::App app;
    auto shell = engine::SceneObject::Create("Shell");
    Ioo::SetManager(shell->Add<BareShell>());
    shell->Add<CSceneManager>();
    auto network = shell->Add<NetworkManager>();
    network->Handlers = AllMessageHandlers();
    auto zones = shell->Add<CZoneManager>();
    app.Step();
    std::string path;
    GameZoneInfo versions;
    EventDispatcher::AddEventListener<std::string, GameZoneInfo>(
        Events::NetWorkEvent::ConnectZLS, [&](const std::string& from, const GameZoneInfo& found) {
            path = from;
            versions = found;
        });
    Constants::Instance().SocketIps = config->SocketIps;
    network->SendConnectZLS();
    for (int i = 0; i < 10000 && path.empty(); ++i, app.Step()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(versions.CurResourceVersion, 2);
    EXPECT_EQ(zones->GetCurZoneInfo()->ZoneName, "云溪 Brook");

    std::string patch = path + "/Android/1-2/Bundles.zip";
    engine::HttpClient client;
    EXPECT_EQ(client.GetLength(patch), 10);
    auto part = client.GetRange(patch, 2, 4).ReadAll();
    EXPECT_EQ(std::string(part.begin(), part.end()), "234");
}

TEST(SampleServers, LetAPlayerIntoTheWorld) {
    Visitor visitor;
    visitor.LogIn("玩家");
    uint32_t role = visitor.CreateRole("小满");
    auto scene = visitor.Enter(role);
    EXPECT_EQ(scene->ReadShort(), 1);

    auto& game = NetWorkClient::InstanceGS();
    auto player = Read<CSloderInitInfo>(visitor.Ask(game, GMI_STOC_CREATE_OBJ, uint16_t(GMI_CTOS_GS_ENTERROOM_RETURN)));
    EXPECT_EQ(player.m_wszPlayerName, "小满");
    EXPECT_EQ(player.m_dwGlobalDBID, role);
    EXPECT_EQ(player.m_fPosX, 50);
    visitor.Await(GMI_STOC_CREATE_OBJ);  // the villager
    auto monster = Read<CMonsterInitData>(visitor.Await(GMI_STOC_CREATE_OBJ));
    EXPECT_EQ(monster.m_fHP, 60);

    // A skill hurts it.
    auto skill = Message(uint16_t(GMI_CTOS_GS_RECEIVECOMMAND), uint16_t(3), uint16_t(0), uint32_t(0), uint16_t(1050),
                         uint16_t(1100), 0.0f, monster.m_nCRID, uint16_t(201), int64_t(0));
    game.ClientSend(*skill);
    auto health = visitor.Await(GMI_STOC_UPDATE_OBJ);
    health->Postion = 19;
    EXPECT_EQ(health->ReadFloat(), 49);

    // The door leads to the other scene.
    auto move = Message(uint16_t(GMI_CTOS_GS_RECEIVECOMMAND), uint16_t(2), uint16_t(1000), uint16_t(1580),
                        uint16_t(1000), uint16_t(1600));
    game.ClientSend(*move);
    EXPECT_EQ(visitor.Await(GMI_STOC_ENTERROOM)->ReadShort(), 2);
}

TEST(SampleServers, TellOfThePlayersOwn) {
    Visitor visitor;
    visitor.LogIn("a");
    uint32_t role = visitor.CreateRole("b");
    visitor.World.InGame([](sample::Game& game) { game.World.Roles.back().Level = 5; });
    auto pass = visitor.Ask(NetWorkClient::Instance(), E_NTOC_ENTER_GAMESERVER_RETURNEX, uint16_t(4004), role);
    uint32_t a = pass->ReadUInt(), b = pass->ReadUInt();
    NetWorkClient::InstanceGS().ConnectGS("127.0.0.1", uint32_t(visitor.World.Port(ServerKind::Game)));
    auto body = visitor.Ask(NetWorkClient::InstanceGS(), GMI_STOC_INIT_PLAYERDATA,
                            uint16_t(GMI_CTOS_LGS_CMD_ENTERWITHCHECKCODE), a, b, 0u);
    CPlayerEnterGameInfo own;
    own.Serialize(*body);
    EXPECT_EQ(body->Postion, body->Length());
    EXPECT_EQ(own.m_wQualityLevel, 1) << "only the level is higher";
    EXPECT_EQ(own.m_n64Money, 1000);
    EXPECT_EQ(own.m_nThew, 100);
}

TEST(SampleServers, KeepTheRolesFromOneRunToTheNext) {
    constexpr int Accept = 11160, HandIn = 11161, Change = 22415;
    constexpr uint32_t FirstMission = 1001;
    TemporaryFolder folder;
    Servers::Options options{.Roles = folder.Path + "/roles.json"};
    auto servers = std::make_optional<Servers>(options);
    auto player = std::make_optional<OtherPlayer>(*servers);
    uint32_t role = player->Role;
    player->Ask(sample::Message(Accept).Add(FirstMission), Change);
    servers->InGame([](sample::Game& game) {
        constexpr int BambooSpirit = 2;
        for (int i = 0; i < 2; ++i) game.Killed(game.Players.front(), *game.FindInhabitant(BambooSpirit));
        game.SetFightsPlayers(game.Players.front(), true);
    });
    player.reset();
    servers.reset();

    servers.emplace(options);
    player.emplace(*servers, "阿青", role);
    player->Ask(sample::Message(HandIn).Add(FirstMission), Change);
    servers->InGame([](sample::Game& game) {
        EXPECT_EQ(game.Players.front().Character.Name, "阿青");
        EXPECT_EQ(game.Players.front().Character.Level, 2);
        EXPECT_TRUE(game.Players.front().Character.FightsPlayers);
    });
}

TEST(SampleServers, MisbehaveWhenTold) {
    Visitor visitor;
    visitor.World.Misbehave(ServerKind::Login, {.CutAfter = 10});
    Constants::Instance().SocketUrl = "http://127.0.0.1";
    Constants::Instance().SocketAddress = "127.0.0.1";
    Constants::Instance().SocketPort = visitor.World.Port(ServerKind::Login);
    auto& login = NetWorkClient::Instance();
    login.ConnectNGS();
    EXPECT_TRUE(visitor.Await(101));
    login.ClientSend(*Message(uint16_t(Protocal::E_CTON_LOGIN), 1, uint8_t('a'), 0));
    while (login.IsConnected()) std::this_thread::sleep_for(std::chrono::milliseconds(1));

    visitor.World.Misbehave(ServerKind::Login, {.Refuses = true});
    login.ConnectNGS();
    EXPECT_TRUE(visitor.Await(104));
    visitor.World.Misbehave(ServerKind::Login, {});
    visitor.LogIn("a");
}
