/*
 * Drives the play server's shop through a client that logs in before each test body runs, and
 * checks what the server answers to purchases, free gifts, coupon codes and timed offers. Most
 * tests first bring the account into some state, move the clock with Pass, ask again and compare
 * the new answer with the old one. Because the server keeps balances, counters and waiting times
 * between calls, the order of the calls is part of each test. Tests that need more than a new
 * player owns write an account with MakeAccount first and then log in a second client.
 */
#include "base/codec.h"
#include "base/text.h"
#include "tests/playserver/client.h"

#include <fstream>

namespace playserver
{

// The shop as the game's own tables fill it.
class Shop : public PlayServerTest
{
protected:
    Shop() { game.Play(); }

    // A key that is missing reads as 0, and callers depend on that: two alternative keys can be
    // compared with std::max, and a chest that nobody owns counts as none.
    static std::int64_t Number(const Json& record, std::string_view key)
    {
        return record.Read(base::Symbol(key), std::int64_t(0));
    }

    Client game{port};
};

TEST_F(Shop, ShowsWhatIsOnSaleAndWhatIsOwned)
{
    game.Ask("redeemcoupon", {{"code", "forty2-lamps!"}});
    game.Ask("claimfreeitem", {{"free_item_id", "1"}});
    // One basket was claimed above without waiting, so this makes seven in all. Pass has to come
    // before each claim, since a basket is refused until eight hours have gone by. The purchase
    // below is paid from what was collected here.
    for (int day = 0; day < 6; ++day) { // two of six baskets hold gems
        Pass(8 * 3600);
        game.Ask("claimfreeitem", {{"free_item_id", "1"}});
    }
    ASSERT_EQ(game.Ask("buygemitem", {{"item_type", "click_skin"}, {"item_id", "2"}})["okay"_sym], Json(true));

    const Json shop = game.Ask("getshop")["shop_data"_sym];
    const Json::List& forGems = Items(shop["items"_sym]["gem"]);
    ASSERT_FALSE(forGems.empty());
    for (const Json& place : forGems) {
        const auto isSame = [&](const Json& item) {
            return item["type"_sym] == place["type"_sym] && item["type_id"_sym] == place["type_id"_sym];
        };
        const Json::List& all = Items(shop["all_items"_sym]);
        // Every place on the gem shelf must also be in the full list, matched by type and type_id
        // together. The ASSERT stops the test before an end iterator would be dereferenced.
        const auto item = std::ranges::find_if(all, isSame);
        ASSERT_NE(item, all.end()) << place.Write();
        const bool isSpoon = place["type"_sym] == Json("click_skin") && place["type_id"_sym] == Json(2);
        // A missing is_purchased counts as false, so only click_skin 2, bought above, may be
        // marked as owned.
        EXPECT_EQ(item->Read("is_purchased"_sym, false), isSpoon) << place.Write();
    }
}

TEST_F(Shop, BeginsWithWhatIsFreeUntilItIsTaken)
{
    // Asks the shop anew at each call, so the two checks below compare the shelf before and after
    // the claim. Only the order of the types is kept.
    const auto order = [&] {
        const Json shop = game.Ask("getshop")["shop_data"_sym];
        std::vector<std::string> types;
        for (const Json& place : Items(shop["items"_sym]["recommend"]))
            types.push_back(place.Read("type"_sym, std::string()));
        return types;
    };
    EXPECT_EQ(order().front(), "free_claim");
    game.Ask("claimfreeitem", {{"free_item_id", "1"}});
    EXPECT_EQ(order().back(), "free_claim");
}

TEST_F(Shop, SellsForNoMoreThanTheGameHasShown)
{
    // The account has to exist before rich logs in. Its 500 red_rubies are what the last check of
    // this test counts down from.
    MakeAccount(R"({"red_rubies": 500, "votes": {"tokens": 5},
        "patrons": [{"patron_id": 1, "unlocked": 1, "influence_current_amount": 100}]})");
    Client rich(port);
    rich.Play();
    const struct {
        const char* call;
        Parameters what;
        int price;
        const char* defines; // bring the new price; none where the game asks for all wares anew
    } wares[] = {
        {"buysoftcurrencychest", {{"chest_type_id", "1"}, {"count", "2"}}, 100, "chest_type_defines"},
        {"purchasepatronperk", {{"patron_perk_ids", "[111,111]"}}, 10 + 11, "patron_perk_defines"},
        {"buystreamvotereward", {{"stream_shop_item_id", "1"}}, 2, nullptr},
        {"trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}}, 1, "trials_difficulty_defines"},
    };
    for (const auto& [call, what, price, defines] : wares) {
        const auto buy = [&](double shown) {
            // The table is const and each purchase adds a price of its own, so the parameters are
            // copied for every call.
            Parameters parameters = what;
            parameters.emplace("price", base::Concat(shown));
            return rich.Ask(call, parameters);
        };
        // Half a unit below the price must be refused, for example 99.5 for chests that cost 100.
        // The refusal has to carry the table named in the row, so that the client can show the
        // right price next time.
        const Json denied = buy(price - 0.5);
        EXPECT_EQ(denied["okay"_sym], Json(false)) << call;
        // The test for null comes first, since a null pointer must not be used as a key. Rows
        // without a table pass here.
        EXPECT_TRUE(!defines || !Items(denied["defines"_sym][defines]).empty()) << call;
        const Json sold = buy(price);
        // At exactly the right price the sale goes through and no table is sent. An answer without
        // okay counts as sold, because only an explicit false means refusal.
        EXPECT_TRUE(IsAccepted(sold) && sold["okay"_sym] != Json(false) && !sold.Has("defines"_sym)) << call;
    }
    // A shown price above the real one is no reason to refuse, but only the real one is taken: 500
    // less 100 in the loop and 100 here leaves 300, where charging 120 would leave 280. The table
    // comes along as the client's price was out of date.
    const Json cheaper = rich.Ask("buysoftcurrencychest", {{"chest_type_id", "1"}, {"count", "2"}, {"price", "120"}});
    EXPECT_EQ(cheaper["currency_remaining"_sym], Json(300));
    EXPECT_EQ(Items(cheaper["defines"_sym]["chest_type_defines"_sym]).at(0)["id"_sym], Json(1));
}

TEST_F(Shop, GivesABasketEveryFewHours)
{
    EXPECT_EQ(game.Play()["time_to_free_claim"_sym], Json(0));
    const Json first = game.Ask("claimfreeitem", {{"free_item_id", "1"}});
    EXPECT_EQ(Items(first["loot"_sym]).size(), 1u);
    EXPECT_EQ(first["time_to_free_claim"_sym], Json(8 * 3600));
    // Tries both sides of the limit: after 28799 seconds the claim is still refused, and one
    // second later it succeeds. The refused attempt must not start the wait again, or the claim
    // after Pass(1) would fail.
    Pass(8 * 3600 - 1);
    EXPECT_FALSE(IsAccepted(game.Ask("claimfreeitem", {{"free_item_id", "1"}})));
    Pass(1);
    EXPECT_EQ(Items(game.Ask("claimfreeitem", {{"free_item_id", "1"}})["loot"_sym]).at(0)["award_gems"_sym], Json(25));
    // The balance equals the 25 gems of the second basket, so the first one held none.
    EXPECT_EQ(game.Play()["red_rubies"_sym], Json(25));
}

TEST_F(Shop, GivesFreePacksAndCodesOnce)
{
    const auto buy = [&] { return game.Ask("purchasefreepremiumitem", {{"premium_item_id", "101"}}); };
    const auto claim = [&] { return game.Ask("claimsalebonus", {{"premium_item_id", "101"}}); };
    // The bonus belongs to the pack and is refused until the pack has been taken.
    EXPECT_EQ(claim()["okay"_sym], Json(false));
    EXPECT_EQ(Items(buy()["loot_details"_sym]).size(), 4u);
    EXPECT_EQ(buy()["okay"_sym], Json(false));
    const Json shop = game.Ask("getshop")["shop_data"_sym];
    // After the pack was taken, premium item 101 is the one entry that may be marked as purchased;
    // everything else must still read false.
    for (const Json& item : Items(shop["all_items"_sym]))
        EXPECT_EQ(item.Read("is_purchased"_sym, false),
            item["type"_sym] == Json("premium") && item["type_id"_sym] == Json(101))
            << item.Write();
    EXPECT_EQ(Items(claim()["loot_details"_sym]).size(), 1u);
    EXPECT_EQ(claim()["okay"_sym], Json(false));

    EXPECT_EQ(Items(game.Play()["custom_notifications"_sym]).size(), 1u); // tells of the code
    EXPECT_EQ(game.Ask("redeemcoupon", {{"code", "ZZZZZZZZZZZZ"}})["fail_message"_sym], Json("coupon_unknown"));
    const Json gifts = game.Ask("redeemcoupon", {{"code", "FORTY2LAMPS!"}});
    EXPECT_EQ(Items(gifts["loot_details"_sym]).size(), 2u);
    EXPECT_EQ(Items(gifts["actions"_sym]).at(0)["count"_sym], Json(1)); // the dialog counts no chests
    EXPECT_EQ(game.Ask("redeemcoupon", {{"code", "FORTY2LAMPS!"}})["fail_message"_sym], Json("coupon_used"));

    const Json details = game.Play();
    // The notification seen before is gone once the code has been used.
    EXPECT_TRUE(Items(details["custom_notifications"_sym]).empty());
    EXPECT_EQ(details["red_rubies"_sym], Json(92));
    EXPECT_TRUE(details["chests"_sym]["1"] == Json(2) && details["chests"_sym]["2"] == Json(1));
    EXPECT_EQ(Items(details["package_deals"_sym]).at(0)["bonus_status"_sym], Json(1));
}

// Whatever luck says, the tenth gold chest in a row has one.
TEST_F(Shop, HasASureEpicItemInOneOfTenGoldChests)
{
    constexpr std::string_view left = "forced_win_counter_2";
    // Each pass of the loop opens one chest, so 200 chests last exactly for its 200 rounds.
    MakeAccount(R"({"chests": {"2": 200}})");
    Client rich(port);
    rich.Play();
    const Json table = Read("content/tables/loot.json");
    // Mirrors the server's counter: the number of chests within which an epic item must come, the
    // next one included.
    std::int64_t expected = 10;
    for (int chest = 0; chest < 200; ++chest) {
        const Json opened = rich.Ask("openGenericChest",
            {{"chest_type_id", "2"}, {"count", "1"}, {"game_instance_id", "1"}, {"gold_per_second", "2"},
                {"checksum", base::Md5(base::AsBytes(std::string("2localplayserverchestopeningtexts")))}});
        const bool hasEpic = std::ranges::any_of(Items(opened["loot_details"_sym]), [&](const Json& card) {
            // A card names its item under one of two keys, depending on whether it was added or
            // disenchanted. The absent key reads as 0, so the larger number is the item.
            const std::int64_t item = std::max(Number(card, "add_item_id"), Number(card, "disenchant_item_id"));
            const Json* const found = FindRecord(table, "id"_sym, item);
            return found && Number(*found, "rarity") == 4;
        });
        // Nine chests without an epic item take the counter from 10 down to 1, and at 1 the next
        // chest must have one. An epic item sets it back to 10, whether it came by luck or by
        // force.
        EXPECT_TRUE(hasEpic || expected > 1);
        expected = hasEpic ? 10 : expected - 1;
        EXPECT_EQ(Items(opened["actions"_sym]).back()["stat"_sym], Json(left));
        ASSERT_EQ(Items(opened["actions"_sym]).back()["value"_sym], Json(expected));
    }
    // The client may send this counter with its stats, but the server keeps its own number;
    // otherwise a save could bring the sure item nearer or push it away.
    rich.Save(R"({"stats": {"forced_win_counter_2": 50}})");
    EXPECT_EQ(rich.Play()["stats"_sym][left], Json(expected));
}

TEST_F(Shop, HasAWildOfferForAFewDays)
{
    // The list is returned by value, so it outlives the answer from which it was taken.
    const auto offers = [this] { return Items(game.Play()["flash_sales"_sym]); };
    const auto take = [this] {
        return game.Ask("purchasefreepremiumitem", {{"premium_item_id", "107"}})["okay"_sym] != Json(false);
    };
    const auto isOnTheShelf = [this] {
        const Json shop = game.Ask("getshop")["shop_data"_sym];
        return std::ranges::any_of(Items(shop["all_items"_sym]), [](const Json& item) {
            return item["type"_sym] == Json("flash_sale")
                || (item["type"_sym] == Json("premium") && item["type_id"_sym] == Json(107));
        });
    };
    constexpr std::int64_t day = 86'400;
    // Moves on day by day until offer 107 is up, and gives up after 28 days. The check for an
    // empty list has to come first, as offers()[0] needs an element.
    const auto nextOf107 = [&] {
        for (int i = 0; i < 28 && (offers().empty() || offers()[0]["premium_item"_sym] != Json(107)); ++i)
            Pass(day);
    };
    // Each round looks through 28 days without an offer, then finishes the current adventure and
    // starts the next. Only after the third one may offers appear.
    for (const char* const next : {"9002", "9003", "9101"}) {
        nextOf107();
        EXPECT_TRUE(offers().empty()); // whoever is new has enough to look at
        EXPECT_FALSE(take() || isOnTheShelf());
        game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51}]})");
        game.Ask("softreset", {{"game_instance_id", "1"}});
        game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", next}});
    }
    nextOf107();
    ASSERT_EQ(offers().size(), 1u);
    EXPECT_TRUE(isOnTheShelf());
    EXPECT_TRUE(take());
    // Taking the offer uses it up: a second try fails, and it leaves both the list of sales and
    // the shelf.
    EXPECT_TRUE(!take() && offers().empty() && !isOnTheShelf());
}

TEST_F(Shop, GivesWhatItsOffersPromise)
{
    constexpr std::int64_t day = 86'400;
    const auto take = [this] { return game.Ask("purchasefreepremiumitem", {{"premium_item_id", "109"}}); };
    // Gives a copy of the record, or an empty Json when there is no such deal, so callers can look
    // up keys without a check for null.
    const auto deal = [](const Json& details) {
        const Json* const pack = FindRecord(details["package_deals"_sym], "item_id"_sym, 109);
        return pack ? *pack : Json();
    };
    for (const char* const next : {"9002", "9003"}) { // not for newcomers
        EXPECT_TRUE(deal(game.Play()).IsNothing() && take()["okay"_sym] == Json(false));
        game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51}]})");
        game.Ask("softreset", {{"game_instance_id", "1"}});
        game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", next}});
    }

    std::set<std::int64_t> trunks;
    bool wasPromoted = false;
    for (int i = 0; i < 28; ++i, Pass(day)) {
        const Json details = game.Play();
        EXPECT_EQ(deal(details)["daily_deal"_sym], Json(true));
        const std::int64_t before = Number(details["chests"_sym], "1");
        // Each running sale adds one chest to the deal. With one sale, a player who had 5 chests
        // must have 5 + 1 + 1 = 7 afterwards.
        const std::int64_t more = Items(details["current_sales"_sym]).size();
        take();
        EXPECT_EQ(take()["okay"_sym], Json(false)); // until tomorrow
        const Json after = game.Play();
        EXPECT_EQ(Number(after["chests"_sym], "1"), before + 1 + more);
        EXPECT_TRUE(deal(after)["daily_deal"_sym].IsNothing());
        trunks.insert(1 + more);
        // Runs once, on the first day with a promotion. It comes after the chests were counted, so
        // this pack cannot disturb the sum above.
        if (!wasPromoted && !Items(details["promotions"_sym]).empty()) {
            wasPromoted = true;
            const Json three = game.Ask("purchasefreepremiumitem", {{"premium_item_id", "102"}}); // gold chests
            EXPECT_EQ(Items(three["loot_details"_sym]).size(), 4u);
            EXPECT_TRUE(FindRecord(three["loot_details"_sym], "add_item_id"_sym, 100133));
        }
    }
    // Shows that the 28 days had some with a sale and some without; otherwise the loop could pass
    // without having tried both.
    EXPECT_EQ(trunks, (std::set<std::int64_t>{1, 2}));
    EXPECT_TRUE(wasPromoted);
}

TEST_F(Shop, OffersTheGiftsOfTheNewsletterWithTheNextSave)
{
    const auto offers = [this] {
        const Json answer = game.Save("{}");
        return FindRecord(answer["actions"_sym], "num_coupons"_sym, 1) != nullptr;
    };
    EXPECT_FALSE(offers());
    game.Ask("submitnewsletteremail", {{"email", "hedda@gate"}});
    EXPECT_TRUE(offers());
    game.Ask("claimautocreditcoupons");
    EXPECT_FALSE(offers());
    const Json journal = game.Ask("getPlayHistory", {{"page", "1"}}); // they have no code that it could name
    EXPECT_EQ(Items(journal["entries"_sym]).at(0)["info"_sym]["action"_sym], Json("newsletter_gifts"));
}

TEST_F(Shop, ShowsASpotlightUntilItWasSeen)
{
    const Json spotlight = game.Play()["shop_spotlight_dialog"_sym];
    ASSERT_EQ(spotlight["id"_sym], Json(1));
    game.Ask("reportaction", {{"data", R"({"action": "shop_spotlight_dialog_seen", "promo_id": 1})"}});
    EXPECT_TRUE(game.Play()["shop_spotlight_dialog"_sym].IsNothing());
}

TEST_F(Shop, TellsInTheJournalWhatHappened)
{
    // Both codes appear when types 0 and 6 are asked for and neither when only 0 is, so redeemed
    // codes are kept under 6. Both fit on the first page, which leaves the second one empty.
    game.Ask("redeemcoupon", {{"code", "FORTY2LAMPS!"}});
    game.Ask("redeemcoupon", {{"code", "SOUPISREADY*"}});
    const Json page = game.Ask("getPlayHistory", {{"page", "1"}, {"types", "[0,6]"}});
    EXPECT_EQ(page["date"_sym], Json("2025-10-09 08:53:20"));
    const Json::List& entries = Items(page["entries"_sym]);
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0]["info"_sym]["code"_sym], Json("SOUPISREADY*")); // the newest first
    EXPECT_TRUE(Items(game.Ask("getPlayHistory", {{"page", "2"}})["entries"_sym]).empty());
    EXPECT_TRUE(Items(game.Ask("getPlayHistory", {{"page", "1"}, {"types", "[0]"}})["entries"_sym]).empty());
}

}
