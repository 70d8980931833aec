/*
 * Searches breadth-first from the start, giving each node it reaches a step count, then walks back
 * from the end along falling counts and stores a path each time it gets to the start. The way back
 * uses the same adjacency as the search, so links must go both ways. Paths are kept in reused
 * slots, of which the first `found` belong to the current search.
 */
#include "engine/core/bfs_path_finder.h"

namespace engine
{

std::span<const BFSPathFinder::Path> BFSPathFinder::FindPaths(std::int32_t start, std::int32_t end)
{
    found = 0;
    if (start != end) {
        BuildDepthMap(start, end);
        way.clear();
        if (depths.Contains(end))
            BuildPaths(start, end);
    }
    return {paths.data(), found};
}

void BFSPathFinder::BuildDepthMap(std::int32_t start, std::int32_t end)
{
    depths.Clear();
    depths.Add(start, 0);
    queue.assign(1, start);
    for (std::size_t head = 0; head < queue.size() && queue[head] != end; ++head) {
        const std::int32_t node = queue[head], depth = *depths.Find(node);
        for (const std::int32_t next : GetAdjacentNodes(node))
            if (depths.Add(next, depth + 1))
                queue.push_back(next);
    }
}

// Walks back from the end, always to nodes that are one step closer to the start.
void BFSPathFinder::BuildPaths(std::int32_t start, std::int32_t node)
{
    way.push_back(node);
    if (node == start) {
        if (found == paths.size())
            paths.emplace_back();
        paths[found++] = way;
    } else {
        const std::int32_t depth = *depths.Find(node);
        const std::span<const std::int32_t> adjacent = GetAdjacentNodes(node);
        for (auto next = adjacent.begin(); next != adjacent.end(); ++next) {
            const std::int32_t* nextDepth = depths.Find(*next);
            // A neighbour listed twice, as in {5, 5}, would otherwise give the same path twice.
            const bool listedBefore = std::find(adjacent.begin(), next, *next) != next;
            if (nextDepth && *nextDepth == depth - 1 && !listedBefore)
                BuildPaths(start, *next);
        }
    }
    way.pop_back();
}

}
