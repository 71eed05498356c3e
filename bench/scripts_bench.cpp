// A Lua function is called by its dotted name, and the same function by hand on Lua's own interface. The first looks
// the name up each time; it may take seven times as long as the second.
#include <benchmark/benchmark.h>

#include <lua.hpp>

#include "engine/lua/lua_state.h"
#include "scripting/lua_script_mgr.h"

namespace {

// The scripts have a function that adds to the text of errors.
void Prepare() {
    LuaScriptMgr& scripts = LuaScriptMgr::Instance();
    scripts.DoString("Bag = {} function Bag.Count(id) return id + 1 end");
    scripts.lua->Traceback = scripts.lua->FindFunction("traceback");
}

void BareProtectedCall(benchmark::State& state) {
    engine::App app;
    Prepare();
    lua_State* lua = LuaScriptMgr::Instance().lua->Stack();
    lua_getglobal(lua, "traceback");
    int traceback = luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_getglobal(lua, "Bag");
    lua_getfield(lua, -1, "Count");
    int function = luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_settop(lua, 0);
    for (auto _ : state) {
        lua_rawgeti(lua, LUA_REGISTRYINDEX, traceback);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, function);
        lua_pushnumber(lua, 5);
        lua_pcall(lua, 1, LUA_MULTRET, 1);
        benchmark::DoNotOptimize(lua_tonumber(lua, -1));
        lua_settop(lua, 0);
    }
}
BENCHMARK(BareProtectedCall);

void CallByDottedName(benchmark::State& state) {
    engine::App app;
    Prepare();
    for (auto _ : state) benchmark::DoNotOptimize(LuaScriptMgr::Instance().CallLuaFunction("Bag.Count", {5}));
}
BENCHMARK(CallByDottedName);

}  // namespace
