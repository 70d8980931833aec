/*
 * Follows a hero's companion as it runs from monster to monster, weakens them and returns. The
 * tests strike, let time run in small portions and look at the monsters' effects and the
 * companion's place. Both run watched and unwatched, and the result must be the same, so they
 * check bounds instead of exact moments.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Nibbo : HeroArena, testing::WithParamInterface<bool> {
    Nibbo() : HeroArena("nibbo", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }

    static bool Weakened(Monster& monster)
    {
        return monster.EffectKeys().HasEffect("increase_monster_damage"_sym, ParentMode::DontIncludeParents);
    }
};

}

TEST_P(Nibbo, WeakensOneAfterTheOther)
{
    Monster* const monsters[] = {&Come({900, 450}), &Come({1000, 500}), &Come({1100, 550})};
    const auto weakened = [&] { return std::ranges::count_if(monsters, [](Monster* one) { return Weakened(*one); }); };
    const FormationCharacter& pet = *Place().Companion();
    Strike(92700, 1);
    EXPECT_EQ(weakened(), 1);
    EXPECT_TRUE(pet.ShouldBeVisible() && pet.IsAttacking());
    EXPECT_GE(pet.X(), 900);
    Run(4);
    // The weakness wears off: by now at most two of the three still have it.
    EXPECT_LE(weakened(), 2);
    EXPECT_FALSE(pet.ShouldBeVisible() || pet.IsAttacking() || hero.Attacking());
    EXPECT_NEAR(pet.X(), Place().SlotBasePosition().x, 1);
    for (Monster* const monster : monsters)
        monster->KillMonster({.ForceKillNow = true});
    // With no monster left, the attack must still come to an end and not keep the hero or the
    // companion busy.
    Strike(92700, 6);
    EXPECT_FALSE(pet.IsAttacking() || hero.Attacking());
}

TEST_P(Nibbo, ReachesTheNextOneWhenAMonsterLeavesEarly)
{
    Monster& near = Come({700, 450});
    Monster& far = Come({1300, 450});
    Strike(92700, 0);
    // Either monster may be chosen first, so it waits in small steps and then works out which one
    // is next.
    while (!Weakened(near) && !Weakened(far))
        Run(0.05);
    Run(0.85); // shorter than it stays, and the way to the other takes longer than the rest
    Monster& left = Weakened(near) ? near : far;
    Monster& next = &left == &near ? far : near;
    // The monster leaves without being killed while the companion is busy with it; the companion
    // must go on to the other one in time.
    GetArea().DeactivateMonster(left);
    Run(0.8);
    EXPECT_TRUE(Weakened(next));
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, Nibbo, testing::Bool());
