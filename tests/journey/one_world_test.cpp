// Several whole clients in one world, each touching anything. What each sees of the others is what they see of
// themselves, or becomes so within seconds. A longer run, with other touches or more clients:
//   SEED=7 MINUTES=60 CLIENTS=3 build-sanitize/journey_tests --gtest_filter='OneWorld.*'
#include <sys/socket.h>
#include <unistd.h>

#include <cstdio>

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/assets/loading.h"
#include "engine/input/input.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"
#include "story/films/movie_plot_manager.h"
#include "tests/journey/guest_process.h"
#include "tests/journey/restless_player.h"
#include "tests/journey/sight.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using nlohmann::json;
using sample::ServerKind;

namespace {

// What the clients do: touch anything, or stand still.
enum class Phase : char { Touch = 't', Rest = 'r' };

// Lines of text between two processes.
class Line {
 public:
    explicit Line(int socket) : m_Socket(socket), m_File(fdopen(socket, "r")) {}
    Line(const Line&) = delete;
    ~Line() { std::fclose(m_File); }

    void Write(std::string text) {
        text += '\n';
        for (std::string_view rest = text; !rest.empty();) {
            ssize_t sent = send(m_Socket, rest.data(), rest.size(), MSG_NOSIGNAL);
            if (sent <= 0) return;
            rest.remove_prefix(size_t(sent));
        }
    }
    // Empty once the other one is gone.
    std::string Read() {
        std::string text;
        for (int letter; (letter = std::fgetc(m_File)) != EOF && letter != '\n';) text += char(letter);
        return text;
    }

 private:
    int m_Socket;
    std::FILE* m_File;
};

// A client, in a process of its own. Its frames are those of the world, with which it talks over its standard input:
// each frame tells what the player sees, and waits for an answer.
class GuestClient final : public RestlessPlayer {
 public:
    explicit GuestClient(int number) : RestlessPlayer(unsigned(100 * Setting("SEED", 2) + number)), m_Number(number) {}
    void TestBody() override {}
    using Journey::LetMessagesArrive;
    using Journey::Package;

    void Live(int webPort, int zonePort) try {
        UseServers(webPort, zonePort);
        CloseNotice();
        TypeAccount(fmt::format("player {}", m_Number));
        LogIn();
        AwaitText("CreateRole/Title", "创建角色");
        // Other clients may have drawn the same name.
        Click("CreateRole/Name");
        engine::Single<engine::Input>().TypeText(std::to_string(m_Number));
        Step();
        CreateRole(m_Number % 2 ? "Mage" : "Swordsman");
        Await("the world is there", [] { return Shown("Main/Joystick") && !Shown("Loading/LoadingBackground"); });
        LetLoadsTakeTime(unsigned(Dice()));
        while (true) {
            if (m_Phase == Phase::Touch) {
                if (!GetsAboutAgain()) throw std::runtime_error("he can't get about any more, with " + Plight());
                while (m_Phase == Phase::Touch) Touch(), Step(1 + Below(10));
            }
            LiftFingers();
            while (m_Phase == Phase::Rest) Step();
        }
    } catch (const std::exception& error) {
        m_World.Write(json{{"wrong", error.what()}, {"events", Events}}.dump());
    }

 private:
    void PassTime() override {
        json view = {{"sees", Look()}, {"loads", !engine::Single<engine::LoadQueue>().IsEmpty()}};
        if (Me()) view["me"] = std::to_string(Me()->BaseAttribute()->CRID);
        if (!Exceptions().empty()) view["wrong"] = Exceptions().back();
        view["events"] = Events;
        m_World.Write(view.dump());
        std::string answer = m_World.Read();
        if (answer.empty()) throw std::runtime_error("the world has ended");
        m_Phase = Phase(answer.front());
    }

    static json Look() {
        json all = json::object();
        auto scene = Ioo::SceneManager();
        if (!scene || !scene->isInGame() || !Me() || Shown("Loading/LoadingBackground")) return all;
        // A film hides the world, which stands still until the end.
        if (Ioo::User()->GetMoviePlotManager->HasScreen()) return all;
        for (const auto& [crid, object] : *scene->Objects.CreateSceneObjs) {
            auto actor = engine::As<Agent>(object);
            bool isFighter = actor && (actor->IsPlayer() || actor->IsMonster());
            if (isFighter && !actor->IsHidden()) all[std::to_string(crid)] = SightOf(*actor);
        }
        return all;
    }

    int m_Number;
    Line m_World{STDIN_FILENO};
    Phase m_Phase = Phase::Rest;
};

// A client as the world knows it.
struct Guest {
    std::unique_ptr<GuestProcess> Process;
    std::unique_ptr<Line> Connection;
    // The guest's latest report.
    json View = {{"sees", json::object()}};

    const json& Sees() const { return View.at("sees"); }
    std::string Id() const { return View.value("me", ""); }
    bool IsThere() const { return Sees().contains(Id()); }
};

class OneWorld : public testing::Test {
 protected:
    void InviteAll() {
        for (int number = 1; number <= Setting("CLIENTS", 2); ++number) Invite(number);
        for (int frame = 0; !std::ranges::all_of(m_Guests, &Guest::IsThere); ++frame) {
            ASSERT_LT(frame, 3000) << "not all clients come into the world";
            ASSERT_NO_FATAL_FAILURE(Pass(Phase::Rest));
        }
        m_World.InGame([this](sample::Game& game) {
            for (sample::Player& player : game.Players) Equip(game, player);
            for (auto action : {sample::UseSkill, sample::Move, sample::Stop}) {
                game.Actions[action] += [this, action](sample::Player& player, sample::Message&) {
                    m_LastActions[std::to_string(player.Id())] = action;
                };
            }
        });
    }

    void Spend(float seconds, Phase phase) {
        for (int frame = 0; frame < seconds * 30; ++frame) {
            if (phase == Phase::Touch && OneIn(40)) m_World.InGame([this](sample::Game& game) { Meddle(game); });
            ASSERT_NO_FATAL_FAILURE(Pass(phase));
            Compare();
        }
    }

 private:
    void Invite(int number) {
        // Closed in other clients, so that each end is gone with its owner.
        int sockets[2];
        ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, sockets), 0);
        std::string invitation =
            fmt::format("{} {} {}", number, m_World.Port(ServerKind::Web), m_World.Port(ServerKind::Zones));
        m_Guests.push_back(
            {std::make_unique<GuestProcess>("OneWorld", invitation, sockets[1]), std::make_unique<Line>(sockets[0])});
        close(sockets[1]);
    }

    void Pass(Phase phase) {
        for (Guest& one : m_Guests) {
            std::string view = one.Connection->Read();
            ASSERT_FALSE(view.empty()) << "a client has ended";
            one.View = json::parse(view);
            if (one.View.contains("wrong")) return Report(one.View["wrong"].dump());
        }
        GuestClient::LetMessagesArrive();
        m_World.Pass(1.0f / 30);
        GuestClient::LetMessagesArrive();
        for (Guest& one : m_Guests) one.Connection->Write(std::string(1, char(phase)));
    }

    // Gives the player everything that can be tried.
    static void Equip(sample::Game& game, sample::Player& player) {
        constexpr sample::U16 HighestLevel = 5;
        player.Character.Level = HighestLevel;
        game.Tell(player.Where().Scene,
                  sample::Change(player.Id(), sample::Property::Level, HighestLevel, sample::U16(1)));
        GiveMount(game, player);
        PutOn(game, player, sample::Outfit::Wings, 3000001);
    }

    static void PutOn(sample::Game& game, sample::Player& player, sample::Outfit::Slot slot, sample::U32 row) {
        constexpr sample::U8 ChangeEquipment = 63;
        player.Character.Outfit.Worn[slot] = row;
        game.Tell(player.Where().Scene,
                  sample::Command(player.Id(), ChangeEquipment).Add(sample::U8(slot), sample::U8(0), row));
    }

    // Things that servers do by themselves.
    void Meddle(sample::Game& game) {
        using namespace sample;
        Player& player = *std::next(game.Players.begin(), Below(int(game.Players.size())));
        if (!player.InScene) return;
        Role& role = player.Character;
        constexpr std::array names{"another shape", "his death", "a transfer", "a buff",
                                   "a coat",        "a fight",   "a film",     "a plane"};
        int kind = Below(8);
        m_Events.push_back(fmt::format("{} of {}", names[size_t(kind)], player.Id()));
        if (m_Events.size() > 12) m_Events.pop_front();
        switch (kind) {
            case 0:
                return SwitchShape(game, player);
            case 1:
                if (OneIn(3)) game.Hurt(player, player.Id(), Role::MaxHealth);
                return;
            case 2:
                if (OneIn(3)) game.Transfer(player, game.World.SafePlaceIn(U8(1 + Below(2))));
                return;
            case 3:
                return game.SetBuff(role.Where.Scene, player.Id(), role.Buffs, 1 + Below(2), Below(2) * 100);
            case 4:
                return PutOn(game, player, Outfit::Coat, 1500011);
            case 5:
                return game.SetFightsPlayers(player, !role.FightsPlayers);
            case 6:
                return player.Send(Message(GMI_STOC_SCENE_STORY_DATA).Add(1));
            default:
                role.Plane = OneIn(4) ? 7 : 0;
                return game.Tell(role.Where.Scene, Change(player.Id(), Property::Plane, role.Plane));
        }
    }

    int Below(int end) { return int(m_Dice() % unsigned(end)); }
    bool OneIn(int chances) { return Below(chances) == 0; }

    void Compare() {
        std::map<std::string, std::string> differences;
        for (const Guest& viewer : m_Guests) {
            for (const Guest& other : m_Guests) {
                if (&viewer == &other || !viewer.IsThere() || !other.IsThere() || !AreTogether(viewer, other)) continue;
                for (const auto& [id, sight] : other.Sees().items()) {
                    // Monsters look the same to both.
                    if (id != other.Id() && IsPlayer(id)) continue;
                    std::string who = viewer.Id() + " sees " + id;
                    if (!viewer.Sees().contains(id)) differences[who + ", if at all"] = "it is not there";
                    for (const auto& [part, how] : Differences(viewer.Sees().value(id, sight), sight)) {
                        if (!MayDiffer(id, part, viewer.Sees()[id], sight))
                            differences[fmt::format("{}, {}", who, part)] = how;
                    }
                }
            }
        }
        bool loads = std::ranges::any_of(m_Guests, [](const Guest& one) { return one.View["loads"] == true; });
        std::erase_if(m_Differing, [&](const auto& known) { return !differences.contains(known.first); });
        constexpr int MostFrames = 90;
        for (const auto& [what, how] : differences) {
            if (!loads && ++m_Differing[what] == MostFrames) Report(what + ": " + how);
        }
    }

    void Report(std::string text) {
        for (const std::string& event : m_Events) text += "\n  after " + event;
        for (const Guest& one : m_Guests) text += "\n  " + one.Id() + " touched " + one.View["events"].dump();
        m_World.InGame([&](sample::Game& game) {
            for (const sample::Player& player : game.Players)
                text += fmt::format("\n  {} is in the scene {}: {}", player.Id(), player.Where().Scene, player.InScene);
        });
        FAIL() << text;
    }

    // Each client turns a fighter to where it sees the enemy, and lets him strike from up to 1 unit beside his place.
    // A runner is seen some steps behind, and one who runs against a wall stands there for others. Where exactly the
    // dead came down, and how they looked in that moment, only their own clients know, which tell nothing until they
    // act again.
    bool MayDiffer(const std::string& id, const std::string& part, const json& seen, const json& expected) {
        sample::Action last = sample::UseSkill;
        bool isDead = expected["health"] == 0;
        if (IsPlayer(id)) {
            m_World.InGame([&](sample::Game&) {
                if (isDead) m_LastActions[id] = sample::UseSkill;
                last = m_LastActions[id];
            });
        }
        if (part == "facing") return last == sample::UseSkill;
        const json &one = seen["place"], &other = expected["place"];
        float distance = std::hypot(float(one[0]) - float(other[0]), float(one[1]) - float(other[1]));
        // The servers tell no heights, so whoever is up on the look-out may be seen at its foot.
        if (part == "height") return std::hypot(float(other[0]) - 60, float(other[1]) - 43) < 8;
        if (part == "clip") return last == sample::Move && distance < 0.1f;
        if (part != "place") return false;
        bool walks = last == sample::Move || (!IsPlayer(id) && (seen["clip"] == "walk" || expected["clip"] == "walk"));
        // Death may cut a dash short that others take for done.
        float lag = isDead || expected["rides"] == true ? 5 : 3;
        return distance < (isDead || walks ? lag : last == sample::UseSkill ? 1.2f : 0);
    }

    static bool IsPlayer(const std::string& id) { return std::stoi(id) > 1000; }

    // Whether both are in one scene and one plane.
    bool AreTogether(const Guest& one, const Guest& other) {
        bool are = false;
        m_World.InGame([&](sample::Game& game) {
            const sample::Player* first = game.FindPlayer(std::stoi(one.Id()));
            const sample::Player* second = game.FindPlayer(std::stoi(other.Id()));
            are = first && second && first->Where().Scene == second->Where().Scene &&
                  first->Character.Plane == second->Character.Plane;
        });
        return are;
    }

    std::vector<Guest> m_Guests;
    // The last action of each player; written by the servers' thread.
    std::map<std::string, sample::Action> m_LastActions;
    sample::Servers m_World{{.Patches = GuestClient::Package() + "/on_demand", .HasClock = false}};
    std::mt19937 m_Dice{unsigned(Setting("SEED", 2))};
    std::deque<std::string> m_Events;
    // For how many frames each difference has lasted.
    std::map<std::string, int> m_Differing;
};

}  // namespace

TEST_F(OneWorld, EverybodySeesOthersAsTheySeeThemselves) {
    int number = 0, webPort = 0, zonePort = 0;
    const char* invitation = GuestProcess::Invitation();
    if (invitation && std::sscanf(invitation, "%d %d %d", &number, &webPort, &zonePort) == 3)
        return GuestClient(number).Live(webPort, zonePort);

    int minutes = Setting("MINUTES", 1);
    auto end = std::chrono::steady_clock::now() + std::chrono::minutes(minutes);
    ASSERT_NO_FATAL_FAILURE(InviteAll());
    int quarters = 4 * minutes;
    do {
        ASSERT_NO_FATAL_FAILURE(Spend(10, Phase::Touch));
        ASSERT_NO_FATAL_FAILURE(Spend(5, Phase::Rest));
        // A busy machine, where they take longer, plays fewer.
    } while (--quarters > 0 && std::chrono::steady_clock::now() < end);
}
