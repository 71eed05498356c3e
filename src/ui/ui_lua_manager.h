#pragma once

#include <cstdint>
#include <memory>

#include "engine/objects/component.h"
#include "scripting/lua_script_mgr.h"

class ByteBuffer;
class CPanelManager;

// The Lua side of the user interface: starts the scripts, calls them in every frame, has them set up their panels once
// the data tables are loaded, and hands them the messages of the servers. The scripts end with this component.
class UILuaManager final : public engine::Component {
 public:
    // The instance that is alive now.
    static inline engine::Ref<UILuaManager> Instance;

    // Whether the scripts are called in every frame.
    bool CanLuaUpdate = false;

    LuaScriptMgr& LuaManager() const { return LuaScriptMgr::Instance(); }
    engine::Ref<CPanelManager> PanelMng() const;

    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void FixedUpdate() override;
    void OnDestroy() override;

    // Loads the scripts, and then the data tables.
    void InitLua();
    void ClearMemory();

 private:
    void InitPanel();
    void OnGameStartup();
    void OnSocket(uint16_t key, const std::shared_ptr<ByteBuffer>& buffer);

    // The panel that the scripts named last.
    int m_iPanelID = 0;
    std::shared_ptr<engine::LuaFunction> luaOnSocket;
};
