#pragma once

#include "engine/objects/component.h"

// Everything that the server puts into the world: players, monsters, items ...
// Unfinished.
class CDynamicObject : public engine::Component {};
