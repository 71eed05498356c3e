#include "net/network_manager.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/objects/app.h"
#include "net/actor_commands.h"
#include "net/candgs_msg.h"

// Until the connections are there, nothing is sent and nothing comes.
void NetworkManager::SendConnectZLS() {}
void NetworkManager::SendConnect() {}
void NetworkManager::Logout() {}
void NetworkManager::AddEvent(uint16_t /*id*/, const std::shared_ptr<ByteBuffer>& /*data*/) {}
void NetworkManager::SendMessage(const std::shared_ptr<ByteBuffer>& /*buffer*/) {}
void NetworkManager::SendMessageToGs(const std::shared_ptr<ByteBuffer>& /*buffer*/) {}

static std::shared_ptr<ByteBuffer> Begin(E_CANDGS_MSG id) {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(uint16_t(id));
    return message;
}

void NetworkManager::SendMoveMsgToServer(float fx, float fY, float fTargetX, float fTargetY) {
    SendMessage(CCTOSMoveInfo{fx, fY, fTargetX, fTargetY}.MakeMoveCmd());
}

void NetworkManager::SendMoveStopMsgToServer(float fx, float fY, float fTargetZ) {
    Logger::Log(engine::Format("{0}::SendMoveStopMsgToServer:::::::::::position:::{1}::::nextPos:::{2}",
                               engine::App::Get().Clock.Now(), engine::Vector2(fx, fY), fTargetZ));
    SendMessage(CCTOSMoveStop{fx, fY, fTargetZ}.MakeMoveCmd());
}

void NetworkManager::SendUseSkillMsg(uint16_t wMainSKillID, uint8_t iSkillType, uint32_t ySkillIndex, float fNowX,
                                     float fNowZ, float fTargetX, float fTargetZ, float fDir, int dwTargetID,
                                     uint8_t /*yFlagBreakBefore*/) {
    CCTOSUseUpDataSkillInfo skill{
        .m_fDesPosX = fTargetX,
        .m_fDesPosZ = fTargetZ,
        .m_fNowX = fNowX,
        .m_fNowZ = fNowZ,
        .m_fDir = fDir,
        .m_dwTargetLGID = uint32_t(dwTargetID),
        .m_wMainSkillID = wMainSKillID,
        .m_iSkillIndex = ySkillIndex,
        .m_iSelectType = iSkillType,
    };
    SendMessage(skill.MakeUseSkillCmd());
}

void NetworkManager::SendTouchMsgToServer(uint32_t nCrid, float fx, float fY, float fDir) {
    SendMessage(CCTOSTouchInfo{nCrid, fx, fY, fDir}.MakeTouchCmd());
}

void NetworkManager::SendFlyMsgToServer(uint8_t yFlyState, uint8_t yLineIndex, uint8_t yPointIndex) {
    SendMessage(CCTOSFlyInfo{yFlyState, yLineIndex, yPointIndex}.FlyCmd());
}

void NetworkManager::SendCollectionMsgToServer(uint8_t gatherType, uint8_t collectionStep, uint32_t collectionID) {
    SendMessage(CCTOSCollectionInfo{gatherType, collectionStep, collectionID}.CollectionCmd());
}

void NetworkManager::SendWingFlyMsgToServer() {
    auto message = Begin(GMI_CTOS_LGS_VEHICLE_INFO);
    message->WriteByte(1);
    SendMessage(message);
}

void NetworkManager::SendWingFallMsgToServer(engine::Vector3 vecTargetPos) {
    auto message = Begin(GMI_CTOS_LGS_VEHICLE_INFO);
    message->WriteByte(2);
    message->WriteFloat(vecTargetPos.x);
    message->WriteFloat(vecTargetPos.z);
    SendMessage(message);
}

void NetworkManager::SendPickItems(const std::vector<int>& items) {
    constexpr size_t Most = 255;  // the count is a byte
    for (size_t first = 0; first < items.size(); first += Most) {
        size_t count = std::min(items.size() - first, Most);
        auto message = Begin(GMI_CTOS_GS_PICK_ITEM);
        message->WriteByte(uint8_t(count));
        for (size_t i = 0; i < count; ++i) message->WriteInt(items[first + i]);
        SendMessage(message);
    }
}

std::vector<engine::Ref<Agent>> NetworkManager::SendSkillChangeDir(const engine::Ref<Agent>& /*player*/,
                                                                   float /*iDistance*/) {
    return {};
}

void NetworkManager::SendPingTimeTest() {
    SendMessage(CCTOSTimeInfo().TimeCmd());
}

void NetworkManager::OpPlayerMission(uint32_t nMissionID, int nOPType) {
    static const std::map<int, E_CANDGS_MSG> ids = {{0, GMI_CTOS_QUERY_TASKLIST},
                                                    {1, GMI_CTOS_LGS_ACCEPT_MISSION},
                                                    {3, GMI_CTOS_LGS_COMPLETE_MISSION},
                                                    {4, GMI_CTOS_LGS_DEL_TASK}};
    auto id = ids.find(nOPType);
    if (id == ids.end()) return;
    auto message = Begin(id->second);
    message->WriteUInt(nMissionID);
    SendMessage(message);
}

void NetworkManager::SendCreateRoleReturn(uint32_t nCrid) {
    auto message = Begin(GMI_CTOS_GS_CLIENT_CREATEOBJREADY);
    message->WriteUInt(nCrid);
    SendMessage(message);
}
