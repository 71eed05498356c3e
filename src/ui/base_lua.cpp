#include "ui/base_lua.h"

#include "core/constants.h"
#include "core/ioo.h"
#include "engine/base/text.h"
#include "engine/members/type_of.h"
#include "net/byte_buffer.h"

void BaseLua::Awake() {
    CallMethod("Awake");
}

void BaseLua::OnEnable() {
    CallMethod("OnEnable");
}

void BaseLua::Start() {
    CallMethod("Start");
    m_bInitFinish = true;
    SetInitSuccess();
}

void BaseLua::Update() {
    CallMethod("Update");
}

void BaseLua::OnDisable() {
    SetInitSuccess();
    CallMethod("OnDisable");
}

void BaseLua::OnDestroy() {
    CallMethod("OnDestroy");
    engine::Destroy(&Host());
    // A script may destroy the panel's object itself, and open the panel again later.
    auto panels = Ioo::PanelManager();
    int panelID = panels && !engine::App::Quitting() ? panels->GetPanelId(&Host()) : 0;
    if (panelID != 0) panels->DestroyPanel(panelID);
}

engine::LuaResults BaseLua::CallMethod(const std::string& func) {
    std::string module = engine::ReplaceAll(Name(), "(Clone)", "");
    const std::string& suffix = Constants::Instance().RegionSuffix;
    if (module.ends_with(suffix)) module.resize(module.size() - suffix.size());
    return luaMgr().CallLuaFunction(module + "." + func);
}

engine::LuaResults BaseLua::CallMethod(const std::string& func, const engine::LuaArguments& args) {
    return luaMgr().CallLuaFunction(engine::ReplaceAll(Name() + "." + func, "(Clone)", ""), args);
}

engine::LuaResults BaseLua::CallMethod(const std::string& func, const engine::Ref<engine::SceneObject>& go) {
    return CallMethod(func, engine::LuaArguments{go});
}

engine::LuaResults BaseLua::CallMethod(const std::string& func, int key, const std::shared_ptr<ByteBuffer>& buffer) {
    return luaMgr().CallLuaFunction("network." + func, {key, buffer});
}

void BaseLua::SetInitSuccess() {
    if (!InitSuccess || !m_bInitFinish) return;
    m_bInitFinish = false;
    InitSuccess(CurrentPanelData, &Host());
    InitSuccess = nullptr;
}
