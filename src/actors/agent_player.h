#pragma once

#include "actors/agent.h"

class AgentPlayerEvent;
class CMainPlayerInfo;
class CTouchInputProvider;
class RoleAttribute;

// A player: the main player, or another one.
// Unfinished.
class AgentPlayer final : public Agent {
 public:
    void Initialize() override;
    void UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) override;
    bool IsTeamFriend(const engine::Ref<Agent>& currentAgent) const override;

    // Creatures in the scene that serve the player.
    std::vector<engine::Ref<AgentMonster>> GetPets() const;

    void SetSeekTarget(int /*targetSceneId*/, const engine::Vector3& /*position*/) {}
    void UseIsCommonAttack(bool /*on*/) {}
    void UpdateSkillLv() {}

    // Lines of the head-up display.
    void InitOtherPalyerNameColor() {}
    void InitHpShowState() {}
    void InitCampIcon() {}
    void InitGuildInfo() {}
    void InitTitleIcon() {}
    void InitPKInfo(uint16_t /*type*/) {}

    std::shared_ptr<::RoleAttribute> RoleAttribute;
    // Only the main player has one.
    std::shared_ptr<::AgentPlayerEvent> AgentPlayerEvent;
    // Of the main player, once its camera is set up.
    engine::Ref<CTouchInputProvider> TouchInput;
    // In a door's or collection point's trigger.
    bool m_IsTriggerDoor = false;
    int TargetSceneId = 0;

 private:
    void ChangeTeam(int team);
    // What the main screen shows follows the main player's properties.
    void RefreshMainScreen(int property);
    void CelebrateLevel(CMainPlayerInfo& user);
};
