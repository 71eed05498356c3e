#pragma once

#include <memory>

#include "engine/objects/component.h"

class ByteBuffer;

// One buff over an actor or on the main screen.
struct UIBuffInfo {
    int BuffId = 0;
    int CRID = 0;
    // Seconds left; -1 for no end, anything else below 1 removes the buff.
    int Time = 0;
    uint8_t Layer = 0;
};

// The icons of the buffs.
// Unfinished.
class UIBuffManager final : public engine::Component {
 public:
    // Of a message.
    void UpdataBuff(const std::shared_ptr<ByteBuffer>& /*buffer*/) {}
    void UpdataBuff(const std::shared_ptr<UIBuffInfo>& /*info*/) {}
};
