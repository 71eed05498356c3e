// The bag, what is worn and drunk, and the ways to travel, by touches alone; and what interrupts them.
#include "actors/agent_player.h"
#include "engine/assets/loading.h"
#include "engine/cameras/camera.h"
#include "engine/rendering/mesh.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/label.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "tests/journey/journey.h"
#include "tests/journey/other_player.h"
#include "ui/widgets/ui_list_view.h"
#include "world/role_attribute.h"

using sample::ServerKind;

namespace {

constexpr float AirHeight = 24;

class Gear : public Journey {
 protected:
    void SetUp() override { EnterWorld("Swordsman"); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    void OpenBag() {
        Click("Main/Bag");
        Await("the bag is open", [this] { return Shown("BagPanel/Close") && Reads("Red coat"); });
        Settle(0.2f);
    }
    void CloseBag() {
        if (Shown("BagPanel/Close")) Click("BagPanel/Close");
        Await("the main screen is back", [] { return bool(Shown("Main/Bag")); });
        Wait(0.2f);
    }
    static engine::SceneObject& LineOf(const std::string& item) {
        for (const auto& cell : Shown("BagPanel/Window")->GetAllInChildren<UIListCell>()) {
            auto labels = cell->Host().GetAllInChildren<engine::Label>();
            if (cell->actived && labels.front()->Text().ends_with(item)) return cell->Host();
        }
        throw std::runtime_error("no line of the bag shows " + item);
    }
    void ClickLine(const std::string& item) {
        Click(LineOf(item));
        Settle(0.5f);
    }
    void Use(const std::string& item) {
        OpenBag();
        ClickLine(item);
        CloseBag();
    }

    // Whether the figure wears a part whose mesh comes from the model of this name.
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
    // The ring lies on the look-out.
    void StepIntoRing() {
        SteerTo(54, 39.5f);
        SteerTo(60, 39.5f);
        Drag("Main/Joystick",
             (engine::Vector2(60, 46) - engine::Vector2(Me()->Position().x, Me()->Position().z)).Normalized() * 60);
        Await("the ring lifts the player", [] { return Me()->Position().y > 3; });
        Release();
    }
    void Transform() {
        Use("Rock mask");
        Await("the player is a giant", [] { return IsGiant() && Plays(*Me(), "idle"); });
    }

    // The figure turns under a drag over the middle of its body.
    void ExpectToTurn(engine::SceneObject& figure, const engine::Camera& view) {
        engine::Vector3 before = figure.Placement().Forward();
        engine::Vector3 middle = figure.Placement().Position() + engine::Vector3(0, 1, 0);
        DragFrom(engine::Vector2(view.WorldToScreen(middle)), {60, 0});
        Release();
        EXPECT_GT(Angle(before, figure.Placement().Forward()), 20) << figure.Name;
    }

    // The player can still walk, with the camera behind him, and the server knows.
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
    auto& input = engine::Single<engine::Input>();
    input.MouseMove(PixelOf(*Shown("BagPanel/Window")));
    for (auto [turns, isInView] : {std::pair(3.0f, false), {-3.0f, true}}) {
        Step();
        input.TurnWheel(turns);
        Wait(1);
        EXPECT_EQ(Reads("Mana powder"), isInView);
    }
    // Whoever has all his mana keeps the powder.
    for (auto [mana, things] : {std::pair(sample::Role::MaxMana, 9), {10.0f, 8}}) {
        World.InGame([mana = mana](sample::Game& game) { game.SetMana(game.Players.front(), mana); });
        ClickLine("Mana powder");
        EXPECT_EQ(list->dataCount(), things) << mana;
    }
    EXPECT_EQ(OnServer().Outfit.Worn.size(), 0u) << "a drag is no click";
}

TEST_F(Gear, EquipmentChangesBothFiguresAndThePower) {
    OpenBag();
    Object figure = engine::FindActive("112Swordsman");
    ASSERT_TRUE(figure);
    Click(LineOf("Red coat"));
    AwaitText("FightValueShowPanel/Power/Change/Place/Up", "30");
    AwaitText("FightValueShowPanel/Power/Digit1", "3");
    Await("the popup closes", [] { return !Shown("FightValueShowPanel/Power"); });
    Settle(0);
    for (auto* one : {&*figure, &Me()->Host()}) EXPECT_TRUE(Wears(*one, "RedCoat")) << one->Name;

    ClickLine("Jade sword");
    Click(LineOf("Red coat"));
    AwaitText("FightValueShowPanel/Power/Change/Place/Down", "30");
    Settle(0.5f);
    for (auto* one : {&*figure, &Me()->Host()}) {
        EXPECT_TRUE(Wears(*one, "JadeSword") && Wears(*one, "BlueCoat")) << one->Name;
        EXPECT_FALSE(Wears(*one, "RedCoat")) << one->Name;
    }
    ExpectToTurn(*figure, *engine::FindTagged("Camera3D")->Get<engine::Camera>());
    CloseBag();
    EXPECT_FALSE(figure->ActiveInTree());
    ExpectToGetAbout();

    Leave(Break::ReturnToLogin);
    LogIn();
    AwaitText("SelectRole/Title", "选择角色");
    Settle(0.5f);
    ExpectToTurn(*engine::FindActive("Swordsman"), *engine::Camera::Main());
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

TEST_F(Gear, QuickClicksTakeMedicineEachTimeButPutOnClothesOnce) {
    World.InGame([](sample::Game& game) { game.SetHealth(game.Players.front(), 110); });
    OpenBag();
    for (const char* item : {"Healing pill", "Red coat"}) {
        for (int click = 0; click < 2; ++click) Click(LineOf(item));
        Settle(0.5f);
    }
    EXPECT_EQ(OnServer().Health, sample::Role::MaxHealth);
    EXPECT_TRUE(OnServer().Outfit.Worn.contains(sample::Outfit::Coat));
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
    const engine::Vector3 hut(40, 0, 54);
    SteerTo(hut.x, hut.z);
    Wait(0.5f);
    Click("Main/Fly");
    Await("the player has landed", [] { return Plays(*Me(), "idle"); });
    EXPECT_FALSE(Shown("Main/Fly/On"));
    EXPECT_FALSE(OnServer().Outfit.Flies);
    engine::Vector3 goal = hut + (Me()->Position() - hut).Normalized() * 6;
    SteerTo(goal.x, goal.z);
}

TEST_F(Gear, WingsTakeOffAfterAFight) {
    Use("White wings");
    constexpr int bamboo = 2;
    Tap(*Actor(bamboo));
    Await("it dies", [] { return Plays(*Actor(bamboo), "death"); });
    Await("the player stands", [] { return Plays(*Me(), "idle"); });
    // The player can't take off before he has put his sword away.
    Await("the fight is over", [] { return !Me()->BaseAttribute()->GetAttackState(); });
    TakeOff();
}

TEST_F(Gear, TheRingFliesARiderToTheGate) {
    Use("Horse whistle");
    Mount();
    SteerTo(56, 44);
    Await("the ring says what it is", [this] { return Reads("Step into the ring"); });
    StepIntoRing();
    EXPECT_FALSE(Rides());
    Await("wings are lent to him", [] { return ShowsWings(); });
    Await("the flight ends", [] { return DistanceTo(*Me(), 57, 76) < 0.5f && Plays(*Me(), "idle"); });
    EXPECT_TRUE(IsAtHeight(0));
    EXPECT_FALSE(ShowsWings());
    EXPECT_TRUE(IsSeenTurnedAlike());
    ExpectToGetAbout();
    Click("Main/Fly");
    Await("he hears that he has no wings", [this] { return Reads("First put on the wings"); });
    Use("White wings");
    TakeOff();
}

TEST_F(Gear, ThePlayerStaysOnTheFloorsOfTheLookOut) {
    constexpr float high = 2.6f;
    SteerTo(56, 42);
    SteerTo(64, 42);
    EXPECT_TRUE(IsAtHeight(0)) << "there is a way through below the bridge";
    TapPlace(61.4f, 44.6f, high);
    Await("a tap leads him up to the terrace", [] { return IsAtHeight(high) && Plays(*Me(), "idle"); });
    EXPECT_LT(DistanceTo(*Me(), 61.4f, 44.6f), 0.5f);
    SteerTo(60, 42);
    EXPECT_TRUE(IsAtHeight(high)) << "he stands on the bridge";
    Use("Horse whistle");
    Mount();
    EXPECT_TRUE(IsAtHeight(high));
    Click("Main/Ride");
    Await("he is on foot again", [] { return !Rides(); });
    EXPECT_TRUE(IsAtHeight(high));

    Click("Main/Tracker");
    AwaitText("TalkBeyond3DPanel/Text", "帮我赶走");
    EXPECT_TRUE(IsAtHeight(0));
    Await("the elder has turned to him", [] {
        const Agent& elder = *Actor(1);
        return Angle(elder.Forward(), Me()->Position() - elder.Position()) < 5;
    });
}

TEST_F(Gear, TheLookOutHidesNobodyWhoStandsAtItsWalls) {
    auto fades = [] {
        return engine::FindActive("Terrace")->Get<engine::Renderer>()->SharedMaterial()->ShaderName() == "Custom/Alpha";
    };
    SteerTo(60, 50);
    // The straightened edge of the ground leads a little into the corner.
    SteerTo(61.5f, 48.5f);
    Await("he is seen through it", fades);
    SteerTo(56, 50);
    Await("it is as before", [&] { return !fades(); });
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

TEST_F(Gear, DeathEndsTheRideAndLeavesAGiantWhole) {
    auto dieAndGetUp = [this] {
        Kill();
        GetUp();
        ExpectToGetAbout();
    };
    Use("Horse whistle");
    Mount();
    dieAndGetUp();
    EXPECT_FALSE(Rides());
    Use("White wings");
    TakeOff();
    dieAndGetUp();
    EXPECT_TRUE(IsAtHeight(0));
    EXPECT_FALSE(ShowsWings() || Shown("Main/Fly/On"));
    Mount();
    TakeOff();
    Land();
    Transform();
    dieAndGetUp();
}

TEST_F(Gear, AFlyingPlayerGoesOnBehindTheGate) {
    Use("White wings");
    TakeOff();
    constexpr float groundLayer = 0x10000;
    Me()->SetSeekTarget(2, {57, groundLayer, 31});
    AwaitWorld();
    EXPECT_LT(DistanceTo(*Me(), 50, 26), 3);
    Await("he is where he wanted to be", [] { return DistanceTo(*Me(), 57, 31) < 0.5f; });
    ExpectToGetAbout();
}

TEST_F(Gear, ShowsTheClothesAndTheMountOfAnotherPlayer) {
    using sample::Message;
    enum Cell : uint8_t { Coat = 1, Wings, Whistle, Mask };
    OtherPlayer other(World);
    auto he = [&] { return Actor(int(1000 + other.Role)); };
    auto use = [&](Cell cell) {
        other.Send(Message(GMI_CTOS_LGS_USEUIITEM).Add(0, uint8_t(0), uint8_t(cell), uint8_t(1)));
    };
    Await("he is there", [&] { return bool(he()); });
    for (Cell cell : {Coat, Wings, Whistle}) use(cell);
    Await("he wears the coat", [&] { return Wears(he()->Host(), "RedCoat"); });
    other.Send(Message(GMI_CTOS_LGS_RIDESTATE).Add(uint8_t(1)));
    Await("he rides", [&] { return Plays(*he(), "ride_idle"); });
    other.Send(Message(GMI_CTOS_LGS_VEHICLE_INFO).Add(uint8_t(1)));
    Await("he hovers", [&] { return Plays(*he(), "flyidle01") && he()->Position().y > AirHeight - 1; });
    other.Send(Message(GMI_CTOS_LGS_VEHICLE_INFO).Add(uint8_t(2), 48.0f, 48.0f));
    Await("he has landed", [&] { return Plays(*he(), "idle") && DistanceTo(*he(), 48, 48) < 0.5f; });
    use(Mask);
    Await("he is a giant", [&] { return he() && Wears(he()->Host(), "Rock"); });
    use(Mask);
    Await("he is himself", [&] { return he() && Wears(he()->Host(), "RedCoat"); });
    other.Send(Message(GMI_CTOS_GS_RECEIVECOMMAND).Add(uint16_t(12), uint8_t(1), uint8_t(1), uint8_t(1)));
    Await("he flies the line", [&] { return he()->Position().y > 3; });
    ExpectToGetAbout();
    Await("he is at its end", [&] { return Plays(*he(), "idle") && DistanceTo(*he(), 57, 76) < 0.5f; });
}

TEST_F(Gear, PlayersWhoLandBeforeTheirFiguresHaveLoadedAreWhereTheyAreByThen) {
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
        constexpr int longerThanTheLine = 300;
        return name.find("figures") != name.npos ? longerThanTheLine : 1;
    };
    sample::Role walker, idler;
    World.InGame([&](sample::Game& game) {
        sample::Player& me = game.Players.front();
        for (auto [role, id] : {std::pair(&walker, 77u), {&idler, 78u}}) {
            *role = me.Character;
            role->Id = id;
            // The figures of the player's own profession are there already.
            role->Profession = sample::U8(3 - me.Character.Profession);
            role->Outfit.IsOnLine = true;
            role->Outfit.Line = 1;
            me.Send(sample::CreationOf(*role));
        }
        me.Send(sample::Walk(walker.ObjectId(), {1, 57, 76}, {1, 57, 60}));
        me.Send(sample::Halt(walker.ObjectId(), {1, 57, 60}, 0));
    });
    for (auto [role, z] : {std::pair(&walker, 60.0f), {&idler, 76.0f}}) {
        Await("he is there", [&] { return bool(Actor(role->ObjectId())); });
        Wait(1);
        EXPECT_LT(DistanceTo(*Actor(role->ObjectId()), 57, z), 0.5f);
    }
}

TEST_F(Gear, OtherPlayersFlyAboveCellsThatAreBlockedOnTheGround) {
    const sample::Place above{1, 34.4f, 67.2f};
    sample::Role flyer;
    World.InGame([&](sample::Game& game) {
        sample::Player& me = game.Players.front();
        flyer = me.Character;
        flyer.Id = 77;
        flyer.Outfit.Flies = true;
        me.Send(sample::CreationOf(flyer));
        me.Send(sample::Walk(flyer.ObjectId(), flyer.Where, above));
        me.Send(sample::Halt(flyer.ObjectId(), above, 0));
    });
    auto he = [&] { return Actor(flyer.ObjectId()); };
    Await("he is there", [&] { return he() && !he()->IsMove; });
    EXPECT_LT(DistanceTo(*he(), above.X, above.Z), 0.5f);
}

TEST_F(Gear, ADashThatAnotherPlayerCutsShortEndsThere) {
    sample::Role other;
    auto he = [&] { return Actor(other.ObjectId()); };
    World.InGame([&](sample::Game& game) {
        sample::Player& me = game.Players.front();
        other = me.Character;
        other.Id = 77;
        me.Send(sample::CreationOf(other));
    });
    Await("he is there", [&] { return he() && Plays(*he(), "idle"); });
    const sample::Place from = other.Where, aim{from.Scene, from.X, from.Z + 4};
    World.InGame([&](sample::Game& game) {
        auto dash = sample::U16(100 * other.Profession + 16);
        game.Players.front().Send(sample::SkillUse(other.ObjectId(), {aim, from, 0, -1, dash, 1}));
    });
    Await("he dashes", [&] { return he()->Position().z > from.Z + 1; });
    float end = he()->Position().z;
    World.InGame([&](sample::Game& game) {
        game.Players.front().Send(sample::Halt(other.ObjectId(), {from.Scene, from.X, end}, 0));
    });
    Wait(2);
    EXPECT_NEAR(he()->Position().z, end, 0.6f);
}

TEST_F(Gear, NobodyRunsBackToWhereHisFlightHasBegun) {
    sample::Role flyer;
    auto tell = [&](const sample::Message& message) {
        World.InGame([&](sample::Game& game) { game.Players.front().Send(message); });
    };
    auto he = [&] { return Actor(flyer.ObjectId()); };
    World.InGame([&](sample::Game& game) { flyer = game.Players.front().Character; });
    flyer.Id = 77;
    tell(sample::CreationOf(flyer));
    Await("he is there", [&] { return he() && Plays(*he(), "idle"); });
    sample::Place ring = flyer.Where;
    ring.X += 6;
    tell(sample::Walk(flyer.ObjectId(), flyer.Where, ring));
    Wait(0.5f);
    constexpr uint8_t flight = 12, up = 1, line = 1;
    tell(sample::Command(flyer.ObjectId(), flight).Add(up, line, uint8_t(1), sample::Outfit::LentWings));
    Wait(0.1f);
    tell(sample::Halt(flyer.ObjectId(), ring, 0));
    Await("he is at the end of the line", [&] { return DistanceTo(*he(), 57, 76) < 0.1f; });
    Wait(1);
    tell(sample::Change(flyer.ObjectId(), sample::Property::Rides, uint8_t(0)));
    Wait(1);
    EXPECT_LT(DistanceTo(*he(), 57, 76), 0.1f);
}

TEST_F(Gear, APlayerWhoIsHimselfAgainFliesOnAlongTheLine) {
    OtherPlayer other(World);
    auto he = [&] { return Actor(int(1000 + other.Role)); };
    auto tell = [&](const sample::Message& message) {
        World.InGame([&](sample::Game& game) { game.Players.front().Send(message); });
    };
    Await("he is there", [&] { return he() && Plays(*he(), "idle"); });
    constexpr int giant = 11, himself = -1;
    constexpr uint8_t flight = 12, up = 1, line = 1;
    int id = he()->BaseAttribute()->CRID;
    for (float pause : {0.0f, 0.03f, 0.06f, 0.1f}) {
        tell(sample::Change(id, sample::Property::Shape, giant, 60.0f));
        Await("he is a giant", [&] { return he() && Wears(he()->Host(), "Rock"); });
        he()->JumpTo({50, 0, 50});
        tell(sample::Change(id, sample::Property::Shape, himself, 0.0f));
        Wait(pause);
        tell(sample::Command(id, flight).Add(up, line, uint8_t(1), sample::Outfit::LentWings));
        Await("he is at the end of the line", [&] { return he() && DistanceTo(*he(), 57, 76) < 0.1f; });
    }
}

TEST_F(Gear, AFlyingPlayerIsSeenInTheAirThoughHisWingsLoadLate) {
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
        return name.find("wings") != name.npos ? 60 : 1;
    };
    OtherPlayer other(World);
    auto he = [&] { return Actor(int(1000 + other.Role)); };
    Await("he is there", [&] { return he() && Plays(*he(), "idle"); });
    constexpr uint8_t wings = 2, up = 1;
    other.Send(sample::Message(GMI_CTOS_LGS_USEUIITEM).Add(0, uint8_t(0), wings, uint8_t(1)));
    other.Send(sample::Message(GMI_CTOS_LGS_VEHICLE_INFO).Add(up));
    Await("his wings have come", [&] { return bool(he()->PlayerWingOpen); });
    Wait(2);
    EXPECT_NEAR(he()->Position().y, AirHeight, 0.2f);
}

namespace {

enum class Way { Riding, TakingOff, Flying, OnTheLine, Transformed, InTheBag, Mounting, Landing, Changing, Fighting };

class Interrupted : public Gear, public testing::WithParamInterface<std::tuple<Way, Break>> {
 protected:
    // Fights until the monster has been hit and the next blow is under way.
    void PickFight() {
        static constexpr int Bamboo = 2;
        static constexpr float FullHealth = 60;
        auto monstersHealth = [this] {
            float health = 0;
            World.InGame([&](sample::Game& game) { health = game.FindInhabitant(Bamboo)->Health; });
            return health;
        };
        SteerTo(50, 58);
        Await("the monster is there", [] { return Actor(Bamboo) && Plays(*Actor(Bamboo), "idle"); });
        // The wounds of earlier rounds must not let the first blow end the fight.
        World.InGame([](sample::Game& game) { game.FindInhabitant(Bamboo)->Health = FullHealth; });
        Tap(*Actor(Bamboo));
        Await("the monster is hurt", [&] { return monstersHealth() < FullHealth; });
        Await("the second blow is under way", [] { return Plays(*Me(), "attack2"); });
    }

    void Begin(Way way) {
        if (way == Way::Fighting) PickFight();
        if (way == Way::Riding) Mount();
        if (way == Way::Flying) TakeOff();
        if (way == Way::Transformed) Transform();
        if (way == Way::InTheBag) {
            // The popups of earlier rounds must not stand in the way of this one.
            Await("no popup is left", [] { return !Shown("FightValueShowPanel/Power"); });
            OpenBag();
            Click(LineOf("Red coat"));
            Await("the power rolls", [] { return bool(Shown("FightValueShowPanel/Power")); });
        }
        if (way == Way::Mounting) {
            Click("Main/Ride");
            Await("the server knows it", [this] { return OnServer().Outfit.Rides; });
        }
        if (way == Way::Landing) {
            TakeOff();
            Click("Main/Fly");
            Await("the player sinks", [] { return Me()->Position().y < AirHeight - 3; });
        }
        if (way == Way::Changing) {
            OpenBag();
            Click(LineOf("Rock mask"));
            Await("the change begins", [] { return Me()->BaseAttribute()->IsChangeModelState(); });
        }
        if (way == Way::OnTheLine) {
            SteerTo(56, 44);
            StepIntoRing();
        }
        if (way == Way::TakingOff) {
            Click("Main/Fly");
            Await("the player rises", [] { return Me()->Position().y > 3; });
        }
    }
    // Ends what the interruption has not ended.
    void End(Way way, Break cause) {
        bool lasts = cause == Break::SceneChange;
        EXPECT_EQ(Rides(), way == Way::Riding || way == Way::Mounting);
        // The time of the player's other shape may be over by now.
        bool isChanged = OnServer().Outfit.Shape != 0;
        EXPECT_EQ(IsGiant(), lasts && isChanged && (way == Way::Transformed || way == Way::Changing));
        bool flies = lasts && (way == Way::Flying || way == Way::TakingOff);
        EXPECT_TRUE(IsAtHeight(flies ? AirHeight : 0)) << Me()->Position().y;
        ExpectToGetAbout();
        if (flies) Land();
        if (way == Way::InTheBag) Use("Red coat");
        if (Rides()) Click("Main/Ride");
        if (IsGiant()) Use("Rock mask");
        Await("the player is as ever", [] { return IsHimself() && !Rides() && Plays(*Me(), "idle"); });
    }

    // Answers what lives at the login, or in the other scene.
    Names Round(Way way, Break cause) {
        Begin(way);
        if (cause == Break::SceneChange)
            GoTo(2);
        else
            Leave(cause);
        Names living = AllThatLives();
        if (cause != Break::SceneChange) ComeBack();
        End(way, cause);
        GoTo(1);
        return living;
    }
};

std::string NameOfCase(const testing::TestParamInfo<Interrupted::ParamType>& info) {
    const char* ways[] = {"Riding",   "TakingOff", "Flying",  "OnTheLine", "Transformed",
                          "InTheBag", "Mounting",  "Landing", "Changing",  "Fighting"};
    const char* breaks[] = {"SceneChange", "LostConnection", "ReturnToLogin"};
    return std::string(ways[int(std::get<Way>(info.param))]) + "_" + breaks[int(std::get<Break>(info.param))];
}

}  // namespace

TEST_P(Interrupted, TheClientPlaysOnAndKeepsNothing) {
    auto [way, cause] = GetParam();
    OpenBag();
    for (const char* item : {"White wings", "Horse whistle"}) ClickLine(item);
    CloseBag();
    // The first round fills the pools.
    Round(way, cause);
    if (LoadsTakeTime()) return;
    Names before = Round(way, cause);
    EXPECT_EQ(Changes(before, Round(way, cause)), "");
}

INSTANTIATE_TEST_SUITE_P(
    Travel, Interrupted,
    testing::Combine(testing::Values(Way::Riding, Way::TakingOff, Way::Flying, Way::OnTheLine, Way::Transformed,
                                     Way::InTheBag, Way::Mounting, Way::Landing, Way::Changing, Way::Fighting),
                     testing::Values(Break::SceneChange, Break::LostConnection, Break::ReturnToLogin)),
    NameOfCase);
