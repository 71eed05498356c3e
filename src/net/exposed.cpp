#include "exposed.h"

#include "actors/agent.h"
#include "engine/members/describe.h"
#include "features/activity_manager.h"
#include "net/broadcast_msg_manager.h"
#include "net/byte_buffer.h"
#include "net/network_manager.h"
#include "net/notice_manager.h"
#include "shell/game_manager.h"
#include "story/missions/mission_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Describe;
using engine::Takes;

static void ExposeNotices() {
    Describe<CNoticeManager>("CNoticeManager")
        .Hidden()
        .ReadOnly<&CNoticeManager::m_NoticeInfos>("m_NoticeInfos")
        .Method<&CNoticeManager::GetNoticeInfos>("GetNoticeInfos")
        .Method<&CNoticeManager::IsShow>("IsShow")
        .Method<&CNoticeManager::SetNoticeData>("SetNoticeData");
    Describe<CNoticeManager::NoticeInfo>("CNoticeManager.NoticeInfo")
        .Hidden()
        .Field<&CNoticeManager::NoticeInfo::Title>("Title")
        .Field<&CNoticeManager::NoticeInfo::Desc>("Desc");
    using Manager = CBroadcastMsgManager;
    Describe<Manager>("CBroadcastMsgManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&Manager::m_allBroadcastMsg>("m_allBroadcastMsg")
        .Method<&Manager::AddMsg>("AddMsg")
        .Method<&Manager::DelMsg>("DelMsg")
        .Method<&Manager::StartCheck>("StartCheck")
        .Method<&Manager::StopCheck>("StopCheck")
        .Method<&Manager::CheckBroadcastMsg>("CheckBroadcastMsg")
        .Method<&Manager::ClearData>("ClearData");
    using Message = Manager::CBroadcastMsg;
    Describe<Message>("CBroadcastMsgManager.CBroadcastMsg")
        .Hidden()
        .Field<&Message::messageID>("messageID")
        .Field<&Message::targetType>("targetType")
        .Field<&Message::showPos>("showPos")
        .Field<&Message::minAndMaxLevel>("minAndMaxLevel")
        .Field<&Message::content>("content")
        .Field<&Message::startTime>("startTime")
        .Field<&Message::endTime>("endTime")
        .Field<&Message::interval>("interval")
        .Field<&Message::lastShowTime>("lastShowTime");
}

static void ExposeNetworkManager() {
    using Manager = NetworkManager;
    Describe<Manager>("NetworkManager")
        .Base<engine::Component>()
        .Transient<&Manager::UserInfo>("UserInfo")
        .Transient<&Manager::SceneMng>("SceneMng")
        .Transient<&Manager::GameMng>("GameMng")
        .Transient<&Manager::MissionMng>("MissionMng")
        .Transient<&Manager::ActivityMng>("ActivityMng")
        .Method<&Manager::AddEvent>("AddEvent")
        .Method<[](Manager&, uint16_t id, const std::shared_ptr<ByteBuffer>& data) { Manager::AddEvent(id, data); }>(
            "AddEvent")
        .Method<&Manager::SendConnectZLS>("SendConnectZLS")
        .Method<&Manager::SendConnect>("SendConnect")
        .Method<&Manager::SendMessage>("SendMessage")
        .Method<&Manager::SendMessageToGs>("SendMessageToGs")
        .Method<&Manager::Logout>("Logout")
        .Method<&Manager::SendCToGSMsg>("SendCToGSMsg")
        .Method<&Manager::SendMoveMsgToServer>("SendMoveMsgToServer")
        .Method<&Manager::SendMoveStopMsgToServer>("SendMoveStopMsgToServer")
        .Method<&Manager::SendUseSkillMsg>("SendUseSkillMsg")
        .Method<&Manager::SendCollectionMsgToServer>("SendCollectionMsgToServer")
        .Method<&Manager::SendFlyMsgToServer>("SendFlyMsgToServer")
        .Method<&Manager::SendPingTimeTest>("SendPingTimeTest")
        .Method<&Manager::OpPlayerMission>("OpPlayerMission")
        .Method<&Manager::SendTouchMsgToServer>("SendTouchMsgToServer")
        .Method<&Manager::SendSkillChangeDir>("SendSkillChangeDir")
        .Method<&Manager::SendCreateRoleReturn>("SendCreateRoleReturn")
        .Method<&Manager::SendWingFlyMsgToServer>("SendWingFlyMsgToServer")
        .Method<&Manager::SendWingFallMsgToServer>("SendWingFallMsgToServer")
        .Method<&Manager::SendPickItems>("SendPickItems");
}

void ExposeNet() {
    ExposeNetworkManager();
    ExposeNotices();
    using Bytes = const std::vector<uint8_t>&;
    Describe<ByteBuffer>("ByteBuffer")
        .Constructor<>()
        .Constructor<std::vector<uint8_t>>()
        .Property<&ByteBuffer::Length>("Length")
        .Field<&ByteBuffer::Postion>("Postion")
        .Property<[](const ByteBuffer& self) { return self.Buffer(); }>("Buffer")
        .Method<&ByteBuffer::WriteByte>("WriteByte")
        .Method<Takes<Bytes>(&ByteBuffer::WriteBytes)>("WriteBytes")
        .Method<Takes<Bytes, int, int>(&ByteBuffer::WriteBytes)>("WriteBytes")
        .Method<&ByteBuffer::WriteBoolean>("WriteBoolean")
        .Method<&ByteBuffer::WriteShort>("WriteShort")
        .Method<&ByteBuffer::WriteUShort>("WriteUShort")
        .Method<&ByteBuffer::WriteInt>("WriteInt")
        .Method<&ByteBuffer::WriteUInt>("WriteUInt")
        .Method<Takes<int64_t>(&ByteBuffer::WriteInt64)>("WriteInt64")
        .Method<Takes<const std::string&>(&ByteBuffer::WriteInt64)>("WriteInt64")
        .Method<&ByteBuffer::WriteChar>("WriteChar")
        .Method<&ByteBuffer::WriteFloat>("WriteFloat")
        .Method<&ByteBuffer::WriteDouble>("WriteDouble")
        .Method<&ByteBuffer::WriteString>("WriteString")
        .Method<&ByteBuffer::WriteStringByUShort>("WriteStringByUShort")
        .Method<&ByteBuffer::WriteStringByByte>("WriteStringByByte")
        .Method<&ByteBuffer::ReadByte>("ReadByte")
        .Method<&ByteBuffer::ReadBoolean>("ReadBoolean")
        .Method<&ByteBuffer::ReadShort>("ReadShort")
        .Method<&ByteBuffer::ReadUShort>("ReadUShort")
        .Method<&ByteBuffer::ReadInt>("ReadInt")
        .Method<&ByteBuffer::ReadUInt>("ReadUInt")
        .Method<&ByteBuffer::ReadInt64>("ReadInt64")
        .Method<&ByteBuffer::ReadUInt64>("ReadUInt64")
        .Method<&ByteBuffer::ReadInt64ToString>("ReadInt64ToString")
        .Method<&ByteBuffer::ReadInt64ToList>("ReadInt64ToList")
        .Method<&ByteBuffer::ReadFloat>("ReadFloat")
        .Method<&ByteBuffer::ReadDouble>("ReadDouble")
        .Method<&ByteBuffer::ReadChar>("ReadChar")
        .Method<Takes<>(&ByteBuffer::ReadBytes)>("ReadBytes")
        .Method<Takes<int>(&ByteBuffer::ReadBytes)>("ReadBytes")
        .Method<Takes<>(&ByteBuffer::ReadString)>("ReadString")
        .Method<Takes<int>(&ByteBuffer::ReadString)>("ReadString")
        .Method<&ByteBuffer::ReadStringEx>("ReadStringEx")
        .Method<&ByteBuffer::ReadStringByByte>("ReadStringByByte");
}
