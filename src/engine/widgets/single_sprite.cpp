#include "engine/widgets/single_sprite.h"

#include "engine/rendering/material.h"
#include "engine/rendering/texture.h"

namespace engine {

std::optional<PictureArea> SingleSprite::Area() const {
    if (!m_Shown || !m_Shown->Texture) return {};
    float width = float(m_Shown->Texture->Width()), height = float(m_Shown->Texture->Height());
    Vector4 cut = m_Shown->Rectangle.z > 0 ? m_Shown->Rectangle : Vector4(0, 0, width, height);
    return PictureArea{{cut.x / width, cut.y / height, (cut.x + cut.z) / width, (cut.y + cut.w) / height},
                       {cut.z, cut.w},
                       m_Shown->Border,
                       {}};
}

DrawSource SingleSprite::Source() const {
    return {nullptr, m_Shown ? m_Shown->Texture : nullptr};
}

}  // namespace engine
