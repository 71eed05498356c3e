#include "engine/window/widget_painter.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/widgets/debug_overlay.h"
#include "engine/window/surface_shader.h"

namespace engine {

namespace {

constexpr size_t MostRegions = 4;

struct WidgetFeature {
    enum : uint32_t { Clipped = 1, Adjusted = 2, Round = 4, Masked = 8, Scratched = 16, Windowed = 32 };
};

constexpr const char* WidgetVertexShader = R"(
in vec3 position, normal;
in vec2 uv;
in vec4 color, extra;
uniform mat4 toScreen;
uniform vec4 materialColor, placement;
out vec3 place, amounts;
out vec2 spot, plainSpot;
out vec4 tint, circle;
void main() {
    gl_Position = toScreen * vec4(position, 1);
    place = position;
    amounts = normal;
    plainSpot = uv;
    spot = uv * placement.xy + placement.zw;
    tint = color * materialColor;
    circle = extra;
}
)";

constexpr const char* WidgetFragmentShader = R"(
in vec3 place, amounts;
in vec2 spot, plainSpot;
in vec4 tint, circle;
uniform sampler2D picture, mask, wiped;
uniform vec4 maskPlacement, border, ratio, window;
uniform int regions;
uniform mat4 toRegion[4];
uniform vec4 region[4], softness[4];
out vec4 result;

void main() {
    result = texture(picture, spot) * tint;
#if ADJUSTED
    // Brightness, saturation and contrast; 1, 1 and 1 change nothing.
    vec3 bright = result.rgb * amounts.x;
    vec3 grey = vec3(dot(bright, vec3(0.299, 0.587, 0.114)));
    result.rgb = clamp(mix(vec3(0.5), mix(grey, bright, amounts.y), amounts.z), 0, 1);
#endif
#if ROUND
    // 1 fades in from the circle's centre to its edge, 3 shows only what lies in the circle.
    float way = length(plainSpot - circle.yz) / max(circle.w, 0.00001);
    if (abs(circle.x - 1) < 0.5) result.a *= clamp(way, 0, 1);
    if (circle.x > 2.5 && way > 1) discard;
#endif
    vec2 maskSpot = plainSpot;
#if WINDOWED
    // The widget is the whole map, and slides under a window that stays in place. The mask covers the window.
    maskSpot = (plainSpot - window.xy) / window.zw;
    if (any(lessThan(maskSpot, vec2(0))) || any(greaterThan(maskSpot, vec2(1)))) discard;
#endif
#if MASKED
    vec4 shown = texture(mask, maskSpot * maskPlacement.xy + maskPlacement.zw);
    result.a *= shown.r * shown.a;
#endif
#if SCRATCHED
    // A blank picture wipes nothing away, and the border of a sliced one always stays.
    float gone = texture(wiped, plainSpot * ratio.xy).a;
    if (all(greaterThanEqual(plainSpot, border.xy)) && all(lessThanEqual(plainSpot, 1 - border.zw))) result.a *= 1 - gone;
#endif
#if CLIPPED
    for (int i = 0; i < regions; ++i) {
        vec2 offset = abs((toRegion[i] * vec4(place, 1)).xy - region[i].xy);
        vec2 inside = clamp((region[i].zw * 0.5 - offset) / softness[i].xy, 0, 1);
        result.a *= inside.x * inside.y;
    }
#endif
}
)";

// "_Pos" is a map's window, but the border of a picture to scratch.
bool IsMap(const Material& material) {
    Vector4 window = material.GetVector("_Pos");
    return !material.HasProperty("_AlphaTex") && !material.GetTexture("_AlphaTex") && window.z > 0 && window.w > 0;
}

uint32_t FeaturesOf(const Material* material) {
    if (!material) return 0;
    return (material->GetTexture("_Mask") ? WidgetFeature::Masked : 0u) |
           (material->GetTexture("_AlphaTex") ? WidgetFeature::Scratched : 0u) |
           (IsMap(*material) ? WidgetFeature::Windowed : 0u);
}

}  // namespace

WidgetPainter::WidgetPainter(GpuTextures& textures)
    : m_Textures(textures),
      m_Programs(WidgetVertexShader, WidgetFragmentShader,
                 {"CLIPPED", "ADJUSTED", "ROUND", "MASKED", "SCRATCHED", "WINDOWED"}) {}

std::vector<Ref<Panel>> WidgetPainter::PanelsOf(const Camera& camera) {
    std::vector<Ref<Panel>> panels;
    for (const Ref<Panel>& panel : Panel::All()) {
        if (panel->Running() && camera.Draws(panel->Host().Layer())) panels.push_back(panel);
    }
    std::ranges::stable_sort(panels, {}, [](const Ref<Panel>& panel) { return panel->Depth(); });
    return panels;
}

void WidgetPainter::Draw(const Panel& panel, const glm::mat4& worldToScreen) {
    if (!FindRegions(panel)) return;
    for (const auto& call : panel.DrawCalls()) Draw(*call, worldToScreen * panel.Placement().ToWorldMatrix());
}

void WidgetPainter::DrawOverlay(int width, int height) {
    if (Single<DebugOverlay>().Items().empty()) return;
    m_Regions.clear();
    for (const DrawCall& call : Single<DebugOverlay>().DrawCalls())
        Draw(call, glm::ortho(0.0f, float(width), 0.0f, float(height)));
}

bool WidgetPainter::FindRegions(const Panel& panel) {
    m_ToRegions.clear();
    m_Regions.clear();
    m_Softness.clear();
    for (Ref<Transform> above = &panel.Placement(); above && m_Regions.size() < MostRegions; above = above->Parent()) {
        Ref<Panel> clipping = above->Host().Get<Panel>();
        if (clipping && clipping->IsUnseen) return false;
        if (!clipping || !clipping->Clips()) continue;
        bool soft = clipping->Clipping() == Clipping::Soft;
        auto border = [soft](float width) { return soft ? std::max(width, 0.001f) : 0.001f; };
        m_ToRegions.push_back(above->ToLocalMatrix() * panel.Placement().ToWorldMatrix());
        m_Regions.push_back(clipping->FinalRegion());
        m_Softness.emplace_back(border(clipping->Softness.x), border(clipping->Softness.y));
    }
    return true;
}

void WidgetPainter::Draw(const DrawCall& call, const glm::mat4& toScreen) {
    if (call.Mesh().Vertices.empty()) return;
    const Material* material = call.Source.Material.get();
    // A texture may be unloaded while widgets still show it.
    bool hasLostTexture = call.Source.Texture.Identity() != 0 && !call.Source.Texture;
    if (hasLostTexture && !(material && material->GetTexture("_MainTex"))) return;
    uint32_t features =
        TakeVertices(call.Mesh()) | FeaturesOf(material) | (m_Regions.empty() ? 0u : WidgetFeature::Clipped);
    GpuProgram& program = m_Programs.Use(features);
    program.Set("toScreen", toScreen);
    if (!m_Regions.empty()) {
        program.Set("regions", int(m_Regions.size()));
        program.Set("toRegion", std::span<const glm::mat4>(m_ToRegions));
        program.Set("region", std::span<const Vector4>(m_Regions));
        program.Set("softness", std::span<const Vector4>(m_Softness));
    }
    SetMaterial(call.Source, features, program);
    bool adds = material && material->Style.Blending == Blending::Additive;
    UseStyle(SurfaceStyle::Of(adds ? Blending::Additive : Blending::Alpha), false);
    m_Shape.DrawRectangles(m_Vertices);
}

uint32_t WidgetPainter::TakeVertices(const VertexLists& mesh) {
    uint32_t features = 0;
    m_Vertices.resize(mesh.Vertices.size());
    for (size_t i = 0; i < m_Vertices.size(); ++i) {
        m_Vertices[i] = {mesh.Vertices[i], i < mesh.Normals.size() ? mesh.Normals[i] : Vector3::One,
                         mesh.Coordinates[i], mesh.Colors[i], i < mesh.uv3.size() ? mesh.uv3[i] : Vector4()};
        if (m_Vertices[i].Normal != Vector3::One) features |= WidgetFeature::Adjusted;
        if (m_Vertices[i].Extra.x != 0) features |= WidgetFeature::Round;
    }
    return features;
}

void WidgetPainter::SetMaterial(const DrawSource& source, uint32_t features, GpuProgram& program) {
    using Edge = GpuTextures::Edge;
    const Material* material = source.Material.get();
    TextureSlot main = material ? SlotOf(*material, "_MainTex") : TextureSlot();
    bool slides = PlacementOf(main) != PlacementOf({});
    m_Textures.Use(source.Texture ? source.Texture : main.Texture, slides ? Edge::Repeat : Edge::Clamp);
    program.Set("placement", PlacementOf(main));
    if (features & WidgetFeature::Windowed) program.Set("window", material->GetVector("_Pos"));
    program.Set("materialColor",
                material && material->HasProperty("_Color") ? material->GetColor("_Color") : Color::White);
    if (features & WidgetFeature::Masked) {
        m_Textures.Use(material->GetTexture("_Mask"), Edge::Clamp, 1);
        program.Set("mask", 1);
        program.Set("maskPlacement", PlacementOf(SlotOf(*material, "_Mask")));
    }
    if (features & WidgetFeature::Scratched) {
        m_Textures.Use(material->GetTexture("_AlphaTex"), Edge::Clamp, 2);
        program.Set("wiped", 2);
        program.Set("border", material->GetVector("_Pos"));
        Vector4 ratio = material->GetVector("_Ratio");
        program.Set("ratio", ratio == Vector4() ? Vector4(1, 1) : ratio);
    }
}

}  // namespace engine
