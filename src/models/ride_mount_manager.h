#pragma once

#include <memory>

class Agent;
class ByteBuffer;

// Puts an actor on its mount and back on its feet.
// Unfinished.
class CRideMountManager {
 public:
    explicit CRideMountManager(Agent& /*agent*/) {}

    void InitMountState() {}
    // The server's answer to who wants to ride.
    void StoCGetOnMount(const std::shared_ptr<ByteBuffer>& /*buffer*/) {}
    bool CheckCanGetOnMount() { return false; }
    void NUPLAgentRide(bool /*rides*/) {}
    void ChangeMount() {}
    void DestroyObj() {}
};
