#include "engine/widgets/text_measures.h"

#include <gtest/gtest.h>

#include "engine/assets/bundle.h"
#include "engine/objects/app.h"
#include "engine/rendering/texture.h"

namespace engine {

// The built-in font: letters of size 20 are 10 wide.
TEST(TextMeasures, BreakLinesAtBlanksAndBesideChineseCharacters) {
    App app;
    const struct {
        const char* text;
        float width;
        const char* wrapped;
    } cases[] = {
        {"", 0, ""},
        {"one two three", 0, "one two three"},
        {"one two three", 70, "one two\nthree"},
        {"one two three", 80, "one two\nthree"},
        {"one  two", 40, "one \n two"},
        {"wonderful", 40, "wond\nerfu\nl"},
        {"a wonderful", 40, "a\nwond\nerfu\nl"},
        {"你好世界", 30, "你好世\n界"},
        {"ab你cd好", 40, "ab你\ncd好"},
        {"one\n\ntwo\n", 0, "one\n\ntwo\n"},
        {"four\ntwo", 40, "four\ntwo"},
        {"four \ntwo", 40, "four\ntwo"},
        {"[ff0000]one[-] two", 30, "[ff0000]one[-]\ntwo"},
        {"😀😀😀", 20, "😀😀\n😀"},
    };
    TextMeasures measures;
    measures.Size = 20;
    for (const auto& c : cases) {
        measures.MostWidth = c.width;
        std::string wrapped;
        EXPECT_TRUE(measures.Wrap(c.text, wrapped));
        EXPECT_EQ(wrapped, c.wrapped);
    }
    measures.MostWidth = 40;
    measures.MostLines = 2;
    std::string wrapped;
    EXPECT_FALSE(measures.Wrap("one two three", wrapped));
    EXPECT_EQ(wrapped, "one\ntwo");
}

TEST(TextMeasures, MeasureGrowingParts) {
    App app;
    TextMeasures measures;
    measures.Size = 20;
    measures.MostWidth = 50;
    // A row of blanks keeps its width, so that the part that reaches the next line can be told.
    const std::pair<const char*, Vector2> cases[] = {
        {"", {0, 0}},        {"abc", {30, 20}},     {"abc  ", {50, 20}},          {"abc   ", {50, 40}},
        {"abc\n", {30, 40}}, {"[00ff00]", {0, 20}}, {"[00ff00]ab[-]c", {30, 20}},
    };
    for (const auto& [text, size] : cases) EXPECT_EQ(measures.SizeOf(text), size) << text;
    measures.ReadsMarks = false;
    EXPECT_EQ(measures.SizeOf("[-]"), Vector2(30, 20));
}

TEST(TextMeasures, PrintLettersWithTheirPlaceInTheText) {
    App app;
    TextMeasures measures;
    measures.Size = 20;
    measures.MostWidth = 30;
    TextLayout layout = measures.Print("😀[ff0000]a[0000ff]b[-]c[-] d [bad]");
    std::string text;
    for (const PrintedLetter& letter : layout.Letters) {
        text += fmt::format("{}:{},{}{} ", letter.Index, letter.Sides.x, letter.Sides.y,
                            letter.Tint ? letter.Tint->r > 0 ? "r" : "b" : "");
    }
    EXPECT_EQ(text,
              "0:0,-20 10:0,-40r 19:10,-40b 23:20,-40r 28:0,-60 30:0,-80 31:10,-80 32:20,-80 33:0,-100 "
              "34:10,-100 ");
}

TEST(TextMeasures, UseTheFontsOfTheRun) {
    App app;
    TextMeasures measures;
    measures.Size = 32;
    EXPECT_EQ(measures.WidthOf(U'i'), 16);

    auto* pictures = SceneObject::Create("font")->Add<BitmapFont>().get();
    pictures->Texture = new Texture(100, 50);
    pictures->Size = 16;
    pictures->Letters = {{'7', 10, 5, 8, 10, 1, 3, 11}};
    measures.Font.Bitmap = pictures;
    EXPECT_EQ(measures.WidthOf(U'7'), 22);
    EXPECT_EQ(measures.WidthOf(U'8'), 0);
    Glyph glyph = measures.Font.Draw(U'7', 32);
    EXPECT_EQ(glyph.Sides, Vector4(2, 6, 18, 26));
    EXPECT_EQ(glyph.Coordinates, Vector4(0.1f, 0.7f, 0.18f, 0.9f));

    Ref<Bundle> bundle = new Bundle("fonts", AssetFiles::OfTexts({{"Font/Broken.TTF", "no font"}}));
    measures.Font.Bitmap = nullptr;
    measures.Font.Outline = bundle->Load<OutlineFont>("Font/Broken.TTF");
    ASSERT_TRUE(measures.Font.Outline);
    EXPECT_EQ(measures.WidthOf(U'i'), 16);

    Single<Fonts>().UseSystemFont();
    measures.Font = {};
    Ref<OutlineFont> font = Single<Fonts>().BuiltIn();
    EXPECT_LT(measures.WidthOf(U'i'), measures.WidthOf(U'm'));
    EXPECT_NEAR(measures.WidthOf(U'永'), 32, 1);
    EXPECT_GT(font->Advance(U'm', 32, FontStyle::Bold), font->Advance(U'm', 32, FontStyle::Normal));
    // The upright line of an "l" is there, and nothing beside it.
    glyph = font->Draw(U'l', 32, FontStyle::Normal);
    std::vector<Color32> pixels = font->Texture()->Pixels();
    auto alpha = [&](float u, float v) { return pixels[size_t(v * 512) * 512 + size_t(u * 512)].a; };
    Vector4 place = glyph.Coordinates;
    EXPECT_GT(alpha((place.x + place.z) / 2, (place.y + place.w) / 2), 200);
    EXPECT_EQ(alpha(place.z + 1.0f / 512, place.y), 0);
    EXPECT_GT(glyph.Sides.y, 0);
    EXPECT_LT(glyph.Sides.w, 32);

    // So many letters that the texture must grow.
    uint32_t version = Single<Fonts>().TextureVersion;
    for (char32_t letter = U'一'; letter < U'一' + 500; ++letter) font->Draw(letter, 32, FontStyle::Normal);
    EXPECT_EQ(Single<Fonts>().TextureVersion, version + 1);
    EXPECT_EQ(font->Texture()->Width(), 1024);
}

}  // namespace engine
