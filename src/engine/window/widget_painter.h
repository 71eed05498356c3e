// Draws the widgets.
#pragma once

#include "engine/cameras/camera.h"
#include "engine/widgets/panel.h"
#include "engine/window/gpu.h"

namespace engine {

// Panels lie over each other by their depth, and everything that they hold in the order of their draw calls.
class WidgetPainter {
 public:
    explicit WidgetPainter(GpuTextures& textures);

    void Draw(const Camera& camera);

 private:
    void Draw(const Panel& panel);
    // The regions of the panel and of those above it.
    void SetClipping(const Panel& panel);
    void Draw(const DrawCall& call);

    GpuTextures& m_Textures;
    GpuProgram m_Program;
    GpuShapes m_Shapes;
    std::vector<GpuVertex> m_Vertices;
    std::vector<uint32_t> m_Corners;
};

}  // namespace engine
