/*
 * Checks the cores over HTTP: buying and assigning them, what they learn from areas, and what
 * becomes of their pieces and layouts. The fixture logs a player in and collects free chests
 * before each test. Progress is then reported through Save and read back with Play or from the
 * actions in the answer.
 */
#include "base/text.h"
#include "tests/playserver/client.h"

namespace playserver
{

class Cores : public PlayServerTest
{
protected:
    Cores()
    {
        game.Play();
        game.Ask("purchasefreepremiumitem", {{"premium_item_id", "101"}}); // two silver chests, and one more:
        game.Ask("claimfreeitem", {{"free_item_id", "1"}});
    }

    // Points into details, so details must outlive the result; null when the tile isn't owned.
    const Json* Owned(const Json& details, std::int64_t tile)
    {
        return FindRecord(details["tiles"_sym], "tile_id"_sym, tile);
    }

    // The base constructor has set port before this member is made.
    Client game{port};
};

TEST_F(Cores, AreBoughtAssignedAndLearn)
{
    // The same request is refused before the purchase and accepted after it, so owning the core is
    // what decides.
    const Parameters save = {{"core_id", "1"}, {"grid", "[[0,101,101,0]]"}, {"game_instance_id", "1"},
        {"formation_saves", "{\"901\":4}"}, {"area_goal", "80"}, {"buffs", "{}"}, {"checkin_timestamp", "5"},
        {"properties", R"({"toggle_preferences":{"reset":true}})"}};
    EXPECT_FALSE(IsAccepted(game.Ask("savetikkor", save))); // not owned yet
    EXPECT_EQ(game.Ask("purchasetikkorcore", {{"core_id", "2"}})["okay"_sym], Json(false)); // no gems
    const Json bought = game.Ask("purchasetikkorcore", {{"core_id", "1"}});
    EXPECT_EQ(bought["tikkor_saves"_sym]["1"]["core_id"_sym], Json(1));
    ASSERT_TRUE(Owned(bought, 101));
    EXPECT_EQ((*Owned(bought, 101))["count"_sym], Json(4));
    EXPECT_EQ(game.Ask("purchasetikkorcore", {{"core_id", "1"}})["okay"_sym], Json(false));

    EXPECT_TRUE(IsAccepted(game.Ask("savetikkor", save)));
    // Area 8 has been reached, so seven are done and the core learns 7.
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 8, "current_area": 8}]})");
    Json core = game.Play()["tikkor_saves"_sym]["1"];
    EXPECT_EQ(core["exp_total"_sym], Json(7));
    EXPECT_TRUE(core["instance_id"_sym] == Json(1) && core["formation_saves"_sym]["901"] == Json(4));
    EXPECT_TRUE(game.Play()["chests"_sym]["230"].IsNothing());
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "highest_area": 22, "current_area": 22}]})");
    EXPECT_EQ(game.Play()["chests"_sym]["230"], Json(1)); // for the second level
    // Instance 0 takes the core away from its party.
    game.Ask(
        "assigntikkor", {{"core_id_1", "1"}, {"core_instance_1", "0"}, {"core_id_2", "0"}, {"core_instance_2", "0"}});
    EXPECT_EQ(game.Play()["tikkor_saves"_sym]["1"]["instance_id"_sym], Json(0));
}

// After a login the client itself counts the area on which a catch-up ends, and no other.
TEST_F(Cores, TellWhatACatchUpTaughtThem)
{
    game.Ask("purchasetikkorcore", {{"core_id", "1"}});
    game.Ask("assigntikkor", {{"core_id_1", "1"}, {"core_instance_1", "1"}, {"core_id_2", "0"}});
    const auto told = [&](int area, int type) {
        const Json answer = game.Save(base::Concat(R"({"game_instances": [{"game_instance_id": 1, "highest_area": )",
            area, R"(, "offline_progress_details": {"stop_reason": "timeout", "offline_type": )", type, "}}]}"));
        for (const Json& action : answer["actions"_sym].Items())
            if (action.Has("exp_gained"_sym))
                return action["exp_gained"_sym];
        return Json();
    };
    // Type 1 tells all ten areas done before area 11.
    EXPECT_EQ(told(11, 1), Json(10));
    // Ten more are done up to area 21, but only nine are told, as the client adds the last one
    // itself. The account still gets all ten, which makes 20.
    EXPECT_EQ(told(21, 0), Json(9));
    EXPECT_EQ(game.Play()["tikkor_saves"_sym]["1"]["exp_total"_sym], Json(20));
}

TEST_F(Cores, PiecesBecomeComponentsAndBetterPieces)
{
    game.Ask("purchasetikkorcore", {{"core_id", "1"}});
    const auto scrap = [&](const char* count) {
        return game.Ask("consumetikkorpiece", {{"tile_id", "101"}, {"consume_amount", count}});
    };
    // Only four are owned. The refusal takes none, so scrapping two leaves two for the upgrade,
    // which also takes none when refused.
    EXPECT_EQ(scrap("5")["okay"_sym], Json(false));
    const Json scrapped = scrap("2");
    EXPECT_TRUE(scrapped["okay"_sym] == Json(2) && scrapped["consumed"_sym] == Json(2));
    const auto upgrade = [&] { return game.Ask("upgradetikkorpiece", {{"tile_id", "101"}, {"take_components", "0"}}); };
    EXPECT_EQ(upgrade()["okay"_sym], Json(false)); // 10 of 2
    EXPECT_EQ((*Owned(game.Play(), 101))["count"_sym], Json(2));
}

TEST_F(Cores, KeepLayouts)
{
    const auto save = [&](Parameters more) {
        more.emplace("name", "Long way round");
        more.emplace("grid", "[[1,2]]");
        return IsAccepted(game.Ask("savetikkorlayout", more));
    };
    const auto names = [&] { return Items(game.Ask("gettikkorlayoutsaves", {{"core_id", "1"}})["saves"_sym]).size(); };
    EXPECT_TRUE(save({{"core_id", "1"}}) && save({{"core_id", "1"}}) && save({{"core_id", "2"}}));
    EXPECT_EQ(names(), 2u);
    // Layouts are numbered from 1, so number 2 is the second one of core 1; core -1 deletes it.
    EXPECT_TRUE(save({{"save_id", "2"}, {"core_id", "-1"}}));
    EXPECT_EQ(names(), 1u);
}

}
