#pragma once

#include "engine/base/ref.h"
#include "tables/kinds/camp_relation_type.h"

class Agent;

// Which actors a search is after.
struct AgentQuery {
    // A distance of 0 or less is no limit.
    static AgentQuery SearchEnemy(const engine::Ref<Agent>& searcher, float maxDistance, bool inScreen);
    static AgentQuery SearchFriend(const engine::Ref<Agent>& searcher, float maxDistance, bool friendTeam);

    // Searcher and candidate are both on the ground, or both in the air.
    bool IsSameLayer(const engine::Ref<Agent>& currentAgent) const;
    // The candidate is on the screen, where that is asked for.
    bool IsInScreenState(const engine::Ref<Agent>& currentAgent) const;

    // The actor that searches.
    engine::Ref<Agent> Operator;
    CampRelationType RelationType = CampRelationType::Opposed;
    // 0 or less for any distance.
    float MaxSqrDistance = -1;
    bool IncludeOperator = true;
    bool IsInScreen = false;
    bool IsFriendTeam = false;
};
