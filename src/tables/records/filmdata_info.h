/*
 * Spreads a cutscene over four tables: what starts it, the clips it consists of, the name of each
 * clip and the models replaced in a clip. The records refer to each other by number, so going from
 * one to the next takes a lookup.
 */
#pragma once

#include "tables/record.h"

#define FILMDATA_INFO_COLUMNS(column)    \
    column(int, Id, "id")                \
    column(uint16_t, Type, "Type")       \
    column(int, PlotClip1, "Plot_Clip1") \
    column(int, PlotClip2, "Plot_Clip2") \
    column(int, PlotClip3, "Plot_Clip3") \
    column(int, PlotClip4, "Plot_Clip4") \
    column(int, PlotClip5, "Plot_Clip5") \
    column(int, PlotClip6, "Plot_Clip6") \
    column(int, PlotClip7, "Plot_Clip7") \
    column(int, PlotClip8, "Plot_Clip8") \
    column(int, PlotClip9, "Plot_Clip9")

// A cutscene: up to nine clips.
struct CFilmdataInfo {
    TABLE_RECORD(CFilmdataInfo, "filmdata", FILMDATA_INFO_COLUMNS)
};

// ID is 16-bit while PlotClip1 to PlotClip9 and PlotClipId are int, so clip numbers have to stay
// at or below 65535 to have a row here.
#define FILMRES_COLUMNS(column) \
    column(uint16_t, ID, "ID")  \
    column(std::string, PlotClipName, "Plot_Clip_Name")

// A clip of cutscenes.
struct CFilmres {
    TABLE_RECORD(CFilmres, "filmres", FILMRES_COLUMNS)
};

// Each row has its own ID besides PlotClipId, which lets one clip have several replacements.
#define FILMRES_CHANGE_COLUMNS(column)                 \
    column(uint16_t, ID, "ID")                         \
    column(int, PlotClipId, "Plot_Clip_Id")            \
    column(uint16_t, PlotClipIndex, "Plot_Clip_Index") \
    column(uint16_t, ChangeTpye, "Change_Tpye")        \
    column(std::string, ResName, "Res_Name")

// An actor of a clip whose model is replaced.
struct CFilmresChange {
    TABLE_RECORD(CFilmresChange, "filmres_change", FILMRES_CHANGE_COLUMNS)
};

// AiStop is an 8-bit number, not a bool, so it can hold more than 0 and 1.
#define FILMTRIGGER_INFO_COLUMNS(column)         \
    column(int, Id, "id")                        \
    column(uint8_t, Requirement, "requirement")  \
    column(int, RequireKey1, "require_key1")     \
    column(uint8_t, PlayType, "play_type")       \
    column(uint16_t, SceneId, "scene_id")        \
    column(int, FirstId, "first_id")             \
    column(float, PlayTime, "play_time")         \
    column(uint8_t, TriggerType, "trigger_type") \
    column(uint8_t, AiStop, "ai_stop")

// What starts a cutscene.
struct CFilmtriggerInfo {
    TABLE_RECORD(CFilmtriggerInfo, "filmtrigger", FILMTRIGGER_INFO_COLUMNS)
};
