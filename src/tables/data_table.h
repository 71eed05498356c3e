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
    // Of its text, in bytes.
    int size = 0;
    TableRows datamap;

    std::string GetDataPath() const;
    // Stays empty while the game has no resource manager.
    void LoadTable();
    // Replaces all rows. False when no table has this name.
    bool ReadTable(std::string_view text);
    // Null for a key that is not there.
    std::shared_ptr<TableRow> FindRow(int index);
    engine::Value GetRowData(int index);

 private:
    // Many callers ask for the same row again and again.
    std::shared_ptr<TableRow> m_LastRow;
};
