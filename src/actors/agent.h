#pragma once

#include "engine/objects/component.h"

// A creature of the world: a player, a monster or a figure of the game.
// Unfinished.
class Agent : public engine::Component {};
