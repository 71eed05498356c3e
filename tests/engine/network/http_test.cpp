#include "engine/network/http.h"

#include <gtest/gtest.h>

#include "tests/support/http_server.h"

namespace engine {

using namespace std::chrono_literals;

namespace {

std::string AsText(const std::vector<uint8_t>& bytes) {
    return {bytes.begin(), bytes.end()};
}

template <typename Call>
HttpFailure FailureOf(Call call) {
    try {
        call();
    } catch (const HttpError& error) {
        return error.Kind;
    }
    return HttpFailure(0);
}

}  // namespace

TEST(HttpClient, TellsWhereARedirectLeadsWithoutFollowingIt) {
    HttpServer server;
    server.Serve("/old", {.Status = 302, .Location = "/new place"});
    server.Serve("/new%20place", {.Body = "here"});
    HttpClient client;
    HttpResponse response = client.Get(server.Address("/old"));
    EXPECT_EQ(EnumName(response.Status()), "Found");
    EXPECT_EQ(response.Location(), server.Address("/new%20place"));
    response = client.Get(response.Location());
    EXPECT_EQ(EnumName(response.Status()), "OK");
    EXPECT_EQ(response.Location(), "");
    EXPECT_EQ(server.Requests().size(), 2u);
}

TEST(HttpClient, TellsTheLengthWithoutTheBody) {
    HttpServer server;
    server.Serve("/a", {.Body = "12345"});
    server.Serve("/b", {.Body = "12345", .TellsLength = false});
    server.Serve("/c", {.Status = 301, .Location = "/a"});
    HttpClient client;
    EXPECT_EQ(client.GetLength(server.Address("/a")), 5);
    EXPECT_EQ(client.GetLength(server.Address("/b")), -1);
    EXPECT_EQ(client.GetLength(server.Address("/c")), 5);
    for (const auto& request : server.Requests()) EXPECT_EQ(request.Method, "HEAD");
}

TEST(HttpClient, ReadsARangeBlockByBlock) {
    HttpServer server;
    std::string body;
    for (int i = 0; i < 100000; ++i) body += char('a' + i % 26);
    server.Serve("/a", {.Body = body});
    server.Serve("/whole", {.Body = "0123", .TakesRanges = false});
    HttpClient client;
    HttpResponse response = client.GetRange(server.Address("/a"), 10, 99999);
    EXPECT_EQ(response.Status(), HttpStatus::PartialContent);
    EXPECT_EQ(response.Length(), 99990);
    EXPECT_EQ(response.WholeLength(), 100000);
    std::string read;
    uint8_t block[4096];
    while (size_t count = response.Read(block)) read.append(block, block + count);
    EXPECT_EQ(read, body.substr(10));

    response = client.GetRange(server.Address("/whole"), 2, 3);
    EXPECT_EQ(response.Status(), HttpStatus::OK);
    EXPECT_EQ(AsText(response.ReadAll()), "0123");
}

TEST(HttpClient, TellsItsFailuresApart) {
    HttpServer server;
    server.Serve("/slow", {.Body = "a", .Delay = 5s});
    server.Serve("/broken", {.Status = 503});
    HttpClient client;
    std::string hostThatCannotBe(64, 'a');
    const struct {
        std::string address;
        const char* failure;
    } cases[] = {
        {server.RefusingAddress(), "ConnectFailure"}, {server.Address("/none"), "ErrorStatus"},
        {server.Address("/broken"), "ErrorStatus"},   {"http://" + hostThatCannotBe + "/", "UnknownHost"},
        {"file:///etc/passwd", "BadAddress"},         {"", "BadAddress"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(EnumName(FailureOf([&] { client.Get(c.address); })), c.failure) << c.address;
    }
    EXPECT_EQ(FailureOf([&] { client.Get(server.Address("/slow"), 100ms); }), HttpFailure::Timeout);
}

TEST(HttpClient, GivesWhatCameBeforeATransferBroke) {
    HttpServer server;
    server.Serve("/cut", {.Body = "0123456789", .CutAfter = 4});
    server.Serve("/stalled", {.Body = "0123456789", .StallAfter = 4});
    HttpClient client;
    for (const auto& [path, failure] :
         {std::pair("/cut", HttpFailure::ConnectionLost), {"/stalled", HttpFailure::Timeout}}) {
        HttpResponse response = client.GetRange(server.Address(path), 0, 9, 1s);
        uint8_t block[16];
        ASSERT_EQ(response.Read(block), 4u) << path;
        EXPECT_EQ(FailureOf([&] { response.Read(block); }), failure) << path;
    }
}

TEST(HttpClient, LoadsNothingThatHasNoEnd) {
    HttpServer server;
    server.Serve("/silent", {.Body = "0123456789", .Delay = 5s});
    server.Serve("/stalled", {.Body = "0123456789", .StallAfter = 4});
    server.Serve("/trickling", {.Body = std::string(100, 'x'), .Pause = 50ms});
    server.Serve("/endless", {.Body = std::string((64 << 20) + 1, 'x')});
    HttpClient client;
    for (const char* path : {"/silent", "/stalled", "/trickling"}) {
        EXPECT_EQ(FailureOf([&] { client.Load(server.Address(path), 100ms); }), HttpFailure::Timeout) << path;
        EXPECT_EQ(FailureOf([&] { client.Post(server.Address(path), {}, 100ms); }), HttpFailure::Timeout) << path;
    }
    EXPECT_EQ(FailureOf([&] { client.Load(server.Address("/endless"), 60s); }), HttpFailure::Other);
}

TEST(HttpClient, IsAbortedFromAnotherThread) {
    HttpServer server;
    server.Serve("/stalled", {.Body = "0123456789", .StallAfter = 0});
    HttpClient client;
    HttpResponse response = client.GetRange(server.Address("/stalled"), 0, 9);
    EXPECT_EQ(response.Status(), HttpStatus::PartialContent);
    uint8_t block[16];
    auto start = std::chrono::steady_clock::now();
    std::jthread other([&] {
        std::this_thread::sleep_for(50ms);
        client.Abort();
    });
    EXPECT_EQ(FailureOf([&] { response.Read(block); }), HttpFailure::Aborted);
    EXPECT_EQ(FailureOf([&] { client.Get(server.Address("/stalled")); }), HttpFailure::Aborted);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 5s);
}

TEST(HttpClient, PostsForms) {
    HttpServer server;
    server.Serve("/form", {.Body = "done"});
    HttpClient client;
    EXPECT_EQ(AsText(client.Post(server.Address("/form"), {{"name", "a&b=中"}, {"n", "1"}})), "done");
    EXPECT_EQ(server.Requests()[0].Method, "POST");
    EXPECT_EQ(server.Requests()[0].Body, "name=a%26b%3D%E4%B8%AD&n=1");
}

}  // namespace engine
