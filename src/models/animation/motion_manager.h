#pragma once

#include "engine/objects/component.h"

// Plays the clips of a model in the world.
// Unfinished.
class CMotionManager final : public engine::Component {};
