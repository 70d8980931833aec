#pragma once

#include "base/dictionary.h"
#include "base/singleton.h"
#include "base/small_list.h"
#include "base/vector.h"

namespace engine
{

// Finds a shortest path between two nodes that know their place and their neighbours, such as the slots of a formation.
class AStar : public base::Object, public base::Singleton<AStar>
{
public:
    class INode
    {
    public:
        using Nodes = base::SmallList<const INode*, 8>;

        virtual base::Vector2 Position() const = 0;
        virtual void Neighbors(Nodes& found) const = 0; // adds those that one step leads to

    protected:
        ~INode() = default;
    };

    // From the goal back to the start, both included: one more than there are steps. Any node at the goal's place ends
    // the search. Empty when no way leads there. All nodes must be of the type of the two.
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
        float cost = 0; // of the best way from the start
        float estimate = 0; // the same and what may be left to the goal
        bool open = false; // still to be followed
    };

    const std::vector<const INode*>& Search(const INode& start, const INode& goal);

    // Kept between searches, so that they allocate nothing.
    base::Dictionary<const INode*, Reached> reached;
    std::vector<const INode*> path;
};

}
