/*
 * Checks two ultimates that call helpers onto the field, who go on fighting after her own attack
 * is over. Helpers are counted among the characters drawn beside her, and their blows are measured
 * by the monsters' lost health. Each test runs for a watched and an unwatched party.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t guardian = 92790, urchins = 92791;

struct Semparra : HeroArena, testing::WithParamInterface<bool> {
    Semparra() : HeroArena("semparra", {.heroes = {{1001, 5, {92790}}, {1002}, {1003}}, .watched = GetParam()}) { }

    // Lost health in units of one hit of the given attack; it assumes that the monster came with
    // 1e9 health.
    double Dealt(const Monster& monster, std::int32_t attack) const
    {
        return double((1e9 - monster.Health()) / Damage(attack));
    }
    std::int32_t Helpers() const // on the field
    {
        std::int32_t count = 0;
        for (engine::Drawable* const node : Place().HeroGraphic().Parent()->GetAllChildren())
            count += dynamic_cast<const FormationCharacter*>(node) && node->Y() > 0;
        // Takes away the three heroes of the party, so the count is right only while all of them
        // stand on the field.
        return count - 3;
    }
};

}

TEST_P(Semparra, CallsAGuardian)
{
    Monster& monster = Come({1000, 500});
    Strike(guardian, 5);
    EXPECT_FALSE(hero.Attacking()) << "she doesn't wait for it";
    Run(15);
    EXPECT_NEAR(Dealt(monster, guardian), 3, 1e-9) << "a bolt for each hero";
    EXPECT_EQ(Helpers(), 0);
    // Removes the only target, so that the next guardian has nobody to shoot at and must still
    // leave.
    monster.KillMonster({.ForceKillNow = true});

    Strike(guardian, 2);
    EXPECT_EQ(Helpers(), 1);
    Run(18);
    EXPECT_EQ(Helpers(), 0) << "without monsters";

    Strike(guardian, 1);
    // Cutting her animation short must not leave a guardian behind.
    Place().HeroGraphic().StopAnimation();
    EXPECT_EQ(Helpers(), 0);
}

TEST_P(Semparra, CallsUrchins)
{
    Monster &first = Come({900, 450}), &second = Come({1000, 500}), &third = Come({1100, 550});
    Strike(urchins, 5);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Helpers(), 3);
    Run(3);
    const auto all = [&] { return Dealt(first, urchins) + Dealt(second, urchins) + Dealt(third, urchins); };
    // Two of the three urchins have thrown by now; the third follows within the next five seconds.
    EXPECT_NEAR(all(), 2, 1e-9);
    EXPECT_EQ(Helpers(), 3) << "they stay where they threw";
    Run(5);
    EXPECT_NEAR(all(), 3, 1e-9);
    for (const Monster* const monster : {&first, &second, &third})
        EXPECT_NEAR(Dealt(*monster, urchins), 1, 1e-9) << "one after the other";
    Run(10);
    EXPECT_EQ(Helpers(), 0);
}

TEST_P(Semparra, MayBeBenchedAsHerUltimateBegins)
{
    const auto bencher = New<Bencher>();
    bencher->from = &Place();
    // The hero is taken from her place in the middle of the attack, while its damage is being
    // worked out.
    Party().Events().HeroAttackDamageCalculated.Add(Bind<&Bencher::Bench>(bencher));
    for (const std::int32_t attack : {guardian, urchins}) {
        Strike(attack, 3);
        EXPECT_TRUE(hero.Benched());
        // She has to be back before the helpers are counted, since the count takes away three
        // heroes.
        Place().Init(&hero);
        EXPECT_EQ(Helpers(), 0);
    }
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, Semparra, testing::Bool());
