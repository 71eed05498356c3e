#include <gtest/gtest.h>

#include "core/timer.h"
#include "engine/members/class_info.h"
#include "tables/all_records.h"
#include "tables/table_data_mng.h"
#include "tests/support/network.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"

TEST(Pauses, AreCountedOnce) {
    NetworkShell shell;
    int calls = 0;
    Timer::Instance()->AddTimer(1, -1, [&] { ++calls; });
    shell.App.Step(600.0f);
    Ioo::TimerManager()->SetCurrentTime(1000);
    for (int i = 0; i < 20; ++i) shell.App.Step(0.01f);
    EXPECT_LE(Ioo::TimerManager()->GetCurrentSeconds(), 1001);
    EXPECT_EQ(calls, 1);
}

TEST(ScriptTimers, EndWhenTheyFailAndLetGoOfTheirFunctions) {
    WorldOfActors world;
    RunScript(R"(
        calls, kept = 0, setmetatable({}, {__mode = "k"})
        Timer.Instance:AddTimer(0.1, -1, function() calls = calls + 1 error("broken") end)
        local handle
        local function stop() Timer.Instance:StopTimer(handle) end
        handle, kept[stop] = Timer.Instance:AddTimer(0.1, -1, stop), true)");
    world.Step(5);
    EXPECT_TRUE(world.Errors.Has("timer call exception: "));
    EXPECT_EQ(RunScript("collectgarbage() collectgarbage() return calls, next(kept) == nil"), "1, True");
}

TEST(Scripts, ReachTheMembersThatTheyCountOn) {
    WorldOfActors world;
    AddText(1, "{0}-{1}-{2}");
    AddRow(SSkillMain{1});
    CTableDataMng::GetData(ETT_SKILL_MAIN)->Set(2, nullptr);
    const std::pair<const char*, const char*> cases[] = {
        {"Util.CopyToClipboard('code') return Util.PasteFromClipboard()", "code"},
        {"return CCommonTool.GetTxtData(1):GetTextStringContent({'a', nil, 'c'})", "a--c"},
        {"return tostring(CCommonTool.GetSkillMainData(1):GetSkillType()), CCommonTool.GetAllSkillMainInfo().Count",
         "ST_None, 1"},
        {"local c = CTimeBaseInfo.New() c:SetTimeText(TimeSpan.FromSeconds(5)) return tostring(c.DateTimeOver)",
         "0001-01-01 00:00:00"},
        {"local a = RoleAttribute.New() pcall(function() a.Bit1024StateHeader = {} end) return "
         "a.Bit1024StateHeader[1023]",
         "False"},
    };
    for (auto [script, answer] : cases) EXPECT_EQ(RunScript(script), answer) << script;
    RunScript("Known = {}");
    EXPECT_TRUE(LuaScriptMgr::Instance().Read("Known.missing.value").IsNil());
    EXPECT_FALSE(world.Errors.Has("Push lua table"));
}

TEST(Scripts, ReachTheOperationsOfRowsAndSmallComponents) {
    WorldOfActors world;
    RunScript(R"(
        function lacking(object, names)
            return (names:gsub("%a+ ?", function(name) return object[name:match("%a+")] and "" end))
        end
        function kind(row) return tostring(row:GetMusicType()) end)");
    auto& scripts = LuaScriptMgr::Instance();
    auto object = engine::SceneObject::Create("Asleep");
    object->SetActive(false);
    auto component = [&](const char* name) { return object->Attach(*engine::ClassInfo::Find(name)->Component); };
    const std::pair<engine::Value, const char*> cases[] = {
        {std::make_shared<CModelResInfo>(), "IsNullResource GetTargetObject AddTargetVisibleList ChangTargetListValue"},
        {component("CSplashView"), "LoadNextScene"},
        {component("CGameObjectState"), "SetObjectState SetHide SetShow"},
        {component("GameVersion"), "OnShowVersion"},
        {component("CCloseObject"), "SetFalse"},
    };
    for (const auto& [one, names] : cases)
        EXPECT_EQ(scripts.CallLuaFunction("lacking", {one, names}), engine::Value::List{""}) << names;
    auto sound = std::make_shared<CGameAudio>();
    sound->MusicType = CTableAudio::TypeAudio;
    EXPECT_EQ(scripts.CallLuaFunction("kind", {sound}), engine::Value::List{"TypeAudio"});
}
