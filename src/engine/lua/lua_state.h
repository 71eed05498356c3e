// The state in which all scripts run.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/lua/lua_value.h"

namespace engine {

struct LuaCore;

// An error that a script raised, with its text.
struct LuaError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Thrown where scripts and C++ have called each other too deeply. No call by name or handle swallows it.
struct LuaStackOverflow : std::runtime_error {
    LuaStackOverflow() : std::runtime_error("Lua stack overflow") {}
};

// Where the registry holds the functions through which scripts reach members. Each can be given as source text by
// `LuaState::Register`; the defaults are there from the beginning.
struct MemberAccess {
    const char* Read = "Member_Index";
    const char* Write = "Member_NewIndex";
    const char* Call = "Member_TableCall";
    const char* EnumRead = "Member_EnumIndex";
};

// One for the run. It has the standard libraries; `print` writes to the log, and `dofile`, `loadfile` and `require`
// read through `ReadSource`. The described classes come in with `Expose`.
class LuaState {
 public:
    LuaState();
    // Every handle is inert from then on.
    ~LuaState();
    LuaState(const LuaState&) = delete;

    // The open state; there must be one.
    static LuaState& Get();
    static bool Exists() { return s_Current != nullptr; }

    // The text or precompiled chunk of this name, which ends in ".lua" and has slashes; nothing when there is none.
    std::function<std::optional<std::string>(const std::string& name)> ReadSource;
    // Takes the errors of protected calls; by default they are logged.
    std::function<void(const std::string& message)> ReportError;
    // Adds to the text of an error while the failed functions are still there; by default the global "traceback".
    std::shared_ptr<LuaFunction> Traceback;

    // One of "pb", "protobuf.c", "lpeg", "cjson", "cjson.safe", "sproto.core". A module that this build lacks raises an
    // error when scripts require it.
    void OpenModule(const std::string& name);
    // Runs a text that returns a function of member access, and stores that in the registry.
    void Register(const std::string& key, const std::string& source);
    // Makes a global table for each described class and enumeration that has none yet. The registry has the metatables
    // that all values of a kind share: "luaNet_array", "luaNet_enum", "luaNet_type", "luaNet_delegate",
    // "luaNet_iterator".
    void Expose(const MemberAccess& access = {});

    // Runs a text or a precompiled chunk. Errors go through as a LuaError.
    LuaResults Run(const std::string& source, const std::string& chunkName = "chunk");

    // By dotted path, with raw look-ups in the tables on the way. A name without a dot is looked up as scripts do, but
    // not by FindTable. Null when it leads nowhere.
    std::shared_ptr<LuaFunction> FindFunction(const std::string& path);
    std::shared_ptr<LuaTable> FindTable(const std::string& path);
    Value Read(const std::string& path);
    // Calls a function by its path. An error is reported and goes no further.
    LuaResults Call(const std::string& path, const LuaArguments& arguments = {});

    // Whether a script is being run, so that the state must stay open.
    bool Running() const;

    void SetGlobal(const std::string& name, const Value& value);
    void CollectGarbage();
    // Frees what other threads have dropped. Once per frame.
    void FreeReleased();

    // For code that works on Lua's own interface.
    lua_State* Stack() const;
    LuaCore& Core() { return *m_Core; }

 private:
    static LuaState* s_Current;
    std::unique_ptr<LuaCore> m_Core;
};

}  // namespace engine
