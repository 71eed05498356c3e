#include "tests/support/http_server.h"

#include <fmt/format.h>
#include <poll.h>

namespace {

void Send(int socket, std::string_view text) {
    while (!text.empty()) {
        ssize_t count = send(socket, text.data(), text.size(), MSG_NOSIGNAL);
        if (count <= 0) return;
        text.remove_prefix(count);
    }
}

// The client's next request; nothing when the client hangs up first.
std::optional<HttpServer::Request> Receive(int socket) {
    std::string text;
    size_t headEnd = std::string::npos, length = 0;
    while (headEnd == std::string::npos || text.size() < headEnd + 4 + length) {
        char block[4096];
        ssize_t count = recv(socket, block, sizeof block, 0);
        if (count <= 0) return std::nullopt;
        text.append(block, count);
        headEnd = text.find("\r\n\r\n");
        size_t header = text.find("Content-Length: ");
        if (header < headEnd) length = std::stoul(text.substr(header + 16));
    }
    HttpServer::Request request;
    request.Method = text.substr(0, text.find(' '));
    size_t path = request.Method.size() + 1;
    request.Path = text.substr(path, text.find(' ', path) - path);
    size_t range = text.find("Range: bytes=");
    if (range < headEnd) request.Range = text.substr(range + 13, text.find('\r', range) - range - 13);
    request.Body = text.substr(headEnd + 4);
    return request;
}

// Waits until the client hangs up.
void WaitForEnd(int socket, int milliseconds) {
    pollfd wait{socket, POLLIN, 0};
    poll(&wait, 1, milliseconds);
}

}  // namespace

HttpServer::HttpServer() : m_Acceptor([this] { Accept(); }) {}

HttpServer::~HttpServer() {
    m_Listener.Stop();
    m_Acceptor.join();
    for (const Connection& connection : m_Connections) shutdown(connection.Socket, SHUT_RDWR);
    for (const Connection& connection : m_Connections) {
        connection.End.wait();
        close(connection.Socket);
    }
}

void HttpServer::Serve(const std::string& path, Reply reply) {
    std::lock_guard lock(m_Mutex);
    m_Replies[path] = std::move(reply);
}

std::string HttpServer::Address(const std::string& path) const {
    return fmt::format("http://127.0.0.1:{}{}", m_Listener.Port, path);
}

std::string HttpServer::RefusingAddress() const {
    return fmt::format("http://127.0.0.1:{}/", m_Refusing.Port);
}

std::vector<HttpServer::Request> HttpServer::Requests() const {
    std::lock_guard lock(m_Mutex);
    return m_Requests;
}

void HttpServer::Accept() {
    for (int socket; (socket = m_Listener.Accept()) != -1;) {
        std::erase_if(m_Connections, [](const Connection& connection) {
            bool ended = connection.End.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
            if (ended) close(connection.Socket);
            return ended;
        });
        auto answer = [this, socket] {
            Answer(socket);
            shutdown(socket, SHUT_RDWR);
        };
        m_Connections.push_back({socket, std::async(std::launch::async, answer)});
    }
}

HttpServer::Reply HttpServer::Find(const Request& request) {
    std::lock_guard lock(m_Mutex);
    m_Requests.push_back(request);
    auto found = m_Replies.find(request.Path);
    return found == m_Replies.end() ? Reply{.Body = "no such page", .Status = 404} : found->second;
}

void HttpServer::Answer(int socket) {
    auto request = Receive(socket);
    if (!request) return;
    Reply reply = Find(*request);
    if (reply.Delay.count() > 0) WaitForEnd(socket, int(reply.Delay.count()));

    std::string headers;
    size_t first = 0, last = 0;
    if (reply.TakesRanges && sscanf(request->Range.c_str(), "%zu-%zu", &first, &last) == 2) {
        if (first >= reply.Body.size()) {
            reply = {.Status = 416};
        } else {
            headers += fmt::format("Content-Range: bytes {}-{}/{}\r\n", first, std::min(last, reply.Body.size() - 1),
                                   reply.Body.size());
            reply.Body = reply.Body.substr(first, last - first + 1);
            reply.Status = 206;
        }
    }
    bool isHead = request->Method == "HEAD";
    size_t length = isHead ? reply.ToldLength.value_or(reply.Body.size()) : reply.Body.size();
    if (reply.TellsLength) headers += fmt::format("Content-Length: {}\r\n", length);
    if (!reply.Location.empty()) headers += fmt::format("Location: {}\r\n", reply.Location);
    std::string answer = fmt::format("HTTP/1.1 {} X\r\nConnection: close\r\n{}\r\n", reply.Status, headers);
    if (isHead) return Send(socket, answer);
    if (reply.Pause.count() > 0) {
        Send(socket, answer);
        for (char& letter : reply.Body) {
            WaitForEnd(socket, int(reply.Pause.count()));
            Send(socket, {&letter, 1});
        }
        return;
    }
    // Head and body go at once: a second part would wait until the first one is acknowledged.
    answer.append(reply.Body, 0,
                  std::min(reply.CutAfter.value_or(reply.Body.size()), reply.StallAfter.value_or(reply.Body.size())));
    Send(socket, answer);
    if (reply.StallAfter) WaitForEnd(socket, -1);
}
