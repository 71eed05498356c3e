// Draws what cameras see of the scene.
#pragma once

#include <set>

#include "engine/cameras/camera.h"
#include "engine/rendering/renderer.h"
#include "engine/window/gpu.h"

namespace engine {

// Shows the data of renderers, materials, lights and fog, and no more: every surface is drawn by one program, which
// does what the material has properties for.
class ScenePainter {
 public:
    explicit ScenePainter(GpuTextures& textures);

    // Solid surfaces first, then transparent ones up to sorting order 0.
    void DrawScene(const Camera& camera);
    // The transparent surfaces that lie above the widgets.
    void DrawOverlay(const Camera& camera);

 private:
    // One sub-mesh with its material.
    struct Surface {
        Renderer* Shown;
        Ref<engine::Material> Material;
        size_t SubMesh;
        float Distance;

        bool Transparent() const { return Material && Material->RenderQueue >= 2500; }
    };

    void Collect(const Camera& camera);
    void SetSurroundings(const Camera& camera);
    void SetMaterial(const Surface& surface);
    void Draw(const Surface& surface);
    // Says each thing once.
    void Complain(const std::string& text);

    GpuTextures& m_Textures;
    GpuProgram m_Program;
    GpuShapes m_Shapes;
    Vector3 m_Viewer;
    std::vector<Surface> m_Surfaces;
    std::vector<GpuVertex> m_Vertices;
    std::vector<uint32_t> m_Corners;
    std::set<std::string> m_Complaints;
};

}  // namespace engine
