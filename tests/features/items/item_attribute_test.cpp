#include "features/items/item_attribute.h"

#include <gtest/gtest.h>

#include "engine/lua/lua_state.h"
#include "exposed.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/item_info.h"
#include "tests/support/log_recorder.h"
#include "tests/support/tables.h"

namespace {

using Texts = std::vector<std::string>;

struct Items : testing::Test {
    engine::App App;
    LogRecorder Errors{engine::LogKind::Error};

    static void AddItem(int id, uint8_t aptitude, const std::string& name) {
        CItemInfo item;
        item.ItemID = item.NameTextID = id;
        item.AptitudeID = aptitude;
        AddRow(item);
        AddText(id, name);
    }
};

}  // namespace

TEST_F(Items, AnIdTellsWhatTheItemIs) {
    const struct {
        int id;
        ItemType type;
        TagType tag;
        ItemCategory category;
        EquipType slot;
    } cases[] = {
        {9'999, ItemType::IT_None, TagType::TT_Item, ItemCategory::IC_None, EquipType::ET_None},
        {10'000, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_Money, EquipType::ET_None},
        {21'999, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_Artifact, EquipType::ET_None},
        {22'100, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_MountsItem, EquipType::ET_None},
        {25'499, ItemType::IT_Prop, TagType::TT_Consume, ItemCategory::IC_StoreMedBackItem, EquipType::ET_None},
        {25'500, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_PetItem, EquipType::ET_None},
        {28'999, ItemType::IT_Prop, TagType::TT_Consume, ItemCategory::IC_PeckGift, EquipType::ET_None},
        {29'500, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_None, EquipType::ET_None},
        {31'999, ItemType::IT_Prop, TagType::TT_Consume, ItemCategory::IC_ScriptUseItem, EquipType::ET_None},
        {50'000, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_ActivityItem, EquipType::ET_None},
        {99'999, ItemType::IT_Prop, TagType::TT_Item, ItemCategory::IC_ItemObligate, EquipType::ET_None},
        {110'000, ItemType::IT_Pet, TagType::TT_Consume, ItemCategory::IC_Pet, EquipType::ET_None},
        {110'001, ItemType::IT_None, TagType::TT_Item, ItemCategory::IC_None, EquipType::ET_None},
        {1'099'999, ItemType::IT_Equip, TagType::TT_Equip, ItemCategory::IC_Weapon, EquipType::ET_Arm},
        {1'999'999, ItemType::IT_Equip, TagType::TT_Equip, ItemCategory::IC_Earing, EquipType::ET_Earing},
        {2'500'000, ItemType::IT_Equip, TagType::TT_Equip, ItemCategory::IC_EquipObligate, EquipType::ET_None},
        {3'199'999, ItemType::IT_Equip, TagType::TT_Equip, ItemCategory::IC_Wing, EquipType::ET_Wing},
        {3'200'000, ItemType::IT_None, TagType::TT_Item, ItemCategory::IC_None, EquipType::ET_None},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ItemTypeOf(c.id), c.type) << c.id;
        EXPECT_EQ(TagTypeOf(c.id), c.tag) << c.id;
        EXPECT_EQ(ItemCategoryOf(c.id), c.category) << c.id;
        EXPECT_EQ(EquipTypeOf(c.id), c.slot) << c.id;
    }
}

TEST_F(Items, AnIdOfNoTypeKeepsTheOneBefore) {
    ItemAttribute item(110'000);
    EXPECT_EQ(item.ItemType(), ItemType::IT_Pet);
    item.ExcelID = 110'001;
    EXPECT_EQ(item.ItemType(), ItemType::IT_Pet);
    item.SetItemType(ItemType::IT_Count);
    EXPECT_EQ(item.GetNeeedLv(), 0);
    EXPECT_EQ(Errors.Texts, Texts());
    EXPECT_EQ(item.GetDiamond(), 0);
    EXPECT_EQ(Errors.Texts, Texts{"物品类型错误"});
    item.Initialize(0);
    EXPECT_EQ(item.ItemType(), ItemType::IT_None);
}

TEST_F(Items, ReportsMissingRows) {
    LuaScriptMgr::Instance().Destroy();  // else each report adds a call stack
    ItemAttribute nothing(0);
    EXPECT_EQ(nothing.GetNameIdById(), 0);
    EXPECT_EQ(nothing.GetCompoundType(), -1);
    EXPECT_EQ(Errors.Texts, Texts());
    EXPECT_EQ(nothing.GetAuctionValue(), 0);
    EXPECT_EQ(Errors.Texts, Texts{"物品类型错误"});

    ItemAttribute equip(1'000'000), item(10'000);
    const std::string missingEquip = "重要错误，策划表数据缺失，第一列主键ID:1000000表名称:equip";
    const std::string missingItem = "重要错误，策划表数据缺失，第一列主键ID:10000表名称:item";
    Errors.Texts.clear();
    EXPECT_EQ(equip.GetNeeedLv() + equip.GetCoin() + item.GetNeeedLv(), 0);
    EXPECT_EQ(Errors.Texts, (Texts{missingEquip, missingItem, "ExcelID =10000"}));
}

TEST_F(Items, AreNamedInTheColorOfTheirQuality) {
    AddItem(20'000, 1, "Stone");
    AddItem(20'001, 3, "Sword");
    AddItem(20'002, 7, "Relic");
    AddItem(10'000, 1, "Gold");
    const struct {
        int id;
        const char *name, *nameAndNumber;
    } cases[] = {
        {20'000, "[e8da9b]Stone[-]", "[ece9dd]Stone[-]"},
        {20'001, "[3bbdee]Sword[-]", "[3bbdee]Sword[-]"},
        {20'002, "[]Relic[-]", "[]Relic[-]"},
        {10'000, "[fef9c1]Gold[-]", "[fef9c1]500Gold[-]"},
    };
    for (const auto& c : cases) {
        ItemAttribute item(c.id);
        item.ItemNum = 500;
        EXPECT_EQ(item.GetItemNameWithColor(), c.name);
        EXPECT_EQ(item.GetItemNameAndNumWithColor(), c.nameAndNumber);
    }

    LogRecorder log{engine::LogKind::Log};
    EXPECT_EQ(ItemAttribute(0).GetItemName(), std::nullopt);
    EXPECT_EQ(log.Texts, Texts{"txt id ===== 0"});
}

TEST_F(Items, ScriptsBuildThem) {
    ExposeFeatures();
    ExposeWorld();
    engine::LuaState& lua = *LuaScriptMgr::Instance().lua;
    const struct {
        const char *script, *result;
    } cases[] = {
        {"item = ItemAttribute(2500000) item.CRID = 7 return item.CRID + item.PanelPos", "262"},
        {"return item:GetEquipType() + ItemAttribute.GetEquipType(3100000)", "10"},
        {"item.ItemCategory = item.ItemCategory item.TagType = item.TagType return item:GetItemCategory()", "42"},
        {"return item.AllEquipAttribute == nil and item.m_SellChilling", "-1"},
        {"item:InitEquipAttribute() return item.AllEquipAttribute.Count", "2"},
        {"EquipRandomAttribute.ITEM_MAX_RANDOM_EFFECT_MAX_NUM = 3 random = EquipRandomAttribute() "
         "return random.EquipRandomAttrs.Count .. EquipSuitAttribute().EquipSuitAttrs.Count",
         "35"},
        {"item.AllEquipAttribute[0] = random item.AllEquipAttribute[0].EquipRandomAttrs[2].EffectRandomAttrID = 9 "
         "return random.EquipRandomAttrs[2].EffectRandomAttrID",
         "9"},
        {"pet = PetAttribute() pet.PetQualityInfo[4].QualityMax = 8 pet.PetAddQualityUseItemInfo[3] = 1 "
         "item.AllPetAttribute = pet return item.AllPetAttribute.PetQualityInfo[4].QualityMax + "
         "pet.PetAddQualityUseItemInfo.Length + pet.PetAllSkillInfo.Count",
         "22"},
    };
    for (const auto& c : cases) EXPECT_EQ(lua.Run(c.script)->at(0).ToText(), c.result) << c.script;
}
