/*
 * Searches from a start node, cheapest first, through nodes that a map creates and a goal prices.
 * Setup has to come before RunAStar, since it sets the three pointers and empties the storage. The
 * loop then takes the front node of the sorted open list, closes it, asks the goal whether it will
 * do, and otherwise expands it. The storage owns the nodes until its next reset, so CurrentNode
 * and its Parent links can be followed after the search.
 */
#include "behaviour/planner/a_star.h"

#include <algorithm>

using AStarFlags = AStarNode::AStarFlags;

namespace {

AStarNode* FirstWithId(const std::vector<AStarNode*>& nodes, int nodeId) {
    auto found = std::ranges::find(nodes, nodeId, &AStarNode::NodeId);
    return found != nodes.end() ? *found : nullptr;
}

void SetNodeFlag(AStarNode& node, AStarFlags flag, AStarMap& map) {
    node.Flag = flag;
    map.SetAStarFlags(node.NodeId, flag);
}

}  // namespace

AStarNode* AStarStorage::Keep(std::unique_ptr<AStarNode> node) {
    return node ? m_Nodes.emplace_back(std::move(node)).get() : nullptr;
}

void AStarStorage::ResetStorage(AStarMap& map) {
    // The flags are put back while the nodes still exist; the two lists only point at them.
    for (auto& node : m_Nodes) SetNodeFlag(*node, AStarFlags::Unchecked, map);
    m_Open.clear();
    m_Closed.clear();
    m_Nodes.clear();
}

void AStarStorage::AddToOpenList(AStarNode& node, const AStarMap& map) {
    if (node.Flag == AStarFlags::Open) return;
    // Beside open nodes with F 3, 5 and 5, a new 5 goes before the first 5 that CompareNodes ranks
    // below it, or else behind both.
    auto goesAfter = [&](const AStarNode* open) {
        return open->F > node.F || (open->F == node.F && map.CompareNodes(*open, node));
    };
    m_Open.insert(std::ranges::find_if(m_Open, goesAfter), &node);
    node.Flag = AStarFlags::Open;
}

AStarNode* AStarStorage::RemoveCheapestOpenNode(AStarMap& map) {
    if (m_Open.empty()) return nullptr;
    AStarNode* cheapest = m_Open.front();
    m_Open.erase(m_Open.begin());
    SetNodeFlag(*cheapest, AStarFlags::Unchecked, map);
    return cheapest;
}

AStarNode* AStarStorage::FindInOpenList(int nodeId) const {
    return FirstWithId(m_Open, nodeId);
}

void AStarStorage::AddToClosedList(AStarNode& node, AStarMap& map) {
    m_Closed.insert(m_Closed.begin(), &node);
    SetNodeFlag(node, AStarFlags::Closed, map);
}

void AStarStorage::RemoveFromClosedList(int nodeId, AStarMap& map) {
    AStarNode* node = FindInClosedList(nodeId);
    if (!node) return;
    std::erase(m_Closed, node);
    SetNodeFlag(*node, AStarFlags::Unchecked, map);
}

AStarNode* AStarStorage::FindInClosedList(int nodeId) const {
    return FirstWithId(m_Closed, nodeId);
}

void AStarEngine::Setup(AStarGoal& goal, AStarStorage& storage, AStarMap& map) {
    _goal = &goal;
    _storage = &storage;
    _map = &map;
    storage.ResetStorage(map);
    CurrentNode = nullptr;
}

void AStarEngine::RunAStar() {
    AStarNode& start = *_storage->Keep(_map->CreateANode(End));
    _storage->AddToOpenList(start, *_map);
    // F may come after the insertion here, as the open list was empty and there was nothing to
    // sort against.
    start.F = start.H = _goal->GetHeuristicDistance(start, true);
    while ((CurrentNode = _storage->RemoveCheapestOpenNode(*_map))) {
        _storage->AddToClosedList(*CurrentNode, *_map);
        // Asked when a node is taken out, not when it is found, so that a cheaper open node gets
        // its turn first.
        if (_goal->IsAStarFinished(*CurrentNode)) return;
        Expand(*CurrentNode);
    }
}

void AStarEngine::Expand(AStarNode& node) {
    int count = _map->GetNumAStarNeighbours(node);
    for (int index = 0; index < count; ++index) {
        int id = _map->GetAStarNeighbour(node, index);
        if (id == AStarMap::NoNode) return;
        AStarFlags flag = _map->GetAStarFlags(id);
        AStarNode* neighbour = NodeOf(id, flag);
        if (!neighbour || neighbour == node.Parent) continue;

        // The cost first: it hands the neighbour what the estimate starts from.
        float g = node.G + _goal->GetActualCost(node, *neighbour);
        float h = _goal->GetHeuristicDistance(*neighbour, false);
        // A new node has F at FLT_MAX, so any lower sum is accepted, while a cost of FLT_MAX keeps
        // it out.
        if (neighbour->F <= g + h) continue;
        neighbour->F = g + h;
        neighbour->G = g;
        neighbour->H = h;
        // A closed node that turns out cheaper is opened again.
        if (flag == AStarFlags::Closed) _storage->RemoveFromClosedList(id, *_map);
        _storage->AddToOpenList(*neighbour, *_map);
        neighbour->Parent = &node;
    }
}

AStarNode* AStarEngine::NodeOf(int id, AStarFlags flag) {
    if (flag == AStarFlags::Closed) return _storage->FindInClosedList(id);
    if (flag == AStarFlags::Open) return _storage->FindInOpenList(id);
    return _goal->IsAStarNodePassable(id) ? _storage->Keep(_map->CreateANode(id)) : nullptr;
}
