#pragma once

#include <memory>
#include <vector>

#include "behaviour/planner/prop_key.h"
#include "behaviour/states/animator_state.h"
#include "effects/effect_slot.h"
#include "engine/maths/vectors.h"
#include "models/companion_model.h"

class AgentPlayer;
class CParticleEffectEx;
class CSceneManager;
struct CSceneCamera;
struct MapInfo;

// The wings that a player flies with. The main player's wings also answer the wing button, lead moves from the ground
// into the air and back, and choose where to land.
class CPlayerWing final : public CompanionModel {
    using Vector3 = engine::Vector3;

 public:
    // The servers' states of flight.
    enum : uint8_t { Flying = 1, Landed = 2 };
    // A move to the other layer waits for the take-off, or for the arrival above its target.
    NAMED_ENUM(EWingState, TypeNone, TypeStateFlight, TypeStateFall);
    // An effect at the player's feet.
    struct CWingEffect {
        NAMED_ENUM(EEffectType, TypeNone, TypeTakeOff, TypeFall);

        int EffectId = 0;
        EffectSlot Effect{this};
    };
    using EEffectType = CWingEffect::EEffectType;

    void OnEnable() override;

    void Init(const engine::Ref<Agent>& player);
    // Ends what the player had begun, before the wings go back to their pool.
    void ForgetOwner();
    // The player takes off or lands, as its state says.
    void InitWingState();
    // Shows the wings, or parks them far out of sight.
    void InitWingState(bool bState);
    void CrossFade(CAnimatorState::EAnimationType type);
    void OnWingAnimationEvent(const engine::Ref<engine::Object>& eventObject) { HandleClipEvent(eventObject); }

    // Called when a take-off or a landing begins.
    void SetSceneAndPlayer();
    void SetSceneLayer();
    void CancelAttackTarget();
    void CreateWingEffect(EEffectType type);
    void RemoveWingEffect(EEffectType type);
    // The seconds and the direction of the glide to the landing point.
    float GetMoveTime(float fFlySpeed, Vector3& moveDir);

    // Asks to take off or to land, or tells the player why not.
    void OnClickWing();
    // False while the main player takes off or lands.
    bool IsMovement() const;
    bool IsCanClickMove() const;

    // Says where an order to move leads. False if it has to wait for the take-off. Both may be the same variable.
    bool SetFlyMode(Vector3 pos, Vector3& newPos);
    // Goes on with a move to the other layer.
    void SetFlyDifferentLayerMoveMode();
    void ClearMoveData();
    // A height that stands for a layer is replaced by the layer's bits.
    bool IsPostionSameLayer(Vector3& pos) const;

    void SendWingFallMsg();
    Vector3 GetTargetPosition();
    // Walkable ground around the point, the nearer the likelier; zero when none is found.
    Vector3 RandomPoint(const Vector3& center) const;

    // The wings' effects begin anew, or end with the player's life.
    void SetWingEffectState();
    void SetWingDeath();
    void SetEffectState(bool bState);

    // Where the player lands.
    Vector3 VecTargetPos;

    // Set by the template.
    std::vector<engine::Ref<CParticleEffectEx>> m_ListWingParticle;
    std::vector<engine::Ref<engine::SceneObject>> m_ObjectWingEffect;

 private:
    void AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) override;
    bool IsMainPlayers() const override;
    void InitOwner();
    void InitWingEffect();
    // The effect of the type; null for TypeNone.
    CWingEffect* EffectOf(EEffectType type);
    bool IsOnGround() const;
    bool Holds(PropKey fact) const;
    void AskToLand();
    void AskToTakeOff();

    engine::Ref<CSceneManager> m_SceneMng;
    // Null when a monster wears the wings.
    engine::Ref<AgentPlayer> m_AgentPlayer;
    // Knows the names of the clips.
    std::shared_ptr<CAnimatorState> m_AnimState;
    EWingState m_EWingState = EWingState::TypeNone;
    Vector3 m_vecCurrentMoveTarget;
    std::shared_ptr<MapInfo> m_MapInfo;
    std::shared_ptr<CSceneCamera> m_CameraInfo;
    // The tips that tell why the button does nothing.
    int m_SysFlowTipsEventIDNoAttackFall = 0, m_SysFlowTipsEventIDNoAttackFly = 0;
    int m_SysFlowTipsEventIDNoSceneFall = 0, m_SysFlowTipsEventIDNoSceneFly = 0;
    CWingEffect m_EffectWingTakeOff, m_EffectWingFall;
    // How long the player prepares for the take-off, in seconds.
    float m_fCollectTime = 0;
};
