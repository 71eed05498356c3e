#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/lua/lua_value.h"
#include "ui/panel_manager.h"

// Gives panels a way back. It remembers which panel was opened from which. When one closes because the player jumps
// from it to another, all that was opened from it closes too, and comes back as it was once the other panel closes by
// itself. It also brings the panels back that were open before a change of the scene.
class CPanelJumpManager : public engine::Referable {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    // When a panel is to come back; bits of its row.
    NAMED_ENUM(SaveJumpMode, SameScene = 1, ChangeScene = 2);
    using EventAfterLoadPanels = engine::Callback<>;

    // A panel that is to come back, with what its module has to say for then.
    struct JumpPanelData {
        int ClosedPanelID = 0;
        // The panel from which this one had been opened.
        int CausePanelID = -1;
        std::string ClosedPanelName;
        engine::LuaResults ClosedPanelParams;
        // For a panel that was closed before its module had started: what it was asked for with. The module has nothing
        // to say yet.
        std::shared_ptr<engine::LuaTable> Table;
    };
    struct JumpData {
        // The panel whose opening closed the others.
        int CausePanelID = -1;
        std::vector<JumpPanelData> ClosedPanelJumpDatas;
    };

    explicit CPanelJumpManager(CPanelManager& panelMng) : m_PanelMng(panelMng) {}

    // What the panel manager tells while panels open and close. -1 stands for no cause.
    void DealOpenPanelJumpData(int openPanelID, int causePanelID);
    void DealClosePanelJumpData(int closePanelID, int causePanelID, bool dealJumpData);

    // All panels that were opened from this one, directly or through others.
    std::vector<int> GetRelatedPanelIDsByCausePanelID(int causePanelID) const;
    int FindCausePanelIDInOpenPanels(int openPanelID) const;

    // These carry panels over a change of the scene: called for each panel that leaves, then once they are gone, then
    // when the new scene has its main panel. The callback comes when all are back, or when it took too long.
    void AddAfterLoadSceneOpen(int panelID);
    void DealJumpScene();
    void AfterLoadSceneOpenPanels(const EventAfterLoadPanels& loadPanelsOverEvent);

    // While panels are coming back, new ones are created through here, and waited for as well.
    bool IsLoadingJumpPanels = false;
    void DealCreatePanelInLoadingJumpPanels(int panelID, bool bState, const std::shared_ptr<engine::LuaTable>& luaTable,
                                            int causePanelID);
    // Told of every panel whose creation is over, for good or bad: nobody waits for it any longer.
    void AfterCreateNeedOpenPanel(int panelID);
    // The player gives up the loading: nothing is waited for any longer.
    void CannotFinishLoadingClear();

    void ClearData();

 private:
    JumpPanelData Remember(int panelID) const;
    static void Restore(const JumpPanelData& panel);
    static bool IsSaved(int panelID, SaveJumpMode mode);
    void CloseGroup(int closePanelID, int causePanelID);
    void BringBackGroup(int closePanelID);
    void Forget(int openPanelID);
    void PostponeReopening();

    void Create(int panelID, bool bState, const engine::Value& table, int causePanelID);
    engine::Routine WaitCreatePanelFinish(int iPanelNum);
    void EndLoading();
    void TellLoadPanelsOver();

    static constexpr size_t m_MaxJumpCount = 7;

    CPanelManager& m_PanelMng;
    // Open panels by their opener; -1 has those without one.
    engine::OrderedMap<int, std::vector<int>> m_OpenedPanelsJumpData;
    // The jumps that can still be undone, the oldest first.
    std::vector<std::shared_ptr<JumpData>> m_ClosedPanelsJumpData;
    // The panels that come back in the next scene.
    std::vector<JumpPanelData> m_NeedOpenPanelsAfterLoadScene;
    // The panels that come back in this scene, and have not yet.
    std::vector<JumpPanelData> m_ReopeningPanels;

    EventAfterLoadPanels LoadPanelsOver;
    engine::Routine m_CoroutineWaitTime;
    // All panels that are waited for: those that come back, and those asked for meanwhile.
    std::vector<int> m_NeedLoadPanels;
};
