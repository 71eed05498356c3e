#pragma once

#include "tables/record.h"

#define EQUIP_FORCE_NEED_COLUMNS(column)         \
    column(int, ForceLevel, "force_lvl")         \
    column(int, MoneyCount, "money_need")        \
    column(int, Item1ID, "item1ID")              \
    column(int, Item1Num, "item1Num")            \
    column(int, Item2ID, "item2ID")              \
    column(int, Item2Num, "item2Num")            \
    column(int, Item3ID, "item3ID")              \
    column(int, Item3Num, "item3Num")            \
    column(int, MaxMoneyCount, "money_all")      \
    column(int, MaxItemCount, "item_all")        \
    column(uint16_t, Probability, "probability") \
    column(uint8_t, MaxNum, "max_num")           \
    column(int, Txt, "txt")

// What a strengthening level of equipment needs.
struct CEquipForceNeed {
    TABLE_RECORD(CEquipForceNeed, "equipforce_need", EQUIP_FORCE_NEED_COLUMNS)
};

#define TABLE_EQUIP_FORCE_COLUMNS(column)         \
    column(int, ForceID, "force_id")              \
    column(uint16_t, ForceValue_1, "attr1_value") \
    column(uint16_t, ForceValue_2, "attr2_value") \
    column(uint16_t, ForceValue_3, "attr3_value")

// The values that strengthening adds.
struct CTableEquipForce {
    TABLE_RECORD(CTableEquipForce, "equipforce_attr", TABLE_EQUIP_FORCE_COLUMNS)
};

#define FORCE_EFFECT_TIER(column, n)           \
    column(uint8_t, ForceLv##n, "force_lv" #n) \
    column(int, Effect##n, "effect_" #n)       \
    column(int, EffectColor##n, "effect_color_" #n)

#define TABLE_EQUIP_FORCE_EFFECT_COLUMNS(column)   \
    column(int, Id, "id")                          \
    column(int, EffectBinding, "effect_binding")   \
    column(int, EffectBinding2, "effect_binding2") \
    FORCE_EFFECT_TIER(column, 1)                   \
    FORCE_EFFECT_TIER(column, 2)                   \
    FORCE_EFFECT_TIER(column, 3)                   \
    FORCE_EFFECT_TIER(column, 4)                   \
    FORCE_EFFECT_TIER(column, 5)                   \
    FORCE_EFFECT_TIER(column, 6)                   \
    FORCE_EFFECT_TIER(column, 7)                   \
    FORCE_EFFECT_TIER(column, 8)                   \
    FORCE_EFFECT_TIER(column, 9)                   \
    FORCE_EFFECT_TIER(column, 10)

// The glow of a strengthened piece of equipment, in ten tiers. An attach place of 255 shows none.
struct CTableEquipForceEffect {
    TABLE_RECORD(CTableEquipForceEffect, "equipforce_effect", TABLE_EQUIP_FORCE_EFFECT_COLUMNS)

    // The glow at a strengthening level: that of the last tier whose threshold is reached, 0 and 0 when none is.
    void GetEffectIdAndColor(int level, int& effectID, int& effectColor) const;
};
