#include "engine/rendering/renderer.h"

namespace engine {

Ref<Material> Renderer::SharedMaterial() const {
    return m_Materials.empty() ? nullptr : m_Materials.front().Material;
}

std::vector<Ref<Material>> Renderer::SharedMaterials() const {
    std::vector<Ref<Material>> materials;
    for (const Slot& slot : m_Materials) materials.push_back(slot.Material);
    return materials;
}

Ref<Material> Renderer::Own(Slot& slot) {
    if (slot.Own || !slot.Material) return slot.Material;
    slot = {new Material(slot.Material), true};
    slot.Material->Owner = this;
    return slot.Material;
}

Ref<Material> Renderer::OwnMaterial() {
    return m_Materials.empty() ? nullptr : Own(m_Materials.front());
}

std::vector<Ref<Material>> Renderer::OwnMaterials() {
    std::vector<Ref<Material>> materials;
    for (Slot& slot : m_Materials) materials.push_back(Own(slot));
    return materials;
}

void Renderer::SetMaterial(const Ref<Material>& material) {
    if (m_Materials.empty()) m_Materials.emplace_back();
    m_Materials.front() = {material, false};
}

void Renderer::SetMaterials(const std::vector<Ref<Material>>& materials) {
    m_Materials.clear();
    for (const Ref<Material>& material : materials) m_Materials.push_back({material, false});
}

}  // namespace engine
