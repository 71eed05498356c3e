#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "tables/row.h"

// One loaded table.
class DataTable {
 public:
    // Loads the table at once.
    explicit DataTable(std::string name);

    const std::string tableName;
    // The size of the table's text in bytes.
    int size = 0;
    TableRows datamap;

    std::string GetDataPath() const;
    // The table stays empty while the game has no resource manager.
    void LoadTable();
    // Replaces all rows. False when no table has this name.
    bool ReadTable(std::string_view text);
    // Null for a key that is not there.
    std::shared_ptr<TableRow> FindRow(int index);
    engine::Value GetRowData(int index);

 private:
    // The row that was found last: many callers ask for the same one again and again.
    std::shared_ptr<TableRow> m_LastRow;
};
