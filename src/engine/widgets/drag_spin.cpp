#include "engine/widgets/drag_spin.h"

namespace engine {

void DragSpin::OnDrag(Vector2 delta) {
    constexpr float DegreesPerPixel = 0.5f;
    Transform& turned = Target ? *Target : Placement();
    // What faces the user goes with the finger.
    turned.Rotate({0, -delta.x * DegreesPerPixel * Speed, 0});
}

}  // namespace engine
