// The bag, what is worn and drunk, and the ways to travel, by touches alone; and what interrupts them.
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/assets/asset_store.h"
#include "engine/cameras/camera.h"
#include "engine/rendering/mesh.h"
#include "engine/rendering/renderer.h"
#include "engine/scenes/scene_loader.h"
#include "engine/widgets/label.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/network_manager.h"
#include "sample/server/game.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"
#include "ui/widgets/ui_list_view.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using sample::ServerKind;

namespace {

constexpr float AirHeight = 10;

class Gear : public Journey {
 protected:
    void SetUp() override { EnterWorld("Swordsman"); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    void OpenBag() {
        Click("Main/Bag");
        Await("the bag is open", [this] { return Shown("BagPanel/Close") && Reads("Red coat"); });
        Wait(0.2f);
    }
    void CloseBag() {
        if (Shown("BagPanel/Close")) Click("BagPanel/Close");
        Await("the main screen is back", [] { return bool(Shown("Main/Bag")); });
        Wait(0.2f);
    }
    void ClickLine(const std::string& item) {
        for (const auto& cell : Shown("BagPanel/Window")->GetAllInChildren<UIListCell>()) {
            auto labels = cell->Host().GetAllInChildren<engine::Label>();
            if (!cell->actived || !labels.front()->Text().ends_with(item)) continue;
            Click(cell->Host());
            return Wait(0.5f);
        }
        throw std::runtime_error("no line of the bag shows " + item);
    }
    void Use(const std::string& item) {
        OpenBag();
        ClickLine(item);
        CloseBag();
    }

    // By the name of the model that a part's mesh comes from.
    static bool Wears(engine::SceneObject& figure, const std::string& look) {
        return std::ranges::any_of(figure.GetAllInChildren<engine::SkinnedRenderer>(true), [&](const auto& part) {
            return part->Mesh && part->Mesh->Name.find(look) != std::string::npos;
        });
    }
    static bool Rides() { return Me() && Me()->RideMountManager && Me()->RideMountManager->MountObj; }
    static bool ShowsWings() {
        auto wings = Me()->PlayerWingOpen;
        return wings && (wings->Placement().Position() - Me()->Position()).Length() < 3;
    }
    static bool IsAtHeight(float height) { return Me() && std::abs(Me()->Position().y - height) < 0.2f; }
    static bool IsGiant() { return Me() && Me()->LoadFinish && Wears(Me()->Host(), "Rock"); }
    static bool IsHimself() { return Me() && Me()->LoadFinish && Wears(Me()->Host(), "Coat"); }

    void Mount() {
        Click("Main/Ride");
        Await("the player rides", [] { return Rides() && Plays(*Me(), "ride_idle"); });
    }
    void TakeOff() {
        Click("Main/Fly");
        Await("the player hovers", [] { return IsAtHeight(AirHeight) && Plays(*Me(), "flyidle01"); });
        Wait(0.3f);
    }
    void Land() {
        Click("Main/Fly");
        Await("the player has landed", [] { return IsAtHeight(0) && Plays(*Me(), "idle"); });
    }
    void StepIntoRing() {
        Drag("Main/Joystick",
             (engine::Vector2(60, 46) - engine::Vector2(Me()->Position().x, Me()->Position().z)).Normalized() * 60);
        Await("the ring lifts the player", [] { return Me()->Position().y > 3; });
        Release();
    }
    void Transform() {
        Use("Rock mask");
        Await("the player is a giant", [] { return IsGiant() && Plays(*Me(), "idle"); });
    }

    sample::Role OnServer() {
        sample::Role role;
        World.InGame([&](sample::Game& game) { role = game.Players.front().Character; });
        return role;
    }
    // With the camera behind him, and known to the server.
    void ExpectToGetAbout() {
        engine::Vector3 goal = Me()->Position() + engine::Vector3(-3, 0, 0);
        SteerTo(goal.x, goal.z);
        Wait(1);
        EXPECT_LT((Me()->Position() - goal).Length(), 1.5f);
        EXPECT_LT(DistanceTo(*Me(), OnServer().Where.X, OnServer().Where.Z), 0.5f);
        EXPECT_TRUE(Me()->IsInScreen());
    }
};

}  // namespace

TEST_F(Gear, TheBagIsAListThatScrolls) {
    OpenBag();
    auto list = Shown("BagPanel/Window/List")->Get<UIListView>();
    EXPECT_EQ(list->dataCount(), 7);
    World.InGame([](sample::Game& game) {
        for (uint32_t item : {30101, 30102}) game.PickedUp(game.Players.front(), item);
    });
    Await("what he gets is added", [&] { return list->dataCount() == 9; });
    EXPECT_FALSE(Reads("Mana powder"));
    Drag("BagPanel/Window", {0, 300});
    Release();
    Wait(1);
    ClickLine("Mana powder");
    EXPECT_EQ(list->dataCount(), 8);
    EXPECT_EQ(OnServer().Outfit.Worn.size(), 0u) << "a drag is no click";
}

TEST_F(Gear, EquipmentChangesBothFiguresAndThePower) {
    OpenBag();
    Object figure = engine::FindActive("112Swordsman");
    ASSERT_TRUE(figure);
    ClickLine("Red coat");
    for (auto* one : {&*figure, &Me()->Host()}) EXPECT_TRUE(Wears(*one, "RedCoat")) << one->Name;
    AwaitText("FightValueShowPanel/Power/Change/Place/Up", "30");
    AwaitText("FightValueShowPanel/Power/Digit1", "3");
    Await("the popup closes", [] { return !Shown("FightValueShowPanel/Power"); });

    ClickLine("Jade sword");
    ClickLine("Red coat");
    for (auto* one : {&*figure, &Me()->Host()}) {
        EXPECT_TRUE(Wears(*one, "JadeSword") && Wears(*one, "BlueCoat")) << one->Name;
        EXPECT_FALSE(Wears(*one, "RedCoat")) << one->Name;
    }
    AwaitText("FightValueShowPanel/Power/Change/Place/Down", "30");
    CloseBag();
    EXPECT_FALSE(figure->ActiveInTree());
    ExpectToGetAbout();
}

TEST_F(Gear, APillIsTakenAtHalfHealthUntilNoneIsLeft) {
    AwaitText("Main/Potions", "自动服药 Pills ×3");
    auto hurt = [this](float health) {
        World.InGame([&](sample::Game& game) { game.SetHealth(game.Players.front(), health); });
        Wait(0.5f);
    };
    hurt(110);
    EXPECT_TRUE(Reads("Pills ×3"));
    hurt(90);
    EXPECT_TRUE(Reads("Pills ×2"));
    EXPECT_GE(Me()->BaseAttribute()->Health, 140);
    hurt(10);
    EXPECT_TRUE(Reads("Pills ×2")) << "the next one has to wait";
    Await("the last one is taken", [&] { return hurt(10), !Reads("Pills"); });
}

TEST_F(Gear, AHorseCarriesThePlayerFaster) {
    Click("Main/Ride");
    Step();
    EXPECT_TRUE(Reads("whistle"));
    Use("Horse whistle");
    Mount();
    EXPECT_TRUE(Shown("Main/Ride/On"));
    Drag("Main/Joystick", {0, -60});
    Wait(0.5f);
    float start = Me()->Position().z;
    Wait(1);
    EXPECT_NEAR(start - Me()->Position().z, 8, 0.5f);
    EXPECT_TRUE(Plays(*Me(), "ride_run"));
    Release();
    Click("Main/Ride");
    Await("the player is on foot", [] { return !Rides() && Plays(*Me(), "idle"); });
    ExpectToGetAbout();
    EXPECT_FALSE(OnServer().Outfit.Rides);
}

TEST_F(Gear, WingsTakeOffAndLand) {
    Use("White wings");
    TakeOff();
    EXPECT_TRUE(Shown("Main/Fly/On"));
    EXPECT_TRUE(ShowsWings());
    ExpectToGetAbout();
    // From above a hut, too.
    SteerTo(40, 54);
    Wait(0.5f);
    Click("Main/Fly");
    Await("the player has landed", [] { return Plays(*Me(), "idle"); });
    EXPECT_FALSE(Shown("Main/Fly/On"));
    EXPECT_FALSE(OnServer().Outfit.Flies);
}

TEST_F(Gear, TheRingFliesARiderToTheGate) {
    Use("Horse whistle");
    Mount();
    SteerTo(56, 44);
    StepIntoRing();
    EXPECT_FALSE(Rides());
    Wait(1);
    EXPECT_TRUE(ShowsWings()) << "they are lent to him";
    Await("the flight ends", [] { return DistanceTo(*Me(), 57, 76) < 0.5f && Plays(*Me(), "idle"); });
    EXPECT_TRUE(IsAtHeight(0));
    EXPECT_FALSE(ShowsWings());
    ExpectToGetAbout();
}

TEST_F(Gear, TheMaskMakesAGiantWhoFightsAndChangesBack) {
    OpenBag();
    for (const char* item : {"Red coat", "White wings"}) ClickLine(item);
    CloseBag();
    Transform();
    EXPECT_FALSE(Shown("Main/Fly"));
    SteerTo(54, 57);
    Click("Main/Auto");
    Await("he hits", [this] { return !Actions(sample::UseSkill).empty(); });
    Click("Main/Auto");
    Await("his time is over", [] { return IsHimself() && Plays(*Me(), "idle"); });
    Wait(1);
    EXPECT_TRUE(Wears(Me()->Host(), "RedCoat"));
    SteerTo(50, 44);
    Wait(0.5f);
    TakeOff();
    Land();
}

namespace {

enum class Way { Riding, TakingOff, Flying, OnTheLine, Transformed };
enum class Break { SceneChange, LostConnection, ReturnToLogin };

class Interrupted : public Gear, public testing::WithParamInterface<std::tuple<Way, Break>> {
 protected:
    void TearDown() override {
        auto failures = Failures();
        // Said of all that is sent without a connection.
        if (std::get<Break>(GetParam()) == Break::LostConnection) std::erase(failures, "clientSocket is null");
        EXPECT_EQ(failures, std::vector<std::string>{});
    }

    void Begin(Way way) {
        if (way == Way::Riding) Mount();
        if (way == Way::Flying) TakeOff();
        if (way == Way::Transformed) Transform();
        if (way == Way::OnTheLine) {
            SteerTo(56, 44);
            StepIntoRing();
        }
        if (way == Way::TakingOff) {
            Click("Main/Fly");
            Await("the player rises", [] { return Me()->Position().y > 3; });
        }
    }
    // What has lasted.
    void End(Way way, Break cause) {
        bool lasts = cause == Break::SceneChange;
        EXPECT_EQ(Rides(), way == Way::Riding);
        EXPECT_EQ(IsGiant(), lasts && way == Way::Transformed);
        bool flies = lasts && (way == Way::Flying || way == Way::TakingOff);
        EXPECT_TRUE(IsAtHeight(flies ? AirHeight : 0)) << Me()->Position().y;
        ExpectToGetAbout();
        if (flies) Land();
        if (Rides()) Click("Main/Ride");
        if (IsGiant()) Use("Rock mask");
        Await("the player is as ever", [] { return IsHimself() && !Rides() && Plays(*Me(), "idle"); });
    }

    void GoTo(uint8_t scene) {
        World.InGame([&](sample::Game& game) { game.Transfer(game.Players.front(), game.World.SafePlaceIn(scene)); });
        AwaitWorld();
        Wait(2);
    }
    void Leave(Break cause) {
        if (cause == Break::ReturnToLogin) {
            Ioo::GameManager()->ChangeAccount();
        } else {
            for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World.Disconnect(server);
            Await("the connections are lost", [] {
                Ioo::NetworkManager()->SendPingTimeTest();
                return bool(Shown("MessageTextBox/Message"));
            });
            // A flight keeps all widgets away until it ends.
            Await("he goes back", [this] {
                if (Shown("MessageTextBox/OK")) Click("MessageTextBox/OK");
                return !Shown("MessageTextBox/OK");
            });
        }
        Await("the login is open", [] { return Ioo::GameManager()->GetBackState() == 0 && Shown("OnLogin/Login"); });
        Wait(3);
    }
    void ComeBack() {
        LogIn();
        ChooseRole();
        AwaitWorld();
        Wait(2);
    }

    // Answers what lives at the login, or in the other scene.
    Names Round(Way way, Break cause) {
        Begin(way);
        if (cause == Break::SceneChange)
            GoTo(2);
        else
            Leave(cause);
        // The merged mesh of a figure that is gone waits for this, which the next loading screen does.
        engine::UnloadUnusedAssets();
        Names living = AllThatLives();
        if (cause != Break::SceneChange) ComeBack();
        End(way, cause);
        GoTo(1);
        return living;
    }
};

std::string NameOfCase(const testing::TestParamInfo<Interrupted::ParamType>& info) {
    const char* ways[] = {"Riding", "TakingOff", "Flying", "OnTheLine", "Transformed"};
    const char* breaks[] = {"SceneChange", "LostConnection", "ReturnToLogin"};
    return std::string(ways[int(std::get<Way>(info.param))]) + "_" + breaks[int(std::get<Break>(info.param))];
}

}  // namespace

TEST_P(Interrupted, TheClientPlaysOnAndKeepsNothing) {
    auto [way, cause] = GetParam();
    OpenBag();
    for (const char* item : {"White wings", "Horse whistle"}) ClickLine(item);
    CloseBag();
    // It fills the pools.
    Round(way, cause);
    Names before = Round(way, cause);
    EXPECT_EQ(Changes(before, Round(way, cause)), "");
}

INSTANTIATE_TEST_SUITE_P(
    Travel, Interrupted,
    testing::Combine(testing::Values(Way::Riding, Way::TakingOff, Way::Flying, Way::OnTheLine, Way::Transformed),
                     testing::Values(Break::SceneChange, Break::LostConnection, Break::ReturnToLogin)),
    NameOfCase);
