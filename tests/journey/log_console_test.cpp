#include "engine/log/log.h"
#include "engine/widgets/widget_root.h"
#include "shell/debug/debug_util.h"
#include "tests/journey/journey.h"
#include "ui/widgets/ui_list_view.h"

using LogConsole = Journey;

TEST_F(LogConsole, ShowsTheEndOfTheLogInTheWorld) {
    EnterWorld();
    DebugUtil::CloseLog();
    DebugUtil::OpenLog();
    for (int i = 1; i <= 200; ++i) engine::LogWarning(fmt::format("note {} of 200", i));
    DebugUtil::OpenLogPanel();
    Step(3);
    Click("DebugPanel/Tabs/Warning");
    Step(2);
    EXPECT_TRUE(Reads("Warning::note 200 of"));
    EXPECT_FALSE(Reads("note 100 of"));

    auto list = Shown("DebugPanel/Log/List")->Get<UIListView>();
    float linesInView = list->GetMaxLine() - list->GetMinLine();
    DragFrom({engine::WidgetRoot::ScreenSize().x / 2, engine::WidgetRoot::ScreenSize().y / 2 + 20}, {});
    Release();
    EXPECT_TRUE(Reads("TraceBack:"));
    EXPECT_LT(list->GetMaxLine() - list->GetMinLine(), linesInView - 1) << "the clicked line has grown";

    Click("DebugPanel/Close");
    EXPECT_FALSE(list);
    EXPECT_EQ(Failures(), std::vector<std::string>());
}
