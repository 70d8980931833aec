/*
 * Checks how a party combines the speeds that its heroes add, and what is left of it after it is
 * cleared or reset. The fixture begins a battle with two heroes and listens to OnTimeScaleChanged,
 * so a test can see the speed that was announced as well as the one the party reports. Later tests
 * clear the party in mid-battle and read the details it gives for exception reports.
 */
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/instance/time_scale.h"
#include "game/battle/heroes/hero.h"
#include "tests/game/battle/battle_world.h"

namespace game
{

struct Party : BattleWorld {
    // Keeps the last value that it was told.
    struct Listener : base::Object {
        void Told(float to) { speed = to; }
        float speed = 0;
    };

    void Begin()
    {
        BattleWorld::Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        // Inside this struct Party names the struct itself, so the base's method needs its
        // qualifier.
        game::QuellaneGameInstance& party = BattleWorld::Party();
        party.OnTimeScaleChanged.Add(Bind<&Listener::Told>(&listener));
    }

    Listener listener;
};

TEST_F(Party, MultipliesWhatMakesItFasterUpToTheRule)
{
    Define(R"({"game_rule_defines": [{"id": 90001, "rule_name": "time_scale_cap", "rule": {"cap": 2.5}}]})");
    Begin();
    QuellaneGameInstance& party = BattleWorld::Party();
    Hero& first = GetHero(1001);
    Hero& second = GetHero(1002);

    EXPECT_TRUE(party.AddTimeScaleMultiplier(first, 2));
    EXPECT_FALSE(party.AddTimeScaleMultiplier(first, 2)) << "a source counts once";
    EXPECT_EQ(listener.speed, 2);
    // 2 times 1.5 would be 3, but the rule caps it at 2.5. Once the first source is removed, 1.5
    // is left, so the cap applies to the product and doesn't change the sources.
    EXPECT_TRUE(party.AddTimeScaleMultiplier(second, 1.5f));
    EXPECT_EQ(listener.speed, 2.5f);
    EXPECT_EQ(party.BuffOnlyTimeScaleMultiplier(), 1) << "heroes are no buffs";
    EXPECT_EQ(party.GetTimeScaleSources().Count(), 2);
    EXPECT_TRUE(party.RemoveTimeScaleMultiplier(first));
    EXPECT_FALSE(party.RemoveTimeScaleMultiplier(first));
    EXPECT_EQ(listener.speed, 1.5f);
}

TEST_F(Party, GoesOnWithASpeedThatCannotBeRead)
{
    Begin();
    QuellaneGameInstance& party = BattleWorld::Party();
    // A multiplier of 0 is accepted as a source but counts as 1, or the battle would stand still.
    EXPECT_TRUE(party.AddTimeScaleMultiplier(GetHero(1001), 0));
    EXPECT_EQ(party.CurrentTimeScaleMultiplier(), 1);
}

TEST_F(Party, PlaysAtNormalSpeedBehindADialog)
{
    Begin();
    QuellaneGameInstance& party = BattleWorld::Party();
    party.AddTimeScaleMultiplier(GetHero(1001), 3);
    // The new layer hides the speeds below it. What is added meanwhile goes to the party's own
    // layer, so canceling gives 3 times 2, which is 6, with no cap defined here.
    TimeScale& layer = party.StartNewTimeScale();
    EXPECT_EQ(party.CurrentTimeScaleMultiplier(), 1);
    party.AddTimeScaleMultiplier(GetHero(1002), 2); // meanwhile, for later
    EXPECT_EQ(party.CurrentTimeScaleMultiplier(), 1);

    EXPECT_TRUE(party.CancelTimeScale(&layer));
    // The answer tells whether a layer was taken away, so a second cancel and a null both give
    // false.
    EXPECT_FALSE(party.CancelTimeScale(&layer));
    EXPECT_FALSE(party.CancelTimeScale(nullptr));
    EXPECT_EQ(party.CurrentTimeScaleMultiplier(), 6);
}

TEST_F(Party, LeavesWhileAShotIsInTheAir)
{
    UseDemoContent();
    BattleWorld::Begin({.heroes = {{.id = 1004, .level = 20}}});
    Logs = false;
    // Long enough for the hero to be shooting when the party is cleared; the run after that lets
    // the shot finish without it.
    Run(8);
    BattleWorld::Party().Clear(false);
    Run(2); // a warning would fail the test
}

// Another account may be played next, or the party stands before the boss again.
TEST_F(Party, IsOwedNoChestAfterItWasCleared)
{
    Begin();
    QuellaneGameInstance& party = BattleWorld::Party();
    party.OweBossChest(5);
    party.ResetData(true);
    EXPECT_FALSE(party.WaitsForBossChest());
}

TEST_F(Party, IsDescribedInReportsOfExceptions)
{
    Begin();
    const Json details = Game::Instance().GetGameInstanceDetailsForException();
    const Json& party = details["gis"_sym].Items().front();
    EXPECT_EQ(party["gid"_sym], Json(1));
    EXPECT_EQ(party["aid"_sym], Json(9001));
    EXPECT_EQ(party["area"_sym], Json(1));
    // The formation lists the heroes in their order, so index 1 is the second one, 1002.
    EXPECT_EQ(party["fmt"_sym].Items()[1], Json(1002));
    EXPECT_EQ(party["act"_sym], Json(true));
}

}
