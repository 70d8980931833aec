/*
 * Checks which analytics reports come out of claimed packs, fights, resets, coupons and shop
 * visits. The fixture listens to the party's analytics handler and turns each report into a line
 * of text, which a test fetches and clears after the steps it is about. Shop visits and purchases
 * don't go through that listener, so their tests look at the calls to the server instead.
 */
#include "game/user/party/user_instance_analytics_handler.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// Writes each report as its type, its name and, if there are any, its attempts, such as "2
// area_failed 1".
struct Reports : base::Object {
    void Note(std::string_view type, const Json& event)
    {
        const auto text = [&event](base::Symbol key) { return event.Read(key, std::string()); };
        // The name is under "event" in some reports and under "action" in others. The missing one
        // reads as empty, so joining both gives the name in either case.
        told += base::Concat(type, " ", text("event"_sym), text("action"_sym));
        for (const base::Symbol key : {"attempts"_sym, "location_attempts"_sym})
            if (event.Has(key))
                told += base::Concat(" ", text(key));
        told += "\n";
    }
    std::string told;
};

struct Analytics : BattleParty {
    // Hides the Begin of BattleParty. The listener can be added only after the party exists, so
    // reports made during the start are missed.
    void Begin(bool watched)
    {
        BattleParty::Begin({.heroes = {{.id = 1001}}, .area = 5, .watched = watched});
        Party().AnalyticsHandler().OnReport.Add(Bind<&Reports::Note>(&reports));
    }
    void Go(std::int32_t area)
    {
        Party().Controller()->SetActiveAreaByID(area, true);
        Run(10);
    }
    AreaLevel& Area() const { return *Party().GetActiveCampaignData().CurrentArea(); }
    // Takes the text away, so each comparison covers just what has happened since the last one.
    std::string Told() { return std::exchange(reports.told, {}); }

    Reports reports;
};

}

TEST_F(Analytics, TellOfClaimedPacks)
{
    Define(R"({"premium_item_defines": [{"id": 9}]})");
    const tests::ServerAnswers server([](std::string_view) { return R"({"success": true, "okay": true})"; });
    Begin(false);
    UserData::Instance().PackageDealsHandler().TakeFreePack(
        *OstvarsGameDataSet::Instance().GetPremiumItemDefByID(9), {});
    server.Await([this] { Run(0.1); });
    EXPECT_EQ(Told(), "7 premium_purchase\n");
}

TEST_F(Analytics, TellOfBossFights)
{
    Begin(true);
    Go(4);
    Party().Events().FireAreaFailed(Area());
    Party().Events().FireAreaFailed(Area());
    // Attempts at the same area are counted up from one failure to the next.
    EXPECT_EQ(Told(), "2 area_failed 1\n2 area_failed 2\n");
    Go(5);
    Go(3);
    // Area 5 has a boss, and leaving it for area 3 before the fight is decided counts as a
    // retreat.
    EXPECT_EQ(Told(), "8 start_boss\n2 retreat_bossfight 1\n");
    Go(5);
    Party().Events().FireAreaCompleted(Area());
    Party().Events().FireAreaCompleted(Area());
    // The retreat was the first attempt, so the win is the second. The area is completed twice,
    // but only the first time is reported.
    EXPECT_EQ(Told(), "8 start_boss\n1 win_bossfight 2\n");
    // A reward of 1e40 is beyond a float and a 64-bit integer, and the reset has to be reported
    // all the same.
    Party().AnalyticsHandler().SendResetEvent(
        *Json::Parse(R"({"reset_details": {"rewards": {"reset_currency": 1e40}}})"));
    UserData::Instance().AnalyticsHandler().SendRedeemCouponEvent();
    // The coupon is reported by the handler of the account, yet it reaches the listener of the
    // party.
    EXPECT_EQ(Told(), "4 reset\n6 redeem_coupon\n");
}

TEST_F(Analytics, ReportVisitsOfTheShop)
{
    Begin(false);
    std::string calls;
    const tests::ServerAnswers server([&calls](std::string_view call) {
        calls += base::Concat(call, " ");
        return R"({"success": true})";
    });
    UserAnalyticsHandler& handler = UserData::Instance().AnalyticsHandler();
    // Only the second opening's pair may count: a close without an open, a repeated open, a close
    // of another shop and a repeated close must neither send a report nor add a visit.
    handler.ShopClosed("shop");
    handler.ShopOpened("shop", "button");
    handler.ShopOpened("shop", "button");
    handler.ShopClosed("other");
    handler.ShopClosed("shop");
    handler.ShopClosed("shop");
    server.Await([this] { Run(0.1); });
    EXPECT_EQ(calls, "reportanalyticsshop ");
    EXPECT_EQ(UserData::Instance().StatHandler().GetStatValue("shop_visits"_sym), 1);
}

TEST_F(Analytics, ReportPurchasesOutsideTheShop)
{
    Begin(false);
    const tests::ServerAnswers server([](std::string_view) { return ""; }); // stops the network afterwards
    std::string report;
    platform::WebRequest::SetScript([&report](const std::string& url, const std::string& body) {
        report = url + body;
        return platform::WebRequest::Answer{200, R"({"success": true})"};
    });
    UserData::Instance().AnalyticsHandler().ItemPurchased("chest", 2);
    server.Await([this] { Run(0.1); });
    // No shop was opened, so the time is 0. The ampersands on both sides make sure that this is
    // the whole value.
    EXPECT_THAT(report, testing::HasSubstr("&seconds_open=0&"));
}
