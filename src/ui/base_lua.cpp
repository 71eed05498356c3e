#include "ui/base_lua.h"

#include "core/constants.h"
#include "engine/base/text.h"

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
}

engine::LuaResults BaseLua::CallMethod(const std::string& func) {
    std::string module = engine::ReplaceAll(Name(), "(Clone)", "");
    const std::string& suffix = Constants::Instance().RegionSuffix;
    if (module.ends_with(suffix)) module.resize(module.size() - suffix.size());
    return luaMgr().CallLuaFunction(module + "." + func);
}

void BaseLua::SetInitSuccess() {
    if (!InitSuccess || !m_bInitFinish) return;
    m_bInitFinish = false;
    InitSuccess(CurrentPanelData, &Host());
    InitSuccess = nullptr;
}
