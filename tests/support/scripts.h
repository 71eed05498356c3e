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
