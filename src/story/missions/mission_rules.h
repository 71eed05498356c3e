// What the columns of a mission's row mean.
#pragma once

#include <optional>

#include "engine/maths/vectors.h"
#include "story/missions/mission_kinds.h"
#include "tables/records/mission_info.h"

namespace mission {

// Where a mission is accepted, done or handed in.
struct Phase {
    // The row of the NPC, the monster or what is gathered.
    int Target;
    int Scene;
    // 1 lets the client lead the player there unasked.
    uint8_t TraceKey;
    uint8_t TraceType;
    // The second is for when no way leads to the first. Both carry their layer in the place of a height.
    engine::Vector3 FirstPoint, SecondPoint;

    bool Teleports() const;
};
// Only missions that can be accepted, are going or are complete have one.
std::optional<Phase> PhaseOf(const MissionInfo& row, int state);

// The progress with which it is complete.
int NeededCount(const MissionInfo& row);
// Its monsters, or what is gathered for it, carry a mark.
bool MarksTargets(const MissionInfo& row);
// The row may open with any mission of a range, and this id lies in it. The range can hold far more ids than there are
// missions.
bool IsOpenedBy(const MissionInfo& row, int id);
// Nothing without a row in the table of daily missions.
std::optional<int> DailySlotOf(const MissionInfo& row);

}  // namespace mission
