// The search for a plan. It runs backwards: from the facts that the goal wants, through the actions that bring them
// about, to facts that the actor has.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "behaviour/planner/a_star.h"
#include "behaviour/planner/world_state.h"

class GoapAction;
class GoapGoal;
class GoapManager;

// The id of a node is the type of its action; the goal itself has none.
struct AStarGoapNode final : AStarNode {
    using AStarNode::AStarNode;

    // What holds once the action is done, and what is wanted.
    WorldState CurrentState, GoalState;
};

class AStarGoapMap final : public AStarMap {
 public:
    void Initialise(const GoapManager& owner);
    void BuildActionsEffectsTable();
    std::shared_ptr<GoapAction> GetAction(int nodeId) const;
    const WorldState& Facts() const;

    std::unique_ptr<AStarNode> CreateANode(int id) override { return std::make_unique<AStarGoapNode>(id); }
    bool CompareNodes(const AStarNode& node1, const AStarNode& node2) const override;
    int GetNumAStarNeighbours(const AStarNode& node) override;
    int GetAStarNeighbour(const AStarNode& node, int index) const override;

 private:
    const GoapManager* m_Owner = nullptr;
    // For each fact, the actions that change it.
    std::array<std::vector<GoapAction*>, PropKey::Count> _effectsTable;
    // The neighbours of the node that was expanded last.
    std::vector<GoapAction*> _neighbours;
};

class AStarGoapGoal final : public AStarGoal {
 public:
    void Initialise(const AStarGoapMap& map, const GoapGoal& goal);

    float GetActualCost(const AStarNode& nodeOne, AStarNode& nodeTwo) override;
    float GetHeuristicDistance(AStarNode& node, bool firstRun) override;
    bool IsAStarFinished(const AStarNode& node) override;

 private:
    // Wanted facts that are not known yet are taken from the actor.
    void MergeStates(WorldState& currentState, const WorldState& goalState) const;
    // Plays the steps through, from this one to the goal.
    bool IsPlanValid(const AStarGoapNode& node) const;

    const AStarGoapMap* _map = nullptr;
    const GoapGoal* _goal = nullptr;
};
