#pragma once

#include "engine/base/ref.h"

class Agent;

// The boss of a dungeon may slow the whole world down with its clips, until its own death is over. Not in a film, nor
// for whoever leaves the scene.
void SlowDown(const Agent& boss, float timeScale);
// The boss that slows the world down, or null.
engine::Ref<const Agent> SlowingBoss();
void EndSlowMotion();
