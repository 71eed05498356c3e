#include "engine/widgets/text_measures.h"

#include "engine/base/text.h"
#include "engine/objects/app.h"

namespace engine {

namespace {

bool IsBlank(char32_t letter) {
    return letter == ' ' || letter == '\t' || letter == 0x3000;
}

// Chinese, Japanese and Korean: a line may end on both sides of such a character.
bool StandsAlone(char32_t letter) {
    return letter >= 0x2E80;
}

template <class Character>
int MarkLengthOf(std::basic_string_view<Character> text) {
    auto isDigit = [](Character c) { return c < 128 && std::isxdigit(int(c)); };
    if (text.size() < 3 || text[0] != '[') return 0;
    if (text[1] == '-' && text[2] == ']') return 3;
    return text.size() >= 8 && text[7] == ']' && std::all_of(text.begin() + 1, text.begin() + 7, isDigit) ? 8 : 0;
}

// A letter that has no place yet. Ends() is true for a line break of the text's own.
struct LooseLetter {
    char32_t Character;
    int Index, Length;
    float Advance;
    std::optional<Color> Tint;

    bool Ends() const { return Character == '\n'; }
};

std::vector<LooseLetter> Read(std::u16string_view text, const TextMeasures& measures) {
    std::vector<LooseLetter> letters;
    std::vector<Color> tints;
    for (size_t i = 0; i < text.size();) {
        if (int mark = measures.ReadsMarks ? MarkLengthOf(text.substr(i)) : 0) {
            if (mark == 8)
                tints.push_back(Color::FromHex(FromUtf16(text.substr(i + 1, 6))));
            else if (!tints.empty())
                tints.pop_back();
            i += size_t(mark);
            continue;
        }
        char32_t character = text[i];
        int length = 1;
        if (character >= 0xD800 && character < 0xDC00 && i + 1 < text.size()) {
            character = 0x10000 + ((character - 0xD800) << 10) + (text[i + 1] - 0xDC00);
            length = 2;
        }
        letters.push_back({character, int(i), length, character == '\n' ? 0 : measures.WidthOf(character),
                           tints.empty() ? std::nullopt : std::optional(tints.back())});
        i += size_t(length);
    }
    return letters;
}

// Where a line ends, and where the next one begins: the letter between them is a blank or a line break.
struct LineEnd {
    size_t End, Next;
};

LineEnd EndOfLine(const std::vector<LooseLetter>& letters, size_t begin, float mostWidth) {
    constexpr float Rounding = 0.01f;
    float width = 0;
    LineEnd lastChance = {begin, begin};
    size_t i = begin;
    for (; i < letters.size(); ++i) {
        const LooseLetter& letter = letters[i];
        if (letter.Ends()) return {i, i + 1};
        bool blank = IsBlank(letter.Character);
        if (i > begin && !blank) {
            char32_t before = letters[i - 1].Character;
            if (IsBlank(before) && i - 1 > begin)
                lastChance = {i - 1, i};
            else if (StandsAlone(before) || StandsAlone(letter.Character))
                lastChance = {i, i};
        }
        width += letter.Advance;
        if (mostWidth <= 0 || width <= mostWidth + Rounding || i == begin) continue;

        // Only one blank gives way to the break: a row of them keeps its width.
        if (blank && !IsBlank(letters[i - 1].Character)) {
            bool alsoEnds = i + 1 < letters.size() && letters[i + 1].Ends();
            return {i, alsoEnds ? i + 2 : i + 1};
        }
        return blank || lastChance.Next == begin ? LineEnd{i, i} : lastChance;
    }
    return {i, i};
}

}  // namespace

OutlineFont* TextFont::Outlines(FontStyle& style) const {
    if (Bitmap && !Bitmap->Wrapped) return nullptr;
    if (Bitmap) style = Bitmap->WrappedStyle;
    const Ref<OutlineFont>& font = Bitmap ? Bitmap->Wrapped : Outline;
    return font ? font.get() : Single<Fonts>().BuiltIn().get();
}

float TextFont::Advance(char32_t letter, int size) const {
    FontStyle style = Style;
    OutlineFont* outlines = Outlines(style);
    return outlines ? outlines->Advance(letter, size, style) : Bitmap->Find(letter, size).Advance;
}

Glyph TextFont::Draw(char32_t letter, int size) const {
    FontStyle style = Style;
    OutlineFont* outlines = Outlines(style);
    return outlines ? outlines->Draw(letter, size, style) : Bitmap->Find(letter, size);
}

DrawSource TextFont::Source() const {
    FontStyle style = Style;
    if (OutlineFont* outlines = Outlines(style)) return {nullptr, outlines->Texture()};
    return {Bitmap->Material, Bitmap->Texture};
}

int TextMeasures::MarkLength(std::string_view text) {
    return MarkLengthOf(text);
}

TextLayout TextMeasures::Arrange(std::u16string_view text) const {
    std::vector<LooseLetter> letters = Read(text, *this);
    TextLayout layout;
    layout.Letters.reserve(letters.size());
    int textBegin = 0;
    for (size_t begin = 0;;) {
        LineEnd end = EndOfLine(letters, begin, MostWidth);
        TextLine line = {.Begin = layout.Letters.size(), .TextBegin = textBegin, .TextEnd = textBegin};
        float top = -LineHeight() * float(layout.Lines.size());
        for (size_t i = begin; i < end.End; ++i) {
            const LooseLetter& letter = letters[i];
            float right = line.Width + letter.Advance;
            layout.Letters.push_back(
                {letter.Character, letter.Index, {line.Width, top - LineHeight(), right, top}, letter.Tint});
            line.Width = right;
            line.TextEnd = letter.Index + letter.Length;
        }
        line.End = layout.Letters.size();
        bool last = end.Next >= letters.size() && (end.Next == end.End || !letters[end.Next - 1].Ends());
        // Marks before a blank that gives way still belong to this line.
        if (end.Next > end.End) line.TextEnd = letters[end.End].Index;
        if (last) line.TextEnd = int(text.size());
        layout.Lines.push_back(line);
        if (last) return layout;
        textBegin = end.Next > end.End ? letters[end.Next - 1].Index + 1 : line.TextEnd;
        begin = end.Next;
    }
}

Vector2 TextMeasures::SizeOf(std::string_view text) const {
    if (text.empty()) return {};
    TextLayout layout = Arrange(ToUtf16(text));
    float width = 0;
    for (const TextLine& line : layout.Lines) width = std::max(width, line.Width);
    return {width, LineHeight() * float(layout.Lines.size())};
}

bool TextMeasures::Wrap(std::string_view text, std::string& fitting) const {
    std::u16string whole = ToUtf16(text);
    TextLayout layout = Arrange(whole);
    size_t count = layout.Lines.size();
    bool fits = MostLines <= 0 || count <= size_t(MostLines);
    if (!fits) count = size_t(MostLines);
    fitting.clear();
    for (size_t i = 0; i < count; ++i) {
        const TextLine& line = layout.Lines[i];
        if (i > 0) fitting += '\n';
        fitting +=
            FromUtf16(std::u16string_view(whole).substr(size_t(line.TextBegin), size_t(line.TextEnd - line.TextBegin)));
    }
    return fits;
}

TextLayout TextMeasures::Print(std::string_view text) const {
    TextLayout layout = Arrange(ToUtf16(text));
    if (MostLines > 0 && layout.Lines.size() > size_t(MostLines)) {
        layout.Lines.resize(size_t(MostLines));
        layout.Letters.resize(layout.Lines.back().End);
    }
    return layout;
}

}  // namespace engine
