/*
 * Collects log messages in one shared instance, each in the list of everything and in the list of
 * its kind. The open panel reads these lists and is told of each new message. OpenLog and CloseLog
 * attach and detach the receiver, so nothing is collected while the log is closed.
 */
#include "shell/debug/debug_util.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/instantiate.h"
#include "engine/preferences/preferences.h"
#include "shell/debug/debug_panel.h"
#include "ui/panel_manager.h"

using engine::Single;

void DebugUtil::OnReceivedLogMessage(const std::string& msg, const std::string& stackTrace, engine::LogKind logType) {
    auto& util = Single<DebugUtil>();
    auto item = std::make_shared<Item>(Item{logType, msg, engine::DateTime::Now(), stackTrace});
    util.allItems.push_back(item);
    util.ListOf(logType).push_back(item);
    // Comes after both lists are extended, because a panel that is still filling ignores the call
    // and relies on them.
    if (util.panel) util.panel->AddItem(item);
}

void DebugUtil::OpenLog() {
    if (Logger::logEnabled()) return;
    Logger::SetLogEnabled(true);
    Logger::SetLogLevel(int(engine::LogKind::Log));
    auto& log = engine::App::Get().Log();
    // CBootstrap::Awake has already added the receiver; removing it first keeps a message from
    // being stored twice.
    log.RemoveReceiver(&OnReceivedLogMessage);
    log.AddReceiver(&OnReceivedLogMessage);
    Single<engine::Preferences>().SetInt("LogSwitch", 1);
}

void DebugUtil::CloseLog() {
    if (!Logger::logEnabled()) return;
    Logger::SetLogEnabled(false);
    Logger::SetLogLevel(0);
    engine::App::Get().Log().RemoveReceiver(&OnReceivedLogMessage);
    Single<engine::Preferences>().SetInt("LogSwitch", 0);
}

void DebugUtil::OpenLogPanel() {
    OpenLog();
    if (Single<DebugUtil>().panel) return;
    auto window = engine::Instantiate(engine::LoadBuiltIn<engine::SceneObject>(DebugPanel::m_strPanelName));
    window->Placement().SetParent(Ioo::PanelManager()->GuiCamera(), engine::Attaching::Reset);
}

void DebugUtil::CloseLogPanel() {
    auto& panel = Single<DebugUtil>().panel;
    if (panel) engine::Destroy(&panel->Host());
    // Cleared at once, so that OpenLogPanel can create a new panel without waiting for OnDestroy
    // of the old one.
    panel = nullptr;
}

void DebugUtil::Clear() {
    auto& util = Single<DebugUtil>();
    util.allItems = util.errorItems = util.assertItems = util.warningItems = util.logItems = util.exceptionItems = {};
}

void DebugUtil::SetTestSocket() {
    auto& preferences = Single<engine::Preferences>();
    // 0 becomes 1, and any other value becomes 0.
    preferences.SetInt("DebugTestSocket", preferences.GetInt("DebugTestSocket") == 0 ? 1 : 0);
}

const DebugUtil::Items& DebugUtil::AllItems() {
    return Single<DebugUtil>().allItems;
}

const DebugUtil::Items& DebugUtil::ItemsOf(engine::LogKind kind) {
    return Single<DebugUtil>().ListOf(kind);
}

DebugUtil::Items& DebugUtil::ListOf(engine::LogKind kind) {
    // The order must follow the values of LogKind, which serve as the index; kind must lie between
    // 0 and 4.
    Items* const lists[] = {&errorItems, &assertItems, &warningItems, &logItems, &exceptionItems};
    return *lists[size_t(kind)];
}
