/*
 * Defines the records of six camp tables: levels, seals, donations, kinds of border task, the
 * border tasks themselves, and credit levels. Each struct gets its fields from the column list
 * above it, through TABLE_RECORD. The records refer to one another by plain numbers: a kind of
 * border task lists up to five task ids, which have the same type as CCampbordertask's TaskID.
 */
#pragma once

#include "tables/record.h"

// Boom, food and iron each appear twice, once as Production and once as Need, so a new resource
// takes an entry in both groups.
#define CAMP_LV_COLUMNS(column)                    \
    column(int, Id, "id")                          \
    column(int, CreditLv, "credit_lv")             \
    column(int, ProductionBoom, "production_boom") \
    column(int, ProductionFood, "production_food") \
    column(int, ProductionIron, "production_iron") \
    column(int, NeedBoom, "need_boom")             \
    column(int, NeedFood, "need_food")             \
    column(int, NeedIron, "need_iron")

// A camp level.
struct CCampLv {
    TABLE_RECORD(CCampLv, "camp_lv", CAMP_LV_COLUMNS)
};

// This list writes ID in capitals, in the field and in the column, while CCampLv uses Id and "id".
// C++ names are case-sensitive, so code shared between the records cannot use one spelling for
// both.
#define CAMP_SEAL_COLUMNS(column)                   \
    column(int, ID, "ID")                           \
    column(int, NeedCreditLevel, "needCreditLevel") \
    column(int, ActiveCost, "activeCost")           \
    column(int, NeedPlayerLevel, "needPlayerLevel") \
    column(int, ActiveTxtID, "activeTxtID")         \
    column(int, Pro1Start, "pro1Start")             \
    column(int, Pro1End, "pro1End")                 \
    column(int, Pro2Start, "pro2Start")             \
    column(int, Pro2End, "pro2End")                 \
    column(int, Pro3Start, "pro3Start")             \
    column(int, Pro3End, "pro3End")                 \
    column(int, Pro4Start, "pro4Start")             \
    column(int, Pro4End, "pro4End")

// A camp seal.
struct CCampSeal {
    // The four properties are ranges, each with a Start and an End column that have to be read as
    // a pair.
    TABLE_RECORD(CCampSeal, "camp_seal", CAMP_SEAL_COLUMNS)
};

// One row carries both halves, food first and then iron, with the same seven columns in the same
// order. The type of the food half is DonationType and that of the iron half is DonationType2, so
// code must pick the fields of one half throughout.
#define CAMP_DONATION_COLUMNS(column)                 \
    column(int, Id, "id")                             \
    column(int, DonationType, "DonationType")         \
    column(int, FoodNum, "food_num")                  \
    column(uint8_t, FoodMoneyType, "food_money_type") \
    column(int, FoodMoneyValue, "food_money_value")   \
    column(int, FoodCampMoney, "food_camp_money")     \
    column(int, FoodCreditExp, "food_credit_exp")     \
    column(int, FoodGetValue, "food_get_value")       \
    column(int, DonationType2, "DonationType2")       \
    column(int, IronNum, "iron_num")                  \
    column(uint8_t, IronMoneyType, "iron_money_type") \
    column(int, IronMoneyValue, "iron_money_value")   \
    column(int, IronCampMoney, "iron_camp_money")     \
    column(int, IronCreditExp, "iron_credit_exp")     \
    column(int, IronGetValue, "iron_get_value")

// A donation of food or iron to the camp.
struct CCampDonation {
    TABLE_RECORD(CCampDonation, "camp_donation", CAMP_DONATION_COLUMNS)
};

// The row's number is Type; there is no Id column. Maxtime is a uint8_t, so it cannot exceed 255.
#define CAMPBORDERTASKTYPE_COLUMNS(column) \
    column(int, Type, "type")              \
    column(uint8_t, Belong, "Belong")      \
    column(uint8_t, Maxtime, "maxtime")    \
    column(int, TaskID1, "taskID1")        \
    column(int, TaskID2, "taskID2")        \
    column(int, TaskID3, "taskID3")        \
    column(int, TaskID4, "taskID4")        \
    column(int, TaskID5, "taskID5")        \
    column(int, Star, "star")              \
    column(int, Name, "name")

// A kind of border task.
struct CCampbordertasktype {
    TABLE_RECORD(CCampbordertasktype, "campbordertasktype", CAMPBORDERTASKTYPE_COLUMNS)
};

// The trace values are floats and come in pairs, one pair for publishing and one for completing.
// The five CompleteKeyValue columns are uint8_t, so a value above 255 does not fit there, although
// GoalNum, an int, could hold it.
#define CAMPBORDERTASK_COLUMNS(column)                          \
    column(int, TaskID, "taskID")                               \
    column(int, NameID, "nameID")                               \
    column(int, DescriptionId, "description_id")                \
    column(uint8_t, QualityId, "quality_id")                    \
    column(float, TracePublishiValue1, "trace_publishi_value1") \
    column(float, TracePublishiValue2, "trace_publishi_value2") \
    column(float, TraceCompleteValue1, "trace_complete_value1") \
    column(float, TraceCompleteValue2, "trace_complete_value2") \
    column(int, GoalNum, "goal_num")                            \
    column(int, LeftId, "left_id")                              \
    column(int, RefreshId, "refresh_id")                        \
    column(int, RefreshTime, "refresh_time")                    \
    column(int, RewardshowId, "rewardshow_id")                  \
    column(float, RewardKey, "reward_key")                      \
    column(uint8_t, CompleteKeyValue1, "complete_key_value1")   \
    column(uint8_t, CompleteKeyValue2, "complete_key_value2")   \
    column(uint8_t, CompleteKeyValue3, "complete_key_value3")   \
    column(uint8_t, CompleteKeyValue4, "complete_key_value4")   \
    column(uint8_t, CompleteKeyValue5, "complete_key_value5")   \
    column(int, PictureId, "picture_id")

// A border task.
struct CCampbordertask {
    // RewardKey is a float, unlike the ids around it, so an exact comparison with a computed value
    // can fail through rounding.
    TABLE_RECORD(CCampbordertask, "campbordertask", CAMPBORDERTASK_COLUMNS)
};

// Each of the five attributes is a uint8_t id followed by an int value. The columns are named
// "attr1" and "attr_Value1", with a capital V, and the string must keep that form.
#define CREDIT_COLUMNS(column)                     \
    column(uint8_t, ID, "ID")                      \
    column(int, PictureId, "picture_id")           \
    column(int, NameID, "nameID")                  \
    column(int, NameID1, "nameID1")                \
    column(int, NameIDUpgrade, "nameID_upgrade")   \
    column(int, NameIDUpgrade1, "nameID_upgrade1") \
    column(uint8_t, Upgrade, "upgrade")            \
    column(uint8_t, UpgradeStar, "upgrade_star")   \
    column(int, CurTotalNeed, "curTotalNeed")      \
    column(int, Salary, "salary")                  \
    column(uint8_t, Attr1, "attr1")                \
    column(int, AttrValue1, "attr_Value1")         \
    column(uint8_t, Attr2, "attr2")                \
    column(int, AttrValue2, "attr_Value2")         \
    column(uint8_t, Attr3, "attr3")                \
    column(int, AttrValue3, "attr_Value3")         \
    column(uint8_t, Attr4, "attr4")                \
    column(int, AttrValue4, "attr_Value4")         \
    column(uint8_t, Attr5, "attr5")                \
    column(int, AttrValue5, "attr_Value5")

// A credit level within the camp.
struct CCredit {
    // Upgrade and UpgradeStar are separate numbers, and CurTotalNeed is an int, so it can go well
    // past their limit of 255.
    TABLE_RECORD(CCredit, "credit", CREDIT_COLUMNS)
};
