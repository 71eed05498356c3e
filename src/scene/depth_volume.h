#pragma once

#include "engine/physics/collider.h"

class AgentPlayer;

// A box that blends something by how deep the main player stands in it.
class DepthVolume : public engine::Component {
 public:
    void OnEnable() override;

 protected:
    // The main player's actor, when the collider is his.
    static engine::Ref<AgentPlayer> MainPlayerOf(const engine::Collider& other);
    bool IsPlayerInside() const { return m_CurrentMainPlayer && m_CurrentBoxCollider; }
    // 0 at the face through which the box's forward axis points, 1 at the opposite one.
    float PlayerDepth() const;

    // Set while the main player is inside.
    engine::Ref<engine::Transform> m_CurrentMainPlayer;

 private:
    float BoxDepth() const;

    engine::Ref<engine::BoxCollider> m_CurrentBoxCollider;
    // The centre of the front face.
    engine::Vector3 m_vecMinPos;
};
