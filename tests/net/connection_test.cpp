#include <random>

#include "core/config_file.h"
#include "core/lock_free_queue.h"
#include "engine/network/socket.h"
#include "net/protocal.h"
#include "net/zone_manager.h"
#include "tests/support/log_recorder.h"
#include "tests/support/network.h"
#include "tests/support/scripts.h"

using Messages = std::vector<NetworkShell::Message>;

static constexpr int Opened = Protocal::ConnectNGS, Failed = Protocal::ConnectNGSException;

static std::string RandomBody(std::mt19937& random, size_t length) {
    std::string body(length, '\0');
    for (char& byte : body) byte = char(random());
    return body;
}

// IPv4 hosts are found below ::, this one at ::1.
static void ConnectOverIPv6(NetworkShell& shell, int port) {
    Constants::Instance().SocketUrl = "http://[::1:1]";
    Constants::Instance().SocketAddress = "0.0.0.1";
    Constants::Instance().SocketPort = port;
    shell.Network->SendConnect();
}

TEST(Connection, ExchangesMessagesHoweverTheyAreCut) {
    for (int family : {AF_INET, AF_INET6}) {
        NetworkShell shell;
        MessageServer server(family);
        family == AF_INET ? ConnectTo(server.Port) : ConnectOverIPv6(shell, server.Port);
        server.Accept();

        std::mt19937 random(7);
        Messages sent = {{Opened, std::string(1, '\0')}};
        std::string stream;
        for (size_t length : {0, 1, 498, 499, 952, 953, 5000, 65535, 3, 64, 0}) {
            int id = 25000 + int(sent.size());
            std::string body = RandomBody(random, length);
            stream += length > 498 ? MessageServer::Sliced(id, body) : MessageServer::FrameOf(id, body);
            sent.emplace_back(id, body);
            auto buffer = std::make_shared<ByteBuffer>();
            buffer->WriteUShort(uint16_t(id));
            buffer->WriteBytes({body.begin(), body.end()});
            shell.Network->SendMessage(buffer);
            EXPECT_EQ(server.ReadMessage(), sent.back());
        }
        // In pieces of every size: torn inside the headers, and several frames in one.
        for (size_t position = 0, size = 1; position < stream.size(); position += size, size = random() % 1500 + 1) {
            ASSERT_TRUE(server.Write(std::string_view(stream).substr(position, size)));
            if (position < 100) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(shell.StepUntil([&] { return shell.Passed.size() >= sent.size(); }));
        EXPECT_EQ(shell.Passed, sent);
    }
}

TEST(Connection, ForgetsHalfAMessageWhenTheServerCloses) {
    NetworkShell shell;
    // Nobody in a scene is told of the connection's end.
    shell.Scene->SceneID = 1;
    MessageServer server;
    std::string sliced = MessageServer::Sliced(25001, std::string(900, 'x')),
                whole = MessageServer::FrameOf(25002, "a");
    // The texts that end the first connection behind a whole message; nothing of them may be left.
    for (const std::string& end : {sliced.substr(0, 502), sliced.substr(0, 700), whole.substr(0, 1),
                                   MessageServer::Number(13, 2), MessageServer::FrameOf(1, "short", 128)}) {
        ConnectTo(server);
        server.Write(whole + end);
        server.Close();
        NetWorkClient& client = NetWorkClient::Instance();
        EXPECT_TRUE(shell.StepUntil([&] { return !client.IsConnected(); }));
        // The next connection would make void what has not been handled yet.
        shell.App.Step();

        ConnectTo(server);
        server.Write(sliced + whole);
        Messages expected = {{Opened, std::string(1, '\0')},
                             {25002, "a"},
                             {Opened, std::string(1, '\0')},
                             {25001, std::string(900, 'x')},
                             {25002, "a"}};
        EXPECT_TRUE(shell.StepUntil([&] { return shell.Passed.size() >= expected.size(); }));
        EXPECT_EQ(shell.TakePassed(), expected);
        server.Reset();
        EXPECT_TRUE(shell.StepUntil([&] { return !client.IsConnected(); }));
    }
}

// Sends numbered messages without end, and stops where the client stops reading.
static std::jthread Flood(MessageServer& server, int id) {
    return std::jthread([&server, id] {
        for (uint32_t i = 0; server.Write(MessageServer::FrameOf(id, MessageServer::Number(i, 4))); ++i) {
        }
    });
}

TEST(Connection, ClosesWhileItsThreadWaitsForRoom) {
    auto shell = std::make_unique<NetworkShell>();
    MessageServer first, second;
    ConnectTo(first);
    {
        auto flood = Flood(first, 25001);
        while (!NetworkManager::sEvents()->IsFull()) std::this_thread::yield();
        shell->Network->Logout();
    }
    // The messages of the first connection are void now.
    ConnectTo(second);
    second.Write(MessageServer::FrameOf(25002, "new"));
    EXPECT_TRUE(shell->StepUntil([&] { return shell->Passed.size() >= 2; }));
    EXPECT_EQ(shell->Passed, (Messages{{Opened, std::string(1, '\0')}, {25002, "new"}}));

    // The end of the run frees a waiting thread, too.
    auto flood = Flood(second, 25001);
    while (!NetworkManager::sEvents()->IsFull()) std::this_thread::yield();
    shell = nullptr;
}

TEST(Connection, AsksToRestartWhenItCannotSend) {
    NetworkShell shell;
    LogRecorder log;
    RunScript("asked = 0 ParameterToMessageTextBox = {RestartNetworkCasueNetwork = function() asked = asked + 1 end}");
    shell.Network->SendPingTimeTest();
    EXPECT_TRUE(log.Has("clientSocket is null"));
    EXPECT_EQ(RunScript("return asked"), "1");

    MessageServer server;
    ConnectTo(server);
    server.Reset();
    auto sendsUntilItFails = [&] {
        shell.Network->SendPingTimeTest();
        return log.Has("ClientSend_SocketError:") || !NetWorkClient::Instance().IsConnected();
    };
    EXPECT_TRUE(shell.StepUntil(sendsUntilItFails));
    EXPECT_FALSE(NetWorkClient::Instance().IsConnected());

    Listener refusing(Listener::Refuses);
    shell.App.Step(2);
    shell.TakePassed();
    ConnectTo(refusing.Port);
    shell.App.Step();
    EXPECT_EQ(shell.Passed, Messages({{Failed, std::string(1, '\0')}}));
    EXPECT_TRUE(log.Has("Connection refused,错误类型:SocketError"));
}

TEST(Connection, TellsOfAServerThatLeavesOnThePlayersWayIntoTheWorld) {
    struct Visit {
        NetworkShell Shell;
        MessageServer Login, Game;
    };
    auto logOut = [](Visit& visit) { visit.Shell.Network->SendMessage(NetworkManager::Begin(E_CTON_LOGOUT)); };
    auto enterScene = [](Visit& visit) {
        visit.Shell.Scene->SceneID = 1;
        visit.Shell.App.Step();
    };
    auto comeBack = [&](Visit& visit) {
        enterScene(visit);
        visit.Shell.Scene->SceneID = -1;
    };
    const struct {
        const char* when;
        std::function<void(Visit&)> act;
        MessageServer Visit::*leaves;
        int reports;
    } cases[] = {
        {"signing in", [](Visit&) {}, &Visit::Login, 1},   {"logged out", logOut, &Visit::Login, 0},
        {"in the world", enterScene, &Visit::Login, 0},    {"changing the role", comeBack, &Visit::Login, 1},
        {"on the way in", [](Visit&) {}, &Visit::Game, 1}, {"out of the world", comeBack, &Visit::Game, 0},
    };
    for (const auto& c : cases) {
        Visit visit;
        ConnectTo(visit.Login);
        NetWorkClient::InstanceGS().ConnectGS("127.0.0.1", uint32_t(visit.Game.Port));
        visit.Game.Accept();
        c.act(visit);
        (visit.*c.leaves).Write(MessageServer::FrameOf(25001, "last words"));
        (visit.*c.leaves).Close();
        auto isGone = [] {
            return !NetWorkClient::Instance().IsConnected() || !NetWorkClient::InstanceGS().IsConnected();
        };
        EXPECT_TRUE(visit.Shell.StepUntil(isGone));
        visit.Shell.App.Step(2);
        // Nothing is told at the login either, when a connection of the world is long lost.
        visit.Shell.Scene->SceneID = -1;
        visit.Shell.App.Step(2);
        Messages expected = {{Opened, std::string(1, '\0')}, {25001, "last words"}};
        if (c.reports) expected.emplace_back(Failed, std::string(1, '\0'));
        EXPECT_EQ(visit.Shell.Passed, expected) << c.when;
    }
}

namespace {

struct ZoneListErrors {
    ZoneListErrors() {
        EventDispatcher::AddEventListener<LoadErrorType>(Events::NetWorkEvent::ZLSError,
                                                         {this, &ZoneListErrors::OnError});
    }
    void OnError(LoadErrorType error) { Count += error == LoadErrorType::LET_ZlsError; }

    int Count = 0;
};

std::string AddressOf(const Listener& server) {
    return "127.0.0.1:" + std::to_string(server.Port);
}

}  // namespace

TEST(ZoneListConnection, GoesOnWhenAServerLeavesWithoutAWholeList) {
    const std::string list(13, '\0');
    for (const std::string& given : {list, list.substr(1), std::string()}) {
        NetworkShell shell;
        // The zone manager reads the list in its place.
        EventDispatcher::RemoveEventListener<uint16_t, std::shared_ptr<ByteBuffer>>(Events::NetWorkEvent::Socket,
                                                                                    {&shell, &NetworkShell::OnSocket});
        engine::SceneObject::Create("Tools")->Add<CZoneManager>();
        ZoneListErrors errors;
        LogRecorder log;
        MessageServer first, second;
        auto& entries = Constants::Instance().SocketIps;
        entries = {fmt::format("127.0.0.1:{}", first.Port)};
        shell.Network->SendConnectZLS();
        entries.push_back(fmt::format("127.0.0.1:{}", second.Port));
        first.Accept();
        first.Close();
        EXPECT_TRUE(shell.StepUntil(
            [&] { return std::ranges::count(log.Texts, "请求连接地址Ip=>127.0.0.1 是否是Ipv6=>False") == 2; }));
        second.Accept();
        // A server that closes on an unread question takes back what it has said.
        shell.App.Step(3);
        second.ReadMessage();
        if (!given.empty()) second.Write(MessageServer::FrameOf(Protocal::E_STOC_UNCOMPRESS_ZLSINFO, given));
        second.Close();
        EXPECT_TRUE(shell.StepUntil([] { return !NetWorkClient::Instance().IsConnected(); }));
        shell.App.Step(3);
        EXPECT_EQ(errors.Count, given == list ? 0 : 1);
    }
}

TEST(ZoneListConnection, GivesASilentServerUp) {
    NetworkShell shell;
    ZoneListErrors errors;
    MessageServer server;
    Constants::Instance().SocketIps = {fmt::format("127.0.0.1:{}", server.Port)};
    shell.Network->SendConnectZLS();
    server.Accept();
    shell.App.Step(29, 1);
    EXPECT_EQ(errors.Count, 0);
    shell.App.Step(3, 1);
    EXPECT_EQ(errors.Count, 1);
}

TEST(ZoneListConnection, TriesEachServerUntilOneAnswers) {
    for (uint32_t seed = 0; seed < 12; ++seed) {
        NetworkShell shell;
        MessageServer server;
        shell.App.Random.Seed(seed);
        std::string port = ":" + std::to_string(server.Port);
        Listener closed[] = {Listener(Listener::Refuses), Listener(Listener::Refuses)};
        // The servers are on hosts of their own, or all on one.
        if (seed % 2 == 0)
            Constants::Instance().SocketIps = {"127.0.0.2" + port, "127.0.0.3" + port, "127.0.0.1" + port};
        else
            Constants::Instance().SocketIps = {AddressOf(closed[0]), AddressOf(closed[1]), "127.0.0.1" + port};
        shell.Network->SendConnectZLS();
        server.Accept();
        shell.App.Step();
        // The client asks for the zones, for master 0 on another platform than a phone's, and for the notices.
        EXPECT_EQ(server.ReadMessage(),
                  MessageServer::Message(Protocal::E_CTOS_QUERYINFO, std::string("\0\0\0\0\3", 5)));
        EXPECT_EQ(server.ReadMessage(), MessageServer::Message(Protocal::E_CTOS_QUERY_NOTICE, ""));
        EXPECT_EQ(Ioo::GameManager()->connectionState, 1);
    }
}

TEST(ZoneListConnection, TellsOnceThatNoServerAnswers) {
    NetworkShell shell;
    LogRecorder log;
    ZoneListErrors errors;
    shell.Network->SendConnectZLS();
    shell.App.Step();
    EXPECT_EQ(errors.Count, 0);
    EXPECT_TRUE(log.Has("当前没有可以连接的Ip！！！！！"));

    Constants::Instance().SocketIps = {"127.0.0.2:1", "127.0.0.3", "127.0.0.4:1"};
    shell.Network->SendConnectZLS();
    shell.App.Step(2);
    EXPECT_EQ(errors.Count, 1);
    EXPECT_TRUE(log.Has("没有获取到端口值，将返回默认端口号5585。"));
    for (std::string host : {"127.0.0.2", "127.0.0.3", "127.0.0.4"}) {
        EXPECT_EQ(std::count(log.Texts.begin(), log.Texts.end(), "异常地址Ip：" + host), 1);
    }
}

TEST(Connection, ReachesIPv4HostsThroughAnIPv6Network) {
    NetworkShell shell;
    NetWorkClient& client = NetWorkClient::Instance();
    const struct {
        const char *probe, *host, *address;
    } cases[] = {
        {"http://[64:ff9b::c0a8:201]/", "192.0.2.1", "64:ff9b::C000:0201"},
        {"http://[64:ff9b::c0a8:201]/", "203.0.113.5", "64:ff9b::CB00:7105"},
        {"http://192.0.2.1:80/", "192.0.2.1", "192.0.2.1"},
    };
    for (const auto& c : cases) {
        Constants::Instance().SocketUrl = c.probe;
        client.SetSocketConnectType();
        EXPECT_EQ(client.IPv4ToIPv6Change(c.host), c.address);
    }

    // An address that tells nothing leaves it to the zone-list servers, each of them once in a run.
    LogRecorder log;
    Constants::Instance().SocketIps = {"[:1", "192.0.2.1:1"};
    Constants::Instance().SocketUrl = "nowhere";
    for (int i = 0; i < 2; ++i) client.SetSocketConnectType();
    auto failures = [](const std::string& text) { return engine::Contains(text, ":::::异常地址Ip："); };
    EXPECT_EQ(std::ranges::count_if(log.Texts, failures), 3);
    EXPECT_TRUE(log.Has(":::::异常地址Ip：http://[:1"));

    // IPv6 is no way to the server after all.
    MessageServer server;
    Constants::Instance().SocketUrl = "http://[::1]";
    ConnectTo(server);
    EXPECT_TRUE(client.IsConnected());
}
