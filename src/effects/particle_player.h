#pragma once

#include <memory>

#include "effects/particle_info.h"

class CParticleManager;
namespace engine {
class ParticleSystem;
}

// One running effect: keeps it on its owner, plays its sound, notices its end and gives its object back to the pool.
class CParticlePlayer {
    template <class T>
    using Ref = engine::Ref<T>;
    using SceneObject = engine::SceneObject;
    using Transform = engine::Transform;

 public:
    using ParticleOnOver = engine::Callback<>;

    explicit CParticlePlayer(CParticleManager& manager, uint32_t key = 0)
        : m_Manager(manager), m_iCurrentParticleKey(key) {}

    // Puts the object in its place, still hidden. An object without a particle system is destroyed, and gives false.
    bool CreateParticlePlayer(const Ref<SceneObject>& object, const std::shared_ptr<CParticleInfo>& info, uint32_t key);
    void Play();
    void Stop();
    void LateUpdate();
    // The effect stays where it is when its owner moves on.
    void Detach();

    bool PlayFinishDone() const { return m_bPlayFinishDone; }
    // True ends the effect: the end callback runs, the object goes back, and the manager drops the key.
    void SetPlayFinishDone(bool isDone);
    // Ends the effect without its end callback.
    void ClearData();

    // Whether the owner that an endless effect follows has been destroyed, so that it would play on for ever.
    bool IsLeftBehind() const;

    uint32_t Key() const { return m_iCurrentParticleKey; }
    // Null once the object is back in the pool.
    const Ref<SceneObject>& GetParticleObject() const { return m_ObjectParticle; }
    // The placement of the effect's object, also once the object is back in the pool.
    const Ref<Transform>& TranformCurrentEffect() const { return m_TranformCurrentEffect; }
    // The object that the effect's sound plays on.
    Ref<SceneObject> ObjectAudioParent;
    // Seconds that are left. An effect that loops lives until it is ended.
    float LifeTime = -1;

 private:
    void TakeRequest(const CParticleInfo& info);
    // Finds the bone, and tells whether the effect is to be a child of the owner.
    bool BindToOwner(const CParticleInfo& info);
    void CalcEffectPos();
    // Hides or shows the effect with its owner. A child of the owner changes layers with it anyway.
    void HideWithOwner();
    void ModifyPostion();
    void ModifyRotation();
    void ModifyExpansion();
    bool IsFollowing() const;
    bool IsOver() const;
    void CountDown();
    void PlayAudio();
    void DestoryPlayer();

    CParticleManager& m_Manager;
    uint32_t m_iCurrentParticleKey;
    // The owner, or its bone where one was found.
    Ref<Transform> _ower;
    Ref<Transform> _parentObject;
    Ref<SceneObject> m_ObjectParticle;
    Ref<Transform> m_TranformCurrentEffect;
    Ref<engine::ParticleSystem> m_SystemParticles;
    ENUM_ASS_OBJ_TYPE m_EEffectBind = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NONE;
    ENUM_SING_PLACE m_ESingPlace = ENUM_SING_PLACE::SING_PLACE_BIP;
    // Whether an owner that is no actor has the effect as its child, whatever the place.
    bool m_IsChildOfOwner = false;
    // The height of an actor; 0 for other owners.
    float m_fBoxCollisionHeight = 0;
    engine::Vector3 m_vecPosOffset, m_vecDirOffset;
    float m_fScaleExpansion = 1;
    // Whether the owner was hidden at the last look.
    bool m_IsHidden = false;
    ParticleOnOver OnOver;
    bool m_bPlayFinishDone = false;
    std::shared_ptr<EffectInfo> m_BaseEffectInfo;
    // Whether the effect's sound is still to come, and in how many seconds.
    bool m_bPlayAudio = false;
    float m_fPlayAudioTime = 0;
};
