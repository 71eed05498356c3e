#pragma once

#include "engine/base/enum_names.h"
#include "engine/objects/component.h"

// Effects over the whole screen, one after the other.
// Unfinished.
class CEffectsManager final : public engine::Component {
 public:
    NAMED_ENUM(PLAYEFFECTTYPE, LEVELUP, ACCEPTTASK, COMPELETEASK, CANSUBMITTASK, BOSSWARNING, SYSTEMOPEN, FIGHTVALUE,
               ACHIEVEFINISH, GETNEWEQUIP);
};
