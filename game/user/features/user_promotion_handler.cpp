/*
 * Keeps the account's promotions in step with the server's list and puts up notices for them in a
 * party that has the full UI. Reading merges the list and raises OnPromotionsChanged, but touches
 * no notice. The notices are built from the list when a party is activated, and given up for a
 * party that leaves. Each one carries a callback that opens the shop.
 */
#include "game/user/features/user_promotion_handler.h"

#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/promotion_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_special_events.h"

namespace game
{

namespace
{

constexpr std::int32_t silentPromotionID = 1;

}

// A known promotion stays the same object: its notice may have been dismissed.
void UserPromotionHandler::ReadData(const Json& details)
{
    // Without the key the list stays as it is, while an empty list under it removes every
    // promotion.
    if (!details.Has("promotions"_sym))
        return;
    std::vector<Ref<PromotionDef>> read;
    for (const Json& record : details["promotions"_sym].Items())
        read.push_back(New<PromotionDef>(record));
    const auto id = [](const Ref<PromotionDef>& promotion) { return promotion->PromotionID; };
    // Matching goes by PromotionID alone. With 1 and 2 known and 2 and 3 read, 1 is dropped, 2
    // keeps its old object and contents, and 3 is appended below.
    std::erase_if(promotions,
        [&](const Ref<PromotionDef>& known) { return std::ranges::find(read, known->PromotionID, id) == read.end(); });
    for (const Ref<PromotionDef>& promotion : read)
        if (std::ranges::find(promotions, promotion->PromotionID, id) == promotions.end())
            promotions.push_back(promotion);
    OnPromotionsChanged();
}

void UserPromotionHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!party.FullUI())
        return;
    // Starting from none keeps a repeated activation from adding the same notices again.
    notices.Clear();
    const bool eventRuns = ParentUser().SpecialEvents().GetActiveEvent() != nullptr;
    for (const Ref<PromotionDef>& promotion : promotions) {
        StackDisplayNotificationDef* const look = promotion->NotificationDef;
        // While a special event runs, a notice also needs DuringEvents.
        if (look && !look->Dismissed && (look->DuringEvents || !eventRuns)
            && promotion->PromotionID != silentPromotionID)
            notices.Show(party, *look, promotion, Bind<&UserPromotionHandler::OpenShop>(this));
    }
}

void UserPromotionHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    notices.PartyLeaves(party);
}

void UserPromotionHandler::OpenShop()
{
    GameDialogs::Instance().ShowShopDialog("notification_promo_item",
        Game::Instance().ActiveValdrunsInstance()->Controller(), {.category = "recommend"_sym, .itemView = true});
}

}
