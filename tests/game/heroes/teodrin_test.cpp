/*
 * Checks two sets of a hero's debuffs: a monster that carries all of a set is stunned and explodes
 * after a delay, which hurts its neighbours or passes debuffs on to them. Cast stands in for a
 * real attack and hits each target for 1, so the losses measured later come almost wholly from the
 * explosions. Time then runs past the delay, and stacks, debuffs and damage are compared.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/teodrin/teodrin_chromat_handler.h"
#include "game/effects/heroes/teodrin/teodrin_elemental_adept_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Teodrin : HeroArena, testing::WithParamInterface<bool> {
    Teodrin() : HeroArena("teodrin", {.heroes = {{1001, 5, {92231, 92232}}, {1002}, {1003}}, .watched = GetParam()}) { }
    // The end of the attack is announced while it is still in use, since the abilities react to it
    // then; FinishedUse has to come last.
    void Cast(std::int32_t spell, std::initializer_list<Monster*> on)
    {
        HeroAttackInstance& attack = BeginAttack(spell);
        for (Monster* const monster : on)
            attack.DamageMonsterTarget(&monster->TargetReference(), 1, 1);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
    }
    static bool Has(Monster& monster, Symbol key)
    {
        return monster.EffectKeys().HasEffect(key, ParentMode::DontIncludeParents);
    }
    static double Lost(const Monster& monster) { return static_cast<double>(monster.MaxHealth() - monster.Health()); }
    Quad Explosions() const
    {
        return StacksDataBinderHandler::GetAccountStat(Party(), "TeodrinElementalAdeptExplosions"_sym);
    }
};
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Teodrin, testing::Bool());

// Destroys an ability from inside an event. The effect is filled in after the listener has been
// added, so End must not be called before that.
struct Ender : base::Object {
    Ref<Effect> ability;
    void End() const { ability->UnApplyDestroy(); }
};

}

TEST_P(Teodrin, MonstersWithAllDebuffsExplode)
{
    const Ref<Effect> adept = Grant(92233), synergy = Grant(92234), chill = Grant(92235);
    EXPECT_EQ(TeodrinElementalAdeptHandler::GetElementalAdeptTimer(&hero), 3);
    const EffectStacks& stacks = *synergy->BaseEffectKey().Stacks();
    Monster &one = Come({1200, 500}), &two = Come({1350, 500}), &between = Come({1275, 500}), &far = Come({1000, 200});
    Cast(92241, {&one, &two});
    EXPECT_FALSE(one.Stunned());
    // The second spell completes the set on both monsters: each is stunned and gives one stack.
    Cast(92242, {&one, &two});
    EXPECT_TRUE(one.Stunned() && two.Stunned());
    EXPECT_EQ(stacks.StackCount(), 2);
    // With a timer of 3 seconds nothing has exploded after 2.5, but it has after 3.5.
    Run(2.5);
    EXPECT_LT(Lost(between), 1);
    Run(1);
    const double each = static_cast<double>(Damage(92243)) * 2; // for the stacks
    // It stands 75 from both and is hit by both explosions.
    EXPECT_NEAR(Lost(between), 2 * each, 1e-6);
    // One explosion reached this one; the 2 are from the two casts, 1 each.
    EXPECT_NEAR(Lost(one), each + 2, 1e-6);
    EXPECT_EQ(Lost(far), 0);
    EXPECT_TRUE(Has(between, "teodrin_acid"_sym) && Has(between, "weakness"_sym));
    EXPECT_TRUE(Has(one, "teodrin_acid"_sym) && !Has(one, "monster_speed_reduce"_sym));
    EXPECT_EQ(Explosions(), 3);

    // A minute offline takes the stacks from 2 to 12; the offline areas then halve them to 6.
    Party().Events().FireOfflineAreaSeconds(1, 60);
    EXPECT_EQ(stacks.StackCount(), 12);
    Party().Events().FireOfflineAreasCompleted(1, 2, 1);
    EXPECT_EQ(stacks.StackCount(), 6);
    for (const Ref<Effect>& effect : {adept, synergy, chill})
        effect->UnApplyDestroy();
}

TEST_P(Teodrin, SpellsLeaveAcidAndCold)
{
    const Ref<Effect> ability = Grant(92236);
    const auto* const chromat = ActiveEffectKeyHandler::GetHandler<TeodrinChromatHandler>(&hero);
    Monster &monster = Come({1200, 500}), &near = Come({1300, 500}), &far = Come({1000, 200});
    Cast(348, {&monster});
    EXPECT_FALSE(Has(monster, "damage_ticker"_sym)) << "not learned yet";
    const Ref<Effect> debuffs = Grant(92237);
    EXPECT_EQ(hero.OwnAttack(348)->Description(), "Splashes. It burns.");
    Cast(348, {&monster});
    Cast(349, {&monster});
    EXPECT_TRUE(Has(monster, "damage_ticker"_sym) && Has(monster, "increase_monster_damage"_sym));
    EXPECT_FALSE(monster.Stunned());
    Run(5.5);
    EXPECT_FALSE(Has(monster, "increase_monster_damage"_sym)) << "it has warmed up";
    const Ref<Effect> adept = Grant(92238);
    // This spell leaves acid and cold at once, which is enough for a stun now that the second
    // effect is there.
    Cast(351, {&monster});
    EXPECT_TRUE(monster.Stunned());
    Run(2.5);
    EXPECT_TRUE(Has(near, "damage_ticker"_sym));
    EXPECT_FALSE(Has(monster, "damage_ticker"_sym) || Has(far, "damage_ticker"_sym));
    EXPECT_EQ(Explosions(), 1);
    EXPECT_EQ(chromat->ElementalAdeptStacks(), 1);
    const Quad first = chromat->LastElementalExplosionDamage();
    EXPECT_NEAR(static_cast<double>(first / Damage(348)), 0.1, 1e-9);

    const Ref<Effect> masters = Grant(92239);
    EXPECT_EQ(chromat->MaxElementalAdeptStacks(), 150);
    // The damage is worked out anew when asked, so the new effect raises it without another
    // explosion.
    EXPECT_NEAR(static_cast<double>(chromat->LastElementalExplosionDamage() / first), 1.25, 1e-9);
    for (int i = 0; i < 6; ++i) {
        Cast(351, {&monster});
        Run(2.5);
    }
    // The one from before and six more. The area change below leaves half of 7, rounded down: 3.
    EXPECT_EQ(chromat->ElementalAdeptStacks(), 7);
    EXPECT_NEAR(static_cast<double>(chromat->LastElementalExplosionDamage() / first), 2.5, 1e-9);
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(chromat->ElementalAdeptStacks(), 3);
    EXPECT_FALSE(Has(near, "damage_ticker"_sym));
    for (const Ref<Effect>& effect : {masters, adept, debuffs, ability})
        effect->UnApplyDestroy();
    EXPECT_EQ(hero.OwnAttack(348)->Description(), "Splashes.");
}

TEST_P(Teodrin, SpellsLeaveNothingWhenTheAbilityEndsWithThem)
{
    const Ref<Ender> ender = New<Ender>();
    Party().Events().HeroAttackEnded.Add(Bind<&Ender::End>(ender)); // hears of the attack before the ability does
    const Ref<Effect> debuffs = Grant(92237);
    ender->ability = Grant(92236);
    Monster& monster = Come({1200, 500});
    Cast(351, {&monster});
    // The ability was destroyed while the event was still going round, so it must not act on the
    // spell any more.
    EXPECT_FALSE(Has(monster, "damage_ticker"_sym) || Has(monster, "increase_monster_damage"_sym));
    debuffs->UnApplyDestroy();
}
