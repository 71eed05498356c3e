#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/text_input.h"
#include "tables/records/item_info.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/widgets/animators/change_sprite_and_go.h"
#include "ui/widgets/animators/small_animators.h"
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
    Step(12);
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_EQ(text->Alpha(), 1);
    Step(5);
    EXPECT_GT(object->Placement().LocalPosition().y, 50);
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
        AuctionBuy = {OnSearchChange = function(list) Record "found" (list.Count > 0 and list[0].Text or nil) end}
    )lua");
    AddText(1, "long sword");
    CItemInfo item{};
    item.ItemID = item.NameTextID = item.IsAuction = 1;
    AddRow(item);
    DataTableManager::Instance().OnFinishLoadTable();
    object->Get<engine::ProgressBar>()->SetValue(0.75f);
    object->Get<engine::TextInput>()->SetText("sword");
    object->Get<engine::TextInput>()->SetText("");
    EXPECT_EQ(TakeCalls(), "players(0.75) found(long sword) found()");
    EXPECT_EQ(object->Find("1")->Get<engine::Sprite>()->FillAmount(), 1);
    EXPECT_EQ(object->Find("2")->Get<engine::Sprite>()->FillAmount(), 0.5f);
}

TEST_F(SmallEffects, TheChatsBackgroundGoesOnlyWhenItHasFadedOut) {
    Object chat = Show(R"({"components": [{"class": "UIChatManager", "UIChatBackground": "T/Back"}], "children": [
        {"name": "Back", "components": [{"class": "Sprite"}, {"class": "AlphaTween", "From": 0, "To": 0.5,
            "Duration": 0.2, "Finished": {"Methods": [{"Target": "T", "Method": "OnTweenAlpha"}]}}]}]})");
    Object back = chat->Find("Back");
    Step(5);
    EXPECT_TRUE(back->Active());
    back->Get<engine::AlphaTween>()->PlayBack();
    Step(5);
    EXPECT_FALSE(back->Active());
}

TEST_F(SmallEffects, AnObjectBobsAroundItsStartAndFacesTheCamera) {
    Object object = engine::Instantiate(MakeTemplate(R"({"position": [10, 5, 0], "components": [
        {"class": "AniTranPosY", "BianShu": 1}, {"class": "LookAt", "lockY": true}]})"));
    float low = 5, high = 5;
    for (int frame = 0; frame < 200; ++frame) {
        Step();
        low = std::min(low, object->Placement().Position().y);
        high = std::max(high, object->Placement().Position().y);
    }
    EXPECT_NEAR(low, 4.3f, 0.41f);
    EXPECT_NEAR(high, 5.7f, 0.41f);
    EXPECT_EQ(object->Placement().Forward(), engine::Vector3(-1, 0, -1).Normalized());
    object->Get<LookAt>()->lockY = false;
    Step();
    EXPECT_EQ(object->Placement().Forward(),
              (View->Placement().Position() - object->Placement().Position()).Normalized());
}

TEST_F(SmallEffects, AnObjectBobsInItsPlaceAlsoWhenItsWindowGrowsFromNothingAndMoves) {
    Object window = Show(R"({"scale": [0, 0, 0], "children": [
        {"name": "Arrow", "position": [30, 200, 0], "components": [
            {"class": "AniTranPosY", "BianShu": 0.1, "PinLv": 0.1}]}]})");
    auto& arrow = window->Find("Arrow")->Placement();
    // Half the screen is one unit of the world.
    constexpr float Unit = 540;
    float farthest = 0;
    for (int frame = 0; frame < 200; ++frame) {
        Step();
        window->Placement().SetLocalScale(engine::Vector3::One * std::clamp(float(frame) / 20 - 1, 0.0f, 1.0f));
        window->Placement().SetLocalPosition({0, float(frame), 0});
        if (frame > 40) farthest = std::max(farthest, Distance(arrow.LocalPosition(), engine::Vector3(30, 200, 0)));
    }
    EXPECT_GT(farthest, 0.01f * Unit);
    EXPECT_LT(farthest, 0.11f * Unit);
}

TEST_F(SmallEffects, OneOfAGroupIsShownAndItsTweenPlaysAgain) {
    Object group = Show(R"({"components": [{"class": "PositionTween", "To": [0, 50, 0], "Duration": 0.2},
        {"class": "CUIRandAnimate", "m_RandShowGroup": ["T/1", "T/2"], "tp": "T"}],
        "children": [{"name": "1"}, {"name": "2"}]})");
    std::set<bool> seen;
    for (int round = 0; round < 30; ++round) {
        EXPECT_NE(group->Find("1")->Active(), group->Find("2")->Active());
        seen.insert(group->Find("1")->Active());
        EXPECT_EQ(group->Placement().LocalPosition().y, 0);
        Step(4);
        EXPECT_EQ(group->Placement().LocalPosition().y, 50);
        group->Get<CUIRandAnimate>()->ShowOne();
    }
    EXPECT_EQ(seen.size(), 2u);
}
