#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

struct SceneTransfer;

// The ways from scene to scene, as the table of transfers had them when this was made.
class SceneRoutes {
 public:
    SceneRoutes();

    // The scenes that a shortest journey leaves, the first one first; of equally short ones that which comes first in
    // the table. Empty when there is no way.
    std::vector<int> Find(int curSceneId, int targetSceneId) const;
    // The first transfer in the table that leads directly there, or null.
    std::shared_ptr<SceneTransfer> GetTransfer(int leaveSceneId, int targetSceneId) const;

 private:
    // The transfers by the scene that they leave.
    std::unordered_map<int, std::vector<std::shared_ptr<SceneTransfer>>> m_Transfers;
};
