#pragma once

#include <memory>

#include "actors/agent_player.h"
#include "core/player_setting_manager.h"
#include "engine/base/callback.h"
#include "world/role_attribute.h"

class CLoadPromptManager;
class CWebBundlePromptManager;

// The main player's state.
// Unfinished.
class CMainPlayerInfo {
 public:
    const std::shared_ptr<::RoleAttribute>& RoleAttribute() const { return m_RoleAttribute; }

    // The main player's character; null while there is none.
    engine::Ref<AgentPlayer> m_AgentMainPlayer;
    const engine::Ref<AgentPlayer>& GetCurPlayer() const { return m_AgentMainPlayer; }

    engine::Ref<CLoadPromptManager> LoadPromptManager;
    engine::Ref<CWebBundlePromptManager> WebBundlePromptManager;
    // Called once the main player is there after a change of the scene.
    engine::Callback<> MainPlayerFinish;

    const std::shared_ptr<CPlayerSettingManager>& PlayerSettingManager() const { return m_palyerSettingManager; }

 private:
    std::shared_ptr<CPlayerSettingManager> m_palyerSettingManager = std::make_shared<CPlayerSettingManager>();
    std::shared_ptr<::RoleAttribute> m_RoleAttribute = std::make_shared<::RoleAttribute>();
};
