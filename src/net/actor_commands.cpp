#include "net/actor_commands.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "engine/base/integers.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"

namespace {

using Message = std::shared_ptr<ByteBuffer>;

// The kinds are those in which the server tells what actors do.
enum Kind : uint16_t { Idle = 0, Move = 2, UseSkill = 3, Touch = 8, FlyState = 12, Collect = 18 };

Message BeginCommand(Kind kind) {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_GS_RECEIVECOMMAND);
    message->WriteUShort(kind);
    return message;
}

void WritePosition(ByteBuffer& message, float x, float z) {
    message.WriteUShort(PackGameMsg::PackMsgPosValue(x));
    message.WriteUShort(PackGameMsg::PackMsgPosValue(z));
}

}  // namespace

Message CCTOSMoveInfo::MakeMoveCmd() const {
    Message message = BeginCommand(Kind::Move);
    WritePosition(*message, m_fPosX, m_fPosZ);
    WritePosition(*message, m_fDesPosX, m_fDesPosZ);
    return message;
}

Message CCTOSMoveStop::MakeMoveCmd() const {
    Message message = BeginCommand(Kind::Idle);
    WritePosition(*message, m_fPosX, m_fPosZ);
    message->WriteUShort(PackGameMsg::WriteExactDir(m_fDir));
    message->WriteByte(IDLE_FROMCLIENT | IDLE_STOP);
    return message;
}

CCTOSUseUpDataSkillInfo::CCTOSUseUpDataSkillInfo(uint16_t wMainSkillID, uint8_t iSelectType, uint32_t ySkillIndex,
                                                 float fTargetX, float fTargetZ, float fNowX, float fNowZ, float fDir,
                                                 uint32_t dwTargetID, uint8_t ySkillPhase, uint8_t yFlag,
                                                 uint8_t /*yFlagBreakBefore*/)
    : m_ySkillPhase(ySkillPhase),
      m_yFlag(yFlag),
      m_fDesPosX(fTargetX),
      m_fDesPosZ(fTargetZ),
      m_fNowX(fNowX),
      m_fNowZ(fNowZ),
      m_fDir(fDir),
      m_dwTargetLGID(dwTargetID),
      m_wMainSkillID(wMainSkillID),
      m_iSkillIndex(ySkillIndex),
      m_iSelectType(iSelectType) {}

Message CCTOSUseUpDataSkillInfo::MakeUseSkillCmd() const {
    Message message = BeginCommand(Kind::UseSkill);
    message->WriteByte(m_ySkillPhase);
    message->WriteByte(m_yFlag);
    WritePosition(*message, m_fDesPosX, m_fDesPosZ);
    WritePosition(*message, m_fNowX, m_fNowZ);
    message->WriteFloat(m_fDir);
    message->WriteUInt(m_dwTargetLGID);
    message->WriteUShort(m_wMainSkillID);
    message->WriteUInt(m_iSkillIndex);
    message->WriteByte(1);
    // Milliseconds since the start; they begin anew every 65 s.
    message->WriteUShort(uint16_t(engine::ToInt32(engine::App::Get().Clock.Now() * 1000)));
    message->WriteByte(m_iSelectType);
    return message;
}

CCTOSTouchInfo::CCTOSTouchInfo(ByteBuffer& buffer)
    : m_nNpcCRID(buffer.ReadUInt()),
      m_fPosX(PackGameMsg::UnpackMsgPosValue(buffer.ReadUShort())),
      m_fPosZ(PackGameMsg::UnpackMsgPosValue(buffer.ReadUShort())),
      m_fDir(buffer.ReadFloat()) {}

Message CCTOSTouchInfo::MakeTouchCmd() const {
    Message message = BeginCommand(Kind::Touch);
    message->WriteUInt(m_nNpcCRID);
    WritePosition(*message, m_fPosX, m_fPosZ);
    message->WriteUShort(PackGameMsg::WriteExactDir(m_fDir));
    Logger::Log(fmt::format("点击NPC时间:::{}", Ioo::TimerManager()->GetCurrentTime().ToText()));
    return message;
}

Message CCTOSFlyInfo::FlyCmd() const {
    Message message = BeginCommand(Kind::FlyState);
    message->WriteByte(m_yFlyState);
    message->WriteByte(m_yLineIndex);
    message->WriteByte(m_yPointIndex);
    return message;
}

Message CCTOSCollectionInfo::CollectionCmd() const {
    Message message = BeginCommand(Kind::Collect);
    message->WriteByte(m_yGatherType);
    message->WriteUInt(m_dwCollectionID);
    message->WriteByte(m_eCollectionStep);
    message->WriteInt(-1);
    return message;
}

Message CCTOSTimeInfo::TimeCmd() const {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_PING_TEST);
    message->WriteInt(1);
    return message;
}
