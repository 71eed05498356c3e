#pragma once

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"

NAMED_ENUM(ENUM_PLAYER_SPECIAL_FLAGS, E_PSF_FIRST_ENTER_ROOM = 0, E_PLAYER_SPECIAL_FLAGS_BEGIN = 0,
           E_PLAYER_FIRST_BEGIN = 0);

// Remembers, for the whole run, the tips that the servers give only once.
class MissionTipManager {
 public:
    void SetFirstEnterRoomTip(int iFlag) {
        if (iFlag == ENUM_PLAYER_SPECIAL_FLAGS::E_PSF_FIRST_ENTER_ROOM) m_DicRoomTip.Set(iFlag, true);
    }
    bool GetFirstEnterRoomTip(ENUM_PLAYER_SPECIAL_FLAGS flag) const { return m_DicRoomTip.Contains(flag); }

 private:
    engine::OrderedMap<int, bool> m_DicRoomTip;
};
