/*
 * Describes three tables about mounts, each through a column list that TABLE_RECORD expands into
 * the fields of a struct. Only CMounts adds behaviour: its AnimationName picks the rider's
 * standing and walking animations together, and CondiType with CondiParam decides whether
 * GetFinalModelID returns Modelres or another model. The other two structs are plain values, one
 * for attributes and one for the costs of grooming and upgrading.
 */
#pragma once

#include "engine/base/enum_names.h"
#include "engine/base/ref.h"
#include "tables/record.h"

// A declaration is enough here, as Agent appears only inside a Ref that is passed by reference.
class Agent;

// CondiParam is text, and GetFinalModelID reads it as a model id only when CondiType is
// TypeProLoli and the rider has the matching profession. In other cases its content does not
// matter to that method.
#define MOUNTS_COLUMNS(column)                    \
    column(int, Id, "id")                         \
    column(int, Name, "name")                     \
    column(int, Modelres, "modelres")             \
    column(int, CondiType, "condiType")           \
    column(std::string, CondiParam, "condiParam") \
    column(int, IconID, "iconID")                 \
    column(int, QualityID, "qualityID")           \
    column(uint8_t, NeedLevel, "need_level")      \
    column(uint8_t, NumRide, "num_ride")          \
    column(uint8_t, NumMax, "num_max")            \
    column(uint8_t, Type, "type")                 \
    column(int, Key1, "key1")                     \
    column(int, Key2, "key2")                     \
    column(int, Key3, "key3")                     \
    column(int, RideNum, "ride_num")              \
    column(uint16_t, Speed, "speed")              \
    column(int, ShowValue, "value")               \
    column(uint8_t, AnimationName, "Animation_name")

// A mount and the animations of its rider.
struct CMounts {
    TABLE_RECORD(CMounts, "mounts", MOUNTS_COLUMNS)

    NAMED_ENUM(EAnimationName, TypeNone, TypeAnimationName_1, TypeAnimationName_2, TypeAnimationName_3);
    // TypeProLoli is 1 and the only condition that GetFinalModelID tests, so a row with another
    // number keeps Modelres for each rider.
    NAMED_ENUM(MountCondiType, TypeNone, TypeProLoli);

    // The kinds of animation, as in CAnimatorState::EAnimationType, with which the rider sits and rides.
    int GetStandName() const;
    // Uses the same AnimationName as GetStandName, so the two stay a pair. A number outside 1 to 3
    // is logged and gives the first pair.
    int GetWalkName() const;
    // The mount's model for a rider: some mounts look different under one profession.
    int GetFinalModelID(const engine::Ref<Agent>& agent) const;
};

// Three plain groups come first and four senior groups after them, each made of an activation
// number, a type and a value. The activation numbers are uint8_t and stop at 255, while types and
// values are ints.
#define MOUNTS_ATTR_COLUMNS(column)                      \
    column(int, Id, "id")                                \
    column(uint8_t, ActivateAttr1, "activate_attr1")     \
    column(int, TypeAttr1, "type_attr1")                 \
    column(int, ValueAttr1, "Value_attr1")               \
    column(uint8_t, ActivateAttr2, "effectTxtId")        \
    column(int, TypeAttr2, "type_attr2")                 \
    column(int, ValueAttr2, "Value_attr2")               \
    column(uint8_t, ActivateAttr3, "activate_attr3")     \
    column(int, TypeAttr3, "type_attr3")                 \
    column(int, ValueAttr3, "Value_attr3")               \
    column(uint8_t, ActivateSenior1, "activate_senior1") \
    column(int, TypeSenior1, "type_senior1")             \
    column(int, ValueSenior1, "Value_senior1")           \
    column(uint8_t, ActivateSenior2, "activate_senior2") \
    column(int, TypeSenior2, "type_senior2")             \
    column(int, ValueSenior2, "Value_senior2")           \
    column(uint8_t, ActivateSenior3, "activate_senior3") \
    column(int, TypeSenior3, "type_senior3")             \
    column(int, ValueSenior3, "Value_senior3")           \
    column(uint8_t, ActivateSenior4, "activate_senior4") \
    column(int, TypeSenior4, "type_senior4")             \
    column(int, ValueSenior4, "Value_senior4")

// The attributes that a mount gives.
struct CMountsAttr {
    TABLE_RECORD(CMountsAttr, "mounts_attr", MOUNTS_ATTR_COLUMNS)
};

// Grooming and upgrading have columns of the same shape: a P, a Max, an amount of gold and two
// items with their numbers. Both P columns hold up to 65535 and both Max columns up to 255.
#define MOUNTS_FOSTER_COLUMNS(column)                 \
    column(int, Id, "id")                             \
    column(uint16_t, GroomP, "groom_p")               \
    column(uint8_t, GroomMax, "groom_max")            \
    column(int, GroomGold, "groom_gold")              \
    column(int, GroomItem1, "groom_item1")            \
    column(int, GroomItem1Num, "groom_item1_num")     \
    column(int, GroomItem2, "groom_item2")            \
    column(int, GroomItem2Num, "groom_item2_num")     \
    column(uint16_t, UpgradeP, "upgrade_p")           \
    column(uint8_t, UpgradeMax, "upgrade_max")        \
    column(int, UpgradeGold, "upgrade_gold")          \
    column(int, UpgradeItem1, "upgrade_item1")        \
    column(int, UpgradeItem1Num, "upgrade_item1_num") \
    column(int, UpgradeItem2, "upgrade_item2")        \
    column(int, UpgradeItem2Num, "upgrade_item2_num")

// What grooming and upgrading a mount takes.
struct CMountsFoster {
    TABLE_RECORD(CMountsFoster, "mounts_foster", MOUNTS_FOSTER_COLUMNS)
};
