// A script calls a described method, and the same function written by hand on Lua's own interface. Both are reached
// through the same look-up; the first may take half as long again as the second.
#include <benchmark/benchmark.h>

#include <lua.hpp>

#include "engine/lua/lua_state.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"

namespace engine {
namespace {

struct Counter {
    double Sum = 0;
    double Add(int count, double value) { return Sum += count * value; }
};

int AddByHand(lua_State* lua) {
    auto* counter = *static_cast<Counter**>(luaL_checkudata(lua, 1, "CounterByHand"));
    lua_pushnumber(lua, counter->Add(int(luaL_checkinteger(lua, 2)), luaL_checknumber(lua, 3)));
    return 1;
}

void PushCounterByHand(lua_State* lua, Counter& counter) {
    *static_cast<Counter**>(lua_newuserdata(lua, sizeof(Counter*))) = &counter;
    luaL_newmetatable(lua, "CounterByHand");
    lua_pushcfunction(lua, AddByHand);
    lua_setfield(lua, -2, "Add");
    lua_getfield(lua, LUA_REGISTRYINDEX, MemberAccess().Read);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
}

void CallFromScript(benchmark::State& state, bool byHand) {
    App app;
    Describe<Counter>("Counter").Method<&Counter::Add>();
    LuaState lua;
    auto counter = std::make_shared<Counter>();
    if (byHand) {
        PushCounterByHand(lua.Stack(), *counter);
        lua_setglobal(lua.Stack(), "counter");
    } else {
        lua.SetGlobal("counter", counter);
    }
    lua.Run("function run() local c = counter for i = 1, 1000 do c:Add(i, 0.5) end end");
    auto run = lua.FindFunction("run");
    for (auto _ : state) run->CallWithNumbers({});
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK_CAPTURE(CallFromScript, ByHand, true);
BENCHMARK_CAPTURE(CallFromScript, Described, false);

}  // namespace
}  // namespace engine
