#pragma once

#include "tables/record.h"

#define TXT_INFO_COLUMNS(column)                  \
    column(int, m_Id, "id")                       \
    column(std::string, m_originalStr, "tw_text") \
    column(std::string, CnStr, "text")

// A text that users see, in the edition's own language and in the other one.
struct TxtInfo {
    TABLE_RECORD(TxtInfo, "txt", TXT_INFO_COLUMNS)
};
