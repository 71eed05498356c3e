// The short way to the data tables. A record class knows its table: Row<MonsterInfo>(id)->Name. Records belong to their
// tables and are for reading.
#pragma once

#include <string>
#include <type_traits>

#include "tables/row.h"

// Null when the table has no such row. That is an error in the data and reported once, unless the key is 0.
std::shared_ptr<TableRow> FindRow(const char* table, int key, bool report = true);
// The table's own rows; null for a table that is not loaded.
std::shared_ptr<TableRows> RowsOf(const char* table);

template <class T>
std::shared_ptr<T> Row(int key) {
    return RecordOf<T>(FindRow(T::TableName, key));
}
// The row of a key that may be missing, which is not reported.
template <class T>
std::shared_ptr<T> RowIfAny(int key) {
    return RecordOf<T>(FindRow(T::TableName, key, false));
}
// An empty record stands for a missing one, which is reported.
template <class T>
std::shared_ptr<T> RowOrEmpty(int key) {
    auto record = Row<T>(key);
    return record ? record : std::make_shared<T>();
}

// All records by their keys, in the order of the table's file; empty for a table that is not loaded. The map is the
// caller's own.
template <class T>
engine::OrderedMap<int, std::shared_ptr<T>> Rows() {
    engine::OrderedMap<int, std::shared_ptr<T>> records;
    if (auto rows = RowsOf(T::TableName)) {
        for (const auto& [key, row] : *rows) {
            // Scripts can put anything into a table, so some rows may have no such record.
            if (auto record = RecordOf<T>(row)) records.Add(key, record);
        }
    }
    return records;
}

// A constant of the game, as an int, a float or a std::string. A missing constant is reported, and reads as 0 or as
// what the caller gives for it.
template <class T>
T Constant(int id);
template <class T>
T Constant(int id, const std::type_identity_t<T>& otherwise);
// The text that users see; empty for a missing row, which is reported.
std::string Text(int id);
// The text whose id is the value of a constant.
std::string TextConstant(int id);
