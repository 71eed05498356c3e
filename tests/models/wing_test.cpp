#include "behaviour/planner/world_state.h"
#include "combat/skills/skill_manager.h"
#include "effects/particle_effect_ex.h"
#include "engine/navigation/navigation.h"
#include "engine/scenes/scene.h"
#include "features/player_setting_manager.h"
#include "models/animation/animator_extend.h"
#include "models/player_wing.h"
#include "models/wing_alpha_effect.h"
#include "net/candgs_msg.h"
#include "scene/map_manager.h"
#include "tests/models/model_world.h"
#include "tests/support/scripts.h"
#include "world/command_records.h"

using engine::Vector3;

namespace {

struct Wings : ModelWorld {
    static constexpr int Walk = MapInfo::SCENE_ATTRIB_IS_CAN_WALK, Fly = MapInfo::SCENE_ATTRIB_IS_CAN_FLY;
    static constexpr float InTheAir = 1048576, OnTheGround = 65536;

    Wings() {
        RunScript(R"(ENUM_SYS_FLOWTIPS_EVENT = {ENUM_MSG_FALL_NO_ATTACK = 1, ENUM_MSG_FLY_NO_ATTACK = 2,
                ENUM_MSG_FALL_NO_SCENE = 3, ENUM_MSG_FLY_NO_SCENE = 4}
            function ShowSystemFlowTips(id) Said = "tip " .. id end
            CollectBar = {InitCollectBar = function(_, _, _, time) Said = string.format("bar %.1f", time) end})");
        Scene->MapInfo->OptionsPk = Walk | Fly;
    }
    CPlayerWing& PutOn() {
        Spawn(true, [](RoleAttribute& role) { role.WingModelID = Swan; });
        Player()->WorldState->SetWsProperty(PropKey::AtTargetPos, true);
        return *Player()->PlayerWingOpen;
    }
    void SetFlying(bool flies) {
        Player()->SkillMng->IsClickWing = flies;
        Role->MoveLayerMode = flies ? 0x10 : 0x01;
    }
    static std::string TakeSaid() { return RunScript("local said = Said or '' Said = nil return said"); }
};

TEST_F(Wings, ButtonTakesOffOrSaysWhyNot) {
    CPlayerWing& wing = PutOn();
    const struct {
        bool Flies, Fights;
        int Options;
        const char* Said;
    } cases[] = {
        {true, true, Walk | Fly, "tip 1"}, {false, true, Walk | Fly, "tip 2"}, {true, false, Fly, "tip 3"},
        {false, false, Walk, "tip 4"},     {false, false, Fly, "bar 0.8"},
    };
    for (const auto& c : cases) {
        EXPECT_FALSE(Player()->WorldState->GetBool(PropKey::TypeFlyPrepare));
        SetFlying(c.Flies);
        Role->AttackState = c.Fights;
        Scene->MapInfo->OptionsPk = c.Options;
        wing.OnClickWing();
        EXPECT_EQ(TakeSaid(), c.Said);
    }
    EXPECT_TRUE(Player()->WorldState->GetBool(PropKey::TypeFlyPrepare));
}

TEST_F(Wings, HoldAMoveBackOnlyForTheTakeOff) {
    CPlayerWing& wing = PutOn();
    const struct {
        bool Flies;
        float Height;
        bool Moves;
    } cases[] = {{false, 3, true},         {false, OnTheGround, true}, {false, 2 * OnTheGround, true},
                 {false, InTheAir, false}, {true, InTheAir, true},     {true, OnTheGround, true}};
    for (const auto& c : cases) {
        SetFlying(c.Flies);
        Vector3 target(1, c.Height, 2);
        EXPECT_EQ(wing.SetFlyMode(target, target), c.Moves) << c.Height;
        EXPECT_EQ(TakeSaid(), c.Moves ? "" : "bar 0.8");
    }
}

TEST_F(Wings, AskToLandAtTheEndOfAFlightToTheGround) {
    MessageServer server;
    ConnectTo(server);
    // Of the first row of cells only the fifth can be walked on.
    auto grid = GridInfo{.xNum = 8, .zNum = 1, .rate = 1, .byData = {0x10}, .iData = {}}.Write();
    App.SetActiveScene(App.AddScene("meadow"));
    AddFile("AllPrefabs/Configs/SceneData/meadow.bytes", {grid.begin(), grid.end()});
    CPlayerWing& wing = PutOn();
    Scene->StartRoutine(Scene->GetMapManager()->SetSceneMovePoint(Scene));
    Step(3);
    SetFlying(true);
    auto land = [&](std::optional<Vector3> ground) {
        engine::Single<engine::Navigation>().SampleInstead = [=](const Vector3&, int) { return ground; };
        Vector3 target(1, OnTheGround, 2);
        wing.SetFlyMode(target, target);
        wing.SetFlyDifferentLayerMoveMode();
        std::string body = server.ReadBody(GMI_CTOS_LGS_VEHICLE_INFO);
        return std::vector<uint8_t>(body.begin(), body.end());
    };
    EXPECT_EQ(land(Vector3(3.5f, 0, 0.5f)), ::Message(uint8_t(2), 4.5f, 0.5f)->Buffer());
    EXPECT_EQ(land({}), ::Message(uint8_t(2), 0.0f, 0.0f)->Buffer());
}

TEST_F(Wings, LoadedLateShowTheStateThatTheServerHasSentMeanwhile) {
    Delays["Swan"] = 12;
    auto player = Spawn(true, [](RoleAttribute& role) { role.WingModelID = Swan; });
    ASSERT_FALSE(player->PlayerWingOpen);
    Role->MoveLayerMode = 0x10;
    Tell(NUPL_WING_FLYSTATE, uint8_t(1), 3.0f, 4.0f);
    Step(12);
    EXPECT_TRUE(player->SkillMng->IsClickWing);
    EXPECT_EQ(player->PlayerWingOpen->Placement().LocalPosition(), Vector3::Zero);

    Tell(NUPL_WING_FLYSTATE, uint8_t(2), 3.0f, 4.0f);
    EXPECT_EQ(player->PlayerWingOpen->Placement().LocalPosition(), Vector3::One * 10000);
    EXPECT_FALSE(player->PlayerWingOpen->IsMovement());
}

TEST_F(Wings, ShowTheirEffectsOnlyDuringTakeOffAndLanding) {
    AddEffect(7, "Gust");
    for (int constant : {CTableDefine::TypeEffectIDFly, CTableDefine::TypeEffectIDDown}) Define(constant, "7");
    PutOn();
    auto begins = [&](uint8_t state) {
        Tell(NUPL_WING_FLYSTATE, state, 10.0f, 20.0f);
        for (int frames = 0; frames < 10 && EffectsInUse() == 0; ++frames) Step();
        return EffectsInUse() == 1;
    };
    for (uint8_t state : {1, 2}) {
        EXPECT_TRUE(begins(state));
        EXPECT_FALSE(Player()->PlayerWingOpen->IsMovement());
        Step(30);
        EXPECT_EQ(EffectsInUse(), 0);
        EXPECT_TRUE(Player()->PlayerWingOpen->IsMovement());
        EXPECT_EQ(Player()->SkillMng->IsClickWing, state == 1);
    }

    EXPECT_TRUE(begins(1));
    Scene->Objects.DestroySceneObj(Crid);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Wings, AreHiddenThroughTheAlphaOfTheirOwnMaterials) {
    auto shared = TestSkin::MaterialOf("Swan");
    auto feathers = engine::SceneObject::Create("Wing")->Add<engine::MeshRenderer>();
    feathers->SetMaterial(shared);
    auto fading = feathers->Host().Add<CWingAlphaEffect>();
    fading->m_WingRenders = {{{feathers}, 0, CWingAlphaEffectData::PropType::Color, "_Color", 0.5f}};
    fading->ChangeAlpha();
    EXPECT_EQ(feathers->SharedMaterial()->GetColor("_Color"), engine::Color(1, 0.4f, 1, 0.5f));
    fading->Hide();
    EXPECT_FALSE(feathers->Enabled());
    EXPECT_EQ(shared->GetColor("_Color").a, 1);
}

TEST_F(Wings, BlendAndFadeOnlyTheMaterialThatIsNamed) {
    auto wing = engine::SceneObject::Create("Wing");
    auto add = [&] {
        auto part = engine::SceneObject::Create("Part", &wing->Placement())->Add<engine::MeshRenderer>();
        part->SetMaterials({TestSkin::MaterialOf("Bone"), TestSkin::MaterialOf("Feather")});
        return part;
    };
    auto feathers = add(), straps = add();
    auto fading = wing->Add<CWingAlphaEffect>();
    fading->m_WingRenders = {{{nullptr, feathers}, 1, CWingAlphaEffectData::PropType::Float, "_Cutoff", 0.75f},
                             {{straps}, -1, CWingAlphaEffectData::PropType::Float, "_Cutoff"}};
    fading->InitMaterial();
    fading->ChangeAlpha();
    auto named = feathers->OwnMaterials()[1];
    EXPECT_TRUE(named->HasKeyword("_ALPHABLEND_ON") && named->HasKeyword("_EMISSION"));
    EXPECT_FALSE(feathers->OwnMaterials()[0]->HasKeyword("_EMISSION") ||
                 straps->OwnMaterials()[1]->HasKeyword("_EMISSION"));
    EXPECT_EQ(named->GetFloat("_Cutoff"), 0.75f);
    fading->Hide();
    EXPECT_EQ(named->GetFloat("_Cutoff"), 0);
    EXPECT_FALSE(straps->Enabled());
}

TEST_F(Wings, OfOtherPlayersInTheWorldFollowTheSetting) {
    AddModel(40, "Moth", R"("components": [{"class": "CPlayerWing"}, {"class": "CWingAlphaEffect"}])",
             EChangeType::TypeWing);
    auto shows = [&](const engine::SceneObject& model, int setting) {
        Scene->UserInfo()->PlayerSettingManager->IsShowWing = setting;
        return model.GetInChildren<CWingAlphaEffect>()->isShowWing();
    };
    for (bool isMainPlayer : {true, false}) {
        auto player = Spawn(isMainPlayer, [](RoleAttribute& role) { role.WingModelID = 40; });
        Scene->isAlreadyInGame = false;
        EXPECT_TRUE(shows(player->Host(), 0));
        Scene->isAlreadyInGame = true;
        EXPECT_TRUE(shows(player->Host(), 1));
        EXPECT_EQ(shows(player->Host(), 0), isMainPlayer);
        Scene->Objects.DestroySceneObj(Crid);
    }

    auto figure = engine::SceneObject::Create("Figure");
    engine::SceneObject::Create("CB_gen", &figure->Placement());
    Give("look", figure->Add<CPlayerChangeEquip>());
    RunScript("look:SetChangeEquip(40)");
    Step(2);
    EXPECT_TRUE(shows(*figure, 0));
    RunScript("look:DestroyUI3DWing()");
    EXPECT_FALSE(figure->GetInChildren<CPlayerWing>());
}

TEST_F(Wings, EachEffectOfAClipEndsAtItsOwnTime) {
    auto beat = std::make_shared<CAnimatorBaseEvent>();
    beat->EventType = CAnimatorExecuteType::PlayEffect;
    for (int seconds : {1, 3}) {
        std::string name = fmt::format("Gust{}", seconds);
        AddFile("AllPrefabs/Effect/" + name + ".prefab",
                fmt::format(R"({{"components": [{{"class": "ParticleSystem", "Duration": {}}}]}})", seconds));
        AddRow(EffectInfo{.Id = seconds, .EffectName = name, .Expansion = 1});
        beat->EffectDataList.emplace_back().EffectId = seconds;
    }
    CPlayerWing& wing = PutOn();
    Ref<CAnimatorExecuteEventObject> fired = new CAnimatorExecuteEventObject;
    fired->AnimEvent = beat;
    wing.OnWingAnimationEvent(fired);
    for (auto [frames, shown] : {std::pair(5, 2), {10, 1}, {10, 1}, {10, 0}}) {
        Step(frames);
        EXPECT_EQ(EffectsInUse(), shown);
    }
}

TEST_F(Wings, LoseTheirSparksAtDeathUntilTheirPlayerIsRevived) {
    CPlayerWing& wing = PutOn();
    auto sparks = engine::SceneObject::Create("Sparks", &wing.Placement());
    auto feathers = engine::SceneObject::Create("Feathers", &wing.Placement());
    feathers->Add<engine::MeshRenderer>()->SetMaterial(TestSkin::MaterialOf("Swan"));
    auto dissolving = feathers->Add<CParticleEffectEx>();
    dissolving->SetEnabled(false);
    wing.m_ObjectWingEffect = {nullptr, sparks};
    wing.m_ListWingParticle = {dissolving, nullptr};
    Player()->SetRoleDeath(0);
    Step(3);
    EXPECT_TRUE(dissolving->Enabled() && !sparks->Active());
    Role->Health = 100;
    Scene->ClientReceiveUpDateCmd(::Message(Crid, uint8_t(NUCL_RELIVE)));
    Step(5);
    EXPECT_TRUE(sparks->Active());
}

}  // namespace
