#pragma once

#include "actors/dynamic_object.h"

// A creature of the world: a player, a monster or a figure of the game.
// Unfinished.
class Agent : public CDynamicObject {};
