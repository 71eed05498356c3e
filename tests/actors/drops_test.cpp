#include <gtest/gtest.h>

#include "actors/drop_manager.h"
#include "actors/fall_item.h"
#include "audio/music_manage.h"
#include "features/items/item_attribute.h"
#include "tables/records/item_info.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"

using engine::Ref;

namespace {

struct Drops : testing::Test, WorldOfActors {
    Ref<CDropManager> Manager = Scene->UserInfo()->DropManager;

    Ref<CFallItem> Add(int crid, int excelId) {
        auto object = engine::SceneObject::Create("Drop");
        engine::SceneObject::Create("Model", &object->Placement());
        auto drop = object->Add<CFallItem>();
        auto item = std::make_shared<ItemAttribute>(excelId);
        item->CRID = crid;
        item->BrObjType = BrObjType::CtItem;
        item->PlayerGlobleID = 1;
        drop->SetItemAttribute(item);
        drop->SetAgentAttribute();
        return drop;
    }
};

}  // namespace

TEST_F(Drops, TheBestComesFirst) {
    AddRow(CItemInfo{.ItemID = 21000, .AptitudeID = 2});
    AddRow(CItemInfo{.ItemID = 21001, .AptitudeID = 4});
    AddRow(CItemInfo{.ItemID = 21002, .AptitudeID = 4});
    EXPECT_TRUE(Manager->IsPick(1));
    for (int i = 0; i < 3; ++i) Add(1 + i, 21000 + i);
    EXPECT_TRUE(Manager->IsPick(3));
    Manager->RemoveDropItem(3);
    EXPECT_TRUE(Manager->IsPick(2));
    EXPECT_FALSE(Manager->IsPick(1));
}

TEST_F(Drops, TellScriptsTheirItemAndPlace) {
    AddRow(CItemInfo{.ItemID = 21000});
    Add(1, 21000);
    EXPECT_EQ(RunScript("local drop = Ioo.SceneManager:GetSceneObj(1) return drop.ExcelId, drop.Transform.Name"),
              "21000, Drop");
}

TEST_F(Drops, FlyIntoThePlayerWhoGetsThem) {
    Shell->Add<CMusicManage>();
    AddMainPlayer(5);
    DataTableManager::Instance().OnFinishLoadTable.Raise();
    auto drop = Add(9, 21000);
    drop->SetPosition({0, 0, 2});
    drop->DestroyBrObj(4, 9);
    Step(2);
    EXPECT_EQ(drop->Position().z, 2);
    drop->DestroyBrObj(0, 9);
    Step(2);
    EXPECT_LT(drop->Position().z, 2);
    EXPECT_FALSE(drop->Placement().Child(0)->Host().Active());
    Step(60);
    EXPECT_FALSE(Scene->GetSceneObj(9));
    EXPECT_FALSE(Manager->IsNoPick());
}
