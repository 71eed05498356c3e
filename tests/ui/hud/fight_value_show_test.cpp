/*
 * Drives the rolling number popup and the spark gauge frame by frame through their scene objects,
 * checking what a player would see. The popup fixture builds an inactive panel, and Roll hands it
 * a value and a change, activates it and records each distinct number until the finish callback
 * hides it. Tests share one popup within a case, so digits left by one roll can show in the next.
 * The gauge test needs no popup and works through the progress bar's change event.
 */
#include "ui/hud/fight_value_show.h"

#include "effects/play_effect_type.h"
#include "engine/widgets/progress_bar.h"
#include "tests/ui/hud/world_on_screen.h"

namespace {

struct PowerPopup : WorldOnScreen {
    PowerPopup() {
        // The panel starts inactive so that its parameter can be set before activation begins a
        // roll.
        Object object = Show(R"({"active": false, "components": [{"class": "TableLayout"}, {"class": "Sprite"},
            {"class": "CFightValueShow", "m_Highlabel": "T/Up", "m_highAlpha": "T/Up", "m_highPosition": "T/Up",
             "m_Lowlabel": "T/Down", "m_lowAlpha": "T/Down", "m_lowPosition": "T/Down", "m_tableComp": "T",
             "m_ZhanLiSprite": "T/Title"}], "children": [{"name": "Title", "components": [{"class": "Sprite"}]},
            {"name": "Up", "components": [{"class": "Label"}, {"class": "AlphaTween"}, {"class": "CTweenPositionEx"}]},
            {"name": "Down", "components": [{"class": "Label"}, {"class": "AlphaTween"}, {"class": "CTweenPositionEx"}]}]})");
        Popup = object->Get<CFightValueShow>();
        // Seven digit objects limit what can be shown to 9999999.
        for (int i = 0; i < 7; ++i)
            Popup->NumObjs.push_back(
                &engine::SceneObject::Create("Digit", &object->Placement())->Add<engine::Label>()->Host());
        // Hiding the popup here is what ends the loop in Roll; a test that replaces this callback
        // must close it itself.
        Scene->UserInfo()->PlayEffectFinish = [this](PLAYEFFECTTYPE) { Popup->Host().SetActive(false); };
    }

    // Every number that the popup shows until it closes.
    std::string Roll(int value, int change) {
        // The value is the final total, so the roll starts from value minus change: 102 with 4
        // starts at 98.
        Popup->PanelParameter =
            std::make_shared<CFightValueShow::CFightTable>(CFightValueShow::CFightTable{value, change > 0, change});
        Popup->Host().SetActive(true);
        std::string seen, last;
        for (int frame = 0; frame < 300 && Popup->Host().Active(); ++frame) {
            Step();
            std::string now;
            // Index 0 is the units digit, so each later digit goes in front.
            for (const auto& digit : Popup->NumObjs) {
                if (digit->Active()) now.insert(0, digit->Get<engine::Label>()->Text());
            }
            if (std::exchange(last, now) != now) seen += now + " ";
        }
        return seen + (Popup->Host().Active() ? "open" : "closed");
    }

    engine::Ref<CFightValueShow> Popup;
};

}  // namespace

TEST_F(PowerPopup, RollsOnePlaceAtATimeAndCloses) {
    // A gain rolls units first, 8 through 9, 0 and 1 to 2, without carrying into the tens.
    EXPECT_EQ(Roll(102, 4), "098 099 090 091 092 002 102 closed");
    EXPECT_EQ(Popup->m_Highlabel->Text(), "4");
    // A loss settles the highest place first.
    EXPECT_EQ(Roll(999, -1), "1000 0000 0900 0990 0999 closed");
    EXPECT_EQ(Popup->m_Lowlabel->Text(), "1");
    EXPECT_EQ(Roll(999, 0), "0999 closed");
    // The start is 10000000, whose leading 1 has no digit object.
    EXPECT_EQ(Roll(9000000, -1000000), "0000000 9000000 closed") << "from eight digits";
    // Too large a value leaves the previous digits showing.
    EXPECT_EQ(Roll(10000000, 5), "9000000 closed");
    EXPECT_TRUE(Errors.Has("fightvalue is too large"));
}

TEST_F(PowerPopup, ReportsItsEndOnceWhoeverClosesIt) {
    int ended = 0;
    Scene->UserInfo()->PlayEffectFinish = [&](PLAYEFFECTTYPE) { ++ended; };
    Popup->PanelParameter = std::make_shared<CFightValueShow::CFightTable>(CFightValueShow::CFightTable{102, true, 4});
    // Three frames interrupt the roll; 300 let it finish by itself.
    for (int framesOpen : {3, 300}) {
        Popup->Host().SetActive(true);
        Step(framesOpen);
        Popup->Host().SetActive(false);
        EXPECT_EQ(ended, framesOpen == 300) << "whoever closes it is through with that first";
        Step(2);
        // The interrupted roll reports within these two frames, while the finished one must not
        // report again.
        EXPECT_EQ(std::exchange(ended, 0), 1);
    }
}

TEST_F(PowerPopup, EndsNoNoticeWhenItIsMadeAheadOfTime) {
    int ended = 0;
    Scene->UserInfo()->PlayEffectFinish = [&](PLAYEFFECTTYPE) { ++ended; };
    Popup->InitSuccess = [](const auto&, const Object& panel) { panel->SetActive(false); };
    Popup->Host().SetActive(true);
    Step(5);
    EXPECT_FALSE(Popup->Host().Active());
    EXPECT_EQ(ended, 0);
}

using Gauge = WorldOnScreen;

TEST_F(Gauge, KeepsItsSparksOnTheRim) {
    Object gauge = Show(R"({"components": [{"class": "CaculateNuqiPos", "leftSpark": "T/Left", "rightSpark": "T/Right"},
        {"class": "ProgressBar", "Changed": {"Methods": [{"Target": "T", "Method": "caculatePosandSet"}]}}],
        "children": [{"name": "Left"}, {"name": "Right"}]})");
    Step();
    // Height is linear in the value on a radius of 70: 0.25 gives y = -70 + 140 * 0.25 = -35, and
    // x = sqrt(4900 - 1225) = 60.62.
    for (auto [value, x, y] : {std::tuple(0.25f, 60.62f, -35.0f), {1, 0, 70}, {0, 0, -70}}) {
        gauge->Get<engine::ProgressBar>()->SetValue(value);
        EXPECT_LT(Distance(gauge->Find("Left")->Placement().LocalPosition(), engine::Vector3(-x, y)), 0.01f);
        EXPECT_LT(Distance(gauge->Find("Right")->Placement().LocalPosition(), engine::Vector3(x, y)), 0.01f);
    }
}
