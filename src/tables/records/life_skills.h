/*
 * Lays out the life skill tables: the skills, their levels with the costs, previews of what a
 * level opens, recipes, and previews of what a recipe yields. The structs hold data without
 * methods of their own, and what ties them together is ids. A level row leads back to its skill by
 * dividing its ID, and a recipe carries a PreviewId beside its own ID. Materials and products sit
 * in numbered fields instead of arrays, so code that walks the slots has to name each one.
 */
#pragma once

#include "tables/record.h"

#define LIFE_SKILLS_COLUMNS(column)      \
    column(uint16_t, ID, "ID")           \
    column(int, NameId, "name_id")       \
    column(int, ExplainId, "Explain_id") \
    column(int, PicId, "pic_id")         \
    column(uint8_t, MaxLevel, "max_level")

// A life skill.
struct CLifeSkills {
    TABLE_RECORD(CLifeSkills, "Life_skills", LIFE_SKILLS_COLUMNS)
};

// The division that finds the skill is an integer one: ID 203 belongs to skill 2, the remainder 3
// being dropped. The level is not taken from that remainder but has its own column. As ID has 16
// bits, the highest skill that fits is 655. The break items come with amounts, the unlock items
// without.
#define LIFE_SKILLS_LVUP_COLUMNS(column)          \
    column(uint16_t, ID, "ID")                    \
    column(uint8_t, Level, "level")               \
    column(int, ExpNeed, "exp_need")              \
    column(int, ItemId, "item_id")                \
    column(int, ItemNum, "item_num")              \
    column(int, MoneyNum, "money_num")            \
    column(uint8_t, BreakLevel, "Break_level")    \
    column(int, BreakItem1, "Break_item1")        \
    column(int, BreakItemNum1, "Break_item_num1") \
    column(int, BreakItem2, "Break_item2")        \
    column(int, BreakItemNum2, "Break_item_num2") \
    column(int, BreakItem3, "Break_item3")        \
    column(int, BreakItemNum3, "Break_item_num3") \
    column(int, UnlockItem1, "Unlock_item1")      \
    column(int, UnlockItem2, "Unlock_item2")      \
    column(int, UnlockItem3, "Unlock_item3")

// A level of the life skill ID / 100.
struct CLifeSkillsLvup {
    TABLE_RECORD(CLifeSkillsLvup, "Life_skills_lvup", LIFE_SKILLS_LVUP_COLUMNS)
};

// The same division by 100 applies here, so rows for one skill share the hundreds. These ten slots
// are bare ids, unlike the recipe preview further down, which pairs an id with a level.
#define LIFE_SKILLS_LVUP_PREVIEW_COLUMNS(column) \
    column(uint16_t, ID, "ID")                   \
    column(uint8_t, Level, "level")              \
    column(int, CreateItem1, "create_item1")     \
    column(int, CreateItem2, "create_item2")     \
    column(int, CreateItem3, "create_item3")     \
    column(int, CreateItem4, "create_item4")     \
    column(int, CreateItem5, "create_item5")     \
    column(int, CreateItem6, "create_item6")     \
    column(int, CreateItem7, "create_item7")     \
    column(int, CreateItem8, "create_item8")     \
    column(int, CreateItem9, "create_item9")     \
    column(int, CreateItem10, "create_item10")

// What a level of the life skill ID / 100 lets the player make.
struct CLifeSkillsLvupPreview {
    TABLE_RECORD(CLifeSkillsLvupPreview, "Life_skills_lvup_preview", LIFE_SKILLS_LVUP_PREVIEW_COLUMNS)
};

// Item1 to Item5 go with ItemNum1 to ItemNum5 by number. Test the id of a slot before using its
// amount, since an empty slot may lie between used ones.
#define LIFE_SKILLS_CREATE_COLUMNS(column)   \
    column(int, ID, "ID")                    \
    column(int, SkillType, "skill_type")     \
    column(int, SkillLevel, "skill_level")   \
    column(uint8_t, ItemLevel, "item_level") \
    column(uint8_t, Part, "part")            \
    column(int, EnergyCost, "energy_cost")   \
    column(int, Item1, "item1")              \
    column(int, ItemNum1, "item_num1")       \
    column(int, Item2, "item2")              \
    column(int, ItemNum2, "item_num2")       \
    column(int, Item3, "item3")              \
    column(int, ItemNum3, "item_num3")       \
    column(int, Item4, "item4")              \
    column(int, ItemNum4, "item_num4")       \
    column(int, Item5, "item5")              \
    column(int, ItemNum5, "item_num5")       \
    column(int, DropMother, "drop_mother")   \
    column(int, PreviewId, "preview_id")     \
    column(int, TxtItem, "txt_item")

// A recipe. Item slots with an id of 0 or less are empty.
struct CLifeSkillsCreate {
    TABLE_RECORD(CLifeSkillsCreate, "Life_skills_create", LIFE_SKILLS_CREATE_COLUMNS)
};

// Makes two columns from one digit: CREATED_ITEM(column, 3) gives CreateItem3 from "create_item3"
// and CreateItem3Level from "create_item3_level". The digit must be written out, because # and ##
// take their argument unexpanded and would paste the name of a macro instead of its value.
#define CREATED_ITEM(column, n)                  \
    column(int, CreateItem##n, "create_item" #n) \
    column(uint8_t, CreateItem##n##Level, "create_item" #n "_level")

// CREATED_ITEM is expanded when this list is used, not here, so it has to stay defined up to the
// TABLE_RECORD below.
#define LIFE_SKILLS_CREATE_PREVIEW_COLUMNS(column) \
    column(int, ID, "ID")                          \
    CREATED_ITEM(column, 1)                        \
    CREATED_ITEM(column, 2)                        \
    CREATED_ITEM(column, 3)                        \
    CREATED_ITEM(column, 4)                        \
    CREATED_ITEM(column, 5)                        \
    CREATED_ITEM(column, 6)                        \
    CREATED_ITEM(column, 7)                        \
    CREATED_ITEM(column, 8)                        \
    CREATED_ITEM(column, 9)                        \
    CREATED_ITEM(column, 10)                       \
    CREATED_ITEM(column, 11)                       \
    CREATED_ITEM(column, 12)

// What a recipe can turn out.
struct CLifeSkillsCreatePreview {
    TABLE_RECORD(CLifeSkillsCreatePreview, "Life_skills_create_preview", LIFE_SKILLS_CREATE_PREVIEW_COLUMNS)
};
