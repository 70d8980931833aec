#pragma once

#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The premium items offered to this account now.
class UserPackageDealsHandler : public UserDataHandler
{
public:
    PremiumItemDef* GetDealByPremiumItem(std::int32_t premiumItemID) const; // none when it isn't offered
    const Dictionary<std::int32_t, PremiumItemDef*>& PackageDealsByID() const;
    // The shop, at that deal.
    void ShowPackageDealsDialogByPremiumID(std::string_view source, std::int32_t premiumItemID);
    // Only to be shown, the account hears of it by a later answer.
    void ClaimPremiumBonus(PremiumItemDef&, LootCallback done);
    void ReadData(const Json& answer) override;
};

}
