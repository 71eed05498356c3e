/*
 * Holds one command per row, with the command itself as text while its title and button name are
 * numbers.
 */
#pragma once

#include "tables/record.h"

#define GM_COMMAND_COLUMNS(column)     \
    column(int, Id, "id")              \
    column(uint8_t, Title, "title")    \
    column(uint8_t, TypeId, "type_id") \
    column(int, ButtonName, "name")    \
    column(std::string, GMCommand, "command")

// A command of the game masters.
struct CGMCommand {
    TABLE_RECORD(CGMCommand, "GM_command", GM_COMMAND_COLUMNS)
};
