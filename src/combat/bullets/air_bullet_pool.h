#pragma once

#include <array>
#include <memory>
#include <set>
#include <string>

#include "combat/bullets/air_bullet_init.h"

// Turns a request into a bullet: loads the definition, takes an object of the right shape from the scene's pool, and
// starts the bullet. Each step may take frames. Requests without a name or an attacker are dropped.
class AirBulletPool {
    template <class T>
    using Ref = engine::Ref<T>;
    using Request = std::shared_ptr<SAirBulletInit>;

 public:
    // Where a chain of bullets that spawn each other is cut off.
    static constexpr int MaxDepth = 16;

    static void CreateBullet(const Ref<Agent>& attacker, const Ref<Agent>& target, const std::string& bulletName,
                             int damageId, int skillId, const engine::Vector3& start = {},
                             const engine::Vector3& end = {});
    // A bullet that another one spawns, at a hit or at its end. `parent` is the request of the spawning bullet.
    static void CreateBeHitBullet(const SAirBulletInit& parent, const Ref<Agent>& target, const std::string& bulletName,
                                  int damageId, const AlreadyHit& parentRecord);
    static void CreateDieBullet(const SAirBulletInit& parent, const std::string& bulletName, int damageId,
                                const engine::Vector3& begin, const engine::Vector3& dest,
                                const AlreadyHit& parentRecord);
    // A bullet that is only shown.
    static void CreateSimulateBullet(const std::string& bulletName, const Request& record);

    static void ReturnToPool(const Ref<engine::SceneObject>& instance);

 private:
    static void Fire(const std::string& bulletName, const Request& record);
    static void Load(const std::string& bulletName, const Request& record);
    static void OnBuildBullet(const Ref<engine::Object>& definition, const Request& record);
    static void OnCreateBullet(const Ref<engine::SceneObject>& instance, SAirBulletInit& record);
    std::string TemplateOf(const BulletLib& definition, bool isPreview);

    // Box, sphere and capsule, each with and without a mesh. Read at first use.
    std::array<std::string, 6> m_Templates;
    bool m_bInitSuccess = false;
    // The definitions whose endless chain has been reported.
    std::set<std::string> m_CutOff;
};
