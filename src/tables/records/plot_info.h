/*
 * Describes the "conversation" table, whose rows are chained into dialogues. NextId has the same
 * uint16_t type as Id, so it can hold the id of any row, and ids must stay within 0 to 65535.
 */
#pragma once

#include "tables/record.h"

#define PLOT_INFO_COLUMNS(column)               \
    column(uint16_t, Id, "id")                  \
    column(uint16_t, NextId, "next_id")         \
    column(uint16_t, Chapter, "chapter")        \
    column(uint8_t, StoryType, "story_type")    \
    column(uint16_t, NameActor, "name_actor")   \
    column(uint16_t, ModelresId, "modelres_id") \
    column(uint8_t, Location, "location")       \
    column(int, Label, "label")                 \
    column(float, TimeNext, "time_next")        \
    column(uint8_t, Skip, "skip")               \
    column(uint16_t, CameraMove, "camera_move") \
    column(uint8_t, ActorHide, "actor_hide")    \
    column(uint16_t, SoundId, "sound_id")

// A line of a dialogue.
struct CPlotInfo {
    TABLE_RECORD(CPlotInfo, "conversation", PLOT_INFO_COLUMNS)
};
