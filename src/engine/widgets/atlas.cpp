#include "engine/widgets/atlas.h"

namespace engine {

const AtlasSprite* Atlas::Find(std::string_view name) const {
    auto found =
        std::find_if(Sprites.begin(), Sprites.end(), [&](const AtlasSprite& sprite) { return sprite.Name == name; });
    return found == Sprites.end() ? nullptr : &*found;
}

}  // namespace engine
