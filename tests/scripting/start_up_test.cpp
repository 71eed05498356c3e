#include <thread>

#include "assets/asset_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/lua/lua_state.h"
#include "scripting/lua_script_mgr.h"
#include "tests/support/bundles.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "ui/ui_lua_manager.h"

namespace {

// A package with scripts of the test's own.
struct ScriptStartUp : testing::Test {
    engine::App App;
    std::shared_ptr<CAssetManifest> Manifest = std::make_shared<CAssetManifest>();
    engine::Ref<CAssetManager> Assets = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();

    ScriptStartUp() { Ioo::SetAssetBundleManager(Assets); }
    void AddScript(const std::string& name, const std::string& text) {
        std::string path = "AllPrefabs/Scrivel/Lua/" + name, bundle = AssetPath::GetAssetBundleName(path);
        WriteBundle(bundle, path + ".lua", text);
        AddEntry(*Manifest, bundle);
    }
    // Adds the script lists. Each list that is not given has one script, which notes its name.
    void AddList(const std::string& lists, const std::string& count) {
        AddScript("Configs/AllLuaFileNameConfig",
                  "done = '' AllLuaFileNameConfig = {FileNum = {'" + count + "'}, " + lists + "}");
        AddScript("Configs/Config", "done = done .. 'config'");
    }
    LuaScriptMgr& Open() {
        Assets->SaveAssetData(Manifest, nullptr);
        return LuaScriptMgr::Instance();
    }
};

}  // namespace

TEST_F(ScriptStartUp, RunsTheListInGroupsOverTheFrames) {
    std::string panels;
    for (int i = 0; i < 21; ++i) {
        panels += "'Panel/P" + std::to_string(i) + ".lua', ";
        AddScript("Panel/P" + std::to_string(i), "done = done .. 'p'");
    }
    AddList(
        "UtilityLuaFileTable = {'Tools'}, VariableLuaFileTable = {'Names.lua'}, ManagerLuaFileTable = {'Bag', "
        "'Bag'}, ProtocolLuaFileTable = {'Net/ChatProtocol.lua', 'Net/MailProtocol'}, PanelLuaFileTable = {" +
            panels + "}",
        "28");
    AddScript("Tools", "done = done .. 'tools '");
    AddScript("Names", "done = done .. 'names '");
    AddScript("Bag", "done = done .. 'bag '");
    AddScript("Net/ChatProtocol", "ChatProtocol = {RegisterProtocols = function() done = done .. 'chat ' end}");
    AddScript("Net/MailProtocol", "MailProtocol = {RegisterProtocols = function() done = done .. 'mail ' end}");
    LuaScriptMgr& scripts = Open();
    std::vector<float> progress;
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::Load, [&](float p) { progress.push_back(p); });

    scripts.Start();
    std::string whole;
    const std::string twenty(20, 'p');
    for (const std::string& part :
         {std::string("tools "), std::string("names "), std::string("bag "), std::string("chat mail "), std::string(),
          twenty, std::string("p"), std::string("config")}) {
        whole += part;
        EXPECT_EQ(scripts.Read("done").ToText(), whole);
        App.Step();
    }
    // 28 files were counted: the list, the configuration and 26 more.
    ASSERT_EQ(progress.size(), 28u);
    EXPECT_EQ(progress[0], 0.1f);
    EXPECT_EQ(progress[14], 0.1f + 0.1f * 14 / 28);
}

TEST_F(ScriptStartUp, EndsWithTheFirstScriptThatFails) {
    LogRecorder exceptions(engine::LogKind::Exception);
    AddList("UtilityLuaFileTable = {'Broken', 'Tools'}", "many");
    AddScript("Broken", "error('torn')");
    AddScript("Tools", "done = done .. 'tools'");
    LuaScriptMgr& scripts = Open();
    LogRecorder errors(engine::LogKind::Error);
    scripts.Start();
    App.Step(3);
    EXPECT_EQ(scripts.Read("done").ToText(), "");
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"m_iFileNum::::read fail"});
    EXPECT_TRUE(exceptions.Has("torn"));
}

TEST_F(ScriptStartUp, ReadsAScriptByEachOfItsNames) {
    AddScript("Game/Bag", "count = (count or 0) + 1 return count");
    LuaScriptMgr& scripts = Open();
    EXPECT_EQ(scripts.DoFile("Game/Bag")->at(0).ToInt(), 1);
    EXPECT_EQ(scripts.DoFile("Game/Bag"), std::nullopt);
    EXPECT_EQ(scripts.DoFile("Game.Bag")->at(0).ToInt(), 2);
    scripts.DoString("require 'Game.Bag'");
    EXPECT_EQ(scripts.DoFile("Game/Bag.lua"), std::nullopt);
    EXPECT_EQ(scripts.Read("count").ToInt(), 3);

    LogRecorder errors(engine::LogKind::Error);
    EXPECT_EQ(scripts.DoFile("Game/Missing.lua"), std::nullopt);
    EXPECT_TRUE(errors.Has("Loader fail asset is null :::::: path is AllPrefabs/Scrivel/Lua/Game/Missing"));
    EXPECT_TRUE(errors.Has("lua dofile failed which path is:::Game/Missing.lua"));
}

TEST_F(ScriptStartUp, CallsTheScriptsInEachFrame) {
    AddList("UtilityLuaFileTable = {'Frames'}, VariableLuaFileTable = {}", "1");
    AddScript("Frames",
              "function Update(...) times = {...} if fails then error('torn') end end "
              "function FixedUpdate(step) fixed = step end "
              "kept = setmetatable({function() end}, {__mode = 'v'}) held = {get = kept[1]}");
    LuaScriptMgr& scripts = Open();
    scripts.Start();
    App.Clock.TimeScale = 0.5f;
    App.Step(0.5f);
    scripts.Update();
    scripts.LateUpate();
    scripts.FixedUpdate();
    EXPECT_EQ(scripts.DoString("return times[1], times[2]"), (engine::Value::List{0.25, 0.5}));
    EXPECT_EQ(scripts.Read("fixed").ToFloat(), 0.02f);

    // A function that another thread drops is freed all the same.
    auto held = scripts.GetLuaFunction("held.get");
    scripts.DoString("held = nil fails = true");
    std::thread([&] { held = nullptr; }).join();
    EXPECT_THROW(scripts.Update(), engine::LuaError);
    scripts.LuaGC();
    EXPECT_TRUE(scripts.DoString("return #kept")->at(0).ToInt() == 0);
}

TEST_F(ScriptStartUp, TheFramesComeFromTheUserInterfaceOrFromAScript) {
    AddList("UtilityLuaFileTable = {'Frames'}, VariableLuaFileTable = {}", "1");
    AddScript("Frames",
              "for _, name in ipairs{'Update', 'LateUpdate', 'FixedUpdate'} do "
              "_G[name] = function() done = done .. name .. ' ' end end");
    RunScript("");
    Open().Start();
    App.Step(3);
    auto side = engine::SceneObject::Create("GameManager")->Add<UILuaManager>();
    App.Step(0.02f);
    EXPECT_EQ(RunScript("return done"), "FixedUpdate Update LateUpdate ");

    side->CanLuaUpdate = false;
    RunScript(
        "done = '' local host = SceneObject.New('Panel'):AddComponent('BaseLua').luaMgr "
        "host:LateUpate() host:Update() host:FixedUpdate()");
    App.Step();
    EXPECT_EQ(RunScript("return done"), "LateUpdate Update FixedUpdate ");
}

TEST_F(ScriptStartUp, EndsWithAScriptThatClosesTheHost) {
    AddList("UtilityLuaFileTable = {'Quit'}", "1");
    AddScript("Quit", "BaseLua.luaMgr:Destroy()");
    RunScript("");
    LuaScriptMgr& scripts = Open();
    scripts.Start();
    App.Step(3);
    EXPECT_FALSE(scripts.lua);
}
