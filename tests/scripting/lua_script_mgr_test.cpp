#include "scripting/lua_script_mgr.h"

#include <gtest/gtest.h>

#include <lua.hpp>

#include "engine/lua/lua_state.h"
#include "tests/support/log_recorder.h"

using engine::Value;

namespace {

struct ScriptHost : testing::Test {
    engine::App App;
    LuaScriptMgr& Host = LuaScriptMgr::Instance();
};

}  // namespace

TEST_F(ScriptHost, TellsMissingFunctionsFailuresAndResultsApart) {
    LogRecorder errors(engine::LogKind::Error);
    Host.DoString(R"(
        Bag = setmetatable({Size = 3}, {__index = {Inherited = function() return 1 end}})
        function Bag.Nothing() end
        function Bag.Pair() return nil, 5 end
        function Bag.Add(a, b) return a + b end
        function Bag.Fail() error('torn') end
    )");
    const struct {
        const char* name;
        engine::LuaResults results;
    } cases[] = {
        {"Missing.Open", std::nullopt},  {"Bag.Missing", std::nullopt}, {"Bag.Size", std::nullopt},
        {"Bag.Inherited", std::nullopt}, {"Bag.Nothing", std::nullopt}, {"Bag.Pair", Value::List{Value(), 5.0}},
    };
    for (const auto& c : cases) EXPECT_EQ(Host.CallLuaFunction(c.name), c.results) << c.name;
    EXPECT_EQ(Host.CallLuaFunction("Bag.Add", {1, 2.5f}), Value::List{3.5});
    EXPECT_TRUE(errors.Texts.empty());

    EXPECT_EQ(Host.CallLuaFunction("Bag.Inner.Open"), std::nullopt);
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"Push lua table Bag.Inner failed"});
    errors.Texts.clear();
    EXPECT_EQ(Host.CallLuaFunction("Bag.Fail"), Value::List());
    ASSERT_EQ(errors.Texts.size(), 1u);
    EXPECT_NE(errors.Texts[0].find("torn"), std::string::npos);
}

TEST_F(ScriptHost, KeepsAFunctionWhileSomebodyHoldsIt) {
    Host.DoString("function get() return 1 end");
    auto first = Host.GetLuaFunction("get"), second = Host.GetLuaFunction("get");
    EXPECT_EQ(first, second);
    Host.DoString("function get() return 2 end");
    first = nullptr;
    EXPECT_EQ(Host.CallLuaFunction("get"), Value::List{1.0});
    second = nullptr;
    EXPECT_EQ(Host.CallLuaFunction("get"), Value::List{2.0});
    EXPECT_EQ(Host.GetLuaFunction("get")->Call(), Value::List{2.0});
    EXPECT_EQ(Host.GetLuaFunction("missing"), nullptr);
}

TEST_F(ScriptHost, FreesReferencesOfCodeOnLuasOwnInterface) {
    lua_State* lua = Host.GetL();
    lua_pushliteral(lua, "held");
    int reference = luaL_ref(lua, LUA_REGISTRYINDEX), freed = reference, none = 0;
    Host.SafeUnRef(freed);
    Host.SafeUnRef(none);
    EXPECT_EQ(freed, -1);
    EXPECT_EQ(none, 0);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, reference);
    EXPECT_FALSE(lua_isstring(lua, -1) && std::string(lua_tostring(lua, -1)) == "held");
    lua_pop(lua, 1);
}

TEST_F(ScriptHost, FindsNothingOnceItIsClosed) {
    LogRecorder log;
    Host.DoString("function get() return 1 end");
    auto get = Host.GetLuaFunction("get");
    Host.Destroy();
    EXPECT_EQ(log.Texts, std::vector<std::string>{"Lua module destroy"});
    EXPECT_EQ(get->Call(), std::nullopt);
    EXPECT_EQ(Host.CallLuaFunction("get"), std::nullopt);
    EXPECT_EQ(Host.GetLuaFunction("get"), nullptr);
    EXPECT_TRUE(Host.Read("get").IsNil());
    EXPECT_EQ(Host.DoString("return 1"), std::nullopt);
    Host.Update();
    Host.LateUpate();
    Host.FixedUpdate();
}
