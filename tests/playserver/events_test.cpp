/*
 * Moves the server's clock through the weeks of events and checks what a player is shown, pays and
 * gets; the collection tests at the end do without the clock. Progress goes in as a client's save,
 * and the effects are read from the answer or from a new login. The tests start about ten days
 * into a cycle of 28, so 4 days lead to the second event and 18 to the next run of the first. A
 * save names the run it belongs to, so a late one can be told from a current one.
 */
#include "base/text.h"
#include "tests/playserver/client.h"

namespace playserver
{

// Two events take turns in four weeks; the tests begin ten days after the start of the first.
class Events : public PlayServerTest
{
protected:
    static constexpr std::int64_t day = 86'400;

    // Gives a copy, or an empty Json when the player doesn't see the event, so tests can ask
    // IsNothing.
    static Json Event(const Json& details, int id)
    {
        const Json* const found = FindRecord(details["event_details"_sym], "event_id"_sym, id);
        return found ? *found : Json();
    }
    static bool Begin(Client& game, int adventure)
    {
        return IsAccepted(
            game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", std::to_string(adventure)}}));
    }
    // The save names the area reached, one beyond the area finished: Finish(game, 55) reports 56.
    // It has to arrive before softreset, which ends the adventure and pays for it.
    static Json Finish(Client& game, int area)
    {
        game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", area + 1, "}]}"));
        return game.Ask("softreset", {{"game_instance_id", "1"}})["reset_details"_sym];
    }
    static Json Campaign(Client& game, int id)
    {
        const Json map = game.Ask("getcampaigndetails", {{"game_instance_id", "1"}});
        const Json* const found = FindRecord(map["campaigns"_sym], "campaign_id"_sym, id);
        return found ? *found : Json();
    }
    // The statistic of the emergence's first challenge.
    static std::string Stat(Client& game)
    {
        // The definitions follow the day: asked a day later, the first challenge counts another
        // statistic.
        const Json sets = game.Ask("getchallengesetdetails");
        const Json* const set = FindRecord(sets["defines"_sym]["challenge_set_defines"_sym], "id"_sym, 11);
        return (*set)["details"_sym]["challenges"_sym].Items()[0].Read("user_stat"_sym, std::string());
    }
    // Takes the event's id and run from the given details, so an old copy makes a late save. The
    // last_token_time of 5 is not taken over, as a test below shows: the server keeps its own
    // time.
    static void Save(Client& game, const Json& event, int tokens)
    {
        game.Save(base::Concat(R"({"events": [{"event_id": )", event["event_id"_sym].Write(), R"(, "event_instance": )",
            event["event_instance"_sym].Write(), R"(, "last_token_time": 5, "event_tokens": )", tokens, "}]}"));
    }
};

TEST_F(Events, TellWhenToAskAgain)
{
    Client game(port);
    // The ids are joined to one string, so a comparison notices an event that comes or goes; the
    // seconds are the server's own forecast.
    const auto events = [&] {
        std::string ids;
        const Json details = game.Play();
        for (const Json& event : details["event_details"_sym].Items())
            ids += event["event_id"_sym].Write();
        return std::pair(ids, details.Read("seconds_to_next_change"_sym, std::int64_t(0)));
    };
    std::string known = events().first;
    std::int32_t changes = 0;
    for (int i = 0; i < 28; ++i) {
        const std::int64_t left = events().second;
        // Zero would move the clock back by a second instead of on.
        ASSERT_GT(left, 0);
        Pass(left - 1);
        EXPECT_EQ(events().first, known);
        Pass(1);
        // exchange puts the new ids into known and returns the old ones. The right side only
        // refers to known and is read after that, so old and new are compared. An announced moment
        // may leave the ids as they are, which is why 8 changes in 28 rounds are enough.
        changes += std::exchange(known, events().first) != known ? 1 : 0;
    }
    EXPECT_GE(changes, 8);
}

TEST_F(Events, SellTheirChestsWhileTheyRun)
{
    Client game(port);
    game.Play();
    std::int64_t left = 0; // seconds, as the shop tells
    // Also raises left to the longest time remaining of any chest, which the steps below use to
    // stop one second before the sale ends.
    const auto sold = [&] {
        std::string ids;
        const Json shop = game.Ask("getshop")["shop_data"_sym];
        for (const Json& item : Items(shop["all_items"_sym]))
            if (item["type"_sym] == Json("chest"))
                left = std::max(left, item.Read("time_remaining"_sym, std::int64_t(0)));
        for (const Json& item : Items(shop["items"_sym]["chest"_sym]))
            if (item["type_id"_sym] == Json(11) || item["type_id"_sym] == Json(12))
                ids += item["type_id"_sym].Write();
        return ids;
    };
    Pass(4 * day); // Boot Fair has begun
    EXPECT_EQ(sold(), "") << "new players see no events";
    Finish(game, 55);
    EXPECT_EQ(sold(), "12");
    Pass(left - 1);
    EXPECT_EQ(sold(), "12");
    Pass(1);
    EXPECT_EQ(sold(), "11");
}

TEST_F(Events, ComeWithTokensAHeroAndYearsToOpen)
{
    Client game(port);
    Pass(4 * day); // Boot Fair has begun
    EXPECT_TRUE(Event(game.Play(), 1).IsNothing());
    Finish(game, 55);
    EXPECT_FALSE(Begin(game, 9101));
    EXPECT_TRUE(Campaign(game, 921).IsNothing());
    // Day 18 since the start: the first event has been back for some hours, so 13 whole days of
    // its 14 are left.
    Pass(14 * day);
    const Json event = Event(game.Play(), 1);
    EXPECT_EQ(event["active"_sym], Json(1));
    EXPECT_EQ(event["ends_in"_sym].To(std::int64_t(0)) / day, 13);
    EXPECT_EQ(event["user_data"_sym]["unlocked_years"_sym], Json(Json::List{2}));
    EXPECT_EQ(Campaign(game, 921)["available_adventure_ids"_sym], Json(Json::List{9101}));

    ASSERT_TRUE(Begin(game, 9101)); // the first is free
    EXPECT_EQ(Finish(game, 55)["rewards"_sym]["adventure_rewards"_sym]["ostvar_id"_sym], Json(1011));
    EXPECT_EQ(Event(game.Play(), 1)["completed_adventure_ids"_sym], Json(Json::List{9101}));
    EXPECT_FALSE(Begin(game, 9102));
    Save(game, event, 550);
    EXPECT_EQ(Event(game.Play(), 1)["user_data"_sym]["last_token_time"_sym], Json(start + 18 * day)); // none is due
    // The start and the chest below cost 500 together, so 50 of the 550 remain, too few for a
    // second chest.
    ASSERT_TRUE(Begin(game, 9102));
    const Json chests = game.Ask("buysoftcurrencychest", {{"chest_type_id", "11"}, {"count", "1"}});
    EXPECT_EQ(chests["actions"_sym].Items()[0]["count"_sym], Json(2)); // one came with Greta
    EXPECT_EQ(game.Ask("buysoftcurrencychest", {{"chest_type_id", "11"}, {"count", "1"}})["okay"_sym], Json(false));
    EXPECT_EQ(Event(game.Play(), 1)["user_data"_sym]["event_tokens"_sym], Json(50));

    // One earlier year is free.
    EXPECT_TRUE(Items(Event(game.Play(), 1)["next_year_unlock_cost"_sym]).empty());
    const Json opened = game.Ask("unlockeventyear", {{"event_id", "1"}, {"year", "1"}});
    EXPECT_EQ(opened["okay"_sym], Json(true));
    EXPECT_EQ(opened["unlocked_years"_sym], Json(Json::List{1, 2}));
    EXPECT_EQ(game.Ask("unlockeventyear", {{"event_id", "1"}, {"year", "1"}})["okay"_sym], Json(false));
    EXPECT_EQ(Items(Campaign(game, 921)["available_adventure_ids"_sym]).size(), 4u);

    // The next run begins with an empty pocket; a late save of this one doesn't fill it.
    Pass(28 * day);
    // The old details carry the old run's event_instance, so the 300 tokens are dropped. The
    // opened years stay open from run to run.
    Save(game, event, 300);
    const Json again = Event(game.Play(), 1);
    EXPECT_EQ(again["event_instance"_sym].To(0), event["event_instance"_sym].To(0) + 1);
    EXPECT_EQ(again["user_data"_sym]["event_tokens"_sym].To(0), 0);
    EXPECT_EQ(Items(again["user_data"_sym]["unlocked_years"_sym]).size(), 2u);
}

TEST_F(Events, AreMissedForThreeDaysByThoseWhoKnewThem)
{
    // A new Client with the same device logs into the same account; port is read at each call
    // because MakeAccount restarts the server.
    const auto isTold = [this] {
        const Json details = Client(port).Play();
        return std::ranges::any_of(Items(details["custom_notifications"_sym]),
            [](const Json& notice) { return notice["identifier"_sym] == Json("soup_week_over"); });
    };
    Client(port).Play();
    EXPECT_FALSE(isTold());
    Pass(4 * day); // it ended nine hours ago
    EXPECT_TRUE(isTold());
    // Now the end is three days and nine hours past, beyond the three days of the notice.
    Pass(3 * day);
    EXPECT_FALSE(isTold());

    // The restart sets the clock back to the start. After four days the event's end lies nine
    // hours before notices_from, so this player is not told.
    MakeAccount(base::Concat(R"({"notices_from": )", start + 4 * day, "}"));
    Pass(4 * day);
    EXPECT_FALSE(isTold());
}

// Each start costs 100 tokens.
TEST_F(Events, ArePlayedAgainByACoreAsLongAsThereAreTokens)
{
    Client game(port);
    Pass(18 * day);
    const Json event = Event(game.Play(), 1);
    Finish(game, 55);
    ASSERT_TRUE(Begin(game, 9101));
    Finish(game, 55);
    // 250 tokens: starting 9103 takes 100 and leaves 150. Of the three resets that the client
    // reports only one can be paid, which leaves 50.
    Save(game, event, 250);
    ASSERT_TRUE(Begin(game, 9103));
    Pass(3600);
    const Json answer = game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51,
        "offline_progress_details": {"did_resets": 3, "offline_time_simulated": 3000, "stop_reason": "tikkor_reset"}}]})");
    EXPECT_EQ((*FindRecord(answer["actions"_sym], "removed"_sym, 100))["event_id"_sym], Json(1));
    const Json* const chests = FindRecord(answer["actions"_sym], "chest_type_id"_sym, 11);
    ASSERT_TRUE(chests);
    const Json details = game.Play();
    // The action tells the new total of chests, not the number added.
    EXPECT_EQ((*chests)["count"_sym], details["chests"_sym]["11"]);
    EXPECT_EQ(Event(details, 1)["user_data"_sym]["event_tokens"_sym], Json(50));
}

TEST_F(Events, LeaveAFavorThatIsConverted)
{
    Client game(port);
    game.Play();
    Finish(game, 55);
    Pass(18 * day);
    ASSERT_TRUE(Begin(game, 9101));
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "stats": {"gold_gained": "1e12"}}]})");
    const auto convert = [&](const char* from, const char* to) {
        return game.Ask("convertresetcurrency", {{"converted_currency_id", from}, {"target_currency_id", to}});
    };
    Finish(game, 20); // 152
    // Logs in again at each call, so it shows the favor as the account has it now; the result is a
    // copy, as the answer ends with the call.
    const auto favor = [&](int id) { return *FindRecord(game.Play()["reset_currencies"_sym], "currency_id"_sym, id); };
    EXPECT_EQ(favor(21)["convert_data"_sym].Items()[0].Read("amount"_sym, 0), 152);
    EXPECT_EQ(Event(game.Play(), 1).Read("reset_currency"_sym, 0), 152);
    EXPECT_EQ(favor(21)["force_convert"_sym], Json(false));
    EXPECT_EQ(favor(21)["convert_end_time"_sym], Event(game.Play(), 1)["ends_in"_sym]);
    EXPECT_FALSE(favor(1).Has("convert_data"_sym));
    // This party is still out when the event ends. Until it has finished, the favor can't be
    // converted.
    ASSERT_TRUE(Begin(game, 9101));
    Pass(14 * day);
    EXPECT_EQ(favor(21)["force_convert"_sym], Json(false)) << "a party still walks for it";
    EXPECT_EQ(convert("21", "1")["okay"_sym], Json(false));
    Finish(game, 1);
    EXPECT_EQ(favor(21)["force_convert"_sym], Json(true));
    EXPECT_EQ(convert("1", "21")["okay"_sym], Json(false)); // wicks stay wicks
    EXPECT_EQ(convert("21", "1")["okay"_sym], Json(true));
    EXPECT_EQ(convert("21", "1")["okay"_sym], Json(false));
    EXPECT_EQ(favor(1).Read("current_amount"_sym, 0), 10 + 152); // the first adventure brought ten
    EXPECT_EQ(favor(21)["converted_currency"_sym].Items()[0]["earned"_sym]["1"].To(0), 152);
    EXPECT_EQ(game.Ask("resetresetupgrades", {{"reset_currency_id", "21"}})["okay"_sym], Json(false)); // nor comes back
    // The default of -1 makes a missing amount fail rather than pass as zero.
    EXPECT_EQ(favor(21).Read("current_amount"_sym, -1), 0);
}

TEST_F(Events, PayForTheChallengeOfTheDay)
{
    Client game(port);
    const auto today = [&game] {
        const Json answer = game.Ask("getchallengesetdetails");
        const Json* const set = FindRecord(answer["challenge_sets"_sym], "challenge_set_id"_sym, 11);
        return set ? (*set)["user_data"_sym]["random_challenges"_sym] : Json();
    };
    // Reports 500 for the given statistic and returns the gems in the account, a running total: 40
    // after the first day's challenge, 80 after the second's.
    const auto complete = [&game](const std::string& stat) {
        game.Save(base::Concat(
            R"({"challenge_sets": [{"challenge_set_id": 11, "user_data": {"stats": {")", stat, R"(": "500"}}}]})"));
        return game.Play()["stats"_sym]["corrupted_gems_earned"_sym].To(0);
    };
    game.Play();
    EXPECT_EQ(today(), Json(Json::List{1}));
    const std::string first = Stat(game);
    EXPECT_EQ(complete(first), 40);
    EXPECT_EQ(Event(game.Play(), 3)["user_data"_sym]["completed_quest_days"_sym], Json(Json::List{1}));
    Pass(day);
    EXPECT_EQ(today(), Json(Json::List{2}));
    EXPECT_EQ(complete(first), 40); // once
    EXPECT_EQ(complete(Stat(game)), 80); // each day counts anew
    Pass(13 * day);
    EXPECT_EQ(today(), Json(Json::List{3})); // the next time brings others
}

// The answer to a save gets lost, and the client goes on from the total that it knows.
TEST_F(Events, AddFoundGemsToThoseThatWereAwarded)
{
    Client game(port);
    const Json event = Event(game.Play(), 3);
    // Sends the client's own total, which knows nothing of awards. The server adds only what was
    // found since the last save: 4 at first, then an award of 40 makes 44, a total of 7 brings
    // three more, and 9 brings two more.
    const auto save = [&](int found, int points) {
        const Json answer
            = game.Save(base::Concat(R"({"stats": {"corrupted_gems_earned": )", found, R"(}, "events": [{"event_id": 3,
            "event_instance": )",
                event["event_instance"_sym].Write(), R"(, "event_gems_earned": )", found, R"(, "event_gems_owned": )",
                found, R"(}], "challenge_sets": [{"challenge_set_id": 11,
            "user_data": {"stats": {")",
                Stat(game), R"(": ")", points, R"("}}}]})"));
        const int owned = game.Play()["stats"_sym]["corrupted_gems_earned"_sym].To(0);
        const Json* told = nullptr;
        for (const Json& action : answer["actions"_sym].Items())
            if (action["action"_sym] == Json("corrupted_gems_data"))
                told = &action;
        EXPECT_EQ(told ? (*told)["owned"_sym].To(0) : -1, owned) << "the player couldn't spend them";
        return owned;
    };
    EXPECT_EQ(save(4, 0), 4);
    EXPECT_EQ(save(4, 500), 44);
    EXPECT_EQ(save(7, 500), 47);
    Pass(4 * day);
    ASSERT_TRUE(Event(game.Play(), 3).IsNothing());
    EXPECT_EQ(save(9, 0), 49); // found after the last save before the event's end
}

// The answer to a purchase gets lost, and the client still has the tokens that it cost.
TEST_F(Events, AddFoundTokensToWhatWasLeft)
{
    Client game(port);
    game.Play();
    Finish(game, 55);
    Pass(18 * day);
    const Json event = Event(game.Play(), 1);
    // left is what the client believes it has, found is the total it has picked up. Two chests
    // cost 500 and leave 100; the save still claims 610, but only the ten found since 600 are
    // added, and a repeated save adds nothing.
    const auto save = [&](int left, int found) {
        game.Save(base::Concat(R"({"events": [{"event_id": 1, "event_instance": )", event["event_instance"_sym].Write(),
            R"(, "event_tokens": )", left, R"(, "event_tokens_found": )", found, "}]}"));
        return Event(game.Play(), 1)["user_data"_sym]["event_tokens"_sym].To(0);
    };
    EXPECT_EQ(save(600, 600), 600);
    game.Ask("buysoftcurrencychest", {{"chest_type_id", "11"}, {"count", "2"}});
    EXPECT_EQ(save(610, 610), 110);
    EXPECT_EQ(save(610, 610), 110);
}

TEST_F(Events, BringTokensWhileThePlayerIsAway)
{
    Client game(port);
    game.Play();
    Finish(game, 55);
    const auto tokens = [&game] { return Event(game.Play(), 1)["user_data"_sym]["event_tokens"_sym].To(0); };
    Pass(18 * day);
    EXPECT_EQ(tokens(), 0); // nobody was on the road
    // From here on a party is out, which is what earns tokens during an absence.
    ASSERT_TRUE(Begin(game, 9002));
    // The empty save marks when the player was last there; the first login after the pause pays,
    // the second must not.
    const auto comeBack = [&](std::int64_t seconds) {
        game.Save("{}");
        Pass(seconds);
        tokens();
        return tokens(); // reading the account again brings nothing more
    };
    EXPECT_EQ(comeBack(60), 0);
    EXPECT_EQ(comeBack(8 * 3600), 96); // one in 5 minutes instead of 15 seconds
    // A new run has begun, so the 96 tokens of the old one are gone and not part of the 202.
    EXPECT_EQ(comeBack(28 * day), 202); // of the 17 hours since the event came back

    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 9,
        "offline_progress_details": {"offline_time_simulated": 28800, "offline_gold_gained": "12e6"}}]})");
    const auto told = [&game] {
        return game.Ask("getunseenofflineprogress", {{"game_instance_id", "1"}})["results"_sym]["event_tokens"_sym];
    };
    EXPECT_EQ(told(), *Json::Parse(R"({"1": 202})"));
    game.Ask("setseenofflineprogress", {{"game_instance_id", "1"}});
    EXPECT_TRUE(told().IsNothing());

    // The clock is a day ahead for a moment. That day isn't paid again.
    const int before = tokens();
    EXPECT_EQ(comeBack(day), before + 288);
    Pass(-day);
    tokens();
    // The clock is still half a day behind the time already paid for. The next full day runs half
    // a day beyond it, which brings 43200 / 300 = 144.
    EXPECT_EQ(comeBack(day / 2), before + 288);
    EXPECT_EQ(comeBack(day), before + 288 + 144);
}

class Collections : public PlayServerTest
{
};

TEST_F(Collections, PayForWhatWasDone)
{
    Client game(port);
    const auto quest = [](const Json& answer, int id) { return *FindRecord(answer["guidequest"_sym], "id"_sym, id); };
    EXPECT_EQ(quest(game.Play(), 1)["complete"_sym], Json(0));
    EXPECT_EQ(game.Ask("claimcollectionquestrewards", {{"collection_quest_id", "1"}})["okay"_sym], Json(false));
    // 120 kills count as 100, the quest's goal; area 26 reached means that area 25 is done, which
    // completes a second quest.
    const Json saved = game.Save(R"({"stats": {"monster_kills": 120}, "game_instances":
        [{"game_instance_id": 1, "highest_area": 26}]})");
    const Json& news = saved["actions"_sym].Items().back();
    EXPECT_EQ(news["action"_sym], Json("update_user_guide_quest"));
    EXPECT_EQ(quest(news, 1)["progress"_sym], Json(100));

    EXPECT_TRUE(IsAccepted(game.Ask("claimallcollectionquestrewards"))); // takes nothing away
    const Json claimed = game.Ask("claimcollectionquestrewards", {{"collection_quest_id", "-1"}});
    EXPECT_EQ(claimed["awarded_items"_sym]["loot_details"_sym].Items().size(), 2u); // gems, and a chest for area 25
    EXPECT_EQ(claimed["actions"_sym].Items()[0]["gems"_sym], Json(25));
    EXPECT_EQ(quest(claimed, 1)["rewards_claimed"_sym], Json(1));
    EXPECT_EQ(game.Ask("claimcollectionquestrewards", {{"collection_quest_id", "1"}})["okay"_sym], Json(false)); // once
    EXPECT_EQ(game.Play()["red_rubies"_sym], Json(25));

    const Json data = game.Ask("getcompletiondata", {{"level", "0"}})["data"_sym];
    EXPECT_GE(data["campaign"_sym]["901"]["a"_sym].Items().size(), 4u);
    // Monsters are bits in words of 64, lowest first: 2001 is in word 31 at bit 17, as 31 * 64 =
    // 1984. The operators below bind as (word >> (2001 % 64)) & 1.
    const std::int64_t word = data["monster"_sym].Items()[2001 / 64].To(std::int64_t(0));
    EXPECT_TRUE(word >> 2001 % 64 & 1);
    EXPECT_EQ(data["event"_sym]["1"]["y"_sym].Items()[1]["h"_sym], Json(1011));
    EXPECT_FALSE(data["event"_sym].Has("4"_sym)); // a mini event, whose heroes belong to others
    EXPECT_FALSE(IsAccepted(game.Ask("getnewdailyquests")));
}

TEST_F(Collections, KnowMonstersOfRoadsThatWereWalked)
{
    // Turns the words back into ids, in rising order, so the lists compared below are sorted.
    const auto seen = [](Client& game) {
        const Json data = game.Ask("getcompletiondata", {{"level", "0"}})["data"_sym];
        std::vector<int> ids;
        const std::span<const Json> words = data["monster"_sym].Items();
        for (int id = 0; id < int(words.size()) * 64; ++id)
            if (words[std::size_t(id / 64)].To(std::int64_t(0)) >> id % 64 & 1)
                ids.push_back(id);
        return ids;
    };
    Client game(port);
    game.Play();
    game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", "9001"}});
    EXPECT_EQ(seen(game), std::vector{2001}); // the others live further on, or elsewhere
    // One finished area of 9101 is enough to add 2002 and 2004, though the player's party isn't
    // there.
    game.Save(R"({"stats": {"highest_area_completed_ever_c9101": 1}})"); // on another road
    EXPECT_EQ(seen(game), (std::vector{2001, 2002, 2004}));
}

TEST_F(Collections, RememberTheBestOfEachCore)
{
    Client game(port);
    game.Play();
    game.Save(R"({"completion": {"tikkor": {"1": {"m": 2, "s": 1, "t": "30"}}}})");
    // Each value keeps its own best: m rises to 3, while s stays 1 and t stays 30 against the
    // smaller ones.
    game.Save(R"({"completion": {"tikkor": {"1": {"m": 3, "s": 0, "t": "0"}}}})"); // it began anew
    const Json data = game.Ask("getcompletiondata", {{"level", "0"}})["data"_sym];
    EXPECT_EQ(data["tikkor"_sym]["1"], *Json::Parse(R"({"m": 3, "s": 1, "t": "30"})"));
    EXPECT_EQ(data["misc"_sym]["stp"_sym].Items().size(), 3u);
}

}
