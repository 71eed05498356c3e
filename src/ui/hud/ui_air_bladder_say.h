#pragma once

#include "engine/objects/component.h"

// A speech bubble over an actor.
// Unfinished.
class UIAirBladderSay final : public engine::Component {};
