#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"

namespace game
{

// A premium item that is cheap for a short time.
class FlashSale : public base::Object
{
public:
    explicit FlashSale(const Json& record); // also tells its premium item

    std::int32_t SaleID = 0;
    engine::SimpleTimeRemaining TimeLeft;
    PremiumItemDef* PremiumItem = nullptr; // or none
    Ref<StackDisplayNotificationDef> NotificationDef;
    std::int32_t ConsoleNotificationBackground = 0;
    std::int32_t IconGraphicID = 0;
    std::int32_t BonusValue = -1;
};

class UserFlashSaleHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    FlashSale* GetActiveFlashSale() const; // the latest that still runs
    const std::vector<Ref<FlashSale>>& Sales() const { return sales; }

    void ReadData(const Json& answer) override;
    void Setup() override;
    void Update(float elapsed, bool paused) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    // A sale on the screen: it has a notice or, on consoles, an entry in the menu.
    struct Shown {
        Ref<FlashSale> sale;
        TopNotificationBase* notice = nullptr;
        Weak<ConsoleMenuItem> menuItem;
    };

    void PremiumItemPurchased(PremiumItemDef&);
    void OpenShop();
    void Hide(const FlashSale&);

    std::vector<Ref<FlashSale>> sales;
    std::vector<Shown> shown;
    OfferNotices notices;
    float untilUpdate = 1; // seconds
};

}
