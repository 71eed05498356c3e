#pragma once

#include <memory>

#include "core/new_spawn_pool.h"

// The instance pools, one for each kind of object. There are none before Startup.
// Unfinished.
class CPoolManage {
 public:
    using Pool = std::shared_ptr<CNewSpawnPool>;
    Pool UI, Particle, Bullet, Npc, Player, SpdItem, Plot, MapEffect;
};
