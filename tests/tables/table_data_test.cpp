#include "tables/find.h"
#include "tables/table_data_mng.h"

#include <gtest/gtest.h>

#include "actors/agent_player.h"
#include "core/constants.h"
#include "engine/base/format.h"
#include "exposed.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table.h"
#include "tables/records/aidate.h"
#include "tables/records/item_info.h"
#include "tables/records/map_npc.h"
#include "tables/records/mounts.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/txt_info.h"
#include "tests/support/log_recorder.h"
#include "tests/support/tables.h"
#include "world/role_attribute.h"

namespace {

using Texts = std::vector<std::string>;

struct TableData : testing::Test {
    engine::App App;
    LogRecorder Errors{engine::LogKind::Error};
};

}  // namespace

TEST_F(TableData, ReportsRowsThatAreMissingOnce) {
    EXPECT_FALSE(Row<CItemInfo>(0));
    EXPECT_FALSE(RowIfAny<CItemInfo>(7));
    EXPECT_EQ(Errors.Texts, Texts());
    for (int frame = 0; frame < 2; ++frame) EXPECT_FALSE(Row<CItemInfo>(5));
    EXPECT_EQ(Errors.Texts, Texts{"重要错误，策划表数据缺失，第一列主键ID:5表名称:item"});
}

TEST_F(TableData, TellsWhichScriptAskedForAMissingRow) {
    ExposeTables();
    auto& scripts = LuaScriptMgr::Instance();
    scripts.DoString("function open(id) local item = CTableDataMng.GetDataByRow(23, id) end");
    scripts.CallLuaFunction("open", {7});
    ASSERT_EQ(Errors.Texts.size(), 2u);
    EXPECT_EQ(Errors.Texts[0], "重要错误，策划表数据缺失，第一列主键ID:7表名称:item");
    EXPECT_NE(Errors.Texts[1].find("[string \"chunk\"]:1:"), std::string::npos) << Errors.Texts[1];
}

TEST_F(TableData, ATableReadAgainLeavesKeptRecordsAlone) {
    auto& tables = DataTableManager::Instance();
    tables.AddTable(std::make_shared<DataTable>("shake_data"));
    auto table = tables.GetTable("shake_data");
    EXPECT_TRUE(table->ReadTable("\r\n\r\n\r\n5\t2\t0.5\t30\t4\r\n3\t2\t1\t30\t4"));
    auto kept = Row<CshakeInfo>(5);
    EXPECT_EQ(Row<CshakeInfo>(5), kept);
    EXPECT_EQ(Rows<CshakeInfo>().Keys(), (std::vector<int>{5, 3}));

    EXPECT_TRUE(table->ReadTable("\r\n\r\n\r\n5\t9\t0.5\t30\t4"));
    EXPECT_EQ(Row<CshakeInfo>(5)->TypeID, 9);
    EXPECT_FALSE(RowIfAny<CshakeInfo>(3));
    EXPECT_EQ(kept->TypeID, 2);

    tables.AddTable(std::make_shared<DataTable>("shake_data"));
    EXPECT_FALSE(RowIfAny<CshakeInfo>(5));
}

TEST_F(TableData, ATableThatNobodyKnowsStaysEmpty) {
    DataTable table("NpcData");
    EXPECT_FALSE(table.ReadTable("\r\n\r\n\r\n1"));
    EXPECT_EQ(Errors.Texts, (Texts{"表: NpcData 没有生成Reader方法",
                                   "[LoadTable] Load AllPrefabs/Configs/ExcelData/NpcData.txt failed."}));
    EXPECT_TRUE(CTableDataMng::BuildRow("NpcData"));
    EXPECT_FALSE(CTableDataMng::BuildRow("Item"));
}

TEST_F(TableData, TextsFollowTheLanguageOfTheMoment) {
    AddRow(TxtInfo{.m_Id = 1, .m_originalStr = "{0}/{1}", .CnStr = "{1}!"});
    auto text = RowOrEmpty<TxtInfo>(1);
    EXPECT_EQ(text->GetTextStringContent({"3", "5"}), "3/5");
    Constants::Instance().IsOriginalLanguage = false;
    EXPECT_EQ(text->GetTextStringContent({"3", "5"}), "5!");
    EXPECT_THROW(text->GetTextStringContent({"3"}), engine::FormatError);
    EXPECT_EQ(Text(2), "");
}

TEST_F(TableData, PanelsForTallScreensLieElsewhere) {
    CPanelNameInfo panel;
    panel.m_ResourcePath = "UI/Bag";
    EXPECT_EQ(panel.ResourcePath(), "UI/Bag");
    Constants::Instance().IsS8Resolution = true;
    EXPECT_EQ(panel.ResourcePath(), "");
}

TEST_F(TableData, AConstantIsWhatItsReaderAsksFor) {
    Define(1139, " 12.5 ");
    Define(3059, "77");
    Define(3050, "[FF000080]{0}");
    AddText(77, "Crit");
    auto constant = RowOrEmpty<CTableDefine>(CTableDefine::TypeSearchDistanceByAotuFight);
    EXPECT_EQ(constant->GetFloatContent(), 12.5f);
    EXPECT_EQ(TextConstant(3059), "Crit");
    EXPECT_EQ(RowOrEmpty<CTableDefine>(3050)->GetTextStringContent({"Wolf"}), "[FF000080]Wolf");
    EXPECT_EQ(RowOrEmpty<CTableDefine>(3050)->GetColorContent(), engine::Color(1, 0, 0, 128 / 255.0f));
    EXPECT_EQ(Errors.Texts, Texts());

    using Type = CTableDefine::EContentType;
    EXPECT_TRUE(constant->GetContent(Type::TypeFloat).Is<float>());
    EXPECT_EQ(constant->GetContent(Type::TypeString).ToText(), " 12.5 ");
    Define(8, " TRUE");
    EXPECT_EQ(RowOrEmpty<CTableDefine>(8)->GetContent(Type::TypeBool), engine::Value(true));

    EXPECT_EQ(constant->GetIntContent(), 0);
    EXPECT_EQ(constant->GetIntContent(), 0);
    EXPECT_EQ(constant->GetColorContent(), engine::Color::White);
    EXPECT_EQ(Errors.Texts, (Texts{"Constant 1139: expected a whole number, found \" 12.5 \"",
                                   "GetColorContent:::Is Error::: 12.5 "}));
    EXPECT_EQ(Constant<float>(4), 0);
    EXPECT_TRUE(Errors.Has("ID:4表名称:public_data"));
}

TEST_F(TableData, ACreatureIsNamedInTheColorOfItsCamp) {
    AddText(1, "Wolf");
    AddText(2, "Guard");
    for (int id = 3050; id <= 3055; ++id) Define(id, std::to_string(id) + "{0}");
    for (int mode = 0; mode <= 2; ++mode) {
        CAidate ai;
        ai.Id = ai.Firemode = uint8_t(mode);
        AddRow(ai);
    }
    MapNpc npc;
    EXPECT_EQ(npc.GetNpcName(CampRelationType::Allied), "");
    npc.NpcName = 1, npc.NpcTitle = 2;
    const struct {
        CampRelationType relation;
        int ai;
        const char *name, *title;
    } cases[] = {
        {CampRelationType::TypeNone, 0, "Wolf", "Guard"},
        {CampRelationType::Allied, 0, "3050Wolf", "3053Guard"},
        {CampRelationType::Neutral, 0, "3051Wolf", "3054Guard"},
        {CampRelationType::Opposed, 0, "3052Wolf", "3055Guard"},
        {CampRelationType::Opposed, 1, "3051Wolf", "3054Guard"},
        {CampRelationType::Opposed, 2, "", "Guard"},
        {CampRelationType(4), 0, "", "Guard"},
    };
    for (const auto& c : cases) {
        npc.AiId = c.ai;
        EXPECT_EQ(npc.GetNpcName(c.relation), c.name) << c.relation << c.ai;
        EXPECT_EQ(npc.GetNPCTittle(c.relation), c.title) << c.relation << c.ai;
    }
}

TEST_F(TableData, AnUnknownSetOfRiderAnimationsCountsAsTheFirst) {
    CMounts mount;
    mount.AnimationName = 3;
    EXPECT_EQ(mount.GetStandName(), 1259);
    EXPECT_EQ(mount.GetWalkName(), 1261);
    mount.AnimationName = 4;
    EXPECT_EQ(mount.GetStandName(), 1256);
    EXPECT_EQ(Errors.Texts, Texts{"GetStandName::ERROR::AnimationName is ::4"});
}

TEST_F(TableData, SomeMountsLookDifferentUnderOneProfession) {
    auto carrier = engine::SceneObject::Create("Carrier");
    auto player = carrier->Add<AgentPlayer>();
    auto other = carrier->Add<Agent>();
    CMounts mount;
    mount.Modelres = 5, mount.CondiType = 1, mount.CondiParam = " 70 ";
    EXPECT_EQ(mount.GetFinalModelID(player), 5);
    player->RoleAttribute = std::make_shared<RoleAttribute>();
    player->RoleAttribute->ProID = 4;
    EXPECT_EQ(mount.GetFinalModelID(player), 70);
    EXPECT_EQ(mount.GetFinalModelID(other), 5);
    EXPECT_EQ(mount.GetFinalModelID(nullptr), 5);
    mount.CondiParam = "7x";
    EXPECT_EQ(mount.GetFinalModelID(player), 5);
    mount.CondiType = 0, mount.CondiParam = "70";
    EXPECT_EQ(mount.GetFinalModelID(player), 5);
}
