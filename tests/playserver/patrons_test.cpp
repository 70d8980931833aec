/*
 * Checks what patrons ask for and give: how they are unlocked, whom they let into a formation,
 * what they pay for adventures and errands, and what their perks and shop cost. The helpers play
 * whole adventures through client calls, so each test earns its gems, influence and currency in
 * the same way as a player. Balances build on each other within a test, so the order of its steps
 * matters. Weekly limits are tested by moving the time on with Pass.
 */
#include "base/text.h"
#include "tests/playserver/client.h"

namespace playserver
{

class Patrons : public PlayServerTest
{
protected:
    // Walks the adventure as far as `area` and comes home.
    static Json Walk(Client& game, int adventure, int area, int patron)
    {
        // Only the last answer is returned, so a refusal to begin goes unnoticed here. Under
        // patron 0, which means none, the tier has no effect on these walks.
        game.Ask("setcurrentobjective",
            {{"game_instance_id", "1"}, {"adventure_id", std::to_string(adventure)},
                {"patron_id", std::to_string(patron)}, {"patron_tier", "1"}});
        // An area is finished only when the next one is reached, hence one more than `area`.
        game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", area + 1, "}]}"));
        return game.Ask("softreset", {{"game_instance_id", "1"}})["reset_details"_sym];
    }
    // Gives a copy, so it may be called on a temporary answer. A patron who isn't listed comes
    // back as an empty Json.
    static Json Patron(const Json& answer, int id)
    {
        const Json* const found = FindRecord(answer["patrons"_sym], "patron_id"_sym, id);
        return found ? *found : Json();
    }
    // The order matters: 9001 opens 9002, and both are needed for the requirements and the gems.
    // Of the 250 and 400 gems earned, the patron takes 100.
    static void MeetTheFirst(Client& game)
    {
        Walk(game, 9001, 50, 0);
        Walk(game, 9002, 50, 0);
        game.Ask("unlockpatron", {{"patron_id", "1"}});
    }
    static double Influence(const Json& answer) { return Patron(answer, 1).Read("influence_current_amount"_sym, 0.0); }
};

TEST_F(Patrons, AreWonOverAndPayForTheirOwnTerms)
{
    Client game(port);
    EXPECT_EQ(Patron(game.Play(), 1)["meets_requirements"_sym], Json(Json::List{false}));
    EXPECT_EQ(game.Ask("unlockpatron", {{"patron_id", "1"}})["okay"_sym], Json(false));
    Walk(game, 9001, 50, 0); // 250 gems
    EXPECT_FALSE(IsAccepted(game.Ask("setcurrentobjective",
        {{"game_instance_id", "1"}, {"adventure_id", "9001"}, {"patron_id", "1"}, {"patron_tier", "1"}})));
    Walk(game, 9002, 50, 0); // 400 gems
    // `price` is the most the client agrees to pay. 99 is below the real price and is refused; 120
    // is accepted, but only 100 is taken.
    EXPECT_EQ(game.Ask("unlockpatron", {{"patron_id", "1"}, {"price", "99"}})["okay"_sym], Json(false));
    const Json unlocked = game.Ask("unlockpatron", {{"patron_id", "1"}, {"price", "120"}});
    EXPECT_TRUE(unlocked["okay"_sym] == Json(true) && unlocked["price"_sym] == Json(100));
    EXPECT_EQ(Patron(unlocked, 1)["unlocked"_sym], Json(1));

    EXPECT_EQ(Walk(game, 9001, 50, 1)["objective_completed"_sym], Json(false)); // the Office asks for 70
    const Json done = Walk(game, 9001, 70, 1);
    EXPECT_EQ(done["objective_completed"_sym], Json(true));
    EXPECT_EQ(done["rewards"_sym]["adventure_rewards"_sym]["patron_influence"_sym]["1"], Json(500));
    const Json map = game.Ask("getcampaigndetails", {{"game_instance_id", "1"}});
    const Json& campaign = map["campaigns"_sym].Items()[0];
    EXPECT_EQ(campaign["completed_patron_adventure_ids"_sym]["9001"]["1"], Json(Json::List{1}));
    EXPECT_EQ(map["patrons"_sym]["current_patron_id"_sym], Json(1));
    const Json details = game.Play();
    // 250 and 400 gems from the first two walks, less 100 for the patron. The walks under the
    // patron add none.
    EXPECT_EQ(details["red_rubies"_sym], Json(550));
    EXPECT_EQ(FindRecord(details["reset_currencies"_sym], "currency_id"_sym, 1)->Read("current_amount"_sym, 0), 80)
        << "the client tells of the adventure's own favor each time";
    EXPECT_EQ(Influence(details), 500);
    EXPECT_EQ(Patron(details, 1).Read("currency_current_amount"_sym, 0), 50);

    // The same walk again pays only so much a week.
    for (int i = 0; i < 3; ++i)
        Walk(game, 9001, 70, 1);
    // Each walk pays 50. With the first one, four would make 200, but a week gives no more than
    // 150. After seven days the next walk pays again.
    EXPECT_EQ(Patron(game.Play(), 1).Read("currency_current_amount"_sym, 0), 150);
    Pass(7 * 86'400);
    Walk(game, 9001, 70, 1);
    EXPECT_EQ(Patron(game.Play(), 1).Read("currency_current_amount"_sym, 0), 200);
}

TEST_F(Patrons, WaitOutsideATimeGate)
{
    Client game(port);
    game.Play();
    MeetTheFirst(game);
    // This walk ends far from its goal. It is here to leave patron 1 as the one chosen on the map.
    Walk(game, 9001, 10, 1);
    const auto patron = [&game] {
        return game.Ask("getcampaigndetails", {{"game_instance_id", "1"}})["patrons"_sym]["current_patron_id"_sym];
    };
    Pass(86'400); // to the day on which a gate opens for nothing
    ASSERT_TRUE(IsAccepted(game.Ask("opentimegate", {{"valdrun_id", "1011"}})));
    // Without a choice the patron from before the gate returns, so the first case relies on the
    // walk above. The second changes him to none, and the third shows that a choice also brings
    // him back.
    const struct {
        const char* chosen; // on the map, since the last adventure
        std::int32_t afterwards;
    } cases[] = {{nullptr, 1}, {"0", 0}, {"1", 1}};
    for (const auto& [chosen, afterwards] : cases) {
        Parameters gate{{"game_instance_id", "1"}, {"adventure_id", "9301"}, {"time_gate_objective", "1"}};
        if (chosen)
            gate.emplace("patron_after_gate", chosen);
        ASSERT_TRUE(IsAccepted(game.Ask("setcurrentobjective", gate)));
        // Inside the gate no patron is in force, whatever was chosen for afterwards.
        EXPECT_EQ(patron(), Json(0));
        game.Ask("softreset", {{"game_instance_id", "1"}});
        EXPECT_EQ(patron(), Json(afterwards));
    }
}

TEST_F(Patrons, SendAwayWhomTheyDontWant)
{
    MakeAccount(R"({"patrons": [{"patron_id": 2, "unlocked": 1}, {"patron_id": 3, "unlocked": 1}]})");
    Client game(port);
    game.Play();
    // Hedda's charisma is 11, and she is 41.
    for (const auto& [patron, first] : {std::pair("3", 1002), {"2", 1001}}) {
        // The patron is set when an adventure begins, so the running one has to end first.
        game.Ask("softreset", {{"game_instance_id", "1"}});
        ASSERT_TRUE(IsAccepted(game.Ask("setcurrentobjective",
            {{"game_instance_id", "1"}, {"adventure_id", "9001"}, {"patron_id", patron}, {"patron_tier", "1"}})));
        EXPECT_EQ(game.Play()["game_instances"_sym].Items()[0]["formation"_sym], Json(Json::List{first})) << patron;
    }
}

TEST_F(Patrons, SellPerksAndTakeThemBack)
{
    Client game(port);
    game.Play();
    MeetTheFirst(game);
    Walk(game, 9001, 70, 1); // 500 influence
    const auto buy = [&](const char* ids) { return game.Ask("purchasepatronperk", {{"patron_perk_ids", ids}}); };
    EXPECT_EQ(buy("[121]")["okay"_sym], Json(false)); // the second row is closed
    EXPECT_EQ(buy("[112,112,112,112,112,112,112,112,112,112,112,112]")["okay"_sym], Json(false)); // all or none
    // Each level costs more than the last: 10, then 11. The next ones cost 13 and 15.
    EXPECT_EQ(Influence(buy("[111,111]")), 500 - 10 - 11);
    // Perk 111 is bought for 13, while 121 is passed over because its row is closed. The call
    // above would have refused both.
    game.Save(R"({"purchase_patron_perk_ids": [111, 121]})"); // a save can't be denied: it takes what can be had
    const Json details = game.Play();
    EXPECT_EQ(details["patron_perks"_sym].Items()[0]["level"_sym], Json(3));
    EXPECT_EQ(Influence(details), 500 - 10 - 11 - 13);
    // The price named is below the 15 that the level costs, so nothing is bought and the answer
    // says why.
    const Json tooDear = game.Save(R"({"purchase_patron_perk_ids": [111], "purchase_patron_perk_price": 14})"); // 15
    EXPECT_EQ(tooDear["patron_perks_cost_more"_sym], Json(true));
    // No answer comes to a save, so its purchases come again with the next one, and then with the dialog's call.
    for (int i = 0; i < 2; ++i)
        game.Save(R"({"purchase_patron_perk_ids": [111, 111], "purchase_patron_perk_numbers": [8, 9]})");
    // The numbers 8 and 9 mark the two purchases. They arrive three times and count once, so the
    // level goes from 3 to 5 and not to 9.
    const Json again
        = game.Ask("purchasepatronperk", {{"patron_perk_ids", "[111,111]"}, {"purchase_numbers", "[8,9]"}});
    EXPECT_EQ(again["patron_perks"_sym].Items()[0]["level"_sym], Json(5));
    EXPECT_EQ(again["last_patron_perk_purchase"_sym], Json(9));
    EXPECT_EQ(Influence(game.Ask("resetpatronperks", {{"patron_id", "1"}})), 500);
    EXPECT_EQ(game.Play()["patron_perks"_sym].Items()[0]["level"_sym], Json(0));
}

TEST_F(Patrons, PayForErrandsAndSellWhatTheyHave)
{
    Client game(port);
    game.Play();
    MeetTheFirst(game);
    // Gives the name of the stat that the current errand counts. The times are relative to now, so
    // a start of at most 0 and an end above 0 mean that it is running.
    const auto errand = [&] {
        const Json answer = game.Ask("getuserdetails", {{"instance_key", "-2"}});
        const Json* const set = FindRecord(answer["defines"_sym]["challenge_set_defines"_sym], "id"_sym, 1);
        EXPECT_TRUE(set && set->Read("start_seconds"_sym, 0) <= 0 && set->Read("end_seconds"_sym, 0) > 0);
        return set ? (*set)["details"_sym]["challenges"_sym].Items()[0]["user_stat"_sym].To<std::string>({}) : "";
    };
    // Reports the stat in a save and gives the patron's currency afterwards. That is the whole
    // balance and not what this one report earned.
    const auto count = [&](const std::string& stat, int value) {
        game.Save(base::Concat(R"({"challenge_sets": [{"challenge_set_id": 1, "user_data": {"stats": {")", stat,
            R"(": ")", value, R"("}}}]})"));
        return Patron(game.Play(), 1).Read("currency_current_amount"_sym, 0);
    };
    const std::string stat = errand();
    EXPECT_EQ(count(stat, 1499), 0);
    EXPECT_EQ(game.Play()["challenge_sets"_sym].Items()[0]["user_data"_sym]["stats"_sym][stat], Json("1499"));
    EXPECT_EQ(count(stat, 1500), 10);
    EXPECT_EQ(count(stat, 1501), 10); // once

    // Next week it begins anew. What was completed before is paid, once, if it is told on the first day.
    const auto another = [&stat](int number) { return stat.substr(0, stat.size() - 1) + std::to_string(number); };
    // `stat` goes on naming the old week's errand, while errand() asks again and gets the new one.
    // The old one was paid already and adds nothing; the second, told late for the first time,
    // adds 15.
    Pass(Patron(game.Play(), 1).Read("next_shop_reset"_sym, 0));
    EXPECT_EQ(count(stat, 1500), 10);
    EXPECT_EQ(count(another(2), 100), 25);
    EXPECT_EQ(count(another(2), 100), 25);
    EXPECT_EQ(count(errand(), 1500), 35);
    Pass(86'400);
    // A day later the old week is closed, so even an errand not yet paid brings nothing.
    EXPECT_EQ(count(another(3), 5), 35);

    const auto buy = [&](const char* item) {
        return game.Ask("purchasepatronshopitem", {{"patron_id", "1"}, {"shop_item_id", item}, {"count", "1"}});
    };
    EXPECT_EQ(buy("12")["okay"_sym], Json(false)); // not for strangers
    const Json bought = buy("11");
    EXPECT_EQ(bought["okay"_sym], Json(true));
    const Json& result = bought["results"_sym].Items()[0];
    EXPECT_EQ(result["loot_details"_sym].Items()[0]["chest_type_id"_sym], Json(1));
    EXPECT_EQ(result["actions"_sym].Items()[0]["count"_sym], Json(1));
    // One was bought and 4 remain, so the refusal below isn't for want of stock.
    EXPECT_EQ(Patron(bought, 1)["shop_items"_sym]["11"]["available_amount"_sym], Json(4));
    EXPECT_EQ(buy("11")["okay"_sym], Json(false)); // the purse is empty
    EXPECT_EQ(game.Play()["chests"_sym]["1"], Json(1));
}

}
