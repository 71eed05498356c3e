/*
 * Thin CCommonTool helpers that pass each call on to the Lua caller, the panel table, the timer
 * manager, the battery reader, the device or the constants.
 */
#include "core/constants.h"
#include "core/ioo.h"
#include "core/time_manager.h"
#include "engine/device/device.h"
#include "features/tool/common_tool.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/battery_info.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"

void CCommonTool::CallLuaFuncByLua(Text funcName) {
    CallLua(funcName);
}

std::string CCommonTool::GetLuaPanelName(int panelId) {
    auto row = Row<CPanelNameInfo>(panelId);
    // Without a slash, rfind gives npos and npos + 1 wraps to 0, so the whole path is returned;
    // "ui/bag/main" gives "main".
    return row ? row->ResourcePath().substr(row->ResourcePath().rfind('/') + 1) : "";
}

void CCommonTool::AddOrRemoveOnPassMinuteEvent(Function func, bool isAdd) {
    if (!func) return;
    auto& slot = Ioo::TimerManager()->m_OnPassMinute;
    // Clearing first keeps at most one handler, and removal drops whichever one is set, whatever
    // func is.
    slot.Clear();
    if (isAdd) slot += engine::Callback<int, int>([func](int hour, int minute) { func->Call({hour, minute}); });
}

float CCommonTool::GetBatteryLevel() {
    return CBatteryInfo::GetBatteryLevelAndroid();
}

int CCommonTool::GetNetworkState() {
    return engine::Single<engine::Device>().Reachability;
}

bool CCommonTool::GetIsTestUser() {
    return Constants::Instance().IsTestUser;
}
