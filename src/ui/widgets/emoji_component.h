#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/component.h"
#include "engine/widgets/label.h"

struct CFace;

// Lets the label on its object show emojis: each code of the face table becomes a run of blanks with a sprite over it.
// All children of the label are taken for such sprites. The component's settings count from the next text on.
class EmojiComponent final : public engine::Component {
 public:
    // How many letters a code has.
    static constexpr int emojiCharCount = 5;

    // Room around each emoji.
    engine::Vector2 margin;
    engine::Vector2 emojiSize{50, 50};
    engine::Pivot emojiPivot = engine::Pivot::Bottom;
    engine::Vector2 emojiOffset;
    int emojiDepth = 50;
    // Where the lines of a freely resizing label break. The least width is only stored.
    int freeMaxWidth = 0, freeMinWidth = 0;
    // Ends a text that had to be cut.
    std::string replacementChars = "...";

    engine::Ref<engine::Label> label() const;
    int lineCount() const { return m_LineCount; }
    // The text with its codes.
    const std::string& text() const { return m_Text; }
    // Shows a text. A failure is reported here, and thrown by SetContent.
    void SetText(const std::string& text);
    void SetContent(const std::string& text);

 private:
    struct Emoji {
        std::shared_ptr<CFace> Face;
        // Where the emoji's blanks begin in the text.
        size_t Start;
    };
    struct Layout {
        engine::TextMeasures Measures;
        // The blanks of one emoji.
        size_t Blanks = 0;
        std::u16string Text;
        std::vector<Emoji> Emojis;

        // Moves the emojis behind a new line break.
        void Insert(size_t place, size_t lineBreaks);
    };

    Layout ReplaceCodes(const engine::Label& label) const;
    void Cut(Layout& layout) const;
    static void BreakLines(Layout& layout);
    void MakeRoomAbove(Layout& layout) const;
    void PlaceIcons(const Layout& layout, std::vector<engine::Ref<engine::Transform>> unused);
    void ShowIcon(engine::SceneObject& icon, const CFace& face, const engine::Vector4& sides) const;

    std::string m_Text;
    int m_LineCount = 0;
};
