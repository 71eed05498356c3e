#include "engine/rendering/mesh.h"

#include "engine/objects/transform.h"

namespace engine {

namespace {

// Appends the source's values for these vertices. When only one of the two has such values, the other's are filled up.
template <class T>
void Append(std::vector<T>& merged, const std::vector<T>& source, Mesh::Range range, size_t before, const T& missing) {
    if (merged.empty() && source.empty()) return;
    merged.resize(before, missing);
    for (uint32_t i = range.First; i < range.First + range.Count; ++i) {
        merged.push_back(i < source.size() ? source[i] : missing);
    }
}

void Place(MeshData& mesh, size_t first, const glm::mat4& placement) {
    glm::mat3 directions = NormalMatrix(placement);
    for (size_t i = first; i < mesh.Vertices.size(); ++i) {
        mesh.Vertices[i] = TransformPoint(placement, mesh.Vertices[i]);
        if (i >= mesh.Normals.size()) continue;
        // However short the direction has become: the part may be a thousandth of its file's size.
        const glm::vec3 normal = directions * glm::vec3(mesh.Normals[i]);
        if (normal != glm::vec3(0)) mesh.Normals[i] = glm::normalize(normal);
    }
}

}  // namespace

void TurnRound(std::span<uint32_t> corners) {
    for (size_t i = 0; i + 2 < corners.size(); i += 3) std::swap(corners[i + 1], corners[i + 2]);
}

Mesh::Mesh(const Ref<Mesh>& original) : MeshData(*original) {
    Name = original->Name;
}

void Mesh::Move(const glm::mat4& placement) {
    const glm::mat4 back = glm::inverse(placement);
    for (glm::mat4& atRest : BindPoses) atRest = atRest * back;
    Place(*this, 0, placement);
    if (glm::determinant(glm::mat3(placement)) >= 0) return;
    for (std::vector<uint32_t>& corners : SubMeshes) TurnRound(corners);
}

Mesh::Range Mesh::VerticesOf(int subMesh) const {
    const std::vector<uint32_t>& corners = SubMeshes.at(size_t(subMesh));
    if (corners.empty()) return {};
    auto [lowest, highest] = std::minmax_element(corners.begin(), corners.end());
    return {*lowest, *highest - *lowest + 1};
}

Ref<Mesh> Mesh::Merge(const std::vector<MeshPart>& parts, bool applyPlacements) {
    Ref<Mesh> merged = new Mesh;
    std::vector<uint32_t>& corners = merged->SubMeshes.emplace_back();
    const MeshPart* previous = nullptr;
    size_t firstBone = 0;
    for (const MeshPart& part : parts) {
        const Mesh& source = *part.Source;
        Range range = source.VerticesOf(part.SubMesh);
        size_t before = merged->Vertices.size(), firstCorner = corners.size();
        for (uint32_t corner : source.SubMeshes[size_t(part.SubMesh)]) {
            corners.push_back(uint32_t(before) + corner - range.First);
        }

        bool sameBones = previous && previous->Source == part.Source && previous->SubMesh < part.SubMesh;
        previous = &part;
        if (!sameBones) {
            firstBone = merged->BindPoses.size();
            // Its bones hold the part where it was placed.
            glm::mat4 back = applyPlacements ? glm::inverse(part.Placement) : glm::mat4(1);
            for (const glm::mat4& atRest : source.BindPoses) merged->BindPoses.push_back(atRest * back);
        }

        Append(merged->Vertices, source.Vertices, range, before, {});
        Append(merged->Normals, source.Normals, range, before, {});
        Append(merged->Colors, source.Colors, range, before, Color32(255, 255, 255));
        Append(merged->Uv, source.Uv, range, before, {});
        Append(merged->LightmapUv, source.LightmapUv, range, before, {});
        Append(merged->Uv2, source.Uv2, range, before, {});
        Append(merged->Uv3, source.Uv3, range, before, {});
        Append(merged->Weights, source.Weights, range, before, {});
        for (size_t i = before; i < merged->Weights.size(); ++i) {
            for (uint16_t& bone : merged->Weights[i].Bones) bone = uint16_t(bone + firstBone);
        }
        if (!applyPlacements) continue;
        Place(*merged, before, part.Placement);
        if (glm::determinant(glm::mat3(part.Placement)) < 0) TurnRound(std::span(corners).subspan(firstCorner));
    }
    return merged;
}

}  // namespace engine
