#pragma once

#include "base/dictionary.h"
#include "base/object.h"

namespace engine
{

// Finds every shortest path between two nodes of a small graph, which a derived class describes.
class BFSPathFinder : public base::Object
{
public:
    using Path = std::vector<std::int32_t>;

    // Each from the end back to the start, both included. None when both are the same or no way leads there. They hold
    // until the next search.
    std::span<const Path> FindPaths(std::int32_t start, std::int32_t end);

protected:
    // In a fixed order; empty for a node that isn't known. It must hold while the search runs.
    virtual std::span<const std::int32_t> GetAdjacentNodes(std::int32_t node) const = 0;

private:
    void BuildDepthMap(std::int32_t start, std::int32_t end);
    void BuildPaths(std::int32_t start, std::int32_t node);

    base::Dictionary<std::int32_t, std::int32_t> depths; // steps from the start
    std::vector<std::int32_t> queue;
    Path way; // the one that is being followed
    std::vector<Path> paths;
    std::size_t found = 0;
};

}
