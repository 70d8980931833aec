// Heroes who have only one ability, or little more.
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"
#include "game/effects/heroes/vessik/vessik_weakness_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// The fixtures here differ only in the name they hand to HeroArena. Each test grants the abilities
// it needs and undoes them itself.
struct Dasku : HeroArena {
    Dasku() : HeroArena("dasku") { }
};
struct Gruvik : HeroArena {
    Gruvik() : HeroArena("gruvik") { }
};
struct Mavrel : HeroArena {
    Mavrel() : HeroArena("mavrel") { }
};
struct Orzevane : HeroArena {
    Orzevane() : HeroArena("orzevane") { }
};
struct Dakkel : HeroArena {
    Dakkel() : HeroArena("dakkel") { }
};
struct Vessik : HeroArena {
    Vessik() : HeroArena("vessik") { }
};
struct Nuvrel : HeroArena {
    Nuvrel() : HeroArena("nuvrel") { }
};

}

TEST_F(Dasku, GrowsForAWhile)
{
    const Ref<Effect> more = Grant(91100);
    Come({1200, 500});
    Strike(91101, 1);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false)) << "at its end";
    // The growth starts when the attack ends, so it is not there right after the strike. Four
    // seconds later he is 1.2 times as large, and after eight more he is back at 1.
    Run(4);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_NEAR(hero.GetScaleMod(), 1.2, 1e-5);
    Run(8);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_NEAR(hero.GetScaleMod(), 1, 1e-5);
    more->UnApplyDestroy();
}

TEST_F(Dasku, TakesHisGrowthAlongWhenHeLeaves)
{
    Hero& other = GetHero(1002);
    Come({1200, 500});
    Strike(91101, 1);
    // Another hero takes the place while the growth is under way. He must not inherit it, and when
    // Dasku returns it must still run out instead of leaving him large.
    Place().Init(&other);
    EXPECT_FALSE(other.CheckHasEffect("dasku_ultimate"_sym, false));
    Place().Init(&hero);
    Run(12);
    EXPECT_NEAR(hero.GetScaleMod(), 1, 1e-5);
}

TEST_F(Gruvik, BringsFavoredFoesWithEachWave)
{
    const Ref<Effect> boasting = Grant(92250);
    // Announces a wave, waits until the foes it brings have arrived and counts the monsters in the
    // area. Nothing is killed in between, so the counts would add up; the cases that bring none
    // therefore come first.
    const auto comeWith = [this](bool isBossArea) {
        Party().Events().FireWaveSpawned(isBossArea, 1);
        Run(10);
        return GetArea().ActiveMonsters().size();
    };
    EXPECT_EQ(comeWith(false), 0u) << "he has no favored foe";
    const Ref<Effect> foe = Grant(92251);
    // Even with a favored foe, a wave in a boss area brings none.
    EXPECT_EQ(comeWith(true), 0u);
    EXPECT_EQ(comeWith(false), 2u);
    EXPECT_TRUE(
        GetArea().ActiveMonsters().front()->EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents));
    for (const Ref<Effect>& effect : {foe, boasting})
        effect->UnApplyDestroy();
}

TEST_F(Mavrel, HurriesAfterBleedingMonsters)
{
    const Ref<Effect> ability = Grant(91110);
    Monster &bleeding = Come({1200, 500}), &other = Come({1300, 500});
    const auto wound = New<DamageOverTimeData>(1, 100, 1, Json(), false, false);
    const auto companion = New<AttackSource>(&hero, hero.OwnAttack(69)); // the companion's attack has ended
    bleeding.AddDot(*wound, companion, 1);
    // Announces a hit with the given attack and tells whether he is faster afterwards. The blow is
    // finished each time so that it does not linger into the next case.
    const auto hurriesAfter = [&](std::int32_t attack, Monster& struck) {
        HeroAttackInstance& blow = BeginAttack(attack);
        Party().Events().FireAttemptingMonsterHit(hero, struck, blow, 1);
        blow.FinishedUse();
        return hero.CheckHasEffect("base_attack_speed_mult"_sym, false);
    };
    // The two cases that must fail come first, because the speed stays once it is given. The wrong
    // attack on a bleeding monster is not enough, nor is the right attack on one that does not
    // bleed.
    EXPECT_FALSE(hurriesAfter(64, bleeding));
    EXPECT_FALSE(hurriesAfter(63, other));
    EXPECT_TRUE(hurriesAfter(63, bleeding));
    // One attack uses up the speed.
    LetAttack(1001);
    Run(6);
    EXPECT_FALSE(hero.CheckHasEffect("base_attack_speed_mult"_sym, false)) << "only once";
    ability->UnApplyDestroy();
}

TEST_F(Orzevane, GoesOnAfterEachKill)
{
    const Ref<Effect> ability = Grant(91120);
    Monster &weak = Come({1000, 500}, 1), &strong = Come({1100, 500}), &last = Come({1200, 500});
    const Quad damage = Damage(91121);
    Strike(91121, 20);
    // Checks two things at once: the weak monster is dead and the attack is over.
    EXPECT_FALSE(weak.IsAlive() || hero.Attacking());
    // The first monster has 1 health and dies, so the attack goes on to the next with half its
    // damage: 200 would become 100. That one survives, which ends the chain, and the last keeps
    // its full health.
    EXPECT_EQ(1e9 - strong.Health(), damage / 2);
    EXPECT_EQ(1e9, last.Health());
    ability->UnApplyDestroy();
}

TEST_F(Dakkel, CountsJumps)
{
    const Ref<Effect> ability = Grant(91130);
    auto& daggers = *ActiveEffectKeyHandler::GetHandler<DakkelDaggersHandler>(&hero);
    EXPECT_EQ(daggers.RicochetChance(), 25);
    // One jump adds exactly one stack.
    daggers.DidRicochet();
    EXPECT_EQ(ability->GetEffectKeyAtIndex(1)->Stacks()->StackCount(), 1);
    EXPECT_EQ(daggers.SecondsUntilReduction(), 0);
    ability->UnApplyDestroy();
}

TEST_F(Vessik, StrengthensAllSlotsByKills)
{
    const Ref<Effect> ability = GrantBy(92412);
    const auto& weakness = *ActiveEffectKeyHandler::GetHandler<VessikWeaknessHandler>(&hero);
    // Looks for the first such key on a slot that is the given number of steps from his own. The
    // result is empty if there is no slot at that distance or none of them has the key, which is
    // not the same as 0 percent.
    const auto percentAt = [&](std::int32_t distance) -> std::optional<double> {
        for (const auto& [slot, steps] : Place().ParentFormation().Def()->GetSlotDistances(*Place().SlotDef()))
            if (steps == distance)
                for (const EffectKey* const key :
                    Place().ParentFormation().GetSlotFromDef(*slot).EffectKeys().GetEffectsByKey(
                        "hero_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents))
                    return static_cast<double>(key->GetDefaultComputedAmount());
        return {};
    };
    // His own slot and those one step away get the full 100, two steps away a quarter less.
    EXPECT_EQ(percentAt(0), 100);
    EXPECT_EQ(percentAt(1), 100);
    EXPECT_EQ(percentAt(2), 75);
    const auto kill = [&](int times) {
        for (; times > 0; --times)
            Come({1200, 500}, 1).KillMonster({.ForceKillNow = true});
    };
    // Two kills raise the 100 to 142. The value is computed in floating point, hence the
    // tolerance.
    kill(2);
    EXPECT_NEAR(*percentAt(1), 142, 1e-9);
    // That makes seven kills, but the stacks stop at five.
    kill(5);
    EXPECT_EQ(weakness.CurrentStacks(), 5);
    // This raises the limit from 5 to 7, and the death of the hero does not lower it again.
    const Ref<Effect> pathFinder = Grant(92411);
    hero.KillHero(false);
    EXPECT_EQ(weakness.MaxStacks(), 7) << "whether he lives or not";
    hero.RestoreHealth(false);
    // A change of area clears the stacks, so the percent is back at its starting value.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(percentAt(0), 100);
    const Ref<Effect> more = Grant(92413);
    // Twice the 100 from before; if it were counted more than once, the result would be higher.
    EXPECT_EQ(percentAt(0), 200) << "it counts once";
    more->UnApplyDestroy();
    Place().Init(nullptr);
    // An optional is false only when it is empty, so this proves that the key is gone from the
    // slots, not that it fell to 0.
    EXPECT_FALSE(percentAt(1));
    pathFinder->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_F(Vessik, HasRoomForEachStackOfThePercent)
{
    // Effect strings allow amounts that no granted ability in this test has to provide: 100 for
    // the weakness and 16 for the addition must make room for 29 stacks.
    const Ref<Effect> ability = Apply(hero, "vessik_weakness,100"),
                      more = Apply(hero, "vessik_weakness_path_finder,16");
    EXPECT_EQ(ActiveEffectKeyHandler::GetHandler<VessikWeaknessHandler>(&hero)->MaxStacks(), 29);
    more->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_F(Nuvrel, TellsWhenSheGivesUpHerWildShape)
{
    // Adds up the numbers that the event reports, so a report of 2 would be told apart from a
    // report of 1.
    struct Counter : base::Object {
        std::int32_t transformed = 0;
        void Count(ActiveCampaignData&, std::int32_t more) { transformed += more; }
    };
    const auto counter = New<Counter>();
    Party().Events().ThingsTransformed.Add(Bind<&Counter::Count>(counter.Get()));
    const Ref<Effect> watcher = Grant(92440);
    UpgradeDef* const wildShape = OstvarsGameDataSet::Instance().GetUpgradeDefByID(92441);
    // Neither an empty list of upgrades nor the same upgrade given up by another hero may count.
    Party().Events().FireReSpecBuffUsed(hero, {});
    Party().Events().FireReSpecBuffUsed(GetHero(1002), {wildShape});
    EXPECT_EQ(counter->transformed, 0);
    // The upgrade is listed twice, but she gives up one shape, so the event reports 1.
    Party().Events().FireReSpecBuffUsed(hero, {wildShape, wildShape});
    EXPECT_EQ(counter->transformed, 1);
    watcher->UnApplyDestroy();
}
