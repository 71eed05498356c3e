#include "tests/journey/journey.h"

#include <filesystem>
#include <thread>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/cameras/camera.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/scenes/scene.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/label.h"
#include "exposed.h"
#include "shell/start_game.h"

using engine::Single;
using sample::ServerKind;

std::string Journey::Package() {
    return std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/sample";
}

Journey::Journey(const sample::Servers::Options& options) : World(options) {
    ExposeGame();
    StartGame(Package());
    Single<engine::Screen>().SetSize(1280, 720, false);

    // The package's own configuration, but with the addresses of these servers.
    auto& roots = Single<engine::DataRoots>();
    std::string shipped = std::exchange(roots.Shipped, roots.Writable + "/shipped");
    for (std::string file : {"/Config.bytes", "/Android/manifest"}) {
        std::string text = engine::File::ReadText(shipped + file);
        for (auto [port, kind] : {std::pair("5580", ServerKind::Web), std::pair("5581", ServerKind::Zones)}) {
            text = engine::ReplaceAll(text, std::string("127.0.0.1:") + port,
                                      fmt::format("127.0.0.1:{}", World.Port(kind)));
        }
        engine::File::WriteText(roots.Shipped + file, text);
    }
}

void Journey::Await(const std::string& what, const std::function<bool()>& isSo) {
    for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30); !isSo(); App.Step()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("in vain: " + what);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    std::printf("  %s\n", what.c_str());
}

void Journey::AwaitMessage(const std::string& what, ServerKind server, int id, int count) {
    Await(what, [&] { return std::ranges::count(World.Received(server), id, &sample::Message::Id) >= count; });
}

void Journey::AwaitText(const std::string& path, const std::string& text) {
    Await(path + " reads " + text, [&] {
        Object shown = Shown(path);
        return shown && shown->Get<engine::Label>()->Text() == text;
    });
}

Journey::Object Journey::Shown(const std::string& path) {
    size_t end = path.find('/');
    for (const char* suffix : {"", "(Clone)"}) {
        Object found = engine::FindByPath("UIRoot(2D)/" + path.substr(0, end) + suffix + path.substr(end));
        if (found && found->ActiveInTree()) return found;
    }
    return nullptr;
}

void Journey::Click(const std::string& path) {
    Object shown = Shown(path);
    if (!shown) throw std::runtime_error("there is no " + path + " to click");
    auto view = engine::FindComponent<engine::EventCamera>()->View();
    engine::Vector3 place = view->WorldToScreen(shown->Placement().Position());
    for (bool down : {true, false}) {
        Single<engine::Input>().MouseButton(down, {place.x, place.y});
        App.Step();
    }
}

Journey::Names Journey::AllThatLives() const {
    Names names;
    for (const auto& asset : App.Assets()) names.insert(asset->Describe());
    for (const auto& scene : App.Scenes()) {
        scene->Walk(true, [&](const engine::SceneObject& object) {
            names.insert(object.Describe());
            return false;
        });
    }
    return names;
}

std::string Journey::Changes(const Names& before, const Names& after) {
    std::vector<std::string> come, gone;
    std::ranges::set_difference(after, before, std::back_inserter(come));
    std::ranges::set_difference(before, after, std::back_inserter(gone));
    std::string lines;
    for (const std::string& name : come) lines += "come: " + name + "\n";
    for (const std::string& name : gone) lines += "gone: " + name + "\n";
    return lines;
}
