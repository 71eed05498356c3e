// Many small pictures on one texture.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/component.h"

namespace engine {

class Material;
class Texture;

// Where pixels of the texture lie, counted from its top left corner: left, bottom, right and top, from 0 to 1.
Vector4 CoordinatesOf(const Texture& texture, int x, int y, int width, int height);

// One picture of an atlas. All numbers are pixels; borders and paddings are left, bottom, right and top.
struct AtlasSprite {
    std::string Name;
    int X = 0, Y = 0;  // of the picture's top left corner, from that of the texture
    int Width = 0, Height = 0;
    Vector4 Border;   // what keeps its size when the picture is stretched
    Vector4 Padding;  // empty room around the picture that was cut away
};

// Stands on a template, so that widgets share it.
class Atlas final : public Component {
 public:
    Ref<engine::Texture> Texture;
    Ref<engine::Material> Material;  // none: the plain widget shader
    std::vector<AtlasSprite> Sprites;

    // Null when there is none of this name.
    const AtlasSprite* Find(std::string_view name) const;
};

}  // namespace engine
