#include "audio/music_manage.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/single_sprite.h"
#include "tables/records/game_audio.h"
#include "tests/support/game_shell.h"
#include "tests/support/sounds.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/widgets/tween_position_ex.h"
#include "ui/widgets/tween_rotation_ex.h"
#include "ui/widgets/ui_banner_play_tween.h"
#include "ui/widgets/ui_button_ex.h"
#include "ui/widgets/ui_play_sound.h"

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

TEST_F(ExtendedWidgets, AButtonFollowsTheMouseAndADragThatBeganOnIt) {
    Object panel = Show(R"json({"children": [{"name": "Button", "layer": "UI(2D)", "components": [
        {"class": "Sprite", "SpriteName": "up"}, {"class": "BoxCollider", "Size": [100, 100, 1]},
        {"class": "CUIButtonEx", "hoverSprite": "over", "pressedSprite": "down"}]},
        {"name": "Other", "layer": "UI(2D)", "position": [200, 0, 0],
         "components": [{"class": "BoxCollider", "Size": [100, 100, 1]}]}]})json");
    auto button = panel->GetInChildren<CUIButtonEx>();
    auto& input = engine::Single<engine::Input>();
    constexpr engine::Vector2 On = Middle, Beside = Middle + engine::Vector2(200, 0);
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { input.MouseMove(On); }, "over"},
        {[&] { input.MouseButton(true, On); }, "down"},
        {[&] { input.MouseMove(On + engine::Vector2(20, 0)); }, "down"},
        {[&] { input.MouseMove(Beside); }, "up"},
        {[&] { input.MouseMove(On); }, "down"},
        {[&] { input.MouseButton(false, On); }, "over"},
        {[&] { button->SetNormalSprite("rest"); }, "over"},
        {[&] { input.MouseMove(Beside); }, "rest"},
        {[&] { input.MouseButton(true, Beside); }, "rest"},
        {[&] { input.MouseMove(On); }, "rest"},
        {[&] { button->dragHighlight = true, input.MouseMove(Beside), Step(), input.MouseMove(On); }, "down"},
        {[&] { panel->SetActive(false), panel->SetActive(true); }, "rest"},
    };
    Step();
    for (const auto& c : cases) {
        c.first();
        Step();
        EXPECT_EQ(button->Host().Get<engine::Sprite>()->SpriteName(), c.second) << &c - cases;
    }

    LogRecorder log;
    button->SetState(CUIButtonEx::State::Disabled, true);
    engine::DestroyNow(panel);
    EXPECT_EQ(log.Texts, std::vector<std::string>());
}

TEST_F(ExtendedWidgets, AButtonSwapsSinglePicturesAndAPlainTintOnlyDarkens) {
    Object object = Show(R"({"components": [{"class": "SingleSprite", "Color": [1, 0, 0, 1]},
                                            {"class": "BoxCollider", "Size": [100, 100, 1]}]})");
    auto sprite = object->Get<engine::SingleSprite>();
    auto tint = object->Add<CUIButtonColorEx>();
    TouchDown({});
    Step(4);
    EXPECT_EQ(sprite->Color(), Color(0.8f, 0, 0));
    tint->SetIsEnabled(false);
    EXPECT_EQ(sprite->Color(), Color::Red);
    TouchUp();

    engine::Ref<engine::CutPicture> up = new engine::CutPicture, down = new engine::CutPicture;
    auto button = object->Add<CUIButtonEx>();
    button->SetNormalSprite2D(up);
    button->pressedSprite2D = down;
    TouchDown({});
    EXPECT_EQ(sprite->Shown(), down);
    TouchUp();
    EXPECT_EQ(sprite->Shown(), up);
}

TEST(ClickSound, IsPlayedByItsTriggerAlone) {
    const struct {
        int trigger, sound;
        bool atPress, atClick;
    } cases[] = {{0, 7, false, true}, {3, 7, true, true}, {4, 7, false, false}, {0, 0, false, false}};
    for (const auto& c : cases) {
        GameShell shell;
        LogRecorder log;
        shell.InstallFiles({{"AllPrefabs/Sound/click.wav", ToneFile(1)}});
        CGameAudio row{};
        row.Key = 7, row.MusicType = CTableAudio::TypeAudio, row.Music1 = "Sound/click";
        row.OverlapNum = 1, row.AudioStrength = row.PlayProbability = 100;
        AddRow(row);
        auto sound =
            engine::SceneObject::Create("Button", &engine::SceneObject::Create("Bag")->Placement())->Add<UIPlaySound>();
        sound->trigger = c.trigger, sound->soundID = c.sound;
        auto isHeard = [&] {
            shell.App.Step(10, 0.001f);
            return !engine::Single<engine::Live<engine::AudioSource>>().List().empty();
        };
        sound->OnPress(true);
        EXPECT_EQ(isHeard(), c.atPress) << c.trigger;
        sound->OnPress(false);
        sound->OnClick();
        EXPECT_EQ(isHeard(), c.atClick) << c.trigger;
        EXPECT_EQ(log.Has("声音ID 没有配置 对象名字=== Bag"), c.sound == 0);
    }
}

TEST_F(ExtendedWidgets, AnAnchoredWidgetIsTweenedWithItsAnchorsAndAPlainStartTakesTheEnginesTween) {
    Object object = Show(R"({"children": [{"name": "Tab", "components": [
        {"class": "Widget", "LeftAnchor": {"Target": "T"}}, {"class": "CTweenPositionEx", "m_PositionType": "TypeY"}]}]})");
    Object tab = object->Find("Tab");
    Step();
    CTweenPositionEx::NewBegin(tab, 0, {80, 30, 5}, {}, 0, false);
    Step(2);
    EXPECT_EQ(tab->Placement().LocalPosition(), Vector3(80, 30, 0));

    EXPECT_TRUE(CTweenPositionEx::Begin(object, 0.2f, {1, 1, 0}, true));
    Step(4);
    EXPECT_EQ(object->Placement().Position(), Vector3(1, 1, 0));
    EXPECT_FALSE(object->Get<CTweenPositionEx>());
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
