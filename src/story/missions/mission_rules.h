// What the columns of a mission's row mean.
#pragma once

#include <optional>

#include "engine/maths/vectors.h"
#include "story/missions/mission_kinds.h"
#include "tables/records/mission_info.h"

namespace mission {

// Where a mission is accepted, done or handed in.
struct Phase {
    // The row of the NPC, of the monster, or of the object to gather.
    int Target;
    int Scene;
    // With 1 the client leads the player to the phase's point unasked.
    uint8_t TraceKey;
    uint8_t TraceType;
    // The second point is for when no way leads to the first. Both carry their layer in the place of a height.
    engine::Vector3 FirstPoint, SecondPoint;

    bool Teleports() const;
};
// Null unless the mission can be accepted, is going or is complete.
std::optional<Phase> PhaseOf(const MissionInfo& row, int state);

// The progress with which the mission is complete.
int NeededCount(const MissionInfo& row);
// Whether the monsters and objects that the mission wants carry a mark.
bool MarksTargets(const MissionInfo& row);
// Whether this mission opens the row, which may name a range of ids. The range can hold far more ids than there are
// missions.
bool IsOpenedBy(const MissionInfo& row, int id);
// Null without a row in the table of daily missions.
std::optional<int> DailySlotOf(const MissionInfo& row);

}  // namespace mission
