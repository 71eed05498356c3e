#include <gtest/gtest.h>

#include "actors/camp_relation_manager.h"
#include "tables/records/map_info.h"
#include "tests/actors/cast.h"

namespace {

constexpr auto Friend = CampRelationType::Allied, Foe = CampRelationType::Opposed, Neither = CampRelationType::Neutral;
constexpr uint16_t Peace = 1, AllOut = 2, ByGuild = 4, ByTeam = 8, ByCamp = 32;

struct Side {
    BrObjType Kind = BrObjType::CtPlayer;
    CampType Camp = CampType::CT_Allied_P;
    uint16_t Mode = 0, Level = 30;
    int Guild = 0, Team = 0, Kills = 0;
    uint8_t Joined = 0;
};

engine::Ref<Agent> Take(Stage& stage, const Side& side, bool isHero) {
    engine::Ref<Agent> actor;
    if (side.Kind == BrObjType::CtPlayer)
        actor = isHero ? stage.Hero() : stage.Player();
    else
        actor = stage.Monster({}, side.Kind);
    auto attribute = actor->BaseAttribute();
    attribute->Camp = side.Camp;
    attribute->PKType = side.Mode;
    attribute->Level = side.Level;
    attribute->GuildId = side.Guild;
    attribute->KillingValue = side.Kills;
    attribute->JoinCampType = side.Joined;
    if (auto role = std::dynamic_pointer_cast<RoleAttribute>(attribute)) role->TeamID = side.Team;
    return actor;
}

}  // namespace

TEST(Relations, FollowModesThenJoinedCampsThenGuildsThenCamps) {
    constexpr auto monster = BrObjType::CtMonster;
    constexpr auto hostile = CampType::CT_Opposed_N;
    const struct {
        const char* what;
        Side user, other;
        CampRelationType relation;
        bool mapKeepsPeace = false;
    } cases[] = {
        {"all out", {.Mode = AllOut}, {.Mode = Peace}, Foe},
        {"a beginner is spared", {.Mode = AllOut}, {.Mode = AllOut, .Level = 9}, Friend},
        {"a beginner spares the others", {.Mode = AllOut, .Level = 9}, {.Mode = AllOut}, Friend},
        {"one team", {.Mode = AllOut, .Team = 3}, {.Mode = AllOut, .Team = 3}, Friend},
        {"both at peace", {.Mode = Peace}, {.Mode = Peace}, Friend},
        {"a murderer", {.Mode = Peace}, {.Mode = Peace, .Kills = 1}, Foe},
        {"a murderer on a peaceful map", {.Mode = Peace}, {.Mode = Peace, .Kills = 1}, Friend, true},
        {"peace meets all out", {.Mode = Peace}, {.Mode = AllOut}, Foe},
        {"peace meets its guild", {.Mode = Peace, .Guild = 2}, {.Mode = ByGuild, .Guild = 2}, Friend},
        {"peace meets another guild", {.Mode = Peace, .Guild = 2}, {.Mode = ByGuild, .Guild = 3}, Foe},
        {"peace meets team mode", {.Mode = Peace}, {.Mode = ByTeam}, Friend},
        {"no guild is no common guild", {.Mode = ByGuild}, {}, Foe},
        {"team mode, no teams", {.Mode = ByTeam}, {}, Foe},
        {"camp mode, one camp", {.Mode = ByCamp, .Joined = 1}, {.Joined = 1}, Friend},
        {"camp mode, no camps", {.Mode = ByCamp}, {}, Foe},
        {"no mode: the camps", {}, {.Camp = CampType::CT_Opposed_P}, Foe},
        {"equal camps, whatever the matrix",
         {.Camp = CampType::CT_Opposed_P},
         {.Camp = CampType::CT_Opposed_P},
         Friend},
        {"a monster", {}, {monster, hostile}, Foe},
        {"a neutral monster", {}, {monster, CampType::CT_Neutral_N}, Neither},
        {"a monster of the joined camp", {.Joined = 2}, {.Kind = monster, .Camp = hostile, .Joined = 2}, Friend},
        {"a monster of the guild", {.Guild = 5}, {.Kind = monster, .Camp = hostile, .Guild = 5}, Friend},
        {"a monster of another guild", {.Guild = 5}, {.Kind = monster, .Guild = 6}, Foe},
        {"an NPC", {}, {BrObjType::CtNpc, hostile}, Friend},
        {"the odd pair", {monster, CampType::CT_Opposed_P}, {monster, CampType::CT_Buddy_N}, Friend},
        {"the odd pair, turned", {monster, CampType::CT_Buddy_N}, {monster, CampType::CT_Opposed_P}, Foe},
        {"an arena", {monster, CampType::CT_Arena_One}, {monster, CampType::CT_Arena_Two}, Foe},
    };
    for (const auto& c : cases) {
        Stage stage;
        Define(CTableDefine::TypeFightModelUnlock, "10");
        stage.Scene->MapInfo = std::make_shared<MapInfo>();
        stage.Scene->MapInfo->OptionsPk = c.mapKeepsPeace ? 1024 : 0;
        auto user = Take(stage, c.user, true), other = Take(stage, c.other, false);
        EXPECT_EQ(CampRelationManager::Instance().GetCampRelation(user, other), c.relation) << c.what;
    }
}

TEST(Relations, ACreatureCountsAsItsMaster) {
    Stage stage;
    auto hero = Take(stage, {.Mode = AllOut}, true), rival = Take(stage, {.Mode = AllOut}, false);
    auto pet = stage.Monster();
    pet->BaseAttribute()->MasterCRID = uint32_t(hero->BaseAttribute()->CRID);
    auto& relations = CampRelationManager::Instance();
    EXPECT_EQ(relations.GetCampRelation(hero, pet), Friend);
    EXPECT_EQ(relations.GetCampRelation(pet, rival), Foe);
    EXPECT_EQ(relations.GetCampRelation(pet, nullptr), Friend);
}

TEST(Relations, AnInvalidCampIsNeutralAndReported) {
    Stage stage;
    EXPECT_EQ(CampRelationManager::Instance().GetCampRelation(CampType::Invalid, CampType::Invalid), Neither);
    EXPECT_TRUE(stage.Errors.Has("GetRelation::Error:::row::::Invalid::::col::Invalid"));
}
