#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class RateClass { Inactive, Common, Uncommon, Rare, Epic, Supercharged };

// New<SimulatedTile>() is a blank one; the grid's squares keep theirs by Ref.
class SimulatedTile : public base::Object
{
public:
    float InFlow = 0;
    float OutFlow = 0;
    float CurrentBonus = 0; // a fraction
    std::int32_t BFSDepth = 0; // steps from the input
    bool Overheated = false;
    std::int32_t GridX = -1;
    std::int32_t GridY = -1; // column, row; −1
    TikkorPieceDef& Def() const;
    std::array<bool, 4> InputDirections;
    std::array<Color, 4> InputColors;
    std::int32_t ActiveInputCount() const;
    bool IsOutput() const;
    RateClass CurrentRateClass() const;
};

}
