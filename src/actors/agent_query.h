#pragma once

#include "engine/base/ref.h"
#include "tables/kinds/camp_relation_type.h"

class Agent;

// Which actors a search is after.
// Unfinished.
struct AgentQuery {
    // Both on the ground, or both in the air.
    bool IsSameLayer(const engine::Ref<Agent>& currentAgent) const;

    // Who searches.
    engine::Ref<Agent> Operator;
    CampRelationType RelationType = CampRelationType::TypeNone;
    // 0 for any distance.
    float MaxSqrDistance = 0;
    bool IncludeOperator = false;
    bool IsInScreen = false;
    bool IsFriendTeam = false;
};
