#include "ui/base_lua.h"

#include <gtest/gtest.h>

#include "core/constants.h"
#include "net/byte_buffer.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// A panel whose module notes what it hears.
struct LuaPanel : testing::Test {
    engine::App App;
    LuaScriptMgr& Scripts = LuaScriptMgr::Instance();

    LuaPanel() {
        Scripts.DoString(R"(
            heard = ''
            Bag_panel = setmetatable({}, {__newindex = rawset})
            for _, name in ipairs{'Awake', 'OnEnable', 'Start', 'Update', 'OnDisable', 'OnDestroy'} do
                Bag_panel[name] = function(...) heard = heard .. name .. select('#', ...) .. ' ' end
            end
        )");
    }
    std::string Heard() { return Scripts.DoString("local text = heard heard = '' return text")->at(0).ToText(); }
};

}  // namespace

TEST_F(LuaPanel, HearsOfItsLife) {
    Constants::Instance().RegionSuffix = "_tw";
    for (const char* name : {"Bag_panel(Clone)", "Bag_panel_tw(Clone)"}) {
        Ref<SceneObject> panel = SceneObject::Create(name);
        panel->Add<BaseLua>();
        EXPECT_EQ(Heard(), "Awake0 OnEnable0 ") << name;
        App.Step();
        EXPECT_EQ(Heard(), "Start0 Update0 ");
        panel->SetActive(false);
        App.Step();
        panel->SetActive(true);
        EXPECT_EQ(Heard(), "OnDisable0 OnEnable0 ");
        engine::Destroy(panel->Get<BaseLua>());
        App.Step();
        EXPECT_EQ(Heard(), "Update0 OnDisable0 OnDestroy0 ");
        EXPECT_FALSE(panel);
    }
}

TEST_F(LuaPanel, HandsArgumentsToTheModuleOfItsWholeName) {
    Constants::Instance().RegionSuffix = "_tw";
    Scripts.DoString(R"(
        Bag_panel_tw = {Add = function(a, b) return a + b end, Same = function(go) return go end}
        network = {Open = function(key, buffer) return key, buffer end}
    )");
    Ref<SceneObject> object = SceneObject::Create("Bag_panel_tw(Clone)");
    Ref<BaseLua> panel = object->Add<BaseLua>();
    auto buffer = std::make_shared<ByteBuffer>();
    EXPECT_EQ(panel->CallMethod("Add", {2, 3}), engine::Value::List{5.0});
    EXPECT_EQ(panel->CallMethod("Same", object), engine::Value::List{object});
    EXPECT_EQ(panel->CallMethod("Open", 7, buffer), (engine::Value::List{7.0, buffer}));
}

TEST_F(LuaPanel, TellsOnceThatItsModuleHasStarted) {
    Ref<SceneObject> object = SceneObject::Create("Bag_panel");
    Ref<BaseLua> panel = object->Add<BaseLua>();
    panel->CurrentPanelData = std::make_shared<CPanelManager::PanelData>(0, false, nullptr, -1);
    std::vector<std::string> told;
    auto tell = [&](const auto& data, const Ref<SceneObject>& which) {
        EXPECT_EQ(data, panel->CurrentPanelData);
        EXPECT_EQ(which, object);
        told.push_back(Heard());
    };
    panel->InitSuccess = tell;
    App.Step();
    EXPECT_EQ(told, std::vector<std::string>{"Awake0 OnEnable0 Start0 "});
    panel->InitSuccess = tell;
    object->SetActive(false);
    EXPECT_EQ(told.size(), 1u);

    // The handler was stored too late for the start, and hears when the panel is hidden.
    Ref<SceneObject> late = object = SceneObject::Create("Bag_panel");
    panel = late->Add<BaseLua>();
    App.Step();
    Heard();
    panel->InitSuccess = tell;
    App.Step();
    EXPECT_EQ(told.size(), 1u);
    late->SetActive(false);
    EXPECT_EQ(told.size(), 2u);
}
