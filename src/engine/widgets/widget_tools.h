// Questions about all widgets of a tree. Inactive objects are left out.
#pragma once

#include <vector>

#include "engine/maths/shapes.h"
#include "engine/objects/scene_object.h"

namespace engine {

// The box around all widgets on the object and below it, in its own space; an empty one has size 0.
Bounds WidgetBounds(const Ref<Transform>& root);
// In another object's space, or in the world for null. What is inactive but listed counts as if it were active.
Bounds WidgetBounds(const Ref<Transform>& root, const Ref<Transform>& space,
                    const std::vector<Ref<SceneObject>>& inactive = {});

// One above all widgets on the object and below it, and at least 0.
int NextDepth(const Ref<SceneObject>& object);

}  // namespace engine
