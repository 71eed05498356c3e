// Shows text.
#pragma once

#include <string>

#include "engine/widgets/gradient_widget.h"
#include "engine/widgets/text_measures.h"

namespace engine {

// What happens to text that does not fit: smaller letters, a cut, or another size of the widget: in both directions, or
// in height alone.
NAMED_ENUM(Overflow, Shrink, Clamp, ResizeFreely, ResizeHeight);
// Automatic follows the pivot.
NAMED_ENUM(TextAlignment, Automatic, Left, Center, Right);
NAMED_ENUM(TextEffect, None, Shadow, Outline);

class Label final : public GradientWidget {
 public:
    const std::string& Text() const { return m_Text; }
    void SetText(const std::string& text) { SetContent(m_Text, text); }

    // At most one of the two fonts is set; without any the letters are those of the built-in font.
    const Ref<engine::OutlineFont>& OutlineFont() const { return m_Font.Outline; }
    const Ref<engine::BitmapFont>& BitmapFont() const { return m_Font.Bitmap; }
    void SetOutlineFont(const Ref<engine::OutlineFont>& font);
    void SetBitmapFont(const Ref<engine::BitmapFont>& font);
    int FontSize() const { return m_FontSize; }
    void SetFontSize(int size) { SetContent(m_FontSize, std::max(1, size)); }
    engine::FontStyle FontStyle() const { return m_Font.Style; }
    void SetFontStyle(engine::FontStyle style) { SetContent(m_Font.Style, style); }

    TextAlignment Alignment() const { return m_Alignment; }
    void SetAlignment(TextAlignment alignment) { SetContent(m_Alignment, alignment); }
    engine::Overflow Overflow() const { return m_Overflow; }
    void SetOverflow(engine::Overflow overflow) { SetContent(m_Overflow, overflow); }
    // Where the lines of a freely resizing label break; 0 for nowhere.
    int OverflowWidth() const { return m_OverflowWidth; }
    void SetOverflowWidth(int width) { SetContent(m_OverflowWidth, width); }
    // The greatest number of lines; 0 for any.
    int MostLines() const { return m_MostLines; }
    void SetMostLines(int lines) { SetContent(m_MostLines, lines); }
    // Whether "[rrggbb]text[-]" colours a part.
    bool ReadsMarks() const { return m_ReadsMarks; }
    void SetReadsMarks(bool reads) { SetContent(m_ReadsMarks, reads); }

    TextEffect Effect() const { return m_Effect; }
    void SetEffect(TextEffect effect) { Set(m_Effect, effect); }
    const engine::Color& EffectColor() const { return m_EffectColor; }
    void SetEffectColor(const engine::Color& color) { Set(m_EffectColor, color); }

    // The caret is a stroke behind the last letter.
    void SetShowsCaret(bool shows) { Set(m_ShowsCaret, shows); }

    // Lays out any text as this label would, with the letters as small as its own text has made them.
    TextMeasures Measures() const;
    // The letters of its own text, in the label's space.
    std::vector<PrintedLetter> PrintedLetters() const;

 protected:
    void Measure() override;
    void Fill(WidgetGeometry& geometry) override;
    DrawSource Source() const override { return m_Font.Source(); }

 private:
    template <class T>
    void SetContent(T& field, const T& value) {
        if (field == value) return;
        field = value;
        ContentChanged();
    }
    TextMeasures MeasuresAt(int size) const;
    bool FitsAt(int size) const;
    TextLayout Printed(std::string_view text) const;
    PrintedLetter CaretBehind(const std::vector<PrintedLetter>& letters) const;

    std::string m_Text;
    TextFont m_Font;
    int m_FontSize = 16;
    TextAlignment m_Alignment = TextAlignment::Automatic;
    engine::Overflow m_Overflow = engine::Overflow::Shrink;
    int m_OverflowWidth = 0, m_MostLines = 0;
    bool m_ReadsMarks = true;
    bool m_ShowsCaret = false;
    TextEffect m_Effect = TextEffect::None;
    engine::Color m_EffectColor = engine::Color::Black;
    int m_FinalSize = 16;  // of the letters, after shrinking
};

}  // namespace engine
