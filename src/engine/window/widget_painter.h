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
    // The debug overlay, on a screen of this size.
    void DrawOverlay(int width, int height);

 private:
    void Begin(const glm::mat4& toCamera, const glm::mat4& toScreen);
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
