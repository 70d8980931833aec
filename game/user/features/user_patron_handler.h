#pragma once

#include "engine/network/moment.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/unsent_levels.h"

namespace game
{

// The account's copies of patrons and perks, with their progress. Perks are bought here and now; the server hears of it
// by the next save, or when the dialog closes.
class UserPatronHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<PatronDef>>& AllPatrons() const { return patrons; }
    PatronDef* GetPatronByID(std::int32_t) const;
    std::vector<PatronDef*> UnlockedPatrons() const;
    bool HasPatron() const; // any unlocked
    std::vector<Hero*> GetPatronEligibleHeroes(std::int32_t patronID) const; // owned or not
    void GetPatronDetails(Callback<void()> done = {}); // comes after a failure too
    void AddPatronCurrency(std::int32_t patronID, double);
    void AddPatronInfluence(std::int32_t patronID, double);

    const std::vector<Ref<PatronPerkDef>>& AllPerks() const { return perks; }
    std::vector<PatronPerkDef*> GetPatronPerks(std::int32_t patronID) const;
    std::vector<PatronPerkDef*> GetPatronGlobalPerks(std::int32_t patronID) const;
    std::int32_t GetPatronTotalPerkLevels(std::int32_t patronID) const;
    void PurchasePatronPerk(PatronPerkDef&); // one level
    void RequestPurchasePatronPerks();
    void ResetPatronPerks(PatronDef&);

    // Both return whether the request was sent. The price is paid at once, and given back if the server refuses. `done`
    // is called only after a success.
    bool UnlockPatron(PatronDef&, Callback<void()> done);
    bool PurchasePatronShopItem(PatronShopItemDef&, LootCallback done); // loot as of ProcessChestLoot

    // Forgets the old state. ReadInPlay keeps perks that an answer doesn't know yet.
    void ReadData(const Json& answer) override;
    void ReadInPlay(const Json& answer);
    void Setup() override;
    void InitActive() override;
    void ResetActive() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFinished(const Json& answer) override;
    void SaveFailed() override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    PatronPerkDef* FindPerk(std::int32_t id) const;
    void ReadAnswer(const Json& answer);
    bool PurchasePerkLevel(PatronPerkDef&);
    void RefundPerkLevel(PatronPerkDef&);
    double CostOfNewPerks() const; // of those that the server may not know yet
    void PerkLevelChanged(PatronPerkDef&, PatronDef&) const;
    void ChallengeCompleted(ChallengeDef&);
    void PatronUnlocked(const Json& answer, const PatronDef&) const;
    void ShopItemPurchased(const Json& answer, PatronShopItemDef&, const LootCallback& done);

    std::vector<Ref<PatronDef>> patrons;
    std::vector<Ref<PatronPerkDef>> perks;
    UnsentLevels newPerkLevels;
    UnsentLevels::Batch savedPerkLevels; // by the last save
    Set<std::int32_t> buying; // shop items that the server hasn't answered for
    engine::Moment lastPayment; // for a patron or in the shop
};

}
