#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"
#include "game/user/forward.h"

namespace game
{

// A sale that the server reports, with its graphics and the premium items that it applies to.
class Sale : public base::Object
{
public:
    explicit Sale(const Json& record);

    std::int32_t SaleID = 0;
    std::string Name;
    std::string Description;
    std::int64_t TimeLeft() const; // seconds, negative when over
    // Ids of graphics; −1: none
    std::int32_t BannerGraphic = -1;
    std::int32_t TitleGraphic = -1;
    std::int32_t ConsoleTabGraphic = -1;
    bool HasBannerGraphic() const { return BannerGraphic > 0; }
    Json Properties;
    // Once it is over it applies to nothing.
    bool AppliesToPremiumItem(std::int32_t itemID) const;
    bool AppliesToChestTypeDef(const ChestTypeDef&) const;
    bool AppliesToChestPacks(std::span<const Ref<ChestPackData>>) const;
    std::int32_t GetBonusChests(std::int32_t premiumItemID) const;

private:
    std::int64_t endsAt = 0; // as Utils::NowTime()
};

// The sales that the server reports for the account.
class UserSaleHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<Sale>>& Sales() const { return sales; } // also those that are over

    void ReadData(const Json& answer) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    void OpenShop();

    std::vector<Ref<Sale>> sales;
    OfferNotices notices;
};

}
