#include "engine/rendering/shader.h"

#include "engine/objects/app.h"
#include "engine/rendering/texture.h"

namespace engine {

namespace {

// The latest shader of each name.
struct ShaderNames {
    std::map<std::string, Ref<Shader>, std::less<>> List;
};

constexpr int SolidQueue = 2000, CutoutQueue = 2450, LastSolidQueue = 2499, TransparentQueue = 3000;
constexpr Vector4 WhiteValue{1, 1, 1, 1}, BlackValue{0, 0, 0, 1};

struct BuiltInShader {
    std::string Name;
    engine::Blending Blending;
    ShaderProperties Properties;  // beside "_MainTex"
    bool OneSided = false;        // though the surface lets something through
};

ShaderProperties With(ShaderProperties properties, ShaderProperties more) {
    properties.merge(more);
    return properties;
}

std::vector<BuiltInShader> BuiltInShaders() {
    using enum Blending;
    const TextureSlot none;
    const ShaderProperties plain = {{"_Color", WhiteValue}};
    const ShaderProperties character =
        With(plain,
             {{"_Cutoff", 0.5f}, {"_BumpMap", none}, {"_BumpScale", 1.0f}, {"_Glossiness", 0.5f}, {"_Metallic", 0.0f}});
    const ShaderProperties glowing = With(character, {{"_EmissionColor", BlackValue}, {"_EmissionMap", none}});
    const ShaderProperties shining = With(character, {{"_MainTexShininess", 1.0f}});
    const ShaderProperties effect = {{"_TintColor", WhiteValue}, {"_Mask", none},         {"_DissolveSrc", none},
                                     {"_Amount", 0.0f},          {"_Scale", 1.0f},        {"_IsOpenScale", 0.0f},
                                     {"_Speed", 0.0f},           {"_IsOpenSpeed", 0.0f},  {"_Area", Vector4()},
                                     {"_bClipState", 1.5f},      {"_AreaClip", Vector4()}};
    return {
        {"Engine/Surface", Opaque, plain},
        {"Engine/Cutout", Cutout, With(plain, {{"_Cutoff", 0.5f}})},
        {"Engine/Character", Opaque, glowing},
        {"Engine/Character_Combine", Cutout, glowing},
        {"Engine/Creature", Opaque, shining},
        {"Engine/Creature_Combine", Cutout, shining},
        {"Engine/Marker", Opaque, With(plain, {{"_UseNormal", 0.0f}})},
        {"Engine/Skybox", Opaque, {{"_TintColor", WhiteValue}}},
        {"Engine/Particle", Alpha, effect},
        {"Engine/Additive", Additive, effect},
        {"Engine/Sector", Alpha, With(effect, {{"_Angle", 360.0f}})},
        {"Engine/Widget", Alpha, plain},
        {"Engine/Map", Alpha, With(plain, {{"_Pos", Vector4(0, 0, 1, 1)}, {"_Mask", none}})},
        {"Engine/Scratch", Alpha, With(plain, {{"_AlphaTex", none}, {"_Pos", Vector4()}, {"_Ratio", Vector4()}})},
        // The surface is thin enough to see the player through a roof and several walls.
        {"Custom/Alpha", Alpha, {{"_Color", Vector4(1, 1, 1, 0.25f)}}, true},
        {"Hidden/MotionBlur", Opaque, {}},
        {"Hidden/Grayscale Effect", Opaque, {}},
    };
}

// A shader that is there before any bundle; null for other names.
Shader* MakeBuiltIn(std::string_view name) {
    for (const BuiltInShader& shader : BuiltInShaders()) {
        if (shader.Name != name) continue;
        auto* made = new Shader(shader.Name, With(shader.Properties, {{"_MainTex", TextureSlot()}}),
                                UsualQueue(shader.Blending));
        made->Style = SurfaceStyle::Of(shader.Blending);
        if (shader.OneSided) made->Style.BothSides = false;
        // The shader is its own owner: else the bundle that asked for it first would take it away.
        made->Owner = made;
        return made;
    }
    return nullptr;
}

}  // namespace

int UsualQueue(Blending blending) {
    return blending == Blending::Opaque ? SolidQueue : blending == Blending::Cutout ? CutoutQueue : TransparentQueue;
}

SurfaceStyle SurfaceStyle::Of(engine::Blending blending) {
    return {blending, blending < Blending::Alpha, blending != Blending::Opaque};
}

SurfaceStyle SurfaceStyle::OfQueue(int renderQueue) {
    if (renderQueue > LastSolidQueue) return Of(Blending::Alpha);
    return Of(renderQueue >= CutoutQueue ? Blending::Cutout : Blending::Opaque);
}

Shader::Shader(const std::string& name, ShaderProperties properties, int renderQueue)
    : Properties(std::move(properties)), RenderQueue(renderQueue), Style(SurfaceStyle::OfQueue(renderQueue)) {
    Name = name;
    Single<ShaderNames>().List[name] = this;
}

Ref<Shader> Shader::Find(std::string_view name) {
    auto& names = Single<ShaderNames>().List;
    auto found = names.find(name);
    if (found != names.end() && found->second) return found->second;
    return MakeBuiltIn(name);
}

}  // namespace engine
