#include "engine/navigation/navigation_mesh.h"

#include "engine/log/log.h"
#include "engine/navigation/walk_mesh_builder.h"
#include "engine/objects/live.h"
#include "engine/physics/collider.h"
#include "engine/rendering/mesh.h"

namespace engine {

void NavigationMesh::OnEnable() {
    Single<Live<NavigationMesh>>().Enter(*this);
}

void NavigationMesh::OnDisable() {
    Single<Live<NavigationMesh>>().Leave(*this);
}

void NavigationLink::OnEnable() {
    Single<Live<NavigationLink>>().Enter(*this);
}

void NavigationLink::OnDisable() {
    Single<Live<NavigationLink>>().Leave(*this);
}

static void AddBody(const MeshCollider& collider, Ground& ground) {
    const glm::mat4& placement = collider.Placement().ToWorldMatrix();
    std::vector<Vector3> vertices;
    for (const Vector3& vertex : collider.Triangles()->Vertices) {
        vertices.push_back(TransformPoint(placement, vertex));
        if (vertices.back().Length() < GreatestReach) continue;
        return LogError(
            fmt::format("Nobody can walk on {}: it lies more than 1,000,000 units away", collider.Host().Describe()));
    }
    int first = int(ground.Vertices.size());
    size_t begin = ground.Triangles.size();
    ground.Bodies.push_back(int(ground.Areas.size()));
    ground.Vertices.insert(ground.Vertices.end(), vertices.begin(), vertices.end());
    for (uint32_t vertex : collider.Triangles()->Triangles) ground.Triangles.push_back(first + int(vertex));
    // A mirrored triangle goes round the other way, and would face the ground.
    if (glm::determinant(glm::mat3(placement)) < 0)
        std::reverse(ground.Triangles.begin() + std::ptrdiff_t(begin), ground.Triangles.end());
    Ref<NavigationArea> area = collider.Host().GetInParents<NavigationArea>();
    ground.Areas.resize(ground.Triangles.size() / 3, uint8_t(area ? area->Area & 31 : 0));
}

void NavigationMesh::Awake() {
    engine::Ground ground;
    for (const Ref<MeshCollider>& collider : Host().GetAllInChildren<MeshCollider>(true)) {
        if (collider->Triangles()) AddBody(*collider, ground);
    }
    if (!ground.Areas.empty()) m_Ground = std::make_unique<WalkMesh>(ground, CellSize);
}

Ref<NavigationMesh> NavigationMesh::MakeFlat(const std::vector<std::string>& rows, const Vector3& corner,
                                             float cellSize) {
    Ref<SceneObject> object = SceneObject::Create("Ground");
    object->Placement().SetPosition(corner);
    int layer = App::Get().LayerNumber("NavMesh");
    if (layer >= 0) object->SetLayer(layer);

    Ref<NavigationMesh> navigation = object->Add<NavigationMesh>();
    navigation->m_Ground = std::make_unique<WalkMesh>(rows, corner, cellSize);
    float width = float(rows[0].size()) * cellSize, depth = float(rows.size()) * cellSize;
    Ref<Mesh> mesh = new Mesh;
    mesh->Vertices = {{0, 0, 0}, {0, 0, depth}, {width, 0, depth}, {width, 0, 0}};
    mesh->SubMeshes = {{0, 1, 2, 0, 2, 3}};
    object->Add<MeshCollider>()->SetSource(mesh);
    return navigation;
}

}  // namespace engine
