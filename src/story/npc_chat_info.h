#pragma once

#include <array>
#include <cstdint>
#include <memory>

class ByteBuffer;

// What the NPC that the player talks to says and offers, on its way from the servers to the scripts' panel.
class NpcChatInfo {
 public:
    struct SChatDataParam {
        uint8_t m_yChatType = 0;
        int32_t m_nParam = 0;
    };
    struct SChatItem {
        uint32_t m_dwInquiryID = 0;
        uint8_t m_yInquiryGfxType = 0;
        std::array<SChatDataParam, 2> m_sParamArry;
    };
    struct SChatReply {
        uint8_t m_yReplyType = 0;
        SChatItem m_sNormalReply;
    };

    // Entries that have no room in the slots are read and dropped. A message that is cut short throws, and changes
    // nothing.
    bool ClientExplain_ShowInquiryDlg(const std::shared_ptr<ByteBuffer>& buffer);
    // False when the scene does not know the NPC.
    bool NpcChatInfoSendToPanel() const;
    void ClearData() { *this = NpcChatInfo(); }

    // The NPC's CRID.
    int m_nNpcLGID = 0;
    uint32_t m_dwPortraitID = 0;
    // Above 0, the panel lists the NPC's missions.
    int m_bIsClientAutoShowMission = 0;
    std::array<SChatItem, 3> m_sChatInquiry;
    std::array<SChatReply, 3> m_sChatReply;
};
