#pragma once

#include "base/dictionary.h"
#include "base/object.h"

namespace engine
{

// Finds all shortest paths between two nodes of a small graph. Derived classes provide the graph.
// Nothing in the game makes one yet.
class BFSPathFinder : public base::Object
{
public:
    using Path = std::vector<std::int32_t>;

    // Each path goes from the end back to the start, both included. Empty if both are the same or there is no path.
    // Valid until the next search.
    std::span<const Path> FindPaths(std::int32_t start, std::int32_t end);

protected:
    // In a fixed order; empty for unknown nodes. Must stay valid during the search.
    virtual std::span<const std::int32_t> GetAdjacentNodes(std::int32_t node) const = 0;

private:
    void BuildDepthMap(std::int32_t start, std::int32_t end);
    void BuildPaths(std::int32_t start, std::int32_t node);

    base::Dictionary<std::int32_t, std::int32_t> depths; // number of steps from the start
    std::vector<std::int32_t> queue;
    Path way; // the current path
    std::vector<Path> paths;
    std::size_t found = 0;
};

}
