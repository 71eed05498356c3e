/*
 * Opens TCP connections over the system's sockets, with blocking sends and a detached thread for
 * receiving. The constructor resolves the host, makes a Connection and connects it. Send writes to
 * its handle, and StartReceiving gives the thread a share of it, so the descriptor outlives the
 * Socket while Receive still runs. Close sets the shared Closed flag and then shuts the connection
 * down, which wakes the thread.
 */
#include "engine/network/socket.h"

#include <netinet/tcp.h>
#include <sys/socket.h>
#include <sys/uio.h>
#include <unistd.h>

#include <climits>
#include <future>
#include <system_error>
#include <thread>

#include "engine/base/guard.h"

namespace engine {

namespace {

using AddressList = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

[[noreturn]] void Fail(int code, const std::string& where) {
    throw SocketError(SocketFailure(code), where + ": " + std::generic_category().message(code));
}

AddressList Resolve(const std::string& host, int family, const char* port) {
    addrinfo hints{};
    hints.ai_family = family;
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* list = nullptr;
    int code = getaddrinfo(host.c_str(), port, &hints, &list);
    if (code == EAI_SYSTEM) Fail(errno, host);
    // getaddrinfo has codes and texts of its own, apart from errno; only EAI_SYSTEM points to
    // errno.
    if (code != 0) throw SocketError(SocketFailure(code), host + ": " + gai_strerror(code));
    return {list, freeaddrinfo};
}

// The system can't be interrupted while it resolves: when the time is up, the resolving goes on alone.
AddressList ResolveWithin(std::chrono::milliseconds timeout, const std::string& host, int family,
                          const std::string& port) {
    // Everything is captured by copy, since the thread may outlive this call. An exception in
    // Resolve comes out of get, and the future of a packaged_task, unlike that of std::async, does
    // not block when dropped.
    std::packaged_task<AddressList()> resolve(
        [=] { return Resolve(host, family, port.empty() ? nullptr : port.c_str()); });
    std::future<AddressList> list = resolve.get_future();
    std::thread(std::move(resolve)).detach();
    if (list.wait_for(timeout) == std::future_status::timeout) Fail(ETIMEDOUT, host);
    return list.get();
}

}  // namespace

std::vector<HostAddress> ResolveHost(const std::string& host, std::chrono::milliseconds timeout) {
    std::vector<HostAddress> addresses;
    AddressList list = ResolveWithin(timeout, host, AF_UNSPEC, "");
    for (const addrinfo* entry = list.get(); entry; entry = entry->ai_next) {
        char text[NI_MAXHOST] = "";
        // NI_NUMERICHOST writes the address in digits and looks up no name.
        getnameinfo(entry->ai_addr, entry->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
        addresses.push_back({entry->ai_family == AF_INET6 ? AddressFamily::IPv6 : AddressFamily::IPv4, text});
    }
    return addresses;
}

// Shared with the receiving thread. The system's socket is let go when both are done with it: its number can't come to
// mean another connection meanwhile.
struct Socket::Connection {
    Connection(int family, std::string name) : Handle(socket(family, SOCK_STREAM | SOCK_CLOEXEC, 0)), Name(name) {
        if (Handle == -1) Fail(errno, Name);
    }
    ~Connection() { close(Handle); }

    template <typename Value>
    void Set(int level, int option, const Value& value) {
        if (setsockopt(Handle, level, option, &value, sizeof value) != 0) Fail(errno, Name);
    }

    void Connect(const addrinfo& address, Milliseconds timeout) {
        // On Linux this limit holds for connect and for each later send. 2500 ms become 2 seconds
        // and 500000 microseconds.
        Set(SOL_SOCKET, SO_SNDTIMEO, timeval{timeout.count() / 1000, timeout.count() % 1000 * 1000});
        int result;
        do {
            result = connect(Handle, address.ai_addr, address.ai_addrlen);
        } while (result == -1 && errno == EINTR);
        // When the limit runs out, connect reports EINPROGRESS, or EALREADY if it was called again
        // after a signal.
        if (result == -1) Fail(errno == EINPROGRESS || errno == EALREADY ? ETIMEDOUT : errno, Name);
    }

    void Receive(size_t size, const Receiver& receiver) {
        std::vector<uint8_t> buffer(size);
        int failure = 0;
        while (failure == 0 && !Closed) {
            ssize_t count = recv(Handle, buffer.data(), buffer.size(), 0);
            if (count == -1 && errno == EINTR) continue;
            if (count == -1) failure = errno;
            // Close wakes recv too, and what recv then returns is no news for the receiver.
            if (Closed) return;
            std::span<const uint8_t> bytes(buffer.data(), std::max<ssize_t>(count, 0));
            Guarded([&] { receiver(bytes, SocketFailure(failure)); });
        }
    }

    const int Handle;
    const std::string Name;
    std::atomic<bool> Closed = false;
};

Socket::Socket(const std::string& host, int port, AddressFamily family, Milliseconds timeout) {
    int system = family == AddressFamily::IPv6 ? AF_INET6 : AF_INET;
    AddressList addresses = ResolveWithin(timeout, host, system, std::to_string(port));
    m_Connection = std::make_shared<Connection>(system, fmt::format("{} port {}", host, port));
    // Connects to the first address of the list. Resolving and connecting may each take the whole
    // time-out.
    m_Connection->Connect(*addresses, timeout);
}

Socket::~Socket() {
    Close();
}

void Socket::SetNoDelay(bool noDelay) {
    m_Connection->Set(IPPROTO_TCP, TCP_NODELAY, int(noDelay));
}

void Socket::Send(std::span<const std::vector<uint8_t>> parts) {
    std::vector<iovec> left;
    for (const auto& part : parts) {
        if (!part.empty()) left.push_back({const_cast<uint8_t*>(part.data()), part.size()});
    }
    for (size_t first = 0; first < left.size();) {
        msghdr message{};
        message.msg_iov = &left[first];
        message.msg_iovlen = std::min<size_t>(left.size() - first, IOV_MAX);
        // Without MSG_NOSIGNAL, writing to a connection that is gone would raise SIGPIPE, which
        // ends the program by default; so it is an EPIPE instead.
        ssize_t count = sendmsg(m_Connection->Handle, &message, MSG_NOSIGNAL);
        if (count == -1 && errno == EINTR) continue;
        if (count == -1) Fail(errno == EAGAIN ? ETIMEDOUT : errno, m_Connection->Name);
        // The system may take less than asked. With parts of 4 and 100 bytes and 60 taken, the
        // first is done and the second goes on at its byte 56 with 44 left.
        for (; first < left.size() && size_t(count) >= left[first].iov_len; ++first) count -= left[first].iov_len;
        if (count > 0) left[first] = {static_cast<uint8_t*>(left[first].iov_base) + count, left[first].iov_len - count};
    }
}

void Socket::StartReceiving(size_t size, Receiver receiver) {
    std::thread([connection = m_Connection, size, receiver = std::move(receiver)] {
        connection->Receive(size, receiver);
    }).detach();
}

void Socket::Close() {
    // The flag goes first, so that the woken thread finds it set. The descriptor stays open until
    // the last owner lets go.
    if (!m_Connection->Closed.exchange(true)) shutdown(m_Connection->Handle, SHUT_RDWR);
}

bool Socket::IsConnected() const {
    return !m_Connection->Closed;
}

}  // namespace engine
