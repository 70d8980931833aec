/*
 * Checks that the granted ability lets the hero fly, with more damage, while a ranged attacker is
 * registered at the slot, and that it ends with the attack or with the effect.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Orzenna : HeroArena {
    Orzenna() : HeroArena("orzenna") { }
};

}

TEST_F(Orzenna, FliesWhileMonstersAttack)
{
    const Ref<Effect> ability = Grant(90001);
    const std::int32_t usual = hero.HeroGraphic();
    // Each call also checks that graphic and bonus go together: 5274 with the multiplier, the
    // usual graphic without it.
    const auto flies = [&] {
        const bool strong = hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false);
        EXPECT_EQ(hero.HeroGraphic(), strong ? 5274 : usual);
        EXPECT_FALSE(hero.UltAttacksPaused());
        return strong;
    };
    Run(0.2);
    EXPECT_FALSE(flies());
    Monster& archer = Come({1200, 500});
    Place().AddRangedAttacker(archer.TargetReference(), 3);
    Run(0.2);
    EXPECT_TRUE(flies());
    Run(4);
    EXPECT_FALSE(flies());
    Place().AddRangedAttacker(archer.TargetReference(), 3);
    Run(0.2);
    // Removed early in the 3 seconds of the attack, so only the removal can end the flight.
    ability->UnApplyDestroy();
    EXPECT_FALSE(flies());
}
