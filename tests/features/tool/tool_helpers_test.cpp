#include "core/log_file.h"
#include "engine/assets/instantiate.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/input/screen.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "features/tool/common_tool.h"
#include "tests/features/feature_world.h"
#include "tests/support/content.h"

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
    HandleLog("x", "", engine::LogKind::Warning);
    HandleLog("y", "z", engine::LogKind::Assert);
    EXPECT_TRUE(engine::File::ReadText(engine::Single<engine::DataRoots>().Writable + "/Run.txt")
                    .ends_with("Log created at: 03-03-2026 02:05:09\n"
                               "2026-03-03 14:05:09:::HandleLog::::::eWarning::theLogString::x:::theStackTrace:::\n"
                               "2026-03-03 14:05:09:::HandleLog::::::eFatal::theLogString::y:::theStackTrace:::z\n"));

    // A folder in the file's place.
    Ioo::GameManager()->StrFileName = "";
    App.Log().AddReceiver(&HandleLog);
    EXPECT_EQ(WriteLocalFile("lost"), "");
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
    RunScript("T.SetObjectState({label.Transform}, true)");
    EXPECT_TRUE(label->Host().Active());
    RunScript("T.SetObjectPos({label.Transform}, 1, 2, 3)");
    EXPECT_EQ(label->Placement().LocalPosition(), engine::Vector3(1, 2, 3));
    Expect({{"pcall(T.SetObjectState, nil, true), (pcall(T.SetObjectPos, nil, 1, 2, 3))", "True, True"}});
    engine::DestroyNow(panel);
    Expect(
        {{"pcall(T.SetObjectState, panel, true), (pcall(T.ItemsWidget, panel)), (pcall(T.OnAddObjectEvent, nil, "
          "clicked, 1))",
          "True, False, False"}});
}

TEST_F(ToolHelpers, NamesAndPicturesComeFromTheTables) {
    AddText(1, "{{{0}}}级😀");
    AddText(2, "攻击");
    AddRow(CTableEquipAttrIndex{.AttrID = 5, .TextID = 2});
    AddRow(CPanelNameInfo{.m_Id = 1, .m_ResourcePath = "UI/Main/MainPanel"});
    AddRow(CPanelNameInfo{.m_Id = 2, .m_ResourcePath = "Bag"});
    AddRow(CFashion{.Id = 8, .ModelresId = 60000});
    auto sword = AddRow(EquipInfo{.ItemID = 1'000'000});
    sword->Introduction = 1, sword->PictureID = 2, sword->AptitudeID = 3;
    auto stone = AddItem(20'000, 1);
    stone->TextIntroductionID = 4, stone->PictureID = 5, stone->AptitudeID = 6;
    auto pet = AddRow(CPetMain{.PetID = 100'000});
    pet->Introduction = 7, pet->PictureID = 8, pet->AptitudeID = 9;
    RunScript(R"(
        T = CCommonTool
        function shown(id) return T.GetIntroIDByExcelID(id), T.GetImageIDByExcelID(id), T.GetAptitudeIDByExcelID(id) end)");
    Expect({
        {"T.GetTextString(1, '7'), T.GetTextString(9, '7'), T.GetStringLengthByTextID(1)", "{7}级😀, , 10"},
        {"T.GetAttrNameByAttrID(5), T.GetAttrNameByAttrID(6), T.GetStringLengthByTextID(9)", "攻击, , 0"},
        {"T.GetLuaPanelName(1), T.GetLuaPanelName(2), T.GetLuaPanelName(3)", "MainPanel, Bag, "},
        {"T.GetFashionModleId(8), T.GetFashionModleId(9)", "60000, 0"},
        {"T.GetMoneyId(2), T.GetMoneyId(3), T.GetMoneyId(4), T.GetMoneyId(5)", "-1, 10000, 12000, 18000"},
        {"shown(1000000)", "1, 2, 3"},
        {"shown(20000)", "4, 5, 6"},
        {"shown(100000)", "7, 8, 9"},
        {"shown(20001)", "-1, -1, -1"},
    });
}

TEST_F(ToolHelpers, WidgetsAreMeasuredFadedAndPlacedAsFarAsTheyShow) {
    RunScript(std::string(ScriptVectors) + "T = CCommonTool");
    auto row = engine::Instantiate(MakeTemplate(R"({"name": "Row", "scale": [2, 2, 2], "children": [
        {"name": "Icon", "position": [100, 0, 0], "components": [{"class": "Sprite"}]},
        {"name": "Text", "components": [{"class": "Label"}]},
        {"name": "Spare", "active": false, "position": [900, 0, 0], "components": [{"class": "Sprite"}]}]})"));
    auto widget = [&](const char* name) { return row->Find(name)->Get<engine::Widget>(); };
    for (const char* name : {"Icon", "Text"}) widget(name)->SetWidth(40), widget(name)->SetHeight(20);
    Give("row", row);
    Give("grid", row->Add<engine::Grid>());
    engine::Single<engine::Screen>().SetSize(2400, 1080, false);
    Expect({{"each(T.ItemsSprite(row), 'Name'), each(T.ItemsLabel(row), 'Name')", "Icon, Text"},
            {"Vector3.Get(T.GetBoundsSize(row.Transform))", "140, 20, 0"},
            {"Vector3.Get(T.GetResolutionValue(100, 8, 0))", "125, 10, 0"},
            {"(pcall(T.SetUIGridPivot, nil, 2)), (pcall(T.SetUIGridPivot, grid, 9))", "True, False"}});

    RunScript("T.SetGameObjectAlpha(row, 0.5) T.SetWidgetPivot(T.ItemsSprite(row)[0], 6) T.SetUIGridPivot(grid, 2)");
    EXPECT_EQ(std::tuple(widget("Icon")->Alpha(), widget("Text")->Alpha(), widget("Spare")->Alpha()),
              std::tuple(0.5f, 0.5f, 1.0f));
    EXPECT_EQ(widget("Icon")->Pivot(), engine::Pivot::BottomLeft);
    EXPECT_EQ(row->Get<engine::Grid>()->Pivot, engine::Pivot::TopRight);
}

TEST_F(ToolHelpers, ClippingReachesTheSharedMaterialsOfAnObjectOrOfItsTree) {
    auto effect = engine::SceneObject::Create("Effect"),
         part = engine::SceneObject::Create("Part", &effect->Placement());
    std::vector<engine::Ref<engine::Material>> materials;
    for (const auto& object : {effect, part}) {
        materials.push_back(new engine::Material(engine::Shader::Find("Engine/Particle")));
        object->Add<engine::MeshRenderer>()->SetMaterial(materials.back());
    }
    engine::SceneObject::Create("Bare", &effect->Placement())->Add<engine::MeshRenderer>();
    part->SetActive(false);
    Give("effect", effect);
    const engine::Color window(1, 2, 3, 4), all(-10000, -10000, 10000, 10000);
    const struct {
        const char* call;
        engine::Color own, below;
    } steps[] = {{"AreaClip(effect, 1, 2, 3, 4, true)", window, window},
                 {"RevertAreaClip(effect, false)", all, window},
                 {"RevertAreaClip(effect, true)", all, all}};
    for (const auto& step : steps) {
        RunScript(std::string("CCommonTool.") + step.call);
        EXPECT_EQ(materials[0]->GetColor("_AreaClip"), step.own) << step.call;
        EXPECT_EQ(materials[1]->GetColor("_AreaClip"), step.below) << step.call;
    }
}

TEST_F(ToolHelpers, AllPanelsThatShowTurnGreyButOne) {
    auto add = [](const char* name, const engine::Ref<engine::Transform>& parent = nullptr) {
        auto panel = engine::SceneObject::Create(name, parent)->Add<engine::Panel>();
        Give(name, engine::Ref(&panel->Host()));
        return panel;
    };
    auto map = add("map"), revival = add("revival"), list = add("list", &revival->Placement()), bag = add("bag");
    bag->Host().SetActive(false);
    auto greyAfter = [&](const std::string& call) {
        RunScript("CCommonTool." + call);
        std::string names;
        for (const auto& panel : {map, revival, list, bag})
            names += panel && panel->IsGrayScale() ? panel->Name() + " " : "";
        return names;
    };
    EXPECT_EQ(greyAfter("SetPanelsGrayscaleMode(revival)"), "map list ");
    EXPECT_EQ(greyAfter("SetPanelsGrayscaleMode(map)"), "revival list ");
    EXPECT_EQ(greyAfter("SetPanelsGrayscaleMode(nil)"), "map revival list ");
    engine::DestroyNow(&map->Host());
    EXPECT_EQ(greyAfter("RevertPanelsGrayscaleMode()"), "");
}
