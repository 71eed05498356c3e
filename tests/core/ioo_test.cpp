#include "core/ioo.h"

#include "core/time_manager.h"
#include "tests/support/bare_shell.h"

TEST(Ioo, FindsManagersOnTheFirstShell) {
    engine::App app;
    EXPECT_FALSE(Ioo::TimerManager());
    auto shell = engine::SceneObject::Create("Shell"), other = engine::SceneObject::Create("Other");
    auto manager = shell->Add<BareShell>();
    Ioo::SetManager(manager);
    Ioo::SetManager(other->Add<BareShell>());
    EXPECT_EQ(Ioo::GameManager(), manager);
    EXPECT_FALSE(Ioo::TimerManager());

    auto first = shell->Add<CTimeManager>();
    EXPECT_EQ(Ioo::TimerManager(), first);
    engine::DestroyNow(first);
    EXPECT_FALSE(Ioo::TimerManager());
    auto second = shell->Add<CTimeManager>();
    EXPECT_EQ(Ioo::TimerManager(), second);

    Ioo::DestroyAllManager();
    app.Step();
    EXPECT_FALSE(Ioo::Manager());
    EXPECT_FALSE(Ioo::TimerManager());
    EXPECT_TRUE(other);
}
