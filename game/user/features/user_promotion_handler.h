/*
 * Declares the handler that owns the promotions and their notices: the overrides fill and show
 * them, while other code reads the list and listens for its changes.
 */
#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"

namespace game
{

class UserPromotionHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<PromotionDef>>& Promotions() const { return promotions; }
    Event<void()> OnPromotionsChanged; // after each reading

    void ReadData(const Json& details) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    void OpenShop();

    std::vector<Ref<PromotionDef>> promotions;
    OfferNotices notices;
};

}
