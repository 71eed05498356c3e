#include "engine/window/screen_effect_painter.h"

#include "engine/cameras/screen_effects.h"

namespace engine {

namespace {

struct ScreenFeature {
    enum : uint32_t { Sharp = 1, Blooms = 2, Grey = 4, Trail = 8, BlurredTrail = 16 };
};

// With a larger share of the last picture, the screen would never change.
constexpr float StrongestBlur = 0.92f;

constexpr const char* ScreenEffectShader = R"(
in vec2 spot;
uniform sampler2D picture, trail;
uniform float stays;
out vec4 result;

// The mean of four places around this one, in a copy that is smaller by so many halvings.
vec3 around(sampler2D source, int halvings) {
    vec2 way = exp2(float(halvings)) / vec2(textureSize(source, 0));
    return (textureLod(source, spot + vec2(way.x, 0), halvings).rgb + textureLod(source, spot - vec2(way.x, 0), halvings).rgb +
            textureLod(source, spot + vec2(0, way.y), halvings).rgb + textureLod(source, spot - vec2(0, way.y), halvings).rgb) / 4;
}

void main() {
    vec3 color = texelFetch(picture, ivec2(gl_FragCoord.xy), 0).rgb;
    if (SHARP == 1) color += (color - around(picture, 0)) * 0.8;
    if (BLOOMS == 1) color += max(around(picture, 3) - 0.6, 0) * 0.6;
    if (GREY == 1) color = vec3(dot(color, vec3(0.299, 0.587, 0.114)));
    if (TRAIL == 1) color = mix(color, BLURRED_TRAIL == 1 ? around(trail, 1) : textureLod(trail, spot, 0).rgb, stays);
    result = vec4(color, 1);
}
)";

template <class Effect>
Ref<Effect> EnabledOn(const Camera& camera) {
    Ref<Effect> effect = camera.Host().Get<Effect>();
    return effect && effect->Enabled() ? effect : nullptr;
}

// Makes the copy as large as the canvas. False when that took a new, empty one.
bool KeepLike(std::optional<GpuCanvas>& copy, const GpuCanvas& canvas) {
    if (copy && copy->Width == canvas.Width && copy->Height == canvas.Height) return true;
    copy.emplace(canvas.Width, canvas.Height, GpuCanvas::Holds::Colors);
    return false;
}

}  // namespace

ScreenEffectPainter::ScreenEffectPainter()
    : m_Programs(GpuScreenShape::VertexShader, ScreenEffectShader,
                 {"SHARP", "BLOOMS", "GREY", "TRAIL", "BLURRED_TRAIL"}) {}

void ScreenEffectPainter::Draw(const Ref<Camera>& camera, const GpuCanvas& canvas) {
    std::erase_if(m_Trails, [](const auto& item) {
        return !item.first || !item.first->Running() || !EnabledOn<MotionBlur>(*item.first);
    });
    uint32_t features = 0;
    if (EnabledOn<Sharpening>(*camera)) features |= ScreenFeature::Sharp;
    if (EnabledOn<Bloom>(*camera)) features |= ScreenFeature::Blooms;
    if (EnabledOn<GreyScale>(*camera)) features |= ScreenFeature::Grey;
    Ref<MotionBlur> blur = EnabledOn<MotionBlur>(*camera);
    if (!features && !blur) return;

    KeepLike(m_Picture, canvas);
    if (blur && KeepLike(m_Trails[camera], canvas)) {
        features |= ScreenFeature::Trail | (blur->ExtraBlur ? ScreenFeature::BlurredTrail : 0u);
        m_Trails[camera]->UseAsTexture(1, blur->ExtraBlur);
    }
    canvas.CopyTo(*m_Picture);
    m_Picture->UseAsTexture(0, features & ScreenFeature::Blooms);
    canvas.Use();
    GpuProgram& program = m_Programs.Use(features);
    program.Set("trail", 1);
    program.Set("stays", blur ? std::clamp(blur->BlurAmount, 0.0f, StrongestBlur) : 0);
    UseStyle({.WritesDepth = false, .BothSides = true}, false);
    m_Shape.Draw();
    if (blur) canvas.CopyTo(*m_Trails[camera]);
    canvas.Use();
}

}  // namespace engine
