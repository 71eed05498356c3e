#pragma once

#include "engine/base/enum_names.h"
#include "engine/objects/scene_object.h"

class Agent;

// The player's settings on this device.
// Unfinished.
class CPlayerSettingManager {
 public:
    NAMED_ENUM(GameQualityLevel, TYPE_GAME_LEVEL_NONE = 0, TYPE_GAME_LEVEL_Low = 1, TYPE_GAME_LEVEL_Middle = 2,
               TYPE_GAME_LEVEL_High = 4);

    // Hides actors beyond the number that the player wants to see; one that has just come, or null for one that went.
    void UpdateSetsameScreenPlayer(const engine::Ref<Agent>& /*agent*/) {}
    void UpdateCameraEffect(const engine::Ref<engine::SceneObject>& /*camera*/) {}
    void ClearData() {}

    // 1 for no.
    int m_isCloseFrientInvite = 0, m_isCloseTeamInvite = 0, m_isNotAddSociatyInvite = 0;

    // What the device can do.
    GameQualityLevel GetCurrentModileSetting() const;
    // Whether it has so little memory that unused resources are given up early.
    bool IsClearResource() const;
};
