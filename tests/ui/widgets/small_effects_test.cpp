#include "engine/physics/collider.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/text_input.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/widgets/animators/change_sprite_and_go.h"
#include "ui/widgets/animators/ui_update_move.h"

using SmallEffects = WorldOnScreen;

TEST_F(SmallEffects, ACardTurnsFliesAndShowsItsReward) {
    RunScript(R"lua(
        RollOverCardPanel = {ButtonClick = function(card) card.State, card.WhichTime = 5, 2 end}
        for _, name in ipairs {"ItemShow", "ChangeState", "TweenOver"} do
            RollOverCardPanel[name] = function(_, ...) Record(name)(...) end
        end
    )lua");
    Object card = Show(R"({"components": [{"class": "Sprite"}, {"class": "BoxCollider", "Size": [100, 100, 1]},
        {"class": "RotationTween", "Duration": 0.2}, {"class": "PositionTween"}, {"class": "ChangeSpriteAndGo"}]})");
    card->Get<engine::PositionTween>()->SetEnabled(false);
    Tap({});
    Step(20);
    EXPECT_EQ(TakeCalls(), "ItemShow(0) ChangeState() TweenOver()");
    EXPECT_EQ(card->Placement().LocalPosition(), engine::Vector3());

    Tap({});
    engine::BeginTween<engine::RotationTween>(card, 0.2f, engine::Vector3(0, 90, 0), {.KeepHandlers = true});
    Step(10);
    EXPECT_EQ(TakeCalls(), "ItemShow(2)");
    EXPECT_EQ(card->Get<engine::Sprite>()->SpriteName(), "UI_FB_FanPai_002");
}

TEST_F(SmallEffects, AFloatingObjectStartsAnewEachTime) {
    Object object = Show(R"({"components": [{"class": "CUIUpdateMove"}],
                             "children": [{"name": "Text", "components": [{"class": "Label"}]}]})");
    auto move = object->Get<CUIUpdateMove>();
    auto text = object->GetInChildren<engine::Label>();
    Step(12);
    EXPECT_FALSE(move->Enabled());
    EXPECT_EQ(object->Placement().LocalPosition(), engine::Vector3(50, 0));
    EXPECT_EQ(text->Alpha(), 0);
    move->SetEnabled(true);
    EXPECT_EQ(object->Placement().LocalPosition(), engine::Vector3());
    EXPECT_EQ(text->Alpha(), 1);
}

TEST_F(SmallEffects, ShowingAnEffectAgainStartsItsWaitAnew) {
    Object object =
        Show(R"({"components": [{"class": "CUIEffectShowState", "m_bStateHide": true, "m_fHideTime": 1}]})");
    Step(7);
    object->SetActive(false);
    object->SetActive(true);
    Step(7);
    EXPECT_TRUE(object->Active());
    Step(4);
    EXPECT_FALSE(object->Active());
}

TEST_F(SmallEffects, ControlsReachWhatTheirTemplateBinds) {
    Object object = Show(R"({"components": [
        {"class": "Slider", "Changed": {"Methods": [{"Target": "T/Bars", "Method": "SetValue"},
                                                    {"Target": "T/Setting", "Method": "Change"}]}},
        {"class": "TextInput", "Changed": {"Methods": [{"Target": "T/Search", "Method": "OnChange"}]}}], "children": [
        {"name": "Bars", "components": [{"class": "CUIMultiBar", "m_sprites": ["T/1", "T/2"]}]},
        {"name": "Setting", "components": [{"class": "UISameScreenPlayer", "m_UISlider": "T"}]},
        {"name": "Search", "components": [{"class": "CSearchInput", "m_SearchInput": "T"}]},
        {"name": "1", "components": [{"class": "Sprite"}]}, {"name": "2", "components": [{"class": "Sprite"}]}]})");
    RunScript(R"lua(
        PlayerSettingPanel = {OnSameScreenPlayer = Record "players"}
        AuctionBuy = {OnSearchChange = function(list) Record "found" (list.Count) end}
    )lua");
    object->Get<engine::ProgressBar>()->SetValue(0.75f);
    object->Get<engine::TextInput>()->SetText("sword");
    object->Get<engine::TextInput>()->SetText("");
    EXPECT_EQ(TakeCalls(), "players(0.75) found(0) found(0)");
    EXPECT_EQ(object->Find("1")->Get<engine::Sprite>()->FillAmount(), 1);
    EXPECT_EQ(object->Find("2")->Get<engine::Sprite>()->FillAmount(), 0.5f);
}
