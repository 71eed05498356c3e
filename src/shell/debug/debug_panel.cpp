/*
 * Shows what DebugUtil has collected. Choosing a tab empties the list view and starts a coroutine
 * that copies the matching messages into it over several frames; later messages arrive one by one
 * through AddItem. The list view calls back to draw a cell or to unfold a message that was
 * clicked.
 */
#include "shell/debug/debug_panel.h"

#include <algorithm>

#include "core/ioo.h"
#include "core/logger.h"
#include "engine/members/describe.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "ui/panel_manager.h"
#include "ui/widgets/ui_list_view.h"

using engine::LogKind;
using engine::Ref;
using engine::SceneObject;

void DebugPanel::Awake() {
    engine::Single<DebugUtil>().panel = this;
}

void DebugPanel::OnDestroy() {
    auto& panel = engine::Single<DebugUtil>().panel;
    // Another panel may have registered since, and its entry must stay.
    if (panel == this) panel = nullptr;
}

void DebugPanel::Start() {
    auto onClick = [this](const Ref<SceneObject>& button, auto action) {
        engine::EventListener::Of(button)->Click += {Ref(this), [action](const Ref<SceneObject>&) { action(); }};
    };
    // After the first, the order has to be that of LogKind, since a tab's index less one is cast
    // to the kind.
    m_TabObjects = {m_AllTab, m_ErrorTab, m_AssertTab, m_WarningTab, m_LogTab, m_ExceptionTab};
    for (int i = 0; i < int(m_TabObjects.size()); ++i) onClick(m_TabObjects[size_t(i)], [this, i] { SelectTab(i); });
    onClick(m_ClearButton, [this] {
        DebugUtil::Clear();
        Refill();
    });
    onClick(m_DisableLogButton, &DebugUtil::CloseLog);
    onClick(m_TestButton, &DebugUtil::SetTestSocket);
    onClick(m_GMButton, [this] { OpenGmPanel(); });
    onClick(m_CloseButton, [this] { engine::Destroy(&Host()); });
    // Set before SelectTab, which starts filling the list.
    m_List->onInit = {this, &DebugPanel::OnListInit};
    m_List->onClick = {this, &DebugPanel::OnListClick};
    SelectTab(0);
}

void DebugPanel::OpenGmPanel() {
    auto panels = Ioo::PanelManager();
    if (!panels->IsOpenPanel(ENUM_PANEL_GMPANEL)) panels->CreatePanel(ENUM_PANEL_GMPANEL, true);
    engine::Destroy(&Host());
}

void DebugPanel::SelectTab(int index) {
    // The initial -1 lets the first SelectTab(0) from Start through.
    if (index == m_SelectTab) return;
    m_SelectTab = index;
    for (int i = 0; i < int(m_TabObjects.size()); ++i) {
        m_TabObjects[size_t(i)]->Find("Toggle")->SetActive(i == index);
    }
    if (index < 0 || index >= int(m_TabObjects.size())) return;
    Refill();
}

void DebugPanel::Refill() {
    m_List->RemoveAll();
    // A routine still at work for the former tab would go on adding beside the new one.
    StopRoutine(m_Filling);
    m_Filling = StartRoutine(FillList());
}

const DebugUtil::Items& DebugPanel::ShownItems() const {
    return m_SelectTab == 0 ? DebugUtil::AllItems() : DebugUtil::ItemsOf(LogKind(m_SelectTab - 1));
}

// A part of the list in each frame.
engine::Routine DebugPanel::FillList() {
    m_IsFilling = true;
    size_t next = 0;
    // The first frame takes up to 502 messages, each later one up to 501: 1200 messages come as
    // 502, 501 and 197. The size is read anew each time, so messages logged meanwhile are
    // included.
    for (size_t end = 502;; end += 501) {
        for (; next < std::min(end, ShownItems().size()); ++next) m_List->AddData(ShownItems()[next]);
        if (next >= ShownItems().size()) break;
        co_await engine::NextFrame();
    }
    m_IsFilling = false;
    if (next > 0) m_List->LookAt(int(next) - 1, false);
}

void DebugPanel::AddItem(const std::shared_ptr<DebugUtil::Item>& item) {
    // The running routine will reach this message in DebugUtil's lists; adding it here as well
    // would show it twice.
    if (m_IsFilling) return;
    if (m_SelectTab == 0 || m_SelectTab == int(item->logType) + 1) m_List->AddData(item);
}

void DebugPanel::OnListInit(const Ref<UIListView>&, const Ref<UIListCell>& cell, const engine::Value& data) {
    auto item = data.GetRecord<DebugUtil::Item>();
    std::string text =
        fmt::format("{} {}::{}", item->logTime.ToText("HH:mm:ss.fff"), Logger::TypeName(item->logType), item->message);
    if (item->expended) text += "\nTraceBack:\n" + item->stackTrace;
    auto label = cell->Host().Find("Content")->Get<engine::Label>();
    label->SetText(text);
    // Asserts and plain logs remain white.
    bool isError = item->logType == LogKind::Error || item->logType == LogKind::Exception;
    label->SetColor(isError                             ? engine::Color::Red
                    : item->logType == LogKind::Warning ? engine::Color::Yellow
                                                        : engine::Color::White);
}

void DebugPanel::OnListClick(const Ref<UIListView>& list, const Ref<UIListCell>& cell, const Ref<SceneObject>&) {
    engine::Value data = list->GetData(cell->dataIndex);
    auto item = data.GetRecord<DebugUtil::Item>();
    if (!item) return;
    item->expended = !item->expended;
    // Draws the cell again at once, now with or without the stack trace.
    OnListInit(list, cell, data);
}
