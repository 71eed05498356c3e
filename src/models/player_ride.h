#pragma once

#include <map>
#include <set>
#include <string>

#include "behaviour/states/animator_state.h"
#include "models/companion_model.h"

// A mount that carries a player. The mount plays the clips that its rider plays.
class CPlayerRide final : public CompanionModel {
 public:
    void Init(const engine::Ref<::Agent>& player);
    void PlayAnimation(const std::string& name);
    void OnRideAnimationEvent(const engine::Ref<engine::Object>& eventObject) { HandleClipEvent(eventObject); }
    // Lets the effects of the mount's clips play once more.
    void OnDisble() { m_DicEffect.clear(); }

    // Where the mount stands during a kind of animation; the first place that is given stays.
    void SetBindPlace(CAnimatorState::EAnimationType type, const engine::Vector3& pos);
    void SetBindPos(CAnimatorState::EAnimationType type);

    // The rider.
    engine::Ref<::Agent> Agent;

 private:
    void AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) override;
    bool IsMainPlayers() const override;

    // The effects that each clip has played; they play only once, whoever rides.
    std::map<std::string, std::set<int>> m_DicEffect;
    std::map<CAnimatorState::EAnimationType, engine::Vector3> m_DicBindPlace;
};
