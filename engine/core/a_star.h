#pragma once

#include "base/dictionary.h"
#include "base/singleton.h"
#include "base/small_list.h"
#include "base/vector.h"

namespace engine
{

// Finds a shortest path between two nodes that know their position and neighbours, such as the slots of a formation.
// Nothing in the game makes one yet.
class AStar : public base::Object, public base::Singleton<AStar>
{
public:
    class INode
    {
    public:
        using Nodes = base::SmallList<const INode*, 8>;

        virtual base::Vector2 Position() const = 0;
        virtual void Neighbors(Nodes& found) const = 0; // adds the directly connected nodes

    protected:
        ~INode() = default;
    };

    // Returns the path from the goal back to the start, both included; empty if there is none. The search ends at any
    // node with the goal's position. All nodes must have the type of the two given ones.
    template <class T>
    static std::vector<const T*> FindPath(const T& start, const T& goal)
    {
        std::vector<const T*> path;
        for (const INode* node : Instance().Search(start, goal))
            path.push_back(static_cast<const T*>(node));
        return path;
    }

    static float Heuristic(const INode& node, const INode& goal);
    static float Distance(const INode& a, const INode& b);

private:
    struct Reached {
        const INode* cameFrom = nullptr;
        float cost = 0; // cost of the best path from the start
        float estimate = 0; // cost plus the estimated rest
        bool open = false; // not yet expanded
    };

    const std::vector<const INode*>& Search(const INode& start, const INode& goal);

    // Reused between searches to avoid allocations.
    base::Dictionary<const INode*, Reached> reached;
    std::vector<const INode*> path;
};

}
