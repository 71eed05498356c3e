#include "engine/widgets/sprite.h"

#include "engine/rendering/material.h"
#include "engine/rendering/texture.h"

namespace engine {

void Sprite::SetAtlas(const Ref<engine::Atlas>& atlas) {
    Set(m_Atlas, atlas);
}

void Sprite::SetSpriteName(const std::string& name) {
    Set(m_SpriteName, name);
}

std::optional<PictureArea> Sprite::Area() const {
    const AtlasSprite* sprite = m_Atlas && m_Atlas->Texture ? m_Atlas->Find(m_SpriteName) : nullptr;
    if (!sprite || sprite->Width <= 0 || sprite->Height <= 0) return {};
    return PictureArea{CoordinatesOf(*m_Atlas->Texture, sprite->X, sprite->Y, sprite->Width, sprite->Height),
                       {float(sprite->Width), float(sprite->Height)},
                       sprite->Border,
                       sprite->Padding};
}

DrawSource Sprite::Source() const {
    return m_Atlas ? DrawSource{m_Atlas->Material, m_Atlas->Texture} : DrawSource();
}

}  // namespace engine
