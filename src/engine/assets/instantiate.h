// Copies of templates and of live objects.
#pragma once

#include "engine/objects/scene_object.h"

namespace engine {

// The functions here copy the whole tree with its components and their described fields. References inside the tree
// lead into the copy, those to the outside are kept. The copy is named after the original with "(Clone)" behind. A null
// original throws, unless said otherwise.

// At the root of the active scene, where the original's local placement says.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& original);
// At the root of the active scene.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, const Vector3& position,
                             const Quaternion& rotation = {});
// Under a parent, with the original's local placement. Without a parent at the root.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, const Ref<Transform>& parent);

// Under a parent with nothing moved, turned or scaled, in the parent's layer. Null without an original.
Ref<SceneObject> AddChild(const Ref<Transform>& parent, const Ref<SceneObject>& original);

// The look of a living actor: its nodes and only such components as are described as belonging to the look. An object
// with a component that is described as not belonging to it stays out, with all below. The actor is not touched.
Ref<SceneObject> CopyModel(const Ref<SceneObject>& actor, const Ref<Transform>& parent);

}  // namespace engine
