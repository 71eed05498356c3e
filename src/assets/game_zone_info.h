#pragma once

#include <cstdint>

// Which versions of program and resources the chosen zone accepts. All zero when no zone could be chosen.
struct GameZoneInfo {
    uint8_t Type = 0;
    int CurFormulaVersion = 0;
    // Older programs must be replaced first.
    int LowFormulaVersion = 0;
    // The resources that the zone wants, and the oldest ones that it lets in.
    int CurResourceVersion = 0;
    int LowResourceVersion = 0;
};
