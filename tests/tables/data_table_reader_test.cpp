#include "tables/data_table_reader.h"

#include <gtest/gtest.h>

namespace {

#define SAMPLE_COLUMNS(column)                                                                                  \
    column(int, Key, "key") column(uint8_t, Byte, "b") column(uint16_t, UShort, "us") column(float, Float, "f") \
        column(std::string, Text, "t") column(int64_t, Long, "l")

struct Sample {
    TABLE_RECORD(Sample, "sample", SAMPLE_COLUMNS)
};

const TableInfo SampleTable{ETT_TABLE_NUM, Sample::TableName, Sample::TableColumns(),
                            []() -> TableRow* { return new StructRow<Sample>; }};
#define HEAD "key\tb\tus\tf\tt\tl\r\nint\tbyte\r\n\r\n"

struct Table {
    TableRows Rows;
    std::vector<std::string> Errors;

    explicit Table(std::string_view text) {
        DataTableReader::ReadTableData(SampleTable, text, Rows, [this](const std::string& m) { Errors.push_back(m); });
    }
    Sample At(int key) const {
        const auto* row = Rows.TryGet(key);
        EXPECT_TRUE(row) << "no row " << key;
        return row ? *RecordOf<Sample>(*row) : Sample();
    }
};

Table Lines(std::string_view lines) {
    return Table(std::string(HEAD).append(lines));
}

using Errors = std::vector<std::string>;

}  // namespace

TEST(DataTableReader, NumbersTakeTheDigitsThatTheyFind) {
    const struct {
        const char* cell;
        int key;
        float real;
    } cases[] = {
        {"12", 12, 12},       {"-7", -7, -7},
        {"7-", -7, -7},       {"", 0, 0},
        {"abc", 0, 0},        {"1.5", 15, 1.5f},
        {"12ab", 12, 12},     {"1 000", 1000, 1000},
        {"1e3", 13, 13},      {"-.25", -25, -0.25f},
        {"1.2.5", 125, 1.7f}, {"2\n3", 23, 23},
        {"2\r3", 23, 23},     {"4294967297", 1, 4294967296.0f},
    };
    for (const auto& c : cases) {
        Table table = Lines(fmt::format("{0}\t\t\t{0}\t\t\r\n", c.cell));
        EXPECT_EQ(table.At(c.key).Key, c.key) << c.cell;
        EXPECT_FLOAT_EQ(table.At(c.key).Float, c.real) << c.cell;
        EXPECT_EQ(table.Errors, Errors()) << c.cell;
    }
}

TEST(DataTableReader, ReportsNumbersThatTheirColumnCannotHold) {
    Table table = Lines("1\t256\t70000\t\t\t\r\n2\t-1\t-1\t\t\t\r\n3\t255\t65535\t\t\t9000000000\r\n");
    EXPECT_EQ(table.At(1).Byte, 0);
    EXPECT_EQ(table.At(1).UShort, 4464);
    EXPECT_EQ(table.At(2).Byte, 255);
    EXPECT_EQ(table.At(2).UShort, 65535);
    EXPECT_EQ(table.At(3).Long, 9000000000);
    EXPECT_EQ(table.Errors, (Errors{
                                "表: sample, 行: 4, 列: 1, 值超过范围!!!",
                                "表: sample, 行: 4, 列: 2, 值超过范围!!!",
                                "表: sample, 行: 5, 列: 1, 值超过范围!!!",
                                "表: sample, 行: 5, 列: 2, 值超过范围!!!",
                            }));
}

TEST(DataTableReader, TextsAreTakenToTheLetter) {
    for (std::string text : {"", " ", "\"a\" \\t", "名字\xE5\x90", "two\nlines", "a\rb"}) {
        Table table = Lines("1\t\t\t\t" + text + "\t\r\n");
        EXPECT_EQ(table.At(1).Text, text);
    }
}

TEST(DataTableReader, FindsTheRowsOfTheText) {
    const struct {
        const char* what;
        const char* text;
        std::vector<int> keys;
    } cases[] = {
        {"nothing but the head", HEAD, {}},
        {"a head that is too short", "key\r\n1\t2\r\n", {}},
        {"lines that end with LF alone", "a\nb\nc\n1\t1\t1\t1\t1\t1\n", {}},
        {"a last line without its end", HEAD "1\t\t\t\t\t\r\n2\t\t\t\t\t7", {1, 2}},
        {"surplus cells", HEAD "1\t\t\t\t\t\t9\t9\r\n2\t\t\t\t\t\r\n", {1, 2}},
    };
    for (const auto& c : cases) {
        Table table(c.text);
        EXPECT_EQ(table.Rows.Keys(), c.keys) << c.what;
        EXPECT_EQ(table.Errors, Errors()) << c.what;
    }
}

TEST(DataTableReader, ALaterRowTakesThePlaceOfTheEarlierOne) {
    Table table = Lines("5\t1\t\t\t\t\r\n3\t\t\t\t\t\r\n5\t2\t\t\t\t\r\n");
    EXPECT_EQ(table.Rows.Keys(), (std::vector<int>{5, 3}));
    EXPECT_EQ(table.At(5).Byte, 2);
}

TEST(DataTableReader, ALineThatIsTooShortHarmsNoOther) {
    Table table = Lines("1\t2\t3\t4.5\r\n2\t7\t\t\tx\t8\r\n3\t256\r\n4\t\t\t\t\t\r\n");
    EXPECT_EQ(table.Errors, (Errors{"表: sample, 行: 4, 缺少数据!!!", "表: sample, 行: 6, 缺少数据!!!",
                                    "表: sample, 行: 6, 列: 1, 值超过范围!!!"}));
    EXPECT_EQ(table.At(1).Float, 4.5f);
    EXPECT_EQ(table.At(1).Text, "");
    EXPECT_EQ(table.At(2).Byte, 7);
    EXPECT_EQ(table.At(2).Long, 8);
}

TEST(DataTableReader, AnEmptyLineAtTheEndMissesEveryCell) {
    Table table = Lines("1\t2\t3\t4\t5\t6\r\n\r\n");
    EXPECT_EQ(table.Rows.Keys(), (std::vector<int>{1, 0}));
    EXPECT_EQ(table.Errors, Errors(5, "表: sample, 行: 5, 缺少数据!!!"));
}
