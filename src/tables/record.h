// What makes a class the record of a data table. The class lists its columns once, each as its type, its property and
// its header in the table's file; column 0 is the key. The data members, the reader, the access by name and by position
// and the scripts' properties all follow from that list. See any record in tables/records/.
#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

enum class CellKind : uint8_t { Bool, SByte, Byte, Short, UShort, Int, UInt, Long, ULong, Float, Double, Text };

template <class T>
inline constexpr CellKind CellKindOf = T::IsNoCellType;
template <>
inline constexpr CellKind CellKindOf<bool> = CellKind::Bool;
template <>
inline constexpr CellKind CellKindOf<int8_t> = CellKind::SByte;
template <>
inline constexpr CellKind CellKindOf<uint8_t> = CellKind::Byte;
template <>
inline constexpr CellKind CellKindOf<int16_t> = CellKind::Short;
template <>
inline constexpr CellKind CellKindOf<uint16_t> = CellKind::UShort;
template <>
inline constexpr CellKind CellKindOf<int32_t> = CellKind::Int;
template <>
inline constexpr CellKind CellKindOf<uint32_t> = CellKind::UInt;
template <>
inline constexpr CellKind CellKindOf<int64_t> = CellKind::Long;
template <>
inline constexpr CellKind CellKindOf<uint64_t> = CellKind::ULong;
template <>
inline constexpr CellKind CellKindOf<float> = CellKind::Float;
template <>
inline constexpr CellKind CellKindOf<double> = CellKind::Double;
template <>
inline constexpr CellKind CellKindOf<std::string> = CellKind::Text;

// Calls the function with the C++ type of a cell of this kind, as a std::type_identity.
template <class Use>
auto WithTypeOf(CellKind kind, Use use) {
    switch (kind) {
        case CellKind::Bool:
            return use(std::type_identity<bool>());
        case CellKind::SByte:
            return use(std::type_identity<int8_t>());
        case CellKind::Byte:
            return use(std::type_identity<uint8_t>());
        case CellKind::Short:
            return use(std::type_identity<int16_t>());
        case CellKind::UShort:
            return use(std::type_identity<uint16_t>());
        case CellKind::Int:
            return use(std::type_identity<int32_t>());
        case CellKind::UInt:
            return use(std::type_identity<uint32_t>());
        case CellKind::Long:
            return use(std::type_identity<int64_t>());
        case CellKind::ULong:
            return use(std::type_identity<uint64_t>());
        case CellKind::Float:
            return use(std::type_identity<float>());
        case CellKind::Double:
            return use(std::type_identity<double>());
        case CellKind::Text:
            break;
    }
    return use(std::type_identity<std::string>());
}

struct TableColumn {
    std::string_view Property;
    std::string_view Header;
    uint16_t Offset;
    CellKind Kind;

    // The column's cell in a record of its class.
    template <class T>
    T& In(void* record) const {
        return *reinterpret_cast<T*>(static_cast<char*>(record) + Offset);
    }
    template <class T>
    const T& In(const void* record) const {
        return *reinterpret_cast<const T*>(static_cast<const char*>(record) + Offset);
    }
};

// The key of a record: its column 0, whatever the width.
inline int KeyOf(std::span<const TableColumn> columns, const void* record) {
    const TableColumn& key = columns[0];
    if (key.Kind == CellKind::Byte) return key.In<uint8_t>(record);
    if (key.Kind == CellKind::UShort) return key.In<uint16_t>(record);
    return key.In<int>(record);
}

// The ids of a record that are set: 0 and less stand for none.
inline std::vector<int> UsedIds(std::initializer_list<int> ids) {
    std::vector<int> used;
    for (int id : ids) {
        if (id > 0) used.push_back(id);
    }
    return used;
}

#define TABLE_FIELD(type, property, header) type property{};
#define TABLE_COLUMN(type, property, header) \
    TableColumn{#property, header, offsetof(TableRecord, property), CellKindOf<type>},

#define TABLE_RECORD(Class, table, COLUMNS)                               \
    COLUMNS(TABLE_FIELD)                                                  \
    using TableRecord = Class;                                            \
    static constexpr const char* ClassName = #Class;                      \
    static constexpr const char* TableName = table;                       \
    static std::span<const TableColumn> TableColumns() {                  \
        static constexpr TableColumn columns[] = {COLUMNS(TABLE_COLUMN)}; \
        return columns;                                                   \
    }
