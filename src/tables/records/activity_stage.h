/*
 * Declares the stage records of three activities and the record of a dice game. The stages share
 * StageRewards, which reads the reward columns of the derived class and returns items and counts
 * as two parallel lists. Both lists must skip the same slots, or a count would be paired with the
 * wrong item.
 */
#pragma once

#include <initializer_list>
#include <vector>

#include "tables/record.h"

// The rewards of a stage: the items of the slots in use, and in the same order their counts. Reaching a stage for the
// first time has rewards of its own.
template <class Stage>
struct StageRewards {
    // With items 101, 0 and 103 this gives {101, 103}. If their counts are 5, 7 and 2,
    // GetAllItemNums gives {5, 2}.
    std::vector<int> GetAllItems() const {
        const Stage& s = Self();
        return UsedIds({s.Item1, s.Item2, s.Item3});
    }
    std::vector<int> GetAllItemNums() const {
        const Stage& s = Self();
        return Counts({{s.Item1, s.Item1Num}, {s.Item2, s.Item2Num}, {s.Item3, s.Item3Num}});
    }
    std::vector<int> GetFirstItems() const {
        const Stage& s = Self();
        return UsedIds({s.FirstItem1, s.FirstItem2, s.FirstItem3});
    }
    std::vector<int> GetFirstItemNums() const {
        const Stage& s = Self();
        return Counts(
            {{s.FirstItem1, s.FirstItem1Num}, {s.FirstItem2, s.FirstItem2Num}, {s.FirstItem3, s.FirstItem3Num}});
    }

 private:
    struct Slot {
        int Item, Count;
    };
    // Pairs each count with its item, because the count alone doesn't tell whether the slot is in
    // use.
    static std::vector<int> Counts(std::initializer_list<Slot> slots) {
        std::vector<int> counts;
        for (const Slot& slot : slots) {
            // The same test as in UsedIds, and it looks at the item only. An item in use with a
            // count of 0 still adds a 0, which keeps the lists equally long.
            if (slot.Item > 0) counts.push_back(slot.Count);
        }
        return counts;
    }
    // The cast is valid only while Stage itself derives from StageRewards<Stage>.
    const Stage& Self() const { return static_cast<const Stage&>(*this); }
};

// The reward methods use these property names directly, so renaming Item1 or FirstItem1Num means
// changing StageRewards too.
#define ACTIVITY_STAGE_COLUMNS(column)          \
    column(uint16_t, Id, "id")                  \
    column(uint8_t, Index, "Index")             \
    column(int, Item1, "item1")                 \
    column(int, Item1Num, "Item1Num")           \
    column(int, Item2, "Item2")                 \
    column(int, Item2Num, "Item2Num")           \
    column(int, Item3, "Item3")                 \
    column(int, Item3Num, "Item3Num")           \
    column(int, FirstItem1, "FirstItem1")       \
    column(int, FirstItem1Num, "FirstItem1Num") \
    column(int, FirstItem2, "FirstItem2")       \
    column(int, FirstItem2Num, "FirstItem2Num") \
    column(int, FirstItem3, "FirstItem3")       \
    column(int, FirstItem3Num, "FirstItem3Num") \
    column(int, LevelName, "LevelName")         \
    column(uint16_t, MaxTime, "Max_Time")       \
    column(uint16_t, ActivateTime, "Activate_Time")

// A stage of the endless dungeon.
struct CActivityEndlessFB : StageRewards<CActivityEndlessFB> {
    // The base has no data members, so the columns start at offset 0: Id at 0, Index at 2 and
    // Item1, after a byte of padding, at 4.
    TABLE_RECORD(CActivityEndlessFB, "Activity_EndlessFB", ACTIVITY_STAGE_COLUMNS)
};

// Adds its column after the shared ones, which keep their positions; ActivateLv becomes column 17,
// counted from 0.
#define ACTIVITY_LEVEL_STAGE_COLUMNS(column) \
    ACTIVITY_STAGE_COLUMNS(column)           \
    column(uint16_t, ActivateLv, "Activate_lv")

// A stage of the god activity.
struct CActivityGod : StageRewards<CActivityGod> {
    TABLE_RECORD(CActivityGod, "Activity_god", ACTIVITY_LEVEL_STAGE_COLUMNS)
};

// A stage of the jewel activity.
struct CActivityJewel : StageRewards<CActivityJewel> {
    TABLE_RECORD(CActivityJewel, "Activity_jewel", ACTIVITY_LEVEL_STAGE_COLUMNS)
};

// Five pairs of icon and rank number. Two bytes of padding follow each uint16_t that precedes an
// int: CoinExpDiceRankNum1 is at offset 12 and CoinExpDiceIcon2 at 16.
#define ACTIVITY_COIN_AND_EXP_DICE_COLUMNS(column)               \
    column(int, Id, "id")                                        \
    column(int, CoinExpDiceTitle, "CoinExpDiceTitle")            \
    column(int, CoinExpDiceIcon1, "CoinExpDiceIcon1")            \
    column(uint16_t, CoinExpDiceRankNum1, "CoinExpDiceRankNum1") \
    column(int, CoinExpDiceIcon2, "CoinExpDiceIcon2")            \
    column(uint16_t, CoinExpDiceRankNum2, "CoinExpDiceRankNum2") \
    column(int, CoinExpDiceIcon3, "CoinExpDiceIcon3")            \
    column(uint16_t, CoinExpDiceRankNum3, "CoinExpDiceRankNum3") \
    column(int, CoinExpDiceIcon4, "CoinExpDiceIcon4")            \
    column(uint16_t, CoinExpDiceRankNum4, "CoinExpDiceRankNum4") \
    column(int, CoinExpDiceIcon5, "CoinExpDiceIcon5")            \
    column(uint16_t, CoinExpDiceRankNum5, "CoinExpDiceRankNum5")

// A game of dice for coins and experience.
struct CActivityCoinAndExpDice {
    TABLE_RECORD(CActivityCoinAndExpDice, "Activity_CoinAndExpDice", ACTIVITY_COIN_AND_EXP_DICE_COLUMNS)
};
