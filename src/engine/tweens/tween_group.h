// Tweens that are played together.
#pragma once

#include "engine/objects/scene_object.h"

namespace engine {

// Plays all tweens of one group number on an object and below it.
class TweenGroup final : public Component {
 public:
    // The object that the group stands on, when there is none.
    Ref<SceneObject> Target;
    int Group = 0;

    // Plays all tweens of the group from their beginning, or back from their end.
    void Play(bool forward = true);
};

}  // namespace engine
