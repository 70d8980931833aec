/*
 * Checks abilities that let this hero attack again early, gather stacks from kills and speed up
 * after her ultimate. Most checks put her base attack on cooldown, report an attack by some hero
 * and see whether hers is ready again. The rest report kills or attack starts and read the stacks
 * and the damage.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/sevrith/sevrith_jeweled_power_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Sevrith : HeroArena {
    Sevrith() : HeroArena("sevrith")
    {
        // Of the two other heroes only 1002 gets the tag, which makes 1003 the counterexample in
        // the first test.
        GetHero(1002).Def().Tags.Add("dps"_sym);
        GetHero(1002).ClearTags();
    }

    void Attack(Hero& attacker)
    {
        HeroAttackInstance& attack = BeginAttack();
        Party().Events().FireHeroAttackStarted(attacker, attack);
        Party().Events().FireHeroAttackEnded(attacker, attack);
        attack.FinishedUse();
    }
    // Whether her next attack is ready when that hero has attacked.
    bool IsReadyAfter(Hero& attacker)
    {
        // Five seconds are left and no time passes, so the attack can be ready only if an ability
        // has made it so.
        hero.BaseAttack()->SetCooldownTimer(5);
        Attack(attacker);
        return hero.BaseAttack()->Ready();
    }
};

}

TEST_F(Sevrith, AttacksOnceMoreForOthers)
{
    const Ref<Effect> ability = Grant(96102);
    EXPECT_TRUE(hero.BaseAttack()->Ready());
    Run(5);
    EXPECT_FALSE(IsReadyAfter(GetHero(1003)));
    EXPECT_TRUE(IsReadyAfter(GetHero(1002)));
    Run(5);
    EXPECT_FALSE(IsReadyAfter(GetHero(1002))) << "not until she has attacked";
    // Her own attack doesn't make her ready, but it arms the ability again for the next ally.
    EXPECT_FALSE(IsReadyAfter(hero));
    EXPECT_TRUE(IsReadyAfter(GetHero(1002)));
    ability->UnApplyDestroy();
}

TEST_F(Sevrith, ChargesAnewAtAnotherPlace)
{
    const Ref<Effect> ability = Apply(hero, *Json::Parse(R"({"properties": {"retain_on_slot_changed": true},
        "effect_keys": [{"effect_string": "sevrith_extra_attack", "targets": ["col"]}]})"));
    Run(5);
    // Set just before the move, so that being ready afterwards can come only from the change of
    // place.
    hero.BaseAttack()->SetCooldownTimer(5);
    Place().SwapIn(*GetHero(1002).Slot());
    // Fired by hand after the swap, so that the new slot can be read from the hero.
    Party().Events().FireHeroSlotChanged(hero, &Place(), hero.Slot());
    EXPECT_TRUE(hero.BaseAttack()->Ready());
    ability->UnApplyDestroy();
}

TEST_F(Sevrith, UnleashesHerPower)
{
    const Ref<Effect> ability = Grant(96103);
    EffectStacks& stacks = *ability->BaseEffectKey().Stacks();
    const auto& power = *ability->BaseEffectKey().GetActiveEffectKeyHandler<SevrithJeweledPowerHandler>();
    AttackDef* const arrow = hero.OwnAttack(255);
    // The kill is credited to her arrow, attack 255, and gives one stack.
    Party().Events().FireMonsterKilledPreDeactivate(Come({1200, 500}), {.AttackDef = arrow}, 1);
    EXPECT_EQ(stacks.StackCount(), 1);
    EXPECT_TRUE(power.GetEffectDescription(false).ends_with("Chance to unleash: 5%"));
    // At 5% a stack, twenty stacks make 100%, so the outcome doesn't depend on chance.
    stacks.SetStackCount(20);
    HeroAttackInstance& attack = BeginAttack(255);
    StartParams start{10};
    // The ability changes the start parameters in place: the damage goes from 10 to 20. The stacks
    // are spent by the time the attack has ended.
    hero.OnAttackStarted(attack, start);
    EXPECT_EQ(start.Dmg, 20);
    Party().Events().FireHeroAttackEnded(hero, attack);
    attack.FinishedUse();
    EXPECT_EQ(stacks.StackCount(), 0);
    ability->UnApplyDestroy();
}

TEST_F(Sevrith, IsFastAfterHerUltimate)
{
    const Ref<Effect> ability = Grant(96104);
    EXPECT_FALSE(IsReadyAfter(GetHero(1002)));
    Strike(96101, 0.5);
    while (hero.Attacking())
        Run(0.1);
    EXPECT_TRUE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false));
    EXPECT_TRUE(IsReadyAfter(GetHero(1002)));
    // The time has run out, and both the damage bonus and the readiness must have gone with it.
    Run(4.5);
    EXPECT_FALSE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false));
    EXPECT_FALSE(IsReadyAfter(GetHero(1002)));
    ability->UnApplyDestroy();
}
