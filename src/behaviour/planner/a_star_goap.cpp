/*
 * Turns planning into a search: a node stands for an action, and its neighbours are the actions
 * that touch a fact in which its two states disagree. For each neighbour the engine calls
 * GetActualCost, which copies the states over, and then GetHeuristicDistance, which applies the
 * action to them. Initialise sets the owner from which the effects table is built, so it has to
 * come first.
 */
#include "behaviour/planner/a_star_goap.h"

#include <algorithm>

#include "behaviour/planner/goap_manager.h"

namespace {

bool IsOnTheWay(const AStarNode& node, GoapActionType type) {
    for (const AStarNode* step = &node; step; step = step->Parent)
        if (step->NodeId == type) return true;
    return false;
}

}  // namespace

void AStarGoapMap::Initialise(const GoapManager& owner) {
    m_Owner = &owner;
    _neighbours.clear();
}

void AStarGoapMap::BuildActionsEffectsTable() {
    _effectsTable = {};
    for (int type = 0; type < GoapActionType::Count; ++type) {
        auto action = GetAction(type);
        if (!action) continue;
        // The table holds bare pointers, so it must be built anew when the owner's actions change.
        for (PropKey key : WorldState::Keys)
            if (action->WorldEffects.IsWsPropertySet(key)) _effectsTable[key].push_back(action.get());
    }
}

std::shared_ptr<GoapAction> AStarGoapMap::GetAction(int nodeId) const {
    return m_Owner->GetAction(GoapActionType(nodeId));
}

const WorldState& AStarGoapMap::Facts() const {
    return m_Owner->Facts();
}

bool AStarGoapMap::CompareNodes(const AStarNode& node1, const AStarNode& node2) const {
    auto first = GetAction(node1.NodeId), second = GetAction(node2.NodeId);
    // At the same F, an open action with precedence 30 lets a new one with 70 go ahead.
    return first && second && first->Precedence < second->Precedence;
}

int AStarGoapMap::GetNumAStarNeighbours(const AStarNode& node) {
    auto& states = static_cast<const AStarGoapNode&>(node);
    _neighbours.clear();
    for (PropKey key : WorldState::Keys) {
        if (!states.CurrentState.Contradicts(states.GoalState, key)) continue;
        // No action stands twice in a plan, so that actions which need each other end the search too.
        for (GoapAction* action : _effectsTable[key])
            if (!IsOnTheWay(node, action->Type) && action->ValidateContextPreconditions())
                _neighbours.push_back(action);
    }
    std::ranges::stable_sort(_neighbours, {}, &GoapAction::Precedence);
    return int(_neighbours.size());
}

int AStarGoapMap::GetAStarNeighbour(const AStarNode& /*node*/, int index) const {
    // The index counts in the list of the node asked about last, so GetNumAStarNeighbours must
    // just have run for this node.
    return _neighbours[index]->Type;
}

void AStarGoapGoal::Initialise(const AStarGoapMap& map, const GoapGoal& goal) {
    _map = &map;
    _goal = &goal;
}

float AStarGoapGoal::GetActualCost(const AStarNode& nodeOne, AStarNode& nodeTwo) {
    auto& from = static_cast<const AStarGoapNode&>(nodeOne);
    auto& to = static_cast<AStarGoapNode&>(nodeTwo);
    to.CurrentState.CopyWorldState(from.CurrentState);
    to.GoalState.CopyWorldState(from.GoalState);
    auto action = _map->GetAction(to.NodeId);
    // FLT_MAX makes the engine pass over a node without an action.
    return action ? action->Cost : FLT_MAX;
}

float AStarGoapGoal::GetHeuristicDistance(AStarNode& node, bool firstRun) {
    auto& states = static_cast<AStarGoapNode&>(node);
    if (firstRun) {
        states.GoalState.Reset();
        _goal->SetWsSatisfactionForPlanning(states.GoalState);
    } else if (auto action = _map->GetAction(node.NodeId)) {
        // The order matters: the step first brings about the value wanted so far, and only then
        // may its preconditions replace that value in the goal.
        action->SolvePlanWsVariable(states.CurrentState, states.GoalState);
        action->SetPlanWsPreconditions(states.GoalState);
    }
    MergeStates(states.CurrentState, states.GoalState);
    return float(states.GoalState.GetNumWorldStateDifferences(states.CurrentState));
}

void AStarGoapGoal::MergeStates(WorldState& currentState, const WorldState& goalState) const {
    for (PropKey key : WorldState::Keys)
        if (goalState.IsWsPropertySet(key) && !currentState.IsWsPropertySet(key))
            currentState.SetWsProperty(_map->Facts().GetWsProperty(key));
}

bool AStarGoapGoal::IsAStarFinished(const AStarNode& node) {
    return IsPlanValid(static_cast<const AStarGoapNode&>(node));
}

bool AStarGoapGoal::IsPlanValid(const AStarGoapNode& node) const {
    if (node.GoalState.GetNumWorldStateDifferences(node.CurrentState) != 0) return false;
    WorldState state;
    state.CopyWorldState(node.CurrentState);
    // Parent links lead from the first step to the last, so the plan is played in the order in
    // which it would run.
    for (const AStarNode* step = &node; step->Parent; step = step->Parent) {
        auto action = _map->GetAction(step->NodeId);
        // SolvePlanWsVariable assumed the wanted value, because the table finds actions by fact
        // alone; a step that sets another value, say true where false is wanted, is caught here.
        if (!action || !action->ValidateWsEffects(state) || !action->ValidateWsPreconditions(state) ||
            !action->ValidateContextPreconditions())
            return false;
        action->ApplyWsEffects(state);
    }
    return _goal->IsWsSatisfiedForPlanning(state);
}
