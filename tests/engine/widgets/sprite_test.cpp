#include "engine/widgets/sprite.h"

#include <gtest/gtest.h>

#include "engine/objects/app.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/single_sprite.h"

namespace engine {

namespace {

// A sprite of 40 x 20 pixels on a texture of 100 x 100, with coordinates from (0.1, 0.6) to (0.5, 0.8).
class SpriteTest : public testing::Test {
 protected:
    App app;
    Ref<Panel> panel = SceneObject::Create("panel")->Add<Panel>();
    Ref<Atlas> atlas = MakeAtlas();
    Ref<Sprite> sprite = SceneObject::Create("sprite", &panel->Placement())->Add<Sprite>();

    SpriteTest() {
        sprite->SetAtlas(atlas);
        sprite->SetSpriteName("leaf");
        sprite->SetSize(80, 40);
    }
    Ref<Atlas> MakeAtlas() {
        Ref<Atlas> made = SceneObject::Create("atlas")->Add<Atlas>();
        made->Texture = new Texture(100, 100);
        made->Sprites = {{"leaf", 10, 20, 40, 20, {10, 5, 0, 5}, {}}};
        return made;
    }
    const WidgetGeometry& Draw(const Ref<Widget>& widget) {
        widget->Invalidate();
        widget->UpdateNow();
        return widget->Geometry();
    }
    // Each rectangle as its sides and coordinates.
    std::string Rectangles(const Ref<Widget>& widget) {
        const WidgetGeometry& geometry = Draw(widget);
        std::string text;
        for (size_t i = 0; i + 3 < geometry.Vertices.size(); i += 4) {
            const Vector3 &low = geometry.Vertices[i], &high = geometry.Vertices[i + 2];
            Vector2 from = geometry.Coordinates[i], to = geometry.Coordinates[i + 2];
            text += fmt::format("[{} {} {} {}|{:.3g} {:.3g} {:.3g} {:.3g}]", std::lround(low.x), std::lround(low.y),
                                std::lround(high.x), std::lround(high.y), from.x, from.y, to.x, to.y);
        }
        return text;
    }
};

}  // namespace

TEST_F(SpriteTest, FillsItsRectangleByType) {
    auto set = [&](SpriteType type, Flip flip = Flip::None) {
        return [=, this] { sprite->SetType(type), sprite->SetFlip(flip); };
    };
    auto fill = [&](FillDirection direction, bool inverts, float amount) {
        return [=, this] {
            sprite->SetFillDirection(direction), sprite->SetInvertsFill(inverts), sprite->SetFillAmount(amount);
        };
    };
    const struct {
        std::function<void()> set;
        const char* rectangles;
    } cases[] = {
        {set(SpriteType::Simple), "[-40 -20 40 20|0.1 0.6 0.5 0.8]"},
        {set(SpriteType::Simple, Flip::Both), "[-40 -20 40 20|0.5 0.8 0.1 0.6]"},
        // Without a right border there are two columns.
        {set(SpriteType::Sliced),
         "[-40 -20 -30 -15|0.1 0.6 0.2 0.65][-30 -20 40 -15|0.2 0.6 0.5 0.65]"
         "[-40 -15 -30 15|0.1 0.65 0.2 0.75][-30 -15 40 15|0.2 0.65 0.5 0.75]"
         "[-40 15 -30 20|0.1 0.75 0.2 0.8][-30 15 40 20|0.2 0.75 0.5 0.8]"},
        {set(SpriteType::Tiled, Flip::Horizontal),
         "[-40 -20 0 0|0.5 0.6 0.1 0.8][0 -20 40 0|0.5 0.6 0.1 0.8]"
         "[-40 0 0 20|0.5 0.6 0.1 0.8][0 0 40 20|0.5 0.6 0.1 0.8]"},
        {[&] {
             set(SpriteType::Advanced)();
             sprite->SetLeftMode(PartMode::Hidden), sprite->SetRightMode(PartMode::Hidden);
             sprite->SetBottomMode(PartMode::Hidden), sprite->SetTopMode(PartMode::Hidden);
             sprite->SetCenterMode(PartMode::Tiled);
         },
         "[-40 -20 -30 -15|0.1 0.6 0.2 0.65][-30 -15 0 -5|0.2 0.65 0.5 0.75][0 -15 30 -5|0.2 0.65 0.5 0.75]"
         "[30 -15 40 -5|0.2 0.65 0.3 0.75][-30 -5 0 5|0.2 0.65 0.5 0.75][0 -5 30 5|0.2 0.65 0.5 0.75]"
         "[30 -5 40 5|0.2 0.65 0.3 0.75][-30 5 0 15|0.2 0.65 0.5 0.75][0 5 30 15|0.2 0.65 0.5 0.75]"
         "[30 5 40 15|0.2 0.65 0.3 0.75][-40 15 -30 20|0.1 0.75 0.2 0.8]"},
        {set(SpriteType::Filled), "[-40 -20 40 20|0.1 0.6 0.5 0.8]"},
        {fill(FillDirection::Horizontal, false, 0.25f), "[-40 -20 -20 20|0.1 0.6 0.2 0.8]"},
        {fill(FillDirection::Horizontal, true, 0.25f), "[20 -20 40 20|0.4 0.6 0.5 0.8]"},
        {fill(FillDirection::Vertical, false, 0.5f), "[-40 -20 40 0|0.1 0.6 0.5 0.7]"},
        {fill(FillDirection::Vertical, false, -3), ""},
        // From the middle to the edge: each rectangle has the middle and the end of its slice.
        {fill(FillDirection::Radial, false, 0.25f), "[0 0 40 20|0.3 0.7 0.5 0.8][0 0 40 0|0.3 0.7 0.5 0.7]"},
        {fill(FillDirection::Radial, true, 0.125f), "[0 0 -40 20|0.3 0.7 0.1 0.8]"},
        {[&] {
             set(SpriteType::Simple)(), atlas->Sprites[0].Padding = {40, 0, 0, 20};
         },
         "[0 -20 40 0|0.1 0.6 0.5 0.8]"},
        {[&] {
             atlas->Sprites[0].Padding = {}, sprite->SetDrawnPart({0.25f, 0, 0.5f, 1});
         },
         "[-20 -20 0 20|0.1 0.6 0.5 0.8]"},
        {[&] { sprite->SetSpriteName("missing"); }, ""},
    };
    for (const auto& c : cases) {
        c.set();
        EXPECT_EQ(Rectangles(sprite), c.rectangles);
    }
}

TEST_F(SpriteTest, ColoursItsCornersByDirection) {
    const Color Top(1, 0, 0), Bottom(0, 1, 0);
    sprite->SetGradientTop(Top);
    sprite->SetGradientBottom(Bottom);
    sprite->SetColor({1, 1, 1, 0.5f});
    const struct {
        ColorChangeDirection direction;
        const char* corners;
    } cases[] = {{ColorChangeDirection::TopToBottom, "bttb"},
                 {ColorChangeDirection::LeftToRight, "ttbb"},
                 {ColorChangeDirection::RightToLeft, "bbtt"},
                 {ColorChangeDirection::BottomToTop, "tbbt"}};
    for (const auto& c : cases) {
        sprite->mColorChangeDirection = c.direction;
        for (SpriteType type : {SpriteType::ColorGradient, SpriteType::RadialClipping}) {
            sprite->SetType(type);
            // Of the two types, only RadialClipping needs the switch.
            sprite->SetAppliesGradient(type == SpriteType::RadialClipping);
            const auto& colors = Draw(sprite).Colors;
            for (size_t i = 0; i < 4; ++i) {
                Color color = c.corners[i] == 't' ? Top : Bottom;
                EXPECT_EQ(colors.at(i), Color(color.r, color.g, 0, 0.5f)) << c.corners << i;
            }
        }
    }
    sprite->SetAppliesGradient(false);
    EXPECT_EQ(Draw(sprite).Colors.at(0), Color(1, 1, 1, 0.5f));
    // A plain sprite has the top colour at the top, however it is cut up.
    sprite->SetAppliesGradient(true);
    sprite->SetType(SpriteType::Sliced);
    EXPECT_EQ(Draw(sprite).Colors.at(1), Color(0.125f, 0.875f, 0, 0.5f));
}

TEST_F(SpriteTest, CarriesItsCircleInTheThirdChannel) {
    Ref<Picture> picture = SceneObject::Create("picture", &panel->Placement())->Add<Picture>();
    picture->SetTexture(new Texture(64, 64));
    picture->SetSize(200, 100);
    picture->radialCircleCenterPos = {50, 0};
    picture->radialCircleRadius = 25;
    const struct {
        SpriteType type;
        Vector4 circle;
    } cases[] = {{SpriteType::RadialGradient, {1, 0.75f, 0.5f, 0.25f}},
                 {SpriteType::ColorGradient, {2, 0, 0, 0}},
                 {SpriteType::RadialClipping, {3, 0.75f, 0.5f, 0.25f}},
                 {SpriteType::Simple, {}}};
    for (const auto& c : cases) {
        picture->SetType(c.type);
        app.Step();
        EXPECT_EQ(panel->DrawCalls().back()->Mesh().uv3, std::vector<Vector4>(4, c.circle)) << c.type;
    }
}

TEST_F(SpriteTest, SharesADrawCallWithItsNeighboursOfTheSameAtlas) {
    auto add = [&](int depth, const Ref<Atlas>& of) {
        Ref<Sprite> added = SceneObject::Create("sprite", &panel->Placement())->Add<Sprite>();
        added->SetAtlas(of);
        added->SetSpriteName("leaf");
        added->SetDepth(depth);
        return added;
    };
    Ref<Sprite> between = add(1, MakeAtlas());
    add(2, atlas);
    app.Step();
    EXPECT_EQ(panel->DrawCalls().size(), 3u);
    between->SetDepth(3);
    app.Step();
    EXPECT_EQ(panel->DrawCalls().size(), 2u);
    between->SetAtlas(atlas);
    app.Step();
    EXPECT_EQ(panel->DrawCalls().size(), 1u);
    between->SetAtlas(nullptr);
    app.Step();
    EXPECT_EQ(panel->DrawCalls().at(0)->Mesh().Vertices.size(), 8u);
}

TEST_F(SpriteTest, TakesThePixelsOfWhatItShows) {
    atlas->Sprites[0].Padding = {3, 0, 0, 4};
    sprite->ResizeToPixels();
    EXPECT_EQ(Vector2(sprite->Width(), sprite->Height()), Vector2(43, 24));

    auto* cut = new CutPicture;
    cut->Texture = atlas->Texture;
    cut->Rectangle = {50, 0, 25, 10};
    Ref<SingleSprite> single = SceneObject::Create("single", &panel->Placement())->Add<SingleSprite>();
    single->SetShown(cut);
    single->ResizeToPixels();
    EXPECT_EQ(Rectangles(single), "[-13 -5 13 5|0.5 0 0.75 0.1]");
}

}  // namespace engine
