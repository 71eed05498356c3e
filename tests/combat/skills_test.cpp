#include "actors/target_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_damage_zone.h"
#include "tables/records/buff_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/skill_date.h"
#include "tests/combat/arena.h"
#include "world/command_records.h"

namespace {

struct Skills : Arena {
    using State = AttackManager::EAttackState;

    // Time passes, but the planner stays out of it.
    void Wait(float seconds) { App.Clock.SetNow(App.Clock.PreciseNow() + seconds); }
    // Has attack control begin a skill, and answers with its id, 0 for none.
    int Begin(const Ref<Agent>& actor) {
        std::shared_ptr<Skill> skill;
        if (!actor->AttackManager->CreateAttack(skill, Target, true)) return 0;
        actor->AttackManager->SetAttackData(skill, Target);
        actor->AttackManager->BeginAttack();
        return skill->SkillId;
    }
    int Use(int skillId) {
        Attacks().EndAttack();
        Book().SetDesiredSkillIndex(skillId);
        return Begin(Me);
    }
    void End() {
        Book().SetSkillEnd(false);
        Attacks().EndAttack();
    }
    static std::string Tips() { return RunScript("local all = table.concat(tips, ' ') tips = {} return all"); }

    Ref<Agent> Target;
};

}  // namespace

TEST_F(Skills, TheListHasLearnedRunesAndCompanions) {
    AddSkill(Step2 + 10000);
    AddSkill(900);
    Main[Bolt]->SonSkill8 = 900;
    auto& learned = Scene->UserInfo()->CacheSkilllvData;
    learned = std::make_shared<engine::OrderedMap<int, std::shared_ptr<Skill>>>();
    learned->Add(Bolt, std::make_shared<Skill>(Bolt, 4, 8, 0, SkillIndexPlayer::Invalid));
    learned->Add(Heal, std::make_shared<Skill>(Heal, 2, 9, 0, SkillIndexPlayer::Invalid));
    AddHero();

    Texts found;
    for (const auto& skill : *Book().ActivatedSkillList) {
        found.push_back(engine::Format("{0} {1} {2} {3} {4}", skill->SkillIndex, skill->SkillDate->Id, skill->SkillLv,
                                       skill->ESkillIndexPlayer, skill->IsRealSkill));
    }
    EXPECT_EQ(found, (Texts{"0 101 1 SkillSerial1 True", "1 102 1 SkillSerial2 True", "2 103 1 SkillSerial3 True",
                            "3 104 1 SkillFastMove_1 True", "4 900 4 SkillCommon True", "5 106 2 SkillCommon True",
                            "6 10102 1 SkillSerial2 False"}));
    EXPECT_EQ(Book().SetDesiredSkillIndex(77), -1);
    EXPECT_TRUE(Log.Has(":::SetDesiredSkillIndex::Fail:::77:::ActivatedSkillList:::101|102|103|104|105|106|10102|"));
    EXPECT_FALSE(Book().GetSkill(SkillIndexPlayer::SkillRoll));
    EXPECT_TRUE(Log.Has("GetSkill:::::fail:::SkillIndexPlayer:::SkillRoll"));

    // A script has put nil into the list.
    Book().ActivatedSkillList->front() = nullptr;
    EXPECT_TRUE(Book().GetActivatedSkill(Bolt));
    EXPECT_EQ(Book().SetDesiredSkillIndex(Step1), -1);
}

TEST_F(Skills, TimersRunFromTheStartOfASkill) {
    Date[Step1]->PlayTime = 45;
    Date[Step1]->BackCd = 3;
    Skill step(Step1, 1, 0, 0, SkillIndexPlayer::SkillSerial1), last(Step1, 1, 0, 0, SkillIndexPlayer::SkillSerial4);
    App.Clock.SetNow(100);
    for (Skill* skill : {&step, &last}) skill->StartCooldown(0.5f, 0.5f);
    const struct {
        double time;
        bool holdsOthers, goesOn, coolsDown;
    } cases[] = {{0.7, true, false, true}, {0.75, true, true, true},  {1.5, false, true, true},
                 {2, false, true, true},   {2.1, false, false, true}, {3, false, false, false}};
    for (const auto& c : cases) {
        App.Clock.SetNow(100 + c.time);
        for (Skill* skill : {&step, &last}) skill->SetCommonAttackLastFire(true);
        EXPECT_EQ(std::tuple(step.IsPublicdown(), step.CommonAttackLastFire, step.IsCooldown()),
                  std::tuple(c.holdsOthers, c.goesOn, c.coolsDown))
            << c.time;
        EXPECT_FALSE(last.CommonAttackLastFire);
    }
}

TEST_F(Skills, TheComboGoesRoundWhileItsStepsFollowInTime) {
    AddHero();
    AddWolf({0, 0, 2});
    Book().IsClickAttack = true;
    std::vector<int> played;
    for (float length : {1.0f, 1.0f, 1.0f, 2.0f, 1.0f, 1.0f}) {
        played.push_back(Begin(Me));
        Wait(length);
        if (played.size() == 6) Book().IsClickAttack = false;
        End();
    }
    EXPECT_EQ(played, (std::vector<int>{Step1, Step2, Step3, Step1, Step1, Step2}));
    // The combo has stopped before its last step.
    EXPECT_TRUE(Me->WorldState->GetBool(PropKey::TypeFightToStand));
    EXPECT_FALSE(Me->WorldState->GetBool(PropKey::AttackTarget));
    EXPECT_EQ(Attacks().FightToStandSkill->SkillId, Step2);
}

TEST_F(Skills, ARequestWaitsForTheSkillThatPlays) {
    AddHero();
    AddWolf({0, 0, 2});
    EXPECT_EQ(Use(Step2), 0);
    EXPECT_EQ(Book().DesiredSkillIndex, -1);
    EXPECT_EQ(Use(Bolt), Bolt);
    Book().SetDesiredSkillIndex(Dash);
    EXPECT_TRUE(Attacks().NeedForceInterrupt());
    std::shared_ptr<Skill> next;
    EXPECT_FALSE(Attacks().CreateAttack(next, Target, true));
    Wait(1.1f);
    EXPECT_TRUE(Attacks().CreateAttack(next, Target, true));
    EXPECT_EQ(next->SkillId, Dash);
}

TEST_F(Skills, TheComboGivesWayToASkillThatIsAskedForMeanwhile) {
    AddHero();
    Target = AddWolf({0, 0, 2});
    for (bool isHeld : {true, false}) {
        Book().IsClickAttack = true;
        ASSERT_EQ(Begin(Me), Step1);
        Book().IsClickAttack = isHeld;
        Book().SetDesiredSkillIndex(Bolt);
        Wait(3);
        End();
        EXPECT_TRUE(Me->WorldState->GetBool(PropKey::AttackTarget)) << isHeld;
        EXPECT_FALSE(Me->WorldState->GetBool(PropKey::TypeFightToStand)) << isHeld;
        EXPECT_EQ(Begin(Me), Bolt) << isHeld;
        // The next request comes while a skill plays that is no step of the combo.
        Book().SetDesiredSkillIndex(Dash);
        End();
        EXPECT_TRUE(Me->WorldState->GetBool(PropKey::AttackTarget)) << isHeld;
        EXPECT_EQ(Begin(Me), Dash) << isHeld;
        End();
        EXPECT_FALSE(Me->WorldState->GetBool(PropKey::AttackTarget)) << isHeld;
    }
}

TEST_F(Skills, ANewListKeepsTheCooldownsThatTheButtonsShow) {
    Date[Bolt]->ReticentRelease = 2;
    AddRow(CBuffInfo{.Id = 4, .BuffType = EBaseBufferType::BT_CannotAttack});
    AddHero();
    Me->AttributeEffect->AddEffect(4, 1, 100);
    Scene->UserInfo()->OnSkillCoolDown(Bolt, 5);
    EXPECT_FALSE(Book().GetReticentSkill(Bolt));
    // A rune has made it a skill that silence can't block.
    Date[Bolt]->ReticentRelease = 1;
    Book().CreateSkillList(Me->RoleAttribute->Skills());
    EXPECT_TRUE(Book().GetReticentSkill(Bolt));
    EXPECT_TRUE(Book().GetActivatedSkill(Bolt)->IsCooldown());
    EXPECT_FALSE(Book().GetActivatedSkill(Dash)->IsCooldown());
    Wait(5.1f);
    EXPECT_FALSE(Book().GetActivatedSkill(Bolt)->IsCooldown());
}

TEST_F(Skills, EachNeedOfATargetIsMetInItsOwnWay) {
    Define(CTableDefine::TypeSkillErrorTipID, "66");
    AddHero();
    auto wolf = AddWolf({0, 0, 8});
    const struct {
        int need;
        float reach;
        bool begins;
        Ref<Agent> target;
        const char* tips;
    } cases[] = {{1, 10, true, nullptr, ""}, {2, 10, true, wolf, ""},      {2, 5, true, nullptr, ""},
                 {3, 10, true, wolf, ""},    {3, 5, false, nullptr, "66"}, {4, 10, false, nullptr, ""},
                 {9, 10, false, nullptr, ""}};
    for (const auto& c : cases) {
        SCOPED_TRACE(fmt::format("{} within {}", c.need, c.reach));
        Date[Bolt]->NeedTarget = uint8_t(c.need);
        Date[Bolt]->PlayDistance = c.reach;
        EXPECT_EQ(Use(Bolt) == Bolt, c.begins);
        EXPECT_EQ(Target, c.target);
        EXPECT_EQ(Tips(), c.tips);
    }
    EXPECT_TRUE(Log.Has("技能表中的技能类型：9 不存在！！！！"));
    EXPECT_TRUE(Log.Has("NTT_ERROR::::::::::"));
    EXPECT_EQ(Book().DesiredSkillIndex, -1) << "what was refused is forgotten";

    // A circle that is aimed nowhere.
    Date[Bolt]->ShowScope = AddRow(CSkillScope{.Id = 1, .DamageScope = EZoneType::TypeCirle})->Id;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_Two;
    Date[Bolt]->PlayDistance = 5;
    Book().GetActivatedSkill(Bolt)->SetSubSkill(Bolt);
    EXPECT_EQ(Use(Bolt), 0);
    EXPECT_EQ(Tips(), "66");
    Book().SetManualSelectPosition(Bolt, Centre, true);
    EXPECT_EQ(Use(Bolt), Bolt);

    Attacks().IsAutoFight = true;
    EXPECT_EQ(Use(Heal), Heal);
    EXPECT_EQ(Target, Me);
}

TEST_F(Skills, TheAttackStateFollowsTheSelection) {
    AddHero();
    auto wolf = AddWolf({0, 0, 2});
    auto ally = Cast::Player(Centre);
    const struct {
        Ref<Agent> selected;
        bool automatically, autoFight;
        State state;
    } cases[] = {{nullptr, false, false, State::TypeManualAttack},
                 {wolf, false, false, State::TypeManualSelectEnemyTarget},
                 {wolf, true, false, State::TypeManualAttack},
                 {wolf, false, true, State::TypeAutoAttack},
                 {ally, false, false, State::TypeManualSelectAlliedTarget}};
    for (const auto& c : cases) {
        Scene->CurrentSelectAgent = c.selected;
        Scene->AutoSelectTarget = c.automatically;
        Attacks().IsAutoFight = c.autoFight;
        EXPECT_TRUE(Attacks().GetCurrentAttackState(c.state)) << c.state;
        EXPECT_FALSE(Attacks().GetCurrentAttackState(State(~c.state))) << c.state;
    }
}

TEST_F(Skills, ASkillForFriendsSaysWhyItIsRefused) {
    RunScript(R"(ENUM_SYS_FLOWTIPS_EVENT = {ENUM_EVENT_SKILL_NEED_ALLIED_TARGET = 1, ENUM_EVENT_SKILL_TARGET_ALLIED = 2,
                 ENUM_EVENT_SKILL_Relive_RANGE = 3, ENUM_EVENT_SKILL_TARGET_ALIVE = 4})");
    AddHero()->RoleAttribute->TeamID = 5;
    auto mate = [&](float distance, float health, int team = 5) {
        auto player = Cast::Player(Centre + Vector3(distance, 0, 0));
        player->RoleAttribute->TeamID = team;
        player->RoleAttribute->Health = health;
        return player;
    };
    const std::pair<Ref<Agent>, std::string> cases[] = {{nullptr, "1"},
                                                        {AddWolf({0, 0, 2}), "2"},
                                                        {mate(3, 100, 6), "2"},
                                                        {mate(12, 100), "3"},
                                                        {mate(3, 0), "4"},
                                                        {mate(3, 100), ""},
                                                        {Me, ""}};
    for (const auto& [target, tip] : cases) {
        EXPECT_EQ(Book().IsUseMustExistTargetSkill(target, Heal, true), tip.empty());
        EXPECT_EQ(Tips(), tip);
    }
}

TEST_F(Skills, AMonsterPlaysWhatTheServerNamesAndLeavesTheHerosChoiceAlone) {
    AddHero();
    auto wolf = AddWolf({0, 0, 2});
    auto autoFight = Scene->UserInfo()->AutoAttackManager;
    autoFight->SetCurrentSkill(Book().GetActivatedSkill(Bolt), CAutoFightManager::ESkillType::TypeSkillManual);
    wolf->SkillMng->SetMatchConditionSkill(Step1, Step3);
    wolf->AttackManager->SubSkillID = Step3;
    EXPECT_EQ(Begin(wolf), 0);
    wolf->TargetMng->SetTarget(Me);
    EXPECT_EQ(Begin(wolf), Step1);
    EXPECT_EQ(wolf->AttackManager->Skill->SkillDate->Id, Step3);
    EXPECT_EQ(autoFight->GetSkillUseType(), CAutoFightManager::ESkillType::TypeSkillManual);
    EXPECT_EQ(Use(Bolt), Bolt);
    EXPECT_EQ(autoFight->GetSkillUseType(), CAutoFightManager::ESkillType::TypeNone);
}

TEST_F(Skills, ABossHasTheSkillsOfEachShapeThatItTakesOn) {
    MonsterAttribute boss;
    for (int skill : {Step1, Step2}) {
        AddRow(CShapeshiftingInfo{.Id = skill, .TransformAttack1 = skill});
        boss.ChangeID = skill;
        EXPECT_EQ(boss.Skills()->at(0)->m_ID, skill);
    }
}

TEST_F(Skills, ADashEndsWhereTheBodiesTouch) {
    AddHero();
    auto wolf = AddWolf({0, 0, 2});
    Me->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.ModelRadius = 0.5f});
    wolf->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.ModelRadius = 1});
    for (auto [distance, way] : {std::pair(8.0f, 3.5f), {4, 2.5f}, {1.2f, 0.001f}, {0.005f, 0.001f}}) {
        wolf->SetPosition(Centre + Vector3(0, 0, distance));
        ASSERT_EQ(Use(Dash), Dash);
        EXPECT_FLOAT_EQ(Attacks().Skill->MoveDistance, way) << distance;
    }
    Book().SetManualSelectDistance(Dash, 4.5f, false);
    Main[Dash]->SkillType = ST_ReverseMove;
    EXPECT_TRUE(IsNear(Book().GetMoveSkillTargetPosition(), Centre + Vector3(0, 0, -4)));
}

TEST_F(Skills, ATargetThatStandsHigherDoesNotTiltTheHero) {
    AddHero();
    AddWolf({3, 0, 0})->SetPosition(Centre + Vector3(3, 4, 0));
    ASSERT_EQ(Use(Bolt), Bolt);
    Book().UpdateDirection();
    EXPECT_TRUE(IsNear(Me->Forward(), Vector3::Right));
}

TEST_F(Skills, AnActorWhoMerelyStandsNearStopsNoDashAndNoJumpBack) {
    AddHero();
    AddWolf({0, 0, 1});
    for (auto [type, need] :
         {std::pair(ST_Move, NeedTargetType::NTT_One), {ST_ReverseMove, NeedTargetType::NTT_Three}}) {
        Main[Dash]->SkillType = type;
        Date[Dash]->NeedTarget = need;
        ASSERT_EQ(Use(Dash), Dash);
        EXPECT_EQ(Attacks().Skill->MoveDistance, 5) << type;
        float ratio = 0;
        Book().SetMoveSkillDistance(Ref<Agent>(AddWolf({0, 0, 1})), Book().GetActivatedSkill(Dash), ratio);
        EXPECT_EQ(ratio, 1) << type;
    }
    Book().SetManualSelectDistance(Dash, 0.5f, false);
    EXPECT_EQ(Book().GetActivatedSkill(Dash)->MoveDistance, 5) << "a jump back is not shortened by its aim";
}

TEST_F(Skills, ADashReachesAsFarAsItsWayAndACommonAttackTogether) {
    Date[Step1]->PlayDistance = 2;
    AddHero();
    auto wolf = AddWolf({0, 0, 3});
    const struct {
        int skill;
        float distance;
        bool isInRange;
    } cases[] = {{Dash, 6.9f, true}, {Dash, 7.1f, false}, {Bolt, 9.4f, true}, {Bolt, 9.6f, false}};
    for (const auto& c : cases) {
        wolf->SetPosition(Centre + Vector3(0, 0, c.distance));
        ASSERT_EQ(Use(c.skill), c.skill);
        EXPECT_EQ(Attacks().TargetInAttackRange(), c.isInRange) << c.distance;
    }
}

TEST_F(Skills, ATurnGoesTheShortWayInSteps) {
    AddHero();
    auto direction = [](float yaw) { return engine::Quaternion::Euler(0, yaw, 0) * Vector3::Forward; };
    Me->SetRotation(engine::Quaternion::Euler(0, 350, 0));
    Attacks().UpdateSkillChangeDir(direction(90));
    Play(2);
    EXPECT_TRUE(IsNear(Me->Forward(), direction(350)));

    Attacks().SetChangeDir(true);
    Attacks().UpdateSkillChangeDir(direction(10));
    for (float yaw : {356, 2, 8, 10, 10}) {
        EXPECT_TRUE(IsNear(Me->Forward(), direction(yaw))) << yaw;
        Play();
    }
    EXPECT_EQ(YawTurn({}, {0, 90, 0}).CountSteps(0), 0);

    // A stick that is held asks for the same turn in every frame.
    Me->SetRotation(engine::Quaternion::Euler(0, 30, 0));
    for (int frame = 0; frame < 3; ++frame) Attacks().UpdateSkillChangeDir(direction(310));
    EXPECT_TRUE(IsNear(Me->Forward(), direction(24)));

    // The next skill may turn to the same side.
    Attacks().EndAttack();
    Me->SetRotation(engine::Quaternion::Euler(0, 4, 0));
    Attacks().UpdateSkillChangeDir(direction(10));
    Play(2);
    EXPECT_TRUE(IsNear(Me->Forward(), direction(10)));
}

TEST_F(Skills, AimZonesFollowTheDragAndGoBackToTheirPool) {
    for (int constant : {3231, 3232, 3233}) Define(constant, "60");
    AddFile("AllPrefabs/Effect/Aim.prefab", R"({"children": [{"name": "Shape"}, {"name": "Good"}, {"name": "Bad"}],
        "components": [{"class": "ParticleSystem", "Loops": true}, {"class": "CSkillDamageZone",
                        "m_ObjectDamageZone": "Aim/Shape", "m_ArrayCirleOject": ["Aim/Good", "Aim/Bad"]}]})");
    AddRow(EffectInfo{.Id = 60, .EffectName = "Aim", .Expansion = 1});
    Date[Bolt]->ShowScope =
        AddRow(CSkillScope{.Id = 1, .MaxScope = 8, .DamageScope = EZoneType::TypeCirle, .Inpdoc2 = 2})->Id;
    Date[Dash]->ShowScope =
        AddRow(CSkillScope{.Id = 2, .MaxScope = 6, .DamageScope = EZoneType::TypeRectangle, .Inpdoc2 = 3})->Id;
    // A crowd shows its effects.
    Define(CTableDefine::TypeShowEffectNumInScreen, "0");
    AddHero();
    Play(10);
    EXPECT_FALSE(Book().InitCurrentDamageZone(Book().GetActivatedSkill(Bolt), true, Vector3::Right, 1));

    auto circle = Book().InitCurrentDamageZone(Book().GetActivatedSkill(Bolt), false, Vector3::Right, 0.5f);
    ASSERT_TRUE(circle);
    EXPECT_EQ(circle->Host().Layer(), App.LayerNumber("Effect"));
    EXPECT_TRUE(IsNear(circle->GetReleasePosition(), circle->Placement().Position() + Vector3(4, 0, 0)));
    EXPECT_TRUE(circle->ReleaseSkill);
    circle->UpdateDirection(Vector3::Back, 10);
    EXPECT_FALSE(circle->ReleaseSkill);
    EXPECT_TRUE(circle->Host().Find("Bad")->Active() && !circle->Host().Find("Good")->Active());

    auto strip = Book().InitCurrentDamageZone(Book().GetActivatedSkill(Dash), false, Vector3::Forward, 1);
    engine::Transform& shape = strip->m_ObjectDamageZone->Placement();
    EXPECT_TRUE(IsNear(shape.LocalScale(), {3, 1, 6}));
    strip->UpdateDirection(engine::Quaternion::Euler(0, -120, 0) * Vector3::Forward, 1);
    for (float yaw : {310, 260, 240, 240}) {
        EXPECT_NEAR(shape.EulerAngles().y, yaw, 0.01f);
        Play();
    }

    Date[Step1]->ShowScope =
        AddRow(CSkillScope{.Id = 3, .MaxScope = 6, .DamageScope = EZoneType::TypeSector, .Inpdoc2 = 70})->Id;
    auto sweep = Book().GetActivatedSkill(Step1);
    sweep->SetSubSkill(Step1);
    auto sector = Book().InitCurrentDamageZone(sweep, false, Vector3::Right, 1);
    auto renderer = sector->m_ObjectDamageZone->Add<engine::MeshRenderer>();
    renderer->SetMaterial(TestSkin::MaterialOf("Sector"));
    Book().InitCurrentDamageZone(sweep, false, Vector3::Right, 1);
    EXPECT_EQ(renderer->SharedMaterial()->GetFloat("_Angle"), 70);

    EXPECT_EQ(EffectsInUse(), 3);
    TakeAway(Me);
    Play(2);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Skills, ASelectedFriendComesBeforeTheWeakest) {
    AddHero()->RoleAttribute->TeamID = 5;
    auto weakest = Cast::Player(Centre + Vector3(3, 0, 0)), selected = Cast::Player(Centre);
    weakest->RoleAttribute->TeamID = 5;
    weakest->RoleAttribute->Health = 20;
    Scene->CurSelectAlliedPlayer = selected;
    Date[Heal]->NeedTarget = NeedTargetType::NTT_Two;
    const struct {
        const char* what;
        int team;
        float health;
        SkillType type;
        Ref<Agent> target;
    } cases[] = {{"a mate", 5, 100, ST_Initiative, selected},
                 {"a stranger", 6, 100, ST_Initiative, weakest},
                 {"a dead mate", 5, 0, ST_Initiative, weakest},
                 {"a mate to revive", 5, 0, ST_Relive, selected}};
    for (const auto& c : cases) {
        selected->RoleAttribute->TeamID = c.team;
        selected->RoleAttribute->Health = c.health;
        Book().GetActivatedSkill(Heal)->SkillType = c.type;
        EXPECT_EQ(Use(Heal), Heal) << c.what;
        EXPECT_EQ(Target, c.target) << c.what;
    }
}

TEST_F(Skills, AMoveBreaksAnAttackThatIsUnderWay) {
    using Break = SkillManager::ESkillBreak;
    AddHero();
    auto near = AddWolf({0, 0, 2}), far = AddWolf({0, 0, 6});
    const struct {
        Break type;
        bool hasReached, flies, dropsSkill, stillAttacks;
        Ref<Agent> target;
    } cases[] = {{Break::TypeMoveJoystick, false, false, true, true, nullptr},
                 {Break::TypeMoveClickTouch, true, false, true, false, nullptr},
                 {Break::TypeMoveJoystick, true, true, false, true, near},
                 {Break::TypeChangeAttackTarget, false, false, false, true, far}};
    for (const auto& c : cases) {
        SCOPED_TRACE(engine::EnumName(c.type));
        Wait(2);
        ASSERT_EQ(Use(Bolt), Bolt);
        Me->WorldState->SetWsProperty(PropKey::TypeFightReachTarget, c.hasReached);
        Book().IsClickFastFly = c.flies;
        Attacks().SetSkillBreakState(c.type, far);
        EXPECT_EQ(Me->WorldState->GetBool(PropKey::AttackTarget), c.stillAttacks);
        EXPECT_EQ(Attacks().SetMoveBreak(), c.dropsSkill);
        EXPECT_EQ(!Attacks().Skill, c.dropsSkill);
        Attacks().ClearAttackDataWhenBreak();
        EXPECT_EQ(Attacks().CurrentTarget, c.target);
        EXPECT_EQ(Book().ESkillBreakType, Break::TypeNone);
    }
}

TEST_F(Skills, ASkillFromTheServerReachesAsFarAsItsPointAndNotItsVictim) {
    AddHero();
    int victim = AddWolf({0, 0, 8})->BaseAttribute()->CRID;
    auto place = [](int x, int z) { return ::Message(uint16_t(20 * x), uint16_t(20 * z)); };
    Scene->ClientReceiveUpDateCmd(::Message(Me->BaseAttribute()->CRID, uint8_t(NUCL_USE_LGS_ITEM), uint16_t(0),
                                            place(20, 23), place(20, 20), 0.0f, victim, uint16_t(Dash), 0,
                                            uint16_t(Dash), 0));
    EXPECT_FLOAT_EQ(Book().GetActivatedSkill(Dash)->MoveDistance, 3);
}

TEST_F(Skills, AMonsterAimsAtThePointThatTheServerNames) {
    Date[Bolt]->ShowScope = AddRow(CSkillScope{.Id = 1, .DamageScope = EZoneType::TypeCirle})->Id;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    WolfRow->SkillId1 = Bolt;
    auto wolf = AddWolf({});
    auto place = [](int x, int z) { return ::Message(uint16_t(20 * x), uint16_t(20 * z)); };
    auto order = [&](int x, int skill) {
        const uint8_t atPoint = 1;
        Scene->ClientReceiveUpDateCmd(::Message(wolf->BaseAttribute()->CRID, uint8_t(NUCL_USE_LGS_ITEM), uint16_t(0),
                                                place(x, 27), place(20, 20), 0.0f, -1, uint16_t(skill), 0,
                                                uint16_t(skill), uint8_t(0), uint16_t(0), atPoint));
    };
    order(24, Bolt);
    ASSERT_EQ(Begin(wolf), Bolt);
    EXPECT_TRUE(IsNear(wolf->SkillMng->GetManualSelectPosition(), {24, 0, 27}, 0.1f));
    // The next order comes while that skill still plays.
    order(25, Bolt);
    wolf->AttackManager->EndAttack();
    ASSERT_EQ(Begin(wolf), Bolt);
    EXPECT_TRUE(IsNear(wolf->SkillMng->GetManualSelectPosition(), {25, 0, 27}, 0.1f));
    EXPECT_FALSE(Log.Has("GetSkill::NoAativate skill list"));
    EXPECT_FALSE(Log.Has(":::SetDesiredSkillIndex::Fail:::"));
    order(25, Dash);
    EXPECT_TRUE(Log.Has(":::SetDesiredSkillIndex::Fail:::104:::ActivatedSkillList:::105|"));
}
