/*
 * Decides which premium items the account is offered, advertises them, and claims free packs and
 * bonuses. ReadData refills the table of deals and sorts them into the daily deal, groups by
 * discount and the rest; UpdateNotifications turns that sorting into notices or console menu
 * entries for the instance in shownIn. Update works about once a second: it lets EndSales drop
 * what has run out, then renews the countdown. ReadData leaves the notices as they are, so
 * UpdateNotifications is called after it where they must change.
 */
#include "game/user/features/user_package_deals_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

// --- What is offered

PremiumItemDef* UserPackageDealsHandler::GetDealByPremiumItem(std::int32_t premiumItemID) const
{
    return deals.Get(premiumItemID);
}

// The sorted lists start empty, but deals is added to and then pruned. If 5 and 8 were offered and
// the answer lists 8 and 9, then 9 comes in and 5 goes.
void UserPackageDealsHandler::ReadData(const Json& answer)
{
    discounted.Clear();
    others.clear();
    dailyDeal = nullptr;
    Set<std::int32_t> offered;
    for (const Symbol category : {"items"_sym, "package_deals"_sym, "valdrun_packs"_sym})
        for (const Json& record : answer[category].Items()) {
            offered.Add(SafeRead::Int(record, "item_id"_sym));
            ReadDeal(record);
        }
    for (const auto& [id, deal] : deals)
        if (!offered.Contains(id))
            deals.Remove(id);
    RemoveEmptyBundles();
}

void UserPackageDealsHandler::ReadDeal(const Json& record)
{
    const std::int32_t id = SafeRead::Int(record, "item_id"_sym);
    PremiumItemDef* const deal = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(id);
    if (!deal) {
        base::Log::Warning(base::Concat("The premium item ", id, " is offered, but has no definition"));
        return;
    }
    deals[id] = deal;
    deal->ReadUserData(record);
    // A daily deal with a discount takes the single slot, where a later one replaces it. Two other
    // deals with discount 7 share one group. Without a discount, a deal needs a NotificationDef to
    // be advertised, but is in deals anyway.
    if (deal->DiscountID() > 0) {
        if (deal->IsDailyDeal)
            dailyDeal = deal;
        else
            discounted[deal->DiscountID()].push_back(deal);
    } else if (deal->NotificationDef)
        others.push_back(deal);
}

// Removes bundles none of whose deals is offered any more.
void UserPackageDealsHandler::RemoveEmptyBundles()
{
    const auto isOffered = [this](std::int32_t id) { return deals.Contains(id); };
    // Ids are collected before any removal, so that each bundle is judged against the same set of
    // deals.
    std::vector<std::int32_t> empty;
    for (const auto& [id, deal] : deals)
        if (!deal->ContainedPacks.empty() && std::ranges::none_of(deal->ContainedPacks, isOffered))
            empty.push_back(id);
    for (const std::int32_t id : empty)
        deals.Remove(id);
}

// After a failure done is called too, with an empty list. The pack is captured by reference and
// must outlive the request.
void UserPackageDealsHandler::TakeFreePack(
    PremiumItemDef& pack, Callback<void(bool success, const ChestLootList&)> done)
{
    ServerRequests::Instance().PurchaseFreePremiumItem(pack.ID, Bind(this, [this, &pack, done](const Json& answer) {
        const bool success = SafeRead::Bool(answer, "okay"_sym);
        ChestLootList loot;
        if (success) {
            loot = ParentUser().LootHandler().ProcessChestLoot(
                Game::Instance().ActiveValdrunsInstance(), answer, true, LootSourceType::Premium, false, true);
            ParentUser().ChestHandler().PremiumItemsClaimed(loot);
            // The answer also lists the offers from now on. Listeners to the purchase come last
            // and find offers and notices renewed.
            ReadData(answer);
            UpdateNotifications(); // the daily deal is over for today
            ParentUser().EventDispatcher().FirePremiumItemPurchased(pack);
        }
        done(success, loot);
    }));
}

void UserPackageDealsHandler::ClaimPremiumBonus(PremiumItemDef& deal, LootCallback done)
{
    ServerRequests::Instance().ClaimPremiumBonus(deal.ID, Bind(this, [this, &deal, done](const Json& answer) {
        ChestLootList loot;
        if (SafeRead::Bool(answer, "okay"_sym)) {
            deal.SetBonusClaimed();
            for (const Json& record : answer["loot_details"_sym].Items())
                loot.push_back(New<ChestLootDetails>(record, true));
        }
        ParentUser().LootHandler().AddChests(loot);
        done(loot);
    }));
}

// --- On the screen

void UserPackageDealsHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!party.FullUI())
        return;
    shownIn = &party;
    UpdateNotifications();
}

void UserPackageDealsHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    if (shownIn != &party)
        return;
    shownIn = nullptr;
    // Points into notices, so it must not outlast them.
    dailyNotice = nullptr;
    notices.Clear();
}

void UserPackageDealsHandler::UpdateNotifications()
{
    if (!shownIn || !shownIn->FullUI())
        return;
    RemoveEmptyBundles();
    dailyNotice = nullptr;
    notices.Clear();
    if (engine::IsConsole()) { // an entry that stays keeps its selection
        ConsoleMenuDisplay& menu = *ConsoleMenuOf(*shownIn);
        if (discounted.IsEmpty() && others.empty())
            menu.RemoveItemType(ConsoleMenuType::PackageDeal);
        if (!dailyDeal)
            menu.RemoveItemType(ConsoleMenuType::DailyDeal);
    }
    // One group is picked at random at each refresh: with discounts 3 and 5, either may be shown.
    // The daily deal gets a notice besides.
    if (!discounted.IsEmpty())
        ShowNotice(engine::Utils::GetRandom(discounted)->value, ShopOpens::AtDeal, false);
    else if (!others.empty())
        ShowNotice(others, ShopOpens::AtCategory, false);
    if (dailyDeal)
        ShowNotice({dailyDeal}, ShopOpens::AtDeal, true);
}

// The group must not be empty, as its first deal decides the look and where the shop opens. The
// click handler keeps that deal and not the group, which may have changed by then.
void UserPackageDealsHandler::ShowNotice(const Deals& group, ShopOpens place, bool isDaily)
{
    PremiumItemDef& first = *group.front();
    const auto open = [this, &first, place, isDaily](std::string_view source) {
        OpenShop(isDaily && dailyDeal ? *dailyDeal : first, place, source); // the next day's deal may have come
    };
    if (engine::IsConsole())
        ConsoleMenuOf(*shownIn)->AddNotification(first,
            Bind(this, [open] { open("console_bar_notification_premium_item"); }),
            isDaily ? ConsoleMenuType::DailyDeal : ConsoleMenuType::PackageDeal);
    else if (first.NotificationDef) {
        TopNotificationBase& notice = notices.Show(
            *shownIn, *first.NotificationDef, group, Bind(this, [open] { open("notification_premium_item"); }));
        if (isDaily)
            dailyNotice = &notice;
    }
}

void UserPackageDealsHandler::OpenShop(PremiumItemDef& deal, ShopOpens place, std::string_view source)
{
    // A deal that names no category goes to premium. One without an item key of its own gets no
    // item view, though AtDeal still passes the key from GetShopItemKey.
    ShopRequest request{
        .category = deal.NotificationShopCategory.empty() ? "premium"_sym : Symbol(deal.NotificationShopCategory),
        .itemView = !deal.NotificationShopItemKey.empty()};
    if (place == ShopOpens::AtDeal)
        request.itemKey = deal.NotificationShopItemKey.empty() ? deal.GetShopItemKey() : deal.NotificationShopItemKey;
    if (deal.DiscountID() >= 1 && deal.IsPurchased()) {
        request.category = "sale"_sym;
        request.itemView = false;
    }
    GameDialogs::Instance().ShowShopDialog(source, Game::Instance().ActiveValdrunsInstance()->Controller(), request);
}

void UserPackageDealsHandler::ShowPackageDealsDialogByPremiumID(std::string_view source, std::int32_t premiumItemID)
{
    GameDialogs::Instance().ShowPackInShopDialog(
        source, Game::Instance().ActiveValdrunsInstance()->Controller(), GetDealByPremiumItem(premiumItemID));
}

// --- Sales end

void UserPackageDealsHandler::Update(float elapsed, bool)
{
    // The paused flag is ignored, so sales run on in a pause. The timer restarts at 1 and drops
    // the overshoot: frames of 0.3 s give 0.7, 0.4, 0.1 and -0.2, so the step comes after 1.2 s.
    untilUpdate -= elapsed;
    if (untilUpdate > 0)
        return;
    untilUpdate = 1;
    // Comes before the countdown, since it can clear dailyDeal and, through UpdateNotifications,
    // replace dailyNotice.
    EndSales();
    if (dailyNotice && dailyDeal)
        dailyNotice->SetTimeRemainingText(
            engine::Utils::FormatCountdown(static_cast<float>(dailyDeal->GetSaleTimeRemaining())));
}

void UserPackageDealsHandler::EndSales(std::int32_t seconds)
{
    // With seconds at 5, a deal with 4 left ends now and one with 6 stays. Ended deals remain in
    // deals.
    bool anyEnded = dailyDeal && dailyDeal->GetSaleTimeRemaining() <= seconds;
    if (anyEnded)
        std::exchange(dailyDeal, nullptr)->RemoveSale();
    for (auto& [discount, group] : discounted) {
        const std::size_t before = group.size();
        std::erase_if(group, [seconds](PremiumItemDef* deal) {
            const bool ended = deal->Sale() && deal->GetSaleTimeRemaining() <= seconds;
            if (ended)
                deal->RemoveSale();
            return ended;
        });
        anyEnded |= group.size() != before;
        // An empty group must not stay: UpdateNotifications could pick it, and ShowNotice takes
        // its first deal.
        if (group.empty())
            discounted.Remove(discount);
    }
    // A refresh picks a random discount again, so it waits until something has ended.
    if (anyEnded)
        UpdateNotifications();
}

}
