#pragma once

#include "engine/objects/component.h"

// What models change about their effects.
// Unfinished.
class CEffectManager final : public engine::Component {};
