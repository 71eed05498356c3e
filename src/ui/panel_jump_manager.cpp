#include "ui/panel_jump_manager.h"

#include <algorithm>

#include "core/logger.h"
#include "engine/base/text.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"

using JumpPanelData = CPanelJumpManager::JumpPanelData;

namespace {

// Panels that are not back so many seconds after their time was up will never come.
constexpr float LongestDelay = 20;

bool Contains(const std::vector<int>& panels, int panelID) {
    return std::ranges::count(panels, panelID) > 0;
}

bool Contains(const std::vector<JumpPanelData>& panels, int panelID) {
    return std::ranges::count(panels, panelID, &JumpPanelData::ClosedPanelID) > 0;
}

void Remove(std::vector<JumpPanelData>& panels, int panelID) {
    std::erase_if(panels, [panelID](const JumpPanelData& panel) { return panel.ClosedPanelID == panelID; });
}

}  // namespace

void CPanelJumpManager::DealOpenPanelJumpData(int openPanelID, int causePanelID) {
    if (openPanelID == causePanelID) {
        Logger::LogError("panel cannot open by self");
        causePanelID = -1;
    }
    std::vector<int>& opened = m_OpenedPanelsJumpData[causePanelID];
    if (Contains(opened, openPanelID))
        Logger::LogError("this openPanelID already exists which is " + std::to_string(openPanelID));
    else
        opened.push_back(openPanelID);
}

// Panels may have been opened from each other in a circle: each one is entered once.
std::vector<int> CPanelJumpManager::GetRelatedPanelIDsByCausePanelID(int causePanelID) const {
    std::vector<int> related, entered;
    auto enter = [&](auto& self, int panelID) -> void {
        const std::vector<int>* opened = m_OpenedPanelsJumpData.TryGet(panelID);
        if (!opened || Contains(entered, panelID)) return;
        entered.push_back(panelID);
        for (int next : *opened) {
            if (!Contains(related, next)) related.push_back(next);
        }
        for (int next : *opened) self(self, next);
    };
    enter(enter, causePanelID);
    return related;
}

int CPanelJumpManager::FindCausePanelIDInOpenPanels(int openPanelID) const {
    for (const auto& [cause, opened] : m_OpenedPanelsJumpData) {
        if (Contains(opened, openPanelID)) return cause;
    }
    return -1;
}

void CPanelJumpManager::DealClosePanelJumpData(int closePanelID, int causePanelID, bool dealJumpData) {
    if (dealJumpData && causePanelID != -1) CloseGroup(closePanelID, causePanelID);
    if (dealJumpData && causePanelID == -1) BringBackGroup(closePanelID);
    Forget(closePanelID);
}

void CPanelJumpManager::CloseGroup(int closePanelID, int causePanelID) {
    std::vector<int> group = GetRelatedPanelIDsByCausePanelID(closePanelID);
    if (!Contains(group, closePanelID)) group.insert(group.begin(), closePanelID);

    auto jump = std::make_shared<JumpData>();
    jump->CausePanelID = causePanelID;
    for (int panelID : group) {
        if (IsSaved(panelID, SaveJumpMode::SameScene)) jump->ClosedPanelJumpDatas.push_back(Remember(panelID));
    }
    for (int panelID : group) {
        if (panelID != closePanelID) m_PanelMng.DisablePanel(panelID, -1, false);
    }
    if (jump->ClosedPanelJumpDatas.empty()) return;
    m_ClosedPanelsJumpData.push_back(jump);
    if (m_ClosedPanelsJumpData.size() > m_MaxJumpCount) m_ClosedPanelsJumpData.erase(m_ClosedPanelsJumpData.begin());
}

// Only the newest jump counts.
void CPanelJumpManager::BringBackGroup(int closePanelID) {
    if (m_ClosedPanelsJumpData.empty() || m_ClosedPanelsJumpData.back()->CausePanelID != closePanelID) return;
    // Panels that open may add jumps, or clear them all.
    std::shared_ptr<JumpData> jump = m_ClosedPanelsJumpData.back();
    for (const JumpPanelData& panel : std::vector(jump->ClosedPanelJumpDatas)) {
        Restore(panel);
        m_PanelMng.OpenPanel(panel.ClosedPanelID, true, panel.Table, panel.CausePanelID);
    }
    std::erase(m_ClosedPanelsJumpData, jump);
}

void CPanelJumpManager::Forget(int openPanelID) {
    for (int cause : m_OpenedPanelsJumpData.Keys()) {
        std::vector<int>& opened = m_OpenedPanelsJumpData[cause];
        auto found = std::ranges::find(opened, openPanelID);
        if (found != opened.end()) opened.erase(found);
        if (opened.empty()) m_OpenedPanelsJumpData.Remove(cause);
    }
}

JumpPanelData CPanelJumpManager::Remember(int panelID) const {
    if (auto request = m_PanelMng.AwaitedToShow(panelID))
        return {.ClosedPanelID = panelID, .CausePanelID = request->CausePanelID, .Table = request->table};
    Object panel = m_PanelMng.GetPanel(panelID);
    std::string name = panel ? engine::ReplaceAll(panel->Name, "(Clone)", "") : "";
    auto state = CallLua(name + ".GetJumpCloseData");
    return {panelID, FindCausePanelIDInOpenPanels(panelID), name, state, nullptr};
}

void CPanelJumpManager::Restore(const JumpPanelData& panel) {
    CallLua(panel.ClosedPanelName + ".SetJumpCloseData", panel.ClosedPanelParams.value_or(engine::Value::List()));
}

bool CPanelJumpManager::IsSaved(int panelID, SaveJumpMode mode) {
    auto row = Row<CCreatePanelPara>(panelID);
    return row && row->JumpSave & int(mode);
}

void CPanelJumpManager::AddAfterLoadSceneOpen(int panelID) {
    if (!m_PanelMng.IsOpenPanel(panelID)) return;
    if (IsSaved(panelID, SaveJumpMode::ChangeScene)) {
        // The panel may have been opened again since it was remembered.
        Remove(m_NeedOpenPanelsAfterLoadScene, panelID);
        m_NeedOpenPanelsAfterLoadScene.push_back(Remember(panelID));
    }
    Forget(panelID);
}

void CPanelJumpManager::DealJumpScene() {
    for (const auto& jump : m_ClosedPanelsJumpData) {
        std::erase_if(jump->ClosedPanelJumpDatas, [](const JumpPanelData& panel) {
            return Row<CCreatePanelPara>(panel.ClosedPanelID) &&
                   !IsSaved(panel.ClosedPanelID, SaveJumpMode::ChangeScene);
        });
    }
    PostponeReopening();
}

// The scene is left before all its panels were back: the missing ones come in the next.
void CPanelJumpManager::PostponeReopening() {
    for (const JumpPanelData& panel : m_ReopeningPanels) {
        if (!Contains(m_NeedOpenPanelsAfterLoadScene, panel.ClosedPanelID))
            m_NeedOpenPanelsAfterLoadScene.push_back(panel);
    }
    EndLoading();
}

void CPanelJumpManager::AfterLoadSceneOpenPanels(const EventAfterLoadPanels& loadPanelsOverEvent) {
    EndLoading();
    m_PanelMng.StopRoutine(m_CoroutineWaitTime);
    m_ReopeningPanels = std::exchange(m_NeedOpenPanelsAfterLoadScene, {});
    if (m_ReopeningPanels.empty()) {
        Logger::Log("AfterLoadSceneOpenPanels:::m_NeedLoadPanelsCount == 0:::");
        return loadPanelsOverEvent();
    }
    int number = int(m_ReopeningPanels.size());
    Logger::Log("AfterLoadSceneOpenPanels:::m_NeedLoadPanelsCoun:::" + std::to_string(number));
    IsLoadingJumpPanels = true;
    LoadPanelsOver = loadPanelsOverEvent;
    // All panels are known before the first module runs, which may ask for any of them.
    for (const JumpPanelData& panel : m_ReopeningPanels) m_NeedLoadPanels.push_back(panel.ClosedPanelID);
    m_CoroutineWaitTime = m_PanelMng.StartRoutine(WaitCreatePanelFinish(number));
    for (const JumpPanelData& panel : std::vector(m_ReopeningPanels)) {
        Restore(panel);
        Create(panel.ClosedPanelID, true, panel.Table, panel.CausePanelID);
    }
}

void CPanelJumpManager::DealCreatePanelInLoadingJumpPanels(int panelID, bool bState,
                                                           const std::shared_ptr<engine::LuaTable>& luaTable,
                                                           int causePanelID) {
    bool isAskedFor = Contains(m_NeedLoadPanels, panelID);
    if (isAskedFor && (!bState || m_PanelMng.AwaitedToShow(panelID))) return;
    if (!isAskedFor) m_NeedLoadPanels.push_back(panelID);
    Create(panelID, bState, luaTable, causePanelID);
}

void CPanelJumpManager::Create(int panelID, bool bState, const engine::Value& table, int causePanelID) {
    CPanelManager::Queue(std::make_shared<CPanelManager::PanelData>(panelID, bState, table, causePanelID));
}

void CPanelJumpManager::AfterCreateNeedOpenPanel(int panelID) {
    if (std::erase(m_NeedLoadPanels, panelID) == 0) return;
    Remove(m_ReopeningPanels, panelID);
    if (!m_NeedLoadPanels.empty()) return;
    EndLoading();
    TellLoadPanelsOver();
    m_PanelMng.StopRoutine(m_CoroutineWaitTime);
}

// Waits a second for each panel.
engine::Routine CPanelJumpManager::WaitCreatePanelFinish(int iPanelNum) {
    co_await engine::Seconds(float(iPanelNum));
    if (LoadPanelsOver) {
        TellLoadPanelsOver();
        Logger::LogError("WaitCreatePanelFinish::::force over time:::" + std::to_string(iPanelNum));
    }
    co_await engine::Seconds(LongestDelay);
    EndLoading();
}

void CPanelJumpManager::TellLoadPanelsOver() {
    LoadPanelsOver();
    LoadPanelsOver = nullptr;
}

void CPanelJumpManager::EndLoading() {
    m_ReopeningPanels.clear();
    m_NeedLoadPanels.clear();
    IsLoadingJumpPanels = false;
}

void CPanelJumpManager::CannotFinishLoadingClear() {
    m_NeedOpenPanelsAfterLoadScene.clear();
    EndLoading();
    m_PanelMng.StopRoutine(m_CoroutineWaitTime);
}

void CPanelJumpManager::ClearData() {
    m_OpenedPanelsJumpData.Clear();
    m_ClosedPanelsJumpData.clear();
    m_NeedOpenPanelsAfterLoadScene.clear();
    m_ReopeningPanels.clear();
}
