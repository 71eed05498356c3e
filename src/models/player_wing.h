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

// The wings that a player flies with. For the main player they also answer the wing button, lead moves from the ground
// into the air and back, and choose where to land.
class CPlayerWing final : public CompanionModel {
    using Vector3 = engine::Vector3;

 public:
    // The servers' states of flight.
    enum : uint8_t { Flying = 1, Landed = 2 };
    // What a move to the other layer waits for: the take-off, or the arrival above its target.
    NAMED_ENUM(EWingState, TypeNone, TypeStateFlight, TypeStateFall);
    // At the player's feet.
    struct CWingEffect {
        NAMED_ENUM(EEffectType, TypeNone, TypeTakeOff, TypeFall);

        int EffectId = 0;
        EffectSlot Effect{this};
    };
    using EEffectType = CWingEffect::EEffectType;

    void OnEnable() override;

    void Init(const engine::Ref<Agent>& player);
    // Before it goes back to its pool: what its player had begun ends.
    void ForgetOwner();
    // Takes off or lands, as the player's state says.
    void InitWingState();
    // Shows it, or parks it far out of sight.
    void InitWingState(bool bState);
    void CrossFade(CAnimatorState::EAnimationType type);
    void OnWingAnimationEvent(const engine::Ref<engine::Object>& eventObject) { HandleClipEvent(eventObject); }

    // When a take-off or a landing begins.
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

    // Says where an order to move leads. False when it has to wait for the take-off. Both may be the same variable.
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

    // Its effects begin anew, or end with its player's life.
    void SetWingEffectState();
    void SetWingDeath();
    void SetEffectState(bool bState);

    // Where the player lands.
    Vector3 VecTargetPos;

    // Authored.
    std::vector<engine::Ref<CParticleEffectEx>> m_ListWingParticle;
    std::vector<engine::Ref<engine::SceneObject>> m_ObjectWingEffect;

 private:
    void AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) override;
    bool IsMainPlayers() const override;
    void InitOwner();
    void InitWingEffect();
    // Null for any other type.
    CWingEffect* EffectOf(EEffectType type);
    bool IsOnGround() const;
    bool Holds(PropKey fact) const;
    void AskToLand();
    void AskToTakeOff();

    engine::Ref<CSceneManager> m_SceneMng;
    // Null when a monster wears it.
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
