/*
 * Tests the Lua state itself: calling functions by path, walking tables, loading scripts and C
 * modules, nesting calls between the languages, and the life of handles. Most tests run a script
 * to set up globals, then reach them from C++ through FindFunction, FindTable, Call or Read. What
 * the state reports without throwing is checked through a LogRecorder. Handles may be dropped on
 * other threads and may outlive the state, and the last two tests pin down what happens then.
 */
#include "engine/lua/lua_state.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/members/describe.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

// Lets a script call C++ that calls back into Lua, which the test of nested calls needs.
struct Worker {
    std::shared_ptr<LuaFunction> Task;

    // CallOrThrow passes a Lua error on to the caller. The task must return a value, as at(0)
    // takes the first.
    Value Run() { return Task->CallOrThrow()->at(0); }
};

class LuaHost : public testing::Test {
 protected:
    App Game;
    LogRecorder Log;
    LuaState Lua;
};

TEST_F(LuaHost, CallsByPathTellThreeAnswersApart) {
    Lua.Run(R"(
        Bag = {Inner = {}}
        function Bag.Nothing() end
        function Bag.Inner.Pair() return nil, 5 end
        function Bag.Fail() error('torn') end
        function Sum(a, b) return a + b end
        setmetatable(Bag, {__index = {Inherited = Sum}})
        setmetatable(_G, {__index = {Fallback = Sum}})
    )");
    // No results object means that nothing was called or nothing was returned; an empty one means
    // that the function failed, which is logged. Bag.Inherited stays unfound because the path does
    // not follow the __index of Bag, whereas the global Fallback is found through that of _G.
    const struct {
        const char* path;
        int results;  // -1 for none at all
        const char* logged;
    } cases[] = {
        {"Bag.Nothing", -1, ""},
        {"Bag.Inner.Pair", 2, ""},
        {"Bag.Fail", 0, "torn"},
        {"Missing", -1, ""},
        {"Missing.Function", -1, ""},
        {"Bag.Missing", -1, ""},
        {"Bag.Missing.Function", -1, "Push lua table Bag.Missing failed"},
        {"Bag.Inherited", -1, ""},
        {"Bag.Inner", -1, ""},
    };
    for (const auto& c : cases) {
        Log.Texts.clear();
        LuaResults results = Lua.Call(c.path);
        EXPECT_EQ(results ? int(results->size()) : -1, c.results) << c.path;
        // An empty text demands a silent log, which is why the log is cleared for each row.
        EXPECT_TRUE(*c.logged ? Log.Has(c.logged) : Log.Texts.empty()) << c.path;
    }
    // A leading nil keeps its place among the results.
    EXPECT_EQ(Lua.Call("Bag.Inner.Pair"), Value::List({nullptr, 5.0}));
    EXPECT_EQ(Lua.Call("Fallback", {1, 2.5f}), Value::List(1, Value(3.5)));
    EXPECT_THROW(Lua.FindFunction("Bag.Fail")->CallOrThrow(), LuaError);
    EXPECT_EQ(Lua.Read("Bag.Inner.Missing"), nullptr);
}

TEST_F(LuaHost, TablesAreWalkedInTheirOwnOrder) {
    Lua.Run("T = {Names = {'a', 'b'}}");
    std::shared_ptr<LuaTable> names = Lua.FindTable("T.Names");
    names->Set(3, "c");
    std::string all;
    for (const auto& [key, value] : names->Entries()) all += key.ToText() + value.ToText();
    EXPECT_EQ(all, "1a2b3c");
    EXPECT_EQ(Lua.FindTable("T.Names.Missing"), nullptr);
    // Compares the tables behind two separate handles, not the handles.
    EXPECT_TRUE(names->RawEquals(*Lua.FindTable("T.Names")));
}

TEST_F(LuaHost, ScriptsAreReadThroughTheHost) {
    std::string asked;
    // Gets the finished file name: 'ui.bag.lua', 'ui/bag' and 'ui.bag' all arrive as ui/bag.lua.
    // Returning nullopt says that there is no such script.
    Lua.ReadSource = [&](const std::string& name) -> std::optional<std::string> {
        asked += name + " ";
        if (name == "ui/bag.lua") return "return 'bag', ...";
        if (name == "broken.lua") return "return return";
        return std::nullopt;
    };
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"return dofile('ui.bag.lua')", "bag"},
        {"return loadfile('ui/bag')()", "bag"},
        {"return require('ui.bag')", "bag"},
        {"return select(2, loadfile('missing'))", "no script 'missing.lua'"},
        {"return select(2, loadfile('broken'))", "broken.lua:1: unexpected symbol near 'return'"},
        {"return select(2, pcall(dofile, 'missing'))", "no script 'missing.lua'"},
        {"return (select(2, pcall(require, 'missing')):match('no script .*'))", "no script 'missing.lua'"},
        {"print('a', 1, nil) return 1", "1"},
    };
    for (const auto& c : cases) EXPECT_EQ(Lua.Run(c.script)->at(0).ToText(), c.result) << c.script;
    // One read for each loading row, in order: neither a loaded nor a missing script is remembered
    // from one row to the next here.
    EXPECT_EQ(asked, "ui/bag.lua ui/bag.lua ui/bag.lua missing.lua broken.lua missing.lua missing.lua ");
    EXPECT_EQ(Log.Texts, std::vector<std::string>{"LUA: a\t1\tnil"});
}

TEST_F(LuaHost, ModulesOfCAreOpenedOrKnown) {
    // Opening sproto.core raises nothing even though the build lacks it; the error comes when a
    // script requires it.
    for (const char* name : {"pb", "protobuf.c", "lpeg", "cjson", "cjson.safe", "sproto.core"}) Lua.OpenModule(name);
    EXPECT_EQ(Lua.Run("return require('cjson').encode({1, 'a'})")->at(0), "[1,\"a\"]");
    // match returns the position after the match: 'ab' covers 1 and 2, so 3.
    EXPECT_EQ(Lua.Run("return require('lpeg').match(require('lpeg').P('ab'), 'abc')")->at(0), 3);
    std::string error = Lua.Run("return select(2, pcall(require, 'sproto.core'))")->at(0).ToText();
    EXPECT_NE(error.find("the module 'sproto.core' is not part of this build"), std::string::npos) << error;
}

TEST_F(LuaHost, CallsNestAcrossCoroutinesAndStopBeforeTheStackDoes) {
    Describe<Worker>("Worker").Constructor<>().Field<&Worker::Task>().Method<&Worker::Run>();
    Lua.Expose();
    // The task must run on the coroutine that called into C++, not on the main one, so both
    // variables hold the same coroutine.
    EXPECT_EQ(Lua.Run(R"(
        local worker = Worker()
        worker.Task = function() return coroutine.running() end
        local inside, outside
        outside = coroutine.create(function() inside = worker:Run() end)
        assert(coroutine.resume(outside))
        return inside == outside
    )")
                  ->at(0),
              true);

    // Run and the task call each other without end. This has to finish as an error that pcall can
    // catch, with the state still usable afterwards.
    std::string error = Lua.Run(R"(
        local worker = Worker()
        worker.Task = function() return worker:Run() end
        return select(2, pcall(worker.Run, worker))
    )")
                            ->at(0)
                            .ToText();
    EXPECT_NE(error.find("Lua stack overflow"), std::string::npos) << error;
    EXPECT_EQ(Lua.Run("return 1")->at(0), 1);
}

TEST_F(LuaHost, ValuesMayBeDroppedOnAnyThread) {
    // The weak entry does not keep f alive, so it shows whether anything else still does.
    Lua.Run("function f() end weak = setmetatable({f}, {__mode = 'v'})");
    std::shared_ptr<LuaFunction> function = Lua.FindFunction("f");
    Lua.Run("f = nil");
    // Moved into the thread, so that the last reference is dropped there and not here.
    std::thread([dropped = std::move(function)]() mutable { dropped = nullptr; }).join();
    Lua.CollectGarbage();
    // The function is still held: a drop on another thread takes effect in Lua when FreeReleased
    // runs.
    EXPECT_EQ(Lua.Run("return weak[1] ~= nil")->at(0), true);
    Lua.FreeReleased();
    Lua.CollectGarbage();
    EXPECT_EQ(Lua.Run("return weak[1] ~= nil")->at(0), false);
}

TEST(LuaHandles, AreInertOnceTheStateIsClosed) {
    App app;
    Callback<int> callback;
    std::shared_ptr<LuaFunction> function;
    std::shared_ptr<LuaTable> table;
    {
        // Closes at the end of the block, while the function, the table and the bound callback
        // live on.
        LuaState lua;
        lua.Run("function f() return 1 end t = {1}");
        function = lua.FindFunction("f");
        table = lua.FindTable("t");
        TypeOf<Callback<int>>().Callback->Bind(&callback, function);
    }
    EXPECT_FALSE(function->Call());
    EXPECT_TRUE(table->Entries().empty());
    EXPECT_FALSE(function->RawEquals(*table));
    // Has nothing to compare: calling the bound callback must simply return without the state.
    callback(1);
}

}  // namespace
}  // namespace engine
