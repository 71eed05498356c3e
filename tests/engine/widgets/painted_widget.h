// A widget that shows its whole rectangle, and counts how often it is drawn.
#pragma once

#include "engine/widgets/widget.h"

namespace engine {

class PaintedWidget final : public Widget {
 public:
    int Fills = 0;

 protected:
    void Fill(WidgetGeometry& geometry) override {
        ++Fills;
        geometry.AddRectangle(Sides(), {0, 0, 1, 1}, FinalColor());
    }
};

}  // namespace engine
