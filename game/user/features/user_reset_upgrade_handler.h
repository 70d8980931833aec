#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/unsent_levels.h"

namespace game
{

// Blessings: the account's copies, with the levels bought in Progress, and their effects in the parties.
class UserResetUpgradeHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<ResetTierDef>>& ResetTierDefs() const { return tiers; } // of all currencies
    std::int32_t ResetUpgradesPurchased(std::int32_t resetCurrencyID) const; // sum of levels

    // One level is paid and counts at once; false if it can't be had. The server hears of all of them together: what it
    // refuses is given back before `done`, which isn't called when there is nothing to send.
    bool PurchaseResetUpgrade(ResetUpgradeDef&);
    void RequestPurchaseResetUpgrades(Callback<void(bool success, const Json& answer)> done);
    // Sends waiting purchases first. Until the server has answered, nothing can be bought with that currency.
    void ResetResetUpgrades(
        std::int32_t resetCurrencyID, Callback<void(bool success, std::int32_t resetCurrencyID)> done);
    double CostOfNewLevels(std::int32_t resetCurrencyID) const; // the server's balances may not count them yet
    void CheckAndApplyNewEffect(ResetUpgradeDef&); // after its Progress has changed
    static void ReapplyCurrencyEffects(); // of all parties, after the amount of a favor has changed
    std::string GetResetUpgradeDescription(const ResetUpgradeDef&, QuellaneGameInstance&) const;

    // Starts over. During play ReadInPlay reads what an answer tells of favors and blessings: levels that it doesn't
    // know yet stay bought and paid.
    void ReadData(const Json& answer) override;
    void ReadInPlay(const Json& answer);
    void InitActive() override;
    void ResetActive() override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    template <class F>
    void ForEachUpgrade(const F& visit) const; // of all tiers
    template <class F>
    void ForEachUpgrade(std::int32_t resetCurrencyID, const F& visit) const;
    static bool CountsFor(const ResetUpgradeDef&, QuellaneGameInstance&);
    void ApplyEffects(QuellaneGameInstance&, ResetUpgradeDef&);
    void RemoveEffects(QuellaneGameInstance&, ResetUpgradeDef&);
    void RemoveEffects(ResetUpgradeDef&); // from all parties
    void RemoveEffect(QuellaneGameInstance&, ResetEffect&);
    Effect* FindActiveEffect(const ResetEffect&, const QuellaneGameInstance&) const;
    void RenewTiers();
    ResetUpgradeDef* FindUpgrade(std::int32_t id) const;
    void Pay(const ResetUpgradeDef&, std::int32_t levels) const; // for the last `levels` that were bought
    void Refund(ResetUpgradeDef&);
    void ReadBalances(const Json& answer) const;

    std::vector<Ref<ResetTierDef>> tiers;
    Set<std::int32_t> takenBack; // currencies whose blessings the server takes back just now
    UnsentLevels newLevels;
    Dictionary<const ResetEffect*, Dictionary<const QuellaneGameInstance*, Ref<Effect>>> effects;
};

}
