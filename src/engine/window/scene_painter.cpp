#include "engine/window/scene_painter.h"

#include <glm/gtc/matrix_access.hpp>

#include "engine/log/log.h"
#include "engine/rendering/light.h"
#include "engine/rendering/quality.h"
#include "engine/rendering/render_settings.h"
#include "engine/widgets/widget_root.h"
#include "engine/window/open_gl.h"
#include "engine/window/passing_shapes.h"

namespace engine {

namespace {

// The picture goes once round the horizon, and from straight down to straight up.
constexpr const char* SkyShader = R"(
in vec2 spot;
uniform sampler2D picture;
uniform vec3 forward, right, up;
uniform vec4 tint;
out vec4 result;
void main() {
    vec3 way = normalize(forward + right * (spot.x * 2 - 1) + up * (spot.y * 2 - 1));
    result = tint * textureLod(picture, vec2(atan(way.x, way.z) / 6.283185, asin(way.y) / 3.141593) + 0.5, 0);
}
)";

// The light that was made first.
const Light* MainLight() {
    const auto& lights = Single<Live<Light>>().List();
    return lights.empty() ? nullptr : lights.begin()->second;
}

std::optional<ShadowView> ShadowViewOf(const Camera& camera) {
    const Quality& quality = Single<Quality>();
    if (quality.Shadows == ShadowQuality::Off || !(quality.ShadowDistance > 0) || !MainLight()) return {};
    return ShadowView(camera, MainLight()->Placement().Rotation(), quality.ShadowDistance);
}

Ref<Texture> LightmapOf(const Renderer& renderer) {
    const std::vector<Ref<Texture>>& lightmaps = Single<RenderSettings>().Lightmaps;
    return size_t(renderer.LightmapIndex) < lightmaps.size() ? lightmaps[size_t(renderer.LightmapIndex)] : nullptr;
}

// The fog as the shader takes it.
Vector4 FogOf(const RenderSettings& settings) {
    if (settings.FogMode == FogMode::Exponential) return {0, 0, settings.FogDensity, 0};
    if (settings.FogMode != FogMode::Linear) return {0, 0, 0, settings.FogDensity * settings.FogDensity};
    float span = std::max(settings.FogEnd - settings.FogStart, 0.0001f);
    return {-1 / span, settings.FogEnd / span};
}

uint32_t SkinningOf(const SkinnedRenderer& skin, const GpuMesh& mesh) {
    int allowed = skin.Quality == SkinQuality::Auto ? Single<Quality>().BonesPerVertex : int(skin.Quality);
    int bones = std::min(mesh.BonesPerVertex(), allowed);
    return SurfaceShader::Skinned | (bones > 2 ? SurfaceShader::AllBones : bones > 1 ? SurfaceShader::SecondBone : 0u);
}

Ref<Mesh> MeshOf(const Renderer& renderer) {
    if (auto* still = dynamic_cast<const MeshRenderer*>(&renderer)) return still->Mesh;
    if (auto* skinned = dynamic_cast<const SkinnedRenderer*>(&renderer)) return skinned->Mesh;
    return nullptr;
}

std::optional<Bounds> PassingBoxOf(const Renderer& renderer) {
    if (auto* system = dynamic_cast<const ParticleSystem*>(&renderer)) return BoxOf(*system);
    if (auto* line = dynamic_cast<const LineRenderer*>(&renderer)) return BoxOf(*line);
    return {};
}

Vector3 ScreenOriginOf(const Renderer& renderer) {
    Ref<WidgetRoot> root = renderer.Host().GetInParents<WidgetRoot>();
    return root ? root->Placement().Position() : Vector3();
}

bool operator==(const SurfaceStyle& a, const SurfaceStyle& b) {
    return a.Blending == b.Blending && a.WritesDepth == b.WritesDepth && a.BothSides == b.BothSides;
}

}  // namespace

ScenePainter::ScenePainter(GpuTextures& textures)
    : m_Textures(textures), m_SkyProgram(GpuScreenShape::VertexShader, SkyShader, {}) {
    // Surfaces without a material show in a colour that nobody would choose.
    m_MissingLook.Tint = Color(1, 0, 1);
    m_MissingLook.Style.BothSides = true;
}

void ScenePainter::DrawSolids(const Camera& camera, const GpuCanvas& canvas) {
    bool isMain = Camera::Main().get() == &camera;
    m_Camera = &camera;
    m_View = View(camera);
    m_ShadowView = isMain ? ShadowViewOf(camera) : std::nullopt;
    Collect();
    if (m_Casters.empty() || m_Solids.empty()) m_ShadowView.reset();
    if (m_ShadowView) DrawShadowMap();

    canvas.Use();
    if (isMain) GpuCanvas::ClearColors(camera.BackgroundColor);
    if (isMain || !m_Solids.empty() || !m_Transparent.empty()) GpuCanvas::ClearDepths();
    m_Prepared.clear();
    for (const Surface& surface : m_Solids) Draw(surface);
    if (isMain) DrawSky();
    DrawBlobShadows();
}

void ScenePainter::DrawTransparent(int64_t below) {
    while (m_TransparentDrawn < m_Transparent.size() && m_Transparent[m_TransparentDrawn].Shown->SortingOrder < below) {
        Draw(m_Transparent[m_TransparentDrawn++]);
    }
}

void ScenePainter::DropUnused() {
    m_Meshes.DropUnused();
    std::erase_if(m_Looks, [](const auto& item) { return !item.first; });
}

void ScenePainter::Collect() {
    for (std::vector<Surface>* list : {&m_Solids, &m_Transparent, &m_Casters}) list->clear();
    m_TransparentDrawn = 0;
    m_Poses.Clear();
    uint32_t layers = m_Camera->LayerMask();
    for (const auto& [id, renderer] : Single<Live<Renderer>>().List()) {
        if (layers >> (renderer->Host().Layer() & 31) & 1) Collect(*renderer);
    }
    m_Poses.HandOver();
    // The ground reaches beyond what stands on it. Drawn last, the ground costs nothing where it is hidden.
    std::ranges::stable_sort(m_Solids, {}, [](const Surface& one) { return std::pair(one.RenderQueue, one.FarEnd); });
    std::ranges::stable_sort(m_Transparent, {}, [](const Surface& one) {
        return std::tuple(one.Shown->SortingOrder, one.RenderQueue, -one.Distance);
    });
}

void ScenePainter::Collect(Renderer& renderer) {
    Ref<Mesh> source = MeshOf(renderer);
    GpuMesh* mesh = source ? &m_Meshes.Of(source) : nullptr;
    auto* skin = mesh && mesh->BonesPerVertex() > 0 ? dynamic_cast<SkinnedRenderer*>(&renderer) : nullptr;
    std::optional<Bounds> box = skin   ? mesh->BoxAt(*skin)
                                : mesh ? mesh->BoxAt(renderer.Placement().ToWorldMatrix())
                                       : PassingBoxOf(renderer);
    if (!box) return;
    bool seen = m_View.MaySee(*box);
    bool casts = m_ShadowView && mesh && renderer.CastsShadows && m_ShadowView->MaySee(*box);
    if (!seen && !casts) return;

    const float distance = Distance(box->Center, m_Camera->Placement().Position()), girth = box->Extents.Length();
    Surface surface{&renderer, mesh, distance, distance + girth};
    float reach = m_Camera->LayerCullDistances[size_t(renderer.Host().Layer() & 31)];
    if (std::isnan(surface.FarEnd) || (reach > 0 && distance - girth > reach)) return;
    if (skin) {
        if (source->BindPoses.size() > GpuPoses::MostBones) {
            Complain(fmt::format("{} has {} bones, expected at most {}", skin->Describe(), source->BindPoses.size(),
                                 GpuPoses::MostBones));
        }
        surface.Skinning = SkinningOf(*skin, *mesh);
        surface.Pose = m_Poses.Add(*skin);
    }
    AddParts(surface, seen, casts);
}

void ScenePainter::AddParts(Surface surface, bool seen, bool casts) {
    size_t parts = surface.Mesh ? surface.Mesh->Source().SubMeshes.size() : 1;
    for (; surface.SubMesh < parts; ++surface.SubMesh) {
        const Material* material = surface.Shown->SharedMaterialAt(surface.SubMesh);
        surface.RenderQueue = material ? material->RenderQueue : 0;
        surface.Look = &LookOf(*surface.Shown, surface.SubMesh);
        bool transparent = surface.Look->Style.Transparent();
        // On the screen a solid effect has its place among the panels too.
        bool hasOrder = transparent || (m_Camera->Orthographic && surface.Shown->SortingOrder != 0);
        if (seen) (hasOrder ? m_Transparent : m_Solids).push_back(surface);
        if (casts && !transparent) m_Casters.push_back(surface);
    }
}

const SurfaceLook& ScenePainter::LookOf(const Renderer& renderer, size_t part) {
    Material* material = renderer.SharedMaterialAt(part);
    if (!material || material->ShaderName().empty()) {
        // The loader that read a material out of a file has told of its shader already, and such a material has a name.
        if (!material || material->Name.empty()) {
            Complain(
                fmt::format("{} has no {} for part {}", renderer.Describe(), material ? "shader" : "material", part));
        }
        return m_MissingLook;
    }
    KnownLook& known = m_Looks[material];
    if (known.Version != material->Version() || !(known.Style == material->Style)) {
        known = {material->Version(), material->Style, SurfaceLook(*material)};
    }
    return known.Look;
}

void ScenePainter::DrawShadowMap() {
    if (!m_ShadowMap) m_ShadowMap.emplace(ShadowView::Side, ShadowView::Side, GpuCanvas::Holds::Depths);
    m_ShadowMap->Use();
    GpuCanvas::ClearDepths();
    UseStyle({.BothSides = true});
    // The depths lie a little away from the light, or every surface would be speckled by its own shadow.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2, 4);
    m_Prepared.clear();
    using enum SurfaceShader::Feature;
    for (const Surface& surface : m_Casters) {
        uint32_t holes = surface.Look->Features & (CutOut | Dissolves);
        if (holes) holes |= surface.Look->Features & (Textured | Combined);
        GpuProgram& program = UseProgram(holes | surface.Skinning, *m_ShadowView);
        if (holes) surface.Look->Apply(program, m_Textures, {});
        DrawShape(surface, program);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
    m_ShadowMap->UseAsTexture(SurfaceShader::ShadowUnit);
}

void ScenePainter::DrawSky() {
    Ref<Material> material = Single<RenderSettings>().Skybox;
    if (!material) return;
    SurfaceLook look(*material);
    const Transform& viewer = m_Camera->Placement();
    float half = std::tan(m_Camera->FieldOfView / 2 * DegreesToRadians);
    GpuProgram& program = m_SkyProgram.Use(0);
    program.Set("forward", viewer.Forward());
    program.Set("right", viewer.Right() * (half * m_Camera->Aspect()));
    program.Set("up", viewer.Up() * half);
    program.Set("tint", look.Tint);
    m_Textures.Use(look.Main.Texture, GpuTextures::Edge::Clamp);
    UseStyle({.WritesDepth = false, .BothSides = true});
    m_ScreenShape.Draw();
}

void ScenePainter::DrawBlobShadows() {
    m_Vertices.clear();
    for (const auto& [id, shadow] : Single<Live<BlobShadow>>().List()) {
        Bounds box(shadow->Centre(), Vector3::One * shadow->Girth);
        if (m_View.MaySee(box) && m_Camera->Draws(shadow->Host().Layer())) AddShape(*shadow, m_Vertices);
    }
    if (m_Vertices.empty()) return;
    uint32_t fog = Single<RenderSettings>().Fog ? SurfaceShader::Fogged : 0u;
    GpuProgram& program = UseProgram(SurfaceShader::Blob | fog, m_View);
    program.Set("tint", Color::White);
    program.Set("toWorld", glm::mat4(1));
    UseStyle(SurfaceStyle::Of(Blending::Alpha));
    m_PassingShape.DrawRectangles(m_Vertices);
}

void ScenePainter::Draw(const Surface& surface) {
    const SurfaceLook& look = *surface.Look;
    uint32_t features = FeaturesOf(surface);
    GpuProgram& program = UseProgram(features, m_View);
    look.Apply(program, m_Textures, look.Area ? ScreenOriginOf(*surface.Shown) : Vector3());
    if (features & SurfaceShader::Lightmapped) {
        m_Textures.Use(LightmapOf(*surface.Shown), GpuTextures::Edge::Clamp, SurfaceShader::LightmapUnit);
        program.Set("lightmapPlacement", surface.Shown->LightmapScaleOffset);
    }
    SurfaceStyle style = look.Style;
    style.BothSides |= !surface.Mesh;
    UseStyle(style);
    DrawShape(surface, program);
}

uint32_t ScenePainter::FeaturesOf(const Surface& surface) const {
    using enum SurfaceShader::Feature;
    uint32_t features = surface.Look->Features | surface.Skinning;
    if (Single<RenderSettings>().Fog) features |= Fogged;
    if (!surface.Mesh || surface.Look->Shines) return features;
    if (LightmapOf(*surface.Shown))
        features |= Lightmapped;
    else if (!surface.Mesh->Source().Normals.empty())
        features |= Lit;
    if (m_ShadowView && surface.Shown->ReceivesShadows && features & (Lit | Lightmapped)) features |= Shadowed;
    return features;
}

GpuProgram& ScenePainter::UseProgram(uint32_t features, const View& view) {
    GpuProgram& program = m_Programs.Use(features);
    if (!m_Prepared.insert(&program).second) return program;
    program.Set("toScreen", view.ToScreen());
    program.Set("mask", int(SurfaceShader::MaskUnit));
    program.Set("dissolve", int(SurfaceShader::DissolveUnit));
    program.Set("glowMap", int(SurfaceShader::GlowUnit));
    program.Set("lightmap", int(SurfaceShader::LightmapUnit));
    program.Set("shadows", int(SurfaceShader::ShadowUnit));
    SetSurroundings(program);
    return program;
}

void ScenePainter::SetSurroundings(GpuProgram& program) const {
    const RenderSettings& settings = Single<RenderSettings>();
    program.Set("sky", settings.AmbientSky);
    program.Set("equator", settings.AmbientEquator);
    program.Set("ground", settings.AmbientGround);
    program.Set("fogColor", settings.FogColor);
    program.Set("fog", FogOf(settings));
    glm::vec4 depthRow = glm::row(m_Camera->ViewMatrix(), 2);
    program.Set("depthRow", Vector4(depthRow.x, depthRow.y, depthRow.z, depthRow.w));

    const Light* light = MainLight();
    program.Set("light", light ? light->Color : Color::Black);
    program.Set("lightDirection", light ? light->Placement().Forward() : Vector3::Down);
    if (!m_ShadowView) return;
    program.Set("toShadow", m_ShadowView->ToScreen());
    program.Set("shadowOffset", m_ShadowView->Grain);
}

void ScenePainter::DrawShape(const Surface& surface, GpuProgram& program) {
    const glm::mat4& placement = surface.Shown->Placement().ToWorldMatrix();
    // A mirror turns every triangle round.
    glFrontFace(glm::determinant(glm::mat3(placement)) < 0 ? GL_CCW : GL_CW);
    if (surface.Skinning) {
        m_Poses.Use(surface.Pose);
    } else {
        program.Set("toWorld", surface.Mesh ? placement : glm::mat4(1));
        program.Set("normalToWorld", NormalMatrix(placement));
    }
    if (surface.Mesh) return surface.Mesh->Draw(surface.SubMesh);

    m_Vertices.clear();
    if (auto* line = dynamic_cast<LineRenderer*>(surface.Shown)) AddShape(*line, m_Camera->Placement(), m_Vertices);
    if (auto* system = dynamic_cast<ParticleSystem*>(surface.Shown))
        AddShape(*system, m_Camera->Placement(), m_Vertices);
    m_PassingShape.DrawRectangles(m_Vertices);
}

void ScenePainter::Complain(const std::string& text) {
    if (m_Complaints.insert(text).second) LogWarning(text);
}

}  // namespace engine
