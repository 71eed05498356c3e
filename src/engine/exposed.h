#pragma once

namespace engine {

// What scripts, templates and calls by name reach of the engine. Each folder has an exposed.cpp with its part.
void ExposeEngine();

void ExposeAnimation();
void ExposeAssets();
void ExposeAudio();
void ExposeBase();
void ExposeCameras();
void ExposeDevice();
void ExposeInput();
void ExposeLua();
void ExposeMaths();
void ExposeNavigation();
void ExposeObjects();
void ExposeParticles();
void ExposePhysics();
void ExposeRendering();
void ExposePreferences();
void ExposeSequencer();
void ExposeTweens();
void ExposeWidgets();

}  // namespace engine
