/*
 * Describes the network classes, their names and their members through engine::Describe. ExposeNet
 * is the way in: it runs the two static functions and then describes ByteBuffer itself. Members
 * are given as pointers in template arguments, so renaming one breaks the build here, while the
 * class names are plain strings that the compiler can't check. A new member has to be added to its
 * list by hand.
 */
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
        .ReadOnly<&CNoticeManager::m_NoticeInfos>()
        .Methods<&CNoticeManager::GetNoticeInfos, &CNoticeManager::IsShow, &CNoticeManager::SetNoticeData>();
    // A nested type is described on its own, under the outer class's name and a dot.
    Describe<CNoticeManager::NoticeInfo>("CNoticeManager.NoticeInfo")
        .Hidden()
        .Fields<&CNoticeManager::NoticeInfo::Title, &CNoticeManager::NoticeInfo::Desc>();
    using Manager = CBroadcastMsgManager;
    // CheckBroadcastMsg is listed beside StartCheck and StopCheck, so a check can also be asked
    // for directly, apart from the repeating call.
    Describe<Manager>("CBroadcastMsgManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&Manager::m_allBroadcastMsg>()
        .Methods<&Manager::AddMsg, &Manager::DelMsg, &Manager::StartCheck, &Manager::StopCheck,
                 &Manager::CheckBroadcastMsg, &Manager::ClearData>();
    using Message = Manager::CBroadcastMsg;
    // Changing messageID after AddMsg doesn't move the message in the map, since the key was taken
    // when it was added. A lastShowTime other than the start of 1970 holds back the first showing
    // until the interval after it has passed.
    Describe<Message>("CBroadcastMsgManager.CBroadcastMsg")
        .Hidden()
        .Fields<&Message::messageID, &Message::targetType, &Message::showPos, &Message::minAndMaxLevel,
                &Message::content, &Message::startTime, &Message::endTime, &Message::interval,
                &Message::lastShowTime>();
}

static void ExposeNetworkManager() {
    using Manager = NetworkManager;
    // AddEvent is static, as the lambda's call without an object shows. The lambda takes a Manager
    // that it ignores, which gives the same name a second form that is called on an instance.
    Describe<Manager>("NetworkManager")
        .Base<engine::Component>()
        .Transient<&Manager::UserInfo, &Manager::SceneMng, &Manager::GameMng, &Manager::MissionMng,
                   &Manager::ActivityMng>()
        .Methods<&Manager::AddEvent, &Manager::SendConnectZLS, &Manager::SendConnect, &Manager::SendMessage,
                 &Manager::SendMessageToGs, &Manager::Logout, &Manager::SendCToGSMsg, &Manager::SendMoveMsgToServer,
                 &Manager::SendMoveStopMsgToServer, &Manager::SendUseSkillMsg, &Manager::SendCollectionMsgToServer,
                 &Manager::SendFlyMsgToServer, &Manager::SendPingTimeTest, &Manager::OpPlayerMission,
                 &Manager::SendTouchMsgToServer, &Manager::SendSkillChangeDir, &Manager::SendCreateRoleReturn,
                 &Manager::SendWingFlyMsgToServer, &Manager::SendWingFallMsgToServer, &Manager::SendPickItems>()
        .Method<[](Manager&, uint16_t id, const std::shared_ptr<ByteBuffer>& data) { Manager::AddEvent(id, data); }>(
            "AddEvent");
}

void ExposeNet() {
    ExposeNetworkManager();
    ExposeNotices();
    using Bytes = const std::vector<uint8_t>&;
    // Takes picks one overload by its parameter types, as a bare member pointer would be
    // ambiguous: Takes<>(&ByteBuffer::ReadBytes) is the one that reads the rest, Takes<int> the
    // one that reads a given count. Buffer goes through a lambda whose deduced return type drops
    // the reference, so callers get a copy of the bytes and can't change the message through it.
    Describe<ByteBuffer>("ByteBuffer")
        .Constructor<>()
        .Constructor<std::vector<uint8_t>>()
        .Property<&ByteBuffer::Length>()
        .Field<&ByteBuffer::Postion>()
        .Property<[](const ByteBuffer& self) { return self.Buffer(); }>("Buffer")
        .Methods<&ByteBuffer::WriteByte, Takes<Bytes>(&ByteBuffer::WriteBytes),
                 Takes<Bytes, int, int>(&ByteBuffer::WriteBytes), &ByteBuffer::WriteBoolean, &ByteBuffer::WriteShort,
                 &ByteBuffer::WriteUShort, &ByteBuffer::WriteInt, &ByteBuffer::WriteUInt,
                 Takes<int64_t>(&ByteBuffer::WriteInt64), Takes<const std::string&>(&ByteBuffer::WriteInt64),
                 &ByteBuffer::WriteChar, &ByteBuffer::WriteFloat, &ByteBuffer::WriteDouble, &ByteBuffer::WriteString,
                 &ByteBuffer::WriteStringByUShort, &ByteBuffer::WriteStringByByte, &ByteBuffer::ReadByte,
                 &ByteBuffer::ReadBoolean, &ByteBuffer::ReadShort, &ByteBuffer::ReadUShort, &ByteBuffer::ReadInt,
                 &ByteBuffer::ReadUInt, &ByteBuffer::ReadInt64, &ByteBuffer::ReadUInt64, &ByteBuffer::ReadInt64ToString,
                 &ByteBuffer::ReadInt64ToList, &ByteBuffer::ReadFloat, &ByteBuffer::ReadDouble, &ByteBuffer::ReadChar,
                 Takes<>(&ByteBuffer::ReadBytes), Takes<int>(&ByteBuffer::ReadBytes), Takes<>(&ByteBuffer::ReadString),
                 Takes<int>(&ByteBuffer::ReadString), &ByteBuffer::ReadStringEx, &ByteBuffer::ReadStringByByte>();
}
