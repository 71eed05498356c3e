/*
 * Describes a creature placed in a scene and offers its texts as a viewer sees them. The row
 * stores ids for the name, title and content, and the methods resolve them on each call, so
 * nothing is cached in the row. The name and the title pass through a colour choice that depends
 * on the relation and on the AI row; the content does not.
 */
#pragma once

#include <memory>

#include "engine/base/enum_names.h"
#include "tables/kinds/camp_relation_type.h"
#include "tables/record.h"

// A declaration is enough for returning a shared_ptr; code that reads the text must include the
// full type.
struct TxtInfo;

// NpcType comes from "function_type", not from "npc_name_type", which fills NpcNameType. The
// refresh point has X and Z without a height. NpcType must stay signed to hold the -1 of
// TypeNpcState.
#define MAP_NPC_COLUMNS(column)                          \
    column(int, Id, "id")                                \
    column(int, SceneID, "sceneID")                      \
    column(uint8_t, Activation, "activation")            \
    column(int, NpcId, "npc_id")                         \
    column(int, AiId, "ai_id")                           \
    column(uint8_t, Camp, "camp")                        \
    column(uint8_t, Interaction, "interaction")          \
    column(uint8_t, InteractionTime, "interaction_time") \
    column(uint8_t, InteractionNum, "interaction_num")   \
    column(uint8_t, InteractionStop, "interaction_stop") \
    column(int, NpcNameType, "npc_name_type")            \
    column(int, NpcName, "npc_name")                     \
    column(int, NpcTitle, "npc_title")                   \
    column(int, NpcContent, "npc_content")               \
    column(uint8_t, RefreshRange, "refresh_range")       \
    column(uint8_t, SpaceType, "space_type")             \
    column(float, RefreshPointX, "refresh_PointX")       \
    column(float, RefreshPointZ, "refresh_PointZ")       \
    column(uint8_t, BornType, "born_type")               \
    column(uint16_t, BornTime, "born_time")              \
    column(int, RebronTime, "rebron_time")               \
    column(uint16_t, DeadTime, "dead_time")              \
    column(uint16_t, RefreshNum, "refresh_num")          \
    column(uint16_t, RefreshPoint, "refresh_point")      \
    column(int, BirthAction, "birth_action")             \
    column(int, TravelArea1, "TravelArea1")              \
    column(int, TravelArea2, "TravelArea2")              \
    column(int, TravelArea3, "TravelArea3")              \
    column(int, TravelArea4, "TravelArea4")              \
    column(int, TravelArea5, "TravelArea5")              \
    column(int, TravelArea6, "TravelArea6")              \
    column(int, SoundinfoCnId, "soundinfo_cn_id")        \
    column(int, SoundinfoKrId, "soundinfo_kr_id")        \
    column(int, SoundinfoTwId, "soundinfo_tw_id")        \
    column(int, NpcType, "function_type")

// A creature placed in a scene.
struct MapNpc {
    TABLE_RECORD(MapNpc, "mapnpc", MAP_NPC_COLUMNS)

    NAMED_ENUM(ENPCype, TypeNpcState = -1, TypeMonster = 1, TypeBoss, TypeNpc, TypeTransfer, TypeGather);
    // Counting starts at 0 here, so the values are 0, 1 and 2. In the enum above it restarts at 1,
    // which makes TypeBoss 2 and TypeGather 5 and leaves 0 without a name.
    NAMED_ENUM(EAIType, TypeNoMove, TypeMovePassivity, TypeMoveInitiative);

    // The cast checks no range, so a 0 in the table matches none of the named types.
    ENPCype GetNpcType() const { return static_cast<ENPCype>(NpcType); }
    // Reads the same AiId that ColorOf uses as the key of the AI row.
    EAIType GetAIType() const { return static_cast<EAIType>(AiId); }

    // The creature's texts, as somebody of this relation sees them. Empty when it has none.
    std::string GetNpcName(CampRelationType relationType) const;
    // Without a colour for the relation, the title comes back plain, where the name would come
    // back empty.
    std::string GetNPCTittle(CampRelationType relationType) const;
    // Takes no relation because the content is returned uncoloured.
    std::string GetNPCContent() const;
    // Another name in the colour of the creature's own.
    std::string GetNameByRelation(CampRelationType relationType, const std::string& name) const;
    // Null when the table has no such text.
    static std::shared_ptr<TxtInfo> GetText(int id);

 private:
    // The constant with the colour of that relation; 0 when there is none.
    int ColorOf(CampRelationType relationType, int allied, int neutral, int opposed) const;
};
