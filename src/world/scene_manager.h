#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "world/main_player_info.h"

// The current scene and who is in it.
// Unfinished.
class CSceneManager final : public engine::Component {
 public:
    const std::shared_ptr<CMainPlayerInfo>& UserInfo() const { return m_UserInfo; }

 private:
    std::shared_ptr<CMainPlayerInfo> m_UserInfo = std::make_shared<CMainPlayerInfo>();
};
