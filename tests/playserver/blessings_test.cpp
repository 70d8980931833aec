/*
 * Buys blessings with the currency from a reset and checks prices, refusals, repeated requests and
 * the refund. Amounts are followed from the 152 that the first reset brings, so each step depends
 * on the purchases before it. Refused purchases must leave both levels and currency as they were.
 */
#include "tests/playserver/client.h"

namespace playserver
{

class Blessings : public PlayServerTest
{
};

TEST_F(Blessings, CostWhatTheClientReckonsAndComeBack)
{
    Client game(port);
    game.Play();
    const auto buy
        = [&](const std::string& ids) { return game.Ask("purchaseresetupgrade", {{"reset_upgrade_ids", ids}}); };
    EXPECT_EQ(buy("[1]")["okay"_sym], Json(false)); // no currency yet
    ASSERT_TRUE(
        IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "stats": {"gold_gained": "1e12"}}]})")));
    ASSERT_TRUE(IsAccepted(game.Ask("softreset", {{"game_instance_id", "1"}, {"reset_number", "0"}}))); // 152

    EXPECT_EQ(buy("[3]")["okay"_sym], Json(false)); // the second row is closed
    // The first levels of 1 and 2 cost 1 + 5 = 6, but the client reckoned 5. The refusal brings
    // the definitions of both, from which it can correct its prices.
    const Json denied = game.Ask("purchaseresetupgrade", {{"reset_upgrade_ids", "[1,2]"}, {"price", "5"}});
    EXPECT_EQ(Items(denied["defines"_sym]["reset_upgrade_defines"_sym]).size(), 2u) << "they cost 6";
    // At the client's price of 150 the 152 would be enough; at the real 192 they are not.
    const Json tooDear = game.Ask(
        "purchaseresetupgrade", {{"reset_upgrade_ids", "[2,2,2,2,2,2,2,2,2,2,2,2]"}, {"price", "150"}}); // 192
    EXPECT_TRUE(tooDear.Has("defines"_sym)) << "else the game goes on showing the old price";
    // Each level is rounded down by itself: 1 + 2 + 2 + 5 = 10, which leaves 142.
    const Json bought = buy("[1,1,1,2]"); // floor(1.9), floor(2.22), floor(2.59), 5
    EXPECT_EQ(bought["okay"_sym], Json(true));
    EXPECT_EQ(bought["reset_currencies"_sym]["1"].Read("reset_currency_amount"_sym, 0), 152 - 10);
    EXPECT_EQ(buy("[1,3]")["okay"_sym], Json(false)); // all or nothing
    // Still 3: the level of 1 asked for together with the closed 3 was not bought.
    EXPECT_EQ(game.Play()["reset_upgrade_levels"_sym]["1"], Json(3));

    // No answer came to the first purchase, and the player has bought more since.
    for (const auto& [ids, numbers] : {std::pair("[1]", "[8]"), {"[1,1]", "[8,9]"}})
        EXPECT_EQ(game.Ask("purchaseresetupgrade",
                          {{"reset_upgrade_ids", ids}, {"purchase_numbers", numbers}})["reset_currencies"_sym]["1"]
                      .Read("reset_currency_amount"_sym, 0),
            numbers == std::string_view("[8]") ? 152 - 13 : 152 - 16);
    // Purchase 8 raised the level to 4 for 3 more. The second request names 8 again, so just 9 is
    // carried out, for another 3: 10 + 3 + 3 = 16 spent, and level 5 rather than 6.
    EXPECT_EQ(game.Play()["reset_upgrade_levels"_sym]["1"], Json(5));

    EXPECT_EQ(game.Ask("resetresetupgrades", {{"reset_currency_id", "1"}})["okay"_sym], Json(true));
    const Json details = game.Play();
    EXPECT_EQ(details["reset_upgrade_levels"_sym]["1"], Json(0));
    // All 16 come back, less a charge of 1.
    EXPECT_EQ(Items(details["reset_currencies"_sym]).at(0).Read("current_amount"_sym, 0), 152 - 1);
}

TEST_F(Blessings, GiveBackWhatWasPaidWhateverTheyCostNow)
{
    // The account has spent 200 on a single level that would cost 1 today. The refund goes by
    // total_spent: 5 + 200 - 2 = 203. With nothing spent since, a second refund is refused.
    MakeAccount(R"({"reset_upgrade_levels": {"1": 1},
        "reset_currencies": [{"currency_id": 1, "current_amount": 5, "total_spent": 200, "total_earned": 205}]})");
    Client game(port);
    game.Play();
    EXPECT_EQ(game.Ask("resetresetupgrades", {{"reset_currency_id", "1"}})["okay"_sym], Json(true));
    EXPECT_EQ(game.Play()["reset_currencies"_sym].Items()[0].Read("current_amount"_sym, 0), 5 + 200 - 2);
    EXPECT_EQ(game.Ask("resetresetupgrades", {{"reset_currency_id", "1"}})["okay"_sym], Json(false));
}

}
