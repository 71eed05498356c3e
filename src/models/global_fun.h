#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/scene_object.h"
#include "models/sing_place.h"

// Finds the bones of models by their attach place, and hangs things on them.
class GlobalFun {
 public:
    using Transforms = std::vector<engine::Ref<engine::Transform>>;

    // Only scripts call this. The names of the bones are constant, so nothing has to be set up.
    static void InitData() {}

    // Null, and reported, when the model has no such bone. The place is an `ENUM_SING_PLACE`. Bones that are added to a
    // model after its first look-up are found once a part of the model has been destroyed, or after `ForgetBones`.
    static engine::Ref<engine::Transform> GetBoneTransformBySingPlace(const engine::Ref<engine::SceneObject>& model,
                                                                      int place);
    static void ForgetBones(const engine::Ref<engine::SceneObject>& model);
    // Whether any of the transforms has been destroyed.
    static bool IsNullObject(const Transforms& transforms);
    // The model's own transform and all that is switched on below it, depth-first; also while the model is hidden.
    static Transforms ActiveTransforms(const engine::SceneObject& model);

    // Puts the child at the parent's origin, in the size that it has in the world.
    static void CombinObj(const engine::Ref<engine::Transform>& parent, const engine::Ref<engine::Transform>& child);
    // Puts a model on a bone so that it stands upright: bones lie on their back.
    static void HangUpright(const engine::Ref<engine::Transform>& bone, const engine::Ref<engine::Transform>& model);
};
