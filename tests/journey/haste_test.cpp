// The same orders end alike, whether they come with pauses or in a burst while everything loads slowly. Longer, and
// with other orders:
//   SEED=7 MINUTES=60 build-sanitize/journey_tests --gtest_filter='Haste.*'
#include "actors/agent_player.h"
#include "engine/assets/loading.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"
#include "tests/journey/other_player.h"
#include "tests/journey/restless_player.h"
#include "tests/journey/sight.h"
#include "world/base_attribute.h"

using nlohmann::json;

namespace {

constexpr const char *GroundTouch = "a touch on the ground", *HorseTouch = "a touch on the horse";

// A touch, or what the server tells of somebody.
struct Order {
    std::string Name;
    std::function<void()> Give;
};

class Haste : public RestlessPlayer {
 protected:
    Haste() : RestlessPlayer(unsigned(Setting("SEED", 2))) {}

    void SetUp() override { EnterWorld(); }
    void TearDown() override { EXPECT_EQ(Exceptions(), std::vector<std::string>{}); }

    // The player of this id, or the monster, begins anew each time.
    void ExpectSameEnds(const std::function<Order()>& anyOrder, const std::function<int()>& begin) {
        float end = App.Clock.Now() + 60 * float(Setting("MINUTES", 1));
        while (App.Clock.Now() < end) {
            std::vector<Order> orders(size_t(2 + Below(6)));
            std::ranges::generate(orders, anyOrder);
            json slowly = SightAfter(orders, begin(), false), hastily = SightAfter(orders, begin(), true);
            std::string text;
            auto count = [&](const char* name) { return std::ranges::count(orders, name, &Order::Name); };
            // A player who is sent on before he has arrived comes from another side. The camera rises with a mount, so
            // that the touch before leads elsewhere at first.
            if (count(GroundTouch) > 1 || count(HorseTouch) > 0) slowly.erase("facing");
            // Who dies again at once slides on from where he lay.
            if (count("a death") > 1) slowly.erase("place");
            for (const auto& [part, how] : Differences(hastily, slowly)) text += fmt::format("{}: {}\n", part, how);
            if (text.empty()) continue;
            for (const Order& order : orders) text += "  after: " + order.Name + "\n";
            ADD_FAILURE() << text;
        }
    }

    // Things that happen to a player, or that a player asks the server for.
    Order ForStranger() {
        using namespace sample;
        enum : int { Ride = 11070, UseWings = 11830, GetUp = 11054 };
        constexpr U8 Up = 1, Down = 2;
        float x = float(46 + Below(8)), z = float(46 + Below(8));
        U16 direction = U16(Below(23040));
        bool begins = OneIn(2);
        auto order = [this](const std::string& name, const std::function<void(Game&, Player&)>& give) {
            return Order{name, [=, this] { World.InGame([&](Game& game) { give(game, *game.FindPlayer(m_Id)); }); }};
        };
        switch (Below(10)) {
            case 0:
            case 1:
                return order("a walk", [=](Game& game, Player& player) {
                    Place from = player.Where();
                    Do(game, player, Move, Message(0).Add(Packed(from.X), Packed(from.Z), Packed(x), Packed(z)));
                    Do(game, player, Stop, Message(0).Add(Packed(x), Packed(z), direction));
                });
            case 2:
                return order(begins ? "a ride" : "its end", [=](Game& game, Player& player) {
                    Send(game, player, Message(Ride).Add(begins ? Up : Down));
                });
            case 3:
                return order(begins ? "a flight" : "a landing", [=](Game& game, Player& player) {
                    Place at = player.Where();
                    Send(game, player, Message(UseWings).Add(begins ? Up : Down, at.X, at.Z));
                });
            case 4:
                return order("another shape", [](Game& game, Player& player) {
                    SwitchShape(game, player);
                    // No clock ends it.
                    player.Character.Outfit.ShapeEnds = INFINITY;
                });
            case 5:
                return order("another coat", ChangeCoat);
            case 6:
                return order("a death", [](Game& game, Player& player) {
                    if (player.IsAlive()) game.Hurt(player, player.Id(), Role::MaxHealth);
                });
            case 7:
                return order("a revival", [](Game& game, Player& player) { Send(game, player, Message(GetUp)); });
            case 8:
                return order(begins ? "a buff" : "no buff", [=](Game& game, Player& player) {
                    game.SetBuff(Village, player.Id(), player.Character.Buffs, 2, begins ? 100 : 0);
                });
            default:
                return order("another arrival", [](Game& game, Player& player) {
                    game.Disappear(player);
                    game.Appear(player);
                });
        }
    }

    int BeginAsStranger() {
        m_Stranger.emplace(World, fmt::format("stranger {}", ++m_Strangers).c_str());
        m_Id = int(1000 + m_Stranger->Role);
        World.InGame([&](sample::Game& game) { TakeWingsAndHorse(game, *game.FindPlayer(m_Id)); });
        return m_Id;
    }

    Order ForMonster() {
        using namespace sample;
        Place goal{Village, float(44 + Below(12)), float(52 + Below(8))};
        U16 direction = U16(Below(23040));
        bool flag = OneIn(2);
        auto order = [this](const std::string& name, const std::function<std::vector<Message>(Inhabitant&)>& give) {
            return Order{name, [=, this] {
                             World.InGame([&](Game& game) {
                                 for (const Message& message : give(m_Monster)) game.Tell(Village, message);
                             });
                         }};
        };
        // The server gives it no orders while it staggers.
        Order blow = order("a blow", [](Inhabitant& one) {
            one.Health -= 5;
            return std::vector{HaltOf(one), HealthChange(one.ObjectId, Me()->BaseAttribute()->CRID, -5, false),
                               Change(one.ObjectId, Property::Health, one.Health),
                               Command(one.ObjectId, Struck).Add(I32(Me()->BaseAttribute()->CRID), U8(0))};
        });
        blow.Give = [this, give = blow.Give] { give(), Wait(1); };
        switch (Below(8)) {
            case 0:
            case 1:
                return order("a walk", [=](Inhabitant& one) {
                    Place from = std::exchange(one.Where, goal);
                    one.Facing = FacingOf(direction);
                    return std::vector{Walk(one.ObjectId, from, goal, flag), HaltOf(one)};
                });
            case 2:
                return order("a skill", [=, this](Inhabitant& one) {
                    I32 target = flag ? Me()->BaseAttribute()->CRID : 0;
                    return std::vector{
                        SkillUse(one.ObjectId, {goal, one.Where, Direction(one.Where, goal), target, 301})};
                });
            case 3:
                return blow;
            case 4:
                return order("a buff", [=](Inhabitant& one) {
                    one.Buffs = flag ? 1 << 3 : 0;
                    auto [shown, state] = BuffChange(one.ObjectId, 3, flag ? 100 : 0);
                    return std::vector{HaltOf(one), shown, state};
                });
            case 5:
                return order("a death and a new life", [](Inhabitant& one) {
                    one.Health = one.MaxHealth;
                    one.Buffs = 0;
                    return std::vector{HealthChange(one.ObjectId, 0, -100, true),
                                       Change(one.ObjectId, Property::Health, 0.0f), EndOf(one.ObjectId),
                                       CreationOf(one)};
                });
            default:
                return order("another arrival", [](Inhabitant& one) {
                    return std::vector{RemovalOf(one.ObjectId), CreationOf(one)};
                });
        }
    }

    // The servers halt a monster before anything happens to it.
    static sample::Message HaltOf(const sample::Inhabitant& one) {
        return Halt(one.ObjectId, one.Where, sample::U16(one.Facing / (2 * sample::South) * 23040));
    }

    int BeginAsMonster() {
        using namespace sample;
        if (m_Id != 0) World.InGame([&](Game& game) { game.Tell(Village, RemovalOf(m_Id)); });
        m_Monster = {5000 + ++m_Strangers, Kind::Monster, 201, 2, {Village, 50, 56}, 60, true};
        World.InGame([&](Game& game) { game.Tell(Village, CreationOf(m_Monster)); });
        return m_Id = m_Monster.ObjectId;
    }

    // The client refuses some touches while the player is busy. A player touches again until it counts.
    Order ForMe() {
        using sample::Outfit;
        // The touch is in the middle of the screen, where no button is, and not close to the elder, who stops him.
        float x = float(50 + Below(3)), z = float(50 + Below(3));
        switch (Below(5)) {
            case 0:
            case 1:
                return {GroundTouch, [=, this] {
                            if (OnServer().Outfit.Flies) return;
                            // When a mount comes during the touch, the camera rises, and the touch leads elsewhere.
                            // From high above it might even meet a button.
                            auto touch = [=, this] {
                                if (Me()->Position().y < 1) TapPlace(x, z);
                            };
                            TouchUntil(touch, [=] {
                                engine::Vector3 goal = Me()->IsMove ? Me()->TargetPos : Me()->Position();
                                return std::hypot(goal.x - x, goal.z - z) < 0.5f;
                            });
                        }};
            case 2:
                return {HorseTouch, [this] {
                            const Outfit before = OnServer().Outfit;
                            if (before.Flies || before.Shape != 0) return;
                            TouchUntil([this] { Click("Main/Ride"); },
                                       [=, this] { return OnServer().Outfit.Rides != before.Rides; });
                        }};
            case 3:
                return {"a touch on the wings", [this] {
                            const Outfit before = OnServer().Outfit;
                            if (before.Shape != 0) return;
                            TouchUntil([this] { Click("Main/Fly"); },
                                       [=, this] { return OnServer().Outfit.Flies != before.Flies; });
                        }};
            default:
                return {"another coat",
                        [this] { World.InGame([](sample::Game& game) { ChangeCoat(game, game.Players.front()); }); }};
        }
    }

    void TouchUntil(const std::function<void()>& touch, const std::function<bool()>& counts) {
        constexpr int FramesToSee = 10;
        touch();
        Await("the touch counts", [&, frames = 0]() mutable {
            if (++frames % FramesToSee == 0 && !counts()) touch();
            return counts();
        });
    }

    // The player begins in the village, on his feet.
    int BeginAsMe() {
        World.InGame([this](sample::Game& game) {
            sample::Player& player = game.Players.front();
            sample::Outfit& outfit = player.Character.Outfit;
            if (m_Id == 0) TakeWingsAndHorse(game, player);
            if (outfit.Worn.contains(sample::Outfit::Coat)) ChangeCoat(game, player);
            outfit.Rides = outfit.Flies = false;
        });
        GoTo(sample::Village);
        return m_Id = Me()->BaseAttribute()->CRID;
    }

 private:
    json SightAfter(const std::vector<Order>& orders, int id, bool hurries) {
        Settle(2);
        auto& frames = engine::Single<engine::LoadQueue>().FramesUntilAnswer;
        auto usual = frames;
        if (hurries) LetLoadsTakeTime(unsigned(Dice()));
        for (const Order& order : orders) {
            order.Give();
            hurries ? Step(Below(5)) : Settle(3);
        }
        Wait(8);
        frames = usual;
        Await("all has come", [] { return engine::Single<engine::LoadQueue>().IsEmpty(); });
        Wait(3);
        json sight = Actor(id) ? SightOf(*Actor(id)) : json::object();
        sight.erase("name");
        return sight;
    }

    static void Send(sample::Game& game, sample::Player& player, sample::Message message) {
        game.Messages.at(message.Id)(player, message);
    }
    static void Do(sample::Game& game, sample::Player& player, sample::Action action, sample::Message message) {
        if (player.IsAlive()) game.Actions.at(action)(player, message);
    }
    // The cell is the item's place in a newcomer's bag, or its slot when it is worn.
    static void UseItem(sample::Game& game, sample::Player& player, uint8_t cell, bool isWorn = false) {
        constexpr int UseItem = 11005;
        constexpr uint8_t Carried = 0, Worn = 6;
        Send(game, player, sample::Message(UseItem).Add(0, isWorn ? Worn : Carried, cell));
    }

    static void TakeWingsAndHorse(sample::Game& game, sample::Player& player) {
        constexpr uint8_t Wings = 2, Whistle = 3;
        for (uint8_t cell : {Wings, Whistle}) UseItem(game, player, cell);
    }
    static void ChangeCoat(sample::Game& game, sample::Player& player) {
        constexpr uint8_t placeInBag = 1;
        bool isWorn = player.Character.Outfit.Worn.contains(sample::Outfit::Coat);
        UseItem(game, player, isWorn ? uint8_t(sample::Outfit::Coat) : placeInBag, isWorn);
    }

    int m_Id = 0, m_Strangers = 0;
    std::optional<OtherPlayer> m_Stranger;
    sample::Inhabitant m_Monster{};
};

}  // namespace

TEST_F(Haste, OrdersToAStrangerEndAlike) {
    ExpectSameEnds([this] { return ForStranger(); }, [this] { return BeginAsStranger(); });
}

TEST_F(Haste, OrdersToAMonsterEndAlike) {
    ExpectSameEnds([this] { return ForMonster(); }, [this] { return BeginAsMonster(); });
}

TEST_F(Haste, MyTouchesEndAlike) {
    ExpectSameEnds([this] { return ForMe(); }, [this] { return BeginAsMe(); });
}
