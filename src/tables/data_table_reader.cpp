/*
 * Turns the text of a table into rows in one pass, while the table's column list decides the type
 * and place of each value. ReadRecord walks over the columns, ReadCell picks the reader for each
 * kind, and these readers rely on ScanCell to find the end of a cell. They share m_Position and
 * m_LineEnd, so cells must be read in the order of the text.
 */
#include "tables/data_table_reader.h"

#include <type_traits>
#include <utility>

#include <fmt/format.h>

void DataTableReader::ReadTableData(const TableInfo& table, std::string_view text, TableRows& rows,
                                    const ErrorSink& reportError) {
    DataTableReader reader(table.Name, text, reportError);
    // A CR LF at the very end adds no record, but an empty line among the others does.
    while (!reader.IsAtEnd()) {
        std::shared_ptr<TableRow> row = table.BuildRow();
        void* record = row->RecordAddress();
        reader.ReadRecord(table.Columns, record);
        // The key is taken from the record itself, so the cells must have been read first.
        row->Index = KeyOf(table.Columns, record);
        rows.Set(row->Index, row);
    }
}

DataTableReader::DataTableReader(std::string_view tableName, std::string_view text, const ErrorSink& reportError)
    : m_TableName(tableName), m_ReportError(reportError), m_Position(text.data()), m_End(text.data() + text.size()) {
    SkipHead();
}

// A text with fewer header lines has no records.
void DataTableReader::SkipHead() {
    std::string_view text(m_Position, m_End - m_Position);
    size_t end = 0;
    for (int line = 0; line < DATA_ROW_START; ++line) {
        size_t lineEnd = text.find("\r\n", end);
        if (lineEnd == std::string_view::npos) {
            m_Position = m_End;
            return;
        }
        // Steps over the CR LF. Three header lines of one character each put end at 3, 6 and 9,
        // where the first record starts.
        end = lineEnd + 2;
    }
    m_Position += end;
}

void DataTableReader::ReadRecord(std::span<const TableColumn> columns, void* record) {
    const char* nextLine = nullptr;
    for (size_t i = 0; i < columns.size(); ++i) {
        bool fits = ReadCell(columns[i], record);
        bool isShort = m_LineEnd && i + 1 < columns.size();
        if (isShort && !nextLine) {
            m_ReportError(fmt::format("表: {}, 行: {}, 缺少数据!!!", m_TableName, m_Line));
            // The missing cells read as empty, like those behind the end of the text.
            if (!IsAtEnd()) nextLine = std::exchange(m_Position, m_End);
        }
        // The message counts lines from 1, but columns from 0.
        if (!fits) m_ReportError(fmt::format("表: {}, 行: {}, 列: {}, 值超过范围!!!", m_TableName, m_Line, i));
    }
    if (nextLine) {
        m_Position = nextLine;
    } else if (!m_LineEnd) {
        SkipSurplusCells();
    }
    ++m_Line;
}

void DataTableReader::SkipSurplusCells() {
    std::string_view rest(m_Position, m_End - m_Position);
    size_t lineEnd = rest.find("\r\n");
    m_Position = lineEnd == std::string_view::npos ? m_End : m_Position + lineEnd + 2;
}

bool DataTableReader::ReadCell(const TableColumn& column, void* record) {
    switch (column.Kind) {
        case CellKind::Bool:
            // Words have no digits, so "true" reads as 0 and gives false; a 1 is needed.
            column.In<bool>(record) = ReadInteger<int32_t>() != 0;
            break;
        case CellKind::SByte:
            return ReadNarrowInteger(column.In<int8_t>(record));
        case CellKind::Byte:
            return ReadNarrowInteger(column.In<uint8_t>(record));
        case CellKind::Short:
            return ReadNarrowInteger(column.In<int16_t>(record));
        case CellKind::UShort:
            return ReadNarrowInteger(column.In<uint16_t>(record));
        case CellKind::Int:
        case CellKind::UInt:
            // Signed and unsigned columns can share this, since wrapping keeps the bits:
            // 4294967295 is stored as -1, which has the same bits.
            column.In<int32_t>(record) = ReadInteger<int32_t>();
            break;
        case CellKind::Long:
        case CellKind::ULong:
            column.In<int64_t>(record) = ReadInteger<int64_t>();
            break;
        case CellKind::Float:
            column.In<float>(record) = ReadReal<float>();
            break;
        case CellKind::Double:
            column.In<double>(record) = ReadReal<double>();
            break;
        case CellKind::Text:
            ReadText(column.In<std::string>(record));
            break;
    }
    return true;
}

// A cell ends at a TAB, at a CR LF, which ends the line too, or at the end of the text. The header lines guarantee that
// there is a character before any cell. Returns the end of the cell's own characters.
template <class TakeCharacter>
const char* DataTableReader::ScanCell(TakeCharacter take) {
    for (const char* p = m_Position; p != m_End; ++p) {
        bool isLineEnd = *p == '\n' && p[-1] == '\r';
        if (isLineEnd || *p == '\t') {
            m_LineEnd = isLineEnd;
            m_Position = p + 1;
            return isLineEnd ? p - 1 : p;
        }
        // The CR of a line end arrives here too, because it is recognized only at the LF. Number
        // readers ignore it, and ReadText goes by the returned end instead.
        take(*p);
    }
    m_LineEnd = true;
    m_Position = m_End;
    return m_End;
}

// Reads digits, and wraps around when there are too many. A minus counts wherever it stands.
template <class Integer>
Integer DataTableReader::ReadInteger() {
    // Unsigned, because overflow and the negation below are then defined to wrap.
    std::make_unsigned_t<Integer> value = 0;
    bool isNegative = false;
    ScanCell([&](char c) {
        unsigned digit = static_cast<unsigned char>(c) - '0';
        if (digit < 10) {
            value = value * 10 + digit;
        } else if (c == '-') {
            isNegative = true;
        }
    });
    return static_cast<Integer>(isNegative ? -value : value);
}

template <class Integer>
bool DataTableReader::ReadNarrowInteger(Integer& number) {
    int value = ReadInteger<int32_t>();
    number = static_cast<Integer>(value);
    // For a Byte column, 300 is stored as 44 and -1 as 255; both differ from the value read and
    // are reported.
    return number == value;
}

// Reads digits and points; every point starts the fraction again.
template <class Real>
Real DataTableReader::ReadReal() {
    Real value = 0;
    Real weight = 0;
    bool isNegative = false;
    ScanCell([&](char c) {
        int digit = c - '0';
        if (digit >= 0 && digit < 10) {
            // A weight of 0 means that no point has come yet. In "12.5" the digits 1 and 2 build
            // 12, the point sets the weight to 0.1, and the 5 adds 0.5.
            if (weight == 0) {
                value = value * 10 + digit;
            } else {
                value += weight * digit;
                weight *= 0.1f;
            }
        } else if (c == '.') {
            weight = 0.1f;
        } else if (c == '-') {
            isNegative = true;
        }
    });
    return isNegative ? -value : value;
}

void DataTableReader::ReadText(std::string& text) {
    // Kept now, since ScanCell moves m_Position behind the cell.
    const char* start = m_Position;
    const char* end = ScanCell([](char) {});
    text.assign(start, end);
}
