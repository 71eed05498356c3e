#pragma once

#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

struct CAnimatorEffectEvent;
class CParticleInfo;
class CSceneManager;
namespace engine {
class ParticleSystem;
}

// Plays the effects of clips on a model that is only there to be looked at.
class ShownModelEffects : public engine::Component {
 public:
    // False refuses an effect without particles.
    bool OnPlayEffectCallBack(const engine::Value& param, uint32_t key, const engine::Ref<engine::SceneObject>& effect);

 protected:
    // Null when the table has no such effect.
    std::shared_ptr<CParticleInfo> RequestOf(int effectId, const CAnimatorEffectEvent& entry);
    // An effect that always stays with its bone becomes a child of it.
    void AttachToBone(CParticleInfo& request);
    void Build(const std::shared_ptr<CParticleInfo>& request) const;

    engine::Ref<CSceneManager> m_SceneMng;
    // The particles of the effects, by the effects' keys.
    engine::OrderedMap<uint32_t, engine::Ref<engine::ParticleSystem>> m_DicEffect;
};
