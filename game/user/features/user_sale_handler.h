#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class Sale : public base::Object
{
public:
    std::int32_t SaleID = 0;
    std::string Name;
    std::string Description;
    std::int64_t TimeLeft() const; // seconds, negative when over
    std::int32_t BannerGraphic = 0;
    std::int32_t TitleGraphic = 0;
    std::int32_t ConsoleTabGraphic = 0;
    bool HasBannerGraphic() const;
    Json Properties;
    bool AppliesToPremiumItem(std::int32_t itemID);
    bool AppliesToChestTypeDef(const ChestTypeDef&);
    bool AppliesToChestPacks(std::span<const Ref<ChestPackData>>);
    std::int32_t GetBonusChests(std::int32_t premiumItemID) const;
};

class UserSaleHandler : public UserDataHandler
{
public:
    const std::vector<Ref<Sale>>& Sales() const; // also those that are over
    void ReadData(const Json& answer) override;
};

}
