#pragma once

#include <vector>

#include "tables/kinds/music_type.h"
#include "tables/record.h"

#define GAME_AUDIO_COLUMNS(column)                       \
    column(uint16_t, Key, "id")                          \
    column(uint8_t, MusicType, "type")                   \
    column(uint8_t, OverLap, "overlap")                  \
    column(uint8_t, OverlapNum, "overlap_num")           \
    column(uint8_t, TypeOverlap, "type_overlap")         \
    column(uint8_t, AudioStrength, "intensity")          \
    column(uint8_t, MaxDistance, "distance")             \
    column(uint8_t, AttenuationNum, "attenuation")       \
    column(uint8_t, IsLoop, "repeat")                    \
    column(uint16_t, LoopTime, "repeat_time")            \
    column(uint8_t, PlayProbability, "play_probability") \
    column(uint8_t, IsProbability, "random")             \
    column(std::string, Music1, "music1")                \
    column(std::string, Music2, "music2")                \
    column(std::string, Music3, "music3")                \
    column(std::string, Music4, "music4")                \
    column(std::string, Music5, "music5")

// A sound or a piece of music, with up to five clips to choose from.
struct CGameAudio {
    TABLE_RECORD(CGameAudio, "soundinfo", GAME_AUDIO_COLUMNS)

    CTableAudio::EMusicType GetMusicType() const { return static_cast<CTableAudio::EMusicType>(MusicType); }
    bool GetMusicLoopState() const { return IsLoop != 0; }
    bool GetMusicPlayMeanWhile() const { return OverLap != 1; }
    // Whether the sound leaves the others of its category playing.
    bool IsTypeOverLap() const { return TypeOverlap == 0; }
    bool GetIsProbability() const { return IsProbability == 1; }
    float GetAudioSourceVolume() const { return AudioStrength * 0.01f; }
    // Whether a request to play the sound is followed this time.
    bool GetPlayProbability() const;
    // The clip to play this time.
    const std::string& ResourceNameOne() const;
    // Every clip of the sound, once.
    std::vector<std::string> GetMusicNames() const;
};
