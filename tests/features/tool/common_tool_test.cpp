#include "features/exposed_lookups.h"
#include "features/items/item_tables.h"

#include <gtest/gtest.h>

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/lua/lua_state.h"
#include "exposed.h"
#include "features/items/item_attribute.h"
#include "scripting/lua_script_mgr.h"
#include "tables/all_records.h"
#include "tables/find.h"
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
    // The answer that a script gets.
    static engine::Value Ask(const std::string& call) {
        auto results = LuaScriptMgr::Instance().lua->Run("return CCommonTool." + call);
        return results && !results->empty() ? results->at(0) : engine::Value();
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
        const char* Table;
    };
    auto run = [&](const char* script, const Lookup& lookup) {
        lua.SetGlobal("key", RowsOf(lookup.Table)->First().first);
        auto results = lua.Run(fmt::format(fmt::runtime(script), lookup.Name));
        return results && !results->empty() ? results->at(0) : engine::Value();
    };
    auto record = [](const Lookup& lookup) { return RowsOf(lookup.Table)->First().second->GetData(); };

#define LOOKUP(name, Record) Lookup{#name, Record::TableName},
    for (const Lookup& lookup :
         {RECORD_LOOKUPS(LOOKUP) QUIET_LOOKUPS(LOOKUP) Lookup{"GetItemInfo", CItemInfo::TableName}}) {
        EXPECT_EQ(run("return CCommonTool.{}(key)", lookup), record(lookup)) << lookup.Name;
    }
    for (const Lookup& lookup : {LIST_LOOKUPS(LOOKUP)}) {
        EXPECT_EQ(run("return CCommonTool.{}()[0]", lookup), record(lookup)) << lookup.Name;
    }
    EXPECT_EQ(Ask("GetMapWorldInfoByIndex(7).Count").ToInt(), 1);
    for (const Lookup& lookup : {CELL_LOOKUPS(LOOKUP)}) {
        EXPECT_EQ(run("return CCommonTool.{}(key, 0) - key", lookup).ToInt(), 0) << lookup.Name;
    }
    EXPECT_EQ(Errors.Texts, Texts());
}

TEST_F(CommonTool, AMissingRowIsNothingOrAnEmptyRecord) {
    const struct {
        const char* call;
        engine::Value answer;
        bool isReported;
    } cases[] = {
        {"GetJackarooInfo(0)", {}, false},
        {"GetTradableInfo(5)", {}, false},
        {"GetJackarooInfo(5)", {}, true},
        {"GetItemInfo(5).MaxNum", 0, true},
        {"GetDefineInfo(5):GetIntContent()", 0, true},
        {"GetEffectNameById(5)", "", true},
        {"GetValueInGemNeedInfo(5, 0)", {}, true},
        {"GetAllDungeonInfo().Count", 0, false},
    };
    for (const auto& c : cases) {
        LogRecorder log(engine::LogKind::Error);
        EXPECT_EQ(Ask(c.call).ToText(), c.answer.ToText()) << c.call;
        EXPECT_EQ(log.Has("策划表数据缺失"), c.isReported) << c.call;
    }
}

TEST_F(CommonTool, ACellIsReadByItsPosition) {
    RewardInfo reward;
    reward.Id = 3, reward.Item5Num = 9;
    AddRow(reward);
    EXPECT_EQ(Ask("GetValueInRewardInfo(3, 0)").ToInt(), 3);
    EXPECT_EQ(Ask("GetValueInRewardInfo(3, 15)").ToInt(), 9);
    EXPECT_TRUE(Ask("GetValueInRewardInfo(3, 16)").IsNil());
    EXPECT_TRUE(Ask("GetValueInRewardInfo(3, -1)").IsNil());
}

TEST_F(CommonTool, FindsRowsBySceneAndByLevel) {
    for (int id = 1; id <= 3; ++id) {
        AreaInfo area;
        area.Id = uint16_t(id);
        area.SceneId = id == 2 ? 8 : 7;
        AddRow(area);
    }
    EXPECT_EQ(Ask("GetAreaInfoById(7).Count").ToInt(), 2);
    EXPECT_EQ(Ask("GetAreaInfoById(7)[1].Id").ToInt(), 3);
    CSSkillLvUp skill;
    skill.Id = 12003;
    AddRow(skill);
    EXPECT_EQ(Ask("GetSkillLvUpData(12, 3).Id").ToInt(), 12003);
}

TEST_F(CommonTool, ReadsTheCommonPropertiesOfItemsFromTheTableOfTheirType) {
    EquipInfo equip;
    equip.ItemID = 1'000'000, equip.NameID = 1, equip.SuitID = 4;
    AddRow(equip);
    CItemInfo item;
    item.ItemID = 10'000, item.NameTextID = 2;
    AddRow(item);
    CPetMain pet;
    pet.PetID = 110'000, pet.NameTextID = 3, pet.EffectID = 5;
    AddRow(pet);
    EXPECT_EQ(GetNameIDByExcelID(1'000'000), 1);
    EXPECT_EQ(GetNameIDByExcelID(10'000), 2);
    EXPECT_EQ(GetNameIDByExcelID(110'000), 3);
    EXPECT_EQ(GetUIEffectIDByExcelID(110'000), 5);
    EXPECT_EQ(GetEquipSuitID(1'000'000), 4);
    EXPECT_EQ(GetEquipSuitID(10'000), 0);
    EXPECT_EQ(Errors.Texts, Texts());

    EXPECT_EQ(GetNameIDByExcelID(110'001), -1);
    EXPECT_EQ(GetUIEffectIDByExcelID(9'999), 0);
    EXPECT_EQ(Errors.Texts, (Texts{"wrong item type which excelID is110001", "物品类型错误",
                                   "wrong item type which excelID is9999", "物品类型错误"}));
}

TEST_F(CommonTool, APlaceholderStandsForTheItemOfTheProfession) {
    LogRecorder log;
    EXPECT_EQ(GetProfessionItemId(199'999), 199'999);
    EXPECT_EQ(GetProfessionItemId(210'001), 210'001);
    AddPlaceholder(200'000, 20'015);
    EXPECT_EQ(GetProfessionItemId(200'000), -1);
    EXPECT_TRUE(log.Has("未获得当前角色职业信息"));
    AddPlayer(3);
    EXPECT_EQ(GetProfessionItemId(200'000), 20'015);
    EXPECT_EQ(GetProfessionItemId(210'000), -1);
    EXPECT_TRUE(log.Has("未获得对应CDropDispose信息"));

    CRewardShowInfo shown;
    shown.Id = 1, shown.Item1 = 12, shown.Item3 = 200'000, shown.Item4 = -1, shown.Item5 = 210'000;
    AddRow(shown);
    EXPECT_EQ(GetRewardShowItemIds(1), (Ids{12, 20'015, -1}));
    EXPECT_EQ(GetRewardShowItemIds(2), Ids());
}

TEST_F(CommonTool, OnlyTenProfessionsHaveItemsOfTheirOwn) {
    AddPlayer(11);
    AddPlaceholder(200'000, 20'015);
    LogRecorder log;
    EXPECT_EQ(GetProfessionItemId(200'000), -1);
    EXPECT_EQ(log.Texts, Texts{"未找到对应的职业"});
}

TEST_F(CommonTool, AStateIsABitOfTheFlagWord) {
    EXPECT_EQ(GetOperatingState(3, 8), 8);
    EXPECT_EQ(GetOperatingState(35, 8), 8);
    EXPECT_EQ(GetOperatingState(2, 8), 0);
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
