/*
 * Lays out the rows of four tables: artifacts, their fragments, and what levelling either of them
 * requires. Each entry of a column list gives a C++ type, a field name and the column's name in
 * the table, and TABLE_RECORD builds the struct from that list. An artifact row refers to its
 * fragments by number, through Fragment1ID to Fragment6ID, which have the same type as FragmentID.
 * The two levelling tables are told apart by level and QualityID.
 */
#pragma once

#include "tables/record.h"

// A backslash carries the list on to the next line, so the last entry has none and needs one when
// another entry is added below it. A // comment inside the list would swallow the entries after
// it, because lines are joined before comments are removed.
#define ARTIFACT_COLUMNS(column)                        \
    column(int, Id, "id")                               \
    column(int, NameTxtID, "nameTxtID")                 \
    column(int, IconID, "iconID")                       \
    column(int, WeightOrder, "weightOrder")             \
    column(int, QualityID, "qualityID")                 \
    column(std::string, ArtifactUIStr, "artifactUIStr") \
    column(int, UIWidth, "UIWidth")                     \
    column(int, UIHeight, "UIHeight")                   \
    column(int, EffectID, "effectID")                   \
    column(int, UnlockLevel, "unlockLevel")             \
    column(int, MaxLevel, "maxLevel")                   \
    column(int, Fragment1ID, "fragment1ID")             \
    column(int, Fragment2ID, "fragment2ID")             \
    column(int, Fragment3ID, "fragment3ID")             \
    column(int, Fragment4ID, "fragment4ID")             \
    column(int, Fragment5ID, "fragment5ID")             \
    column(int, Fragment6ID, "fragment6ID")             \
    column(float, DifficultyLevel, "difficultyLevel")   \
    column(int, SkillNameID, "skillNameID")             \
    column(int, SkillIconID, "skillIconID")             \
    column(int, SkillDesID, "skillDesID")               \
    column(int, Attr1ID, "attr1ID")                     \
    column(int, Attr1AddValue, "attr1AddValue")         \
    column(int, Attr2ID, "attr2ID")                     \
    column(int, Attr2AddValue, "attr2AddValue")         \
    column(int, Attr3ID, "attr3ID")                     \
    column(int, Attr3AddValue, "attr3AddValue")

// An artifact, made of up to six fragments.
struct CArtifact {
    // The three attributes here have an id and an added value but no starting value, unlike those
    // of CArtifactFragment. NameTxtID, SkillNameID and SkillDesID hold numbers, not the text
    // itself.
    TABLE_RECORD(CArtifact, "artifact", ARTIFACT_COLUMNS)
};

// Five attribute groups repeat the same four columns: unlock level, id, starting value and added
// value. The starting values are spelled Att1InitValue to Att5InitValue, in the field and in the
// column alike.
#define ARTIFACT_FRAGMENT_COLUMNS(column)             \
    column(int, FragmentID, "fragmentID")             \
    column(int, RelatedItemID, "relatedItemID")       \
    column(int, QualityID, "qualityID")               \
    column(int, UnlockLevel, "unlockLevel")           \
    column(int, MaxLevel, "maxLevel")                 \
    column(float, DifficultyRatio, "difficultyRatio") \
    column(int, Attr1UnlockLevel, "attr1UnlockLevel") \
    column(int, Attr1ID, "attr1ID")                   \
    column(int, Att1InitValue, "att1InitValue")       \
    column(int, Attr1AddValue, "attr1AddValue")       \
    column(int, Attr2UnlockLevel, "attr2UnlockLevel") \
    column(int, Attr2ID, "attr2ID")                   \
    column(int, Att2InitValue, "att2InitValue")       \
    column(int, Attr2AddValue, "attr2AddValue")       \
    column(int, Attr3UnlockLevel, "attr3UnlockLevel") \
    column(int, Attr3ID, "attr3ID")                   \
    column(int, Att3InitValue, "att3InitValue")       \
    column(int, Attr3AddValue, "attr3AddValue")       \
    column(int, Attr4UnlockLevel, "attr4UnlockLevel") \
    column(int, Attr4ID, "attr4ID")                   \
    column(int, Att4InitValue, "att4InitValue")       \
    column(int, Attr4AddValue, "attr4AddValue")       \
    column(int, Attr5UnlockLevel, "attr5UnlockLevel") \
    column(int, Attr5ID, "attr5ID")                   \
    column(int, Att5InitValue, "att5InitValue")       \
    column(int, Attr5AddValue, "attr5AddValue")

// A fragment of an artifact.
struct CArtifactFragment {
    TABLE_RECORD(CArtifactFragment, "artifact_fragment", ARTIFACT_FRAGMENT_COLUMNS)
};

#define ARTIFACT_FRAGMENT_LEVELUP_COLUMNS(column)     \
    column(int, Id, "id")                             \
    column(int, FragmentLevel, "fragmentLevel")       \
    column(int, QualityID, "qualityID")               \
    column(int, NeedPlayerLevel, "needPlayerLevel")   \
    column(int, NeedFragmentsNum, "needFragmentsNum") \
    column(int, Item1ID, "item1ID")                   \
    column(int, Item1Num, "item1Num")                 \
    column(int, Probability, "probability")

// What a level of a fragment needs.
struct CArtifactFragmentLevelup {
    // FragmentLevel alone does not single out a step, since QualityID is part of the row too. Id
    // is just the row's own number.
    TABLE_RECORD(CArtifactFragmentLevelup, "artifact_fragment_levelup", ARTIFACT_FRAGMENT_LEVELUP_COLUMNS)
};

// Unlike the fragment's list, this one asks for a fragment level instead of a number of fragments,
// and it has a second item with its count.
#define ARTIFACT_LEVELUP_COLUMNS(column)                \
    column(int, Id, "id")                               \
    column(int, ArtifactLevel, "artifactLevel")         \
    column(int, QualityID, "qualityID")                 \
    column(int, NeedPlayerLevel, "needPlayerLevel")     \
    column(int, NeedFragmentLevel, "needFragmentLevel") \
    column(int, Item1ID, "item1ID")                     \
    column(int, Item1Num, "item1Num")                   \
    column(int, Item2ID, "item2ID")                     \
    column(int, Item2Num, "item2Num")                   \
    column(int, Probability, "probability")

// What a level of an artifact needs.
struct CArtifactLevelup {
    TABLE_RECORD(CArtifactLevelup, "artifact_levelup", ARTIFACT_LEVELUP_COLUMNS)
};
