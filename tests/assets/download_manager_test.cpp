/*
 * Checks the two halves of a download against a local HTTP server: finding the final address, and
 * fetching a file in pieces by several threads. The server records its requests, and the tests
 * count them or compare their byte ranges to see what was really asked for. Results of the second
 * half arrive as events while the app is stepped, so the listeners are added before the download
 * starts.
 */
#include "assets/download_manager.h"

#include <set>

#include "assets/asset_path.h"
#include "assets/download_error.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"
#include "tests/support/http_server.h"

TEST(DownloadManager, FollowsRedirectsToTheLastGoodAddress) {
    engine::App app;
    HttpServer server;
    server.Serve("/a", {.Status = 302, .Location = "b/c"});
    server.Serve("/b/c", {.Status = 302, .Location = "/file"});
    server.Serve("/file", {.Body = "x"});
    server.Serve("/lost", {.Status = 302, .Location = "/missing"});
    server.Serve("/circle", {.Status = 302, .Location = "/circle"});
    const struct {
        const char *from, *to;
        size_t requests;
    } cases[] = {{"/a", "/file", 3}, {"/lost", "/missing", 2}, {"/circle", "/circle", 11}};
    // "b/c" is resolved against "/a", so the first case asks for /a, /b/c and /file. A target that
    // cannot be served is still returned, as with /missing. The circle ends after the first
    // request and ten more, which bounds the work for a server that redirects forever.
    for (const auto& c : cases) {
        size_t before = server.Requests().size();
        EXPECT_EQ(CDownloadManager::GetRedirectUrl(server.Address(c.from)), server.Address(c.to));
        EXPECT_EQ(server.Requests().size() - before, c.requests) << c.from;
    }
}

TEST(DownloadManager, CompletesThePiecesOfAnArchive) {
    const struct {
        std::string body;
        std::vector<std::string> pieces;  // that are there already
        std::set<std::string> ranges;
    } cases[] = {
        {"0123456789", {}, {"0-2", "3-5", "6-8", "9-9"}},
        {"0123456789", {"012", "3", "", "9"}, {"4-5", "6-8"}},
        // There are fewer bytes than threads.
        {"01", {}, {"0-0", "1-1"}},
        // These belong to an archive of another length.
        {"0123456789", {"0123", "4567", "89"}, {"0-2", "3-5", "6-8", "9-9"}},
    };
    // The length is shared among four threads and rounded up: 10 bytes give pieces of 3, 3, 3 and
    // 1. In the second case pieces 0 and 3 are complete and not asked for, piece 1 has one byte
    // and goes on at 4, and the empty piece 2 is fetched whole.
    for (const auto& c : cases) {
        engine::App app;
        HttpServer server;
        server.Serve("/file", {.Body = c.body});
        // A piece is found by its file name, so the 7 has to agree with the one in the VersionInfo
        // below, and the index with the place of the piece.
        for (size_t i = 0; i < c.pieces.size(); ++i)
            engine::File::WriteText(fmt::format("{}/7-{}", AssetPath::DownAssetsPath(), i), c.pieces[i]);
        if (c.pieces.empty()) engine::Folder::Create(AssetPath::DownAssetsPath());

        // Being atomic, the flag can be read by the loop below whichever thread sets it.
        std::atomic<bool> ended = false;
        float progress = 0;
        EventDispatcher::AddEventListener<float, int64_t>(Events::AssetLoadEvent::Download,
                                                          [&](float value, int64_t) { progress = value; });
        // It is merged, and no archive after all.
        EventDispatcher::AddEventListener<DownloadError>(Events::DownloadEvent::DownloadError,
                                                         [&](DownloadError error) {
                                                             EXPECT_EQ(error, DE_AssetInitError2);
                                                             ended = true;
                                                         });
        CDownloadManager manager(server.Address("/file"), VersionInfo(1, 7, 0), 4, 30000);
        manager.DownloadFile([](bool) { ADD_FAILURE(); });
        while (!ended) app.Step();
        EXPECT_EQ(progress, 1);
        // A set is compared because the threads may ask in any order. Requests without a range ask
        // for no piece and are left out.
        std::set<std::string> ranges;
        for (const auto& request : server.Requests()) {
            if (!request.Range.empty()) ranges.insert(request.Range);
        }
        EXPECT_EQ(ranges, c.ranges);
    }
}
