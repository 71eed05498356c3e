#pragma once

#include "engine/objects/component.h"

// Unfinished.
class CLifeSkillManager final : public engine::Component {};
