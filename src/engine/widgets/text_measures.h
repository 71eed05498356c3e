// How text is laid out in lines, and how much room it takes.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets/bitmap_font.h"
#include "engine/widgets/draw_call.h"

namespace engine {

// With what letters a text is written.
struct TextFont {
    Ref<OutlineFont> Outline;  // none: the bitmap font's, or the built-in one
    Ref<BitmapFont> Bitmap;
    FontStyle Style = FontStyle::Normal;

    float Advance(char32_t letter, int size) const;
    Glyph Draw(char32_t letter, int size) const;
    DrawSource Source() const;

 private:
    // The outline font that the letters come from, null when they are pictures.
    OutlineFont* Outlines(FontStyle& style) const;
};

// A letter in its place.
struct PrintedLetter {
    char32_t Character = 0;
    int Index = 0;  // where it stands in the text, in UTF-16 units
    // As wide as the letter and as high as the line: left, bottom, right and top.
    Vector4 Sides;
    std::optional<Color> Tint;  // by a mark in the text
};

struct TextLine {
    size_t Begin = 0, End = 0;  // among the letters
    float Width = 0;
    int TextBegin = 0, TextEnd = 0;  // in UTF-16 units
};

// Lines below one another; the top left corner of the first one lies at the origin.
struct TextLayout {
    std::vector<PrintedLetter> Letters;  // blanks too, but for those at which a line was broken
    std::vector<TextLine> Lines;
};

// Lays text out by the settings of a label. Lines break at blanks and beside Chinese characters, and within a word only
// when it is longer than a line. Marks: "[rrggbb]text[-]" colours a part.
class TextMeasures {
 public:
    TextFont Font;
    int Size = 16;
    bool ReadsMarks = true;
    // Without limit at 0.
    float MostWidth = 0;
    int MostLines = 0;

    float LineHeight() const { return float(Size); }
    float WidthOf(char32_t letter) const { return Font.Advance(letter, Size); }
    // The width of the widest line, and the height of all, however many there may be.
    Vector2 SizeOf(std::string_view text) const;
    // False when there are more lines than there may be. What fits has "\n" wherever a line ends.
    bool Wrap(std::string_view text, std::string& fitting) const;
    // With as many lines as there may be.
    TextLayout Print(std::string_view text) const;

    // The length of the mark with which the text begins, 0 when there is none.
    static int MarkLength(std::string_view text);

 private:
    TextLayout Arrange(std::u16string_view text) const;
};

}  // namespace engine
