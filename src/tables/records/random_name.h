#pragma once

#include "tables/record.h"

#define RANDOM_NAME_COLUMNS(column) \
    column(int, m_Id, "id")         \
    column(std::string, m_str, "text")

// A piece of a random character name, a format with numbered placeholders.
struct CRandomName {
    TABLE_RECORD(CRandomName, "random_name", RANDOM_NAME_COLUMNS)

    std::string GetTextStringContent(const std::vector<std::string>& strText) const;
};
