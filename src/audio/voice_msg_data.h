#pragma once

#include <cstdint>
#include <string>

#include "engine/base/value.h"

// One voice message.
struct CVoiceMsgData {
    // The running number of the message's file on this device.
    uint32_t uniqueId = 0;
    // The message's length in milliseconds.
    int fileLength = 0;
    // The name of the message at the voice service.
    std::string fileId;
    std::string filePath;
    std::string speechText;
    // The state of the recording, written by its button.
    int state = 0;
    int channelId = 0;
    // Free for the scripts.
    engine::Value data;

    void Clear() { *this = {}; }
};
