#pragma once

#include "engine/objects/component.h"

// Plays sequences of a scene.
// Unfinished.
class CSequenceManager final : public engine::Component {};
