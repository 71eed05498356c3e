/*
 * Checks how pools build instances from templates, take them back, hand them out again and destroy
 * them. BuildObj answers through a callback: within the call if the pool has an idle instance or
 * still holds the template, otherwise after some steps of the app. ReleaseObj hides an instance
 * for later use. An engine::Ref turns false once its object is destroyed, which may take until a
 * later frame, so tests often step the app before they look.
 */
#include "world/creation/new_spawn_pool.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/members/type_of.h"
#include "engine/rendering/renderer.h"
#include "tests/support/game_shell.h"
#include "tests/support/scripts.h"
#include "world/creation/load_order_manager.h"
#include "world/creation/pool_manage.h"
#include "world/role_attribute.h"

using engine::Ref;
using engine::SceneObject;
using Idle = CNewSpawnPool::EResourceType;

namespace {

class SpawnPool : public testing::Test, protected GameShell {
 protected:
    SpawnPool() {
        Pools = Scene->PoolMng;
        Install({"AllPrefabs/Effect/Fire", "AllPrefabs/Npc/Hero"});
    }

    // The instance arrives in `Latest`.
    void Build(CNewSpawnPool& pool, const std::string& name, const engine::Value& value = {}) {
        pool.BuildObj(name,
                      [this](const Ref<engine::Object>& built, const engine::Value&) {
                          // The cast leaves null if nothing was built. Answers is counted all the
                          // same, which tells a failed build from one that was never answered.
                          Latest = dynamic_cast<SceneObject*>(built.get());
                          ++Answers;
                      },
                      value, {1, 2, 3});
    }
    Ref<SceneObject> BuildAtOnce(CNewSpawnPool& pool, const std::string& name, const engine::Value& value = {}) {
        Build(pool, name, value);
        // An idle instance is already here; otherwise the template gets ten steps to load. Latest
        // must be empty beforehand, and the exchange empties it again, or the next build would
        // seem answered at once.
        if (!Latest) App.Step(10);
        return std::exchange(Latest, nullptr);
    }

    std::shared_ptr<CPoolManage> Pools;
    Ref<SceneObject> Latest;
    int Answers = 0;
};

}  // namespace

TEST_F(SpawnPool, HandsOutAnIdleInstanceAgain) {
    CNewSpawnPool& effects = *Pools->Particle;
    Build(effects, "Fire");
    // The second request comes while the template is still loading; both must be answered with an
    // instance of their own.
    Build(effects, "Fire");
    App.Step(10);
    EXPECT_EQ(Answers, 2);
    EXPECT_EQ(effects.GetCurrentPrefabNum("Fire", Idle::TypeShow), 2);

    Ref<SceneObject> fire = Latest;
    effects.ReleaseObj(fire);
    // Giving the same instance back twice must count once: one idle and one in use, as the numbers
    // below say.
    effects.ReleaseObj(fire);
    EXPECT_FALSE(fire->Active());
    EXPECT_EQ(fire->Placement().Parent()->Name(), "Effect");
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeShow), 1);
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeHide), 1);
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeAll), 2);

    // Latest still holds this very instance, so without the reset the comparison below would pass
    // even if the pool never answered.
    Latest = nullptr;
    Build(effects, "Fire");
    EXPECT_EQ(Latest, fire);
    EXPECT_TRUE(fire->Active());
    EXPECT_EQ(fire->Placement().Position(), (engine::Vector3{1, 2, 3}));
    EXPECT_EQ(fire->Placement().Scale(), (engine::Vector3{1, 1, 1}));
}

TEST_F(SpawnPool, TellsThatThereIsNoSuchTemplate) {
    auto manifest = std::make_shared<CAssetManifest>();
    // The bundle can be loaded, but it holds text and not an object, so the build must answer once
    // and with null.
    AddTextBundle(*manifest, "allprefabs_effect_text", "no template");
    Assets->SaveAssetData(manifest, nullptr);
    EXPECT_FALSE(BuildAtOnce(*Pools->Particle, "text"));
    EXPECT_EQ(Answers, 1);
}

TEST_F(SpawnPool, APlayerGetsItsOwnModelBack) {
    CNewSpawnPool& players = *Pools->Player;
    std::vector<Ref<SceneObject>> models;
    for (int i = 0; i < 3; ++i) models.push_back(BuildAtOnce(players, "Hero"));
    for (int i = 0; i < 3; ++i) {
        // The pool finds a player's former model by the id behind the colons in the name.
        models[size_t(i)]->Name = "Player::::" + std::to_string(i);
        players.ReleaseObj(models[size_t(i)]);
    }
    auto role = std::make_shared<RoleAttribute>();
    role->GlobalDBID = 1;
    // Id 1 picks Player::::1 out of three idle models. When the same id asks again, its own model
    // is in use, and it gets another idle one rather than a new one; a request without a role
    // takes what is left.
    EXPECT_EQ(BuildAtOnce(players, "Hero", role), models[1]);
    EXPECT_EQ(BuildAtOnce(players, "Hero", role), models[2]);
    EXPECT_EQ(BuildAtOnce(players, "Hero"), models[0]);
}

TEST_F(SpawnPool, TheCallbackMayGiveTheInstanceBack) {
    CNewSpawnPool& effects = *Pools->Particle;
    auto giveBack = [&](const Ref<engine::Object>& built, const engine::Value&) {
        effects.ReleaseObj(static_cast<SceneObject*>(built.get()));
    };
    // The release runs inside the build, so the pool must have noted the instance as handed out
    // before it calls back. Otherwise it would end up counted as in use.
    effects.BuildObj("Fire", giveBack, nullptr);
    App.Step(10);
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeShow), 0);
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeHide), 1);
}

TEST_F(SpawnPool, DestroyingAnInstanceEndsThePoolOfItsTemplate) {
    CNewSpawnPool& effects = *Pools->Particle;
    auto first = BuildAtOnce(effects, "Fire"), second = BuildAtOnce(effects, "Fire"),
         idle = BuildAtOnce(effects, "Fire");
    effects.ReleaseObj(idle);
    // This takes the idle instance along, since it belongs to the same template, but spares the
    // second one, which is still in use.
    effects.DestroyObject(first, false);
    App.Step();
    EXPECT_FALSE(first);
    EXPECT_FALSE(idle);
    EXPECT_TRUE(second);
    // The instance is not kept: without its pool, it could never be handed out again.
    effects.ReleaseObj(second);
    App.Step();
    EXPECT_FALSE(second);
    // The name is not barred for good: the template is simply loaded again.
    EXPECT_TRUE(BuildAtOnce(effects, "Fire"));
}

TEST_F(SpawnPool, KeepsTheTemplatesThatAllScenesShare) {
    auto preload = std::make_shared<CHandleParam>();
    preload->AssetName = "Fire";
    // The 65000 is the map that stands for all scenes. Reporting this preload as finished marks
    // Fire as shared.
    preload->SystemObj = std::make_shared<CloadInfo>(CloadInfo{1, 65000, 2, 1});
    Scene->LoadOrderMng()->CreateResourcesFinish(nullptr, preload);
    for (bool whole : {false, true}) {
        auto fire = BuildAtOnce(*Pools->Particle, "Fire");
        Pools->Shutdown(whole);
        App.Step();
        EXPECT_FALSE(fire);
        Build(*Pools->Particle, "Fire");
        // No step lies between the build and this check, so an answer proves that the template was
        // still held. Shutdown(false) keeps it and Shutdown(true) drops it, while the instances go
        // both times.
        EXPECT_EQ(bool(Latest), !whole);
        Latest = nullptr;
    }
}

TEST_F(SpawnPool, TwoPoolsMayShareAFolder) {
    CNewSpawnPool &monsters = *Pools->Npc, &players = *Pools->Player;
    auto idle = BuildAtOnce(monsters, "Hero"), player = BuildAtOnce(players, "Hero");
    monsters.ReleaseObj(idle);
    // Both pools take Hero from AllPrefabs/Npc, so this also ends the template that the monsters
    // were built from. The Npc pool has to build afresh instead of handing out its idle instance.
    players.DestroyObject(player, true);
    EXPECT_TRUE(BuildAtOnce(monsters, "Hero"));
    App.Step();
    // The idle instance was made of a template that is gone.
    EXPECT_FALSE(idle);
}

TEST_F(SpawnPool, ClearsOneIdleInstanceInAFrame) {
    CNewSpawnPool& effects = *Pools->Particle;
    std::vector<Ref<SceneObject>> fires;
    for (int i = 0; i < 4; ++i) fires.push_back(BuildAtOnce(effects, "Fire"));
    auto left = [&] { return std::count_if(fires.begin(), fires.end(), [](const auto& fire) { return bool(fire); }); };
    for (int i = 0; i < 3; ++i) effects.ReleaseObj(fires[size_t(i)]);

    // Nothing is cleared while the player is not in the world, nor on a device with much memory.
    int& memory = engine::Single<engine::Device>().MemoryMegabytes;
    memory = 2048;
    Pools->UpdateReleasePool(false);
    memory = 2049;
    // Zero makes the clearing due, so only the memory can hold it back: 2049 megabytes keep the
    // three idle instances, and 2048 give them up.
    Pools->m_fCurrentPoolLeaveTime = 0;
    Pools->UpdateReleasePool(true);
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeHide), 3);
    memory = 2048;
    Pools->m_fCurrentPoolLeaveTime = 0;
    Pools->UpdateReleasePool(true);
    EXPECT_EQ(effects.GetAllPrefabNum(Idle::TypeHide), 0);
    EXPECT_EQ(Pools->m_fCurrentPoolLeaveTime, 60);

    App.Step();
    // All three left the idle count together, but they are destroyed in turn: two are gone by now,
    // and the third remains beside the one in use.
    EXPECT_EQ(left(), 2);
    effects.ReleaseObj(fires[3]);
    // This destroys one more without waiting for a frame; the next step takes the last.
    effects.ClearReleaseObject();
    EXPECT_EQ(left(), 1);
    App.Step();
    EXPECT_EQ(left(), 0);
}

TEST_F(SpawnPool, ScriptsBuildAndGiveBack) {
    // The names are global on purpose: the callback runs during the steps below, and the second
    // script reads what it stored.
    RunScript(R"(
        pools = Ioo.SceneManager.PoolMng
        pools.Particle:BuildObj('Fire', function(built, value) instance, answer = built, value end, 5)
    )");
    App.Step(10);
    EXPECT_EQ(RunScript(R"(
        local inUse = pools.Particle:GetAllPrefabNum(1)
        pools.Particle:ReleaseObj(instance)
        return instance.Name, answer, inUse, pools.Particle:GetAllPrefabNum(1)
    )"),
              "Fire(Clone), 5, 1, 0");
}

TEST_F(SpawnPool, ForgetsInstancesThatWereDestroyedWithTheirOwners) {
    BuildAtOnce(*Pools->Npc, "Hero");
    // Dropping the reference returned above did not destroy the first instance, so it still
    // counts. This one is destroyed without telling the pool, which has to strike it off when the
    // clearing is next due.
    engine::DestroyNow(BuildAtOnce(*Pools->Npc, "Hero"));
    Pools->m_fCurrentPoolLeaveTime = 0;
    App.Step();
    EXPECT_EQ(Pools->Npc->HandedOutCount(), 1u);
}

TEST_F(SpawnPool, MeshesOfADestroyedInstanceGoWithinTheScene) {
    // With this much memory idle instances are kept, but the mesh must still go, because the
    // renderer that owns it has been destroyed.
    engine::Single<engine::Device>().MemoryMegabytes = 8192;
    auto hero = BuildAtOnce(*Pools->Player, "Hero");
    Ref<engine::Mesh> merged = new engine::Mesh();
    merged->Owner = hero->Add<engine::SkinnedRenderer>();
    engine::DestroyNow(hero);
    Pools->m_fCurrentPoolLeaveTime = 0;
    Pools->UpdateReleasePool(true);
    EXPECT_FALSE(merged);
}
