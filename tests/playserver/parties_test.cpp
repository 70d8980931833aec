/*
 * Plays against a running server through client calls and checks how adventures begin, end and
 * pay, how parties and their heroes fare, how line-ups are numbered, and how gold turns into
 * currency. A run has a fixed order: a save raises the highest area, a soft reset ends the
 * adventure and pays, and then another objective can be set. Several tests stop the server, edit
 * the account in 1.json and start it again, to see how it reads what was stored.
 */
#include "base/text.h"
#include "playserver/adventures.h"
#include "tests/playserver/client.h"

#include <fstream>

using testing::AllOf;
using testing::Contains;
using testing::Not;

namespace playserver
{

class Adventure : public PlayServerTest
{
protected:
    // `count` is the number of resets the client has counted so far, 0 for the first. A call that
    // repeats an old number is answered without a second reset, so a test with several resets has
    // to pass 0, 1, 2 in turn.
    Json Reset(Client& game, int count)
    {
        return game.Ask(
            "softreset", {{"game_instance_id", "1"}, {"reset_number", std::to_string(count)}, {"manual_reset", "1"}});
    }
    // Speaks for party 1 without a patron. It is refused while a different adventure is running,
    // so a reset has to come first.
    Json Begin(Client& game, int adventure)
    {
        return game.Ask("setcurrentobjective",
            {{"game_instance_id", "1"}, {"adventure_id", std::to_string(adventure)}, {"patron_id", "0"},
                {"patron_tier", "0"}});
    }
    static bool Opens(const Json& resetDetails, int adventure)
    {
        const Json::List& opened = Items(resetDetails["unlocks"_sym]["adventures_unlocked"_sym]);
        return std::ranges::find(opened, Json(adventure)) != opened.end();
    }
};

// Later adventures bring further parties, which play beside the first.
TEST_F(Adventure, BringsAnotherParty)
{
    Client game(port);
    EXPECT_EQ(game.Play()["unlock_instance_campaign"_sym], Json(23));
    // An area is finished when the next one is reached, so a goal of 50 takes a highest area of
    // 51.
    const std::string played = R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51}]})";
    // Each round ends the running adventure and begins `next`. The comparison gives the reset
    // number: 0 when 9001 ends, 1 when 9002 does. That leaves 9401 running for the reset with
    // number 2.
    for (const int next : {9002, 9401}) {
        ASSERT_TRUE(IsAccepted(game.Save(played)));
        ASSERT_TRUE(IsAccepted(Reset(game, next == 9401)));
        ASSERT_TRUE(IsAccepted(Begin(game, next)));
    }
    ASSERT_TRUE(IsAccepted(game.Save(played)));
    const Json details = Reset(game, 2)["reset_details"_sym];
    const Json& rewards = details["rewards"_sym]["adventure_rewards"_sym];
    EXPECT_EQ(rewards["game_instance"_sym].Write(), R"({"2":1})");
    EXPECT_EQ(rewards["tikkor_core"_sym].Write(), R"({"1":1})");

    const Json account = game.Play();
    const Json::List& parties = Items(account["game_instances"_sym]);
    ASSERT_EQ(parties.size(), 2u);
    EXPECT_TRUE(account["tikkor_saves"_sym].Has("1"_sym));
    EXPECT_FALSE(Items(account["tiles"_sym]).empty()); // its first pieces
    EXPECT_EQ(parties[1]["current_adventure_id"_sym], Json(-1));

    // The first party has all heroes of the seats before Bodo's. The second one begins with him, and with gold, since
    // he could hire nobody for days otherwise.
    ASSERT_TRUE(IsAccepted(Begin(game, 9003)));
    constexpr std::int64_t seatOfBodo = 6;
    const Json defined = Read("content/tables/hero.json");
    // A hero whose record names no seat reads as 6, fails the comparison and stays out.
    Json::List heroes;
    for (const Json& hero : Items(defined))
        if (hero.Read("seat_id"_sym, seatOfBodo) < seatOfBodo)
            heroes.push_back(Json::Dictionary{
                {"hero_id"_sym, hero["id"_sym]}, {"level"_sym, Json(1)}, {"game_instance_id"_sym, Json(1)}});
    ASSERT_TRUE(IsAccepted(game.Save(Json(Json::Dictionary{{"heroes"_sym, Json(std::move(heroes))}}).Write())));
    // Written out, because Begin speaks for party 1 alone. The save above has to come first: with
    // the other heroes in party 1, only 1006 is left for this formation.
    ASSERT_TRUE(IsAccepted(game.Ask("setcurrentobjective",
        {{"game_instance_id", "2"}, {"adventure_id", "9002"}, {"patron_id", "0"}, {"patron_tier", "0"}})));
    const Json second = game.Play()["game_instances"_sym].Items()[1];
    EXPECT_EQ(second["formation"_sym], Json(Json::List{1006}));
    EXPECT_EQ(second["gold"_sym], Json("3000000"));

    // The first party takes him back, and only its save tells: the call that moves heroes got lost.
    ASSERT_TRUE(IsAccepted(game.Save(R"({"heroes": [{"hero_id": 1006, "game_instance_id": 1}]})")));
    // His place stays in the list as -1, so a save that names a hero for one party takes him out
    // of the other.
    EXPECT_EQ(game.Play()["game_instances"_sym].Items()[1]["formation"_sym], Json(Json::List{-1}));
}

TEST_F(Adventure, EndsWithItsRewardsAndOpensTheNext)
{
    Client game(port);
    game.Play();
    EXPECT_FALSE(IsAccepted(Begin(game, 9002))); // one at a time
    EXPECT_TRUE(IsAccepted(Begin(game, 9001))); // the first answer was damaged, and the map is still open
    // The payment follows from `gold_gained`: 1e9 gives 16. The 7e8 still held doesn't count.
    // Level and upgrade are there for the reset to take away.
    const std::string played
        = R"({"heroes": [{"hero_id": 1001, "level": 170, "upgrades": [4001], "game_instance_id": 1}],
        "game_instances": [{"game_instance_id": 1, "highest_area": 51, "gold": "7e8", "stats": {"gold_gained": "1e9", "this_reset_monster_kills": 400}}]})";
    ASSERT_TRUE(IsAccepted(game.Save(played)));

    const Json answer = Reset(game, 0);
    ASSERT_TRUE(IsAccepted(answer));
    EXPECT_EQ(answer["new_resets_number"_sym], Json(1));
    const Json& details = answer["reset_details"_sym];
    EXPECT_EQ(details["objective_completed"_sym], Json(true));
    EXPECT_EQ(details["rewards"_sym].Read("reset_currency"_sym, 0), 16);
    EXPECT_EQ(details["rewards"_sym]["adventure_rewards"_sym]["red_rubies"_sym], Json(250));
    EXPECT_EQ(details["rewards"_sym]["adventure_rewards"_sym].Read("amount"_sym, 0), 10); // wicks for the objective
    EXPECT_TRUE(Opens(details, 9002));
    EXPECT_EQ(details["unlocks"_sym]["campaigns_unlocked"_sym], Json(Json::List()));
    EXPECT_THAT(Items(details["unlocks"_sym]["locations_unlocked"_sym]),
        AllOf(Contains(Json(2)), Not(Contains(Json(1))), Not(Contains(Json(11))))); // 1 was open, 11 isn't yet

    // The answer got lost, and the save from before comes late.
    EXPECT_EQ(game.Again(), answer);
    // A new call with the old number 0 doesn't reset again: the count stays at 1, as does `resets`
    // in the account below.
    EXPECT_EQ(Reset(game, 0)["new_resets_number"_sym], Json(1));
    EXPECT_TRUE(IsAccepted(game.Save(played)));

    // The result of the last reset comes with each map until the client reports that it has seen
    // it.
    const Json map = game.Ask("getcampaigndetails", {{"game_instance_id", "1"}});
    EXPECT_TRUE(map.Has("reset_details"_sym));
    const Json* campaign = FindRecord(map["campaigns"_sym], "campaign_id"_sym, 901);
    ASSERT_TRUE(campaign);
    EXPECT_EQ((*campaign)["completed_adventure_ids"_sym], Json(Json::List{9001}));
    EXPECT_TRUE(IsAccepted(game.Ask("seenresetdetails")));
    EXPECT_FALSE(game.Ask("getcampaigndetails", {{"game_instance_id", "1"}}).Has("reset_details"_sym));

    ASSERT_TRUE(IsAccepted(Begin(game, 9002)));
    // After the restart a fresh client can be told only what was stored, so the checks below cover
    // the writing of the account too.
    Restart();
    Client later(port);
    const Json account = later.Play();
    const Json& party = Items(account["game_instances"_sym]).at(0);
    EXPECT_EQ(party["current_adventure_id"_sym], Json(9002));
    EXPECT_EQ(party["highest_area"_sym], Json(1));
    EXPECT_EQ(party["gold"_sym], Json("0"));
    // A client keeps what doesn't come, so these must come as zeros.
    EXPECT_EQ(party["stats"_sym]["this_reset_monster_kills"_sym], Json(0));
    EXPECT_EQ(party["stats"_sym]["gold_gained"_sym], Json(0));
    const Json* hero = FindRecord(account["heroes"_sym], "hero_id"_sym, 1001);
    EXPECT_EQ((*hero)["level"_sym], Json(1));
    EXPECT_TRUE(Items((*hero)["upgrades"_sym]).empty());
    EXPECT_EQ(account["red_rubies"_sym], Json(250));
    // 16 for the gold gained and 10 for the objective.
    EXPECT_EQ(Items(account["reset_currencies"_sym]).at(0).Read("current_amount"_sym, 0), 26);
    EXPECT_EQ(account["stats"_sym]["resets"_sym], Json(1));

    // The next one ends with a new hero.
    EXPECT_EQ((*FindRecord(account["heroes"_sym], "hero_id"_sym, 1012))["owned"_sym], Json(0));
    ASSERT_TRUE(IsAccepted(later.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 76}]})")));
    const Json second = Reset(later, 1)["reset_details"_sym];
    EXPECT_EQ(second["rewards"_sym]["adventure_rewards"_sym]["ostvar_id"_sym], Json(1012));
    EXPECT_TRUE(Opens(second, 9003));
    EXPECT_FALSE(Opens(second, 9401)) << "isn't on the map";
    EXPECT_EQ((*FindRecord(later.Play()["heroes"_sym], "hero_id"_sym, 1012))["owned"_sym], Json(1));
}

TEST_F(Adventure, IsHarderTheFartherItLeads)
{
    Client game(port);
    game.Play();
    const Json answer = game.Ask("getcampaigndetails", {{"game_instance_id", "1"}});
    const Json* const campaign = FindRecord(answer["campaigns"_sym], "campaign_id"_sym, 901);
    ASSERT_TRUE(campaign);
    const Json& difficulties = (*campaign)["adventure_difficulties"_sym];
    EXPECT_EQ(difficulties["9001"], Json(0)); // area 25
    EXPECT_EQ(difficulties["9019"], Json(2)); // area 95
    EXPECT_EQ(difficulties["9026"], Json(3)); // area 145, though it is still locked
}

TEST_F(Adventure, TellsOfPlacesOnOtherMapsFirst)
{
    // The test's folder merely links to the shared tables. Removing the link leaves its target
    // alone, and the copy in its place can be edited without touching the shared ones.
    const std::filesystem::path tables = folder / "content/tables";
    std::filesystem::remove(tables); // a link
    std::filesystem::copy("content/tables", tables, std::filesystem::copy_options::recursive);
    // The added adventure opens when 9001 is completed. Its record stands last in the table, yet
    // its place 6 must come first in the answer, so the order of the table alone doesn't decide.
    Json adventures = Read(tables / "adventure.json");
    adventures.Append(*Json::Parse(R"({"id": 1, "campaign_id": 901, "location_id": 6,
        "requirements": [{"condition": "adventure_complete", "adventure_id": 9001}]})"));
    // The stream is a temporary that closes at the end of the statement, so the file is complete
    // when the server starts again.
    std::ofstream(tables / "adventure.json") << adventures.Write();
    Restart();
    Client game(port);
    game.Play();
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51}]})");
    const Json details = Reset(game, 0)["reset_details"_sym];
    const Json::List& places = Items(details["unlocks"_sym]["locations_unlocked"_sym]);
    EXPECT_EQ(places.at(0), Json(6));
    EXPECT_THAT(places, Contains(Json(2)));
}

// Accounts of earlier versions don't say what was completed early.
TEST_F(Adventure, StaysOpenThoughAnotherOneOpensItNow)
{
    // Tries to begin 9003 and then 9004, and joins the accepted ids, with a dash for each refusal:
    // "90039004" if both are open, "--" if neither is. The last one accepted is left running.
    const auto opened = [this] {
        Client game(port);
        game.Play();
        std::string open;
        for (const char* const id : {"9003", "9004"}) {
            // An adventure still running would block the next one. The answer is ignored, since a
            // party on no adventure is refused.
            game.Ask("softreset", {{"game_instance_id", "1"}});
            const Json answer = game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", id}});
            open += IsAccepted(answer) ? id : "-";
        }
        return open;
    };
    Client game(port);
    game.Play();
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51}]})");
    game.Ask("softreset", {{"game_instance_id", "1"}});
    EXPECT_EQ(opened(), "--");

    // The server has to be gone before the file is edited, or it could write its own state over
    // the change.
    server.reset();
    const std::string path = settings.data + "/1.json";
    Json file = Read(path);
    // The rest of the account stays as it was, so the lack of this key alone turns the two
    // refusals above into acceptances.
    file.AsDictionary()->Remove("completed_early"_sym);
    std::ofstream(path) << file.Write();
    Restart();
    EXPECT_EQ(opened(), "90039004");
    Restart(); // by now the account has been written again
    EXPECT_EQ(opened(), "90039004");
}

TEST_F(Adventure, BroughtToAnEarlyEndGivesNoReward)
{
    Client game(port);
    game.Play();
    ASSERT_TRUE(IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 25}]})")));
    const Json details = Reset(game, 0)["reset_details"_sym];
    EXPECT_EQ(details["objective_completed"_sym], Json(false));
    EXPECT_FALSE(IsAccepted(Reset(game, 1))); // on no adventure
    EXPECT_FALSE(IsAccepted(Begin(game, 9002))); // not open yet
    EXPECT_FALSE(IsAccepted(Begin(game, 77)));
    EXPECT_EQ(Items(game.Play()["game_instances"_sym]).at(0)["current_adventure_id"_sym], Json(-1));
    EXPECT_TRUE(IsAccepted(Begin(game, 9001)));
}

TEST_F(Adventure, ThatANewVersionLacksLetsItsPartyGo)
{
    Client(port).Play();
    server.reset();
    const std::string path = settings.data + "/1.json";
    Json file = Read(path);
    // `run` refers into `file`, so what is set through it is written out below. Adventure 77 isn't
    // in the tables, and the 1e9 gold gained is still unpaid.
    Json& run = At(ListAt(file, "parties"_sym).front(), "details"_sym);
    run.Set("current_adventure_id"_sym, 77);
    At(run, "stats"_sym).Set("gold_gained"_sym, "1e9");
    std::ofstream(path) << file.Write();
    Restart();
    Client game(port);
    const Json details = game.Play();
    // Loading settles the run much as a reset would: 1e9 gold pays 16, the party is on no
    // adventure, and its hero goes back to 0. The default of -1 keeps an absent field from passing
    // as that 0.
    EXPECT_EQ(Items(details["reset_currencies"_sym]).at(0)["current_amount"_sym], Json(ResetCurrency(1e9)));
    EXPECT_EQ(Items(details["game_instances"_sym]).at(0)["current_adventure_id"_sym], Json(-1));
    EXPECT_EQ(FindRecord(details["heroes"_sym], "hero_id"_sym, 1001)->Read("game_instance_id"_sym, -1), 0);
    EXPECT_TRUE(IsAccepted(Begin(game, 9001)));
}

// Some adventures have become longer since this account was written.
TEST_F(Adventure, EndsWhereItDidWhenThePartyBegan)
{
    MakeAccount(R"({"patrons": [{"patron_id": 2, "unlocked": 1}]})");
    const std::string path = settings.data + "/1.json";
    struct Case {
        int adventure, patron, highest, saved; // areas at the login, and after a save
    };
    int resets = 0;
    // Without a stored goal each of these ends at 50. The first is completed at the login with 51.
    // The second isn't with 50, and the save of 51 completes it. The third is completed with 51
    // and stays so with 52.
    for (const Case& one : {Case{9001, 2, 51, 51}, {9104, 0, 50, 51}, {9011, 0, 51, 52}}) {
        SCOPED_TRACE(one.adventure);
        server.reset();
        Json file = Read(path);
        file.Set("completed_adventures"_sym, Json::List{9001, 9002});
        Json& party = At(ListAt(file, "parties"_sym).front(), "details"_sym);
        // Without this key the party looks like one that began before goals were stored.
        party.AsDictionary()->Remove("goal_area"_sym);
        party.Set("current_adventure_id"_sym, one.adventure);
        party.Set("current_patron_id"_sym, one.patron);
        party.Set("highest_area"_sym, one.highest);
        std::ofstream(path) << file.Write();
        Restart();

        Client game(port);
        const Json details = game.Play();
        EXPECT_EQ(
            Items(details["game_instances"_sym]).at(0)["adventure_data"_sym]["completed"_sym], Json(one.highest > 50));
        const Json saved = game.Save(
            base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", one.saved, "}]}"));
        EXPECT_EQ(saved["instance_objective_completed"_sym].Write(), R"({"1":true})");
        // The account keeps its count of resets through the restarts, so the number runs on over
        // the cases: 0, 1, 2, and 3 after the loop.
        EXPECT_EQ(Reset(game, resets++)["reset_details"_sym]["objective_completed"_sym], Json(true));
    }
    Client game(port);
    game.Play();
    // A party that begins now gets the present goal. Area 56 would do for a goal of 50, but not
    // for 60.
    ASSERT_TRUE(IsAccepted(Begin(game, 9012))); // from now on it ends at 60
    const Json saved = game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 56}]})");
    EXPECT_FALSE(saved.Has("instance_objective_completed"_sym));
    EXPECT_EQ(Reset(game, resets)["reset_details"_sym]["objective_completed"_sym], Json(false));
}

TEST_F(Adventure, IsSafeFromSavesOfTheOneBefore)
{
    Client game(port), late(port); // counts its calls from the same number, so its first is older than the reset
    game.Play();
    // With the same user, hash and instance, the two clients differ only in how far they have
    // counted their calls.
    late.userId = game.userId;
    late.hash = game.hash;
    late.instance = game.instance;
    Reset(game, 0);
    ASSERT_TRUE(IsAccepted(Begin(game, 9001)));
    const std::string save = R"({"heroes": [{"hero_id": 1001, "level": 200, "game_instance_id": 1}],
        "game_instances": [{"game_instance_id": 1, "highest_area": 300, "gold": "1e50"}]})";
    const auto details
        = [&] { return game.Ask("getuserdetails", {{"instance_key", game.instanceKey}})["details"_sym]; };
    // `auto` drops the reference, so a copy comes back. A reference would point into an answer
    // that is already gone.
    const auto party = [&] { return Items(details()["game_instances"_sym]).at(0); };
    EXPECT_TRUE(IsAccepted(late.Save(save)));
    EXPECT_EQ(party()["highest_area"_sym], Json(1));
    EXPECT_EQ(party()["gold"_sym], Json("0"));
    EXPECT_EQ((*FindRecord(details()["heroes"_sym], "hero_id"_sym, 1001))["level"_sym], Json(1));
    // The very same save now takes effect, so the order of the calls decides and not the content.
    EXPECT_TRUE(IsAccepted(game.Save(save)));
    EXPECT_EQ(party()["highest_area"_sym], Json(300));
}

class Formations : public PlayServerTest
{
protected:
    // The result refers into `details`, which has to stay alive while it is used.
    static const Json& Party(const Json& details) { return Items(details["game_instances"_sym]).at(0); }
};

TEST_F(Formations, AreKeptForTheirCampaign)
{
    Client game(port);
    const std::string campaign = Party(game.Play()).Read("formation_saves_v2_campaign_id"_sym, std::string());
    // merge adds only keys that `more` lacks, so what the caller passes stays. Without a
    // `formation_save_id` a new line-up is made; with one, the line-up of that number is replaced.
    const auto save = [&](const std::string& under, const std::string& name, Parameters more = {}) {
        more.merge(Parameters{{"campaign_id", under}, {"name", name}, {"favorite", "1"}, {"formation", "[1001,-1]"},
            {"familiars", "{}"}, {"specializations", R"({"1001":[4006]})"}, {"feats", "{}"}});
        return game.Ask("SaveFormation", std::move(more));
    };
    const std::string id = save(campaign, "For bosses").Read("formation_save_id"_sym, std::string());
    ASSERT_FALSE(id.empty());
    // The default is `id` itself, so an answer without a number fails too.
    EXPECT_NE(save("9003", "Elsewhere").Read("formation_save_id"_sym, id), id);
    EXPECT_EQ(
        save(campaign, "For big bosses", {{"formation_save_id", id}}).Read("formation_save_id"_sym, std::string()), id);
    EXPECT_FALSE(IsAccepted(save(campaign, "Gone", {{"formation_save_id", "99"}})));
    EXPECT_FALSE(IsAccepted(game.Ask("SaveFormation", {{"campaign_id", campaign}, {"formation", "nonsense"}})));

    const Json details = game.Play();
    const Json::List& kept = Items(Party(details)["formation_saves_v2"_sym]);
    // One is left: the renaming replaced it, the line-up for 9003 is listed elsewhere, and the
    // refused calls stored nothing.
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0]["name"_sym], Json("For big bosses"));
    EXPECT_EQ(kept[0]["specializations"_sym]["1001"], Json(Json::List{4006}));
    const Json all = game.Ask("getallformationsaves");
    EXPECT_EQ(Items(all["all_saves"_sym]["9003"]).size(), 1u);
    const Json& own = all["formation_objects"_sym]["9003"]; // an adventure where they stand in a wedge
    EXPECT_EQ(own["campaign_name"_sym], Json("The Borrowed Bell"));
    EXPECT_FALSE(Items(own["game_change_data"_sym]).empty());
    EXPECT_EQ(all["formation_objects"_sym][campaign]["campaign_name"_sym], Json("The Forty-Two Lamps"));
    EXPECT_TRUE(IsAccepted(game.Ask("DeleteFormationSave", {{"formation_save_id", id}})));
    EXPECT_TRUE(Items(Party(game.Play())["formation_saves_v2"_sym]).empty());
}

// A core goes on naming a line-up that was deleted.
TEST_F(Formations, NeverGetTheNumberOfADeletedOne)
{
    std::int64_t last = 0;
    // `last` carries over between the calls, so each number has to exceed the one before. An
    // answer without a number reads as 0 and fails.
    const auto addAndDelete = [&] {
        Client game(port);
        game.Play();
        const std::int64_t id = game.Ask("SaveFormation",
                                        {{"campaign_id", "9003"}, {"name", "For bosses"}, {"formation", "[1001]"},
                                            {"familiars", "{}"}, {"specializations", "{}"}, {"feats", "{}"}})
                                    .Read("formation_save_id"_sym, std::int64_t(0));
        EXPECT_GT(id, last);
        last = id;
        EXPECT_TRUE(IsAccepted(game.Ask("DeleteFormationSave", {{"formation_save_id", std::to_string(id)}})));
    };
    addAndDelete();
    addAndDelete();
    // No line-up is left at this point, so the last number can't be found among those kept. The
    // account itself has to remember it, through a restart too.
    Restart();
    addAndDelete();
    last = 7; // of an account that an earlier version wrote
    server.reset();
    const std::filesystem::path file = std::filesystem::path(settings.data) / "1.json";
    Json account = Read(file);
    // Without the remembered number the line-ups present have to serve: 7 is there, so the next
    // must be 8 or more.
    account.AsDictionary()->Remove("last_formation"_sym);
    account.Set("formations"_sym, *Json::Parse(R"([{"formation_save_id": 7, "campaign_id": 9003}])"));
    std::ofstream(file) << account.Write();
    Restart();
    addAndDelete();
}

TEST(ResetCurrency, GrowsByAQuarterWithEachDoubling)
{
    // 163,840 gold gives 1, and each doubling multiplies that by 1.25, rounded down at the end.
    // 1e9 is about 12.6 doublings more, and 1.25 to the power of 12.6 is about 16.5, hence 16.
    // Less gold gives 0, and so does what isn't a number.
    const std::pair<Json, double> table[]
        = {{0, 0}, {"NaN", 0}, {100'000, 0}, {163'840, 1}, {3e6, 2}, {1e9, 16}, {"1e12", 152}, {"1.0E+12", 152}};
    for (const auto& [gold, currency] : table)
        EXPECT_EQ(ResetCurrency(gold), currency) << gold.Write();
    // That is about 1311 doublings, each adding 0.0969 to the logarithm, which makes 127. As a
    // double the gold would be infinite, so it can't simply be converted.
    EXPECT_NEAR(std::log10(ResetCurrency("1e400")), 127, 1); // more gold than a double can hold
}

}
