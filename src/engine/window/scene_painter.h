// Draws what cameras see of the scene.
#pragma once

#include <optional>
#include <set>

#include "engine/window/gpu_meshes.h"
#include "engine/window/surface_shader.h"
#include "engine/window/view.h"

namespace engine {

// Shows the data of renderers, materials, lights and fog, and no more. What lies outside the view costs one look at its
// box.
class ScenePainter {
 public:
    explicit ScenePainter(GpuTextures& textures);

    // Before the mesh is first drawn.
    void Prepare(const Ref<Mesh>& mesh) { m_Meshes.Of(mesh).Prepare(); }

    // Finds what the camera sees, and draws the solid part of it. The main camera also has shadows and the sky.
    void DrawSolids(const Camera& camera, const GpuCanvas& canvas);
    // Draws that camera's transparent surfaces that lie below this sorting order and are not drawn yet.
    void DrawTransparent(int64_t below = INT64_MAX);
    // At the end of the frame.
    void DropUnused();

 private:
    // One sub-mesh with its material, or all of a line or of a particle system.
    struct Surface {
        Renderer* Shown;
        GpuMesh* Mesh;
        float Distance;  // of its middle
        float FarEnd;
        uint32_t Skinning = 0;  // features of the shader
        size_t Pose = 0;
        size_t SubMesh = 0;
        const SurfaceLook* Look = nullptr;
        int RenderQueue = 0;
    };
    struct KnownLook {
        uint32_t Version = 0;
        SurfaceStyle Style;
        SurfaceLook Look;
    };

    void Collect();
    void Collect(Renderer& renderer);
    void AddParts(Surface surface, bool seen, bool casts);
    const SurfaceLook& LookOf(const Renderer& renderer, size_t part);

    void DrawShadowMap();
    void DrawSky();
    void DrawBlobShadows();
    void Draw(const Surface& surface);
    // The features of the material, with those that the scene adds.
    uint32_t FeaturesOf(const Surface& surface) const;
    GpuProgram& UseProgram(uint32_t features, const View& view);
    void SetSurroundings(GpuProgram& program) const;
    void DrawShape(const Surface& surface, GpuProgram& program);
    // Logs each text once.
    void Complain(const std::string& text);

    GpuTextures& m_Textures;
    GpuPrograms m_Programs = SurfaceShader::Programs();
    GpuPrograms m_SkyProgram;
    GpuMeshes m_Meshes;
    GpuPoses m_Poses;
    GpuShape m_PassingShape;
    GpuScreenShape m_ScreenShape;
    std::optional<GpuCanvas> m_ShadowMap;
    std::unordered_map<Ref<Material>, KnownLook> m_Looks;
    SurfaceLook m_MissingLook;
    std::set<std::string> m_Complaints;

    // Of the camera that is being drawn.
    const Camera* m_Camera = nullptr;
    View m_View;
    std::optional<ShadowView> m_ShadowView;
    std::vector<Surface> m_Solids, m_Transparent, m_Casters;
    size_t m_TransparentDrawn = 0;
    std::set<const GpuProgram*> m_Prepared;  // those that know the view
    std::vector<GpuVertex> m_Vertices;
};

}  // namespace engine
