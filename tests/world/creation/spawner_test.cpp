// Doors, handles, creatures and carts, from their creation record to what the player can do with them.
#include "engine/assets/loading.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/pet_skill.h"
#include "tests/world/server_world.h"
#include "world/creation/scene_resource_load.h"

namespace {

using Second = MonsterSecondType;
using DoorState = Agent::EDoorStateType;

struct Spawner : ServerWorld {
    // Rows of the monster table, and of their models.
    enum Row { Gate = 30, Lever, Fox, Ghost, Nobody };
    static constexpr int GateArea = 3;
    // The place of everything that is created.
    static constexpr Vector3 Spot{10, 0, 20};

    Spawner() {
        auto trigger = [](const std::string& kind) {
            return R"("children": [{"name": "TAG_Footsteps"}, {"name": "Reach", "layer": "Scene_Far", "components": [
                {"class": "BoxCollider", "IsTrigger": true, "Size": [3, 6, 3]}, {"class": ")" +
                   kind + R"("}]}])";
        };
        AddModel(Gate, "Gate", R"("children": [])");
        AddModel(Lever, "Lever", trigger("CTriggerDoorButton"));
        AddModel(Fox, "Fox", trigger("CTriggerPetCapture"));
        AddRow(CModelResInfo{.ModelID = Ghost, .ResourceName = "Ghost"});
        // The ghost's bundle lacks the template.
        AddFile("AllPrefabs/Npc/Ghost.txt", "");
        AddRow(CModelResInfo{.ModelID = Nobody});
        for (u16 row : {Gate, Lever, Fox, Ghost, Nobody})
            AddRow(MonsterInfo{.Id = row, .RoleRes = row})->DeadNavMesh = row == Gate ? GateArea : 0;
        AddEffectOf(CTableDefine::TypeDoorknobEffect, "Glint");
        AddHero()->Host().Tag = "Player";
        User->GlobalDBID = 1;
    }

    // Null when the record makes no object.
    Ref<AgentMonster> Create(const Body& record, Second second = {}) {
        auto bytes = record->Buffer();
        bytes[3] = u8(second);
        Scene->CreateSceneObj(::Message(bytes));
        Play(15);
        return engine::As<AgentMonster>(Scene->Objects.GetSceneObj(uint32_t(NextId++)));
    }
    Ref<AgentMonster> CreateLever(Second second, u8 uses, u8 state) {
        return Create(::Message(NewObject(BrObjType::Ct_ITEMBOX, 3, NextId, Lever), 0, 0, uses, state, Zeros(2)),
                      second);
    }

    std::shared_ptr<CMainPlayerInfo> User = Scene->UserInfo();
};

}  // namespace

TEST_F(Spawner, ADoorBarsTheWayUntilTheServerOpensIt) {
    auto create = [&](DoorState state) {
        return Create(::Message(NewObject(BrObjType::Ct_MonsterDoor, 3, NextId, Gate), 0, u8(state)));
    };
    auto isFree = [&] { return (Me->NavMeshAgent->AreaMask & 1 << GateArea) != 0; };
    auto door = create(DoorState::Door_CloseType);
    ASSERT_TRUE(door);
    EXPECT_EQ(door->Host().Name, "MonsterDoor000011");
    EXPECT_EQ(door->Placement().Parent()->Name(), "Ct_MonsterDoor");
    EXPECT_EQ(door->BaseAttribute()->Camp, CampType::CT_Allied_N);
    EXPECT_EQ(door->MonsterAttribute->MonsterType, ENUM_NPC_TYPE_PHONE::NPC_TYPE_MACHINE_DOOR);
    EXPECT_FALSE(isFree());
    Set(door, NUPL_CHANGE_MACHINE_DOOR_STATE, u8(DoorState::Door_OpenType), u8(0), 0);
    EXPECT_TRUE(PlayUntil(isFree));

    auto second = create(DoorState::Door_CloseType);
    EXPECT_FALSE(isFree());
    create(DoorState::Door_OpenType);
    EXPECT_FALSE(isFree()) << "the second is still shut";
    Set(second, NUPL_PLANES_ID, 7);
    EXPECT_TRUE(isFree()) << "it is in another plane";
    Set(door, NUPL_CHANGE_MACHINE_DOOR_STATE, u8(DoorState::Door_CloseType), u8(0), 0);
    EXPECT_FALSE(isFree()) << "the first is shut again";
}

TEST_F(Spawner, OrdersForAnActorThatStartsUpAreFollowedOnceItHas) {
    auto tell = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(NextId, u8(kind), values...));
    };
    auto arrive = [&] {
        Play(15);
        return engine::As<Agent>(Scene->Objects.GetSceneObj(uint32_t(NextId++)));
    };
    const Vector3 goal = Spot + Vector3(4, 0, 0);
    Scene->CreateSceneObj(NewMonster(3, NextId, Fox));
    tell(NUCL_MOVE, Packed(Spot.x), Packed(Spot.z), Packed(goal.x), Packed(goal.z), u8(0));
    auto walker = arrive();
    ASSERT_TRUE(walker);
    walker->BaseAttribute()->MaxRunSpeed = walker->BaseAttribute()->MaxWalkSpeed = 5;
    walker->SetMoveSpeed();
    EXPECT_TRUE(PlayUntil([&] { return Mathfx::Distance(walker->Position(), goal) < 0.5f; }));

    // A skill is over before the walk that follows it.
    ::Row<MonsterInfo>(Fox)->SkillId1 = Bolt;
    Scene->CreateSceneObj(NewMonster(3, NextId, Fox));
    tell(NUCL_USE_LGS_ITEM, u16(0), Packed(goal.x), Packed(goal.z), Packed(Spot.x), Packed(Spot.z), 0.0f, -1, u16(Bolt),
         0, u16(Bolt), u8(0), u16(0), u8(1));
    tell(NUCL_MOVE, Packed(Spot.x), Packed(Spot.z), Packed(goal.x), Packed(goal.z), u8(0));
    for (int frame = 0; frame < 15; ++frame, Play()) {
        auto actor = engine::As<Agent>(Scene->Objects.GetSceneObj(uint32_t(NextId)));
        EXPECT_FALSE(actor && actor->IsAttack());
    }
    ++NextId;

    Scene->CreateSceneObj(NewMonster(3, NextId, Fox));
    constexpr int deadly = -1;
    constexpr u8 health = 1;
    tell(NUCL_DAMAGE, u8(0), u8(1), deadly, health, CridOf(Me), -500.0f, u16(0), 0, u8(0));
    // Without a clip, dying is over at once.
    EXPECT_TRUE(PlayUntil([&] {
        auto victim = engine::As<Agent>(Scene->Objects.GetSceneObj(uint32_t(NextId)));
        return victim && StateOf(victim) == Kind::TypeDie;
    }));
}

TEST_F(Spawner, AnActorThatLoadsIsWhereItsWalkHasLedMeanwhile) {
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string&) { return 30; };
    Scene->CreateSceneObj(NewMonster(3, NextId, Fox));
    Scene->ClientReceiveUpDateCmd(
        ::Message(NextId, u8(NUCL_MOVE), Packed(Spot.x), Packed(Spot.z), Packed(Spot.x + 10), Packed(Spot.z), u8(1)));
    auto fox = [&] { return Scene->Objects.GetSceneObj(uint32_t(NextId)); };
    int frames = 0;
    for (; !fox(); Play()) ++frames;
    EXPECT_NEAR(fox()->Placement().Position().x, Spot.x + 4.5f * float(frames) / 30, 0.5f) << frames;
}

TEST_F(Spawner, AHiddenBodyIsSeenInItsNextLife) {
    auto fox = Create(NewMonster(3, NextId, Fox));
    Set(fox, NUPL_PLANES_ID, 7);
    ASSERT_TRUE(fox->IsHidden());
    Scene->Objects.DestroySceneObj(CridOf(fox));
    Object body;
    auto take = [&](const Ref<engine::Object>& built, const engine::Value&) {
        body = engine::As<engine::SceneObject>(built);
    };
    Scene->PoolMng->Npc->BuildObj("Fox", take, nullptr);
    ASSERT_EQ(body, &fox->Host());
    EXPECT_FALSE(fox->IsHidden());
}

TEST_F(Spawner, AHandleGlintsWhileItCanBeUsed) {
    const struct {
        Second kind;
        u8 uses, state;
        size_t glints;
        DoorState pose;
    } cases[] = {
        {Second::NPC_SECOND_TYPE_CAN_OPEN_DOOR, 2, 1, 1, DoorState::Door_CloseType},
        {Second::NPC_SECOND_TYPE_CAN_OPEN_DOOR, 0, 1, 0, DoorState::Door_OpenType},
        {Second::NPC_SECOND_TYPE_CAN_OPEN_DOOR, 2, 0, 0, DoorState::Door_CloseType},
        {Second::NPC_SECOND_TYPE_FUBEN_COLLECTION, 2, 1, 1, {}},
        {Second::NPC_SECOND_TYPE_FUBEN_COLLECTION, 0, 1, 0, {}},
        {Second::NPC_SECOND_TYPE_FUBEN_COLLECTION, 2, 0, 0, {}},
    };
    // Each lever is the next life of the one before.
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        auto lever = CreateLever(c.kind, c.uses, c.state);
        ASSERT_TRUE(lever);
        EXPECT_EQ(Effects("Glint").size(), c.glints);
        if (c.pose != DoorState{}) {
            EXPECT_EQ(lever->m_currentDoorHandlerState, c.pose);
        }
        Scene->Objects.DestroySceneObj(CridOf(lever));
    }
}

TEST_F(Spawner, AHandleOffersItsButtonToThePlayerWhileItCanBeUsed) {
    RunScript("user.DelegateSetMainPanelCollectButtonState = function() shown = user.m_CurCollectItem ~= nil end");
    auto isOffered = [] { return Play(5), RunScript("return shown") == "True"; };
    auto lever = CreateLever(Second::NPC_SECOND_TYPE_CAN_OPEN_DOOR, 1, 1);
    Put(Me, Spot);
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(User->m_CurCollectItem, lever);
    Put(Me, Centre);
    EXPECT_FALSE(isOffered());
    Put(Me, Spot);
    constexpr u8 pull = 10;
    Order(Me, NUCL_BEAT_BACK, CridOf(lever), pull, Zeros(4), Packed(Centre.x), Packed(Centre.z));
    EXPECT_FALSE(isOffered());
    Put(Me, Spot);

    const struct {
        int command;
        u8 value;
        bool canBeUsed;
        DoorState pose;
    } changes[] = {
        {NUCL_UPDATE_GATHER_NUMBER, 0, false, DoorState::Door_OpenType},
        {NUCL_UPDATE_GATHER_NUMBER, 3, true, DoorState::Door_CloseType},
        {NUCL_UPDATE_GATHER_STATE, 0, false, DoorState::Door_CloseType},
        {NUCL_UPDATE_GATHER_STATE, 1, true, DoorState::Door_OpenType},
    };
    for (const auto& c : changes) {
        SCOPED_TRACE(&c - changes);
        EXPECT_TRUE(Order(lever, c.command, c.value));
        EXPECT_EQ(isOffered(), c.canBeUsed);
        EXPECT_EQ(Effects("Glint").size(), size_t(c.canBeUsed));
        EXPECT_EQ(lever->m_currentDoorHandlerState, c.pose);
    }

    // The lever's next life can be used, although the last one ended used up.
    Order(lever, NUCL_UPDATE_GATHER_NUMBER, u8(0));
    Scene->Objects.DestroySceneObj(CridOf(lever));
    CreateLever(Second::NPC_SECOND_TYPE_CAN_OPEN_DOOR, 1, 1);
    EXPECT_TRUE(isOffered());
}

TEST_F(Spawner, ACreatureCanBeCapturedByItsOwnerUntilTheScriptsEndIt) {
    AddRow(CPetCapture{.Id = Fox});
    EXPECT_EQ(RunScript("scene:InitPetCaptureData() return scene:IsInPetCapture(32), scene:IsInPetCapture(31)"),
              "True, False");
    constexpr uint32_t noStatesButAnOwner = 0x1000 | 0x2000000 | 0x10000000;
    constexpr int someoneElse = 60, pet = 9;
    auto create = [&] {
        return Create(::Message(NewNpc(3, NextId, Fox, BrObjType::CtMonster), 100.0f, 0.0f, 80.0f, Zeros(16),
                                noStatesButAnOwner, Zeros(10), someoneElse, pet, Zeros(1)),
                      Second::NPC_SECOND_TYPE_CAPTURE_PET);
    };
    auto fox = create();
    ASSERT_TRUE(fox);
    EXPECT_EQ(fox->BaseAttribute()->CapturePetID, pet);
    Put(Me, Spot);
    EXPECT_TRUE(User->CapturePetList->empty());

    // The fox's next life is not in reach merely because the last one was.
    Scene->Objects.DestroySceneObj(CridOf(fox));
    Put(Me, Centre);
    ASSERT_EQ(create(), fox);
    Set(fox, NUPL_CAPTUREPET_OWNERID, 1);
    EXPECT_TRUE(User->CapturePetList->empty());

    Set(fox, NUPL_CAPTUREPET_OWNERID, someoneElse);
    Put(Me, Spot);
    Set(fox, NUPL_CAPTUREPET_OWNERID, 1);
    EXPECT_EQ(*User->CapturePetList, std::vector<Actor>{fox});
    RunScript(fmt::format("scene:DisablePetCaptureCollider({})", CridOf(fox)));
    EXPECT_TRUE(User->CapturePetList->empty());
    Put(Me, Centre);
    Put(Me, Spot);
    EXPECT_TRUE(User->CapturePetList->empty());
}

TEST_F(Spawner, OfTheSpiritsOnlyASummonedOneAppearsAndACartHasNoPrefix) {
    EXPECT_FALSE(Create(NewMonster(3, NextId, Gate, BrObjType::CtNumen)));
    auto summoned = Create(NewMonster(3, NextId, Gate, BrObjType::CtNumen), Second::NPC_SECOND_TYPE_SUMMON);
    auto cart = Create(NewMonster(3, NextId, Gate, BrObjType::Ct_CAMION));
    ASSERT_TRUE(summoned && cart);
    EXPECT_EQ(summoned->Host().Name, "Monster000012");
    EXPECT_EQ(summoned->BaseAttribute()->BrObjType, BrObjType::CtMonster);
    EXPECT_EQ(cart->Host().Name, "000013");

    // The id of the spirit that never appeared is taken all the same.
    NextId = 11;
    EXPECT_FALSE(Create(NewMonster(3, NextId, Gate)));
    EXPECT_TRUE(Log.Has("个人输出：当前ID:11 对象已经存在！！！"));
}

TEST_F(Spawner, AModelThatCannotBeBuiltIsReported) {
    EXPECT_FALSE(Create(NewMonster(3, NextId, Ghost)));
    EXPECT_TRUE(Log.Has("创建OnCreatObj失败！！！！:::::11"));
    EXPECT_FALSE(Create(NewMonster(3, NextId, Nobody)));
    EXPECT_TRUE(Log.Has("modelres模型表中找不到ID为：34 资源文件！！！！！！"));
}

TEST_F(Spawner, ObjectsThatComeAndGoWhileTheirModelLoadsEndAsTheServerSaidLast) {
    Scene->SceneID = 3;
    Scene->GetSceneResLoadMng()->SetLoadSpeed(CSceneResourceLoad::ELoadSpeedLevel::TypeHight);
    Delays["Gate"] = Delays["Lever"] = 30;
    auto announce = [](int crid, Row row) { Receive(GMI_STOC_CREATE_OBJ, NewMonster(3, crid, row)), Play(5); };
    for (int times = 0; times < 2; ++times) {
        announce(50, Gate);
        Receive(GMI_STOC_DISACTIVE_OBJ, 50);
    }
    // The id of an object that has gone is given to another.
    announce(51, Lever);
    Receive(GMI_STOC_DESTROY_OBJ, u8(0), 51);
    announce(51, Fox);
    Play(60);
    EXPECT_FALSE(Scene->Objects.GetSceneObj(50));
    ASSERT_TRUE(Scene->Objects.GetSceneObj(51));
    EXPECT_EQ(Scene->Objects.GetSceneObj(51)->ExcelId, Fox);
    EXPECT_EQ(Scene->PoolMng->Npc->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow), 1);
}

TEST_F(Spawner, TheNextLifeOfABossDoesNotGrowOn) {
    auto boss = Create(NewMonster(3, NextId, Fox));
    Order(boss, NUCL_SCALING, 3.0f, 0.0f, 0.0f);
    Scene->Objects.DestroySceneObj(CridOf(boss));
    ASSERT_EQ(Create(NewMonster(3, NextId, Fox)), boss);
    EXPECT_EQ(boss->Placement().LocalScale().x, 1);
}

TEST_F(Spawner, AnEffectThatWasHiddenWithItsActorIsSeenInItsNextLife) {
    auto lever = CreateLever(Second::NPC_SECOND_TYPE_CAN_OPEN_DOOR, 1, 1);
    auto glint = Effects("Glint").at(0);
    int hidden = App.LayerNumber("NotRender");
    Set(lever, NUPL_PLANES_ID, 7);
    ASSERT_EQ(glint->Layer(), hidden);
    Order(lever, NUCL_UPDATE_GATHER_NUMBER, u8(0));
    Set(lever, NUPL_PLANES_ID, 0);
    Order(lever, NUCL_UPDATE_GATHER_NUMBER, u8(1));
    ASSERT_EQ(Effects("Glint"), std::vector{glint});
    EXPECT_NE(glint->Layer(), hidden);
}
