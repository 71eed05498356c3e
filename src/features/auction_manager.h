#pragma once

#include "engine/objects/component.h"

// Unfinished.
class CAuctionManager final : public engine::Component {};
