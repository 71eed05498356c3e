// Scripts of a test's own.
#pragma once

#include <string>

#include "exposed.h"
#include "scripting/lua_script_mgr.h"

// With all classes of the game. What the script returns as text: "1, True".
inline std::string RunScript(const std::string& script) {
    ExposeGame();
    engine::LuaResults results = LuaScriptMgr::Instance().DoString(script);
    return results ? engine::Value(*results).ToText() : "";
}

// The least of the class in which vectors reach scripts and come back.
constexpr const char* ScriptVectors = R"(
    Vector3 = {New = function(x, y, z) return {x = x, y = y, z = z, class = "Vector3"} end,
               Get = function(v) return v.x, v.y, v.z end}
)";

// Makes it a global of the scripts.
inline void Give(const std::string& name, const engine::Value& value) {
    RunScript("function Receive(value) " + name + " = value end");
    CallLua("Receive", {value});
}
