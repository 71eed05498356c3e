#pragma once

#include "engine/objects/component.h"

// The characters that only cutscenes show.
// Unfinished.
class CPlotModelManager final : public engine::Component {};
