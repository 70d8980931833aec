/*
 * Builds the grid of a core and sends the flow of its source through it, breadth first. The
 * constructor makes the tiles, finds the source and starts Walk, which takes tiles from a queue,
 * computes their outflow and passes it to connected neighbours. Merging pieces are held in a
 * separate waiting list and released one at a time when the queue runs dry. Walk works with plain
 * pointers into the grid, so the grid has to outlive it.
 */
#include "game/user/features/tikkor_flow.h"

#include "game/app/game_settings.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/features/simulated_tile.h"

#include <deque>

namespace game
{

namespace
{

using Grid = std::vector<std::vector<Ref<SimulatedTile>>>;
using Tiles = std::vector<SimulatedTile*>;

struct Side {
    PipeDir out;
    PipeDir in; // of the neighbour
    std::int32_t x;
    std::int32_t y;
};
// Rows count downwards, so Up is y - 1.
constexpr Side sides[]{{PipeDir::Up, PipeDir::Down, 0, -1}, {PipeDir::Down, PipeDir::Up, 0, 1},
    {PipeDir::Left, PipeDir::Right, -1, 0}, {PipeDir::Right, PipeDir::Left, 1, 0}};

bool Contains(const Tiles& tiles, const SimulatedTile* tile)
{
    return std::ranges::find(tiles, tile) != tiles.end();
}

std::int32_t ValueAt(const std::vector<std::vector<std::int32_t>>& rows, std::size_t x, std::size_t y)
{
    // Missing rows and cells read as 0, so the lists may be smaller than the grid.
    return y < rows.size() && x < rows[y].size() ? rows[y][x] : 0;
}

Grid MakeGrid(const TikkorCoreDef& core, const std::vector<std::vector<std::int32_t>>& placed, std::int32_t coreLevel)
{
    const auto blank = New<TikkorPieceDef>();
    Grid grid(core.GridBase.size());
    for (std::size_t y = 0; y < grid.size(); ++y)
        for (std::size_t x = 0; x < core.GridBase.front().size(); ++x) {
            // A placed piece wins over the core's own, which needs the level: at core level 3 a
            // cell with grid level 5 and nothing placed stays blank. An unknown id also gives the
            // blank piece, so no cell lacks a tile.
            std::int32_t id = ValueAt(placed, x, y);
            if (id <= 0 && coreLevel >= ValueAt(core.GridLevels, x, y))
                id = ValueAt(core.GridBase, x, y);
            TikkorPieceDef* const piece = id > 0 ? OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(id) : nullptr;
            grid[y].push_back(New<SimulatedTile>(piece ? *piece : *blank, std::int32_t(x), std::int32_t(y)));
        }
    return grid;
}

class Walk
{
public:
    Walk(const Grid& grid, TikkorFlow& result) : grid(grid), result(result) { }

    void Run(SimulatedTile& source)
    {
        source.InFlow = float(source.Def().InputPower);
        // The source is its own predecessor, so the way back in Overheat ends there, on a tile it
        // has just marked.
        reachedFrom.Add(&source, &source);
        queue.push_back(&source);
        while (!queue.empty()) {
            SimulatedTile& tile = *queue.front();
            queue.pop_front();
            result.Reached.push_back(&tile);
            tile.CalculateOutFlow();
            for (SimulatedTile* const next : Receivers(tile))
                Flow(tile, *next);
            // Releasing a waiting piece any earlier could miss flow that is still in the queue.
            if (queue.empty() && !waiting.empty())
                ForceOne();
        }
    }

private:
    SimulatedTile* TileAt(std::int32_t x, std::int32_t y) const
    {
        return y >= 0 && std::size_t(y) < grid.size() && x >= 0 && std::size_t(x) < grid[std::size_t(y)].size()
            ? grid[std::size_t(y)][std::size_t(x)].Get()
            : nullptr;
    }

    Tiles Receivers(const SimulatedTile& tile) const
    {
        Tiles found;
        for (const Side& side : sides)
            if (tile.Def().IsOutputDir(side.out))
                if (SimulatedTile* const next = TileAt(tile.GridX + side.x, tile.GridY + side.y);
                    next && next->Def().InputPorts[std::size_t(side.in)])
                    found.push_back(next);
        return found;
    }

    // An undirected piece sends nothing back where its flow came from.
    Tiles Senders(const SimulatedTile& tile) const
    {
        Tiles found;
        for (const Side& side : sides)
            if (tile.Def().InputPorts[std::size_t(side.out)])
                if (SimulatedTile* const from = TileAt(tile.GridX + side.x, tile.GridY + side.y); from
                    && from->Def().IsOutputDir(side.in)
                    && (from->Def().IsOneWay() || !from->InputDirections[std::size_t(side.in)]))
                    found.push_back(from);
        return found;
    }

    void Flow(SimulatedTile& from, SimulatedTile& to)
    {
        // A released piece has already been queued with its sum, so flow that arrives later can't
        // join it and is treated as a loop.
        if (Contains(forced, &to)) {
            Overheat(from, to);
            return;
        }
        if (to.Def().IsOneWay() && to.Def().InputPortsCount() > 1 && !Contains(waiting, &to))
            waiting.push_back(&to);
        // Flows of 2 and 3 into a waiting piece both get past this check and are added as inputs,
        // while a plain piece takes the first and ignores the second.
        if (!Contains(waiting, &to) && !reachedFrom.Add(&to, &from))
            return; // only the first flow counts
        if (!Contains(waiting, &to))
            queue.push_back(&to);
        to.AddInput(from);
    }

    // Marks the tiles of a loop, from `from` back to `to`.
    void Overheat(SimulatedTile& from, SimulatedTile& to)
    {
        to.Overheated = true;
        for (SimulatedTile* tile = &from; tile && tile != &to && !tile->Overheated;) {
            tile->Overheated = true;
            tile = reachedFrom.Get(tile);
        }
        queue.clear();
        waiting.clear();
        result.Overheated = true;
    }

    // When nothing flows any more, a waiting piece must go on with what it has: one that no other holds up, if there
    // is.
    void ForceOne()
    {
        // If A feeds B and both wait, A must go first: were B released before it, A's flow would
        // reach a forced piece and overheat a grid without a loop. When they hold each other up,
        // the last in the list goes.
        SimulatedTile* chosen = waiting.back();
        for (SimulatedTile* const tile : waiting)
            if (!WaitsForOthers(*tile))
                chosen = tile;
        std::erase(waiting, chosen);
        forced.push_back(chosen);
        queue.push_back(chosen);
    }

    bool WaitsForOthers(SimulatedTile& tile) const
    {
        // Searches upstream. The tile itself counts as seen, so a loop back to it doesn't make it
        // wait for itself. Going by index stays valid while the list grows.
        Tiles seen{&tile};
        for (std::size_t i = 0; i < seen.size(); ++i)
            for (SimulatedTile* const from : Senders(*seen[i]))
                if (!Contains(seen, from)) {
                    if (Contains(waiting, from))
                        return true;
                    seen.push_back(from);
                }
        return false;
    }

    const Grid& grid;
    TikkorFlow& result;
    std::deque<SimulatedTile*> queue;
    Dictionary<SimulatedTile*, SimulatedTile*> reachedFrom;
    Tiles waiting; // for more inputs
    Tiles forced;
};

}

TikkorFlow::TikkorFlow(
    const TikkorCoreDef& core, const std::vector<std::vector<std::int32_t>>& placed, std::int32_t coreLevel)
{
    const Grid grid = MakeGrid(core, placed, coreLevel);
    SimulatedTile* source = nullptr;
    // Goes on after the source is found, because effect pieces are counted over the whole grid.
    // Further sources are ignored.
    for (const auto& row : grid)
        for (const Ref<SimulatedTile>& tile : row) {
            EffectPieces += tile->Def().HasEffects();
            if (!source && tile->Def().InputPower > 0)
                source = tile;
        }
    if (source)
        Walk(grid, *this).Run(*source);
}

std::int32_t GetFlowLevel(float flow)
{
    // Without supercharge, flows from 1000 on stay at level 4. Any flow above 0 has at least level
    // 1; 2.5 has level 2.
    if (flow >= 1000 && GameSettings::Instance().SuperchargeEnabled)
        return 5;
    return flow > 4 ? 4 : flow > 3 ? 3 : flow >= 2 ? 2 : flow > 0 ? 1 : 0;
}

}
