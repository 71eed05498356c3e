/*
 * Gives the columns of a mission's row their meaning: where each state of the mission takes place,
 * how much progress it needs, what opens it and which daily slot it fills. The functions are
 * independent reads that change nothing and keep no state, so they can be called in any order.
 * DailySlotOf alone looks beyond the row it is given, into the table of daily missions.
 */
#include "story/missions/mission_rules.h"

#include "tables/find.h"
#include "tables/records/mission_info.h"

namespace mission {

bool Phase::Teleports() const {
    return TraceType == ENUM_MISSION_TRACE_ACCEPT_TYPE::ENUM_MISSION_TRACE_ACCEPT_TYPE_DIRECTSEND ||
           TraceType == ENUM_MISSION_TRACE_ACCEPT_TYPE::ENUM_MISSION_TRACE_ACCEPT_TYPE_DIRECTSENDANDFINDROAD;
}

// Each state has its own group of columns. The layer comes from one getter per state and is shared
// by both points of the phase.
std::optional<Phase> PhaseOf(const MissionInfo& row, int state) {
    if (state == CanAccept) {
        auto layer = float(row.GetTracePubilishMapIdLayerTittle());
        return Phase{row.NpcPublishId,
                     row.PubilishMapId,
                     row.TracePubilishKey,
                     row.TraceCanAcceptType,
                     {row.TracePublishiValue1, layer, row.TracePublishiValue2},
                     {row.TracePublishiValue1Second, layer, row.TracePublishiValue2Second}};
    }
    if (state == Going) {
        auto layer = float(row.GetSpaceTypeAcceptLayerTittle());
        // NeededCount reads this same column as a variant for the kinds ACTION and OPERATE, so
        // look at CompleteKey before taking Target for the id of a row.
        return Phase{row.CompleteKeyValue1,
                     row.TraceMapId,
                     row.TraceAcceptKey,
                     row.TraceAcceptType,
                     {row.TraceAcceptValue1, layer, row.TraceAcceptValue2},
                     {row.TraceAcceptValue1Second, layer, row.TraceAcceptValue2Second}};
    }
    if (state != Complete) return {};
    auto layer = float(row.GetSpaceTypeCompleteLayerTittle());
    return Phase{row.NpcCompleteId,
                 row.CompleteMapId,
                 row.TraceCompleteKey,
                 row.TraceFinishType,
                 {row.TraceCompleteValue1, layer, row.TraceCompleteValue2},
                 {row.TraceCompleteValue1Second, layer, row.TraceCompleteValue2Second}};
}

int NeededCount(const MissionInfo& row) {
    int variant = row.CompleteKeyValue1;
    switch (row.CompleteKey) {
        case Kind::E_MSSN_TYPE_BASE_TALK:
        case Kind::E_MSSN_TYPE_BASE_SPECIAL_PARAM:
            return 0;
        case Kind::E_MSSN_TYPE_BASE_UseItem:
            return row.CompleteKeyValue5;
        case Kind::E_MSSN_TYPE_BASE_ACTION:
            return variant == 1 ? row.CompleteKeyValue2 : row.CompleteKeyValue3;
        case Kind::E_MSSN_TYPE_BASE_OPERATE:
            // Variants 1 to 3 keep their count one column further on. With the values 2, 7 and 4
            // in the columns 1 to 3 the count is 4; with 0, 7 and 4 it is 7.
            return variant >= 1 && variant <= 3 ? row.CompleteKeyValue3 : row.CompleteKeyValue2;
        case Kind::E_MSSN_TYPE_BASE_THE_DUNGEON_IS_SUCCESS:
            return 1;
        default:
            return row.CompleteKeyValue2;
    }
}

bool MarksTargets(const MissionInfo& row) {
    return row.CompleteKey == Kind::E_MSSN_TYPE_BASE_KILL_MONSTER ||
           row.CompleteKey == Kind::E_MSSN_TYPE_BASE_COLLECTION;
}

bool IsOpenedBy(const MissionInfo& row, int id) {
    int first = row.LunchKey1Value1, last = row.LunchKey1Value2;
    // Both ends belong to the range: 100 and 105 accept 100, 103 and 105, but not 106. An end of
    // 0, equal ends or ends in reverse accept no id.
    return row.LunchKey1 == Condition::ENUM_MISSION_OPEN_NEED_ANYMISSION && first != 0 && last != 0 && first < last &&
           first <= id && id <= last;
}

std::optional<int> DailySlotOf(const MissionInfo& row) {
    auto daily = row.TaskRandom >= 1 ? Row<CMission_Random>(row.TaskRandom) : nullptr;
    if (!daily) return {};
    return daily->TaskType;
}

}  // namespace mission
