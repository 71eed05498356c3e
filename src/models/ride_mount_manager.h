#pragma once

class Agent;
class ByteBuffer;

// Puts an actor on its mount and back on its feet.
// Unfinished.
class CRideMountManager {
 public:
    explicit CRideMountManager(Agent& /*agent*/) {}

    void InitMountState() {}
    bool CheckCanGetOnMount() { return false; }
    void NUPLAgentRide(bool /*rides*/) {}
    void ChangeMount() {}
    void DestroyObj() {}
};
