/*
 * Checks what becomes of the saves that clients send: what the server keeps, what it ignores, what
 * it refuses, and what it hands out in return. A test sends JSON with Save, looks in the answer
 * for the actions that the client is to carry out, and reads the account back with Play. Much of
 * it is about calls that arrive twice, late or cut off, which must neither pay nor count again.
 * Time comes from a clock that Pass moves, so hours away cost no waiting. The later tests follow a
 * party that played on alone and reports its progress afterwards.
 */
#include "base/codec.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "tests/playserver/client.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace playserver
{

class Save : public PlayServerTest
{
protected:
    // Opens a bare TCP connection to the server, for requests that an HTTP client wouldn't send.
    // The caller has to close it. A failed connection is reported, but the descriptor is returned
    // all the same.
    int Connect() const
    {
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        return line;
    }
    // The reference points into details. With a temporary, as in Party(game.Play()), it may be
    // used within the same statement or copied, but not kept.
    static const Json& Party(const Json& details) { return Items(details["game_instances"_sym]).at(0); }
    // Finds the first action of that name in an answer, or returns null. The pointer leads into
    // the answer, so the answer has to outlive it. Tests also use the null to show that an action
    // is missing.
    static const Json* Action(const Json& answer, std::string_view name)
    {
        for (const Json& action : Items(answer["actions"_sym]))
            if (action["action"_sym] == Json(name))
                return &action;
        return nullptr;
    }
};

TEST_F(Save, OutlivesTheServer)
{
    Client game(port);
    game.Play();
    // The save mixes what a client may decide with what it may not. The resets, the
    // multiplayer_points and the owned flag have to be ignored without the rest being refused.
    const Json answer = game.Save(R"({
        "options": {"auto_progress": 1, "sound": 0.25}, "stats": {"resets": 99, "multiplayer_points": 9, "monster_kills": 12},
        "heroes": [{"hero_id": 1001, "level": 60, "upgrades": [4001, 4002], "game_instance_id": 1, "owned": 0}],
        "game_instances": [{"game_instance_id": 1, "current_area": 7, "highest_area": 8, "gold": "1.23456789012345678e+400",
            "formation": [-1, 1001], "custom_name": null, "adventure_specific_data": {"dict_str_int": {"a": 1}}, "stats": {"gold_gained": "5e9"}}]
    })");
    ASSERT_TRUE(IsAccepted(answer));
    ASSERT_TRUE(Action(answer, "update_offline_properties"));

    // Later saves name only what has changed.
    EXPECT_TRUE(IsAccepted(game.Save(R"({"stats": {"boss_kills": 2}, "game_instances": []})")));

    Restart();
    // A new client reads the account from the restarted server, so what it sees has come through
    // the file and not from memory.
    Client later(port);
    const Json details = later.Play();
    EXPECT_EQ(details["is_new_game"_sym], Json(0));
    EXPECT_EQ(details["options"_sym]["sound"_sym], Json(0.25));
    EXPECT_EQ(details["stats"_sym]["monster_kills"_sym], Json(12));
    EXPECT_EQ(details["stats"_sym]["boss_kills"_sym], Json(2));
    EXPECT_EQ(details["stats"_sym]["resets"_sym], Json(0)); // the server counts these
    EXPECT_FALSE(details["stats"_sym].Has("multiplayer_points"_sym));
    const Json* hero = FindRecord(details["heroes"_sym], "hero_id"_sym, 1001);
    EXPECT_EQ((*hero)["level"_sym], Json(60));
    // The save didn't name feat_slots. A hero keeps the fields that a save leaves out.
    EXPECT_EQ((*hero)["feat_slots"_sym], Json(1));
    EXPECT_EQ((*hero)["owned"_sym], Json(1));
    EXPECT_EQ(Items((*hero)["upgrades"_sym]).size(), 2u);
    // The number has 18 digits and an exponent of 400, while a double ends near 1.8e308. It
    // survives just because it is handled as text.
    EXPECT_EQ(Party(details)["gold"_sym], Json("1.23456789012345678e+400")); // to the letter
    EXPECT_EQ(Party(details)["highest_area"_sym], Json(8));
    EXPECT_EQ(Party(details)["formation"_sym], Json(Json::List{-1, 1001}));
    EXPECT_EQ(Party(details)["adventure_specific_data"_sym]["dict_str_int"_sym]["a"_sym], Json(1));
}

TEST_F(Save, KeepsWhatThePlayerFollows)
{
    Client game(port);
    game.Play();
    game.Save(R"({"tracked_challenge_data": [{"challenge_set_id": 7, "challenges": [1011]}],
        "tracked_achievement_data": [3], "tracked_guide_quest_data": [4, 5], "external_achievements": [1]})");
    // The second save shows three rules. A list that is named replaces the old one, even if it is
    // empty; a list that isn't named stays; and external achievements are added to those already
    // known.
    game.Save(R"({"tracked_achievement_data": [], "external_achievements": [2]})");
    const Json details = game.Play();
    // The comparison is made on the written text, so the order of the keys counts, too.
    EXPECT_EQ(details["tracked_challenge_details"_sym].Write(),
        R"({"tracked_challenges":[{"challenge_set_id":7,"challenges":[1011]}],)"
        R"("tracked_achievements":[],"tracked_guide_quests":[4,5]})");
    EXPECT_EQ(details["external_achievements"_sym].Write(), "[1,2]");
}

TEST_F(Save, IsRefusedWholeWhenAnythingIsWrong)
{
    Client game(port);
    game.Play();
    // This good save leaves a value of 1, and each bad one below tries to change it. A single look
    // at the end then shows whether any of them got through in part.
    ASSERT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 1}, "game_instances": []})")));
    const std::string text = R"({"options": {"sound": 2}, "game_instances": []})";
    const std::string whole = base::Deflate(base::AsBytes(text));
    // The checksum is made of the unpacked text and a phrase, not of the bytes that are sent. So
    // the packed bytes can be damaged here while the checksum remains right.
    const auto send = [&](const std::string& bytes, const std::string& phrase) {
        return game.Tell("saveuserdetails",
            {{"details_compressed", base::ToBase64(base::AsBytes(bytes))},
                {"checksum", base::Md5(base::AsBytes(text + phrase))}});
    };
    const std::string right = "localplayserverchecksumtext";
    // Each call has one thing wrong: the checksum, packed data that ends too early, bytes after
    // its end, text that isn't Base64, no fields at all, a list in place of an object, and an
    // object that isn't closed.
    EXPECT_FALSE(IsAccepted(send(whole, "")));
    EXPECT_FALSE(IsAccepted(send(whole.substr(0, whole.size() / 2), right)));
    EXPECT_FALSE(IsAccepted(send(whole + "more", right)));
    EXPECT_FALSE(IsAccepted(game.Tell("saveuserdetails", {{"details_compressed", "%%%"}, {"checksum", ""}})));
    EXPECT_FALSE(IsAccepted(game.Tell("saveuserdetails", {})));
    EXPECT_FALSE(IsAccepted(game.Save("[1, 2]")));
    EXPECT_FALSE(IsAccepted(game.Save("{\"options\": {\"sound\": 3}")));
    // Brackets nested this deep could exhaust the stack of a parser that calls itself for every
    // level.
    EXPECT_FALSE(IsAccepted(game.Save(std::string(100'000, '['))));
    // Blanks before an object are valid JSON, and 40 MiB of them pack into very little. It is the
    // unpacked size that has to be limited.
    EXPECT_FALSE(IsAccepted(game.Save(std::string(40 << 20, ' ') + text))); // small on its way, too large unpacked
    EXPECT_EQ(game.Play()["options"_sym]["sound"_sym], Json(1));
    // The same text is accepted once nothing is wrong with it, so the refusals above were not due
    // to its content.
    EXPECT_TRUE(IsAccepted(send(whole, right)));
}

TEST_F(Save, IsKeptOnlyIfItCanBeReadAgain)
{
    Client game(port);
    game.Play();
    // The lists lie inside two objects, so a depth of 197 makes 199 levels in the text.
    const auto nested = [](std::size_t depth) {
        return "{\"options\": {\"deep\": " + std::string(depth, '[') + std::string(depth, ']')
            + "}, \"game_instances\": []}";
    };
    EXPECT_TRUE(IsAccepted(game.Save(nested(100))));
    // Such a save has to be refused when it arrives. If it were written to the file, the account
    // might be unreadable at the next start.
    EXPECT_FALSE(IsAccepted(game.Save(nested(197))));
    Restart();
    // The list still has its inner lists after the restart, so the accepted depth can be read back
    // as well as written.
    EXPECT_FALSE(Items(Client(port).Play()["options"_sym]["deep"_sym]).empty());
}

TEST_F(Save, ThatIsCutAnywhereChangesNothing)
{
    Client game(port);
    game.Play();
    ASSERT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 1}, "game_instances": []})")));
    std::string whole;
    // The logger rebuilds the request as it went over the line, so that it can be sent again byte
    // by byte.
    game.http.set_logger([&whole](const httplib::Request& sent, const httplib::Response&) {
        whole = sent.method + " " + sent.path + " HTTP/1.1\r\n";
        for (const auto& [name, value] : sent.headers)
            whole += name + ": " + value + "\r\n";
        whole += "\r\n" + sent.body;
    });
    const std::string file = settings.data + "/1.json";
    ASSERT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 2}, "game_instances": []})")));
    // The logger is taken away before the next save, because whole must keep the request with
    // sound 2. The account then goes back to 1, and a cut request that was taken for a whole one
    // would show in the file.
    game.http.set_logger({});
    ASSERT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 1}, "game_instances": []})")));
    const auto before = platform::ReadFile(file);
    // Guards against a capture that went wrong: with an empty text the loop would prove next to
    // nothing.
    ASSERT_GT(whole.size(), 400u);
    // Every length is tried, from nothing at all to the whole request, so the cut falls once at
    // each place in the request line, the headers and the body.
    for (std::size_t size = 0; size <= whole.size(); ++size) {
        const int line = Connect();
        // MSG_NOSIGNAL turns a connection closed by the server into an error. Without it a SIGPIPE
        // could end the whole test program.
        ASSERT_EQ(send(line, whole.data(), size, MSG_NOSIGNAL), ssize_t(size));
        char answer[12] = {};
        if (size == whole.size()) { // known already, so it is only answered
            // Twelve bytes are the length of "HTTP/1.1 200", the start of a status line.
            // MSG_WAITALL waits for all of them, so the server has answered before the file is
            // compared.
            EXPECT_EQ(recv(line, answer, sizeof answer, MSG_WAITALL), ssize_t(sizeof answer));
        }
        close(line);
    }
    EXPECT_EQ(platform::ReadFile(file), before);
}

// Names are kept in memory for as long as the server runs.
TEST_F(Save, BringsNoEndOfNewNames)
{
    Client game(port);
    game.Play();
    // Builds a save with 40,000 names that differ by their number, twice as many as may be added
    // below. The kind keeps the names of one call apart from those of another.
    const auto many = [](const char* kind) {
        std::string names;
        for (int i = 0; i < 40'000; ++i)
            names += base::Concat("\"", kind, "_", i, "\": 1, ");
        return "{\"options\": {" + names + "\"sound\": 1}, \"game_instances\": []}";
    };
    ASSERT_FALSE(IsAccepted(game.Save("{"))); // a refusal has names, too
    // The count is taken after the refused save, so that the names which any refusal needs are in
    // it already.
    const std::uint32_t before = base::Symbol::Total();
    const Json answer = game.Save(many("new"));
    EXPECT_NE(answer.Read("failure_reason"_sym, std::string()).find("too many different names"), std::string::npos);
    EXPECT_LE(base::Symbol::Total(), before + 20'000);
    // Names that are known cost nothing, so ordinary saves go on. For this account even a single
    // new name is now too many.
    EXPECT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 1}, "game_instances": []})")));
    EXPECT_FALSE(IsAccepted(game.Save(R"({"options": {"one_more": 1}, "game_instances": []})")));

    Client other(port, "another device");
    other.Play();
    // The limit belongs to an account: the name just refused to the first one is accepted from
    // another.
    EXPECT_TRUE(IsAccepted(other.Save(R"({"options": {"one_more": 1}, "game_instances": []})")));

    // Strangers have one limit together, and none of them uses up the player's.
    settings.port = static_cast<std::uint16_t>(port);
    // The port was fixed above, since other was connected before the restart and is used again
    // after it.
    Restart();
    Client player(port), third(port, "a third device");
    player.Play();
    player.Save("{}");
    other.Play();
    third.Play();
    // This save uses up what the strangers share. The third device has brought no name of its own
    // before, and yet its single new one is refused.
    EXPECT_FALSE(IsAccepted(other.Save(many("other"))));
    EXPECT_FALSE(IsAccepted(third.Save(R"({"options": {"yet_another": 1}})")));
    // It is the same name that was just refused to the third device. The order matters, because
    // after this save the name wouldn't be new any more.
    EXPECT_TRUE(IsAccepted(player.Save(R"({"options": {"yet_another": 1}})")));
}

TEST_F(Save, CanBeLargerThanAnyAddress)
{
    Client game(port);
    game.Play();
    std::string noise;
    // Digests offer the packing no repetitions to shorten, so the save stays large on its way and
    // not just when it is unpacked.
    for (int i = 0; i < 20'000; ++i)
        noise += base::Md5(base::AsBytes(std::to_string(i)));
    EXPECT_TRUE(IsAccepted(game.Save("{\"options\": {\"note\": \"" + noise + "\"}, \"game_instances\": []}")));
    EXPECT_EQ(game.Play()["options"_sym]["note"_sym], Json(noise));
}

TEST_F(Save, TakesNothingForWhatTheAccountHasNot)
{
    Client game(port);
    game.Play();
    // The save as a whole is accepted, and what doesn't fit is left out piece by piece: the party
    // 7, which the account doesn't have, the unknown hero 5, and the level of hero 1002, because
    // it is said to come from party 7.
    EXPECT_TRUE(IsAccepted(game.Save(
        R"({"active_game_instance_id": 7, "heroes": [{"hero_id": 5, "level": 9}, {"hero_id": 1002, "level": 9, "game_instance_id": 7}],
        "game_instances": [{"game_instance_id": 7, "gold": "1"}, {"game_instance_id": 1, "current_area": 0, "highest_area": -4}]})")));
    const Json details = game.Play();
    EXPECT_EQ(details["active_game_instance_id"_sym], Json(1));
    EXPECT_EQ(Items(details["game_instances"_sym]).size(), 1u);
    EXPECT_EQ((*FindRecord(details["heroes"_sym], "hero_id"_sym, 1002))["level"_sym], Json(0));
    // An area below the first is raised to 1.
    EXPECT_EQ(Party(details)["highest_area"_sym], Json(1)); // there is no area 0
}

TEST_F(Save, WithOddSeatsLetsThePartySetOutAgain)
{
    Client game(port);
    game.Play();
    // The seats hold a single odd entry. Neither the reset nor the start of the next adventure may
    // fail because of it, or the party would be stuck.
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 51, "hero_in_seats": [7]}]})");
    game.Ask("softreset", {{"game_instance_id", "1"}});
    EXPECT_TRUE(IsAccepted(game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", "9001"}})));
}

TEST_F(Save, BringsTheBossChest)
{
    Client game(port);
    game.Play();
    // The flag alone asks for the loot. No fight is named here, and the other boss tests cover
    // that case.
    const Json answer = game.Save(R"({"game_instances": [{"game_instance_id": 1, "expect_boss_loot": true}]})");
    const Json* award = Action(answer, "award_boss_loot");
    ASSERT_TRUE(award);
    EXPECT_EQ(Items((*award)["loot"_sym]).at(0)["add_soft_currency"_sym], Json(10));

    // The player may end the adventure before its sack is open.
    const Json reset = game.Ask("softreset", {{"game_instance_id", "1"}});
    const Json* gems = Action(reset, "set_gems");
    ASSERT_TRUE(gems);
    // The gems of an unopened sack are in the account already. The reset therefore tells the
    // client the full amount, which has to agree with what Play says.
    EXPECT_EQ((*gems)["gems"_sym], game.Play()["red_rubies"_sym]);
}

// A fight is named until its chest is there.
TEST_F(Save, PaysABossOnce)
{
    Client game(port);
    game.Play();
    std::string told;
    const std::string first = R"({"number": 7, "area": 5})", second = R"({"number": 8, "area": 10})";
    // The saves play out lost answers: the first fight is sent three times, the last time together
    // with the second one, which then comes once more alone.
    for (const std::string& fights : {std::string(), first, first, first + ", " + second, second, std::string()}) {
        const Json answer = game.Save(
            base::Concat(R"({"game_instances": [{"game_instance_id": 1, "expect_boss_loot": true, "boss_fights": [)",
                fights, "]}]}"));
        const Json* const award = Action(answer, "award_boss_loot");
        // When a fight is named again, its loot is told again but not paid again. The gems sent
        // along are the balance without that loot, so the client arrives at the right sum: 10 gems
        // after the first fight are told as 0, and the loot brings the 10.
        const Json* const before = Action(answer, "set_gems"); // the client adds the loot to them
        told += base::Concat(
            award ? Items((*award)["loot"_sym]).size() : 0, before ? (*before)["gems"_sym].Write() : "-", " ");
    }
    // Each group is the number of loot entries followed by the gems. So "20" means 2 entries and 0
    // gems, "40" means 4 and 0, and "210" means 2 and 10, the balance of 20 without the second
    // boss.
    EXPECT_EQ(told, "0- 2- 20 40 210 0- "); // each first boss has a silver chest, too
    // Five fights were named in all, but there were two bosses with 10 gems each.
    EXPECT_EQ(game.Play()["red_rubies"_sym], Json(20));
    const Json journal = game.Ask("getPlayHistory", {{"page", "1"}, {"types", "[18]"}});
    EXPECT_EQ(Items(journal["entries"_sym]).at(0)["info"_sym].Write(), // the area is where the boss stood
        R"({"area_id":10,"loot":[{"add_soft_currency":10,"after":20},{"add_chest":1,"count":1}]})");

    // The report of a time away may name a fight, and come again.
    for (int i = 0; i < 2; ++i) {
        const Json answer = game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "boss_fights": [)",
            second, R"(], "offline_progress_details": {"run_number": 5}}]})"));
        ASSERT_TRUE(Action(answer, "award_boss_loot"));
        // Both times the balance is 20 - 10 = 10, so the fight that was paid before isn't paid by
        // the report either.
        EXPECT_EQ((*Action(answer, "set_gems"))["gems"_sym], Json(10));
    }
}

TEST_F(Save, ThatIsLateChangesNothing)
{
    Client game(port);
    game.Play();
    EXPECT_TRUE(IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "gold": "200"}]})")));
    // Going back by one would give the next save the number of the last one, and it would look
    // like a repetition. Going back by two gives it a smaller number, so it counts as late.
    game.requests -= 2; // sent before the last one
    EXPECT_FALSE(IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "gold": "100"}]})")));
    EXPECT_EQ(Party(game.Play())["gold"_sym], Json("200"));
}

TEST_F(Save, BringsAChestFromEachNewBossOfAnAdventure)
{
    Client game(port);
    game.Play();
    std::string won;
    // Beats one boss for each area and notes the gems, and whether a chest came with them. The
    // fights aren't named here, so current_area tells which boss it was.
    const auto beat = [&](std::initializer_list<std::string_view> bosses) {
        for (const std::string_view area : bosses) {
            const Json answer = game.Save(base::Concat(
                R"({"game_instances": [{"game_instance_id": 1, "expect_boss_loot": true, "current_area": )", area,
                "}]}"));
            const Json loot = (*Action(answer, "award_boss_loot"))["loot"_sym];
            won += base::Concat(loot.Items()[0].Read("add_soft_currency"_sym, 0),
                std::ranges::any_of(loot.Items(), [](const Json& one) { return one.Has("chest_type_id"_sym); })
                    ? "+chest "
                    : " ");
        }
    };
    beat({"5", "10", "10", "5", "15"});
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 26}]})");
    game.Ask("softreset", {{"game_instance_id", "1"}});
    ASSERT_TRUE(IsAccepted(game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", "9002"}})));
    beat({"5", "10", "5"});
    // A boss brings 10 gems and a chest the first time and 2 gems after that. In the second
    // adventure the bosses of areas 5 and 10 are new again, so the count is kept for each
    // adventure.
    EXPECT_EQ(won, "10+chest 10+chest 2 2 10+chest 10+chest 10+chest 2 ");
}

// An earlier version counted the bosses of the first adventure alone.
TEST_F(Save, BringsNoChestOfABossWhoWasBeatenLongAgo)
{
    // The two marks disagree: the old one says area 10, the newer one says area 5 for adventure
    // 9001. The higher one holds, so just the boss of area 15 still has a chest.
    MakeAccount(R"({"bosses_searched": 10, "bosses_with_chest": {"9001": 5}})");
    Client game(port);
    game.Play();
    std::string chests;
    for (const char* const area : {"5", "10", "15"}) {
        const Json answer = game.Save(base::Concat(
            R"({"game_instances": [{"game_instance_id": 1, "expect_boss_loot": true, "current_area": )", area, "}]}"));
        // The gems are the first entry, so more than one entry means that there was a chest.
        chests += (*Action(answer, "award_boss_loot"))["loot"_sym].Items().size() > 1 ? '+' : '-';
    }
    EXPECT_EQ(chests, "--+");
}

TEST_F(Save, TellsHowLongAPartyWasAway)
{
    Client game(port);
    game.Play();
    ASSERT_TRUE(
        IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 4, "gold": "3e6"}]})")));
    Pass(60);
    EXPECT_EQ(Party(game.Play())["offline_progress_required"_sym], Json(false));
    // Reading the account doesn't count as a save. The 60 seconds from before and these 3540 add
    // up to the hour expected below.
    Pass(3540);
    const Json away = game.Play();
    EXPECT_EQ(Party(away)["seconds_since_last_save"_sym], Json(3600));
    EXPECT_EQ(Party(away)["offline_progress_required"_sym], Json(true));

    // A game whose machine has slept tells until when it played.
    for (const auto& [until, seconds] :
        std::initializer_list<std::pair<std::int64_t, std::int64_t>>{{600, 3000}, {0, 3000}, {9999, 0}}) {
        ASSERT_TRUE(IsAccepted(game.Save(base::Concat(R"({"played_until": )", start + until,
            R"(, "game_instances": [{"game_instance_id": 1, "highest_area": 4, "gold": "3e6"}]})"))));
        const Json details = game.Play();
        EXPECT_EQ(Party(details)["seconds_since_last_save"_sym], Json(seconds)) << until;
        EXPECT_EQ(details["seconds_since_last_save"_sym], Json(seconds)) << until;
    }
    // A party in the background was told of an hour away. What its catch-up itself took is still to come.
    ASSERT_TRUE(
        IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 4, "gold": "3e6"}]})")));
    Pass(3780);
    // Of the 3780 seconds 3600 were caught up, which leaves 180. A negative number changes
    // nothing, and one that is too large leaves 0 and not less.
    for (const auto& [caughtUp, left] :
        std::initializer_list<std::pair<std::int64_t, std::int64_t>>{{3600, 180}, {-5, 180}, {9999, 0}}) {
        const Json answer = game.Save(base::Concat(
            R"({"game_instances": [{"game_instance_id": 1, "highest_area": 4, "gold": "3e6", "seconds_caught_up": )",
            caughtUp, "}]}"));
        EXPECT_EQ((*Action(answer, "update_offline_properties"))["time_since_last_save"_sym], Json(left)) << caughtUp;
        // The 180 seconds that are left are enough for another catch-up, since it is worth it from
        // 120 on.
        EXPECT_EQ(Party(game.Play())["offline_progress_required"_sym], Json(left > 0)) << caughtUp;
    }
    Pass(3600);

    // It catches up, saves and reads itself anew: it must not begin again.
    ASSERT_TRUE(IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 9, "gold": "15e6",
        "offline_progress_details": {"offline_time_simulated": 3600, "offline_gold_gained": "12e6", "stop_reason": "cancel"}}]})")));
    const Json reloaded = game.Ask("getusergameinstance", {{"game_instance_id", "-1"}})["details"_sym];
    EXPECT_EQ(reloaded["offline_progress_required"_sym], Json(false));
    EXPECT_EQ(reloaded["has_unseen_offline_progress"_sym], Json(true));
    const Json results = game.Ask("getunseenofflineprogress", {{"game_instance_id", "1"}})["results"_sym];
    // The report doesn't say how far the party came. The result is worked out from the save before
    // it: area 4 to 9 makes 5, and the gold rose from 3e6 to 15e6.
    EXPECT_EQ(results["areas_completed"_sym], Json(5));
    EXPECT_EQ(results["gold"_sym], Json("12e6"));
    EXPECT_EQ(results["gold_start"_sym], Json("3e6"));
    EXPECT_EQ(results["gold_end"_sym], Json("15e6"));
    EXPECT_EQ(results["last_stop_reason"_sym], Json("canceled"));
    EXPECT_TRUE(IsAccepted(game.Ask("setseenofflineprogress", {{"game_instance_id", "1"}})));
    // Once the player has seen the results they are gone, so the next report starts afresh.
    EXPECT_FALSE(game.Ask("getunseenofflineprogress", {{"game_instance_id", "1"}}).Has("results"_sym));

    // The next time it stays where the player left it, which isn't the highest area that it has reached.
    ASSERT_TRUE(
        IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "current_area": 7, "highest_area": 9,
        "offline_progress_details": {"offline_time_simulated": 3600, "stop_reason": "no_auto_progress"}}]})")));
    const Json stayed = game.Ask("getunseenofflineprogress", {{"game_instance_id", "1"}})["results"_sym];
    EXPECT_EQ(stayed["start_area"_sym], Json(7));
    EXPECT_EQ(stayed["end_area"_sym], Json(7));
}

// Until a catch-up is worth it.
TEST_F(Save, AddsUpShortTimesAway)
{
    Client game(port);
    game.Play();
    // Each row holds the seconds the client still owes, the seconds that pass, and their sum: 50 +
    // 60 = 110 isn't enough yet, and 110 + 20 = 130 is. In the last row the party has caught up
    // and starts from 0.
    for (const auto& [behind, passed, told] :
        std::initializer_list<std::array<int, 3>>{{0, 50, 50}, {50, 60, 110}, {110, 20, 130}, {0, 10, 10}}) {
        // Two saves name the same debt, 30 seconds apart. It must not be added twice, and the time
        // between the saves was played and doesn't count as time away.
        for (int i = 0; i < 2; ++i) {
            Pass(30);
            ASSERT_TRUE(IsAccepted(game.Save(base::Concat(
                R"({"game_instances": [{"game_instance_id": 1, "highest_area": 4, "gold": "3e6", "seconds_behind": )",
                behind, "}]}"))));
        }
        Pass(passed);
        const Json party = Party(game.Play());
        EXPECT_EQ(party["seconds_since_last_save"_sym], Json(told));
        EXPECT_EQ(party["offline_progress_required"_sym], Json(told >= 120));
    }
}

// A party on its own beats bosses, too. Those behind area 50 have nothing.
TEST_F(Save, BringsWhatBossesHadWhileThePartyWasAlone)
{
    Client game(port);
    game.Play();
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 8}]})");
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "boss_fights": [{"number": 1, "area": 10}]}]})");
    // This is read after the boss of area 10 was paid, so the differences below hold just what the
    // time alone brought.
    const Json before = game.Play();
    // The run number tells the reports apart. One with the same number is the same report again,
    // whatever became of its answer.
    const auto comeBack = [&](int run, int area) {
        return game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", area,
            R"(, "offline_progress_details": {"stop_reason": "timeout", "run_number": )", run, "}}]}"));
    };
    const auto gained = [&](const Json& now) {
        return std::pair(now["red_rubies"_sym].To(0) - before["red_rubies"_sym].To(0),
            now["chests"_sym]["1"].To(0) - before["chests"_sym]["1"].To(0));
    };
    for (int i = 0; i < 2; ++i) { // its answer got lost
        const Json answer = comeBack(1, 40);
        ASSERT_TRUE(Action(answer, "award_boss_loot_offline"));
        // From area 8 to 40 the party passed the bosses of areas 10 to 35. The one of area 10 was
        // beaten before and brings 2 gems, the five others bring 10 gems and a chest each: 2 + 5 *
        // 10 = 52.
        EXPECT_EQ((*Action(answer, "award_boss_loot_offline"))["loot"_sym],
            *Json::Parse(R"([{"add_soft_currency": 52}, {"chest_type_id": 1, "count": 5}])"));
        EXPECT_EQ(gained(game.Play()), std::pair(52, 5)); // the one of area 10 is here already
    }
    // A new run that gets no further than area 40 has no boss to pay for.
    EXPECT_FALSE(Action(comeBack(2, 40), "award_boss_loot_offline"));
    comeBack(3, 500);
    const Json now = game.Play();
    // Up to area 500 just the bosses of areas 40, 45 and 50 are added: 52 + 3 * 10 = 82 gems and 5
    // + 3 = 8 chests.
    EXPECT_EQ(gained(now), std::pair(82, 8));
    const Json& stats = now["game_instances"_sym].Items()[0]["stats"_sym]; // for the end of the adventure
    EXPECT_EQ(stats["this_reset_gems_earned"_sym], Json(82));
    EXPECT_EQ(stats["this_reset_silver_chests_found"_sym], Json(8));
    // The results gather all runs that the player hasn't seen yet, and here the chest goes by
    // another key than in the action.
    EXPECT_EQ(game.Ask("getunseenofflineprogress", {{"game_instance_id", "1"}})["results"_sym]["boss_loot"_sym],
        *Json::Parse(R"([{"add_soft_currency": 82}, {"add_chest": 1, "count": 8}])"));
}

TEST_F(Save, CountsOnlyTheTimePlayed)
{
    Client game(port);
    game.Play();
    const std::string save = R"({"game_instances": [{"game_instance_id": 1}]})";
    game.Save(save);
    // In each round the time before Play is time away and doesn't count. After it 20 and 100
    // seconds pass before saves, which makes 120 a round and 240 in both, however long the absence
    // was.
    for (const std::int64_t away : {600, 36'000}) {
        Pass(away);
        game.Play();
        Pass(20);
        game.Save(save);
        Pass(100);
        game.Save(save);
    }
    const Json details = game.Play();
    EXPECT_EQ(details["seconds_played"_sym], Json(240));
    EXPECT_EQ(Party(details)["seconds_since_reset"_sym], Json(240));
    game.Ask("softreset", {{"game_instance_id", "1"}});
    // The reset starts the party's own count anew.
    EXPECT_EQ(Party(game.Play())["seconds_since_reset"_sym], Json(0));
}

TEST_F(Save, OfAYearLongPastIsNoTimeAway)
{
    constexpr std::int64_t day = 86'400;
    Client game(port);
    game.Play();
    const std::string save = R"({"game_instances": [{"game_instance_id": 1}]})";
    // By a hundred days the clock may have been ahead before, so that time counts.
    for (const auto& [behind, away] : std::initializer_list<std::pair<std::int64_t, std::int64_t>>{
             {2000 * day, 3600}, {100 * day, 100 * day + 3600}}) {
        game.Save(save);
        Pass(-behind);
        game.Play();
        game.Save(save);
        Pass(behind + 3600);
        const Json details = game.Play();
        EXPECT_EQ(details["seconds_since_last_save"_sym], Json(away)) << behind;
        EXPECT_EQ(Party(details)["seconds_since_last_save"_sym], Json(away)) << behind;
    }
}

// The account's part is written together with the party, and only once, though the answer gets lost.
TEST_F(Save, TakesWhatAPartyUsedMeanwhile)
{
    MakeAccount(R"({"buffs": [{"buff_id": 3, "inventory_amount": 5}], "stats": {"monster_kills": 7}})");
    Client game(port);
    game.Play();
    const Json sets = game.Ask("getchallengesetdetails");
    const Json* const set = FindRecord(sets["defines"_sym]["challenge_set_defines"_sym], "id"_sym, 1);
    // The name of the counter is taken from the server's own answer, so the test works with
    // whichever one the first challenge uses.
    const std::string counter = (*set)["details"_sym]["challenges"_sym].Items()[0].Read("user_stat"_sym, std::string());
    game.Save(base::Concat(
        R"({"challenge_sets": [{"challenge_set_id": 1, "user_data": {"stats": {")", counter, R"(": "100"}}}]})"));
    // Puts the potions, the kills and the challenge counter into one text, so that a single
    // comparison shows all three after each step.
    const auto look = [&] {
        const Json details = game.Play();
        const Json* const challenges = FindRecord(details["challenge_sets"_sym], "challenge_set_id"_sym, 1);
        return base::Concat(details["buffs"_sym].Items()[0].Read("inventory_amount"_sym, 0), " ",
            details["stats"_sym].Read("monster_kills"_sym, 0), " ",
            (*challenges)["user_data"_sym]["stats"_sym][std::string_view(counter)].To(0));
    };
    EXPECT_EQ(look(), "5 7 100");
    // The party used 2 potions and brings 10 kills and 30 for the challenge. These are amounts to
    // add, unlike the totals in the rest of a save.
    const std::string save = base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 4,
        "offline_progress_details": {"run_number": 5, "stop_reason": "timeout"}, "account_part": {"potions": {"3": 2},
        "stats": {"monster_kills": 10}, "challenges": {")",
        counter, R"(": {"value": "30", "func": 1, "patron_id": 1}}}}]})");
    // The second round repeats the save with the same run number, and the amounts stay at 5 - 2 =
    // 3, 7 + 10 = 17 and 100 + 30 = 130.
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(IsAccepted(game.Save(save)));
        EXPECT_EQ(look(), "3 17 130");
    }
    // The client hasn't heard of it: its totals lack what the party brought.
    EXPECT_TRUE(IsAccepted(game.Save(base::Concat(R"({"open_reports": [5], "stats": {"monster_kills": 8},
        "challenge_sets": [{"challenge_set_id": 1, "user_data": {"stats": {")",
        counter, R"(": "101"}}}]})"))));
    // open_reports names the reports that the client's totals don't contain yet, so theirs are
    // added on top: 8 + 10 = 18 and 101 + 30 = 131. Taking the 8 as it stands would lose the
    // party's kills.
    EXPECT_EQ(look(), "3 18 131");
    // Naming the report again without any totals must not add it another time.
    EXPECT_TRUE(IsAccepted(game.Save(R"({"open_reports": [5]})")));
    EXPECT_EQ(look(), "3 18 131");
}

TEST_F(Save, AddsWhatAPartyHealedAndHurt)
{
    // The values come as numbers and as text, and some are beyond what a double can hold. They
    // have to be added without changing from one form to the other.
    MakeAccount(
        R"({"stats": {"oskava_total_healing": 2, "tivarel_total_healing": 1e30, "vennik_dark_luck_gold": "5e400",
            "monsters_met": "2E+30", "rush_stacks": "2"}})");
    Client game(port);
    game.Play();
    EXPECT_TRUE(IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "account_part": {"stats":
        {"oskava_total_healing": 0.5, "tivarel_total_healing": 1e30, "vennik_dark_luck_gold": "1e400",
        "monsters_met": 7, "rush_stacks": "-2.5"}}}]})")));
    const Json stats = game.Play()["stats"_sym];
    EXPECT_EQ(stats["oskava_total_healing"_sym].To(0.0), 2.5);
    EXPECT_EQ(stats["tivarel_total_healing"_sym].To(0.0), 2e30);
    // The sum 5e400 + 1e400 is larger than any double, so it has to be worked out on the text.
    EXPECT_EQ(stats["vennik_dark_luck_gold"_sym], Json("6e400"));
    // Seven is far too small to show beside 2e30. The sum is written in a single form, whichever
    // way the number was written before.
    EXPECT_EQ(stats["monsters_met"_sym], Json("2e30"));
    // The sum 2 - 2.5 would be negative, and it ends at 0 instead.
    EXPECT_EQ(stats["rush_stacks"_sym], Json("0")) << "another party has used some up";
}

// The core goes on until the time away is over. The player hears of all runs together.
TEST_F(Save, LetsACoreBeginTheAdventureAgain)
{
    Client game(port);
    game.Play();
    const auto finish = [&](int areas) {
        game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )", areas,
            R"(, "stats": {"gold_gained": "1e9"}}]})"));
        EXPECT_TRUE(IsAccepted(game.Ask("softreset", {{"game_instance_id", "1"}})));
    };
    // Sends what a party did alone: how often the core reset it, the seconds it simulated, why it
    // stopped, and the area it is in now. These reports have no run_number, unlike the one that is
    // sent twice further down.
    const auto report = [&](int resets, int seconds, std::string_view reason, int area) {
        return game.Save(base::Concat(
            R"({"heroes": [{"hero_id": 1001, "level": 40}], "game_instances": [{"game_instance_id": 1, "highest_area": )",
            area, R"(, "stats": {"gold_gained": "1e9"}, "offline_progress_details": {"offline_gold_gained": "1e9",
            "idled_seconds": 20, "did_resets": )",
            resets, R"(, "offline_time_simulated": )", seconds, R"(, "stop_reason": ")", reason,
            R"(", "tikkor_reset_area": 15}}]})"));
    };
    for (const char* const next : {"9002", "9401", "9004"}) {
        finish(51);
        ASSERT_TRUE(IsAccepted(game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", next}})));
    }
    Pass(3600);
    // One reset after 600 of the 3600 seconds leaves 3000, so the party starts the same adventure
    // again and has more to catch up.
    const Json first = report(1, 600, "tikkor_reset", 26);
    const Json* const home = Action(first, "offline_reset_heroes");
    ASSERT_TRUE(home);
    // The report says level 40, but after a reset the hero starts again, and the client has to be
    // told.
    EXPECT_EQ((*home)["heroes"_sym]["1001"]["level"_sym], Json(1));
    EXPECT_EQ((*Action(first, "update_offline_properties"))["time_since_last_save"_sym], Json(3000));
    Json party = game.Ask("getusergameinstance", {{"game_instance_id", "1"}})["details"_sym];
    EXPECT_TRUE(party["highest_area"_sym] == Json(1) && party["current_adventure_id"_sym] == Json(9004)
        && party["first_load_on_adventure"_sym] == Json(true) && party["offline_progress_required"_sym] == Json(true));

    // One report may stand for several runs, here three. Together with the first one that makes 4
    // resets, and 3000 - 2900 leaves 100 seconds.
    report(3, 2900, "tikkor_reset", 16);
    party = game.Ask("getusergameinstance", {{"game_instance_id", "1"}})["details"_sym];
    EXPECT_EQ(party["offline_progress_required"_sym], Json(false)); // 100 seconds aren't worth it
    EXPECT_EQ(party["auto_reset_stats"_sym]["resets_since_last_manual"_sym], Json(4));
    report(0, 100, "timeout", 3);
    const Json results = game.Ask("getunseenofflineprogress", {{"game_instance_id", "1"}})["results"_sym];
    EXPECT_EQ(results["resets"_sym], Json(4));
    // The results add up all three reports: 600 + 2900 + 100 seconds. The idle time is 20 in each,
    // which makes 60.
    EXPECT_EQ(results["offline_time"_sym], Json(3600));
    EXPECT_EQ(results["idled_seconds"_sym], Json(60));
    // A run that ends in area 26 has completed 25, the three runs to area 16 have 15 each, and the
    // last one to area 3 has 2.
    EXPECT_EQ(results["areas_completed"_sym], Json(25 + 3 * 15 + 2));
    EXPECT_EQ(results["gold"_sym], Json("3e9"));
    EXPECT_EQ(results["end_area"_sym], Json(3));
    // The first run beats five new bosses for 10 gems and a chest each. The three others meet
    // three of them again for 2 gems each: 50 + 3 * 3 * 2 = 68.
    EXPECT_EQ(results["boss_loot"_sym], // of five bosses, and of three in each of the other runs
        *Json::Parse(R"([{"add_soft_currency": 68}, {"add_chest": 1, "count": 5}])"));
    EXPECT_EQ(results["reset_rewards"_sym]["reset_currency"_sym], Json(64.0 + 5)); // one was completed

    // The report arrives again, because its answer got lost.
    const Json favor = game.Play()["reset_currencies"_sym];
    const char* const again = R"({"heroes": [{"hero_id": 1001, "level": 40}], "game_instances": [{"game_instance_id": 1,
        "highest_area": 16, "stats": {"gold_gained": "1e9"}, "offline_progress_details":
        {"run_number": 77, "did_resets": 1, "stop_reason": "tikkor_reset", "tikkor_reset_area": 15}}]})";
    game.Save(again);
    const Json once = game.Play();
    // This shows that the first report did pay favor. Without it the comparison below would also
    // hold if neither had done anything.
    EXPECT_NE(once["reset_currencies"_sym], favor);
    // The client still needs the action, as the first answer never reached it, but the account
    // must not change a second time.
    EXPECT_TRUE(Action(game.Save(again), "offline_reset_heroes"));
    const Json twice = game.Play();
    EXPECT_EQ(twice["reset_currencies"_sym], once["reset_currencies"_sym]);
    EXPECT_EQ(twice["heroes"_sym], once["heroes"_sym]);

    // An adventure that can be done once isn't begun again, and the client stops asking.
    finish(4);
    ASSERT_TRUE(IsAccepted(game.Ask("setcurrentobjective", {{"game_instance_id", "1"}, {"adventure_id", "9001"}})));
    EXPECT_TRUE(Action(report(1, 600, "tikkor_reset", 16), "instance_offline_reset_failed"));
}

}
