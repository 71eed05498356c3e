#include "world/player_revive_manager.h"

#include "core/logger.h"

std::shared_ptr<ReviveDate> PlayerReviveManager::GetReviveDate(int reviveType) const {
    if (const auto* record = m_ReviveInfo.TryGet(reviveType)) return *record;
    Logger::LogError("not revive data ");
    return nullptr;
}
