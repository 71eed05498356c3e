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
    if (!m_Texture) return {};
    return PictureArea{{0, 0, 1, 1}, {float(m_Texture->Width()), float(m_Texture->Height())}, m_Border, {}};
}

}  // namespace engine
