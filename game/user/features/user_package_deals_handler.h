#pragma once

#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"

namespace game
{

// The premium items offered to this account now.
class UserPackageDealsHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    PremiumItemDef* GetDealByPremiumItem(std::int32_t premiumItemID) const; // none when it isn't offered
    const Dictionary<std::int32_t, PremiumItemDef*>& PackageDealsByID() const { return deals; }
    // Opens the shop at that deal.
    void ShowPackageDealsDialogByPremiumID(std::string_view source, std::int32_t premiumItemID);
    // Takes a pack that IsFree(). The chest dialog that shows its contents credits them.
    void TakeFreePack(PremiumItemDef&, Callback<void(bool success, const ChestLootList&)> done);
    // The caller shows the result, and credits it except for its chests.
    void ClaimPremiumBonus(PremiumItemDef&, LootCallback done);
    // Those with so many seconds left; happens by itself when none are left. What counts down in whole seconds may be
    // up to a second early.
    void EndSales(std::int32_t seconds = 0);

    void ReadData(const Json& answer) override;
    void Update(float elapsed, bool paused) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    using Deals = std::vector<PremiumItemDef*>;
    enum class ShopOpens { AtDeal, AtCategory };

    void ReadDeal(const Json& record);
    void RemoveEmptyBundles();
    void UpdateNotifications();
    void ShowNotice(const Deals&, ShopOpens, bool isDaily);
    static void OpenShop(PremiumItemDef&, ShopOpens, std::string_view source);

    Dictionary<std::int32_t, PremiumItemDef*> deals; // by id
    Dictionary<std::int32_t, Deals> discounted; // by discount, without the daily deal; one group is advertised
    Deals others; // advertised while there are no discounts
    PremiumItemDef* dailyDeal = nullptr;
    QuellaneGameInstance* shownIn = nullptr;
    OfferNotices notices;
    TopNotificationBase* dailyNotice = nullptr; // one of them
    float untilUpdate = 1; // seconds
};

}
