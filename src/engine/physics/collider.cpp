#include "engine/physics/collider.h"

#include "engine/objects/app.h"
#include "engine/physics/physics.h"
#include "engine/rendering/mesh.h"

namespace engine {

void Collider::OnEnable() {
    Single<Physics>().Enter(*this);
}

void Collider::OnDisable() {
    Single<Physics>().Leave(*this);
}

void Collider::Changed() {
    Single<Physics>().ShapeChanged(*this);
}

static glm::mat4 WithoutScale(const Transform& transform, const Vector3& center) {
    glm::mat4 placement = glm::mat4_cast(glm::quat(transform.Rotation()));
    placement[3] = glm::vec4(glm::vec3(transform.ToWorld(center)), 1);
    return placement;
}

Shape BoxCollider::Stand() const {
    Vector3 extents = glm::abs(glm::vec3(Placement().Scale()) * glm::vec3(m_Size)) * 0.5f;
    return {WithoutScale(Placement(), m_Center), extents};
}

Shape SphereCollider::Stand() const {
    glm::vec3 scale = glm::abs(glm::vec3(Placement().Scale()));
    return {WithoutScale(Placement(), m_Center), {}, std::max({scale.x, scale.y, scale.z}) * std::abs(m_Radius)};
}

Shape CapsuleCollider::Stand() const {
    glm::vec3 scale = glm::abs(glm::vec3(Placement().Scale()));
    float radius = std::max(scale.x, scale.z) * std::abs(m_Radius);
    float halfLine = std::max(0.0f, scale.y * std::abs(m_Height) / 2 - radius);
    return {WithoutScale(Placement(), m_Center), {0, halfLine, 0}, radius};
}

// Colliders of the same mesh share its triangles.
struct SharedTriangles {
    std::unordered_map<Ref<Mesh>, std::weak_ptr<TriangleMesh>> OfMesh;
};

void MeshCollider::SetSource(const Ref<Mesh>& source) {
    m_Source = source;
    std::shared_ptr<TriangleMesh> triangles;
    if (source) {
        std::weak_ptr<TriangleMesh>& shared = Single<SharedTriangles>().OfMesh[source];
        triangles = shared.lock();
        if (!triangles) {
            std::vector<uint32_t> corners;
            for (const auto& part : source->SubMeshes) corners.insert(corners.end(), part.begin(), part.end());
            triangles = std::make_shared<TriangleMesh>(source->Vertices, std::move(corners));
        }
        shared = triangles;
    }
    Set(m_Triangles, triangles);
}

Shape MeshCollider::Stand() const {
    static const auto none = std::make_shared<TriangleMesh>(std::vector<Vector3>(), std::vector<uint32_t>());
    const glm::mat4& placement = Placement().ToWorldMatrix();
    // A mesh that is scaled to nothing along an axis cannot be met.
    bool isThere = m_Triangles && glm::determinant(glm::mat3(placement)) != 0;
    return {placement, {}, 0, isThere ? m_Triangles : none};
}

}  // namespace engine
