// The update of the resources as a whole: from the zone list to the last patch, with all that can go wrong on the way.
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>
#include <thread>

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/device/device.h"
#include "engine/files/archive_writer.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/widgets/label.h"
#include "tests/support/faulty_disk.h"
#include "tests/support/http_server.h"
#include "tests/support/temporary_folder.h"
#include "update/asset_loading.h"
#include "update/async_download.h"
#include "update/async_zip.h"
#include "update/version_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

using Files = std::map<std::string, std::string>;  // contents by path

std::string Read(const std::string& path) {
    auto bytes = engine::File::ReadBytes(path);
    return {bytes.begin(), bytes.end()};
}

std::string MakeArchive(const Files& files) {
    TemporaryFolder folder;
    engine::ArchiveWriter archive(folder / "patch.zip", 1);
    for (const auto& [name, content] : files) {
        archive.BeginEntry(name);
        archive.Write({reinterpret_cast<const uint8_t*>(content.data()), content.size()});
    }
    archive.Close();
    return Read(folder / "patch.zip");
}

// A text that does not get smaller by packing.
std::string Noise(size_t size, unsigned seed) {
    std::mt19937 random(seed);
    std::string bytes(size, '\0');
    for (char& byte : bytes) byte = char(random());
    return bytes;
}

std::string Manifest(int version) {
    return fmt::format("BuildVersion:{}\nEndOfFile\n", version);
}

Files ReadTree(const std::string& folder) {
    Files files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        std::string path = entry.path();
        if (!entry.is_directory()) files[path.substr(folder.size() + 1)] = Read(path);
    }
    return files;
}

// The patch server of one zone. Version 1 came with the package.
class PatchServer {
 public:
    void Offer(int low, int high, Files files) {
        files["manifest"] = Manifest(high);
        HttpServer::Reply reply{.Body = MakeArchive(files)};
        Serve(low, high, reply);
        Patches.push_back({low, high, int(reply.Body.size())});
        Zone.CurResourceVersion = high;
    }
    void Serve(int low, int high, const HttpServer::Reply& reply) {
        Server.Serve(fmt::format("/Android/{}-{}/Bundles.zip", low, high), reply);
    }

    HttpServer Server;
    std::vector<VersionInfo> Patches;
    GameZoneInfo Zone;
};

// One run of the client with its update screen.
class Client {
 public:
    Client(const PatchServer& server, const std::string& folder, const std::string& address = "")
        : m_Address(address.empty() ? server.Server.Address("") : address), m_Zone(server.Zone) {
        App.Log().Enabled = false;
        engine::Single<engine::DataRoots>().Writable = folder;
        auto config = std::make_shared<ConfigFile>();
        for (int kind = LET_None; kind <= LET_AssetInitError2; ++kind) {
            config->MessageTextInfoDic.Set(LoadErrorType(kind), {kind, "", std::to_string(kind) + "{0}", 1, "", ""});
        }
        Constants::Instance().ConfigFile = config;
        for (const VersionInfo& patch : server.Patches)
            CVersionManager::Instance()->SetGameVersion(patch.LowVersion, patch.HighVersion, patch.Size);

        m_Screen = SceneObject::Create("Screen")->Add<AssetLoading>();
        m_Screen->m_MessageTextBox = SceneObject::Create("Box");
        m_Screen->m_MessageText = m_Screen->m_MessageTextBox->Add<engine::Label>();
        m_Screen->m_MessageTextBox->SetActive(false);
        auto assets = SceneObject::Create("AssetManager")->Add<CAssetManager>();
        auto text = engine::File::TryReadText(AssetPath::ManifestPathLKG());
        assets->LKGManifest = CAssetManifest::ParseOrNull(text.value_or(Manifest(1)));
        EventDispatcher::AddEventListener(Events::AssetDownloadEvent::DownloadSucceed, [this] { m_Finished = true; });
        App.Step();
        GetZoneList();
    }
    void GetZoneList() { EventDispatcher::TriggerEvent(Events::NetWorkEvent::ConnectZLS, m_Address, m_Zone); }

    // The kind of the next message, or LET_None when the update has ended.
    int Run() {
        while (!m_Finished && !m_Screen->m_MessageTextBox->Active()) {
            App.Step();
            std::this_thread::sleep_for(std::chrono::microseconds(50));
        }
        if (m_Finished) App.Step();
        return m_Finished ? LET_None : std::stoi(Message());
    }
    const std::string& Message() const { return m_Screen->m_MessageText->Text(); }
    // Agrees to a message of this kind, and returns what comes next. A quick player may have to agree again, since
    // every worker tells of a common fault.
    int Answer(LoadErrorType kind) {
        EXPECT_EQ(Run(), kind);
        int next = kind;
        for (int worker = 0; worker < 4 && next == kind; ++worker) {
            Agree();
            next = Run();
        }
        return next;
    }
    // Runs until something else has happened.
    void RunUntil(const std::atomic<bool>& happened) {
        while (!happened) App.Step();
    }
    void Agree() { m_Screen->OnNormalQueDingButton(nullptr); }
    void Decline() { m_Screen->OnNormalFanHuiButtonButton(nullptr); }

    engine::App App;

 private:
    const std::string m_Address;
    const GameZoneInfo m_Zone;
    Ref<AssetLoading> m_Screen;
    bool m_Finished = false;
};

// Two patches that replace, add and leave files.
const Files FirstPatch = {{"shared", Noise(60000, 1)}, {"old", Noise(5000, 2)}, {"d/", ""}, {"d/deep", "deep"}};
const Files SecondPatch = {{"shared", Noise(40000, 3)}, {"new", Noise(20000, 4)}, {"text", std::string(20000, 'x')}};

void OfferChain(PatchServer& server) {
    server.Offer(1, 2, FirstPatch);
    server.Offer(2, 3, SecondPatch);
}

// The version of the manifest that the next start will use; 0 for that of the package.
int InstalledVersion(const std::string& folder) {
    auto text = engine::File::TryReadText(folder + "/Android/manifest");
    return text ? std::stoi(text->substr(text->find("BuildVersion:") + 13)) : 0;
}

}  // namespace

TEST(ResourceUpdate, BringsOnePatchAfterTheOther) {
    PatchServer server;
    OfferChain(server);
    TemporaryFolder folder;
    Client client(server, folder.Path);
    int64_t size = server.Patches[0].Size + server.Patches[1].Size;
    EXPECT_EQ(client.Run(), LET_SelectDownload);
    EXPECT_EQ(client.Message(), fmt::format("5({:.2f}MB)", double(size) / (1 << 20)));
    // The zone list may come again, as after a lost connection.
    client.GetZoneList();
    client.Agree();
    EXPECT_EQ(client.Run(), LET_None);
    EXPECT_EQ(Constants::Instance().BuildVersion, 3);
    // Each of the four workers looks for redirects too, as the search for the archive's length does.
    EXPECT_EQ(server.Server.Requests().size(), 2u * (2 + 4 * 2));

    EXPECT_EQ(InstalledVersion(folder.Path), 3);
    Files installed = SecondPatch;
    installed.insert(FirstPatch.begin(), FirstPatch.end());
    installed.erase("d/");
    Files tree = ReadTree(folder / "Android");
    tree.erase("manifest");
    EXPECT_TRUE(tree == installed);
}

TEST(ResourceUpdate, SurvivesAnEndAtAnyPoint) {
    PatchServer server;
    OfferChain(server);
    auto update = [&](const std::string& folder) {
        Client client(server, folder);
        int message = client.Run();
        return message == LET_SelectDownload ? client.Answer(LET_SelectDownload) : message;
    };
    TemporaryFolder fresh;
    FaultyDisk::Writes.Count = FaultyDisk::Moves.Count = 0;
    ASSERT_EQ(update(fresh.Path), LET_None);
    const Files expected = ReadTree(fresh.Path);
    const int writes = FaultyDisk::Writes.Count, moves = FaultyDisk::Moves.Count;

    // The update runs in a process of its own, which is killed unless it comes to the end first.
    auto updateUntil = [&](const std::string& folder, FaultyDisk::Changes& changes, int deadline) {
        pid_t child = fork();
        if (child == 0) {
            // What it leaves there when it is killed goes with that folder.
            setenv("TMPDIR", fresh.Path.c_str(), 1);
            changes.Count = 0;
            changes.Deadline = deadline;
            _exit(update(folder));
        }
        int status;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status) ? WTERMSIG(status) == SIGKILL : WEXITSTATUS(status) == 0) << status;
        return WIFSIGNALED(status);
    };
    std::mt19937 random(7);
    int endsAtWrites = 0, endsAtMoves = 0;
    for (int move = 1; move <= moves; ++move) {
        TemporaryFolder folder;
        int write = int(random() % unsigned(writes)) + 1;
        endsAtWrites += updateUntil(folder.Path, FaultyDisk::Writes, write);
        endsAtMoves += updateUntil(folder.Path, FaultyDisk::Moves, move);
        SCOPED_TRACE(fmt::format("killed at write {}, then at move {}", write, move));
        // Without an update, as another zone may want it, only complete patches count.
        server.Zone.CurResourceVersion = 1;
        ASSERT_EQ(update(folder.Path), LET_None);
        server.Zone.CurResourceVersion = 3;
        int version = InstalledVersion(folder.Path);
        ASSERT_TRUE(version < 2 || Read(folder / "Android/old") == FirstPatch.at("old"));
        ASSERT_TRUE(version < 3 || Read(folder / "Android/text") == SecondPatch.at("text"));
        ASSERT_EQ(update(folder.Path), LET_None);
        ASSERT_TRUE(ReadTree(folder.Path) == expected);
    }
    EXPECT_GT(endsAtWrites, moves / 2);
    EXPECT_GT(endsAtMoves, 0);
}

TEST(ResourceUpdate, TellsOfEachFailureAndSucceedsAfterwards) {
    const Files before = {{"shared", Noise(3000, 1)}, {"old", "1"}};
    const Files after = {{"shared", Noise(9000, 2)}, {"text", std::string(60000, 'x')}};
    auto archive = [&](const std::string& name, const std::string& content) {
        Files files = after;
        files[name] = content;
        return HttpServer::Reply{.Body = MakeArchive(files)};
    };
    const HttpServer::Reply good = archive("manifest", Manifest(3));
    const size_t size = good.Body.size();
    auto spoilt = [&](auto spoil) {
        HttpServer::Reply reply = good;
        spoil(reply);
        return reply;
    };
    const struct {
        const char* fault;
        HttpServer::Reply reply;
        int message;
        size_t room = 1 << 30;
    } cases[] = {
        {"no such file", {.Status = 404}, LET_DownloadError},
        {"empty file", {}, LET_DownloadPathError},
        {"no length", spoilt([](auto& reply) { reply.TellsLength = false; }), LET_DownloadPathError},
        {"too short", spoilt([&](auto& reply) { reply.ToldLength = size + 999; }), LET_DownloadError},
        {"too long", spoilt([&](auto& reply) { reply.ToldLength = size - 999; }), LET_DownloadError},
        {"endless", spoilt([&](auto& reply) { reply.ToldLength = INT64_MAX - 1; }), LET_DownloadError},
        {"cut off", spoilt([](auto& reply) { reply.CutAfter = 500; }), LET_DownloadError},
        {"no ranges", spoilt([](auto& reply) { reply.TakesRanges = false; }), LET_DownloadError},
        {"damaged", spoilt([&](auto& reply) { reply.Body[size / 2] ^= 1; }), LET_AssetInitError2},
        {"no archive", {.Body = "an archive?"}, LET_AssetInitError2},
        {"entry outside", archive("../../outside", "x"), LET_AssetInitError2},
        {"folder in the manifest's place", archive("newmanifest/", ""), LET_AssetInitError2},
        {"manifest too long", archive("manifest", Manifest(3) + std::string(65 << 20, '\n')), LET_AssetInitError2},
        {"manifest cut short", archive("manifest", "BuildVersion:3\n"), LET_AssetInitError2},
        {"manifest without sense", archive("manifest", "Name:a\nEndOfFile\n"), LET_AssetInitError2},
        {"disk full of pieces", good, LET_DownloadError, size / 2},
        {"disk full when merging", good, LET_AssetInitError2, size * 3 / 2},
        {"disk full when unpacking", good, LET_AssetInitError2, size * 2 + 2000},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fault);
        TemporaryFolder folder;
        PatchServer server;
        server.Offer(1, 2, before);
        {
            Client client(server, folder / "data");
            EXPECT_EQ(client.Answer(LET_SelectDownload), LET_None);
        }
        server.Offer(2, 3, after);
        server.Serve(2, 3, c.reply);
        std::optional<Client> client(std::in_place, server, folder / "data");
        FaultyDisk::Room = int64_t(c.room);
        EXPECT_EQ(client->Answer(LET_SelectDownload), c.message);

        // Whatever is installed is whole.
        std::string installed = folder / "data/Android/", shared = Read(installed + "shared");
        EXPECT_TRUE(shared == before.at("shared") || shared == after.at("shared"));
        EXPECT_EQ(Read(installed + "old"), "1");
        EXPECT_EQ(InstalledVersion(folder / "data"), 2);
        EXPECT_FALSE(engine::File::Exists(folder / "outside"));

        FaultyDisk::Room = INT64_MAX;
        server.Serve(2, 3, good);
        if (c.message == LET_DownloadError) {
            EXPECT_EQ(client->Answer(LET_DownloadError), LET_None);
        } else {
            // The only button of this message ends the game.
            client->Agree();
            EXPECT_TRUE(client->App.QuitRequested());
            client.emplace(server, folder / "data");
            EXPECT_EQ(client->Answer(LET_SelectDownload), LET_None);
        }
        Files tree = ReadTree(folder / "data/Android");
        EXPECT_TRUE(tree["shared"] == after.at("shared") && tree["text"] == after.at("text"));
        EXPECT_EQ(InstalledVersion(folder / "data"), 3);
        EXPECT_EQ(tree.size(), 4u);
    }
}

TEST(ResourceUpdate, AsksThePlayer) {
    PatchServer server;
    OfferChain(server);
    TemporaryFolder folder;
    {
        Client client(server, folder.Path);
        ASSERT_EQ(client.Run(), LET_SelectDownload);
        client.Decline();
        EXPECT_EQ(client.Run(), LET_None);
        EXPECT_EQ(InstalledVersion(folder.Path), 0);
    }
    // The zone lets no older resources in.
    server.Zone.LowResourceVersion = 2;
    {
        Client client(server, folder.Path, server.Server.RefusingAddress());
        EXPECT_EQ(client.Answer(LET_MustDownload), LET_DownloadError);
        engine::Single<engine::Device>().Reachability = engine::Reachability::None;
        client.Agree();
        EXPECT_EQ(client.Run(), LET_DownloadNetError);
        client.Decline();
        EXPECT_TRUE(client.App.QuitRequested());
    }
    Client client(server, folder.Path);
    engine::Single<engine::Device>().Reachability = engine::Reachability::Carrier;
    EXPECT_EQ(client.Answer(LET_MustDownload), LET_Download4GNet);
    EXPECT_EQ(client.Answer(LET_Download4GNet), LET_None);
    EXPECT_EQ(InstalledVersion(folder.Path), 3);
}

TEST(ResourceUpdate, TellsWhenNoPatchLeadsOnFromResourcesThatAreTooOld) {
    PatchServer server;
    server.Offer(2, 3, SecondPatch);
    server.Zone.LowResourceVersion = 2;
    TemporaryFolder folder;
    EXPECT_EQ(Client(server, folder.Path).Run(), LET_DownloadPathError);
}

TEST(ResourceUpdate, DoesNotWaitForAnOldArchiveThatCannotBeDeleted) {
    TemporaryFolder folder;
    engine::File::WriteText(folder / "Android/Bundles/1.zip/file", "");
    PatchServer server;
    EXPECT_EQ(Client(server, folder.Path).Run(), LET_None);
}

TEST(ResourceUpdate, GoesOnAfterAPause) {
    using Load = Events::AssetLoadEvent;
    const struct {
        const char* step;
        int message;
    } cases[] = {
        {Load::Download, LET_DownloadError},
        {Load::MergeFile, LET_AssetInitError1},
        {Load::UnZip, LET_AssetInitError1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.step);
        PatchServer server;
        OfferChain(server);
        TemporaryFolder folder;
        Client client(server, folder.Path);
        ASSERT_EQ(client.Run(), LET_SelectDownload);
        // The worker waits in the middle of its step.
        std::atomic<bool> begun = false, paused = false;
        std::thread::id mainThread = std::this_thread::get_id();
        auto hold = [&](auto...) {
            begun = true;
            if (std::this_thread::get_id() != mainThread) paused.wait(false);
        };
        if (c.step == Load::Download)
            EventDispatcher::AddEventListener<float, int64_t>(c.step, hold);
        else
            EventDispatcher::AddEventListener<float>(c.step, hold);
        client.Agree();
        client.RunUntil(begun);
        client.App.Pause(true);
        paused = true;
        paused.notify_all();
        client.App.Pause(false);
        EXPECT_EQ(client.Answer(LoadErrorType(c.message)), LET_None);
        EXPECT_EQ(InstalledVersion(folder.Path), 3);
        EXPECT_EQ(ReadTree(folder / "Android").size(), 6u);
    }
}

TEST(ResourceUpdate, ANewManifestNamesOnlyFilesThatHaveReachedTheDisk) {
    engine::App app;
    TemporaryFolder folder;
    engine::File::WriteText(folder / "patch.zip", MakeArchive({{"./manifest", "new"}, {"a", "1"}, {"b", "2"}}));
    int before = FaultyDisk::Syncs;
    bool isDone = false;
    CAsyncZip::Decompress(folder / "patch.zip", folder / "out", [&](bool) { isDone = true; });
    while (!isDone) app.Step();
    EXPECT_EQ(ReadTree(folder / "out"), (Files{{"a", "1"}, {"b", "2"}, {"newmanifest", "new"}}));
    EXPECT_EQ(FaultyDisk::Syncs - before, 3);
}
