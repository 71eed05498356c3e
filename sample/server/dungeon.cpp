// The cave off the valley. Two guards hold a fence, a lever opens the door behind it, and the death of the king who
// sleeps in the last hall opens the way out. All begins anew when nobody is in the cave any more.
#include <algorithm>
#include <array>
#include <memory>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int { GUIDE = 22568, NO_GUIDE = 22569, STEP = 22570 };
enum DoorState : U8 { Open = 1, Shut };
// Actions and commands.
constexpr U8 Touch = 8, GatherNumber = 60;

constexpr Place WayIn{Valley, 56, 82}, BeforeIt{Valley, 56, 77};

constexpr I32 FirstGuard = 401, SecondGuard = 402, King = 403, Fence = 411, StoneDoor = 412, WayOut = 413, Lever = 414;
constexpr Place LeverPlace{Cave, 54, 53};

// How far the players have got: what they have to do next.
enum class Step { Guards, Lever, King, Fight, Leave };
// The place of each step. That of the fight is before the king: whoever stood inside him would not be seen.
constexpr Place s_Goals[] = {{Cave, 50, 31}, {Cave, 54, 52}, {Cave, 50, 70}, {Cave, 50, 79}, {Cave, 50, 93}};

struct DoorPlace {
    I32 Id;
    U32 Row;
    I32 MapRow;
    Place Where;
    Step OpenFrom;
};
constexpr DoorPlace s_Doors[] = {{Fence, 401, 9, {Cave, 50, 38}, Step::Lever},
                                 {StoneDoor, 402, 10, {Cave, 50, 62}, Step::King},
                                 {WayOut, 403, 11, {Cave, 50, 91}, Step::Leave}};

class Dungeon {
 public:
    explicit Dungeon(Game& game) : m_Game(game) {
        auto live = [&](const Inhabitant& one) { game.World.Inhabitants.push_back(one); };
        live({FirstGuard, Kind::Monster, 205, 7, {Cave, 47, 32}, 90, false, {301, 10, 60, {30102}}, false});
        live({SecondGuard, Kind::Monster, 205, 7, {Cave, 53, 32}, 90, false, {301, 10, 60, {30101}}, false});
        const std::vector<U32> treasure = {30201, 30201, 30101, 30102};
        live({King, Kind::Monster, 206, 8, {Cave, 50, 84}, 800, false, {302, 8, 300, treasure, 2.6f, 150}, false});
        game.World.Doors.push_back({{Cave, 50, 13}, BeforeIt});
        game.World.Doors.push_back({{Cave, 50, 93}, BeforeIt});
        BeginAnew();
    }

    void BeginAnew() {
        m_Step = Step::Guards;
        for (I32 id : {FirstGuard, SecondGuard, King}) m_Game.FindInhabitant(id)->BeginAnew();
        // He sleeps.
        m_Game.FindInhabitant(King)->Health = 0;
    }

    void Show(const Player& player) const {
        for (const DoorPlace& door : s_Doors) {
            player.Send(BeginObject(door.Id, Kind::Door, door.Row, door.Where)
                            .Add(door.MapRow, U8(m_Step >= door.OpenFrom ? Open : Shut)));
        }
        constexpr U8 OpensDoor = 4, CanBePulled = 1;
        constexpr I32 LeverRow = 12;
        player.Send(BeginObject(Lever, Kind::Box, 404, LeverPlace, 0, OpensDoor)
                        .Add(I32(0), LeverRow, PullsLeft(), CanBePulled, U8(Shut), U8(0)));
        for (const Message& message : Guide()) player.Send(message);
    }

    // Pulling takes a while; a player who walks away lets go of the lever. He may press the button on his last steps to
    // it, of which the servers do not know yet.
    void Pull(const Player& player) {
        constexpr U8 Seconds = 2;
        constexpr float Reach = 4, LastSteps = 4;
        if (m_Step != Step::Lever || Distance(player.Where(), LeverPlace) > Reach + LastSteps) return;
        player.Send(Gathering(player.Id(), Lever, Seconds));
        m_Game.After(Seconds, [this, id = player.Id()] {
            const Player* puller = m_Game.FindPlayer(id);
            if (m_Step != Step::Lever || !puller || Distance(puller->Where(), LeverPlace) > Reach) return;
            GoOn(Step::King);
            m_Game.Tell(Cave, Command(Lever, GatherNumber).Add(PullsLeft()));
        });
    }

    void OnKilled() {
        auto isDead = [this](I32 id) { return m_Game.FindInhabitant(id)->Health <= 0; };
        if (m_Step == Step::Guards && isDead(FirstGuard) && isDead(SecondGuard)) GoOn(Step::Lever);
        // The king's slow death is shown first.
        constexpr float DeathSeconds = 5;
        if (m_Step != Step::Fight || !isDead(King)) return;
        m_Game.After(DeathSeconds, [this] {
            if (m_Step == Step::Fight && m_Game.FindInhabitant(King)->Health <= 0) GoOn(Step::Leave);
        });
    }

    void WakeKing() {
        constexpr float HallBegins = 68.5f, EntranceSeconds = 3.5f;
        auto isInHall = [&](const Player& player) {
            return player.InScene && player.Where().Scene == Cave && player.Where().Z > HallBegins;
        };
        if (m_Step != Step::King || std::ranges::none_of(m_Game.Players, isInHall)) return;
        Inhabitant& king = *m_Game.FindInhabitant(King);
        king.Health = king.MaxHealth;
        king.BusyUntil = m_Game.Now() + EntranceSeconds;
        m_Game.Tell(Cave, CreationOf(king, true));
        m_Step = Step::Fight;
        // The tracker sends the player on only after the king's entrance, so that nobody walks into its picture.
        m_Game.After(EntranceSeconds, [this] { TellGuide(); });
    }

 private:
    U8 PullsLeft() const { return m_Step <= Step::Lever ? 1 : 0; }
    // An arrow for the client, and the step for the scripts.
    std::array<Message, 2> Guide() const {
        // The distance at which the player has reached the goal. From there nothing leads him on, so a lever, the
        // king's hall or a way out must be closer still, and who fights automatically must see the king: 16 units.
        U8 reach = m_Step == Step::Fight ? 9 : m_Step == Step::Guards ? 6 : 1;
        I32 x = I32(s_Goals[int(m_Step)].X), z = I32(s_Goals[int(m_Step)].Z);
        return {Message(GUIDE).Add(x, I32(0), z), Message(STEP).Add(U8(m_Step), x, z, reach)};
    }
    void TellGuide() const {
        for (const Message& message : Guide()) m_Game.Tell(Cave, message);
    }
    void GoOn(Step next) {
        constexpr U8 NoShake = 0, Shake = 1;
        constexpr I32 NoCamera = 0, DoorCamera = 1;
        m_Step = next;
        for (const DoorPlace& door : s_Doors) {
            if (door.OpenFrom != next) continue;
            bool isWatched = door.Id == StoneDoor;
            m_Game.Tell(Cave, Change(door.Id, Property::Door, U8(Open), isWatched ? Shake : NoShake,
                                     isWatched ? DoorCamera : NoCamera));
        }
        TellGuide();
    }

    Game& m_Game;
    Step m_Step = Step::Guards;
};

}  // namespace

void AddDungeon(Game& game) {
    auto dungeon = std::make_shared<Dungeon>(game);
    game.Entered += [&game](Player& player) {
        if (player.Where().Scene == Cave) player.Where() = game.World.SafePlaceIn(Cave);
    };
    game.Appeared += [dungeon](Player& player) {
        if (player.Where().Scene == Cave) dungeon->Show(player);
    };
    game.Disappears += [&game, dungeon](Player& player) {
        if (player.Where().Scene != Cave) return;
        player.Send(Message(NO_GUIDE));
        auto staysThere = [&](const Player& other) {
            return &other != &player && other.InScene && other.Where().Scene == Cave;
        };
        if (std::ranges::none_of(game.Players, staysThere)) dungeon->BeginAnew();
    };
    game.Killed += [dungeon](Player&, Inhabitant&) { dungeon->OnKilled(); };
    // The missions read the message, too.
    game.Actions[Touch] += [dungeon](Player& player, Message& action) {
        Message copy = action;
        if (copy.Take<I32>() == Lever) dungeon->Pull(player);
    };
    game.Tick += [&game, dungeon](float) {
        constexpr float DoorWidth = 2;
        dungeon->WakeKing();
        for (Player& player : game.Players) {
            // Nobody flies into a cave.
            bool goesIn = player.InScene && player.IsAlive() && !player.Character.Outfit.Flies;
            if (goesIn && Distance(player.Where(), WayIn) < DoorWidth)
                game.Transfer(player, game.World.SafePlaceIn(Cave));
        }
    };
}

}  // namespace sample
