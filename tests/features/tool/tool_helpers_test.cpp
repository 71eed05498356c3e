#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "features/tool/common_tool.h"
#include "tests/features/feature_world.h"

using ToolHelpers = Features;

TEST_F(ToolHelpers, BannedWordsGoByRegionAndContext) {
    EXPECT_EQ(CCommonTool::IsLegitimacyByText("a😀", "name"), "");
    AddRow(CHardcode{1, "", "会", ""});
    AddRow(CHardcode{2, "ab", "", "坏"});
    AddRow(CHardcode{3, "b", "", ""});
    const struct {
        int region;
        const char *text, *key, *answer;
    } cases[] = {
        {2, "xaby", "name", "ab"}, {2, "公会", "guild", "会"}, {2, "很坏😀", "chat", "坏"},
        {2, "a😀", "name", "a😀"},   {2, "ab", "team", ""},      {3, "公会", "guild", ""},
        {3, "b😀", "chat", "b"},    {1, "a😀", "guild", "a😀"},   {1, "   ", "name", ""},
    };
    for (const auto& c : cases) {
        Constants::Instance().RegionalId = c.region;
        EXPECT_EQ(CCommonTool::IsLegitimacyByText(c.text, c.key), c.answer) << c.text;
    }
}

TEST_F(ToolHelpers, TextsAreMeasuredAndCutInUnits) {
    RunScript("T = CCommonTool T.GetSkillAnimationTable{RUN_AND_attack = '0.9|0.1|1.2', a_and_b = 'x'}");
    Expect({
        {"T.GetStringLength('中😀'), T.GetStringChineseLength('ab'), T.GetStringLength(nil)", "3, 4, 0"},
        {"T.GetSubStr('中😀文', 1, 3), T.GetSubStr('😀', 0, 1), (pcall(T.GetSubStr, 'a', 0, 2))",
         "😀文, \xEF\xBF\xBD, False"},
        {"T.GetString(T.GetStringByteLength('a中'), 1, 3), (pcall(T.GetString, {1}, 1, 1))", "中, False"},
        {"each(T.GetListByString('gm  add 5', 0)), T.GetListByString(nil, 0).Count", " add 5, 0"},
        {"T.SocialTimeChange(930), T.SocialTimeChange(2400), T.GetGB2312_UTF8('中한')", "09:30, 00:00, 中?"},
        {"T.GetSkillAnimationValue('RUN', 'attack', 2), T.GetSkillAnimationValue('a', 'b', 1)", "0.1, "},
    });
}

TEST_F(ToolHelpers, EveryMessageOfTheLogReachesTheFile) {
    engine::DateTimeOverride now(engine::DateTime(2026, 3, 3, 14, 5, 9));
    Ioo::GameManager()->StrFileName = "Run.txt";
    CCommonTool::HandleLog("x", "", engine::LogKind::Warning);
    CCommonTool::HandleLog("y", "z", engine::LogKind::Assert);
    EXPECT_TRUE(engine::File::ReadText(engine::Single<engine::DataRoots>().Writable + "/Run.txt")
                    .ends_with("Log created at: 03-03-2026 02:05:09\n"
                               "2026-03-03 14:05:09:::HandleLog::::::eWarning::theLogString::x:::theStackTrace:::\n"
                               "2026-03-03 14:05:09:::HandleLog::::::eFatal::theLogString::y:::theStackTrace:::z\n"));

    // A folder in the file's place.
    Ioo::GameManager()->StrFileName = "";
    App.Log().AddReceiver(&CCommonTool::HandleLog);
    EXPECT_EQ(CCommonTool::WriteLocalFile("lost"), "");
}

TEST_F(ToolHelpers, ScriptsDressAndAnimateWidgetsAndHearOfIt) {
    auto panel = engine::SceneObject::Create("Panel");
    auto label = engine::SceneObject::Create("Label", &panel->Placement())->Add<engine::Label>();
    label->SetDepth(1207);
    RunScript("T = CCommonTool function take(object, widget) panel, label = object, widget end");
    CallLua("take", {panel, label});
    RunScript(R"(
        T.ChangeAllChildrenDepth(T.ItemsWidget(panel), 3)
        T.SetGameObjectGrey(panel, true)
        T.SetObjectState(label, false)
        local first = hear("first")
        function clicked(object) hear("click")() end
        for _, kind in ipairs{1, 1, 0} do T.OnAddObjectEvent(panel, clicked, kind) end
        T.TweenScaleNewBegin(panel, 1, 2, 2, 2, 3, 3, 3, 0.5)
        T.TweenScaleOnFinishEvent(panel, first, 1)
        T.TweenScaleNewBegin(panel, 1, 2, 2, 2, 3, 3, 3, 0.5))");
    EXPECT_EQ(label->Depth(), 307);
    EXPECT_EQ(label->SaturationAmount(), 0);
    EXPECT_TRUE(!label->Enabled() && label->Host().Active());
    EXPECT_EQ(panel->Placement().LocalScale().x, 3);
    engine::EventListener::Of(panel)->OnClick();
    Wait(2);
    EXPECT_EQ(panel->Placement().LocalScale().x, 2);
    Expect({{"told(), T.TweenPositionBegin(panel, 1, 0, 0, 0, 0, 1, 1, 1) == nil", "click; first, True"}});

    RunScript("T.SetObjectState({T.GetGameObject(panel, 'Label')}, false)");
    EXPECT_FALSE(label->Host().Active());
    RunScript("T.SetObjectPos({label.Transform}, 1, 2, 3)");
    EXPECT_EQ(label->Placement().LocalPosition(), engine::Vector3(1, 2, 3));
    Expect({{"pcall(T.SetObjectState, nil, true), (pcall(T.SetObjectPos, nil, 1, 2, 3))", "True, True"}});
    engine::DestroyNow(panel);
    Expect(
        {{"pcall(T.SetObjectState, panel, true), (pcall(T.ItemsWidget, panel)), (pcall(T.OnAddObjectEvent, nil, "
          "clicked, 1))",
          "True, False, False"}});
}
