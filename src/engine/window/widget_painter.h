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

    // The panels that the camera shows, the lowest first.
    static std::vector<Ref<Panel>> PanelsOf(const Camera& camera);
    void Draw(const Panel& panel, const glm::mat4& worldToScreen);
    // The debug overlay, on a screen of this size.
    void DrawOverlay(int width, int height);

 private:
    // The regions of the panel and of those above it. False when one of them is not to be seen.
    bool FindRegions(const Panel& panel);
    void Draw(const DrawCall& call, const glm::mat4& toScreen);
    // Gives the features of the shader that these vertices need.
    uint32_t TakeVertices(const VertexLists& mesh);
    void SetMaterial(const DrawSource& source, uint32_t features, GpuProgram& program);

    GpuTextures& m_Textures;
    GpuPrograms m_Programs;
    GpuShape m_Shape;
    std::vector<GpuVertex> m_Vertices;
    std::vector<glm::mat4> m_ToRegions;
    std::vector<Vector4> m_Regions, m_Softness;
};

}  // namespace engine
