#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/round.h"
#include "engine/maths/vectors.h"
#include "engine/objects/component.h"
#include "net/byte_buffer.h"
#include "net/message_handlers.h"

class Agent;
class CActivityManager;
class CMainPlayerInfo;
class CSceneManager;
class GameManager;
class MissionManager;
template <class T>
class LockFreeQueue;

// A message from a server, on its way to the main thread. The connections tell in the same way how they do.
struct ReceivedMessage {
    uint16_t Id = 0;
    std::shared_ptr<ByteBuffer> Body;
    // The connection that the message came over: a newer one makes the message void. Messages of scripts have none.
    std::optional<engine::Round::Ticket> Connection = std::nullopt;
};
using ReceiveQueue = LockFreeQueue<ReceivedMessage>;

// The client's side of the servers: sends its messages, and hands every message that came to its owner or to the
// scripts, once per frame. Lives on the game shell's object.
class NetworkManager final : public engine::Component {
 public:
    // Handed over by whoever makes the pump.
    MessageHandlers Handlers;

    std::shared_ptr<CMainPlayerInfo> UserInfo;
    engine::Ref<CSceneManager> SceneMng;
    engine::Ref<GameManager> GameMng;
    std::shared_ptr<MissionManager> MissionMng;
    std::shared_ptr<CActivityManager> ActivityMng;

    void Start() override;
    void Update() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

    // Open the main connection, first to a zone-list server, later to the login server. Both block, and tell how it
    // went by an event among the messages (see protocal.h).
    void SendConnectZLS();
    void SendConnect();
    // Closes both connections.
    void Logout();
    // Treats it like a message that came. For the main thread, which never waits for room.
    static void AddEvent(uint16_t id, const std::shared_ptr<ByteBuffer>& data);
    static const std::shared_ptr<ReceiveQueue>& sEvents();

    // A new message: nothing but its id so far.
    static std::shared_ptr<ByteBuffer> Begin(int id);
    // A buffer begins with the message's id, and nothing of it has been read. It goes to the server that handles the
    // id.
    void SendMessage(const std::shared_ptr<ByteBuffer>& buffer);
    // Drops the message while there is no game server.
    void SendMessageToGs(const std::shared_ptr<ByteBuffer>& buffer);
    bool SendCToGSMsg(uint16_t /*wMsgId*/, const std::shared_ptr<ByteBuffer>& /*buffer*/, bool /*bWithPara*/) {
        return true;
    }

    // What the main player does. Positions are x and z on the ground, directions radians.
    void SendMoveMsgToServer(float fx, float fY, float fTargetX, float fTargetY);
    void SendMoveStopMsgToServer(float fx, float fY, float fTargetZ);
    void SendUseSkillMsg(uint16_t wMainSKillID, uint8_t iSkillType, uint32_t ySkillIndex, float fNowX, float fNowZ,
                         float fTargetX, float fTargetZ, float fDir, int dwTargetID, uint8_t yFlagBreakBefore);
    void SendTouchMsgToServer(uint32_t nCrid, float fx, float fY, float fDir);
    // Sends nothing while the player is transformed.
    void SendFlyMsgToServer(uint8_t yFlyState, uint8_t yLineIndex, uint8_t yPointIndex);
    void SendCollectionMsgToServer(uint8_t gatherType, uint8_t collectionStep, uint32_t collectionID);
    void SendWingFlyMsgToServer();
    void SendWingFallMsgToServer(engine::Vector3 vecTargetPos);
    void SendPickItems(const std::vector<int>& items);
    // Tells the server how far the player turned during his current skill, and returns the actors that the turn swept.
    // Null for anyone but the main player in a skill.
    using Agents = std::vector<engine::Ref<Agent>>;
    std::shared_ptr<Agents> SendSkillChangeDir(const engine::Ref<Agent>& player, float iDistance);

    // The server answers with its time.
    void SendPingTimeTest();
    // 0 asks for the mission, 1 accepts it, 3 hands it in, 4 gives it up.
    void OpPlayerMission(uint32_t nMissionID, int nOPType);
    // The object has been built.
    void SendCreateRoleReturn(uint32_t nCrid);
    // The client is in the scene.
    void SendEnterRoomReturn(int16_t sceneId, int16_t serverLogicId);

 private:
    struct Received;

    void Handle(uint16_t id, std::shared_ptr<ByteBuffer> body);
};
