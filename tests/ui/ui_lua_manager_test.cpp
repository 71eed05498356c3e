#include "ui/ui_lua_manager.h"

#include <gtest/gtest.h>

#include "assets/asset_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/objects/scene_object.h"
#include "net/byte_buffer.h"
#include "tables/data_table_manager.h"
#include "tables/records/panel_name_info.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "ui/panel_manager.h"

using engine::Value;

namespace {

struct LuaSide : testing::Test {
    engine::App App;
    engine::Ref<UILuaManager> Manager = engine::SceneObject::Create("GameManager")->Add<UILuaManager>();
    LuaScriptMgr& Scripts = LuaScriptMgr::Instance();
};

}  // namespace

TEST_F(LuaSide, HandsMessagesToTheScripts) {
    auto send = [](int id) {
        auto body = std::make_shared<ByteBuffer>();
        body->WriteInt(id * 10);
        EventDispatcher::TriggerEvent(Events::NetWorkEvent::Socket, uint16_t(id), body);
    };
    send(1);
    RunScript(R"(
        sum, network = 0, {}
        function network.OnSocket(id, body) if id == 2 then error('torn') end sum = sum + id + body:ReadInt() end
    )");
    for (int id = 2; id <= 4; ++id) send(id);
    EXPECT_EQ(Scripts.Read("sum"), Value(77.0));

    Scripts.DoString("LuaGameManager = {OnInitOK = function() started = true end}");
    EventDispatcher::TriggerEvent(Events::GameManagerEvent::Startup);
    EXPECT_EQ(Scripts.Read("started"), Value(true));
}

TEST_F(LuaSide, HasTheScriptsNameTheirPanelsOnceTheTablesAreLoaded) {
    Ioo::SetAssetBundleManager(engine::SceneObject::Create("AssetManager")->Add<CAssetManager>());
    Manager->InitLua();
    LogRecorder errors(engine::LogKind::Error);
    DataTableManager::Instance().OnFinishLoadTable.Raise();
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"lua function GameManager.InitPanels does not exist"});
    for (int panel : {109, 112}) AddRow(CPanelNameInfo{.m_Id = panel, .m_ResourcePath = "Panel"});
    errors.Texts.clear();

    Ioo::SetManager(Manager->Host().Add<BareShell>());
    Manager->Host().Add<CPanelManager>();
    Scripts.DoString(
        "calls = '' LuaGameManager = {DealTableData = function() calls = calls .. 'tables ' end,"
        "InitPanels = function() calls = calls .. 'panels' return 109, '112', 'none', 1.5 end}");
    DataTableManager::Instance().OnFinishLoadTable.Raise();
    EXPECT_EQ(Scripts.Read("calls").ToText(), "tables panels");
    Scripts.DoString("function LuaGameManager.InitPanels() end");
    DataTableManager::Instance().OnFinishLoadTable.Raise();
    EXPECT_TRUE(errors.Texts.empty());
}

TEST_F(LuaSide, EndsTheScripts) {
    EXPECT_EQ(UILuaManager::Instance, Manager);
    LogRecorder log;
    engine::DestroyNow(Manager);
    EXPECT_EQ(log.Texts, std::vector<std::string>{"Lua module destroy"});
    EXPECT_EQ(Scripts.DoString("return 1"), std::nullopt);
    EXPECT_FALSE(UILuaManager::Instance);
    EventDispatcher::TriggerEvent(Events::GameManagerEvent::Startup);
    App.Step();
}

TEST_F(LuaSide, MayBeEndedByAScript) {
    LogRecorder errors(engine::LogKind::Error);
    RunScript("function quit() Object.DestroyNow(SceneObject.FindActive('GameManager')) error('after the end') end");
    auto held = Scripts.GetLuaFunction("quit");
    EXPECT_EQ(Scripts.CallLuaFunction("quit"), Value::List());
    EXPECT_TRUE(errors.Has("after the end"));
    EXPECT_EQ(Scripts.CallLuaFunction("quit"), std::nullopt);
    App.Step(2);
    EXPECT_EQ(held->Call(), std::nullopt);
}
