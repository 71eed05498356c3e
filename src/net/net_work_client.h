#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "net/network_manager.h"
#include "net/pack_resolver.h"

// One of the two connections to the servers. Everything here is called on the main thread, and blocks; what comes in is
// read on a thread of its own.
class NetWorkClient {
 public:
    // To a zone-list server at first, then to the login server.
    static NetWorkClient& Instance();
    // To the game server.
    static NetWorkClient& InstanceGS();

    NetWorkClient() = default;
    ~NetWorkClient();
    NetWorkClient(const NetWorkClient&) = delete;

    // An event among the messages tells how connecting went; only the game server's success is told by nothing.
    void ConnectZLS();
    void ConnectNGS();
    void ConnectNGS(const std::string& address, int port);
    void ConnectGS(const std::string& strIP, uint32_t dwGameServerPort);
    void ClientClose();
    bool IsConnected() const;

    // What the player waits for from this server. One that leaves before is reported, like one that can't be reached,
    // and so is one that keeps its zone list to itself.
    enum class Awaited { Nothing, ZoneList, World };
    Awaited Awaits = Awaited::Nothing;
    // Called in every frame, once the server's last messages are handled.
    void ReportLeaving(bool isInWorld);

    // Sends what the buffer holds from its position on: the message's id and its body.
    void ClientSend(ByteBuffer& buffer);

    // Set on the game server's connection: the server takes messages.
    bool IsConnectGS = false;
    // Set on the main connection: there has been a game server, and its messages go nowhere else.
    bool IsOpenConnectGSSwitcher = false;

    // Finds out whether there is only IPv6 here, from the address that the configuration names or from the given one.
    void SetSocketConnectType();
    void SetSocketConnectType(const std::string& strURL);
    // The address under which an IPv4 host can be reached.
    std::string IPv4ToIPv6Change(const std::string& Ipv4) const;

    // The parts of a zone-list server's "host:port". A missing part is empty; a missing port is the usual one.
    static std::string GetSocketIpToLine(const std::string& socketIpText, size_t index);
    static std::string GetSocketIp(const std::string& socketIpText);
    static int GetPort(const std::string& socketIpText);

 private:
    struct Connection;

    void Raise(int event);
    void ConnectZLS(const std::string& entry);
    void CatchErrorHandleZLS(const std::exception& failure);
    void CatchErrorHandle(const std::exception& failure);
    // Throws when there is no way to the server.
    void Connect(const std::string& host, int port, Awaited awaited);
    std::shared_ptr<Connection> Open(const std::string& host, int port);

    std::shared_ptr<Connection> m_Connection;
    engine::Round m_Connecting{this};
    float m_ConnectedAt = 0;
    PackResolver packResolver;
    // How many threads still receive, also for earlier connections.
    std::shared_ptr<std::atomic<int>> m_Threads = std::make_shared<std::atomic<int>>();
    // Where the receiving threads put the messages.
    std::shared_ptr<ReceiveQueue> m_Queue;

    // The zone-list server of the connection, and those that have failed; all with their ports.
    std::string m_ZoneServer;
    std::vector<std::string> m_SocketIps;
    // The next zone-list server to try when nothing else tells what kind of network this is.
    size_t m_iCheckSocketConnect = 0;
    // Where there is only IPv6, IPv4 hosts are reached through addresses that begin like this one.
    bool m_bInterNetworkV6 = false;
    std::string m_IPAddress;
};
