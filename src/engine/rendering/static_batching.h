#pragma once

#include "engine/objects/scene_object.h"

namespace engine {

// Tells the renderer that nothing below the root will move. Our renderer gains nothing from that: every mesh goes to
// the GPU once as it is, and what lies outside the view is left out object by object.
inline void BatchStatic(const Ref<SceneObject>& /*root*/) {}

}  // namespace engine
