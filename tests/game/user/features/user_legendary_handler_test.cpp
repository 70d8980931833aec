/*
 * Checks how items are made legendary and upgraded, and how the costs change with time and with
 * late answers. The fixture gives a hero one hat that can be forged, and the tests set the text
 * that the server will answer, start a call and let Wait bring the answer in. The result is read
 * from the item, the points and the hero's damage multiplier, which shows whether the effect
 * really reached the hero.
 */
#include "game/user/features/user_legendary_handler.h"

#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/legendary_effect_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// Marta's hat may become legendary. Her second effect has no definition.
struct Forge : BattleParty {
    Forge()
    {
        Define(R"({"loot_defines": [{"id": 12, "hero_id": 1001, "slot_id": 1, "rarity": 2, "effects": []}],
            "legendary_effect_defines": [{"id": 1, "effects": [{"effect_string": "hero_dps_multiplier_mult,50"}]}],
            "hero_defines": [{"id": 1001, "properties": {"legendary_effect_id": [1, 99]}}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        Read(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2}], "legendary_details": {"cost": 10,
            "next_cost": 12, "costs_by_hero": {"1002": 7}, "reforge_reduction_time": 5}})");
        // Hero 1002 has a cost of its own, 7, and can pay it with 8 points. Hero 1001 has none, so
        // the general cost of 10 applies and is too high.
        Handler().SetPoints(8);
    }
    static void Read(std::string_view details)
    {
        UserData::Instance().LootHandler().ReadData(*Json::Parse(details));
        Handler().ReadData(*Json::Parse(details));
    }
    static UserLegendaryHandler& Handler() { return UserData::Instance().LegendaryHandler(); }
    static LootDef& Hat() { return *UserData::Instance().LootHandler().GetLootByID(12); }
    double Damage() const
    {
        return static_cast<double>(GetHero(1001).EffectKeys().GetEffectKeyValue("hero_dps_multiplier_mult"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, Party().Controller()->ControllerQueryParams()));
    }
    // The steps are tiny, so that waiting hardly moves the timer that the tests advance with Run.
    void Wait()
    {
        server.Await([this] { Run(0.001, 0.001); }); // the cost's time goes on
    }

    std::string answer, asked;
    int done = 0;
    const Callback<void()> count = Bind(&UserData::Instance(), [this] { ++done; });
    // Declared last, so that it is destroyed before the strings that its function uses.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked = call;
        return answer;
    }};
};

}

TEST_F(Forge, MakesItemsLegendary)
{
    EXPECT_TRUE(Handler().CanReforgeByHeroID(1002) && !Handler().CanReforgeByHeroID(1001));
    answer = R"({"success": true, "okay": false, "fail_message": "no"})";
    Handler().CraftLegendaryEquipment(Hat(), count);
    Wait();
    // A refused craft changes nothing, and the callback isn't called either.
    EXPECT_TRUE(done == 0 && !Hat().IsLegendary() && Damage() == 1);

    answer = R"({"success": true, "okay": true, "points": 3, "legendary_details": {"cost": 12,
        "legendary_items": {"1001": {"1": {"level": 1, "effect_id": 1, "upgrade_cost": 4}}}}})";
    Handler().CraftLegendaryEquipment(Hat(), count);
    // The account is read while the smith is at work.
    Read(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2}]})");
    Wait();
    EXPECT_TRUE(done == 1 && asked == "craftlegendaryitem");
    // Hat() looks the item up anew each time, since the read above came between the call and its
    // answer. The effect has to be on the item that is worn now.
    ASSERT_TRUE(Hat().IsLegendary());
    EXPECT_EQ(Damage(), 1.5);
    EXPECT_EQ(Handler().Points(), 3);
    EXPECT_EQ(Handler().Cost, 12);
    // The next level costs 4, but the answer left 3 points.
    EXPECT_FALSE(Hat().Legendary->CanUpgradeCost());
    EXPECT_EQ(Handler().GetHeroPossibleEffects(1001).size(), 1u);

    answer = R"({"success": true, "okay": true, "actions": [{"action": "upgrade_legendary", "hero_id": 1001,
        "slot_id": 1, "legendary_data": {"level": 3, "effect_id": 1}}]})";
    Handler().UpgradeLegendaryEquipment(Hat(), count);
    Handler().UpgradeLegendaryEquipment(Hat(), count); // a double click
    Wait();
    // Level 1 gives 50 percent, level 2 gives 100 and level 3 gives 200, so the multiplier is 1 +
    // 2 = 3.
    EXPECT_EQ(Damage(), 3) << "each level doubles it";
    EXPECT_EQ(done, 2) << "one of the two was paid";
}

TEST_F(Forge, BecomesCheaperWithTime)
{
    answer = R"({"success": true, "legendary_details": {"cost": 5}})";
    struct Listener : base::Object {
        void Reduced() { ++times; }
        int times = 0;
    } listener;
    Handler().OnCostReduced.Add(Bind<&Listener::Reduced>(&listener));
    Run(3);
    // 3 of the 5 seconds have passed. The next Run goes beyond them, and the handler asks for the
    // details by itself.
    EXPECT_TRUE(Handler().TimeToReduction() > 0 && listener.times == 0);
    const std::string details = std::exchange(answer, "lost");
    Run(3);
    Wait();
    EXPECT_EQ(asked, "getlegendarydetails");
    // Listeners hear of a reduction only once the new cost is known, not when the time is up.
    EXPECT_EQ(listener.times, 0);
    base::Log::TakeWarnings({"RESPONSE ERROR", "failed: lost"});
    answer = details;
    Handler().RefreshData(); // the player swaps a hero just when it is asked again
    Run(61);
    Wait();
    // Two requests bring the same cost of 5, but the cost fell only once.
    EXPECT_EQ(listener.times, 1);
    EXPECT_TRUE(Handler().CanReforge() && Handler().TimeToReduction() == 0);
}

// A redistribution says nothing of costs. Here the details that were asked for before it come late.
TEST_F(Forge, LearnsTheCostsOfAHeroWhoMayForgeSinceAChest)
{
    answer = "lost"; // at first
    Handler().RefreshData();
    answer = R"({"success": true, "legendary_details": {"costs_by_hero": {"1003": 7}}})";
    Handler().SetLegendaryLoot(1002, 1, *Json::Parse(R"({"level": 0})"));
    Handler().RefreshData(); // the dialog of a redistribution does so when it closes
    Wait();
    // The fixture knows a cost for 1002 alone, so the one for 1003 can only come from an answer
    // here. It must arrive although SetLegendaryLoot came between the two requests.
    EXPECT_TRUE(Handler().HasCachedValueForHeroCost(1003));
}
