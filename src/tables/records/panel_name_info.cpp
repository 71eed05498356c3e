/*
 * Picks a panel's path by screen, and the leading ids of a placement: two gives panelID and key1.
 */
#include "tables/records/panel_name_info.h"

#include <algorithm>

#include "core/constants.h"
#include "core/logger.h"

const std::string& CPanelNameInfo::ResourcePath() const {
    return Constants::Instance().IsS8Resolution ? S8ResourcePath : m_ResourcePath;
}

std::vector<int> CUI3dResInfo::GetKeyList(int num) const {
    if (num > 3) Logger::LogError("cui3dresinfo should not have more than 3 key compare");
    const int keys[] = {panelID, key1, key2};
    // Asking for 5 gives three ids, -1 gives none.
    return {keys, keys + std::clamp(num, 0, 3)};
}
