#include "effects/effect_material.h"

#include "core/logger.h"
#include "engine/rendering/renderer.h"

engine::Ref<engine::Material> EffectMaterial(const engine::SceneObject& object, int index) {
    if (auto renderer = object.Get<engine::Renderer>()) {
        auto materials = renderer->OwnMaterials();
        if (size_t(index) < materials.size()) return materials[size_t(index)];
    }
    Logger::LogError("当前材质没有索引::::" + std::to_string(index));
    return nullptr;
}

void SetOffsetAxes(engine::Material& material, std::string_view texture, int axes, engine::Vector2 offset) {
    engine::Vector2 old = material.GetTextureOffset(texture);
    material.SetTextureOffset(texture, {axes & 1 ? offset.x : old.x, axes & 2 ? offset.y : old.y});
}
