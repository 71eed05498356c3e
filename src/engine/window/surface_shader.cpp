#include "engine/window/surface_shader.h"

#include "engine/objects/app.h"

namespace engine {

namespace {

// Light is worked out for each vertex: without a graphics card, every step for a pixel counts.
constexpr const char* SurfaceVertexShader = R"(
in vec3 position, normal;
in vec2 uv, lightmapUv;
in vec4 color, extra, boneNumbers, boneWeights;
uniform mat4 toWorld, toScreen, toShadow;
uniform mat3 normalToWorld, mainPlacement;
uniform vec4 depthRow, tint, glow, lightmapPlacement;
uniform vec4 sky, equator, ground, light;
uniform vec3 lightDirection;
uniform float cutoff, shadowOffset;
out vec4 surfaceColor;
out vec3 surroundings, direct, shine, shadowPlace;
out vec2 mainSpot, plainSpot, lightmapSpot, worldSpot;
out float depth, surfaceCutoff;

#if SKINNED
layout(std140) uniform Pose { vec4 rows[1023]; };
mat3x4 bone(float number) {
    int first = int(number) * 3;
    return mat3x4(rows[first], rows[first + 1], rows[first + 2]);
}
mat3x4 pose() {
#if ALL_BONES
    vec4 share = boneWeights / max(dot(boneWeights, vec4(1)), 0.0001);
    return bone(boneNumbers.x) * share.x + bone(boneNumbers.y) * share.y + bone(boneNumbers.z) * share.z +
           bone(boneNumbers.w) * share.w;
#elif SECOND_BONE
    float share = boneWeights.y / max(boneWeights.x + boneWeights.y, 0.0001);
    return bone(boneNumbers.x) * (1 - share) + bone(boneNumbers.y) * share;
#else
    return bone(boneNumbers.x);
#endif
}
#endif

void main() {
#if SKINNED
    mat3x4 held = pose();
    vec4 place = vec4(vec4(position, 1) * held, 1);
    vec3 facing = vec4(normal, 0) * held;
#else
    vec4 place = toWorld * vec4(position, 1);
    vec3 facing = normalToWorld * normal;
#endif
    facing /= max(length(facing), 1e-20);
    gl_Position = toScreen * place;
    surfaceColor = color * tint;
    surroundings = mix(equator.rgb, facing.y > 0 ? sky.rgb : ground.rgb, abs(facing.y));
    direct = light.rgb * max(dot(facing, -lightDirection), 0);
#if LIT && !SHADOWED && !GLOWS && !LIGHTMAPPED
    surfaceColor.rgb *= surroundings + direct;
#endif
    shine = COMBINED == 1 ? extra.rgb + glow.rgb : glow.rgb;
    surfaceCutoff = COMBINED == 1 ? extra.a : cutoff;
    shadowPlace = (toShadow * vec4(place.xyz + facing * shadowOffset, 1)).xyz * 0.5 + 0.5;
    mainSpot = (mainPlacement * vec3(uv, 1)).xy;
    plainSpot = uv;
    lightmapSpot = lightmapUv * lightmapPlacement.xy + lightmapPlacement.zw;
    worldSpot = place.xy;
    depth = dot(depthRow, place);
}
)";

constexpr const char* SurfaceFragmentShader = R"(
in vec4 surfaceColor;
in vec3 surroundings, direct, shine, shadowPlace;
in vec2 mainSpot, plainSpot, lightmapSpot, worldSpot;
in float depth, surfaceCutoff;
uniform sampler2D picture, mask, dissolve, glowMap, lightmap;
uniform sampler2DShadow shadows;
uniform vec4 maskPlacement, dissolvePlacement, clip, fogColor;
uniform vec4 fog;  // linear: factor and sum; exponential: density, plain and squared
uniform float dissolved, sectorEdge;
out vec4 result;

float sunShare() {
#if SHADOWED
    vec3 fromMiddle = abs(shadowPlace * 2 - 1);
    float beyond = clamp(max(fromMiddle.x, max(fromMiddle.y, fromMiddle.z)) * 10 - 9, 0, 1);
    return max(texture(shadows, shadowPlace), beyond);
#else
    return 1.0;
#endif
}

void main() {
    result = surfaceColor;
#if TEXTURED
    result *= texture(picture, mainSpot);
#endif
#if MASKED
    vec4 shown = texture(mask, plainSpot * maskPlacement.xy + maskPlacement.zw);
    result.a *= shown.r * shown.a;
#endif
#if CUT_OUT
    if (result.a < surfaceCutoff) discard;
#endif
#if DISSOLVES
    if (texture(dissolve, plainSpot * dissolvePlacement.xy + dissolvePlacement.zw).r <= dissolved) discard;
#endif
#if CLIPPED
    if (any(lessThan(worldSpot, clip.xy)) || any(greaterThan(worldSpot, clip.zw))) discard;
#endif
#if SECTOR || BLOB
    vec2 outward = plainSpot * 2 - 1;
    float way = length(outward);
    if (way > 1 || SECTOR == 1 && outward.y < sectorEdge * way) discard;
    if (BLOB == 1) result.a *= 1 - way * way;
#endif

    vec3 plain = result.rgb;
#if LIGHTMAPPED
    result.rgb *= texture(lightmap, lightmapSpot).rgb * (0.5 + 0.5 * sunShare());
#elif LIT && (SHADOWED || GLOWS)
    result.rgb *= surroundings + direct * sunShare();
#endif
#if GLOW_MAPPED
    result.rgb += shine * texture(glowMap, mainSpot).rgb;
#elif GLOWS
    // The glow has the surface's own colours, and is weak enough for light and shade to stay apart.
    result.rgb += shine * plain * 0.5;
#endif
#if GREY
    result.rgb = vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114)));
#endif
#if FOGGED
    float clearness = fog.x != 0 ? depth * fog.x + fog.y : exp(-depth * (fog.z + depth * fog.w));
    result.rgb = mix(ADDS == 1 ? vec3(0) : fogColor.rgb, result.rgb, clamp(clearness, 0, 1));
#endif
}
)";

float NumberOr(const Material& material, std::string_view name, float otherwise) {
    return material.HasProperty(name) ? material.GetFloat(name) : otherwise;
}

// Switches are numbers: on above 1. A shader without the switch has it always on.
bool IsSwitchedOn(const Material& material, std::string_view name) {
    return NumberOr(material, name, 2) > 1;
}

}  // namespace

GpuPrograms SurfaceShader::Programs() {
    return {
        SurfaceVertexShader,
        SurfaceFragmentShader,
        {"TEXTURED", "CUT_OUT", "COMBINED", "GLOWS", "GLOW_MAPPED", "MASKED", "DISSOLVES", "SECTOR", "CLIPPED", "GREY",
         "ADDS", "BLOB", "SKINNED", "SECOND_BONE", "ALL_BONES", "LIT", "LIGHTMAPPED", "SHADOWED", "FOGGED"}};
}

Vector4 PlacementOf(const TextureSlot& slot) {
    return {slot.Tiling.x, slot.Tiling.y, slot.Offset.x, slot.Offset.y};
}

TextureSlot SlotOf(const Material& material, std::string_view name) {
    return {material.GetTexture(name), material.GetTextureOffset(name), material.GetTextureTiling(name)};
}

SurfaceLook::SurfaceLook(const Material& material) : Style(material.FinalStyle()), Main(SlotOf(material, "_MainTex")) {
    ReadColors(material);
    ReadEffects(material);
    using enum SurfaceShader::Feature;
    bool combined = material.ShaderName().ends_with("_Combine");
    bool glows = Glow.r > 0 || Glow.g > 0 || Glow.b > 0;
    const std::pair<SurfaceShader::Feature, bool> asked[] = {
        {Textured, bool(Main.Texture)},
        {CutOut, Style.Blending == Blending::Cutout},
        {Combined, combined},
        {Glows, glows || combined},
        {GlowMapped, glows && GlowMap && GlowMap != Main.Texture},
        {Masked, bool(Mask.Texture)},
        {Dissolves, Dissolved > 0},
        {Sector, material.HasProperty("_Angle")},
        {Clipped, Area || WorldArea},
        {Grey, NumberOr(material, "_UseNormal", 0) != 0},
        {Adds, Style.Blending == Blending::Additive},
    };
    for (auto [feature, wanted] : asked) Features |= wanted ? uint32_t(feature) : 0;
}

void SurfaceLook::ReadColors(const Material& material) {
    for (const char* name : {"_Color", "_TintColor"}) {
        if (material.HasProperty(name)) Tint = Tint * material.GetColor(name);
    }
    float shine = NumberOr(material, "_MainTexShininess", 1);
    Tint = Tint * Color(shine, shine, shine);
    Glow = material.GetColor("_EmissionColor");
    GlowMap = material.GetTexture("_EmissionMap");
    Cutoff = NumberOr(material, "_Cutoff", 0.5f);
}

void SurfaceLook::ReadEffects(const Material& material) {
    Shines = material.HasProperty("_TintColor") || Style.Blending == Blending::Additive;
    Mask = SlotOf(material, "_Mask");
    Dissolve = SlotOf(material, "_DissolveSrc");
    Dissolved = NumberOr(material, "_Amount", 0);
    Angle = NumberOr(material, "_Angle", 360);
    if (IsSwitchedOn(material, "_IsOpenScale")) Scale = NumberOr(material, "_Scale", 1);
    if (IsSwitchedOn(material, "_IsOpenSpeed")) TurnSpeed = NumberOr(material, "_Speed", 0);
    // "_bClipState" is on where nothing is clipped. A rectangle that was never written clips nothing either.
    Vector4 area = material.GetVector("_Area"), worldArea = material.GetVector("_AreaClip");
    if (NumberOr(material, "_bClipState", 0) <= 1 && area != Vector4()) Area = area;
    if (worldArea != Vector4()) WorldArea = worldArea;
}

glm::mat3 SurfaceLook::MainPlacement() const {
    constexpr float smallestScale = 0.0001f;
    float turn = TurnSpeed * App::Get().Clock.Now();
    glm::vec2 right = glm::vec2(std::cos(turn), std::sin(turn)) / std::max(std::abs(Scale), smallestScale);
    glm::vec2 up(-right.y, right.x);
    glm::vec2 tiling(Main.Tiling.x, Main.Tiling.y), offset(Main.Offset.x, Main.Offset.y);
    glm::vec2 corner = 0.5f - 0.5f * (right + up);
    return {glm::vec3(right * tiling, 0), glm::vec3(up * tiling, 0), glm::vec3(corner * tiling + offset, 1)};
}

Vector4 SurfaceLook::Clip(const Vector3& origin) const {
    if (!Area) return *WorldArea;
    Vector4 own = *Area + Vector4(origin.x, origin.y, origin.x, origin.y), other = WorldArea.value_or(own);
    return {std::max(own.x, other.x), std::max(own.y, other.y), std::min(own.z, other.z), std::min(own.w, other.w)};
}

void SurfaceLook::Apply(GpuProgram& program, GpuTextures& textures, const Vector3& origin) const {
    using enum SurfaceShader::Feature;
    using Edge = GpuTextures::Edge;
    program.Set("tint", Tint);
    program.Set("glow", Glow);
    program.Set("cutoff", Cutoff);
    program.Set("mainPlacement", MainPlacement());
    // A picture that shrinks or turns in its place must not show its neighbours.
    bool alone = (Scale != 1 || TurnSpeed != 0) && PlacementOf(Main) == PlacementOf({});
    if (Features & Textured) textures.Use(Main.Texture, alone ? Edge::Clamp : Edge::Repeat, SurfaceShader::MainUnit);
    if (Features & GlowMapped) textures.Use(GlowMap, Edge::Repeat, SurfaceShader::GlowUnit);
    if (Features & Masked) {
        textures.Use(Mask.Texture, Edge::Repeat, SurfaceShader::MaskUnit);
        program.Set("maskPlacement", PlacementOf(Mask));
    }
    if (Features & Dissolves) {
        textures.Use(Dissolve.Texture, Edge::Repeat, SurfaceShader::DissolveUnit);
        program.Set("dissolvePlacement", PlacementOf(Dissolve));
        program.Set("dissolved", Dissolved);
    }
    if (Features & Sector) program.Set("sectorEdge", std::cos(std::clamp(Angle, 0.0f, 360.0f) / 2 * DegreesToRadians));
    if (Features & Clipped) program.Set("clip", Clip(origin));
}

}  // namespace engine
