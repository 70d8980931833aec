/*
 * Checks how a client gets into the play server: finding its address, fetching tables, logging in,
 * holding the session and linking devices. Each test makes its own clients, and the device name
 * given to a client decides which account it reaches. Accounts are numbered in the order of first
 * logins, so the order of the Play calls matters wherever a test names a number. Several tests run
 * two clients against one account to see which of them the server still listens to.
 */
#include "tests/playserver/client.h"

namespace playserver
{

class Start : public PlayServerTest
{
};

TEST_F(Start, LeadsFromTheFirstQuestionToABattle)
{
    Client game(port);
    EXPECT_EQ(game.Ask("getPlayServerForDefinitions").Read("play_server"_sym, std::string()), server->Address());
    const Json tables = game.Tell("getdefinitions", {{"supports_chunked_defs", "1"}});
    EXPECT_FALSE(Items(tables["hero_defines"_sym]).empty());
    EXPECT_FALSE(tables.Has("current_time"_sym)); // it would be kept and read later as the present

    const Json details = game.Play();
    EXPECT_EQ(details["multi_instance_backend"_sym], Json(true));
    EXPECT_EQ(details["is_new_game"_sym], Json(1));
    const Json& party = Items(details["game_instances"_sym]).at(0);
    // Follows the references a client needs to start a battle: from the party to its adventure,
    // from there to the areas, and from the formation to a hero the player owns. The default of -1
    // stands for a missing id, and the ASSERTs stop before a null record is used.
    const Json* adventure = FindRecord(
        tables["adventure_defines"_sym], "id"_sym, party.Read("current_adventure_id"_sym, std::int64_t(-1)));
    ASSERT_TRUE(adventure);
    EXPECT_TRUE(FindRecord(
        tables["adventure_area_defines"_sym], "area_set_id"_sym, adventure->Read("area_set_id"_sym, std::int64_t(0))));
    EXPECT_EQ(party["current_area"_sym], Json(1));
    const Json* hero
        = FindRecord(details["heroes"_sym], "hero_id"_sym, Items(party["formation"_sym]).at(0).To<std::int64_t>(0));
    ASSERT_TRUE(hero);
    EXPECT_EQ((*hero)["level"_sym], Json(1));
    EXPECT_FALSE(Items((*hero)["feat_slot_unlocks"_sym]).empty());
}

// The game opens them in a browser, so they have full addresses.
TEST_F(Start, ServesThePagesThatTablesName)
{
    Client game(port);
    const Json details = game.Play();
    const Json seasons = game.Ask("getseasondetails")["defines"_sym]["season_defines"_sym];
    std::vector<std::string> links;
    for (const Json& season : Items(seasons))
        links.push_back(season.Read("blog_link"_sym, std::string()));
    for (const Json& event : Items(details["event_details"_sym]))
        for (const Json& year : Items(event["details"_sym]["years"_sym]))
            if (year.Has("spotlight_data"_sym))
                links.push_back(year["spotlight_data"_sym].Read("url"_sym, std::string()));
    // Without this, a table that lost its links would let the loop below pass without a single
    // request.
    EXPECT_GE(links.size(), 4u);
    for (const std::string& link : links) {
        ASSERT_TRUE(link.starts_with(server->Address())) << link;
        // The address ends in a slash that the path has to keep. If it is 22 characters long,
        // substr(21) starts at that slash. The ASSERT above makes sure that the link is long
        // enough for this.
        const httplib::Result page = game.http.Get(link.substr(server->Address().size() - 1));
        ASSERT_TRUE(page) << link;
        EXPECT_EQ(page->status, 200) << link;
        EXPECT_EQ(page->get_header_value("Content-Type"), "text/html; charset=utf-8");
    }
    // A path that climbs out of the pages directory must not be served.
    EXPECT_EQ(game.http.Get("/pages/../secret")->status, 404);
}

TEST_F(Start, KeepsTablesThatTheClientHas)
{
    Client game(port);
    const std::string checksum = game.Tell("getDefinitions", {}).Read("checksum"_sym, std::string());
    // With the checksum it was just given, the client gets a confirmation in place of the tables.
    // A checksum that doesn't match brings them in full.
    const Json current = game.Tell("getDefinitions", {{"checksum", checksum}});
    EXPECT_EQ(current["passed_checksum"_sym], Json(true));
    EXPECT_FALSE(current.Has("hero_defines"_sym));
    EXPECT_TRUE(game.Tell("getDefinitions", {{"checksum", "5"}}).Has("hero_defines"_sym));

    // An empty list asks for the checksums of single tables and still brings all tables, as the
    // client has named none.
    const Json all = game.Tell("getDefinitions", {{"table_checksums", ""}});
    const Json& sums = all["table_checksums"_sym];
    ASSERT_TRUE(all.Has("quest_defines"_sym) && sums.Has("quest_defines"_sym));
    // The list has the form name:checksum, separated by commas. One entry is right and the other
    // wrong on purpose, so a single answer shows both a table that is left out and one that is
    // sent.
    const std::string known = "quest_defines:" + sums.Read("quest_defines"_sym, std::string()) + ",hero_defines:5";
    const Json changed = game.Tell("getDefinitions", {{"table_checksums", known}});
    EXPECT_EQ(changed["passed_table_checksums"_sym], Json(Json::List{"quest_defines"}));
    EXPECT_FALSE(changed.Has("quest_defines"_sym));
    EXPECT_TRUE(changed.Has("hero_defines"_sym));
    EXPECT_EQ(changed["table_checksums"_sym], sums); // of those that passed too, or the client forgets them
}

TEST_F(Start, GivesEachDeviceItsAccountAndLetsNobodyElseIn)
{
    Client one(port, "one"), other(port, "other"), nobody(port, "");
    one.Play();
    other.Play();
    EXPECT_NE(one.userId, other.userId);
    // A new client object with the same device name stands for a restart of the game and must find
    // the same account.
    Client later(port, "one");
    later.Play();
    EXPECT_EQ(later.userId, one.userId);
    EXPECT_FALSE(IsAccepted(nobody.Ask("getuserdetailsfromplatformid", {{"platform_user_id", ""}})));

    // Knowing somebody's user id is not enough. The hash belongs to another account at first and
    // is then empty, and both calls must be refused.
    other.userId = one.userId; // with its own key
    EXPECT_FALSE(IsAccepted(other.Ask("getcampaigndetails")));
    other.hash.clear();
    EXPECT_FALSE(IsAccepted(other.Ask("getcampaigndetails")));

    // The file has no secrets with which a reader could play.
    std::string file;
    const std::string path = settings.data + "/" + one.userId + ".json";
    httplib::detail::read_file(path, file);
    EXPECT_EQ(file.find(one.hash), std::string::npos);
    // Proves that the file was read and holds an account; the search for the hash above would also
    // find nothing in an empty string.
    EXPECT_NE(file.find("\"heroes\""), std::string::npos);
    EXPECT_EQ(std::filesystem::status(path).permissions() & std::filesystem::perms::others_read,
        std::filesystem::perms::none);
}

TEST_F(Start, OnlyTheNewestGamePlaysAnAccount)
{
    Client first(port);
    first.Play();
    EXPECT_TRUE(IsAccepted(first.Ask("getcampaigndetails")));
    // Both clients use the same default device, so this login gives the account a new instance key
    // and the first client's key is outdated. That client may still report that it has expired.
    Client second(port);
    second.Play();
    EXPECT_EQ(first.Ask("getcampaigndetails")["failure_reason"_sym], Json("Outdated instance id"));
    EXPECT_TRUE(IsAccepted(first.Ask("reportinstanceexpired")));

    // The reload after a pause: the same key again, or the wish to keep the one it has.
    EXPECT_TRUE(IsAccepted(second.Ask("getuserdetails", {{"instance_key", second.instanceKey}})));
    EXPECT_TRUE(IsAccepted(second.Ask("getuserdetails", {{"instance_key", "-2"}})));
    second.Ask("initializemobilesession", {{"auth_ticket", ""}}); // a copy that came late
    EXPECT_TRUE(IsAccepted(second.Ask("getuserdetails", {{"instance_key", second.instanceKey}})));
    // The wish to keep a key only helps the client that holds the current one. The first client
    // must log in from the start, which in turn shuts out the second.
    EXPECT_FALSE(IsAccepted(first.Ask("getuserdetails", {{"instance_key", "-2"}})));
    EXPECT_FALSE(IsAccepted(first.Ask("getuserdetails", {{"instance_key", first.instanceKey}})));
    first.Play();
    EXPECT_FALSE(IsAccepted(second.Ask("getcampaigndetails")));
}

TEST_F(Start, ALateCopyOfTheFirstCallLeavesTheKeyAsItWas)
{
    Client game(port), next(port);
    game.Play();
    const Json first = game.Ask("initializemobilesession", {{"auth_ticket", ""}});
    EXPECT_EQ(game.Again(), first);
    const Parameters key = {{"instance_key", first.Read("instance_key"_sym, std::string())}};
    // Gives two different clients a call with the same number. If the server took the second for a
    // repetition of the first, it would answer with the old key, and the client that lost the
    // account could go on using it.
    next.requests = game.requests - 2; // its own first call has the same number
    next.Play();
    EXPECT_FALSE(IsAccepted(game.Ask("getuserdetails", key)));
}

TEST_F(Start, OnlyAdminsMakeTheCallsForDevelopers)
{
    Settings changed = settings;
    // The second account to be created will be the admin. Hence player has to log in before admin
    // below; swapped, the two would trade rights.
    changed.admins = {2};
    Restart(changed);
    Client player(port, "player"), admin(port, "admin");
    EXPECT_EQ(player.Play()["is_admin"_sym], Json(false));
    EXPECT_EQ(admin.Play()["is_admin"_sym], Json(true));
    const std::pair<std::string, Parameters> calls[]{
        {"admincheats", {{"admin_action", "give_chests"}}},
        {"alphachests", {}},
        {"saveshop3cache", {{"premium_id_caches", "[]"}}},
        {"qa_updateheroportraitinfo", {{"hero_id", "1001"}}},
        {"getuserdetails", {{"instance_key", "-999"}}},
    };
    for (const auto& [call, parameters] : calls) {
        // Each call is tried by both, so a refusal is known to come from the missing rights and
        // not from the parameters.
        EXPECT_FALSE(IsAccepted(player.Ask(call, parameters))) << call;
        EXPECT_TRUE(IsAccepted(admin.Ask(call, parameters))) << call;
    }
}

TEST_F(Start, ACodeLetsAnotherInstallationIn)
{
    Client one(port, "one"), two(port, "two");
    one.Play();
    two.Play();
    const Json code = one.Ask("getlinkcode", {{"create_if_not_found", "1"}})["link_code"_sym];
    EXPECT_EQ(code["seconds_left"_sym], Json(600));
    // Asking again without the wish to create a code returns the one that exists. The whole record
    // is compared, seconds_left included, which works because no time passes in between.
    EXPECT_EQ(one.Ask("getlinkcode")["link_code"_sym], code);
    const Parameters sent = {{"link_code", code["code"_sym].To<std::string>({})}};
    EXPECT_EQ(one.Ask("linkaccount", sent)["okay"_sym], Json(false)); // with itself
    EXPECT_EQ(two.Ask("linkaccount", {{"link_code", ""}})["okay"_sym], Json(false));
    // Validating a code must not use it up, since the link in the next line needs it.
    EXPECT_EQ(two.Ask("validatelinkcode", sent)["okay"_sym], Json(true));
    EXPECT_EQ(two.Ask("linkaccount", sent)["okay"_sym], Json(true));
    EXPECT_EQ(two.Ask("linkaccount", sent)["okay"_sym], Json(false)); // codes work once

    Client again(port, "two");
    again.Play();
    EXPECT_EQ(again.userId, one.userId);
    // Undoes the link: device two finds its own account again. Device one loses its way to the
    // first account as well, and its next login creates the third.
    EXPECT_TRUE(IsAccepted(again.Ask("resetexternalidlookup")));
    Client back(port, "two"), anew(port, "one");
    back.Play();
    anew.Play();
    EXPECT_EQ(back.userId, two.userId);
    EXPECT_EQ(anew.userId, "3");
}

}
