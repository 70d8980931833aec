/*
 * Tests a hero whose moon phases advance with battle time and decide when his ultimate is ready.
 * Further tests cover the switch of his base attack when a monster is near and the stacks that an
 * upgrade gains from each ultimate. Time passes only through the arena's run and strike calls, so
 * the expected values follow from adding up those seconds.
 */
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/tobrand/tobrand_howl_at_the_moon_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tobrand : HeroArena {
    Tobrand() : HeroArena("tobrand", {.heroes = {{1001, 5, {90703}}}, .watched = true}) { }
    std::string Moon() const { return TobrandHowlAtTheMoonHandler::GetCurrentMoonPhase(&hero); }
};

}

TEST_F(Tobrand, UltimateIsReadyAtFullMoon)
{
    EXPECT_EQ(Moon(), "Unknown");
    const Ref<Effect> moon = Grant(90700);
    EXPECT_EQ(Moon(), "Waxing Crescent");
    // Each timed phase lasts 10 seconds. Starting from the waxing crescent, the full moon begins
    // after 30 seconds.
    EXPECT_EQ(TobrandHowlAtTheMoonHandler::GetTimeTillNextMoonPhase(&hero), 10);
    hero.SetNewUltimateAttack(90702, false);
    hero.UltimateAttack()->SetCooldownTimer(200);
    Run(5.5);
    // 4.5 seconds are left of the phase, and the result is rounded up to 5.
    EXPECT_EQ(TobrandHowlAtTheMoonHandler::GetTimeTillNextMoonPhase(&hero), 5);
    // The cooldown of 200 gives way to the time until the full moon: 30 - 5.5 = 24.5.
    EXPECT_NEAR(hero.UltimateAttack()->CooldownTimer(), 25, 1);
    const auto eyes = [this] { return hero.OverlayGraphics().size() == 2; };
    EXPECT_FALSE(eyes());
    Run(26);
    EXPECT_EQ(Moon(), "Full Moon");
    EXPECT_TRUE(eyes());
    hero.SetSkinID(1);
    EXPECT_TRUE(eyes());
    hero.UltimateAttack()->SetCooldownTimer(200);
    Run(2);
    // 33.5 seconds have passed. Seven timed phases make a round of 70, so the next full moon is at
    // 100 and 66.5 remain.
    EXPECT_NEAR(hero.UltimateAttack()->CooldownTimer(), 67, 1) << "the new moon has no time";
    Run(19);
    EXPECT_EQ(Moon(), "Third Quarter");
    EXPECT_FALSE(eyes());
    moon->UnApplyDestroy();
    EXPECT_TRUE(hero.OverlayGraphics().empty());
}

TEST_F(Tobrand, ChangesHisAttackWhenAMonsterIsClose)
{
    const Ref<Effect> watch = Grant(90701);
    Run(1);
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    Monster& monster = Come({700, 500});
    Run(1);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    // Taking the monster away without new spawns leaves nobody near, so the base attack must
    // change back.
    GetArea().DeactivateMonster(monster, {.CheckNewSpawns = false});
    Run(1);
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    watch->UnApplyDestroy();
}

TEST_F(Tobrand, EachUltimateStrengthensHimForAWhile)
{
    Monster& monster = Come({1200, 500});
    EffectStacks* const stacks = hero.GetUpgradeEffectStacks(90703, 0);
    ASSERT_TRUE(stacks);
    const Quad damage = hero.AttackDamage(*hero.OwnAttack(90702));
    Strike(90702, 1);
    EXPECT_EQ(1e9, monster.Health()) << "he transforms";
    Run(12);
    EXPECT_EQ(1e9 - monster.Health(), damage);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(stacks->StackCount(), 1);
    Strike(90702, 13);
    // The second ultimate comes while the first stack still runs, so they add up; 30 seconds later
    // both are gone.
    EXPECT_EQ(stacks->StackCount(), 2);
    Run(30);
    EXPECT_EQ(stacks->StackCount(), 0);
}
