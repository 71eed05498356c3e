#pragma once

#include <memory>

class ByteBuffer;

// What an NPC says and offers.
// Unfinished.
class NpcChatInfo {
 public:
    bool ClientExplain_ShowInquiryDlg(const std::shared_ptr<ByteBuffer>& /*buffer*/) { return false; }
    void ClearData() {}
};
