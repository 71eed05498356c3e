// TCP connections.
#pragma once

#include <netdb.h>

#include <cerrno>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"

namespace engine {

// The system's own numbers; one without a name here shows as its number.
NAMED_ENUM(SocketFailure, None = 0, AccessDenied = EACCES, NetworkDown = ENETDOWN, NetworkUnreachable = ENETUNREACH,
           ConnectionAborted = ECONNABORTED, ConnectionReset = ECONNRESET, ConnectionClosed = EPIPE,
           NotConnected = ENOTCONN, TimedOut = ETIMEDOUT, ConnectionRefused = ECONNREFUSED,
           HostUnreachable = EHOSTUNREACH, HostNotFound = EAI_NONAME, TryAgain = EAI_AGAIN);

class SocketError : public std::runtime_error {
 public:
    SocketError(SocketFailure kind, const std::string& text) : std::runtime_error(text), Kind(kind) {}

    SocketFailure Kind;
};

enum class AddressFamily { IPv4, IPv6 };

struct HostAddress {
    AddressFamily Family;
    std::string Text;
};
// Blocks until the name is resolved or the time is up. Never empty.
std::vector<HostAddress> ResolveHost(const std::string& host,
                                     std::chrono::milliseconds timeout = std::chrono::seconds(10));

// One connection. All failures are SocketErrors.
class Socket {
 public:
    using Milliseconds = std::chrono::milliseconds;
    // The bytes that came: none when the other side has ended its half, which goes on being told until somebody
    // closes the socket. After a failure nothing more comes.
    using Receiver = std::function<void(std::span<const uint8_t> bytes, SocketFailure failure)>;

    // Blocks until the connection stands. No step of connecting or sending takes longer than the time-out.
    Socket(const std::string& host, int port, AddressFamily family, Milliseconds timeout);
    // Closes.
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    // Sends small messages at once instead of gathering them.
    void SetNoDelay(bool noDelay);
    // Writes all parts as one piece; blocks until the system has taken them. One thread at a time.
    void Send(std::span<const std::vector<uint8_t>> parts);
    // Calls the receiver on a thread of the connection's own, one call after the other, each with at most `size` bytes.
    void StartReceiving(size_t size, Receiver receiver);

    // Works from any thread, the receiver's own included, and does no harm when repeated. Does not wait for the
    // receiver: a call that has begun still ends, so what the receiver uses must outlive the socket.
    void Close();
    // True until the socket is closed on this side.
    bool IsConnected() const;

 private:
    struct Connection;
    std::shared_ptr<Connection> m_Connection;
};

}  // namespace engine
