#include "engine/widgets/progress_bar.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/widgets/tween_position_ex.h"
#include "ui/widgets/tween_rotation_ex.h"
#include "ui/widgets/ui_banner_play_tween.h"
#include "ui/widgets/ui_button_ex.h"

using engine::Color;
using engine::Vector3;

using ExtendedWidgets = WorldOnScreen;

TEST_F(ExtendedWidgets, AButtonDarkensAllOfItselfAndIsClickedOnlyWhileEnabled) {
    Object object = Show(R"({"components": [{"class": "Sprite", "SpriteName": "up"},
        {"class": "BoxCollider", "Size": [100, 100, 1]},
        {"class": "CUIButtonEx", "pressedSprite": "down", "disabledSprite": "off"}],
        "children": [{"name": "Text", "components": [{"class": "Label", "Color": [1, 0, 0, 1]}]}]})");
    auto button = object->Get<CUIButtonEx>();
    auto sprite = object->Get<engine::Sprite>();
    auto text = object->GetInChildren<engine::Label>();
    int clicks = 0;
    button->onClick.Add([&] { clicks += CUIButtonEx::current == button; });
    Step();

    TouchDown({});
    Step(4);
    EXPECT_EQ(sprite->SpriteName(), "down");
    EXPECT_EQ(text->Color(), Color(0.8f, 0, 0));
    TouchUp();
    Step(4);
    EXPECT_EQ(sprite->SpriteName(), "up");
    EXPECT_EQ(text->Color(), Color::Red);

    button->SetIsEnabled(false);
    Tap({});
    Step(4);
    EXPECT_EQ(sprite->SpriteName(), "off");
    EXPECT_EQ(sprite->Color(), Color::Black);
    EXPECT_EQ(text->Color(), Color::Red);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ExtendedWidgets, TweensKeepToAnAxisAndTurnTheLongWay) {
    Object object = engine::SceneObject::Create("Thrown");
    object->Add<CTweenPositionEx>()->m_PositionType = CTweenPositionEx::EPositionType::TypeY;
    CTweenPositionEx::NewBegin(object, 0.5f, {5, 3, 5}, {}, 0, false);
    object->Placement().SetLocalPosition({1, 0, 2});
    Step(10);
    EXPECT_EQ(object->Placement().LocalPosition(), Vector3(1, 3, 2));

    CTweenRotationEx::Begin(object, 1, {0, 360, 0})->Sample(0.75f);
    EXPECT_NEAR(object->Placement().LocalEulerAngles().y, 270, 0.01f);
}

TEST_F(ExtendedWidgets, ATrailingBarDrainsInFourStepsAndRisesAtOnce) {
    Object object = Show(R"({"components": [{"class": "ProgressBar"},
        {"class": "CUIBannerPlayTween", "parentProgressBar": "T/Main"}],
        "children": [{"name": "Main", "components": [{"class": "ProgressBar", "Value": 0.8}]}]})");
    auto trailing = object->Get<engine::ProgressBar>();
    auto banner = object->Get<CUIBannerPlayTween>();
    Step();
    banner->parentProgressBar->SetValue(0.4f);
    banner->PlayBannerTween();
    for (float value : {0.7f, 0.6f, 0.5f, 0.4f, 0.4f}) {
        App.Step(0.05f);
        EXPECT_NEAR(trailing->Value(), value, 1e-5f);
    }
    banner->parentProgressBar->SetValue(0.9f);
    banner->PlayBannerTween();
    EXPECT_EQ(trailing->Value(), 0.9f);
}
