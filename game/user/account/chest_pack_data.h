#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A pack of chests in the shop.
struct ChestPackData : public base::Object {
    std::int32_t ItemID = 0;
    std::int32_t ChestTypeID = 0;
    std::int32_t EventID = 0;
    std::int32_t RareChestCount = 0;
    std::int32_t AddActiveBuffID = 0;
    std::int32_t NumShiny = 0;
    double Cost = 0;
    std::string Name;
    std::string Description;
    bool Rubies = false;
    bool Tokens = false;
    UserOfferDef* OfferDef = nullptr;
    explicit ChestPackData(const Json&);
    ChestPackData(UserOfferDef&, PremiumItemDef&);
};

}
