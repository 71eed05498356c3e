// Trees of scene objects that are in no scene: how templates are made and copied.
#pragma once

#include <string>
#include <vector>

#include "engine/members/class_info.h"
#include "engine/objects/scene_object.h"

namespace engine {

// No callback runs on what it makes until `Place` takes it into a scene.
class TemplateBuilder {
 public:
    // The new object is the last among the parent's children, or a root.
    static SceneObject& Make(SceneObject* parent);

    // All: the whole tree with all its components. Look: what `CopyModel` takes.
    enum class Extent { All, Look };
    // Null when nothing of the original is to be copied. References inside the tree lead into the copy.
    static SceneObject* Copy(const SceneObject& original, Extent extent, SceneObject* parent = nullptr);

    // At the root of the scene. All trees are complete and there before the first callback runs.
    static void Place(const std::vector<Ref<SceneObject>>& roots, Scene& scene);

 private:
    struct Copying {
        Extent Taken;
        CopyMap Copies;
        std::vector<std::pair<Component*, Component*>> Components;  // copy and original
    };
    static SceneObject* CopyTree(const SceneObject& original, SceneObject* parent, Copying& copying);
    static void CopyComponents(const SceneObject& original, SceneObject& copy, Copying& copying);
};

}  // namespace engine
