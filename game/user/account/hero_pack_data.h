#pragma once

#include "game/names.h"

namespace game
{

// A pack of things for one hero, sold for real money. Nothing in the game makes one yet.
class HeroPackData
{
public:
    std::int32_t ItemID = 0;
    std::string Name;
    std::string Description;
    double Cost = 0; // cents
    std::int32_t ChestCount = 0;
    std::int32_t ShinyCount = 0;
    bool IncludesGE = false; // golden epic equipment
    std::string DisplayCost() const;
    explicit HeroPackData(const Json&);
};

}
