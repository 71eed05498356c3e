/*
 * Drives the debug panel, the command table of GmManager and CCloseObject inside a small engine
 * App. For the panel, messages go in through DebugUtil or the engine's log functions, frames are
 * stepped so that the panel moves them into its list, and the rows are read back from that list.
 * Buttons are worked by calling their OnClick directly. DebugPanelTest builds the window and list,
 * but a test must call Open itself, which lets it log messages before the panel exists.
 */
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/members/type_of.h"
#include "engine/preferences/preferences.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_list.h"
#include "net/candgs_msg.h"
#include "shell/debug/close_object.h"
#include "shell/debug/debug_panel.h"
#include "shell/debug/gm_manager.h"
#include "tests/support/bare_shell.h"
#include "ui/widgets/ui_list_view.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::LogKind;
using engine::Ref;
using engine::SceneObject;

namespace {

struct DebugPanelTest : testing::Test {
    engine::App App;
    Ref<SceneObject> Window = SceneObject::Create("DebugPanel");
    Ref<DebugPanel> Panel;
    Ref<UIListView> List = Window->Add<UIListView>();

    // DebugUtil is reached through static functions, so its log is closed and opened again for
    // each test. Counts such as the single row in TabsSortMessagesByKind rely on starting without
    // earlier messages.
    DebugPanelTest() {
        DebugUtil::CloseLog();
        DebugUtil::OpenLog();
    }
    // The tab test looks up the child by the name "Toggle", so each part needs one.
    Ref<SceneObject> Part(const char* name) {
        auto part = SceneObject::Create(name, &Window->Placement());
        SceneObject::Create("Toggle", &part->Placement());
        return part;
    }
    void Open() {
        Panel = Window->Add<DebugPanel>();
        Panel->m_List = List;
        // Pointers to members let one loop fill all eleven fields. This happens before the first
        // frame is stepped.
        for (auto part : {&DebugPanel::m_AllTab, &DebugPanel::m_ErrorTab, &DebugPanel::m_AssertTab,
                          &DebugPanel::m_WarningTab, &DebugPanel::m_LogTab, &DebugPanel::m_ExceptionTab,
                          &DebugPanel::m_ClearButton, &DebugPanel::m_DisableLogButton, &DebugPanel::m_TestButton,
                          &DebugPanel::m_GMButton, &DebugPanel::m_CloseButton}) {
            (*Panel).*part = Part("Part");
        }
    }
    // Counts rows up to the first nil one, so a gap would end the count early.
    int Shown() const {
        int count = 0;
        while (!List->GetData(count).IsNil()) ++count;
        return count;
    }
};

}  // namespace

TEST_F(DebugPanelTest, ShowsEveryMessageOnceWhileItFills) {
    for (int i = 0; i < 1200; ++i) DebugUtil::OnReceivedLogMessage("m", "", LogKind::Log);
    Open();
    App.Step();
    EXPECT_EQ(Shown(), 502);
    // This arrives while 698 of the 1200 messages still wait. The sum must be 1201: neither lost
    // nor shown twice.
    engine::LogText("late");
    App.Step(2);
    EXPECT_EQ(Shown(), 1201);
    // Once the list is full, a message appears without another frame.
    engine::LogText("later");
    EXPECT_EQ(Shown(), 1202);
}

TEST_F(DebugPanelTest, CanBeClearedWhileItFills) {
    for (int i = 0; i < 1200; ++i) DebugUtil::OnReceivedLogMessage("m", "", LogKind::Log);
    Open();
    App.Step();
    // Clearing must also drop the messages that are still waiting, or they would turn up beside
    // "new".
    engine::EventListener::Of(Panel->m_ClearButton)->OnClick();
    engine::LogText("new");
    App.Step(3);
    ASSERT_EQ(Shown(), 1);
    EXPECT_EQ(List->GetData(0).GetRecord<DebugUtil::Item>()->message, "new");
}

TEST_F(DebugPanelTest, TabsSortMessagesByKind) {
    Open();
    engine::LogWarning("odd");
    App.Step();
    EXPECT_EQ(Shown(), 1);
    engine::EventListener::Of(Panel->m_ErrorTab)->OnClick();
    EXPECT_TRUE(Panel->m_ErrorTab->Find("Toggle")->Active());
    EXPECT_FALSE(Panel->m_AllTab->Find("Toggle")->Active());
    // A warning logged under the error tab is stored but not shown; the warning tab then counts
    // both, 1 + 1 = 2.
    engine::LogWarning("odd");
    EXPECT_EQ(Shown(), 0);
    engine::EventListener::Of(Panel->m_WarningTab)->OnClick();
    EXPECT_EQ(Shown(), 2);

    engine::EventListener::Of(Panel->m_DisableLogButton)->OnClick();
    engine::LogError("unheard");
    EXPECT_EQ(DebugUtil::AllItems().size(), 2u);
    // The default of 7 tells a stored 0 from a missing entry.
    EXPECT_EQ(engine::Single<engine::Preferences>().GetInt("LogSwitch", 7), 0);
    engine::EventListener::Of(Panel->m_CloseButton)->OnClick();
    App.Step();
    EXPECT_FALSE(Window);
}

TEST_F(DebugPanelTest, AClickShowsTheStackTrace) {
    Open();
    engine::DateTimeOverride time(engine::DateTime(2018, 3, 5, 9, 7, 0));
    DebugUtil::OnReceivedLogMessage("lost", "here", LogKind::Error);
    App.Step();
    auto object = SceneObject::Create("Cell");
    auto label = SceneObject::Create("Content", &object->Placement())->Add<engine::Label>();
    auto cell = object->Add<UIListCell>();
    // The cell is built by hand and the list's callbacks are called directly, with index 0 naming
    // the single message.
    cell->dataIndex = 0;
    List->onInit(List, cell, List->GetData(0));
    EXPECT_EQ(label->Text(), "09:07:00.000 Error::lost");
    List->onClick(List, cell, object);
    EXPECT_EQ(label->Text(), "09:07:00.000 Error::lost\nTraceBack:\nhere");
}

TEST_F(DebugPanelTest, SwitchesTheNextStartToTheTestServerAndBack) {
    Open();
    App.Step();
    for (int expected : {1, 0}) {
        engine::EventListener::Of(Panel->m_TestButton)->OnClick();
        EXPECT_EQ(engine::Single<engine::Preferences>().GetInt("DebugTestSocket"), expected);
    }
}

TEST(GmManager, KnowsItsCommandsByName) {
    engine::App app;
    GmManager manager;
    const struct {
        const char* name;
        int id;
    } cases[] = {{"reloadtable", GMI_CTOS_WIZARD_CMD_RELOAD_TABLE},
                 {"RELOADTABLE", GMI_CTOS_WIZARD_CMD_INVALID},
                 {"rskillCD", GMI_CTOS_WIZARD_CMD_RESET_SKILL_CD},
                 {"pet", GMI_CTOS_WIZARD_CMD_PET_ABOUT},
                 {"", GMI_CTOS_WIZARD_CMD_INVALID}};
    for (const auto& c : cases) EXPECT_EQ(manager.CMD_GetCommandIDByName(c.name), c.id) << c.name;

    auto shell = SceneObject::Create("Shell");
    Ioo::SetManager(shell->Add<BareShell>());
    // 4000000000 is above 2147483647, so a signed 32-bit number would print a different text.
    shell->Add<CSceneManager>()->UserInfo()->RoleAttribute->GlobalDBID = 4000000000;
    auto chat = SceneObject::Create("Chat Area");
    auto label = chat->Add<engine::Label>();
    chat->Add<engine::TextList>()->Shown = label;
    EXPECT_FALSE(manager.Client_Gm_Local_Function("money"));
    EXPECT_TRUE(manager.Client_Gm_Local_Function("getglbid"));
    EXPECT_EQ(label->Text(), "PlayerGlobalId =4000000000");
}

TEST(CCloseObject, SwitchesTheLeavesOffFirst) {
    engine::App app;
    auto root = SceneObject::Create("root"), child = SceneObject::Create("child", &root->Placement());
    auto first = SceneObject::Create("first", &child->Placement()),
         second = SceneObject::Create("second", &child->Placement());
    auto tool = root->Add<CCloseObject>();
    app.Step();
    auto states = [&] { return fmt::format("{:d}{:d}{:d}", child->Active(), first->Active(), second->Active()); };
    // The last child goes first: second, first, then their parent. A fourth call finds nothing
    // left and changes nothing; SetTrue goes the opposite way.
    for (const char* expected : {"110", "100", "000", "000"}) {
        tool->SetFalse();
        EXPECT_EQ(states(), expected);
    }
    for (const char* expected : {"100", "110", "111"}) {
        tool->SetTrue();
        EXPECT_EQ(states(), expected);
    }
}

TEST(CCloseObject, FingersShowAndHideItsButtons) {
    engine::App app;
    SceneObject::Create("root")->Add<CCloseObject>();
    auto& input = engine::Single<engine::Input>();
    // Holds the touches in frames of half a second, so 2.5 seconds are five frames, then releases
    // them over two frames of no time. The result is the number of overlay items.
    auto hold = [&](int fingers, float seconds) {
        for (int i = 0; i < fingers; ++i) input.TouchDown(i, {float(i), 0});
        app.Step(int(seconds * 2), 0.5f);
        for (int i = 0; i < fingers; ++i) input.TouchUp(i);
        app.Step(2, 0);
        return engine::Single<engine::DebugOverlay>().Items().size();
    };
    EXPECT_EQ(hold(8, 3), 1u);
    // Three seconds were too short, yet 2.5 more are enough: the time of separate holds adds up.
    // Seven fingers take the items away by the same rule.
    EXPECT_EQ(hold(8, 2.5f), 4u);
    EXPECT_EQ(hold(7, 3), 4u);
    EXPECT_EQ(hold(7, 2.5f), 1u);
}
