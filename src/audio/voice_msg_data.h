#pragma once

#include <cstdint>
#include <string>

#include "engine/base/value.h"

// One voice message.
struct CVoiceMsgData {
    // The running number of its file on this device.
    uint32_t uniqueId = 0;
    // Milliseconds.
    int fileLength = 0;
    // Its name at the voice service.
    std::string fileId;
    std::string filePath;
    std::string speechText;
    // Written by the button that records it.
    int state = 0;
    int channelId = 0;
    // Free for the scripts.
    engine::Value data;

    void Clear() { *this = {}; }
};
