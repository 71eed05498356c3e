/*
 * Unpacks the servers' talk message into this object and packs what the Lua panel needs into a new
 * buffer. Neither buffer carries names or tags, so the order and width of the reads and writes are
 * the whole agreement: a change here needs the same change at the other end. What was received
 * stays in the object, so NpcChatInfoSendToPanel can be called again without a new message.
 */
#include "story/npc_chat_info.h"

#include "actors/agent_monster.h"
#include "core/ioo.h"
#include "engine/base/ref.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

namespace {

// Reads a count and as many entries.
template <class T, size_t Slots>
void ReadSlots(ByteBuffer& body, std::array<T, Slots>& slots, T (*read)(ByteBuffer&)) {
    for (size_t i = 0, count = body.ReadByte(); i < count; ++i) {
        // The entry is read even when there is no slot for it, so that the next field starts at
        // the right byte. A count of 5 for 3 slots reads five entries and keeps the first three.
        T entry = read(body);
        if (i < Slots) slots[i] = entry;
    }
}

NpcChatInfo::SChatDataParam ReadChatParameter(ByteBuffer& body) {
    // Braces evaluate from left to right, so the byte is read before the integer. The arguments of
    // an ordinary function call would not guarantee that order.
    return {body.ReadByte(), body.ReadInt()};
}

NpcChatInfo::SChatItem ReadChatItem(ByteBuffer& body) {
    NpcChatInfo::SChatItem item{body.ReadUInt(), body.ReadByte()};
    ReadSlots(body, item.m_sParamArry, ReadChatParameter);
    return item;
}

NpcChatInfo::SChatReply ReadChatReply(ByteBuffer& body) {
    return {body.ReadByte(), ReadChatItem(body)};
}

void WriteChatItem(ByteBuffer& buffer, const NpcChatInfo::SChatItem& item) {
    buffer.WriteUInt(item.m_dwInquiryID);
    buffer.WriteByte(item.m_yInquiryGfxType);
}

void WriteMissionsOfNpc(ByteBuffer& buffer, int npc) {
    const MissionManager& missions = *Ioo::User()->MissionManager;
    for (const auto& ids : {missions.IterateMissionAtAcceptNpc(npc), missions.IterateMissionAtCompletNpc(npc),
                            missions.IterateDoMissionAtCompletNpc(npc)}) {
        // The count goes out even for an empty list, so the reader can tell the three lists apart
        // by their order.
        buffer.WriteInt(int(ids.size()));
        for (uint32_t id : ids) buffer.WriteUInt(id);
    }
}

}  // namespace

bool NpcChatInfo::ClientExplain_ShowInquiryDlg(const std::shared_ptr<ByteBuffer>& buffer) {
    ByteBuffer& body = engine::Need(buffer);
    // Starting from a fresh object leaves the slots that this message does not fill at their
    // defaults, with nothing left over from the last NPC.
    NpcChatInfo told;
    body.ReadByte();
    told.m_nNpcLGID = body.ReadInt();
    told.m_dwPortraitID = body.ReadUInt();
    told.m_bIsClientAutoShowMission = body.ReadInt();
    ReadSlots(body, told.m_sChatInquiry, ReadChatItem);
    ReadSlots(body, told.m_sChatReply, ReadChatReply);
    *this = told;
    NpcChatInfoSendToPanel();
    return true;
}

bool NpcChatInfo::NpcChatInfoSendToPanel() const {
    const auto* entry = Ioo::SceneManager()->Objects.CreateSceneObjs->TryGet(m_nNpcLGID);
    if (!entry) return false;
    auto npc = engine::As<AgentMonster>(*entry);
    // An object that is known but cannot talk still gives true, though no panel is called. False
    // is kept for an id that the scene does not have.
    if (!npc || !npc->IsNpc() || !npc->MonsterAttribute) return true;

    auto buffer = std::make_shared<ByteBuffer>();
    // All slots are written, the unused ones as zeros, so the panel reads a fixed number of
    // entries without a count.
    for (const SChatItem& inquiry : m_sChatInquiry) WriteChatItem(*buffer, inquiry);
    for (const SChatReply& reply : m_sChatReply) {
        buffer->WriteByte(reply.m_yReplyType);
        WriteChatItem(*buffer, reply.m_sNormalReply);
    }
    buffer->WriteInt(m_bIsClientAutoShowMission);
    int mapRow = 0;
    if (m_bIsClientAutoShowMission > 0) {
        // These lists are in the buffer only when the number written just before is above 0, so
        // the reader must check it before reading on.
        WriteMissionsOfNpc(*buffer, npc->MonsterAttribute->ExcelID);
        mapRow = npc->MonsterAttribute->MapMosterID;
    }
    CallLua("TalkBeyond3DPanel.InitTalkInfo", {buffer, m_nNpcLGID, mapRow});
    return true;
}
