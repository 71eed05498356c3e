// The common part of the four servers.
#pragma once

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <memory>
#include <string>
#include <vector>

#include "sample/server/connection.h"

namespace sample {

// Takes connections on a port of the loopback interface and looks after each of them.
class Service {
 public:
    using Client = std::shared_ptr<Connection>;

    // The port 0 stands for any free one. Throws when the port is taken.
    Service(asio::io_context& run, int port);
    virtual ~Service() = default;

    int Port() const { return m_Port; }

    void Misbehave(const Fault& fault);
    // Ends all connections; new ones are welcome.
    void Disconnect();
    // All messages so far, in order.
    const std::vector<Message>& Received() const { return m_Received; }
    void ForgetReceived() { m_Received = std::vector<Message>(); }

 protected:
    // Serves the client until it leaves, which ends in an exception.
    virtual asio::awaitable<void> Serve(Client client) = 0;
    virtual void OnLeft(const Client& /*client*/) {}

    asio::awaitable<Message> Receive(Client client);

    asio::io_context& m_Run;

 private:
    void Open();
    asio::awaitable<void> Accept();
    asio::awaitable<void> Attend(Client client);

    asio::ip::tcp::acceptor m_Acceptor;
    int m_Port;
    Fault m_Fault;
    std::vector<std::weak_ptr<Connection>> m_Clients;
    std::vector<Message> m_Received;
};

}  // namespace sample
