// The short notices that float over the screen. The scripts number and show them.
#pragma once

#include <string>

#include "scripting/lua_script_mgr.h"

// 0 when the scripts have no tip of that name.
inline int FlowTipId(const std::string& name) {
    return LuaScriptMgr::Instance().Read("ENUM_SYS_FLOWTIPS_EVENT." + name).ToInt();
}

inline void ShowFlowTip(int id) {
    CallLua("ShowSystemFlowTips", {id});
}
