/*
 * Checks what players see and hear of actors: effects, sounds, camera and sky changes, markers,
 * shadows and rings, and that each ends when it should. The fixture installs small files and table
 * rows, and Cast enters the actors. Most tests then send an animation event or call the actor
 * directly, let frames pass for loading, and count the parts under the actor by name. Many act
 * before the load is done, since an effect that arrives after its reason has gone must not stay.
 * The order of steps matters, because counting parts itself plays 15 frames.
 */
#include <gtest/gtest.h>

#include "combat/base_buffer_property.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/shake_manager.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/renderer.h"
#include "features/player_setting_manager.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "scene/cameras/camera_controller.h"
#include "tables/find.h"
#include "tables/records/buff_info.h"
#include "tables/records/effect_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/table_define.h"
#include "tests/actors/cast.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "tests/support/game_shell.h"
#include "tests/support/game_sounds.h"
#include "tests/support/peak_memory.h"
#include "tests/support/scripts.h"
#include "world/creation/pool_manage.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// The id of the effect row. The defines below name it as the text "1" and the clip data as the
// number 1, so all of them must change together.
constexpr int Glow = 1;

// A game with an effect, two markers, a sky and two sounds, each of which takes some frames to load at first.
struct ActorLooks : testing::Test, GameShell, Cast {
    ActorLooks() {
        ExposeGame();
        // The effect loops, so it does not run out by itself: when a test finds it gone, something
        // has ended it.
        InstallFiles({{"AllPrefabs/Effect/Glow.prefab",
                       R"({"name": "Glow", "components": [{"class": "ParticleSystem", "Loops": true}]})"},
                      {"AllPrefabs/Npc/Accept.prefab", R"({"name": "Accept"})"},
                      {"AllPrefabs/Npc/Finish.prefab", R"({"name": "Finish"})"},
                      {"AllPrefabs/Sky/Storm.mat", R"({"shader": "Engine/Character"})"},
                      AddSoundRow(1),
                      AddSoundRow(2)});
        Scene->PoolMng->Startup();
        AddRow(EffectInfo{.Id = Glow, .EffectName = "Glow", .Expansion = 1});
        // The height of 0.5 is added to a monster's own when this model hangs above it as a mark.
        AddRow(CModelResInfo{.ModelID = 1, .ResourceName = "Accept", .HudOffy = 0.5f});
        AddRow(CModelResInfo{.ModelID = 2, .ResourceName = "Finish"});
        Define(CTableDefine::TypeSelectMonsterEffect, "1");
        Define(CTableDefine::TypeMissionModelIDAccept, "1");
        Define(CTableDefine::TypeMissionModelIDFinish, "2");
        // The same model as for an accepted mission, so tests look for an exclamation mark under
        // the name "Accept" as well.
        Define(CTableDefine::TypeMissionModelIDMonsterExclamation, "1");
    }

    // The parts of this name on the actor, once all has loaded.
    static std::vector<Ref<engine::Transform>> Shown(const Ref<Agent>& actor, const std::string& name) {
        // Half a second of game time passes with each call. What must happen during loading has to
        // be done before the first count.
        Play(15);
        auto shown = actor->Host().GetAllInChildren<engine::Transform>();
        // The beginning of the name is compared, because a copy of a prefab is called
        // "Glow(Clone)".
        std::erase_if(shown, [&](const auto& part) { return !part->Name().starts_with(name); });
        return shown;
    }
    static size_t Glows(const Ref<Agent>& actor) { return Shown(actor, "Glow").size(); }

    Ref<AgentMonster> Figure(BrObjType kind = BrObjType::CtMonster) {
        auto monster = Monster({}, kind);
        AddBones(*monster);
        return monster;
    }
    // Actors of the cast are bare objects without a skeleton, so the bones are added as empty
    // children.
    static void AddBones(Agent& actor) {
        for (const char* bone : {"Bip001", "Bip001 Footsteps", "TAG_Footsteps"})
            SceneObject::Create(bone, &actor.Placement());
    }
    // One effect at the actor's feet that follows it. The flags decide what the end of the clip
    // does: end the effect, or cut its tie to the actor.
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
    // Takes the place of the animator, so no clip has to play. The event is copied, and a test may
    // change its own and fire it again.
    static void Fire(const Ref<Agent>& actor, const std::string& clip, const CAnimatorBaseEvent& event) {
        Ref<CAnimatorExecuteEventObject> fired = new CAnimatorExecuteEventObject;
        fired->AnimName = clip;
        fired->AnimEvent = std::make_shared<CAnimatorBaseEvent>(event);
        engine::CallByName(&actor->Host(), "OnAnimationEvent", fired);
    }
};

}  // namespace

TEST_F(ActorLooks, AClipsEffectEndsWithItUnlessItIsMeantToLast) {
    // Only parts under the actor are counted. The 0 for "stays behind" therefore means that the
    // effect is no longer the actor's, not that it has ended.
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
        // The end of another clip must leave the effect of "slash" alone.
        engine::CallByName(&monster->Host(), "OnAnimationExit", "run");
        EXPECT_EQ(Glows(monster), 1u) << c.what;
        // A broken skill takes away even the effect that would have lasted, as in the second case.
        monster->SkillMng->IsHitBreak = c.skillBroken;
        engine::CallByName(&monster->Host(), "OnAnimationExit", "slash");
        EXPECT_EQ(Glows(monster), c.left) << c.what;
    }
}

// No frame passes between the events and the end of the clip, so both effects are still loading.
// The one bound to the clip must not appear later, and the other must.
TEST_F(ActorLooks, AnEffectThatLoadsLongerThanItsClipLastsIsNotLeftOver) {
    auto monster = Figure();
    Fire(monster, "slash", GlowEvent(true, false));
    Fire(monster, "slash", GlowEvent(false, false));
    engine::CallByName(&monster->Host(), "OnAnimationExit", "slash");
    EXPECT_EQ(Glows(monster), 1u);
}

TEST_F(ActorLooks, OnlyTheClipOfADungeonsBossSlowsTime) {
    // The row has to exist before the boss enters with its id. The common monster has row 0 and so
    // no such mark.
    AddRow(MonsterInfo{.Id = 1, .HpKey = MonsterInfo::EMonsterHpKeyState::TypeFuBenMonster});
    auto boss = Monster({}, BrObjType::CtMonster, 1), common = Monster();
    CAnimatorBaseEvent event;
    event.EventType = CAnimatorExecuteType::TypeTimeScale;
    event.TimeScaleValue = 0.25f;
    // Each of the three events up to the check lacks one condition: the scene is no dungeon, the
    // game is not running, or the monster is no boss. Time must run at 1 after all of them.
    Fire(boss, "die", event);
    Scene->SceneType = EMapType::MAP_TYPE_FUBEN;
    // The scene is being left.
    Fire(boss, "die", event);
    Scene->SetIsInGame(true);
    Fire(common, "die", event);
    EXPECT_EQ(engine::App::Get().Clock.TimeScale, 1);
    Fire(boss, "roar", event);
    EXPECT_EQ(engine::App::Get().Clock.TimeScale, 0.25f);
    // A knock may cut the clip short.
    engine::CallByName(&boss->Host(), "OnAnimationExit", "roar");
    EXPECT_EQ(engine::App::Get().Clock.TimeScale, 1);
    Fire(boss, "die", event);
    // With no life left, the end of the clip does not give back the usual speed, unlike the end of
    // "roar" above.
    boss->BaseAttribute()->Health = 0;
    engine::CallByName(&boss->Host(), "OnAnimationExit", "die");
    EXPECT_EQ(engine::App::Get().Clock.TimeScale, 0.25f) << "until the death is over";
}

TEST_F(ActorLooks, AClipGuardsItsAttackHidesPartsAndSoundsAsTheModelDoes) {
    auto monster = Figure();
    // The break points act on the current skill, so there must be one.
    monster->AttackManager->Skill = std::make_shared<Skill>(1, 1, 0, 0, SkillIndexPlayer::SkillCommon);
    CAnimatorBaseEvent event;
    for (auto type : {CAnimatorExecuteType::EnterBreakPoint, CAnimatorExecuteType::LeaveBreakPoint}) {
        event.EventType = type;
        Fire(monster, "slash", event);
        // From EnterBreakPoint on, the attack cannot be interrupted; LeaveBreakPoint allows it
        // again.
        EXPECT_EQ(monster->AttackManager->Interruptible(), type == CAnimatorExecuteType::LeaveBreakPoint);
    }

    // "nul" matches no part of the monster, so the events below must cope with a name that finds
    // nothing.
    auto model = std::make_shared<CModelResInfo>(CModelResInfo{.ModelID = 5, .TypeHead = "Head", .TypeBody = "nul"});
    auto head = SceneObject::Create("Head", &monster->Placement());
    event.EventType = CAnimatorExecuteType::TypeTargetVisible;
    event.TargetVisible = false;
    Fire(monster, "slash", event);
    EXPECT_TRUE(head->Active()) << "no script has named its parts";
    // The parts are looked up through this field, the sounds further down through the attribute's
    // ModelResInfo. The test sets each only when it needs it.
    monster->m_CModelResInfo = model;
    for (bool visible : {false, true}) {
        event.TargetVisible = visible;
        Fire(monster, "slash", event);
        EXPECT_EQ(head->Active(), visible);
    }

    event.EventType = CAnimatorExecuteType::PlaySound;
    // Each entry pairs a model with a sound: sound 1 belongs to model 6 and sound 2 to model 5.
    // This monster has model 5, so only sound 2 is heard.
    event.AudioDataList = {{{true, 6}, 1}, {{true, 5}, 2}};
    monster->BaseAttribute()->ModelResInfo = model;
    Fire(monster, "slash", event);
    EXPECT_EQ(TakeSounds(&monster->Host()), "2");
    RunScript(fmt::format("Ioo.MusicManager:OnLoadPlayNpcMusic({}, 1)", monster->BaseAttribute()->CRID));
    EXPECT_EQ(TakeSounds(&monster->Host()), "1");
}

// The clip hides the head and no event shows it again. The release must do so, or an actor used
// for another life would begin it without a head.
TEST_F(ActorLooks, PartsThatAClipHasHiddenAreBackForTheNextLife) {
    auto monster = Figure();
    monster->m_CModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.TypeHead = "Head"});
    auto head = SceneObject::Create("Head", &monster->Placement());
    CAnimatorBaseEvent event;
    event.EventType = CAnimatorExecuteType::TypeTargetVisible;
    event.TargetVisible = false;
    Fire(monster, "slash", event);
    ASSERT_FALSE(head->Active());
    monster->ReleaseResource();
    EXPECT_TRUE(head->Active());
}

TEST_F(ActorLooks, OnlyTheMainPlayersClipsShakeTheCameraAndChangeTheView) {
    auto other = Player(), hero = Hero();
    auto camera = AddMainCamera();
    auto rig = camera->Add<CameraController>();
    Scene->SetMainCamera();
    // The event asks for shake 2, which is the TypeID of this row and not its Id 7. The row must
    // be there before InitShakeData() reads the table.
    AddRow(CshakeInfo{.Id = 7, .TypeID = 2, .Time = 1, .Frequency = 10, .Swing = 1});
    Scene->UserInfo()->GetShakeManager->InitShakeData();
    // A reference, so each check below sees the sky of that moment.
    const auto& sky = engine::Single<engine::RenderSettings>().Skybox;
    CAnimatorBaseEvent shake, storm, calm;
    shake.EventType = CAnimatorExecuteType::TypeShakeCamera, shake.ShakeCameraID = 2;
    storm.EventType = calm.EventType = CAnimatorExecuteType::TypeCameraVisible;
    storm.CameraVisible = false, storm.SkyMaterialPath = "AllPrefabs/Sky/Storm", calm.CameraVisible = true;
    // The other player comes first, because the hero's storm leaves the camera off and the sky
    // changed until the calm event.
    for (const auto& actor : {other, hero}) {
        // Reset in each round, so that a true value can only come from this actor's shake.
        rig->CameraIsMove = false;
        Fire(actor, "cast", shake);
        EXPECT_EQ(rig->CameraIsMove, actor == hero) << "the rig follows the player while it shakes";
        Fire(actor, "cast", storm);
        Play(15);
        EXPECT_EQ(camera->Active(), actor != hero);
        EXPECT_EQ(sky ? sky->Name : "", actor == hero ? "Storm" : "");
    }
    Fire(hero, "cast", calm);
    EXPECT_TRUE(camera->Active() && !sky);
}

TEST_F(ActorLooks, AClipThatIsCutShortGivesTheWorldBackUnderItsOwnSky) {
    auto hero = Hero();
    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    const auto& sky = engine::Single<engine::RenderSettings>().Skybox;
    CAnimatorBaseEvent storm;
    storm.EventType = CAnimatorExecuteType::TypeCameraVisible;
    storm.SkyMaterialPath = "AllPrefabs/Sky/Storm";
    // The film comes last, as it leaves the hero inactive and nothing switches him on again.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"a knock", [&] { engine::CallByName(&hero->Host(), "OnAnimationExit", "cast"); }},
        {"a film", [&] { hero->Host().SetActive(false); }},
    };
    for (const auto& [name, happens] : ends) {
        Fire(hero, "cast", storm);
        // The sky has to load before the check, otherwise there would be nothing to give back.
        Play(15);
        EXPECT_TRUE(!camera->Active() && sky) << name;
        happens();
        EXPECT_TRUE(camera->Active() && !sky) << name;
    }
}

TEST_F(ActorLooks, AClipThatIsLeftIsStillHeardButBeginsNothingThatNobodyWouldEnd) {
    auto hero = Hero();
    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    const auto& sky = engine::Single<engine::RenderSettings>().Skybox;
    AddBones(*hero);
    Animate(hero, {new engine::Clip("Idle", 1), new engine::Clip("cast", 1), new engine::Clip("film", 1)});
    // All events of "cast" lie at 6, and the sound of "film" at 9. Each round leaves "cast" before
    // its events are due and lets it pass them while it fades out.
    CAnimatorExtendManage::Instance().SetExtension("Moves", MakeData<CAnimatorExtend>(R"({"class": "CAnimatorExtend",
        "ExtensionDataList": [{"AnimName": "cast", "EventList": [
            {"FireTime": 6, "EventType": "TypeCameraVisible", "SkyMaterialPath": "AllPrefabs/Sky/Storm"},
            {"FireTime": 6, "EventType": "EnterBreakPoint"},
            {"FireTime": 6, "EventType": "PlayEffect", "EffectDataList": [
                {"EffectId": 1, "EffectPlace": "SING_PLACE_FootSteps_New", "BIsAssType": "ASS_OBJ_TYPE_ALLWAY"}]},
            {"FireTime": 6, "EventType": "PlaySound", "AudioDataList": [{"AudioId": 1}]}]},
        {"AnimName": "film", "SkinnedMeshRemoveRootBone": true, "EventList": [
            {"FireTime": 9, "EventType": "PlaySound", "AudioDataList": [{"AudioId": 2}]}]}]})"));
    // The name must be the one given to SetExtension() above, and must be set before Initialize()
    // for the events to be found.
    hero->AnimExtensionFile = "Moves";
    hero->AnimManager->Initialize();
    hero->AttackManager->Skill = std::make_shared<Skill>(1, 1, 0, 0, SkillIndexPlayer::SkillCommon);

    // The sounds expected after each change. The clip left behind is still heard once, also when
    // "cast" follows itself, and "film" adds its own sound 2.
    const std::pair<const char*, const char*> cases[] = {{"Idle", "1"}, {"cast", "1"}, {"film", "1 2"}};
    for (const auto& [next, sounds] : cases) {
        hero->AnimManager->CrossFade("cast", 0, 0, true);
        Play(4);
        hero->AnimManager->CrossFade(next, 0.3f, 0.25f, true);
        Play(6);
        // The storm, the guard and the effect of the fading clip must not begin: its end has
        // already been told, so nothing would undo them.
        EXPECT_TRUE(camera->Active() && !sky) << next;
        EXPECT_TRUE(hero->AttackManager->Interruptible()) << next;
        EXPECT_EQ(Glows(hero), 0u) << next;
        EXPECT_EQ(TakeSounds(&hero->Host()), sounds) << next;
    }
}

TEST_F(ActorLooks, ABirthShowsItsEffectsOnlyWhereItIsMeantToBeSeen) {
    Define(1250, "Idle");
    // The row is kept, since the cases change its BornEffect after the monster has entered.
    auto row = AddRow(MonsterInfo{.Id = 1});
    auto monster = Monster({}, BrObjType::CtMonster, 1);
    auto hero = Hero(), other = Player();
    const struct {
        // A monster shows its birth if it plays one and its row has mode 1; mode 2 does not do.
        // Among players only the hero does, and only in a changed shape.
        Ref<Agent> actor;
        int plays, effectMode, shape;
        bool shows;
    } cases[] = {{monster, 1, 1, 0, true}, {monster, 0, 1, 0, false}, {monster, 1, 2, 0, false},
                 {hero, 1, 1, 0, false},   {hero, 1, 1, 1, true},     {other, 1, 1, 1, false}};
    for (const auto& c : cases) {
        c.actor->BaseAttribute()->IsBirthAnimPlay = uint8_t(c.plays);
        c.actor->BaseAttribute()->ChangeID = c.shape;
        row->BornEffect = uint8_t(c.effectMode);
        // Actors without a clip of birth are born standing.
        EXPECT_EQ(c.actor->OnPlayBornEffect("Idle"), c.shows) << &c - cases;
        // Clips other than that of birth show their effects in every case.
        EXPECT_TRUE(c.actor->OnPlayBornEffect("slash"));
    }
}

TEST_F(ActorLooks, AnAimedEffectLiesAtTheAimAndAnotherGrowsWithItsMonster) {
    auto monster = Figure();
    // The monster's scale of 6 over its model's scale of 2 is 3, the factor by which its effects
    // grow once IsBigger is set.
    monster->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.ModelScale = 2});
    monster->Placement().SetLocalScale({6, 6, 6});
    auto sizeOfNext = [&] {
        Fire(monster, "slash", GlowEvent(true, false));
        float size = Shown(monster, "Glow").at(0)->LocalScale().x;
        // Ends this effect, so that at(0) finds the new one in the next call.
        monster->OnAnimationExit("slash");
        return size;
    };
    float usual = sizeOfNext();
    monster->IsBigger = true;
    EXPECT_FLOAT_EQ(sizeOfNext(), 3 * usual);

    auto skill = monster->AttackManager->Skill = std::make_shared<Skill>(1, 1, 0, 0, SkillIndexPlayer::SkillCommon);
    skill->ManualSelectPosition = true;
    skill->VecManualSelectPosition = {1, 2, 3};
    auto aimed = GlowEvent(true, false);
    aimed.EffectDataList[0].IsManualPoint = true;
    Fire(monster, "slash", aimed);
    monster->OnAnimationExit("slash");
    // The aimed effect does not hang on the monster, and the end of the clip has not taken it
    // away: it still lies in the world at the chosen point.
    EXPECT_EQ(Glows(monster), 0u);
    EXPECT_EQ(engine::FindActive("Glow(Clone)")->Placement().Position(), Vector3(1, 2, 3));
}

TEST_F(ActorLooks, TheGlowOfABossAndOfADoorsHandleEndWithThem) {
    Define(CTableDefine::TypeDoorknobEffect, "1");
    AddRow(MonsterInfo{.Id = 1, .effectIDAlwaysShow = Glow});
    auto inUse = [&] {
        // The comma plays the frames first and returns only the count.
        return Play(15), Scene->PoolMng->Particle->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow);
    };
    auto handle = Figure();
    handle->AddDoorButtonEffect();
    // The glow is cleared before it has loaded, and must not turn up afterwards.
    handle->OnClearEffect(false);
    EXPECT_EQ(inUse(), 0) << "the handle was pressed while the glow loaded";
    handle->AddDoorButtonEffect();
    // A second call must not add a second glow.
    handle->AddDoorButtonEffect();
    EXPECT_EQ(Glows(handle), 1u);
    // Cleared before the boss enters, so that the count of 1 below is his glow alone.
    handle->OnClearEffect(false);

    auto boss = Monster({}, BrObjType::CtMonster, 1);
    EXPECT_EQ(inUse(), 1);
    boss->Host().SetActive(false);
    EXPECT_EQ(inUse(), 0);
}

TEST_F(ActorLooks, TheScreenHearsOfTheLifeOfTheTargetTheBossAndTheOwnPet) {
    RunScript(R"(
        told = ""
        local function note(name) return function(_, isBoss) told = told .. name .. (isBoss and "! " or " ") end end
        Main_MiddleTop, Main_MiddleBottom = {OnUpdateTargetHp = note("hp")}, {OnUpdateTargetMp = note("mp")}
        Main_LeftTop = {SetPetHpOut = note("pet")}
        PetManager = {IsSamePet = function(crid) return crid == pet end})");
    auto monster = Figure();
    Give("pet", monster->BaseAttribute()->CRID);
    const struct {
        bool isTarget, isBoss, isSummoned;
        float maxHealth;
        const char* told;
    } cases[] = {{false, false, false, 100, ""},
                 {false, true, false, 100, "hp! mp! "},
                 {true, true, false, 100, "hp hp! mp "},
                 {true, false, false, 0, "mp "},
                 {false, false, true, 100, "pet "}};
    for (const auto& c : cases) {
        Scene->CurrentSelectAgent = c.isTarget ? monster : nullptr;
        Scene->CurrentBossAgent = c.isBoss ? monster : nullptr;
        monster->BaseAttribute()->SecondType = MonsterSecondType(c.isSummoned ? 5 : 0);
        monster->BaseAttribute()->MaxHealth = c.maxHealth;
        monster->OnUpdateHP();
        monster->OnUpdateMP();
        // Reads and clears the record, so each case sees only its own calls.
        EXPECT_EQ(RunScript("local all = told told = '' return all"), c.told);
    }
    // The monster is still a summoned one from the last case, but its CRID is no longer that of
    // the pet.
    RunScript("pet = 0");
    EXPECT_FALSE(monster->IsMainPlayerPet());
}

TEST_F(ActorLooks, ABoxGlowsUntilItsOpeningTakesOver) {
    Define(CTableDefine::TypeBoxStarEffect, "1");
    Define(CTableDefine::TypeBoxOpenEffect, "1");
    auto box = Figure(BrObjType::Ct_ITEMBOX);
    box->OnPlayBoxEffect();
    Play(15);
    // Both defines name the same effect, so only the key tells the idle glow from that of the
    // opening.
    uint32_t idle = box->BoxEffect.Key;
    EXPECT_TRUE(Scene->ParticleMng->GetCurrentEffect(idle));
    box->PlayBoxOpenEffect();
    Play(15);
    uint32_t opening = box->BoxEffect.Key;
    EXPECT_FALSE(Scene->ParticleMng->GetCurrentEffect(idle));
    EXPECT_TRUE(Scene->ParticleMng->GetCurrentEffect(opening));
    // The release must end the opening effect too, since it loops.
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
    // The stun ends while its effect is still loading. The silence goes at once, and the effect
    // must not appear.
    monster->SetBuffEffect(stun, false);
    EXPECT_FALSE(monster->SkillMng->IsReticent);
    EXPECT_EQ(Glows(monster), 0u);

    monster->SetBuffEffect(stun, true);
    monster->SetBuffEffect(stun, true);
    // Each start of the buff adds an effect of its own, and DelEffectByBuff() has to end both, not
    // just the latest.
    EXPECT_EQ(Glows(monster), 2u);
    monster->DelEffectByBuff(5);
    EXPECT_EQ(Glows(monster), 0u);

    monster->SetBuffEffect(stun, true);
    // Here the release comes before the load is done.
    monster->ReleaseResource();
    EXPECT_EQ(Glows(monster), 0u);
}

TEST_F(ActorLooks, ThereIsOneRingAtMostAndNoneUnderTheDead) {
    auto monster = Figure();
    // Tells whether there is a ring, not how many. A second one shows itself only by staying after
    // the single call that hides it.
    auto rings = [&] {
        Play(15);
        return engine::FindActive("Glow(Clone)") || engine::FindActive("Glow") ? 1 : 0;
    };
    monster->OnSetObjectSelectEffect(CTableDefine::TypeSelectMonsterEffect);
    monster->OnSetObjectSelectEffect(CTableDefine::TypeSelectMonsterEffect);
    EXPECT_EQ(rings(), 1);
    monster->OnHideSelectEffect();
    EXPECT_EQ(rings(), 0);
    // A life of 1 is already too little for a ring.
    monster->BaseAttribute()->Health = 1;
    monster->OnSetObjectSelectEffect(CTableDefine::TypeSelectMonsterEffect);
    EXPECT_EQ(rings(), 0);
}

TEST_F(ActorLooks, AnAllyWhoIsChosenAgainAfterOneOutOfSightHasHisRing) {
    Define(CTableDefine::TypeSelectSelfEffect, "1");
    Scene->UserInfo()->PlayerSettingManager->SameScreenPlayerNum = 4;
    Hero();
    auto ally = Player();
    // The ally is the second actor, so his id is 1011, and no one has 99. Choosing 99 must end his
    // ring and forget him; were he still taken for the chosen one, the third step would bring no
    // ring.
    int id = int(ally->RoleAttribute->GlobalDBID), farAway = 99;
    for (auto [chosen, rings] : {std::pair(id, 1u), {farAway, 0u}, {id, 1u}}) {
        Scene->SelectAlliedPlayerByGlobalId(chosen);
        EXPECT_EQ(Glows(ally), rings) << chosen;
    }
}

TEST_F(ActorLooks, AMonsterFlashesAgainAfterAFlashWasCutShort) {
    auto monster = Figure();
    auto skin = SceneObject::Create("Skin", &monster->Placement())->Add<engine::SkinnedRenderer>();
    // The flash must colour a copy of the material that belongs to this monster. Others that share
    // the common one would flash with it, so it has to stay black.
    Ref<engine::Material> common = new engine::Material(engine::Shader::Find("Engine/Character"));
    skin->SetMaterial(common);
    auto flashes = [&] {
        monster->SetOutLineState(Agent::EOutLineState::TypeSelecting);
        return skin->SharedMaterial()->GetColor("_EmissionColor") == engine::Color::White;
    };
    EXPECT_TRUE(flashes());
    EXPECT_TRUE(common->GetColor("_EmissionColor") == engine::Color::Black);
    // The next flash is allowed somewhere between 8 and 16 frames after the first. After 8 the
    // colour has already faded, so the false answer means that no new flash began.
    Play(8);
    EXPECT_FALSE(flashes()) << "too soon";
    Play(8);
    EXPECT_TRUE(flashes());
    // Switched off in the middle of a flash, the monster must lose the colour and also the waiting
    // time, as it flashes right after its return.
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
    // The quality and the layer are looked at when the state is set, so the call is repeated after
    // each change.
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
        // Setting the same state twice must not add a second marker.
        npc->SetMissionStateModel();
        EXPECT_EQ(Shown(npc, "Accept").size(), step.accept) << step.state;
        EXPECT_EQ(Shown(npc, "Finish").size(), step.finish) << step.state;
    }
}

TEST_F(ActorLooks, AnExclamationMarkKeepsItsSizeAndGoesWithTheLife) {
    auto monster = Figure();
    monster->Placement().SetLocalScale({2, 2, 2});
    monster->MonsterAttribute->HudOffy = 2;
    // An empty record leaves IsShowTaskExclamation at 0, which forbids the mark.
    monster->MonsterAttribute->ModelResInfo = std::make_shared<CModelResInfo>();
    monster->DealExclamation(true, 101);
    EXPECT_TRUE(Shown(monster, "Accept").empty()) << "its model allows none";

    monster->MonsterAttribute->ModelResInfo->IsShowTaskExclamation = 1;
    monster->DealExclamation(true, 101);
    monster->DealExclamation(true, 101);
    auto marks = Shown(monster, "Accept");
    ASSERT_EQ(marks.size(), 1u);
    // The mark keeps its size of 1 in the world although its monster is scaled by 2.
    EXPECT_TRUE(marks[0]->Scale() == engine::Vector3::One);
    // The monster's own 2 plus the 0.5 of the marker's row.
    EXPECT_EQ(marks[0]->LocalPosition().y, 2.5f);
    monster->SetRoleDeath(0);
    monster->DealExclamation(true, 101);
    EXPECT_TRUE(Shown(monster, "Accept").empty()) << "the mission wants another one";
    monster->Host().SetActive(false);
    // The mark must be destroyed and not only hidden: a reference to a destroyed object turns
    // false.
    Play();
    EXPECT_FALSE(marks[0]);
}

TEST_F(ActorLooks, ScriptsReachAllOfAnActor) {
    // The hero needs ground to stand on and to find a path over, so the mesh comes first.
    engine::NavigationMesh::MakeFlat({"....", "...."});
    // Returns the first name that the script cannot find, so a failure names the missing member.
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
    end)");
    RunScript(ScriptVectors);
    auto answer = CallLua("Check", {Hero({1, 0, 1}), engine::Vector3(3, 0, 1)});
    ASSERT_TRUE(answer);
    // A turn of -360 degrees at the cast's speed of 720 takes 0.5 seconds, whatever its direction.
    // The path over flat ground has two points.
    EXPECT_EQ(engine::Value(*answer).ToText(), "0.5, 2, True");
}

TEST_F(ActorLooks, EffectsThatAreOverAreForgottenAndTheOthersEndWithTheActor) {
    auto actor = Player();
    auto request = std::make_shared<CParticleInfo>(Row<EffectInfo>(Glow));
    request->Ower = actor->Transform, request->BIsAssType = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY;
    // The actor learns of the effect through this call once it is created, and can end it only if
    // it keeps the key.
    request->HCreateAfterFun = {actor, &Agent::OnAddAirBulletEffect};
    Scene->ParticleMng->BuildParticle(request);
    ASSERT_EQ(Glows(actor), 1u);

    // Measured after the real effect has loaded, so its memory does not count.
    size_t before = HeapBytes();
    // None of these 5000 keys belongs to a running effect. The 10000 calls may add fewer than
    // 10000 bytes, so the actor cannot keep an entry for each of them.
    for (uint32_t ended = 1000; ended < 6000; ++ended) {
        actor->OnAddAirBulletEffect({}, ended, &actor->Host());
        actor->OnAddAnimEffect(std::make_shared<Agent::AnimEffectNode>(), ended, &actor->Host());
    }
    EXPECT_LT(HeapBytes(), before + 10000);
    // Clearing out the dead keys must not have lost the live one, or its effect would remain here.
    actor->DelAllBuffEffect();
    EXPECT_EQ(Glows(actor), 0u);
}
