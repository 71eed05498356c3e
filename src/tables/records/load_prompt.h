#pragma once

#include "tables/record.h"

#define LOAD_PROMPT_COLUMNS(column)        \
    column(int, Id, "id")                  \
    column(uint8_t, Type, "type")          \
    column(uint8_t, LevelMin, "level_min") \
    column(uint8_t, LevelMax, "level_max") \
    column(int, Txt, "txt")                \
    column(std::string, Picture, "picture")

// A tip of the loading screen, for a range of levels.
struct CLoadPrompt {
    TABLE_RECORD(CLoadPrompt, "LoadingPrompt", LOAD_PROMPT_COLUMNS)
};

#define LOSE_PROMPT_INFO_COLUMNS(column)   \
    column(int, Id, "id")                  \
    column(uint8_t, LevelMin, "level_min") \
    column(uint8_t, LevelMax, "level_max") \
    column(int, PictureId, "picture_id")   \
    column(int, NameId, "name_id")         \
    column(int, DescribeId, "describe_id")

// Advice after a defeat, for a range of levels.
struct CLosePromptInfo {
    TABLE_RECORD(CLosePromptInfo, "lose_prompt", LOSE_PROMPT_INFO_COLUMNS)
};
