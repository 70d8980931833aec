#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Statistics about use. Only visits of the shop reach the server. The other events go to the OnReport of their party's
// UserInstanceAnalyticsHandler, without a party to the one on the screen.
class UserAnalyticsHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    void ShopOpened(std::string_view shopType, std::string_view source);
    void ShopClosed(std::string_view shopType);
    void ItemViewed() { ++itemsViewed; }
    void CategoryViewed() { ++categoriesViewed; }
    void ItemPurchased(std::string_view itemType, std::int32_t itemID);

    void SendShopOpenEventContext(std::string_view context);
    void MakeGemPurchase(std::string_view context);
    void SendRedeemCouponEvent();
    void SendLogin();
    void SendPlayStreamClip();
    void SendCollectionsOpenedEvent();
    void BuffActivatedEvent(QuellaneGameInstance&, BuffDef&, std::int32_t count);

    Json GetCommonProps(QuellaneGameInstance&) const; // sent along with every report of a party
    std::string GetTypeFromAction(std::string_view action) const; // "-1" for others

private:
    void Report(QuellaneGameInstance* party, std::string_view type, std::string_view action, Json event = {});
    void SendShopAnalytics(std::string_view itemType, std::int32_t itemID) const;

    bool shopOpen = false;
    double shopOpenTime = 0; // seconds since 1970
    std::string shopType;
    std::string shopSource;
    std::int32_t itemsViewed = 0; // during this visit
    std::int32_t categoriesViewed = 0; // during all
};

}
