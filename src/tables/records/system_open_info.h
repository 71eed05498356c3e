/*
 * Describes when features of the game open, how a coming feature is announced, and what the help
 * pages say. All three are rows of plain data; the help page builds its repeated title and content
 * columns with a helper macro instead of listing them.
 */
#pragma once

#include "tables/record.h"

// Level is 8 bits wide, so a feature cannot ask for a level above 255.
#define SYSTEM_OPEN_INFO_COLUMNS(column)          \
    column(uint16_t, Id, "id")                    \
    column(int, Task, "task")                     \
    column(uint8_t, Level, "level")               \
    column(uint8_t, IsPlayEffect, "isPlayEffect") \
    column(int, EffectTxtId, "effectTxtId")       \
    column(int, GuideStepId, "guideStepId")       \
    column(int, PictureId, "picture_id")

// When a feature of the game opens.
struct CSystemOpenInfo {
    TABLE_RECORD(CSystemOpenInfo, "system_open", SYSTEM_OPEN_INFO_COLUMNS)
};

// The three picture columns differ in type: relevancePicture is text, while pictureId and
// relevanceBg are integers.
#define SYSTEM_TRAILER_COLUMNS(column)                   \
    column(int, Id, "id")                                \
    column(uint8_t, systemOpenSate, "open_State")        \
    column(uint8_t, sysytemLevel, "system_Level")        \
    column(uint8_t, nextOpenId, "system_next_id")        \
    column(int, systemName, "system_Name")               \
    column(int, systemText, "open_txt")                  \
    column(int, pictureId, "picture_id")                 \
    column(std::string, relevancePicture, "picture_id1") \
    column(int, relevanceBg, "picture_id2")              \
    column(int, rewardId, "reward")

// The announcement of a feature to come.
struct CSystemTrailer {
    TABLE_RECORD(CSystemTrailer, "system_trailer", SYSTEM_TRAILER_COLUMNS)
};

// Adds one numbered section to a column list. The number is pasted into the member names and
// turned into text for the column names: 3 gives Title3 from "title3" and Content3 from
// "explain3". It must be a literal, because an argument next to # or ## is not expanded first.
#define EXPLAINED_SECTION(column, n)  \
    column(int, Title##n, "title" #n) \
    column(int, Content##n, "explain" #n)

#define SYSTEM_EXPLAIN_INFO_COLUMNS(column) \
    column(int, Id, "id")                   \
    column(int, PanelId, "panel_id")        \
    column(int, TabId, "panel_type")        \
    column(int, MainTitle, "title_all")     \
    EXPLAINED_SECTION(column, 1)            \
    EXPLAINED_SECTION(column, 2)            \
    EXPLAINED_SECTION(column, 3)            \
    EXPLAINED_SECTION(column, 4)            \
    EXPLAINED_SECTION(column, 5)            \
    EXPLAINED_SECTION(column, 6)            \
    EXPLAINED_SECTION(column, 7)            \
    EXPLAINED_SECTION(column, 8)            \
    EXPLAINED_SECTION(column, 9)            \
    EXPLAINED_SECTION(column, 10)

// The help page of a panel's tab.
struct CSystemExplainInfo {
    TABLE_RECORD(CSystemExplainInfo, "system_explain", SYSTEM_EXPLAIN_INFO_COLUMNS)
};
