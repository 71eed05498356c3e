#include "ui/panel_manager.h"

#include <gtest/gtest.h>

#include "core/constants.h"
#include "engine/input/screen.h"
#include "tests/support/cameras.h"
#include "tests/support/panels.h"
#include "tests/ui/panel_ids.h"
#include "ui/base_lua.h"
#include "ui/panel_jump_manager.h"
#include "ui/root_ui.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"

using engine::Ref;
using engine::SceneObject;
using Ids = std::vector<int>;

namespace {

constexpr int Skills = ENUM_PANEL_SKILLPANEL, Way = ENUM_PANEL_GETWAYPANEL, Tip = ENUM_PANEL_ITEMTOOLTIPSPANEL;

class PanelManager : public testing::Test, protected PanelShell {
 protected:
    PanelManager() { AddPanels({{Main, "Main"}, {Bag, "Bag"}, {Skills, "Skill"}, {Way, "Way"}, {Tip, "Tip"}}); }
};

}  // namespace

TEST_F(PanelManager, TellsTheModuleOfAPanelEachStepOfItsLife) {
    const struct {
        const char* step;
        const char* calls;
    } steps[] = {
        {"Ioo.PanelManager:CreatePanel(112, true, {7}, -1)",
         "Bag.Awake() Bag.OnEnable() Bag.functionParameter(7) Bag.Start() RedHintMng.RefreshPanelRedHintsState(112) "
         "Event.DispatchEvent(UIEvent.OnPanelOpened,112)"},
        {"Ioo.PanelManager:CreatePanel(112, true, {8}, -1)", ""},
        {"Ioo.PanelManager:DisablePanel(112, -1, true)",
         "Bag.OnDisable() Event.DispatchEvent(UIEvent.OnPanelClosed,112)"},
        {"Ioo.PanelManager:CreatePanel(112, false, {9}, -1)",
         "Bag.OnEnable() Bag.functionParameter(9) RedHintMng.RefreshPanelRedHintsState(112) "
         "Event.DispatchEvent(UIEvent.OnPanelOpened,112)"},
        {"Ioo.PanelManager:CreatePanel(115, false, nil, -1)",
         "Skill.Awake() Skill.OnEnable() Skill.Start() Skill.OnDisable() RedHintMng.RefreshPanelRedHintsState(115) "
         "Event.DispatchEvent(UIEvent.OnPanelOpened,115)"},
    };
    for (const auto& [step, calls] : steps) {
        RunScript(step);
        App.Step(30);
        EXPECT_EQ(TakeCalls(), calls) << step;
    }
    EXPECT_EQ(Panels->GetPanel(Bag)->Placement().Parent(), Panels->GuiCamera());
}

TEST_F(PanelManager, PutsAPanelInItsPlaceAlsoWhileAllAreHidden) {
    auto root = Panels->GuiCamera();
    root->Host().SetActive(false);
    Create(Bag);
    EXPECT_EQ(Panels->GetPanel(Bag)->Placement().Parent(), root);
}

TEST_F(PanelManager, AsksThePanelOnTopToCloseWhenTheBackKeyIsPressed) {
    RunScript("Module('ParameterToMessageTextBox', 'ShowExitGamePanel')");
    auto pressBack = [this] {
        TakeCalls();
        Panels->DealEscapeEvent();
        return TakeCalls();
    };
    Create(Bag);
    Create(Skills);
    EXPECT_EQ(pressBack(), "Skill.OnCloseClick()");
    Panels->DisablePanel(Skills, -1, true);
    EXPECT_EQ(pressBack(), "Bag.OnCloseClick()");
    Panels->DisablePanel(Panels->GetPanel(Bag));
    EXPECT_EQ(pressBack(), "ParameterToMessageTextBox.ShowExitGamePanel()");
    Create(Way, false);
    EXPECT_EQ(pressBack(), "Way.OnCloseClick()");
}

TEST_F(PanelManager, HidesWhatAnOpenPanelDoesNotWantBesideIt) {
    auto displays = SceneObject::Create("HUD");
    displays->Add<RootUIHUD>();
    bool hasBorder = true;
    Panels->UpdateBorder = [&](bool allowed) { hasBorder = allowed; };
    Scene->SetIsInGame(true);
    PanelRow(Bag).isSecondPanel = PanelRow(Skills).isSecondPanel = 1;
    PanelRow(Bag).RelationWithMainPanel = PanelRow(Bag).RelationWithHud = PanelRow(Bag).IsShowBorder = 0;

    Create(Main);
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
    EXPECT_FALSE(displays->Active());
    EXPECT_FALSE(hasBorder);
    EXPECT_TRUE(Panels->HasSecondPanelOpened());

    // The main panel may stand beside this one.
    Create(Skills);
    EXPECT_EQ(Open(), (Ids{Main, Skills}));
    EXPECT_TRUE(displays->Active());
    EXPECT_TRUE(hasBorder);
}

TEST_F(PanelManager, ClosesTheTooltipWithItsPanel) {
    Panels->ToolTipPanelID = Bag;
    // The bag, to which the tooltip belongs, is not shown.
    Create(Tip);
    EXPECT_EQ(Open(), Ids{});
    Create(Bag);
    Create(Tip);
    TakeCalls();
    Panels->DisablePanel(Bag, -1, true);
    EXPECT_EQ(TakeCalls(),
              "Tip.OnDisable() Event.DispatchEvent(UIEvent.OnPanelClosed,168) Bag.OnDisable() "
              "Event.DispatchEvent(UIEvent.OnPanelClosed,112)");
}

TEST_F(PanelManager, HidesOrDestroysManyPanelsAtOnce) {
    constexpr int Change = ENUM_PANEL_CHANGELOADINGPANEL;
    AddPanels({{Main, "Main"}, {Bag, "Bag"}, {Change, "Change"}});
    const struct {
        std::string call;
        Ids open, existing;
        bool isAnnounced;
    } cases[] = {{"DisableAllPanelsExceptThis(109, 110)", {Main, Change}, {Main, Change, Bag}, false},
                 {"DestroyAllPanelsExceptChangeLoadingPanel()", {Change}, {Change}, true},
                 {"DestroyAllPanel()", {}, {}, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.call);
        for (int panelID : {Main, Change, Bag}) Create(panelID);
        Ref<SceneObject> bag = Panels->GetPanel(Bag);
        TakeCalls();
        RunScript("Ioo.PanelManager:" + c.call);
        App.Step();
        EXPECT_EQ(Open(), c.open);
        EXPECT_EQ(Panels->GetOpenedPanelIds(), c.existing);
        EXPECT_EQ(TakeCalls().find("OnPanelClosed,112") != std::string::npos, c.isAnnounced);
        EXPECT_EQ(!bag, c.isAnnounced);
    }
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
}

// The bag opens a panel and is left for the skills; each panel that may come back does so in its old state.
TEST_F(PanelManager, BringsPanelsBackWhenTheOneThatTookTheirPlaceCloses) {
    RunScript("Module('Bag', 'GetJumpCloseData SetJumpCloseData', 'page 3')");
    PanelRow(Bag).isSecondPanel = PanelRow(Skills).isSecondPanel = 1;
    PanelRow(Bag).JumpSave = CPanelJumpManager::SaveJumpMode::SameScene;
    Create(Bag);
    Create(Way, true, Bag);
    Create(Skills);
    EXPECT_EQ(Open(), Ids{Skills});
    TakeCalls();
    Panels->DisablePanel(Skills, -1, true);
    EXPECT_EQ(Open(), Ids{Bag});
    EXPECT_EQ(TakeCalls().rfind("Bag.SetJumpCloseData(page 3) Bag.OnEnable()", 0), 0);

    // Panels that were opened from each other in a circle.
    CPanelJumpManager jumps(*Panels);
    jumps.DealOpenPanelJumpData(2, 1);
    jumps.DealOpenPanelJumpData(3, 2);
    jumps.DealOpenPanelJumpData(1, 3);
    EXPECT_EQ(jumps.GetRelatedPanelIDsByCausePanelID(1), (Ids{2, 3, 1}));
}

TEST_F(PanelManager, ReopensPanelsAfterAChangeOfTheScene) {
    RunScript("Module('Bag', 'GetJumpCloseData SetJumpCloseData', 'page 3')");
    PanelRow(Bag).JumpSave = PanelRow(Skills).JumpSave = CPanelJumpManager::SaveJumpMode::ChangeScene;
    for (int panelID : {Main, Bag, Skills, Way}) Create(panelID);
    Panels->DisablePanel(Skills, -1, true);
    Panels->DestroyAllPanelsExceptThis(Main);
    App.Step();
    EXPECT_EQ(Panels->GetOpenedPanelIds(), Ids{Main});
    TakeCalls();

    int told = 0;
    Panels->JumpMng->AfterLoadSceneOpenPanels([&] { ++told; });
    EXPECT_EQ(TakeCalls(), "Bag.SetJumpCloseData(page 3)");
    // A panel that is asked for meanwhile is waited for too, while the other one is on its way.
    Panels->CreatePanel(Way, true);
    Panels->CreatePanel(Bag, false);
    EXPECT_EQ(told, 0);
    App.Step(30);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Open(), (Ids{Main, Bag, Way}));
    EXPECT_FALSE(Panels->JumpMng->IsLoadingJumpPanels);
}

TEST_F(PanelManager, GoesOnAfterAPanelThatCannotBeCreated) {
    EXPECT_ANY_THROW(RunScript("Ioo.PanelManager:CreateWholePanel(nil)"));
    PanelRow(Bag).JumpSave = CPanelJumpManager::SaveJumpMode::ChangeScene;
    Create(Bag);
    Panels->DestroyAllPanelsExcepts({});
    App.Step();
    auto empty = std::make_shared<CAssetManifest>();
    std::string bundle = AssetPath::GetAssetBundleName("AllPrefabs/UI/Bag");
    WriteBundle(bundle, "Other.prefab", "{}");
    AddEntry(*empty, bundle)->Hash = "empty";
    Assets->SaveAssetData(empty, nullptr);

    int told = 0;
    Panels->JumpMng->AfterLoadSceneOpenPanels([&] { ++told; });
    App.Step(20);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(Panels->JumpMng->IsLoadingJumpPanels);
    CPanelManager::Queue(std::make_shared<CPanelManager::PanelData>(
        Bag, true, nullptr, -1, [&](const Ref<SceneObject>& panel) { told += panel ? 100 : 10; }));
    App.Step(20);
    EXPECT_EQ(told, 11);

    AddPanels({{Bag, "Bag"}});
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
}

// Nobody answers for a template whose bundle is unknown.
TEST_F(PanelManager, GivesUpAPanelThatNeverComes) {
    PanelRow(Bag).JumpSave = CPanelJumpManager::SaveJumpMode::ChangeScene;
    Create(Bag);
    Panels->DestroyAllPanelsExcepts({});
    Install({});
    int told = 0;
    Panels->JumpMng->AfterLoadSceneOpenPanels([&] { ++told; });
    App.Step(20, 0.1f);
    EXPECT_EQ(told, 1);
    App.Step(200, 0.1f);
    EXPECT_FALSE(Panels->JumpMng->IsLoadingJumpPanels);

    Install({"AllPrefabs/UI/Bag"});
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
    EXPECT_EQ(told, 1);
}

TEST_F(PanelManager, TakesANewRequestAsSoonAsTheQueueHasGivenAPanelUp) {
    Install({});
    Panels->CreatePanel(Bag, true);
    App.Step(25, 0.1f);
    Install({"AllPrefabs/UI/Bag"});
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
}

TEST_F(PanelManager, RemembersTheRightPanelsWhenTheSceneChangesBeforeAllAreBack) {
    PanelRow(Bag).JumpSave = PanelRow(Skills).JumpSave = PanelRow(Way).JumpSave =
        CPanelJumpManager::SaveJumpMode::ChangeScene;
    Create(Bag);
    Create(Skills);
    Panels->DestroyAllPanelsExcepts({});
    Install({"AllPrefabs/UI/Main", "AllPrefabs/UI/Skill", "AllPrefabs/UI/Way"});
    Panels->JumpMng->AfterLoadSceneOpenPanels(nullptr);
    App.Step(50, 0.1f);
    Create(Way);
    Create(Main);
    ASSERT_EQ(Open(), (Ids{Skills, Way, Main}));
    Panels->DisablePanel(Skills, -1, true);

    // A panel that was asked for in the old scene can be asked for again.
    Panels->DestroyAllPanelsExcepts({});
    Create(Main);
    EXPECT_EQ(Open(), Ids{Main});
    // The loading lasts longer than the old scene would have waited for the bag.
    App.Step(300, 0.1f);
    AddPanels({{Bag, "Bag"}, {Skills, "Skill"}, {Way, "Way"}});
    Panels->JumpMng->AfterLoadSceneOpenPanels(nullptr);
    App.Step(30);
    EXPECT_EQ(Open(), (Ids{Main, Way, Bag}));
    EXPECT_FALSE(Panels->JumpMng->IsLoadingJumpPanels);
}

TEST_F(PanelManager, KnowsTheWayBackThroughSevenJumps) {
    constexpr int First = 301, Last = 309;
    std::vector<std::pair<int, std::string>> panels;
    for (int id = First; id <= Last; ++id) panels.emplace_back(id, "P" + std::to_string(id));
    AddPanels(panels);
    for (int id = First; id <= Last; ++id) {
        PanelRow(id).isSecondPanel = 1;
        PanelRow(id).JumpSave = CPanelJumpManager::SaveJumpMode::SameScene;
        Create(id);
    }
    for (int id = Last; id > First; --id) {
        ASSERT_EQ(Open(), Ids{id});
        Panels->DisablePanel(id, -1, true);
    }
    EXPECT_EQ(Open(), Ids{});
}

TEST_F(PanelManager, CreatesAPanelAgainThatDestroyedItselfAsItStarted) {
    RunScript("function Bag.Start() Bag.Start = nil Ioo.PanelManager:DestroyPanel(112) end");
    Create(Bag);
    EXPECT_FALSE(Panels->IsExistsPanel(Bag));
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
}

TEST_F(PanelManager, LeavesAPanelClosedThatWasClosedBeforeItHadStarted) {
    int opened = 0, closed = 0;
    Panels->PanelOpenEvent = [&](int) { ++opened; };
    Panels->PanelCloseEvent = [&](int) { ++closed; };
    const std::string closes = "Ioo.PanelManager:DisablePanel(112, -1, true) ";
    const struct {
        const char* moment;
        std::function<bool()> hasCome;
        std::string script;
        int announced;
    } cases[] = {
        {"queued", [] { return true; }, "", 0},
        {"being built", [this] { return Panels->m_CreatePanelFinish.Contains(Bag); }, "", 0},
        {"there", [this] { return Panels->IsExistsPanel(Bag); }, "", 1},
        {"waking up", nullptr, "function Bag.Awake() " + closes + "end", 1},
        {"starting", nullptr, "function Bag.Start() " + closes + "end", 1},
    };
    for (const auto& [moment, hasCome, script, announced] : cases) {
        SCOPED_TRACE(moment);
        RunScript(script);
        Panels->CreatePanel(Bag, true);
        for (int frame = 0; hasCome && !hasCome() && frame < 100; ++frame) App.Step();
        if (hasCome) RunScript(closes);
        EXPECT_FALSE(hasCome && Panels->IsOpenPanel(Bag));
        App.Step(30);
        EXPECT_EQ(Open(), Ids{});
        EXPECT_EQ(opened, announced);
        EXPECT_EQ(closed, announced);

        AddPanels({{Bag, "Bag"}});
        Create(Bag);
        EXPECT_EQ(Open(), Ids{Bag});
        EXPECT_EQ(opened, announced + 1);
        Panels->DestroyPanel(Bag);
        opened = closed = 0;
    }
}

TEST_F(PanelManager, AnnouncesAnOpeningOnceThatIsAskedForAsThePanelStarts) {
    int opened = 0;
    Panels->PanelOpenEvent = [&](int) { ++opened; };
    for (const char* opens : {"CreatePanel(112, true, {7}, -1)", "EnablePanel(112, 7, -1)"}) {
        SCOPED_TRACE(opens);
        opened = 0;
        Panels->CreatePanel(Bag, false);
        while (!Panels->IsExistsPanel(Bag)) App.Step();
        RunScript(std::string("Ioo.PanelManager:") + opens);
        App.Step(30);
        EXPECT_EQ(Open(), Ids{Bag});
        EXPECT_EQ(opened, 1);
        Panels->DestroyPanel(Bag);
    }
}

TEST_F(PanelManager, CreatesAPanelAsItWasAskedForLast) {
    std::string told;
    auto ask = [&](bool isShown, int parameter, const char* name) {
        auto request = std::make_shared<CPanelManager::PanelData>(Bag, isShown, parameter, -1);
        if (name) request->CreateFinish = [&told, name](const Ref<SceneObject>& panel) { told += panel ? name : "-"; };
        CPanelManager::Queue(request);
    };
    ask(false, 1, "first");
    while (!Panels->m_CreatePanelFinish.Contains(Bag)) App.Step();
    ASSERT_FALSE(Panels->IsExistsPanel(Bag));
    ask(false, 2, "second");
    // A request to have the panel made ahead of time takes it from nobody who waits for it.
    ask(true, 3, nullptr);
    App.Step(30);
    EXPECT_EQ(Open(), Ids{Bag});
    EXPECT_EQ(Panels->GetPanel(Bag)->Get<BaseLua>()->PanelParameter.Get<int>(), 3);
    EXPECT_EQ(told, "second");
    ask(true, 4, "third");
    EXPECT_EQ(told, "secondthird");
}

// The client makes its panels ahead of time while the scripts want to tell something in one of them.
TEST_F(PanelManager, ShowsAPanelThatSomebodyElseHasMadeAheadOfTime) {
    PanelRow(Skills).JumpSave = CPanelJumpManager::SaveJumpMode::ChangeScene;
    Create(Skills);
    Panels->DestroyAllPanelsExceptThis(Main);
    App.Step();
    for (bool isBringingBack : {false, true}) {
        for (const char* wishes : {"show(true) show(false)", "show(false) show(true)"}) {
            SCOPED_TRACE(wishes);
            if (isBringingBack) Panels->JumpMng->AfterLoadSceneOpenPanels(nullptr);
            ASSERT_EQ(Panels->JumpMng->IsLoadingJumpPanels, isBringingBack);
            RunScript(std::string("function show(isShown) Ioo.PanelManager:CreatePanel(112, isShown, {'kicked'}, -1) "
                                  "end ") +
                      wishes);
            App.Step(30);
            EXPECT_TRUE(Panels->IsOpenPanel(Bag));
            Panels->DestroyPanel(Bag);
            Panels->DestroyAllPanelsExcepts({});
        }
    }
}

TEST_F(PanelManager, HasAPanelReadyThatWasShownAndClosedWhileItWasMadeAheadOfTime) {
    for (const char* wishes : {"show(false) show(true)", "show(true) show(false)"}) {
        SCOPED_TRACE(wishes);
        RunScript(std::string("function show(isShown) Ioo.PanelManager:CreatePanel(112, isShown, nil, -1) end ") +
                  wishes + " Ioo.PanelManager:DisablePanel(112, -1, true)");
        App.Step(30);
        EXPECT_TRUE(Panels->IsExistsPanel(Bag));
        EXPECT_FALSE(Panels->IsOpenPanel(Bag));
        Panels->DestroyPanel(Bag);
    }
}

TEST_F(PanelManager, ShowsAPanelAlsoWhenALoadingStepBeginsBeforeItsTurn) {
    Panels->CreatePanel(Bag, true);
    Scene->GetSceneResLoadMng()->SetLoadProgress(
        {CLoadProgress::ECompnentType::TypeHasNoProgressBar, 0, nullptr, CSceneResourceLoad::ELoadType::TypeUIPrefab},
        CSceneResourceLoad::ELoadSpeedLevel::TypeSingleFile);
    App.Step(30);
    EXPECT_EQ(Open(), Ids{Bag});
}

TEST_F(PanelManager, ShowsOfTwoPanelsThatShutEachOtherOutTheOneAskedForLast) {
    constexpr int Film = ENUM_PANEL_MOVIEPLOTPANEL;
    AddPanels({{Main, "Main"}, {Bag, "Bag"}, {Skills, "Skill"}, {Way, "Way"}, {Film, "Film"}});
    for (int panelID : {Bag, Skills, Film}) PanelRow(panelID).isSecondPanel = 1;
    const struct {
        const char* moment;
        Ids existing, asked, open;
    } cases[] = {
        {"both load", {}, {Skills, Bag}, {Bag}},
        {"one is there", {Bag}, {Skills, Bag}, {Bag}},
        {"the other is there", {Skills}, {Skills, Bag}, {Bag}},
        {"back again", {}, {Bag, Skills, Bag}, {Bag}},
        {"beside each other", {}, {Bag, Way}, {Bag, Way}},
        {"a film", {Bag}, {Film, Bag}, {Film}},
    };
    for (const auto& [moment, existing, asked, open] : cases) {
        SCOPED_TRACE(moment);
        for (int panelID : existing) Create(panelID, false);
        for (int panelID : asked) Panels->CreatePanel(panelID, true);
        App.Step(60);
        EXPECT_EQ(Open(), open);
        for (int panelID : Panels->GetOpenedPanelIds()) Panels->DestroyPanel(panelID);
    }

    // A panel that is open already is asked for too.
    Create(Bag);
    Panels->CreatePanel(Skills, true);
    Panels->CreatePanel(Bag, true);
    App.Step(30);
    EXPECT_EQ(Open(), Ids{Bag});
}

TEST_F(PanelManager, BringsAPanelBackThatWasStillOnItsWayWhenAnotherWasAskedFor) {
    for (int panelID : {Bag, Skills, Way}) {
        PanelRow(panelID).isSecondPanel = 1;
        PanelRow(panelID).JumpSave = CPanelJumpManager::SaveJumpMode::SameScene;
    }
    RunScript("Module('Bag', 'GetJumpCloseData SetJumpCloseData', 'page 3')");
    const struct {
        const char* moment;
        int framesBefore, framesOpen;
    } cases[] = {{"a player in a hurry", 0, 30}, {"both load", 0, 0}, {"a pause", 30, 30}};
    for (const auto& [moment, framesBefore, framesOpen] : cases) {
        SCOPED_TRACE(moment);
        RunScript("Ioo.PanelManager:CreatePanel(112, true, {page = 2}, -1)");
        App.Step(framesBefore);
        Panels->CreatePanel(Skills, true);
        App.Step(framesOpen);
        EXPECT_EQ(Open(), framesOpen > 0 ? Ids{Skills} : Ids{});
        TakeCalls();
        Panels->DisablePanel(Skills, -1, true);
        App.Step(30);
        EXPECT_EQ(Open(), Ids{Bag});
        std::string calls = TakeCalls();
        EXPECT_EQ(calls.find("Bag.functionParameter") != std::string::npos, framesBefore == 0) << calls;
        EXPECT_EQ(calls.find("Bag.SetJumpCloseData") != std::string::npos, framesBefore > 0) << calls;
        for (int panelID : Panels->GetOpenedPanelIds()) Panels->DestroyPanel(panelID);
    }
}

TEST_F(PanelManager, BringsBackThePanelThatWasSeenAndNotOneThatWasStillOnItsWay) {
    for (int panelID : {Bag, Skills, Way}) {
        PanelRow(panelID).isSecondPanel = 1;
        PanelRow(panelID).JumpSave = CPanelJumpManager::SaveJumpMode::SameScene;
    }
    Create(Bag);
    Panels->CreatePanel(Skills, true);
    for (const Ids& after : {Ids{Bag}, Ids{}}) {
        Create(Way);
        Panels->DisablePanel(Way, -1, true);
        App.Step(30);
        EXPECT_EQ(Open(), after);
        Panels->DisablePanel(Bag, -1, true);
    }
}

TEST_F(PanelManager, ShowsOneOfTwoPanelsThatShutEachOtherOutAlsoWhenAThirdOpensItAsItCloses) {
    for (int panelID : {Bag, Skills, Way}) {
        PanelRow(panelID).isSecondPanel = 1;
        Create(panelID, false);
    }
    RunScript("function Bag.OnDisable() Ioo.PanelManager:CreatePanel(115, true, nil, -1) end");
    for (const char* opens : {"CreatePanel(170, true, nil, -1)", "EnablePanel(170, nil, -1)"}) {
        Create(Bag);
        RunScript(std::string("Ioo.PanelManager:") + opens);
        EXPECT_EQ(Open(), Ids{Skills}) << opens;
    }
}

// A panel that comes back by itself is no new wish.
TEST_F(PanelManager, ShowsAPanelAlsoWhenItsOpenerClosesMeanwhile) {
    for (int panelID : {Bag, Skills, Way}) {
        PanelRow(panelID).isSecondPanel = 1;
        PanelRow(panelID).JumpSave = CPanelJumpManager::SaveJumpMode::SameScene;
    }
    Create(Bag);
    Create(Skills);
    Panels->CreatePanel(Way, true);
    Panels->DisablePanel(Skills, -1, true);
    App.Step(30);
    EXPECT_EQ(Open(), Ids{Way});
}

TEST_F(PanelManager, SendsThePlayerOnToAnotherPanelAsItStarts) {
    for (int panelID : {Bag, Skills, Way}) {
        PanelRow(panelID).isSecondPanel = 1;
        PanelRow(panelID).JumpSave = CPanelJumpManager::SaveJumpMode::SameScene;
    }
    RunScript(R"lua(
        Module("Bag", "GetJumpCloseData")
        function opensSkills() Ioo.PanelManager:CreatePanel(115, true, nil, 112) end
        function closesSkills() Ioo.PanelManager:DisablePanel(115, -1, true) end
        function closesItself() Ioo.PanelManager:DisablePanel(112, -1, true) end
    )lua");
    Create(Skills, false);
    const struct {
        const char* start;
        // What the player sees, one after the other, while he closes what is open.
        Ids shown;
    } cases[] = {
        {"opensSkills()", {Skills, Bag, Way}},
        {"opensSkills() closesItself()", {Skills, Bag, Way}},
        {"closesItself() opensSkills()", {Skills, Way}},
        {"opensSkills() closesSkills()", {Bag, Way}},
    };
    for (const auto& [start, shown] : cases) {
        SCOPED_TRACE(start);
        RunScript(fmt::format("function Bag.Start() {} end", start));
        Create(Way);
        TakeCalls();
        Create(Bag);
        // The module may not be ready for it.
        EXPECT_EQ(TakeCalls().find("GetJumpCloseData"), std::string::npos);
        for (int panelID : shown) {
            EXPECT_EQ(Open(), Ids{panelID});
            Panels->DisablePanel(panelID, -1, true);
        }
        EXPECT_EQ(Open(), Ids{});
        Panels->DestroyPanel(Bag);
    }
}

TEST_F(PanelManager, LeavesTheBackKeyToOthersWhenAPanelClosesItselfAsItOpens) {
    RunScript("Module('ParameterToMessageTextBox', 'ShowExitGamePanel')");
    const char* const create = "CreatePanel(112, true, {7}, -1)";
    const struct {
        const char *moment, *closes, *opens;
    } cases[] = {
        {"OnEnable", "DisablePanel(112, -1, true)", create},
        {"OnEnable", "DisablePanel(112, -1, true)", "EnablePanel(112, 7, -1)"},
        {"functionParameter", "DisablePanel(112, -1, true)", create},
        {"functionParameter", "DestroyPanel(112)", create},
        {"Awake", "DestroyPanel(112)", create},
    };
    for (const auto& [moment, closes, opens] : cases) {
        SCOPED_TRACE(fmt::format("{} in {}, {}", closes, moment, opens));
        RunScript(fmt::format("function Bag.{}() Ioo.PanelManager:{} end", moment, closes));
        for (int time = 1; time <= 3; ++time) {
            RunScript(std::string("Ioo.PanelManager:") + (time == 1 ? create : opens));
            App.Step(30);
            EXPECT_EQ(Open(), Ids{});
            TakeCalls();
            Panels->DealEscapeEvent();
            EXPECT_EQ(TakeCalls(), "ParameterToMessageTextBox.ShowExitGamePanel()") << time;
        }
        Panels->DestroyPanel(Bag);
        AddPanels({{Bag, "Bag"}});
    }
}

// The bag opens, and then the skills in its place. Meanwhile a module closes or destroys one of the two.
TEST_F(PanelManager, GivesTheWorldAndTheBackKeyBackWhateverPanelsDoToEachOtherAsTheyCome) {
    auto world = AddMainCamera();
    Scene->SetMainCamera();
    for (int panelID : {Bag, Skills}) PanelRow(panelID).isSecondPanel = 1, PanelRow(panelID).IsShowMainCamera = 0;
    auto leaveTheWorld = [&](const std::string& scripts) {
        RunScript(R"lua(
            local functions = 'Awake OnEnable functionParameter Start OnDisable OnCloseClick'
            for _, panel in pairs({'Bag', 'Skill'}) do Module(panel, functions) end
            Module('ParameterToMessageTextBox', 'ShowExitGamePanel')
        )lua" + scripts);
        for (int time = 1; time <= 2; ++time) {
            for (int panelID : {Bag, Skills}) {
                RunScript(fmt::format("Ioo.PanelManager:CreatePanel({}, true, {{7}}, -1)", panelID));
                App.Step(30);
                EXPECT_EQ(world->Active(), Open().empty()) << "time " << time;
            }
            for (int panelID : {Skills, Bag}) Panels->DisablePanel(panelID, -1, true);
            EXPECT_TRUE(world->Active()) << "time " << time;
            TakeCalls();
            Panels->DealEscapeEvent();
            EXPECT_EQ(TakeCalls(), "ParameterToMessageTextBox.ShowExitGamePanel()") << "time " << time;
        }
        for (int panelID : {Bag, Skills}) Panels->DestroyPanel(panelID);
    };
    const char* const ends[] = {"DisablePanel(112, -1, true)", "DisablePanel(115, -1, true)", "DestroyPanel(112)",
                                "DestroyPanel(115)"};
    for (int frames : {0, 5}) {
        engine::Single<engine::LoadQueue>().FramesUntilAnswer = [frames](const std::string&) { return frames; };
        for (const char* moment : {"Bag.Awake", "Bag.OnEnable", "Bag.functionParameter", "Bag.Start", "Skill.Awake",
                                   "Skill.OnEnable", "Skill.functionParameter", "Skill.Start"}) {
            for (const char* end : ends) {
                for (const char* goodbye : ends) {
                    std::string scripts = fmt::format(
                        "function {}() Ioo.PanelManager:{} end function Bag.OnDisable() Ioo.PanelManager:{} end",
                        moment, end, goodbye);
                    SCOPED_TRACE(fmt::format("{}, loads of {} frames", scripts, frames));
                    leaveTheWorld(scripts);
                }
            }
        }
    }
}

TEST_F(PanelManager, GivesTheWorldBackWhenADestroyedPanelOpensItselfOnceMore) {
    auto world = AddMainCamera();
    Scene->SetMainCamera();
    PanelRow(Bag).IsShowMainCamera = 0;
    Create(Bag);
    RunScript("function Bag.OnDisable() Bag.OnDisable = nil Ioo.PanelManager:CreatePanel(112, true, nil, -1) end");
    Panels->DestroyPanel(Bag);
    App.Step(30);
    EXPECT_TRUE(world->Active() && Open().empty());
}

TEST_F(PanelManager, OpensAPanelAlsoAfterAScriptHasDestroyedItsObject) {
    auto world = AddMainCamera();
    Scene->SetMainCamera();
    PanelRow(Bag).IsShowMainCamera = 0;
    for (const char* how : {"Destroy", "DestroyNow"}) {
        Create(Bag);
        EXPECT_EQ(Open(), Ids{Bag}) << how;
        RunScript(fmt::format("Ioo.PanelManager:GetPanel(112):{}()", how));
        App.Step();
        EXPECT_TRUE(world->Active()) << how;
    }
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
}

TEST_F(PanelManager, ShowsAPanelThatClosesAsItStartsAndOpensItselfAgain) {
    auto world = AddMainCamera();
    Scene->SetMainCamera();
    PanelRow(Bag).IsShowMainCamera = 0;
    RunScript(R"lua(
        function Bag.Start() Ioo.PanelManager:DisablePanel(112, -1, true) end
        function Bag.OnDisable() Bag.OnDisable = nil Ioo.PanelManager:CreatePanel(112, true, nil, -1) end
    )lua");
    Create(Bag);
    EXPECT_EQ(Open(), Ids{Bag});
    Panels->DisablePanel(Bag, -1, true);
    EXPECT_TRUE(world->Active());
}

TEST_F(PanelManager, ShowsAPanelAlsoWhenTheOneBeforeClosesAllThatIsOpenedFromIt) {
    for (int panelID : {Bag, Skills}) PanelRow(panelID).isSecondPanel = 1;
    RunScript("function Bag.OnDisable() Ioo.PanelManager:DisablePanel(115, -1, true) end");
    for (int time = 1; time <= 2; ++time) {
        Create(Bag);
        Create(Skills);
        EXPECT_EQ(Open(), Ids{Skills}) << "time " << time;
    }
}

TEST_F(PanelManager, LetsNoPanelComeThatWasAskedForBeforeAClearing) {
    CNewSpawnPool& pool = *Scene->PoolMng->UI;
    for (const char* clearing :
         {"DestroyAllPanelsExceptThis(109)", "DestroyAllPanelsExceptChangeLoadingPanel()", "DestroyAllPanel()"}) {
        SCOPED_TRACE(clearing);
        Panels->CreatePanel(Bag, true);
        while (!Panels->m_CreatePanelFinish.Contains(Bag)) App.Step();
        ASSERT_FALSE(Panels->IsExistsPanel(Bag));
        Panels->CreatePanel(Skills, true);
        RunScript(std::string("Ioo.PanelManager:") + clearing);
        App.Step(30);
        EXPECT_EQ(Panels->GetOpenedPanelIds(), Ids{});
        EXPECT_EQ(pool.HandedOutCount(), 0u);

        // The next scene gets a bag of its own.
        Create(Bag);
        EXPECT_EQ(Open(), Ids{Bag});
        Panels->DestroyPanel(Bag);
    }
}

// Nobody answers for a template whose bundle is unknown.
TEST_F(PanelManager, LooksForAPanelAgainHoweverOftenItIsAskedFor) {
    Install({});
    for (int second = 0; second < 6; ++second) {
        if (second == 3) Install({"AllPrefabs/UI/Bag"});
        Panels->CreatePanel(Bag, true);
        App.Step(10, 0.1f);
    }
    EXPECT_EQ(Open(), Ids{Bag});
}

TEST(PanelScreen, KnowsLongScreensByTheirExactShape) {
    const struct {
        int width, height;
        bool isLong, isTwoToOne;
    } screens[] = {{2960, 1440, true, false},
                   {2436, 1125, true, false},
                   {2160, 1080, true, true},
                   {2340, 1080, false, false},
                   {1920, 1080, false, false}};
    for (const auto& [width, height, isLong, isTwoToOne] : screens) {
        engine::App app;
        engine::Single<engine::Screen>().SetSize(width, height, false);
        SceneObject::Create("Shell")->Add<CPanelManager>();
        app.Step();
        EXPECT_EQ(Constants::Instance().IsS8Resolution, isLong) << width;
        EXPECT_EQ(Constants::Instance().IsLGResolution, isTwoToOne) << width;
    }
}
