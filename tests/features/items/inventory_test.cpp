#include <random>

#include "engine/widgets/progress_bar.h"
#include "features/items/bag_manager.h"
#include "features/items/equip_use.h"
#include "features/items/item_attribute.h"
#include "features/items/use_medicine_manager.h"
#include "net/candgs_msg.h"
#include "tests/features/feature_world.h"

using Inventory = Features;

TEST_F(Inventory, ItsIndexesAgreeAfterAnyRunOfChanges) {
    constexpr int Cells = 12, Stone = 20000, Potion = 25200, Sword = 1000001;
    AddItem(Stone, 20);
    AddItem(Potion, 20);
    EquipInfo sword;
    sword.ItemID = Sword;
    sword.MaxNum = 1;
    AddRow(sword);
    CBagManager& bag = *User->BagManager;
    bag.BagCount = bag.BagNum = Cells;
    bag.SetEmptyCellCount(Cells);
    std::mt19937 random(5);
    CBagManager::Items all;
    for (int step = 1; step <= 2000; ++step) {
        auto any = [&] { return all[random() % all.size()]; };
        int cell = bag.GetPanelNoUsePos(0), what = all.empty() ? 0 : random() % 4;
        auto worn = bag.GetGoodsByItemType(6);
        auto item = all.empty() ? nullptr : any();
        if (what == 0 && cell >= 0) {
            item = all.emplace_back(std::make_shared<ItemAttribute>(std::array{Stone, Potion, Sword}[random() % 3]));
            item->CRID = step, item->PanelPos = 0, item->PakID = uint8_t(cell);
            item->ItemNum = item->ExcelID == Sword ? 1 : 1 + random() % 20;
            bag.AddGoodsItem(item);
        } else if (what == 1 && random() % 2) {
            bag.RemoveGoodsItem(item);
            std::erase(all, item);
        } else if (what == 2 && item->ExcelID == Sword && worn->empty()) {
            bag.UpdateItemPosOnlyOne(item->CRID, 6, 0);
        } else if (what == 2 && cell >= 0) {
            bag.UpdateItemPosOnlyOne(item->CRID, 0, uint8_t(cell));
        } else if (what == 3) {
            auto other = any();
            if (item->PanelPos == other->PanelPos || item->ExcelID == other->ExcelID)
                bag.ChangeItemPos(item->CRID, other->CRID);
        }

        std::set<int> cells;
        int room = 0;
        for (const auto& held : *bag.GetGoodsByItemType(0)) {
            ASSERT_TRUE(held->PanelPos == 0 && cells.insert(held->PakID).second) << step;
            if (held->ExcelID == Stone) room += 20 - held->ItemNum;
        }
        ASSERT_EQ(cells.size() + worn->size(), all.size()) << step;
        ASSERT_EQ(bag.EmptyCellCount(), Cells - int(cells.size())) << step;
        size_t inTabs = 0;
        for (int tab : {1, 2, 3}) {
            for (const auto& held : bag.GetGoodsByItemTagType(tab)) inTabs += held->TagType() == tab;
        }
        ASSERT_EQ(inTabs, cells.size()) << step;
        ASSERT_EQ(bag.GetEquipUse()->GetEquipByEquipType(0), worn->empty() ? nullptr : worn->front()) << step;
        auto heap = std::make_shared<ItemAttribute>(Stone);
        heap->ItemNum = room + 20 * bag.EmptyCellCount() + 1;
        ASSERT_TRUE(bag.GetCanPickUpListItem({heap}).empty()) << step;
        if (--heap->ItemNum == 0) continue;
        ASSERT_EQ(bag.GetCanPickUpListItem({heap}).size(), 1u) << step;
    }
    EXPECT_FALSE(Errors.Has("剩余堆叠数量"));
}

TEST_F(Inventory, AnswersTheQueriesOfThePanels) {
    auto low = AddItem(20800, 20), high = AddItem(20801, 20);
    low->CompoundType = low->Level = 1, low->AptitudeID = 5, high->Level = 2, high->IsAuction = 1;
    RunScript(R"(
        PET_ENUM = {PET_PANEL_MAX_NUM = 2}
        bag.BagCount, bag.BagNum, bag.EmptyCellCount = 5, 10, 5
        put(1, 20800, 6, 0, 0) put(2, 20800, 6, 0, 2) put(3, 20801, 15, 0, 3) put(4, 100001, 1, 2, 0)
        put(5, 1200001, 1, 6, 2) put(6, 1900001, 1, 6, 9) put(7, 3000001, 1, 6, 11))");
    Expect({
        {"each(bag:GetGoodsByItemType(0), 'CRID'), bag:GetExcelItemNum(0, 20800)", "3 2 1, 12"},
        {"bag:GetPanelNoUsePos(0), bag:GetPanelNoUsePos(2), bag:GetPetPanelNoUsePos()", "1, -1, 1"},
        {"each(bag:GetItemByExcelIDAndNum(0, 20800, 10), 'ItemNum'), each(bag:GetCRIDSByExcelIDAndNums(0, 20800, 6))",
         "6 4, 2"},
        {"each(bag:GetCombineItemList(0, 20800, 10), 'UserNum'), each(bag:GetCanAuctionItemInBag(), 'CRID')", "6 4, 3"},
        {"each(bag:GetAllCombineItemInfoList(), 'CRID'), each(bag:GetItemAttributeListByExcelID(20800), 'CRID')",
         "1, 1 2 1 2"},
        {"each(bag:GetGemsWithExcelIDRange(0, 2e9), 'ItemNum'), each(bag:GetGemsWithExcelIDRange(20801, 20800), "
         "'ExcelID')",
         "15 12, 20800"},
        {"each(bag:GetEquipWithStarLv(), 'CRID')", "6 5"},
        {"bag:SetSortType(18) or bag:SetSortType(1) or each(bag:GetGoodsByItemTagType(2), 'CRID')", "3 1 2"},
        {"bag:GetCanPickUpListItem({[20801] = 45}).Count, bag:GetCanPickUpListItem({[20801] = 46}).Count", "1, 0"},
        {"bag:GetCanPickUpListItem({[77] = 1}).Count, bag:GetCanPickUpListItem({many = 1}).Count", "0, 0"},
        {"bag:UpdateItemPosOnlyOne(7, 0, 1) or bag:GetEquipUse():GetEquipByEquipType(11).CRID", "7"},
        {"(pcall(bag.AddGoodsItem, bag, nil)), bag:GetSelectItemInfo(99) == nil", "False, True"},
    });
    EXPECT_TRUE(Errors.Has("lua table 参数有问题"));
}

TEST_F(Inventory, AsksForTheNextCellWhenItsTimeHasCome) {
    NetworkManager::AddEvent(GMI_STOC_SYNCHRO_BAGCELL_DATA,
                             Message(uint8_t(0), uint8_t(31), uint8_t(1), int64_t(Today + 3)));
    Wait(2);
    Expect({{"bag.BagCount, bag.EmptyCellCount, bag.IsUnlockingCell", "30, 30, True"}});
    EXPECT_TRUE(TakeSentTo(Server).empty());
    Wait(2);
    EXPECT_EQ(Sent(GMI_CTOS_LGS_APPLY_BAGENLARGE), (std::vector<uint8_t>{3, 31}));
}

TEST_F(Inventory, APotionIsDrunkAtTheThresholdAndNotBeforeItsCooldownIsOver) {
    AddItem(25200, 20)->GlobalCoolDownTime = 2;
    AddItem(25201, 20)->NeedLevel = 99;
    AddMainPlayer();
    CUseMedicineManager& potions = *User->UseMedManager;
    potions.CurrentSceneMapInfo = std::make_shared<MapInfo>();
    RunScript(R"(
        ENUM_SYS_FLOWTIPS_EVENT = {ENUM_USEMED_NOINFO = 1, ENUM_USEMED_LEVELLIMIT = 2, ENUM_USEMED_CD = 3,
                                   ENUM_USEMED_SCENELIMIT = 7, ENUM_USEMED_FULLHP = 8}
        ShowSystemFlowTips = hear("tip")
        potions = user.UseMedManager
        put(1, 25200, 5, 0, 4) put(2, 25201, 5, 0, 5)
        for _, id in ipairs{0, 25201, 25200} do potions:UseMed(false, id) end
        potions.CurrentSceneMapInfo.OptionsDrug = 1
        potions:UseMed(false, 25200)
        potions:StoCSetCurrentHpPercent(0.5))");
    Expect({{"told()", "tip 1; tip 2; tip 7; tip 8"}});

    User->RoleAttribute->Health = 50.5f;
    potions.ChangeHpCheckUseMed();
    EXPECT_EQ(potions.CurrentSetMedExcelID, 0);
    User->RoleAttribute->Health = 50;
    potions.ChangeHpCheckUseMed();
    EXPECT_EQ(Sent(GMI_CTOS_UPDATE_SHORTCUT),
              Message(uint8_t(1), 25200, uint8_t(90), uint8_t(0), uint8_t(0), uint8_t(4))->Buffer());
    auto use = [](uint8_t cell) { return Message(7, uint8_t(0), cell, uint8_t(1))->Buffer(); };
    EXPECT_EQ(Sent(GMI_CTOS_LGS_USEUIITEM), use(4));

    Wait(1.8f);
    Expect({{"potions:UseMed(false, 25200) or told()", "tip 3"}});
    // The cell tells the use after the cooldown from any before it.
    RunScript("bag:UpdateItemPosOnlyOne(1, 0, 9)");
    Wait(0.4f);
    EXPECT_EQ(Sent(GMI_CTOS_LGS_USEUIITEM), use(9));

    RunScript("local last = bag:GetGoodsItem(1) bag:RemoveGoodsItem(last) potions:AutoUpdateSettingMed(last)");
    EXPECT_EQ(Sent(GMI_CTOS_UPDATE_SHORTCUT),
              Message(uint8_t(2), 25200, uint8_t(90), uint8_t(0), uint16_t(0))->Buffer());
}

TEST_F(Inventory, ATabIsSortedByTheKeysThatTheScriptsChoose) {
    // Each figure after the id puts the items in another order.
    const struct {
        int id, quality, level, combining, count, force, stars;
    } pieces[] = {{1'200'001, 2, 10, 3, 2, 9, 4}, {1'000'001, 3, 30, 2, 1, 7, 5}, {1'100'001, 1, 20, 1, 3, 8, 6}};
    for (int crid = 1; const auto& piece : pieces) {
        auto row = AddRow(EquipInfo{.ItemID = piece.id});
        row->AptitudeID = piece.quality, row->NeedLv = piece.level, row->CompoundType = piece.combining;
        RunScript(
            fmt::format("local item = put({0}, {1}, {2}, 0, {0}) item.LevelupItemLevel = {3} item.StarItemLevel = {4}",
                        crid++, piece.id, piece.count, piece.force, piece.stars));
    }
    AddItem(20800, 9)->Level = 3;
    AddItem(20801, 9)->Level = 1;
    RunScript(R"(
        put(4, 20800, 1, 0, 4) put(5, 20801, 1, 0, 5) put(6, 20802, 1, 0, 6)
        function sorted(tab, ...)
            bag:ClearSortType()
            for _, key in ipairs{...} do bag:SetSortType(key) end
            return each(bag:GetGoodsByItemTagType(tab), "CRID")
        end)");
    Expect({
        {"sorted(1, 1), sorted(1, 2)", "3 1 2, 2 1 3"},
        {"sorted(1, 3), sorted(1, 4)", "2 3 1, 1 3 2"},
        {"sorted(1, 5), sorted(1, 6)", "2 3 1, 1 3 2"},
        {"sorted(1, 7), sorted(1, 8), sorted(1, 11)", "2 1 3, 3 1 2, 3 2 1"},
        {"sorted(1, 15), sorted(1, 12)", "1 3 2, 2 3 1"},
        {"sorted(1, 17), sorted(1, 13)", "2 3 1, 1 3 2"},
        {"sorted(1, 16), sorted(1, 14)", "1 2 3, 3 2 1"},
        {"sorted(2, 9), sorted(2, 10)", "6 5 4, 4 5 6"},
        // Keys that say nothing leave it to the next.
        {"sorted(1, 9, 0, -1, 2), sorted(2, 7, 3, 6)", "2 1 3, 6 5 4"},
    });
}

TEST_F(Inventory, TheForgeListsWornEquipmentBySlotAndThenTheBest) {
    for (auto [id, quality, level] :
         {std::tuple(1'000'001, 2, 50), {1'000'002, 3, 10}, {1'000'003, 2, 40}, {1'000'004, 2, 40}}) {
        auto row = AddRow(EquipInfo{.ItemID = id});
        row->AptitudeID = quality, row->NeedLv = level;
    }
    RunScript(R"(
        for crid = 1, 4 do put(crid, 1000000 + crid, 1, 0, crid) end
        put(5, 1200001, 1, 6, 2) put(6, 1900001, 1, 6, 9) put(7, 3000001, 1, 6, 11) put(8, 1700001, 1, 6, 7)
        put(9, 1800001, 1, 6, 8) put(10, 20700, 1, 0, 9) put(11, 20799, 1, 0, 7)
        for crid, effect in pairs{[1] = {5, 1}, [2] = {0, 1}, [3] = {5, 0}, [5] = {5, 1}, [7] = {5, 1}} do
            local item, part = bag:GetGoodsItem(crid), EquipRandomAttribute.New()
            item:InitEquipAttribute()
            item.AllEquipAttribute[0] = part
            part.EquipRandomAttrs[0].EffectRandomAttrID, part.EquipRandomAttrs[0].EffectRandomAttrValue = unpack(effect)
        end
        bag:GetGoodsItem(4):InitEquipAttribute())");
    Expect({{"each(bag:GetEquipWithStarLv(), 'CRID')", "6 5 9 8 2 1 4 3"},
            {"each(bag:GetEquipWithRandEff(), 'CRID')", "7 5 1"},
            {"each(bag:GetEnchantItemsWithEnchant(), 'CRID')", "11 10"},
            {"bag:CheckHasItemByItemCategoryLua(11), bag:CheckHasItemByItemCategoryLua(41)", "True, False"}});
}

TEST_F(Inventory, ATidiedBagHasItsFreeCellsAtTheEnd) {
    RunScript("bag.BagCount, bag.BagNum = 3, 9 put(1, 20000, 1, 0, 1) put(2, 20000, 1, 0, 2)");
    Expect({{"bag:GetPanelNoUsePos(0)", "0"},
            {"bag:BagSortOverRefreshPosUse(0, 2) or bag:GetPanelNoUsePos(0), bag:GetGoodsItem(1).PakID", "2, 1"},
            {"bag:BagSortOverRefreshPosUse(0, 3) or bag:GetPanelNoUsePos(0)", "-1"}});
}

TEST_F(Inventory, ThePlayerChoosesAPotionAndItsBarShowsTheCooldown) {
    for (int id : {25200, 25300, 25400}) AddItem(id, 20)->GlobalCoolDownTime = 4;
    AddItem(25401, 20)->NeedLevel = 99;
    AddMainPlayer();
    User->RoleAttribute->Health = 40;
    User->UseMedManager->CurrentSceneMapInfo = std::make_shared<MapInfo>();
    User->UseMedManager->CurrentSceneMapInfo->OptionsDrug = 1;
    RunScript(R"(
        Main_RightBottom = {InitMedicineUseOut = hear("button")}
        PlayerSettingPanel = {SettingCurrentMed = hear("settings")}
        potions = user.UseMedManager
        for cell, id in ipairs{25200, 25400, 25300, 25400, 25401} do put(cell, id, 5, 0, cell) end
        potions:StoCSetCurrentUseMedExcelID(25200)
        potions:SetCurrentUseMedExcelIDByLua(25300)
        potions:SetCurrentUseMedExcelIDByLua(25300)
        potions:SetCurrentHpPercent(0.4))");
    Expect({{"each(bag:GetAllMedExcelIDs()), told()", "25400 25300 25200, button; settings"}});
    auto shortcut = [](int id, uint8_t cell) { return Message(id, uint8_t(90), uint16_t(0), cell); };
    EXPECT_EQ(Sent(GMI_CTOS_UPDATE_SHORTCUT), Message(uint8_t(3), shortcut(25300, 3), shortcut(25200, 1))->Buffer());
    EXPECT_EQ(Sent(GMI_CTOS_LGS_USEUIITEM), Message(7, uint8_t(0), uint8_t(3), uint8_t(1))->Buffer());

    Wait(1);
    auto bar = engine::SceneObject::Create("Bar")->Add<engine::ProgressBar>();
    Give("potions.MainPanelUseMed", bar);
    RunScript("potions:InitPbValue() bag:RemoveGoodsItem(bag:GetGoodsItem(3))");
    EXPECT_NEAR(bar->Value(), 0.75f, 0.03f);
    // The next one is due, and there is none left.
    Wait(3.5f);
    EXPECT_EQ(bar->Value(), 0);
    EXPECT_EQ(Sent(GMI_CTOS_UPDATE_SHORTCUT), Message(uint8_t(2), shortcut(25300, 0))->Buffer());
}
