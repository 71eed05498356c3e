#pragma once

#include <string>

#include "engine/lua/lua_value.h"
#include "engine/objects/app.h"

// The host of the one Lua state.
// Unfinished.
class LuaScriptMgr {
 public:
    static LuaScriptMgr& Instance() { return engine::Single<LuaScriptMgr>(); }

    // The function's results. Nothing when there is no such function or it returned none; an empty list when it failed.
    engine::LuaResults CallLuaFunction(const std::string& /*name*/,
                                                       const engine::Value::List& /*arguments*/ = {}) {
        return std::nullopt;
    }
};
