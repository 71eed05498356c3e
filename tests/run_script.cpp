// Runs a script in the client, see tests/run_script.
#include <cstdio>
#include <filesystem>

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/time_manager.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/lua/lua_state.h"
#include "engine/navigation/navigation.h"
#include "exposed.h"
#include "shell/start_game.h"
#include "tables/data_table_manager.h"
#include "tests/support/bare_shell.h"
#include "ui/panel_manager.h"
#include "ui/ui_lua_manager.h"
#include "world/scene_manager.h"

namespace {

struct Options {
    std::string Script;
    // The folder with the package.
    std::string Package = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/sample";
};

// Nothing when they are wrong.
std::optional<Options> ReadOptions(int count, char** words) {
    // A --package at the very end has no folder to take, fails both tests and is refused like a
    // second script or an unknown option.
    Options options;
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        if (word == "--package" && i + 1 < count)
            options.Package = words[++i];
        else if (options.Script.empty() && !word.starts_with("--"))
            options.Script = word;
        else
            return std::nullopt;
    }
    return options.Script.empty() ? std::nullopt : std::optional(options);
}

// The data roots come first, then the configuration, the asset manager and its manifest, which are
// all in place before StartShell begins to load from the package.
void StartAssets(const std::string& package) {
    auto& roots = engine::Single<engine::DataRoots>();
    roots.Package = package + "/package.zip";
    roots.Shipped = roots.Package + "!assets";
    Constants::Instance().ConfigFile = ConfigFile::LoadConfig();

    auto assets = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();
    Ioo::SetAssetBundleManager(assets);
    std::string manifest = engine::File::ReadText(AssetPath::StreamingAssetsPath() + "/manifest");
    assets->SaveAssetData(CAssetManifest::ParseOrNull(manifest), nullptr);
}

// Goes on until the scripts and tables are loaded.
void StartShell(engine::App& app) {
    auto shell = engine::SceneObject::Create("GameManager");
    Ioo::SetManager(shell->Add<BareShell>());
    shell->Add<CPanelManager>();
    shell->Add<CTimeManager>();
    shell->Add<ResourceManager>();
    shell->Add<CMusicManage>();
    shell->Add<CSceneManager>();
    bool loaded = false;
    shell->Add<UILuaManager>()->InitLua();
    DataTableManager::Instance().OnFinishLoadTable += [&] { loaded = true; };
    // The scripts and tables need frames to get on. The limit turns a package that never finishes
    // into an error, which main prints.
    for (int frame = 0; !loaded; ++frame) {
        if (frame == 5000) throw std::runtime_error("The package's scripts and tables do not load: see the log");
        app.Step();
    }
}

// A Lua value that is no function gives a null pointer.
std::shared_ptr<engine::LuaFunction> OnlyFunction(const engine::LuaResults& results) {
    return std::dynamic_pointer_cast<engine::LuaFunction>(results->at(0).Get<std::shared_ptr<engine::LuaValue>>());
}

// Frames pass wherever the script yields.
void Run(engine::App& app, const std::string& file) {
    LuaScriptMgr& scripts = LuaScriptMgr::Instance();
    // The outer function compiles the source, which fails through assert when it does not parse,
    // and returns a step. Each step resumes the coroutine once and answers true at the end, false
    // at a yield, or a traceback as text. The traceback is taken from the thread, whose stack is
    // still there after resume has failed.
    auto start = OnlyFunction(scripts.DoString(R"(
        return function(source, name)
            local thread = coroutine.create(assert(loadstring(source, name)))
            return function()
                local fine, message = coroutine.resume(thread)
                if not fine then return debug.traceback(thread, tostring(message)) end
                return coroutine.status(thread) == "dead"
            end
        end
    )"));
    // The @ tells Lua that the name is a file's, so messages and tracebacks show it as file and
    // line.
    auto step = OnlyFunction(start->CallOrThrow({engine::File::ReadText(file), "@" + file}));
    for (;;) {
        engine::Value answer = step->CallOrThrow()->at(0);
        // Text is asked for before truth, since it means failure and not a finished script.
        if (answer.IsText()) throw engine::LuaError(answer.ToText());
        if (answer.ToBool()) return;
        app.Step();
    }
}

}  // namespace

int main(int count, char** words) {
    std::optional<Options> options = ReadOptions(count, words);
    // The program returns 2 for wrong words, 1 when the package or the script fails, and 0 for a
    // finished script.
    if (!options) {
        std::fputs("Usage: tests/run_script FILE.lua [--package DIR]\n", stderr);
        return 2;
    }
    ExposeGame();
    engine::App app;
    app.SetLayers(GameLayers());
    engine::Single<engine::Navigation>().SetAreas(GameAreas());
    try {
        StartAssets(options->Package);
        StartShell(app);
        Run(app, options->Script);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
