#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserMarketingPromoHandler : public UserDataHandler
{
public:
    const std::vector<Ref<MarketingPromotionDef>>& CurrentMarketingPromotions() const; // one at most
    void ReadAction(const Json& action);
};

}
