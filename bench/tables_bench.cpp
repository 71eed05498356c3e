// The load of 50 MB of data tables: by the reader that serves all of them, and by loops written for each record.
#include <malloc.h>

#include <random>

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "tables/data_table_reader.h"
#include "tables/records/equip_info.h"
#include "tables/records/item_info.h"
#include "tables/records/mission_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/txt_info.h"

namespace {

// Reads the cells that a loop knows by heart.
struct Cells {
    // A cursor over the text: each Read takes one cell from p and leaves p at the start of the
    // next. A copy is cheap, so ReadAll takes its own.
    const char* p;
    const char* end;

    // A cell ends at a tab or at the "\n" of "\r\n"; a lone "\n" belongs to the cell. The check
    // looks one byte back, so text must exist before the first cell.
    bool EndsHere(const char* at) const { return *at == '\t' || (*at == '\n' && at[-1] == '\r'); }
    void Read(std::string& text) {
        const char* start = p;
        while (p != end && !EndsHere(p)) ++p;
        // At a line end p stands on "\n", so p - 1 drops the "\r" as well: "ab\r\n" gives "ab". At
        // a tab or at the end of the text nothing is dropped.
        text.assign(start, p != end && *p == '\n' ? p - 1 : p);
        if (p != end) ++p;
    }
    template <class Integer>
    void Read(Integer& number) {
        // Characters other than digits and '-' are passed over, which also disposes of the "\r"
        // before a line end. "-12" gives 12 with sign -1, so -12; an empty cell gives 0.
        int64_t value = 0, sign = 1;
        for (; p != end && !EndsHere(p); ++p) {
            if (*p >= '0' && *p <= '9') value = value * 10 + *p - '0';
            if (*p == '-') sign = -1;
        }
        number = Integer(value * sign);
        if (p != end) ++p;
    }
    void Read(float& number) {
        // A weight of 0 means that no point has been met, and multiplying it by 0.1 keeps it 0.
        // "12.5" goes 1, 12, then 12 + 0.1 * 5.
        float value = 0, weight = 0, sign = 1;
        for (; p != end && !EndsHere(p); ++p) {
            if (*p == '-') sign = -1;
            if (*p == '.') weight = 0.1f;
            if (*p < '0' || *p > '9') continue;
            value = weight == 0 ? value * 10 + float(*p - '0') : value + weight * float(*p - '0');
            weight *= 0.1f;
        }
        number = value * sign;
        if (p != end) ++p;
    }
};

#define READ_COLUMN(type, property, header) cells.Read(record.property);
// Makes one ReadAll overload per record class. The unnamed pointer only selects the overload and
// is not followed. A row is exactly as many Read calls as COLUMNS has entries: no call checks
// whether a tab or a line end closed its cell, so the list must match the text in number and
// order.
#define HAND_WRITTEN(Class, COLUMNS)                                     \
    void ReadAll(Cells cells, TableRows& rows, Class*) {                 \
        while (cells.p != cells.end) {                                   \
            std::shared_ptr<StructRow<Class>> row(new StructRow<Class>); \
            Class& record = row->Data;                                   \
            COLUMNS(READ_COLUMN)                                         \
            row->Index = int(record.*Key(&record));                      \
            rows.Set(row->Index, row);                                   \
        }                                                                \
    }
// The Key overloads name the field that becomes the row's index. They return a pointer to a
// member, whose type differs between classes, hence auto. They must stand before the HAND_WRITTEN
// lines, whose functions call them.
auto Key(EquipInfo*) {
    return &EquipInfo::ItemID;
}
auto Key(CItemInfo*) {
    return &CItemInfo::ItemID;
}
auto Key(MissionInfo*) {
    return &MissionInfo::Id;
}
auto Key(MonsterInfo*) {
    return &MonsterInfo::Id;
}
auto Key(SSkillDate*) {
    return &SSkillDate::Id;
}
auto Key(TxtInfo*) {
    return &TxtInfo::m_Id;
}
HAND_WRITTEN(EquipInfo, EQUIP_INFO_COLUMNS)
HAND_WRITTEN(CItemInfo, ITEM_INFO_COLUMNS)
HAND_WRITTEN(MissionInfo, MISSION_INFO_COLUMNS)
HAND_WRITTEN(MonsterInfo, MONSTER_INFO_COLUMNS)
HAND_WRITTEN(SSkillDate, SKILL_DATE_COLUMNS)
HAND_WRITTEN(TxtInfo, TXT_INFO_COLUMNS)

struct Table {
    const TableInfo* Info;
    std::string Text;
    // Hides the record's type, so that tables of different classes fit in one vector.
    void (*ReadByHand)(Cells cells, TableRows& rows);
    size_t RecordSize;
};

// Fills a table with rows until the text reaches the size. The fixed seed gives the same text in
// every run.
std::string MakeText(const TableInfo& table, size_t size) {
    std::mt19937 random(1);
    // Three empty lines, six bytes, come before the first row. LoadTablesByHand skips exactly
    // these six.
    std::string text = "\r\n\r\n\r\n";
    // The key must fit its column: with a 16-bit key, row 65535 is followed by key 0, and then the
    // keys repeat from 1.
    int maxKey = table.Columns[0].Kind == CellKind::UShort ? 65536 : 1 << 30;
    for (int row = 1; text.size() < size; ++row) {
        text += fmt::format("{}", row % maxKey);
        for (const TableColumn& column : table.Columns.subspan(1)) {
            // The shift is from 8 to 31 bits, so numbers have at most 24 bits and cells vary in
            // length.
            uint32_t value = random() >> (random() % 24 + 8);
            text += '\t';
            if (column.Kind == CellKind::Text)
                text.append(value % 40, 'x');
            else if (column.Kind == CellKind::Byte)
                text += fmt::format("{}", value % 256);
            else if (column.Kind == CellKind::UShort)
                text += fmt::format("{}", value % 65536);
            else if (column.Kind == CellKind::Float)
                text += fmt::format("{}.{}", value % 100, value % 10);
            else
                text += fmt::format("{}", value);
        }
        text += "\r\n";
    }
    return text;
}

template <class T>
Table MakeTable() {
    const TableInfo* info = FindTable(T::TableName);
    // Six tables share the 50 MB, about 8.3 MB each. The null pointer only picks the ReadAll
    // overload for T.
    return {info, MakeText(*info, 50'000'000 / 6),
            [](Cells cells, TableRows& rows) { ReadAll(cells, rows, static_cast<T*>(nullptr)); }, sizeof(T)};
}

const std::vector<Table>& Tables() {
    // Built on the first call and kept, so all benchmarks read the same text.
    static const std::vector<Table> tables{MakeTable<EquipInfo>(),   MakeTable<CItemInfo>(),  MakeTable<MissionInfo>(),
                                           MakeTable<MonsterInfo>(), MakeTable<SSkillDate>(), MakeTable<TxtInfo>()};
    return tables;
}

template <class Read>
void Load(benchmark::State& state, Read read) {
    size_t bytes = 0;
    // This first use of Tables() also builds the texts, before the timed loop starts.
    for (const Table& table : Tables()) bytes += table.Text.size();
    for (auto _ : state) {
        for (const Table& table : Tables()) {
            // The rows are made and destroyed inside the loop, so the time includes freeing them.
            TableRows rows;
            read(table, rows);
            benchmark::DoNotOptimize(rows);
        }
    }
    state.SetBytesProcessed(int64_t(bytes * state.iterations()));
}

void ReadWithReader(const Table& table, TableRows& rows) {
    DataTableReader::ReadTableData(*table.Info, table.Text, rows, [](const std::string&) {});
}

void LoadTables(benchmark::State& state) {
    Load(state, ReadWithReader);
}
void LoadTablesByHand(benchmark::State& state) {
    Load(state, [](const Table& table, TableRows& rows) {
        // Starts after the six bytes of empty lines, which also gives EndsHere a byte to look back
        // at.
        table.ReadByHand({table.Text.data() + 6, table.Text.data() + table.Text.size()}, rows);
    });
}

void MemoryOfTables(benchmark::State& state) {
    size_t held = 0, records = 0, rowCount = 0;
    for (auto _ : state) {
        for (const Table& table : Tables()) {
            // Tables() has already built the texts by now, so the difference holds only what
            // reading adds. The rows of one table are freed before the next is measured.
            size_t before = mallinfo2().uordblks;
            TableRows rows;
            ReadWithReader(table, rows);
            held += mallinfo2().uordblks - before;
            // RecordSize is sizeof the class, without the characters that its strings keep
            // elsewhere. The gap between the two counters is therefore the cost of such strings,
            // of the row objects and of the container.
            records += rows.Count() * table.RecordSize;
            rowCount += rows.Count();
        }
    }
    state.counters["bytes/row"] = double(held) / double(rowCount);
    state.counters["bytes/record"] = double(records) / double(rowCount);
}

BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);
BENCHMARK(LoadTablesByHand)->Unit(benchmark::kMillisecond);
BENCHMARK(MemoryOfTables)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
