// Fonts whose letters are drawn at any size.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/enum_names.h"
#include "engine/maths/vectors.h"

namespace engine {

class Texture;

NAMED_ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic);

// A letter at one size. Its line is as high as the size; the pen starts at the line's bottom left corner.
struct Glyph {
    float Advance = 0;
    // Left, bottom, right and top, of the picture on the line and on the texture; all 0 for a blank.
    Vector4 Sides, Coordinates;
};

// Draws each letter once, when it is needed first, on a texture that grows with them.
class OutlineFont final : public Asset {
 public:
    // Letters that are blocks of half their size: for tests, and in place of a font that is missing.
    OutlineFont();
    // From a font file. A file that cannot be read is logged, and its letters are such blocks.
    OutlineFont(const std::string& name, std::vector<uint8_t> file);
    ~OutlineFont() override;

    float Advance(char32_t letter, int size, FontStyle style);
    // The letter is on the texture afterwards.
    const Glyph& Draw(char32_t letter, int size, FontStyle style);
    // Null while nothing was drawn, and for blocks.
    const Ref<engine::Texture>& Texture() const { return m_Texture; }

 private:
    struct Letter {
        engine::Glyph Glyph;
        bool Drawn = false;
    };
    struct Face;

    Letter& Find(char32_t letter, int size, FontStyle style);
    void Paint(char32_t letter, int size, FontStyle style, Letter& drawn);
    // The lower left corner of an empty place on the texture.
    std::pair<int, int> TakePlace(int width, int height);
    void EnlargeTexture();
    void BeginTexture(int side);

    std::unique_ptr<Face> m_Face;
    std::unordered_map<uint64_t, Letter> m_Letters;
    Ref<engine::Texture> m_Texture;
    int m_NextX = 0, m_RowY = 0, m_RowHeight = 0;
    float m_Fineness = 1;  // of the letters on the texture
};

// What the fonts of a run have in common.
class Fonts {
 public:
    // The font of labels that have none of their own: blocks, until the system's font is asked for.
    Ref<OutlineFont> BuiltIn();
    // The built-in font comes from this file, or from where systems usually keep one. The window asks for that.
    void UseSystemFont(const std::string& file = "");

    // How many pixels of the screen a unit of the widgets covers. Letters are drawn with that many, and take the same
    // room.
    float Fineness() const { return m_Fineness; }
    void SetFineness(float fineness);

    // Grows whenever letters had to be given up: all text is drawn again.
    uint32_t TextureVersion = 0;

 private:
    Ref<OutlineFont> m_BuiltIn;
    float m_Fineness = 1;
};

}  // namespace engine
