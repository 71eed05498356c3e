#pragma once

#include <cstdint>
#include <vector>

#include "engine/maths/vectors.h"
#include "engine/objects/component.h"

class AgentPlayer;
namespace engine {
class Label;
}

// The main player's team, as the scripts tell it. Walks the player while he follows the leader.
class CTeamManager final : public engine::Component {
 public:
    void Update() override;
    void ClearData();

    bool HasTeam = false;
    // 1 while the player follows the leader.
    int FollowState = 0;
    // The player's place in the team from 0; later ones keep more distance.
    int SlotIndexInTeam = 0;
    std::vector<int> MemberList;
    void AddMember(int globalId);
    void RemoveMember(int globalId);
    void ClearMemberList() { MemberList.clear(); }

    uint32_t LeaderGlobalId() const { return m_LeaderGlobalId; }
    // Nobody follows a new leader before the leader's position is told.
    void SetLeaderGlobalId(uint32_t globalId);
    bool IsLeader() const;
    bool IsFollowing() const { return HasTeam && !IsLeader() && FollowState == 1; }
    // Null when the leader is out of sight.
    engine::Ref<AgentPlayer> LeaderAgent();
    // The leader's place, as it was told last.
    int LeaderSceneId = -1;
    float LeaderPosX = 0, LeaderPosZ = 0;
    void UpdateLeaderPosition(int sceneId, float posX, float posZ);
    // The leader's place at height 0.
    engine::Vector3 GetLeaderPos();

    // How far the leader may get ahead.
    int FollowingRange();
    // How long the player may go his own way after a tap.
    float RefollowDelayTime();
    void EnableFollowTime();

 private:
    void FollowToLeader();

    // -1 until they are read.
    int m_FollowingRange = -1;
    float m_RefollowDelayTime = -1;
    // Both in game time.
    float m_RefollowTime = 0, m_NextFindingTime = 0;
    bool LeaderPositionUpdated = false;
    uint32_t m_LeaderGlobalId = 0;
    engine::Ref<AgentPlayer> m_LeaderAgent;
};

// A caption whose letters hop, one after the other.
class CTeamFollowEffect final : public engine::Component {
 public:
    int TextId = 0;
    // The space between two letters.
    int Space = 5;
    // The template of the letters.
    engine::Ref<engine::Label> m_Label;

    void Start() override;

 private:
    void BuildLetters(const std::string& text);
};
