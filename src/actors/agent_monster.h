#pragma once

#include "actors/agent.h"

class CTriggerDoorButton;
class CTriggerPetCapture;
class MonsterAttribute;

// A monster, an NPC, a thing to gather, a box, a door, a cart or a summoned creature.
class AgentMonster final : public Agent {
 public:
    void Initialize() override;
    void InitAgentSuit() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;
    void UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) override;
    // Not while hits still do it no damage.
    bool IsHitEffect() const override;

    void InitHUDInfo();
    void InitMonsterNameColor();
    void InitCampIcon();
    void InitFightState();

    // Null for a monster that serves nobody.
    Ref<CDynamicObject> GetMasterAgent() const;
    // Its place in the formation, as far from the master as it can get. The direction is in radians.
    Vector3 GetSummonPos(const Vector3& masterPos, float dir, float distance) const;

    // The markers of an NPC's missions, and the exclamation mark over what a mission asks for.
    void InitMissionInfo();
    void SetMissionStateModel();
    void SetMissionIconState(int modelId);
    void InitExclamation();
    void CreateExclamation(int missionType);
    void DealExclamation(bool isShow, int missionType);

    // The handle of a door.
    void AddDoorButtonEffect();
    void OnClearEffect(bool state);
    void OnUpdateTriggerState(bool isTrigger, bool state);

    void PetCaptureInfoInit();
    void DisablePetCaptureTrigger();

    std::shared_ptr<::MonsterAttribute> MonsterAttribute;
    // It was made to grow.
    bool IsBigger = false;
    engine::Ref<CTriggerDoorButton> m_currentTriggerButton;
    engine::Ref<CTriggerPetCapture> m_triggerCapturePetComp;
};
