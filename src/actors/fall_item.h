#pragma once

#include <memory>
#include <vector>

#include "actors/dynamic_object.h"
#include "engine/base/round.h"

class AgentPlayer;
class CSceneManager;
class ItemAttribute;
class UIHUD;

// Something that lies on the ground to be picked up. When the server gives it to the main player, it flies into him.
class CFallItem final : public CDynamicObject {
 public:
    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void Update() override;

    // An empty item while the drop has none.
    const std::shared_ptr<::ItemAttribute>& ItemAttribute();
    void SetItemAttribute(const std::shared_ptr<::ItemAttribute>& item) { m_ItemAttribute = item; }
    bool HasItem() const { return m_ItemAttribute != nullptr; }
    bool IsMoney() const;

    // Begins the drop's life with the item that it was given.
    void SetAgentAttribute();
    // Shows how good the drop is.
    void AddDoorButtonEffect(const engine::Ref<engine::Transform>& parentObject, int aptitudeID);
    void DestroyBrObj(uint8_t dieType, int nCRID) override;
    void ReleaseResource() override;
    void OnRelease();
    void PickItem();
    void PopUpTips() {}
    // After so many seconds the drop goes away by itself.
    void SetLiftTime(float seconds);
    float LiftTime() const { return m_LiftTime; }

    engine::Vector3 Position() const;
    void SetPosition(const engine::Vector3& position);
    engine::Quaternion Rotation() const;
    void SetRotation(const engine::Quaternion& rotation);
    engine::Vector3 LocalScale() const;
    void SetLocalScale(const engine::Vector3& scale);

    engine::Ref<UIHUD> HUD;

 private:
    void WakeUp();
    void Initialize();
    void SnapToGround();
    void OnInitFinish(bool loadFinish);
    engine::Routine PickMoneyLater();
    void FlyInto(AgentPlayer& player);
    // The id of the effect of a quality; 0 when it has none.
    int EffectOf(int quality) const;
    void BuildEffect(bool isPickup);
    void ShowChildren(bool show);

    std::shared_ptr<::ItemAttribute> m_ItemAttribute;
    engine::Ref<CSceneManager> m_SceneMng;
    engine::Ref<engine::Transform> m_parentTransform;
    float m_AutomaticPickupTime = 0, m_EffectDuration = 0, m_LiftTime = 0;
    int m_AptitudeID = -1;
    // What the template brought; effects come later and stay visible.
    std::vector<engine::Ref<engine::Transform>> m_TranAllChild;
    std::vector<uint32_t> m_ListEffectID;
    // Effects that come after the drop's life are not wanted.
    engine::Round m_Life{this};
    engine::Vector3 cameraVelocity;
    // The drop is on its way into the player.
    bool IsPlayAniByPick = false;
    bool isCreateEffect = false;
    bool m_bCreateSuccess = false;
};
