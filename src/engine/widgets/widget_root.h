// The root of the screen's widgets.
#pragma once

#include "engine/objects/component.h"

namespace engine {

// Makes one unit below it one pixel of the design: whatever the screen's size, the design's height fills it. Stands on
// the object tagged "UI(2D)".
class WidgetRoot final : public Component {
 public:
    // The size that the templates are designed for.
    int ManualWidth = 1920, ManualHeight = 1080;

    // The root of the object tagged "UI(2D)"; may be missing.
    static Ref<WidgetRoot> Find();
    // The size of the screen in pixels.
    static Vector2 ScreenSize();

    // The height of the screen in units.
    int ActiveHeight() const { return ManualHeight; }
    // The whole screen in units: left, bottom, right and top.
    Vector4 View() const;
    // The active height is two units of the world.
    void UpdateScale();

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
