#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserPromotionHandler : public UserDataHandler
{
public:
    const std::vector<Ref<PromotionDef>>& Promotions() const;
    Event<void()> OnPromotionsChanged;
};

}
