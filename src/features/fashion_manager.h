#pragma once

#include <memory>

#include "engine/objects/component.h"

class AgentPlayer;
class ByteBuffer;

// Unfinished.
class CFashionManager final : public engine::Component {
 public:
    // Reads the change from the message.
    void UpdateFashion(const engine::Ref<AgentPlayer>& /*player*/, const std::shared_ptr<ByteBuffer>& /*buffer*/) {}
};
