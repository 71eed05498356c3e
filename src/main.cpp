// The client: a run with a window, or without one where there is no display.
#include <charconv>
#include <chrono>
#include <cstdio>
#include <thread>

#include "engine/input/screen.h"
#include "engine/window/window.h"
#include "exposed.h"

namespace {

struct Options {
    std::string Screenshot;  // the file that the last frame goes to
    int Frames = 30;
};

// Nothing when they are wrong.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; i += 2) {
        std::string_view name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (name == "--screenshot" && !value.empty()) {
            options.Screenshot = value;
            continue;
        }
        auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), options.Frames);
        bool number = error == std::errc() && end == value.data() + value.size();
        if (name != "--frames" || !number || options.Frames < 1) return std::nullopt;
    }
    return options;
}

// Frames follow each other at the rate that the game asks for, until it quits or has had them all.
void RunFrames(engine::App& app, engine::Window& window, int frames) {
    using Time = std::chrono::steady_clock;
    app.Clock.MaxDelta = 1.0f / 3;
    app.Clock.FollowRealTime();
    Time::time_point last = Time::now(), next = last;
    while (frames > 0 && !app.QuitRequested()) {
        window.TakeEvents();
        auto period = std::chrono::duration_cast<Time::duration>(
            std::chrono::duration<double>(1.0 / std::max(1, app.Clock.TargetFrameRate)));
        // A late frame is not made up for.
        next = std::max(next + period, Time::now());
        std::this_thread::sleep_until(next);
        if (window.Paused()) continue;
        Time::time_point now = Time::now();
        app.Step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
        --frames;
    }
}

}  // namespace

int main(int count, char** words) {
    std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs("Usage: client [--frames NUMBER] [--screenshot FILE.png]\n", stderr);
        return 2;
    }
    ExposeGame();
    engine::App app;
    engine::Single<engine::Screen>().SetSize(1280, 720, false);
    auto& window = engine::Single<engine::Window>();
    bool pictured = !options->Screenshot.empty();
    bool open = window.Open("Client", pictured ? engine::Window::Display::Any : engine::Window::Display::Seen);
    if (pictured && !open) return 1;

    RunFrames(app, window, options->Frames);
    try {
        if (pictured) window.SaveScreenshot(options->Screenshot);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "There is no screenshot: %s\n", error.what());
        return 1;
    }
    std::puts("There is nothing to show yet: the sample world is missing.");
    return 0;
}
