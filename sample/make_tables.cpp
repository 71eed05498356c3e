// Makes the data tables of the sample world out of files that are written by hand.
#include <charconv>
#include <cstdio>
#include <map>
#include <set>

#include "engine/base/text.h"
#include "engine/files/file.h"
#include "tables/data_table_reader.h"
#include "tables/table_list.h"

static const char* const s_Usage = R"(Usage: make_tables INPUT OUTPUT

Writes every data table of the client into OUTPUT. INPUT holds files with a part for each table:

  [item] itemID  nameID      value
  30101          小回春丹    10

- Cells are parted by TABs, and more TABs may follow. Columns that are not named are empty.
- Several tables that are alike share a part: [shop_item_1 shop_item_2].
- Where a column holds the number of a text, the text itself may stand; it is put into the table "txt".
)";

namespace {

using Cells = std::vector<std::string>;

// The records of a table, each with a cell for every column.
struct Table {
    const TableInfo* Info;
    std::vector<Cells> Records;
};

class Tables {
 public:
    void Read(const std::string& path);
    void Write(const std::string& folder);

 private:
    struct Part {
        std::vector<Table*> Tables;
        std::vector<std::vector<size_t>> Columns;  // of each table, where the cells go
    };
    Part Begin(const std::string& line);
    void Add(const Part& part, const Cells& cells);
    std::string NumberOf(const std::string& text);

    std::map<std::string, Table> m_Tables;
    std::map<std::string, std::string> m_TextNumbers;
};

[[noreturn]] void Fail(const std::string& text) {
    throw std::runtime_error(text);
}

size_t IndexOf(const TableInfo& table, const std::string& header) {
    for (size_t i = 0; i < table.Columns.size(); ++i) {
        if (table.Columns[i].Header == header) return i;
    }
    Fail(fmt::format("table {} has no column \"{}\"", table.Name, header));
}

bool IsNumber(const std::string& cell) {
    double value = 0;
    auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), value);
    return error == std::errc() && end == cell.data() + cell.size();
}

void Tables::Read(const std::string& path) {
    Part part;
    int number = 0;
    const std::string text = engine::ReplaceAll(engine::File::ReadText(path), "\r\n", "\n");
    for (const std::string& line : engine::Split(text, '\n')) {
        ++number;
        // Spreadsheets fill each line with TABs up to the widest part.
        if (line.find_first_not_of('\t') == line.npos) continue;
        try {
            if (line[0] == '[') {
                part = Begin(line);
            } else {
                Add(part, engine::Split(line, "\t"));
            }
        } catch (const std::runtime_error& error) {
            Fail(fmt::format("{}:{}: {}", path, number, error.what()));
        }
    }
}

Tables::Part Tables::Begin(const std::string& line) {
    size_t end = line.find("] ");
    if (end == line.npos) Fail("expected \"[table] column ...\"");
    Cells headers = engine::Split(line.substr(end + 2), "\t", engine::EmptyParts::Drop);
    Part part;
    for (const std::string& name : engine::Split(line.substr(1, end - 1), " ")) {
        const TableInfo* info = FindTable(name);
        if (!info || !info->HasFile) Fail("there is no table \"" + name + "\"");
        part.Tables.push_back(&m_Tables.try_emplace(name, Table{info, {}}).first->second);
        auto& columns = part.Columns.emplace_back();
        for (const std::string& header : headers) columns.push_back(IndexOf(*info, header));
    }
    return part;
}

void Tables::Add(const Part& part, const Cells& cells) {
    for (size_t i = 0; i < part.Tables.size(); ++i) {
        Table& table = *part.Tables[i];
        const auto& columns = part.Columns[i];
        bool fits = cells.size() >= columns.size() &&
                    std::all_of(cells.begin() + columns.size(), cells.end(), std::mem_fn(&std::string::empty));
        if (!fits) Fail(fmt::format("expected {} cells, found {}", columns.size(), cells.size()));
        Cells record(table.Info->Columns.size());
        for (size_t cell = 0; cell < columns.size(); ++cell) {
            bool isText = table.Info->Columns[columns[cell]].Kind == CellKind::Text;
            bool isPlain = isText || cells[cell].empty() || IsNumber(cells[cell]);
            record[columns[cell]] = isPlain ? cells[cell] : NumberOf(cells[cell]);
        }
        table.Records.push_back(std::move(record));
    }
}

// The same text has the same number everywhere.
std::string Tables::NumberOf(const std::string& text) {
    constexpr size_t First = 10001;  // lower ones are written by hand
    auto [entry, isNew] = m_TextNumbers.try_emplace(text, std::to_string(First + m_TextNumbers.size()));
    return entry->second;
}

void Tables::Write(const std::string& folder) {
    auto& texts = m_Tables.at("txt").Records;
    for (const auto& [text, number] : m_TextNumbers) texts.push_back({number, text, text});

    for (const TableInfo& info : AllTables()) {
        auto table = m_Tables.find(info.Name);
        if (table == m_Tables.end()) Fail(fmt::format("table {} has no records", info.Name));
        // The names of the columns; two more lines that nobody reads.
        Cells names;
        for (const TableColumn& column : info.Columns) names.emplace_back(column.Header);
        std::string text = engine::Join(names, "\t") + "\r\n\r\n\r\n";
        std::set<int> keys;
        for (const Cells& record : table->second.Records) {
            if (!keys.insert(std::atoi(record[0].c_str())).second)
                Fail(fmt::format("table {} has the key {} twice", info.Name, record[0]));
            text += engine::Join(record, "\t") + "\r\n";
        }

        // A table that the client would complain about is an error here.
        TableRows rows;
        DataTableReader::ReadTableData(info, text, rows, [](const std::string& error) { Fail(error); });
        engine::File::WriteText(fmt::format("{}/{}.txt", folder, info.Name), text);
    }
}

}  // namespace

int main(int count, char** words) {
    if (count != 3) {
        std::fputs(s_Usage, stderr);
        return 2;
    }
    try {
        Tables tables;
        for (const auto& entry : engine::Folder::List(words[1])) tables.Read(words[1] + ("/" + entry.Name));
        engine::Folder::Create(words[2]);
        tables.Write(words[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "make_tables: %s\n", error.what());
        return 1;
    }
    return 0;
}
