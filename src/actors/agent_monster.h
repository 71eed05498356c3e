#pragma once

#include "actors/agent.h"
#include "tables/kinds/camp_relation_type.h"

class CTriggerDoorButton;
class CTriggerPetCapture;
class MonsterAttribute;
struct MapNpc;

// A monster, an NPC, a thing to gather, a box, a door, a cart or a summoned creature.
class AgentMonster final : public Agent {
 public:
    void Initialize() override;
    void InitAgentSuit() override;
    void ReleaseResource() override;
    void Update() override;
    void OnEnable() override;
    void OnDisable() override;
    void UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) override;
    void SetRoleDeath(int iDamageID) override;
    void MoveBreak() override;
    // False while the monster's next hits do it no damage: see NotHitNum.
    bool IsHitEffect() const override;
    void ShowRelation() override;

    void FillHUD() override;
    void InitHUDInfo();
    void InitMonsterNameColor() { ShowNameColor(); }
    void InitFightState();

    // Null for a monster that serves nobody, or whose master is not in the scene.
    Ref<CDynamicObject> GetMasterAgent() const;
    // The creature's place in the formation, as far from the master as it can get. The direction is in radians.
    Vector3 GetSummonPos(const Vector3& masterPos, float dir, float distance) const;

    // The markers of an NPC's missions, and the exclamation mark over what a mission asks for.
    void InitMissionInfo();
    void SetMissionStateModel();
    void SetMissionIconState(int modelId);
    void InitExclamation();
    void CreateExclamation(int missionType);
    void DealExclamation(bool isShow, int missionType);

    // The handle of a door, or a thing to gather. On offer it glows, and the player beside it gets a button.
    void OfferGathering(bool isOffered);
    void AddDoorButtonEffect();
    void OnClearEffect(bool state);
    void OnUpdateTriggerState(bool isTrigger, bool state);

    void PetCaptureInfoInit();
    void DisablePetCaptureTrigger();

    std::shared_ptr<::MonsterAttribute> MonsterAttribute;
    // The monster was made to grow.
    bool IsBigger = false;
    // Lets the monster grow in steps, within a second, to its present size times the factor.
    void Grow(float factor);
    void OnChangeBossScale();
    engine::Ref<CTriggerDoorButton> m_currentTriggerButton;
    engine::Ref<CTriggerPetCapture> m_triggerCapturePetComp;

 protected:
    void EndGrowth(float realScale) override;

 private:
    using MarkerSlot = Ref<engine::SceneObject> AgentMonster::*;
    using MarkerHandler = std::function<void(const Ref<engine::SceneObject>&)>;

    // Steps of the start-up.
    void InitMonsterData();
    // Shows markers, display and glow, until the monster is hidden.
    void Appear();
    void InitBossTagEffect();
    void InitBossInfo();
    void InitPetInfo();
    void WaitForMaster();
    // The texts of the display that are the same for every viewer.
    void InitTexts(const MapNpc& npc);
    void ShowNames(const MapNpc& npc, CampRelationType relation);

    void ShowHitsBeforeDamage();
    void UpdateSummonPos();
    Ref<CTriggerPetCapture> MakeCaptureTrigger(int layer);

    void CreateTaskIcon(int constant, MarkerSlot slot);
    // The handler is only called during the life that asked.
    void BuildMarker(const CModelResInfo& model, const char* failure, const MarkerHandler& use);
    void HangMarker(engine::SceneObject& marker, float height);
    void ShowMarkers(bool accept, bool finish);
    void OnCreateExclamationFinish(const Ref<engine::SceneObject>& mark, float height);

    Ref<engine::SceneObject> m_ObjectAccept, m_ObjectFinish, m_TaskExclamation;
    bool m_TaskExclamationState = false;
    // The glow that a boss always has, and the glow of what can be gathered or opened.
    EffectSlot m_BossGlow{this}, m_HandleGlow{this};
    // The handle glowed when the monster was hidden.
    bool m_HadHandleGlow = false;
    // The monster's display waits for its master to appear.
    bool m_bIsInWaitRefreshHudList = false;
    // The size to which the monster grows, and what each step adds.
    float bossToScale = 1, aScale = 1;
    // The place in the formation to which the creature was last sent.
    Vector3 curTarget;
};
