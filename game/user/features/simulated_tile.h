#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class RateClass { Inactive, Common, Uncommon, Rare, Epic, Supercharged };

// A cell of a core's grid while flow runs through it. New<SimulatedTile>() is a blank one; the grid's squares keep
// theirs by Ref.
class SimulatedTile : public base::Object
{
public:
    SimulatedTile();
    SimulatedTile(TikkorPieceDef&, std::int32_t x, std::int32_t y);

    TikkorPieceDef& Def() const { return *def; }
    std::int32_t GridX = -1; // column
    std::int32_t GridY = -1; // row
    float InFlow = 0;
    float OutFlow = 0; // through each output
    float CurrentBonus = 0; // a fraction
    std::int32_t BFSDepth = 0; // steps from the input
    bool Overheated = false;

    // By PipeDir
    std::array<bool, 4> InputDirections{}; // where flow came in
    std::array<Color, 4> InputColors{};
    std::int32_t ActiveInputCount() const;
    bool IsOutput() const; // an end of the pipes
    RateClass CurrentRateClass() const;

    // For the simulation
    void CalculateOutFlow();
    void AddInput(const SimulatedTile& from); // one of its four neighbours

private:
    Ref<TikkorPieceDef> def;
};

}
