/*
 * Lays out the rows of the shop tables: a shop's tabs, goods spread over ten tables of one shape,
 * and the goods of the corps battle store. Each column list is a macro that takes another macro
 * and applies it once per column, with the member's type, the member's name and the column's name.
 * A record struct hands its list to TABLE_RECORD together with the table's name, so the list is
 * the one place that pairs members with columns.
 */
#pragma once

#include "tables/record.h"

// The quoted names are separate from the member names and need not resemble them: ItemValueMin is
// paired with "item_value_mix". Renaming a member therefore must leave its quoted name alone.
#define SHOP_COLUMNS(column)                          \
    column(int, Id, "id")                             \
    column(int, ShopId, "shop_id")                    \
    column(int, NameId, "name_id")                    \
    column(uint8_t, TabId, "tab_id")                  \
    column(int, TabName, "tab_name")                  \
    column(int, TabDate, "tab_date")                  \
    column(uint8_t, ShopType, "shop_ype")             \
    column(uint8_t, ItemValueType, "item_value_type") \
    column(int, ItemValueMin, "item_value_mix")       \
    column(int, ItemValueMax, "item_value_max")

// A tab of a shop.
struct CShop {
    TABLE_RECORD(CShop, "shop", SHOP_COLUMNS)
};

// Shared by the ten goods records below, so a column added, removed or retyped here changes all
// ten at once. BuyNum is 16 bits wide and cannot hold more than 65535.
#define SHOP_ITEM_COLUMNS(column)             \
    column(int, Id, "id")                     \
    column(int, ShopDate, "shop_date")        \
    column(int, ItemId, "item_id")            \
    column(uint8_t, BuyType, "buy_type")      \
    column(int, BuyValue, "buy_value")        \
    column(uint16_t, BuyNum, "buy_num")       \
    column(int, TypeShow, "type_show")        \
    column(int, TypeShowNum, "type_show_num") \
    column(int, TypeShowTxt, "type_show_txt") \
    column(int, TypeBuy, "type_buy")          \
    column(int, TypeBuyNum, "type_buy_num")   \
    column(int, TypeBuyTxt, "type_buy_txt")   \
    column(int, PlayerTxt, "player_txt")      \
    column(uint8_t, SameItemIndex, "same_item_index")

// Goods of the shops; each of the ten tables has a class of its own.
struct CShopItem1 {
    TABLE_RECORD(CShopItem1, "shop_item_1", SHOP_ITEM_COLUMNS)
};

struct CShopItem2 {
    TABLE_RECORD(CShopItem2, "shop_item_2", SHOP_ITEM_COLUMNS)
};

struct CShopItem3 {
    TABLE_RECORD(CShopItem3, "shop_item_3", SHOP_ITEM_COLUMNS)
};

struct CShopItem4 {
    TABLE_RECORD(CShopItem4, "shop_item_4", SHOP_ITEM_COLUMNS)
};

struct CShopItem5 {
    TABLE_RECORD(CShopItem5, "shop_item_5", SHOP_ITEM_COLUMNS)
};

struct CShopItem6 {
    TABLE_RECORD(CShopItem6, "shop_item_6", SHOP_ITEM_COLUMNS)
};

struct CShopItem7 {
    TABLE_RECORD(CShopItem7, "shop_item_7", SHOP_ITEM_COLUMNS)
};

struct CShopItem8 {
    TABLE_RECORD(CShopItem8, "shop_item_8", SHOP_ITEM_COLUMNS)
};

struct CShopItem9 {
    TABLE_RECORD(CShopItem9, "shop_item_9", SHOP_ITEM_COLUMNS)
};

struct CShopItem10 {
    TABLE_RECORD(CShopItem10, "shop_item_10", SHOP_ITEM_COLUMNS)
};

// Maxnum and Type are 8 bits wide, so 255 is the largest value that either can hold.
#define CORPSBATTLESTORE_COLUMNS(column) \
    column(int, Id, "id")                \
    column(int, Price, "price")          \
    column(uint8_t, Maxnum, "maxnum")    \
    column(uint8_t, Type, "type")        \
    column(int, EffectID, "effectID")    \
    column(int, NameID, "nameID")        \
    column(int, TextID, "textID")        \
    column(int, IconID, "iconID")

// Goods of the corps battle store.
struct CCorpsbattlestore {
    TABLE_RECORD(CCorpsbattlestore, "corpsbattlestore", CORPSBATTLESTORE_COLUMNS)
};
