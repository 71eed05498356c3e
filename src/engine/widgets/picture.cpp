#include "engine/widgets/picture.h"

#include "engine/rendering/material.h"
#include "engine/rendering/texture.h"

namespace engine {

void Picture::SetTexture(const Ref<engine::Texture>& texture) {
    Set(m_Texture, texture);
}

void Picture::SetMaterial(const Ref<engine::Material>& material) {
    Set(m_Material, material);
}

std::optional<PictureArea> Picture::Area() const {
    Ref<engine::Texture> shown = m_Texture || !m_Material ? m_Texture : m_Material->GetTexture("_MainTex");
    if (!shown) return {};
    return PictureArea{{0, 0, 1, 1}, {float(shown->Width()), float(shown->Height())}, m_Border, {}};
}

}  // namespace engine
