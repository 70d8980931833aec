#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserAnalyticsHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    void ShopOpened(std::string_view shopType, std::string_view source);
    void ShopClosed(std::string_view shopType);
    void ItemViewed();
    void CategoryViewed();
    void ItemPurchased(std::string_view itemType, std::int32_t itemID);
    void SendShopOpenEventContext(std::string_view context);
    void MakeGemPurchase(std::string_view context);
    void SendRedeemCouponEvent();
    void SendLogin();
    void SendPlayStreamClip();
    void SendCollectionsOpenedEvent();
    void BuffActivatedEvent(QuellaneGameInstance&, BuffDef&, std::int32_t count);
    Json GetCommonProps(QuellaneGameInstance&) const;
    std::string GetTypeFromAction(std::string_view action) const; // "-1" for others
};

}
