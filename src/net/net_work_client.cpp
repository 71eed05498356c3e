/*
 * Connects to the servers, sends messages and queues what arrives. There are two clients, Instance
 * and InstanceGS, each with at most one current Connection, which the receiving callback shares.
 * Received bytes pass through a MessageReader into the queue, together with a ticket of the
 * connection attempt; ClientSend packs outgoing messages into frames. Awaits holds what the client
 * still expects from its server, and ReportLeaving uses it to choose between trying another
 * server, raising an error event and staying quiet.
 */
#include "net/net_work_client.h"

#include "core/constants.h"
#include "core/lock_free_queue.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/members/class_info.h"
#include "engine/network/address.h"
#include "engine/network/socket.h"
#include "net/candgs_msg.h"
#include "net/message_reader.h"
#include "net/network_manager.h"
#include "net/protocal.h"
#include "scripting/lua_script_mgr.h"

using engine::AddressFamily;
using engine::Format;
using engine::SocketFailure;

namespace {

// Holds for opening a socket and for resolving a host name, each on its own.
constexpr std::chrono::seconds Timeout(5);
constexpr size_t ReceiveSize = 51200;
constexpr int MostEmptyReceives = 21;

std::string Explain(const std::exception& failure) {
    // typeid of this reference gives the class that was really thrown, not std::exception.
    return Format("网络连接错误 错误信息:{0},错误类型:{1}", failure.what(), engine::ClassName(typeid(failure)));
}

// The player hears once that the connection is lost, even if both servers leave.
void AskToRestart() {
    using enum NetWorkClient::Awaited;
    // Cleared in both clients before the script runs, so that ReportLeaving doesn't raise an error
    // event for the same loss. A wait for the zone list stays and can still lead to the next
    // server.
    for (NetWorkClient* client : {&NetWorkClient::Instance(), &NetWorkClient::InstanceGS()}) {
        if (client->Awaits == World) client->Awaits = Nothing;
    }
    LuaScriptMgr::Instance().CallLuaFunction("ParameterToMessageTextBox.RestartNetworkCasueNetwork");
}

}  // namespace

// Shared with the thread that receives.
struct NetWorkClient::Connection {
    // Socket is the first member, so if connecting throws, Threads has not been counted up, and
    // the destructor that counts it down doesn't run. Queue and Threads are shares of their own,
    // because the receiving callback can outlive the client's hold on this object.
    Connection(const std::string& host, int port, AddressFamily family, NetWorkClient& client)
        : Socket(host, port, family, Timeout),
          Queue(client.m_Queue),
          Current(client.m_Connecting.Join()),
          Threads(client.m_Threads) {
        ++*Threads;
    }
    ~Connection() {
        // The client's destructor may return as soon as the count is 0. The share held here keeps
        // the counter alive for notify_all.
        --*Threads;
        Threads->notify_all();
    }

    void Close() {
        if (!Socket.IsConnected()) return;
        Socket.Close();
        Logger::Log("关闭网络连接");
    }

    void ReceiveCallback(std::span<const uint8_t> readBuff, SocketFailure failure) {
        if (failure != SocketFailure::None) {
            Logger::LogError("ReceiveCallback_SocketError:" + EnumName(failure));
            return Close();
        }
        if (readBuff.empty()) return CountEmptyReceive();
        if (readBuff.size() >= ReceiveSize) Logger::LogError("ReceiveCallback_SocketError: ");
        try {
            // Bytes that are no frame end the connection, and the exception stops here instead of
            // leaving the callback.
            OnData(readBuff);
        } catch (const std::exception& error) {
            Logger::LogError(
                Format("接收服务端消息出现一个错误,错误信息:{0}size :{1}", error.what(), int(readBuff.size())));
            Close();
        }
    }

    // Waits while the queue is full, and the server with it.
    void OnData(std::span<const uint8_t> bytes) {
        Reader.Read(bytes, [this](uint16_t id, std::vector<uint8_t> body) {
            Queue->Enqueue({id, std::make_shared<ByteBuffer>(std::move(body)), Current});
        });
    }

    // The server has ended its half.
    void CountEmptyReceive() {
        // The 22nd empty receive closes the connection. Data in between doesn't reset the count.
        if (++m_nRevZeroSize <= MostEmptyReceives) return;
        Logger::LogStep("接收服务端消息出现一个错误,错误信息size :0");
        Close();
    }

    engine::Socket Socket;
    MessageReader Reader;
    int m_nRevZeroSize = 0;
    std::shared_ptr<ReceiveQueue> Queue;
    engine::Round::Ticket Current;
    std::shared_ptr<std::atomic<int>> Threads;
};

// One object holds both clients, so they are built together, Main first, and destroyed in reverse
// order.
struct Clients {
    NetWorkClient Main, GameServer;
};

NetWorkClient& NetWorkClient::Instance() {
    return engine::Single<Clients>().Main;
}

NetWorkClient& NetWorkClient::InstanceGS() {
    return engine::Single<Clients>().GameServer;
}

// Receiving threads that wait for room in the queue give up; then they end.
NetWorkClient::~NetWorkClient() {
    // The order matters. Closing the socket and the queue frees threads that are stuck in either,
    // and dropping the client's own share lets the Connection be destroyed. The count falls only
    // then, so keeping the share would make the wait endless.
    if (m_Connection) m_Connection->Socket.Close();
    if (m_Queue) m_Queue->Close();
    m_Connection = nullptr;
    while (int left = *m_Threads) m_Threads->wait(left);
}

void NetWorkClient::Raise(int event) {
    // The ticket is taken at the time of the call, so an event raised after Connect belongs to the
    // new attempt.
    NetworkManager::sEvents()->EnqueueAtOnce(
        {uint16_t(event), std::make_shared<ByteBuffer>(std::vector<uint8_t>{0}), m_Connecting.Join()});
}

bool NetWorkClient::IsConnected() const {
    // False both without a connection and with one whose socket has closed; ReportLeaving tells
    // the two apart by m_Connection.
    return m_Connection && m_Connection->Socket.IsConnected();
}

void NetWorkClient::ClientClose() {
    if (m_Connection) m_Connection->Close();
    m_Connection = nullptr;
}

void NetWorkClient::ReportLeaving(bool isInWorld) {
    // A player in the world no longer waits for the game server to let him in. The login server may still lead him to
    // another role.
    if (isInWorld && this == &InstanceGS()) Awaits = Awaited::Nothing;
    constexpr float LongestWaitForZones = 30;
    // An open connection counts as lost too if the zone list is still awaited after more than 30
    // seconds.
    bool isSilent =
        Awaits == Awaited::ZoneList && engine::App::Get().Clock.RealTime() - m_ConnectedAt > LongestWaitForZones;
    // Messages that are still queued come first, since handling them may change Awaits. After
    // ClientClose m_Connection is null, so closing on purpose is not reported.
    if (!m_Connection || (IsConnected() && !isSilent) || !m_Queue->IsEmpty()) return;
    // Cleared before the handlers run: a loss is handled once, and a new Connect inside
    // CatchErrorHandleZLS can set Awaits again without it being wiped here.
    Awaited awaited = std::exchange(Awaits, Awaited::Nothing);
    engine::SocketError failure(SocketFailure::ConnectionClosed,
                                isSilent ? "The server is silent" : "The server has left");
    if (awaited == Awaited::ZoneList)
        CatchErrorHandleZLS(failure);
    else if (awaited == Awaited::World && !isInWorld)
        CatchErrorHandle(failure);
}

void NetWorkClient::ClientSend(ByteBuffer& buffer) {
    if (!IsConnected()) {
        engine::LogError("clientSocket is null");
        return AskToRestart();
    }
    // The message starts with its id, at Postion; everything after it becomes the body.
    uint16_t id = buffer.ReadUShort();
    // After a logout, the server's leaving is expected and is no failure.
    if (id == E_CTON_LOGOUT) Awaits = Awaited::Nothing;
    // All sliced messages are counted together.
    auto frames = Instance().packResolver.Packing(id, buffer.ReadBytes());
    try {
        return m_Connection->Socket.Send(frames);
    } catch (const engine::SocketError& error) {
        Logger::LogError(fmt::format("ClientSend_SocketError:{}, ProtocolID::{}", EnumName(error.Kind), id));
    } catch (const std::exception& failure) {
        engine::LogError(Explain(failure));
    }
    // Only a failed send gets here, as a successful one has returned.
    m_Connection->Close();
    AskToRestart();
}

std::string NetWorkClient::GetSocketIpToLine(const std::string& socketIpText, size_t index) {
    // For "gate:7000", index 0 gives "gate" and index 1 gives "7000"; an index past the last part
    // gives an empty text.
    auto parts = engine::Split(socketIpText, ':', engine::EmptyParts::Drop);
    return index < parts.size() ? parts[index] : "";
}

std::string NetWorkClient::GetSocketIp(const std::string& socketIpText) {
    std::string host = GetSocketIpToLine(socketIpText, 0);
    if (host.empty()) Logger::LogError("没有获取到网络连接地址!!!");
    return host;
}

int NetWorkClient::GetPort(const std::string& socketIpText) {
    // Both "gate" and "gate:x" lead to the default. The range is checked later, in Connect.
    if (auto port = engine::TryParse<int>(GetSocketIpToLine(socketIpText, 1))) return *port;
    Logger::LogError("没有获取到端口值，将返回默认端口号5585。");
    return 5585;
}

void NetWorkClient::ConnectZLS() {
    SetSocketConnectType();
    const auto& entries = Constants::Instance().SocketIps;
    if (entries.empty()) return Logger::LogError("当前没有可以连接的Ip！！！！！");
    // The first server is drawn at random; after a failure, CatchErrorHandleZLS searches the list
    // from its front.
    ConnectZLS(entries[size_t(engine::App::Get().Random.Range(0, int(entries.size())))]);
}

void NetWorkClient::ConnectZLS(const std::string& entry) {
    // Stored before connecting, because CatchErrorHandleZLS marks this entry as failed, even when
    // the failure only shows later in ReportLeaving.
    m_ZoneServer = entry;
    std::string host = GetSocketIp(entry);
    int port = GetPort(entry);
    Logger::LogStep(Format("请求连接地址Ip=>{0} 是否是Ipv6=>{1}", host, m_bInterNetworkV6));
    try {
        Connect(host, port, Awaited::ZoneList);
        Raise(Protocal::ConnectZLS);
    } catch (const std::exception& failure) {
        Logger::LogError(Format("异常地址Ip：{0}", host));
        CatchErrorHandleZLS(failure);
    }
}

// Goes on with the next server that has not failed yet.
void NetWorkClient::CatchErrorHandleZLS(const std::exception& failure) {
    ClientClose();
    // With the entries A, B and C and a first try at B, A comes next and then C. ConnectZLS calls
    // back here when it fails, but each round adds an entry to m_SocketIps, so the chain ends and
    // the exception event is raised.
    m_SocketIps.push_back(m_ZoneServer);
    SetSocketConnectType();
    for (const std::string& entry : Constants::Instance().SocketIps) {
        if (std::ranges::find(m_SocketIps, entry) == m_SocketIps.end()) return ConnectZLS(entry);
    }
    Raise(Protocal::ConnectZLSException);
    Logger::LogError(Explain(failure));
}

void NetWorkClient::ConnectNGS() {
    const Constants& constants = Constants::Instance();
    Logger::LogStep(Format("ConnectNGS::::{0}/{1}", constants.SocketAddress, constants.SocketPort));
    ConnectNGS(constants.SocketAddress, constants.SocketPort);
}

void NetWorkClient::ConnectNGS(const std::string& address, int port) {
    Logger::Log(Format("ConnectNGS::start::address::::{0}:::port:::{1}", address, port));
    try {
        SetSocketConnectType();
        Connect(address, port, Awaited::World);
        Raise(Protocal::ConnectNGS);
        Logger::Log(Format("ConnectNGS::end::address::::{0}:::port:::{1}", address, port));
    } catch (const std::exception& failure) {
        CatchErrorHandle(failure);
    }
}

void NetWorkClient::ConnectGS(const std::string& strIP, uint32_t dwGameServerPort) {
    Logger::Log(Format("ConnectGS::start::strIP::::{0}:::dwGameServerPort:::{1}", strIP, dwGameServerPort));
    try {
        SetSocketConnectType();
        // Success raises no event here, unlike in ConnectNGS; a failure raises the same one.
        Connect(strIP, int(dwGameServerPort), Awaited::World);
        Logger::Log(Format("ConnectGS::end::strIP::::{0}:::dwGameServerPort:::{1}", strIP, dwGameServerPort));
    } catch (const std::exception& failure) {
        CatchErrorHandle(failure);
    }
}

void NetWorkClient::CatchErrorHandle(const std::exception& failure) {
    Raise(Protocal::ConnectNGSException);
    Logger::LogError(Explain(failure));
    // Also works when Connect threw before there was a connection.
    ClientClose();
}

void NetWorkClient::Connect(const std::string& host, int port, Awaited awaited) {
    if (m_Connection) m_Connection->Socket.Close();
    m_Connection = nullptr;
    // The new round and the queue must be in place before Open, since the constructor of
    // Connection takes its ticket and its share of the queue from them. A callback of the old
    // connection keeps its earlier ticket.
    m_Connecting.Begin();
    // Stays so if opening throws; the caller's catch then handles the failure, and ReportLeaving
    // has nothing to add.
    Awaits = Awaited::Nothing;
    m_Queue = NetworkManager::sEvents();
    packResolver = {};
    PackResolver::ResetIDCard();
    // The system would take the low 16 bits of the port, and find another server.
    if (port != uint16_t(port)) throw std::out_of_range(fmt::format("Expected a port up to 65535, found {}", port));
    auto connection = Open(host, port);
    // Only the servers of the world need each message at once.
    connection->Socket.SetNoDelay(awaited == Awaited::World);
    m_Connection = connection;
    m_ConnectedAt = engine::App::Get().Clock.RealTime();
    Awaits = awaited;
    // Comes last, when the client's state is complete. The lambda holds a share, so the Connection
    // lives as long as the callback, even after ClientClose.
    connection->Socket.StartReceiving(
        ReceiveSize, [connection](auto bytes, SocketFailure failure) { connection->ReceiveCallback(bytes, failure); });
}

std::shared_ptr<NetWorkClient::Connection> NetWorkClient::Open(const std::string& host, int port) {
    // A failure on this way, be it in converting the host or in connecting, leads on to IPv4. Only
    // a failure there reaches the caller.
    if (m_bInterNetworkV6) {
        try {
            return std::make_shared<Connection>(IPv4ToIPv6Change(host), port, AddressFamily::IPv6, *this);
        } catch (const std::exception& failure) {  // IPv6 was not the only way after all
            Logger::LogWarning(failure.what());
        }
    }
    return std::make_shared<Connection>(host, port, AddressFamily::IPv4, *this);
}

void NetWorkClient::SetSocketConnectType() {
    SetSocketConnectType(Constants::Instance().SocketUrl);
}

// Only the translator of an IPv6-only network gives this address an IPv6 one.
void NetWorkClient::SetSocketConnectType(const std::string& strURL) {
    // The ways out that find no IPv6 address thus mean IPv4.
    m_bInterNetworkV6 = false;
    try {
        auto addresses = engine::ResolveHost(engine::Address::Parse(strURL).Host, Timeout);
        auto address = std::ranges::find(addresses, AddressFamily::IPv6, &engine::HostAddress::Family);
        // A successful lookup without an IPv6 address settles the matter; only an exception leads
        // on to the entries below.
        if (address == addresses.end()) return;
        m_IPAddress = address->Text;
        m_bInterNetworkV6 = true;
        return Logger::LogError("m_IPAddress:::::" + m_IPAddress);
    } catch (const std::exception& failure) {
        Logger::LogError(failure.what() + Format(":::::异常地址Ip：{0}", strURL));
    }
    // The host could not be resolved, so the next entry is tried as a URL. The index is a member
    // and grows with each step, so the recursion ends with the list.
    const auto& entries = Constants::Instance().SocketIps;
    if (m_iCheckSocketConnect >= entries.size()) return;
    const std::string& entry = entries[m_iCheckSocketConnect++];
    std::string host = GetSocketIp(entry);
    SetSocketConnectType(fmt::format("http://{}:{}", host, GetPort(entry)));
}

std::string NetWorkClient::IPv4ToIPv6Change(const std::string& Ipv4) const {
    if (!m_bInterNetworkV6) return Ipv4;
    auto prefix = engine::Split(m_IPAddress, ':');
    // The last 32 bits are two groups, or one that is written like an IPv4 address.
    bool isDotted = engine::Contains(prefix.back(), ".");
    // Splitting "a:b::c:d" gives a, b, an empty part, c and d. Without the last two, joining gives
    // "a:b:", and the colon in the format below restores the double one.
    prefix.resize(prefix.size() - (isDotted ? 1 : 2));
    auto octets = engine::Split(Ipv4, '.');
    // The octets 10, 0, 2 and 15 become 0A00:020F. With fewer than four parts, at throws, and Open
    // goes on with IPv4.
    auto octet = [&](size_t i) { return engine::Parse<uint8_t>(octets.at(i)); };
    return fmt::format("{}:{:02X}{:02X}:{:02X}{:02X}", engine::Join(prefix, ":"), octet(0), octet(1), octet(2),
                       octet(3));
}
