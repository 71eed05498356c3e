/*
 * Finds a picture by name in a linear search, where the first match wins, and turns pixel
 * rectangles into texture coordinates.
 */
#include "engine/widgets/atlas.h"

#include "engine/rendering/texture.h"

namespace engine {

Vector4 CoordinatesOf(const Texture& texture, int x, int y, int width, int height) {
    float columns = float(texture.Width()), rows = float(texture.Height());
    // Pixels count downwards and coordinates upwards, so y is turned round: on 100 rows, y 10 and
    // height 20 give 0.7 to 0.9.
    return {float(x) / columns, 1 - float(y + height) / rows, float(x + width) / columns, 1 - float(y) / rows};
}

const AtlasSprite* Atlas::Find(std::string_view name) const {
    auto found =
        std::find_if(Sprites.begin(), Sprites.end(), [&](const AtlasSprite& sprite) { return sprite.Name == name; });
    return found == Sprites.end() ? nullptr : &*found;
}

}  // namespace engine
