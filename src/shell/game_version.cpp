/*
 * Shows or hides the version label when the ShowVersion event arrives, and keeps its object alive
 * from scene to scene. The text is built anew at each event, so it follows the current constants.
 */
#include "shell/game_version.h"

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/widgets/label.h"

void GameVersion::Awake() {
    Host().Survive();
}

void GameVersion::Start() {
    EventDispatcher::AddEventListener<bool>(Events::GameVersionEvent::ShowVersion, {this, &GameVersion::OnShowVersion});
}

void GameVersion::OnDestroy() {
    // Has to name the same object and method as Start, or the dispatcher would go on calling a
    // destroyed component.
    EventDispatcher::RemoveEventListener<bool>(Events::GameVersionEvent::ShowVersion,
                                               {this, &GameVersion::OnShowVersion});
}

void GameVersion::OnShowVersion(bool show) {
    if (!m_VersionLabel) return;
    const Constants& constants = Constants::Instance();
    m_VersionLabel->Host().SetActive(show);
    // Constants of 1, 2 and 3 give "App v1.2.3".
    m_VersionLabel->SetText(
        fmt::format("App v{}.{}.{}", constants.RegionalId, constants.ProgramVersion, constants.BuildVersion));
}
