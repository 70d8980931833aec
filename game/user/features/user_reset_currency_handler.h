#pragma once

#include "engine/network/moment.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The favors that resets pay. As there is one account, the definitions carry its amounts.
class UserResetCurrencyHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    ResetCurrencyDef* GetResetCurrencyByID(std::int32_t); // none without a definition
    const std::vector<ResetCurrencyDef*>& ResetCurrencyDefs() const { return currencies; } // those the account has
    // Converts all of a currency; −1 converts it into all its targets. Here and now. If the server refuses, it is taken
    // back, and `refused` called.
    void ConvertResetCurrency(std::int32_t fromID, std::int32_t toID, Callback<void()> refused = {});
    bool IsBeingEarned(const ResetCurrencyDef&) const; // by any party: the server refuses to convert it
    // Opens the store if a currency must be converted. True if it did.
    bool CheckForForceResets(QuellaneGameInstance&);

    void ReadData(const Json& answer) override; // during play: UserResetUpgradeHandler::ReadInPlay
    void InstanceActivated(QuellaneGameInstance&) override;
    void Update(float elapsed, bool paused) override;
    engine::Moment LastConversion() const { return lastConversion; } // or its answer

private:
    struct Conversion {
        std::int32_t from = 0;
        std::int32_t to = 0;
        double paid = 0;
        double received = 0;
    };

    void ReadDefined();
    bool MustConvert(const ResetCurrencyDef&, const QuellaneGameInstance&) const;
    void Converted(const std::vector<Conversion>&);
    void TakeBack(const std::vector<Conversion>&);

    std::vector<ResetCurrencyDef*> currencies;
    Json::List unread; // records whose definitions haven't come yet
    std::int32_t underWay = 0; // conversions without an answer
    engine::Moment lastConversion; // or its answer
    bool isForceConverting = false; // the store was opened for it, and it hasn't succeeded yet
};

}
