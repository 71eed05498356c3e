#pragma once

#include "engine/base/enum_names.h"
#include "engine/maths/vectors.h"
#include "tables/record.h"
#include "tables/records/define_content_ids.h"

namespace engine {
class Value;
}

#define TABLE_DEFINE_COLUMNS(column) \
    column(int, DefineID, "id")      \
    column(std::string, DefineContent, "value")

// A constant of the game. Its value is kept as text and read as what the caller asks for. A value that cannot be read
// so is reported once and counts as 0.
struct CTableDefine : DefineContentIds {
    TABLE_RECORD(CTableDefine, "public_data", TABLE_DEFINE_COLUMNS)

    CTableDefine() : DefineContent("0") {}

    NAMED_ENUM(EContentType, TypeNone, TypeBool, TypeInt, TypeShort, TypeUShort, TypeByte, TypeLong, TypeFloat,
               TypeString);
    // The value as the type that is asked for, or as text.
    engine::Value GetContent(EContentType type) const;
    const std::string& GetStrContent() const { return DefineContent; }
    int GetIntContent() const;
    float GetFloatContent() const;
    // The text whose id is the value; empty when there is none.
    std::string GetTextContent() const;
    // The value as a format, with its placeholders filled.
    std::string GetTextStringContent(const std::vector<std::string>& strText = {}) const;
    // The colour of a value like "[RRGGBBAA]"; white for anything else.
    engine::Color GetColorContent() const;
};
