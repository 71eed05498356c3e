/*
 * Takes particle effects from request to return to the pool in a simulated game, along with their
 * sounds, size overrides and camera shakes. Request fills in a CParticleInfo, and Build hands it
 * to the manager and steps frames until the creation callback has reported a key. The tests then
 * let time pass, stop effects by key or destroy the owner, and read the outcome from the callbacks
 * and the pool's counts. Key is shared by the requests of a test and holds the key reported last,
 * so an earlier one must be saved before the next build.
 */
#include "effects/effect_manager.h"
#include "effects/effect_slot.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/particle_update_order.h"
#include "effects/shake_manager.h"
#include "engine/audio/audio_source.h"
#include "engine/physics/collider.h"
#include "scene/cameras/camera_controller.h"
#include "tables/records/effect_info.h"
#include "tables/records/game_audio.h"
#include "tables/records/scene_camera.h"
#include "tests/support/cameras.h"
#include "tests/support/game_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "tests/support/sounds.h"
#include "tests/support/tables.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

using Bind = ENUM_ASS_OBJ_TYPE;
using Place = ENUM_SING_PLACE;
using Count = CNewSpawnPool::EResourceType;

// Manager and Pool are references taken from Scene while the members are initialized, so the
// GameShell base has to have set the scene up before that.
class Effects : public testing::Test, public GameShell {
 protected:
    Effects() {
        ExposeGame();
        auto effect = [](const std::string& name, const std::string& fields) {
            return R"({"name": ")" + name + R"(", "components": [{"class": "ParticleSystem", )" + fields + "}]}";
        };
        // Spark ends by itself after two seconds, Aura loops until something stops it, and Empty
        // has no ParticleSystem, so that building it fails.
        InstallFiles({{Pool.AssetPath + "Spark.prefab", effect("Spark", R"("Duration": 2)")},
                      {Pool.AssetPath + "Aura.prefab", effect("Aura", R"("Duration": 1, "Loops": true)")},
                      {Pool.AssetPath + "Empty.prefab", R"({"name": "Empty"})"},
                      {"AllPrefabs/Sound/bang.wav", ToneFile(9)}});
        Hero->Tag = "Player";
        Hero->Add<engine::BoxCollider>()->SetSize({1, 2, 1});
        // This is the one bone Hero has. Its height of 1.5 is where effects at SING_PLACE_HEAD are
        // expected.
        SceneObject::Create("Bip001 Head", &Hero->Placement())->Placement().SetLocalPosition({0, 1.5f, 0});
    }
    // Callers may still change the returned request before building it. Further table values, such
    // as a delay or an offset, go into the shared Row before this call.
    std::shared_ptr<CParticleInfo> Request(const std::string& name, Bind bind = Bind::ASS_OBJ_TYPE_ALLWAY,
                                           Place place = Place::SING_PLACE_HEAD) {
        Row->EffectName = name, Row->Expansion = 1;
        auto info = std::make_shared<CParticleInfo>(Row);
        info->Ower = &Hero->Placement(), info->BIsAssType = bind, info->ESingPlace = place;
        // The comma expression stores the key and answers true, which keeps the effect. Answering
        // false refuses it, and it goes back to the pool.
        info->HCreateAfterFun = [this](const engine::Value&, uint32_t key, const Ref<SceneObject>&) {
            return Key = key, true;
        };
        info->OnOverFun = [this] { ++Ended; };
        return info;
    }
    // Builds the effect, and answers with its key, or 0.
    uint32_t Build(const std::shared_ptr<CParticleInfo>& info) {
        // Cleared first, so that an effect which reports no key reads as 0 and not as the key of
        // the build before.
        Key = 0;
        Manager.BuildParticle(info);
        // Ten frames give the loading time to finish but use up just 0.01 seconds of the effect's
        // life, which the timings in the tests rely on.
        App.Step(10, 0.001f);
        return Key;
    }
    // TypeShow counts the objects in use and TypeHide the idle ones waiting to be used again.
    int InUse() { return Pool.GetAllPrefabNum(Count::TypeShow); }
    int Idle() { return Pool.GetAllPrefabNum(Count::TypeHide); }

    CParticleManager& Manager = *Scene->ParticleMng;
    CNewSpawnPool& Pool = *Scene->PoolMng->Particle;
    std::shared_ptr<EffectInfo> Row = std::make_shared<EffectInfo>();
    Ref<SceneObject> Hero = SceneObject::Create("Hero");
    uint32_t Key = 0;
    int Ended = 0;
};

}  // namespace

TEST_F(Effects, StandAtTheirPlaceAndFollowTheirOwnerAsBound) {
    // An effect can follow its owner without being its child. The left hand, for which Hero has no
    // bone, and the place past the end of the range are expected at height 0 and stay where they
    // began, as does BIRTH, though at head height.
    const struct {
        const char* tag;
        Bind bind;
        Place place;
        float height;
        bool follows, isChild;
    } cases[] = {
        {"Player", Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_HEAD, 1.5f, true, true},
        {"Monster", Bind::ASS_OBJ_TYPE_NO_ALLWAY, Place::SING_PLACE_HEAD, 1.5f, true, false},
        {"Player", Bind::ASS_OBJ_TYPE_BIRTH, Place::SING_PLACE_HEAD, 1.5f, false, false},
        {"Player", Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_HAND_L, 0, false, false},
        {"Player", Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_BODY_POS_MAX_NUM, 0, false, false},
        {"Player", Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_OVERHEAD, 2.2f, true, false},
        {"Player", Bind::ASS_OBJ_TYPE_NONE, Place::SING_PLACE_SOLE_CENTER_UP, 0.2f, false, false},
        {"Untagged", Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_OVERHEAD, 0, true, true},
        {"Untagged", Bind::ASS_OBJ_TYPE_NO_ALLWAY, Place::SING_PLACE_HEAD, 0, true, false},
    };
    // With the owner turned by 90 degrees, the offset of 1 along its own z axis points along the
    // world's x axis. That is the 1 in the expected position, and it shows that the offset turns
    // with the owner.
    Hero->Placement().SetEulerAngles({0, 90, 0});
    Row->ExcursionZ = 1;
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        Hero->Tag = c.tag;
        Hero->Placement().SetPosition({});
        auto info = Request("Aura", c.bind, c.place);
        // Replaces the 1 that Request put into the row, so the scale of 3 below must come from the
        // request itself.
        info->Expansion = 3;
        auto effect = Manager.GetCurrentEffect(Build(info));
        ASSERT_TRUE(effect);
        // The owner moves after the build: a following effect ends up at z = 5, one that stays is
        // still at z = 0.
        Hero->Placement().SetPosition({0, 0, 5});
        App.Step();
        EXPECT_LT((effect->Position() - Vector3(1, c.height, c.follows ? 5 : 0)).Length(), 1e-3f);
        EXPECT_NEAR(effect->Scale().x, 3, 1e-3f);
        EXPECT_EQ(effect->IsChildOf(&Hero->Placement()), c.isChild);
        Manager.StopParticle(Key);
    }
    // Nine cases have left a single idle object, so each stop gave it back in time for the next
    // build.
    EXPECT_EQ(Idle(), 1);
}

TEST_F(Effects, EndByTimeOrByKeyAndGoBackToThePool) {
    EXPECT_EQ(Build(Request("Spark")), 1u);
    auto aura = Request("Aura");
    // The callback asks for its own effect's removal while that effect is ending, which must not
    // end it a second time.
    aura->OnOverFun = [this] { ++Ended, Manager.RemoveElem(2); };
    EXPECT_EQ(Build(aura), 2u);
    // The Spark has lived 0.01 + 0.01 + 1.9 = 1.92 of its 2 seconds here. The next 0.2 take it
    // past the end.
    App.Step(1.9f);
    EXPECT_EQ(Ended, 0);
    App.Step(0.2f);
    EXPECT_EQ(Ended, 1);
    EXPECT_FALSE(Manager.GetCurrentEffect(1));

    Manager.StopParticle(2);
    // A repeated stop is ignored: one end for the Spark and one for the Aura make 2.
    Manager.StopParticle(2);
    EXPECT_EQ(Ended, 2);
    // The callback has already run, but the key can still be looked up until the next step.
    EXPECT_TRUE(Manager.GetCurrentEffect(2));
    App.Step();
    EXPECT_FALSE(Manager.GetCurrentEffect(2));
    EXPECT_EQ(Idle(), 2);
}

TEST_F(Effects, AnEndedKeyDoesNotEndTheNextEffectOnItsObject) {
    uint32_t old = Build(Request("Spark"));
    App.Step(1.9f);
    Manager.StopParticle(old);
    Manager.BuildParticle(Request("Spark"));
    // The old key must not detach the new effect, which is checked below by its parent still being
    // Hero.
    Manager.SetNewParent(old);
    // The old effect would have ended at 2 seconds, and this step reaches 1.91 + 0.5 = 2.41. A
    // timer left over from it would end the new Spark and raise Ended to 2.
    App.Step(0.5f);
    EXPECT_EQ(Ended, 1);
    EXPECT_TRUE(Manager.GetCurrentEffect(Key)->IsChildOf(&Hero->Placement()));
    Manager.SetNewParent(Key);
    EXPECT_EQ(Manager.GetCurrentEffect(Key)->Parent(), Manager.TransformParent());
}

TEST_F(Effects, AreHiddenAndShownWithTheirOwner) {
    // Hiding is a matter of layers: index 2 is now "NotRender", and Hero is moved to it and back.
    App.SetLayers({"Default", "Player", "NotRender"});
    constexpr int seen = 1, hidden = 2;
    const std::pair<Bind, Place> cases[] = {{Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_HEAD},
                                            {Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_OVERHEAD},
                                            {Bind::ASS_OBJ_TYPE_ALLWAY, Place::SING_PLACE_SOLE_CENTER},
                                            {Bind::ASS_OBJ_TYPE_NO_ALLWAY, Place::SING_PLACE_HEAD}};
    for (bool beginsHidden : {false, true}) {
        for (auto [bind, place] : cases) {
            SCOPED_TRACE(engine::Format("{0} at {1}, hidden first: {2}", bind, place, beginsHidden));
            Hero->SetLayerOfAll(beginsHidden ? hidden : seen);
            auto effect = Manager.GetCurrentEffect(Build(Request("Aura", bind, place)));
            ASSERT_TRUE(effect);
            // The sequence goes through both changes, from hidden to seen and back, whichever
            // layer the owner had when the effect was built.
            for (int layer : {hidden, seen, hidden}) {
                Hero->SetLayerOfAll(layer);
                App.Step();
                // Compares just whether both are hidden, since a visible effect need not be on its
                // owner's layer.
                EXPECT_EQ(effect->Host().Layer() == hidden, layer == hidden);
            }
            Manager.StopParticle(Key);
        }
    }
}

TEST_F(Effects, StayWhereTheyAreOnceDetached) {
    for (Bind bind : {Bind::ASS_OBJ_TYPE_ALLWAY, Bind::ASS_OBJ_TYPE_NO_ALLWAY}) {
        auto effect = Manager.GetCurrentEffect(Build(Request("Aura", bind)));
        Vector3 place = effect->Position();
        Manager.SetNewParent(Key);
        Hero->Placement().SetPosition(Hero->Placement().Position() + Vector3(0, 0, 5));
        App.Step(2);
        EXPECT_EQ(effect->Position(), place);
    }
    // Both Auras are detached by now, so the end of their former owner must leave them in use.
    engine::DestroyNow(Hero);
    App.Step(2);
    EXPECT_EQ(InUse(), 2);
}

TEST_F(Effects, AnEndCallbackMayAskForTheNextEffect) {
    auto first = Request("Spark");
    // The new request arrives while the manager is still ending the first effect. It must get key
    // 2 and be the one object in use afterwards.
    first->OnOverFun = [this] { Manager.BuildParticle(Request("Spark")); };
    Build(first);
    App.Step(2.0f);
    EXPECT_TRUE(Manager.GetCurrentEffect(2));
    EXPECT_EQ(InUse(), 1);
}

TEST_F(Effects, EndWithTheirOwnerAlsoWhileTheyLoad) {
    Build(Request("Aura", Bind::ASS_OBJ_TYPE_NO_ALLWAY));
    Build(Request("Aura"));
    // Not followed by a step, so this Spark is still loading when its owner is destroyed.
    Manager.BuildParticle(Request("Spark"));
    engine::DestroyNow(Hero);
    App.Step(10);
    // Key stays at 2 because the Spark never reached its creation callback. Its end is reported
    // all the same: two Auras and one Spark make 3.
    EXPECT_EQ(Key, 2u);
    EXPECT_EQ(Ended, 3);
    EXPECT_EQ(InUse(), 0);
    EXPECT_EQ(Idle(), 2);
}

TEST_F(Effects, AShortEffectPlaysOutWhereItsOwnerWasDestroyed) {
    auto spark = Manager.GetCurrentEffect(Build(Request("Spark", Bind::ASS_OBJ_TYPE_NO_ALLWAY)));
    Vector3 place = spark->Position();
    engine::DestroyNow(Hero);
    // At 1.51 of 2 seconds the Spark still plays, without its owner. The next second takes it past
    // its end and back to the pool. A looping Aura with the same binding ends with its owner
    // instead.
    App.Step(1.5f);
    EXPECT_EQ(InUse(), 1);
    EXPECT_EQ(spark->Position(), place);
    App.Step(1.0f);
    EXPECT_EQ(Ended, 1);
    EXPECT_EQ(Idle(), 1);
}

TEST_F(Effects, AnEffectGoesBackAtOnceWhenItsRequesterIsGone) {
    auto info = Request("Aura");
    auto asker = SceneObject::Create("Asker");
    // The callback is bound to the asker, which is destroyed before the build, so nobody is left
    // to accept the effect. It counts as ended and its object is given back.
    info->HCreateAfterFun = {asker, [](const engine::Value&, uint32_t, const Ref<SceneObject>&) { return true; }};
    engine::DestroyNow(asker);
    Build(info);
    EXPECT_EQ(Ended, 1);
    EXPECT_EQ(InUse(), 0);
}

TEST_F(Effects, ASlotShowsTheEffectThatItsOwnerAskedForLast) {
    auto owner = SceneObject::Create("Owner");
    EffectSlot slot(owner.get());
    auto show = [&](const std::shared_ptr<CParticleInfo>& request) {
        slot.Show(request);
        App.Step(10, 0.001f);
        return slot.Key;
    };
    // No step follows, so this request is still loading when the Aura replaces it, and one object
    // must be in use, not two.
    slot.Show(Request("Spark"));
    uint32_t aura = show(Request("Aura"));
    EXPECT_TRUE(Manager.GetCurrentEffect(aura));
    EXPECT_EQ(InUse(), 1);
    uint32_t spark = show(Request("Spark"));
    EXPECT_TRUE(!Manager.GetCurrentEffect(aura) && Manager.GetCurrentEffect(spark));

    auto refused = Request("Aura");
    refused->HCreateAfterFun = [](const engine::Value&, uint32_t, const Ref<SceneObject>&) { return false; };
    // A refused effect leaves the slot with key 0. The Spark shown before it has ended too, so
    // nothing is in use.
    EXPECT_EQ(show(refused), 0u);
    EXPECT_EQ(InUse(), 0);
    show(Request("Aura"));
    slot.End();
    EXPECT_EQ(InUse(), 0);

    engine::DestroyNow(owner);
    // The slot outlives its owner here, and must then show nothing and keep no key.
    EXPECT_EQ(show(Request("Aura")), 0u);
    EXPECT_EQ(InUse(), 0);
}

TEST_F(Effects, ClearingCallsNoEndCallbacksAndReusesNoKeys) {
    Build(Request("Aura"));
    Manager.BuildParticle(Request("Spark"));
    Manager.ClearData();
    App.Step(10);
    EXPECT_EQ(Ended, 0);
    EXPECT_EQ(InUse(), 0);
    // The first Aura had key 1 and the Spark, cleared while loading, took none. Numbering goes on
    // after ClearData, so an old key cannot name a new effect.
    EXPECT_EQ(Build(Request("Aura")), 2u);
}

TEST_F(Effects, TheirNumberIsCappedExceptForThePlayersOwnAndIdleOnes) {
    // Asked before the table has an entry for the cap, so this is the default.
    EXPECT_EQ(CParticleManager().GetMaxNum(), 30);
    Define(CTableDefine::TypeShowEffectNumInScreen, "2");
    // Leaves an idle Spark in the pool for the last check, and uses up key 1.
    Manager.StopParticle(Build(Request("Spark")));
    // Effects that fail take neither a key nor a place.
    LogRecorder errors;
    for (const char* name : {"Empty", "Empty", "Nowhere"}) EXPECT_EQ(Build(Request(name)), 0u);
    EXPECT_TRUE(errors.Has(":::no component ParticleSystem::::"));
    EXPECT_EQ(Build(Request("Aura")), 2u);
    EXPECT_EQ(Build(Request("Aura")), 3u);
    // Keys 2 and 3 fill the cap of 2, so the third Aura is turned away. The player's own effect
    // still gets in as key 4.
    EXPECT_EQ(Build(Request("Aura")), 0u);
    auto own = Request("Aura");
    own->MainPlayerTrigger = true;
    EXPECT_EQ(Build(own), 4u);
    // Three effects are in use, above the cap, but the idle Spark can be used again without making
    // a new object.
    EXPECT_EQ(Build(Request("Spark")), 5u);
}

TEST_F(Effects, InPanelsHangBelowTheirOwnerAndInTheSceneEndByThemselves) {
    LogRecorder errors;
    auto inPanel = Request("Aura");
    // In a panel Inipos is the local position, and the expansion of 5 is ignored: the local scale
    // stays 1.
    inPanel->createType = CParticleInfo::CREATETYPE::UIEFFECT, inPanel->Inipos = {1, 2, 0}, inPanel->Expansion = 5;
    auto effect = Manager.GetCurrentEffect(Build(inPanel));
    EXPECT_EQ(effect, Hero->Placement().Find("Aura"));
    EXPECT_EQ(effect->LocalPosition(), Vector3(1, 2, 0));
    EXPECT_EQ(effect->LocalScale(), Vector3::One);
    inPanel->Ower = nullptr;
    EXPECT_EQ(Build(inPanel), 0u);
    EXPECT_TRUE(errors.Has("UI Particle Effect must be set parent object!!"));

    auto inScene = Request("Spark");
    inScene->createType = CParticleInfo::CREATETYPE::SCENEEFFECT;
    // Build answers 0 although the effect is running, as the next line shows. The caller gets no
    // key to stop it with, so it has to end by itself.
    EXPECT_EQ(Build(inScene), 0u);
    EXPECT_TRUE(Manager.TransformParent()->Child(0)->Host().Active());
    EXPECT_EQ(Build(Request("Aura")), 4u);
    // The scene effect gives its place under the cap back when it is over.
    EXPECT_EQ(InUse(), 3);
    // Four seconds are more than the Spark's two, so the two Auras remain.
    App.Step(40, 0.1f);
    EXPECT_EQ(InUse(), 2);
}

TEST_F(Effects, GetTheirOwnDrawingOrderBackAfterAPanel) {
    auto orderOf = [&] { return Manager.GetCurrentEffect(Key)->Host().Get<engine::ParticleSystem>()->SortingOrder; };
    Build(Request("Aura"));
    // The order is changed on a pooled object. If it were not restored, the next Aura built from
    // that object would still draw at 100.
    Manager.GetCurrentEffect(Key)->Host().Add<CParticleUpdateOrder>()->SetStartSortingOrder(100);
    EXPECT_EQ(orderOf(), 100);
    Manager.StopParticle(Key);
    Build(Request("Aura"));
    EXPECT_EQ(orderOf(), 0);
}

TEST_F(Effects, TheirSoundPlaysAfterItsDelayWhereTheyStand) {
    CGameAudio sound{};
    sound.Key = 5, sound.MusicType = 2, sound.Music1 = "Sound/bang";
    sound.OverlapNum = 9, sound.AudioStrength = sound.PlayProbability = 100;
    AddRow(sound);
    Row->PlayMusic = 5, Row->Delay = 30;
    // A reference to the live list, so the checks below see the sources that exist at that moment.
    const auto& playing = engine::Single<engine::Live<engine::AudioSource>>().List();
    Build(Request("Aura"));
    Build(Request("Spark"));
    // The two builds took 20 frames of a millisecond each, which add almost nothing to the wait,
    // so the delay of 30 is not over after 27 more.
    App.Step(27);
    EXPECT_TRUE(playing.empty());
    App.Step(60);
    ASSERT_EQ(playing.size(), 1u);
    EXPECT_EQ(playing.begin()->second->Placement().Position(), Vector3(0, 1.5f, 0));
}

TEST_F(Effects, TheSoundOfADestroyedEffectPlaysOutAndIsTakenAway) {
    CGameAudio sound{};
    sound.Key = 5, sound.MusicType = 2, sound.Music1 = "Sound/bang";
    sound.OverlapNum = 9, sound.AudioStrength = sound.PlayProbability = 100;
    AddRow(sound);
    Row->PlayMusic = 5, Row->Delay = 1;
    // The sound lasts nine seconds.
    for (auto [seconds, holders] : {std::pair(3, 1), {10, 2}, {3, 1}}) {
        Build(Request("Spark"));
        // The first sound is about three seconds old in the second round, hence two holders. Ten
        // more seconds outlast both nine-second sounds, so the third round finds just its own.
        EXPECT_EQ(engine::FindActive("AllEffectAudio")->Placement().ChildCount(), holders);
        App.Step(30 * seconds);
        // Clears the pool while the first sound is still playing, so a sound has to last without
        // its effect's object.
        Pool.ClearReleaseObject();
    }
}

TEST_F(Effects, AModelOverridesSizeAndOffsetAndTheFirstRowWins) {
    LogRecorder errors;
    AddRow(CEffectExtensions{.Id = 1, .EffectId = 500, .ModelId = 20, .Scale = 2, .PosX = 0, .PosY = 4, .PosZ = 0});
    AddRow(CEffectExtensions{.Id = 2, .EffectId = 500, .ModelId = 20, .Scale = 3, .PosX = 0, .PosY = 0, .PosZ = 0});
    // Both rows are for effect 500 and model 20. The second is reported by its Id and dropped,
    // which leaves scale 2 and height 4.
    Scene->EffectManager->OnInitAuctionData();
    EXPECT_TRUE(errors.Has("Id为：2的数据"));
    Row->Id = 500;
    for (int model : {20, 21}) {
        auto info = Request("Spark");
        info->OwerModelId = model;
        info->SetEffectExtensionInfo();
        // Model 21 has no row and keeps the expansion of 1 from Row, with no offset.
        EXPECT_EQ(info->Expansion, model == 20 ? 2 : 1);
        EXPECT_EQ(info->PosOffset.y, model == 20 ? 4 : 0);
    }
}

TEST_F(Effects, AnUnknownShakeLeavesTheCameraFollowing) {
    for (auto [id, type] : {std::pair(7, 2), {3, 1}, {9, 2}}) {
        AddRow(CshakeInfo{.Id = id, .TypeID = type, .Time = 1, .Frequency = 10, .Swing = 1});
    }
    CShakeManager& shakes = *Scene->UserInfo()->GetShakeManager;
    shakes.InitShakeData();
    ASSERT_EQ(shakes.GetShakeDataByTypeID(2)->size(), 2u);
    // Type 2 has the rows 7 and 9, kept in this order. Row 3 belongs to type 1.
    EXPECT_EQ(shakes.GetShakeDataByTypeID(2)->back()->Id, 9);

    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    // No row has type 5, so the camera must go on following. Type 2 exists, and its shake stops
    // the following.
    shakes.SetCameraShakeData(5, false);
    EXPECT_TRUE(camera->Get<CameraController>()->CameraIsMove);
    shakes.SetCameraShakeData(2, false);
    EXPECT_FALSE(camera->Get<CameraController>()->CameraIsMove);
}
