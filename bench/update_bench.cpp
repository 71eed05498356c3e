// How long a patch of 200 MB takes and how much memory, beside libcurl and the zip library doing the same in one
// thread.
#include <benchmark/benchmark.h>
#include <curl/curl.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <minizip/unzip.h>
#include <sys/sendfile.h>
#include <sys/wait.h>

#include <chrono>
#include <csignal>
#include <fstream>
#include <random>
#include <thread>

#include "assets/asset_path.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/files/archive_writer.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "tests/support/listener.h"
#include "tests/support/temporary_folder.h"
#include "update/download_manager.h"

namespace {

// Both benchmarks split the download into this many pieces.
constexpr int Pieces = 4;
constexpr int64_t Megabyte = 1 << 20;

// 200 files, each with 1 MB that does not get smaller by packing, and 256 KB that do.
void MakePatch(const std::string& path) {
    std::mt19937 random(1);
    // The vector starts as zeros and only its first megabyte is refilled for each file; the last
    // 256 KB stay zero and pack to almost nothing. Unpacked, the patch is 200 * 1.25 = 250 MB.
    std::vector<uint8_t> content(Megabyte + Megabyte / 4);
    engine::ArchiveWriter archive(path, 1);
    for (int i = 0; i < 200; ++i) {
        std::generate_n(content.begin(), Megabyte, [&] { return uint8_t(random()); });
        archive.BeginEntry(std::to_string(i) + ".bundle");
        archive.Write(content);
    }
    archive.Close();
}

// Serves the patch from a process of its own, whose memory does not count.
class PatchServer {
 public:
    // The order matters: the patch is written and Size is set before the fork, so that both
    // processes know them. The child inherits the listener, while the parent reads its port in
    // Address. The child stays in Serve and never returns from here.
    PatchServer() {
        MakePatch(Path);
        Size = engine::File::Length(Path);
        m_Process = fork();
        if (m_Process == 0) Serve();
    }
    ~PatchServer() {
        // Serve has no other way to be told to stop. Waiting afterwards collects the child, which
        // would otherwise remain as a zombie.
        kill(m_Process, SIGKILL);
        waitpid(m_Process, nullptr, 0);
    }

    std::string Address() const { return fmt::format("http://127.0.0.1:{}/Bundles.zip", m_Listener.Port); }

    // Must be declared before Path, since members are initialised in this order and Path is made
    // from Folder.
    TemporaryFolder Folder;
    const std::string Path = Folder / "served.zip";
    int64_t Size;

 private:
    [[noreturn]] void Serve() {
        // A client that closes early would otherwise end the whole server process by a signal; now
        // the send just fails.
        signal(SIGPIPE, SIG_IGN);
        for (int socket; (socket = m_Listener.Accept()) != -1;) {
            // One thread per connection lets pieces be fetched side by side. The socket is
            // captured by value because the loop variable does not outlive its turn.
            std::thread([this, socket] {
                Answer(socket);
                close(socket);
            }).detach();
        }
        // Leaves without running the exit handlers and static destructors that the child copied
        // from the parent.
        _exit(0);
    }

    void Answer(int socket) {
        // The buffer is zeroed and recv may fill all but its last byte, so strstr always finds an
        // end.
        char request[4096] = "";
        if (recv(socket, request, sizeof request - 1, 0) <= 0) return;
        // Both ends are inclusive: "bytes=0-99" is 100 bytes. For "bytes=100-" sscanf sets only
        // first, and last stays at the end of the file.
        long long first = 0, last = Size - 1;
        const char* range = strstr(request, "Range: bytes=");
        if (range) sscanf(range, "Range: bytes=%lld-%lld", &first, &last);
        std::string head = fmt::format("HTTP/1.1 {} X\r\nConnection: close\r\nContent-Length: {}\r\n\r\n",
                                       range ? 206 : 200, last - first + 1);
        // MSG_MORE holds the head back so that it can travel with the first bytes of the file.
        send(socket, head.data(), head.size(), MSG_MORE);
        // A HEAD request gets the length but no body.
        if (request[0] == 'H') return;
        int file = open(Path.c_str(), O_RDONLY);
        off_t position = first;
        // sendfile moves position itself and may send less than asked, so it repeats until last is
        // sent or a call fails.
        while (position <= last && sendfile(socket, file, &position, size_t(last + 1 - position)) > 0) {
        }
        close(file);
    }

    Listener m_Listener;
    pid_t m_Process;
};

// One server for both benchmarks, started on the first call and stopped when the program ends.
const PatchServer& Server() {
    static const PatchServer server;
    return server;
}

// The seconds of each step.
class Steps {
 public:
    // Books the time since the previous End, or since construction, and restarts the clock, so the
    // steps leave no gaps between them.
    void End(const char* step) {
        auto now = std::chrono::steady_clock::now();
        m_Seconds[step] = std::chrono::duration<double>(now - m_Start).count();
        m_Start = now;
    }
    // The sum becomes the iteration's time; anything done before Steps was made is left out. The
    // counters are overwritten each time, so they show the last iteration.
    void Report(benchmark::State& state) const {
        double total = 0;
        for (const auto& [step, seconds] : m_Seconds) {
            state.counters[step] = seconds;
            total += seconds;
        }
        state.SetIterationTime(total);
    }

 private:
    std::chrono::steady_clock::time_point m_Start = std::chrono::steady_clock::now();
    std::map<std::string, double> m_Seconds;
};

// The first two numbers in statm are the total and the resident size, both in pages.
double MemoryInMegabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident * sysconf(_SC_PAGESIZE)) / Megabyte;
}

void UpdateResources(benchmark::State& state) {
    const PatchServer& server = Server();
    for (auto _ : state) {
        TemporaryFolder folder;
        engine::App app;
        app.Log().Enabled = false;
        engine::Single<engine::DataRoots>().Writable = folder.Path;
        engine::Folder::Create(AssetPath::DownAssetsPath());
        // Taken after the App is set up, so that "MB" counts only the growth during the update.
        const double before = MemoryInMegabytes();
        double peak = before;

        Steps steps;
        bool merging = false, unpacking = false, done = false;
        std::mutex lock;
        // A step ends when the next one first reports: the first MergeFile event closes
        // "download", the first UnZip event closes "merge". The flag makes later progress events
        // of the same kind do nothing. The lock keeps the flag and the clock together should
        // callbacks come from different threads.
        auto onStep = [&](bool& begun, const char* ended) {
            std::lock_guard guard(lock);
            if (!std::exchange(begun, true)) steps.End(ended);
        };
        EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::MergeFile,
                                                 [&](float) { onStep(merging, "download"); });
        EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::UnZip,
                                                 [&](float) { onStep(unpacking, "merge"); });
        CDownloadManager manager(server.Address(), VersionInfo(1, 2, int(server.Size)), Pieces, 30000);
        manager.DownloadFile([&](bool) { onStep(done, "unpack"); });
        while (!done) {
            app.Step();
            // Memory is sampled once per turn, so a peak shorter than a turn can be missed.
            peak = std::max(peak, MemoryInMegabytes());
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        steps.Report(state);
        state.counters["MB"] = peak - before;
    }
}
BENCHMARK(UpdateResources)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

// Fetches the bytes first to last, both included, and blocks until they have arrived. With no
// write function set, libcurl writes to the FILE* given as WRITEDATA.
void Download(const PatchServer& server, const std::string& path, int64_t first, int64_t last) {
    FILE* file = fopen(path.c_str(), "wb");
    CURL* curl = curl_easy_init();
    std::string address = server.Address(), range = fmt::format("{}-{}", first, last);
    curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
    curl_easy_setopt(curl, CURLOPT_RANGE, range.c_str());
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, file);
    curl_easy_perform(curl);
    curl_easy_cleanup(curl);
    fclose(file);
}

// Copies in blocks of 64 KB, so memory does not grow with the piece. The target stays open for the
// next piece.
void Append(FILE* to, const std::string& path) {
    std::vector<char> block(64 << 10);
    FILE* file = fopen(path.c_str(), "rb");
    while (size_t count = fread(block.data(), 1, block.size(), file)) fwrite(block.data(), 1, count, to);
    fclose(file);
}

// Entries are written straight into the folder without making subfolders; the patch has only flat
// names such as "0.bundle".
void Unpack(const std::string& path, const std::string& folder) {
    std::vector<char> block(64 << 10);
    unzFile archive = unzOpen64(path.c_str());
    for (int result = unzGoToFirstFile(archive); result == UNZ_OK; result = unzGoToNextFile(archive)) {
        char name[256];
        unzGetCurrentFileInfo64(archive, nullptr, name, sizeof name, nullptr, 0, nullptr, 0);
        unzOpenCurrentFile(archive);
        FILE* file = fopen((folder + "/" + name).c_str(), "wb");
        // The count is 0 at the end of the entry and negative on an error; both end the loop.
        for (int count; (count = unzReadCurrentFile(archive, block.data(), unsigned(block.size()))) > 0;)
            fwrite(block.data(), 1, size_t(count), file);
        fclose(file);
        unzCloseCurrentFile(archive);
    }
    unzClose(archive);
}

// The measure of the above: it may take 1.3 times as long.
void UpdateByLibrariesAlone(benchmark::State& state) {
    const PatchServer& server = Server();
    for (auto _ : state) {
        TemporaryFolder folder;
        const std::string archive = folder / "patch.zip";
        // Rounded up so that the pieces cover the whole file. With 10 bytes and 4 pieces the
        // length is 3: 0-2, 3-5, 6-8, and the last is cut by std::min to 9-9.
        const int64_t length = (server.Size + Pieces - 1) / Pieces;
        Steps steps;
        for (int i = 0; i < Pieces; ++i) {
            Download(server, folder / std::to_string(i), i * length, std::min((i + 1) * length, server.Size) - 1);
        }
        steps.End("download");
        FILE* whole = fopen(archive.c_str(), "wb");
        // The pieces must be joined in the order of their numbers to give back the archive.
        for (int i = 0; i < Pieces; ++i) Append(whole, folder / std::to_string(i));
        // Closing writes out what is still buffered, so it belongs to "merge" and must come before
        // Unpack opens the file.
        fclose(whole);
        steps.End("merge");
        Unpack(archive, folder.Path);
        steps.End("unpack");
        steps.Report(state);
    }
}
BENCHMARK(UpdateByLibrariesAlone)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
