/*
 * Ties the scripts to the life of one component. Awake subscribes to the start-up event and to
 * socket messages, and OnDestroy takes both subscriptions back. InitLua starts the scripts; when
 * the tables are loaded, InitPanel asks the scripts for panel IDs and has those panels created.
 * The frame calls are passed on only while CanLuaUpdate is set, whereas messages and the start-up
 * event reach the scripts regardless.
 */
#include "ui/ui_lua_manager.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/asset_store.h"
#include "engine/base/text.h"
#include "engine/members/type_of.h"
#include "net/byte_buffer.h"
#include "tables/data_table_manager.h"
#include "ui/panel_manager.h"
#include "world/creation/scene_resource_load.h"
#include "world/scene_manager.h"

engine::Ref<CPanelManager> UILuaManager::PanelMng() const {
    return Ioo::PanelManager();
}

void UILuaManager::Awake() {
    Instance = this;
    CanLuaUpdate = true;
    LuaManager();
    EventDispatcher::AddEventListener(Events::GameManagerEvent::Startup, {this, &UILuaManager::OnGameStartup});
    EventDispatcher::AddEventListener<uint16_t, std::shared_ptr<ByteBuffer>>(Events::NetWorkEvent::Socket,
                                                                             {this, &UILuaManager::OnSocket});
}

void UILuaManager::OnDestroy() {
    Instance = nullptr;
    LuaManager().Destroy();
    EventDispatcher::RemoveEventListener(Events::GameManagerEvent::Startup, {this, &UILuaManager::OnGameStartup});
    EventDispatcher::RemoveEventListener<uint16_t, std::shared_ptr<ByteBuffer>>(Events::NetWorkEvent::Socket,
                                                                                {this, &UILuaManager::OnSocket});
}

void UILuaManager::InitLua() {
    DataTableManager::FinishLoadTable& finished = DataTableManager::Instance().OnFinishLoadTable;
    // Both handlers are added before Start, so that they are in place whenever the tables finish
    // loading.
    finished += {this, &UILuaManager::InitPanel};
    finished += {PanelMng(), &CPanelManager::Startup};
    LuaManager().Start();
}

void UILuaManager::InitPanel() {
    LuaScriptMgr& scripts = LuaManager();
    // Runs before the scripts are asked for their panels, so they can work through the table data
    // first.
    scripts.CallLuaFunction("LuaGameManager.DealTableData");
    auto initPanels = scripts.GetLuaFunction("LuaGameManager.InitPanels");
    if (!initPanels) return Logger::LogError("lua function GameManager.InitPanels does not exist");
    // A call without a result counts as an empty list: no panel is created, but the queue below is
    // still told to go on.
    const engine::Value::List panels = initPanels->Call().value_or(engine::Value::List());
    for (const engine::Value& panel : panels) {
        std::optional<int> id = engine::TryParse<int>(panel.ToText());
        // An entry that is not a number is skipped, and the others still get their panels.
        if (!id) continue;
        m_iPanelID = *id;
        PanelMng()->CreatePanel(m_iPanelID, false, nullptr, -1);
    }
    // The start-up goes on behind the last panel, and there may be none.
    auto scene = Ioo::SceneManager();
    if (auto queue = scene ? scene->GetSceneResLoadMng() : nullptr)
        queue->ContinueIfEmpty(CSceneResourceLoad::ELoadType::TypeUIPrefab);
}

void UILuaManager::Update() {
    if (CanLuaUpdate) LuaManager().Update();
}

void UILuaManager::LateUpdate() {
    if (CanLuaUpdate) LuaManager().LateUpate();
}

void UILuaManager::FixedUpdate() {
    if (CanLuaUpdate) LuaManager().FixedUpdate();
}

void UILuaManager::OnGameStartup() {
    Logger::LogStep("OnGameStartup");
    LuaManager().CallLuaFunction("LuaGameManager.OnInitOK");
}

// A message that comes before the scripts have their function is lost.
void UILuaManager::OnSocket(uint16_t key, const std::shared_ptr<ByteBuffer>& buffer) {
    // Looked up at the first message and then kept. As long as the function is not found, each
    // further message tries again.
    if (!luaOnSocket) luaOnSocket = LuaManager().GetLuaFunction("network.OnSocket");
    if (luaOnSocket) luaOnSocket->Call({key, buffer});
}

void UILuaManager::ClearMemory() {
    engine::UnloadUnusedAssets();
    LuaManager().LuaGC();
}
