#include "actors/agent_player_event.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/move_execute_manage.h"
#include "combat/skills/skill.h"
#include "tables/records/buff_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/behaviour/animated_arena.h"

namespace {

struct AutoFighting : AnimatedArena {
    static constexpr int Stun = 1;

    AutoFighting() {
        Define(CTableDefine::TypeAutoAttackMoveTime, "2");
        Define(CTableDefine::TypeAutoAttackUpdateTargetTime, "0.5");
        Define(CTableDefine::TypeAutoAttackCheckTime, "0.1");
        AddRow(CBuffInfo{.Id = Stun, .BuffType = EBaseBufferType::BT_Stn});
        for (int id : {Step1, Step2, Step3, Bolt}) {
            Date[id]->PlayDistance = 3;
            Date[id]->PlayTime = 12;
            Main[id]->PlayWeight = 5;
        }
        auto user = Scene->UserInfo();
        for (auto [id, slot] :
             {std::pair(Step1, SkillIndexPlayer::SkillSerial1), {Bolt, SkillIndexPlayer::SkillCommon}})
            user->CacheSkilllvData->Set(id, std::make_shared<Skill>(id, 1, 0, 0, slot));
        *user->ShortcutSkills = {Bolt};
        Fight = user->AutoAttackManager;
        Fight->InitTime();
        Animated(AddHero());
        Scene->SetIsInGame(true);
        Scene->SceneType = EMapType::MAP_TYPE_YEWAI;
        Me->AgentPlayerEvent->EventSkillStartCooldown +=
            [this] { Blows.emplace_back(Attacks().Skill->SkillId, Attacks().CurrentTarget); };
    }

    // The next skill that the hero plays, and its target; empty when three seconds pass without one.
    using Blow = std::pair<int, Actor>;
    Blow NextBlow() {
        Blows.clear();
        for (int frame = 0; frame < 90 && Blows.empty(); ++frame) Play();
        return Blows.empty() ? Blow() : Blows.front();
    }
    void Rest() {
        Fight->AutoFightNO();
        Play(60);
    }

    Ref<CAutoFightManager> Fight;
    std::vector<Blow> Blows;
};

}  // namespace

TEST_F(AutoFighting, ChoosesTheHeaviestSkillThatCanBeUsed) {
    AddWolf({0, 0, 2});
    const struct {
        uint16_t Weight;
        uint8_t UnlockLevel;
        uint16_t Mana;
        int Chosen;
    } cases[] = {{6, 0, 0, Bolt}, {5, 0, 0, Step1}, {6, 30, 0, Step1}, {6, 29, 10, Bolt}, {6, 0, 11, Step1}};
    Me->BaseAttribute()->Level = 29;
    Me->BaseAttribute()->Mp = 10;
    for (const auto& c : cases) {
        Main[Bolt]->PlayWeight = c.Weight;
        Main[Bolt]->UnlockLv = c.UnlockLevel;
        Date[Bolt]->MpNeed = c.Mana;
        Fight->AutoFightOK();
        EXPECT_EQ(NextBlow().first, c.Chosen) << c.Weight << ", " << int(c.UnlockLevel) << ", " << c.Mana;
        Rest();
    }
}

TEST_F(AutoFighting, SummonsNoSecondCreatureOfAKind) {
    AddWolf({0, 0, 2});
    Main[Bolt]->PlayWeight = 6;
    for (auto [creature, chosen] : {std::pair(int(Wolf), Step1), {Wolf + 1, Bolt}}) {
        Date[Bolt]->SkillMonsterID = creature;
        Fight->AutoFightOK();
        EXPECT_EQ(NextBlow().first, chosen);
        Rest();
    }
}

TEST_F(AutoFighting, StrikesWithTheCommonAttackWhileTheSkillCoolsDown) {
    AddWolf({0, 0, 2});
    Main[Bolt]->PlayWeight = 9;
    Date[Bolt]->BackCd = 3;
    Fight->AutoFightOK();
    EXPECT_EQ(NextBlow().first, Bolt);
    EXPECT_EQ(NextBlow().first, Step1);
    EXPECT_TRUE(PlayUntil([&] { return Blows.back().first == Bolt; }));
}

TEST_F(AutoFighting, ATransformedPlayerHasOnlyTheSkillsOfHisShape) {
    auto shape = AddRow(CShapeshiftingInfo{.Id = 4, .TransformAttack1 = Step1, .TransformSkill1 = Bolt});
    AddWolf({0, 0, 2});
    Main[Bolt]->PlayWeight = 9;
    Me->BaseAttribute()->ChangeID = 4;
    for (auto [hasSkills, chosen] : {std::pair(0, 0), {1, Bolt}}) {
        shape->IsHaveSkill = hasSkills;
        Fight->SetActivateSkill({});
        Fight->AutoFightOK();
        EXPECT_EQ(NextBlow().first, chosen);
        Rest();
    }
}

TEST_F(AutoFighting, AShapesSkillIsUsedEachTimeThatItIsReady) {
    AddRow(CShapeshiftingInfo{.Id = 4, .IsHaveSkill = 1, .TransformAttack1 = Step1, .TransformSkill1 = Bolt});
    AddWolf({0, 0, 2});
    Main[Bolt]->PlayWeight = 9;
    Date[Bolt]->BackCd = 1.5f;
    Me->BaseAttribute()->ChangeID = 4;
    Book().CreateSkillList(Me->RoleAttribute->ChangeSkills());
    Fight->SetActivateSkill({});
    Fight->AutoFightOK();
    for (int round = 0; round < 3; ++round) {
        ASSERT_TRUE(PlayUntil([&] { return !Blows.empty() && Blows.back().first == Bolt; })) << round;
        ASSERT_TRUE(PlayUntil([&] { return Blows.back().first == Step1; })) << round;
    }
}

TEST_F(AutoFighting, AimsAtItsOwnTargetWhereverThePlayerHasAimed) {
    AddWolf({0, 0, 2});
    Main[Bolt]->PlayWeight = 9;
    Book().SetManualSelectPosition(Bolt, Centre + Vector3(0, 0, -9), true);
    Fight->AutoFightOK();
    ASSERT_EQ(NextBlow().first, Bolt);
    EXPECT_FALSE(Attacks().Skill->ManualSelectPosition);
}

TEST_F(AutoFighting, APressWithNobodyNearDoesNotHoldItUp) {
    auto press = [&](bool down) {
        Me->UseIsCommonAttack(down);
        Book().IsManualClickSkill = down;
        if (down)
            Fight->SetCurrentSkill(Book().GetCurrentCommonSkill(), CAutoFightManager::ESkillType::TypeSkillManual);
    };
    // The press comes before the fight, or in it.
    for (bool fights : {false, true}) {
        if (fights) Fight->AutoFightOK();
        press(true);
        Play(10);
        press(false);
        Play(10);
        auto wolf = AddWolf({0, 0, 8});
        Fight->AutoFightOK();
        EXPECT_EQ(NextBlow().second, wolf) << fights;
        TakeAway(wolf);
        Rest();
        Me->SetPosition(Centre);
    }
}

TEST_F(AutoFighting, RunsToTheNearestEnemyGoesOnAfterAKillAndStopsAtDeath) {
    auto far = AddWolf({-4, 0, 10}), near = AddWolf({0, 0, 8});
    int starts = 0, stops = 0;
    Fight->PlayAutoFightEffect = [&] { ++starts; };
    Fight->StopAutoFightEffect = [&] { ++stops; };
    Fight->AutoFightOK();
    Fight->AutoFightOK();
    EXPECT_EQ(starts, 1);
    for (const auto& wolf : {near, far}) {
        EXPECT_EQ(NextBlow().second, wolf);
        EXPECT_LT(Mathfx::Distance(Me->Position(), wolf->Position()), 3.5f);
        wolf->SetRoleDeath(0);
    }
    EXPECT_EQ(NextBlow(), Blow());
    EXPECT_TRUE(Stands(Me));

    auto late = AddWolf({0, 0, 12});
    EXPECT_EQ(NextBlow().second, late);
    Me->SetRoleDeath(0);
    EXPECT_EQ(NextBlow(), Blow());
    EXPECT_FALSE(Attacks().IsAutoFight);
    EXPECT_EQ(stops, 1);
}

TEST_F(AutoFighting, TheRunWaitsWhileThePlayerIsHeldAndEndsWithTheFight) {
    constexpr int root = 2;
    AddRow(CBuffInfo{.Id = root, .BuffType = EBaseBufferType::BT_CannotMove});
    auto wolf = AddWolf({0, 0, 12});
    Fight->AutoFightOK();
    ASSERT_TRUE(Enters(Me, Kind::TypeFightArriveTarget));
    Play(10);
    for (int hold : {root, Stun}) {
        Me->AttributeEffect->AddEffect(hold, 1, 100);
        Vector3 place = Me->Position();
        EXPECT_EQ(NextBlow(), Blow());
        EXPECT_TRUE(Stands(Me));
        EXPECT_TRUE(IsNear(Me->Position(), place, 0.3f));
        Me->AttributeEffect->DelBuff(hold);
        EXPECT_TRUE(Enters(Me, Kind::TypeFightArriveTarget));
        Play(5);
    }
    Fight->AutoFightNO();
    Vector3 place = Me->Position();
    EXPECT_EQ(NextBlow(), Blow());
    EXPECT_TRUE(Stands(Me));
    EXPECT_TRUE(IsNear(Me->Position(), place, 0.3f));
    EXPECT_TRUE(Book().ESkillBreakType == SkillManager::ESkillBreak::TypeNone && !Attacks().CurrentTarget);
    Fight->AutoFightOK();
    EXPECT_EQ(NextBlow().second, wolf);
}

TEST_F(AutoFighting, RunsOnAtOnceWhenThePlayerIsPutElsewhere) {
    auto wolf = AddWolf({0, 0, 12});
    Fight->AutoFightOK();
    ASSERT_TRUE(Enters(Me, Kind::TypeFightArriveTarget));
    Play(5);
    Me->PutAt(Centre + Vector3(4, 0, 0));
    Vector3 place = Me->Position();
    Play(10);
    EXPECT_GT(Distance(Me->Position(), place), 1);
    EXPECT_EQ(NextBlow().second, wolf);
}

TEST_F(AutoFighting, AHitOnTheRunIsPlayedAtOnceAndTheRunGoesOn) {
    AddWolf({0, 0, 14});
    Fight->AutoFightOK();
    for (PropKey hit : {PropKey::TypeFightHitStraight, PropKey::TypeFightHitRetreat, PropKey::TypeFightHitFlight}) {
        ASSERT_TRUE(Enters(Me, Kind::TypeFightArriveTarget));
        Me->SkillMng->DirectionHit = Vector3::Forward;
        Me->GoapManager->SetGoapState(hit, true, hit != PropKey::TypeFightHitFlight);
        Raise(Me, hit);
        Play(4);
        EXPECT_NE(StateOf(Me), Kind::TypeFightArriveTarget) << hit;
    }
    EXPECT_TRUE(PlayUntil([&] { return !Blows.empty(); }));
}

TEST_F(AutoFighting, SwitchedOffOnAJourneyEndsTheJourney) {
    Scene->SceneID = 3;
    int touches = 0;
    Me->AgentPlayerEvent->EventTouch += [&](const Actor&) { ++touches; };
    auto npc = AddWolf({15, 0, 0}, BrObjType::CtNpc);
    for (bool travels : {false, true}) {
        travels ? Me->SetSeekTarget(3, npc->Position()) : void(Me->SetMovePath({}, npc));
        Play(5);
        Fight->AutoFightOK();
        Play(5);
        Fight->AutoFightNO();
        Play(5);
        EXPECT_TRUE(Stands(Me));
        EXPECT_FALSE(Me->AutoMovePath || touches);
    }
    Me->SetMovePath({}, npc);
    Play(5);
    Me->SetSeekTarget(3, Centre);
    Play(30);
    EXPECT_TRUE(IsNear(Me->Position(), Centre, 0.3f)) << "a journey that ends another one";
}

TEST_F(AutoFighting, ReachesATargetThatIsLargerThanTheReach) {
    auto giant = AddWolf({0, 0, 12});
    giant->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.ModelRadius = 6});
    Fight->AutoFightOK();
    EXPECT_EQ(NextBlow().second, giant);
}

TEST_F(AutoFighting, TurnsToAnEnemyThatComesNearerOnTheWay) {
    AddWolf({0, 0, 14});
    auto other = AddWolf({18, 0, 0});
    Fight->AutoFightOK();
    ASSERT_TRUE(Enters(Me, Kind::TypeFightArriveTarget));
    other->SetPosition(Centre + Vector3(6, 0, 2));
    EXPECT_EQ(NextBlow().second, other);
}

TEST_F(AutoFighting, HoldsBackWhereTheMapAScriptOrAStunForbidsIt) {
    AddWolf({0, 0, 2});
    const std::function<void(bool)> obstacles[] = {
        [&](bool on) { Scene->SceneType = on ? EMapType::NONE : EMapType::MAP_TYPE_CITY; },
        [&](bool on) { Scene->SetIsInGame(!on); },
        [&](bool on) {
            RunScript(fmt::format("EveryDayTaskManager = {{GetIsStopAutoFight = function() return {} end}}", on));
        },
        [&](bool on) { on ? Me->AttributeEffect->AddEffect(Stun, 1, 100) : Me->AttributeEffect->DelBuff(Stun); },
    };
    for (int index = 0; const auto& set : obstacles) {
        set(true);
        Fight->AutoFightOK();
        EXPECT_EQ(NextBlow(), Blow()) << index;
        set(false);
        EXPECT_EQ(NextBlow().first, Step1) << index++;
        Rest();
    }
}

TEST_F(AutoFighting, PausesAfterAWalkOfThePlayersOwn) {
    Fight->AutoFightOK();
    Fight->EnableMoveTime();
    Me->AgentOrderMng->CreateOrderMove(Vector3::Right);
    Play(3);
    AddWolf({0, 0, 2});
    Me->AgentOrderMng->CreateOrderStop();
    float stopped = App.Clock.Now();
    EXPECT_EQ(NextBlow().first, Step1);
    EXPECT_NEAR(App.Clock.Now() - stopped, 2.1f, 0.15f);
}

TEST_F(AutoFighting, PullsALeverUntilItIsUsedUpButNotAmongEnemies) {
    Scene->SceneType = EMapType::MAP_TYPE_FUBEN;
    int pulls = 0;
    Scene->UserInfo()->ClickCollectButton = [&](const Ref<engine::SceneObject>&) { ++pulls; };
    Me->m_IsTriggerDoor = true;
    Fight->AutoFightOK();
    EXPECT_EQ(pulls, 1);
    EXPECT_TRUE(PlayUntil([&] { return pulls == 3; }));
    Me->m_IsTriggerDoor = false;
    Play(90);
    EXPECT_EQ(pulls, 3);
    Me->m_IsTriggerDoor = true;
    EXPECT_TRUE(PlayUntil([&] { return pulls == 4; }));
    AddWolf({0, 0, 2});
    Play(90);
    EXPECT_EQ(pulls, 4);
}

TEST_F(AutoFighting, FollowsTheGuideOfADungeonUntilAnEnemyIsNear) {
    Scene->SceneType = EMapType::MAP_TYPE_FUBEN;
    Scene->SceneID = 3;
    Scene->UserInfo()->IsShowLeaderIcon = true;
    Scene->UserInfo()->LeaderEndPos = Centre + Vector3(0, 0, 9);
    auto wolf = AddWolf({0, 0, 18});
    Fight->AutoFightOK();
    EXPECT_TRUE(Enters(Me, Kind::TypeWalk));
    EXPECT_TRUE(PlayUntil([&] { return !Blows.empty(); }));
    EXPECT_EQ(Attacks().CurrentTarget, wolf);
}
