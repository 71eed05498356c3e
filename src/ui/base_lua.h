#pragma once

#include <memory>
#include <string>

#include "engine/objects/scene_object.h"
#include "scripting/lua_script_mgr.h"
#include "ui/panel_manager.h"

class ByteBuffer;

// Binds a panel to its Lua module, which is named like the panel's object: the module hears of each step of the panel's
// life, and the panel manager hears when the module has started.
class BaseLua : public engine::Component {
 public:
    // What the panel was opened with.
    engine::Value PanelParameter;
    // The request that created the panel.
    std::shared_ptr<CPanelManager::PanelData> CurrentPanelData;
    // Told once, with the request and the panel's object: when the module has started, or when the panel is hidden
    // after that.
    using EventHandleInitSuccess =
        engine::Callback<const std::shared_ptr<CPanelManager::PanelData>&, const engine::Ref<engine::SceneObject>&>;
    EventHandleInitSuccess InitSuccess;

    LuaScriptMgr& luaMgr() const { return LuaScriptMgr::Instance(); }

    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

    // A function of the module; one that it lacks is not called.
    engine::LuaResults CallMethod(const std::string& func);
    // With arguments the module must be named as the whole object is, the region's suffix included.
    engine::LuaResults CallMethod(const std::string& func, const engine::LuaArguments& args);
    engine::LuaResults CallMethod(const std::string& func, const engine::Ref<engine::SceneObject>& go);
    // Hands a message to a function of the module "network".
    engine::LuaResults CallMethod(const std::string& func, int key, const std::shared_ptr<ByteBuffer>& buffer);

 private:
    void SetInitSuccess();

    bool m_bInitFinish = false;
};
