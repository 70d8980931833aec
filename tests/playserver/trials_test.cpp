/*
 * Plays shared campaigns against a running server: one client opens a campaign, others join with
 * its key, and they pick roles, start, fight and claim. Clients save the damage of their current
 * run, the server turns it into a rate per second, and the tests move the clock with Pass and
 * compare what trialsrefreshdata then reports. Several tests also stop the server, put back an
 * older account file and start it again, to see that flasks, runs and potions are counted once.
 * Accounts are numbered in the order in which the clients first play, so that order decides whose
 * file is 1.json.
 */
#include "base/text.h"
#include "tests/playserver/client.h"

#include <fstream>

namespace playserver
{

class Trials : public PlayServerTest
{
protected:
    // In seconds, so half of a usual day. The tests count in fractions of it: at a rate of 9, day
    // / 2 is worth 9 * 21,600 = 194,400 damage.
    static constexpr std::int64_t day = 43'200; // on the mountain

    // Looks up the campaign the player is in or, without one, the campaign whose rewards he has
    // yet to claim. If neither id is there, -1 is searched for; if no record matches, the result
    // is an empty Json, which tests recognize with IsNothing.
    static Json Active(const Json& answer)
    {
        const Json& data = answer["trials_data"_sym];
        const base::Symbol key
            = data.Has("active_campaign_id"_sym) ? "active_campaign_id"_sym : "pending_unclaimed_campaign"_sym;
        const Json* const found
            = FindRecord(data["campaigns"_sym], "campaign_id"_sym, data.Read(key, std::int64_t(-1)));
        // The record is returned by value because callers pass temporary answers, and a reference
        // into one would dangle after the statement.
        return found ? *found : Json();
    }
    // An answer without the field counts as a refusal.
    static bool IsOkay(const Json& answer) { return answer.Read("okay"_sym, false); }
    static Json Pick(Client& game, int role, int hero)
    {
        return game.Ask("trialspickrolehero",
            {{"role_id", std::to_string(role)}, {"hero_id", std::to_string(hero)}, {"cost_choice", "0"}});
    }
    // Opens, picks role 1 and starts, which is all a campaign with one player needs. The start
    // names no campaign_id, so it concerns the one the player is in.
    static void StartAlone(Client& game, int hero = 1001)
    {
        game.Play();
        game.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
        Pick(game, 1, hero);
        // A failed ASSERT leaves only this helper, not the test that called it, so later failures
        // in the same test may just follow from this one.
        ASSERT_TRUE(IsOkay(game.Ask("trialsstartcampaign")));
    }
    // Plays the adventure of a role until so much damage is done.
    static void Fight(Client& game, int adventure, const char* damage)
    {
        // The reset comes first because the figure saved below is the total of the current run. It
        // also makes the player set out for the current day, without which his damage doesn't
        // count.
        game.Ask("softreset", {{"game_instance_id", "1"}});
        EXPECT_TRUE(IsAccepted(
            game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", std::to_string(adventure)}})));
        game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "stats": {"this_reset_damage_dealt": ")",
            damage, R"("}}]})"));
    }
};

TEST_F(Trials, AreWonTogether)
{
    Client host(port), guest(port, "another device");
    host.Play();
    guest.Play();
    const Json opened = host.Ask("trialsopencampaign",
        {{"difficulty_id", "1"}, {"private", "True"}, {"cost_choice", "0"}, {"auto_start", "False"}});
    ASSERT_TRUE(IsOkay(opened));
    // Opening has cost the host one of his three flasks.
    EXPECT_EQ(opened["trials_data"_sym]["difficulty_token_inventory"_sym]["normal"_sym], Json(2));
    EXPECT_FALSE(
        IsOkay(host.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}}))); // one at a time
    const std::string key = Active(opened).Read("join_key"_sym, std::string());
    EXPECT_TRUE(guest.Ask("trialsrefreshdata")["trials_data"_sym]["campaigns"_sym].Items().empty()); // private
    EXPECT_FALSE(IsOkay(guest.Ask("trialsjoincampaign", {{"join_key", "no such key"}, {"player_index", "0"}})));
    const Json joined = guest.Ask("trialsjoincampaign", {{"join_key", key}, {"player_index", "0"}});
    EXPECT_EQ(Active(joined)["active_player_index"_sym], Json(1));

    const std::string campaign = Active(opened).Read("campaign_id"_sym, std::string());
    EXPECT_TRUE(IsOkay(Pick(host, 1, 1001)));
    EXPECT_FALSE(IsOkay(Pick(guest, 1, 1002))); // taken
    EXPECT_FALSE(IsOkay(host.Ask("trialsstartcampaign", {{"campaign_id", campaign}}))); // the guest isn't ready
    // Role 2 is still free. With this pick everyone in the campaign has a role, which is what the
    // refused start above was lacking.
    EXPECT_TRUE(IsOkay(Pick(guest, 2, 1002)));
    EXPECT_FALSE(IsOkay(guest.Ask("trialsstartcampaign", {{"campaign_id", campaign}}))); // not the host
    ASSERT_TRUE(IsOkay(host.Ask("trialsstartcampaign", {{"campaign_id", campaign}})));

    // The clock was a year ahead, and is set right.
    Pass(-364 * 86'400);
    host.Play();
    // No time has been played since the start, so the whole day must be left, although the clock
    // has gone back by 364 days.
    EXPECT_EQ(Active(host.Ask("trialsrefreshdata"))["day_ends_in"_sym].To(std::int64_t(0)), day);

    // Each plays the adventure of his role, and no other.
    Fight(host, 9201, "1e9");
    EXPECT_EQ(host.Play()["game_instances"_sym].Items()[0]["formation"_sym], Json(Json::List{1002})); // 1001 is away
    // Role 1 goes with adventure 9201 and role 2 with 9202, so the guest is refused the host's.
    EXPECT_FALSE(IsAccepted(guest.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", "9201"}})));
    Fight(guest, 9202, "2e12");
    Pass(day / 2);
    const Json players = Active(host.Ask("trialsrefreshdata"))["players"_sym];
    // The host's 1e9 makes 9 per second, for half a day so far: 194,400. The guest's 2e12 makes
    // the 12 checked below.
    EXPECT_EQ(players.Items()[0]["dmg_today"_sym].To(0), 9 * day / 2);
    EXPECT_EQ(players.Items()[1]["dps"_sym].To(0), 12);
    EXPECT_EQ(players.Items().size(), 5u); // three seats stay empty

    // At the end of the day it counts as if they had fought since the morning; then they have to come again.
    Pass(day);
    // The first day counts in full, (9 + 12) * 43,200 = 907,200. One and a half days have gone by,
    // but the half day after it adds nothing, since nobody has set out again.
    EXPECT_EQ(Active(guest.Ask("trialsrefreshdata"))["total_damage_done"_sym].To(0), 21 * day);
    const Json nextDay = guest.Ask("trialsrefreshdata");
    EXPECT_EQ(Active(nextDay)["current_day"_sym], Json(2));
    EXPECT_EQ(nextDay["trials_data"_sym]["user_day_ends_in"_sym], Json(0)); // has to set out again
    // A reset alone is enough to set out. As no damage is saved after it, the guest's rate stays 0
    // and only the host adds to the second day.
    guest.Ask("softreset", {{"game_instance_id", "1"}});
    const Json rested = guest.Ask("trialsrefreshdata");
    EXPECT_NE(rested["trials_data"_sym]["user_day_ends_in"_sym], Json(0));
    EXPECT_EQ(Active(rested)["players"_sym].Items()[1]["dps"_sym], Json(0)); // yesterday's damage has counted already
    // 1,200,000 - 907,200 leaves 292,800, and at 9 per second that fits into one day. The host
    // sets out when half of the day is over, so the victory relies on counting from the morning:
    // the remaining 21,600 seconds alone would bring just 194,400.
    Fight(host, 9201, "1e9"); // 9 more: 1,200,000 after 32,534 seconds
    Pass(day);
    const Json won = host.Ask("trialsrefreshdata");
    EXPECT_EQ(Active(won)["zhavarr_defeated"_sym], Json(true));
    const Json claimed = host.Ask("trialsclaimrewards", {{"campaign_id", campaign}});
    EXPECT_TRUE(IsOkay(claimed));
    // The same campaign pays once. The journal below has a single entry for the same reason.
    EXPECT_FALSE(IsOkay(host.Ask("trialsclaimrewards", {{"campaign_id", campaign}})));
    EXPECT_EQ(claimed["trials_data"_sym]["highest_available_difficulty"_sym], Json(2));
    EXPECT_TRUE(FindRecord(claimed["actions"_sym], "value"_sym, 500)); // points
    EXPECT_TRUE(FindRecord(claimed["actions"_sym], "click_skin_id"_sym, 11)); // of his role
    const Json details = host.Play();
    EXPECT_TRUE(FindRecord(details["clickskins"_sym], "click_skin_id"_sym, 11));
    EXPECT_EQ(details["red_rubies"_sym], Json(100));
    EXPECT_EQ(details["chests"_sym]["1"], Json(5));
    const Json journal = host.Ask("getPlayHistory", {{"page", "1"}, {"types", "[37]"}});
    ASSERT_EQ(journal["entries"_sym].Items().size(), 1u);
    const Json& gains = journal["entries"_sym].Items()[0]["info"_sym]["rewards"_sym];
    ASSERT_EQ(gains.Items().size(), 3u); // gems, chests and points
    // The journal notes what the player owned after the gain, so this has to agree with the 5
    // chests in his details.
    EXPECT_EQ(gains.Items()[1]["after"_sym], Json(5));

    const auto flasks
        = [](const Json& answer) { return answer["trials_data"_sym]["difficulty_token_inventory"_sym].Write(); };
    EXPECT_EQ(flasks(claimed), R"({"normal":4,"any":1})"); // what was paid, and more for the victory

    // The host climbs again and again, and the guest still gets his share of the first time.
    const auto open = [&](Client& game) {
        return IsOkay(game.Ask("trialsopencampaign", {{"difficulty_id", "2"}, {"cost_choice", "0"}}));
    };
    EXPECT_EQ(claimed["trials_data"_sym]["seconds_until_can_join_campaign"_sym], Json(600));
    EXPECT_FALSE(open(host));
    Pass(600);
    // Kicking seat 0 closes the host's own campaign, which makes room for the next. Seven are
    // opened in a row, and none may push out the finished one that the guest hasn't claimed.
    for (int i = 0; i < 6; ++i) {
        ASSERT_TRUE(open(host));
        ASSERT_TRUE(IsOkay(host.Ask("trialskickplayer", {{"player_index", "0"}})));
    }
    ASSERT_TRUE(open(host));
    EXPECT_EQ(guest.Ask("trialsrefreshdata")["trials_data"_sym]["pending_unclaimed_campaign"_sym].To<std::string>({}),
        campaign);
    EXPECT_TRUE(IsOkay(guest.Ask("trialsclaimrewards", {{"campaign_id", campaign}})));
    // His claimed campaign is gone from the list, and what is left is the host's open one.
    EXPECT_EQ(guest.Ask("trialsrefreshdata")["trials_data"_sym]["campaigns"_sym].Items().size(), 1u); // to join
}

// Orlo's 9% and a potion's 10%, of a rate that is a small number. Who drinks it has fought before.
TEST_F(Trials, CountEachPercentOfHeroesAndPotions)
{
    constexpr int orlo = 1003;
    // The account has to exist before the client plays for the first time, so that the client gets
    // the potion with it.
    MakeAccount(R"({"buffs": [{"buff_id": 51, "inventory_amount": 1}]})");
    Client game(port);
    StartAlone(game, orlo);
    Fight(game, 9201, "1e9");
    Pass(day / 4);
    EXPECT_TRUE(IsOkay(game.Ask("trialsactivatebuff", {{"buff_id", "51"}, {"count", "1"}})));
    Pass(day / 4);
    const Json player = Active(game.Ask("trialsrefreshdata"))["players"_sym].Items()[0];
    // The potion works from the moment it is drunk and not backwards: the first quarter runs at 9
    // * 1.09 = 9.81, the second at 9.81 * 1.1 = 10.791. Together that is 20.601 * 10,800 =
    // 222,490.8.
    EXPECT_DOUBLE_EQ(player["dmg_today"_sym].To(0.0), 9 * 1.09 * (1 + 1.1) * day / 4);
    // 10.791 is rounded for display, while the damage above is summed from the exact rate.
    EXPECT_EQ(player["dps"_sym], Json(11)); // clients read whole numbers
}

// The server ends after it has written the host's account, and before it writes the guest's.
TEST_F(Trials, LoseNoFlaskWhenTheServerDies)
{
    // The clients outlive the restarts, so each new server has to listen where the first one did.
    settings.port = static_cast<std::uint16_t>(port);
    Client host(port), guest(port, "another device");
    host.Play();
    guest.Play();
    const Json opened = host.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
    const std::filesystem::path data = settings.data, kept = folder / "kept.json";
    // Saves the guest's account, makes the call, stops the server and puts the old account back.
    // The host's account, which holds the campaign, then knows of the call and the guest's
    // doesn't. Returns the guest's flasks after the two have met again.
    const auto dieDuring = [&](const std::function<bool()>& call) {
        // The same copy is reused for each call, hence the overwriting.
        std::filesystem::copy_file(data / "2.json", kept, std::filesystem::copy_options::overwrite_existing);
        EXPECT_TRUE(call());
        // The server must be gone before the file is put back, or it could still write over it.
        server.reset();
        std::filesystem::copy_file(kept, data / "2.json", std::filesystem::copy_options::overwrite_existing);
        Restart();
        guest.Play();
        const Json now = guest.Ask("trialsrefreshdata")["trials_data"_sym];
        return now["difficulty_token_inventory"_sym]["normal"_sym].To(0);
    };
    const std::string key = Active(opened).Read("join_key"_sym, std::string());
    const auto join = [&] { return IsOkay(guest.Ask("trialsjoincampaign", {{"join_key", key}})); };
    EXPECT_EQ(dieDuring(join), 3);
    EXPECT_TRUE(join()); // once more, in the same seat
    // The restored account has 3 flasks, but the campaign knows that the guest has picked a role,
    // so the flask is taken now.
    EXPECT_EQ(dieDuring([&] { return IsOkay(Pick(guest, 2, 1002)); }), 2);
    // Here it is the other way round: the old account has 2, and leaving before the start gives
    // one back.
    EXPECT_EQ(dieDuring([&] { return IsOkay(guest.Ask("trialskickplayer", {{"player_index", "1"}})); }), 3);
    EXPECT_TRUE(join());
    Pick(guest, 2, 1002);
    // The host closes the campaign. The guest gets his flask back although his own account never
    // heard of it.
    EXPECT_EQ(dieDuring([&] { return IsOkay(host.Ask("trialskickplayer", {{"player_index", "0"}})); }), 3);
}

TEST_F(Trials, CountARunOnceWhenTheServerDies)
{
    settings.port = static_cast<std::uint16_t>(port);
    Client guest(port), host(port, "another device");
    guest.Play();
    host.Play();
    const Json opened = host.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
    guest.Ask("trialsjoincampaign", {{"join_key", Active(opened).Read("join_key"_sym, std::string())}});
    Pick(guest, 2, 1002);
    Pick(host, 1, 1001);
    ASSERT_TRUE(IsOkay(host.Ask("trialsstartcampaign")));
    Fight(guest, 9202, "6e9");
    const std::filesystem::path account = std::filesystem::path(settings.data) / "1.json", kept = folder / "kept.json";
    // At this point the run with 6e9 is still going on in the guest's account. The reset below
    // ends it and adds it to the campaign.
    std::filesystem::copy_file(account, kept);
    guest.Ask("softreset", {{"game_instance_id", "1"}});
    server.reset();
    std::filesystem::copy_file(kept, account, std::filesystem::copy_options::overwrite_existing);
    Restart();
    guest.Play();
    const auto rate = [&] { return Active(guest.Ask("trialsrefreshdata"))["players"_sym].Items()[1]["dps"_sym].To(0); };
    // A save without any damage figure, so that the restored run is looked at again with what it
    // had.
    guest.Save(R"({"game_instances": [{"game_instance_id": 1}]})");
    EXPECT_EQ(rate(), 9); // 12e9 would be 10
    // Ends the same run for the second time, which must not add it again either.
    guest.Ask("softreset", {{"game_instance_id", "1"}});
    EXPECT_EQ(rate(), 9);
}

TEST_F(Trials, GoOnAsAnEarlierVersionHasBegunThem)
{
    Client game(port);
    StartAlone(game);
    Fight(game, 9201, "6e9");
    // Stopped first, so that the file is complete and the changes below aren't overwritten.
    server.reset();
    const std::filesystem::path file = std::filesystem::path(settings.data) / "1.json";
    Json account = Read(file);
    Json& campaign = ListAt(At(At(account, "details"_sym), "trials_data"_sym), "campaigns"_sym).front();
    Json& player = ListAt(campaign, "players"_sym).front();
    // Setting an empty Json takes the newer fields away, and the damage goes into a single sum
    // instead.
    player.Set("ended_runs"_sym, Json());
    player.Set("trials_adventure_damage_done"_sym, 6e9);
    campaign.Set("day_seconds"_sym, Json()); // all days had an hour
    std::ofstream(file) << account.Write();
    Restart();
    Client later(port);
    later.Play();
    later.Save(R"({"game_instances": [{"game_instance_id": 1}]})");
    const Json now = Active(later.Ask("trialsrefreshdata"));
    // The 6e9 of the old sum and the 6e9 of the run still going on make 12e9, hence 10 and not 9.
    EXPECT_EQ(now["players"_sym].Items()[0]["dps"_sym].To(0), 10);
    EXPECT_EQ(now["day_ends_in"_sym], Json(3600));
    // Days of 3,600 seconds are a twelfth of 43,200, and so is the goal: 1,200,000 / 12. Each day
    // brings 10 * 3,600 = 36,000, so two days reach 72,000 and the third passes the goal with
    // 108,000. The player has to fight anew each day.
    for (int i = 0; i < 2; ++i) { // 100,000 are enough then
        Pass(3600);
        Fight(later, 9201, "1e10");
    }
    Pass(3600);
    EXPECT_EQ(Active(later.Ask("trialsrefreshdata"))["zhavarr_defeated"_sym], Json(true));
}

TEST_F(Trials, GoOnWhenTheClockWasAhead)
{
    Client game(port);
    StartAlone(game);
    Fight(game, 9201, "1e9");
    Pass(day / 2);
    const Json before = Active(game.Ask("trialsrefreshdata"));
    Pass(5 * day);
    game.Play();
    // Half a day and five more are 5.5 days, which is in the sixth.
    EXPECT_EQ(Active(game.Ask("trialsrefreshdata"))["current_day"_sym], Json(6));
    Pass(day / 4); // a pause
    game.Play();
    // Takes back the jump and the pause, so the clock stands where it stood for the first reading
    // and the campaign must look the same, without the days that never were.
    Pass(-5 * day - day / 4);
    game.Play();
    const Json after = Active(game.Ask("trialsrefreshdata"));
    for (const char* const key : {"current_day", "day_ends_in", "total_damage_done"})
        EXPECT_EQ(after[key], before[key]) << key;
    EXPECT_EQ(after["players"_sym].Items()[0]["dmg_today"_sym], before["players"_sym].Items()[0]["dmg_today"_sym]);
}

TEST_F(Trials, GoOnWhenTheClockWasBehind)
{
    Client game(port);
    StartAlone(game);
    Fight(game, 9201, "1e9");
    Pass(day / 2);
    const Json before = Active(game.Play());
    // The clock falls far behind the start of the campaign. The game is started after each jump,
    // so the server meets both of them.
    Pass(-1000 * day);
    game.Play();
    Pass(day / 4);
    game.Play();
    Pass(1000 * day);
    const Json after = Active(game.Play());
    EXPECT_EQ(after["current_day"_sym], before["current_day"_sym]);
    // The jumps cancel out and only the quarter of a day played between them counts: 21,600
    // seconds were left before, 10,800 are left now.
    EXPECT_EQ(after["day_ends_in"_sym].To(0), before["day_ends_in"_sym].To(0) - day / 4);
}

TEST_F(Trials, TakeAGuestsPotionsOnceWhenTheServerDies)
{
    // Goes to the guest, who plays first and so gets account 1.
    MakeAccount(R"({"buffs": [{"buff_id": 51, "inventory_amount": 3}]})");
    settings.port = static_cast<std::uint16_t>(port);
    Client guest(port), host(port, "another device");
    guest.Play();
    host.Play();
    const Json opened = host.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
    guest.Ask("trialsjoincampaign", {{"join_key", Active(opened).Read("join_key"_sym, std::string())}});
    Pick(guest, 2, 1002);
    Pick(host, 1, 1001);
    ASSERT_TRUE(IsOkay(host.Ask("trialsstartcampaign")));
    const std::filesystem::path account = std::filesystem::path(settings.data) / "1.json", kept = folder / "kept.json";
    std::filesystem::copy_file(account, kept);
    EXPECT_TRUE(IsOkay(guest.Ask("trialsactivatebuff", {{"buff_id", "51"}, {"count", "2"}})));
    server.reset();
    std::filesystem::copy_file(kept, account, std::filesystem::copy_options::overwrite_existing);
    Restart();
    // The campaign kept the two potions, though the guest's account was put back to the time
    // before he gave them.
    EXPECT_EQ(Active(guest.Again())["active_potions"_sym]["51"], Json(2));
    // 3 - 2: the restored account is charged afterwards, once. One potion is too few for the next
    // call.
    EXPECT_EQ(guest.Play()["buffs"_sym].Items()[0]["inventory_amount"_sym], Json(1));
    EXPECT_FALSE(IsOkay(guest.Ask("trialsactivatebuff", {{"buff_id", "51"}, {"count", "2"}})));
}

TEST_F(Trials, EndWithoutTheirHost)
{
    Client host(port), guest(port, "another device");
    const Json before = host.Play()["trials_data"_sym];
    guest.Play();
    const Json renamed = host.Ask("trialsrefreshname")["trials_data"_sym];
    EXPECT_NE(renamed["suggested_username"_sym], before["suggested_username"_sym]);
    // Without a name in the call, the player gets the one suggested last.
    EXPECT_EQ(host.Ask("trialssetname")["trials_data"_sym]["player_name"_sym], renamed["suggested_username"_sym]);

    const Json opened = host.Ask("trialsopencampaign", {{"difficulty_id", "1"}, {"cost_choice", "0"}});
    const std::string key = Active(opened).Read("join_key"_sym, std::string());
    EXPECT_TRUE(IsOkay(guest.Ask("trialsjoincampaign", {{"join_key", key}})));
    // A guest may not close the campaign by removing its host.
    EXPECT_FALSE(IsAccepted(guest.Ask("trialskickplayer", {{"player_index", "0"}})));
    EXPECT_TRUE(IsOkay(host.Ask("trialskickplayer", {{"player_index", "1"}})));
    EXPECT_TRUE(Active(guest.Ask("trialsrefreshdata")).IsNothing());
    // Being sent away doesn't bar him: the key still works.
    EXPECT_TRUE(IsOkay(guest.Ask("trialsjoincampaign", {{"join_key", key}})));
    const auto flasks
        = [](const Json& answer) { return answer["trials_data"_sym]["difficulty_token_inventory"_sym]["normal"_sym]; };
    EXPECT_EQ(flasks(Pick(guest, 2, 1002)), Json(2));
    const Json closed = host.Ask("trialskickplayer", {{"player_index", "0"}});
    EXPECT_EQ(flasks(closed), Json(3)); // the flask is back
    const Json left = guest.Ask("trialsrefreshdata");
    EXPECT_TRUE(Active(left).IsNothing());
    EXPECT_EQ(flasks(left), Json(3));
}

}
