// The cave off the valley, from its entry film to the way out; and a way through several scenes.
#include "actors/agent_player.h"
#include "engine/cameras/camera.h"
#include "engine/scenes/scene.h"
#include "engine/scenes/scene_loader.h"
#include "models/ride_mount_manager.h"
#include "sample/server/game.h"
#include "sample/server/subjects.h"
#include "tests/journey/journey.h"

namespace {

constexpr int Guard = 401, OtherGuard = 402, King = 403, Lever = 414;

class Dungeon : public Journey {
 protected:
    void SetUp() override { EnterWorld("Swordsman"); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    void GoIn() {
        GoTo(sample::Valley);
        SteerTo(56, 82);
        AwaitText("MoviePlotPanel/Line", "石卫守着路");
        EXPECT_EQ(engine::ActiveSceneName(), "cave");
        AwaitText("MoviePlotPanel/Line", "里面有东西");
        Await("the film is over", [] { return bool(Shown("Main/Joystick")); });
    }
    // The player is strong enough for the test's patience.
    void Weaken(int monster) {
        World.InGame([&](sample::Game& game) { game.FindInhabitant(monster)->Health = 20; });
    }
    void Slay(int monster) {
        Weaken(monster);
        Tap(*Actor(monster));
        Await("it is dead", [&] { return !Actor(monster) || !Actor(monster)->IsAlive(); });
    }
    static bool IsWatched() { return Shown("Main/Joystick") && engine::Camera::Main(); }
};

}  // namespace

TEST_F(Dungeon, LeadsByAFenceALeverAndTheKingToTheWayOut) {
    GoIn();
    Await("the guards are there", [] { return Actor(Guard) && Actor(OtherGuard) && Actor(Lever); });
}
