#pragma once

#include "engine/base/ref.h"

class Agent;

// A dungeon's boss may slow the whole world down with a clip: at most until the clip ends or, if the boss has died by
// then, until its death is over. Not in a film, nor for whoever leaves the scene.
void SlowDown(const Agent& boss, float timeScale);
// The boss that slows the world down, or null.
engine::Ref<const Agent> SlowingBoss();
void EndSlowMotion();
