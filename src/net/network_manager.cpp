/*
 * Moves messages between the servers and the rest of the game. Incoming ones wait in one shared
 * queue; Update empties it each frame, and Handle gives each message to the handler registered for
 * its id, to the scripts, or to both. Outgoing ones are built here, with a 16-bit id in front, and
 * go through SendMessage, which picks one of the two connections by that id. Start has to run
 * before Update, which needs the scene manager found there. OnDestroy closes the connections and
 * leaves a new queue behind.
 */
#include "net/network_manager.h"

#include "actors/agent_player.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_change_dir.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/lock_free_queue.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/objects/app.h"
#include "net/actor_commands.h"
#include "net/candgs_msg.h"
#include "net/net_work_client.h"
#include "sdk/sdk_manager.h"
#include "shell/game_manager.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Need;

// Holds the queue for the whole process. Assigning a fresh one swaps the queue, while the old one
// lives on for as long as somebody still has a pointer to it.
struct NetworkManager::Received {
    std::shared_ptr<ReceiveQueue> Events = std::make_shared<ReceiveQueue>();
};

const std::shared_ptr<ReceiveQueue>& NetworkManager::sEvents() {
    return engine::Single<Received>().Events;
}

// Leaves the connection empty, so Update handles the message even when the connections have been
// replaced since.
void NetworkManager::AddEvent(uint16_t id, const std::shared_ptr<ByteBuffer>& data) {
    sEvents()->EnqueueAtOnce({id, data});
}

// The order matters: the player's info comes from the scene manager, and the mission and activity
// managers come from that info.
void NetworkManager::Start() {
    SceneMng = Ioo::SceneManager();
    UserInfo = SceneMng->UserInfo();
    GameMng = Ioo::GameManager();
    MissionMng = UserInfo->MissionManager;
    ActivityMng = UserInfo->ActivityManager;
}

// A handler that throws loses its message and ends the frame's work; the next frame goes on behind it.
void NetworkManager::Update() {
    // A copy, not a reference: OnDestroy replaces the shared pointer, and if a handler led there,
    // the loop would otherwise lose the queue it is working on.
    auto events = sEvents();
    // Runs until the queue is empty, so what a handler adds with AddEvent is still handled in the
    // same frame.
    while (!events->IsEmpty()) {
        auto [id, body, connection] = events->Dequeue();
        // The ticket is tested only now, so when one message leads to a new connection, those of
        // the old one that are still behind it in the queue are dropped.
        if (!connection || *connection) Handle(id, std::move(body));
    }
    // A scene id below 0 counts as being outside the world. The clients report only after the
    // loop, so a server's last messages take effect before its leaving does.
    bool isInWorld = SceneMng->SceneID >= 0;
    for (NetWorkClient* client : {&NetWorkClient::Instance(), &NetWorkClient::InstanceGS()})
        client->ReportLeaving(isInWorld);
}

void PassOn(uint16_t id, const std::shared_ptr<ByteBuffer>& body) {
    EventDispatcher::TriggerEvent(Events::NetWorkEvent::Socket, id, body);
}

// An id without a handler goes to the scripts if it has a body, and is only logged if it has none.
// A handler gets an empty buffer in place of a missing one, so it need not test for null.
void NetworkManager::Handle(uint16_t id, std::shared_ptr<ByteBuffer> body) {
    auto handler = Handlers.ById.find(id);
    if (handler == Handlers.ById.end()) {
        if (!body) return Logger::LogError(fmt::format("OnSocket::_event.Key:::{}", id));
        return PassOn(id, body);
    }
    if (!body) body = std::make_shared<ByteBuffer>();
    handler->second.Handle(*this, body);
    // The scripts get the buffer that the handler has already read from, and nothing here rewinds
    // it.
    if (handler->second.IsShared) PassOn(id, body);
}

void NetworkManager::OnPause(bool paused) {
    if (paused) {
        if (auto hide = Need(UserInfo).HideSkillTouch) hide();
    } else if (SceneMng->isInGame()) {
        SendPingTimeTest();
    }
}

// Threads that still wait to put something into the queue give up.
void NetworkManager::OnDestroy() {
    // Both connections are closed before the queue is. The new queue in the last step is open and
    // empty, so a later manager doesn't see messages left from this one.
    Logout();
    sEvents()->Close();
    engine::Single<Received>() = {};
}

void NetworkManager::SendConnectZLS() {
    NetWorkClient::Instance().ConnectZLS();
}

void NetworkManager::SendConnect() {
    NetWorkClient::Instance().ConnectNGS();
}

void NetworkManager::Logout() {
    NetWorkClient::Instance().ClientClose();
    NetWorkClient::InstanceGS().ClientClose();
}

// Until the switcher is set, everything goes over the main connection. After that, ids from
// GMI_CTOS_CMD_BEGIN up to but not including GMI_CTOS_CMD_END go to the game server, and are
// dropped, not rerouted, while it takes no messages.
void NetworkManager::SendMessage(const std::shared_ptr<ByteBuffer>& buffer) {
    ByteBuffer& message = Need(buffer);
    if (NetWorkClient::Instance().IsOpenConnectGSSwitcher) {
        int id = message.ReadUShort();
        // Reading the id moved the position past it, and ClientSend sends from the position on:
        // without this step the message would go out without its id.
        message.Postion = 0;
        if (id >= GMI_CTOS_CMD_BEGIN && id < GMI_CTOS_CMD_END) return SendMessageToGs(buffer);
    }
    NetWorkClient::Instance().ClientSend(message);
}

void NetworkManager::SendMessageToGs(const std::shared_ptr<ByteBuffer>& buffer) {
    if (NetWorkClient::InstanceGS().IsConnectGS) NetWorkClient::InstanceGS().ClientSend(Need(buffer));
}

std::shared_ptr<ByteBuffer> NetworkManager::Begin(int id) {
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
                                     uint8_t yFlagBreakBefore) {
    // The record takes the target before the present position, the reverse of this method's
    // parameters. All of them are floats, so the compiler would not notice a swap. A negative
    // target id wraps: -1 is sent as 4294967295.
    CCTOSUseUpDataSkillInfo skill(wMainSKillID, iSkillType, ySkillIndex, fTargetX, fTargetZ, fNowX, fNowZ, fDir,
                                  uint32_t(dwTargetID), 0, 0, yFlagBreakBefore);
    SendMessage(skill.MakeUseSkillCmd());
}

void NetworkManager::SendTouchMsgToServer(uint32_t nCrid, float fx, float fY, float fDir) {
    SendMessage(CCTOSTouchInfo{nCrid, fx, fY, fDir}.MakeTouchCmd());
}

void NetworkManager::SendFlyMsgToServer(uint8_t yFlyState, uint8_t yLineIndex, uint8_t yPointIndex) {
    const auto& player = Need(UserInfo).GetCurPlayer();
    // Without a current player nothing is sent either.
    if (!player || player->BaseAttribute()->IsChangeModelState()) return;
    SendMessage(CCTOSFlyInfo{yFlyState, yLineIndex, yPointIndex}.FlyCmd());
}

void NetworkManager::SendCollectionMsgToServer(uint8_t gatherType, uint8_t collectionStep, uint32_t collectionID) {
    SendMessage(CCTOSCollectionInfo{gatherType, collectionStep, collectionID}.CollectionCmd());
}

void NetworkManager::SendWingFlyMsgToServer() {
    auto message = Begin(GMI_CTOS_LGS_VEHICLE_INFO);
    // Taking off and landing share one message id; this first byte tells them apart, 1 here and 2
    // in SendWingFallMsgToServer, where the target's x and z follow.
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
    // A longer list is split over several messages: 600 items go out as 255, 255 and 90. An empty
    // list sends nothing.
    for (size_t first = 0; first < items.size(); first += Most) {
        size_t count = std::min(items.size() - first, Most);
        auto message = Begin(GMI_CTOS_GS_PICK_ITEM);
        message->WriteByte(uint8_t(count));
        for (size_t i = 0; i < count; ++i) message->WriteInt(items[first + i]);
        SendMessage(message);
    }
}

std::shared_ptr<NetworkManager::Agents> NetworkManager::SendSkillChangeDir(const engine::Ref<Agent>& player,
                                                                           float iDistance) {
    if (!player || !player->SelfMainPlayer || !player->AttackManager->Skill) return nullptr;
    auto turn = player->AttackManager->Skill->PlayerSkillChangeDir;  // the skill may end when sending fails
    // The swept actors and the message are both worked out before InitDir gives the turn the
    // player's present rotation as its new start. When DirCmd returns nothing, no message is sent,
    // but the actors are still returned.
    auto swept = std::make_shared<Agents>(Need(turn).GetAllCollideAgent(*SceneMng, iDistance));
    if (auto message = turn->DirCmd()) SendMessage(message);
    turn->InitDir(player->Rotation());
    return swept;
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
    // Other operations, such as 2, are ignored without a message.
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

// How this edition was sold; 0 for what the server does not ask about.
static int ChannelCode() {
    // Under the expected SDK, its own channel gives 1 or 2 depending on the platform, and 0 on a
    // platform that is neither. The two channels named in the last line give 3 and 4 on any
    // platform.
    if (CSDKManager::sdkName() != CSDKManager::SDK_TW) return 0;
    std::string channel = CSDKManager::channelName();
    const std::string& platform = Constants::Instance().Platform;
    if (channel == CSDKManager::SDK_TW && platform == "ios") return 1;
    if (channel == CSDKManager::SDK_TW && platform == "android") return 2;
    return channel == "mycard" ? 3 : channel == "huawei" ? 4 : 0;
}

void NetworkManager::SendEnterRoomReturn(int16_t sceneId, int16_t serverLogicId) {
    auto message = Begin(GMI_CTOS_GS_ENTERROOM_RETURN);
    message->WriteByte(1);
    message->WriteByte(1);
    message->WriteShort(sceneId);
    message->WriteShort(serverLogicId);
    message->WriteUShort(1);
    // A code of 0 is left out, not written as 0: the body then has 8 bytes instead of 10.
    if (int code = ChannelCode()) message->WriteUShort(uint16_t(code));
    SendMessage(message);
}
