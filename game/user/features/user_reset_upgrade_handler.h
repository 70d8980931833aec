#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Blessings: the account's copies, with the levels bought in Progress, and their effects in the parties.
class UserResetUpgradeHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<ResetTierDef>>& ResetTierDefs() const { return tiers; } // of all currencies
    std::int32_t ResetUpgradesPurchased(std::int32_t resetCurrencyID) const; // sum of levels

    // To buy: pay and raise Progress yourself, then CheckAndApplyNewEffect shows it in battle. At last send the batch,
    // one entry for each level.
    void CheckAndApplyNewEffect(ResetUpgradeDef&);
    // On false take levels and payment back.
    void PurchaseResetUpgrades(std::vector<ResetUpgradeDef*> batch,
        Callback<void(const std::vector<ResetUpgradeDef*>& batch, bool success)> done);
    void ResetResetUpgrades(
        std::int32_t resetCurrencyID, Callback<void(bool success, std::int32_t resetCurrencyID)> done);
    std::string GetResetUpgradeDescription(const ResetUpgradeDef&, QuellaneGameInstance&) const;

    void ReadData(const Json& answer) override;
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
    void ReadBalances(const Json& answer) const;
    static void ReapplyCurrencyEffects();

    std::vector<Ref<ResetTierDef>> tiers;
    Dictionary<const ResetEffect*, Dictionary<const QuellaneGameInstance*, Ref<Effect>>> effects;
};

}
