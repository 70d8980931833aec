/*
 * Checks a hero who first primes monsters and then electrifies them, and who draws a shield from
 * the number electrified. Hits, elapsed time and offline events push monsters through these
 * states, which the tests read from effect keys on the monster and from the aura and tracker
 * handlers. The first tests use the storm aura, the later ones the prime tracker with its
 * upgrades. Effects are collected in the fixture and removed in its destructor, so a test needs to
 * remove one by hand only when the removal itself matters.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_aura_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Ysvel : HeroArena {
    Ysvel() : HeroArena("ysvel") { }
    // Runs before the HeroArena base is destroyed, so the effects are taken off while the arena
    // still exists. An effect that a test has removed itself stays in the list and gets a second
    // UnApplyDestroy here.
    ~Ysvel() override
    {
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }
    // The returned reference outlives growth of the vector, since the vector moves only its Refs
    // and not the effects they hold.
    Effect& Give(std::int32_t id)
    {
        effects.push_back(Grant(id));
        return *effects.back();
    }
    static double AmountOn(Monster& monster, Symbol key) // −1 without it
    {
        const EffectKey* const found
            = monster.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault();
        return found ? double(found->GetDefaultComputedAmount()) : -1;
    }

    std::vector<Ref<Effect>> effects;
};

}

TEST_F(Ysvel, GathersAStorm)
{
    Monster &first = Come({1200, 500}), &second = Come({1300, 500});
    Effect& ability = Give(90001);
    const auto& aura = *ability.BaseEffectKey().GetActiveEffectKeyHandler<YsvelStormAuraHandler>();
    Hit(first);
    Hit(first);
    EXPECT_EQ(AmountOn(first, "increase_monster_damage"_sym), 50);
    EXPECT_EQ(aura.GetNumElectrifiedEnemies(), 0) << "without her storm soul";
    Give(90002);
    // With 90002 in place a hit on a primed monster turns the prime into electricity: the 50
    // disappears and electrified appears with 10.
    Hit(first);
    EXPECT_EQ(AmountOn(first, "increase_monster_damage"_sym), -1);
    EXPECT_EQ(AmountOn(first, "electrified"_sym), 10);
    EXPECT_TRUE(first.Stunned());
    Hit(second);
    EXPECT_FALSE(second.Stunned());
    // Hitting the electrified first monster carries over to the primed second one. With two
    // electrified the amount is 2 * 10 = 20, also on the first.
    Hit(first);
    EXPECT_TRUE(second.Stunned());
    EXPECT_EQ(aura.GetNumElectrifiedEnemies(), 2);
    EXPECT_EQ(AmountOn(first, "electrified"_sym), 20);

    // Gives the shield as a share of her maximum health, so 0.2 matches an electrified amount of
    // 20.
    const auto attacked = [&] {
        Party().Events().FireHeroAttackedPreDamage(hero, first, *hero.BaseAttack());
        return hero.TemporaryHP() / hero.MaxHealth();
    };
    EXPECT_NEAR(attacked(), 0.2, 1e-6);
    // Half the shield is taken away so that a renewal would show: 0.1 means that the attack
    // brought nothing new, 0.2 that the shield was filled up again.
    hero.RemoveTempHP(hero.TemporaryHP() / 2);
    EXPECT_NEAR(attacked(), 0.1, 1e-6) << "so soon";
    Run(31);
    EXPECT_NEAR(attacked(), 0.2, 1e-6);
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);
    hero.RemoveTempHP(hero.TemporaryHP());
    EXPECT_TRUE(hero.OverlayGraphics().empty());

    // A monster that leaves lowers the amount for those that remain, and the next shield shrinks
    // with it from 0.2 to 0.1.
    GetArea().DeactivateMonster(second);
    EXPECT_EQ(AmountOn(first, "electrified"_sym), 10);
    EXPECT_NEAR(attacked(), 0, 1e-6) << "so soon";
    Run(31);
    EXPECT_NEAR(attacked(), 0.1, 1e-6);
    ability.UnApplyDestroy();
    EXPECT_EQ(AmountOn(first, "electrified"_sym), -1);
    EXPECT_TRUE(hero.OverlayGraphics().empty());
    // The shield outlasts the ability although its overlay is gone. Halving it to 0.05 lets the
    // renewed ability's 0.1 be told apart from the leftover.
    hero.RemoveTempHP(hero.TemporaryHP() / 2);
    Give(90001);
    Hit(first);
    Hit(first);
    EXPECT_NEAR(attacked(), 0.1, 1e-6) << "again, while the former shield is still there";
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);
    // A shield from another hero replaces hers, and her overlay must go with it.
    hero.ActivateTemporaryHP(hero.MaxHealth(), &GetHero(1002));
    EXPECT_TRUE(hero.OverlayGraphics().empty());
}

TEST_F(Ysvel, PrimesWithTime)
{
    Give(90001);
    Come({1400, 500}).RemoveFromParent(); // out of her sight
    Monster* const monsters[] = {&Come({1200, 500}), &Come({1300, 500})};
    const auto primed = [&] {
        return std::ranges::count_if(
            monsters, [](Monster* one) { return AmountOn(*one, "increase_monster_damage"_sym) == 50; });
    };
    // One monster is primed about every 4: none at 3.8, one at 4.2 and both at 8.2.
    Run(3.8);
    EXPECT_EQ(primed(), 0);
    Run(0.4);
    EXPECT_EQ(primed(), 1);
    Run(4);
    EXPECT_EQ(primed(), 2);
}

TEST_F(Ysvel, FollowsTheStateOfMonsters)
{
    Effect& ability = Give(90003);
    const auto& tracker = *ability.BaseEffectKey().GetActiveEffectKeyHandler<YsvelPrimeTrackerHandler>();
    for (const std::int32_t id : {90004, 90005, 90006, 90007})
        Give(id);
    Effect& synergy = Give(90008);
    Monster &boss = Come({1200, 500}, 1e9, true), &other = Come({1300, 500});
    const auto states = [&] { return std::pair(tracker.GetMonsterState(boss), tracker.GetMonsterState(other)); };
    using enum PrimeState;
    EXPECT_EQ(states(), std::pair(Unprimed, Unprimed));
    Run(5);
    EXPECT_EQ(states(), std::pair(Primed, Primed));
    Hit(boss);
    EXPECT_EQ(states(), std::pair(Electrified, Primed));
    EXPECT_EQ(AmountOn(boss, "prime"_sym), -1);
    EXPECT_EQ(AmountOn(boss, "shock"_sym), 1);
    // The boss counts as 3 and the other monster as 1. That gives 3 now, 3 + 1 = 4 after the next
    // hit, and 4 - 3 = 1 when the boss has left.
    EXPECT_EQ(tracker.GetElectrifiedCount(), 3);
    // The second hit on the boss electrifies the other monster, but shock goes only to the one
    // that was electrified before the hit.
    Hit(boss);
    EXPECT_EQ(states(), std::pair(Electrified, Electrified));
    EXPECT_EQ(AmountOn(other, "shock"_sym), -1) << "only those who were electrified before";
    EXPECT_EQ(tracker.GetElectrifiedCount(), 4);

    EffectStacks& stacks = *synergy.GetEffectKeyAtIndex(1)->Stacks();
    EXPECT_EQ(stacks.MaxStacks(), 10);
    EXPECT_EQ(stacks.StackCount(), 2);
    // Time spent offline adds six stacks, from 2 to 8, and the areas completed offline take two
    // away again. Both stay below the maximum of 10.
    Party().Events().FireOfflineAreaSeconds(1, 41);
    EXPECT_EQ(stacks.StackCount(), 8);
    Party().Events().FireOfflineAreasCompleted(1, 2, 1);
    EXPECT_EQ(stacks.StackCount(), 6);

    Party().Events().FireHeroAttacked(hero, other, *hero.BaseAttack(), {});
    EXPECT_TRUE(hero.CheckHasEffect("shield_health"_sym, false));
    GetArea().DeactivateMonster(boss);
    EXPECT_EQ(tracker.GetElectrifiedCount(), 1);
}

TEST_F(Ysvel, PrimesFromTheBench)
{
    const auto& tracker = *Give(90003).BaseEffectKey().GetActiveEffectKeyHandler<YsvelPrimeTrackerHandler>();
    Give(90004);
    // Her place is emptied before the monster comes, so the priming cannot depend on her standing
    // in the formation.
    Place().Init(nullptr);
    Monster& monster = Come({1200, 500});
    Run(1);
    EXPECT_EQ(tracker.GetMonsterState(monster), PrimeState::Primed);
}

TEST_F(Ysvel, PrimesNobodyWithoutAnEffect)
{
    Give(90003);
    // This effect is built from an effect string alone, so it has no ID for Give and is put into
    // the list directly for the destructor. The test has no expectation of its own: it passes if
    // the monster can arrive and time can run with such an effect applied.
    effects.push_back(Apply(hero, *Json::Parse(R"({"effect_string": "ysvel_storm_aura_v2"})")));
    Come({1200, 500});
    Run(1);
}
