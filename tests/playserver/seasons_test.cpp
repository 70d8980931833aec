/*
 * Checks how the play server runs its seasons: quests and their points, levels, rewards, the pass,
 * favor and the change from one season to the next. Most tests make a client, let it play, save or
 * buy something, and then read the result from the actions in the answer or from the next full
 * account details. The fixture's helpers pick the season, the quest set or one action out of an
 * answer, so that the tests compare small pieces of it. Pass() moves the clock forwards or back,
 * which is how seasons end, return or turn out to have been seen too early. An account that needs
 * a history has to be made by Join() before its client first plays.
 */
#include "base/text.h"
#include "playserver/rounds.h"
#include "tests/playserver/client.h"

#include <fstream>

namespace playserver
{

// The tests begin in the second season, two and a half months after its start.
class Seasons : public PlayServerTest
{
protected:
    // In seconds, as Pass() takes them.
    static constexpr std::int64_t day = 86'400;

    // The first season of the list is the one that the client is to show: the running one, or
    // between two seasons the ended or the next one. Without seasons the result is an empty Json.
    static Json Season(const Json& answer)
    {
        const std::span<const Json> seasons = answer["season_details"_sym]["season_data"_sym].Items();
        return seasons.empty() ? Json() : seasons.front();
    }
    // What the account has done in set 26, the one set that these tests use. An empty Json if the
    // answer has no such set.
    static Json Quests(const Json& answer)
    {
        const Json* const set = FindRecord(answer["challenge_sets"_sym], "challenge_set_id"_sym, 26);
        return set ? (*set)["user_data"_sym] : Json();
    }
    // Saves as if a quest had been completed, by the counter that its definition names.
    static Json Complete(Client& game, std::initializer_list<int> quests)
    {
        // The definitions are asked for in each call, because the name of a daily quest's counter
        // does not stay the same from day to day.
        const Json answer = game.Ask("getchallengesetdetails");
        const Json* const set = FindRecord(answer["defines"_sym]["challenge_set_defines"_sym], "id"_sym, 26);
        std::string stats;
        for (const int id : quests) {
            // Each id has to be a quest of set 26, since the record is used without asking whether
            // it was found.
            const Json& quest = *FindRecord((*set)["details"_sym]["challenges"_sym], "challenge_id"_sym, id);
            // Write() keeps the quotes of the counter's name, so it can stand as a key. Two quests
            // give two entries with a comma between them, each counter at exactly its goal.
            stats += base::Concat(
                stats.empty() ? "" : ", ", quest["user_stat"_sym].Write(), ": ", quest["goal"_sym].Write());
        }
        return game.Save(
            base::Concat(R"({"challenge_sets": [{"challenge_set_id": 26, "user_data": {"stats": {)", stats, "}}}]}"));
    }
    // Finds the first action of that name, even if the answer has several. If there is none the
    // result is an empty Json, by which tests see that nothing happened.
    static Json Action(const Json& answer, std::string_view name)
    {
        for (const Json& action : answer["actions"_sym].Items())
            if (action["action"_sym].AsText() == name)
                return action;
        return {};
    }
    // An account that is in the second season, as if it had played.
    void Join(std::string_view record, std::string_view details = "")
    {
        // The record must carry the number of the round that runs at the start, or it would belong
        // to another run of the season. The number comes from the same table that the server's
        // content has.
        const Json season = *FindRecord(Read("content/tables/season.json"), "id"_sym, 6);
        // The record is the inside of an object without its braces, and the details have to begin
        // with a comma, as both are put into the text as they are.
        MakeAccount(base::Concat(R"({"season_details": [{"id": 6, "round": )",
            FindRound(season["when"_sym], start).number, ", ", record, "}]", details, "}"));
    }
    static bool Holds(const Json& list, int id)
    {
        return std::ranges::find(Items(list), Json(id)) != Items(list).end();
    }
};

TEST_F(Seasons, PayForQuestsInLevelsAndRewards)
{
    Client game(port);
    const Json quests = Quests(game.Play());
    EXPECT_EQ(quests["random_challenges"_sym].Items().size(), 3u);
    EXPECT_TRUE(Holds(quests["available_milestone_challenges"_sym], 1011));
    EXPECT_FALSE(Holds(quests["available_milestone_challenges"_sym], 1012)); // after the first
    EXPECT_TRUE(Holds(quests["available_seasonal_challenges"_sym], 2111)); // the eleventh week runs
    EXPECT_FALSE(Holds(quests["available_seasonal_challenges"_sym], 2121));
    EXPECT_EQ(quests["available_bonus_challenges"_sym], Json(Json::List{4041, 4042, 4043})); // the last weeks' own

    const auto buy = [&](const char* ids) { return game.Ask("purchaseseasonreward", {{"reward_ids", ids}}); };
    EXPECT_EQ(buy("[602]")["okay"_sym], Json(false)); // no level yet
    const Json saved = Complete(game, {1011, 2111}); // 45 and 25 points
    // This is the action of the first quest, which leaves the account at level 1. Only both quests
    // together reach the level 2 that is expected below.
    EXPECT_EQ(Action(saved, "season_earn_xp")["level_after"_sym], Json(1));
    EXPECT_TRUE(
        Holds(Action(saved, "update_available_milestone_challenges")["available_milestone_challenges"_sym], 1012));
    Json season = Season(game.Play());
    EXPECT_EQ(season["level"_sym], Json(2));
    EXPECT_EQ(season["level_xp"_sym], Json(40));
    EXPECT_EQ(season["currency"_sym], Json(70));
    EXPECT_EQ(season["reset_currency_user_data"_sym]["current_amount"_sym].To(0), 315); // 300 + 3%, + 2%
    EXPECT_EQ(season["challenge_history"_sym].Items().size(), 2u);

    // Chests and a buff; the third is for level 3.
    const Json bought = buy("[601, 602, 603]");
    // One request may succeed in part: two rewards are given and the third is answered with an
    // error message, without undoing the others.
    EXPECT_EQ(bought["purchase_result"_sym]["successful_purchase_ids"_sym], Json(Json::List{601, 602}));
    EXPECT_TRUE(bought["purchase_result"_sym].Has("error_msg"_sym));
    EXPECT_EQ(Action(bought, "update_chest_count")["count"_sym], Json(2));
    EXPECT_EQ(Action(bought, "season_spend_currency")["currency_after"_sym], Json(70)); // they cost nothing
    EXPECT_EQ(game.Ask("purchaseseasonreward", {{"reward_id", "601"}})["okay"_sym], Json(false)); // once
    season = Season(game.Ask("getseasondetails"));
    EXPECT_EQ(season["active_season_buffs"_sym], Json(Json::List{61}));
    EXPECT_EQ(season["reward_items_locked"_sym]["603"].Items().size(), 1u);
    EXPECT_EQ(game.Ask("redeembonusseasontokens", {{"season_id", "6"}, {"token_count", "1"}})["okay"_sym], Json(false));
}

// Their page tells what each brings in one place for all.
TEST_F(Seasons, PayTheSameForAllQuestsOfAPage)
{
    const Json sets = Read("content/tables/challenge_set.json");
    for (const Json& set : sets.Items())
        for (const base::Symbol page : {"seasonal"_sym, "milestone"_sym}) {
            // Collects the different values only, so equal points leave one entry however many
            // quests a page has. A set without quests on that page leaves none, which is fine as
            // well.
            std::set<int> points;
            for (const Json& quest : set["details"_sym]["challenges"_sym].Items())
                if (quest.Read(page, false))
                    points.insert(quest.Read("points"_sym, 0));
            EXPECT_LE(points.size(), 1u) << set["name"_sym].To<std::string>({}) << ", " << page.Text();
        }
}

TEST_F(Seasons, PayExperienceForBonusQuests)
{
    Client game(port);
    game.Play();
    // Whatever this parameter says, a quest's own times are counted from now. A quest that runs
    // has begun before, so its start is below 0 and its end above 0. A start in Unix time would be
    // positive.
    for (const char* const setsInUnixTime : {"0", "1"}) {
        const Json answer = game.Ask("getchallengesetdetails", {{"challenge_sets_no_deltas", setsInUnixTime}});
        const Json* const set = FindRecord(answer["defines"_sym]["challenge_set_defines"_sym], "id"_sym, 26);
        const Json& quest = *FindRecord((*set)["details"_sym]["challenges"_sym], "challenge_id"_sym, 4041);
        EXPECT_GT(quest.Read("end_seconds"_sym, 0), 0);
        EXPECT_LT(quest.Read("start_seconds"_sym, 0), 0);
    }
    const Json saved = Complete(game, {4041});
    EXPECT_EQ(Action(saved, "season_earn_xp")["xp_after"_sym], Json(40));
    const Json season = Season(game.Play());
    // In contrast to the other quests these bring no currency, but they do enter the history.
    EXPECT_EQ(season["currency"_sym].To(0), 0);
    EXPECT_EQ(season["challenge_history"_sym].Items().size(), 1u);
    EXPECT_TRUE(Holds(Quests(game.Play())["available_bonus_challenges"_sym], 4041)); // shown as completed
}

// The pass opens its rewards at levels that are reached already.
TEST_F(Seasons, SellTheirPassOnce)
{
    Client game(port);
    game.Play();
    const auto buy = [&game] { return game.Ask("purchaseseasonreward", {{"reward_id", "621"}}); };
    EXPECT_EQ(buy()["okay"_sym], Json(false));
    const Json locks = Season(game.Ask("getseasondetails"))["reward_items_locked"_sym];
    // A reward can be locked for several reasons; the missing pass is the last in the list.
    EXPECT_EQ(locks["621"].Items().back(), Json("season_item_locked_pass"));

    const auto purchase
        = [&game](const char* pack) { return game.Ask("purchasefreepremiumitem", {{"premium_item_id", pack}}); };
    EXPECT_EQ(Action(purchase("106"), "enable_season_pass")["season_id"_sym], Json(6));
    // The second purchase is answered, but without the action, as the pass is there already.
    EXPECT_TRUE(Action(purchase("106"), "enable_season_pass").IsNothing());
    EXPECT_EQ(Season(game.Ask("getseasondetails"))["has_season_pass"_sym], Json(1));
    // The same reward that was refused above. Nothing was earned in between, so the pass alone has
    // opened it.
    EXPECT_EQ(buy()["okay"_sym], Json(true));

    // Another season has another pass. When this one comes again, so does its pass.
    constexpr std::int64_t season = 91 * 86'400;
    // 91 days lead to the same point of the other season, and twice 91 to the next round of this
    // one. The pass therefore has to be kept by round and not just by the season's id.
    Pass(season);
    EXPECT_TRUE(Action(purchase("106"), "enable_season_pass").IsNothing());
    Pass(season);
    EXPECT_EQ(Action(purchase("106"), "enable_season_pass")["season_id"_sym], Json(6));
}

// A game that stays open over midnight goes on sending the counters of the day before, and may tell late of a quest
// that it has completed.
TEST_F(Seasons, PayForAQuestOnEachOfItsDays)
{
    Client game(port);
    // The experience after the save, or 0 if the save completed nothing new. Each quest pays 20
    // here, so the expected values 20, 40 and 60 count the quests paid so far.
    const auto xp = [&](const Json& answer) { return Action(answer, "season_earn_xp")["xp_after"_sym].To(0); };
    const Json quests = Quests(game.Play())["random_challenges"_sym];
    const int quest = quests.Items()[0].To(0), other = quests.Items()[1].To(0);
    EXPECT_EQ(xp(Complete(game, {quest})), 20);
    EXPECT_EQ(xp(Complete(game, {quest})), 0); // once a day
    // A copy of the first day's counters, which the test sends again on later days. It holds one
    // entry, that of the completed quest.
    Json stats = Quests(game.Play())["stats"_sym];
    ASSERT_EQ(Entries(stats).Count(), 1u);
    const auto saveYesterdays = [&] {
        return xp(game.Save(base::Concat(
            R"({"challenge_sets": [{"challenge_set_id": 26, "user_data": {"stats": )", stats.Write(), "}}]}")));
    };
    const auto& [done, value] = *Entries(stats).begin();
    std::string stat(done.Text());
    // The counter's name contains the quest's id, which has four digits. Exchanging it gives the
    // name that the other quest's counter had on the same day.
    stat.replace(stat.find(std::to_string(quest)), 4, std::to_string(other));
    Pass(day);
    // The quest was paid on its own day, so its old counter must not pay again under the new date.
    EXPECT_EQ(saveYesterdays(), 0);
    At(stats, stat) = 1e9;
    // The other quest was not paid yesterday. Its counter arrives a day late and still pays, but
    // only once.
    EXPECT_EQ(saveYesterdays(), 40);
    EXPECT_EQ(saveYesterdays(), 0);
    // The first quest can be completed anew today, by today's counter, although yesterday's was
    // paid.
    EXPECT_EQ(xp(Complete(game, {quest})), 60);
    Pass(day);
    At(stats, stat) = 2e9;
    // The value has grown, so the save does bring something new, but the counter is now two days
    // old.
    EXPECT_EQ(saveYesterdays(), 0); // too late
}

TEST_F(Seasons, OfferOtherQuestsOnceADay)
{
    Client game(port);
    const Json before = Quests(game.Play())["random_challenges"_sym];
    const auto replace = [&](const char* slot) { return game.Ask("replaceseasondaily", {{"slot_id", slot}}); };
    // Slots are counted from 0, so this replaces the second quest and leaves the first as it was.
    const Json replaced = replace("1");
    EXPECT_EQ(replaced["okay"_sym], Json(true));
    EXPECT_EQ(replaced["random_challenges"_sym].Items()[0], before.Items()[0]);
    EXPECT_NE(replaced["random_challenges"_sym].Items()[1], before.Items()[1]);
    EXPECT_EQ(replaced["daily_quests_replaced"_sym], Json(Json::List{false, true, false}));
    // The slot has had its exchange for today, and a slot 7 does not exist among three quests.
    EXPECT_EQ(replace("1")["okay"_sym], Json(false));
    EXPECT_EQ(replace("7")["okay"_sym], Json(false));
    Pass(day);
    EXPECT_EQ(Season(game.Play())["daily_quests_replaced"_sym], Json(Json::List{false, false, false}));
    EXPECT_EQ(replace("1")["okay"_sym], Json(true));
}

// For some days the clock was a year ahead, where the same season runs again.
TEST_F(Seasons, OutliveAWrongClock)
{
    const auto event = [](const Json& details) { return *FindRecord(details["event_details"_sym], "event_id"_sym, 3); };
    // Leaves traces in everything that depends on time: quests, the tokens of an event and the
    // claim of the free item.
    const auto play = [&](Client& game, std::initializer_list<int> quests, int tokens) {
        game.Play();
        Complete(game, quests);
        // Tokens count for one run of the event, so the save has to name the run that the server
        // tells at this moment.
        const std::string round = event(game.Play())["event_instance"_sym].Write();
        game.Save(base::Concat(
            R"({"events": [{"event_id": 3, "event_instance": )", round, R"(, "event_tokens": )", tokens, "}]}"));
        EXPECT_TRUE(IsAccepted(game.Ask("claimfreeitem", {{"free_item_id", "1"}})));
    };
    Client game(port);
    play(game, {1011, 2111}, 70);
    const Json before = game.Play();
    EXPECT_EQ(Season(before)["currency"_sym], Json(70));
    // 364 days are two rounds of 182, so the same season is at the same point again and could be
    // taken for the present one.
    Pass(364 * day);
    play(game, {1011}, 5);
    Pass(-364 * day);
    const Json after = game.Play();
    // What was earned in the later round must neither replace nor add to the present one: the
    // values are those from before the journey, with both quests and the 70 tokens.
    for (const char* const key : {"level", "level_xp", "currency", "challenge_history"})
        EXPECT_EQ(Season(after)[key].Write(), Season(before)[key].Write()) << key;
    EXPECT_EQ(Quests(after), Quests(before));
    EXPECT_EQ(event(after)["user_data"_sym], event(before)["user_data"_sym]);
    EXPECT_EQ(after["time_to_free_claim"_sym], Json(0)); // not a year
}

// Somebody looks into the future again and again.
TEST_F(Seasons, OutliveManyWrongClocks)
{
    Join(R"("level": 20, "has_season_pass": 1)");
    Client game(port);
    // Each journey goes a year further than the last, so the server meets a new round of the
    // season every time. Those rounds must not push the present one out of the account.
    for (std::int64_t years = 1; years <= 20; ++years) {
        Pass(years * 364 * day);
        game.Play();
        Pass(-years * 364 * day);
        const Json season = Season(game.Play());
        ASSERT_EQ(season["level"_sym], Json(20)) << "after " << years << " times";
        ASSERT_EQ(season["has_season_pass"_sym], Json(1));
    }
}

TEST_F(Seasons, MayLeaveAGap)
{
    const std::filesystem::path tables = folder / "content/tables";
    // Removes a link or an empty directory but fails on a full one, so the common tables stay
    // untouched. The copy that takes its place can be changed for this test.
    std::filesystem::remove(tables);
    std::filesystem::copy("content/tables", tables, std::filesystem::copy_options::recursive);
    // The season now lasts one day of each 182, so the test begins in a gap. The file is closed at
    // the end of this statement, before the restarted server reads it.
    std::ofstream(tables / "season.json") << R"([{"id": 6, "when": {"every": 182, "from": 91, "days": 1}}])";
    Restart();
    Client game(port);
    game.Play();
    const Json details = game.Ask("getseasondetails")["season_details"_sym];
    // No season runs, which the id -1 tells. Requests that need a running season have to be
    // refused, while saves are still accepted.
    EXPECT_EQ(details["current_season_id"_sym], Json(-1));
    EXPECT_EQ(details["preview_season_id"_sym], Json(6));
    EXPECT_EQ(game.Ask("purchaseseasonreward", {{"reward_ids", "[601]"}})["okay"_sym], Json(false));
    EXPECT_EQ(game.Ask("replaceseasondaily", {{"slot_id", "0"}})["okay"_sym], Json(false));
    EXPECT_EQ(game.Ask("redeembonusseasontokens", {{"season_id", "6"}, {"token_count", "1"}})["okay"_sym], Json(false));
    EXPECT_TRUE(IsAccepted(Complete(game, {1011}))); // its quests may end later
    EXPECT_TRUE(IsAccepted(game.Save(R"({"season_data": [{"seen_start_notif": 1}]})")));
}

// Between two seasons a client shows the one that has ended, then the next one. At its start forgotten rewards are
// paid.
TEST_F(Seasons, PayWhatWasNotClaimed)
{
    Join(R"("level": 31, "currency": 5, "bonus_tokens": 200)");
    Client game(port);
    game.Play();
    // A field that is missing gives 0, which differs from the -1 that the server sends for no
    // season.
    const auto phase = [&](const char* name) {
        return game.Ask("getseasondetails")["season_details"_sym][name].To<std::int64_t>(0);
    };
    EXPECT_EQ(phase("current_season_id"), 6);
    Pass(15 * day);
    EXPECT_EQ(phase("current_season_id"), -1);
    EXPECT_EQ(phase("postview_season_id"), 6);
    // The ended season is still the first in the list, and its rewards can be bought for as long
    // as it is shown.
    EXPECT_EQ(Season(game.Play())["level"_sym], Json(31));
    EXPECT_EQ(game.Ask("purchaseseasonreward", {{"reward_id", "603"}})["okay"_sym], Json(true)); // 50 gems
    Pass(2 * day);
    EXPECT_EQ(phase("postview_season_id"), -1);
    EXPECT_EQ(phase("preview_season_id"), 5);
    const Json next = Season(game.Play());
    EXPECT_EQ(next["reward_items_locked"_sym]["501"].Items().size(), 1u); // nothing to claim yet
    EXPECT_GT(next["time_to_start"_sym].To(0), 0);
    // Just the gems of the reward bought above. The forgotten rewards are not paid before the next
    // season starts.
    EXPECT_EQ(game.Play()["red_rubies"_sym], Json(50));

    Pass(day);
    const Json after = game.Play();
    EXPECT_EQ(after["season_details"_sym]["current_season_id"_sym], Json(5));
    // The 50 gems from before and the 150 of a level make exactly 200, so the check passes only if
    // something more was paid.
    EXPECT_GT(after["red_rubies"_sym].To(0), 200); // 150 of a level, and 30 of some tokens
    EXPECT_GT(after["chests"_sym]["1"].To(0), 7);
    EXPECT_TRUE(Items(after["unlocked_hero_skins"_sym]).empty()); // that is for the pass
    // Playing again must not pay the forgotten rewards a second time.
    const Json again = game.Play();
    for (const char* const key : {"red_rubies", "chests", "buffs"})
        EXPECT_EQ(again[key], after[key]) << key;
}

TEST_F(Seasons, GiveGemsForWhatIsThere)
{
    Join(R"("level": 30, "has_season_pass": 1)", R"(, "unlocked_hero_skins": [1], "familiars": [{"familiar_id": 3}],
        "clickskins": [{"click_skin_id": 2}], "tikkor_saves": {"3": {"core_id": 3}})");
    Client game(port);
    const Json warnings = Season(game.Play())["reward_item_warnings"_sym];
    // Rewards whose things the account has from the start, with the gems that are given instead.
    // They add up to 250 + 450 + 60 + 600 = 1360.
    const std::pair<const char*, int> rewards[] = {{"628", 250}, {"631", 450}, {"624", 60}, {"633", 600}};
    int sum = 0;
    for (const auto& [id, gems] : rewards) {
        EXPECT_EQ(warnings[id], Json(Json::List{"season_reward_owned"})) << id;
        const Json loot
            = game.Ask("purchaseseasonreward", {{"reward_id", id}})["purchase_result"_sym]["loot_details"_sym];
        EXPECT_EQ(Items(loot).at(0)["award_gems"_sym], Json(gems)) << id;
        sum += gems;
    }
    // A reward that the account does not have yet comes without a warning.
    EXPECT_TRUE(Items(warnings["621"]).empty());
    const Json details = game.Play();
    EXPECT_EQ(details["red_rubies"_sym], Json(sum));
    // The skin must not be entered a second time.
    EXPECT_EQ(details["unlocked_hero_skins"_sym], Json(Json::List{1}));
}

TEST_F(Seasons, AddToTheirFavorByLevel)
{
    Join(R"("level": 20)", R"(, "reset_currencies": [{"currency_id": 32, "current_amount": 200}])");
    Client game(port);
    const auto favor
        = [](const Json& details) { return *FindRecord(details["reset_currencies"_sym], "currency_id"_sym, 32); };
    const auto convert = [&game] {
        return game.Ask("convertresetcurrency", {{"converted_currency_id", "32"}, {"target_currency_id", "-1"}});
    };
    // Level 20 gives 0.2, one percent for each level. For 200 favor that is 40 more, hence the 240
    // below.
    EXPECT_EQ(favor(game.Play()).Read("convert_multiplier"_sym, 0.0), 0.2);
    EXPECT_EQ(convert()["okay"_sym], Json(false)); // it still grows
    // By now the season is over, so its favor no longer grows and may be converted.
    Pass(30 * day);
    EXPECT_EQ(Items(favor(game.Play())["convert_data"_sym]).at(0)["amount"_sym].To(0), 240);
    convert();
    EXPECT_EQ(
        FindRecord(game.Play()["reset_currencies"_sym], "currency_id"_sym, 1)->Read("current_amount"_sym, 0), 240);
}

TEST_F(Seasons, ConvertForgottenFavorByTheLevelThatItHad)
{
    Join(R"("level": 20)", R"(, "reset_currencies": [{"currency_id": 32, "current_amount": 200}])");
    Client game(port);
    game.Play();
    // The favor of the season and the currency into which it is converted, in this order. Each
    // call plays anew, which is when the server converts what was forgotten.
    const auto purses = [&] {
        const Json all = game.Play()["reset_currencies"_sym];
        const auto amount
            = [&](int id) { return FindRecord(all, "currency_id"_sym, id)->Read("current_amount"_sym, 0); };
        return std::pair(amount(32), amount(1));
    };
    // A whole round later the same season runs again, with a level of its own. The old favor still
    // has to be converted by level 20.
    Pass(182 * day);
    EXPECT_EQ(purses(), std::pair(0, 240));
    Pass(-182 * day); // the clock was wrong
    // Back in the old round the conversion is undone on both sides: the favor returns and the 240
    // are gone.
    EXPECT_EQ(purses(), std::pair(200, 0));
    Pass(182 * day); // the season really ends
    // The second conversion gives 240 again and not 480, as nothing of the first one has remained.
    EXPECT_EQ(purses(), std::pair(0, 240));
}

TEST_F(Seasons, KeepTheirFavorWhenTheClockIsBehind)
{
    Join(R"("level": 20)", R"(, "reset_currencies": [{"currency_id": 32, "current_amount": 200}])");
    Client game(port);
    const auto favor = [&](int id) {
        return FindRecord(game.Play()["reset_currencies"_sym], "currency_id"_sym, id)->Read("current_amount"_sym, 0);
    };
    game.Play();
    game.Save("{}");
    // Now the clock shows the round before the one that the favor belongs to. A different round
    // alone must not cause a conversion; only a later one may.
    Pass(-182 * day);
    for (int i = 0; i < 2; ++i) { // the game reads its account again after a pause
        EXPECT_EQ(favor(32), 200);
        // Saving in the wrong time must not bind the favor to that earlier round.
        game.Save("{}");
    }
    Pass(182 * day);
    EXPECT_EQ(favor(32), 200);
    EXPECT_EQ(favor(32), 200);
    Pass(182 * day);
    EXPECT_EQ(favor(32), 0);
    EXPECT_EQ(favor(1), 240);
}

// The answer to a party's save got lost: whoever names the report hears of the quest that it completed.
TEST_F(Seasons, TellAgainWhatAPartyHasEarned)
{
    Client game(port);
    game.Play();
    // Kept in a variable, because the quest below is a reference into it.
    const Json sets = game.Ask("getchallengesetdetails")["defines"_sym]["challenge_set_defines"_sym];
    const Json& quest
        = *FindRecord((*FindRecord(sets, "id"_sym, 26))["details"_sym]["challenges"_sym], "challenge_id"_sym, 1011);
    // The party's part of the save carries the quest's counter, and the run number 5 is what the
    // client names later to ask about this report.
    const Json first = game.Save(base::Concat(
        R"({"game_instances": [{"game_instance_id": 1, "offline_progress_details": {"run_number": 5}, "account_part":
            {"challenges": {)",
        quest["user_stat"_sym].Write(), R"(: {"func": 1, "value": )", quest["goal"_sym].Write(), "}}}}]}"));
    const Json earned = Action(first, "season_earn_xp");
    EXPECT_GT(earned["xp_after"_sym].To(0), 0);
    // The whole action is the same, including the experience after it, so the quest is told again
    // but not paid again.
    EXPECT_EQ(Action(game.Save(R"({"open_reports": [5]})"), "season_earn_xp"), earned);
}

// A party in the background has beaten 70 bosses, and the quest asked for 20.
TEST_F(Seasons, CountAllBossesForLastingQuests)
{
    Client game(port);
    game.Play();
    const Json sets = game.Ask("getchallengesetdetails")["defines"_sym]["challenge_set_defines"_sym];
    // The name without quotes, as it serves for a lookup too. The saves below put the quotes
    // around it themselves.
    const auto statOf = [&](int quest) {
        const Json& all = (*FindRecord(sets, "id"_sym, 26))["details"_sym]["challenges"_sym];
        return (*FindRecord(all, "challenge_id"_sym, quest))["user_stat"_sym].To<std::string>({});
    };
    const auto counted
        = [&](int quest) { return Quests(game.Play())["stats"_sym][std::string_view(statOf(quest))].To(0); };
    // The party reports its bosses under the counter of quest 1031 in each case; what is returned
    // is the counter of the quest that follows it.
    const auto nextAfter = [&](int bosses) {
        game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "account_part": {"challenges": {")",
            statOf(1031), R"(": {"func": 1, "value": )", bosses, "}}}}]}"));
        return counted(1032);
    };
    // 20 of the 70 bosses complete the first quest and the other 50 go on to the next.
    EXPECT_EQ(nextAfter(70), 50);
    // The party had begun to count before the quest was completed. By now the game has forgotten that quest.
    game.Save(base::Concat(
        R"({"challenge_sets": [{"challenge_set_id": 26, "user_data": {"stats": {")", statOf(1032), R"(": 50}}}]})"));
    EXPECT_EQ(counted(1031), 20); // by which it knows that the quest is completed
    // The first quest is full at 20, so all 15 bosses go to the next one: 50 + 15 = 65.
    EXPECT_EQ(nextAfter(15), 65);
}

TEST_F(Seasons, GiveOneBoost)
{
    Join(R"("level": 4, "level_xp": 30)", R"(, "reset_currencies": [{"currency_id": 32, "current_amount": 200}])");
    Client game(port);
    // The id of the boost on offer, or 0 when there is none, as after its purchase.
    const auto boost = [&] {
        return game.Ask("getseasondetails")["season_details"_sym]["season_rewards_tier_premium_item_id"_sym].To(0);
    };
    game.Play();
    ASSERT_GT(boost(), 0);
    const Parameters pack = {{"premium_item_id", std::to_string(boost())}};
    const Json bought = game.Ask("purchasefreepremiumitem", pack);
    // Two levels up from 4, while the 30 experience within the level stay.
    EXPECT_EQ(Action(bought, "season_earn_xp")["level_after"_sym], Json(6));
    EXPECT_EQ(Action(bought, "season_earn_xp")["xp_after"_sym], Json(30));
    const Json favor = Action(bought, "season_earn_favor");
    EXPECT_EQ(favor["favor_after"_sym].To(0), 220);
    const Json& converted = favor["reset_currency_user_data"_sym]["convert_data"_sym].Items().front();
    // 220 * 1.06 = 233.2, of which the whole part counts.
    EXPECT_EQ(converted["amount"_sym].To(0), 233); // 6 % more at level 6
    // Taken from the request, because boost() gives 0 once the boost is bought.
    const std::int64_t id = std::stoi(pack.begin()->second);
    EXPECT_EQ(
        (*FindRecord(bought["package_deals"_sym], "item_id"_sym, id))["bonus_status"_sym], Json(-1)); // it has none
    EXPECT_EQ(boost(), 0);
    EXPECT_EQ(game.Ask("purchasefreepremiumitem", pack)["okay"_sym], Json(false));
    // Leads into the next season, which offers a boost of its own.
    Pass(30 * day);
    game.Play();
    EXPECT_GT(boost(), 0);
}

TEST_F(Seasons, FollowEachOther)
{
    Client game(port);
    game.Play();
    Complete(game, {1011});
    Pass(30 * day);
    const Json details = game.Play();
    EXPECT_EQ(Season(details)["id"_sym], Json(5));
    // The level is counted anew for each season and begins at 1.
    EXPECT_EQ(Season(details)["level"_sym], Json(1));
    const Json& favor = *FindRecord(details["reset_currencies"_sym], "currency_id"_sym, 32);
    EXPECT_EQ(favor["force_convert"_sym], Json(true));
    EXPECT_EQ(
        game.Ask("convertresetcurrency", {{"converted_currency_id", "32"}, {"target_currency_id", "-1"}})["okay"_sym],
        Json(true));
    // The quest has raised the favor from 300 to 309, and level 1 adds one percent: 312.09, cut to
    // 312.
    EXPECT_EQ(
        FindRecord(game.Play()["reset_currencies"_sym], "currency_id"_sym, 1)->Read("current_amount"_sym, 0), 312);
    EXPECT_EQ(details["chests"_sym]["1"], Json(2)); // of the first level
    Pass(91 * day); // the season with that number begins anew
    EXPECT_EQ(Season(game.Play())["currency"_sym].To(0), 0);
}

}
