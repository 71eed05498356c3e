// What the server's commands and properties do to actors that have clips, skills and a planner.
#include "actors/agent_query.h"
#include "models/player_wing.h"
#include "net/candgs_msg.h"
#include "tables/records/buff_info.h"
#include "tables/records/mounts.h"
#include "tests/world/server_world.h"

namespace {

struct ServerOrders : ServerWorld {
    ServerOrders() {
        AddRow(CBuffInfo{.Id = Stun, .BuffType = EBaseBufferType::BT_Stn});
        Animated(AddHero());
    }
    void Strike(const Actor& attacker, const Actor& victim) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(attacker), u8(NUCL_USE_LGS_ITEM), u8(0), u8(0), Packed(20),
                                                Packed(22), Packed(20), Packed(20), 0.0f, CridOf(victim), u16(Bolt), 0,
                                                u16(Bolt), u8(0), u16(0), u8(0)));
    }
    // The orders that put an actor somewhere.
    static constexpr int WaysToPut = 5;
    void PutInSomeWay(const Actor& actor, int way, const Vector3& place) {
        if (way == 0) Order(actor, NUCL_SETPOS, place.x, place.z, u8(0));
        if (way == 1) Order(actor, NUCL_SETDIR, place.x, place.z, 0.0f);
        if (way == 2) Order(actor, NUCL_GRAB, 0.0f, place.x, place.z);
        if (way == 3) Receive(GMI_STOC_PLAYER_LEAVE_PLANES, int16_t(1), CridOf(actor), place.x, 0.0f, place.z);
        if (way == 4) Order(actor, NUCL_IDLE, Packed(place.x), Packed(place.z), u16(0), u8(0));
    }
    static bool IsStunned(const Actor& actor) { return !actor->AttributeEffect->BuffManager->IsMove(); }

    enum Knock : u8 { PushBack = 2, Throw = 3, Launch = 4 };
    static constexpr int Stun = 5;
    // How long a clip plays. A knock's duration is a share of that time.
    static constexpr float PlayTime = 0.9f * ClipLength;
};

}  // namespace

TEST_F(ServerOrders, AKnockDrivesAMonsterAwayFromItsAttacker) {
    constexpr u8 fromTheRight = 3;
    const std::pair<u8, Texts> cases[] = {
        {PushBack, {"HitRight", "Idle"}}, {Throw, {"Thrown", "Lie", "Idle"}}, {Launch, {"Soar", "Drop", "Idle"}}};
    for (const auto& [knock, clips] : cases) {
        auto wolf = Animated(AddWolf({5, 0, 0}));
        Scene->ClientReceiveUpDateCmd(
            ::Message(CridOf(wolf), u8(NUCL_BEAT_BACK), CridOf(Me), knock, Packed(0.5f), Packed(8), fromTheRight));
        EXPECT_EQ(ClipsUntilRest(wolf), clips);
        EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(5 + 8 * 0.5f * PlayTime, 0, 0), 0.3f)) << int(knock);
    }
}

TEST_F(ServerOrders, AKnockCarriesAPlayerTowardsThePlaceThatItNames) {
    auto wolf = AddWolf({5, 0, 0});
    // Neither the attacker's side nor the duration counts.
    EXPECT_FALSE(Order(Me, NUCL_BEAT_BACK, CridOf(wolf), u8(Throw), Packed(9), Packed(5), Packed(20), Packed(22)));
    ClipsUntilRest(Me);
    EXPECT_TRUE(IsNear(Me->Position(), {20, 0, 20 + 2 * PlayTime}, 0.2f));
}

TEST_F(ServerOrders, HitsMoveNoMonsterWhileItsShieldHolds) {
    RunScript("Main_MiddleTop = {RefreshBossHudNotHitNum = Record('Shield')}");
    WolfRow->HitConstant = 8;
    auto wolf = Animated(AddWolf({5, 0, 0}));
    Scene->CurrentSelectAgent = wolf;
    constexpr u8 fromTheLeft = 2;
    constexpr int nobody = 999;

    Set(wolf, NUPL_CANNOT_BREAK_NUM, u16(2));
    EXPECT_EQ(TakeCalls(), "Shield(0.25)");
    EXPECT_TRUE(Order(wolf, NUCL_BEATACK, CridOf(Me), fromTheLeft));
    EXPECT_TRUE(Order(wolf, NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(1)));
    Set(wolf, NUPL_CANNOT_BREAK_NUM, u16(0));
    EXPECT_FALSE(Order(wolf, NUCL_BEATACK, nobody, fromTheLeft));
    EXPECT_TRUE(Order(wolf, NUCL_BEAT_BACK, nobody, u8(Throw), Packed(1), Packed(1)));
    EXPECT_EQ(ClipsUntilRest(wolf), Texts());

    EXPECT_TRUE(Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_BEATACK), CridOf(Me), fromTheLeft)));
    EXPECT_EQ(ClipsUntilRest(wolf), (Texts{"HitLeft", "Idle"}));
    EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(5, 0, 0)));
}

TEST_F(ServerOrders, AGrabPullsItsVictimToThePlaceInTheTimeThatItNames) {
    auto wolf = Animated(AddWolf({5, 0, 0}));
    EXPECT_TRUE(Order(wolf, NUCL_GRAB, 1.0f, 25.0f, 26.0f));
    Play(15);
    EXPECT_TRUE(IsNear(wolf->Position(), {25, 0, 23}, 0.5f));
    ClipsUntilRest(wolf);
    EXPECT_TRUE(IsNear(wolf->Position(), {25, 0, 26}, 0.3f));
}

TEST_F(ServerOrders, KnocksAndPullsLeadAlongTheFloorOfTheirVictim) {
    engine::NavigationMesh::MakeFlat({"........"}, Centre + Vector3(-1, 4, -0.5f));
    auto other = AddFighter();
    const std::function<void(float)> blows[] = {
        [&](float x) { Order(other, NUCL_BEAT_BACK, CridOf(Me), u8(Launch), u16(0), u16(0), Packed(x), Packed(20)); },
        [&](float x) { Order(other, NUCL_GRAB, 0.3f, x, 20.0f); }};
    for (const auto& blow : blows) {
        other->PutAt(Centre + Vector3(0, 4, 0));
        blow(Centre.x + 3);
        Play(90);
        EXPECT_TRUE(IsNear(other->Position(), Centre + Vector3(3, 4, 0), 0.3f)) << &blow - blows;
    }
}

TEST_F(ServerOrders, ActorsThatArePutSomewhereStayThere) {
    const Vector3 place = Centre + Vector3(4, 0, 14);
    // A stop leads monsters to the place on foot, where they end all the same.
    for (const Actor& actor : {Actor(Me), Actor(Animated(Cast::Player(Centre))), Actor(Animated(AddWolf({})))}) {
        for (int way = 0; way < WaysToPut; ++way) {
            actor->SetPosition(Centre);
            actor->SetMovePath(Centre + Vector3(-15, 0, 0), nullptr);
            Play(10);
            PutInSomeWay(actor, way, place);
            Play(150);
            EXPECT_TRUE(IsNear(actor->Position(), place, 0.3f)) << way;
            EXPECT_TRUE(Stands(actor));
        }
    }
}

TEST_F(ServerOrders, NothingCarriesAnActorOnFromWhereItIsPut) {
    const Vector3 place = Centre + Vector3(4, 0, 14), aim = Centre + Vector3(0, 0, 8);
    const std::pair<const char*, std::function<void(const Actor&)>> carriers[] = {
        {"a dash",
         [&](const Actor& actor) {
             Order(actor, NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(aim.x), Packed(aim.z), Packed(Centre.x),
                   Packed(Centre.z), 0.0f, -1, u16(Dash), 0, u16(Dash), u8(0), u16(0), u8(1));
         }},
        {"a knock",
         [&](const Actor& actor) {
             Order(actor, NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(8), Packed(aim.x), Packed(aim.z));
         }},
        {"a pull", [&](const Actor& actor) { Order(actor, NUCL_GRAB, 1.0f, aim.x, aim.z); }},
    };
    LetDashesCarry();
    for (const auto& [name, carry] : carriers) {
        for (int way = 0; way < WaysToPut; ++way) {
            auto other = AddFighter();
            Play(2);
            carry(other);
            Play(8);
            EXPECT_NE(other->Position(), Centre) << name;
            PutInSomeWay(other, way, place);
            Play(90);
            EXPECT_TRUE(IsNear(other->Position(), place, 0.3f)) << name << ", " << way;
        }
    }
}

TEST_F(ServerOrders, GatheringShowsItsBar) {
    RunScript("CollectBar = {InitCollectBar = Record('Bar')}");
    constexpr u8 kind = 1, step = 2, seconds = 3;
    EXPECT_FALSE(Order(Me, NUCL_DO_COLLECTION, kind, 77, step, seconds, 500, 600));
    EXPECT_EQ(TakeCalls(), "Bar(1,2,77,3,500,600)");
}

TEST_F(ServerOrders, ABuffWaitsForAnActorThatIsStillToCome) {
    auto here = AddWolf({5, 0, 0});
    RunScript(fmt::format(R"(
        local function buff(crid)
            local body = ByteBuffer.New()
            for _, value in ipairs({{{}, crid, 10}}) do body:WriteInt(value) end
            body:WriteByte(1)
            return body
        end
        assert(scene:UpdataBuffData(22066, buff({})) and scene:UpdataBuffData(22066, buff({})))
        user:AddMainMessage(22067, buff({})))",
                          Stun, CridOf(here), NextId, CridOf(Me)));
    EXPECT_TRUE(IsStunned(here));

    Scene->UserInfo()->InitMainMessage();
    auto late = AddWolf({6, 0, 0});
    EXPECT_FALSE(IsStunned(late));
    Scene->UserInfo()->InitMainMessage();
    EXPECT_TRUE(IsStunned(late));
    EXPECT_FALSE(IsStunned(Me));
}

TEST_F(ServerOrders, StatesTakeHoldAndTheirTimesReachTheBuffPanel) {
    RunScript(R"(
        BuffListPanel = {SetPlayerBuffData = function(list)
            buffs = {}
            for i = 0, list.Count - 1 do buffs[i + 1] = list[i].BuffId .. "x" .. list[i].Layer end
        end})");
    Ioo::TimerManager()->SetCurrentTime(1000);
    // The values of these properties begin with their length.
    auto set = [&](int property, const Body& value) { Set(Me, property, u8(value->Length() + 1), value); };
    set(NUPL_SKILL_STATE, ::Message(u8(1), Zeros(15), u8(1), u8(1 << Stun), u8(0)));
    EXPECT_TRUE(IsStunned(Me));
    set(NUPL_SKILL_STATE, ::Message(Zeros(17)));
    EXPECT_FALSE(IsStunned(Me));

    set(NUPL_SINGLE_STATE_DATA, ::Message(CridOf(Me), u8(2), u16(7), u16(0x103), 30.0f, u16(8), u16(1), -1.0f));
    EXPECT_EQ(RunScript("return unpack(buffs)"), "7x3, 8x1");
    set(NUPL_SINGLE_STATE_DATA, ::Message(CridOf(Me), u8(1), u16(7), u16(3), 0.9f));
    EXPECT_EQ(RunScript("return unpack(buffs)"), "8x1");
}

TEST_F(ServerOrders, TheBuffPanelShowsNoBuffsOfTheActorThatHadTheIdBefore) {
    RunScript("BuffListPanel = {SetBossBuffData = function(list) count = list.Count end}");
    auto giveBuff = [&](int buff) {
        auto wolf = AddWolf({5, 0, 0});
        Set(wolf, NUPL_SINGLE_STATE_DATA, u8(14), CridOf(wolf), u8(1), u16(buff), u16(1), -1.0f);
        return CridOf(wolf);
    };
    NextId = giveBuff(7);
    Receive(GMI_STOC_DESTROY_OBJ, u8(3), NextId);
    giveBuff(8);
    EXPECT_EQ(RunScript("return count"), "1");
}

TEST_F(ServerOrders, ASearchFollowsAChangeOfCampOnceItIsTold) {
    auto first = AddWolf({1, 0, 0}), second = AddWolf({2, 0, 0});
    auto enemies = [&] {
        std::vector<Actor> found;
        Scene->AgentManager->QueryAgent({.Operator = Me, .RelationType = CampRelationType::Opposed}, found);
        return found;
    };
    // The camps are searched in their order.
    second->BaseAttribute()->Camp = CampType::CT_Opposed_P;
    Scene->AgentManager->AgentCampChanged(second, CampType::Invalid);
    EXPECT_TRUE(Log.Has("[AgentCampChanged] invalid oldCamp"));
    EXPECT_EQ(enemies(), (std::vector<Actor>{first, second}));
    Scene->AgentManager->AgentCampChanged(second, CampType::CT_Opposed_N);
    EXPECT_EQ(enemies(), (std::vector<Actor>{second, first}));
}

TEST_F(ServerOrders, SelectingABossAsksForItsStateUnlessTheGameChoseIt) {
    ConnectTo(Server);
    WolfRow->MonsterType = 3;
    auto first = AddWolf({1, 0, 0}), second = AddWolf({2, 0, 0});
    Scene->OnSetSelectAgentTarget(first, true);
    Scene->OnSetSelectAgentTarget(second, false);
    Scene->OnSetSelectAgentTarget(second, false);
    EXPECT_EQ(TakeSent(GMI_CTOS_LGS_QUERY_PERSONSTATE), std::vector(1, ::Message(CridOf(second))->Buffer()));
}

TEST_F(ServerOrders, ADyingPlayerLiesWhereHisLastOrdersLed) {
    const Vector3 goal = Centre + Vector3(7, 0, 0);
    auto other = Animated(WithBody(Cast::Player(Centre)));
    auto tell = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(kind), values...));
    };
    tell(NUCL_MOVE, Packed(20), Packed(20), Packed(goal.x + 2), Packed(goal.z), u8(0));
    tell(NUCL_IDLE, Packed(goal.x), Packed(goal.z), u16(0), u8(0));
    other->SetRoleDeath(0);
    Play(30);
    EXPECT_TRUE(IsNear(other->Position(), goal, 0.2f));

    auto caster = Animated(WithBody(Cast::Player(Centre)));
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(caster), u8(NUCL_USE_LGS_ITEM), u8(0), u8(0), Packed(20), Packed(22),
                                            Packed(goal.x), Packed(goal.z), 0.0f, CridOf(other), u16(Bolt), 0,
                                            u16(Bolt), u8(0), u16(0), u8(0)));
    caster->SetRoleDeath(0);
    EXPECT_TRUE(IsNear(caster->Position(), goal, 0.2f)) << "where he stood for his skill";

    // In its next life the body comes walking.
    auto role = other->RoleAttribute;
    role->Health = 100;
    role->AutoMove = true;
    role->VecTargetPos = Centre;
    other->SetAgentAttribute(role);
    Play(10);
    ASSERT_TRUE(other->IsMove);
    other->SetRoleDeath(0);
    EXPECT_GT(Mathfx::Distance(other->Position(), Centre), 4);
}

TEST_F(ServerOrders, TheMainPlayerWalksOnWhereHisRecordLeadsHim) {
    const Vector3 goal = Centre + Vector3(8, 0, 0);
    Me->RoleAttribute->AutoMove = true;
    Me->RoleAttribute->VecTargetPos = goal;
    Me->SetAgentAttribute(Me->RoleAttribute);
    Play(90);
    EXPECT_TRUE(IsNear(Me->Position(), goal, 0.2f));
}

TEST_F(ServerOrders, ADashEndsAtItsAimWhereverTheActorWasSeenBefore) {
    for (auto [isShown, knowsTheSkill] : {std::pair(true, true), {false, true}, {true, false}}) {
        auto other = knowsTheSkill ? Actor(Animated(WithBody(Cast::Player(Centre)))) : AddFighter();
        other->Host().SetActive(isShown);
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(NUCL_USE_LGS_ITEM), u8(0), u8(0), Packed(26),
                                                Packed(20), Packed(23), Packed(20), 0.0f, -1, u16(Dash), 0, u16(Dash),
                                                u8(0), u16(0), u8(1)));
        Play(60);
        EXPECT_TRUE(IsNear(other->Position(), Centre + Vector3(6, 0, 0), 0.2f)) << isShown << knowsTheSkill;
    }
}

TEST_F(ServerOrders, AnotherPlayersDashThatIsUnknownHereLeadsToItsAim) {
    auto other = Animated(WithBody(Cast::Player(Centre)));
    Order(other, NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(26), Packed(20), Packed(20), Packed(20), 0.0f, -1, u16(Dash),
          0, u16(Dash), u8(0), u16(0), u8(1));
    Play(60);
    EXPECT_TRUE(IsNear(other->Position(), Centre + Vector3(6, 0, 0), 0.2f));
}

TEST_F(ServerOrders, APullInterruptsTheSkillOfAMonsterThatStaysWhereItIs) {
    constexpr u8 pull = 10;
    auto wolf = Animated(AddWolf({0, 0, 0.8f}));
    wolf->SkillMng->CreateSkillList(Me->RoleAttribute->Skills());
    Strike(wolf, Me);
    ASSERT_TRUE(Enters(wolf, Kind::TypeFightTarget));
    Order(wolf, NUCL_BEAT_BACK, CridOf(Me), pull, Packed(1), Packed(8));
    Play(2);
    EXPECT_NE(StateOf(wolf), Kind::TypeFightTarget);
    EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(0, 0, 0.8f), 0.3f));
}

TEST_F(ServerOrders, AnOrderThatLeadsNowhereMovesNobodyBack) {
    auto wolf = Animated(AddWolf({5, 0, 0}));
    const Vector3 place = wolf->Position();
    Order(wolf, NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(place.x), Packed(place.z), u8(0));
    Play(5);
    EXPECT_TRUE(IsNear(wolf->Position(), place)) << "it was there already";

    Me->IsSeek = false;
    Order(Me, NUCL_IDLE, Packed(Centre.x + 3), Packed(Centre.z), u16(0), u8(0));
    Play(5);
    EXPECT_TRUE(IsNear(Me->Position(), Centre)) << "a film holds him";
}

TEST_F(ServerOrders, OrdersThatThePlayerGetsBackLeadHimNowhereElse) {
    const Vector3 goal = Centre + Vector3(0, 0, 4);
    auto wolf = AddWolf({2, 0, 0});
    Order(Me, NUCL_BEATACK, CridOf(wolf), u8(2));
    Play(2);
    Me->SetMovePath(goal, nullptr);
    Strike(Me, wolf);
    Play(100);
    EXPECT_TRUE(IsNear(Me->Position(), goal, 0.3f)) << "a skill from before the blow";

    Order(Me, NUCL_IDLE, Packed(goal.x + 5), Packed(goal.z), u16(0), u8(0));
    Play(5);
    Me->MoveBreak();
    EXPECT_LT(Me->Position().x, goal.x + 2) << "a stop on the way to which he has thought better of it";
}

TEST_F(ServerOrders, AMonsterForgetsNoOrderForAPullThatIsLongOver) {
    const Vector3 place = Centre + Vector3(5, 0, 0), goal = place + Vector3(0, 0, 5);
    auto wolf = Animated(AddWolf({5, 0, 0}));
    Order(wolf, NUCL_GRAB, 0.3f, place.x + 4, place.z);
    Play(60);
    Order(wolf, NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(0.1f), Packed(1));
    Play(5);
    Order(wolf, NUCL_MOVE, Packed(place.x), Packed(place.z), Packed(goal.x), Packed(goal.z), u8(0));
    Play(150);
    EXPECT_TRUE(IsNear(wolf->Position(), goal, 0.3f));
}

TEST_F(ServerOrders, WhatCarriesNobodyGoesOnWhereTheActorIsPut) {
    const Vector3 place = Centre + Vector3(0, 0, -3);
    Actor caster = AddFighter(), body = AddFighter();
    Strike(caster, AddWolf({0, 0, 2}));
    body->SetRoleDeath(0);
    ASSERT_TRUE(Enters(caster, Kind::TypeFightTarget) && Enters(body, Kind::TypeDie));
    Order(body, NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(8), Packed(place.x), Packed(place.z));
    for (const Actor& actor : {caster, body}) {
        Order(actor, NUCL_SETPOS, place.x, place.z, u8(0));
        EXPECT_TRUE(IsNear(actor->Position(), place, 0.3f));
    }
    EXPECT_EQ(StateOf(caster), Kind::TypeFightTarget);
    EXPECT_EQ(StateOf(body), Kind::TypeDie);
}

TEST_F(ServerOrders, NothingLeadsOthersOffTheLineAlongWhichTheyFly) {
    AnnounceLine(FlyType::FT_Wing);
    LetDashesCarry();
    Actor other;
    auto send = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(kind), values...));
    };
    auto walk = [&] { send(NUCL_MOVE, Packed(20), Packed(20), Packed(20), Packed(30), u8(0)); };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a walk", walk},
        {"a walk after a blow", [&] { send(NUCL_BEATACK, CridOf(Me), u8(2)), Play(2), walk(); }},
        {"a knock", [&] { send(NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(8), Packed(20), Packed(24)); }},
        {"a dash",
         [&] {
             send(NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(20), Packed(28), Packed(20), Packed(20), 0.0f, -1, u16(Dash),
                  0, u16(Dash), u8(0), u16(0), u8(1));
         }},
    };
    for (const auto& [name, begin] : cases) {
        for (int frames : {0, 5}) {
            other = AddFighter();
            other->Host().GetOrAdd<SplineInterpolator>();
            begin();
            Play(frames);
            send(NUCL_FLYSTATE, u8(1), u8(FlyLineIndex::FLI_1), u8(0), 0);
            Play(200);
            EXPECT_TRUE(IsNear(other->Position(), Centre + Vector3(9, 0, 4), 0.3f)) << name << ", " << frames;
        }
    }
}

TEST_F(ServerOrders, TheNextShapeBeginsWhereTheLastOneHasGotTo) {
    const Vector3 start = Centre + Vector3(0, 0, 1), goal = start + Vector3(0, 0, 9);
    auto walk = [&](const Actor& actor) {
        Order(actor, NUCL_MOVE, Packed(start.x), Packed(start.z), Packed(goal.x), Packed(goal.z), u8(0));
    };
    const struct {
        const char* name;
        std::function<void(const Actor&)> begin;
        float z, y;
    } cases[] = {
        {"on the run", [&](const Actor& actor) { walk(actor), Play(24); }, 4.5f, 0},
        {"during a film", [&](const Actor& actor) { walk(actor), actor->Host().SetActive(false), Play(24); }, 4.5f, 0},
        {"dashing",
         [&](const Actor& actor) {
             Order(actor, NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(20), Packed(28), Packed(20), Packed(20), 0.0f, -1,
                   u16(Dash), 0, u16(Dash), u8(0), u16(0), u8(1));
             Play(6);
         },
         8, 0},
        {"taking off",
         [&](const Actor& actor) {
             actor->WorldState->SetWsProperty(PropKey::AttackEnd, true);
             actor->SetPosition(Centre + Vector3(0, 8, 0));
         },
         0, 0},
    };
    LetDashesCarry();
    auto wolf = Animated(AddWolf({5, 0, 0})), otherWolf = Animated(AddWolf({}));
    Order(wolf, NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(1));
    otherWolf->TakeOver(*wolf);
    EXPECT_NEAR(otherWolf->Position().x, Centre.x + 5, 1);
    for (const auto& [name, begin, z, y] : cases) {
        Actor last = AddFighter(), next = AddFighter();
        begin(last);
        next->TakeOver(*last);
        next->SetRoleDeath(0);
        EXPECT_NEAR(next->Position().z, Centre.z + z, 1) << name;
        EXPECT_NEAR(next->Position().y, y, 0.1f) << name;
    }
}

TEST_F(ServerOrders, WhateverFollowsADashTellsWhereItHasLed) {
    const Vector3 end = Centre + Vector3(4, 0, 0);
    const struct {
        const char* Name;
        std::function<void(const Actor&)> Follow;
        Vector3 Place;
    } cases[] = {
        {"a stop", [&](const Actor& actor) { Order(actor, NUCL_IDLE, Packed(end.x), Packed(end.z), u16(0), u8(0)); },
         end},
        {"a walk",
         [&](const Actor& actor) {
             Order(actor, NUCL_MOVE, Packed(end.x), Packed(end.z), Packed(end.x), Packed(end.z + 5), u8(0));
         },
         end + Vector3(0, 0, 5)},
        {"a new place", [&](const Actor& actor) { Order(actor, NUCL_SETPOS, end.x, end.z, u8(0)); }, end},
        {"another skill during a film",
         [&](const Actor& actor) {
             actor->Host().SetActive(false);
             Order(actor, NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(end.x), Packed(end.z), Packed(end.x), Packed(end.z),
                   0.0f, -1, u16(Heal), 0, u16(Heal), u8(0), u16(0), u8(1));
             Play(30);
             actor->Host().SetActive(true);
         },
         end},
    };
    LetDashesCarry();
    for (const auto& [name, follow, place] : cases) {
        auto other = AddFighter();
        constexpr float toTheRight = engine::Pi / 2;
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(NUCL_USE_LGS_ITEM), u8(0), u8(0), Packed(28),
                                                Packed(20), Packed(20), Packed(20), toTheRight, -1, u16(Dash), 0,
                                                u16(Dash), u8(0), u16(0), u8(1)));
        ASSERT_TRUE(PlayUntil([&] { return other->Position().x > Centre.x + 1; })) << name;
        follow(other);
        EXPECT_NEAR(other->Position().x, end.x, 0.3f) << name;
        Play(90);
        EXPECT_TRUE(IsNear(other->Position(), place, 0.3f)) << name;
    }
}

TEST_F(ServerOrders, ARunnerWhoIsHitStaysWhereHeIsSeen) {
    auto runner = AddFighter();
    auto send = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(runner), u8(kind), values...));
    };
    auto report = [&] { send(NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(Centre.x + 9), Packed(20), u8(1)); };
    report();
    Play(15);
    Vector3 place = runner->Position();
    report();
    send(NUCL_BEATACK, CridOf(Me), u8(2));
    EXPECT_GT(place.x, Centre.x + 1);
    EXPECT_EQ(runner->Position(), place);
}

TEST_F(ServerOrders, ABlowDoesNotUndoADash) {
    const Vector3 aim = Centre + Vector3(8, 0, 0);
    LetDashesCarry();
    for (std::string_view also : {"nothing", "a walk before it", "a film after it"}) {
        for (int frames : {0, 5, 60}) {
            auto other = AddFighter();
            auto send = [&](int kind, const auto&... values) {
                Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(kind), values...));
            };
            if (also == "a walk before it") send(NUCL_MOVE, Packed(20), Packed(20), Packed(24), Packed(20), u8(1));
            send(NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(aim.x), Packed(aim.z), Packed(20), Packed(20), engine::Pi / 2,
                 -1, u16(Dash), 0, u16(Dash), u8(0), u16(0), u8(1));
            Play(frames);
            other->Host().SetActive(also != "a film after it");
            send(NUCL_BEATACK, CridOf(Me), u8(2));
            other->Host().SetActive(true);
            Play(60);
            EXPECT_TRUE(IsNear(other->Position(), aim, 0.3f)) << also << ", " << frames;
        }
    }
}

TEST_F(ServerOrders, APlayerWhoIsPutElsewhereForgetsTheDashThatWaitsForTheEndOfABlow) {
    const Vector3 place = Centre + Vector3(0, 0, 9);
    LetDashesCarry();
    auto other = AddFighter();
    Order(other, NUCL_BEATACK, CridOf(Me), u8(2));
    Order(other, NUCL_USE_LGS_ITEM, u8(0), u8(0), Packed(28), Packed(20), Packed(20), Packed(20), engine::Pi / 2, -1,
          u16(Dash), 0, u16(Dash), u8(0), u16(0), u8(1));
    Order(other, NUCL_SETPOS, place.x, place.z, u8(0));
    Play(60);
    EXPECT_TRUE(IsNear(other->Position(), place, 0.3f));
}

TEST_F(ServerOrders, APlayerWhoStopsDuringAFilmStandsThereAfterIt) {
    auto other = AddFighter();
    Order(other, NUCL_MOVE, Packed(20), Packed(20), Packed(28), Packed(20), u8(1));
    other->Host().SetActive(false);
    Play(30);
    Order(other, NUCL_IDLE, Packed(20.3f), Packed(20), u16(0), u8(0));
    other->Host().SetActive(true);
    Play(30);
    EXPECT_NEAR(other->Position().x, 20.3f, 0.3f);
}

TEST_F(ServerOrders, APlayerWhoIsPutElsewhereDuringHisDashTellsHisNewPlace) {
    const Vector3 place = Centre + Vector3(-7, 0, 0);
    ConnectTo(Server);
    LetDashesCarry();
    Me->UseSkill(Dash);
    ASSERT_TRUE(PlayUntil([&] { return Me->Position().z > Centre.z + 1; }));
    TakeSent(GMI_CTOS_GS_RECEIVECOMMAND);
    Order(Me, NUCL_SETPOS, place.x, place.z, u8(0));
    auto told = TakeSent(GMI_CTOS_GS_RECEIVECOMMAND);
    ASSERT_EQ(told.size(), 1u);
    told[0].resize(6);
    EXPECT_EQ(told[0], ::Message(u16(NUCL_IDLE), Packed(place.x), Packed(place.z))->Buffer());
}

TEST_F(ServerOrders, ASkillThatOvertakesTheEndOfADashIsSeenThere) {
    const Vector3 end = Centre + Vector3(4, 0, 0);
    LetDashesCarry();
    Actor other = AddFighter(), wolf = AddWolf({4, 0, 2});
    auto use = [&](int skill, const Vector3& from, int target, u8 byHand) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(NUCL_USE_LGS_ITEM), u8(0), u8(0), Packed(end.x),
                                                Packed(end.z), Packed(from.x), Packed(from.z), engine::Pi / 2, target,
                                                u16(skill), 0, u16(skill), u8(0), u16(0), byHand));
    };
    use(Dash, Centre, -1, 1);
    Play(5);
    use(Bolt, end, CridOf(wolf), 0);
    EXPECT_TRUE(PlayUntil([&] { return other->AttackManager->Skill && !other->AttackManager->Skill->IsMoveSkill(); }));
    EXPECT_TRUE(IsNear(other->Position(), end, 0.3f));
}

TEST_F(ServerOrders, APlayerWhoStoppedBeforeHisDeathLiesWhereHeStopped) {
    const Body stops[] = {::Message(u8(NUCL_IDLE), Packed(20), Packed(20), u16(0), u8(0)),
                          ::Message(u8(NUCL_SKILL_2_MOVE_STOP), 20.0f, 20.0f)};
    for (const Body& stop : stops) {
        auto other = Animated(WithBody(Cast::Player(Centre)));
        Scene->ClientReceiveUpDateCmd(
            ::Message(CridOf(other), u8(NUCL_MOVE), Packed(20), Packed(20), Packed(23), Packed(20), u8(0)));
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), stop));
        other->SetRoleDeath(0);
        EXPECT_TRUE(IsNear(other->Position(), Centre, 0.2f)) << &stop - stops;
    }
}

TEST_F(ServerOrders, APlayerWhoDiesOnTheRunLiesWhereHeHasGotTo) {
    const Vector3 start = Centre + Vector3(1, 0, 0);
    for (int frames : {0, 12}) {
        auto other = Animated(WithBody(Cast::Player(Centre)));
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(other), u8(NUCL_MOVE), Packed(start.x), Packed(start.z),
                                                Packed(start.x + 5), Packed(start.z), u8(0)));
        Play(frames);
        Vector3 place = frames == 0 ? start : other->Position();
        other->SetRoleDeath(0);
        Play(30);
        EXPECT_TRUE(IsNear(other->Position(), place, 0.3f)) << frames;
    }
}

TEST_F(ServerOrders, AStopTurnsActorsAsTheServersSayWhereverTheyCameFrom) {
    // A quarter turn, in the steps of the message.
    constexpr u16 right = 5760;
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Publish();
    auto rider = AddFighter();
    Set(rider, NUPL_VEHICLESTATE, u8(1));
    for (const Actor& actor : {Actor(Animated(WithBody(Cast::Player(Centre)))), Actor(Animated(AddWolf({}))), rider}) {
        for (float way : {0.0f, 0.4f, 3.0f}) {
            actor->PutAt(Centre);
            actor->SetMovePath(Centre + Vector3(0, 0, 4), nullptr);
            Play(5);
            Order(actor, NUCL_IDLE, Packed(actor->Position().x), Packed(actor->Position().z - way), right, u8(0));
            Play(60);
            EXPECT_NEAR(actor->Rotation().EulerAngles().y, 90, 1) << way << " " << actor->Describe();
        }
    }
}

TEST_F(ServerOrders, AnActorThatIsHeldUpOnTheWayToItsStopIsPutThere) {
    const Vector3 goal = Centre + Vector3(5, 0, 0);
    auto other = Animated(WithBody(Cast::Player(Centre)));
    Order(other, NUCL_IDLE, Packed(goal.x), Packed(goal.z), u16(0), u8(0));
    Play(5);
    other->AttributeEffect->AddEffect(Stun, 1, 100);
    Play(5);
    EXPECT_TRUE(IsNear(other->Position(), goal, 0.2f));
}

TEST_F(ServerOrders, AStopToWhichNoWayLeadsPutsTheActorThere) {
    const Vector3 island(43, 0, 20);
    engine::NavigationMesh::MakeFlat({"...", "..."}, island - Vector3(1, 0, 1));
    for (const Actor& actor : {Actor(Animated(WithBody(Cast::Player(Centre)))), Actor(Animated(AddWolf({})))}) {
        // The actor comes from the other side of the gap, and from inside of a solid.
        for (float x : {38, 50}) {
            actor->PutAt({x, 0, 20});
            Order(actor, NUCL_IDLE, Packed(island.x), Packed(island.z), u16(0), u8(0));
            Play(20);
            EXPECT_TRUE(IsNear(actor->Position(), island, 0.2f)) << x << " " << actor->Describe();
        }
    }
}

TEST_F(ServerOrders, AWalkThatTheClientBeginsEndsTheServersOrder) {
    auto other = Animated(WithBody(Cast::Player(Centre)));
    Order(other, NUCL_IDLE, Packed(Centre.x + 5), Packed(Centre.z), u16(0), u8(0));
    other->SetMovePath(Centre + Vector3(0, 0, 5), nullptr);
    Play(10);
    other->SetRoleDeath(0);
    EXPECT_NEAR(other->Position().x, Centre.x, 0.5f);
}

TEST_F(ServerOrders, AnAttackerWhoseTargetDiesBeforeTheBlowWalksOn) {
    const Vector3 goal = Centre + Vector3(6, 0, 0);
    Actor attacker = AddFighter(), victim = AddWolf({0, 0, 2});
    Strike(attacker, victim);
    victim->BaseAttribute()->Health = 0;
    Play(10);
    Order(attacker, NUCL_MOVE, Packed(20), Packed(20), Packed(goal.x), Packed(goal.z), u8(0));
    Play(100);
    EXPECT_TRUE(IsNear(attacker->Position(), goal, 0.3f));
}

TEST_F(ServerOrders, APlayerWhoIsSeenToWalkHasEndedHisSkill) {
    auto wolf = Animated(AddWolf({0, 0, 2}));
    wolf->SkillMng->CreateSkillList(Me->RoleAttribute->Skills());
    const struct {
        Actor Caster, Target;
        int Frames;
        Kind State;
    } cases[] = {{AddFighter(), wolf, 5, Kind::TypeWalk},
                 // The skill has not begun here.
                 {AddFighter(), wolf, 0, Kind::TypeWalk},
                 // The servers drive monsters, whose skills may be followed by a walk.
                 {wolf, Me, 5, Kind::TypeFightTarget}};
    for (const auto& [caster, target, frames, state] : cases) {
        caster->PutAt(Centre);
        Strike(caster, target);
        Play(frames);
        Order(caster, NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(Centre.x), Packed(Centre.z + 6), u8(0));
        Play(2);
        EXPECT_EQ(StateOf(caster), state) << caster->Describe() << frames;
    }
}

TEST_F(ServerOrders, ASkillThatOvertakesAWalkIsSeen) {
    auto wolf = AddWolf({0, 0, 2});
    for (int frames : {0, 4}) {
        auto caster = AddFighter();
        auto walk = [&] {
            Scene->ClientReceiveUpDateCmd(
                ::Message(CridOf(caster), u8(NUCL_MOVE), Packed(20), Packed(20), Packed(26), Packed(20), u8(0)));
        };
        walk();
        Play(frames);
        walk();
        Strike(caster, wolf);
        Play(5);
        EXPECT_EQ(StateOf(caster), Kind::TypeFightTarget) << frames;
        Play(100);
        EXPECT_TRUE(IsNear(caster->Position(), Centre, 0.6f)) << frames;
    }
}

TEST_F(ServerOrders, AWalkThatIsOrderedDuringABlowFollowsIt) {
    const Vector3 goal = Centre + Vector3(0, 0, 4);
    auto victim = AddFighter();
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(victim), u8(NUCL_BEATACK), CridOf(Me), u8(2)));
    Play(2);
    Order(victim, NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(goal.x), Packed(goal.z), u8(0));
    Play(5);
    EXPECT_EQ(StateOf(victim), Kind::TypeFightKonckMotionless);
    Play(100);
    EXPECT_TRUE(IsNear(victim->Position(), goal, 0.3f));
}

TEST_F(ServerOrders, OfTheWalksThatAreOrderedDuringABlowTheLastOneFollows) {
    const Vector3 first = Centre + Vector3(0, 0, 4), last = Centre + Vector3(5, 0, 0);
    auto wolf = Animated(AddWolf({}));
    auto walk = [&](const Vector3& goal) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_MOVE), Packed(Centre.x), Packed(Centre.z),
                                                Packed(goal.x), Packed(goal.z), u8(0)));
    };
    walk(first);
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_BEATACK), CridOf(Me), u8(2)));
    Play(2);
    walk(last);
    Play(100);
    EXPECT_TRUE(IsNear(wolf->Position(), last, 0.3f));
}

TEST_F(ServerOrders, ABlowOutlastsTheSkillThatFollowsIt) {
    Actor caster = AddFighter(), wolf = AddWolf({0, 0, 2});
    const Vector3 goal = Centre + Vector3(6, 0, 0);
    auto send = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(caster), u8(kind), values...));
    };
    for (bool walksFirst : {true, false}) {
        caster->PutAt(Centre);
        Play(5);
        auto walk = [&] { send(NUCL_MOVE, Packed(20), Packed(20), Packed(goal.x), Packed(goal.z), u8(0)); };
        if (walksFirst) walk();
        send(NUCL_BEATACK, CridOf(Me), u8(2));
        Play(walksFirst ? 1 : 2);
        if (!walksFirst) walk();
        Strike(caster, wolf);
        EXPECT_TRUE(Enters(caster, Kind::TypeFightKonckMotionless)) << walksFirst;
        ClipsUntilRest(caster);
        EXPECT_TRUE(IsNear(caster->Position(), Centre, 0.6f)) << walksFirst << ": where the skill was used";
    }
}

TEST_F(ServerOrders, AHitThatMovesNobodyLeavesAKnockItsWay) {
    for (int frames : {0, 1, 5}) {
        Actor wolf = Animated(AddWolf({5, 0, 0})), behind = AddWolf({10, 0, 0});
        Scene->ClientReceiveUpDateCmd(
            ::Message(CridOf(wolf), u8(NUCL_BEAT_BACK), CridOf(Me), u8(Throw), Packed(1), Packed(8)));
        Play(frames);
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_BEATACK), CridOf(behind), u8(2)));
        Play(60);
        EXPECT_NEAR(wolf->Position().x, Centre.x + 5 + 8 * PlayTime, 0.3f) << frames;
    }
}

TEST_F(ServerOrders, APlayerWhoTapsTheGroundDuringAKnockLandsWhereItLeads) {
    const Vector3 place = Centre + Vector3(0, 0, 4);
    Order(Me, NUCL_BEAT_BACK, CridOf(AddWolf({5, 0, 0})), u8(Throw), Packed(1), Packed(12), Packed(place.x),
          Packed(place.z));
    ASSERT_TRUE(Enters(Me, Kind::TypeFightKnockFlight));
    Play(2);
    Me->SetMovePath(Centre + Vector3(0, 0, -5), nullptr);
    EXPECT_TRUE(PlayUntil([&] { return StateOf(Me) != Kind::TypeFightKnockFlight; }));
    EXPECT_NEAR(Me->Position().z, Centre.z + 4 * PlayTime, 0.3f);
}

TEST_F(ServerOrders, APlayerWhoIsThrownOnTheRunStaysWhereHeFalls) {
    const Vector3 goal = Centre + Vector3(0, 0, 6), end = goal + Vector3(6, 0, 0);
    for (bool walksOn : {false, true}) {
        // The last client has a slow line.
        for (int frames : {0, 5, 15}) {
            SCOPED_TRACE(fmt::format("walks on: {}, {} frames", walksOn, frames));
            auto victim = AddFighter();
            auto run = [&] {
                Scene->ClientReceiveUpDateCmd(::Message(CridOf(victim), u8(NUCL_MOVE), Packed(Centre.x),
                                                        Packed(Centre.z), Packed(goal.x), Packed(goal.z), u8(0)));
            };
            run();
            Play(2 * frames);
            Vector3 place = victim->Position();
            Scene->ClientReceiveUpDateCmd(::Message(CridOf(victim), u8(NUCL_BEAT_BACK), CridOf(Me), u8(Throw),
                                                    Packed(1), Packed(8), Packed(place.x + 4), Packed(place.z)));
            Play(frames);
            // The victim's own client tells where it was when it heard of the blow.
            run();
            Scene->ClientReceiveUpDateCmd(::Message(
                CridOf(victim), u8(NUCL_USE_LGS_ITEM), u8(0), u8(0), Packed(place.x), Packed(place.z + 2),
                Packed(place.x), Packed(place.z + 1), 0.0f, -1, u16(Bolt), 0, u16(Bolt), u8(0), u16(0), u8(1)));
            Scene->ClientReceiveUpDateCmd(
                ::Message(CridOf(victim), u8(NUCL_IDLE), Packed(place.x), Packed(place.z + 1), u16(0), u8(0)));
            Play(15);
            if (walksOn) {
                Order(victim, NUCL_MOVE, Packed(goal.x), Packed(goal.z), Packed(end.x), Packed(end.z), u8(0));
                Order(victim, NUCL_IDLE, Packed(end.x), Packed(end.z), u16(0), u8(0));
            }
            Play(150);
            EXPECT_TRUE(IsNear(victim->Position(), walksOn ? end : place + Vector3(4 * PlayTime, 0, 0), 0.3f));
            EXPECT_NEAR(victim->Rotation().EulerAngles().y, walksOn ? 0 : 270, 1);
        }
    }
}

TEST_F(ServerOrders, ARiderWhoMountsRightAfterASkillOrAHitStaysMounted) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Publish();
    auto rider = AddFighter();
    Strike(rider, AddWolf({0, 0, 2}));
    EXPECT_TRUE(rider->IsAttack());
    Set(rider, NUPL_VEHICLESTATE, u8(1));
    Play(60);
    EXPECT_TRUE(rider->BaseAttribute()->IsOnRide);

    auto victim = AddFighter();
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(victim), u8(NUCL_BEATACK), CridOf(Me), u8(2)));
    Set(victim, NUPL_VEHICLESTATE, u8(1));
    Play(60);
    EXPECT_TRUE(victim->BaseAttribute()->IsOnRide) << "after a hit";

    auto thrown = AddFighter();
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(thrown), u8(NUCL_BEAT_BACK), CridOf(Me), u8(Throw), Packed(1),
                                            Packed(8), Packed(Centre.x + 4), Packed(Centre.z)));
    Play(5);
    Set(thrown, NUPL_VEHICLESTATE, u8(1));
    Play(60);
    EXPECT_TRUE(thrown->BaseAttribute()->IsOnRide);
    EXPECT_NEAR(thrown->Position().x, Centre.x + 4 * PlayTime, 0.2f) << "where he is thrown to";
}

TEST_F(ServerOrders, ARiderWhoMountsOnTheRunRidesOn) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Publish();
    for (int frames : {0, 12}) {
        auto rider = AddFighter();
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(rider), u8(NUCL_MOVE), Packed(Centre.x), Packed(Centre.z),
                                                Packed(Centre.x + 7), Packed(Centre.z), u8(0)));
        Play(frames);
        float x = rider->Position().x;
        Set(rider, NUPL_VEHICLESTATE, u8(1));
        EXPECT_NEAR(rider->Position().x, x, 0.4f) << frames;
        Play(90);
        EXPECT_TRUE(rider->BaseAttribute()->IsOnRide);
        EXPECT_NEAR(rider->Position().x, Centre.x + 7, 0.3f) << frames;
    }
}

TEST_F(ServerOrders, AStopThatFollowsAHitTellsHowTheVictimLooks) {
    constexpr u16 right = 5760;
    for (const Actor& victim : {Actor(AddFighter()), Actor(Animated(AddWolf({})))}) {
        const Body hits[] = {::Message(CridOf(victim), u8(NUCL_BEATACK), CridOf(Me), u8(2)),
                             ::Message(CridOf(victim), u8(NUCL_BEAT_BACK), CridOf(Me), u8(Throw), Packed(1), Packed(1),
                                       Packed(22), Packed(20), u8(1))};
        for (const Body& hit : hits) {
            // Players who are thrown stop before that, as their own clients have it.
            if (victim->IsPlayer() && &hit != hits) continue;
            for (int frames : {0, 3}) {
                SCOPED_TRACE(fmt::format("{}, hit {}, {} frames", victim->Name(), &hit - hits, frames));
                victim->PutAt(Centre);
                victim->SetMovePath(Centre + Vector3(0, 0, 4), nullptr);
                Play(5);
                hit->Postion = 0;
                Scene->ClientReceiveUpDateCmd(hit);
                Play(frames);
                Vector3 place = victim->Position();
                Order(victim, NUCL_IDLE, Packed(place.x), Packed(place.z), right, u8(0));
                Play(150);
                EXPECT_NEAR(victim->Rotation().EulerAngles().y, 90, 1);
            }
        }
    }
}

struct Landing : ServerOrders {
    Landing() {
        for (int constant : {CTableDefine::TypeFallSpeed, CTableDefine::TypeFlySpeed}) Define(constant, "10");
    }

    Ref<AgentPlayer> AddFlyer() {
        auto flyer = Animated(WithBody(Cast::Player(Centre)));
        auto wings = engine::SceneObject::Create("Wings", &flyer->Placement())->Add<CPlayerWing>();
        wings->Init(flyer);
        flyer->PlayerWingOpen = wings;
        return flyer;
    }
    // A flyer who is 15 above the centre.
    Ref<AgentPlayer> AddLander() {
        auto flyer = AddFlyer();
        flyer->SkillMng->IsClickWing = true;
        flyer->NavMeshAgent->SetEnabled(false);
        flyer->SetPosition(Centre + Vector3(0, 15, 0));
        return flyer;
    }
    static void Land(const Actor& flyer) { Set(flyer, NUPL_WING_FLYSTATE, u8(2), Centre.x, Centre.z); }
};

TEST_F(Landing, EndsAtItsPlaceThoughTheWingsStillLoad) {
    auto flyer = AddLander();
    flyer->PlayerWingOpen = nullptr;
    const Vector3 place = Centre + Vector3(5, 0, 0);
    Set(flyer, NUPL_WING_FLYSTATE, u8(2), place.x, place.z);
    EXPECT_TRUE(IsNear(flyer->Position(), place, 0.1f));
}

TEST_F(Landing, EndsWhenTheFlyerMounts) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Publish();
    for (int frames : {-1, 0, 2, 20, 50}) {
        for (bool hasJustTakenOff : {false, true}) {
            SCOPED_TRACE(fmt::format("{} frames, {}", frames, hasJustTakenOff));
            auto rider = hasJustTakenOff ? AddFlyer() : AddLander();
            rider->BaseAttribute()->MountID = Horse;
            if (hasJustTakenOff) Set(rider, NUPL_WING_FLYSTATE, u8(1), Centre.x, Centre.z);
            if (frames < 0) {
                Receive(GMI_STOC_UPDATE_OBJ, u8(1),
                        ObjectUpdate(CridOf(rider), 2, u16(NUPL_WING_FLYSTATE), u8(2), Centre.x, Centre.z,
                                     u16(NUPL_VEHICLESTATE), u8(1)));
            } else {
                Land(rider);
                Play(frames);
                Set(rider, NUPL_VEHICLESTATE, u8(1));
            }
            Play(90);
            EXPECT_TRUE(rider->BaseAttribute()->IsOnRide && !rider->SkillMng->IsClickWing);
            EXPECT_TRUE(IsNear(rider->Position(), Centre, 0.3f));
        }
    }
}

TEST_F(Landing, GivesWayToTheTakeOffThatIsOrderedMeanwhile) {
    constexpr u8 up = 1, down = 2;
    for (int frames : {0, 1, 3, 10, 20}) {
        auto flyer = AddFlyer();
        for (u8 state : {up, down, up, down, up}) {
            Set(flyer, NUPL_WING_FLYSTATE, state, Centre.x, Centre.z);
            Play(frames);
        }
        Play(150);
        EXPECT_TRUE(flyer->SkillMng->IsClickWing) << frames;
    }
}

TEST_F(Landing, AndTakeOffAreFollowedByTheWalkThatIsOrderedMeanwhile) {
    const Vector3 goal = Centre + Vector3(5, 0, 0);
    for (int frames : {0, 2, 10}) {
        for (bool lands : {false, true}) {
            SCOPED_TRACE(fmt::format("{} frames, {}", frames, lands));
            auto flyer = lands ? AddLander() : AddFlyer();
            Set(flyer, NUPL_WING_FLYSTATE, u8(lands ? 2 : 1), Centre.x, Centre.z);
            Play(frames);
            Order(flyer, NUCL_IDLE, Packed(goal.x), Packed(goal.z), u16(0), u8(0));
            Play(200);
            EXPECT_NEAR(flyer->Position().x, goal.x, 0.3f);
            EXPECT_NEAR(flyer->Position().z, goal.z, 0.3f);
        }
    }
}

TEST_F(Landing, OfSomebodyWhoFliesElsewhereIsFollowedByHisNextWalk) {
    constexpr u8 air = 0x10, ground = 1, down = 2;
    constexpr float height = 15;
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, height, 0});
    const Vector3 place = Centre + Vector3(5, 0, 0), goal = Centre + Vector3(0, 0, 5);
    auto flyer = AddLander();
    auto stopAt = [&](const Vector3& where) {
        Scene->ClientReceiveUpDateCmd(
            ::Message(CridOf(flyer), u8(NUCL_IDLE), Packed(where.x), Packed(where.z), u16(0), u8(0)));
    };
    Set(flyer, NUPL_MOVEMODE, air);
    stopAt(place);
    Scene->AgentManager->ClientReceiveUpDateObj(::Message(
        u8(1),
        ObjectUpdate(CridOf(flyer), 2, u16(NUPL_MOVEMODE), ground, u16(NUPL_WING_FLYSTATE), down, place.x, place.z)));
    EXPECT_GT(flyer->Position().y, height / 2);
    stopAt(goal);
    Play(300);
    EXPECT_TRUE(IsNear(flyer->Position(), goal, 0.3f));
}

TEST_F(Landing, AndTakeOffLeadToTheLayerThatTheServersNameBeforeOrLater) {
    constexpr float height = 15;
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, height, 0});
    const Vector3 goal = Centre + Vector3(5, 0, 0);
    auto flyer = AddFlyer();
    for (int frames : {-60, -5, 0, 5, 60, 150}) {
        for (bool up : {true, false}) {
            SCOPED_TRACE(fmt::format("{}, the layer {} frames later", up ? "take-off" : "landing", frames));
            auto tellLayer = [&] { Set(flyer, NUPL_MOVEMODE, u8(up ? 0x10 : 1)); };
            if (frames < 0) tellLayer(), Play(-frames);
            Set(flyer, NUPL_WING_FLYSTATE, u8(up ? 1 : 2), Centre.x, Centre.z);
            if (frames >= 0) Play(frames), tellLayer();
            Play(200);
            EXPECT_NEAR(flyer->Position().y, up ? height : 0, 0.1f);
            for (const Vector3& place : {goal, Centre}) {
                Order(flyer, NUCL_IDLE, Packed(place.x), Packed(place.z), u16(0), u8(0));
                Play(60);
                EXPECT_TRUE(IsNear(flyer->Position(), place + Vector3(0, up ? height : 0, 0), 0.3f));
            }
        }
    }
}

TEST_F(Landing, EndsWhenTheFlyerDies) {
    constexpr u8 up = 1, down = 2;
    for (int frames : {0, 2, 10, 20}) {
        for (const std::vector<u8>& before : {std::vector<u8>{}, {up}, {down, up}}) {
            SCOPED_TRACE(fmt::format("{} frames, {} orders before", frames, before.size()));
            auto flyer = before.size() == 1 ? AddFlyer() : AddLander();
            for (u8 state : before) {
                Set(flyer, NUPL_WING_FLYSTATE, state, Centre.x, Centre.z);
                Play(frames);
            }
            Land(flyer);
            Play(2);
            flyer->SetRoleDeath(0);
            Play(60);
            EXPECT_NEAR(flyer->Position().y, 0, 0.1f);
            EXPECT_FALSE(flyer->SkillMng->IsClickWing);
        }
    }
}

TEST_F(Landing, OfSomebodyWhoIsKilledAsHeTakesOffIsOverAtOnce) {
    constexpr u8 up = 1, down = 2;
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, 15, 0});
    for (int frames : {1, 10}) {
        auto flyer = AddFlyer();
        Set(flyer, NUPL_WING_FLYSTATE, up, Centre.x, Centre.z);
        Play(frames);
        flyer->SetRoleDeath(0);
        Set(flyer, NUPL_WING_FLYSTATE, down, Centre.x, Centre.z);
        Play(60);
        EXPECT_NEAR(flyer->Position().y, 0, 0.1f) << frames;
    }
}

TEST_F(Landing, EndsAtItsPlaceWhateverIsOrderedMeanwhile) {
    auto flyer = AddLander();
    Land(flyer);
    ASSERT_TRUE(Enters(flyer, Kind::TypeFlyFall));
    for (int frame = 0; frame < 40; ++frame) {
        if (frame % 8 == 0) Order(flyer, NUCL_MOVE, Packed(20), Packed(20), Packed(23), Packed(20), u8(0));
        Play();
        ASSERT_GT(flyer->Position().y, frame < 20 ? 3 : -0.1f) << frame;
    }
}

TEST_F(Landing, EndsWhereTheServersPutTheFlyerMeanwhile) {
    const Vector3 place = Centre + Vector3(7, 0, 0);
    constexpr u8 down = 2, onGround = 0;
    for (int frames : {0, 3, 20}) {
        auto flyer = AddLander();
        Scene->AgentManager->ClientReceiveUpDateObj(
            ::Message(u8(1), ObjectUpdate(CridOf(flyer), 1, u16(NUPL_WING_FLYSTATE), down, Centre.x, Centre.z + 5)));
        Play(frames);
        Order(flyer, NUCL_SETPOS, place.x, place.z, onGround);
        Play(200);
        EXPECT_TRUE(IsNear(flyer->Position(), place, 0.1f)) << frames;
        EXPECT_TRUE(Stands(flyer));
    }
}

TEST_F(ServerOrders, ACasterSeenTooLateFacesWhereTheSkillWent) {
    const Vector3 place = Centre + Vector3(4, 0, 0);
    auto target = AddWolf({4, 0, -3});
    for (int victim : {CridOf(target), -1}) {
        // A caster nearby still shows the skill.
        for (bool isNear : {true, false}) {
            auto caster = AddFighter();
            if (isNear) caster->PutAt(place + Vector3(-0.9f, 0, 0));
            Order(caster, NUCL_IDLE, Packed(place.x), Packed(place.z), u16(5760), u8(0));
            Scene->ClientReceiveUpDateCmd(::Message(CridOf(caster), u8(NUCL_USE_LGS_ITEM), u16(0), Packed(place.x),
                                                    Packed(place.z - 3), Packed(place.x), Packed(place.z), engine::Pi,
                                                    victim, u16(Bolt), 0, u16(Bolt), u8(0), u16(0), u8(0)));
            Play(90);
            EXPECT_NEAR(caster->Rotation().EulerAngles().y, 180, 3) << victim << ", near: " << isNear;
        }
    }
}

TEST_F(ServerOrders, AStunnedActorStandsWhereItWasHalted) {
    const Vector3 goal = Centre + Vector3(6, 0, 0);
    enum Before { Nothing, AHit, TheStun };
    for (Before before : {Nothing, AHit, TheStun}) {
        auto wolf = Animated(AddWolf({}));
        auto tell = [&](int kind, const auto&... values) {
            Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(kind), values...));
        };
        auto stun = [&] { wolf->AttributeEffect->AddEffect(Stun, 1, 100); };
        if (before == AHit) tell(NUCL_BEATACK, CridOf(Me), u8(2)), Play(2);
        if (before == TheStun) stun(), Play(2);
        before == Nothing ? tell(NUCL_MOVE, Packed(goal.x), Packed(goal.z), Packed(goal.x), Packed(goal.z), u8(0))
                          : tell(NUCL_IDLE, Packed(goal.x), Packed(goal.z), u16(0), u8(0));
        if (before != TheStun) stun();
        Play(90);
        EXPECT_TRUE(IsNear(wolf->Position(), goal, 0.2f)) << before;
    }
}

TEST_F(ServerOrders, AKnockDrivesItsVictimFromWhereItWasHalted) {
    const Vector3 place = Centre + Vector3(6, 0, 0);
    auto wolf = Animated(AddWolf({0, 0, 3}));
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_MOVE), Packed(place.x), Packed(place.z),
                                            Packed(place.x), Packed(place.z), u8(0)));
    Scene->ClientReceiveUpDateCmd(
        ::Message(CridOf(wolf), u8(NUCL_BEAT_BACK), CridOf(Me), u8(Throw), Packed(0.5f), Packed(8)));
    ClipsUntilRest(wolf);
    EXPECT_TRUE(IsNear(wolf->Position(), place + Vector3(8 * 0.5f * PlayTime, 0, 0), 0.3f));
}

TEST_F(ServerOrders, AKnockEndsTheWalkOfAPlayerWhoWasBeingHitAlready) {
    auto victim = AddFighter();
    auto send = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(victim), u8(kind), values...));
    };
    send(NUCL_BEATACK, CridOf(Me), u8(2));
    Play(2);
    send(NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(Centre.x), Packed(Centre.z - 8), u8(0));
    Play(2);
    send(NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(8), Packed(Centre.x + 4), Packed(Centre.z));
    Play(150);
    EXPECT_TRUE(IsNear(victim->Position(), Centre + Vector3(4 * PlayTime, 0, 0), 0.3f));
}

TEST_F(ServerOrders, AStopOnTheWayOfAKnockEndsWhereItIsOrdered) {
    const float end = Centre.x + 5 + 8 * PlayTime;
    for (std::string_view also : {"nothing", "a stun before it", "a stun after it", "a hit after it"}) {
        for (float x : {end, Centre.x + 7}) {
            auto wolf = Animated(AddWolf({5, 0, 0}));
            Order(wolf, NUCL_BEAT_BACK, CridOf(Me), u8(Throw), Packed(1), Packed(8));
            Play(3);
            if (also == "a stun before it") wolf->AttributeEffect->AddEffect(Stun, 1, 100);
            Order(wolf, NUCL_IDLE, Packed(x), Packed(Centre.z), u16(0), u8(0));
            if (also == "a stun after it") wolf->AttributeEffect->AddEffect(Stun, 1, 100);
            if (also == "a hit after it")
                Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_BEATACK), CridOf(Me), u8(2)));
            Play(5);
            EXPECT_LT(wolf->Position().x, end + 0.1f) << also;
            Play(100);
            EXPECT_NEAR(wolf->Position().x, x, 0.3f) << also;
        }
    }
}

TEST_F(ServerOrders, AMonsterThatWasPulledToItsStopLooksAsItIsTurnedLater) {
    const Vector3 place = Centre + Vector3(5, 0, 6);
    auto wolf = Animated(AddWolf({5, 0, 0}));
    Order(wolf, NUCL_GRAB, 0.5f, place.x, place.z);
    Play(3);
    Order(wolf, NUCL_IDLE, Packed(place.x), Packed(place.z), u16(0), u8(0));
    Play(60);
    Order(wolf, NUCL_SETDIR, place.x, place.z, engine::Pi / 2);
    wolf->AttributeEffect->AddEffect(Stun, 1, 100);
    EXPECT_NEAR(wolf->Rotation().EulerAngles().y, 90, 1);
}

TEST_F(ServerOrders, AMonsterThatIsStunnedDuringABlowForgetsItsWalk) {
    auto wolf = Animated(AddWolf({}));
    Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(NUCL_BEATACK), CridOf(Me), u8(2)));
    Play(2);
    Order(wolf, NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(Centre.x), Packed(Centre.z + 8), u8(0));
    wolf->AttributeEffect->AddEffect(Stun, 1, 100);
    Play(60);
    wolf->AttributeEffect->BuffManager->DelBuff(Stun);
    Play(60);
    EXPECT_TRUE(IsNear(wolf->Position(), Centre, 0.3f));
}

TEST_F(ServerOrders, NobodyWalksAfterARevivalAsHeWasToldInDeath) {
    auto other = AddFighter();
    other->SetRoleDeath(0);
    Play(5);
    Order(other, NUCL_MOVE, Packed(Centre.x), Packed(Centre.z), Packed(Centre.x), Packed(Centre.z + 8), u8(0));
    Play(60);
    other->BaseAttribute()->Health = 100;
    Order(other, NUCL_RELIVE);
    Play(100);
    EXPECT_TRUE(IsNear(other->Position(), Centre, 0.3f));
}

TEST_F(ServerOrders, AMonsterThatIsHitOnItsWayToAStopLooksAtItsAttackerThere) {
    const Vector3 goal = Centre + Vector3(5, 0, 0);
    auto wolf = Animated(AddWolf({0, 0, 5}));
    auto send = [&](int kind, const auto&... values) {
        Scene->ClientReceiveUpDateCmd(::Message(CridOf(wolf), u8(kind), values...));
    };
    send(NUCL_IDLE, Packed(goal.x), Packed(goal.z), u16(0), u8(0));
    Play(5);
    send(NUCL_BEATACK, CridOf(Me), u8(2));
    Play(100);
    EXPECT_TRUE(IsNear(wolf->Position(), goal, 0.3f));
    EXPECT_NEAR(wolf->Rotation().EulerAngles().y, 270, 1);
}
