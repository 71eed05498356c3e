#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "tables/row.h"
#include "tables/table_list.h"

// Reads the text of a data table, record by record. Lines end with CR LF, cells with a TAB; a few header lines come
// first. Nothing in a cell is an error: a number takes the digits that it finds, a text everything. What is reported is
// a line that ends too early and a number that its column cannot hold.
class DataTableReader {
 public:
    using ErrorSink = std::function<void(const std::string& message)>;

    static constexpr int DATA_ROW_START = 3;

    // Adds a row for each line. A row whose key is there already takes the place of the earlier one.
    static void ReadTableData(const TableInfo& table, std::string_view text, TableRows& rows,
                              const ErrorSink& reportError);

    // Name, text and sink must outlive the reader.
    DataTableReader(std::string_view tableName, std::string_view text, const ErrorSink& reportError);

    bool IsAtEnd() const { return m_Position == m_End; }
    // Fills a record from the next line. The record is of the class that these columns describe.
    void ReadRecord(std::span<const TableColumn> columns, void* record);

 private:
    void SkipHead();
    void SkipSurplusCells();
    // False for a number that the column cannot hold; its low bits are kept.
    bool ReadCell(const TableColumn& column, void* record);

    // Each of these reads one cell and moves behind it.
    template <class Integer>
    Integer ReadInteger();
    template <class Integer>
    bool ReadNarrowInteger(Integer& number);
    template <class Real>
    Real ReadReal();
    void ReadText(std::string& text);

    template <class TakeCharacter>
    const char* ScanCell(TakeCharacter take);

    std::string_view m_TableName;
    const ErrorSink& m_ReportError;
    const char* m_Position;
    const char* m_End;
    int m_Line = DATA_ROW_START + 1;
    // Whether the last cell was also the last one of its line.
    bool m_LineEnd = false;
};
