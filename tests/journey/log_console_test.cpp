#include "engine/log/log.h"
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
    auto last = list->GetCell(list->dataCount() - 1);
    float height = last->size().y;
    Click("DebugPanel/Log/List/_Content/" + last->Name());
    Step(2);
    EXPECT_GT(last->size().y, height) << "with its stack trace";

    Click("DebugPanel/Close");
    EXPECT_FALSE(list);
    EXPECT_EQ(Failures(), std::vector<std::string>());
}
