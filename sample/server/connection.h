// One client at one of the servers.
#pragma once

#include <asio/awaitable.hpp>
#include <asio/ip/tcp.hpp>
#include <deque>
#include <memory>
#include <string>

#include "sample/server/fault.h"
#include "sample/server/message.h"

namespace sample {

// Answers go out in order, in the background; what is still to be sent keeps the connection alive.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
    Connection(asio::ip::tcp::socket socket, const Fault& fault);

    void Send(std::string bytes);
    void Send(const Message& message) { Send(FramesOf(message)); }

    // Waits for the client. Throws when it leaves.
    asio::awaitable<Message> Receive();
    // Everything up to the mark, and what came with it.
    asio::awaitable<std::string> ReceiveUntil(std::string mark);

    void Close();

 private:
    static asio::awaitable<void> Write(std::shared_ptr<Connection> self);

    asio::ip::tcp::socket m_Socket;
    const Fault& m_Fault;
    std::deque<std::string> m_Answers;
    size_t m_Sent = 0;
};

}  // namespace sample
