#include "update/download_manager.h"

#include <set>

#include "assets/asset_path.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"
#include "tests/support/http_server.h"
#include "update/download_error.h"

namespace {

void WritePieces(const std::vector<std::string>& pieces) {
    engine::Folder::Create(AssetPath::DownAssetsPath());
    for (size_t i = 0; i < pieces.size(); ++i)
        engine::File::WriteText(fmt::format("{}/7-{}", AssetPath::DownAssetsPath(), i), pieces[i]);
}

// Downloads something that is no archive; how that ends.
DownloadError Download(const HttpServer& server) {
    std::atomic<DownloadError> result = DE_None;
    engine::Callback<DownloadError> onError = [&](DownloadError error) { result = error; };
    EventDispatcher::AddEventListener<DownloadError>(Events::DownloadEvent::DownloadError, onError);
    CDownloadManager manager(server.Address("/file"), VersionInfo(1, 7, 0), 4, 30000);
    manager.DownloadFile([](bool) { ADD_FAILURE(); });
    while (result == DE_None) engine::App::Get().Step();
    EventDispatcher::RemoveEventListener<DownloadError>(Events::DownloadEvent::DownloadError, onError);
    return result;
}

}  // namespace

TEST(DownloadManager, FollowsRedirectsToTheLastAddress) {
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
    };
    for (const auto& c : cases) {
        engine::App app;
        HttpServer server;
        server.Serve("/file", {.Body = c.body});
        WritePieces(c.pieces);
        float progress = 0;
        EventDispatcher::AddEventListener<float, int64_t>(Events::AssetLoadEvent::Download,
                                                          [&](float value, int64_t) { progress = value; });
        // The merged file is no archive after all.
        EXPECT_EQ(Download(server), DE_AssetInitError2);
        EXPECT_EQ(progress, 1);
        std::set<std::string> ranges;
        for (const auto& request : server.Requests()) {
            if (!request.Range.empty()) ranges.insert(request.Range);
        }
        EXPECT_EQ(ranges, c.ranges);
    }
}

TEST(DownloadManager, BeginsAPieceAnewThatIsTooLong) {
    engine::App app;
    HttpServer server;
    server.Serve("/file", {.Body = "0123456789"});
    WritePieces({"0123", "345", "678", "9"});
    EXPECT_EQ(Download(server), DE_DownloadError);
    EXPECT_EQ(Download(server), DE_AssetInitError2);
}

TEST(DownloadManager, SaysWhyAServerWithoutRangesFails) {
    engine::App app;
    HttpServer server;
    server.Serve("/file", {.Body = "0123456789", .TakesRanges = false});
    WritePieces({});
    // The workers' messages reach no receiver of the log.
    testing::internal::CaptureStderr();
    EXPECT_EQ(Download(server), DE_DownloadError);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("found an answer without one"), std::string::npos);
}
