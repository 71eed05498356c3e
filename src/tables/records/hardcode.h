#pragma once

#include "tables/record.h"

#define HARDCODE_COLUMNS(column)        \
    column(uint16_t, Id, "id")          \
    column(std::string, Name, "name")   \
    column(std::string, Guild, "guild") \
    column(std::string, Chat, "chat")

// Banned words, one for each place where players write; an empty one bans nothing.
struct CHardcode {
    TABLE_RECORD(CHardcode, "hardcode", HARDCODE_COLUMNS)
};
