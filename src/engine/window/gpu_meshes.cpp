#include "engine/window/gpu_meshes.h"

#include "engine/window/open_gl.h"

namespace engine {

namespace {

constexpr size_t RowsPerBone = 3;
constexpr size_t PoseBytes = GpuPoses::MostBones * RowsPerBone * sizeof(glm::vec4);

template <class T>
T EntryOr(const std::vector<T>& list, size_t index, const T& missing = {}) {
    return index < list.size() ? list[index] : missing;
}

// The bones that pull the strongest come first, so that a lower quality leaves out the weakest. Missing bones do not
// pull. A vertex that no bone pulls follows the first bone.
BoneWeights Ordered(const BoneWeights& pull, size_t boneCount) {
    if (boneCount == 0) return {};
    std::array<std::pair<float, uint16_t>, 4> pairs{};
    for (size_t i = 0; i < pairs.size(); ++i) {
        if (pull.Bones[i] < boneCount && pull.Weights[i] > 0) pairs[i] = {pull.Weights[i], pull.Bones[i]};
    }
    std::ranges::sort(pairs, std::greater());
    if (pairs[0].first == 0) pairs[0].first = 1;
    BoneWeights ordered;
    for (size_t i = 0; i < pairs.size(); ++i) std::tie(ordered.Weights[i], ordered.Bones[i]) = pairs[i];
    return ordered;
}

// A bone that is missing leaves its vertices with the renderer.
glm::mat4 PoseOf(const SkinnedRenderer& skin, size_t bone) {
    if (bone >= skin.Bones.size() || !skin.Bones[bone]) return skin.Placement().ToWorldMatrix();
    return skin.Bones[bone]->ToWorldMatrix() * skin.Mesh->BindPoses[bone];
}

}  // namespace

GpuMesh::GpuMesh(const Mesh& mesh)
    : m_Mesh(mesh),
      m_Version(mesh.Version()),
      m_VertexCount(mesh.Vertices.size()),
      m_SubMeshCount(mesh.SubMeshes.size()) {
    m_Box.Center = EntryOr(mesh.Vertices, 0);
    for (const Vector3& vertex : mesh.Vertices) m_Box.Enclose(vertex);
    if (mesh.Weights.size() != mesh.Vertices.size() || mesh.BindPoses.empty()) return;
    for (const BoneWeights& pull : mesh.Weights) {
        auto pulling = std::ranges::count_if(pull.Weights, [](float weight) { return weight > 0; });
        m_BonesPerVertex = std::max(m_BonesPerVertex, int(pulling));
    }
}

bool GpuMesh::IsOutdated() const {
    return m_Version != m_Mesh.Version() || m_VertexCount != m_Mesh.Vertices.size() ||
           m_SubMeshCount != m_Mesh.SubMeshes.size();
}

Bounds GpuMesh::BoxAt(const glm::mat4& toWorld) const {
    glm::mat3 reach(glm::abs(toWorld[0]), glm::abs(toWorld[1]), glm::abs(toWorld[2]));
    return {glm::vec3(toWorld * glm::vec4(glm::vec3(m_Box.Center), 1)), reach * glm::vec3(m_Box.Size())};
}

Bounds GpuMesh::BoxAt(const SkinnedRenderer& skin) const {
    size_t bone = 0;
    while (bone + 1 < m_Mesh.BindPoses.size() && !EntryOr(skin.Bones, bone)) ++bone;
    glm::mat4 pose = PoseOf(skin, bone);
    Bounds box = BoxAt(pose);
    // However the limbs are turned, none gets farther from where this bone would carry it than the figure is large.
    float scale = std::max({glm::length(pose[0]), glm::length(pose[1]), glm::length(pose[2])});
    box.Extents += Vector3::One * (scale * (m_Box.Center.Length() + m_Box.Extents.Length()));
    return box;
}

void GpuMesh::Draw(size_t subMesh) {
    Prepare();
    m_Shape->Draw(m_SubMeshes[subMesh]);
}

void GpuMesh::HandOver() {
    std::vector<GpuVertex> vertices;
    std::vector<GpuVertexDetail> details;
    vertices.reserve(m_VertexCount);
    details.reserve(m_VertexCount);
    size_t boneCount = std::min(m_Mesh.BindPoses.size(), GpuPoses::MostBones);
    for (size_t i = 0; i < m_VertexCount; ++i) {
        Vector4 glow = EntryOr(m_Mesh.Uv2, i);
        Vector2 uv = EntryOr(m_Mesh.Uv, i);
        vertices.push_back({m_Mesh.Vertices[i],
                            EntryOr(m_Mesh.Normals, i),
                            uv,
                            EntryOr(m_Mesh.Colors, i, {255, 255, 255}),
                            {glow.x, glow.y, glow.z, EntryOr(m_Mesh.Uv3, i).x}});
        details.push_back({Ordered(EntryOr(m_Mesh.Weights, i), boneCount), EntryOr(m_Mesh.LightmapUv, i, uv)});
    }
    std::vector<uint32_t> corners;
    for (const std::vector<uint32_t>& part : m_Mesh.SubMeshes) {
        // While a mesh is rebuilt its triangles may be ahead of its vertices.
        bool whole = std::ranges::all_of(part, [&](uint32_t corner) { return corner < m_VertexCount; });
        m_SubMeshes.push_back({uint32_t(corners.size()), whole ? uint32_t(part.size()) : 0});
        if (whole) corners.insert(corners.end(), part.begin(), part.end());
    }
    m_Shape = std::make_unique<GpuShape>();
    m_Shape->Keep(vertices, details, corners);
}

GpuMesh& GpuMeshes::Of(const Ref<Mesh>& mesh) {
    std::unique_ptr<GpuMesh>& held = m_Meshes[mesh];
    if (!held || held->IsOutdated()) held = std::make_unique<GpuMesh>(*mesh);
    return *held;
}

void GpuMeshes::DropUnused() {
    std::erase_if(m_Meshes, [](const auto& item) { return !item.first; });
}

GpuPoses::GpuPoses() {
    glGenBuffers(1, &m_Buffer);
    int bytes = 0;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &bytes);
    m_Alignment = std::max<size_t>(1, size_t(bytes) / sizeof(glm::vec4));
}

GpuPoses::~GpuPoses() {
    glDeleteBuffers(1, &m_Buffer);
}

size_t GpuPoses::Add(const SkinnedRenderer& skin) {
    size_t place = (m_Rows.size() + m_Alignment - 1) / m_Alignment * m_Alignment;
    m_Rows.resize(place);
    for (size_t bone = 0; bone < std::min(skin.Mesh->BindPoses.size(), MostBones); ++bone) {
        glm::mat4 rows = glm::transpose(PoseOf(skin, bone));
        m_Rows.insert(m_Rows.end(), {rows[0], rows[1], rows[2]});
    }
    return place;
}

void GpuPoses::HandOver() {
    if (m_Rows.empty()) return;
    size_t bytes = m_Rows.size() * sizeof(glm::vec4);
    glBindBuffer(GL_UNIFORM_BUFFER, m_Buffer);
    // The shader is promised room for the most bones, also behind the last pose.
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(bytes + PoseBytes), nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, GLsizeiptr(bytes), m_Rows.data());
    Single<GpuTraffic>().Bones += bytes;
}

void GpuPoses::Use(size_t pose) const {
    glBindBufferRange(GL_UNIFORM_BUFFER, 0, m_Buffer, GLintptr(pose * sizeof(glm::vec4)), PoseBytes);
}

}  // namespace engine
