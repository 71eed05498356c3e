#include "actors/agent_query.h"

#include "actors/agent.h"
#include "world/base_attribute.h"

bool AgentQuery::IsSameLayer(const engine::Ref<Agent>& currentAgent) const {
    return Operator && currentAgent &&
           Operator->BaseAttribute()->IsFlyMove() == currentAgent->BaseAttribute()->IsFlyMove();
}
