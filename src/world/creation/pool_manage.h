#pragma once

#include <memory>

#include "world/creation/new_spawn_pool.h"

class CPlayerSettingManager;

// The instance pools, one for each kind of object.
class CPoolManage : public engine::Referable {
 public:
    CPoolManage();

    using Pool = std::shared_ptr<CNewSpawnPool>;
    const Pool UI, Particle, Bullet, Npc, Player, SpdItem, Plot, MapEffect;

    // After so many seconds, idle instances are destroyed on devices with little memory.
    float m_fClearPoolTime = 60;
    // The seconds that are left until then.
    float m_fCurrentPoolLeaveTime = 0;

    // Takes the period from the constants, once the tables are there.
    void Startup();
    void InitTime();
    // Called once in every frame.
    void UpdateReleasePool(bool bIsComeIn);
    // Destroys everything but the panels: all of it, or all but the templates that all scenes share.
    void Shutdown(bool bWholeResouce);
    static std::shared_ptr<CPlayerSettingManager> PlayerSetting();
};
