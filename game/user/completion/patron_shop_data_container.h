#pragma once

#include "game/names.h"

namespace game
{

// The server's data for the collections of patrons: who is unlocked, and which items their shops still have.
class PatronShopDataContainer
{
public:
    void ReadData(const Json& record) { patrons = record["patrons"_sym]; }
    bool GetIsPatronAvailable(std::int32_t patronID) const;
    bool GetIsPatronShopItemSoldOut(std::int32_t patronID, std::int32_t itemID) const;

private:
    Json patrons;
};

}
