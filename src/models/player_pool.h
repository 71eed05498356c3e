// The instances that players wear, ride and fly with. All come from the scene's pool of players.
#pragma once

#include <functional>
#include <string>

#include "engine/objects/scene_object.h"

// The answer comes inside the call or frames later; null when there is no such template.
void BuildPlayerInstance(const std::string& resourceName,
                         std::function<void(const engine::Ref<engine::SceneObject>&)> answer);
// Gives an instance back to the pool; one of another origin is destroyed. Harmless for null.
void ReleasePlayerInstance(const engine::Ref<engine::SceneObject>& instance);
// Counts the instances in use and the idle ones.
int CountPlayerInstances(const std::string& resourceName);
