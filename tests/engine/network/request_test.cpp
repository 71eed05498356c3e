/*
 * Checks that a request answers its callback exactly once, with text or an error, whatever kind of
 * address it is given, and that it can be abandoned midway. Answers arrive while the App is
 * stepped, so the tests sleep and step in turn until the callback has run.
 */
#include "engine/network/request.h"

#include <gtest/gtest.h>

#include "engine/files/archive_writer.h"
#include "engine/network/address.h"
#include "tests/support/http_server.h"
#include "tests/support/temporary_folder.h"

namespace engine {

using namespace std::chrono_literals;

namespace {

// Gives up after 5000 rounds of at least 1 ms, so an answer that never comes fails the test
// instead of hanging it.
void StepUntil(App& app, const std::function<bool()>& reached) {
    for (int i = 0; i < 5000 && !reached(); ++i) {
        std::this_thread::sleep_for(1ms);
        app.Step();
    }
    EXPECT_TRUE(reached());
}

}  // namespace

TEST(Request, FetchesFromWebFilesAndPackage) {
    HttpServer server;
    server.Serve("/moved", {.Status = 302, .Location = "/a%20b"});
    // The body opens with a UTF-8 byte order mark, which Text() is expected to leave out.
    server.Serve("/a%20b", {.Body = "\xEF\xBB\xBFweb"});
    TemporaryFolder folder;
    std::string package = folder / "包 1.zip";
    ArchiveWriter writer(package, 6);
    writer.BeginEntry("assets/Config.bytes");
    writer.Write(std::vector<uint8_t>{'i', 'n'});
    writer.Close();

    App app;
    const struct {
        std::string address, text;
        bool succeeds;
    } cases[] = {
        {server.Address("/moved"), "web", true},
        {server.Address("/a b"), "web", true},
        {server.Address("/none"), "", false},
        {FileAddress(package + "!assets") + "/Config.bytes", "in", true},
        {"file://" + package + "!assets/Config.bytes", "in", true},
        {FileAddress(folder / "none"), "", false},
        {"no address", "", false},
    };
    for (const auto& c : cases) {
        int answers = 0;
        auto request = Request::Start(c.address, [&](Request& request) {
            ++answers;
            EXPECT_EQ(request.Text(), c.text) << c.address;
            EXPECT_EQ(request.Error().empty(), c.succeeds) << c.address << request.Error();
        });
        // Start must return before the callback runs, even for an address that fails at once.
        EXPECT_EQ(answers, 0);
        StepUntil(app, [&] { return answers > 0; });
        // Steps on after the first answer, so that a second one would be counted.
        app.Step(2);
        EXPECT_EQ(answers, 1);
    }
}

TEST(Request, IsDroppedWithoutWaitingForTheServer) {
    HttpServer server;
    server.Serve("/stalled", {.Body = "0123456789", .StallAfter = 4});
    auto start = std::chrono::steady_clock::now();
    {
        App app;
        Request::Start(server.Address("/stalled"), [](Request&) { FAIL(); });
        std::this_thread::sleep_for(20ms);
        app.Step();
    }
    // The inner scope has ended the App by now, while the server still lives, so the time covers
    // dropping the unfinished request.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 5s);
}

}  // namespace engine
