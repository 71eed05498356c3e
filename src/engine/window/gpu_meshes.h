// Meshes and bones as the GPU holds them.
#pragma once

#include <memory>

#include "engine/maths/shapes.h"
#include "engine/rendering/renderer.h"
#include "engine/window/gpu.h"

namespace engine {

// Knows how large a mesh is; its vertices go to the GPU only when it is first drawn.
class GpuMesh {
 public:
    explicit GpuMesh(const Mesh& mesh);

    bool IsOutdated() const;
    // The box around the mesh in the world, with this placement.
    Bounds BoxAt(const glm::mat4& toWorld) const;
    // The box around all poses that a skeleton in one piece can take, judged by a single bone.
    Bounds BoxAt(const SkinnedRenderer& skin) const;
    // How many bones pull at one vertex at most; 0 for a mesh without any.
    int BonesPerVertex() const { return m_BonesPerVertex; }
    const Mesh& Source() const { return m_Mesh; }

    // The first draw would do this, too.
    void Prepare() {
        if (!m_Shape) HandOver();
    }
    void Draw(size_t subMesh);

 private:
    void HandOver();

    const Mesh& m_Mesh;
    uint32_t m_Version;
    size_t m_VertexCount, m_SubMeshCount;
    Bounds m_Box;
    int m_BonesPerVertex = 0;
    std::unique_ptr<GpuShape> m_Shape;
    std::vector<Mesh::Range> m_SubMeshes;
};

// The meshes that the GPU holds; each follows the uploads of its source and goes with it.
class GpuMeshes {
 public:
    GpuMesh& Of(const Ref<Mesh>& mesh);
    void DropUnused();

 private:
    std::unordered_map<Ref<Mesh>, std::unique_ptr<GpuMesh>> m_Meshes;
};

// The poses of all figures that one camera sees, handed over at once.
class GpuPoses {
 public:
    // As many as fit into the 16 KB that every driver offers; the surface shader has the same number.
    static constexpr size_t MostBones = 341;

    GpuPoses();
    ~GpuPoses();
    GpuPoses(const GpuPoses&) = delete;

    void Clear() { m_Rows.clear(); }
    // Gives the place of the pose.
    size_t Add(const SkinnedRenderer& skin);
    void HandOver();
    // The pose holds for the next draws.
    void Use(size_t pose) const;

 private:
    unsigned m_Buffer = 0;
    size_t m_Alignment = 1;         // of a pose, in rows
    std::vector<glm::vec4> m_Rows;  // three for each bone
};

}  // namespace engine
