#include "tables/table_list.h"

#include <set>

#include <gtest/gtest.h>

#include "tables/data_table_reader.h"
#include "tables/records/activity_info.h"
#include "tables/records/creat_role_info.h"
#include "tables/records/equip_info.h"
#include "tables/records/table_rank_info.h"
#include "tests/support/tables.h"

namespace {

std::shared_ptr<TableRow> ReadOneRow(const TableInfo& table) {
    TableRows rows;
    DataTableReader::ReadTableData(table, TextOfOneRow(table), rows,
                                   [](const std::string& error) { ADD_FAILURE() << error; });
    EXPECT_EQ(rows.Count(), 1u) << table.Name;
    return rows.First().second;
}

template <class T>
std::shared_ptr<T> ReadOne() {
    return RecordOf<T>(ReadOneRow(*FindTable(T::TableName)));
}

}  // namespace

TEST(TableList, EveryColumnOfEveryTableHasACellOfItsOwn) {
    EXPECT_EQ(AllTables().size(), 181u);
    std::set<ENUM_TABLE_TYPE> ids;
    for (const TableInfo& table : AllTables()) {
        std::shared_ptr<TableRow> row = ReadOneRow(table);
        EXPECT_EQ(std::to_string(row->Index), CellOf(table.Columns[0], 0)) << table.Name;
        for (size_t i = 0; i < table.Columns.size(); ++i) {
            const TableColumn& column = table.Columns[i];
            EXPECT_EQ(row->GetCell(int(i)).ToText(), CellOf(column, i)) << table.Name << "." << column.Property;
        }
        EXPECT_TRUE(ids.insert(table.Id).second) << table.Name;
        EXPECT_EQ(FindTable(table.Name), &table);
    }
}

TEST(TableList, OddColumnsKeepTheirReading) {
    EXPECT_EQ(ReadOne<CTableRankInfo>()->RankName, 1000005);
    EXPECT_EQ(ReadOne<CActivityInfo>()->IsRemind, 120);
    EXPECT_EQ(ReadOne<CCreatRoleInfo>()->Skll3Id1, 1000043);
    EXPECT_EQ(ReadOne<CCreatRoleInfo>()->ClothesID, 1000059);
    EXPECT_EQ(ReadOne<EquipInfo>()->Attr10Value, 39.5f);
    EXPECT_EQ(ReadOne<CEquipRandAttr>()->NumMax24, 1000096);
}

TEST(TableList, KnowsTablesByTheirExactName) {
    EXPECT_EQ(FindTable("union_reward")->Id, ETT_GUILD_REWARD);
    EXPECT_EQ(FindTable("union_skill")->Id, ETT_GUILD_SKILL);
    EXPECT_EQ(FindTable("camp_lv")->Id, ETT_CAMP_LV);
    EXPECT_TRUE(FindTable("EffectData"));
    EXPECT_FALSE(FindTable("Item"));
}
