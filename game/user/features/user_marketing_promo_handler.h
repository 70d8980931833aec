/*
 * Holds the account's marketing promotions, which an action read through ReadAction replaces, and
 * lends them out as a read-only list that lasts no longer than the handler.
 */
#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserMarketingPromoHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<MarketingPromotionDef>>& CurrentMarketingPromotions() const
    {
        return promotions;
    } // at most one
    void ReadAction(const Json& action); // takes the place of the one before

    void Update(float elapsed, bool paused) override;

private:
    std::vector<Ref<MarketingPromotionDef>> promotions;
};

}
