// Shows one picture that was cut out of a texture, without an atlas.
#pragma once

#include "engine/assets/asset.h"
#include "engine/widgets/basic_sprite.h"

namespace engine {

// A part of a texture; several may share one.
class CutPicture final : public Asset {
 public:
    Ref<engine::Texture> Texture;
    Vector4 Rectangle;  // left, bottom, width and height in pixels; without a width the whole texture
    Vector4 Border;     // pixels at the left, bottom, right and top
};

class SingleSprite final : public BasicSprite {
 public:
    const Ref<CutPicture>& Shown() const { return m_Shown; }
    void SetShown(const Ref<CutPicture>& picture) { Set(m_Shown, picture); }

 protected:
    std::optional<PictureArea> Area() const override;
    DrawSource Source() const override;

 private:
    Ref<CutPicture> m_Shown;
};

}  // namespace engine
