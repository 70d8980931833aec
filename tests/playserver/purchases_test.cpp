/*
 * Checks what a play server charges, hands out and refuses when a player buys, forges, drinks or
 * hands things back. The fixture gives the server tables of its own with small prices, so the
 * expected amounts follow from the numbers written there. A test usually writes an account with
 * MakeAccount, lets a Client call Play, sends its purchases with Ask and then calls Play again.
 * That last step shows what the account really holds, and not just what an answer claimed. Several
 * tests try a call that must be refused and then read the balance, so that a refusal which still
 * costs something is noticed.
 */
#include "base/codec.h"
#include "tests/playserver/client.h"

#include <fstream>

namespace playserver
{

// A server with more things to buy than the game has.
class Purchases : public PlayServerTest
{
protected:
    Purchases()
    {
        // The tables are changed in a copy, so the ones in the working directory stay as they are.
        // remove takes away a single entry: of a link just the link itself, and a directory with
        // files in it makes it throw. It has to come before the copy, which would otherwise write
        // through such a link.
        const std::filesystem::path tables = folder / "content/tables";
        std::filesystem::remove(tables);
        std::filesystem::copy("content/tables", tables, std::filesystem::copy_options::recursive);
        // Opening the stream empties a table that is there already, so the records given here
        // replace it whole. The stream is a temporary and closes at the end of the statement, so
        // the file is complete before the next step.
        const auto add = [&](const char* name, const char* records) { std::ofstream(tables / name) << records; };
        add("hero_skin.json", R"([{"id": 7, "hero_id": 1001, "cost": {"soft_currency": 30}}])");
        add("hero_feat.json", R"([{"id": 5, "hero_id": 1001, "sources": [{"source": "gems", "cost": 10}]}])");
        add("familiar.json", R"([{"id": 3, "cost": {"soft_currency": 20}}])");
        add("loot.json", R"([{"id": 11, "hero_id": 1001, "slot_id": 1, "rarity": 1},
            {"id": 12, "hero_id": 1002, "slot_id": 1, "rarity": 1}])"); // she isn't on the road yet
        // The first chest holds three cards but knows one kind of reward, so it has to draw items
        // repeatedly. The second holds two cards and lists three kinds, of which the one marked
        // for_cores must not turn up. Both cost 5.
        add("chest_type.json", R"([{"id": 1, "details": {"num_items": 3, "max_rarity": 1,
            "cost": {"soft_currency": 5}, "rewards": [{"reward": "item"}]}},
            {"id": 2, "details": {"num_items": 2, "max_rarity": 1, "cost": {"soft_currency": 5}, "rewards": [
            {"reward": "item"}, {"reward": "gold"},
            {"reward": "gift", "for_cores": true, "gifts": [{"add_tile_id": 101}]}]}}])");
        Json heroes = Read(tables / "hero.json");
        // Exactly two effects are possible for the first hero. The forging tests with hero 1001
        // rely on the numbers: 21 + 22 = 43, so 43 minus one effect is the other.
        At(heroes.AsList()->front(), "properties"_sym).Set("legendary_effect_id"_sym, Json::List{21, 22});
        std::ofstream(tables / "hero.json") << heroes.Write();
        // This comes last, so that the server starts with the tables written above.
        Restart();
    }
};

TEST_F(Purchases, RaiseTheItemLevelShownAtTimeGates)
{
    // Hero 1011 wears two items, with enchants 9 and 3, and the item of hero 1001 must not count
    // towards her level. Hero 1002 has nothing and is expected at 0.
    MakeAccount(R"({"loot": [{"hero_id": 1011, "slot_id": 1, "rarity": 4, "enchant": 9},
        {"hero_id": 1011, "slot_id": 2, "rarity": 1, "enchant": 3}, {"hero_id": 1001, "slot_id": 1, "rarity": 1}]})");
    Client game(port);
    const Json gates = game.Play()["time_gates"_sym]["time_gate_available"_sym]["available_valdruns"_sym];
    // The result of FindRecord is dereferenced unchecked, so this works just for heroes who have a
    // time gate in the answer.
    const auto level
        = [&](std::int64_t hero) { return (*FindRecord(gates, "valdrun_id"_sym, hero))["sort_stats"_sym]["ilvl"_sym]; };
    EXPECT_EQ(level(1011), Json(7));
    EXPECT_EQ(level(1002), Json(0));
}

TEST_F(Purchases, MakeItemsLegendary)
{
    // The 3200 points are chosen to run out: forging takes 1000 and leaves 2200, changing the
    // effect takes 500 and leaves 1700, and raising the item would take 2000.
    MakeAccount(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 4}], "stats": {"multiplayer_points": 3200}})");
    Client game(port);
    game.Play();
    const auto forge
        = [&](const char* call, const char* slot) { return game.Ask(call, {{"hero_id", "1001"}, {"slot_id", slot}}); };
    EXPECT_EQ(forge("craftlegendaryitem", "2")["okay"_sym], Json(false)); // nothing is worn there
    // Slot 1 has an item of rarity 4, but it has not been forged yet, so there is no level to
    // raise.
    EXPECT_EQ(forge("upgradelegendaryitem", "1")["okay"_sym], Json(false));
    const auto item
        = [](const Json& answer) { return answer["legendary_details"_sym]["legendary_items"_sym]["1001"]["1"]; };
    const Json crafted = forge("craftlegendaryitem", "1");
    EXPECT_EQ(crafted.Read("points"_sym, 0), 2200);
    EXPECT_EQ(item(crafted).Read("level"_sym, 0), 1);
    const std::int64_t effect = item(crafted).Read("effect_id"_sym, std::int64_t(0));
    // With two possible effects a change has to give the other one: from 21 it is 43 - 21 = 22,
    // and from 22 it is 21. The test needn't know which one the forging drew.
    EXPECT_EQ(item(forge("changelegendaryitem", "1")).Read("effect_id"_sym, std::int64_t(0)), 43 - effect);
    EXPECT_EQ(forge("upgradelegendaryitem", "1")["okay"_sym], Json(false)); // 2000 of 1700
}

TEST_F(Purchases, ForgeNoBonusAFourthTime)
{
    // Effect 21 is on three items of this hero already, in slots 2 to 4, which is as often as it
    // may be there. The item in slot 1 is left with 22.
    MakeAccount(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 4}], "stats": {"multiplayer_points": 9000},
        "legendary_details": {"legendary_items": {"1001": {"2": {"level": 1, "effect_id": 21},
        "3": {"level": 1, "effect_id": 21}, "4": {"level": 1, "effect_id": 21}}}}})");
    Client game(port);
    game.Play();
    const auto forge = [&](const char* call) { return game.Ask(call, {{"hero_id", "1001"}, {"slot_id", "1"}}); };
    const Json crafted = forge("craftlegendaryitem");
    EXPECT_EQ(crafted["legendary_details"_sym]["legendary_items"_sym]["1001"]["1"]["effect_id"_sym], Json(22));
    EXPECT_EQ(forge("changelegendaryitem")["okay"_sym], Json(false)); // there is no other, and it costs nothing
    // Of 9000 points just the 1000 for forging are gone. The refused change took nothing.
    EXPECT_EQ(game.Play()["stats"_sym].Read("multiplayer_points"_sym, 0), 8000);
}

TEST_F(Purchases, RaiseLegendaryItemsForPointsAndFavor)
{
    // Points are plentiful here and favor is scarce, so that the second raise fails for want of
    // favor alone. The first raise takes 2000 points and 5 favor: 9000 - 1000 - 2000 = 6000, and
    // 40 - 5 = 35.
    MakeAccount(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 4}], "stats": {"multiplayer_points": 9000},
        "reset_currencies": [{"currency_id": 1, "current_amount": 40}]})");
    Client game(port);
    EXPECT_EQ(game.Play()["legendary_details"_sym]["costs_by_hero"_sym]["1001"].To(0), 1000); // before any was forged
    const auto forge = [&](const char* call) { return game.Ask(call, {{"hero_id", "1001"}, {"slot_id", "1"}}); };
    EXPECT_EQ(forge("craftlegendaryitem")["recent_legendary_heroes"_sym], Json(Json::List{1001}));
    const Json raised = forge("upgradelegendaryitem");
    EXPECT_EQ(raised.Read("points"_sym, 0), 6000);
    EXPECT_EQ(raised.Read("favor"_sym, 0), 35);
    // The 6000 points would do for the next level, which costs 4000, but 35 favor is less than 50.
    // Neither may be taken when one of them is short, and the last check looks at the points.
    const Json refused = forge("upgradelegendaryitem"); // it wants 50
    EXPECT_EQ(refused["okay"_sym], Json(false));
    EXPECT_EQ(game.Play()["stats"_sym].Read("multiplayer_points"_sym, 0), 6000);
}

TEST_F(Purchases, CostGemsOnce)
{
    // The 65 gems are spent to the last one: 30 for the skin leaves 35, 20 for the familiar leaves
    // 15, 10 for the feat leaves 5, and 5 for one chest leaves 0. If the second try at the skin
    // cost anything, every later amount would be off.
    MakeAccount(R"({"red_rubies": 65})");
    Client game(port);
    game.Play();
    const Json skin = game.Ask("buyheroskin", {{"skin_id", "7"}});
    EXPECT_TRUE(skin["okay"_sym] == Json(true) && skin["currency_remaining"_sym] == Json(35));
    EXPECT_EQ(game.Ask("buyheroskin", {{"skin_id", "7"}})["okay"_sym], Json(false)); // owned
    EXPECT_EQ(game.Ask("buyfamiliar", {{"familiar_id", "3"}})["currency_remaining"_sym], Json(15));
    EXPECT_EQ(game.Ask("purchasefeat", {{"feat_id", "5"}})["okay"_sym], Json(true));
    // Two chests cost 10 and 5 gems are left. The whole order is refused, and it isn't cut down to
    // the one chest that could be paid.
    EXPECT_EQ(game.Ask("buysoftcurrencychest", {{"chest_type_id", "1"}, {"count", "2"}})["okay"_sym], Json(false));
    const Json chest = game.Ask("buysoftcurrencychest", {{"chest_type_id", "1"}, {"count", "1"}});
    EXPECT_TRUE(chest["chest_count"_sym] == Json(1) && chest["currency_remaining"_sym] == Json(0));
    const Json journal = game.Ask("getPlayHistory", {{"page", "1"}, {"types", "[0]"}});
    // The first entry must be the chest just bought, with the amounts before and after it, which
    // the client can show without reckoning.
    const Json& bought = Items(journal["entries"_sym]).at(0)["info"_sym];
    EXPECT_EQ(bought["chests"_sym], *Json::Parse(R"({"before": 0, "after": 1})"));
    EXPECT_EQ(bought["currency"_sym], *Json::Parse(R"({"type": "rubies", "before": 5, "after": 0})"));

    // The hashed text begins with the same 2 that is sent as gold_per_second.
    const Json opened = game.Ask("openGenericChest",
        {{"chest_type_id", "1"}, {"count", "1"}, {"game_instance_id", "1"}, {"gold_per_second", "2"},
            {"checksum", base::Md5(base::AsBytes(std::string("2localplayserverchestopeningtexts")))}});
    const Json::List& loot = Items(opened["loot_details"_sym]);
    // This has to be an ASSERT, because the lines below index the list.
    ASSERT_EQ(loot.size(), 3u);
    // Item 11 is the one item that can be drawn, since the hero of item 12 isn't there yet. The
    // first card brings it, and further cards of the same item are disenchanted.
    EXPECT_EQ(loot[0]["add_item_id"_sym], Json(11));
    EXPECT_EQ(loot[1]["disenchant_item_id"_sym], Json(11));
    EXPECT_EQ(loot[1]["loot_action"_sym], Json("disenchant"));

    game.Save(R"({"familiar_assignments": {"3": {"Clicks": 1, "game_instance_id": 1}}})");
    const Json details = game.Play();
    EXPECT_EQ(details["chests"_sym]["1"], Json(0));
    const Json& hat = Items(details["loot"_sym]).at(0);
    // Three cards of item 11 were found. The first became the item, and the two others raised its
    // enchant from 0 to 2.
    EXPECT_TRUE(hat["enchant"_sym] == Json(2) && hat["found"_sym]["1"] == Json(3));
    EXPECT_EQ(Items(details["familiars"_sym]).at(0)["assignment"_sym]["Clicks"], Json(1));
}

TEST_F(Purchases, ChestsHoldEachCardOnceAndNothingForCoresThatNobodyHas)
{
    MakeAccount(R"({"red_rubies": 100})");
    Client game(port);
    game.Play();
    game.Ask("buysoftcurrencychest", {{"chest_type_id", "2"}, {"count", "10"}});
    // One chest might turn out right by chance, so ten are opened, one by one. Together they cost
    // 50 of the 100 gems.
    for (int chest = 0; chest < 10; ++chest) {
        const Json opened = game.Ask("openGenericChest",
            {{"chest_type_id", "2"}, {"count", "1"}, {"game_instance_id", "1"}, {"gold_per_second", "2"},
                {"checksum", base::Md5(base::AsBytes(std::string("2localplayserverchestopeningtexts")))}});
        const Json::List& loot = Items(opened["loot_details"_sym]);
        ASSERT_EQ(loot.size(), 2u);
        // There are two cards, so one with gold and one with an item leave no room for the same
        // kind twice or for the gift to the core.
        EXPECT_EQ(std::ranges::count_if(loot, [](const Json& card) { return card.Has("add_gold_amount"_sym); }), 1);
        EXPECT_EQ(std::ranges::count_if(loot, [](const Json& card) { return card.Has("loot_action"_sym); }), 1);
    }
    // Ten gold cards made 18000, which is 1800 a card, or 900 seconds at the 2 gold per second
    // that were sent.
    EXPECT_EQ(game.Play()["game_instances"_sym].Items()[0]["gold"_sym], Json("18000")); // before the game has saved
}

// A client whose answer got lost asks again, sometimes much later.
TEST_F(Purchases, AreNotPaidTwice)
{
    MakeAccount(R"({"red_rubies": 100})");
    // The port is fixed, because both clients must still reach the server after the Restart
    // further down.
    settings.port = static_cast<std::uint16_t>(port);
    // sameGame takes over the identity of game and makes the calls in between. The last call of
    // game therefore stays the purchase, which is the one that Again repeats.
    Client game(port), sameGame(port);
    game.Play();
    sameGame.userId = game.userId;
    sameGame.hash = game.hash;
    sameGame.instance = game.instance;
    const auto details = [&] { return sameGame.Ask("getuserdetails", {{"instance_key", game.instanceKey}}); };
    const auto buy
        = [](Client& client) { return client.Ask("buysoftcurrencychest", {{"chest_type_id", "1"}, {"count", "2"}}); };
    ASSERT_EQ(buy(game)["currency_remaining"_sym], Json(90));
    // The events add up: each one happens after those before it, and the purchase is repeated
    // after each. The balance must stay at 100 - 2 * 5 = 90 throughout.
    const std::pair<const char*, std::function<void()>> meanwhile[] = {
        {"nothing", [] { }},
        {"an hour", [&] { Pass(3600); }},
        {"a reading of the account", [&] { details(); }},
        {"a restart of the server", [&] { Restart(); }},
        {"a night full of saves",
            [&] {
                // So many calls come between the purchase and its repetition that remembering a
                // handful of recent answers wouldn't do. A failing ASSERT leaves just this lambda,
                // and the loop below goes on.
                for (int i = 0; i < 120; ++i)
                    ASSERT_TRUE(IsAccepted(sameGame.Save("{}")));
            }},
    };
    for (const auto& [what, happens] : meanwhile) {
        happens();
        EXPECT_EQ(game.Again()["currency_remaining"_sym], Json(90)) << what;
        // A remembered answer would say 90 even if the gems had been taken again, so the account
        // is read as well.
        EXPECT_EQ(details()["details"_sym]["red_rubies"_sym], Json(90)) << what;
    }
    // Another game may use the same numbers for its calls.
    Client next(port);
    next.Play();
    // This is a purchase of its own, though it looks the same, and it is paid: 90 - 10 = 80.
    EXPECT_EQ(buy(next)["currency_remaining"_sym], Json(80));
}

TEST_F(Purchases, PotionsThatWorkOnItems)
{
    MakeAccount(
        R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 1, "enchant": 3}, {"hero_id": 1002, "slot_id": 1}],
        "buffs": [{"buff_id": 4, "inventory_amount": 3}, {"buff_id": 5, "inventory_amount": 2}]})");
    Client game(port);
    game.Play();
    const auto use = [&](const char* potion, const char* times) {
        return game.Ask(
            "useServerBuff", {{"buff_id", potion}, {"hero_id", "1001"}, {"slot_id", "1"}, {"num_uses", times}});
    };
    // Two potions of 5 levels each take the item from enchant 3 to 13. The second action holds the
    // level after both.
    const Json levels = use("4", "2");
    EXPECT_EQ(levels["buffs_remaining"_sym], Json(1));
    EXPECT_EQ(Items(levels["actions"_sym]).at(1)["enchant_level"_sym], Json(13));
    EXPECT_EQ(Items(use("5", "1")["actions"_sym]).at(0)["gild_level"_sym], Json(1));
    EXPECT_EQ(use("5", "1")["okay"_sym], Json(false)); // it shines already
    // One potion is left and two are asked for, so none is used.
    EXPECT_EQ(use("4", "2")["okay"_sym], Json(false));
    const Json details = game.Play();
    // The refused second gilding left its potion: 2 - 1 = 1.
    EXPECT_EQ(Items(details["buffs"_sym]).at(1)["inventory_amount"_sym], Json(1));
    EXPECT_EQ(Items(details["loot"_sym]).at(0)["enchant"_sym], Json(13));
}

// A client that doesn't know yet of a present names the amount without it.
TEST_F(Purchases, PotionsLeaveByBeingDrunk)
{
    // last_buff_saved says that the uses up to number 7 have been counted.
    MakeAccount(R"({"buffs": [{"buff_id": 1, "inventory_amount": 5}, {"buff_id": 6, "inventory_amount": 3}],
        "last_buff_saved": 7})");
    Client game(port);
    game.Play();
    const auto amount
        = [&](int id) { return (*FindRecord(game.Play()["buffs"_sym], "buff_id"_sym, id))["inventory_amount"_sym]; };
    // The amounts of 0 and 2 are not to be believed. Of the uses, 7 was counted before and 10 is
    // marked as booked, so for potion 1 just number 8 counts: 5 - 1 = 4. The second save must not
    // take it again.
    const char* const save
        = R"({"buffs": [{"buff_id": 1, "inventory_amount": 0}, {"buff_id": 6, "inventory_amount": 2}],
        "used_buffs": [{"id": "7", "buff_id": "1"}, {"id": "8", "buff_id": "1"}, {"id": "9", "buff_id": "6"},
            {"id": "10", "buff_id": "1", "booked": true}]})";
    game.Save(save);
    game.Save(save); // every save names all uses again
    EXPECT_EQ(amount(1), Json(4));
    EXPECT_EQ(amount(6), Json(3)); // a call takes this one

    const auto inParty = [&] { return Items(game.Play()["game_instances"_sym]).at(0)["buffs"_sym]; };
    ASSERT_TRUE(IsAccepted(game.Ask("useallinstancebuff", {{"buff_id", "6"}, {"count", "2"}})));
    // The save names one stack and no time, yet the party keeps what the call gave it: 7200
    // seconds for two potions. After 3000 of them 4200 are left.
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "buffs": [{"buff_id": 6, "current_stacks": 1}]}]})");
    Pass(3000);
    EXPECT_EQ(amount(6), Json(1));
    ASSERT_EQ(Items(inParty()).size(), 1u);
    EXPECT_EQ(Items(inParty())[0]["remaining_time"_sym], Json(4200));
    EXPECT_EQ(Items(inParty())[0]["total_duration"_sym], Json(7200));
    // Exactly the remaining time passes, so a potion with 0 seconds left is gone.
    Pass(4200);
    EXPECT_TRUE(Items(inParty()).empty());
}

TEST_F(Purchases, PotionsEndWithTheAdventure)
{
    Client game(port);
    game.Play();
    const auto inParty = [&] { return Items(Items(game.Play()["game_instances"_sym]).at(0)["buffs"_sym]).size(); };
    game.Save(R"({"game_instances": [{"game_instance_id": 1, "buffs": [{"buff_id": 1, "remaining_time": 900}]}]})");
    EXPECT_EQ(inParty(), 1u);
    // No time passes between the save and the reset, so it is the reset that ends the potion and
    // not its 900 seconds.
    game.Ask("softreset", {{"game_instance_id", "1"}});
    EXPECT_EQ(inParty(), 0u);
}

TEST_F(Purchases, CanBeHandedBackInTheHerosWeek)
{
    // The clock starts in the week of the seventh hero.
    MakeAccount(R"({"red_rubies": 200, "loot": [{"hero_id": 1007, "slot_id": 1, "rarity": 4, "enchant": 11}],
        "legendary_details": {"legendary_items": {"1007": {"1": {"level": 3, "effect_id": 1}}}}})");
    Client game(port);
    game.Play();
    const auto offer = [&] { return game.Ask("getredistributehero")["redistribute_hero"_sym]["1007"]; };
    EXPECT_EQ(Items(offer()["rewards"_sym]).size(), 2u);
    // Hero 1001 isn't on offer this week, so handing back her things is refused.
    EXPECT_FALSE(IsAccepted(game.Ask("redistributehero", {{"hero_id", "1001"}, {"redistribute_id", "1"}})));
    const std::string id = offer()["redistribute_id"_sym].To<std::string>({});
    const Json done = game.Ask("redistributehero", {{"hero_id", "1007"}, {"redistribute_id", id}});
    EXPECT_EQ(Items(done["actions"_sym]).at(0)["enchant_level"_sym], Json(0));
    EXPECT_EQ(Items(done["actions"_sym]).at(1)["legendary_data"_sym]["level"_sym], Json(0));
    const Json details = game.Play();
    // The 11 levels make two whole potions of 5, and the eleventh level brings nothing.
    EXPECT_EQ(
        Items(details["buffs"_sym]).at(0)["inventory_amount"_sym], Json(2)); // hours of the smith, of 5 levels each
    EXPECT_EQ(details["stats"_sym]["multiplayer_points"_sym], Json(7000)); // 1000, 2000 and 4000 for the forge
    EXPECT_EQ(details["legendary_details"_sym]["legendary_items"_sym]["1007"]["1"]["level"_sym], Json(0));
    // The offer is gone once it has been taken, so it can't be paid out twice.
    EXPECT_TRUE(Entries(details["redistribute_hero"_sym]).IsEmpty());
}

TEST_F(Purchases, AreTakenOffWhenTheyAreGone)
{
    // Skin 7 and feat 5 belong to the player. Feat 6 and skin 8 are in use without having been
    // unlocked, so they must be taken off: the feat leaves the list, and the skin becomes -1.
    MakeAccount(R"({"unlocked_hero_skins": [7], "heroes": [
        {"hero_id": 1001, "owned": 1, "skin_id": 7, "unlocked_feats": [5], "active_feats": [5, 6]},
        {"hero_id": 1007, "owned": 1, "skin_id": 8}]})");
    const Json details = Client(port).Play();
    const Json& first = *FindRecord(details["heroes"_sym], "hero_id"_sym, 1001);
    EXPECT_EQ(first["skin_id"_sym], Json(7));
    EXPECT_EQ(first["active_feats"_sym], Json(Json::List{5}));
    EXPECT_EQ((*FindRecord(details["heroes"_sym], "hero_id"_sym, 1007))["skin_id"_sym], Json(-1));
}

TEST_F(Purchases, ForGemsThatWentOff)
{
    // What can be spent is the difference of the two counters: 100 - 10 = 90. One purchase costs
    // 40, so three are too many and two are not.
    MakeAccount(R"({"stats": {"corrupted_gems_earned": 100, "corrupted_gems_spent": 10}})");
    Client game(port);
    game.Play();
    const auto buy = [&](const char* count) {
        return game.Ask("purchasecorruptedgemitem", {{"corrupted_gem_item_id", "1"}, {"purchase_count", count}});
    };
    EXPECT_EQ(buy("3")["okay"_sym], Json(false)); // 120 of 90
    const Json bought = buy("2");
    const Json::List& gifts = Items(bought["purchase_result"_sym]["loot_details"_sym]);
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts.front()["count"_sym], Json(4));
    // This 90 is the new total of gems spent, 10 + 2 * 40, and not the balance. Just 10 are left,
    // so another purchase fails below.
    EXPECT_EQ(Items(bought["actions"_sym]).back()["value"_sym], Json(90));
    EXPECT_EQ(game.Play()["chests"_sym]["1"], Json(4));
    EXPECT_EQ(buy("1")["okay"_sym], Json(false));
    const Json journal = game.Ask("getPlayHistory", {{"page", "1"}, {"types", "[50]"}});
    EXPECT_EQ(
        Items(journal["entries"_sym]).at(0)["info"_sym]["rewards"_sym], *Json::Parse(R"({"award_chests": {"1": 4}})"));
}

}
