/*
 * Searches outward from the start, expanding the open node with the least cost plus estimated
 * rest. Links back to the previous node then give the path. The result is a member that the next
 * search overwrites, so FindPath copies it.
 */
#include "engine/core/a_star.h"

namespace engine
{

float AStar::Heuristic(const INode& node, const INode& goal)
{
    const base::Vector2 way = goal.Position() - node.Position();
    const float dx = std::abs(way.x), dy = std::abs(way.y);
    // This equals the larger of dx and dy: for 3 and 4 it gives 4, while the straight distance is
    // 5. An estimate that never exceeds the true rest keeps the path shortest.
    return dx + dy - std::min(dx, dy);
}

float AStar::Distance(const INode& a, const INode& b)
{
    return base::Distance(a.Position(), b.Position());
}

const std::vector<const AStar::INode*>& AStar::Search(const INode& start, const INode& goal)
{
    path.clear();
    reached.Clear();
    const base::Vector2 destination = goal.Position();
    reached.Add(&start, {nullptr, 0, Heuristic(start, goal), true});
    while (true) {
        const INode* current = nullptr;
        Reached* nearest = nullptr;
        for (auto& [node, way] : reached)
            if (way.open && (!nearest || way.estimate < nearest->estimate)) {
                current = node;
                nearest = &way;
            }
        // No open node is left, so the goal can't be reached and path is still empty.
        if (!nearest)
            return path;
        // Tested when a node is chosen, not when it is first found, since a cheaper way to it may
        // turn up in between.
        if (current->Position() == destination) {
            for (; current; current = reached.Find(current)->cameFrom)
                path.push_back(current);
            return path;
        }
        nearest->open = false;
        INode::Nodes neighbors;
        current->Neighbors(neighbors);
        for (const INode* neighbor : neighbors) {
            const float cost = nearest->cost + Distance(*current, *neighbor);
            Reached* known = reached.Find(neighbor);
            // A cheaper way reopens even an expanded node. Being strict, the test never replaces
            // the start's cost of 0, so the links back end there. New nodes at an infinite or NaN
            // distance are left out.
            if (known ? cost < known->cost : std::isfinite(cost))
                reached[neighbor] = {current, cost, cost + Heuristic(*neighbor, goal), true};
        }
    }
}

}
