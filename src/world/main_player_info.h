#pragma once

#include <memory>

#include "actors/agent_player.h"
#include "world/role_attribute.h"

// The main player's state.
// Unfinished.
class CMainPlayerInfo {
 public:
    const std::shared_ptr<::RoleAttribute>& RoleAttribute() const { return m_RoleAttribute; }

    // The main player's character; null while there is none.
    engine::Ref<AgentPlayer> m_AgentMainPlayer;
    const engine::Ref<AgentPlayer>& GetCurPlayer() const { return m_AgentMainPlayer; }

 private:
    std::shared_ptr<::RoleAttribute> m_RoleAttribute = std::make_shared<::RoleAttribute>();
};
