// Heroes who have only one ability, or little more.
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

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

}

TEST_F(Dasku, GrowsForAWhile)
{
    const Ref<Effect> more = Grant(91100);
    Come({1200, 500});
    Strike(91101, 1);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false)) << "at its end";
    Run(4);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_NEAR(hero.GetScaleMod(), 1.2, 1e-5);
    Run(8);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_NEAR(hero.GetScaleMod(), 1, 1e-5);
    more->UnApplyDestroy();
}

TEST_F(Gruvik, BringsFavoredFoesWithEachWave)
{
    const Ref<Effect> boasting = Grant(92250);
    const auto comeWith = [this](bool isBossArea) {
        Party().Events().FireWaveSpawned(isBossArea, 1);
        Run(10);
        return GetArea().ActiveMonsters().size();
    };
    EXPECT_EQ(comeWith(false), 0u) << "he has no favored foe";
    const Ref<Effect> foe = Grant(92251);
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
    const auto companion = New<AttackSource>(&hero, hero.OwnAttack(69)); // whose attack has ended
    bleeding.AddDot(*wound, companion, 1);
    const auto hurriesAfter = [&](std::int32_t attack, Monster& struck) {
        HeroAttackInstance& blow = BeginAttack(attack);
        Party().Events().FireAttemptingMonsterHit(hero, struck, blow, 1);
        blow.FinishedUse();
        return hero.CheckHasEffect("base_attack_speed_mult"_sym, false);
    };
    EXPECT_FALSE(hurriesAfter(64, bleeding));
    EXPECT_FALSE(hurriesAfter(63, other));
    EXPECT_TRUE(hurriesAfter(63, bleeding));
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
    EXPECT_FALSE(weak.IsAlive() || hero.Attacking());
    EXPECT_EQ(1e9 - strong.Health(), damage / 2);
    EXPECT_EQ(1e9, last.Health());
    ability->UnApplyDestroy();
}

TEST_F(Dakkel, CountsJumps)
{
    const Ref<Effect> ability = Grant(91130);
    auto& daggers = *ActiveEffectKeyHandler::GetHandler<DakkelDaggersHandler>(&hero);
    EXPECT_EQ(daggers.RicochetChance(), 25);
    daggers.DidRicochet();
    EXPECT_EQ(ability->GetEffectKeyAtIndex(1)->Stacks()->StackCount(), 1);
    EXPECT_EQ(daggers.SecondsUntilReduction(), 0);
    ability->UnApplyDestroy();
}
