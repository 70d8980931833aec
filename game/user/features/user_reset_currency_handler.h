#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserResetCurrencyHandler : public UserDataHandler
{
public:
    // The account's amounts; none without a definition.
    ResetCurrencyDef* GetResetCurrencyByID(std::int32_t) const;
    const std::vector<ResetCurrencyDef*>& ResetCurrencyDefs() const; // those the account has
    // All of it, at once; −1 into all its targets.
    void ConvertResetCurrency(std::int32_t fromID, std::int32_t toID);
    // Opens the store when a currency must be converted; whether it did.
    bool CheckForForceResets(QuellaneGameInstance&);
    void ReadData(const Json& answer) override;
};

}
