#include "scene/depth_volume.h"

#include "actors/agent_player.h"
#include "engine/log/log.h"

void DepthVolume::OnEnable() {
    m_CurrentBoxCollider = Host().Get<engine::BoxCollider>();
    if (!m_CurrentBoxCollider) return engine::LogError("no component boxcollider");
    m_CurrentBoxCollider->SetIsTrigger(true);
    m_vecMinPos = Placement().Position() + Placement().Forward() * (BoxDepth() * 0.5f);
}

engine::Ref<AgentPlayer> DepthVolume::MainPlayerOf(const engine::Collider& other) {
    if (other.Host().Tag != "Player") return nullptr;
    auto player = other.Host().Get<AgentPlayer>();
    return player && player->SelfMainPlayer ? player : nullptr;
}

float DepthVolume::BoxDepth() const {
    return Placement().Scale().z * m_CurrentBoxCollider->Size().z;
}

float DepthVolume::PlayerDepth() const {
    engine::Vector3 way = m_CurrentMainPlayer->Position() - m_vecMinPos;
    float depth = BoxDepth();
    return depth != 0 ? std::abs(way.Length() * Dot(way.Normalized(), Placement().Forward()) / depth) : 0;
}
