#include "tables/records/panel_name_info.h"

#include <algorithm>

#include "engine/log/log.h"

std::vector<int> CUI3dResInfo::GetKeyList(int num) const {
    if (num > 3) engine::LogError("cui3dresinfo should not have more than 3 key compare");
    const int keys[] = {panelID, key1, key2};
    return {keys, keys + std::clamp(num, 0, 3)};
}
