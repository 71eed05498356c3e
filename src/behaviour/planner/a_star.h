// A best-first search, which knows its space and its goal only through two interfaces.
#pragma once

#include <cfloat>
#include <memory>
#include <vector>

#include "engine/base/enum_names.h"

struct AStarNode {
    NAMED_ENUM(AStarFlags, Unchecked, Open, Closed, NotPassable);

    explicit AStarNode(int id) : NodeId(id) {}
    virtual ~AStarNode() = default;

    AStarFlags Flag = AStarFlags::Unchecked;
    int NodeId;
    // The cost so far, the estimate of the rest, and their sum.
    float G = 0, H = 0, F = FLT_MAX;
    // The node from which this one was reached; null for the node at which the search began.
    AStarNode* Parent = nullptr;
};

class AStarMap {
 public:
    static constexpr int NoNode = -1;

    virtual ~AStarMap() = default;
    virtual std::unique_ptr<AStarNode> CreateANode(int id) = 0;
    // Of two equally cheap nodes, whether the second goes first.
    virtual bool CompareNodes(const AStarNode& node1, const AStarNode& node2) const = 0;
    virtual int GetNumAStarNeighbours(const AStarNode& node) = 0;
    virtual int GetAStarNeighbour(const AStarNode& node, int index) const = 0;
    // A map that keeps no flags is searched as a tree: each neighbour is a new node.
    virtual AStarNode::AStarFlags GetAStarFlags(int /*nodeId*/) const { return AStarNode::AStarFlags::Unchecked; }
    virtual void SetAStarFlags(int /*nodeId*/, AStarNode::AStarFlags /*flag*/) {}
};

class AStarGoal {
 public:
    virtual ~AStarGoal() = default;
    virtual float GetActualCost(const AStarNode& nodeOne, AStarNode& nodeTwo) = 0;
    virtual float GetHeuristicDistance(AStarNode& node, bool firstRun) = 0;
    virtual bool IsAStarFinished(const AStarNode& node) = 0;
    virtual bool IsAStarNodePassable(int /*node*/) const { return true; }
};

// Owns the nodes of one search.
class AStarStorage {
 public:
    AStarNode* Keep(std::unique_ptr<AStarNode> node);
    void ResetStorage(AStarMap& map);

    // A node that is open already keeps its place.
    void AddToOpenList(AStarNode& node, const AStarMap& map);
    AStarNode* RemoveCheapestOpenNode(AStarMap& map);
    AStarNode* FindInOpenList(int nodeId) const;
    void AddToClosedList(AStarNode& node, AStarMap& map);
    void RemoveFromClosedList(int nodeId, AStarMap& map);
    AStarNode* FindInClosedList(int nodeId) const;

 private:
    std::vector<std::unique_ptr<AStarNode>> m_Nodes;
    // The cheapest, and the one closed last, come first.
    std::vector<AStarNode*> m_Open, m_Closed;
};

class AStarEngine {
 public:
    void Setup(AStarGoal& goal, AStarStorage& storage, AStarMap& map);
    void RunAStar();

    // The node at which the search begins.
    int End = AStarMap::NoNode;
    // After a search: the node that met the goal, or null.
    AStarNode* CurrentNode = nullptr;

 private:
    void Expand(AStarNode& node);
    AStarNode* NodeOf(int id, AStarNode::AStarFlags flag);

    AStarGoal* _goal = nullptr;
    AStarStorage* _storage = nullptr;
    AStarMap* _map = nullptr;
};
