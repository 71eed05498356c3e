#include "scene/scene_tools.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "scene/touch_input_provider.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

std::shared_ptr<CMainPlayerInfo> CurrentUser() {
    auto scene = Ioo::SceneManager();
    return scene ? scene->UserInfo() : nullptr;
}

engine::Ref<AgentPlayer> CurrentPlayer() {
    auto user = CurrentUser();
    return user ? user->GetCurPlayer() : nullptr;
}

const engine::Touch* TouchOfFinger(int fingerId) {
    for (const engine::Touch& touch : CurrentTouches()) {
        if (touch.FingerId == fingerId) return &touch;
    }
    return nullptr;
}

std::shared_ptr<CAlterCamera> FollowCameraOf(const engine::Ref<AgentPlayer>& player) {
    return player && player->TouchInput ? player->TouchInput->AlterCamera : nullptr;
}
