/*
 * Feeds UserShopHandler with server answers, directly through ReadData or by requests to a
 * scripted server, and checks what the shop then offers: the order and filtering of items, free
 * gifts, sales, event chests and prices. The fixture reads a small category of hats first, and
 * most tests build on its items. An answer updates items that are already known, so several tests
 * read twice and look at what stays and what goes.
 */
#include "game/user/account/user_shop_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_special_events.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

struct Shop : BattleWorld {
    Shop()
    {
        Define(R"({"shop_category_defines": [{"id": 1, "name": "hats", "details": {"default_sort_name": "release_date",
            "default_sort_ascend": true, "filters": [["all_sizes", "small", "large", "other_sizes"]]}}],
            "chest_type_defines": [{"id": 7, "details": {"cost": {"event_currency": 250, "event_id": 1}}}]})");
        Begin({.heroes = {{.id = 1001}}});
        // The category lists 4, 3, 1, 9, 2, so no expected order matches it by chance. 9 is
        // missing from all_items and doesn't turn up in the results. The titles mix upper and
        // lower case and an accent.
        Handler().ReadData(*Json::Parse(R"({"time_to_free_claim": 60, "shop_data": {"all_items": [
            {"type": "hat", "type_id": 1, "title": "bowler", "tags": ["small"], "cost": {"soft_currency": 30}},
            {"type": "hat", "type_id": 4, "title": "Cap", "tags": ["small"], "cost": {"soft_currency": 20},
                "is_purchased": true},
            {"type": "hat", "type_id": 3, "title": "Àscot", "tags": ["large"], "cost": {"soft_currency": 90}},
            {"type": "hat", "type_id": 2, "title": "Derby", "cost": {"soft_currency": 70}}],
            "items": {"hats": [{"type": "hat", "type_id": 4}, {"type": "hat", "type_id": 3},
                {"type": "hat", "type_id": 1}, {"type": "hat", "type_id": 9}, {"type": "hat", "type_id": 2}]}}})"));
    }
    UserShopHandler& Handler() const { return UserData::Instance().ShopHandler(); }
    // Returns just the type ids, in the handler's order. Without a sort the category's default
    // applies, which is release_date.
    std::vector<std::int32_t> Items(
        std::vector<std::string> filters, std::string_view sort = {}, bool ascending = true) const
    {
        std::vector<std::int32_t> ids;
        for (const ShopItemDef* const item : Handler().GetItems("hats", filters, sort, ascending))
            ids.push_back(item->TypeID);
        return ids;
    }
};

}

TEST_F(Shop, FiltersAndSorts)
{
    using testing::ElementsAre;
    EXPECT_THAT(Items({}), ElementsAre(1, 2, 3, 4)) << "in the category's order";
    EXPECT_THAT(Items({"small"}), ElementsAre(1, 4));
    EXPECT_THAT(Items({"all_sizes"}), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(Items({"other_sizes"}), ElementsAre(2)) << "neither small nor large";
    // Àscot, bowler, Cap, Derby: neither case nor accent counts. By plain character codes Cap and
    // Derby would come before bowler, and Àscot last.
    EXPECT_THAT(Items({}, "name"), ElementsAre(3, 1, 4, 2));
    EXPECT_THAT(Items({}, "name", false), ElementsAre(2, 4, 1, 3));
    // The hats that can still be bought cost 30, 70 and 90. The owned one stays last in both
    // directions, although its 20 is the lowest price, so descending isn't simply the reversed
    // list.
    EXPECT_THAT(Items({}, "cost"), ElementsAre(1, 2, 3, 4)) << "what is owned comes last";
    EXPECT_THAT(Items({}, "cost", false), ElementsAre(3, 2, 1, 4));
    // Here the owned hat isn't set apart, and the order follows the prices 20, 30, 70, 90.
    EXPECT_THAT(Items({}, "cost_gem"), ElementsAre(4, 1, 2, 3));
}

TEST_F(Shop, GivesSomethingAway)
{
    int offered = 0, claimed = 0;
    const tests::ServerAnswers server(
        [](std::string_view) { return R"({"success": true, "loot": [], "time_to_free_claim": 100})"; });
    UserData& user = UserData::Instance();
    Handler().AddFreeClaimActions(Bind(&user, [&] { ++offered; }), Bind(&user, [&] { ++claimed; }));
    EXPECT_FALSE(Handler().FreeClaimAvailable());
    EXPECT_EQ(offered, 0);
    // The wait was read as 60 seconds, so the offer comes up during this run and is announced
    // once.
    Run(61, 1);
    EXPECT_TRUE(Handler().FreeClaimAvailable());
    EXPECT_EQ(offered, 1);
    Handler().ClaimFreeItem(1, Bind(&user, [&](const ChestLootList&) { ++claimed; }));
    server.Await([this] { Run(0.1); });
    // One call comes from the action registered above and one from the callback given to
    // ClaimFreeItem.
    EXPECT_EQ(claimed, 2);
    // The answer has started a new wait of 100 seconds.
    EXPECT_FALSE(Handler().FreeClaimAvailable());
}

TEST_F(Shop, ForgetsASaleThatIsOver)
{
    // Reads the first hat again with the given fields added and returns what the item then holds.
    const auto read = [this](std::string_view sale) {
        Handler().ReadData(
            *Json::Parse(base::Concat(R"({"shop_data": {"all_items": [{"type": "hat", "type_id": 1)", sale, "}]}}")));
        const ShopItemDef& item = *Handler().GetItem("hat_1");
        return std::tuple(item.PercentOff, item.Message, item.TimeRemaining.Active(), item.Name);
    };
    EXPECT_EQ(read(R"(, "percent_off": 30, "message": "Sale", "time_remaining": 60)"),
        std::tuple(30, "Sale", true, "bowler"));
    // Discount, message and remaining time go when an answer leaves them out. The name stays,
    // although neither answer has a title.
    EXPECT_EQ(read(""), std::tuple(0, "", false, "bowler"));
}

TEST_F(Shop, LeavesOutChestsOfAnEventThatTheAccountDoesntKnowYet)
{
    // Reads the same shop data each time, so the event alone makes the difference. The chest costs
    // 250 of the currency of event 1.
    const auto count = [this] {
        Handler().ReadData(*Json::Parse(R"({"shop_data": {"all_items": [{"type": "chest", "type_id": 7}],
            "items": {"chests": [{"type": "chest", "type_id": 7}]}}})"));
        return Handler().GetItems("chests", {}, {}, true).size();
    };
    EXPECT_EQ(count(), 0U) << "nobody could pay for it";
    UserData::Instance().SpecialEvents().ReadData(
        *Json::Parse(R"({"event_details": [{"event_id": 1, "event_instance": 1, "active": 1, "ends_in": 9000,
            "details": {"event_token": {"name": "Spoon"}}, "user_data": {}}]})"));
    EXPECT_EQ(count(), 1U);
}

TEST_F(Shop, KnowsThePricesOfPacksThatAreDefinedInTheSameAnswer)
{
    // The pack's definition and its deal come together, so the definition has to be read first or
    // the price would find no item 3.
    const tests::ServerAnswers server([](std::string_view) {
        return R"({"success": true, "defines": {"premium_item_defines": [{"id": 3, "cost": 1000}]},
            "package_deals": [{"item_id": 3, "cost_dollars": 7, "sale": true, "seconds_remaining": 60}]})";
    });
    // The second visit reads the definition anew, and that must not wipe out the price from the
    // deal.
    for (const std::string_view visit : {"first", "second"}) {
        Handler().GetShop({});
        server.Await([this] { Run(0.1); });
        EXPECT_EQ(OstvarsGameDataSet::Instance().GetPremiumItemDefByID(3)->DisplayCost(), "$7") << visit;
    }
}

// For an offer after the login the game asks by itself: the player may open the shop and buy something meanwhile.
TEST_F(Shop, KeepsWhatIsNewerThanAnAnswerThatComesLate)
{
    constexpr auto bowler = [](std::string_view isPurchased) {
        return base::Concat(R"({"success": true, "shop_data": {"all_items": [{"type": "hat", "type_id": 1,
            "is_purchased": )",
            isPurchased, "}]}}");
    };
    std::string answer = "lost"; // at first
    const tests::ServerAnswers server([&answer](std::string_view) { return answer; });
    // This request gets an unreadable answer and is repeated after the second one has reported the
    // hat as purchased. The repeat then says that it isn't, and must not undo the purchase.
    Handler().GetShop({}, {}, {}, std::nullopt);
    answer = bowler("true");
    Handler().GetShop({});
    answer = bowler("false");
    server.Await([this] { Run(0.1); });
    EXPECT_TRUE(Handler().GetItem("hat_1")->IsPurchased);
}

TEST_F(Shop, AnswersWhoeverClaimsWhatIsRefused)
{
    const tests::ServerAnswers server([](std::string_view) { return R"({"success": false})"; });
    // Keeps the size of the loot for each call, so a single 0 means that the callback ran exactly
    // once, with an empty list.
    std::vector<std::size_t> cards;
    Handler().ClaimFreeItem(
        1, Bind(&UserData::Instance(), [&](const ChestLootList& loot) { cards.push_back(loot.size()); }));
    server.Await([this] { Run(0.1); });
    EXPECT_EQ(cards, std::vector<std::size_t>{0}); // its button waits for that
    base::Log::TakeWarnings({"claimfreeitem failed"});
}
