/*
 * Describes a row of the "item" table as a struct whose columns come from one macro list. The list
 * takes the name of another macro and applies it to a type, a field name and a column name per
 * entry. TABLE_RECORD receives the list by name, so a column is added or retyped in one place.
 * CItemInfo adds no methods of its own; code that holds a row reads the fields directly.
 */
#pragma once

#include "tables/record.h"

// Several fields are named apart from their columns: BatchUse is "canUseNum", AddInBagUse is
// "automaticUse" and GlobalCoolDownTime is "item_cd", while CoolTime is a separate column.
// IconEffectID ("effectID") and EffectId ("effect_id") are two different columns too. A
// double-slash comment inside the list would swallow the entries below it, because the backslashes
// join the lines before comments are removed.
#define ITEM_INFO_COLUMNS(column)                       \
    column(int, ItemID, "itemID")                       \
    column(int, NameTextID, "nameID")                   \
    column(int, TextIntroductionID, "introduction")     \
    column(int, PictureID, "imageID")                   \
    column(int, IconEffectID, "effectID")               \
    column(int, DropModelID, "dropID")                  \
    column(uint8_t, AptitudeID, "aptitudeID")           \
    column(int, MaxNum, "maxNum")                       \
    column(uint8_t, IsBind, "isBind")                   \
    column(uint8_t, IsSale, "isSale")                   \
    column(int, ItemValue, "value")                     \
    column(uint16_t, PreciousValue, "preciousValue")    \
    column(int, TypeTxtID, "type_txt")                  \
    column(int, ImageSmallID, "image_smallID")          \
    column(int, NeedLevel, "needLv")                    \
    column(uint16_t, CompoundType, "compound_type")     \
    column(uint8_t, CanUse, "canUse")                   \
    column(uint8_t, BatchUse, "canUseNum")              \
    column(uint8_t, ShowRecommondPanel, "recommendUse") \
    column(uint8_t, AddInBagUse, "automaticUse")        \
    column(int, ExpNum, "exp_num")                      \
    column(float, ThewNum, "thew_num")                  \
    column(int, EffectId, "effect_id")                  \
    column(uint16_t, GlobalCoolDownID, "effect_cd")     \
    column(uint16_t, GlobalCoolDownTime, "item_cd")     \
    column(float, EffetTime, "effect_time")             \
    column(float, HeartInterval, "heatinterval")        \
    column(uint8_t, EffetAttr1, "effect_attr1")         \
    column(int, EffectAttr1Value, "effect_value1")      \
    column(uint8_t, EffetAttr2, "effect_attr2")         \
    column(int, EffectAttr2Value, "effect_value2")      \
    column(uint8_t, Type, "type")                       \
    column(uint8_t, Level, "level")                     \
    column(uint8_t, Attr1, "attr1")                     \
    column(int, Attr1Value, "attr1_Value")              \
    column(uint8_t, Attr2, "attr2")                     \
    column(int, Attr2Value, "attr2_Value")              \
    column(uint8_t, Attr3, "attr3")                     \
    column(int, Attr3Value, "attr3_Value")              \
    column(uint8_t, IsCostItem, "isCostItem")           \
    column(uint8_t, IsAuction, "isAuction")             \
    column(int, Currency, "currency")                   \
    column(int, Diamond, "diamond")                     \
    column(int, CoolTime, "coolTime")

// An item that is neither equipment nor a pet.
struct CItemInfo {
    TABLE_RECORD(CItemInfo, "item", ITEM_INFO_COLUMNS)
};
