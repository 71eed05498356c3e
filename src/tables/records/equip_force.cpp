/*
 * Picks the glow of a strengthening level by testing ten thresholds from tier 10 down to tier 1
 * and stopping at the first one reached.
 */
#include "tables/records/equip_force.h"

void CTableEquipForceEffect::GetEffectIdAndColor(int level, int& effectID, int& effectColor) const {
    struct Tier {
        int Threshold, Effect, Color;
    };
    // The order matters: with thresholds 3, 6 and 9 in tiers 1 to 3 and larger ones above, level 7
    // passes over 9 and takes 6; in ascending order the search would stop at 3.
    const Tier tiers[] = {
        {ForceLv10, Effect10, EffectColor10}, {ForceLv9, Effect9, EffectColor9}, {ForceLv8, Effect8, EffectColor8},
        {ForceLv7, Effect7, EffectColor7},    {ForceLv6, Effect6, EffectColor6}, {ForceLv5, Effect5, EffectColor5},
        {ForceLv4, Effect4, EffectColor4},    {ForceLv3, Effect3, EffectColor3}, {ForceLv2, Effect2, EffectColor2},
        {ForceLv1, Effect1, EffectColor1},
    };
    effectID = effectColor = 0;
    for (const Tier& tier : tiers) {
        if (tier.Threshold > level) continue;
        effectID = tier.Effect;
        effectColor = tier.Color;
        return;
    }
}
