/*
 * Covers a hero who turns into a slayer for a while, strikes around a target, and calls a
 * companion who revives the party when he dies. Two companion graphics are added to his formation
 * slot, and the tests read their visibility to see who is on the field. Effects, graphics and the
 * ultimate's availability have to change together, and they have to be restored both when the time
 * runs out and when the hero dies early.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vorthane : HeroArena {
    Vorthane() : HeroArena("vorthane")
    {
        // The members below are initialized before this body runs, so both graphics already exist
        // here.
        slayer.SetHeroGraphicByID(20001, true);
        grevaunt.SetHeroGraphicByID(20001, true);
    }
    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }

    FormationCharacter& slayer{Place().AddCompanionGraphic()};
    FormationCharacter& grevaunt{Place().AddCompanionGraphic()};
};

}

TEST_F(Vorthane, IsASlayerForAWhile)
{
    const Ref<Effect> ability = Grant(90660);
    EXPECT_FALSE(slayer.ShouldBeVisible());
    Strike(90661, 1);
    EXPECT_FALSE(hero.UltimateAttackEnabled);
    EXPECT_FALSE(Has("strength"_sym)) << "on his way";
    Run(8);
    EXPECT_TRUE(Has("strength"_sym));
    EXPECT_TRUE(slayer.ShouldBeVisible());
    EXPECT_EQ(hero.HeroGraphic(), 22585);
    // The slayer stands near 0.55 * 1920 = 1056, give or take 200, while the hero's own graphic
    // keeps its default position.
    EXPECT_NEAR(slayer.X(), 0.55 * 1920, 200);
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
    Run(20);
    EXPECT_FALSE(Has("strength"_sym));
    EXPECT_TRUE(hero.UltimateAttackEnabled);
    EXPECT_EQ(hero.HeroGraphic(), hero.GraphicID());

    Strike(90661, 9);
    EXPECT_TRUE(slayer.ShouldBeVisible());
    // Death cuts the form short. No time runs before the checks, so the cleanup must happen within
    // the call.
    hero.KillHero(true);
    EXPECT_FALSE(Has("strength"_sym));
    EXPECT_FALSE(slayer.ShouldBeVisible());
    EXPECT_TRUE(hero.UltimateAttackEnabled);
    EXPECT_EQ(hero.HeroGraphic(), hero.GraphicID());
    ability->UnApplyDestroy();
}

TEST_F(Vorthane, StrikesAroundOneTarget)
{
    Monster& first = Come({1200, 500});
    // Only 50 away from the first monster, so it is caught by the same blow and takes the full
    // damage as well.
    Monster& second = Come({1250, 500});
    Strike(90664, 8);
    EXPECT_EQ(1e9 - first.Health(), Damage(90661));
    EXPECT_EQ(1e9 - second.Health(), Damage(90661));
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
    Strike(90664, 1);
}

TEST_F(Vorthane, CallsGrevauntWhoRevivesAll)
{
    const Ref<Effect> ability = Grant(90662);
    // The death below is meant to set off this ultimate, so it must be in place and ready
    // beforehand. That it was used shows in the running cooldown.
    hero.SetNewUltimateAttack(90663, false);
    hero.SetUltimateAttackReady();
    Monster& near = Come({600, 500});
    // Kept from before the call, because the monster is thrown back and its distance is measured
    // from here.
    const float from = near.X();
    const Quad damage = Damage(90663);
    GetHero(1002).KillHero(true);
    hero.KillHero(true);
    EXPECT_GT(hero.UltimateAttack()->CooldownTimer(), 0);
    EXPECT_FALSE(hero.UltimateAttackEnabled);
    EXPECT_TRUE(grevaunt.ShouldBeVisible());
    Run(4);
    EXPECT_TRUE(hero.Alive());
    EXPECT_TRUE(GetHero(1002).Alive());
    EXPECT_EQ(1e9 - near.Health(), damage);
    EXPECT_GT(near.X(), from + 300);
    Run(3);
    EXPECT_TRUE(Has("weakness"_sym));
    Run(15);
    EXPECT_FALSE(Has("weakness"_sym));
    EXPECT_FALSE(grevaunt.ShouldBeVisible());
    EXPECT_TRUE(hero.UltimateAttackEnabled);

    // Started as an ordinary attack this time, with the hero alive; his death must then send the
    // companion away instead of leaving him on the field.
    Strike(90663, 9);
    EXPECT_TRUE(Has("weakness"_sym));
    hero.KillHero(true);
    EXPECT_FALSE(grevaunt.ShouldBeVisible()) << "he leaves with him";
    ability->UnApplyDestroy();
}
