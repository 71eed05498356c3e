#pragma once

#include <memory>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/round.h"
#include "engine/base/value.h"
#include "engine/objects/scene_object.h"

class CNewSpawnPool;
class CParticleInfo;
class CParticlePlayer;
namespace engine {
class ParticleSystem;
}

// Starts, moves and ends all particle effects. Each is known by a key, and no key is given out twice. A key of no
// running effect is harmless everywhere.
class CParticleManager : public engine::Referable {
    template <class T>
    using Ref = engine::Ref<T>;
    using Request = std::shared_ptr<CParticleInfo>;
    using Player = std::shared_ptr<CParticlePlayer>;

 public:
    // The request's create callback runs inside the call or frames later; never when the request is refused, its
    // template is missing, or its owner or its scene has gone meanwhile.
    void BuildParticle(const Request& info);
    // Whether there is room for the effect.
    bool IsPlayerParticleEffect(const Request& info);
    int GetMaxNum();

    // Ways to end effects: the end callback runs, and the object goes back to the pool.
    void StopParticle(uint32_t key);
    void RemoveElem(uint32_t key) { StopParticle(key); }
    void RemoveAllElem();
    void StopParticleByObject(const Ref<engine::SceneObject>& object);
    // Leaves the effect where it is when its parent moves on.
    void SetNewParent(uint32_t key);
    // Lets owners of many keys forget those whose effects are over.
    bool HasEnded(uint32_t key) const;
    // The effect's placement, which can still be had until the pass after its end is over.
    Ref<engine::Transform> GetCurrentEffect(uint32_t key) const;

    // All effects that run.
    std::vector<Player> Players() const;
    // The pass over all effects.
    void LateUpdate();
    // Takes all effects away, without their end callbacks.
    void ClearData();

    // For the players.
    void SetInvalidKeIndex(uint32_t key) { m_ListInvalidIndex.push_back(key); }
    Ref<engine::Transform> TransformParent();
    Ref<CNewSpawnPool> ParticlePoolMng();
    void SetParticlePoolMng(const Ref<CNewSpawnPool>& pool);

 private:
    void OnCreateParticle(const Ref<engine::SceneObject>& object, const Request& info);
    void CreateSceneEffect(const Ref<engine::SceneObject>& object, const CParticleInfo& info);
    // Gives the scene effects that are over back to the pool, or all of them.
    void ReleaseSceneEffects(bool all);
    void StartNormalEffect(const Player& player, const CParticleInfo& info);
    void StartUIEffect(const Player& player, const CParticleInfo& info);
    // Prepares a player under the next key; null when the object is no effect.
    Player Prepare(const Ref<engine::SceneObject>& object, const Request& info);
    Ref<engine::SceneObject> SoundHolder(const Ref<engine::SceneObject>& object, const CParticleInfo& info);
    void DropUnusedSoundHolders();
    Player Find(uint32_t key) const;

    uint32_t m_iCurrentEffectIndex = 0;
    // The tickets of objects that are on their way; ClearData makes them void.
    engine::Round m_Requests{this};
    int m_iEffectNumCurrent = 0;
    int m_iEffectNumMax = -1;
    engine::OrderedMap<uint32_t, Player> m_DicAllEffect;
    std::vector<Ref<engine::ParticleSystem>> m_SceneEffects;
    // An effect's sound outlives it, so it plays on an object of its own.
    engine::OrderedMap<Ref<engine::SceneObject>, Ref<engine::SceneObject>> m_DicAudioParentObject;
    Ref<engine::SceneObject> m_ObjectAudioParent;
    std::vector<uint32_t> m_ListInvalidIndex;
    Ref<engine::Transform> m_TransformParent;
    Ref<CNewSpawnPool> m_ParticlePoolMng;
};
