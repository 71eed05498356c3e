#include <gtest/gtest.h>

#include "actors/scene_routes.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/tools/mathfx.h"
#include "tables/records/area_info.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tests/actors/cast.h"
#include "tests/support/ground.h"

using engine::NavigationMesh;
using engine::Vector3;

namespace {

struct Walking : testing::Test, Stage {
    static void MakeField(int size) {
        NavigationMesh::MakeFlat(std::vector(size_t(size), std::string(size_t(size), '.')));
    }
    static bool IsAt(const engine::Ref<Agent>& actor, const Vector3& place) {
        return Mathfx::Distance(actor->Position(), place) < 0.3f;
    }
    static bool Rests(const engine::Ref<Agent>& actor) {
        return PlayUntil([&] { return !actor->IsMove; });
    }
    engine::Ref<AgentMonster> PetOf(const Agent& master, const Vector3& place) {
        auto pet = Monster(place);
        pet->MonsterAttribute->MasterCRID = uint32_t(master.BaseAttribute()->CRID);
        pet->MonsterAttribute->FormPos = 1;
        return pet;
    }
};

void AddTransfers(const std::vector<std::pair<int, int>>& transfers) {
    uint8_t id = 0;
    for (auto [from, to] : transfers) {
        ++id;
        AddRow(SceneTransfer{.Id = id, .LeaveScene = from, .TargetScene = to, .TransferId = id});
    }
}

}  // namespace

TEST_F(Walking, AnActorGoesRoundAnObstacleAndStaysOnTheGround) {
    NavigationMesh::MakeFlat({"...#...", "...#...", "...#...", ".......", "......."}, {0, 2, 0});
    const Vector3 start(1, 9, 1), goal(6, 0, 1);
    for (engine::Ref<Agent> actor : {engine::Ref<Agent>(Hero(start)), engine::Ref<Agent>(Monster(start))}) {
        EXPECT_EQ(actor->SetMovePath(goal, nullptr), !actor->IsPlayer());
        float farthest = 0;
        EXPECT_TRUE(PlayUntil([&] {
            EXPECT_NEAR(actor->Position().y, 2, 0.1f);
            farthest = std::max(farthest, actor->Position().z);
            return !actor->IsMove;
        }));
        EXPECT_GT(farthest, 2.9f);
        EXPECT_TRUE(IsAt(actor, goal)) << actor->Position().x << ", " << actor->Position().z;
    }
}

TEST_F(Walking, APlayerCanBeSentOffAsSoonAsHisFigureIsThere) {
    MakeField(10);
    EventDispatcher::AddEventListener<>(Events::PlayerEvent::AttributeInited, [] {
        // He sets out, and is called back.
        for (float x : {2.0f, 5.0f}) Ioo::MainPlayer()->SetMovePath({x, 0, 5}, nullptr);
    });
    auto player = Hero({5, 0, 5});
    player->SetMovePath({8, 0, 5}, nullptr);
    EXPECT_TRUE(Rests(player));
    EXPECT_TRUE(IsAt(player, {8, 0, 5}));
}

TEST_F(Walking, ABarrierHoldsUntilItsGuardIsGoneOrItsDoorOpen) {
    NavigationMesh::MakeFlat({"..3..4..", "..3..4.."});
    MonsterInfo row{};
    for (uint8_t area : {uint8_t(3), uint8_t(4)}) {
        row.Id = row.DeadNavMesh = area;
        AddRow(row);
    }
    auto hero = Hero({1, 0, 1});
    auto guard = Monster({0.5f, 0, 0.5f}, BrObjType::CtMonster, 3),
         door = Monster({5.5f, 0, 1}, BrObjType::Ct_MonsterDoor, 4);
    auto follower = Monster({1, 0, 1});
    auto reaches = [&](float x) {
        hero->SetMovePath({x, 0, 1}, nullptr);
        return Rests(hero) && IsAt(hero, {x, 0, 1});
    };
    EXPECT_FALSE(reaches(4));
    EXPECT_FALSE(follower->IsCanGoToTarget({4, 0, 1}));

    guard->ReleaseResource();
    EXPECT_TRUE(reaches(4));
    EXPECT_TRUE(follower->IsCanGoToTarget({4, 0, 1}));
    EXPECT_FALSE(reaches(7));

    door->OnSetOpenOrCloseState(Message(uint8_t(1), uint8_t(0), 0));
    Play(2);
    EXPECT_TRUE(reaches(7));
}

TEST_F(Walking, ADoorThatShutsAroundThePlayerLetsHimOut) {
    NavigationMesh::MakeFlat({"....333333....", "....333333...."});
    // The number 35 names area 3, too.
    AddRow(MonsterInfo{.Id = 3, .DeadNavMesh = 35});
    auto hero = Hero({1, 0, 1});
    auto door = Monster({7, 0, 1}, BrObjType::Ct_MonsterDoor, 3);
    auto turn = [&](uint8_t state) {
        door->OnSetOpenOrCloseState(Message(state, uint8_t(0), 0));
        Play(2);
    };
    auto reaches = [&](float x) {
        hero->SetMovePath({x, 0, 1}, nullptr);
        return Rests(hero) && IsAt(hero, {x, 0, 1});
    };
    turn(Agent::EDoorStateType::Door_OpenType);
    EXPECT_TRUE(reaches(7));
    turn(Agent::EDoorStateType::Door_CloseType);
    EXPECT_TRUE(reaches(2));
    EXPECT_FALSE(reaches(7));
    EXPECT_FALSE(reaches(12));
}

TEST_F(Walking, EachLayerHasItsOwnGround) {
    MakeField(4);
    NavigationMesh::MakeFlat({"9999", "9999"}, {0, 10, 0});
    auto monster = Monster({1, 5, 1});
    EXPECT_NEAR(monster->Position().y, 0, 0.1f);
    monster->BaseAttribute()->MoveLayerMode = 0x10;
    EXPECT_NEAR(monster->GetAgentPos({1, 0, 1}).y, 10, 0.1f);
    bool found = true;
    EXPECT_EQ(monster->GetAgentPos({1, 300, 1}, true, found).y, 300);
    EXPECT_FALSE(found);
    monster->BaseAttribute()->MoveLayerMode = 0;
    Vector3 last;
    EXPECT_TRUE(monster->IsCanGoToTarget({3, 300, 3}, last));
    EXPECT_NEAR(last.x, 3, 0.01f);
}

TEST_F(Walking, WhoStandsOnAFloorOrIsLiftedFromItComesBackToIt) {
    auto house = engine::SceneObject::Create("House");
    house->SetLayer(App.LayerNumber("NavMesh"));
    auto floors = engine::Square(10);
    const auto square = floors->Vertices;
    for (float height : {5.0f, 10.0f}) {
        auto first = uint32_t(floors->Vertices.size());
        for (const Vector3& corner : square) floors->Vertices.push_back(corner + Vector3::Up * height);
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) floors->SubMeshes[0].push_back(first + corner);
    }
    house->Add<engine::MeshCollider>()->SetSource(floors);
    house->Add<NavigationMesh>();
    auto hero = Hero();
    for (float height : {0.0f, 5.0f, 10.0f}) {
        for (float lift : {0.0f, 1.5f, 3.0f}) {
            hero->SetPosition(Vector3::Up * (height + lift));
            hero->SetCurrentPosition();
            EXPECT_NEAR(hero->Position().y, height, 0.1f) << lift;
        }
    }
}

TEST_F(Walking, APlayerWhoIsPutIntoAHouseComesOutBesideIt) {
    for (float height : {0.0f, 30.0f}) {
        auto ground = NavigationMesh::MakeFlat({"......", ".####.", ".####.", ".####.", "......"}, {0, height, 0});
        auto hero = Hero({0.5f, height, 0.5f});
        hero->PutAt(hero->GetAgentPos({3, 0, 3.2f}));
        EXPECT_LT(Distance(hero->Position(), {3, height, 4}), 0.1f) << height << ": " << hero->Position().y;
        hero->ReleaseResource();
        engine::DestroyNow(&ground->Host());
    }
}

TEST_F(Walking, APetFollowsItsMasterAndJumpsAfterHimFromAfar) {
    MakeField(40);
    auto hero = Hero({5, 0, 5});
    auto pet = PetOf(*hero, {5, 0, 3});
    Play(5);
    EXPECT_TRUE(IsAt(pet, {5, 0, 3})) << "near enough, and looking his way";

    hero->SetMovePath({5, 0, 15}, nullptr);
    EXPECT_TRUE(Rests(hero));
    Play(90);
    EXPECT_LE(Distance(pet->Position(), hero->Position()), 3.01f);

    hero->SetRotation({});
    hero->SetPosition({35, 0, 35});
    Play();
    EXPECT_TRUE(IsAt(pet, {35 + std::sqrt(2.0f), 0, 35 + std::sqrt(2.0f)}));

    pet->MonsterAttribute->CurAction = EHirelingAction::HCM_ATTACK;
    hero->SetPosition({5, 0, 5});
    Play();
    EXPECT_GT(pet->Position().x, 30);
}

TEST_F(Walking, APetWalksBelowItsFlyingMaster) {
    MakeField(40);
    auto hero = Hero({5, 0, 5});
    auto pet = PetOf(*hero, {5, 0, 3});
    hero->NavMeshAgent->SetEnabled(false);
    float longest = 0;
    for (float x = 5; x < 20; x += 0.1f) {
        hero->SetPosition({x, 30, 5});
        float before = pet->Position().x;
        Play();
        longest = std::max(longest, pet->Position().x - before);
    }
    EXPECT_LT(longest, 0.3f);
    EXPECT_GT(pet->Position().x, 15);
}

TEST_F(Walking, APetFollowsItsMasterRoundTheCornerOfAHouse) {
    const std::string wall = "...###............", field(wall.size(), '.');
    NavigationMesh::MakeFlat({wall, wall, wall, wall, field, field});
    auto hero = Hero({8, 0, 1});
    hero->NavMeshAgent->Speed = 2;
    auto pet = PetOf(*hero, {1, 0, 1});
    hero->SetMovePath({16, 0, 1}, nullptr);
    EXPECT_TRUE(Rests(hero));
    EXPECT_LT(Distance(pet->Position(), hero->Position()), 3.5f);
}

TEST_F(Walking, APetThatWasLedAwayComesBackToAMasterWhoStandsStill) {
    MakeField(20);
    auto hero = Hero({5, 0, 5});
    auto pet = PetOf(*hero, {5, 0, 12});
    auto isBack = [&] { return Play(90), Distance(pet->Position(), hero->Position()) <= 3; };
    EXPECT_TRUE(isBack());
    pet->MonsterAttribute->CurAction = EHirelingAction::HCM_ATTACK;
    pet->SetMovePath({5, 0, 15}, nullptr);
    EXPECT_FALSE(isBack());
    pet->MonsterAttribute->CurAction = {};
    EXPECT_TRUE(isBack()) << "from a fight";
    pet->JumpTo({5, 0, 15});
    EXPECT_TRUE(isBack()) << "from a throw";
}

TEST_F(Walking, APlaceInTheFormationGivesWayToWalls) {
    NavigationMesh::MakeFlat({"...#...", "...#..."});
    auto pet = Monster({1, 0, 1});
    pet->MonsterAttribute->FormPos = 1;
    auto toTheRightOf = [&](float x) { return pet->GetSummonPos({x, 0, 1}, Mathfx::QuarterPi, 2).x; };
    EXPECT_NEAR(toTheRightOf(0.5f), 2.5f, 0.01f);
    EXPECT_NEAR(toTheRightOf(2.4f), 3.4f, 0.01f);
    EXPECT_EQ(toTheRightOf(4.5f), 4.5f) << "no place can be reached";
}

TEST_F(Walking, WithoutAWayThePlayerHasArrivedAtOnce) {
    auto hero = Hero({1, 0, 1});
    EXPECT_TRUE(hero->SetMovePath({5, 0, 1}, nullptr)) << "no mesh";
    EXPECT_TRUE(Errors.Has("::::eight direction SetMovePath::::failed  pos is:::(5.0, 0.0, 1.0)"));

    NavigationMesh::MakeFlat({"..##...", "..##..."});
    EXPECT_TRUE(hero->SetMovePath({6, 0, 1}, nullptr)) << "an island";
    EXPECT_TRUE(hero->SetMovePath(hero->Position(), nullptr)) << "there already";
    hero->IsSeek = false;
    EXPECT_TRUE(hero->SetMovePath({0.2f, 0, 0.2f}, nullptr)) << "held by a film";
    Play(10);
    EXPECT_FALSE(hero->IsMove);
    EXPECT_TRUE(IsAt(hero, {1, 0, 1}));
}

TEST_F(Walking, ThePlayerTalksToAnNpcBesideTheGroundOnlyFromNearby) {
    NavigationMesh::MakeFlat({"..####....", "..####...."});
    auto hero = Hero({1, 0, 1});
    auto npc = Monster({4, 0, 1}, BrObjType::CtNpc);
    npc->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 2});
    int touches = 0;
    hero->AgentPlayerEvent->EventTouch += [&](const Ref<Agent>&) { ++touches; };
    EXPECT_TRUE(hero->SetMovePath({}, npc));
    EXPECT_EQ(touches, 1);
    npc->JumpTo({8, 0, 1});
    EXPECT_TRUE(hero->SetMovePath({}, npc)) << "an island";
    EXPECT_EQ(touches, 1);
}

TEST_F(Walking, ThePlayerGoesToTheCounterOfAShopkeeper) {
    // The shopkeeper has some ground of his own.
    NavigationMesh::MakeFlat({"............",  //
                              "....#####...",  //
                              "....#...#...",  //
                              "....#####...",  //
                              "............"});
    auto hero = Hero({0.5f, 0, 4.5f});
    auto npc = Monster({6.5f, 0, 2.2f}, BrObjType::CtNpc);
    npc->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 1});
    int touches = 0;
    hero->AgentPlayerEvent->EventTouch += [&](const Ref<Agent>&) { ++touches; };
    EXPECT_FALSE(hero->SetMovePath({}, npc));
    EXPECT_TRUE(Rests(hero));
    EXPECT_TRUE(IsAt(hero, {6.5f, 0, 1})) << hero->Position().x << ", " << hero->Position().z;
    EXPECT_EQ(touches, 1);
}

TEST_F(Walking, AWalkEndsWhereItsVanishedTargetStood) {
    MakeField(12);
    auto hero = Hero({1, 0, 1});
    auto npc = Monster({10, 0, 1}, BrObjType::CtNpc);
    hero->SetMovePath({}, npc);
    Play(10);
    engine::DestroyNow(&npc->Host());
    EXPECT_TRUE(Rests(hero));
    EXPECT_TRUE(IsAt(hero, {10, 0, 1}));
}

TEST_F(Walking, ThePlayerTalksToAnNpcThatHasGotAnotherBodyOnTheWay) {
    MakeField(12);
    auto hero = Hero({1, 0, 1});
    auto npc = Monster({10, 0, 1}, BrObjType::CtNpc);
    engine::Ref<Agent> touched;
    hero->AgentPlayerEvent->EventTouch += [&](const engine::Ref<Agent>& one) { touched = one; };
    hero->SetMovePath({}, npc);
    NextId = npc->BaseAttribute()->CRID;
    auto next = Enter<AgentMonster>(npc->BaseAttribute(), BrObjType::CtNpc, npc->Position());
    EXPECT_TRUE(Rests(hero));
    EXPECT_TRUE(touched && touched == next);
}

TEST(Routes, TheShortestChainOfTransfersWinsThenTheFirstInTheTable) {
    const struct {
        const char* what;
        std::vector<std::pair<int, int>> transfers;
        std::vector<int> route;
    } cases[] = {
        {"direct", {{1, 2}, {2, 9}, {1, 9}}, {1}},
        {"equally long", {{1, 2}, {1, 3}, {3, 9}, {2, 9}}, {1, 2}},
        {"the shorter", {{1, 2}, {2, 4}, {4, 9}, {1, 3}, {3, 9}}, {1, 3}},
        {"past circles", {{1, 2}, {2, 1}, {2, 3}, {3, 2}, {3, 4}, {4, 9}}, {1, 2, 3, 4}},
        {"past a dead end", {{1, 5}, {1, 2}, {2, 9}}, {1, 2}},
        {"only the other way", {{1, 2}, {2, 1}, {9, 1}}, {}},
        {"no transfers", {}, {}},
    };
    for (const auto& c : cases) {
        engine::App app;
        AddTransfers(c.transfers);
        EXPECT_EQ(SceneRoutes().Find(1, 9), c.route) << c.what;
    }
}

TEST_F(Walking, ATravelToAnotherSceneLeadsToTheFirstTransferUntilTheStickEndsIt) {
    MakeField(12);
    AddTransfers({{1, 2}, {1, 2}, {2, 3}});
    AddRow(AreaInfo{.Id = 1, .DownLeftX = 8, .DownLeftZ = 2, .TopRightX = 10, .TopRightZ = 4});
    Scene->SceneID = 1;
    auto hero = Hero({1, 0, 1});
    auto user = Scene->UserInfo();

    hero->SetSeekTarget(7, {50, 0, 50});
    EXPECT_TRUE(Errors.Has(" 跨场景寻路失败!!!!!!!!!!!curSceneId::1:::targetSceneId:::7"));
    EXPECT_TRUE(Errors.Has("CheckSceneId::传送表中不存在场景ID:::3"));
    EXPECT_FALSE(hero->IsMove || user->IsSeekTarget() || user->AutoSeekEffectIsOn() || hero->TargetSceneId);

    hero->SetSeekTarget(3, {50, 0, 50});
    EXPECT_EQ(*user->TransferIds, std::vector({1, 2}));
    EXPECT_TRUE(user->AutoSeekEffectIsOn());
    Play(10);
    // Mounting sends the player on like this.
    hero->ResetSeekTarget();
    EXPECT_TRUE(hero->TargetPos == Vector3(50, 0, 50));
    EXPECT_TRUE(Rests(hero));
    EXPECT_TRUE(IsAt(hero, {9, 0, 3}));
    EXPECT_TRUE(user->IsSeekTarget());

    hero->m_IsTouchMove = true;
    Play();
    EXPECT_FALSE(user->IsSeekTarget() || user->AutoSeekEffectIsOn());
}
