#pragma once

#include "engine/objects/component.h"

// The performance options of the run.
// Unfinished.
class CPerformanceManager final : public engine::Component {};
