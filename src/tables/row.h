#pragma once

#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/base/value.h"
#include "tables/record.h"

struct TableInfo;

// One row of a data table: its key and its record. A pointer to either keeps both.
class TableRow : public std::enable_shared_from_this<TableRow> {
 public:
    const TableInfo* Table = nullptr;
    int Index = 0;

    virtual ~TableRow() = default;
    virtual void* RecordAddress() = 0;
    // The record, as scripts get it.
    engine::Value GetData();
    // The cell of a column; nil for a column that the table does not have.
    engine::Value GetCell(int column);
};

template <class T>
class StructRow final : public TableRow {
 public:
    T Data;

    void* RecordAddress() override { return &Data; }
};

// The record of a row; null when there is no row, or when its record is of another class.
template <class T>
std::shared_ptr<T> RecordOf(const std::shared_ptr<TableRow>& row) {
    auto* structRow = dynamic_cast<StructRow<T>*>(row.get());
    return structRow ? std::shared_ptr<T>(row, &structRow->Data) : nullptr;
}

// The rows of a table by their keys, in the order of its file.
using TableRows = engine::OrderedMap<int, std::shared_ptr<TableRow>>;
