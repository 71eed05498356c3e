#include "scene/scene_tools.h"

#include "actors/agent_player.h"
#include "scene/touch_input_provider.h"

const engine::Touch* TouchOfFinger(int fingerId) {
    for (const engine::Touch& touch : CurrentTouches()) {
        if (touch.FingerId == fingerId) return &touch;
    }
    return nullptr;
}

std::shared_ptr<CAlterCamera> FollowCameraOf(const engine::Ref<AgentPlayer>& player) {
    return player && player->TouchInput ? player->TouchInput->AlterCamera : nullptr;
}
