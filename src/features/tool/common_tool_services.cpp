#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "features/tool/common_tool.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/battery_info.h"
#include "shell/game_manager.h"
#include "tables/records/panel_name_info.h"

static const char* LevelWord(engine::LogKind kind) {
    using engine::LogKind;
    if (kind == LogKind::Error || kind == LogKind::Exception) return "eError";
    if (kind == LogKind::Assert) return "eFatal";
    return kind == LogKind::Warning ? "eWarning" : "eInfo";
}

void CCommonTool::HandleLog(Text theLogString, Text theStackTrace, engine::LogKind theLogType) {
    WriteLocalFile(fmt::format("{}:::HandleLog::::::{}::theLogString::{}:::theStackTrace:::{}",
                               engine::DateTime::Now().ToText(), LevelWord(theLogType), theLogString, theStackTrace));
}

std::string CCommonTool::WriteLocalFile(Text Log) {
    if (auto shell = Ioo::GameManager()) return Logger::WriteToFile(shell->StrFileName, Log);
    return Logger::WriteToFile(engine::DateTime::Now().ToText("dd-MM-yyyy_hh-mm-ss") + "CheckToolLog.txt", Log);
}

void CCommonTool::CallLuaFuncByLua(Text funcName) {
    CallLua(funcName);
}

std::string CCommonTool::GetLuaPanelName(int panelId) {
    auto row = GetPanelNameByKey(panelId);
    return row ? row->ResourcePath().substr(row->ResourcePath().rfind('/') + 1) : "";
}

void CCommonTool::AddOrRemoveOnPassMinuteEvent(Function func, bool isAdd) {
    if (!func) return;
    auto& slot = Ioo::TimerManager()->m_OnPassMinute;
    slot.Clear();
    if (isAdd) slot += engine::Callback<int, int>([func](int hour, int minute) { func->Call({hour, minute}); });
}

void CCommonTool::GetSkillAnimationTable(const std::shared_ptr<engine::LuaTable>& table) {
    if (!table) throw engine::NullReference();
    for (const auto& [key, value] : table->Entries()) {
        auto clips = engine::SplitIgnoringCase(key.ToText(), "_and_");
        auto values = engine::Split(value.ToText(), '|');
        if (clips.size() < 2 || values.size() < 2) continue;
        if (!Instance().m_DicAnimationInfo[clips[0]].Add(clips[1], values))
            Logger::LogError("GetSkillAnimationTable::repeat::Key_1::" + clips[0] + ":::Key_2::" + clips[1]);
    }
}

std::string CCommonTool::GetSkillAnimationValue(Text key1, Text key2, int position) {
    auto* followers = Instance().m_DicAnimationInfo.TryGet(key1);
    auto* values = followers ? followers->TryGet(key2) : nullptr;
    return values && position >= 1 && position <= std::ssize(*values) ? (*values)[position - 1] : "";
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
