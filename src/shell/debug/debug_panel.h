#pragma once

#include <array>

#include "engine/objects/scene_object.h"
#include "shell/debug/debug_util.h"

class UIListCell;
class UIListView;

// The console that shows the log to testers: a list of messages, with a tab for each kind.
class DebugPanel final : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    // The panel's template.
    static constexpr const char* m_strPanelName = "System/UI/DebugPanel";

    Object m_AllTab, m_ErrorTab, m_AssertTab, m_WarningTab, m_LogTab, m_ExceptionTab;
    engine::Ref<UIListView> m_List;
    Object m_ClearButton, m_DisableLogButton, m_TestButton, m_GMButton, m_CloseButton;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    // 0 shows everything, 1 to 5 the kinds of the log in their order.
    void SelectTab(int index);
    void AddItem(const std::shared_ptr<DebugUtil::Item>& item);

    void OnListInit(const engine::Ref<UIListView>& list, const engine::Ref<UIListCell>& cell,
                    const engine::Value& data);
    void OnListClick(const engine::Ref<UIListView>& list, const engine::Ref<UIListCell>& cell, const Object& clicked);

 private:
    const DebugUtil::Items& ShownItems() const;
    void Refill();
    engine::Routine FillList();
    void OpenGmPanel();

    std::array<Object, 6> m_TabObjects;
    int m_SelectTab = -1;
    engine::Routine m_Filling;
    // Messages that arrive meanwhile are still ahead of it.
    bool m_IsFilling = false;
};
