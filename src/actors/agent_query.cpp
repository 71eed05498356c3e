#include "actors/agent_query.h"

#include "actors/agent.h"
#include "world/base_attribute.h"

static float SquaredLimit(float distance) {
    return distance > 0 ? distance * distance : -1;
}

AgentQuery AgentQuery::SearchEnemy(const engine::Ref<Agent>& searcher, float maxDistance, bool inScreen) {
    return {.Operator = searcher, .MaxSqrDistance = SquaredLimit(maxDistance), .IsInScreen = inScreen};
}

AgentQuery AgentQuery::SearchFriend(const engine::Ref<Agent>& searcher, float maxDistance, bool friendTeam) {
    return {.Operator = searcher,
            .RelationType = CampRelationType::Allied,
            .MaxSqrDistance = SquaredLimit(maxDistance),
            .IsFriendTeam = friendTeam};
}

bool AgentQuery::IsSameLayer(const engine::Ref<Agent>& currentAgent) const {
    return Operator && currentAgent &&
           Operator->BaseAttribute()->IsFlyMove() == currentAgent->BaseAttribute()->IsFlyMove();
}

bool AgentQuery::IsInScreenState(const engine::Ref<Agent>& currentAgent) const {
    return !IsInScreen || (currentAgent && currentAgent->IsInScreen());
}
