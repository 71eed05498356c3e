#include "ui/widgets/emoji_component.h"

#include "tables/records/alta_info.h"
#include "tests/ui/hud/world_on_screen.h"

using EmojiLabel = WorldOnScreen;

TEST_F(EmojiLabel, CodesBecomeBlanksWithASpriteThatNoLineSplits) {
    AddText(1, "#0001");
    AddRow(CFace{.Id = 1, .MemberNum = 1, .PictureStart = 5});
    AddRow(AltaInfo{5, "Faces", "smile"});
    // Ten letters fill a line, and three an emoji.
    Object object = Show(R"({"components": [
        {"class": "Label", "FontSize": 20, "Width": 100, "Overflow": "ResizeHeight", "Pivot": "TopLeft"},
        {"class": "EmojiComponent"}]})");
    auto emoji = object->Get<EmojiComponent>();
    const struct {
        const char* text;
        float height;
        int mostLines;
        const char *shown, *sprites;
    } cases[] = {
        {"a#0001#0001b", 20, 0, "a      b", "25,-20 55,-20 "},
        {"plain #000", 20, 0, "plain #000", ""},
        {"abcdefgh#0001", 20, 0, "abcdefgh\n   ", "15,-40 "},
        {"#0001one second", 20, 0, "   one \nsecond", "15,-20 "},
        {"abcdefghij#0001", 20, 0, "abcdefghij\n   ", "15,-40 "},
        {"[ff0000]abcdefg[-]#0001", 20, 0, "[ff0000]abcdefg[-]   ", "85,-20 "},
        {"a\nb#0001#0001", 50, 0, "a\n\n\nb      ", "25,-80 55,-80 "},
        {"abcdefghijklm#0001", 20, 1, "abcdef...", ""},
        {"abcdefghijklmnopqrstuvw", 20, 2, "abcdefghijklmnop...", ""},
        {"你好世界你好世界你好世界你好世界你好世界你好世界", 20, 2, "你好世界你好世界你好世界你好世界你...", ""},
    };
    for (const auto& c : cases) {
        emoji->emojiSize = {30, c.height};
        emoji->label()->SetMostLines(c.mostLines);
        emoji->SetText(c.text);
        std::set<std::string> places;
        for (const auto& sprite : object->GetAllInChildren<engine::Sprite>()) {
            EXPECT_EQ(sprite->SpriteName(), "smile");
            engine::Vector3 place = sprite->Placement().LocalPosition();
            places.insert(fmt::format("{},{} ", place.x, place.y));
        }
        EXPECT_EQ(emoji->label()->Text(), c.shown);
        EXPECT_EQ(fmt::format("{}", fmt::join(places, "")), c.sprites) << c.text;
    }
    EXPECT_EQ(object->Placement().ChildCount(), 2);
}

TEST_F(EmojiLabel, CountsItsLinesAndIsPlacedAsScriptsSay) {
    AddText(1, "#0001");
    AddRow(CFace{.Id = 1, .MemberNum = 1});
    auto emoji =
        Show(R"({"components": [{"class": "Label", "FontSize": 20, "Overflow": "ResizeFreely", "Pivot": "TopLeft"},
        {"class": "EmojiComponent", "m_EmojiSize": [20, 16], "m_Margin": [10, 4], "m_EmojiOffet": [1, 2],
         "m_EmojiPivot": "TopLeft"}]})")
            ->Get<EmojiComponent>();
    RunScript(
        "function Say(emoji, text) emoji.freeMaxWidth, emoji.text = 50, '' emoji.text = text return emoji.lineCount "
        "end");
    EXPECT_EQ(AskLua("Say", {emoji, "abcde#0001"}).ToInt(), 2);
    EXPECT_EQ(emoji->Placement().Child(0)->LocalPosition(), engine::Vector3(6, -16));
    emoji->label()->SetMostLines(3);
    EXPECT_EQ(AskLua("Say", {emoji, "abcdefghijklmnopqrst"}).ToInt(), 3);
    EXPECT_EQ(AskLua("Say", {emoji, "abc"}).ToInt(), 1);
    emoji->label()->SetMostLines(0);
    EXPECT_EQ(AskLua("Say", {emoji, "abcdefg"}).ToInt(), 2);
}

TEST_F(EmojiLabel, ABrokenFaceTableCostsOneText) {
    AddText(1, "#0001");
    for (int id : {1, 2}) AddRow(CFace{.Id = id, .MemberNum = 1, .PictureStart = 404});
    auto emoji = Show(R"({"components": [{"class": "Label", "Text": "old", "Overflow": "ResizeFreely"},
                                         {"class": "EmojiComponent"}]})")
                     ->Get<EmojiComponent>();
    emoji->SetText("new");
    EXPECT_TRUE(Errors.Has("Expected each face code once"));
    EXPECT_EQ(emoji->label()->Text(), "old");
    emoji->SetText("\xF0\x9F#00#0001#");
    EXPECT_EQ(emoji->Host().GetAllInChildren<engine::Sprite>().size(), 1u);
}
