// A small web server on the loopback interface, with the faults that downloads meet.
#pragma once

#include <chrono>
#include <future>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "tests/support/listener.h"

class HttpServer {
 public:
    struct Reply {
        std::string Body = {};
        int Status = 200;
        std::string Location = {};              // where a redirect leads
        std::chrono::milliseconds Delay = {};   // before the answer begins
        std::optional<size_t> CutAfter = {};    // the connection ends after so many bytes of the body
        std::optional<size_t> StallAfter = {};  // nothing more comes after so many bytes of the body
        std::chrono::milliseconds Pause = {};   // before each byte of the body
        bool TakesRanges = true;
        bool TellsLength = true;
        std::optional<size_t> ToldLength = {};  // for requests that ask for the length alone
    };
    struct Request {
        std::string Method, Path, Range, Body;
    };

    HttpServer();
    ~HttpServer();

    // Any other path is answered with 404.
    void Serve(const std::string& path, Reply reply);
    std::string Address(const std::string& path) const;
    // The address of a port that refuses connections.
    std::string RefusingAddress() const;
    // All requests so far, in order.
    std::vector<Request> Requests() const;

 private:
    void Accept();
    void Answer(int socket);
    Reply Find(const Request& request);

    Listener m_Listener;
    Listener m_Refusing{Listener::Refuses};
    mutable std::mutex m_Mutex;
    std::map<std::string, Reply> m_Replies;
    std::vector<Request> m_Requests;
    struct Connection {
        int Socket;
        std::future<void> End;
    };
    std::vector<Connection> m_Connections;
    std::jthread m_Acceptor;
};
