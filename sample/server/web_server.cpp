#include "sample/server/web_server.h"

#include <fmt/format.h>

#include <algorithm>
#include <asio/awaitable.hpp>
#include <filesystem>
#include <fstream>

namespace sample {

static constexpr std::string_view PatchPath = "/patches/";

WebServer::WebServer(asio::io_context& run, int port, std::string patches)
    : Service(run, port), m_Folder(std::move(patches)) {}

std::string WebServer::PatchAddress() const {
    return fmt::format("http://127.0.0.1:{}/patches", Port());
}

std::vector<Patch> WebServer::Patches() const {
    std::vector<Patch> patches;
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder + "/Android", missing)) {
        int from = 0, to = 0;
        if (sscanf(entry.path().filename().c_str(), "%d-%d", &from, &to) != 2) continue;
        patches.push_back({from, to, size_t(file_size(entry.path() / "Bundles.zip"))});
    }
    std::ranges::sort(patches, {}, &Patch::From);
    return patches;
}

asio::awaitable<void> WebServer::Serve(Client client) {
    std::string request = co_await client->ReceiveUntil("\r\n\r\n");
    client->Send(Answer(request));
}

// The answer has only the range that is asked for, and no body if only the length is asked for.
static std::string AnswerWith(const std::string& body, const std::string& request) {
    size_t first = 0, last = body.size() - 1;
    std::string status = "200 OK", range;
    size_t asked = request.find("Range: bytes=");
    if (asked != std::string::npos && sscanf(request.c_str() + asked, "Range: bytes=%zu-%zu", &first, &last) > 0) {
        if (first >= body.size()) return "HTTP/1.1 416 Out Of Range\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        last = std::min(last, body.size() - 1);
        status = "206 Partial Content";
        range = fmt::format("Content-Range: bytes {}-{}/{}\r\n", first, last, body.size());
    }
    std::string answer = fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\n{}Connection: close\r\n\r\n", status,
                                     last - first + 1, range);
    return request.starts_with("HEAD ") ? answer : answer.append(body, first, last - first + 1);
}

std::string WebServer::Answer(const std::string& request) {
    std::string line = request.substr(0, request.find(" HTTP/"));
    std::string path = line.substr(line.find(' ') + 1);
    if (!path.starts_with(PatchPath)) {
        return AnswerWith(fmt::format(R"({{"type": "sample", "detail": {{
            "serverAddress": "127.0.0.1", "serverPort": "{}", "serverAddress2": "", "serverPort2": "",
            "logLevel": "2", "testUser": "1"}}}})",
                                      ZonePort),
                          request);
    }
    std::ifstream file(m_Folder + "/" + path.substr(PatchPath.size()), std::ios::binary);
    if (!file || path.find("..") != std::string::npos) {
        return "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
    }
    return AnswerWith({std::istreambuf_iterator<char>(file), {}}, request);
}

}  // namespace sample
