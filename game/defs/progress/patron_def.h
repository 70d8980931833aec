/*
 * Declares a patron in two layers: what ReadData takes from the game data, and what ReadUserData
 * adds for the account. ReadData leaves the account's tier, amounts, stats and shop items alone,
 * which lets Renew change the definition beneath them. The same class thus serves as the shared
 * definition and as the account's copy.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The account's copies carry the progress.
class PatronDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string ShortName;
    std::string Description;
    std::string CurrencyName;
    std::string CurrencyNamePlural;
    std::int32_t InfluenceGraphicID = 0;
    std::int32_t CurrencyGraphicID = 0;
    std::int32_t PortraitGraphicID = 0;
    std::int32_t SmallPortraitGraphicID = 0;
    std::int32_t ChallengeSetID = 0;
    std::int32_t WeeklyFreeplayCap = 0;
    std::int32_t MaxLevel = 0;
    // Must stay in the record's order, because ReadUserData matches the server's verdicts to it by
    // position.
    std::vector<Ref<Requirement>> UnlockRequirements;
    std::vector<Cost> UnlockCosts;

    void ReadUserData(const Json&);
    bool Unlocked() const { return unlocked; }
    // Changes the flag alone; tier, amounts and shop items are filled when ReadUserData next reads
    // an unlocked patron.
    void SetUnlocked(bool to) { unlocked = to; }
    std::int32_t Tier = 0;
    // Perks are paid from this amount, while a shop item's ReasonText compares its need with
    // InfluenceTotalEarned, which isn't the same once influence has been spent.
    double InfluenceCurrentAmount = 0;
    double InfluenceTotalEarned = 0;
    double InfluenceTotalSpent = 0;
    double CurrencyCurrentAmount = 0;
    double CurrencyTotalEarned = 0;
    double CurrencyTotalSpent = 0;
    // The pointers lead into OstvarsGameDataSet and own nothing.
    Dictionary<std::int32_t, PatronPerkTierDef*> TierDefs; // of its perks, by their number
    std::vector<Ref<Stat>> Stats;
    std::vector<Ref<Progress>>& GetProgress() { return progress; }
    // The account's own copies, sorted by their Order.
    std::vector<Ref<PatronShopItemDef>> ShopItems;
    engine::SimpleTimer NextShopReset;
    engine::SimpleTimer NextFreeplayReset;
    const Json::List& ActiveTierGameChange() const;
    std::string GetRestrictionsString(std::string_view prefix) const; // of the highest tier
    // Counts what the last ReadUserData found, so it is 0 on a definition that has read no account
    // data.
    std::int32_t PerkTierNumber() const { return static_cast<std::int32_t>(TierDefs.Count()); }
    bool CanPurchasePerkTier(std::int32_t) const;
    bool CanPurchasePerk(PatronPerkDef&) const;
    bool UnlockRequirementsMet() const;
    bool UnlockCostsMet(QuellaneGameInstance*) const;
    bool CanUnlock(QuellaneGameInstance*) const;
    void PayCosts(QuellaneGameInstance*);
    void RefundCosts(QuellaneGameInstance*);
    // Update the progress bars until the server sends new values.
    void PerkPurchased() { AddProgress("perks_unlocked", 1); }
    void PerkRefunded() { AddProgress("perks_unlocked", -1); }
    void RewardPurchased() { AddProgress("unique_shop_items", 1); }
    void RewardRefunded() { AddProgress("unique_shop_items", -1); }
    Ref<PatronDef> Copy() const; // without the account's progress
    void Renew(const PatronDef& definition); // a copy, which keeps the account's progress

private:
    void ReadProgress(const Json& record);
    void ReadShopItems(const Json& record);
    void AddProgress(std::string_view bar, std::int32_t count);

    Json data;
    bool unlocked = false;
    std::vector<Ref<Progress>> progress;
};

}
