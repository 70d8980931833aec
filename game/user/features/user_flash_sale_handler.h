#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class FlashSale : public base::Object
{
public:
    std::int32_t SaleID = 0;
    engine::SimpleTimeRemaining TimeLeft;
    PremiumItemDef* PremiumItem = nullptr;
    Ref<StackDisplayNotificationDef> NotificationDef;
    std::int32_t ConsoleNotificationBackground = 0;
    std::int32_t IconGraphicID = 0;
    std::int32_t BonusValue = -1;
};

class UserFlashSaleHandler : public UserDataHandler
{
public:
    FlashSale* GetActiveFlashSale() const;
    const std::vector<Ref<FlashSale>>& Sales() const;
    void ReadData(const Json& answer) override;
};

}
