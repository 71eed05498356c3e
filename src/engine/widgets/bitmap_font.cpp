/*
 * Works out where a letter of a picture font lies on the line and on the texture.
 */
#include "engine/widgets/bitmap_font.h"

#include "engine/rendering/texture.h"
#include "engine/widgets/atlas.h"

namespace engine {

Glyph BitmapFont::Find(char32_t letter, int size) const {
    auto found = std::find_if(Letters.begin(), Letters.end(),
                              [&](const FontLetter& one) { return char32_t(one.Character) == letter; });
    if (found == Letters.end() || Size <= 0) return {};
    float scale = float(size) / float(Size);
    Glyph glyph;
    glyph.Advance = float(found->Advance) * scale;
    // A letter without a picture, such as a blank, still moves the pen on.
    if (!Texture || found->Width <= 0 || found->Height <= 0) return glyph;

    // With Size 32 and size 16, an OffsetY of 8 puts the top at 16 - 4 = 12.
    float left = float(found->OffsetX) * scale, top = float(size) - float(found->OffsetY) * scale;
    glyph.Sides = {left, top - float(found->Height) * scale, left + float(found->Width) * scale, top};
    glyph.Coordinates = CoordinatesOf(*Texture, found->X, found->Y, found->Width, found->Height);
    return glyph;
}

}  // namespace engine
