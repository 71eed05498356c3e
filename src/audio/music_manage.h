#pragma once

#include "engine/objects/component.h"

// Plays music and sound effects.
// Unfinished.
class CMusicManage final : public engine::Component {};
