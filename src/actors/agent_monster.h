#pragma once

#include "actors/agent.h"

class CTriggerDoorButton;
class CTriggerPetCapture;
class MonsterAttribute;

// A monster, an NPC, a thing to gather, a box, a door, a cart or a summoned creature.
// Unfinished.
class AgentMonster final : public Agent {
 public:
    void Initialize() override;
    void UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) override;

    void InitHUDInfo() {}
    void InitMonsterNameColor() {}
    // The mark of a mission over its head.
    void DealExclamation(bool /*show*/, int /*missionType*/) {}
    void AddDoorButtonEffect() {}
    void OnClearEffect(bool /*state*/) {}
    void OnUpdateTriggerState(bool /*isTrigger*/, bool /*state*/) {}
    void PetCaptureInfoInit() {}
    void DisablePetCaptureTrigger() {}

    std::shared_ptr<::MonsterAttribute> MonsterAttribute;
    // It was made to grow.
    bool IsBigger = false;
    engine::Ref<CTriggerDoorButton> m_currentTriggerButton;
    engine::Ref<CTriggerPetCapture> m_triggerCapturePetComp;
};
