// Two whole clients on the same servers: the test runs a second time as its own guest.
#include "actors/agent_player.h"
#include "engine/input/input.h"
#include "tests/journey/guest_process.h"
#include "tests/journey/journey.h"

using sample::ServerKind;

namespace {

// Object ids: of the players in the order of their roles, and of a monster.
constexpr int HostId = 1001, GuestId = 1002, PreyId = 2;
constexpr float HostX = 50, GuestX = 54, MeetingZ = 54;

class TwoClients : public Journey {
 protected:
    void PlayHost() {
        EnterWorld("Swordsman");
        GuestProcess guest("TwoClients",
                           fmt::format("{} {}", World.Port(ServerKind::Web), World.Port(ServerKind::Zones)));
        Await("the guest runs", [] { return Actor(GuestId) && Plays(*Actor(GuestId), "run"); });
        AwaitStanding(GuestId, GuestX);
        TapPlace(HostX, MeetingZ);
        Await("the guest casts", [] { return Plays(*Actor(GuestId), "attack1"); });
        AwaitInAFight("its bullet flies", PreyId, [] { return ShowsEffect("Wind"); });
        Await("the monster dies", [] { return Plays(*Actor(PreyId), "death"); });
        Click("Main/Skills/Skill2");

        std::optional<int> status;
        constexpr int Pause = 150;
        Await("the guest has gone", [&, frames = 0]() mutable {
            // The guest may have to load the effect that it is to see.
            if (LoadsTakeTime() && ++frames % Pause == 0) Click("Main/Skills/Skill2");
            return bool(status = guest.End());
        });
        EXPECT_EQ(status, 0);
        Await("and is seen no more", [] { return !Actor(GuestId); });
    }

    void PlayGuest(int webPort, int zonePort) {
        UseServers(webPort, zonePort);
        CloseNotice();
        TypeAccount("guest");
        LogIn();
        AwaitText("CreateRole/Title", "创建角色");
        // Both clients may have drawn the same name.
        Click("CreateRole/Name");
        engine::Single<engine::Input>().TypeText("2");
        Step();
        CreateRole("Mage");
        Await("the host is there",
              [] { return Shown("Main/Joystick") && !Shown("Loading/LoadingBackground") && Actor(HostId); });
        Wait(1);
        TapPlace(GuestX, MeetingZ);
        Await("the host runs", [] { return Plays(*Actor(HostId), "run"); });
        AwaitStanding(HostId, HostX);
        Tap(*Actor(PreyId));
        Await("the host whirls", [] { return Plays(*Actor(HostId), "skill2"); });
        Await("its buff shows", [] { return ShowsEffect("Mending"); });
    }

 private:
    void AwaitStanding(int id, float x) {
        Await("the other stands where it went",
              [&] { return Plays(*Actor(id), "idle") && DistanceTo(*Actor(id), x, MeetingZ) < 0.7f; });
    }
};

}  // namespace

TEST_F(TwoClients, SeeEachOtherWalkAndFight) {
    int webPort = 0, zonePort = 0;
    const char* ports = GuestProcess::Invitation();
    if (ports && std::sscanf(ports, "%d %d", &webPort, &zonePort) == 2) {
        PlayGuest(webPort, zonePort);
    } else {
        PlayHost();
    }
    EXPECT_EQ(Failures(), std::vector<std::string>{});
}
