#pragma once

#include <memory>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;
class AgentMonster;
class AgentPlayer;
class CSceneManager;
class SceneRoutes;

// Tells the servers and the scripts what the main player does: skills, stops, touches and gathering. It also starts
// travels, and drops a selection that is out of range.
class AgentPlayerEvent {
 public:
    using DelegateMoveOrStop = engine::Multicast<bool>;
    using DelegateSkillStartCooldown = engine::Multicast<>;
    using DelegateGather = engine::Multicast<uint8_t, uint8_t, uint32_t, uint8_t, int, int>;
    using DelegateTouch = engine::Multicast<const engine::Ref<Agent>&>;
    using DelegateSeek = engine::Multicast<int, const engine::Vector3&>;

    explicit AgentPlayerEvent(AgentPlayer& owner);
    AgentPlayerEvent(const AgentPlayerEvent&) = delete;
    ~AgentPlayerEvent();

    // No longer hears its own events.
    void Release();
    void Update();

    // How far away a selected actor may be.
    float GetDistance() const;
    // The target is missing, or too far away.
    bool IsLoseTarget(const engine::Ref<Agent>& target) const;
    void SetLoseTarget();

    void OnSkillStartCooldown();
    void OnMoveOrStop(bool isMove);
    void OnGather(uint8_t gatherType, uint8_t gatherStep, uint32_t gatherID, uint8_t gatherTime, int txtID, int iconID);
    void OnTouch(const engine::Ref<Agent>& agent);
    void OnSeek(int targetSceneId, const engine::Vector3& targetPos);
    void SendCollectMsgToServer(const engine::Ref<AgentMonster>& monster);
    // Finds the route to another scene and walks to its first transfer.
    void GetMovePath(int curSceneId, int targetSceneId);

    // True when a walk starts, false when it stops.
    DelegateMoveOrStop EventMoveOrStop;
    DelegateSkillStartCooldown EventSkillStartCooldown;
    // Takes the kind, the step, the CRID of what is gathered, the time, the text and the icon.
    DelegateGather EventGather;
    // The player has reached the actor.
    DelegateTouch EventTouch;
    DelegateSeek EventSeek;

    // The seconds of the last gathering, and the CRID of what is gathered.
    float GatherTime = 0;
    uint32_t GatherCollectionID = 0;
    bool m_IsMove = false;

 private:
    void Initialize();
    void SetTransferMove(const std::vector<int>& route, int targetSceneId);

    engine::Ref<AgentPlayer> m_AgentPlayer;
    engine::Ref<CSceneManager> m_SceneMng;
    std::unique_ptr<SceneRoutes> m_Routes;
    float m_fChangeTargetMaxDistance = 0;
    float m_fLoseTargetByAutoFight = 0;
};
