#pragma once

#include "game/names.h"

namespace game
{

// The price of an item in a patron's shop.
class ShopCost
{
public:
    explicit ShopCost(const Json&);

    double PatronCurrency = 0; // of one
    std::int32_t CurrentAmount = 1; // how many are bought; the dialog sets it on the account's copy
    std::int32_t PremiumItemID = 0;
    std::int32_t ChestTypeID = 0;
    std::int32_t Count = 0;
    double TotalPatronCurrency() const { return PatronCurrency * CurrentAmount; }
    std::string PatronCurrencyString() const;
    bool IsPremium() const { return PremiumItemID > 0; }
};

}
