#include "features/tool/common_tool.h"

#include <gtest/gtest.h>

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/lua/lua_state.h"
#include "exposed.h"
#include "features/items/item_attribute.h"
#include "scripting/lua_script_mgr.h"
#include "tables/all_records.h"
#include "tables/table_data_mng.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/tables.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

using Ids = std::vector<int>;
using Texts = std::vector<std::string>;

struct CommonTool : testing::Test {
    engine::App App;
    LogRecorder Errors{engine::LogKind::Error};

    // The main player, of this profession.
    static void AddPlayer(uint8_t profession) {
        auto shell = engine::SceneObject::Create("Shell");
        Ioo::SetManager(shell->Add<BareShell>());
        auto player = shell->Add<AgentPlayer>();
        player->RoleAttribute = std::make_shared<RoleAttribute>();
        player->RoleAttribute->ProID = profession;
        shell->Add<CSceneManager>()->UserInfo()->InitMainPlayerBaseInfo(player);
    }
    static void AddPlaceholder(int id, int profession3) {
        CDropDispose placeholder;
        placeholder.Id = id;
        placeholder.Profession3Id = profession3;
        AddRow(placeholder);
    }
};

}  // namespace

TEST_F(CommonTool, EveryLookUpFindsItsTable) {
    LoadOneRowEach();
    ExposeTables();
    ExposeFeatures();
    engine::LuaState& lua = *LuaScriptMgr::Instance().lua;
    struct Lookup {
        const char* Name;
        ENUM_TABLE_TYPE Table;
    };
    auto run = [&](const char* script, const Lookup& lookup) {
        lua.SetGlobal("key", CTableDataMng::GetData(lookup.Table)->First().first);
        auto results = lua.Run(fmt::format(fmt::runtime(script), lookup.Name));
        return results && !results->empty() ? results->at(0) : engine::Value();
    };
    auto record = [](const Lookup& lookup) { return CTableDataMng::GetData(lookup.Table)->First().second->GetData(); };

#define LOOKUP(name, Record, table) Lookup{#name, table},
    for (const Lookup& lookup : {RECORD_LOOKUPS(LOOKUP) QUIET_LOOKUPS(LOOKUP) Lookup{"GetItemInfo", ETT_ITEM}}) {
        EXPECT_EQ(run("return CCommonTool.{}(key)", lookup), record(lookup)) << lookup.Name;
    }
    for (const Lookup& lookup : {LIST_LOOKUPS(LOOKUP)}) {
        EXPECT_EQ(run("return CCommonTool.{}()[0]", lookup), record(lookup)) << lookup.Name;
    }
    EXPECT_EQ(CCommonTool::GetMapWorldInfoByIndex(7).size(), 1u);
#define CELL_LOOKUP(name, table) Lookup{#name, table},
    for (const Lookup& lookup : {CELL_LOOKUPS(CELL_LOOKUP)}) {
        EXPECT_EQ(run("return CCommonTool.{}(key, 0) - key", lookup).ToInt(), 0) << lookup.Name;
    }
    EXPECT_EQ(Errors.Texts, Texts());
}

TEST_F(CommonTool, AMissingRowIsNothingOrAnEmptyRecord) {
    LuaScriptMgr::Instance().Destroy();  // else each report adds a call stack
    EXPECT_FALSE(CCommonTool::GetJackarooInfo(0));
    EXPECT_FALSE(CCommonTool::GetTradableInfo(5));
    EXPECT_EQ(Errors.Texts, Texts());
    EXPECT_FALSE(CCommonTool::GetJackarooInfo(5));
    EXPECT_EQ(CCommonTool::GetItemInfo(5)->MaxNum, 0);
    EXPECT_EQ(CCommonTool::GetDefineInfo(5)->GetIntContent(), 0);
    EXPECT_EQ(CCommonTool::GetEffectNameById(5), "");
    EXPECT_TRUE(CCommonTool::GetValueInGemNeedInfo(5, 0).IsNil());
    EXPECT_EQ(Errors.Texts.size(), 5u);
    EXPECT_TRUE(CCommonTool::GetAllDungeonInfo().empty());
}

TEST_F(CommonTool, ACellIsReadByItsPosition) {
    RewardInfo reward;
    reward.Id = 3, reward.Item5Num = 9;
    AddRow(reward);
    EXPECT_EQ(CCommonTool::GetValueInRewardInfo(3, 0), engine::Value(uint16_t(3)));
    EXPECT_EQ(CCommonTool::GetValueInRewardInfo(3, 15), engine::Value(9));
    EXPECT_TRUE(CCommonTool::GetValueInRewardInfo(3, 16).IsNil());
    EXPECT_TRUE(CCommonTool::GetValueInRewardInfo(3, -1).IsNil());
}

TEST_F(CommonTool, FindsRowsBySceneAndByLevel) {
    for (int id = 1; id <= 3; ++id) {
        AreaInfo area;
        area.Id = uint16_t(id);
        area.SceneId = id == 2 ? 8 : 7;
        AddRow(area);
    }
    auto areas = CCommonTool::GetAreaInfoById(7);
    ASSERT_EQ(areas.size(), 2u);
    EXPECT_EQ(areas[1]->Id, 3);
    CSSkillLvUp skill;
    skill.Id = 12003;
    auto added = AddRow(skill);
    EXPECT_EQ(CCommonTool::GetSkillLvUpData(12, 3), added);
}

TEST_F(CommonTool, ReadsWhatAllItemsTellFromTheTableOfTheirType) {
    EquipInfo equip;
    equip.ItemID = 1'000'000, equip.NameID = 1, equip.SuitID = 4;
    AddRow(equip);
    CItemInfo item;
    item.ItemID = 10'000, item.NameTextID = 2;
    AddRow(item);
    CPetMain pet;
    pet.PetID = 110'000, pet.NameTextID = 3, pet.EffectID = 5;
    AddRow(pet);
    EXPECT_EQ(CCommonTool::GetNameIDByExcelID(1'000'000), 1);
    EXPECT_EQ(CCommonTool::GetNameIDByExcelID(10'000), 2);
    EXPECT_EQ(CCommonTool::GetNameIDByExcelID(110'000), 3);
    EXPECT_EQ(CCommonTool::GetUIEffectIDByExcelID(110'000), 5);
    EXPECT_EQ(CCommonTool::GetEquipSuitID(1'000'000), 4);
    EXPECT_EQ(CCommonTool::GetEquipSuitID(10'000), 0);
    EXPECT_EQ(Errors.Texts, Texts());

    EXPECT_EQ(CCommonTool::GetNameIDByExcelID(110'001), -1);
    EXPECT_EQ(CCommonTool::GetUIEffectIDByExcelID(9'999), 0);
    EXPECT_EQ(Errors.Texts, (Texts{"wrong item type which excelID is110001", "物品类型错误",
                                   "wrong item type which excelID is9999", "物品类型错误"}));
}

TEST_F(CommonTool, APlaceholderStandsForTheItemOfTheProfession) {
    LogRecorder log;
    EXPECT_EQ(CCommonTool::GetProfessionItemId(199'999), 199'999);
    EXPECT_EQ(CCommonTool::GetProfessionItemId(210'001), 210'001);
    AddPlaceholder(200'000, 20'015);
    EXPECT_EQ(CCommonTool::GetProfessionItemId(200'000), -1);
    EXPECT_TRUE(log.Has("未获得当前角色职业信息"));
    AddPlayer(3);
    EXPECT_EQ(CCommonTool::GetProfessionItemId(200'000), 20'015);
    EXPECT_EQ(CCommonTool::GetProfessionItemId(210'000), -1);
    EXPECT_TRUE(log.Has("未获得对应CDropDispose信息"));

    CRewardShowInfo shown;
    shown.Id = 1, shown.Item1 = 12, shown.Item3 = 200'000, shown.Item4 = -1, shown.Item5 = 210'000;
    AddRow(shown);
    EXPECT_EQ(CCommonTool::GetRewardShowItemIds(1), (Ids{12, 20'015, -1}));
    EXPECT_EQ(CCommonTool::GetRewardShowItemIds(2), Ids());
}

TEST_F(CommonTool, OnlyTenProfessionsHaveItemsOfTheirOwn) {
    AddPlayer(11);
    AddPlaceholder(200'000, 20'015);
    LogRecorder log;
    EXPECT_EQ(CCommonTool::GetProfessionItemId(200'000), -1);
    EXPECT_EQ(log.Texts, Texts{"未找到对应的职业"});
}

TEST_F(CommonTool, AStateIsABitOfTheFlagWord) {
    EXPECT_EQ(CCommonTool::GetOperatingState(3, 8), 8);
    EXPECT_EQ(CCommonTool::GetOperatingState(35, 8), 8);
    EXPECT_EQ(CCommonTool::GetOperatingState(2, 8), 0);
}

TEST_F(CommonTool, ARewardListsItsFilledEntriesAsItems) {
    AddPlayer(3);
    AddPlaceholder(200'003, 20'015);
    RewardInfo reward;
    reward.Item2Id = 5001, reward.Item2Type = 4, reward.Item2Num = 50;
    reward.Item3Id = -1;
    reward.Item5Id = 200'003, reward.Item5Num = 1;
    auto items = reward.GetAllItem();
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0]->ExcelID, 5001);
    EXPECT_EQ(items[0]->ItemDealType, 4);
    EXPECT_EQ(items[0]->ItemNum, 50);
    EXPECT_EQ(items[1]->ExcelID, 20'015);
}
