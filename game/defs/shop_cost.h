#pragma once

#include "game/names.h"

namespace game
{

class ShopCost
{
public:
    explicit ShopCost(const Json&);
    double PatronCurrency = 0; // of one
    std::int32_t CurrentAmount = 0; // how many, 1; the buyer's dialog sets it on the account's copy
    std::int32_t PremiumItemID = 0;
    std::int32_t ChestTypeID = 0;
    std::int32_t Count = 0;
    double TotalPatronCurrency() const;
    std::string PatronCurrencyString() const;
    bool IsPremium() const;
};

}
