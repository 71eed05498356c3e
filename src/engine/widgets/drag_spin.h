// Lets the user turn a model.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/widgets/touch_handler.h"

namespace engine {

// A horizontal drag over the object's collider turns it about its vertical axis.
class DragSpin final : public Component, public TouchHandler {
 public:
    // Turned instead of the own object; may be missing.
    Ref<Transform> Target;
    float Speed = 1;

    void OnDrag(Vector2 delta) override;
};

}  // namespace engine
