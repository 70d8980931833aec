/*
 * Gathers figures about the use of the shop and the game. A visit runs from ShopOpened to
 * ShopClosed, which share its type, source, start and number of items viewed; a purchase reports
 * the figures so far without ending the visit. The other events are built as Json and pass through
 * Report, which picks the party, adds the action and hands them on. GetCommonProps describes the
 * state of the account and of one party at the moment of the call.
 */
#include "game/user/account/user_analytics_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/items/buff_def.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_analytics_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "platform/app/screen.h"

namespace game
{

namespace
{

constexpr std::int32_t goldChestType = 2;

}

// --- Visits of the shop

void UserAnalyticsHandler::ShopOpened(std::string_view type, std::string_view source)
{
    // Opening the shop again during a visit changes nothing: the first type, source and start time
    // stay, and the visit is counted once.
    if (std::exchange(shopOpen, true))
        return;
    shopOpenTime = engine::Utils::GetCurrentEpochTime();
    shopType = type;
    shopSource = source;
    itemsViewed = 0;
    ParentUser().StatHandler().IncrementStatValue("shop_visits"_sym);
}

void UserAnalyticsHandler::ShopClosed(std::string_view type)
{
    // A close for another type than the one that began the visit is ignored, so the visit goes on.
    if (!shopOpen || type != shopType)
        return;
    // Must come before shopOpen is cleared, because SendShopAnalytics reports 0 seconds for a
    // closed shop. The empty type and id 0 stand for no purchase.
    SendShopAnalytics({}, 0);
    shopOpen = false;
}

void UserAnalyticsHandler::ItemPurchased(std::string_view itemType, std::int32_t itemID)
{
    // Each purchase sends a report of its own, so a visit with three purchases gives four with the
    // closing one. Their seconds all count from the opening and must not be added up.
    SendShopAnalytics(itemType, itemID);
}

void UserAnalyticsHandler::SendShopAnalytics(std::string_view itemType, std::int32_t itemID) const
{
    const GameSettings& settings = GameSettings::Instance();
    // Gems are also spent outside the shop.
    const auto seconds = shopOpen ? std::int32_t(engine::Utils::GetCurrentEpochTime() - shopOpenTime) : 0;
    ServerRequests::Instance().ReportShopAnalytics(settings.MobileClientVersion, engine::IsConsole(),
        settings.Shop3Enabled ? 3 : 2, shopSource,
        std::int32_t(ParentUser().StatHandler().GetStatValue("shop_visits"_sym)), seconds, categoriesViewed,
        itemsViewed, itemType, itemID, {});
}

// --- Events

std::string UserAnalyticsHandler::GetTypeFromAction(std::string_view action) const
{
    // The server knows an action by its index here.
    static constexpr std::string_view actions[]
        = {"open_store", "defeat_boss", "fail_stage", "open_collections", "reset", "use_buff", "redeem_coupon",
            "premium_purchase", "start_boss", "gem_purchase", "login", "play_stream_clip"};
    // The result is the position as text, "10" for "login". A name inserted before it would shift
    // it to "11", so new names belong at the end.
    const auto found = std::ranges::find(actions, action);
    return found == std::end(actions) ? "-1" : base::Concat(found - std::begin(actions));
}

void UserAnalyticsHandler::Report(
    QuellaneGameInstance* party, std::string_view type, std::string_view action, Json event)
{
    // Without a party the event goes to the active one, and if there is none either it is dropped.
    if (!party)
        party = Game::Instance().ActiveValdrunsInstance();
    if (!party)
        return;
    // Set here for all events, so even those without details of their own carry an action.
    event.Set("action"_sym, action);
    party->AnalyticsHandler().OnReport(GetTypeFromAction(type), event);
}

void UserAnalyticsHandler::SendShopOpenEventContext(std::string_view context)
{
    Json event;
    event.Set("context"_sym, context);
    // Type and action are separate: "open_store" becomes index 0, while "open_shop" travels inside
    // the event.
    Report(nullptr, "open_store", "open_shop", std::move(event));
}

void UserAnalyticsHandler::MakeGemPurchase(std::string_view context)
{
    Json event;
    event.Set("context"_sym, context);
    Report(nullptr, "gem_purchase", "gem_purchase", std::move(event));
}

void UserAnalyticsHandler::SendRedeemCouponEvent()
{
    Report(nullptr, "redeem_coupon", "redeem_coupon");
}

void UserAnalyticsHandler::SendLogin()
{
    Report(nullptr, "login", "login");
}

void UserAnalyticsHandler::SendPlayStreamClip()
{
    Report(nullptr, "play_stream_clip", "play_stream_clip");
}

void UserAnalyticsHandler::SendCollectionsOpenedEvent()
{
    Report(nullptr, "open_collections", "opened_collections");
}

void UserAnalyticsHandler::BuffActivatedEvent(QuellaneGameInstance& party, BuffDef& buff, std::int32_t count)
{
    Json event;
    event.Set("name"_sym, buff.Name);
    event.Set("amount"_sym, count);
    // The party is passed on, as the potion may be used in another one than the active party.
    Report(&party, "use_buff", "use_buff", std::move(event));
}

Json UserAnalyticsHandler::GetCommonProps(QuellaneGameInstance& party) const
{
    const UserStatHandler& stats = ParentUser().StatHandler();
    const UserChestHandler& chests = ParentUser().ChestHandler();
    const std::int32_t goldChests = chests.GetChestCount(goldChestType);
    const std::int64_t opened = chests.TotalNormalChestsOpenedCount();

    // During a reset the adventure before it counts.
    const AdventureDef* adventure = party.GetActiveCampaignData().GetAdventureDef();
    // The old adventure is taken only while the current one is missing or has no campaign. Once
    // the party has entered a new campaign that one counts, even if the reset is still going on.
    if (const ResetInfo* const reset = party.ResetHandler().CurrentResetInfo();
        reset && party.ResetHandler().Resetting() && !(adventure && adventure->GetCampaignDef()))
        adventure = reset->AdventureBeforeReset;
    // Both may be null, and an adventure may lack a campaign; the fields below then say "None" for
    // the campaign and -1 for a missing adventure.
    const CampaignDef* const campaign = adventure ? adventure->GetCampaignDef() : nullptr;

    Json data;
    data.Set("gold_chest_balance"_sym, goldChests);
    data.Set("gold_chests_bought"_sym, stats.RareChestsBoughtPremium);
    data.Set("gold_chests_spent"_sym, stats.RareChestsBoughtPremium - goldChests);
    data.Set("total_chest_balance"_sym, chests.TotalNormalChestCount());
    data.Set("total_chests__spent"_sym, opened);
    // Chests earned are those still held and those opened: 5 held and 20 opened make 25.
    data.Set("total_chests_earned"_sym, chests.TotalNormalChestCount() + opened);
    data.Set("event_chest_balance"_sym, chests.GenericRareChestsCount());
    data.Set("event_chests_bought"_sym, stats.RareGenericChestsBoughtPremium);
    data.Set("event_currency_spent"_sym, chests.GenericRareChestsOpenedCount());
    data.Set("num_resets"_sym, stats.Resets);
    data.Set("max_level"_sym, stats.HighestAreaCompletedOverAllCampaigns);
    data.Set("hours_since_last_prestige"_sym, party.StatHandler().SecondsSinceReset / engine::Utils::OneHourInSeconds);
    data.Set("current_campaign"_sym, campaign ? base::Concat("Campaign ", campaign->ID) : "None");
    data.Set("current_mission"_sym, adventure ? adventure->ID : -1);
    data.Set("current_location"_sym, party.AnalyticsAreaLevel);
    data.Set("num_upgrades"_sym, party.StatHandler().HeroUpgradesPurchasedThisReset);
    data.Set("game_instance"_sym, party.GameInstanceId());
    if (GameSettings::Instance().Platform == std::int32_t(GamePlatform::ANDROID_DEVICE)) {
        using platform::Screen;
        // The diagonal in pixels divided by the pixels per inch: 1200 by 1600 at 400 gives 2000 /
        // 400 = 5 inches.
        data.Set("screen_size_inches"_sym, std::hypot(Screen::Width(), Screen::Height()) / Screen::Dpi());
        data.Set("total_screen_pixels"_sym, Screen::Width() * Screen::Height());
    }
    return data;
}

}
