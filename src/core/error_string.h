#pragma once

#include <cstdint>

// What belongs to an error message: its own id, and those of its text, its panel and its sound.
struct CErrorString {
    uint16_t Id = 0;
    int TxtId = 0, UiId = 0, SoundId = 0;
};
