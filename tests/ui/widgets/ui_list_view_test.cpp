#include "ui/widgets/ui_list_view.h"

#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/widgets/progress_bar.h"
#include "scripting/lua_script_mgr.h"
#include "tests/support/log_recorder.h"
#include "tests/ui/hud/world_on_screen.h"

namespace {

// A window of 300 by 400 in the screen's middle, with cells of 100 by 100. Scripts have it as `list`; the data of an
// item is "item" and a number.
struct ListOnScreen : WorldOnScreen {
    void Open(int items, const std::string& settings = "") {
        Object window = Show(R"({"components": [{"class": "Panel", "Clipping": "Hard", "BaseRegion": [0, 0, 300, 400]},
                                                {"class": "ProgressBar"}],
            "children": [
                {"name": "List", "components": [{"class": "UIListView", "scrollBar": "T", )" +
                             settings + R"( "m_CellTemplates": ["T/Cell"]}]},
                {"name": "Cell", "components": [{"class": "Label", "Pivot": "TopLeft"}, {"class": "BoxCollider"},
                                                {"class": "UIListCell", "m_SelectedState": "T/Cell/Mark"}],
                 "children": [{"name": "Mark"}]}]})");
        window->SetLayerOfAll(Layer->Layer());
        List = window->GetInChildren<UIListView>();
        RunScript(R"lua(
            function Take(view, count)
                list, fills = view, 0
                list:SetInitCallback(function(_, cell, data) fills = fills + 1 Write(cell, data) end)
                for i = 0, count - 1 do list:AddData("item" .. i) end
            end
            function Listen(name) return function(_, what) Record(name)(type(what) == "number" and what or nil) end end
            function Write(cell, data) texts[cell] = data end
            texts = {}
            function TextOf(cell) return texts[cell] end
        )lua");
        CallLua("Take", {List, items});
        Step(2);
    }

    std::vector<engine::Ref<UIListCell>> Cells(bool freeOnes = false) const {
        return List->Host().GetAllInChildren<UIListCell>(freeOnes);
    }
    // How far the item's cell lies below the window's top, or right of its left side.
    float PlaceOf(int index) const {
        engine::Vector3 place = List->Placement().ToLocal(List->GetCell(index)->Placement().Position());
        return std::round(List->m_Movement == UIListView::Movement::Vertical ? -place.y : place.x);
    }
    // Each item in view has one cell, which shows it and stands in its line.
    void ExpectCellsOfTheView() const {
        int perLine = List->m_MaxPerLine;
        float top = List->GetMinLine();
        std::set<int> shown;
        for (const auto& cell : Cells()) {
            EXPECT_TRUE(shown.insert(cell->dataIndex).second) << cell->dataIndex;
            EXPECT_EQ(AskLua("TextOf", {cell}), List->GetData(cell->dataIndex));
            EXPECT_NEAR(PlaceOf(cell->dataIndex), (float(cell->dataIndex / perLine) - top) * 100, 2);
        }
        int end = std::min(List->dataCount(), int(std::ceil(top + 3.99f)) * perLine);
        for (int i = std::max(0, int(top + 0.01f)) * perLine; i < end; ++i) EXPECT_TRUE(shown.contains(i)) << i;
        EXPECT_LE(Cells(true).size(), size_t(6 * perLine));
    }
    // From the window's top left cell on. The first move only begins the drag.
    void BeginDrag() {
        TouchDown(Grip - engine::Vector2(0, 20));
        TouchMove(Grip);
    }
    void DragTo(float x, float y) { TouchMove(Grip + engine::Vector2(x, y)); }
    std::string Click(int line) {
        Tap({-100, 150 - 100 * float(line)});
        return TakeCalls();
    }

    static constexpr engine::Vector2 Grip{-100, 160};
    engine::Ref<UIListView> List;
};

}  // namespace

TEST_F(ListOnScreen, MakesNoMoreCellsInAdvanceThanAnyViewShows) {
    Object list = Show(R"({"components": [{"class": "UIListView", "m_CellTemplates": ["T/Cell"]}], "children": [
        {"name": "Cell", "components": [{"class": "UIListCell", "m_PrecreateCount": 1000000000}]}]})");
    EXPECT_LE(list->GetAllInChildren<UIListCell>(true).size(), 1001u);
}

TEST_F(ListOnScreen, IsLaidOutWhileItsWindowHasNoSizeYet) {
    Layer->Placement().SetLocalScale({});
    Open(10);
    Layer->Placement().SetLocalScale(engine::Vector3::One);
    Step();
    ExpectCellsOfTheView();
}

TEST_F(ListOnScreen, FollowsTheFingerAsFarOnACoarsePicture) {
    auto& screen = engine::Single<engine::Screen>();
    screen.FullScreen = true;
    screen.DisplayHeight = 2 * screen.Height;
    Open(10);
    BeginDrag();
    DragTo(0, 50);
    EXPECT_EQ(PlaceOf(2), 50);
}

TEST_F(ListOnScreen, AHundredThousandItemsNeedOnlyTheCellsInView) {
    Open(100'000);
    ExpectCellsOfTheView();
    BeginDrag();
    DragTo(0, 100);
    EXPECT_EQ(PlaceOf(2), 50);
    DragTo(0, 300);
    TouchUp();
    for (int frame = 0; frame < 150; ++frame) {
        Step();
        ExpectCellsOfTheView();
    }
    EXPECT_GT(List->GetMinLine(), 10);
    EXPECT_EQ(List->selectedIndex(), -1);

    RunScript("list:JumpTo('item50000')");
    Step();
    EXPECT_EQ(PlaceOf(50'000), 0);
    EXPECT_NEAR(List->scrollBar->Value(), 0.5f, 0.001f);
    BeginDrag();
    for (float y = -70; y > -600; y -= 70) {
        DragTo(0, y);
        ExpectCellsOfTheView();
    }
    Step(100);
    TouchUp();

    RunScript("list:AddDataList({'a', 'b'}) list:LookAt(1e9, true)");
    Step();
    EXPECT_EQ(PlaceOf(100'001), 300);
    EXPECT_EQ(List->selectedIndex(), 100'001);
    ExpectCellsOfTheView();
}

TEST_F(ListOnScreen, APullPastAnEndIsReportedOnceAndSpringsBackWithoutSpeed) {
    Open(10, R"("m_Inertia": false,)");
    RunScript("list:SetUpScrollCallback(Listen 'up') list:SetDownScrollCallback(Listen 'down')");
    BeginDrag();
    DragTo(0, -100);
    DragTo(0, -200 / 1.5f);
    EXPECT_EQ(PlaceOf(0), 86);
    TouchUp();
    Step(30);
    EXPECT_EQ(List->GetMinLine(), 0);

    BeginDrag();
    DragTo(0, 900);
    ExpectCellsOfTheView();
    TouchUp();
    Step(30);
    EXPECT_EQ(PlaceOf(9), 300);
    EXPECT_EQ(TakeCalls(), "up() down()");
}

TEST_F(ListOnScreen, AClampedListCoastsToItsEndAndNoFarther) {
    Open(12, R"("m_DragEffect": "Clamped", "m_Movement": "Horizontal",)");
    BeginDrag();
    DragTo(-100, 0);
    App.Step(0.0f);
    DragTo(-300, 0);
    TouchUp();
    Step(100);
    EXPECT_EQ(PlaceOf(11), 200);
}

// Between two pixels its letters would be blurred.
TEST_F(ListOnScreen, RestsOnWholeUnits) {
    Open(100);
    engine::Ref<engine::Transform> content = List->GetCell(0)->Placement().Parent();
    for (int framesHeld : {0, 200}) {
        BeginDrag();
        DragTo(0, 33);
        Step(framesHeld);
        TouchUp();
        Step(300);
        float rest = content->LocalPosition().y;
        EXPECT_GT(rest, 40);
        EXPECT_EQ(rest, std::round(rest)) << framesHeld;
    }
}

TEST_F(ListOnScreen, AJumpEndsWhereItLeadsHoweverFastTheListRolls) {
    Open(1000);
    BeginDrag();
    for (float y = 50; y < 400; y += 50) DragTo(0, y);
    TouchUp();
    ASSERT_GT(List->GetMinLine(), 3);
    RunScript("list:JumpToIndex(500)");
    Step(60);
    EXPECT_EQ(List->GetMinLine(), 500);
}

// A chat that is full, a shelf of three in a line, and new mail above the old.
TEST_F(ListOnScreen, StaysWithItsReaderWhateverComesAndGoesOutOfView) {
    const struct {
        int perLine;
        const char* change;
    } cases[] = {{1, "list:AddData('new') list:RemoveDataByIndex(0)"},
                 {1, "list:InsertData(0, 'new', '')"},
                 {3, "for i = 1, 3 do list:RemoveDataByIndex(0) end"},
                 {3, "list:RemoveDataByIndex(0) list:InsertData(0, 'new', '')"}};
    for (const auto& [perLine, change] : cases) {
        SCOPED_TRACE(change);
        Open(150, fmt::format(R"("m_MaxPerLine": {},)", perLine));
        RunScript("list:JumpTo('item60')");
        Step();
        for (int time = 0; time < 10; ++time) {
            float firstLine = List->GetMinLine();
            RunScript(change);
            EXPECT_EQ(List->GetMinLine(), firstLine) << "the lines stand as before until they are laid out";
            Step();
            EXPECT_EQ(PlaceOf(List->GetIndex("item60")), 0);
            ExpectCellsOfTheView();
        }
        engine::DestroyNow(&List->Host().GetInParents<engine::Panel>()->Host());
    }
}

TEST_F(ListOnScreen, ItemsAppendedAtTheEndCompleteAShortLine) {
    Open(16, R"("m_MaxPerLine": 3,)");
    RunScript("list:SetDownScrollCallback(function() list:AddDataList({'a', 'b', 'c', 'd'}) end)");
    BeginDrag();
    for (float y : {100, 200, 210}) DragTo(0, y);
    EXPECT_EQ(List->dataCount(), 20);
    ExpectCellsOfTheView();

    RunScript(R"lua(
        list:SetDownScrollCallback(nil)
        list:RemoveAll()
        list:SetInitCallback(function(_, cell, data)
            Write(cell, data)
            if data == "last" then list:AddData("more") end
        end)
        list:AddDataList({1, 2, 3, "last"})
    )lua");
    Step(2);
    EXPECT_EQ(Cells().size(), 5u);
    ExpectCellsOfTheView();
}

TEST_F(ListOnScreen, CellsAreFilledOnlyWhenTheirItemIsAnother) {
    Open(20);
    const struct {
        const char *change, *fills;
    } cases[] = {
        {"list:RemoveData(1)", "1"},
        {"list:InsertData(0, 'new', '')", "2"},
        {"list:ReplaceData('item2', 'other', '')", "1"},
        {"list:SetData(15, 'far', '') list:SetData(-1, 'none', '') list:RemoveData(99)", "0"},
        {"list:Refresh()", "5"},
        {"list:RemoveAll() list:AddDataList({'new', 'item0'})", "2"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.change);
        RunScript(std::string("fills = 0 ") + c.change);
        Step();
        EXPECT_EQ(RunScript("return tostring(fills)"), c.fills);
        ExpectCellsOfTheView();
    }
    EXPECT_EQ(List->scrollBar->Value(), 0);
}

TEST_F(ListOnScreen, AnItemChangedOutOfViewComesBackChanged) {
    Open(20);
    List->JumpToLine(16);
    Step();
    List->SetData(15, "changed", "");
    List->JumpToLine(15);
    Step();
    ExpectCellsOfTheView();
    List->JumpToLine(16);
    Step();
    List->SetData(15, "again", "");
    List->JumpToLine(15);
    Step();
    ExpectCellsOfTheView();
}

TEST_F(ListOnScreen, AnItemChangedInViewGetsTheRoomThatItNeeds) {
    Open(5);
    List->onInit = [](const auto&, const engine::Ref<UIListCell>& cell, const engine::Value& data) {
        cell->Host().Get<engine::Label>()->SetHeight(data == engine::Value("tall") ? 150 : 100);
    };
    for (auto [change, place] : {std::pair("list:SetData(0, 'tall', '')", 150), {"list:SetData(0, 'low', '')", 100}}) {
        RunScript(change);
        Step();
        EXPECT_EQ(PlaceOf(1), place);
    }
    List->onInit = [](const auto&, const engine::Ref<UIListCell>& cell, const engine::Value&) {
        cell->Host().Get<engine::Label>()->SetHeight(60);
    };
    RunScript("list:Refresh()");
    Step();
    EXPECT_EQ(PlaceOf(2), 120);
}

TEST_F(ListOnScreen, TheWheelRollsItToItsEndsAndNoFarther) {
    auto& input = engine::Single<engine::Input>();
    for (auto [settings, linesInView] : {std::pair("", 4.0f),
                                         {R"("m_Inertia": false, "m_DragEffect": "Clamped",)", 4.0f},
                                         {R"("m_Movement": "Horizontal",)", 3.0f}}) {
        SCOPED_TRACE(settings);
        Open(10, settings);
        input.MouseMove(Middle + Grip);
        Step();
        for (auto [turns, firstLine] : {std::pair(-1.0f, 1.0f), {-20.0f, 10 - linesInView}, {20.0f, 0.0f}}) {
            input.TurnWheel(turns);
            for (int frame = 0; frame < 30; ++frame) {
                Step();
                EXPECT_GE(List->GetMinLine(), 0);
                EXPECT_LE(List->GetMaxLine(), 10);
            }
            EXPECT_EQ(List->GetMinLine(), firstLine);
        }
        engine::DestroyNow(&List->Host().GetInParents<engine::Panel>()->Host());
    }
}

TEST_F(ListOnScreen, AFastWheelLeavesNoGapBehindALowLastItem) {
    Open(5);
    List->onInit = [](const auto&, const engine::Ref<UIListCell>& cell, const engine::Value& data) {
        cell->Host().Get<engine::Label>()->SetHeight(data == engine::Value("item4") ? 20 : 110);
    };
    RunScript("list:Refresh()");
    Step(2);
    List->OnScroll(-3);
    Step(60);
    EXPECT_EQ(PlaceOf(4), 380);
}

TEST_F(ListOnScreen, AppearsAlsoInAPanelThatItIsHungIntoLater) {
    Open(10);
    auto window = List->Host().GetInParents<engine::Panel>();
    Object other =
        Show(R"({"components": [{"class": "Panel", "Clipping": "Hard", "BaseRegion": [500, 0, 300, 400]}]})");
    List->Placement().SetParent(nullptr, engine::Attaching::KeepLocal);
    engine::DestroyNow(window);
    Step();
    List->Placement().SetParent(&other->Placement(), engine::Attaching::KeepLocal);
    Step();
    ExpectCellsOfTheView();
    EXPECT_EQ(List->Placement().LocalPosition(), engine::Vector3(350, 200, 0));
}

TEST_F(ListOnScreen, CanTakeItsOwnPanelIntoItself) {
    Open(5);
    engine::Ref<engine::Transform> panel = List->Placement().Parent();
    List->Placement().SetParent(&Layer->Placement());
    panel->SetParent(&List->Placement());
    panel->SetLocalPosition({50, 0, 0});
    EXPECT_EQ(List->Placement().LocalPosition(), engine::Vector3(-150, 200, 0));
}

TEST_F(ListOnScreen, ItemsCompareAsInScripts) {
    Open(0);
    EXPECT_EQ(RunScript(R"lua(
        local byId = {__eq = function(a, b) return a.id == b.id end}
        local plain = {}
        list:AddDataList({plain, setmetatable({id = 7}, byId), 2.5, false, LuaInt64.New(-7)})
        list:SetSelect(2, false)
        list:AddDataList(list.selectedIndexs)
        return table.concat({list:GetIndex(plain), list:GetIndex({}), list:GetIndex(setmetatable({id = 7}, byId)),
                             list:GetIndexByData(2.5), list:GetIndex(false), list:GetIndex(LuaInt64.New(-7)),
                             list:GetIndex(2)}, " ")
    )lua"),
              "0 -1 1 2 3 4 5");
}

TEST_F(ListOnScreen, ClicksSelectAsTheSettingsAllow) {
    Open(10);
    RunScript(R"lua(
        list:SetClickCallback(Listen "click") list:SetSelectedCallback(Listen "on")
        list:SetDeselectedCallback(Listen "off") list:SetSelectChangedCallback(Listen "changed")
        list:SetDisable(3)
    )lua");
    EXPECT_EQ(Click(2), "click() on(2) changed()");
    EXPECT_EQ(Click(1), "click() off(2) on(1) changed()");
    EXPECT_TRUE(List->GetCell(1)->m_SelectedState->Active());
    EXPECT_FALSE(List->GetCell(2)->m_SelectedState->Active());
    EXPECT_EQ(Click(1), "click()");
    EXPECT_EQ(Click(3), "click()");
    List->m_Cancelable = true;
    EXPECT_EQ(Click(1), "click() off(1) changed()");

    List->m_MaxSelection = 2;
    Click(2);
    Click(0);
    EXPECT_EQ(Click(1), "click()");
    List->RemoveData(0);
    EXPECT_EQ(TakeCalls(), "changed()");
    EXPECT_EQ(List->selectedIndexs(), std::vector{1});

    RunScript("list:SetClickCallback(function() list:RemoveAll() list:AddData('x') end)");
    Step();
    EXPECT_EQ(Click(0), "");
}

TEST_F(ListOnScreen, AShortDragIsNoClick) {
    Open(10);
    BeginDrag();
    TouchUp();
    EXPECT_EQ(List->selectedIndex(), -1);
}

TEST_F(ListOnScreen, CallbacksMayChangeTheListWhileItIsLaidOut) {
    Open(0, R"("m_MaxPerLine": 2,)");
    for (std::string change : {"list:RemoveData(cell.dataIndex)", "list:InsertData(0, 'first', '')", "list:RemoveAll()",
                               "for i = 1, 27 do list:RemoveData(0) end", "list:JumpToLine(9)", "list:Refresh()"}) {
        SCOPED_TRACE(change);
        RunScript(R"lua(
            list:RemoveAll()
            for i = 0, 29 do list:AddData("item" .. i) end
            local done
            list:SetInitCallback(function(_, cell, data)
                Write(cell, data)
                if data == "item3" and not done then done = true )lua" +
                  change + " end end)");
        Step(2);
        ExpectCellsOfTheView();
    }
}

TEST_F(ListOnScreen, AnItemWithoutATemplateTakesNoRoom) {
    Open(1);
    LogRecorder log;
    RunScript("list:AddData('lost', 'Big') list:AddData('next')");
    Step();
    EXPECT_TRUE(log.Has("没有指定样式为 [Big] 的ListCell。"));
    EXPECT_EQ(PlaceOf(2), 100);
}

TEST_F(ListOnScreen, ACellThatEndsAsItWakesCostsNoOther) {
    struct Mayfly final : engine::Component {
        void Awake() override { engine::DestroyNow(&Host()); }
    };
    for (bool isActive : {true, false}) {
        Open(2);
        Object pattern = MakeTemplate(R"({"components": [{"class": "BoxCollider"},
                                                         {"class": "UIListCell", "m_CellStyle": "Short"}]})");
        pattern->SetActive(isActive);
        pattern->Add<Mayfly>();
        List->AddCellPrefab(pattern);
        RunScript("list:InsertData(1, 'short', 'Short')");
        Step();
        EXPECT_EQ(PlaceOf(2), 100);
        engine::DestroyNow(&List->Host().GetInParents<engine::Panel>()->Host());
    }
}

TEST_F(ListOnScreen, CellsStandInTheirLineAsAlignmentAndPivotSay) {
    Open(2, R"("m_MaxPerLine": 2,)");
    // 100 by 100, and 60 by 40 with its padding.
    List->onInit = [](const auto&, const engine::Ref<UIListCell>& cell, const engine::Value& data) {
        bool isSmall = data == engine::Value("item1");
        cell->Host().Get<engine::Label>()->SetSize(isSmall ? 50 : 100, isSmall ? 20 : 100);
        cell->padding = isSmall ? engine::Vector4(4, 8, 6, 12) : engine::Vector4();
    };
    using Movement = UIListView::Movement;
    using Alignment = UIListView::Alignment;
    const struct {
        Movement movement;
        Alignment alignment;
        engine::Pivot pivot;
        engine::Vector3 large, small;
    } cases[] = {
        {Movement::Vertical, Alignment::Left, engine::Pivot::TopRight, {0, 0}, {104, -8}},
        {Movement::Vertical, Alignment::Center, engine::Pivot::Left, {70, 0}, {174, -38}},
        {Movement::Vertical, Alignment::Bottom, engine::Pivot::Bottom, {140, 0}, {244, -68}},
        {Movement::Horizontal, Alignment::Middle, engine::Pivot::Bottom, {0, -130}, {24, -238}},
        {Movement::Horizontal, Alignment::Right, engine::Pivot::TopRight, {0, -260}, {44, -368}},
    };
    for (const auto& c : cases) {
        List->m_Movement = c.movement;
        List->m_Alignment = c.alignment;
        List->m_CellPivot = c.pivot;
        RunScript("list:RemoveAll() list:AddDataList({'item0', 'item1'})");
        Step();
        EXPECT_LT(Distance(List->GetCell(0)->Placement().LocalPosition(), c.large), 0.01f) << &c - cases;
        EXPECT_LT(Distance(List->GetCell(1)->Placement().LocalPosition(), c.small), 0.01f) << &c - cases;
    }
}

TEST_F(ListOnScreen, ACellOfAnotherStyleMeasuresItsAnchoredWidgetsAndHandsOnTheirTouches) {
    Open(3);
    Object pattern = Show(R"json({"active": false, "components": [{"class": "Widget", "Pivot": "TopLeft"},
        {"class": "UIListCell", "m_CellStyle": "Row", "m_SizeMode": "Update", "m_RequireUpdateWidgets": true}],
        "children": [{"name": "Button", "layer": "UI(2D)", "components": [{"class": "BoxCollider", "Size": [40, 40, 0]},
            {"class": "Widget", "Height": 40, "Depth": 1, "LeftAnchor": {"Target": "T", "Relative": 0},
             "TopAnchor": {"Target": "T", "Relative": 0}}]}]})json");
    List->AddCellPrefab(pattern);
    EXPECT_TRUE(Errors.Has("沒有找到BoxCollider组件。"));
    pattern->Add<engine::BoxCollider>();
    List->AddCellPrefab(pattern);
    RunScript(R"lua(
        list:SetData(0, "row", "Row")
        list:SetPressCallback(function(_, cell, target) Record "press" (list:GetData(cell), target.Name) end)
    )lua");
    Step();
    EXPECT_EQ(PlaceOf(1), 140);
    List->GetCell(0)->Host().Get<engine::Widget>()->SetHeight(60);
    Step();
    EXPECT_EQ(PlaceOf(1), 100);
    Tap({-100, 120});
    EXPECT_EQ(TakeCalls(), "press(row,Button)");
    EXPECT_EQ(List->selectedIndex(), 0);
}

TEST_F(ListOnScreen, ScriptsNameAnItemByIndexDataOrCell) {
    Open(5, R"("m_MaxSelection": 0,)");
    const std::pair<const char*, std::vector<int>> cases[] = {
        {"list:SetSelect(list:GetCellByData('item3'), false) list:SetSelect('item1', false)", {3, 1}},
        {"list:SetSelectByData('item4', false) list:Deselect(list:GetCell(3), false)", {1, 4}},
        {"list:SetSelect(nil, false) list:Deselect('none', false) list:HandleClick(nil, nil)", {1, 4}},
        {"list:RemoveData('item0') list:Deselect(list:GetIndex(list:GetCell(3)), false)", {0}},
        {"list:DeselectByData('item1', false) list:LookAtByData('item3', true)", {2}},
    };
    for (const auto& [script, selected] : cases) {
        RunScript(script);
        EXPECT_EQ(List->selectedIndexs(), selected) << script;
    }
}

TEST_F(ListOnScreen, AnEmptyListBearsEverythingAndOneThatFitsMayRefuseDrags) {
    Open(0, R"("m_DisableDragIfFits": true,)");
    RunScript("list:LookAt(3, true) list:JumpTo('none') list:RemoveAll() list:Refresh() list:AddDataList(nil)");
    Step();
    EXPECT_EQ(RunScript("return list.checksum, list:GetMinLine(), list:GetMaxLine()"), "0, 0, 0");
    for (auto [script, place] : {std::pair("list:AddDataList({1, 2, 3, 4})", 100), {"list:AddData(5)", 70}}) {
        RunScript(script);
        Step(2);
        BeginDrag();
        DragTo(0, 20);
        EXPECT_EQ(PlaceOf(1), place);
        TouchUp();
    }
}

TEST_F(ListOnScreen, AListFillsThePanelsWindowWhereverThatIs) {
    Open(20);
    auto panel = List->Host().GetInParents<engine::Panel>();
    // The second time the list is on the panel's own object.
    for (int round = 0; round < 2; ++round) {
        for (float height : {400, 800, 200}) {
            panel->SetBaseRegion(panel->BaseRegion() + engine::Vector4(0, 0, 0, height - panel->Height()));
            Step(2);
            engine::Vector3 corner = Layer->Placement().ToLocal(List->GetCell(0)->Placement().Position());
            EXPECT_LT(Distance(corner, engine::Vector3(-150, height / 2)), 0.01f) << round;
            EXPECT_NEAR(List->GetMaxLine(), height / 100, 0.01f);
            EXPECT_TRUE(List->GetCell(int(height / 100) - 1));
        }
        engine::DestroyNow(List);
        List = panel->Host().Add<UIListView>();
        List->AddCellPrefab(panel->Host().Find("Cell"));
        CallLua("Take", {List, 20});
    }
}
