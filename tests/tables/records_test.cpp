#include <gtest/gtest.h>

#include "engine/objects/app.h"
#include "tables/records/activity_stage.h"
#include "tables/records/area_info.h"
#include "tables/records/equip_force.h"
#include "tables/records/game_audio.h"
#include "tables/records/load_order_info.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/table_equip_attr_index.h"

using Ids = std::vector<int>;

TEST(Records, AProfessionListsTheSkillsThatItHas) {
    RoleDateInfo role;
    EXPECT_EQ(role.GetSkillList(), Ids());
    role.SkillCommon1 = role.SkillId9 = 99;  // neither is on the list
    role.SkillId1 = 1, role.SkillId2 = -2, role.SkillId3 = 3, role.SkillId4 = 4, role.SkillId8 = 3;
    role.SkillUnique = 7;
    EXPECT_EQ(role.GetSkillList(), (Ids{1, 3, 7, 4, 3}));
}

TEST(Records, AMoveSkillMayEndBeforeItBegins) {
    SSkillMain skill;
    skill.DisplacementActionBegin = 15, skill.DisplacementActionEnd = 6;
    EXPECT_FLOAT_EQ(skill.GetMoveSkillTimeStart(), 0.5f);
    EXPECT_FLOAT_EQ(skill.GetMoveSkillMoveTime(), -0.3f);
}

TEST(Records, ASubSkillTellsItsTargets) {
    SSkillDate skill;
    skill.SecondTarget = 3, skill.PlayTarget = 1;
    EXPECT_TRUE(skill.IsFriendTargetType(SSkillDate::TypeSelf));
    EXPECT_TRUE(skill.IsFriendTargetType(SSkillDate::TypeFriendTeam));
    EXPECT_TRUE(skill.IsFriendAndSelfTargetType());
    EXPECT_EQ(skill.GetSearchConditionType(), ESearchConditionType::TypeHP);
    skill.SecondTarget = 128, skill.PlayTarget = 2;
    EXPECT_TRUE(skill.IsFriendTargetType(SSkillDate::TypeOtherAllied));
    EXPECT_FALSE(skill.IsFriendAndSelfTargetType());
    EXPECT_EQ(skill.GetSearchConditionType(), ESearchConditionType::TypeDistance);
}

TEST(Records, AnAttributeCountsByItsFormula) {
    CTableEquipAttrIndex attribute;
    attribute.Ratio = 0.5f;
    const float values[] = {5, 5, 5, 0};
    for (int formula = 0; formula < 4; ++formula) {
        attribute.FormulaType = uint8_t(formula);
        EXPECT_EQ(attribute.CalculateEffectValue(10), values[formula]) << formula;
    }
}

TEST(Records, AMonsterShowsOnlyItsOwnHitReactions) {
    MonsterInfo monster;
    monster.HitStraight = 2, monster.HitFlight = 1;
    EXPECT_FALSE(monster.IsTriggerHitEffect(ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT));
    EXPECT_TRUE(monster.IsTriggerHitEffect(ENUM_HIT_EFFECT::TYPE_HIT_FLIGHT));
    EXPECT_FALSE(monster.IsTriggerHitEffect(ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY));
    EXPECT_FALSE(monster.IsTriggerHitEffect(ENUM_HIT_EFFECT::TYPE_HIT_GRAB));
}

TEST(Records, EquipmentGlowsInTheLastTierThatItReaches) {
    CTableEquipForceEffect rising;
    const TableColumn* columns = CTableEquipForceEffect::TableColumns().data();
    for (int tier = 1; tier <= 10; ++tier) {
        columns[3 * tier].In<uint8_t>(&rising) = uint8_t(2 * tier - 1);
        columns[3 * tier + 1].In<int>(&rising) = 100 + tier;
        columns[3 * tier + 2].In<int>(&rising) = tier;
    }
    CTableEquipForceEffect early = rising;
    early.ForceLv10 = 2;
    const struct {
        const CTableEquipForceEffect& row;
        int level, effect, color;
    } cases[] = {
        {rising, -1, 0, 0},     {rising, 0, 0, 0},   {rising, 3, 102, 2}, {rising, 4, 102, 2},
        {rising, 200, 110, 10}, {early, 6, 110, 10}, {early, 1, 101, 1},
    };
    for (const auto& c : cases) {
        int effect = -1, color = -1;
        c.row.GetEffectIdAndColor(c.level, effect, color);
        EXPECT_EQ(effect, c.effect) << c.level;
        EXPECT_EQ(color, c.color) << c.level;
    }
}

TEST(Records, ASceneAllowsWhatItsBitsSay) {
    MapInfo scene;
    EXPECT_FALSE(scene.IsFly() || scene.IsWalk() || scene.IsForbidMount() || scene.IsLockPeace());
    scene.OptionsPk = 32 + 65536;
    EXPECT_TRUE(scene.IsFly() && scene.IsForbidMount());
    EXPECT_FALSE(scene.IsWalk() || scene.IsLockPeace());
    scene.OptionsPk = 1024 + 32768;
    EXPECT_TRUE(scene.IsWalk() && scene.IsLockPeace());
}

TEST(Records, OnlySpaceTypeTwoIsTheFlightLayer) {
    AreaInfo area;
    for (int type : {0, 1, 2, 3, 255}) {
        area.SpaceType = uint8_t(type);
        EXPECT_EQ(area.GetSpaceTypeLayerTittle(), type == 2 ? 1048576 : 65536) << type;
    }
}

TEST(Records, APreloadRowIsMeantForSomePlayersAndDevices) {
    CLoadOrderInfo row;
    row.Occupation = 3, row.Grade = 50, row.Platform = 99, row.Memory = 3;
    EXPECT_TRUE(row.IsLoadResource(50, 3));
    EXPECT_FALSE(row.IsLoadResource(49, 3));
    EXPECT_FALSE(row.IsLoadResource(50, 2));
    EXPECT_FALSE(row.IsPlatformLimit());
    EXPECT_FALSE(row.IsMemoryLimit(2));
    EXPECT_TRUE(row.IsMemoryLimit(4));
    row.Occupation = 10000, row.Platform = 100;
    EXPECT_TRUE(row.IsLoadResource(1, 1));
    EXPECT_TRUE(row.IsPlatformLimit());
}

TEST(Records, AStageListsTheRewardsOfItsFilledSlots) {
    CActivityJewel stage;
    stage.Item2 = 5001, stage.Item2Num = 2, stage.Item3 = 5002, stage.Item1Num = 9;
    stage.FirstItem1 = 7, stage.FirstItem1Num = 1;
    EXPECT_EQ(stage.GetAllItems(), (Ids{5001, 5002}));
    EXPECT_EQ(stage.GetAllItemNums(), (Ids{2, 0}));
    EXPECT_EQ(stage.GetFirstItems(), Ids{7});
    EXPECT_EQ(stage.GetFirstItemNums(), Ids{1});
}

TEST(Records, ASoundChoosesAmongItsClips) {
    engine::App app;
    CGameAudio sound;
    sound.Music1 = "A", sound.Music2 = "B", sound.Music3 = "A", sound.Music5 = "0";
    EXPECT_EQ(sound.GetMusicNames(), (std::vector<std::string>{"A", "B"}));
    std::map<std::string, int> chosen;
    for (int i = 0; i < 200; ++i) ++chosen[sound.ResourceNameOne()];
    EXPECT_EQ(chosen.size(), 1u);
    sound.IsProbability = 1;
    for (int i = 0; i < 200; ++i) ++chosen[sound.ResourceNameOne()];
    EXPECT_EQ(chosen.size(), 2u);
    EXPECT_GT(chosen["B"], 10);
    sound.PlayProbability = 99;
    for (int i = 0; i < 200; ++i) EXPECT_TRUE(sound.GetPlayProbability());
}

TEST(Records, AModelFindsThePartsThatItsClipsHide) {
    engine::App app;
    CModelResInfo model;
    model.TypeHead = "head", model.TypeBody = "body", model.TypeOther = "body/belt";
    auto root = engine::SceneObject::Create("root");
    auto body = engine::SceneObject::Create("body", &root->Placement());
    auto belt = engine::SceneObject::Create("belt", &body->Placement());
    auto parts = model.AddTargetVisibleList({}, root);
    EXPECT_EQ(parts, (CModelResInfo::ObjectList{body, belt}));
    CModelResInfo::ChangTargetListValue(parts, false);
    EXPECT_FALSE(belt->Active());
}

TEST(Records, AModelOfAPanelIsKnownByUpToThreeKeys) {
    engine::App app;
    CUI3dResInfo model;
    model.panelID = 111, model.key1 = 5, model.key2 = 7;
    EXPECT_EQ(model.GetKeyList(-1), Ids());
    EXPECT_EQ(model.GetKeyList(2), (Ids{111, 5}));
    EXPECT_EQ(model.GetKeyList(4), (Ids{111, 5, 7}));
}
