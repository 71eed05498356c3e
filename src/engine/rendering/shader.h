// The ways in which surfaces can be drawn.
#pragma once

#include <map>
#include <string>
#include <variant>

#include "engine/assets/asset.h"
#include "engine/base/enum_names.h"
#include "engine/maths/vectors.h"

namespace engine {

class Texture;

// A texture of a material, with the part of it that shows.
struct TextureSlot {
    Ref<engine::Texture> Texture;
    Vector2 Offset;
    Vector2 Tiling{1, 1};
};

using ShaderProperty = std::variant<float, Vector4, TextureSlot>;
using ShaderProperties = std::map<std::string, ShaderProperty, std::less<>>;

NAMED_ENUM(Blending, Opaque, Cutout, Alpha, Additive);

int UsualQueue(Blending blending);

// How a surface meets what is in the picture already.
struct SurfaceStyle {
    engine::Blending Blending = Blending::Opaque;
    bool WritesDepth = true;
    bool BothSides = false;

    // The usual style of surfaces that blend this way, and of those of a render queue.
    static SurfaceStyle Of(engine::Blending blending);
    static SurfaceStyle OfQueue(int renderQueue);
    bool Transparent() const { return Blending >= Blending::Alpha; }
};

// A name, and the properties that materials of this shader have. How they look is the window's business.
class Shader final : public Asset {
 public:
    Shader(const std::string& name, ShaderProperties properties, int renderQueue = 2000);

    // The youngest shader of this name, else the built-in one; null when there is none.
    static Ref<Shader> Find(std::string_view name);

    // With the values that new materials start from.
    const ShaderProperties Properties;
    // When its surfaces are drawn: 2000 solid, 2450 cut out, 3000 transparent.
    const int RenderQueue;
    // At first the usual style of the render queue.
    SurfaceStyle Style;
};

}  // namespace engine
