#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/lua/lua_value.h"
#include "engine/objects/app.h"

namespace engine {
class LuaState;
}

// The host of the one Lua state: finds and runs the scripts of the resources, and calls them by name. It is made at
// first use and closes its state when the Lua side of the user interface ends; all calls find nothing from then on.
class LuaScriptMgr {
 public:
    static LuaScriptMgr& Instance() { return engine::Single<LuaScriptMgr>(); }

    LuaScriptMgr();
    ~LuaScriptMgr();

    // The state; null once it is closed.
    std::unique_ptr<engine::LuaState> lua;

    // The function's results: CallLuaFunction("LuaGameManager.InitPanels"), CallLuaFunction("Bag.Open", {5, "all"}).
    // Nothing when there is no such function or it returned none; an empty list when it failed, which is logged.
    engine::LuaResults CallLuaFunction(const std::string& name, const engine::LuaArguments& arguments = {});
    // The function, for callers that keep it: all who ask for a name share one object while somebody holds it. Null
    // when the scripts have none.
    std::shared_ptr<engine::LuaFunction> GetLuaFunction(const std::string& name);
    std::shared_ptr<engine::LuaTable> GetLuaTable(const std::string& tableName);
    // Any value by dotted name, numbers as double; nil when there is none.
    engine::Value Read(const std::string& name);

    // The text or precompiled chunk of a script: "Game/Bag", "Game.Bag" or "Game/Bag.lua".
    std::optional<std::string> Loader(const std::string& name);
    // Runs a script file, once for each way to write its name. Its errors go through to the caller.
    engine::LuaResults DoFile(const std::string& fileName);
    engine::LuaResults DoString(const std::string& chunk);
    // Runs all scripts over the next frames, then starts to load the data tables.
    void Start();

    // The scripts' own functions of each frame. Their errors go through to the caller.
    void Update();
    void LateUpate();
    void FixedUpdate();

    // Logs which scripts are at work, for an error that one of them may have caused.
    void LogCallers();

    // A command of a console; the arguments begin with the command itself.
    using Arguments = std::vector<std::string>;
    void LuaGC(const Arguments& arguments = {});
    void SendGMmsg(const Arguments& arguments);
    void PrintLua(const Arguments& arguments);
    void LuaMem(const Arguments& arguments);

    // The state, for code that works on Lua's own interface. Null once it is closed.
    lua_State* GetL() const;
    // Frees a reference in Lua's registry, and makes it -1. What is below 1 is none, and stays.
    void SafeUnRef(int& reference);

    // Closes the state.
    void Destroy();

 private:
    void Bind();
    void ReportError(const std::string& message);
    std::optional<std::string> ReadFromBundles(const std::string& name);
    template <class T>
    std::shared_ptr<T> Find(const std::string& name, std::shared_ptr<T> (engine::LuaState::*find)(const std::string&));

    engine::Routine OnBundleLoaded();
    void ReadFileNum();
    void FindOwnFunctions();
    // The values of one table of the script list.
    std::vector<std::string> ReadList(const std::string& name);
    void RunFiles(const std::string& list);
    void RunProtocol(const std::string& fileName);

    // The state, where a script that is still running has ended the host.
    std::unique_ptr<engine::LuaState> m_Ended;
    engine::Routine m_StartUp;
    // Every name that a script was asked for by.
    std::unordered_set<std::string> fileList;
    // What was fetched by name, while somebody holds it.
    std::unordered_map<std::string, std::weak_ptr<engine::LuaValue>> dict;
    std::shared_ptr<engine::LuaFunction> updateFunc, lateUpdateFunc, fixedUpdateFunc;
    // How many files the progress counts to.
    int m_iFileNum = 300;
    int m_iPanelDoFileLoading = 0;
    int m_iPanelFileBaseNum = 20;
};

inline engine::LuaResults CallLua(const std::string& function, const engine::Value::List& arguments = {}) {
    return LuaScriptMgr::Instance().CallLuaFunction(function, arguments);
}

// The function's first result; nil when it has none, fails or is not there.
inline engine::Value AskLua(const std::string& function, const engine::Value::List& arguments = {}) {
    engine::LuaResults results = CallLua(function, arguments);
    return results && !results->empty() ? results->front() : engine::Value();
}
