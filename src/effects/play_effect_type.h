#pragma once

#include "engine/base/enum_names.h"

// The notices of the player's progress that fill the screen.
NAMED_ENUM(PLAYEFFECTTYPE, LEVELUP, ACCEPTTASK, COMPELETEASK, CANSUBMITTASK, BOSSWARNING, SYSTEMOPEN, FIGHTVALUE,
           ACHIEVEFINISH, GETNEWEQUIP);
