#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "net/byte_buffer.h"

// The connections to the servers.
// Unfinished.
class NetworkManager final : public engine::Component {
 public:
    // The buffer begins with the message's id.
    void SendMessage(const std::shared_ptr<ByteBuffer>& /*buffer*/) {}
    // The server answers with its time.
    void SendPingTimeTest() {}
};
