/*
 * Describes the reward tables: what a reward contains, what is shown for it, and the steps that
 * lead to it. RewardInfo holds the contents in numbered columns, which Entries gathers into an
 * array and GetAllItem then turns into item objects. The step records carry only an int id for
 * their reward, so the contents have to be looked up separately.
 */
#pragma once

#include <array>

#include <memory>

#include "tables/record.h"

// A forward declaration is enough here because the header only names the type inside a shared_ptr;
// code that creates or reads the items must include the full class.
class ItemAttribute;

// The numbered members are listed by hand again in Entries, so a sixth slot must be added there as
// well, and the array size raised.
#define REWARD_INFO_COLUMNS(column)          \
    column(uint16_t, Id, "id")               \
    column(uint8_t, Item1Type, "item1_type") \
    column(int, Item1Id, "item1_id")         \
    column(int, Item1Num, "item1_num")       \
    column(uint8_t, Item2Type, "item2_type") \
    column(int, Item2Id, "item2_id")         \
    column(int, Item2Num, "item2_num")       \
    column(uint8_t, Item3Type, "item3_type") \
    column(int, Item3Id, "item3_id")         \
    column(int, Item3Num, "item3_num")       \
    column(uint8_t, Item4Type, "item4_type") \
    column(int, Item4Id, "item4_id")         \
    column(int, Item4Num, "item4_num")       \
    column(uint8_t, Item5Type, "item5_type") \
    column(int, Item5Id, "item5_id")         \
    column(int, Item5Num, "item5_num")

// A reward of up to five entries.
struct RewardInfo {
    TABLE_RECORD(RewardInfo, "reward", REWARD_INFO_COLUMNS)

    struct Entry {
        // The order of these members matters: Entries fills them by position as type, id, count.
        uint8_t Type;
        int Id, Num;
    };
    // Returns copies, so changing an entry does not change the row. Empty slots are kept, which
    // makes the index the slot number minus one: with Item2Type 1, Item2Id 500 and Item2Num 3,
    // Entries()[1] is {1, 500, 3}.
    std::array<Entry, 5> Entries() const {
        return {{{Item1Type, Item1Id, Item1Num},
                 {Item2Type, Item2Id, Item2Num},
                 {Item3Type, Item3Id, Item3Num},
                 {Item4Type, Item4Id, Item4Num},
                 {Item5Type, Item5Id, Item5Num}}};
    }
    // The entries that are filled, as new items for the main player's profession.
    std::vector<std::shared_ptr<ItemAttribute>> GetAllItem() const;
};

// Holds item ids alone, without the type and count that a RewardInfo slot has.
#define REWARD_SHOW_INFO_COLUMNS(column) \
    column(int, Id, "id")                \
    column(int, Item1, "item1")          \
    column(int, Item2, "item2")          \
    column(int, Item3, "item3")          \
    column(int, Item4, "item4")          \
    column(int, Item5, "item5")

// The items to show for a reward.
struct CRewardShowInfo {
    TABLE_RECORD(CRewardShowInfo, "Reward_show", REWARD_SHOW_INFO_COLUMNS)
};

#define REWARD_LIVENESS_INFO_COLUMNS(column) \
    column(int, Id, "id")                    \
    column(uint16_t, PointNum, "point_num")  \
    column(int, BoxClose, "box_close")       \
    column(int, BoxOpen, "box_open")         \
    column(int, RewardId, "reward_id")

// A step of the rewards for daily activity.
struct CRewardLivenessInfo {
    TABLE_RECORD(CRewardLivenessInfo, "reward_liveness", REWARD_LIVENESS_INFO_COLUMNS)
};

#define REWARD_ACHIEVE_COLUMNS(column)      \
    column(int, Id, "id")                   \
    column(uint16_t, PointNum, "point_num") \
    column(int, PictureId, "picture_id")    \
    column(int, RewardId, "reward_id")

// A step of the rewards for achievement points.
struct CRewardAchieve {
    TABLE_RECORD(CRewardAchieve, "reward_achieve", REWARD_ACHIEVE_COLUMNS)
};

// GetValue is the online time to reach, so 600 stands for ten minutes. The member and the column
// are both spelled with "Reword" here, unlike RewardId in the liveness and achievement records.
#define REWARD_OL_COLUMNS(column)      \
    column(int, Id, "id")              \
    column(int, GetValue, "get_value") \
    column(int, RewordId, "reword_id") \
    column(int, ButtonId, "button_id") \
    column(int, CaseId, "case_id")     \
    column(int, EffectID, "effectID")

// A reward for time online, in seconds.
struct CRewardOl {
    TABLE_RECORD(CRewardOl, "reward_ol", REWARD_OL_COLUMNS)
};

// Has the columns of REWARD_OL_COLUMNS except GetValue, so a row carries no threshold.
#define REWARD_LOGIN_COLUMNS(column)   \
    column(int, Id, "id")              \
    column(int, RewordId, "reword_id") \
    column(int, ButtonId, "button_id") \
    column(int, CaseId, "case_id")     \
    column(int, EffectID, "effectID")

// A reward for signing in.
struct CRewardLogin {
    TABLE_RECORD(CRewardLogin, "reward_login", REWARD_LOGIN_COLUMNS)
};

#define REWARD_LV_COLUMNS(column)      \
    column(int, Id, "id")              \
    column(int, GetValue, "get_value") \
    column(int, RewordId, "reword_id")

// A reward for reaching a level.
struct CRewardLv {
    TABLE_RECORD(CRewardLv, "reward_lv", REWARD_LV_COLUMNS)
};
