#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Blessings: the account's copies, with the levels bought in Progress.
class UserResetUpgradeHandler : public UserDataHandler
{
public:
    const std::vector<Ref<ResetTierDef>>& ResetTierDefs() const; // of all currencies
    std::int32_t ResetUpgradesPurchased(std::int32_t resetCurrencyID); // sum of levels
    // Shows it in battle, then send the batch, one entry for each level.
    void CheckAndApplyNewEffect(ResetUpgradeDef&);
    // On false take levels and payment back.
    void PurchaseResetUpgrades(std::vector<ResetUpgradeDef*> batch,
        Callback<void(const std::vector<ResetUpgradeDef*>& batch, bool success)> done);
    void ResetResetUpgrades(
        std::int32_t resetCurrencyID, Callback<void(bool success, std::int32_t resetCurrencyID)> done);
    std::string GetResetUpgradeDescription(const ResetUpgradeDef&, QuellaneGameInstance&) const;
    void ReadData(const Json& answer) override;
};

}
