/*
 * Describes three linked tables as typed records: pieces of equipment, the groups of random
 * attributes they draw from, and the sets they belong to. Each column list is a macro that applies
 * whatever macro it is given to a type, a member name and a column name, so one entry keeps the
 * three together. TABLE_RECORD turns such a list into the fields of its struct, and an object then
 * stands for one row. An equipment row refers to the other two tables by number, through its group
 * ids and its SuitID.
 */
#pragma once

#include "tables/record.h"

// A new column needs one entry here, and every entry but the last must end in a backslash. A //
// comment inside the list would swallow the entries after it, because lines are joined before
// comments are removed. The ten attribute slots pair an 8-bit Attr with an int value, except the
// tenth, whose value is a float, so code that walks the slots has to allow for two value types.
// The five rand_GroupId and Weight pairs are 16-bit and hold 0 to 65535.
#define EQUIP_INFO_COLUMNS(column)                               \
    column(int, ItemID, "itemID")                                \
    column(int, NameID, "nameID")                                \
    column(int, Introduction, "introduction")                    \
    column(int, PictureID, "imageID")                            \
    column(int, IconEffectID, "effectID")                        \
    column(int, ModelResourceID, "dropID")                       \
    column(uint8_t, AptitudeID, "aptitudeID")                    \
    column(int, MaxNum, "maxNum")                                \
    column(uint8_t, IsBind, "isBind")                            \
    column(uint8_t, IsSale, "isSale")                            \
    column(int, Value, "value")                                  \
    column(uint16_t, PreciousValue, "preciousValue")             \
    column(int, TypeTxtID, "type_txt")                           \
    column(int, fightValue, "fightValue")                        \
    column(uint8_t, ProID, "proID")                              \
    column(uint8_t, NeedLv, "needLv")                            \
    column(int, SortStar, "sortStar")                            \
    column(uint8_t, StarMax, "Star_max")                         \
    column(int, SuitID, "suitID")                                \
    column(uint16_t, BaseAttrAddPercent, "baseAttrAddPercent")   \
    column(uint8_t, Attr1, "attr1")                              \
    column(int, Attr1Value, "attr1Value")                        \
    column(uint8_t, Attr2, "attr2")                              \
    column(int, Attr2Value, "attr2Value")                        \
    column(uint8_t, Attr3, "attr3")                              \
    column(int, Attr3Value, "attr3Value")                        \
    column(uint8_t, Attr4, "attr4")                              \
    column(int, Attr4Value, "attr4Value")                        \
    column(uint8_t, Attr5, "attr5")                              \
    column(int, Attr5Value, "attr5Value")                        \
    column(uint8_t, Attr6, "attr6")                              \
    column(int, Attr6Value, "attr6Value")                        \
    column(uint8_t, Attr7, "attr7")                              \
    column(int, Attr7Value, "attr7Value")                        \
    column(uint8_t, Attr8, "attr8")                              \
    column(int, Attr8Value, "attr8Value")                        \
    column(uint8_t, Attr9, "attr9")                              \
    column(int, Attr9Value, "attr9Value")                        \
    column(uint8_t, Attr10, "attr10")                            \
    column(float, Attr10Value, "attr10Value")                    \
    column(uint16_t, CompoundType, "compound_ type")             \
    column(int, IResolve, "resolve")                             \
    column(uint16_t, RandEffAddPercent, "randEffAttrAddPercent") \
    column(uint16_t, rand_GroupId1, "rand_group1")               \
    column(uint16_t, Weight1, "Weight_1")                        \
    column(uint16_t, rand_GroupId2, "rand_group2")               \
    column(uint16_t, Weight2, "Weight_2")                        \
    column(uint16_t, rand_GroupId3, "rand_group3")               \
    column(uint16_t, Weight3, "Weight_3")                        \
    column(uint16_t, rand_GroupId4, "rand_group4")               \
    column(uint16_t, Weight4, "Weight_4")                        \
    column(uint16_t, rand_GroupId5, "rand_group5")               \
    column(uint16_t, Weight5, "Weight_5")                        \
    column(uint8_t, IsAuction, "isAuction")                      \
    column(int, Currency, "currency")                            \
    column(int, Diamond, "diamond")                              \
    column(int, CoolTime, "coolTime")

// A piece of equipment.
struct EquipInfo {
    // The list has to be defined above this line, since its name is expanded here. C++ code uses
    // the member names and the table uses the quoted ones, so renaming a member such as IResolve
    // leaves the column "resolve" alone, while a change to the quoted name has to be made in the
    // table too.
    TABLE_RECORD(EquipInfo, "equip", EQUIP_INFO_COLUMNS)
};

// One of the 24 attributes that the group draws from.
#define RANDOM_ATTRIBUTE(column, n)       \
    column(int, Attr##n, "attr" #n)       \
    column(int, Weight##n, "Weight_" #n)  \
    column(int, NumMin##n, "num_min_" #n) \
    column(int, NumMax##n, "num_max_" #n)

// RANDOM_ATTRIBUTE pastes its number into the member names and joins it as text to the column
// names: 7 gives Attr7 with "attr7", Weight7 with "Weight_7", NumMin7 with "num_min_7" and NumMax7
// with "num_max_7". The number must be written as a plain literal, because ## and # use it exactly
// as it stands. With four columns for each attribute and one for the ID, a row has 1 + 24 * 4 = 97
// columns.
#define EQUIP_RAND_ATTR_COLUMNS(column) \
    column(uint16_t, ID, "ID")          \
    RANDOM_ATTRIBUTE(column, 1)         \
    RANDOM_ATTRIBUTE(column, 2)         \
    RANDOM_ATTRIBUTE(column, 3)         \
    RANDOM_ATTRIBUTE(column, 4)         \
    RANDOM_ATTRIBUTE(column, 5)         \
    RANDOM_ATTRIBUTE(column, 6)         \
    RANDOM_ATTRIBUTE(column, 7)         \
    RANDOM_ATTRIBUTE(column, 8)         \
    RANDOM_ATTRIBUTE(column, 9)         \
    RANDOM_ATTRIBUTE(column, 10)        \
    RANDOM_ATTRIBUTE(column, 11)        \
    RANDOM_ATTRIBUTE(column, 12)        \
    RANDOM_ATTRIBUTE(column, 13)        \
    RANDOM_ATTRIBUTE(column, 14)        \
    RANDOM_ATTRIBUTE(column, 15)        \
    RANDOM_ATTRIBUTE(column, 16)        \
    RANDOM_ATTRIBUTE(column, 17)        \
    RANDOM_ATTRIBUTE(column, 18)        \
    RANDOM_ATTRIBUTE(column, 19)        \
    RANDOM_ATTRIBUTE(column, 20)        \
    RANDOM_ATTRIBUTE(column, 21)        \
    RANDOM_ATTRIBUTE(column, 22)        \
    RANDOM_ATTRIBUTE(column, 23)        \
    RANDOM_ATTRIBUTE(column, 24)

// A group of random attributes with their weights and ranges.
struct CEquipRandAttr {
    // The attributes become separately named members, so a loop over them needs its own list of
    // the members. ID is 16-bit like the rand_GroupId members of EquipInfo; if group numbers
    // outgrow 65535, both sides have to be widened together.
    TABLE_RECORD(CEquipRandAttr, "equip_rand_attr", EQUIP_RAND_ATTR_COLUMNS)
};

// The five bonus steps each take a Num, an Attr and an AttrValue with the same number. The member
// is AttrValue1 but its column is "attr1Value", so a column name can't be worked out from the
// member name.
#define EQUIP_SUIT_COLUMNS(column)        \
    column(int, SuitId, "suitID")         \
    column(int, TextId, "textID")         \
    column(uint8_t, AllNum, "allnum")     \
    column(uint8_t, Part1, "part1")       \
    column(uint8_t, Part2, "part2")       \
    column(uint8_t, Part3, "part3")       \
    column(uint8_t, Part4, "part4")       \
    column(uint8_t, Part5, "part5")       \
    column(uint8_t, Part6, "part6")       \
    column(uint8_t, Part7, "part7")       \
    column(uint8_t, Part8, "part8")       \
    column(uint8_t, Part9, "part9")       \
    column(uint8_t, Part10, "part10")     \
    column(uint8_t, Num1, "num1")         \
    column(int, Attr1, "attr1")           \
    column(int, AttrValue1, "attr1Value") \
    column(uint8_t, Num2, "num2")         \
    column(int, Attr2, "attr2")           \
    column(int, AttrValue2, "attr2Value") \
    column(uint8_t, Num3, "num3")         \
    column(int, Attr3, "attr3")           \
    column(int, AttrValue3, "attr3Value") \
    column(uint8_t, Num4, "num4")         \
    column(int, Attr4, "attr4")           \
    column(int, AttrValue4, "attr4Value") \
    column(uint8_t, Num5, "num5")         \
    column(int, Attr5, "attr5")           \
    column(int, AttrValue5, "attr5Value")

// A set of equipment and what wearing several of its parts gives.
struct CEquipSuit {
    // SuitId here and SuitID in EquipInfo differ in case, though both go with a column called
    // "suitID" and both are int. Attr1 is an int here but 8-bit in EquipInfo, so an attribute
    // number above 255 fits a set and not a piece.
    TABLE_RECORD(CEquipSuit, "equipsuit_attr", EQUIP_SUIT_COLUMNS)
};
