// Scripts of a test's own.
#pragma once

#include <string>

#include "exposed.h"
#include "scripting/lua_script_mgr.h"

// Runs a script with all classes of the game. What the script returns comes as text: "1, True".
inline std::string RunScript(const std::string& script) {
    ExposeGame();
    engine::LuaResults results = LuaScriptMgr::Instance().DoString(script);
    return results ? engine::Value(*results).ToText() : "";
}

// Gives the scripts Record(name, result), which makes a function that writes down its calls and returns the result.
inline void LetScriptsRecord() {
    RunScript(R"lua(
        calls = {}
        function Record(name, result)
            return function(...)
                local texts = {...}
                for i, value in ipairs(texts) do
                    texts[i] = tostring(type(value) == "table" and value[1] or value)
                end
                calls[#calls + 1] = name .. "(" .. table.concat(texts, ",") .. ")"
                return result
            end
        end
    )lua");
}
// The calls since the last time: "Panel.Open(1,text) Panel.Close()"
inline std::string TakeCalls() {
    return RunScript("local c = calls calls = {} return table.concat(c, ' ')");
}

// The part of the Vector3 class that vectors need to reach scripts and come back.
constexpr const char* ScriptVectors = R"(
    Vector3 = {New = function(x, y, z) return {x = x, y = y, z = z, class = "Vector3"} end,
               Get = function(v) return v.x, v.y, v.z end}
)";

// Makes the value a global of the scripts.
inline void Give(const std::string& name, const engine::Value& value) {
    RunScript("function Receive(value) " + name + " = value end");
    CallLua("Receive", {value});
}
