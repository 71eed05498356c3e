// Fonts whose letters are pictures.
#pragma once

#include <vector>

#include "engine/objects/component.h"
#include "engine/widgets/outline_font.h"

namespace engine {

class Material;

// One letter on the font's texture. All numbers are pixels.
struct FontLetter {
    int Character = 0;  // its code point
    int X = 0, Y = 0;   // of the letter's top left corner, from that of the texture
    int Width = 0, Height = 0;
    int OffsetX = 0, OffsetY = 0;  // from the pen to the right, and down from the top of the line
    int Advance = 0;
};

// Stands on a template, so that labels share it. Either has letters of its own, or wraps an outline font together with
// the style and size that it is meant for.
class BitmapFont final : public Component {
 public:
    Ref<engine::Texture> Texture;
    Ref<engine::Material> Material;  // none: the plain widget shader
    int Size = 16;                   // of the letters as they are on the texture, or of the wrapped font
    std::vector<FontLetter> Letters;

    Ref<OutlineFont> Wrapped;
    FontStyle WrappedStyle = FontStyle::Normal;

    // A letter that is missing has no width.
    Glyph Find(char32_t letter, int size) const;
};

}  // namespace engine
