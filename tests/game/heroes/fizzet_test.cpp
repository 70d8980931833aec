/*
 * Checks an ability that brings the hero's attack cooldown down to that of the fastest hero, and
 * an ultimate whose bite heals him and those with the right upgrade.
 */
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// The same number names an effect for Grant and an attack for Strike, which look it up in
// different tables.
constexpr std::int32_t bite = 91320;

struct Fizzet : HeroArena {
    explicit Fizzet(bool watched = true)
        : HeroArena("fizzet", {.heroes = {{1001, 5}, {1002}, {1003, 5, {6905}}}, .watched = watched})
    {
    }
    void Bites();
};

struct FizzetUnseen : Fizzet {
    FizzetUnseen() : Fizzet(false) { }
};

}

TEST_F(Fizzet, AllAreAsFastAsTheFastest)
{
    const Ref<Effect> ability = Grant(91320);
    EXPECT_EQ(double(ability->BaseEffectKey().Amount()), 5);
    const Ref<Effect> hurry = Grant(GetHero(1002), 91322);
    // The shared cooldown follows a change after a moment, not at once, hence the wait before
    // reading it.
    Run(1.2);
    EXPECT_EQ(double(ability->BaseEffectKey().Amount()), 3);
    EXPECT_EQ(hero.BaseAttack()->CooldownTime(), 3);
    hurry->UnApplyDestroy();
    Run(1.2);
    EXPECT_EQ(hero.BaseAttack()->CooldownTime(), 5);
    ability->UnApplyDestroy();
}

void Fizzet::Bites()
{
    for (const std::int32_t id : {1001, 1002, 1003})
        GetHero(id).SetHealth(1);
    const Monster& monster = Come({1000, 450});
    Strike(bite, 8);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(double((1e9 - monster.Health()) / Damage(bite)), 1, 1e-9);
    // HealthPercent is a fraction, so 1 means full health here, while Health of 1 on the next line
    // means that hero 1002 was not healed.
    EXPECT_EQ(hero.HealthPercent(), 1);
    EXPECT_EQ(GetHero(1002).Health(), 1);
    EXPECT_EQ(GetHero(1003).HealthPercent(), 1) << "shares his taste";
}

TEST_F(Fizzet, BloodHealsFriends)
{
    Bites();
}

TEST_F(FizzetUnseen, BloodHealsFriends)
{
    Bites();
}
