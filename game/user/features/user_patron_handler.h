#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The account's copies of patrons and perks, with their progress.
class UserPatronHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<PatronDef>>& AllPatrons() const;
    PatronDef* GetPatronByID(std::int32_t) const;
    std::vector<PatronDef*> UnlockedPatrons() const;
    bool HasPatron() const; // any unlocked
    const std::vector<Ref<PatronPerkDef>>& AllPerks() const;
    std::vector<PatronPerkDef*> GetPatronPerks(std::int32_t patronID) const;
    std::vector<PatronPerkDef*> GetPatronGlobalPerks(std::int32_t patronID) const;
    std::int32_t GetPatronTotalPerkLevels(std::int32_t patronID) const;
    std::vector<Hero*> GetPatronEligibleHeroes(std::int32_t patronID) const; // owned or not
    void GetPatronDetails(Callback<void()> done = {}); // comes after a failure too
    bool UnlockPatron(PatronDef&, Callback<void()> done); // done only after success
    // (done only after success): whether it was sent. Paid at once, given back if refused; loot as of ProcessChestLoot.
    bool PurchasePatronShopItem(PatronShopItemDef&, LootCallback done);
    // One level, here and now; the server hears of it by the next, when the dialog closes.
    void PurchasePatronPerk(PatronPerkDef&);
    void RequestPurchasePatronPerks();
    void ResetPatronPerks(PatronDef&);
    void AddPatronCurrency(std::int32_t patronID, double);
    void AddPatronInfluence(std::int32_t patronID, double);
    void ReadData(const Json& answer) override;
};

}
