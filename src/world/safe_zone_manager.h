#pragma once

#include <memory>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"

class Agent;
struct AreaInfo;

// Watches whether an actor is in one of the scene's safe areas, and tells the main player when he enters and leaves.
class CSafeZoneManager {
 public:
    explicit CSafeZoneManager(const engine::Ref<Agent>& actor);

    void InitAllAreaInfo();
    // Whether the actor is in a safe area. With `bState` the player is then told that he can't attack there.
    bool GetSafeState(bool bState) const;
    // True in the frame in which the actor enters a safe area.
    bool UpdateZoneState();
    // The bits of the map tell whether targets are locked.
    void GetMapType(uint16_t type) const;
    void ClearData();

 private:
    using Areas = std::vector<std::shared_ptr<AreaInfo>>;

    bool IsInside(const AreaInfo& area) const;
    void ShowTip(int id) const;

    engine::Ref<Agent> m_CurrentAgent;
    engine::OrderedMap<int, std::shared_ptr<AreaInfo>> m_areaInfoDic;
    // The areas by their scene.
    engine::OrderedMap<int, Areas> m_sceneAreaDic;
    int m_sceneID = 0;
    // The player was told that he has entered, and not yet that he has left.
    bool m_showStateIn = false;
    bool m_bInSafeState = false;
    size_t m_iCurrentSceneIndex = 0;
    int m_iTipSafeZone = 1, m_isInTipID = 1, m_isOutTipID = 1;
};
