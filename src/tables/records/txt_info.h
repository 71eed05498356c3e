#pragma once

#include "tables/record.h"

#define TXT_INFO_COLUMNS(column)                  \
    column(int, m_Id, "id")                       \
    column(std::string, m_originalStr, "tw_text") \
    column(std::string, CnStr, "text")

// A text that users see, in the edition's own language and in the other one.
struct TxtInfo {
    TABLE_RECORD(TxtInfo, "txt", TXT_INFO_COLUMNS)

    // The text in the language of the moment. An empty text is not replaced by that of the other language.
    const std::string& m_str() const;
    // The text with its placeholders filled.
    std::string GetTextStringContent(const std::vector<std::string>& strText) const;
};
