#include "tables/records/buff_info.h"
#include "tests/behaviour/animated_arena.h"
#include "world/command_records.h"

namespace {

// A world whose actors stand below one object, which films switch off.
struct HiddenWorld : AnimatedArena {
    HiddenWorld() {
        WolfRow->HpKey = MonsterInfo::EMonsterHpKeyState::TypeYeWaiMonster;
        AddHero();
    }
    template <class Actor>
    Ref<Actor> Settle(const Ref<Actor>& actor) {
        actor->Placement().SetParent(&World->Placement());
        return actor;
    }
    void HideFor(float seconds) {
        World->SetActive(false);
        Play(int(seconds * 30));
        World->SetActive(true);
        Play(2);
    }

    Ref<engine::SceneObject> World = engine::SceneObject::Create("World");
};

}  // namespace

TEST_F(HiddenWorld, RegistersNewActorsOnceItIsShownAgain) {
    World->SetActive(false);
    auto attribute = std::make_shared<MonsterAttribute>();
    attribute->CRID = 70;
    attribute->ExcelID = Wolf;
    attribute->BrObjType = BrObjType::CtMonster;
    attribute->Health = attribute->MaxHealth = 100;
    auto late = engine::SceneObject::Create("Late", &World->Placement())->Add<AgentMonster>();
    late->SetAgentAttribute(attribute);
    Play(5);
    EXPECT_FALSE(Scene->Objects.GetSceneObj(70));
    HideFor(1);
    Play(3);
    EXPECT_EQ(Scene->Objects.GetSceneObj(70), late);
    EXPECT_TRUE(late->LoadFinish);
}

TEST_F(HiddenWorld, ShowsItsBossesAndItsDeadAgainAsTheyWouldBe) {
    auto boss = Settle(Animated(AddWolf({0, 0, 5}))), dead = Settle(Animated(AddWolf({0, 0, 9})));
    auto machine = dead->Host().Get<engine::StateMachine>();
    dead->SetRoleDeath(0);
    EXPECT_TRUE(Enters(dead, Kind::TypeDie));
    Play(20);
    int lying = machine->CurrentState().NameHash;
    HideFor(2);
    EXPECT_EQ(machine->CurrentState().NameHash, lying);
    EXPECT_GT(machine->CurrentState().NormalizedTime, 0.9f);
    EXPECT_EQ(*Scene->BossAgentWaitList, std::vector<Ref<Agent>>{boss});
}

TEST_F(HiddenWorld, HasItsActorsWhereTheirOrdersHaveLedThem) {
    const Vector3 start{10, 0, 25}, goal{30, 0, 25};
    for (bool isHiddenOnTheWay : {true, false}) {
        for (const Actor& actor : {Actor(AddWolf({})), Actor(WithBody(Cast::Player(Centre)))}) {
            Settle(Animated(actor))->SetPosition(start);
            World->SetActive(isHiddenOnTheWay);
            actor->SendTo({goal, start});
            Play(15);
            HideFor(2);
            float way = actor->BaseAttribute()->MaxRunSpeed * 2.5f;
            EXPECT_TRUE(IsNear(actor->Position(), start + Vector3(way, 0, 0), 0.5f)) << isHiddenOnTheWay;
            Play(30);
            HideFor(2);
            EXPECT_TRUE(IsNear(actor->Position(), goal, 0.2f)) << isHiddenOnTheWay;
            Play(5);
            EXPECT_TRUE(Stands(actor));
            EXPECT_GT(actor->Forward().x, 0.9f);
        }
    }
}

TEST_F(HiddenWorld, HasItsFlyersWhereTheirLinesAndTheirNextOrdersHaveLedThem) {
    const Vector3 end = Centre + Vector3(9, 0, 4), goal = end + Vector3(0, 0, 5);
    AnnounceLine(FlyType::FT_Wing);
    auto flier = Settle(Animated(WithBody(Cast::Player(Centre))));
    flier->Host().GetOrAdd<SplineInterpolator>();
    for (int framesInSight : {0, 20}) {
        for (bool landsUnseen : {false, true}) {
            SCOPED_TRACE(fmt::format("{} frames in sight, lands unseen: {}", framesInSight, landsUnseen));
            World->SetActive(framesInSight > 0);
            Scene->ClientReceiveUpDateCmd(::Message(flier->BaseAttribute()->CRID, uint8_t(NUCL_FLYSTATE), uint8_t(1),
                                                    uint8_t(FlyLineIndex::FLI_1), uint8_t(0), 0));
            Play(framesInSight);
            World->SetActive(false);
            Play((landsUnseen ? 100 : 60) - framesInSight);
            if (landsUnseen) flier->SendTo({goal, goal, true});
            World->SetActive(true);
            Play(landsUnseen ? 10 : 40);
            EXPECT_TRUE(IsNear(flier->Position(), landsUnseen ? goal : end, 0.3f));
            EXPECT_TRUE(Stands(flier));
        }
    }
}

TEST_F(HiddenWorld, PullsThoseWhoAreStillSeenToFlyFromTheEndOfTheirLine) {
    const Vector3 goal = Centre + Vector3(9, 0, 7);
    AnnounceLine(FlyType::FT_Wing);
    auto flier = Settle(Animated(WithBody(Cast::Player(Centre))));
    flier->Host().GetOrAdd<SplineInterpolator>();
    for (int frames : {40, 80}) {
        Scene->ClientReceiveUpDateCmd(::Message(flier->BaseAttribute()->CRID, uint8_t(NUCL_FLYSTATE), uint8_t(1),
                                                uint8_t(FlyLineIndex::FLI_1), uint8_t(0), 0));
        Play(frames);
        Scene->ClientReceiveUpDateCmd(
            ::Message(flier->BaseAttribute()->CRID, uint8_t(NUCL_GRAB), 0.3f, goal.x, goal.z));
        Play(60);
        EXPECT_TRUE(IsNear(flier->Position(), goal, 0.3f)) << frames;
    }
}

TEST_F(HiddenWorld, HasItsWalkersNoFartherThanTheyCanWalk) {
    auto wolf = Settle(Animated(AddWolf({})));
    wolf->BaseAttribute()->MaxWalkSpeed = 2;
    World->SetActive(false);
    Scene->ClientReceiveUpDateCmd(::Message(wolf->BaseAttribute()->CRID, uint8_t(NUCL_MOVE), uint16_t(400),
                                            uint16_t(400), uint16_t(800), uint16_t(400), uint8_t(0)));
    HideFor(2);
    EXPECT_NEAR(wolf->Position().x, Centre.x + 4, 0.5f);
}

TEST_F(HiddenWorld, LeavesThingsThatCannotWalkWhereTheyAre) {
    auto box = Settle(Animated(AddWolf({})));
    const Vector3 place = box->Position();
    box->NavMeshAgent = nullptr;
    World->SetActive(false);
    Scene->ClientReceiveUpDateCmd(::Message(box->BaseAttribute()->CRID, uint8_t(NUCL_MOVE), uint16_t(400),
                                            uint16_t(400), uint16_t(800), uint16_t(400), uint8_t(0)));
    HideFor(1);
    EXPECT_TRUE(IsNear(box->Position(), place, 0.5f));
}

TEST_F(HiddenWorld, HasItsRunnersWalkWhomTheServersHaveSlowedDown) {
    auto wolf = Settle(Animated(AddWolf({})));
    for (uint8_t runs : {1, 0, 1, 0}) {
        Scene->ClientReceiveUpDateCmd(::Message(wolf->BaseAttribute()->CRID, uint8_t(NUCL_MOVE), uint16_t(400),
                                                uint16_t(400), uint16_t(800), uint16_t(400), runs));
        Play(10);
        if (runs) {
            World->SetActive(false);
            continue;
        }
        HideFor(0.1f);
        Play(10);
        EXPECT_EQ(wolf->AnimManager->MotionManager->GetCurrentClipName(), "Stroll");
    }
}

TEST_F(HiddenWorld, LetsNobodyWalkWhoIsStunned) {
    constexpr int Stun = 5;
    AddRow(CBuffInfo{.Id = Stun, .BuffType = EBaseBufferType::BT_Stn});
    auto wolf = Settle(Animated(AddWolf({})));
    wolf->SendTo({Centre + Vector3(15, 0, 0), Centre});
    World->SetActive(false);
    Play(30);
    wolf->AttributeEffect->AddEffect(Stun, 1, 100);
    Vector3 place = Centre + Vector3(wolf->BaseAttribute()->MaxRunSpeed, 0, 0);
    HideFor(1);
    Play(30);
    EXPECT_TRUE(IsNear(wolf->Position(), place, 0.3f));

    World->SetActive(false);
    // Scripts may write this.
    wolf->IsMove = true;
    wolf->AutoMovePath = false;
    wolf->SendTo({Centre, Centre, true});
    HideFor(1);
    EXPECT_TRUE(IsNear(wolf->Position(), Centre));
}

TEST_F(HiddenWorld, LetsNoPlayerStandWhereHeCouldNotWalk) {
    auto player = Settle(Animated(WithBody(Cast::Player(Centre))));
    World->SetActive(false);
    player->PutAt({-3, 0, 20});
    HideFor(1);
    EXPECT_TRUE(IsNear(player->Position(), {0, 0, 20}, 0.1f));
}

TEST_F(HiddenWorld, LeavesAPlayerBelowTheBridgeUnderWhichTheServersPutHim) {
    engine::NavigationMesh::MakeFlat(std::vector(10, std::string(10, '.')), {15, 6, 15});
    auto player = Settle(Animated(WithBody(Cast::Player({5, 0, 5}))));
    World->SetActive(false);
    player->PutAt(Centre);
    HideFor(1);
    EXPECT_TRUE(IsNear(player->Position(), Centre, 0.1f)) << player->Position().y;
}

TEST_F(HiddenWorld, HasItsStoppedAndItsDeadWhereTheirWalksEnded) {
    const std::function<void(const Actor&)> ends[] = {[](const Actor& actor) { actor->StopHere(); },
                                                      [](const Actor& actor) { actor->SetRoleDeath(0); }};
    for (const auto& end : ends) {
        Actor actor = Settle(Animated(WithBody(Cast::Player(Centre))));
        actor->SendTo({Centre + Vector3(15, 0, 0), Centre});
        World->SetActive(false);
        Play(30);
        end(actor);
        HideFor(2);
        float way = actor->BaseAttribute()->MaxRunSpeed;
        EXPECT_TRUE(IsNear(actor->Position(), Centre + Vector3(way, 0, 0), 0.3f)) << &end - ends;
    }
}

TEST_F(HiddenWorld, LetsABodyFromThePoolWalkOnlyInItsNextLife) {
    auto wolf = Animated(AddWolf({}));
    auto attribute = wolf->MonsterAttribute;
    TakeAway(wolf);
    Play(60);
    wolf->Host().SetActive(true);
    wolf->SetAgentAttribute(attribute);
    Play(10);
    wolf->SetPosition(Centre);
    wolf->SendTo({Centre + Vector3(15, 0, 0), Centre});
    Play(2);
    wolf->SetRoleDeath(0);
    EXPECT_TRUE(IsNear(wolf->Position(), Centre, 1));
}

TEST_F(HiddenWorld, HasItsFightersWhereTheirSkillsAndTheirHitsHaveLedThem) {
    WolfRow->SkillId1 = Bolt;
    WolfRow->HitRetreat = 1;
    auto wolf = Settle(Animated(AddWolf({0, 0, 5})));
    auto place = [](int x, int z) { return ::Message(uint16_t(20 * x), uint16_t(20 * z)); };
    int crid = wolf->BaseAttribute()->CRID;
    // The hit begins in sight, and another one follows out of sight.
    for (bool isHidden : {false, true}) {
        World->SetActive(!isHidden);
        constexpr uint8_t pushBack = 2;
        Scene->ClientReceiveUpDateCmd(
            ::Message(crid, uint8_t(NUCL_BEAT_BACK), Me->BaseAttribute()->CRID, pushBack, place(1, 1), uint8_t(1)));
        Play(2);
    }
    Scene->ClientReceiveUpDateCmd(::Message(crid, uint8_t(NUCL_MOVE), place(20, 25), place(30, 25), uint8_t(1)));
    HideFor(4);
    Play(20);
    EXPECT_TRUE(IsNear(wolf->Position(), {30, 0, 25}, 0.2f));

    World->SetActive(false);
    Scene->ClientReceiveUpDateCmd(::Message(wolf->BaseAttribute()->CRID, uint8_t(NUCL_USE_LGS_ITEM), uint16_t(0),
                                            place(20, 20), place(22, 22), 0.0f, -1, uint16_t(Bolt), 0, uint16_t(Bolt),
                                            uint8_t(0), uint16_t(0), uint8_t(1)));
    HideFor(0.1f);
    EXPECT_TRUE(IsNear(wolf->Position(), {22, 0, 22}, 0.1f));
    EXPECT_GT(wolf->Forward().z, 0.9f);
    EXPECT_EQ(wolf->SkillMng->DesiredSkillIndex, -1) << "that skill is long over";
}

TEST_F(HiddenWorld, TurnsItsMonstersToWhoHasStruckThem) {
    auto wolf = Settle(Animated(AddWolf({0, 0, 5})));
    ASSERT_GT(wolf->Forward().z, 0.9f);
    World->SetActive(false);
    int crid = wolf->BaseAttribute()->CRID;
    Scene->ClientReceiveUpDateCmd(
        ::Message(crid, uint8_t(NUCL_MOVE), uint16_t(400), uint16_t(500), uint16_t(400), uint16_t(540), uint8_t(1)));
    Play(60);
    Scene->ClientReceiveUpDateCmd(::Message(crid, uint8_t(NUCL_BEATACK), Me->BaseAttribute()->CRID, uint8_t(1)));
    HideFor(1);
    EXPECT_LT(wolf->Forward().z, -0.9f);
}

TEST_F(HiddenWorld, HasItsVictimsWhereTheLastPullHasLedThem) {
    for (auto victim :
         {Actor(Settle(Animated(AddWolf({})))), Actor(Settle(Animated(WithBody(Cast::Player(Centre)))))}) {
        auto pull = [&](const Vector3& place) {
            Scene->ClientReceiveUpDateCmd(
                ::Message(victim->BaseAttribute()->CRID, uint8_t(NUCL_GRAB), 1.0f, place.x, place.z));
        };
        pull(Centre + Vector3(6, 0, 0));
        Play(10);
        const Vector3 place = victim->Position() + Vector3(0, 0, 4);
        World->SetActive(false);
        pull(place);
        HideFor(0.1f);
        Play(60);
        EXPECT_TRUE(IsNear(victim->Position(), place, 0.2f)) << victim->Name();
        EXPECT_GT(victim->Forward().z, 0.9f) << victim->Name();
    }
}

TEST_F(HiddenWorld, HasItsMonstersWhereKnocksHaveThrownThem) {
    // The ground ends at 0.
    for (auto [from, to] : {std::pair(25.0f, 26.8f), {1.0f, 0.0f}}) {
        for (uint8_t knock : {2, 3, 4}) {
            auto wolf = Settle(Animated(AddWolf({from - Centre.x, 0, 0})));
            World->SetActive(false);
            const uint16_t half = 10, fast = 160;
            Scene->ClientReceiveUpDateCmd(::Message(wolf->BaseAttribute()->CRID, uint8_t(NUCL_BEAT_BACK),
                                                    Me->BaseAttribute()->CRID, knock, half, fast, uint8_t(1)));
            HideFor(1);
            EXPECT_TRUE(IsNear(wolf->Position(), {to, 0, Centre.z}, 0.1f)) << int(knock) << wolf->Position().x;
            EXPECT_GT(wolf->Forward().x * (from < Centre.x ? 1 : -1), 0.9f) << int(knock);
        }
    }
}

TEST_F(HiddenWorld, LetsItsMonstersWalkOnAfterAKnock) {
    auto wolf = Settle(Animated(AddWolf({})));
    int crid = wolf->BaseAttribute()->CRID;
    World->SetActive(false);
    const uint16_t here = 400, goal = 500, one = 20;
    Scene->ClientReceiveUpDateCmd(::Message(crid, uint8_t(NUCL_MOVE), here, here, here, goal, uint8_t(1)));
    Scene->ClientReceiveUpDateCmd(
        ::Message(crid, uint8_t(NUCL_BEAT_BACK), Me->BaseAttribute()->CRID, uint8_t(2), one, one, uint8_t(1)));
    HideFor(0.5f);
    Play(100);
    EXPECT_TRUE(IsNear(wolf->Position(), {20, 0, 25}, 0.3f));
}

TEST_F(HiddenWorld, LetsCreaturesGoOnToTheirMasters) {
    constexpr int Stun = 5;
    AddRow(CBuffInfo{.Id = Stun, .BuffType = EBaseBufferType::BT_Stn});
    auto pet = Animated(AddWolf({10, 0, 0}));
    auto attribute = pet->MonsterAttribute;
    auto isWithMaster = [&] { return Distance(pet->Position(), Me->Position()) < 3; };
    // The body comes from the pool, and is ready to walk.
    TakeAway(pet);
    attribute->MasterCRID = uint32_t(Me->BaseAttribute()->CRID);
    attribute->FormPos = 0;
    pet->Host().SetActive(true);
    Settle(pet)->SetAgentAttribute(attribute);
    Play(20);
    EXPECT_TRUE(pet->IsMove);
    HideFor(1);
    Play(10);
    EXPECT_TRUE(pet->IsMove);
    pet->AttributeEffect->AddEffect(Stun, 1, 100);
    Play(10);
    EXPECT_FALSE(pet->IsMove || isWithMaster());
    pet->AttributeEffect->BuffManager->DelBuff(Stun);
    Play(60);
    EXPECT_TRUE(isWithMaster());

    pet->SetRoleDeath(0);
    Me->SetPosition(Centre + Vector3(19, 0, 0));
    Play(60);
    EXPECT_FALSE(isWithMaster());
}

TEST_F(HiddenWorld, LosesItsDeadInTime) {
    auto wolf = Settle(AddWolf({0, 0, 5}));
    int crid = wolf->BaseAttribute()->CRID;
    World->SetActive(false);
    Scene->Objects.DestroySceneObj(uint8_t(0), crid);
    Play(60);
    EXPECT_FALSE(Scene->Objects.GetSceneObj(uint32_t(crid)));
}
