#include "tests/support/scripts.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/time_manager.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"

namespace {

// What scripts do with the core's classes.
struct CoreScripts : testing::Test {
    engine::App App;

    CoreScripts() {
        auto shell = engine::SceneObject::Create("Shell");
        Ioo::SetManager(shell->Add<BareShell>());
        shell->Add<CTimeManager>();
        App.Step();
    }
};

}  // namespace

TEST_F(CoreScripts, ReadAndWriteTheSettings) {
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"return Constants.Platform, Constants.IsLGResolution, Constants.ShowVersion", "android, True, False"},
        {"Constants.SocketIps:Add('a:1') return Constants.SocketIps.Count", "1"},
        {"Constants.SocketUrl = 'http://a/' return Constants.SocketUrl", "http://a/"},
        {"Const.playerData = {name = 'Ann'} return Const.playerData.name, Const.AppPrefix", "Ann, kestrune_"},
        {"return Const.loadingLevel == nil, Const.luaScripts == nil, Const.BattleModeDic.Count", "True, True, 4"},
        {"Ioo.m_itemCount = 0.5 return Ioo.m_itemCount, Ioo.GameManager ~= nil, Ioo.PanelManager == nil",
         "0.5, True, True"},
        {"Logger.logLevel = 2 Logger.logLevel = 9 return Logger.logLevel", "2"},
    };
    for (const auto& c : cases) EXPECT_EQ(RunScript(c.script), c.result) << c.script;
    EXPECT_EQ(Constants::Instance().SocketUrl, "http://a/");
}

TEST_F(CoreScripts, CallTheTools) {
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"return BitUtil.IntOr(5, 2), BitUtil.IntOr(5, 1, false), BitUtil.IntNot(0)", "7, 5, -1"},
        {"return Util.Int('12'), Util.Uid('role_7'), Util.GetStringWidth('ab')", "12, 7, 2"},
        {"local r = Util.Random(3, 3) return r", "3"},
        {"return Util.IsNull(nil), Util.IsNull({'null'}), Util.IsNull({7})", "True, True, False"},
        {"local o = SceneObject.New('Box') local t = {o} Object.DestroyNow(o) return Util.IsNull(t)", "True"},
        {"return FileTool.ReadString('/missing') == nil", "True"},
        {"local t = Ioo.TimerManager t:SetCurrentTime(1520240829) return t:GetTime(0), t:GetCurrentTime().Hour",
         "1970-1-1, 9"},
    };
    for (const auto& c : cases) EXPECT_EQ(RunScript(c.script), c.result) << c.script;
}

TEST_F(CoreScripts, HearEventsUntilTheyStopListening) {
    RunScript(
        "heard = 0 function hear(...) heard = heard + 1 + select('#', ...) end "
        "LuaEventDispatcher.AddEventListener('Door', hear)");
    EXPECT_EQ(
        RunScript("LuaEventDispatcher.TriggerEvent('Door') LuaEventDispatcher.TriggerEvent('Door', {}) return heard"),
        "1");
    EXPECT_EQ(RunScript("LuaEventDispatcher.RemoveEventListener('Door', hear) LuaEventDispatcher.TriggerEvent('Door') "
                        "return heard"),
              "1");
}

TEST_F(CoreScripts, AreCalledByTimersAndCountdowns) {
    RunScript(
        "calls = '' timer = Timer.Instance:AddTimer(0.5, 2, function() calls = calls .. 't' end)"
        "local info = CTimeBaseInfo.New() info.EventName = 'boss' info.ShowType = 5 info:SetOverTimeBySecond(2)"
        "info:SetUpdateEvent(function(text) calls = calls .. text end)"
        "info:SetOverEvent(function(...) calls = calls .. 'over' .. select('#', ...) end)"
        "Ioo.TimerManager:AddTimeTask(info)");
    App.Step(4, 0.75f);
    EXPECT_EQ(RunScript("return calls"), "2t1tover0");
    EXPECT_EQ(
        RunScript("Timer.Instance:StopTimer('no timer') Timer.Instance:ResetTimer(timer, 0.5, 0, function() calls = "
                  "'again' end, false)"),
        "");
    App.Step(0.75f);
    EXPECT_EQ(RunScript("return calls"), "again");
}

TEST_F(CoreScripts, GetAnErrorForWhatIsMissing) {
    for (const char* script : {"Ioo.TimerManager:AddTimeTask(nil)", "Timer.Instance:ResetTimer(nil, 1, 0, nil, false)",
                               "Util.GetSplitStringByTwo('a')"}) {
        EXPECT_EQ(RunScript("return (pcall(function() " + std::string(script) + " end))"), "False") << script;
    }
    // No function is none to call.
    RunScript("info = CTimeBaseInfo.New() info:SetOverEvent(nil) Ioo.TimerManager:AddTimeTask(info)");
    App.Step(2, 1.5f);
    EXPECT_EQ(RunScript("return Ioo.TimerManager:GetTimeTask('') == nil"), "True");
}
