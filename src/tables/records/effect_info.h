/*
 * Defines the record of an effect, with small getters that turn its raw columns into an offset, a
 * sound check and a delay, and the record that adjusts an effect for a model.
 */
#pragma once

#include "engine/maths/vectors.h"
#include "tables/record.h"

#define EFFECT_INFO_COLUMNS(column)                          \
    column(int, Id, "id")                                    \
    column(std::string, EffectName, "effect")                \
    column(float, Expansion, "expansion")                    \
    column(uint8_t, Delay, "delay")                          \
    column(int, PlayMusic, "play_music")                     \
    column(float, ExcursionX, "excursion_x")                 \
    column(float, ExcursionY, "excursion_y")                 \
    column(float, ExcursionZ, "excursion_z")                 \
    column(uint8_t, MaincameraOnoroff, "Maincamera_onoroff") \
    column(uint8_t, EffectPrior, "effect_prior")             \
    column(uint8_t, DisplayNumber, "display_number")

// A visual effect with its sound.
struct EffectInfo {
    TABLE_RECORD(EffectInfo, "effects", EFFECT_INFO_COLUMNS)

    engine::Vector3 GetPosOffset() const { return {ExcursionX, ExcursionY, ExcursionZ}; }
    // An effect without a delay has no sound.
    bool IsPlayAudio() const { return Delay != 0 && PlayMusic > 0; }
    // Delay counts in thirtieths: 45 gives 1.5, and the largest value, 255, gives 8.5. The divisor
    // must stay a float, since an integer 30 would cut 45 down to 1.
    float GetAudioPlayDelayTime() const { return Delay / 30.0f; }
};

#define EFFECT_EXTENSIONS_COLUMNS(column) \
    column(int, Id, "id")                 \
    column(int, EffectId, "EffectId")     \
    column(int, ModelId, "ModelId")       \
    column(float, Scale, "Scale")         \
    column(float, PosX, "PosX")           \
    column(float, PosY, "PosY")           \
    column(float, PosZ, "PosZ")

// Another size and place for one effect on one model.
struct CEffectExtensions {
    // EffectId and ModelId together say what the row applies to; Id is only the row's own number.
    TABLE_RECORD(CEffectExtensions, "effect_extensions", EFFECT_EXTENSIONS_COLUMNS)
};
