#include "tables/table_list.h"

#include <set>

#include <gtest/gtest.h>

#include "tables/data_table_reader.h"
#include "tables/records/activity_info.h"
#include "tables/records/creat_role_info.h"
#include "tables/records/equip_info.h"
#include "tables/records/table_rank_info.h"

namespace {

// Another value for each column, as its cell holds it.
std::string CellOf(const TableColumn& column, size_t index) {
    switch (column.Kind) {
        case CellKind::Byte:
            return fmt::format("{}", 100 + index);
        case CellKind::Short:
            return fmt::format("{}", -20000 - static_cast<int>(index));
        case CellKind::UShort:
            return fmt::format("{}", 60000 + index);
        case CellKind::UInt:
            return fmt::format("{}", 4000000000 + index);
        case CellKind::Long:
            return fmt::format("{}", 9000000000 + index);
        case CellKind::Float:
            return fmt::format("{}.5", index);
        case CellKind::Text:
            return fmt::format("text {}", index);
        default:
            return fmt::format("{}", 1000000 + index);
    }
}

std::string TextOf(const TableColumn& column, const void* record) {
    switch (column.Kind) {
        case CellKind::Byte:
            return fmt::format("{}", column.In<uint8_t>(record));
        case CellKind::Short:
            return fmt::format("{}", column.In<int16_t>(record));
        case CellKind::UShort:
            return fmt::format("{}", column.In<uint16_t>(record));
        case CellKind::UInt:
            return fmt::format("{}", column.In<uint32_t>(record));
        case CellKind::Long:
            return fmt::format("{}", column.In<int64_t>(record));
        case CellKind::Float:
            return fmt::format("{}", column.In<float>(record));
        case CellKind::Text:
            return column.In<std::string>(record);
        default:
            return fmt::format("{}", column.In<int>(record));
    }
}

std::shared_ptr<Row> ReadOneRow(const TableInfo& table) {
    std::string text = "\r\n\r\n\r\n";
    for (size_t i = 0; i < table.Columns.size(); ++i) text += (i ? "\t" : "") + CellOf(table.Columns[i], i);
    TableRows rows;
    DataTableReader::ReadTableData(table, text, rows, [](const std::string& error) { ADD_FAILURE() << error; });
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
        std::shared_ptr<Row> row = ReadOneRow(table);
        EXPECT_EQ(std::to_string(row->Index), CellOf(table.Columns[0], 0)) << table.Name;
        for (size_t i = 0; i < table.Columns.size(); ++i) {
            const TableColumn& column = table.Columns[i];
            EXPECT_EQ(TextOf(column, row->RecordAddress()), CellOf(column, i)) << table.Name << "." << column.Property;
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
