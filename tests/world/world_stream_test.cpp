// A session as the game server tells it, from the messages to the objects and back to nothing.
#include <gtest/gtest.h>

#include <random>

#include "engine/scenes/scene.h"
#include "net/candgs_msg.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/role_date_info.h"
#include "tests/support/network.h"
#include "tests/support/tables.h"
#include "tests/support/world_messages.h"
#include "world/command_records.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/update_player_property.h"

using engine::Ref;

namespace {

constexpr int Wolf = 7, Fox = 8, Hero = 1, Chest = 31160, Item = 21000;

struct WorldStream : testing::Test, NetworkShell {
    WorldStream() {
        App.SetLayers({"Default", "Player", "Monster", "Item", "NavMesh", "NotRender"});
        for (int scene : {3, 4}) AddRow(MapInfo{.Id = uint16_t(scene)});
        for (int row : {Wolf, Fox}) AddRow(MonsterInfo{.Id = row, .RoleRes = Wolf});
        AddRow(RoleDateInfo{.Id = Hero, .RoleRes = Hero});
        AddRow(CModelResInfo{.ModelID = Wolf, .ResourceName = "Wolf", .ModelScale = 1});
        AddRow(CModelResInfo{.ModelID = Hero, .ResourceName = "Hero", .ModelScale = 1});
        AddRow(CModelResInfo{.ModelID = Chest, .ResourceName = "Chest", .ModelScale = 1});
        Install({"AllPrefabs/Npc/Wolf", "AllPrefabs/Npc/Hero", "AllPrefabs/Item/Chest"});
        Scene->GetSceneResLoadMng()->SetLoadSpeed(CSceneResourceLoad::ELoadSpeedLevel::TypeVeryHight);
        Scene->UserInfo()->GlobalDBID = 1;
    }

    static void Send(int id, const Body& body) { NetworkManager::AddEvent(uint16_t(id), body); }
    // Enters a scene, and does the loading screen's part of it.
    void Enter(int scene) {
        Send(GMI_STOC_ENTERROOM, ::Message(int16_t(scene), int16_t(1), Zeros(16), uint8_t(1), uint8_t(1), -1));
        App.Step();
        Scene->PoolMng->Shutdown(false);
        Scene->ReleaseSceneData();
        Scene->isAlreadyInGame = true;
        Scene->SetIsInGame(true);
        App.Step();
    }
    bool Fill() {
        Send(GMI_STOC_CREATE_OBJ, NewPlayer(3, 5, Hero, 1));
        Send(GMI_STOC_CREATE_OBJ, NewPlayer(3, 6, Hero, 60));
        Send(GMI_STOC_ACTIVE_OBJ, NewMonster(3, 7, Wolf));
        Send(GMI_STOC_CREATE_OBJ, NewNpc(3, 8, Wolf));
        Send(GMI_STOC_CREATE_OBJ, NewDrop(3, 9, Item, 1));
        Send(GMI_STOC_CREATE_OBJ, NewDrop(3, 10, Item, 60));
        return StepUntil([&] { return Scene->Objects.CreateSceneObjs->Count() == 5; });
    }
    std::string NameOf(uint32_t crid) const {
        auto object = Scene->Objects.GetSceneObj(crid);
        return object ? object->Host().Name : "";
    }
    int UsedInstances() const {
        int count = 0;
        for (const auto& pool : {Scene->PoolMng->Npc, Scene->PoolMng->Player, Scene->PoolMng->SpdItem})
            count += pool->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow);
        return count;
    }
    size_t ObjectCount() const {
        size_t count = 0;
        for (const auto& scene : App.Scenes()) {
            scene->Walk(true, [&](const engine::SceneObject&) { return ++count, false; });
        }
        return count;
    }
    void ExpectEmptyWorld() const {
        EXPECT_EQ(Scene->Objects.CreateSceneObjs->Count(), 0u);
        EXPECT_TRUE(Scene->Objects.CreateObjs->empty());
        EXPECT_EQ(Scene->Objects.DicNoDeleteObj->Count(), 0u);
        EXPECT_EQ(Scene->Objects.TestCreateSceneObjs->Count(), 0u);
        EXPECT_EQ(Scene->AgentManager->AgentPropBuffs->Count(), 0u);
        EXPECT_TRUE(Scene->AgentManager->GetAgentPlayers().empty());
        EXPECT_EQ(UsedInstances(), 0);
    }
};

}  // namespace

TEST_F(WorldStream, ASceneFillsChangesAndEndsWithoutATrace) {
    Enter(3);
    ASSERT_TRUE(Fill());
    EXPECT_EQ(NameOf(5), "Player::::1");
    EXPECT_EQ(NameOf(6), "Player::::60");
    EXPECT_EQ(NameOf(7), "Monster000007");
    EXPECT_EQ(NameOf(8), "Npc000008");
    EXPECT_EQ(NameOf(9), "Item000009");
    auto player = Scene->UserInfo()->GetCurPlayer();
    ASSERT_TRUE(player);
    EXPECT_EQ(player, Scene->Objects.GetSceneObj(5));
    EXPECT_EQ(player->BaseAttribute(), Scene->UserInfo()->RoleAttribute);
    EXPECT_EQ(player->Position(), engine::Vector3(10, 1, 20));

    Send(GMI_STOC_UPDATE_OBJ,
         ::Message(uint8_t(2),
                   ObjectUpdate(7, 2, uint16_t(NUPL_HP), 55.0f, uint16_t(NUPL_LEVEL), uint16_t(30), Zeros(2)),
                   ObjectUpdate(5, 1, uint16_t(NUPL_EXP), int64_t(1) << 40)));
    Send(GMI_STOC_RECEIVECOMMAND, ::Message(6, uint8_t(NUCL_SETPOS), 3.0f, 4.0f, Zeros(1)));
    App.Step();
    auto monster = engine::As<AgentMonster>(Scene->Objects.GetSceneObj(7));
    EXPECT_EQ(monster->BaseAttribute()->Health, 55);
    EXPECT_EQ(monster->BaseAttribute()->Level, 30);
    EXPECT_EQ(Scene->UserInfo()->RoleAttribute->Experience, int64_t(1) << 40);
    EXPECT_EQ(Scene->Objects.GetSceneObj(6)->Placement().Position(), engine::Vector3(3, 0, 4));

    Enter(4);
    ExpectEmptyWorld();
    size_t objects = ObjectCount();
    Enter(3);
    ASSERT_TRUE(Fill());
    Enter(4);
    ExpectEmptyWorld();
    EXPECT_EQ(ObjectCount(), objects);
}

TEST_F(WorldStream, APlayerKilledWhileHeAppearedLivesInTheNextScene) {
    Enter(4);
    Send(GMI_STOC_UPDATE_OBJ, ::Message(uint8_t(1), ObjectUpdate(6, 2, uint16_t(NUPL_HP), 0.0f, uint16_t(NUPL_LEVEL),
                                                                 uint16_t(30), Zeros(2))));
    Enter(3);
    ASSERT_TRUE(Fill());
    auto attribute = engine::As<Agent>(Scene->Objects.GetSceneObj(6))->BaseAttribute();
    EXPECT_EQ(attribute->Health, 80);
    EXPECT_EQ(attribute->Level, 30) << "the update of his level stays";
}

TEST_F(WorldStream, UpdatesAfterARecordHoldHoweverLateItsObjectIsBuilt) {
    Enter(3);
    Scene->GetSceneResLoadMng()->SetLoadSpeed(CSceneResourceLoad::ELoadSpeedLevel::TypeSingleFile);
    for (int crid = 20; crid < 24; ++crid) Send(GMI_STOC_CREATE_OBJ, NewMonster(3, crid, Wolf));
    Send(GMI_STOC_UPDATE_OBJ, ::Message(uint8_t(1), ObjectUpdate(23, 1, uint16_t(NUPL_HP), 55.0f)));
    ASSERT_TRUE(StepUntil([&] { return bool(Scene->Objects.GetSceneObj(23)); }));
    EXPECT_EQ(engine::As<Agent>(Scene->Objects.GetSceneObj(23))->BaseAttribute()->Health, 55);
}

TEST_F(WorldStream, AnActorThatIsMovedWhileItIsMadeStandsThere) {
    Enter(3);
    Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 20, Wolf));
    Send(GMI_STOC_PLAYER_LEAVE_PLANES, ::Message(int16_t(1), 20, 3.0f, 0.0f, 4.0f));
    ASSERT_TRUE(StepUntil([&] { return bool(Scene->Objects.GetSceneObj(20)); }));
    EXPECT_EQ(Scene->Objects.GetSceneObj(20)->Placement().Position(), engine::Vector3(3, 0, 4));
}

TEST_F(WorldStream, ADamagedOrderDoesNotKeepAnActorFromStartingUp) {
    Enter(3);
    Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 20, Wolf));
    for (float x : {NAN, 3.0f}) Send(GMI_STOC_RECEIVECOMMAND, ::Message(20, uint8_t(NUCL_SETPOS), x, 4.0f, Zeros(1)));
    ASSERT_TRUE(StepUntil([&] { return bool(Scene->AgentManager->Find(20)); }));
    EXPECT_EQ(Scene->Objects.GetSceneObj(20)->Placement().Position(), engine::Vector3(3, 0, 4));
}

TEST_F(WorldStream, ThePlayersCombatPowerIsTheOneToldLast) {
    auto& power = Scene->UserInfo()->RoleAttribute->BattlePower;
    for (float told : {70.0f, 80.0f}) {
        Enter(3);
        Send(GMI_STOC_CREATE_OBJ, NewPlayer(3, 5, Hero, 1));
        Send(GMI_STOC_ATTACK_FIGHT_ABILITY, ::Message(told));
        ASSERT_TRUE(StepUntil([&] { return bool(Scene->Objects.GetSceneObj(5)); }));
        EXPECT_EQ(power, told);
    }
    Enter(3);
    Send(GMI_STOC_CREATE_OBJ, NewPlayer(3, 5, Hero, 1));
    ASSERT_TRUE(StepUntil([&] { return bool(Scene->Objects.GetSceneObj(5)); }));
    EXPECT_EQ(power, 0) << "as his record says";
}

TEST_F(WorldStream, AnObjectThatComesAnewUnderItsIdIsTheNewOne) {
    Enter(3);
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"vanishes", [] { Send(GMI_STOC_DISACTIVE_OBJ, ::Message(20)); }},
        {"leaves", [] { Send(GMI_STOC_DESTROY_OBJ, ::Message(uint8_t(3), 20)); }},
        {"dies", [] { Send(GMI_STOC_DESTROY_OBJ, ::Message(uint8_t(0), 20)); }},
    };
    // The first life ends in the queue, while its model loads, while it starts up, and long after.
    for (int frames : {0, 1, 2, 3, 4, 5, 6, 7, 8, 20}) {
        for (const auto& [what, end] : ends) {
            SCOPED_TRACE(fmt::format("{} after {} frames", what, frames));
            Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 20, Wolf));
            App.Step(frames);
            end();
            Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 20, Fox));
            Send(GMI_STOC_UPDATE_OBJ, ::Message(uint8_t(1), ObjectUpdate(20, 1, uint16_t(NUPL_HP), 55.0f)));
            App.Step(30);
            auto actor = engine::As<Agent>(Scene->Objects.GetSceneObj(20));
            ASSERT_TRUE(actor);
            EXPECT_EQ(actor->BaseAttribute()->ExcelID, Fox);
            EXPECT_EQ(actor->BaseAttribute()->Health, 55);
            EXPECT_EQ(UsedInstances(), 1);
            Scene->Objects.DestroySceneObj(20);
        }
    }
}

TEST_F(WorldStream, ObjectsAreTakenAwayAtAnyTime) {
    Enter(3);
    ASSERT_TRUE(Fill());
    // This monster goes before it is built.
    Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 20, Wolf));
    Send(GMI_STOC_DISACTIVE_OBJ, ::Message(20));
    // This one goes while it starts up.
    Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 21, Wolf));
    ASSERT_TRUE(StepUntil([] { return bool(engine::FindActive("Monster000021")); }));
    ASSERT_FALSE(Scene->Objects.GetSceneObj(21));
    Send(GMI_STOC_DESTROY_OBJ, ::Message(uint8_t(3), 21));
    // These go long after they have come.
    Send(GMI_STOC_DESTROY_OBJ, ::Message(uint8_t(3), 7));
    Send(GMI_STOC_DISACTIVE_OBJ, ::Message(9));
    App.Step(5);

    EXPECT_EQ(Scene->Objects.CreateSceneObjs->Count(), 3u);
    EXPECT_EQ(UsedInstances(), 3);
    EXPECT_EQ(Scene->Objects.DicNoDeleteObj->Count(), 0u);
    EXPECT_EQ(*Scene->Objects.CreateObjs, (std::vector{5, 6, 8}));
    // The next monster takes over the instance of one that has gone.
    size_t objects = ObjectCount();
    Send(GMI_STOC_CREATE_OBJ, NewMonster(3, 20, Wolf));
    ASSERT_TRUE(StepUntil([&] { return bool(Scene->Objects.GetSceneObj(20)); }));
    EXPECT_EQ(ObjectCount(), objects);
}

TEST_F(WorldStream, InstancesThatComeTooLateForTheirSceneGoBackToTheirPool) {
    Enter(3);
    Scene->CreateSceneObj(NewMonster(3, 7, Wolf));
    ASSERT_FALSE(engine::FindActive("Monster000007"));
    Enter(4);
    const CNewSpawnPool& pool = *Scene->PoolMng->Npc;
    ASSERT_TRUE(StepUntil([&] { return pool.GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeHide) == 1; }));
    App.Step(3);
    ExpectEmptyWorld();
}

TEST_F(WorldStream, ObjectsStillQueuedAtALogoutAreNeverBuilt) {
    Enter(3);
    Scene->GetSceneResLoadMng()->SetLoadSpeed(CSceneResourceLoad::ELoadSpeedLevel::TypeSingleFile);
    for (int crid = 20; crid < 25; ++crid) Send(GMI_STOC_CREATE_OBJ, NewMonster(3, crid, Wolf));
    App.Step();
    Scene->ClearData();
    App.Step(200);
    ExpectEmptyWorld();
}

TEST_F(WorldStream, NotesForObjectsThatNeverComeDoNotPileUp) {
    Enter(3);
    // Number 7 does come, once its model has loaded.
    Scene->CreateSceneObj(NewMonster(3, 7, Wolf));
    Scene->Objects.DestroySceneObj(7);
    constexpr int many = SceneObjects::MostNotes + 50;
    for (int crid = 100; crid < 100 + many; ++crid) {
        Scene->CreateSceneObj(NewMonster(3, crid, Wolf, BrObjType::CtNumen));
        Scene->AgentManager->Serialize(ObjectUpdate(crid, 1, uint16_t(NUPL_HP), 55.0f));
        Scene->Objects.DestroySceneObj(0, crid);
    }
    EXPECT_LE(Scene->Objects.DicNoDeleteObj->Count(), SceneObjects::MostNotes);
    EXPECT_LE(Scene->Objects.CreateObjs->size(), SceneObjects::MostNotes);
    EXPECT_LE(Scene->AgentManager->AgentPropBuffs->Count(), SceneObjects::MostNotes);
    ASSERT_TRUE(
        StepUntil([&] { return Scene->PoolMng->Npc->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeHide); }));
    EXPECT_FALSE(Scene->Objects.GetSceneObj(7));
}

TEST_F(WorldStream, DamagedMessagesLoseOnlyThemselves) {
    Enter(3);
    ASSERT_TRUE(Fill());
    std::mt19937 random(1);
    auto any = [&](size_t count) { return uint32_t(random() % count); };
    auto command = [&] {
        std::vector<uint8_t> values(any(30));
        for (uint8_t& byte : values) byte = uint8_t(random());
        return ::Message(int(5 + any(4)), uint8_t(any(NUCL_NUMBER)), values);
    };
    const std::pair<int, std::function<Body()>> messages[] = {
        {GMI_STOC_CREATE_OBJ, [&] { return NewPlayer(3, int(20 + any(5)), Hero, 70 + any(5)); }},
        {GMI_STOC_CREATE_OBJ, [&] { return NewMonster(3, int(20 + any(5)), Wolf); }},
        {GMI_STOC_CREATE_OBJ, [&] { return NewDrop(3, int(20 + any(5)), Item, 1); }},
        {GMI_STOC_UPDATE_OBJ,
         [&] {
             return ::Message(uint8_t(1),
                              ObjectUpdate(int(5 + any(4)), 3, uint16_t(any(310)), any(1u << 31), uint16_t(any(310)),
                                           any(1u << 31), uint16_t(any(310)), any(1u << 31)));
         }},
        {GMI_STOC_RECEIVECOMMAND, command},
    };
    for (int round = 0; round < 3000; ++round) {
        const auto& [id, make] = messages[any(std::size(messages))];
        auto bytes = make()->Buffer();
        if (any(2)) bytes.resize(any(bytes.size() + 1));
        if (!bytes.empty() && any(2)) bytes[any(bytes.size())] = uint8_t(random());
        Send(id, std::make_shared<ByteBuffer>(bytes));
        App.Step();
    }

    // The world goes on.
    Enter(3);
    Scene->AgentManager->AgentPropBuffs->Clear();
    ASSERT_TRUE(Fill());
    Send(GMI_STOC_UPDATE_OBJ, ::Message(uint8_t(1), ObjectUpdate(7, 1, uint16_t(NUPL_HP), 42.0f)));
    App.Step();
    EXPECT_EQ(engine::As<Agent>(Scene->Objects.GetSceneObj(7))->BaseAttribute()->Health, 42);
    Enter(4);
    ExpectEmptyWorld();
}
