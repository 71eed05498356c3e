// Lets the user turn a model.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/widgets/touch_handler.h"

namespace engine {

// A horizontal drag over the object's collider turns it about its vertical axis.
class DragSpin final : public Component, public TouchHandler {
 public:
    // The object that is turned instead of the own one; may be missing.
    Ref<Transform> Target;
    float Speed = 1;

    void OnDrag(Vector2 delta) override;
};

}  // namespace engine
