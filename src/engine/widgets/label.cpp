/*
 * Turns text into placed letters and these into rectangles. Measure settles the size of the
 * letters and, in the resizing modes, of the widget; MeasuresAt gives the limits that measuring
 * and printing share; Fill draws what Printed has placed. The size travels in m_FinalSize, so it
 * must be settled before the others read it.
 */
#include "engine/widgets/label.h"

namespace engine {

void Label::SetOutlineFont(const Ref<engine::OutlineFont>& font) {
    // Clears the other font first, so that two are never set. A null font leaves the other alone.
    if (font) SetContent(m_Font.Bitmap, Ref<engine::BitmapFont>());
    SetContent(m_Font.Outline, font);
}

void Label::SetBitmapFont(const Ref<engine::BitmapFont>& font) {
    if (font) SetContent(m_Font.Outline, Ref<engine::OutlineFont>());
    SetContent(m_Font.Bitmap, font);
}

TextMeasures Label::MeasuresAt(int size) const {
    TextMeasures measures;
    measures.Font = m_Font;
    measures.Size = size;
    measures.ReadsMarks = m_ReadsMarks;
    measures.MostWidth = float(m_Overflow == Overflow::ResizeFreely ? m_OverflowWidth : StoredWidth());
    measures.MostLines = m_MostLines;
    if (m_Overflow == Overflow::Clamp || m_Overflow == Overflow::Shrink) {
        // The lines that fit into the height, but at least one: a height of 50 at size 16 gives 3.
        int lines = std::max(1, StoredHeight() / size);
        measures.MostLines = m_MostLines > 0 ? std::min(m_MostLines, lines) : lines;
    }
    return measures;
}

TextMeasures Label::Measures() const {
    Height();  // settles the size of the letters
    return MeasuresAt(m_FinalSize);
}

void Label::Measure() {
    m_FinalSize = m_FontSize;
    if (m_Overflow == Overflow::Shrink && !FitsAt(m_FontSize)) {
        // The greatest size at which all of the text fits.
        int low = 1, high = std::max(1, m_FontSize - 1);
        while (low < high) {
            // Rounding up makes the search end: between 4 and 5 it tries 5, where rounding down
            // would try 4 forever.
            int middle = (low + high + 1) / 2;
            if (FitsAt(middle))
                low = middle;
            else
                high = middle - 1;
        }
        // Can be 1 without a test, when nothing greater fits.
        m_FinalSize = low;
    }
    // Relies on the order of the enum: Shrink and Clamp come before ResizeFreely.
    if (m_Overflow < Overflow::ResizeFreely) return;

    TextLayout layout = MeasuresAt(m_FinalSize).Print(m_Text);
    float width = 0;
    for (const TextLine& line : layout.Lines) width = std::max(width, line.Width);
    int height = m_Text.empty() ? 0 : int(layout.Lines.size()) * m_FinalSize;
    // The 0.01 keeps a rounding error from adding a unit: 80.005 becomes 80.
    TakeSize(m_Overflow == Overflow::ResizeFreely ? int(std::ceil(width - 0.01f)) : StoredWidth(), height);
}

bool Label::FitsAt(int size) const {
    TextMeasures measures = MeasuresAt(size);
    Vector2 needed = measures.SizeOf(m_Text);
    return needed.x <= float(StoredWidth()) + 0.01f &&
           needed.y <= float(std::min(measures.MostLines * size, StoredHeight()));
}

TextLayout Label::Printed(std::string_view text) const {
    TextLayout layout = Measures().Print(text);
    Vector2 pivot = PivotOffset();
    // Left, Center and Right put 0, 0.5 and 1 of the spare width before the line.
    float align = m_Alignment == TextAlignment::Automatic ? pivot.x : float(m_Alignment - TextAlignment::Left) / 2;
    Vector4 sides = Sides();
    float spare = sides.w - sides.y - float(layout.Lines.size()) * float(m_FinalSize);
    // Whole units keep the letters sharp.
    float top = std::round(sides.w - spare * (1 - pivot.y));
    for (const TextLine& line : layout.Lines) {
        float left = std::round(sides.x + (sides.z - sides.x - line.Width) * align);
        for (size_t i = line.Begin; i < line.End; ++i) {
            Vector4& letter = layout.Letters[i].Sides;
            letter = letter + Vector4(left, top, left, top);
        }
    }
    return layout;
}

std::vector<PrintedLetter> Label::PrintedLetters() const {
    return Printed(m_Text).Letters;
}

PrintedLetter Label::CaretBehind(const std::vector<PrintedLetter>& letters) const {
    if (letters.empty()) {
        // With no letter to stand behind, a stroke is laid out as text to find its place.
        std::vector<PrintedLetter> alone = Printed("|").Letters;
        return alone.empty() ? PrintedLetter{U' ', 0, {}, {}} : alone.front();
    }
    const Vector4& last = letters.back().Sides;
    // Has no width and sits at the right edge of the last letter.
    return {U'|', letters.back().Index + 1, {last.z, last.y, last.z, last.w}, {}};
}

void Label::Fill(WidgetGeometry& geometry) {
    if (Width() == 0 || Height() == 0) return;
    engine::Color color = FinalColor();
    const float fineness = Single<Fonts>().Fineness();
    auto write = [&](const std::vector<PrintedLetter>& letters, Vector2 offset, const engine::Color* effect) {
        for (const PrintedLetter& letter : letters) {
            Glyph glyph = m_Font.Draw(letter.Character, m_FinalSize);
            if (glyph.Sides.z <= glyph.Sides.x) continue;
            // Whole pixels keep the letters as sharp as they were drawn.
            float x = std::round(letter.Sides.x * fineness) / fineness + offset.x;
            float y = std::round(letter.Sides.y * fineness) / fineness + offset.y;
            engine::Color own = effect ? *effect : color;
            if (letter.Tint && !effect) own = {letter.Tint->r, letter.Tint->g, letter.Tint->b, color.a};
            geometry.AddRectangle(glyph.Sides + Vector4(x, y, x, y), glyph.Coordinates, own);
            // Takes the four vertices just added, so the gradient starts afresh on each line of
            // text.
            if (!effect) ApplyGradient(geometry, geometry.Vertices.size() - 4, y, y + float(m_FinalSize));
        }
    };
    std::vector<PrintedLetter> letters = PrintedLetters();
    if (m_ShowsCaret) letters.push_back(CaretBehind(letters));
    // The effect fades with the widget: alpha 0.5 in both gives 0.25.
    engine::Color effect(m_EffectColor.r, m_EffectColor.g, m_EffectColor.b, m_EffectColor.a * color.a);
    // The copies are written before the letters, so that the letters cover them. An outline adds
    // the three other corners to the shadow's one.
    if (m_Effect != TextEffect::None) write(letters, {1, -1}, &effect);
    if (m_Effect == TextEffect::Outline) {
        for (Vector2 offset : {Vector2(-1, 1), Vector2(1, 1), Vector2(-1, -1)}) write(letters, offset, &effect);
    }
    write(letters, {}, nullptr);
}

}  // namespace engine
