// Interruptions on the way to a mission.
#include "actors/agent_player.h"
#include "combat/skills/attack_manager.h"
#include "engine/assets/loading.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/mission_info.h"
#include "tests/journey/journey.h"
#include "tests/support/tables.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

class Errands : public Journey {
 protected:
    enum : int { Hunt = 2001, Chore, Trifle, Sequel };
    enum Change : uint8_t { Accepted = 1, Progressed, Completed, Removed };
    static constexpr int Elder = 1;
    static constexpr uint8_t Village = 1, Ridge = 3;

    void SetUp() override {
        EnterWorld("Swordsman");
        // The mission leads far away, two doors from here; but its monsters live in the village as well.
        MissionInfo& hunt = AddMission(Hunt);
        hunt.TraceMapId = Ridge;
        hunt.TraceAcceptValue1 = 52, hunt.TraceAcceptValue2 = 38;
        AddMission(Chore);
        AddMission(Trifle).TaskSubmit = 0;
        // The sequel is accepted without the player's doing.
        AddMission(Sequel).TaskAccept = 0;
        Missions().InitMissionData();
    }
    void SetOut() {
        for (int id : {Trifle, Chore, Hunt}) Tell(id, Accepted);
    }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    // A mission to drive off bamboo spirits for the elder; the player fights as soon as he is there.
    static MissionInfo& AddMission(int id) {
        MissionInfo row = *Row<MissionInfo>(1001);
        row.Id = id;
        row.TaskAcceptExecute = 1;
        row.LunchKey1 = 0;
        row.TaskNextId = 0;
        return *AddRow(row);
    }
    static MissionManager& Missions() { return *Ioo::User()->MissionManager; }
    void Tell(int id, Change change, uint8_t count = 0) {
        World.InGame([&](sample::Game& game) {
            sample::Message message(GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST);
            message.Add(id, uint8_t(change), uint8_t(0), uint8_t(0), uint8_t(0), 0, uint8_t(0), count);
            game.Players.front().Send(message);
        });
        Step(2);
    }
    static bool Fights() { return Me() && Me()->AttackManager && Me()->AttackManager->IsAutoFight; }
    void AwaitHunt() {
        Await("he hunts", [this] {
            // The ridge has to be fetched first.
            if (Shown("WebDownloadPanel/Button_OK")) Click("WebDownloadPanel/Button_OK");
            return Fights();
        });
        EXPECT_EQ(Ioo::SceneManager()->SceneID, Ridge);
        EXPECT_LT(DistanceTo(*Me(), 52, 38), 1);
    }
};

}  // namespace

TEST_F(Errands, AHuntInAnotherSceneOutlastsInterruptionsOnTheWay) {
    SetOut();
    Wait(1);
    Tell(Chore, Progressed, 2);
    AwaitWorld();
    Tell(Trifle, Progressed, 1);
    AwaitHunt();
    Tell(Trifle, Progressed, 2);
    AwaitMessage("the trifle is handed in", sample::ServerKind::Game, GMI_CTOS_LGS_COMPLETE_MISSION);
    Tell(Trifle, Completed);
    Tell(Sequel, Accepted);
    EXPECT_TRUE(Fights());
    EXPECT_EQ(Missions().CurTraceMissionID, Hunt);
}

TEST_F(Errands, AMissionThatIsGivenUpOnTheWayEndsTheWalk) {
    SetOut();
    Wait(1);
    EXPECT_TRUE(Me()->IsMove);
    Tell(Hunt, Removed);
    Wait(10);
    EXPECT_FALSE(Me()->IsMove || Fights());
    EXPECT_EQ(Ioo::SceneManager()->SceneID, Village);
    EXPECT_LT(DistanceTo(*Me(), OnServer().Where.X, OnServer().Where.Z), 0.5f);
}

TEST_F(Errands, AWayChosenOnTheMapTakesThePlaceOfTheMissions) {
    SetOut();
    Wait(1);
    Click("Main/Company/Map");
    Await("the map is there", [] { return bool(Shown("WorldMapPanel/Valley")); });
    // The way leads on into the next scene, which closes the map: the tap must not wait for all loads.
    Wait(0.2f);
    Click("WorldMapPanel/Valley");
    AwaitWorld();
    Await("he has come", [] { return DistanceTo(*Me(), 50, 34) < 0.5f; });
    Wait(2);
    EXPECT_FALSE(Me()->IsMove || Fights());
}

TEST_F(Errands, AHorseThatComesLateCarriesThePlayerToHisNewGoal) {
    LuaScriptMgr::Instance().DoString("SystemOpenMng = {IsRideSystemUnlock = function() return true end}");
    World.InGame([](sample::Game& game) { sample::GiveMount(game, game.Players.front()); });
    Await("the elder is there", [] { return Actor(Elder) && Plays(*Actor(Elder), "idle"); });
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
        return name.find("horse") != name.npos ? 20 : 1;
    };
    SetOut();
    Missions().TraceCurMission();
    Tap(*Actor(Elder));
    Await("he rides", [] { return bool(Me()->RideMountManager->MountObj); });
    AwaitText("TalkBeyond3DPanel/Text", "帮我赶走");
    EXPECT_EQ(
        std::ranges::count(World.Received(sample::ServerKind::Game), GMI_CTOS_LGS_RIDESTATE, &sample::Message::Id), 1);
}

TEST_F(Errands, APlayerWhoChangesShapeOnTheWayStandsWhereTheServerThinks) {
    SetOut();
    Wait(1);
    World.InGame([](sample::Game& game) { sample::SwitchShape(game, game.Players.front()); });
    Await("he changes", [] { return Me() && Me()->BaseAttribute()->IsChangeModelState() && !Me()->IsMove; });
    // Soon the player goes on.
    Step(10);
    EXPECT_LT(DistanceTo(*Me(), OnServer().Where.X, OnServer().Where.Z), 0.1f);
}
