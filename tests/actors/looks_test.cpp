#include <gtest/gtest.h>

#include "combat/base_buffer_property.h"
#include "combat/skills/attack_manager.h"
#include "effects/particle_manager.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/renderer.h"
#include "features/player_setting_manager.h"
#include "models/animation/animator_extend.h"
#include "tables/records/buff_info.h"
#include "tables/records/effect_info.h"
#include "tables/records/model_res_info.h"
#include "tests/actors/cast.h"
#include "tests/support/game_shell.h"
#include "tests/support/scripts.h"
#include "world/creation/pool_manage.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int Glow = 1;

// With an effect and two markers, each of which takes some frames to load at first.
struct ActorLooks : testing::Test, GameShell, Cast {
    ActorLooks() {
        ExposeGame();
        auto manifest = std::make_shared<CAssetManifest>();
        auto install = [&](const std::string& folder, const std::string& name, const std::string& components) {
            std::string bundle = AssetPath::GetAssetBundleName("AllPrefabs/" + folder + "/" + name);
            WriteBundle(bundle, name + ".prefab", R"({"name": ")" + name + R"(", "components": [)" + components + "]}");
            AddEntry(*manifest, bundle);
        };
        install("Effect", "Glow", R"({"class": "ParticleSystem", "Loops": true})");
        for (const char* marker : {"Accept", "Finish"}) install("Npc", marker, "");
        Assets->SaveAssetData(manifest, nullptr);
        Scene->PoolMng->Startup();
        AddRow(EffectInfo{.Id = Glow, .EffectName = "Glow", .Expansion = 1});
        AddRow(CModelResInfo{.ModelID = 1, .ResourceName = "Accept", .HudOffy = 0.5f});
        AddRow(CModelResInfo{.ModelID = 2, .ResourceName = "Finish"});
        Define(CTableDefine::TypeSelectMonsterEffect, "1");
        Define(CTableDefine::TypeMissionModelIDAccept, "1");
        Define(CTableDefine::TypeMissionModelIDFinish, "2");
        Define(CTableDefine::TypeMissionModelIDMonsterExclamation, "1");
    }

    // Those on the actor, once all has loaded.
    static std::vector<Ref<engine::Transform>> Shown(const Ref<Agent>& actor, const std::string& name) {
        Play(15);
        auto shown = actor->Host().GetAllInChildren<engine::Transform>();
        std::erase_if(shown, [&](const auto& part) { return !part->Name().starts_with(name); });
        return shown;
    }
    static size_t Glows(const Ref<Agent>& actor) { return Shown(actor, "Glow").size(); }

    Ref<AgentMonster> Figure(BrObjType kind = BrObjType::CtMonster) {
        auto monster = Monster({}, kind);
        for (const char* bone : {"Bip001", "Bip001 Footsteps", "TAG_Footsteps"})
            SceneObject::Create(bone, &monster->Placement());
        return monster;
    }
    static CAnimatorBaseEvent GlowEvent(bool endsWithClip, bool staysBehind) {
        CAnimatorBaseEvent event;
        event.EventType = CAnimatorExecuteType::PlayEffect;
        auto& effect = event.EffectDataList.emplace_back();
        effect.EffectId = Glow;
        effect.EffectPlace = ENUM_SING_PLACE::SING_PLACE_FootSteps_New;
        effect.BIsAssType = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY;
        effect.IsDeathFollowAnmi = endsWithClip;
        effect.IsCancelRelevacneFollowAnmiFinish = staysBehind;
        return event;
    }
    static void Fire(const Ref<Agent>& actor, const std::string& clip, const CAnimatorBaseEvent& event) {
        Ref<CAnimatorExecuteEventObject> fired = new CAnimatorExecuteEventObject;
        fired->AnimName = clip;
        fired->AnimEvent = std::make_shared<CAnimatorBaseEvent>(event);
        engine::CallByName(&actor->Host(), "OnAnimationEvent", fired);
    }
};

}  // namespace

TEST_F(ActorLooks, AClipsEffectEndsWithItUnlessItIsMeantToLast) {
    const struct {
        const char* what;
        bool endsWithClip, staysBehind, skillBroken;
        size_t left;
    } cases[] = {
        {"ends", true, false, false, 0},
        {"lasts", false, false, false, 1},
        {"stays behind", false, true, false, 0},
        {"a hit broke the skill", false, false, true, 0},
    };
    for (const auto& c : cases) {
        auto monster = Figure();
        Fire(monster, "slash", GlowEvent(c.endsWithClip, c.staysBehind));
        engine::CallByName(&monster->Host(), "OnAnimationExit", "run");
        EXPECT_EQ(Glows(monster), 1u) << c.what;
        monster->SkillMng->IsHitBreak = c.skillBroken;
        engine::CallByName(&monster->Host(), "OnAnimationExit", "slash");
        EXPECT_EQ(Glows(monster), c.left) << c.what;
    }
}

TEST_F(ActorLooks, AnEffectThatLoadsLongerThanItsClipLastsIsNotLeftOver) {
    auto monster = Figure();
    Fire(monster, "slash", GlowEvent(true, false));
    Fire(monster, "slash", GlowEvent(false, false));
    engine::CallByName(&monster->Host(), "OnAnimationExit", "slash");
    EXPECT_EQ(Glows(monster), 1u);
}

TEST_F(ActorLooks, OnlyTheClipOfADungeonsBossSlowsTime) {
    AddRow(MonsterInfo{.Id = 1, .HpKey = MonsterInfo::EMonsterHpKeyState::TypeFuBenMonster});
    auto boss = Monster({}, BrObjType::CtMonster, 1), common = Monster();
    CAnimatorBaseEvent event;
    event.EventType = CAnimatorExecuteType::TypeTimeScale;
    event.TimeScaleValue = 0.25f;
    Fire(boss, "die", event);
    Scene->SceneType = EMapType::MAP_TYPE_FUBEN;
    Fire(common, "die", event);
    EXPECT_EQ(engine::App::Get().Clock.TimeScale, 1);
    Fire(boss, "die", event);
    EXPECT_EQ(engine::App::Get().Clock.TimeScale, 0.25f);
}

TEST_F(ActorLooks, ABoxGlowsUntilItsOpeningTakesOver) {
    Define(CTableDefine::TypeBoxStarEffect, "1");
    Define(CTableDefine::TypeBoxOpenEffect, "1");
    auto box = Figure(BrObjType::Ct_ITEMBOX);
    box->OnPlayBoxEffect();
    Play(15);
    uint32_t idle = box->m_BoxHand_EffectKey;
    EXPECT_TRUE(Scene->ParticleMng->GetCurrentEffect(idle));
    box->PlayBoxOpenEffect();
    Play(15);
    uint32_t opening = box->m_BoxHand_EffectKey;
    EXPECT_FALSE(Scene->ParticleMng->GetCurrentEffect(idle));
    EXPECT_TRUE(Scene->ParticleMng->GetCurrentEffect(opening));
    box->ReleaseResource();
    Play(2);
    EXPECT_FALSE(Scene->ParticleMng->GetCurrentEffect(opening));
}

TEST_F(ActorLooks, ABuffsEffectEndsWithItAlsoBeforeItHasLoaded) {
    AddRow(CBuffInfo{.Id = 5,
                     .BuffType = EBaseBufferType::BT_Stn,
                     .EffectId = Glow,
                     .EffectPlace = ENUM_SING_PLACE::SING_PLACE_FootSteps_New,
                     .EffectRelevance = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY});
    auto stun = CBaseBufferProperty::Create();
    stun->SetBuffId(5);
    auto monster = Figure();
    monster->SetBuffEffect(stun, true);
    EXPECT_TRUE(monster->SkillMng->IsReticent);
    monster->SetBuffEffect(stun, false);
    EXPECT_FALSE(monster->SkillMng->IsReticent);
    EXPECT_EQ(Glows(monster), 0u);

    monster->SetBuffEffect(stun, true);
    monster->SetBuffEffect(stun, true);
    EXPECT_EQ(Glows(monster), 2u);
    monster->DelEffectByBuff(5);
    EXPECT_EQ(Glows(monster), 0u);

    monster->SetBuffEffect(stun, true);
    monster->ReleaseResource();
    EXPECT_EQ(Glows(monster), 0u);
}

TEST_F(ActorLooks, ThereIsOneRingAtMostAndNoneUnderTheDead) {
    auto monster = Figure();
    auto rings = [&] {
        Play(15);
        return engine::FindActive("Glow(Clone)") || engine::FindActive("Glow") ? 1 : 0;
    };
    monster->OnSetObjectSelectEffect(CTableDefine::TypeSelectMonsterEffect);
    monster->OnSetObjectSelectEffect(CTableDefine::TypeSelectMonsterEffect);
    EXPECT_EQ(rings(), 1);
    monster->OnHideSelectEffect();
    EXPECT_EQ(rings(), 0);
    monster->BaseAttribute()->Health = 1;
    monster->OnSetObjectSelectEffect(CTableDefine::TypeSelectMonsterEffect);
    EXPECT_EQ(rings(), 0);
}

TEST_F(ActorLooks, AMonsterFlashesAgainAfterAFlashWasCutShort) {
    auto monster = Figure();
    auto skin = SceneObject::Create("Skin", &monster->Placement())->Add<engine::SkinnedRenderer>();
    Ref<engine::Material> common = new engine::Material(engine::Shader::Find("Engine/Character"));
    skin->SetMaterial(common);
    auto flashes = [&] {
        monster->SetOutLineState(Agent::EOutLineState::TypeSelecting);
        return skin->SharedMaterial()->GetColor("_EmissionColor") == engine::Color::White;
    };
    EXPECT_TRUE(flashes());
    EXPECT_TRUE(common->GetColor("_EmissionColor") == engine::Color::Black);
    Play(8);
    EXPECT_FALSE(flashes()) << "too soon";
    Play(8);
    EXPECT_TRUE(flashes());
    monster->Host().SetActive(false);
    EXPECT_TRUE(skin->SharedMaterial()->GetColor("_EmissionColor") == engine::Color::Black);
    monster->Host().SetActive(true);
    EXPECT_TRUE(flashes());
}

TEST_F(ActorLooks, APlayerHasABlobOnlyAtLowQualityAndOnTheGround) {
    Scene->UserInfo()->PlayerSettingManager->GameQuality = 4;
    auto player = Player();
    EXPECT_FALSE(player->m_ShadowSimple->Enabled());
    player->SetShadowState(true);
    EXPECT_FALSE(player->m_ShadowSimple->Enabled());
    Scene->UserInfo()->PlayerSettingManager->GameQuality = 1;
    player->SetShadowState(true);
    EXPECT_TRUE(player->m_ShadowSimple->Enabled());
    player->RoleAttribute->MoveLayerMode = 0x10;
    player->SetShadowState(true);
    EXPECT_FALSE(player->m_ShadowSimple->Enabled());
}

TEST_F(ActorLooks, AnNpcsMarkerFollowsItsMission) {
    auto npc = Figure(BrObjType::CtNpc);
    const struct {
        int state;
        size_t accept, finish;
    } steps[] = {{2, 1, 0}, {0, 1, 0}, {3, 0, 1}, {-2, 0, 1}, {4, 0, 1}, {-1, 0, 0}, {1, 1, 0}};
    for (const auto& step : steps) {
        npc->MonsterAttribute->MissionState = ENUM_MISSION_NPC_STATE(step.state);
        npc->SetMissionStateModel();
        npc->SetMissionStateModel();
        EXPECT_EQ(Shown(npc, "Accept").size(), step.accept) << step.state;
        EXPECT_EQ(Shown(npc, "Finish").size(), step.finish) << step.state;
    }
}

TEST_F(ActorLooks, AnExclamationMarkKeepsItsSizeAndGoesWithTheLife) {
    auto monster = Figure();
    monster->Placement().SetLocalScale({2, 2, 2});
    monster->MonsterAttribute->HudOffy = 2;
    monster->MonsterAttribute->ModelResInfo = std::make_shared<CModelResInfo>();
    monster->DealExclamation(true, 101);
    EXPECT_TRUE(Shown(monster, "Accept").empty()) << "its model allows none";

    monster->MonsterAttribute->ModelResInfo->IsShowTaskExclamation = 1;
    monster->DealExclamation(true, 101);
    monster->DealExclamation(true, 101);
    auto marks = Shown(monster, "Accept");
    ASSERT_EQ(marks.size(), 1u);
    EXPECT_TRUE(marks[0]->Scale() == engine::Vector3::One);
    EXPECT_EQ(marks[0]->LocalPosition().y, 2.5f);
    monster->Host().SetActive(false);
    Play();
    EXPECT_FALSE(marks[0]);
}

TEST_F(ActorLooks, ScriptsReachAllOfAnActor) {
    engine::NavigationMesh::MakeFlat({"....", "...."});
    RunScript(R"(function Check(hero, goal)
        for name in ([[SetAgentAttribute OnAwake IsHitEffect SetEquipEffect InitializeWing WingFlight WingFall
            IsTeamFriend OnSetPlayerNavMesh OnSetMonsterLayer OnSetPlayerNavType OnInitFinish SetOutLineState ShowDamage
            GetAgentPos SetCurrentPosition UpdateRotation GetMovePath SetStartMove SetMovePath IsCanGoToTarget MoveFinish
            SetMoveSpeed UpdateActor OnUpDateNumenHpColor UpdataProp OnSetChangeModelID OnAddAnimEffect
            OnAddAirBulletEffect SetBuffEffect DelAllBuffEffect PlayBoxOpenEffect SetShadowState DestroyBrObj OnDieEnd
            GetRotationTime OnSetObjectSelectEffect OnHideSelectEffect ObjectPlayEffectByID OnPlayBoxEffect
            OnSetOpenOrCloseState OnPlayDoorAnimation OnAnimationComplete OnBronCompleteCallBack OnBronAnimationStar
            OnPlayDoorHandleState NPCSay UpdateBossHud IsPlayerSummon IsSummon SetSeekTarget UseSkill GetPets
            m_ShadowSimple GameObject m_IsSendWingFly]]):gmatch('%S+') do
            if hero[name] == nil then return name end
        end
        return hero:GetRotationTime(-360), hero:GetMovePath(goal, nil).Count, hero:IsCanGoToTarget(goal)
    end
    Vector3 = {New = function(x, y, z) return {x = x, y = y, z = z, class = 'Vector3'} end,
               Get = function(v) return v.x, v.y, v.z end})");
    auto answer = CallLua("Check", {Hero({1, 0, 1}), engine::Vector3(3, 0, 1)});
    ASSERT_TRUE(answer);
    EXPECT_EQ(engine::Value(*answer).ToText(), "0.5, 2, True");
}
