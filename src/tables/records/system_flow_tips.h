/*
 * Describes three ways of getting the player's attention as plain table rows: floating tips, red
 * dots and device notifications. The structs share nothing but the pattern of a column list passed
 * to TABLE_RECORD.
 */
#pragma once

#include "tables/record.h"

// TextColor is filled from the column "tone", so search for that name in the table. The two times
// are floats and may hold fractions.
#define SYSTEM_FLOW_TIPS_COLUMNS(column)        \
    column(int, EventID, "eventID")             \
    column(int, TextID, "txtID")                \
    column(float, DelayTime, "delayTime")       \
    column(float, GoneDuration, "goneDuration") \
    column(std::string, TextColor, "tone")

// A floating tip.
struct CSystemFlowTips {
    TABLE_RECORD(CSystemFlowTips, "SystemFlowTips", SYSTEM_FLOW_TIPS_COLUMNS)
};

// PosStr keeps the position as text, which its reader has to parse.
#define REDHINT_COLUMNS(column)                 \
    column(int, Id, "id")                       \
    column(int, OnceRedHint, "OnceRedHint")     \
    column(int, BelongPanelID, "belongPanelID") \
    column(std::string, PosStr, "posStr")       \
    column(uint8_t, Type, "type")

// A red dot that calls for attention.
struct CRedhint {
    TABLE_RECORD(CRedhint, "redhint", REDHINT_COLUMNS)
};

#define PUSH_INFO_COLUMNS(column)              \
    column(int, Id, "id")                      \
    column(int, Pushtext, "pushtext")          \
    column(int, PushType, "push_type")         \
    column(int, PushtimeType, "pushtime_type") \
    column(int, Pushtime, "pushtime")          \
    column(int, UserLevel, "user_level")       \
    column(int, UserCondition, "user_condition1")

// A notification of the device.
struct CPushInfo {
    TABLE_RECORD(CPushInfo, "push", PUSH_INFO_COLUMNS)
};
