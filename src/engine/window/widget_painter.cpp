#include "engine/window/widget_painter.h"

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/rendering/material.h"
#include "engine/widgets/debug_overlay.h"

namespace engine {

namespace {

constexpr int MostRegions = 4;

constexpr const char* WidgetVertexShader = R"(#version 330 core
in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 color;
in vec4 circle;
uniform mat4 toWorld, toCamera, toScreen;
out vec3 place;
out vec3 amounts;
out vec2 spot;
out vec4 tint;
out vec4 round;
void main() {
    gl_Position = toScreen * (toCamera * (toWorld * vec4(position, 1)));
    place = position;
    amounts = normal;
    spot = uv;
    tint = color;
    round = circle;
}
)";

constexpr const char* WidgetFragmentShader = R"(#version 330 core
in vec3 place;
in vec3 amounts;
in vec2 spot;
in vec4 tint;
in vec4 round;
uniform sampler2D picture;
uniform vec4 color;
uniform int regions;
uniform mat4 toRegion[4];
uniform vec4 region[4];
uniform vec4 softness[4];
out vec4 result;

float shown() {
    float share = 1;
    for (int i = 0; i < regions; ++i) {
        vec2 offset = abs((toRegion[i] * vec4(place, 1)).xy - region[i].xy);
        vec2 inside = clamp((region[i].zw * 0.5 - offset) / softness[i].xy, 0, 1);
        share *= inside.x * inside.y;
    }
    return share;
}

void main() {
    result = texture(picture, spot) * color * tint;
    // Brightness, saturation and contrast; 1, 1 and 1 change nothing.
    vec3 bright = result.rgb * amounts.x;
    vec3 grey = vec3(dot(bright, vec3(0.299, 0.587, 0.114)));
    result.rgb = clamp(mix(vec3(0.5), mix(grey, bright, amounts.y), amounts.z), 0, 1);
    // 1 fades in from the circle's centre to its edge, 3 shows only what lies in the circle.
    float way = length(spot - round.yz) / max(round.w, 0.00001);
    if (round.x == 1) result.a *= clamp(way, 0, 1);
    if (round.x == 3 && way > 1) discard;
    result.a *= shown();
}
)";

}  // namespace

WidgetPainter::WidgetPainter(GpuTextures& textures)
    : m_Textures(textures), m_Program(WidgetVertexShader, WidgetFragmentShader) {}

void WidgetPainter::Draw(const Camera& camera) {
    std::vector<Ref<Panel>> panels;
    for (const Ref<Panel>& panel : Panel::All()) {
        if (panel->Running() && camera.Draws(panel->Host().Layer())) panels.push_back(panel);
    }
    if (panels.empty()) return;
    std::stable_sort(panels.begin(), panels.end(),
                     [](const auto& a, const auto& b) { return a->Depth() < b->Depth(); });

    Begin(camera.ViewMatrix(), camera.ProjectionMatrix());
    for (const Ref<Panel>& panel : panels) Draw(*panel);
}

void WidgetPainter::DrawOverlay(int width, int height) {
    if (Single<DebugOverlay>().Items().empty()) return;
    Begin(glm::mat4(1), glm::ortho(0.0f, float(width), 0.0f, float(height)));
    m_Program.Set("toWorld", glm::mat4(1));
    m_Program.Set("regions", 0);
    for (const DrawCall& call : Single<DebugOverlay>().DrawCalls()) Draw(call);
}

void WidgetPainter::Begin(const glm::mat4& toCamera, const glm::mat4& toScreen) {
    m_Program.Use();
    m_Program.Set("toCamera", toCamera);
    m_Program.Set("toScreen", toScreen);
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
}

void WidgetPainter::Draw(const Panel& panel) {
    m_Program.Set("toWorld", panel.Placement().ToWorldMatrix());
    SetClipping(panel);
    for (const auto& call : panel.DrawCalls()) Draw(*call);
}

void WidgetPainter::SetClipping(const Panel& panel) {
    int count = 0;
    for (Ref<Transform> above = &panel.Placement(); above && count < MostRegions; above = above->Parent()) {
        Ref<Panel> clipping = above->Host().Get<Panel>();
        if (!clipping || !clipping->Clips()) continue;
        std::string index = "[" + std::to_string(count++) + "]";
        bool soft = clipping->Clipping() == Clipping::Soft;
        auto border = [soft](float width) { return soft ? std::max(width, 0.001f) : 0.001f; };
        m_Program.Set(("toRegion" + index).c_str(), above->ToLocalMatrix() * panel.Placement().ToWorldMatrix());
        m_Program.Set(("region" + index).c_str(), clipping->FinalRegion());
        m_Program.Set(("softness" + index).c_str(),
                      Vector4(border(clipping->Softness.x), border(clipping->Softness.y)));
    }
    m_Program.Set("regions", count);
}

void WidgetPainter::Draw(const DrawCall& call) {
    const VertexLists& mesh = call.Mesh();
    size_t count = mesh.Vertices.size();
    m_Vertices.resize(count);
    for (size_t i = 0; i < count; ++i) {
        m_Vertices[i] = {mesh.Vertices[i], i < mesh.Normals.size() ? mesh.Normals[i] : Vector3::One,
                         mesh.Coordinates[i], mesh.Colors[i], i < mesh.uv3.size() ? mesh.uv3[i] : Vector4()};
    }
    m_Corners.clear();
    for (uint32_t i = 0; i + 3 < count; i += 4) m_Corners.insert(m_Corners.end(), {i, i + 1, i + 2, i, i + 2, i + 3});

    const Material* material = call.Source.Material.get();
    Ref<Texture> texture = call.Source.Texture;
    if (!texture && material) texture = material->GetTexture("_MainTex");
    m_Textures.Use(texture, GpuTextures::Edge::Clamp);
    m_Program.Set("color", material && material->HasProperty("_Color") ? material->GetColor("_Color") : Color::White);
    m_Shapes.Draw(m_Vertices, m_Corners);
}

}  // namespace engine
