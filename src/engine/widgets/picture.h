// Shows a whole texture.
#pragma once

#include "engine/widgets/basic_sprite.h"

namespace engine {

class Picture final : public BasicSprite {
 public:
    const Ref<engine::Texture>& Texture() const { return m_Texture; }
    void SetTexture(const Ref<engine::Texture>& texture);
    // The picture's own material; without one the plain widget shader draws it.
    const Ref<engine::Material>& Material() const { return m_Material; }
    void SetMaterial(const Ref<engine::Material>& material);
    const Vector4& OwnBorder() const { return m_Border; }
    void SetBorder(const Vector4& border) { Set(m_Border, border); }

 protected:
    std::optional<PictureArea> Area() const override;
    DrawSource Source() const override { return {m_Material, m_Texture}; }

 private:
    Ref<engine::Texture> m_Texture;
    Ref<engine::Material> m_Material;
    Vector4 m_Border;
};

}  // namespace engine
