#include "engine/window/scene_painter.h"

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>

#include "engine/log/log.h"
#include "engine/rendering/light.h"
#include "engine/rendering/render_settings.h"

namespace engine {

namespace {

constexpr const char* VertexShader = R"(#version 330 core
in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color;
uniform mat4 toWorld, toCamera, toScreen;
uniform vec4 tiling;
out vec3 surfaceNormal;
out vec2 surfaceUv;
out vec4 surfaceColor;
out vec3 surfacePlace;
void main() {
    vec4 seen = toCamera * (toWorld * vec4(position, 1));
    gl_Position = toScreen * seen;
    surfaceNormal = transpose(inverse(mat3(toWorld))) * normal;
    surfaceUv = uv * tiling.xy + tiling.zw;
    surfaceColor = color;
    surfacePlace = seen.xyz;
}
)";

constexpr const char* FragmentShader = R"(#version 330 core
in vec3 surfaceNormal;
in vec2 surfaceUv;
in vec4 surfaceColor;
in vec3 surfacePlace;
uniform sampler2D picture;
uniform vec4 color, emission;
uniform float cutoff;
uniform vec4 sky, equator, ground, light, fogColor;
uniform vec3 lightDirection;
uniform int fogMode;
uniform float fogStart, fogEnd, fogDensity;
out vec4 result;

vec3 lightAt(vec3 normal) {
    vec3 surroundings = mix(equator.rgb, normal.y > 0 ? sky.rgb : ground.rgb, abs(normal.y));
    return surroundings + light.rgb * max(dot(normal, -lightDirection), 0);
}

float clearness() {
    float distance = length(surfacePlace), thickness = fogDensity * distance;
    if (fogMode == 1) return clamp((fogEnd - distance) / max(fogEnd - fogStart, 0.0001), 0, 1);
    if (fogMode == 2) return exp(-thickness);
    return fogMode == 3 ? exp(-thickness * thickness) : 1;
}

void main() {
    result = texture(picture, surfaceUv) * color * surfaceColor;
    if (result.a < cutoff) discard;
    if (dot(surfaceNormal, surfaceNormal) > 0) result.rgb *= lightAt(normalize(surfaceNormal));
    result.rgb = mix(fogColor.rgb, result.rgb + emission.rgb, clearness());
}
)";

// The vertices of one sub-mesh as the mesh holds them.
void Fill(const Mesh& mesh, size_t subMesh, std::vector<GpuVertex>& vertices, std::vector<uint32_t>& corners) {
    Mesh::Range range = mesh.VerticesOf(int(subMesh));
    // While a mesh is rebuilt its triangles may be ahead of its vertices.
    if (range.First + range.Count > mesh.Vertices.size()) return;
    for (uint32_t corner : mesh.SubMeshes[subMesh]) corners.push_back(corner - range.First);
    vertices.resize(range.Count);
    for (uint32_t i = 0; i < range.Count; ++i) {
        size_t from = range.First + i;
        vertices[i] = {};
        vertices[i].Position = mesh.Vertices[from];
        if (from < mesh.Normals.size()) vertices[i].Normal = mesh.Normals[from];
        if (from < mesh.Uv.size()) vertices[i].Uv = mesh.Uv[from];
        if (from < mesh.Colors.size()) vertices[i].Color = mesh.Colors[from];
    }
}

// Takes the vertices to where their bones hold them in the world.
void Pose(const SkinnedRenderer& skin, uint32_t first, std::vector<GpuVertex>& vertices) {
    const Mesh& mesh = *skin.Mesh;
    std::vector<glm::mat4> bones(mesh.BindPoses.size(), skin.Placement().ToWorldMatrix());
    for (size_t i = 0; i < bones.size() && i < skin.Bones.size(); ++i) {
        if (skin.Bones[i]) bones[i] = skin.Bones[i]->ToWorldMatrix() * mesh.BindPoses[i];
    }
    for (size_t i = 0; i < vertices.size(); ++i) {
        glm::mat4 pose(0);
        const BoneWeights& weights = mesh.Weights[first + i];
        for (size_t j = 0; j < weights.Bones.size(); ++j) {
            if (weights.Bones[j] < bones.size()) pose += bones[weights.Bones[j]] * weights.Weights[j];
        }
        vertices[i].Position = glm::vec3(pose * glm::vec4(glm::vec3(vertices[i].Position), 1));
        vertices[i].Normal = glm::mat3(pose) * glm::vec3(vertices[i].Normal);
    }
}

// A ribbon through the points that turns its broad side to the viewer.
void Fill(const LineRenderer& line, const Vector3& viewer, std::vector<GpuVertex>& vertices,
          std::vector<uint32_t>& corners) {
    size_t count = line.Points.size();
    for (size_t i = 0; i < count && count > 1; ++i) {
        const Vector3& point = line.Points[i];
        Vector3 along = line.Points[std::min(i + 1, count - 1)] - line.Points[i ? i - 1 : 0];
        Vector3 side = Cross(along, viewer - point).Normalized();
        float share = float(i) / float(count - 1);
        float width = line.StartWidth + (line.EndWidth - line.StartWidth) * share;
        Color color = line.StartColor * (1 - share) + line.EndColor * share;
        for (float edge : {-0.5f, 0.5f})
            vertices.push_back({point + side * (width * edge), {}, {share, edge + 0.5f}, color, {}});
        uint32_t next = uint32_t(2 * i);
        if (i + 1 < count) corners.insert(corners.end(), {next, next + 1, next + 2, next + 1, next + 3, next + 2});
    }
}

Ref<Mesh> MeshOf(const Renderer& renderer) {
    if (auto* still = dynamic_cast<const MeshRenderer*>(&renderer)) return still->Mesh;
    if (auto* skinned = dynamic_cast<const SkinnedRenderer*>(&renderer)) return skinned->Mesh;
    return nullptr;
}

}  // namespace

ScenePainter::ScenePainter(GpuTextures& textures) : m_Textures(textures), m_Program(VertexShader, FragmentShader) {}

void ScenePainter::DrawScene(const Camera& camera) {
    Collect(camera);
    SetSurroundings(camera);
    glEnable(GL_DEPTH_TEST);
    for (const Surface& surface : m_Surfaces) {
        if (!surface.Transparent() || surface.Shown->SortingOrder <= 0) Draw(surface);
    }
}

void ScenePainter::DrawOverlay(const Camera& camera) {
    SetSurroundings(camera);
    glEnable(GL_DEPTH_TEST);
    for (const Surface& surface : m_Surfaces) {
        if (surface.Transparent() && surface.Shown->SortingOrder > 0) Draw(surface);
    }
}

void ScenePainter::Collect(const Camera& camera) {
    m_Surfaces.clear();
    for (const auto& [id, renderer] : Single<Live<Renderer>>().List()) {
        int layer = renderer->Host().Layer();
        if (!camera.Draws(layer)) continue;
        float distance = Distance(renderer->Placement().Position(), camera.Placement().Position());
        float reach = camera.LayerCullDistances[size_t(layer)];
        if (reach > 0 && distance > reach) continue;

        Ref<Mesh> mesh = MeshOf(*renderer);
        size_t subMeshes = mesh ? mesh->SubMeshes.size() : dynamic_cast<LineRenderer*>(renderer) ? 1 : 0;
        std::vector<Ref<Material>> materials = renderer->SharedMaterials();
        for (size_t i = 0; i < subMeshes; ++i) {
            m_Surfaces.push_back({renderer, i < materials.size() ? materials[i] : nullptr, i, distance});
        }
    }
    std::stable_sort(m_Surfaces.begin(), m_Surfaces.end(), [](const Surface& a, const Surface& b) {
        auto rank = [](const Surface& surface) {
            bool transparent = surface.Transparent();
            return std::tuple(transparent, transparent ? surface.Shown->SortingOrder : 0,
                              surface.Material ? surface.Material->RenderQueue : 0,
                              transparent ? -surface.Distance : surface.Distance);
        };
        return rank(a) < rank(b);
    });
}

void ScenePainter::SetSurroundings(const Camera& camera) {
    m_Program.Use();
    m_Program.Set("toCamera", camera.ViewMatrix());
    m_Program.Set("toScreen", camera.ProjectionMatrix());
    m_Viewer = camera.Placement().Position();

    const RenderSettings& settings = Single<RenderSettings>();
    m_Program.Set("sky", settings.AmbientSky);
    m_Program.Set("equator", settings.AmbientEquator);
    m_Program.Set("ground", settings.AmbientGround);
    m_Program.Set("fogMode", settings.Fog ? int(settings.FogMode) : 0);
    m_Program.Set("fogColor", settings.FogColor);
    m_Program.Set("fogStart", settings.FogStart);
    m_Program.Set("fogEnd", settings.FogEnd);
    m_Program.Set("fogDensity", settings.FogDensity);

    const auto& lights = Single<Live<Light>>().List();
    m_Program.Set("light", lights.empty() ? Color::Black : lights.begin()->second->Color);
    m_Program.Set("lightDirection", lights.empty() ? Vector3::Down : lights.begin()->second->Placement().Forward());
}

void ScenePainter::SetMaterial(const Surface& surface) {
    const Material* material = surface.Material.get();
    bool missing = !material || material->ShaderName().empty();
    // Whoever read a material out of a file has told of its shader already, and such a material has a name.
    if (missing && (!material || material->Name.empty())) {
        Complain(surface.Shown->Describe() + " has no " + (material ? "shader" : "material") + " for part " +
                 std::to_string(surface.SubMesh));
    }
    // What is missing shows in a colour that nobody would choose.
    Color color = missing ? Color(1, 0, 1) : Color::White;
    Color emission = Color::Black;
    float cutoff = 0;
    Vector2 tiling(1, 1), offset;
    if (!missing) {
        for (const char* name : {"_Color", "_TintColor"}) {
            if (material->HasProperty(name)) color = color * material->GetColor(name);
        }
        emission = material->GetColor("_EmissionColor");
        bool cutOut =
            material->HasKeyword("_ALPHATEST_ON") || (material->RenderQueue >= 2450 && !surface.Transparent());
        if (cutOut) cutoff = material->HasProperty("_Cutoff") ? material->GetFloat("_Cutoff") : 0.5f;
        tiling = material->GetTextureTiling("_MainTex");
        offset = material->GetTextureOffset("_MainTex");
    }
    m_Textures.Use(missing ? nullptr : material->GetTexture("_MainTex"), GpuTextures::Edge::Repeat);
    m_Program.Set("color", color);
    m_Program.Set("emission", emission);
    m_Program.Set("cutoff", cutoff);
    m_Program.Set("tiling", Vector4(tiling.x, tiling.y, offset.x, offset.y));
}

void ScenePainter::Draw(const Surface& surface) {
    m_Vertices.clear();
    m_Corners.clear();
    glm::mat4 toWorld(1);
    if (Ref<Mesh> mesh = MeshOf(*surface.Shown)) {
        Fill(*mesh, surface.SubMesh, m_Vertices, m_Corners);
        auto* skinned = dynamic_cast<SkinnedRenderer*>(surface.Shown);
        if (skinned && mesh->Weights.size() == mesh->Vertices.size() && !mesh->BindPoses.empty()) {
            Pose(*skinned, mesh->VerticesOf(int(surface.SubMesh)).First, m_Vertices);
        } else {
            toWorld = surface.Shown->Placement().ToWorldMatrix();
        }
    } else if (auto* line = dynamic_cast<LineRenderer*>(surface.Shown)) {
        Fill(*line, m_Viewer, m_Vertices, m_Corners);
    }
    SetMaterial(surface);
    m_Program.Set("toWorld", toWorld);
    if (surface.Transparent()) {
        glEnable(GL_BLEND);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    } else {
        glDisable(GL_BLEND);
    }
    glDepthMask(!surface.Transparent());
    m_Shapes.Draw(m_Vertices, m_Corners);
    glDepthMask(GL_TRUE);
}

void ScenePainter::Complain(const std::string& text) {
    if (m_Complaints.insert(text).second) LogWarning(text);
}

}  // namespace engine
