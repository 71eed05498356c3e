/*
 * Lays out the rows of two tables, "jackaroo" and "GuideTittle", with a macro list for each that
 * is handed by name to TABLE_RECORD. A CJackaroo row carries the layout of one step: positions,
 * sizes, text and picture ids, a delay. A CGuideTittle row carries four pairs of a type and a
 * number, with a relation beside them. Neither struct adds methods, so the order of the steps and
 * the test of the conditions are left to the code that reads the rows.
 */
#pragma once

#include "tables/record.h"

// IsServer is a string, so it cannot be tested as a number like the uint8_t flags near it. The
// positions and rotations are signed and may be negative. The dialog and black sizes are floats,
// but ObjWidth and ObjHeight are ints, where halving drops the fraction: 25 / 2 gives 12.
// ReturnPoint and ReturnStep are separate columns, and the first holds 0 to 65535 while the second
// is an int.
#define JACKAROO_COLUMNS(column)                          \
    column(uint16_t, Id, "id")                            \
    column(uint16_t, GuideTittle, "GuideTittle")          \
    column(uint16_t, StepID, "StepID")                    \
    column(std::string, IsServer, "IsServer")             \
    column(uint16_t, ReturnPoint, "ReturnPoint")          \
    column(uint8_t, IsSend, "IsSend")                     \
    column(uint16_t, ClientAgree, "ClientAgree")          \
    column(uint8_t, IsTransparent, "IsTransparent")       \
    column(uint8_t, IsFree, "IsFree")                     \
    column(uint8_t, IsStop, "IsStop")                     \
    column(uint8_t, TriggerOperation, "TriggerOperation") \
    column(int, TriggerNum, "TriggerNum")                 \
    column(int, UIType, "UIType")                         \
    column(std::string, UItab, "UItab")                   \
    column(std::string, UIObj, "UIObj")                   \
    column(int, PersonPosX, "PersonPosX")                 \
    column(int, PersonPosY, "PersonPosY")                 \
    column(int, PersonScaleX, "PersonScaleX")             \
    column(int, PersonScaleY, "PersonScaleY")             \
    column(int, PersonRotateZ, "PersonRotateZ")           \
    column(uint8_t, UIObjType, "UIObjType")               \
    column(int, ObjWidth, "ObjWidth")                     \
    column(int, ObjHeight, "ObjHeight")                   \
    column(int, UIObjX, "UIObjX")                         \
    column(int, UIObjY, "UIObjY")                         \
    column(float, DialogWidth, "DialogWidth")             \
    column(float, DialogHeight, "DialogHeight")           \
    column(int, DialogPosX, "DialogPosX")                 \
    column(int, DialogPosY, "DialogPosY")                 \
    column(int, TextContent, "TextContent")               \
    column(int, TextPositionX, "TextPositionX")           \
    column(int, TextPositionY, "TextPositionY")           \
    column(int, ArrowPosX, "ArrowPosX")                   \
    column(int, ArrowPosY, "ArrowPosY")                   \
    column(int, ArrowRotateZ, "ArrowRotateZ")             \
    column(uint8_t, Radian, "Radian")                     \
    column(float, BlackWidth, "BlackWidth")               \
    column(float, BlackHeight, "BlackHeight")             \
    column(int, BlackPosX, "BlackPosX")                   \
    column(int, BlackPosY, "BlackPosY")                   \
    column(int, AutoBlackPosX, "AutoBlackPosX")           \
    column(int, AutoBlackPosY, "AutoBlackPosY")           \
    column(int, Pic1, "Pic1")                             \
    column(int, PicPos1, "PicPos1")                       \
    column(int, PicPos2, "PicPos2")                       \
    column(int, ReturnStep, "ReturnStep")                 \
    column(int, HandPosX, "HandPosX")                     \
    column(int, HandPosY, "HandPosY")                     \
    column(int, HandendX, "HandendX")                     \
    column(int, HandendY, "HandendY")                     \
    column(float, DelayTime, "DelayTime")                 \
    column(std::string, CallFunction, "callFunction")     \
    column(uint8_t, FuncInvodeType, "funcInvodeType")

// A step of the guide for new players.
struct CJackaroo {
    TABLE_RECORD(CJackaroo, "jackaroo", JACKAROO_COLUMNS)
};

// The four numbers are unsigned, so a difference wraps below zero: with Num1 at 3, Num1 - 5 gives
// 4294967294. Compare before subtracting. Id is an int, while CJackaroo::GuideTittle has 16 bits;
// an Id of 65537 copied into such a field would become 1.
#define GUIDE_TITTLE_COLUMNS(column)                        \
    column(int, Id, "id")                                   \
    column(uint8_t, Sort, "sort")                           \
    column(uint8_t, Type1, "Type1")                         \
    column(uint32_t, Num1, "Num1")                          \
    column(uint8_t, Type2, "Type2")                         \
    column(uint32_t, Num2, "Num2")                          \
    column(uint8_t, Type3, "Type3")                         \
    column(uint32_t, Num3, "Num3")                          \
    column(uint8_t, Type4, "Type4")                         \
    column(uint32_t, Num4, "Num4")                          \
    column(uint8_t, ConditionRelation, "ConditionRelation") \
    column(uint8_t, GuideTittleTimes, "GuideTittleTimes")   \
    column(uint8_t, ClientEventType, "ClientEventType")

// What starts a part of the guide for new players.
struct CGuideTittle {
    TABLE_RECORD(CGuideTittle, "GuideTittle", GUIDE_TITTLE_COLUMNS)
};
