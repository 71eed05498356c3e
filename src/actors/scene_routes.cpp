#include "actors/scene_routes.h"

#include <deque>
#include <unordered_set>

#include "core/logger.h"
#include "tables/find.h"
#include "tables/records/map_info.h"

SceneRoutes::SceneRoutes() {
    for (const auto& [key, row] : Rows<SceneTransfer>()) m_Transfers[row->LeaveScene].push_back(row);
}

std::vector<int> SceneRoutes::Find(int curSceneId, int targetSceneId) const {
    if (curSceneId == targetSceneId) return {curSceneId};
    std::unordered_set<int> reached{curSceneId};
    for (std::deque<std::vector<int>> routes(1, {curSceneId}); !routes.empty(); routes.pop_front()) {
        const std::vector<int>& route = routes.front();
        auto exits = m_Transfers.find(route.back());
        if (exits == m_Transfers.end()) {
            Logger::LogError("CheckSceneId::传送表中不存在场景ID:::" + std::to_string(route.back()));
            continue;
        }
        for (const auto& exit : exits->second) {
            if (exit->TargetScene == targetSceneId) return route;
            if (reached.insert(exit->TargetScene).second) routes.emplace_back(route).push_back(exit->TargetScene);
        }
    }
    return {};
}

std::shared_ptr<SceneTransfer> SceneRoutes::GetTransfer(int leaveSceneId, int targetSceneId) const {
    auto exits = m_Transfers.find(leaveSceneId);
    if (exits == m_Transfers.end()) return nullptr;
    for (const auto& exit : exits->second) {
        if (exit->TargetScene == targetSceneId) return exit;
    }
    return nullptr;
}
