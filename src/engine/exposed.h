#pragma once

namespace engine {

// What scripts, templates and calls by name reach of the engine. Each folder has an exposed.cpp with its part.
void ExposeEngine();

void ExposeMaths();
void ExposeObjects();

}  // namespace engine
