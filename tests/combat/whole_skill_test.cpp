// From the button to the messages, with the planner, the states and the clips that lie between.
#include "combat/skills/skill.h"
#include "combat/skills/skill_change_dir.h"
#include "combat/skills/skill_damage_zone.h"
#include "features/player_setting_manager.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "net/candgs_msg.h"
#include "scene/ui_joystick.h"
#include "tables/find.h"
#include "tables/records/buff_info.h"
#include "tests/behaviour/animated_arena.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "world/command_records.h"

namespace {

struct WholeSkill : AnimatedArena {
    using u8 = uint8_t;
    using u16 = uint16_t;
    using Bodies = std::vector<std::vector<uint8_t>>;

    WholeSkill() {
        CAnimatorExtendManage::Instance().SetExtension("Moves",
                                                       MakeData<CAnimatorExtend>(R"({"class": "CAnimatorExtend",
            "ExtensionDataList": [{"AnimName": "skill01", "EventList": [{"FireTime": 3, "EventType": "BulletShootPoint"}]}]})"));
        AddBullet("Bolt", "FAKE", R"("Range": 10, "Speed": 15, "AttackHitEffect": "TYPE_HIT_RETREAT", "HitSpeed": 4,
                                     "HitDuration": 0.5)");
        SSkillDate& bolt = *Date[Bolt];
        bolt.BackCd = 5;
        bolt.Cartridge2 = bolt.Cartridge3 = AddRow(SSkillBulletInfo{.ID = 8, .BulletName = "Bolt"})->ID;
        bolt.DamageId2 = bolt.DamageId3 = Harm;
        // The clip has no event for the first of them.
        bolt.BornDelay2 = 6;
        bolt.BornDelay3 = 3;
        ConnectTo(Server);
        Animated(AddHero())->AnimExtensionFile = "Moves";
        Me->AnimManager->Initialize();
        Me->BaseAttribute()->Ap = 10;
        Victim = Animated(AddWolf({0, 0, 5}));
        Crid = Victim->BaseAttribute()->CRID;
    }

    Ref<Agent> Victim;
    int Crid = 0;
};

struct WholeSkillWithDamage : WholeSkill, testing::WithParamInterface<bool> {};

// The camera looks along z.
struct SteeredSkill : WholeSkill {
    SteeredSkill() {
        AddMainCamera();
        Stick->cursor = &engine::SceneObject::Create("Knob", &Stick->Placement())->Placement();
        Stick->cursorBG = &engine::SceneObject::Create("Base", &Stick->Placement())->Placement();
        Stick->m_radius = 80;
        Play(2);
    }
    void SteerRight() {
        Stick->PressJoystick(nullptr, true);
        Stick->cursor->SetLocalPosition({50, 0, 0});
        Stick->DragJoystick(nullptr, {});
    }
    float Yaw() const { return Me->Rotation().EulerAngles().y; }

    Ref<CUIJoystick> Stick = engine::SceneObject::Create("Stick")->Add<CUIJoystick>();
};

}  // namespace

TEST_P(WholeSkillWithDamage, IsReportedFiresHitsAndKnocksBack) {
    Constants::Instance().IsClientCalcDamage = GetParam();
    Me->UseSkill(Bolt);
    Bodies commands;
    ASSERT_TRUE(
        PlayUntil([&] { return !commands.empty() || !(commands = TakeSent(GMI_CTOS_GS_RECEIVECOMMAND)).empty(); }));
    auto milliseconds = u16(App.Clock.Now() * 1000);
    // Phase, flag, aim, place, direction, target, skill, number of the use, and at an actor.
    EXPECT_EQ(commands, Bodies(1, ::Message(u16(3), u8(0), u8(0), u16(0), u16(0), u16(400), u16(400), 0.0f, Crid,
                                            u16(Bolt), 0, u8(1), milliseconds, u8(0))
                                      ->Buffer()));
    EXPECT_TRUE(Book().GetActivatedSkill(Bolt)->IsCooldown());
    EXPECT_EQ(Me->AnimManager->MotionManager->GetCurrentClipName(), "skill01");

    ASSERT_TRUE(Enters(Victim, Kind::TypeFightKnockBack));
    EXPECT_TRUE(PlayUntil([&] { return Stands(Me) && Stands(Victim) && !Bullet(); }));
    EXPECT_GT(Victim->Position().z, 25.3f);
    EXPECT_FALSE(Attacks().Skill);

    // A critical push back of 15 points with both rolls at 1. The report is made before the victim has heard of the
    // knock's speed, so it still names the place where it stands.
    Bodies report(1, ::Message(0, Harm, u8(1), Crid, 15.0f, u8(0x0B), u16(20), u16(20), u16(400), u16(500))->Buffer());
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_CLIENT_DAMAGE), GetParam() ? report : Bodies());
}

INSTANTIATE_TEST_SUITE_P(WorkedOutByTheClient, WholeSkillWithDamage, testing::Bool());

TEST_F(WholeSkill, HitsAndReportsWithEveryKindOfBullet) {
    CountHits();
    Date[Bolt]->BackCd = 0;
    Date[Bolt]->Cartridge2 = 0;
    auto row = AddRow(SSkillBulletInfo{.ID = 9});
    Date[Bolt]->Cartridge3 = row->ID;
    const std::string flying = R"("Range": 10, "Speed": 15)", striking = R"("AttackFrameGap": 0.1, )";
    const std::string onVictim = R"("BlastOffPoint": "BULLET_BLAST_OFF_POINT_DEST")";
    const std::pair<const char*, std::string> cases[] = {
        {"DIRECTTISSIMA", onVictim},
        {"FAKE", flying + R"(, "FlightMode": "BULLET_FLIGHT_MODE_PARABOLA", "ParabolaParam": 0.05)"},
        {"GENUINE", flying},
        {"TRAP", striking + onVictim},
        {"FOLLOW", onVictim},
        {"SELF", flying},
        {"RAY", striking + R"("ColliderSize": [0.1, 0.1, 6])"},
        {"TRACE", flying}};
    for (const auto& [kind, members] : cases) AddBullet(kind, kind, members);
    Publish();
    for (int use = 0; const auto& [kind, members] : cases) {
        SCOPED_TRACE(kind);
        row->BulletName = kind;
        Me->UseSkill(Bolt);
        ASSERT_TRUE(PlayUntil([&] { return Hits[Victim] > 0 && Stands(Me) && !Bullet(); }));
        EXPECT_EQ(std::exchange(Hits[Victim], 0), 1);
        EXPECT_EQ(TakeSent(GMI_CTOS_GS_CLIENT_DAMAGE),
                  Bodies(1, ::Message(use++, Harm, u8(1), Crid, 15.0f, u8(0x03), u16(20), u16(20))->Buffer()));
    }
}

TEST_F(WholeSkill, OnAnEnemyChosenByHandComesBetweenTheCommonAttacks) {
    CountHits();
    auto nearer = AddWolf({2, 0, 0});
    Scene->OnSetSelectAgentTarget(Victim, false);
    Me->UseSkill(Bolt);
    for (int skill : {int(Bolt), int(Step1)}) {
        ASSERT_TRUE(PlayUntil([&] { return Attacks().IsAttacking() && Attacks().Skill->SkillId == skill; })) << skill;
        EXPECT_EQ(Attacks().CurrentTarget, Victim);
    }
    EXPECT_EQ(Hits[Victim], 1);
    EXPECT_EQ(Hits[nearer], 0);
}

TEST_F(WholeSkill, EndsWithPeaceAndTheOldEnemyStaysChosen) {
    constexpr uint16_t Peace = 1, AllOut = 2;
    Scene->UserInfo()->PlayerSettingManager->SameScreenPlayerNum = 4;
    for (float distance : {3.0f, 12.0f}) {
        SCOPED_TRACE(distance);
        Me->PutAt(Centre);
        auto rival = Animated(WithBody(Cast::Player(Centre - Vector3(0, 0, distance))));
        Me->UpdateActor(NUPL_PK_SWITCH, ::Message(AllOut), 2);
        Scene->OnSetSelectAgentTarget(rival, false);
        ASSERT_TRUE(PlayUntil([&] { return distance < 10 ? Attacks().IsAttacking() : StateOf(Me) != Kind::Stand; }));
        Me->UpdateActor(NUPL_PK_SWITCH, ::Message(Peace), 2);
        bool turnsToOthers = false;
        for (int frame = 0; frame < 90; ++frame, Play()) turnsToOthers |= Attacks().CurrentTarget == Victim;
        EXPECT_FALSE(turnsToOthers);
        EXPECT_TRUE(Stands(Me));
        EXPECT_EQ(Scene->CurrentSelectAgent, rival);
        TakeAway(rival);
    }
}

TEST_F(WholeSkill, StrikesWhereItIsAimedAndNotTheTargetThatTheClientHasFound) {
    CountHits();
    AddBullet("Sweep", "DIRECTTISSIMA", R"("HitType": "BULLET_HIT_TYPE_BOWED", "Radius": 8, "BowedAngle": 90)");
    Publish();
    Row<SSkillBulletInfo>(8)->BulletName = "Sweep";
    Date[Bolt]->Cartridge2 = 0;
    Date[Bolt]->ShowScope =
        AddRow(CSkillScope{.Id = 1, .MaxScope = 8, .DamageScope = EZoneType::TypeSector, .Inpdoc2 = 90})->Id;
    auto skill = Book().GetActivatedSkill(Bolt);
    skill->SetSubSkill(Bolt);
    auto zone = engine::SceneObject::Create("Zone")->Add<CSkillDamageZone>();
    zone->ZoneType = EZoneType::TypeSector;
    for (auto [yaw, hits] : {std::pair(180.0f, 0), {0.0f, 1}}) {
        Date[Bolt]->BackCd = 0;
        skill->SkillDamageZone = zone;
        Book().SetManualSelectEulerAngles(Bolt, {0, yaw, 0});
        Book().SetManualSelectPosition(Bolt, Centre, true);
        Me->UseSkill(Bolt);
        ASSERT_TRUE(PlayUntil([&] { return bool(Bullet()); }));
        ASSERT_TRUE(PlayUntil([&] { return Stands(Me) && !Bullet(); }));
        EXPECT_EQ(Hits[Victim], hits) << yaw;
    }
}

TEST_F(WholeSkill, DamagedMessagesLoseOnlyThemselves) {
    AddRow(CBuffInfo{.Id = 5, .BuffType = EBaseBufferType::BT_Stn});
    Victim->AttributeEffect->AddEffect(5, 1, 100);
    CountHits();
    int hero = Me->BaseAttribute()->CRID;
    const std::tuple<u16, Body, std::function<bool()>> cases[] = {
        {GMI_STOC_ABNORMITY_DATA, ::Message(5, Crid, 0, u8(1)),
         [&] { return Victim->AttributeEffect->BuffManager->IsMove(); }},
        {GMI_STOC_RECEIVECOMMAND, ::Message(Crid, u8(NUCL_DAMAGE), u8(0), u8(1), 1, u8(1), hero, -5.0f, u8(0)),
         [&] { return Hits[Victim] > 0; }},
        {GMI_STOC_OBJ_ORB_BULLET_CREAYE, ::Message(hero, int(Bolt), 8, 12.0f, 14.0f), [&] { return bool(Bullet()); }},
    };
    Attacks().CurrentTarget = Victim;
    NetworkManager::AddEvent(GMI_STOC_OBJ_ORB_BULLET_CREAYE, ::Message(hero, int(Bolt), 8, NAN, 14.0f));
    for (const auto& [id, whole, hasWorked] : cases) {
        for (auto bytes = whole->Buffer(); !bytes.empty();) {
            bytes.pop_back();
            NetworkManager::AddEvent(id, ::Message(bytes));
            Play();
            EXPECT_FALSE(hasWorked()) << id << " of " << bytes.size() << " bytes";
        }
        NetworkManager::AddEvent(id, whole);
        EXPECT_TRUE(PlayUntil(hasWorked)) << id;
    }
    Exceptions.Texts.clear();
}

TEST_F(SteeredSkill, TurnsOnTheSpotWhileTheStickIsHeld) {
    Date[Bolt]->PlayDirection = 1;
    Me->UseSkill(Bolt);
    ASSERT_TRUE(PlayUntil([&] { return Book().AttackAction == "skill01"; }));
    const Vector3 place = Me->Position();
    SteerRight();
    Play(5);
    Stick->CloseJoystick();
    Play();
    // Six degrees in each step.
    float turned = Yaw();
    EXPECT_NEAR(turned, 30, 6.1f);
    Play(3);
    ASSERT_TRUE(Attacks().IsAttacking());
    EXPECT_EQ(Yaw(), turned);
    EXPECT_NEAR(Attacks().Skill->PlayerSkillChangeDir->MaxDir, turned, 0.01f);
    EXPECT_TRUE(IsNear(Me->Position(), place));
}

TEST_F(SteeredSkill, AStepOfTheComboThatCarriesThePlayerGoesWhereHeSteers) {
    Date[Step1]->NeedTarget = NeedTargetType::NTT_One;
    SteerRight();
    Me->UseIsCommonAttack(true);
    for (auto [type, yaw] : {std::pair(ST_Initiative, 0), {ST_Move, 90}}) {
        Main[Step1]->SkillType = type;
        std::shared_ptr<Skill> skill;
        Ref<Agent> target;
        ASSERT_TRUE(Attacks().CreateAttack(skill, target, false));
        EXPECT_NEAR(Yaw(), yaw, 0.01f);
    }
}
