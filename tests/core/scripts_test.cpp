#include "tests/support/scripts.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/time_manager.h"
#include "engine/files/data_roots.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"

namespace {

// The core's classes in the hands of scripts.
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
        {"local r = Util.Random(0.25, 0.75) return r >= 0.25 and r <= 0.75", "True"},
        {"return Util.IsNumeric(nil), Util.GetStringWidth(nil), Util.IsNumber('')", "False, 0, True"},
        {"return Util.IsNull(nil), Util.IsNull({'null'}), Util.IsNull({7})", "True, True, False"},
        {"local o = SceneObject.New('Box') local t = {o} Object.DestroyNow(o) return Util.IsNull(t)", "True"},
        {"return FileTool.ReadString('/missing') == nil", "True"},
        {"local t = Ioo.TimerManager t:SetCurrentTime(1520240829) return t:GetTime(0), t:GetCurrentTime().Hour",
         "1970-1-1, 9"},
    };
    for (const auto& c : cases) EXPECT_EQ(RunScript(c.script), c.result) << c.script;
}

TEST_F(CoreScripts, ReadAndWriteFiles) {
    Constants::Instance().ConfigFile = ConfigFile::ParseOrNull("Tip\nTType：2\nTContent：Wait\nEndOfFile");
    RunScript("folder = '" + engine::Single<engine::DataRoots>().Writable + "/new' path = folder .. '/file'");
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"FileTool.WriteBytes(path, {65, 66}) local b = FileTool.ReadBytes(path) return b.Length, b[0]", "2, 65"},
        {"local w = FileTool.AppendString(path) w:Write('C') w:Close() return Util.GetFileText(path)", "ABC"},
        {"FileTool.DeleteFile(path) FileTool.DeleteFile(path) return FileTool.ReadBytes(path) == nil", "True"},
        {"local c = Constants.ConfigFile return c.LoadTipInfoDic:Get(2), c.LoadTipInfoList.Count", "Wait, 0"},
        {"Constants.ConfigFile:SaveToFile(folder) return Util.GetFileText(folder .. '/Config.bytes'):sub(1, 6)",
         "Config"},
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

TEST_F(CoreScripts, GetTheirOwnValuesBackFromTheClock) {
    RunScript(R"lua(
        calls = {}
        local function note(...) calls[#calls + 1] = table.concat({...}, "+") end
        local clock = Ioo.TimerManager
        clock:SetCurrentTime(3599)
        clock.m_OnPassMinute = note
        for name, value in pairs({with = "value", without = false}) do
            local info = CTimeBaseInfo()
            info.EventName, info.ShowType = name, 5
            info:SetOverTimeByTicks(3600)
            info:SetUpdateTwoEvent(note)
            if value then
                info.HandleUpdateParameter, info.OverParameter = value, "end"
                info:SetOverEvent(note)
            end
            clock:AddTimeTask(info)
        end
    )lua");
    App.Step(1.25f);
    EXPECT_EQ(RunScript("return table.concat(calls, ' ')"), "1+value 1+0 end");
}

TEST_F(CoreScripts, EachDelayedCallKeepsItsFunctionUntilAllAreCleared) {
    RunScript(R"lua(
        calls = ""
        Shop = {A = function() calls = calls .. "a" end, B = function() calls = calls .. "b" end}
        local panel = SceneObject.New("Shop(Clone)")
        Ioo.TimerManager:CallLuaFuncAfterTime(panel, "A", 2)
        Ioo.TimerManager:CallLuaFuncAfterTime(panel, "B", 1)
        Ioo.TimerManager:CallLuaFuncAfterTime(panel, "A", 5)
    )lua");
    App.Step(3, 1.0f);
    Ioo::TimerManager()->ClearData();
    App.Step(5, 1.0f);
    EXPECT_EQ(RunScript("return calls"), "ba");

    LogRecorder errors(engine::LogKind::Error);
    RunScript("Ioo.TimerManager:CallLuaFuncAfterTime(nil, 'A', 1)");
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"CallLuaFuncAfterTime:::panelObj is null"});
}

TEST_F(CoreScripts, GetAnErrorForMissingArguments) {
    for (const char* script : {"Ioo.TimerManager:AddTimeTask(nil)", "Timer.Instance:ResetTimer(nil, 1, 0, nil, false)",
                               "Util.GetSplitStringByTwo('a')", "Util.IsNumber(nil)"}) {
        EXPECT_EQ(RunScript("return (pcall(function() " + std::string(script) + " end))"), "False") << script;
    }
    // No function is none to call.
    RunScript("info = CTimeBaseInfo.New() info:SetOverEvent(nil) Ioo.TimerManager:AddTimeTask(info)");
    App.Step(2, 1.5f);
    EXPECT_EQ(RunScript("return Ioo.TimerManager:GetTimeTask('') == nil"), "True");
}
