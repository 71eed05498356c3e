/*
 * Describes five tables about pets as plain rows without methods: the pet itself, its attributes,
 * the item ranges of its quality, the share of its values at each star, and what a star needs.
 * Each column list states type, member and header once, and TABLE_RECORD makes the struct's fields
 * from it, so a column is added or renamed in the list alone. CPetMain carries ids such as
 * RoleAttrID, StarToQualityID and StarUpID beside its own PetID, while the other four rows each
 * begin with an Id.
 */
#pragma once

#include "tables/record.h"

// The child and the adult form have the same three columns each: a model, a monster and a map NPC.
// IsBind, IsSale, IsAuction, BornIsAdult and IsVariety are uint8_t and not bool, so they can hold
// numbers other than 0 and 1, and a plain truth test differs from a comparison with 1 when a cell
// holds 2. NeedLv and AptitudeID stop at 255 and PreciousValue at 65535; the remaining columns are
// ints.
#define PET_MAIN_COLUMNS(column)                     \
    column(int, PetID, "petID")                      \
    column(int, NameTextID, "nameID")                \
    column(int, Introduction, "introduction")        \
    column(int, PictureID, "imageID")                \
    column(int, EffectID, "effectID")                \
    column(int, DropID, "dropID")                    \
    column(uint8_t, AptitudeID, "aptitudeID")        \
    column(int, MaxNum, "maxNum")                    \
    column(uint8_t, IsBind, "isBind")                \
    column(uint8_t, IsSale, "isSale")                \
    column(int, Value, "value")                      \
    column(uint16_t, PreciousValue, "preciousValue") \
    column(int, TypeTxt, "type_txt")                 \
    column(uint8_t, NeedLv, "needLv")                \
    column(uint8_t, IsAuction, "isAuction")          \
    column(int, Currency, "currency")                \
    column(int, Diamond, "diamond")                  \
    column(int, CoolTime, "coolTime")                \
    column(int, GetPutPanelRule, "getPutPanelRule")  \
    column(int, FightTypeIconID, "fightTypeIconID")  \
    column(int, FightTypeID, "fightTypeID")          \
    column(uint8_t, BornIsAdult, "bornIsAdult")      \
    column(int, ChildModelID, "childModelID")        \
    column(int, ChildMonsterID, "childMonsterID")    \
    column(int, ChildMapNpcID, "childMapNpcID")      \
    column(int, AdultModelID, "adultModelID")        \
    column(int, AdultMonsterID, "adultMonsterID")    \
    column(int, AdultMapNpcID, "adultMapNpcID")      \
    column(int, IntimateMaxNum, "intimateMaxNum")    \
    column(int, IntimateID, "intimateID")            \
    column(uint8_t, IsVariety, "isVariety")          \
    column(int, starID, "starID")                    \
    column(int, maxStar, "maxStar")                  \
    column(int, RoleAttrID, "roleAttrID")            \
    column(int, SavvyID, "savvyID")                  \
    column(int, SkillID, "skillID")                  \
    column(int, StarToQualityID, "starToQualityID")  \
    column(int, DecomposeID, "decomposeID")          \
    column(int, StarUpID, "starUpID")

// A pet, which the player holds as an item.
struct CPetMain {
    TABLE_RECORD(CPetMain, "pet_main", PET_MAIN_COLUMNS)
};

// The columns lie in blocks that repeat an order. Five strengths are followed by five resistances,
// both from vertigo to weak; six elemental attacks by six defences, both from ice to dark; and
// five quality minimums by their maximums, both from life to agile. The ten ratios at the end
// follow the first ten basic values, from HpBasic to DcBasic, and the basics after those have no
// ratio. Keep the order within a block when adding to it, so that pairs stay easy to compare.
#define PET_ATTR_COLUMNS(column)                                   \
    column(int, Id, "id")                                          \
    column(int, HpBasic, "hp_basic")                               \
    column(int, MpBasic, "mp_basic")                               \
    column(int, ApBasic, "ap_basic")                               \
    column(int, MapBasic, "map_basic")                             \
    column(int, DpBaisc, "dp_basic")                               \
    column(int, MdpBaisc, "mdp_baisc")                             \
    column(int, AcBasic, "ac_basic")                               \
    column(int, AhBasic, "ah_basic")                               \
    column(int, DhBasic, "dh_basic")                               \
    column(int, DcBasic, "dc_basic")                               \
    column(float, MsBasics, "ms_basics")                           \
    column(int, ChBasics, "ch_basics")                             \
    column(int, SbBasics, "sb_basics")                             \
    column(int, PtBasics, "pt_basics")                             \
    column(int, ArBasics, "ar_basics")                             \
    column(int, VertigoStrength, "vertigo_Strength")               \
    column(int, DecelerationStrength, "deceleration_Strength")     \
    column(int, FixedStrength, "fixed_Strength")                   \
    column(int, SilentStrength, "silent_Strength")                 \
    column(int, WeakStrength, "weak_Strength")                     \
    column(int, VertigoResistance, "vertigo__resistance")          \
    column(int, DecelerationResistance, "deceleration_resistance") \
    column(int, FixedResistance, "fixed_resistance")               \
    column(int, SilentResistance, "silent_resistance")             \
    column(int, WeakResistance, "weak_resistance")                 \
    column(int, IceAtk, "ice_atk")                                 \
    column(int, FireAtk, "fire_atk")                               \
    column(int, ThunderAtk, "thunder_atk")                         \
    column(int, WindAtk, "wind_atk")                               \
    column(int, LightAtk, "light_atk")                             \
    column(int, DarkAtk, "dark_atk")                               \
    column(int, IceDef, "ice_def")                                 \
    column(int, FireDef, "fire_def")                               \
    column(int, ThunderDef, "thunder_def")                         \
    column(int, WindDef, "wind_def")                               \
    column(int, LightDef, "light_def")                             \
    column(int, DarkDef, "dark_def")                               \
    column(int, LifeQualityMin, "lifeQualityMin")                  \
    column(int, AttackQualityMin, "attackQualityMin")              \
    column(int, DefenceQualityMin, "defenceQualityMin")            \
    column(int, AngerQualityMin, "angerQualityMin")                \
    column(int, AgileQualityMin, "agileQualityMin")                \
    column(int, LifeQualitymax, "lifeQualitymax")                  \
    column(int, AttackQualitymax, "attackQualitymax")              \
    column(int, DefenceQualitymax, "defenceQualitymax")            \
    column(int, AngerQualitymax, "angerQualitymax")                \
    column(int, AgileQualitymax, "agileQualitymax")                \
    column(int, HpRatio, "hp_ratio")                               \
    column(int, MpRatio, "mp_ratio")                               \
    column(int, ApRatio, "ap_ratio")                               \
    column(int, MapRatio, "map_ratio")                             \
    column(int, DpRatio, "dp_ratio")                               \
    column(int, MdpRatio, "mdp_ratio")                             \
    column(int, AcRatio, "ac_ratio")                               \
    column(int, AhRatio, "ah_ratio")                               \
    column(int, DhRatio, "dh_ratio")                               \
    column(int, DcRatio, "dc_ratio")

// The attributes of a pet.
struct CPetAttr {
    // MsBasics is the one float in this row, so the other attributes cannot hold a fraction.
    // Spelling varies between member and header, as in DpBaisc for dp_basic, so copy names from
    // the list and do not derive one from the other.
    TABLE_RECORD(CPetAttr, "pet_attr", PET_ATTR_COLUMNS)
};

// Each of the four items has its minimum directly before its maximum. The two are separate ints,
// and nothing in the list ties them together, so edit them as a pair.
#define PET_QUALITY_COLUMNS(column)   \
    column(int, Id, "id")             \
    column(int, Item1Min, "item1Min") \
    column(int, Item1Max, "item1Max") \
    column(int, Item2Min, "item2Min") \
    column(int, Item2Max, "item2Max") \
    column(int, Item3Min, "item3Min") \
    column(int, Item3Max, "item3Max") \
    column(int, Item4Min, "item4Min") \
    column(int, Item4Max, "item4Max")

// The item ranges of a pet's quality.
struct CPetQuality {
    TABLE_RECORD(CPetQuality, "pet_quality", PET_QUALITY_COLUMNS)
};

// Each star from 1 to 10 has a member of its own, so code that holds a star number has to choose
// among ten names, and there is none for star 0. An eleventh star would need another column here.
// The percentages are ints: 12 or 13 fits, 12.5 does not.
#define PET_STAR_QUALITY_COLUMNS(column)                \
    column(int, Id, "id")                               \
    column(int, Star1ValuePercent, "star1ValuePercent") \
    column(int, Star2ValuePercent, "star2ValuePercent") \
    column(int, Star3ValuePercent, "star3ValuePercent") \
    column(int, Star4ValuePercent, "star4ValuePercent") \
    column(int, Star5ValuePercent, "star5ValuePercent") \
    column(int, Star6ValuePercent, "star6ValuePercent") \
    column(int, Star7ValuePercent, "star7ValuePercent") \
    column(int, Star8ValuePercent, "star8ValuePercent") \
    column(int, Star9ValuePercent, "star9ValuePercent") \
    column(int, Star10ValuePercent, "star10ValuePercent")

// The share of its values that a pet has at each star.
struct CPetStarQuality {
    TABLE_RECORD(CPetStarQuality, "pet_star_quality", PET_STAR_QUALITY_COLUMNS)
};

// Here a row stands for a single star of a single pet, named by PetExcelID and Star, whereas a
// CPetStarQuality row spans ten stars. Five items can be asked for, each as an id followed by its
// number. More stars therefore mean more rows, but a sixth item means two more columns in this
// list.
#define PET_STAR_UP_COLUMNS(column)           \
    column(int, Id, "id")                     \
    column(int, PetExcelID, "petExcelID")     \
    column(int, Star, "star")                 \
    column(int, NeedItem1ID, "needItem1ID")   \
    column(int, NeedItem1Num, "needItem1Num") \
    column(int, NeedItem2ID, "needItem2ID")   \
    column(int, NeedItem2Num, "needItem2Num") \
    column(int, NeedItem3ID, "needItem3ID")   \
    column(int, NeedItem3Num, "needItem3Num") \
    column(int, NeedItem4ID, "needItem4ID")   \
    column(int, NeedItem4Num, "needItem4Num") \
    column(int, NeedItem5ID, "needItem5ID")   \
    column(int, NeedItem5Num, "needItem5Num") \
    column(int, SuccessValue, "successValue")

// What a star of a pet needs.
struct CPetStarUp {
    TABLE_RECORD(CPetStarUp, "pet_star_up", PET_STAR_UP_COLUMNS)
};
