/*
 * Turns a text with face codes into label text with runs of blanks, and lays sprites over those
 * runs. SetContent leads the way: ReplaceCodes builds a Layout, Cut shortens it to the label's
 * limits, BreakLines and MakeRoomAbove add line breaks, and PlaceIcons puts sprites where the
 * label has printed the blanks. The Layout carries the text and the emojis' positions together, so
 * a step that changes the text has to keep the positions in line with it. The children of the
 * object serve as a pool of sprites that is reused from text to text.
 */
#include "ui/widgets/emoji_component.h"

#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/base/text.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/sprite.h"
#include "tables/find.h"
#include "tables/records/alta_info.h"
#include "tables/records/txt_info.h"
#include "ui/ui_atlas_manager.h"

using engine::Ref;

namespace {

// The faces by their codes, in the language in which they were first needed.
struct FaceCodes {
    std::unordered_map<std::u16string, std::shared_ptr<CFace>> s_FaceDict;
};

const auto& FacesByCode() {
    auto& faces = engine::Single<FaceCodes>().s_FaceDict;
    if (!faces.empty()) return faces;
    for (const auto& [id, face] : Rows<CFace>()) {
        const std::string& code = Text(face->MemberNum);
        if (!faces.emplace(engine::ToUtf16(code), face).second)
            throw std::invalid_argument("Expected each face code once, found \"" + code + "\" again");
    }
    return faces;
}

size_t StepsToCover(float length, float step) {
    constexpr int Most = 1000;
    // A length of 50 and a step of 16 give 4. A negative length gives 0, and the upper bound keeps
    // a tiny step from flooding the text.
    return size_t(std::clamp(engine::ToInt32(std::ceil(length / step)), 0, Most));
}

int LinesOf(std::u16string_view text) {
    return 1 + int(std::ranges::count(text, u'\n'));
}

}  // namespace

Ref<engine::Label> EmojiComponent::label() const {
    return Host().Get<engine::Label>();
}

void EmojiComponent::SetText(const std::string& text) {
    try {
        SetContent(text);
    } catch (const std::exception& error) {
        Logger::LogError(std::string(error.what()) + "\n");
    }
}

void EmojiComponent::SetContent(const std::string& text) {
    m_Text = text;
    engine::Label& shown = *label();
    // Has to come before ReplaceCodes copies the label's measures, by which the later steps wrap.
    if (shown.Overflow() == engine::Overflow::ResizeFreely && freeMaxWidth > 0) shown.SetOverflowWidth(freeMaxWidth);
    Layout layout = ReplaceCodes(shown);
    auto unused = Placement().Children();
    for (const auto& icon : unused) icon->Host().SetActive(false);

    if (shown.MostLines() >= 1) Cut(layout);
    if (!layout.Emojis.empty()) {
        // MakeRoomAbove and LinesOf see only line breaks that stand in the text, so BreakLines
        // must first write out the wrapped ones.
        BreakLines(layout);
        MakeRoomAbove(layout);
        m_LineCount = LinesOf(layout.Text);
    }
    // PlaceIcons reads the printed letters, so the label needs its new text first.
    shown.SetText(engine::FromUtf16(layout.Text));
    if (layout.Emojis.empty()) m_LineCount = int(layout.Measures.Print(shown.Text()).Lines.size());
    if (!layout.Emojis.empty()) PlaceIcons(layout, std::move(unused));
}

EmojiComponent::Layout EmojiComponent::ReplaceCodes(const engine::Label& label) const {
    constexpr float UsualBlank = 16;
    Layout layout;
    layout.Measures = label.Measures();
    float blank = layout.Measures.WidthOf(U' ');
    // There is at least one blank, since PlaceIcons finds the emoji by its first and last blank.
    layout.Blanks = std::max<size_t>(1, StepsToCover(emojiSize.x + margin.x, blank > 0 ? blank : UsualBlank));

    const auto& faces = FacesByCode();
    std::u16string text = engine::ToUtf16(m_Text);
    for (size_t i = 0; i < text.size();) {
        auto face = faces.find(text.substr(i, emojiCharCount));
        if (face == faces.end()) {
            layout.Text += text[i++];
            continue;
        }
        // Start counts in the new text: after two plain letters, a code with 4 blanks gets 2, and
        // the text grows to 6 letters.
        layout.Emojis.push_back({face->second, layout.Text.size()});
        layout.Text.append(layout.Blanks, u' ');
        i += emojiCharCount;
    }
    return layout;
}

void EmojiComponent::Cut(Layout& layout) const {
    constexpr char16_t FirstWide = 0x3000;
    auto fits = [&](const std::u16string& text) {
        std::string fitting;
        return layout.Measures.Wrap(engine::FromUtf16(text), fitting);
    };
    if (fits(layout.Text)) return;

    // Goes back from the last letter that fits, until there is room for the replacement.
    std::u16string replacement = engine::ToUtf16(replacementChars);
    int cut = layout.Measures.Print(engine::FromUtf16(layout.Text)).Lines.back().TextEnd - 1;
    // A wide letter makes room for two narrow ones. If letter 10 is the last that fits and all are
    // narrow, three dots take the cut down to 7, and letters 0 to 6 stay.
    for (size_t room = 0; room < replacement.size() && cut >= 0; --cut)
        room += layout.Text[size_t(cut)] >= FirstWide ? 2 : 1;
    auto shortened = [&] { return layout.Text.substr(0, size_t(cut)) + replacement; };
    // Narrow letters leave less room than their count suggests.
    while (cut > 0 && !fits(shortened())) --cut;
    // An emoji stays only if all its blanks lie before the cut: with 4 blanks from 4 on and a cut
    // at 7, it goes.
    std::erase_if(layout.Emojis, [&](const Emoji& emoji) { return int(emoji.Start + layout.Blanks) > cut; });
    if (cut >= 0) layout.Text = shortened();
}

void EmojiComponent::Layout::Insert(size_t place, size_t lineBreaks) {
    Text.insert(place, lineBreaks, u'\n');
    for (Emoji& emoji : Emojis) {
        if (emoji.Start >= place) emoji.Start += lineBreaks;
    }
}

// Breaks lines where the label would, but before an emoji instead of inside it.
void EmojiComponent::BreakLines(Layout& layout) {
    engine::TextMeasures measures = layout.Measures;
    // Without a limit on lines, Print returns the lines of the whole text.
    measures.MostLines = 0;
    auto wrap = [&] { return measures.Print(engine::FromUtf16(layout.Text)).Lines; };
    std::vector<engine::TextLine> lines = wrap();
    for (size_t line = 1; line < lines.size(); ++line) {
        auto place = size_t(lines[line].TextBegin);
        if (layout.Text[place - 1] == u'\n') continue;
        for (const Emoji& emoji : layout.Emojis) {
            // With 4 blanks from 8 on, a break at 10 moves to 8.
            if (place > emoji.Start && place < emoji.Start + layout.Blanks) place = emoji.Start;
        }
        // An emoji that is wider than a line fits nowhere.
        if (int(place) <= lines[line - 1].TextBegin) continue;
        layout.Insert(place, 1);
        lines = wrap();
    }
}

void EmojiComponent::MakeRoomAbove(Layout& layout) const {
    size_t lines = StepsToCover(emojiSize.y + margin.y, layout.Measures.LineHeight());
    if (lines <= 1) return;
    size_t served = std::u16string::npos;
    for (const Emoji& emoji : layout.Emojis) {
        // In the first line rfind finds nothing, and npos + 1 wraps to 0.
        size_t lineStart = layout.Text.rfind(u'\n', emoji.Start) + 1;
        if (lineStart == served) continue;
        layout.Insert(lineStart, lines - 1);
        // Insert has pushed the line down, so its new start is remembered, and a second emoji in
        // the line adds no more room.
        served = lineStart + lines - 1;
    }
}

void EmojiComponent::PlaceIcons(const Layout& layout, std::vector<Ref<engine::Transform>> unused) {
    std::vector<engine::PrintedLetter> letters = label()->PrintedLetters();
    for (const Emoji& emoji : layout.Emojis) {
        auto first = std::ranges::find(letters, int(emoji.Start), &engine::PrintedLetter::Index);
        auto last = std::ranges::find(letters, int(emoji.Start + layout.Blanks - 1), &engine::PrintedLetter::Index);
        // Blanks that the label did not print get no icon.
        if (first == letters.end() || last == letters.end()) continue;
        if (unused.empty()) unused.push_back(&engine::SceneObject::Create("Emoji", &Placement())->Placement());
        ShowIcon(unused.back()->Host(), *emoji.Face, {first->Sides.x, first->Sides.y, last->Sides.z, last->Sides.w});
        unused.pop_back();
    }
}

void EmojiComponent::ShowIcon(engine::SceneObject& icon, const CFace& face, const engine::Vector4& sides) const {
    auto sprite = icon.GetOrAdd<engine::Sprite>();
    // A reused sprite could otherwise go on showing its former picture.
    if (!CUIAtlasManager::ShowPicture(*sprite, face.PictureStart)) sprite->SetSpriteName("");
    sprite->SetDepth(emojiDepth);
    sprite->SetSize(engine::ToInt32(emojiSize.x), engine::ToInt32(emojiSize.y));
    sprite->SetPivot(emojiPivot);
    engine::Vector2 share = engine::OffsetOf(emojiPivot);
    // Between sides 100 and 164, a share of 0.5 gives 132.
    engine::Vector2 anchor{sides.x + (sides.z - sides.x) * share.x, sides.y + (sides.w - sides.y) * share.y};
    icon.Placement().SetLocalScale(engine::Vector3::One);
    icon.Placement().SetLocalPosition(anchor + margin / 2 + emojiOffset);
    icon.SetActive(true);
}
