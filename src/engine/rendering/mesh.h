// Shapes made of triangles.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/rendering/color32.h"

namespace engine {

class Mesh;

// The bones that pull at a vertex, by their number in the renderer's list, and how much each does.
struct BoneWeights {
    std::array<uint16_t, 4> Bones{};
    std::array<float, 4> Weights{};
};

// Lists with one entry for each vertex are empty where the mesh has nothing of the kind.
struct MeshData {
    std::vector<Vector3> Vertices;
    std::vector<Vector3> Normals;
    std::vector<Color32> Colors;
    std::vector<Vector2> Uv;   // texture coordinates 0
    std::vector<Vector4> Uv2;  // texture coordinates 2
    std::vector<Vector4> Uv3;  // texture coordinates 3
    std::vector<BoneWeights> Weights;
    // Without these coordinates a lightmap lies as the main texture does.
    std::vector<Vector2> LightmapUv;

    // Vertex numbers, three for each triangle; clockwise ones face the viewer.
    std::vector<std::vector<uint32_t>> SubMeshes;
    // For each bone, the way from the mesh's space into the bone's at rest.
    std::vector<glm::mat4> BindPoses;
};

// Has the triangles face the other way, as a mirror does.
void TurnRound(std::span<uint32_t> corners);

// One sub-mesh that goes into a merged mesh.
struct MeshPart {
    Ref<Mesh> Source;
    int SubMesh = 0;
    glm::mat4 Placement{1};
};

class Mesh final : public Asset, public MeshData {
 public:
    explicit Mesh(MeshData data = {}) : MeshData(std::move(data)) {}
    // A copy.
    explicit Mesh(const Ref<Mesh>& original);

    // The GPU takes a mesh when it is first drawn; what is written after that shows with the next Upload.
    void Upload() { ++m_Version; }
    uint32_t Version() const { return m_Version; }

    struct Range {
        uint32_t First = 0, Count = 0;
    };
    // Lays the mesh elsewhere in its space. Its bones hold it where they did.
    void Move(const glm::mat4& placement);

    // The vertices of a sub-mesh, from its lowest to its highest number.
    Range VerticesOf(int subMesh) const;

    // One mesh with one sub-mesh. The parts' vertices follow each other in the order of the list, each part with its
    // `VerticesOf`. The bones are those of the sources one after the other; successive sub-meshes of one source share
    // their bones. The sources stay as they are.
    static Ref<Mesh> Merge(const std::vector<MeshPart>& parts, bool applyPlacements = true);

 private:
    uint32_t m_Version = 1;
};

}  // namespace engine
