// The client: a run with a window, or without one where there is no display.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <map>
#include <thread>

#include "engine/audio/audio.h"
#include "engine/base/text.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/input/screen.h"
#include "engine/window/window.h"
#include "exposed.h"
#include "shell/start_game.h"

static const char* const s_Usage = R"(Usage: client [OPTION VALUE]...

  --package FOLDER       where the application package is; "sample" beside the client unless given
  --data FOLDER          keeps downloads and settings there, and not in the user's data folder
  --frames NUMBER        ends after so many frames
  --screenshot FILE.png  writes the last frame, also without a display
  --help                 tells this
)";

namespace {

// Empty for a user without a home.
std::string UsersDataFolder() {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    if (data && *data) return std::string(data) + "/rpg-client";
    return home && *home ? std::string(home) + "/.local/share/rpg-client" : "";
}

struct Options {
    // The folder with the application package.
    std::string Package = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/sample";
    // Where downloads and settings are kept; empty for a run that leaves nothing.
    std::string Data = UsersDataFolder();
    std::string Screenshot;  // the file that the last frame goes to
    int Frames = 0;          // without a number it runs until the player quits
};

// Nothing when they are wrong.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    const std::map<std::string_view, std::string*> texts = {
        {"--package", &options.Package}, {"--data", &options.Data}, {"--screenshot", &options.Screenshot}};
    for (int i = 1; i < count; i += 2) {
        std::string_view name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (value.empty()) return std::nullopt;
        if (auto text = texts.find(name); text != texts.end()) {
            *text->second = value;
            continue;
        }
        auto number = engine::TryParse<int>(value);
        if (name != "--frames" || !number || *number < 1) return std::nullopt;
        options.Frames = *number;
    }
    return options;
}

// Frames follow each other at the rate that the game asks for, until it quits or has had them all. Those that a player
// waits for come as fast as they can, and don't count.
void RunFrames(engine::App& app, engine::Window& window, int frames, bool hasPlayer) {
    using Time = std::chrono::steady_clock;
    app.Clock.MaxDelta = 1.0f / 3;
    app.Clock.FollowRealTime();
    Time::time_point last = Time::now(), next = last;
    while (frames > 0 && !app.QuitRequested()) {
        auto period = std::chrono::duration_cast<Time::duration>(
            std::chrono::duration<double>(1.0 / std::max(1, app.Clock.TargetFrameRate)));
        const bool isAwaited = hasPlayer && !window.Paused() && IsLoadingBehindScreen();
        // A late frame is not made up for.
        next = isAwaited ? Time::now() : std::max(next + period, Time::now());
        std::this_thread::sleep_until(next);
        window.TakeEvents();
        if (window.Paused()) continue;
        Time::time_point now = Time::now();
        app.Step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
        if (!isAwaited) --frames;
    }
}

// Two clients with one folder would spoil each other's updates.
void ClaimData(const std::string& folder) {
    try {
        if (engine::Folder::Claim(folder)) return;
    } catch (const engine::FileError& error) {
        throw std::runtime_error("The game can't keep its data in " + folder + " (" + error.Reason +
                                 "): name another folder with --data");
    }
    throw std::runtime_error("The game runs already with the data in " + folder +
                             ": end it first, or name another folder with --data");
}

int Run(const Options& options) {
    engine::App app;
    if (!options.Data.empty()) {
        ClaimData(options.Data);
        engine::Single<engine::DataRoots>().KeepDataIn(options.Data);
    }
    StartGame(options.Package);
    engine::Single<engine::Screen>().SetSize(1280, 720, false);
    auto& window = engine::Single<engine::Window>();
    bool pictured = !options.Screenshot.empty();
    bool open = window.Open("Client", pictured ? engine::Window::Display::Any : engine::Window::Display::Seen);
    if (pictured && !open) return 1;
    const bool hasPlayer = open && !pictured;
    if (hasPlayer) engine::Single<engine::Audio>().OpenDevice();

    // Nobody could end a run that nobody sees.
    int most = hasPlayer ? std::numeric_limits<int>::max() : 300;
    RunFrames(app, window, options.Frames > 0 ? options.Frames : most, hasPlayer);
    if (pictured) window.SaveScreenshot(options.Screenshot);
    return 0;
}

}  // namespace

int main(int count, char** words) {
    if (count == 2 && std::string_view(words[1]) == "--help") return std::fputs(s_Usage, stdout), 0;
    std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(s_Usage, stderr);
        return 2;
    }
    ExposeGame();
    try {
        return Run(*options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
