#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/date_time.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

// Shows the texts that the server has scroll over the screen again and again for some time.
class CBroadcastMsgManager final : public engine::Component {
 public:
    struct CBroadcastMsg {
        uint32_t messageID = 0;
        uint8_t targetType = 0;
        uint16_t showPos = 0, minAndMaxLevel = 0;
        std::string content;
        // The text shows from the first time to the second, both included.
        engine::DateTime startTime, endTime;
        // Seconds between two showings.
        uint32_t interval = 0;
        // The start of 1970 until the first showing.
        engine::DateTime lastShowTime = engine::DateTime::FromUnixSeconds(0);
    };

    engine::OrderedMap<uint32_t, std::shared_ptr<CBroadcastMsg>> m_allBroadcastMsg;

    // Takes the place of an earlier one with its id.
    void AddMsg(const std::shared_ptr<CBroadcastMsg>& bmsg);
    void DelMsg(uint32_t msgID) { m_allBroadcastMsg.Remove(msgID); }
    void ClearData() { m_allBroadcastMsg.Clear(); }

    // Texts that are due are shown between a start and a stop.
    void StartCheck();
    void StopCheck();
    void CheckBroadcastMsg();
};
