// The server does not wait for the client: its orders come at any moment of a change of the scene, or of a return.
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/assets/loading.h"
#include "engine/scenes/scene_loader.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"

namespace {

class Overtaking : public Journey {
 protected:
    Overtaking() {
        PrintsStages = false;
        EnterWorld();
        engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
            return name.find("Loading") != name.npos ? 6 : 1;
        };
    }

    void Transfer(uint8_t scene) {
        World.InGame([&](sample::Game& game) { game.Transfer(game.Players.front(), game.World.SafePlaceIn(scene)); });
    }
    static bool StandsInTheWorld() { return !Shown("Loading/LoadingBackground") && Shown("Main/Joystick") && Me(); }
};

}  // namespace

TEST_F(Overtaking, AnOvertakenChangeEntersTheLastSceneOnce) {
    for (int frames = 1; frames <= 28; frames += 3) {
        World.ForgetReceived();
        Transfer(2);
        Step(frames);
        Transfer(1);
        Step(3);
        Await("he is back", [] { return StandsInTheWorld() && engine::ActiveSceneName() == "village"; });
        Wait(2);
        int entries = 0;
        for (sample::Message& message : World.Received(sample::ServerKind::Game)) {
            if (message.Id == 16003 && (message.TakeBytes(2), message.Take<int16_t>()) == 1) ++entries;
        }
        EXPECT_EQ(entries, 1) << "after " << frames << " frames";
        ASSERT_TRUE(StandsInTheWorld()) << "after " << frames << " frames";
    }
    EXPECT_EQ(Exceptions(), std::vector<std::string>{});
}

TEST_F(Overtaking, WhatTheServerSaysToOneWhoLeavesIsVoid) {
    Ioo::GameManager()->ChangeAccount();
    Await("the login is open", [this] {
        World.InGame([](sample::Game& game) {
            const sample::Player& player = game.Players.front();
            if (!player.InScene) return;
            player.Send(sample::SceneToEnter(game.World.SafePlaceIn(2)));
            player.Send(sample::Change(player.Id(), sample::Property::Health, 0.0f));
        });
        return Ioo::GameManager()->GetBackState() == 0;
    });
    Wait(3);
    ASSERT_EQ(engine::ActiveSceneName(), "scene_start");
    ComeBack();
    EXPECT_TRUE(Me()->IsAlive());
    EXPECT_EQ(Exceptions(), std::vector<std::string>{});
}
