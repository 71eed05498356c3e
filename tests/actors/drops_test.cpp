/*
 * Checks what becomes of items on the ground: which may be picked first, how long they lie, how
 * they fly to the player and when they are asked for. AddDrop() builds each drop by hand under a
 * CRID that the test chooses, and the tests then find it in the scene or in sent messages by that
 * number. The Drops tests step a plain world of actors, while the Loot tests use an Arena with
 * effects, a hero and a server. Table rows and defines must be set before the code that reads them
 * runs.
 */
#include <gtest/gtest.h>

#include "actors/drop_manager.h"
#include "actors/fall_item.h"
#include "audio/music_manage.h"
#include "features/items/bag_manager.h"
#include "features/items/item_attribute.h"
#include "net/candgs_msg.h"
#include "tables/records/item_info.h"
#include "tests/combat/arena.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"

using engine::Ref;

namespace {

Ref<CFallItem> AddDrop(int crid, int excelId) {
    auto object = engine::SceneObject::Create("Drop");
    // The child stands for the visible model, which a pickup hides while the drop itself flies on.
    engine::SceneObject::Create("Model", &object->Placement());
    auto drop = object->Add<CFallItem>();
    auto item = std::make_shared<ItemAttribute>(excelId);
    item->CRID = crid;
    item->ItemNum = 1;
    item->BrObjType = BrObjType::CtItem;
    // The owner is the main player, whose id in Cast is 1 too.
    item->PlayerGlobleID = 1;
    drop->SetItemAttribute(item);
    drop->SetAgentAttribute();
    return drop;
}

struct Drops : testing::Test, WorldOfActors {
    Ref<CDropManager> Manager = Scene->UserInfo()->DropManager;
};

using Loot = Arena;

}  // namespace

// With no drops, any number may be picked. Then CRIDs 1, 2 and 3 have aptitudes 2, 4 and 4: of the
// equal ones 3 comes first, and once it is removed 2 does, but not 1.
TEST_F(Drops, TheBestComesFirst) {
    AddRow(CItemInfo{.ItemID = 21000, .AptitudeID = 2});
    AddRow(CItemInfo{.ItemID = 21001, .AptitudeID = 4});
    AddRow(CItemInfo{.ItemID = 21002, .AptitudeID = 4});
    EXPECT_TRUE(Manager->IsPick(1));
    for (int i = 0; i < 3; ++i) AddDrop(1 + i, 21000 + i);
    EXPECT_TRUE(Manager->IsPick(3));
    Manager->RemoveDropItem(3);
    EXPECT_TRUE(Manager->IsPick(2));
    EXPECT_FALSE(Manager->IsPick(1));
}

TEST_F(Drops, TellScriptsTheirItemAndPlace) {
    AddRow(CItemInfo{.ItemID = 21000});
    AddDrop(1, 21000);
    EXPECT_EQ(RunScript("local drop = Ioo.SceneManager:GetSceneObj(1) return drop.ExcelId, drop.Transform.Name"),
              "21000, Drop");
}

TEST_F(Drops, GoAwayAfterTheTimeThatScriptsGiveThem) {
    auto drop = AddDrop(1, 21000);
    // The time is set twice, and the drop must outlast 15 steps and be gone after 25.
    RunScript("local drop = Ioo.SceneManager:GetSceneObj(1) drop.LiftTime = 1 drop.LiftTime = 2");
    Step(15);
    EXPECT_TRUE(Scene->Objects.GetSceneObj(1));
    Step(10);
    EXPECT_FALSE(Scene->Objects.GetSceneObj(1));

    drop->SetLiftTime(1);
    // The same component begins another life with no time given, so the 1 set before the release
    // must not count.
    drop->ReleaseResource();
    drop->SetAgentAttribute();
    Step(20);
    EXPECT_TRUE(Scene->Objects.GetSceneObj(1)) << "the time was that of the last life";
}

TEST_F(Drops, FlyIntoThePlayerWhoGetsThem) {
    Shell->Add<CMusicManage>();
    AddMainPlayer(5);
    DataTableManager::Instance().OnFinishLoadTable.Raise();
    auto drop = AddDrop(9, 21000);
    drop->SetPosition({0, 0, 2});
    // With 4 as the first argument the drop stays where it is; only the 0 below sends it to the
    // player.
    drop->DestroyBrObj(4, 9);
    Step(2);
    EXPECT_EQ(drop->Position().z, 2);
    drop->DestroyBrObj(0, 9);
    Step(2);
    EXPECT_LT(drop->Position().z, 2);
    EXPECT_FALSE(drop->Placement().Child(0)->Host().Active());
    Step(60);
    EXPECT_FALSE(Scene->Objects.GetSceneObj(9));
    EXPECT_FALSE(Manager->IsNoPick());
}

// The first round destroys the drop before the delayed effect has loaded, the second while it
// shows. The eight frames after that let a late load finish, so an effect that outlived its drop
// would be counted.
TEST_F(Loot, LosesItsGlowWithItsLifeAlsoWhileThatLoads) {
    AddEffect(7, "Shine");
    Publish();
    Delays["Shine"] = 3;
    Scene->UserInfo()->DropManager->DropItemEffects.Set(1, 7);
    for (int frames : {0, 8}) {
        auto drop = AddDrop(9, 21000);
        drop->AddDoorButtonEffect(&drop->Placement(), 1);
        Play(frames);
        EXPECT_EQ(EffectsInUse(), frames > 0);
        Scene->Objects.DestroySceneObj(9);
        Play(8);
        EXPECT_EQ(EffectsInUse(), 0) << frames;
    }
    AddHero();
    auto taken = AddDrop(9, 21000);
    taken->AddDoorButtonEffect(&taken->Placement(), 1);
    taken->SetPosition(Centre);
    taken->DestroyBrObj(0, 9);
    Play(8);
    EXPECT_EQ(EffectsInUse(), 0) << "also the effect of the pickup, which loops";
}

TEST_F(Loot, IsPickedUpNearbyAsFarAsItFitsAndMoneyFromAnywhere) {
    constexpr int Money = 10000;
    using Requests = std::vector<std::vector<uint8_t>>;
    Define(CTableDefine::TypeAutomaticPicking, "3");
    Define(CTableDefine::TypeAutomaticPickupTime, "2");
    RunScript("ENUM_SYS_FLOWTIPS_EVENT = {ENUM_EVENT_EQUIPBAGFULLNOIN = 12}");
    ConnectTo(Server);
    AddHero();
    DataTableManager::Instance().OnFinishLoadTable();
    Play(30);
    // Only the distance on the ground counts: the third drop lies 5 lower but 2.9 away, within the
    // limit of 3, while the last at 3.1 is out of reach.
    const std::pair<int, Vector3> drops[] = {
        {Money, {9, 0, 0}}, {21001, {0, 0, 1}}, {21002, {2.9f, -5, 0}}, {21003, {1, 0, 0}}, {21004, {3.1f, 0, 0}}};
    for (int crid = 1; auto [item, place] : drops) {
        auto row = AddRow(CItemInfo{.ItemID = item});
        row->MaxNum = 1;
        AddDrop(crid++, item)->SetPosition(Centre + place);
    }
    Scene->UserInfo()->BagManager->SetEmptyCellCount(2);
    Play(45);
    // Two cells are free for three items in reach, CRIDs 2, 3 and 4. The request holds the count
    // 2, then 4 and 3, the later ones first.
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_PICK_ITEM), Requests{::Message(uint8_t(2), 4, 3)->Buffer()});
    Scene->UserInfo()->BagManager->SetEmptyCellCount(0);
    Play(130);
    // With no cell left, only the money, CRID 1, is still asked for, though it lies 9 away.
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_PICK_ITEM), Requests{::Message(uint8_t(1), 1)->Buffer()});
    EXPECT_EQ(RunScript("return table.concat(tips, ' ')"), "12 12");
}
