#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A pack of chests in the shop.
// Nothing in the game makes one yet.
struct ChestPackData : public base::Object {
    std::int32_t ItemID = -1;
    std::int32_t ChestTypeID = 0;
    std::int32_t EventID = -1;
    std::int32_t RareChestCount = 0; // all chests of the pack
    std::int32_t AddActiveBuffID = -1;
    std::int32_t NumShiny = 0;
    double Cost = 0;
    std::string Name;
    std::string Description;
    bool Rubies = false; // sold for gems
    bool Tokens = false; // sold for tokens of an event
    UserOfferDef* OfferDef = nullptr;

    explicit ChestPackData(const Json&);
    ChestPackData(UserOfferDef&, PremiumItemDef&);
    ChestPackData(const ChestTypeDef&, std::int32_t count, double cost);
    ChestPackData(const ChestPackData&, std::int32_t itemID, const ChestTypeDef&); // a copy with other chests
    ChestPackData(const ChestTypeDef&, PremiumItemDef&);
};

}
