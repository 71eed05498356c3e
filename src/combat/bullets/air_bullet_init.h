#pragma once

#include <memory>
#include <unordered_map>

#include "engine/objects/scene_object.h"

class Agent;
class BaseAttribute;
class BulletLib;

// An actor in its present life. A bullet may outlast that life: the actor goes back to its pool, and may come out again
// as somebody else.
class ActorLife {
 public:
    ActorLife() = default;
    ActorLife(const engine::Ref<Agent>& actor);

    // Null when that life is over.
    engine::Ref<Agent> Get() const;

 private:
    engine::Ref<Agent> m_Actor;
    std::weak_ptr<BaseAttribute> m_Attributes;
};

// When a bullet has hit each actor, by the instance id of the actor's object.
using AlreadyHit = std::unordered_map<int, float>;

// The request for a bullet, as it travels until the bullet is there.
struct SAirBulletInit {
    // The object of a preview has been built.
    void SetSimulateBullet(const engine::Ref<engine::SceneObject>& instance);

    // Zero where the bullet is to work the point out itself.
    engine::Vector3 m_vecStartPos, m_vDestPos;
    int m_dwSkillUnitID = 0;
    int m_dwSkillDamageID = 0;
    // The use of the skill that the bullet belongs to: its number with the server, its level and the point aimed at.
    // The caster may use other skills before the bullet is there, and before it hits.
    int SkillIndex = 0, SkillLevel = 1;
    engine::Vector3 Aim;
    // The actor that the bullet starts from, its target, and the actor whose camp decides what the bullet may hit.
    ActorLife aAttackerAgent, aBeAttackerAgent, aOrgAttackerAgent;
    // How aAttackerAgent stood when the bullet was fired.
    engine::Vector3 FiredAt;
    engine::Quaternion FiredFacing;
    AlreadyHit m_listAlreadyHitInFather;
    // How many bullets have spawned each other before this one.
    int Depth = 0;
    // The bullet's definition; null until it is loaded.
    engine::Ref<BulletLib> sBulletData;

    // For a preview: its object, and the callback for when the object has been placed.
    bool IsSimulateBullet = false;
    engine::Ref<engine::SceneObject> CurrentBullet;
    engine::Callback<> DestroyObject;
};
