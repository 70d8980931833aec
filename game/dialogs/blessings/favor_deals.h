#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The player's deals with favors, in the store and on the consoles' page: buying blessings, taking them back, and
// converting a favor that doesn't last. Each asks the player first.
//
// Purchases count at once; Send tells the server of all of them in one call.
class FavorDeals : public base::Object
{
public:
    static std::vector<ResetCurrencyDef*> ShownFavors(const ResetCurrencyDef* also); // in the order shown
    // Lasting ones, that of the closed time gates, that of the running event, and the rest.
    static void Sort(std::vector<ResetCurrencyDef*>& favors, std::int32_t activeEvent);
    static std::vector<ResetTierDef*> TiersOf(const ResetCurrencyDef& favor); // only lasting ones have some

    Callback<void()> OnChanged; // amounts, levels, and whether the player wants warnings
    Callback<void()> OnConverted;
    Callback<void()> OnRefused; // the favor that was converted is there again

    bool Buy(ResetUpgradeDef& blessing); // one level; false: not yet, or not at all
    void Send();
    void TakeBack(const ResetCurrencyDef& favor); // all its blessings
    void Convert(ResetCurrencyDef& from, ResetCurrencyDef* to); // one that is converted into all others has no target
    void SetWarnings(bool enabled);

private:
    void BuyNow(ResetUpgradeDef& blessing);
    void Sent(bool success, const Json& answer);
    void TakenBack(bool success);
    void ConvertNow(std::int32_t from, std::int32_t to);
};

}
