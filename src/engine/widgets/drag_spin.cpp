#include "engine/widgets/drag_spin.h"

#include "engine/input/screen.h"
#include "engine/objects/app.h"

namespace engine {

void DragSpin::OnDrag(Vector2 delta) {
    // Pixels of the display.
    constexpr float DegreesPerPixel = 0.5f;
    Transform& turned = Target ? *Target : Placement();
    // The side that faces the user goes with the finger.
    turned.Rotate({0, -delta.x * Single<Screen>().PixelSize() * DegreesPerPixel * Speed, 0});
}

}  // namespace engine
