/*
 * Plays the game's screen notices through the hooks that CEffectsManager puts into
 * CMainPlayerInfo, and checks their order, sounds, tweens and calls to the panels. The fixture
 * gives the manager one-second particles named by the number of their kind, and script stubs that
 * write down each call. Tests call the hooks, then compare Watch, which reads the screen once a
 * second, with the expected digits, and Told with the expected calls. Most notices queue up, so
 * the time stepped between calls decides which one is current.
 */
#include "effects/effects_manager.h"
#include "engine/assets/instantiate.h"
#include "engine/particles/particle_system.h"
#include "engine/tweens/tween_group.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/label.h"
#include "tables/records/equip_info.h"
#include "tests/actors/cast.h"
#include "tests/support/content.h"
#include "tests/support/game_shell.h"
#include "tests/support/game_sounds.h"
#include "tests/support/scripts.h"
#include "ui/hud/ui_hud_float.h"
#include "world/main_player_info.h"

namespace {

using Kind = PLAYEFFECTTYPE;

class ScreenEffects : public testing::Test, public GameShell {
 protected:
    ScreenEffects() {
        RunScript(R"(told = ""
                     local function note(name) return function(id) told = told .. name .. id .. " " end end
                     EffectsPanel = {InitSystemOpenInfo = note("open")}
                     SystemOpenMng = {OnSystemOpenEffectFinish = note("opened")}
                     AchieveFinishPanel = {OnAchieveFinish = note("achieved")})");
        // All up to the combat power have particles of one second.
        for (int kind = 0; kind <= Kind::FIGHTVALUE; ++kind) {
            auto object = engine::SceneObject::Create(std::to_string(kind), &Manager->Placement());
            // The position in the list has to equal the kind, since the object's name is that
            // number and Shown prints it.
            Manager->m_effectsList.push_back(object->Add<engine::ParticleSystem>());
            Manager->m_effectsList.back()->Duration = 1;
            object->SetActive(false);
        }
        App.Step();
    }
    // The kinds of notice that are on the screen.
    std::string Shown() const {
        std::string kinds;
        // Particles below a hidden manager are not counted, even if they are active themselves.
        for (const auto& particles : Manager->m_effectsList)
            kinds += particles->Host().ActiveInTree() ? particles->Name() : "";
        return kinds;
    }
    // The notices on the screen, second by second.
    std::string Watch(int seconds) {
        std::string seen;
        // Looks before it steps, so the first entry is the screen as it is at the call. A second
        // without a notice leaves just a comma.
        for (; seconds > 0; --seconds, App.Step(1.0f)) seen += Shown() + ",";
        return seen;
    }
    static std::string Told() { return RunScript("return told"); }

    engine::Ref<CEffectsManager> Manager = engine::SceneObject::Create("Effects")->Add<CEffectsManager>();
    CMainPlayerInfo& User = *Scene->UserInfo();
};

}  // namespace

TEST_F(ScreenEffects, ComeOneAfterTheOtherAndAnAchievementWaitsForItsPanel) {
    Manager->Host().SetActive(false);
    // The manager is inactive when these requests come in, and they must still be played.
    User.PlaySystemOpenUIEffect(12);
    User.PlayAccessTask(Kind::ACCEPTTASK);
    User.PlayAchieveFinishEffect(3);
    User.PlayBossWarning(Kind::BOSSWARNING);
    // The opening plays for the first second and the task for the second. Then the achievement has
    // told its panel and waits, so nothing is seen until CallPlayAchieveFinishEffect lets its
    // particles, kind 4, play.
    EXPECT_EQ(Watch(4), "5,1,,,");
    EXPECT_EQ(Told(), "open12 opened12 achieved3 ");
    User.CallPlayAchieveFinishEffect();
    EXPECT_EQ(Watch(2), "4,,");
}

TEST_F(ScreenEffects, ChangesOfCombatPowerThatWaitAreMerged) {
    for (int power : {1, 2, 3, 4}) User.PlayFightValue(power, true, 1);
    // The first change plays at once. The other three wait and become one, so the notice lasts two
    // seconds, not four.
    EXPECT_EQ(Watch(3), "6,6,,");
}

TEST_F(ScreenEffects, AReportedEndTakesAwayNoOtherNotice) {
    // Nothing is playing yet, so this report must have no effect. The empty Told at the end shows
    // that no opening was announced as finished.
    User.PlayEffectFinish(Kind::SYSTEMOPEN);
    User.PlayFightValue(1, true, 1);
    User.PlayComplateTask(Kind::COMPELETEASK);
    User.PlayCanSubmitTask(Kind::CANSUBMITTASK);
    App.Step(0.5f);
    User.PlayEffectFinish(Kind::FIGHTVALUE);
    // The first report ends the combat power early and kind 2 takes over. The second no longer
    // fits the current notice and must not end it, or the watch would begin with 3.
    User.PlayEffectFinish(Kind::FIGHTVALUE);
    App.Step(0.75f);
    EXPECT_EQ(Watch(3), "2,3,,");
    EXPECT_EQ(Told(), "");
}

TEST_F(ScreenEffects, ALevelUpPlaysBesideTheQueue) {
    Manager->m_LevelUpObj = engine::SceneObject::Create("Level");
    Manager->m_LevelUpLabel = Manager->m_LevelUpObj->Add<engine::Label>();
    User.PlayAccessTask(Kind::ACCEPTTASK);
    User.PlayRoleUpLevel(14);
    EXPECT_EQ(Manager->m_LevelUpLabel->Text(), "14");
    // Both digits in one entry mean that kinds 0 and 1 are on the screen together.
    EXPECT_EQ(Watch(2), "01,,");
}

TEST_F(ScreenEffects, TheCurrentNoticePlaysAgainAfterHidingAndTheHooksEndWithTheManager) {
    User.PlaySystemOpenUIEffect(2);
    Manager->Host().SetActive(false);
    // Five seconds would be enough for the one-second notice to end, but hidden time does not
    // count. It begins again, so "open2" is told twice and "opened2" once.
    App.Step(5.0f);
    Manager->Host().SetActive(true);
    EXPECT_EQ(Watch(2), "5,,");
    EXPECT_EQ(Told(), "open2 open2 opened2 ");
    engine::DestroyNow(Manager);
    EXPECT_FALSE(User.PlayRoleUpLevel || User.AfterLoadScene || User.PlayEffectFinish);
}

TEST_F(ScreenEffects, EachNoticeOfATaskHasItsSoundAndPlaysItsTweensFromTheStart) {
    InstallFiles({AddSoundRow(1), AddSoundRow(2), AddSoundRow(3), AddSoundRow(4)});
    for (auto [constant, sound] : {std::pair(6000, "1"), {6001, "2"}, {6002, "3"}, {3004, "4"}})
        Define(constant, sound);
    auto banner = MakeTemplate(R"({"components": [{"class": "Label"}, {"class": "TweenGroup"},
        {"class": "AlphaTween", "enabled": false, "Duration": 1, "From": 1, "To": 0},
        {"class": "ScaleTween", "enabled": false, "Duration": 1, "From": [1, 1, 1], "To": [3, 3, 3]}]})");
    // Puts a new banner into the manager's own field and returns the same object, so the case can
    // watch what the manager does to it.
    auto newBanner = [&](engine::Ref<engine::SceneObject>& slot) { return slot = engine::Instantiate(banner); };
    const struct {
        std::function<void()> hook;
        engine::Ref<engine::SceneObject> banner;
        const char* sound;
    } cases[] = {
        {[&] { User.PlayAccessTask(Kind::ACCEPTTASK); }, newBanner(Manager->m_acceptTaskTweenObj), "1"},
        {[&] { User.PlayComplateTask(Kind::COMPELETEASK); }, newBanner(Manager->m_completeTaskTweenObj), "2"},
        {[&] { User.PlayCanSubmitTask(Kind::CANSUBMITTASK); }, newBanner(Manager->m_canSubmitTaskTweenObj), "3"},
        {[&] { User.AfterLoadScene(); }, newBanner(Manager->m_sceneNameObj), ""},
    };
    // The scene name starts out hidden, so its hook has to activate it before the tweens can run.
    Manager->m_sceneNameObj->SetActive(false);
    for (int round = 0; round < 2; ++round) {
        for (const auto& c : cases) {
            c.hook();
            EXPECT_EQ(TakeSounds(), c.sound);
            App.Step(0.5f);
            // Halfway through one second, alpha has gone from 1 to 0.5 and scale from 1 to 2. The
            // second round reaches the same values just if the tweens restart.
            EXPECT_NEAR(c.banner->Get<engine::Label>()->Alpha(), 0.5f, 0.02f) << c.sound;
            EXPECT_NEAR(c.banner->Placement().LocalScale().x, 2, 0.04f) << c.sound;
            // Takes the time to 1.5 seconds, past the end of the tweens and particles, so the next
            // notice does not have to wait.
            App.Step(1.0f);
        }
    }
    User.PlayBossWarning(Kind::BOSSWARNING);
    EXPECT_EQ(TakeSounds(), "4");
}

TEST_F(ScreenEffects, NewEquipmentWaitsForItsPanelAndExperienceForNothing) {
    RunScript("GetNewEquipPanel = {ShowNewEquip = function(equip) told = told .. equip.ItemID .. ' ' end}");
    // The constant 3073 leads to text 5. Both must be set before the call of Start below.
    Define(3073, "5");
    AddText(5, "经验");
    // The text is read at the start.
    Manager->Start();
    Manager->m_getExpHUD = engine::SceneObject::Create("Experience")->Add<UIHUDFloat>();
    for (int id : {7, 8}) User.PlayGetNewEquipEffect(std::make_shared<EquipInfo>(EquipInfo{.ItemID = id}));
    User.PlayGetExpEffect(120);
    std::set<std::string> texts;
    // No step comes between the request and this look, so the experience must show at once,
    // although new equipment is waiting.
    for (const auto& label : Manager->m_getExpHUD->Host().GetAllInChildren<engine::Label>())
        texts.insert(label->Text());
    EXPECT_TRUE(texts.contains("120") && texts.contains("经验"));
    App.Step(5.0f);
    // Time alone does not bring up the second item, even after five seconds. It waits for the
    // report that the first panel is finished.
    EXPECT_EQ(Told(), "7 ");
    User.PlayEffectFinish(Kind::GETNEWEQUIP);
    EXPECT_EQ(Told(), "7 8 ");
}
