/*
 * Sets texts on a label and checks its size, the place of its letters, and the meshes and textures
 * they are drawn from. In most cases a font size of 20 gives letters 10 units wide and 20 high, so
 * expected sizes can be counted from the text. Later cases use real fonts on screens of different
 * heights, where the letters must get finer or coarser while the room they take in units stays the
 * same. A last one compares the layout with and without a window.
 */
#include "engine/widgets/label.h"

#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "engine/exposed.h"
#include "engine/files/file.h"
#include "engine/input/screen.h"
#include "engine/members/class_info.h"
#include "engine/objects/app.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_root.h"
#include "engine/window/window.h"

namespace engine {

namespace {

class LabelTest : public testing::Test {
 protected:
    App app;
    Ref<Panel> panel = SceneObject::Create("panel")->Add<Panel>();
    Ref<Label> label = SceneObject::Create("label", &panel->Placement())->Add<Label>();

    // All the counted sizes in this fixture rest on this font size.
    LabelTest() { label->SetFontSize(20); }
};

}  // namespace

TEST_F(LabelTest, DealsWithTextThatDoesNotFit) {
    const struct {
        Overflow overflow;
        int overflowWidth, mostLines;
        const char* text;
        // For example, at a line height of 13 a letter is 6.5 wide, so nine fit in 60. "one two",
        // "three" and "four" then take 3 * 13 = 39 of the 40 units, and 7 + 5 + 4 = 16 letters are
        // printed, as the space at a break is dropped.
        int width, height;  // afterwards, from 60 x 40
        float lineHeight;
        size_t letters;
    } cases[] = {
        {Overflow::Shrink, 0, 0, "one two", 60, 40, 20, 6},
        {Overflow::Shrink, 0, 0, "one two three four", 60, 40, 13, 16},
        {Overflow::Shrink, 0, 1, "one two", 60, 40, 17, 7},
        {Overflow::Clamp, 0, 0, "one two three four", 60, 40, 20, 6},
        {Overflow::Clamp, 0, 1, "one two", 60, 40, 20, 3},
        {Overflow::ResizeFreely, 0, 0, "one two three\nfour", 130, 40, 20, 17},
        {Overflow::ResizeFreely, 80, 0, "one two three", 70, 40, 20, 12},
        {Overflow::ResizeFreely, 0, 1, "one\ntwo", 30, 20, 20, 3},
        {Overflow::ResizeFreely, 0, 0, "", 0, 0, 20, 0},
        {Overflow::ResizeHeight, 0, 0, "one two three four", 60, 80, 20, 15},
    };
    for (const auto& c : cases) {
        // Clamp leaves the size alone. The style of the case before might fit the label to its old
        // text and undo the size set next.
        label->SetOverflow(Overflow::Clamp);
        label->SetSize(60, 40);
        label->SetOverflow(c.overflow);
        label->SetOverflowWidth(c.overflowWidth);
        label->SetMostLines(c.mostLines);
        label->SetText(c.text);
        EXPECT_EQ(Vector2(float(label->Width()), float(label->Height())), Vector2(float(c.width), float(c.height)))
            << c.text;
        EXPECT_EQ(label->Measures().LineHeight(), c.lineHeight) << c.text;
        EXPECT_EQ(label->PrintedLetters().size(), c.letters) << c.text;
    }
}

TEST_F(LabelTest, AlignsItsLines) {
    label->SetSize(100, 100);
    label->SetText("abc\nd");
    const struct {
        Pivot pivot;
        TextAlignment alignment;
        Vector2 first, last;  // lower left corners, from the lower left corner of the label
    } cases[] = {
        {Pivot::TopLeft, TextAlignment::Automatic, {0, 80}, {0, 60}},
        {Pivot::Center, TextAlignment::Automatic, {35, 50}, {45, 30}},
        {Pivot::BottomRight, TextAlignment::Automatic, {70, 20}, {90, 0}},
        {Pivot::BottomRight, TextAlignment::Left, {0, 20}, {0, 0}},
        {Pivot::Top, TextAlignment::Right, {70, 80}, {90, 60}},
    };
    for (const auto& c : cases) {
        label->SetPivot(c.pivot);
        label->SetAlignment(c.alignment);
        // Sides and letters are both read after the pivot is set, and their difference does not
        // depend on where they are measured from.
        Vector4 sides = label->Sides();
        auto letters = label->PrintedLetters();
        auto place = [&](const PrintedLetter& letter) {
            return Vector2(letter.Sides.x - sides.x, letter.Sides.y - sides.y);
        };
        EXPECT_EQ(place(letters.front()), c.first) << c.pivot;
        EXPECT_EQ(place(letters.back()), c.last) << c.pivot;
    }
}

TEST_F(LabelTest, DrawsColoursGradientsAndEffects) {
    label->SetText("a[0000ff]b c");
    label->SetColor({1, 0, 0, 0.5f});
    app.Step();
    // Fetched anew each time, as a step may make other draw calls.
    auto mesh = [&]() -> const VertexLists& { return panel->DrawCalls().at(0)->Mesh(); };
    // Three letters with four corners each: neither the space nor the colour code is drawn.
    ASSERT_EQ(mesh().Colors.size(), 12u);
    EXPECT_EQ(mesh().Colors[0], Color(1, 0, 0, 0.5f));
    // The code in the text replaces the colour but keeps the label's alpha.
    EXPECT_EQ(mesh().Colors[4], Color(0, 0, 1, 0.5f));

    label->SetAppliesGradient(true);
    label->SetGradientBottom({0.5f, 0.5f, 0.5f});
    label->SetEffect(TextEffect::Shadow);
    label->SetEffectColor({0, 1, 0, 0.5f});
    app.Step();
    // The shadow is a second set of letters. It comes first in the lists, and the letters
    // themselves begin at 12.
    ASSERT_EQ(mesh().Colors.size(), 24u);
    // The alphas of label and effect are multiplied: 0.5 * 0.5.
    EXPECT_EQ(mesh().Colors[0], Color(0, 1, 0, 0.25f));
    EXPECT_EQ(mesh().Vertices[0], mesh().Vertices[12] + Vector3(1, -1));
    // Corner 12 is at the bottom of its letter and takes the gradient's grey, corner 13 is at the
    // top and keeps the full red.
    EXPECT_EQ(mesh().Colors[12], Color(0.5f, 0, 0, 0.5f));
    EXPECT_EQ(mesh().Colors[13], Color(1, 0, 0, 0.5f));

    label->SetEffect(TextEffect::Outline);
    app.Step();
    // Four copies for the outline and the letters themselves: 5 * 12.
    EXPECT_EQ(mesh().Colors.size(), 60u);
}

TEST_F(LabelTest, ACopyLooksTheSame) {
    ExposeWidgets();
    Ref<Widget> anchor = SceneObject::Create("anchor", &panel->Placement())->Add<Widget>();
    label->SetBitmapFont(SceneObject::Create("font")->Add<BitmapFont>());
    label->SetOverflow(Overflow::ResizeHeight);
    label->SetText("one two");
    label->SetColor({1, 0, 0, 0.5f});
    // The height follows from the text in this style, so just the width is compared later.
    label->SetSize(50, 0);
    label->RightAnchor = {&anchor->Placement(), 1, 7};
    Ref<Label> copy = SceneObject::Create("copy", &panel->Placement())->Add<Label>();
    CopyFields(*ClassInfo::Find("Label"), copy.get(), label.get(), {});
    EXPECT_EQ(copy->BitmapFont(), label->BitmapFont());
    EXPECT_EQ(copy->Text(), "one two");
    EXPECT_EQ(copy->Color(), label->Color());
    EXPECT_EQ(copy->Width(), 50);
    // The copy hangs on the same widget as the original.
    EXPECT_EQ(copy->RightAnchor.Target, &anchor->Placement());
    EXPECT_EQ(copy->RightAnchor.Offset, 7);
}

TEST_F(LabelTest, MovesWidgetsThatAreAnchoredToItWhenItsTextChanges) {
    label->SetOverflow(Overflow::ResizeFreely);
    Ref<Widget> beside = SceneObject::Create("icon", &panel->Placement())->Add<Widget>();
    beside->SetSize(10, 10);
    beside->LeftAnchor = {&label->Placement(), 1, 0};
    beside->ResetAnchors();
    for (const char* text : {"ab", "abcdef"}) {
        label->SetText(text);
        app.Step();
        // The label is centred at 0, so its right side is at 5 units for each letter, and the
        // icon's centre is 5 further: 15 for "ab" and 35 for "abcdef".
        EXPECT_EQ(beside->Placement().LocalPosition().x, float(std::strlen(text)) * 5 + 5);
    }
}

TEST_F(LabelTest, HasFinerLettersOnALargerScreenInTheSameRoom) {
    constexpr int designed = 720;
    SceneObject::Create("root")->Add<WidgetRoot>()->ManualHeight = designed;
    Single<Fonts>().UseSystemFont();
    Ref<Label> labels[] = {label, SceneObject::Create("second", &panel->Placement())->Add<Label>()};
    std::u16string text(250, u'一');
    // So many different ones that finer letters need a larger texture.
    for (const Ref<Label>& each : labels) {
        // The difference of the addresses is the index of the letter. One label gets the first 250
        // characters and the other the next 250, so no two letters share a place on the texture.
        for (char16_t& letter : text) letter = char16_t(&letter - text.data() + u'一' + (each == label ? 0 : 250));
        each->SetFontSize(20);
        each->SetOverflow(Overflow::ResizeFreely);
        each->SetText(FromUtf16(text));
    }
    // Going up and down again shows that letters made for an earlier height are replaced too.
    for (int height : {designed, 2 * designed, designed * 3 / 2, designed, designed / 2}) {
        Single<Screen>().SetSize(1280, height, false);
        app.Step();
        // The width in units must not depend on the screen.
        EXPECT_EQ(label->Width(), 250 * 20);
        const DrawCall& call = *panel->DrawCalls().at(0);
        // Below the designed height the letters do not get coarser than one pixel for each unit.
        const float side = float(call.Source.Texture->Width()), fineness = std::max(1.0f, float(height) / designed);
        // Both labels are in one draw call and so on one texture. If it is replaced for the sake
        // of one, the other needs new coordinates as well.
        ASSERT_EQ(call.Mesh().Vertices.size(), 4 * 500u);
        for (size_t i = 0; i < call.Mesh().Vertices.size(); i += 4) {
            // Corners i and i + 2 are opposite, so their distance across is the letter's width.
            float units = call.Mesh().Vertices[i + 2].x - call.Mesh().Vertices[i].x;
            float pixels = side * (call.Mesh().Coordinates[i + 2].x - call.Mesh().Coordinates[i].x);
            // At height 1440, for example, a letter 20 units wide must cover 40 pixels of the
            // texture.
            ASSERT_NEAR(pixels, units * fineness, 0.01f) << "letter " << i / 4 << " at " << height;
            ASSERT_LE(units, 21);
        }
    }
}

TEST_F(LabelTest, HasCoarserLettersWhereTheFinestFitOnNoTexture) {
    SceneObject::Create("root")->Add<WidgetRoot>()->ManualHeight = 720;
    Single<Fonts>().UseSystemFont();
    std::u16string text;
    for (char16_t i = 0; i < 80; ++i) text += char16_t(u'一' + i);
    label->SetFontSize(200);
    label->SetOverflow(Overflow::ResizeFreely);
    label->SetText(FromUtf16(text));
    // 2160 / 720 asks for a fineness of 3. At 600 pixels a side, 80 letters would need 28.8
    // million pixels, at a fineness of 2 just 12.8 million.
    Single<Screen>().SetSize(3840, 2160, false);
    app.Step();
    app.Step();
    const uint32_t version = Single<Fonts>().TextureVersion;
    app.Step();
    // Once a fitting fineness is found it is kept. Trying the finer one again would make new
    // textures in every frame.
    EXPECT_EQ(Single<Fonts>().TextureVersion, version);
    EXPECT_EQ(Single<Fonts>().Fineness(), 2);
}

TEST(LabelSize, IsTheSameWithAndWithoutAWindow) {
    auto measure = [](bool inWindow) {
        // Each measurement has an app of its own, so fonts and window of one do not reach the
        // other.
        App app;
        // Has to be set before the window opens, which then needs no display.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        if (inWindow) Single<Window>().Open("test", Window::Display::Any);
        Ref<Label> label = SceneObject::Create("panel")->Add<Panel>()->Host().Add<Label>();
        label->SetOutlineFont(
            new OutlineFont("font", File::ReadBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")));
        label->SetFontSize(23);
        label->SetOverflow(Overflow::ResizeFreely);
        // Where the lines break depends on the exact widths of the letters, so even a small
        // difference between the two ways could change the size.
        label->SetOverflowWidth(100);
        label->SetText("Level 12 战士的等级");
        app.Step();
        return std::pair(label->Width(), label->Height());
    };
    EXPECT_EQ(measure(false), measure(true));
}

}  // namespace engine
