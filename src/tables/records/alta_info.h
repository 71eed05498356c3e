#pragma once

#include "tables/record.h"

#define ALTA_INFO_COLUMNS(column)            \
    column(int, Id, "id")                    \
    column(std::string, AltaStr, "assemble") \
    column(std::string, PicStr, "picture")

// A picture: a sprite in an atlas.
struct AltaInfo {
    TABLE_RECORD(AltaInfo, "picture_id", ALTA_INFO_COLUMNS)
};

#define FACE_COLUMNS(column)                   \
    column(int, Id, "id")                      \
    column(int, MemberNum, "member_num")       \
    column(int, PictureStart, "picture_start") \
    column(std::string, PictureName, "picture_name")

// A chat emoji and the text that a player types for it.
struct CFace {
    TABLE_RECORD(CFace, "face", FACE_COLUMNS)
};
