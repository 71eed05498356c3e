#include "engine/rendering/shader.h"

#include "engine/objects/app.h"
#include "engine/rendering/texture.h"

namespace engine {

namespace {

// The latest shader of each name.
struct ShaderNames {
    std::map<std::string, Ref<Shader>, std::less<>> List;
};

// What is there before any bundle; null for other names.
Shader* MakeBuiltIn(std::string_view name) {
    constexpr Vector4 white{1, 1, 1, 1};
    const struct {
        const char* Name;
        int RenderQueue;
        ShaderProperties Properties;
    } shaders[] = {
        {"Engine/Surface", 2000, {{"_MainTex", TextureSlot()}, {"_Color", white}}},
        {"Engine/Cutout", 2450, {{"_MainTex", TextureSlot()}, {"_Color", white}, {"_Cutoff", 0.5f}}},
        {"Engine/Widget", 3000, {{"_MainTex", TextureSlot()}, {"_Color", white}}},
        {"Engine/Particle", 3000, {{"_MainTex", TextureSlot()}, {"_TintColor", white}}},
        {"Custom/Alpha", 3000, {{"_MainTex", TextureSlot()}, {"_Color", Vector4(1, 1, 1, 0.4f)}}},
        {"Hidden/MotionBlur", 2000, {{"_MainTex", TextureSlot()}}},
        {"Hidden/Grayscale Effect", 2000, {{"_MainTex", TextureSlot()}}},
    };
    for (const auto& shader : shaders) {
        if (shader.Name != name) continue;
        auto* made = new Shader(shader.Name, shader.Properties, shader.RenderQueue);
        // Its own master: else the bundle that asked for it first would take it away.
        made->Owner = made;
        return made;
    }
    return nullptr;
}

}  // namespace

Shader::Shader(const std::string& name, ShaderProperties properties, int renderQueue)
    : Properties(std::move(properties)), RenderQueue(renderQueue) {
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
