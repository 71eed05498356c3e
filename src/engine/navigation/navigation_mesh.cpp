#include "engine/navigation/navigation_mesh.h"

#include "engine/log/log.h"
#include "engine/navigation/walk_mesh_builder.h"
#include "engine/objects/live.h"
#include "engine/physics/collider.h"
#include "engine/rendering/mesh.h"

namespace engine {

NavigationMesh::~NavigationMesh() {
    m_Ended.request_stop();
}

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

// A collider as the thread sees it.
struct NavigationMesh::Body {
    std::string Name;
    std::shared_ptr<TriangleMesh> Triangles;
    glm::mat4 Placement;
    uint8_t Area;
};

// Models are not exact. A step may be a hair higher than what can be climbed, or begin a hair too early, in the cell of
// the step below it.
static Vector3 Rounded(const Vector3& place) {
    constexpr float steps = 1024;  // in a unit
    return glm::round(glm::vec3(place) * steps) / steps;
}

NavigationMesh::Measured NavigationMesh::MeasureBodies(const std::vector<Body>& bodies, float cellSize,
                                                       const std::stop_token& ended) {
    Measured measured;
    engine::Ground ground{.Ended = ended};
    for (const Body& body : bodies) {
        ground.CheckWanted();
        std::vector<Vector3> vertices;
        for (const Vector3& vertex : body.Triangles->Vertices)
            vertices.push_back(Rounded(TransformPoint(body.Placement, vertex)));
        if (!std::ranges::all_of(vertices, [](const Vector3& vertex) { return vertex.Length() < GreatestReach; })) {
            measured.Forgotten.push_back(body.Name);
            continue;
        }
        int first = int(ground.Vertices.size());
        size_t begin = ground.Triangles.size();
        ground.Bodies.push_back(int(ground.Areas.size()));
        ground.Vertices.insert(ground.Vertices.end(), vertices.begin(), vertices.end());
        for (uint32_t vertex : body.Triangles->Triangles) ground.Triangles.push_back(first + int(vertex));
        // A mirrored triangle goes round the other way, and would face the ground.
        if (glm::determinant(glm::mat3(body.Placement)) < 0)
            std::reverse(ground.Triangles.begin() + std::ptrdiff_t(begin), ground.Triangles.end());
        ground.Areas.resize(ground.Triangles.size() / 3, body.Area);
    }
    if (!ground.Areas.empty()) measured.Ground = std::make_unique<WalkMesh>(ground, cellSize);
    return measured;
}

void NavigationMesh::Measure() {
    std::vector<Body> bodies;
    for (const Ref<MeshCollider>& collider : Host().GetAllInChildren<MeshCollider>(true)) {
        if (!collider->Triangles()) continue;
        const SceneObject& object = collider->Host();
        Ref<NavigationArea> area = object.GetInParents<NavigationArea>();
        bodies.push_back({object.Describe(), collider->Triangles(), object.Placement().ToWorldMatrix(),
                          uint8_t(area ? area->Area & 31 : 0)});
    }
    m_Measuring = std::async(std::launch::async, MeasureBodies, std::move(bodies), CellSize, m_Ended.get_token());
}

bool NavigationMesh::IsMeasured(std::chrono::milliseconds wait) const {
    return !m_Measuring.valid() || m_Measuring.wait_for(wait) == std::future_status::ready;
}

void NavigationMesh::Awake() {
    if (!m_Measuring.valid()) Measure();
    Measured measured = m_Measuring.get();
    for (const std::string& name : measured.Forgotten)
        LogError(fmt::format("Nobody can walk on {}: it lies more than 1,000,000 units away", name));
    m_Ground = std::move(measured.Ground);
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
