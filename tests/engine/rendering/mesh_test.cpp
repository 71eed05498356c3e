#include <gtest/gtest.h>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/objects/app.h"
#include "engine/rendering/mesh.h"

namespace engine {
namespace {

// A triangle for each sub-mesh, its corners at x = 10 times the number of the sub-mesh; all follow bone 1 of 2.
Ref<Mesh> Triangles(int subMeshes) {
    Ref<Mesh> mesh = new Mesh;
    for (int i = 0; i < subMeshes; ++i) {
        uint32_t first = uint32_t(mesh->Vertices.size());
        mesh->SubMeshes.push_back({first, first + 1, first + 2});
        for (int corner = 0; corner < 3; ++corner) {
            mesh->Vertices.push_back({float(10 * i), float(corner), 0});
            mesh->Weights.push_back({{1}, {1}});
        }
    }
    mesh->BindPoses.resize(2, glm::mat4(1));
    return mesh;
}

TEST(MergedMesh, HoldsItsPartsInOrderAndTheirBonesOneAfterTheOther) {
    App app;
    Ref<Mesh> body = Triangles(2), head = Triangles(1);
    head->Uv2.assign(3, {1, 2, 3, 4});
    glm::mat4 up = glm::translate(glm::mat4(1), {0, 100, 0});
    // The two sub-meshes of the body are one part of a model; the head is worn twice.
    Ref<Mesh> merged = Mesh::Merge({{body, 0}, {body, 1}, {head, 0, up}, {head, 0}});

    EXPECT_EQ(merged->SubMeshes, (std::vector<std::vector<uint32_t>>{{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}}));
    EXPECT_EQ(merged->Vertices[3], Vector3(10, 0, 0));
    EXPECT_EQ(merged->Vertices[7], Vector3(0, 101, 0));
    EXPECT_EQ(merged->BindPoses.size(), 6u);
    std::vector<int> bones;
    for (size_t i = 0; i < 12; i += 3) bones.push_back(merged->Weights[i].Bones[0]);
    EXPECT_EQ(bones, (std::vector<int>{1, 1, 3, 5}));
    // Values that only some parts have are blank for the others.
    ASSERT_EQ(merged->Uv2.size(), 12u);
    EXPECT_EQ(merged->Uv2[5], Vector4());
    EXPECT_EQ(merged->Uv2[6], Vector4(1, 2, 3, 4));
    EXPECT_TRUE(merged->Normals.empty());

    EXPECT_EQ(Mesh::Merge({{head, 0, up}}, false)->Vertices, head->Vertices);
    EXPECT_EQ(head->Vertices[0], Vector3());
}

TEST(MergedMesh, KeepsTheNormalsOfFlatAndSmallParts) {
    App app;
    Ref<Mesh> wall = Triangles(1);
    wall->Normals.assign(3, Vector3::Back);
    for (const glm::vec3& size : {glm::vec3(2, 2, 0), glm::vec3(0.001f), glm::vec3(0.001f, 0.001f, 1)})
        EXPECT_EQ(Mesh::Merge({{wall, 0, glm::scale(glm::mat4(1), size)}})->Normals, wall->Normals) << size.x;
}

}  // namespace
}  // namespace engine
