#pragma once

// What an NPC says and offers.
// Unfinished.
class NpcChatInfo {
 public:
    void ClearData() {}
};
