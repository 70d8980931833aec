/*
 * Checks through client calls that line-ups are stored under their campaign, and that blessings
 * are bought with the currency from a soft reset and can be given back. Both follow the same path:
 * a call changes the account, and a later Play shows what was kept. Blessings need gold gained and
 * a reset first, as the purse is empty before.
 */
#include "tests/playserver/client.h"

namespace playserver
{

class Formations : public PlayServerTest
{
protected:
    static const Json& Party(const Json& details) { return Items(details["game_instances"_sym]).at(0); }
};

TEST_F(Formations, AreKeptForTheirCampaign)
{
    Client game(port);
    const std::string campaign = Party(game.Play()).Read("formation_saves_v2_campaign_id"_sym, std::string());
    const auto save = [&](const std::string& under, const std::string& name, Parameters more = {}) {
        // Keys already in `more` win over these, since merge doesn't replace them.
        more.merge(Parameters{{"campaign_id", under}, {"name", name}, {"favorite", "1"}, {"formation", "[1001,-1]"},
            {"familiars", "{}"}, {"specializations", R"({"1001":[4006]})"}, {"feats", "{}"}});
        return game.Ask("SaveFormation", std::move(more));
    };
    const std::string id = save(campaign, "For bosses").Read("formation_save_id"_sym, std::string());
    ASSERT_FALSE(id.empty());
    // Falling back to `id` makes an answer without a number fail.
    EXPECT_NE(save("9003", "Elsewhere").Read("formation_save_id"_sym, id), id);
    EXPECT_EQ(
        save(campaign, "For big bosses", {{"formation_save_id", id}}).Read("formation_save_id"_sym, std::string()), id);
    EXPECT_FALSE(IsAccepted(save(campaign, "Gone", {{"formation_save_id", "99"}})));
    EXPECT_FALSE(IsAccepted(game.Ask("SaveFormation", {{"campaign_id", campaign}, {"formation", "nonsense"}})));

    const Json details = game.Play();
    const Json::List& kept = Items(Party(details)["formation_saves_v2"_sym]);
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0]["name"_sym], Json("For big bosses"));
    EXPECT_EQ(kept[0]["specializations"_sym]["1001"], Json(Json::List{4006}));
    EXPECT_EQ(Items(game.Ask("getallformationsaves")["all_saves"_sym]["9003"]).size(), 1u);
    EXPECT_TRUE(IsAccepted(game.Ask("DeleteFormationSave", {{"formation_save_id", id}})));
    EXPECT_TRUE(Items(Party(game.Play())["formation_saves_v2"_sym]).empty());
}

class Blessings : public PlayServerTest
{
};

TEST_F(Blessings, CostWhatTheClientReckonsAndComeBack)
{
    Client game(port);
    game.Play();
    // `ids` is a list written as text. An id that occurs several times buys as many levels, each
    // dearer than the last.
    const auto buy = [&](const std::string& ids) {
        return game.Ask("purchaseresetupgrade", {{"reset_upgrade_ids", ids}});
    };
    EXPECT_EQ(buy("[1]")["okay"_sym], Json(false)); // no currency yet
    // No area is told, so the objective isn't completed and the reset pays for the gold alone.
    ASSERT_TRUE(
        IsAccepted(game.Save(R"({"game_instances": [{"game_instance_id": 1, "stats": {"gold_gained": "1e12"}}]})")));
    ASSERT_TRUE(IsAccepted(game.Ask("softreset", {{"game_instance_id", "1"}, {"reset_number", "0"}}))); // 152

    EXPECT_EQ(buy("[3]")["okay"_sym], Json(false)); // the second row is closed
    const Json bought = buy("[1,1,1,2]"); // 4, floor(4.4), floor(4.84), 5
    EXPECT_EQ(bought["okay"_sym], Json(true));
    EXPECT_EQ(bought["reset_currencies"_sym]["1"].Read("reset_currency_amount"_sym, 0), 152 - 17);
    // Blessing 1 could be paid from the 135 left, but 3 is still closed, so neither is bought and
    // the level stays at 3.
    EXPECT_EQ(buy("[1,3]")["okay"_sym], Json(false)); // all or nothing
    EXPECT_EQ(game.Play()["reset_upgrade_levels"_sym]["1"], Json(3));

    EXPECT_EQ(game.Ask("resetresetupgrades", {{"reset_currency_id", "1"}})["okay"_sym], Json(true));
    const Json details = game.Play();
    EXPECT_EQ(details["reset_upgrade_levels"_sym]["1"], Json(0));
    // 16 of the 17 paid come back, so the purse ends at 151.
    EXPECT_EQ(Items(details["reset_currencies"_sym]).at(0).Read("current_amount"_sym, 0), 152 - 1);
}

}
