#pragma once

namespace engine {

// What scripts, templates and calls by name reach of the engine. Each folder has an exposed.cpp with its part.
void ExposeEngine();

void ExposeAnimation();
void ExposeCameras();
void ExposeMaths();
void ExposeNavigation();
void ExposeObjects();
void ExposeRendering();
void ExposeTweens();
void ExposePhysics();

}  // namespace engine
