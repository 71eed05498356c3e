// Shows a picture of an atlas.
#pragma once

#include <string>

#include "engine/widgets/atlas.h"
#include "engine/widgets/basic_sprite.h"

namespace engine {

class Sprite final : public BasicSprite {
 public:
    const Ref<engine::Atlas>& Atlas() const { return m_Atlas; }
    void SetAtlas(const Ref<engine::Atlas>& atlas);
    // Nothing shows while the atlas has no picture of this name.
    const std::string& SpriteName() const { return m_SpriteName; }
    void SetSpriteName(const std::string& name);

 protected:
    std::optional<PictureArea> Area() const override;
    DrawSource Source() const override;

 private:
    Ref<engine::Atlas> m_Atlas;
    std::string m_SpriteName;
};

}  // namespace engine
