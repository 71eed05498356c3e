#include "behaviour/planner/goap_manager.h"
#include "combat/bullets/bullet_move.h"
#include "combat/damage/damage_data_info.h"
#include "combat/damage/use_up_data_skill_damage.h"
#include "combat/skills/skill_change_dir.h"
#include "effects/shake_manager.h"
#include "features/player_setting_manager.h"
#include "net/candgs_msg.h"
#include "scene/cameras/camera_controller.h"
#include "tables/find.h"
#include "tables/records/scene_camera.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/combat/arena.h"
#include "tests/support/cameras.h"
#include "tests/support/game_sounds.h"

namespace {

struct Bullets : Arena {
    static constexpr int Trail = 70, Burst = 71;
    static constexpr const char* Ball = R"("HitType": "BULLET_HIT_TYPE_SPHERE", "Radius": 5, "HitNum": 99)";

    Bullets() {
        AddEffect(Trail, "Trail");
        AddEffect(Burst, "Burst");
        ConnectTo(Server);
        AddHero();
        CountHits();
    }
    // Fires a bullet of its own definition.
    Ref<AirBullet> Shoot(const std::string& kind, const std::string& members, const Ref<Agent>& target = nullptr,
                         const Ref<Agent>& by = nullptr) {
        std::string name = "Bullet" + std::to_string(++m_Made);
        AddBullet(name, kind, members);
        return Fire(name, target, by);
    }
    // Every place at which the bullet is seen, told from the centre.
    static std::vector<Vector3> PathOf(const Ref<AirBullet>& bullet) {
        std::vector<Vector3> path;
        for (; bullet && !bullet->IsDeath() && path.size() < 300; Play()) path.push_back(bullet->GetPos() - Centre);
        return path;
    }
    int TakeEffects() {
        Play(10);
        int shown = EffectsInUse();
        Scene->ParticleMng->RemoveAllElem();
        return shown;
    }

 private:
    int m_Made = 0;
};

}  // namespace

TEST_F(Bullets, EachKindTakesItsOwnWay) {
    auto wolf = AddWolf({6, 0, 0});
    wolf->SetRotation(engine::Quaternion::Euler(0, 180, 0));
    const std::string atWolf = R"("BlastOffPoint": "BULLET_BLAST_OFF_POINT_DEST", )";
    const struct {
        const char* kind;
        std::string members;
        Ref<Agent> target;
        Vector3 start, end;
        float seconds;
        bool bursts;
    } cases[] = {
        {"DIRECTTISSIMA", R"("BlastOffPointOffset": [0, 0, 2])", wolf, {2, 1, 0}, {2, 1, 0}, 0, true},
        {"FAKE", R"("Range": 4, "Speed": 4)", wolf, {0, 1, 0}, {4, 1, 0}, 1, true},
        {"GENUINE", R"("Range": 8, "Speed": 4)", wolf, {0, 1, 0}, {7.9f, 0, 0}, 2, true},
        {"GENUINE", R"("Range": 4, "Speed": 4, "HitNum": 2)", wolf, {0, 1, 0}, {0, 1, 4}, 1, true},
        {"GENUINE", R"("Range": 4, "Speed": 4, "Angle": -90)", wolf, {0, 1, 0}, {-4, 1, 0}, 1, true},
        {"GENUINE", atWolf + R"("Range": 4, "Speed": 4, "HitNum": 2)", wolf, {6, 1, 0}, {6, 1, -4}, 1, true},
        {"GENUINE", R"("FlightMode": "BULLET_FLIGHT_MODE_SLIDE")", nullptr, {0, 1, 0}, {0, 1, 0}, 1, true},
        {"SELF", R"("Range": 9, "Speed": 2)", nullptr, {0, 1, 0}, {0, 1, 2}, 1, true},
        {"TRACE", R"("Speed": 3)", wolf, {0, 1, 0}, {3, 1.1f, 0}, 1, false},
        {"TRAP", atWolf + R"("Duration": 2)", wolf, {6, 1, 0}, {6, 1, 0}, 2, true},
        {"TRAP", R"("Duration": 2, "KillAfterDoAttack": true)", nullptr, {0, 1, 0}, {0, 1, 0}, 0, true},
        {"FOLLOW", atWolf + R"("Duration": 0.5)", wolf, {6, 1, 0}, {6, 1, 0}, 0.5f, true},
        {"RAY", R"("Duration": 0.5)", nullptr, {0, 1, 0}, {0, 1, 0}, 0.5f, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.kind + (" " + c.members));
        auto path = PathOf(Shoot(c.kind, c.members + R"(, "IsEnemy": false, "AutoDieEffctObjId": 71)", c.target));
        ASSERT_FALSE(path.empty());
        EXPECT_TRUE(IsNear(path.front(), c.start));
        EXPECT_TRUE(IsNear(path.back(), c.end, 0.35f));
        EXPECT_NEAR(float(path.size()) / 30, c.seconds, 0.11f);
        Play(10);
        auto burst = engine::FindActive("Burst(Clone)");
        EXPECT_TRUE(!c.bursts || (burst && IsNear(burst->Placement().Position() - Centre, c.end, 0.35f)));
        EXPECT_EQ(TakeEffects(), c.bursts);
    }
}

TEST_F(Bullets, AnArcPeaksHalfway) {
    auto path = PathOf(Shoot(
        "GENUINE", R"("FlightMode": "BULLET_FLIGHT_MODE_PARABOLA", "ParabolaParam": 0.5, "Range": 10, "Speed": 5)"));
    EXPECT_TRUE(IsNear(std::ranges::max(path, {}, &Vector3::y), {0, 6, 5}, 0.1f));
}

TEST_F(Bullets, OnlyHomingBulletsCatchATargetThatMovesAside) {
    auto wolf = AddWolf({});
    const std::tuple<const char*, const char*, int> cases[] = {
        {"FAKE", "", 0}, {"TRACE", "", 1}, {"GENUINE", "", 0}, {"GENUINE", R"(, "IsDirTraceTargetPosition": true)", 1}};
    for (const auto& [kind, more, hits] : cases) {
        wolf->SetPosition(Centre + Vector3(0, 0, 8));
        auto bullet = Shoot(kind, std::string(R"("Range": 20, "Speed": 10, "Duration": 2)") + more, wolf);
        wolf->SetPosition(Centre + Vector3(6, 0, 8));
        PathOf(bullet);
        EXPECT_EQ(std::exchange(Hits[wolf], 0), hits) << kind << more;
    }
}

TEST_F(Bullets, HitOnlyTheTargetsThatTheirDefinitionAllows) {
    auto ahead = AddWolf({0, 0, 3}), aside = AddWolf({3, 0, 1}), neutral = AddWolf({0, 0, -3});
    neutral->BaseAttribute()->Camp = CampType::CT_Neutral_N;
    AddWolf({0, 0, 9});
    AddWolf({1, 0, 2}, BrObjType::CtNpc);
    AddWolf({-1, 0, 2})->BaseAttribute()->UnBatable = 1;
    auto dead = AddWolf({-2, 0, 2});
    dead->BaseAttribute()->Health = 1;
    using Struck = std::unordered_map<Ref<Agent>, int>;
    const std::string cone = R"("HitType": "BULLET_HIT_TYPE_BOWED", "Radius": 5, "HitNum": 99, "BowedAngle": )";
    const std::tuple<const char*, std::string, Struck> cases[] = {
        {"DIRECTTISSIMA", Ball, {{ahead, 1}, {aside, 1}}},
        {"DIRECTTISSIMA", Ball + std::string(R"(, "IsEnemy": false, "IsNeutral": true)"), {{neutral, 1}}},
        {"DIRECTTISSIMA", cone + "90", {{ahead, 1}}},
        {"DIRECTTISSIMA", cone + "0", {}},
        {"FOLLOW", Ball + std::string(R"(, "Missile": true, "Duration": 0.5)"), {{ahead, 1}}},
        {"FOLLOW", Ball + std::string(R"(, "AttackFrameGap": 0.4)"), {{ahead, 3}, {aside, 3}}},
        {"FOLLOW", Ball + std::string(R"(, "AttackFrameGap": 0.4, "RepetitiousHit": false)"), {{ahead, 1}, {aside, 1}}},
        {"TRAP", Ball + std::string(R"(, "AttackFrameGap": 0.05, "Duration": 2.05)"), {{ahead, 20}, {aside, 20}}},
    };
    for (const auto& [kind, members, struck] : cases) {
        PathOf(Shoot(kind, members, ahead));
        EXPECT_TRUE(std::exchange(Hits, {}) == struck) << kind << " " << members;
    }
}

TEST_F(Bullets, AColumnReachesItsHeightUpAndDownAndItsRadiusAround) {
    // Bodies are two units high and one wide. The column's middle is one above the ground.
    const std::pair<Vector3, bool> cases[] = {{{2.3f, 0, 0}, true},
                                              {{2.7f, 0, 0}, false},
                                              {{0, 5.8f, 0}, true},
                                              {{0, 6.2f, 0}, false},
                                              {{0, -5.8f, 0}, true}};
    auto wolf = AddWolf({9, 0, 0});
    for (const auto& [place, isHit] : cases) {
        auto column =
            Shoot("TRAP", R"("HitType": "BULLET_HIT_TYPE_COLUMN", "Radius": 2, "Height": 5, "Missile": true)", wolf);
        wolf->SetPosition(Centre + place);
        PathOf(column);
        EXPECT_EQ(std::exchange(Hits[wolf], 0), isHit) << engine::Format("{0}", place);
        wolf->SetPosition(Centre + Vector3(9, 0, 0));
    }
}

TEST_F(Bullets, ABulletThatRidesOnTheCasterFacesAsTheCasterDoes) {
    auto ahead = AddWolf({0, 0, 3});
    AddWolf({-2, 0, -2});
    PathOf(Shoot("FOLLOW", R"("HitType": "BULLET_HIT_TYPE_BOWED", "Radius": 5, "BowedAngle": 90)", ahead));
    EXPECT_TRUE(Hits == (std::unordered_map<Ref<Agent>, int>{{ahead, 1}}));
}

TEST_F(Bullets, OnlyHitsThatTheMainPlayerDealsOrTakesShakeTheCamera) {
    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    AddRow(CshakeInfo{.Id = 7, .TypeID = 2, .Time = 1, .Frequency = 10, .Swing = 1});
    Scene->UserInfo()->GetShakeManager->InitShakeData();
    auto wolf = AddWolf({0, 0, 9}), other = AddWolf({9, 0, 0});
    const std::tuple<Ref<Agent>, Ref<Agent>, bool> cases[] = {{wolf, other, false}, {Me, wolf, true}, {wolf, Me, true}};
    for (const auto& [attacker, victim, shakes] : cases) {
        auto bullet = Shoot("TRAP", R"("ShakeCameraID": 2, "IsAllied": true)", nullptr, attacker);
        bullet->HitUnit(victim);
        EXPECT_FALSE(bullet->IsValidBullet());
        // A camera without a rig gets one for its first shake.
        EXPECT_EQ(bool(camera->Get<CameraController>()), shakes);
        engine::DestroyNow(camera->Get<CameraController>());
        bullet->Release();
    }
}

TEST_F(Bullets, HitPlayersByCampAndTeam) {
    Scene->UserInfo()->PlayerSettingManager->SameScreenPlayerNum = 4;
    Me->RoleAttribute->TeamID = 5;
    auto mate = Cast::Player(Centre), stranger = Cast::Player(Centre), foe = Cast::Player(Centre);
    mate->RoleAttribute->TeamID = 5;
    foe->RoleAttribute->Camp = CampType::CT_Opposed_N;
    const std::pair<Ref<AgentPlayer>, char> players[] = {{Me, 'h'}, {mate, 'm'}, {stranger, 's'}, {foe, 'f'}};
    for (const auto& [player, letter] : players) player->RoleAttribute->Level = 50;
    const std::pair<std::string, const char*> cases[] = {{R"("IsEnemy": false)", "f"},
                                                         {R"("IsAllied": true)", "hmsf"},
                                                         {R"("IsAllied": true, "IsSelf": true)", "hf"},
                                                         {R"("IsAllied": true, "IsTeamFriend": true)", "mf"}};
    for (const auto& [members, struck] : cases) {
        std::string found;
        for (const auto& [player, letter] : players) {
            // The bullet is far above everybody, and used up by one hit.
            auto bullet = Shoot("TRAP", members + R"(, "BlastOffPointOffset": [0, 50, 0])");
            bullet->HitUnit(player);
            if (!bullet->IsValidBullet()) found += letter;
            bullet->Release();
        }
        EXPECT_EQ(found, struck) << members;
    }

    Scene->AgentManager->SetAgentLayer(foe, false);
    auto bullet = Shoot("TRAP", R"("IsEnemy": true)");
    bullet->HitUnit(foe);
    EXPECT_TRUE(bullet->IsValidBullet()) << "he can't be seen";
}

TEST_F(Bullets, OfAHiddenCasterShowNothing) {
    auto wolf = AddWolf({0, 0, 9});
    for (bool isSeen : {true, false}) {
        Scene->AgentManager->SetAgentLayer(wolf, isSeen);
        Shoot("FAKE", R"("Range": 9, "Speed": 1, "MovingEffctObjId": 70)", Me, wolf);
        EXPECT_EQ(TakeEffects(), isSeen);
    }
}

TEST_F(Bullets, StartWhereTheirSkillWasAimed) {
    AddBullet("Rain", "TRAP", R"("BlastOffPoint": "BULLET_BLAST_OFF_POINT_MANUAL", "ManualPoint": true)");
    Attacks().Skill = Book().GetActivatedSkill(Bolt);
    Book().SetManualSelectPosition(Bolt, {12, 0, 14}, true);
    EXPECT_TRUE(IsNear(Fire("Rain")->GetPos(), {12, 0, 14}));
}

TEST_F(Bullets, StartWhereTheyWereFiredHoweverLateTheyLoad) {
    AddBullet("Aimed", "TRAP", R"("BlastOffPoint": "BULLET_BLAST_OFF_POINT_MANUAL", "ManualPoint": true)");
    AddBullet("Ahead", "TRAP", R"("BlastOffPointOffset": [0, 0, 1])");
    Publish();
    for (auto [name, place] : {std::pair("Aimed", Vector3(12, 0, 14)), {"Ahead", Centre + Vector3(0, 1, 1)}}) {
        SCOPED_TRACE(name);
        Me->SetPosition(Centre);
        Me->SetRotation(engine::Quaternion());
        Attacks().Skill = Book().GetActivatedSkill(Bolt);
        Book().SetManualSelectPosition(Bolt, {12, 0, 14}, true);
        Book().ShiYongSkillIndex = 5;
        AirBulletPool::CreateBullet(Me, nullptr, name, Harm, Bolt);
        EXPECT_FALSE(Bullet());

        Me->SetPosition(Centre + Vector3(5, 0, 0));
        Me->SetRotation(engine::Quaternion::Euler(0, 90, 0));
        Attacks().Skill = nullptr;
        Book().ShiYongSkillIndex = 6;
        ASSERT_TRUE(PlayUntil([] { return bool(Bullet()); }));
        EXPECT_TRUE(IsNear(Bullet()->GetPos(), place));
        EXPECT_TRUE(IsNear(Bullet()->GetDir(), Vector3::Forward));
        Bullet()->HitUnit(AddWolf({0, 0, 9}));
        EXPECT_EQ((*Const::Instance().DicSkillDamage)[Harm]->m_dwSkillIndex, 5);
        Bullet()->Release();
    }
}

TEST_F(Bullets, HitFortyTargetsAtMost) {
    for (int wolves = 0; wolves < 42; ++wolves) AddWolf({0, 0, 2});
    PathOf(Shoot("DIRECTTISSIMA", Ball));
    EXPECT_EQ(Hits.size(), 40u);
}

TEST_F(Bullets, AHitStartsTheReactionThatTheMonsterAllows) {
    const struct {
        const char* reaction;
        bool allowed;
        PropKey fact;
    } cases[] = {{"STRAIGHT", true, PropKey::TypeFightHitStraight},
                 {"RETREAT", true, PropKey::TypeFightHitRetreat},
                 {"FLIGHT", true, PropKey::TypeFightHitFlight},
                 {"FLYSKY", true, PropKey::TypeFightHitFlySky},
                 {"FLYSKY", false, PropKey::TypeFightHitFlySky}};
    for (const auto& c : cases) {
        auto wolf = AddWolf({0, 0, 9});
        WolfRow->HitFlySky = c.allowed;
        Shoot("DIRECTTISSIMA", fmt::format(R"("AttackHitEffect": "TYPE_HIT_{}", "HitSpeed": 3)", c.reaction))
            ->HitUnit(wolf);
        EXPECT_EQ(wolf->WorldState->GetBool(c.fact), c.allowed) << c.reaction;
        EXPECT_EQ(bool(wolf->GoapManager->GetGoapState(c.fact)), c.allowed) << c.reaction;
        EXPECT_TRUE(IsNear(wolf->SkillMng->DirectionHit, c.allowed ? Vector3::Back : Vector3::Zero));
        EXPECT_EQ(Log.Has("Actor forbid trigger hit effect"), !c.allowed);
        PlayUntilNoBullet();
    }
}

TEST_F(Bullets, AMonsterStandsFirmUntilTheServerSaysThatItsGuardIsBroken) {
    auto wolf = AddWolf({0, 0, 9});
    for (uint16_t guard : {3, 0}) {
        wolf->UpdateActor(NUPL_CANNOT_BREAK_NUM, ::Message(guard), 2);
        Shoot("DIRECTTISSIMA", R"("AttackHitEffect": "TYPE_HIT_RETREAT")")->HitUnit(wolf);
        EXPECT_EQ(wolf->WorldState->GetBool(PropKey::TypeFightHitRetreat), guard == 0);
        PlayUntilNoBullet();
    }
}

TEST_F(Bullets, ADeadlyHitIsHeardAndEndsTheSelectionButLeavesTheDeathToTheServer) {
    AddSound(4);
    auto wolf = AddWolf({0, 0, 9});
    Scene->OnSetSelectAgentTarget(wolf, true);
    for (float health : {100.0f, 2.0f}) {
        wolf->BaseAttribute()->Health = health;
        Shoot("DIRECTTISSIMA", R"("UnitBeHitEffectObj": {"HitAudioId": 4})")->HitUnit(wolf);
        EXPECT_EQ(TakeSounds(), "4");
        EXPECT_EQ(Scene->CurrentSelectAgent == wolf, health == 100);
        EXPECT_TRUE(wolf->IsAlive());
        PlayUntilNoBullet();
    }
}

TEST_F(Bullets, AMonsterIsKnockedOutOfItsSkillOnlyWhereTheSkillAllows) {
    for (bool breaks : {false, true}) {
        auto wolf = AddWolf({0, 0, 9});
        auto bullet = Shoot("DIRECTTISSIMA", R"("AttackHitEffect": "TYPE_HIT_RETREAT")");
        Main[Bolt]->CanBreak = breaks;
        wolf->AttackManager->Skill = Book().GetActivatedSkill(Bolt);
        wolf->WorldState->SetWsProperty(PropKey::AttackTarget, true);
        bullet->HitUnit(wolf);
        EXPECT_EQ(Hits[wolf], 1);
        EXPECT_EQ(wolf->WorldState->GetBool(PropKey::TypeFightHitRetreat), breaks);
        PlayUntilNoBullet();
    }
}

TEST_F(Bullets, StrikeAtTheLevelOfTheirOwnSkill) {
    Row<SSkillDataDamage>(Harm)->LvupAtkRatio = 1;
    std::vector<float> damages;
    Scene->UserInfo()->OnMultiHit = [&](int, const auto& damage, const auto&) {
        damages.push_back(damage->m_fDamageValue);
    };
    auto useAtLevel = [&](int level) {
        Attacks().HisSkill = std::make_shared<Skill>(Bolt, level, 0, 0, SkillIndexPlayer::Invalid);
    };
    useAtLevel(3);
    auto trap = Shoot("TRAP", "");
    useAtLevel(1);
    trap->HitUnit(AddWolf({0, 0, 9}));
    EXPECT_EQ(damages, (std::vector{-45.0f}));
}

TEST_F(Bullets, ARayStrikesWhatTheTurnHasSweptAndTellsTheServer) {
    auto swept = AddWolf({2, 0, 2});
    AddWolf({-2, 0, 2});
    AddWolf({5, 0, 5});
    auto ray = Shoot("RAY", R"("ColliderSize": [0.1, 0.1, 4], "HitNum": 9, "AttackFrameGap": 0.2, "Duration": 0.3)");
    Attacks().Skill = Book().GetActivatedSkill(Bolt);
    Attacks().Skill->PlayerSkillChangeDir->UpdateDir(90);
    PathOf(ray);
    EXPECT_TRUE(Hits == (std::unordered_map<Ref<Agent>, int>{{swept, 1}}));
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_SKILL_CHANGE_DIR),
              std::vector(1, ::Message(1.57079637f, 0.0f, 1.57079637f)->Buffer()));
}

TEST_F(Bullets, SpawnBulletsThatSpareTheTargetsOfTheFirst) {
    auto first = AddWolf({0, 0, 3}), second = AddWolf({2, 0, 6});
    AddBullet("Blast", "DIRECTTISSIMA", Ball + std::string(R"(, "BlastOffPoint": "BULLET_BLAST_OFF_POINT_DEST")"));
    // Each frame has one physics step. Once the blast has loaded, a hit makes it in the middle of that step.
    App.Clock.FixedDelta = 1.0f / 30;
    for (std::string when : {"Attack", "Attack", "Die"}) {
        Shoot("FAKE",
              fmt::format(R"("Range": 9, "Speed": 9, "{0}CreateBulletName": "Blast", "{0}CreateDamageId": 500)", when),
              first);
        Play(60);
        EXPECT_TRUE(std::exchange(Hits, {}) == (std::unordered_map<Ref<Agent>, int>{{first, 1}, {second, 1}})) << when;
    }
}

TEST_F(Bullets, AnEndlessChainOfBulletsIsCutOff) {
    // The first kind ends inside its own start, for want of a target.
    for (std::string kind : {"FAKE", "DIRECTTISSIMA"}) {
        AddBullet(kind, kind, R"("DieCreateDamageId": 500, "DieCreateBulletName": ")" + kind + '"');
        LogRecorder errors(engine::LogKind::Error);
        Fire(kind);
        EXPECT_TRUE(PlayUntilNoBullet());
        EXPECT_EQ(std::ranges::count_if(errors.Texts, [](auto& text) { return text.ends_with("at a depth of 16"); }),
                  1);
    }
}

TEST_F(Bullets, OutliveCasterAndVictimAndLeaveNothingBehind) {
    const std::pair<const char*, std::function<void(const Ref<Agent>&)>> fates[] = {
        {"dies", [](const Ref<Agent>& actor) { actor->BaseAttribute()->Health = 0; }},
        {"is released", [this](const Ref<Agent>& actor) { TakeAway(actor); }},
        {"changes shape", [this](const Ref<Agent>& actor) { actor->SkillMng->ClearData(true), TakeAway(actor); }},
        {"is reused", [](const Ref<Agent>& actor) { actor->m_baseAttribute = std::make_shared<MonsterAttribute>(); }},
    };
    const std::string members = R"("Range": 9, "Speed": 20, "Duration": 0.5, "IsAllied": true, "MovingEffctObjId": 70)";
    for (const auto& [name, befall] : fates) {
        for (const char* kind : {"FAKE", "GENUINE", "TRAP", "FOLLOW", "TRACE"}) {
            for (bool toCaster : {true, false}) {
                SCOPED_TRACE(fmt::format("{}: the {} {}", kind, toCaster ? "caster" : "victim", name));
                auto caster = AddWolf({5, 0, 0}), victim = AddWolf({5, 0, 6});
                auto bullet = Shoot(kind, members + R"(, "Missile": true)", victim, caster);
                Play(2);
                befall(toCaster ? caster : victim);
                EXPECT_TRUE(PlayUntil([&] { return bullet->IsDeath(); }));
                EXPECT_FALSE(bullet->Placement().IsChildOf(&caster->Placement()));
                EXPECT_EQ(TakeEffects(), 0);
            }
        }
    }
}

TEST_F(Bullets, OutliveAPlayerWhoTakesAnotherShape) {
    AddRow(CShapeshiftingInfo{.Id = Lion, .ModelID = Lion, .IsCanBeReplaced = 1});
    const std::string members = R"("Range": 9, "Speed": 9, "MovingEffctObjId": 70, "Missile": true)";
    auto wolf = AddWolf({0, 0, 9});
    for (const char* kind : {"GENUINE", "TRAP", "FOLLOW", "TRACE"}) {
        for (bool isCaster : {true, false}) {
            SCOPED_TRACE(fmt::format("{}: the {}", kind, isCaster ? "caster" : "victim"));
            Ref<Agent> player = Spawn(false);
            auto bullet = isCaster ? Shoot(kind, members, wolf, player) : Shoot(kind, members, player, wolf);
            Play(2);
            auto change = ObjectUpdate(Crid, 1, uint16_t(158), uint32_t(Lion), 0.0f);
            Scene->AgentManager->ClientReceiveUpDateObj(::Message(uint8_t(1), change));
            ASSERT_TRUE(PlayUntil([&] { return InUse("Hero") == 0 && bullet->IsDeath(); }));
            EXPECT_EQ(InUse("Lion"), 1);
            EXPECT_EQ(Scene->PoolMng->Bullet->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow), 0);
            EXPECT_EQ(TakeEffects(), 0);
            Scene->Objects.DestroySceneObj(Crid);
        }
    }
}

TEST_F(Bullets, ABulletThatWasHiddenWithItsCarrierIsSeenInItsNextLife) {
    auto rider = Shoot("FOLLOW", "");
    int layer = rider->Host().Layer();
    Me->Host().SetLayerOfAll(App.LayerNumber("NotRender"));
    PathOf(rider);
    ASSERT_EQ(Shoot("TRAP", ""), rider);
    EXPECT_EQ(rider->Host().Layer(), layer);
}

TEST_F(Bullets, AnEffectThatComesAfterItsBulletIsDropped) {
    Delays["Trail"] = 8;
    PathOf(Shoot("DIRECTTISSIMA", R"("MovingEffctObjId": 70)"));
    Play(20);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Bullets, AStartEffectThatComesAfterItsBulletShowsWhereTheBulletWas) {
    Delays["Burst"] = 20;
    PathOf(Shoot("DIRECTTISSIMA", R"("EffectIDStart": 71)"));
    Me->SetPosition(Centre + Vector3(9, 0, 0));
    ASSERT_TRUE(Shoot("TRAP", ""));
    ASSERT_TRUE(PlayUntil([] { return bool(engine::FindActive("Burst(Clone)")); }));
    EXPECT_TRUE(IsNear(engine::FindActive("Burst(Clone)")->Placement().Position(), Centre + Vector3::Up));
}

TEST_F(Bullets, ALateHitEffectIsNotShownOnTheNextActorInTheSameBody) {
    Delays["Burst"] = 20;
    auto wolf = AddWolf({0, 0, 1});
    PathOf(Shoot("DIRECTTISSIMA", Ball + std::string(R"(, "UnitBeHitEffectObj": {"EffctObjId": 71,
        "bIsAssType": "ASS_OBJ_TYPE_ALLWAY"})")));
    ASSERT_EQ(Hits[wolf], 1);
    wolf->m_baseAttribute = std::make_shared<MonsterAttribute>();
    Play(40);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Bullets, MissingDataIsReported) {
    AddWolf({0, 0, 0.5f});
    PathOf(Shoot("DIRECTTISSIMA", R"("MovingEffctObjId": 1, "AutoDieEffctObjId": 2, "HitNum": 2,
        "UnitBeHitEffectObj": {"EffctObjId": 3}, "BlastOffPointPlace": "SING_PLACE_HEAD")"));
    for (auto text :
         {"当前特效表中找不到MovingEffctObjId为：1 的特效！！！！",
          "当前特效表中找不到AutoDieEffctObjId为：2 的特效！！！！", "当前特效表中找不到EffctObjId为：3 的特效！！！！",
          " sBulletLib.BlastOffPointPlace does not find bone:::::::SING_PLACE_HEAD"})
        EXPECT_TRUE(Log.Has(text)) << text;
    EXPECT_FALSE(Fire("Nothing"));
    EXPECT_FALSE(Shoot("TRAP", R"("HitType": 4)"));
    EXPECT_FALSE(Shoot("TRAP", R"("BIsRenderMesh": true)"));
}

TEST_F(Bullets, AJewelStrikesAtThePointThatTheServerNames) {
    AddBullet("Jewel", "TRAP");
    Publish();
    AddRow(SSkillBulletInfo{.ID = 8, .BulletName = "Jewel"});
    Attacks().JewelFireBullet(999, 77, 8, 12, 14);
    EXPECT_FALSE(Log.Has("[宝珠]"));
    Attacks().JewelFireBullet(999, Bolt, 8, 12, 14);
    EXPECT_TRUE(Log.Has("[宝珠]未找到释放子弹的角色::999"));
    ASSERT_TRUE(PlayUntil([] { return bool(Bullet()); }));
    EXPECT_TRUE(IsNear(Bullet()->GetPos(), {12, Me->Position().y, 14}));
}

TEST_F(Bullets, APreviewFliesAndEndsWithItsMover) {
    AddBullet("Arrow", "GENUINE", R"("Range": 4, "Speed": 4)");
    AddFile("AllPrefabs/Other/Bullet/BoxMesh_Simulation.prefab",
            R"({"name": "Preview", "components": [{"class": "BoxCollider"}]})");
    Publish();
    auto mover = engine::SceneObject::Create("Mover")->Add<CBulletMove>();
    mover->BulletID = AddRow(SSkillBulletInfo{.ID = 8, .BulletName = "Arrow"})->ID;
    mover->VecStartPosition = Centre;
    mover->VecTargetPosition = Centre + Vector3::Right;
    mover->Init(nullptr);
    ASSERT_TRUE(PlayUntil([] { return bool(engine::FindActive("Preview(Clone)")); }));
    auto preview = engine::FindActive("Preview(Clone)");
    Play(15);
    EXPECT_TRUE(IsNear(preview->Placement().Position(), Centre + Vector3(2, 0, 0), 0.3f));
    Play(20);
    EXPECT_FALSE(preview || mover);
}
