/*
 * Hosts a Lua state: reads scripts from files or asset bundles, runs them, and passes calls from
 * C++ to functions found by dotted name. Start runs the listed scripts in a routine spread over
 * several frames, group by group in a fixed order; the functions for each frame are fetched after
 * the first group. dict shares fetched functions and tables through weak pointers, and fileList
 * keeps DoFile from running a name twice. Destroy sets lua to null, after which lookups return
 * nothing.
 */
#include "scripting/lua_script_mgr.h"

#include <lua.hpp>

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/utility_tools.h"
#include "engine/assets/text_asset.h"
#include "engine/base/text.h"
#include "engine/files/file.h"
#include "engine/lua/lua_state.h"
#include "engine/members/class_info.h"
#include "tables/data_table_manager.h"

using engine::LuaResults;
using engine::Value;

LuaScriptMgr::LuaScriptMgr() : lua(std::make_unique<engine::LuaState>()) {
    lua->ReadSource = [this](const std::string& name) { return Loader(name); };
    lua->ReportError = [this](const std::string& message) { ReportError(message); };
    for (const char* module : {"pb", "protobuf.c", "lpeg", "cjson", "cjson.safe", "sproto.core"}) {
        lua->OpenModule(module);
    }
    Bind();
    lua->SetGlobal("_LuaScriptMgr", 0);
}

LuaScriptMgr::~LuaScriptMgr() = default;

// The scripts know the functions of member access by names of their own.
void LuaScriptMgr::Bind() {
    const engine::MemberAccess own, named = {.Read = "Vessic_Index",
                                             .Write = "Vessic_NewIndex",
                                             .Call = "Vessic_TableCall",
                                             .EnumRead = "Vessic_EnumIndex"};
    for (auto name : {&engine::MemberAccess::Read, &engine::MemberAccess::Write, &engine::MemberAccess::Call,
                      &engine::MemberAccess::EnumRead}) {
        // Each name the scripts use gets a chunk that returns the matching function from the
        // registry, where it lies under the engine's own name.
        lua->Register(named.*name, fmt::format("return debug.getregistry().{}", own.*name));
    }
    lua->Expose(named);
}

// Nothing stands behind the line feed, since errors carry no call stack of C++.
void LuaScriptMgr::ReportError(const std::string& message) {
    Logger::LogError(message + "\n");
    LogCallers();
}

void LuaScriptMgr::LogCallers() {
    if (!lua || !lua->Running()) return;
    try {
        auto traceback = lua->FindFunction("debug.traceback");
        // Call would log a failure, and logging through ReportError leads back to this method. The
        // exception is caught below instead.
        LuaResults trace = traceback ? traceback->CallOrThrow() : std::nullopt;
        if (trace && !trace->empty()) Logger::LogError(trace->front().ToText());
    } catch (const engine::LuaError&) {
        // The scripts have put another function in its place.
    }
}

LuaResults LuaScriptMgr::CallLuaFunction(const std::string& name, const engine::LuaArguments& arguments) {
    if (!lua) return std::nullopt;
    auto held = dict.find(name);
    if (held != dict.end()) {
        // The entry may have expired or be a table; both give null here, and the state is asked by
        // name. A function still held is called even if the scripts have since put another one
        // under that name.
        auto function = std::dynamic_pointer_cast<engine::LuaFunction>(held->second.lock());
        if (function) return function->Call(arguments);
    }
    return lua->Call(name, arguments);
}

// Looks in dict first and asks the state only when nobody holds the value any more. While a table
// is held, asking for a function of the same name gives null, because the cast fails and no new
// search follows.
template <class T>
std::shared_ptr<T> LuaScriptMgr::Find(const std::string& name,
                                      std::shared_ptr<T> (engine::LuaState::*find)(const std::string&)) {
    if (!lua) return nullptr;
    auto held = dict.find(name);
    auto known = held != dict.end() ? held->second.lock() : nullptr;
    if (known) return std::dynamic_pointer_cast<T>(known);
    auto value = (lua.get()->*find)(name);
    // A miss is not noted, so a name that the scripts define later can still be found.
    if (value) dict[name] = value;
    return value;
}

std::shared_ptr<engine::LuaFunction> LuaScriptMgr::GetLuaFunction(const std::string& name) {
    return Find(name, &engine::LuaState::FindFunction);
}

std::shared_ptr<engine::LuaTable> LuaScriptMgr::GetLuaTable(const std::string& tableName) {
    return Find(tableName, &engine::LuaState::FindTable);
}

Value LuaScriptMgr::Read(const std::string& name) {
    return lua ? lua->Read(name) : Value();
}

std::optional<std::string> LuaScriptMgr::Loader(const std::string& name) {
    std::optional<std::string> text;
    if (Constants::Instance().IsUpdateAsset) {
        text = ReadFromBundles(name);
    } else if (std::string path = AssetPath::GetLuaPath(name); engine::File::Exists(path)) {
        // Copied by length, so a precompiled chunk keeps its zero bytes.
        std::vector<uint8_t> bytes = engine::File::ReadBytes(path);
        text.emplace(bytes.begin(), bytes.end());
    }
    // Noted here and not in DoFile, so that scripts the state fetches through ReadSource count
    // too. A name that was not found is also noted, and DoFile will not try it again.
    fileList.insert(name);
    return text;
}

std::optional<std::string> LuaScriptMgr::ReadFromBundles(const std::string& name) {
    // The suffix must go before dots become slashes, or "Game/Bag.lua" would end in "/lua".
    // Without a suffix rfind gives npos, and substr keeps the whole name: "Game.Bag" becomes
    // "Game/Bag".
    size_t suffix = name.rfind(".lua");
    std::string path = suffix == 0 ? name : name.substr(0, suffix);
    std::replace(path.begin(), path.end(), '.', '/');
    path = "AllPrefabs/Scrivel/Lua/" + path;

    std::optional<std::string> text;
    engine::Ref<CAssetManager> assets = Ioo::AssetBundleManager();
    auto asset = assets->Load<engine::TextAsset>(path);
    if (asset)
        text.emplace(asset->Bytes->begin(), asset->Bytes->end());
    else
        Logger::LogError("Loader fail asset is null :::::: path is " + path);
    // The text has been copied by now, so the asset is no longer needed.
    assets->UnloadAsset(path, asset);
    return text;
}

LuaResults LuaScriptMgr::DoFile(const std::string& fileName) {
    if (!lua || fileList.contains(fileName)) return std::nullopt;
    int count = int(fileList.size());
    // This stage covers 0.1 to 0.2 of the progress: with 150 of 300 names noted it is 0.15. Beyond
    // the expected number no event is sent. The number can become 0 only after the first script is
    // noted, so there is no division by zero.
    if (count <= m_iFileNum) {
        float progress = 0.1f + 0.1f * float(count) / float(m_iFileNum);
        EventDispatcher::TriggerEvent(Events::AssetLoadEvent::Load, progress);
    }
    if (auto text = Loader(fileName)) return lua->Run(*text, fileName);
    engine::LogError("lua dofile failed which path is:::" + fileName);
    return std::nullopt;
}

LuaResults LuaScriptMgr::DoString(const std::string& chunk) {
    return lua ? lua->Run(chunk) : std::nullopt;
}

void LuaScriptMgr::Start() {
    // Kept so that Destroy can stop the loading.
    m_StartUp = Ioo::AssetBundleManager()->StartRoutine(OnBundleLoaded());
}

// The loading screen draws a frame between the groups, and after every 20 panels.
engine::Routine LuaScriptMgr::OnBundleLoaded() {
    // Has to run first: it defines the lists, and ReadList throws when one is missing.
    DoFile("Configs/AllLuaFileNameConfig.lua");
    ReadFileNum();
    RunFiles("UtilityLuaFileTable");
    co_await engine::EndOfFrame();

    // Fetched once, after the utility scripts. If a later script puts another function under one
    // of these names, the one found here is still called.
    FindOwnFunctions();
    RunFiles("VariableLuaFileTable");
    co_await engine::EndOfFrame();

    RunFiles("ManagerLuaFileTable");
    co_await engine::EndOfFrame();

    for (const std::string& fileName : ReadList("ProtocolLuaFileTable")) RunProtocol(fileName);
    co_await engine::EndOfFrame();

    for (const std::string& fileName : ReadList("PanelLuaFileTable")) {
        // The count starts at 0, so there is a wait before the first panel too, then before the
        // 21st and the 41st.
        if (m_iPanelDoFileLoading++ % m_iPanelFileBaseNum == 0) co_await engine::EndOfFrame();
        DoFile(fileName);
    }
    co_await engine::EndOfFrame();

    DoFile("Configs/Config");
    co_await engine::Seconds(0.03f);

    for (const engine::ClassInfo* base : engine::ClassInfo::MissingBases()) {
        engine::LogWarning(fmt::format("BaseType {} not register to lua", base->Title()));
    }
    // Comes last, when the listed scripts have been run.
    DataTableManager::Instance().ReadAllTable();
}

void LuaScriptMgr::ReadFileNum() {
    for (const std::string& number : ReadList("FileNum")) {
        std::optional<int> count = engine::TryParse<int>(number);
        // An unreadable number becomes 0, which ends the progress events, since more files than
        // that are already noted. With several entries the last one counts.
        m_iFileNum = count.value_or(0);
        if (count)
            Logger::Log(fmt::format("OnBundleLoaded:::m_iFileNum:::{}", *count));
        else
            Logger::LogError("m_iFileNum::::read fail");
    }
}

void LuaScriptMgr::FindOwnFunctions() {
    if (!lua) return;
    lua->Traceback = lua->FindFunction("traceback");
    updateFunc = lua->FindFunction("Update");
    lateUpdateFunc = lua->FindFunction("LateUpdate");
    fixedUpdateFunc = lua->FindFunction("FixedUpdate");
}

std::vector<std::string> LuaScriptMgr::ReadList(const std::string& name) {
    auto table = GetLuaTable("AllLuaFileNameConfig." + name);
    if (!table) throw std::runtime_error("The script list lacks the table " + name);
    std::vector<std::string> values;
    for (const auto& [key, value] : table->Entries()) values.push_back(value.ToText());
    return values;
}

void LuaScriptMgr::RunFiles(const std::string& list) {
    for (const std::string& fileName : ReadList(list)) DoFile(fileName);
}

// Net/ChatProtocol.lua has the function ChatProtocol.RegisterProtocols.
void LuaScriptMgr::RunProtocol(const std::string& fileName) {
    DoFile(fileName);
    std::string module = engine::ReplaceAll(engine::Split(fileName, '/').back(), ".lua", "");
    CallLuaFunction(module + ".RegisterProtocols");
}

void LuaScriptMgr::Update() {
    if (!lua) return;
    lua->FreeReleased();
    const engine::Clock& clock = engine::App::Get().Clock;
    // Fetched by FindOwnFunctions; until then it is null and the frame passes without a call.
    if (updateFunc) updateFunc->CallWithNumbers({clock.Delta(), clock.UnscaledDelta()});
}

void LuaScriptMgr::LateUpate() {
    if (lateUpdateFunc) lateUpdateFunc->CallWithNumbers({});
}

void LuaScriptMgr::FixedUpdate() {
    if (fixedUpdateFunc) fixedUpdateFunc->CallWithNumbers({engine::App::Get().Clock.FixedDelta});
}

void LuaScriptMgr::LuaGC(const Arguments&) {
    if (lua) lua->CollectGarbage();
}

void LuaScriptMgr::SendGMmsg(const Arguments& arguments) {
    Logger::Log("SendGMmsg");
    std::string text;
    // Starts at 1 to leave out the command. Each word gets a blank before it, so "add" and "5"
    // arrive as " add 5".
    for (size_t i = 1; i < arguments.size(); ++i) {
        text += " " + arguments[i];
        Logger::Log(arguments[i]);
    }
    CallLuaFunction("GMMsg", {text});
}

void LuaScriptMgr::PrintLua(const Arguments& arguments) {
    if (arguments.size() >= 2)
        CallLuaFunction("PrintLua", {arguments[1]});
    else
        Logger::Log("PrintLua [ModuleName]");
}

void LuaScriptMgr::LuaMem(const Arguments&) {
    CallLuaFunction("mem_report");
}

lua_State* LuaScriptMgr::GetL() const {
    return lua ? lua->Stack() : nullptr;
}

void LuaScriptMgr::SafeUnRef(int& reference) {
    // luaL_ref gives positive numbers for real references; LUA_REFNIL and LUA_NOREF are negative.
    if (reference < 1) return;
    if (lua) luaL_unref(GetL(), LUA_REGISTRYINDEX, reference);
    // Set even when the state is closed, so a second call does nothing.
    reference = -1;
}

// A state stays open until the script that ended it has returned.
static engine::Routine CloseLater(std::unique_ptr<engine::LuaState>* state) {
    co_await engine::EndOfFrame();
    *state = nullptr;
}

void LuaScriptMgr::Destroy() {
    if (!lua) return;
    // Stopped first, because a loading routine that went on would find no lists and throw from
    // ReadList.
    if (auto assets = Ioo::AssetBundleManager()) assets->StopRoutine(m_StartUp);
    // Let go before the collection, so that these handles no longer keep the functions alive.
    updateFunc = lateUpdateFunc = fixedUpdateFunc = nullptr;
    lua->CollectGarbage();
    dict.clear();
    fileList.clear();
    // A running state means that a script led to this call, and closing it now would free the
    // stack that script returns to. It moves to m_Ended until the end of the frame, while lua is
    // null at once for new calls.
    if (lua->Running()) {
        m_Ended = std::move(lua);
        UtilityTools::StartCoroutine(CloseLater(&m_Ended));
    }
    lua = nullptr;
    Logger::Log("Lua module destroy");
}
