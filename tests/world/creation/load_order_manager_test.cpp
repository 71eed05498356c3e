/*
 * Checks which table rows a pass puts into the scene's preload queue, and that the queue turns
 * them into parked pool instances. Tests fill the tables, then Pass empties the queue, starts a
 * pass for scene 5 and returns the queued keys; stepping the app does the building. Rows of map
 * 65000 count for all scenes, others for their own map. The manager remembers earlier passes, so
 * their order within a test matters.
 */
#include "world/creation/load_order_manager.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "tables/records/effect_info.h"
#include "tables/records/filmdata_info.h"
#include "tables/records/load_order_info.h"
#include "tables/records/model_res_info.h"
#include "tests/support/game_shell.h"
#include "tests/support/tables.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"

using Kind = CLoadOrderManager::ELoadResourceType;
using Preloads = CSceneResourceLoad::ELoadType;

namespace {

class LoadOrderManager : public testing::Test, protected GameShell {
 protected:
    LoadOrderManager() {
        // Group 70 names model 20001 twice. A row of type RESOURCES_TYPE_MODELRE with the number
        // 70 is replaced by the members of the group, and the repeated model must be queued once
        // only.
        AddGroup(1, 70, RESOURCES_TYPE_NPC, 20001);
        AddGroup(2, 70, RESOURCES_TYPE_NPC, 20002);
        AddGroup(3, 70, RESOURCES_TYPE_NPC, 20001);
    }

    // With the defaults, a row is held back by neither class, platform nor memory. This member
    // hides the free function of the same name, hence the :: where the finished row is handed
    // over.
    void AddRow(int id, int scene, int type, int num, int occupation = 10000, int platform = 100, int memory = 0) {
        CLoadOrderInfo row;
        row.Id = id;
        row.Mapdate = uint16_t(scene);
        row.Type = uint8_t(type);
        row.Num = num;
        row.Occupation = occupation;
        row.Platform = uint16_t(platform);
        row.Memory = uint16_t(memory);
        ::AddRow(row);
    }
    static void AddGroup(int id, int group, int type, int num) {
        CResGroup row;
        row.Id = id;
        row.Sort = group;
        row.Type = uint8_t(type);
        row.Num = num;
        ::AddRow(row);
    }
    // The keys of what a pass queues, and a dot when it calls back at once.
    std::string Pass(Kind common, Kind scene) {
        // Without this, items left from the pass before would appear among the keys of this one.
        Queue->ClearLoadResource(Preloads::TypeAdvancedLoadResource);
        std::string keys;
        Manager->OnSetResourcesData(
            5, [&] { keys += "."; }, common, scene);
        // A key is the row's id and the number to load, as in 7|22. A row that stands for a group
        // gives several keys with the same id.
        for (const auto& [key, item] : Queue->GetResourceData(Preloads::TypeAdvancedLoadResource)) keys += key + " ";
        return keys;
    }

    // GameShell is a base class, so Scene exists before these two members are initialized from it.
    std::shared_ptr<CLoadOrderManager> Manager = Scene->LoadOrderMng();
    engine::Ref<CSceneResourceLoad> Queue = Scene->GetSceneResLoadMng();
};

}  // namespace

TEST_F(LoadOrderManager, APassQueuesWhatTheTablesSay) {
    AddRow(1, 65000, RESOURCES_TYPE_PANELNAME, 11);
    AddRow(2, 65000, RESOURCES_TYPE_EFFECTS, 12);
    AddRow(3, 65000, RESOURCES_TYPE_EFFECTS, 13, 4);            // of another class
    AddRow(4, 65000, RESOURCES_TYPE_EFFECTS, 14, 10000, 2);     // of another platform
    AddRow(5, 65000, RESOURCES_TYPE_EFFECTS, 15, 10000, 1, 4);  // too much for the device
    AddRow(6, 5, RESOURCES_TYPE_PLOT, 21);
    AddRow(7, 5, RESOURCES_TYPE_EFFECTS, 22);
    AddRow(8, 5, RESOURCES_TYPE_MODELRE, 70);
    AddRow(9, 6, RESOURCES_TYPE_EFFECTS, 23);
    engine::Single<engine::Device>().MemoryMegabytes = 2048;

    // The plot kind takes row 6 alone, the other-resource kind takes rows 7 and 8, and the
    // all-resource kind takes the three together. Row 9 belongs to map 6 and stays out of them
    // all.
    const struct {
        Kind common, scene;
        const char* keys;
    } cases[] = {
        {Kind::TypeNone, Kind::TypeSceneAllResource, "6|21 7|22 8|20001 8|20002 "},
        {Kind::TypeCommonUI, Kind::TypeScenePlot, "1|11 6|21 "},
        {Kind::TypeCommonOtherResource, Kind::TypeSceneOtherResource, "2|12 7|22 8|20001 8|20002 "},
        // The third pass that asks for what all scenes share gets nothing.
        {Kind::TypeCommonUI, Kind::TypeScenePlot, "6|21 "},
    };
    // The cases share one manager and must run in this order: the last one gets no 1|11 because
    // the two before it have already asked for shared rows.
    for (const auto& c : cases) EXPECT_EQ(Pass(c.common, c.scene), c.keys);

    // Setting the role opens the shared rows again, and row 3, which is kept for occupation 4, now
    // passes too.
    Manager->SetRoleInfo(1, 4);
    EXPECT_EQ(Pass(Kind::TypeCommonOtherResource, Kind::TypeScenePlot), "2|12 3|13 6|21 ");
}

TEST_F(LoadOrderManager, APassWithNothingToCreateEndsAtOnce) {
    AddRow(1, 6, RESOURCES_TYPE_EFFECTS, 11);
    // The only row is for map 6, while the pass is for 5. No item will ever finish and trigger the
    // callback later, so the call itself has to run it.
    EXPECT_EQ(Pass(Kind::TypeNone, Kind::TypeSceneAllResource), ".");
}

TEST_F(LoadOrderManager, ThePreloadsLieReadyInThePools) {
    Install({"AllPrefabs/Effect/Fire", "AllPrefabs/Npc/Wolf", "AllPrefabs/Npc/Hero", "AllPrefabs/Plot/A/A",
             "AllPrefabs/Other/Bullet/Ball", "AllPrefabs/Item/Chest"});
    // A bullet row does not name its template: its number 9 leads to this constant, whose text
    // does.
    Define(9, "Ball");
    EffectInfo effect;
    effect.Id = 1;
    effect.EffectName = "Fire";
    ::AddRow(effect);
    for (auto [id, name] : {std::pair(7, "Hero"), std::pair(8, "Chest"), std::pair(20001, "Wolf")}) {
        CModelResInfo model;
        model.ModelID = id;
        model.ResourceName = name;
        ::AddRow(model);
    }
    CFilmres clip;
    clip.ID = 3;
    // The last part of the clip name is repeated to find the template, so Plot/A leads to
    // AllPrefabs/Plot/A/A.
    clip.PlotClipName = "Plot/A";
    ::AddRow(clip);
    AddRow(1, 65000, RESOURCES_TYPE_EFFECTS, 1);
    // The row's type does not settle the pool: this model ends in Npc although the row says
    // player, and model 7 below ends in Player although its row says NPC.
    AddRow(2, 5, RESOURCES_TYPE_PLAYER, 20001);
    AddRow(3, 5, RESOURCES_TYPE_NPC, 7);
    AddRow(4, 5, RESOURCES_TYPE_PLOT, 3);
    AddRow(5, 5, RESOURCES_TYPE_EFFECTS, 404);
    AddRow(6, 5, RESOURCES_TYPE_BULLET, 9);
    AddRow(7, 5, RESOURCES_TYPE_ITEM, 8);
    Pass(Kind::TypeCommonOtherResource, Kind::TypeSceneAllResource);
    Queue->SetLoadSpeed(CSceneResourceLoad::ELoadSpeedLevel::TypeVeryHight);
    // Thirty steps are enough to build the six that exist, yet too few for the queue to give up
    // row 5, which the last check relies on.
    App.Step(30);

    const struct {
        CPoolManage::Pool pool;
        const char* name;
        const char* parked;
    } cases[] = {{Scene->PoolMng->Particle, "Fire", "Effect/Fire"}, {Scene->PoolMng->Npc, "Wolf", "NPC/Wolf"},
                 {Scene->PoolMng->Player, "Hero", "Player/Hero"},   {Scene->PoolMng->Bullet, "Ball", "Bullet/Ball"},
                 {Scene->PoolMng->SpdItem, "Chest", "Item/Chest"},  {Scene->PoolMng->Plot, "Plot/A/A", "Plot/A"}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.pool->GetCurrentPrefabNum(c.name, CNewSpawnPool::EResourceType::TypeHide), 1) << c.name;
        EXPECT_TRUE(Ioo::Manager()->Find(std::string("BeforeHandObject/") + c.parked)) << c.parked;
    }
    // Fire came from a row of map 65000 and Wolf from one of map 5, so only Fire counts as shared.
    EXPECT_TRUE(Manager->IsShareResources("Fire"));
    EXPECT_FALSE(Manager->IsShareResources("Wolf"));
    // The row without an effect is given up after a while.
    EXPECT_EQ(Queue->GetResourceData(Preloads::TypeAdvancedLoadResource).Count(), 1);
}
