#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// How the flow of a core's source runs through the pieces in its grid. Pieces split and multiply it. A one-way piece
// with several inputs waits until the flow has reached all it can, and passes on the sum. Flow that comes back to such
// a piece overheats the core.
struct TikkorFlow {
    // `placed` are the player's pieces; the core brings some of its own, from certain levels on.
    TikkorFlow(const TikkorCoreDef&, const std::vector<std::vector<std::int32_t>>& placed, std::int32_t coreLevel);

    std::vector<Ref<SimulatedTile>> Reached; // in the order of the flow, the input first; empty without an input
    bool Overheated = false;
    std::int32_t EffectPieces = 0; // in the whole grid
};

std::int32_t GetFlowLevel(float flow); // 0 nothing, 1 to 4 as the tiers of a piece's effects, 5 supercharged

}
