// A TCP port on the loopback interface, for the small servers of the tests.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

class Listener {
 public:
    static constexpr int Refuses = -1;

    // About so many connections wait to be accepted; the next ones hang. With `Refuses` the port refuses them, and
    // nobody else can take it meanwhile.
    explicit Listener(int queue = 64, int family = AF_INET) : m_Socket(socket(family, SOCK_STREAM, 0)) {
        sockaddr_storage address{};
        address.ss_family = family;
        socklen_t size = family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6);
        if (family == AF_INET) reinterpret_cast<sockaddr_in&>(address).sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (family == AF_INET6) reinterpret_cast<sockaddr_in6&>(address).sin6_addr = in6addr_loopback;
        if (bind(m_Socket, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
            (queue != Refuses && listen(m_Socket, queue) != 0)) {
            throw std::runtime_error("no port to listen on");
        }
        getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
        Port = ntohs(reinterpret_cast<sockaddr_in&>(address).sin_port);
    }
    ~Listener() { close(m_Socket); }
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    // The next connection's socket, or -1 after Stop.
    int Accept() { return accept(m_Socket, nullptr, nullptr); }
    void Stop() { shutdown(m_Socket, SHUT_RDWR); }

    int Port;

 private:
    int m_Socket;
};
