/*
 * Checks an ability that lets the hero attack again at once, the amounts of two bleeding debuffs,
 * and an event that reports stacks gained soon after an area change. Strikes are built by hand and
 * the cooldown is set before each, so the outcome doesn't depend on elapsed time.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_handler.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_spec_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Gorrick : HeroArena {
    Gorrick() : HeroArena("gorrick", {.heroes = {{1001, 5, {91960}}, {1002}, {1003}}}) { }

    // Hides the arena's Strike, which launches an ultimate. It reports the end of the attack
    // itself, which the arena's Hit doesn't do, before the attack is released.
    void Strike(Monster& monster)
    {
        HeroAttackInstance& attack = BeginAttack();
        attack.DamageMonsterTarget(&monster.TargetReference(), 1, 1);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
    }
};

}

TEST_F(Gorrick, StrikesAtOnceAfterHittingTheSameMonster)
{
    const Ref<Effect> rage = Grant(91951), bleeding = Grant(91954);
    Monster &monster = Come({1200, 500}), &other = Come({1300, 500});
    // Starts the cooldown at 5 and tells whether any of it is left after the strike.
    const auto rests = [&](Monster& struck) {
        hero.BaseAttack()->SetCooldownTimer(5);
        Strike(struck);
        return hero.BaseAttack()->CooldownTimer() > 0;
    };
    EXPECT_TRUE(rests(monster));
    EXPECT_TRUE(rests(other));
    // This is the second strike on the monster, and it clears the cooldown even though the other
    // one was struck in between.
    EXPECT_FALSE(rests(monster));
    EXPECT_TRUE(monster.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents));
    rage->UnApplyDestroy();
    EXPECT_TRUE(rests(monster));
    bleeding->UnApplyDestroy();
}

TEST_F(Gorrick, BleedingAddsUp)
{
    EXPECT_EQ(GorrickBleedCritHandler::GetDebuffAmount(&hero), 0);
    const Ref<Effect> usual = Grant(91952), chosen = Grant(91953);
    // The two effects are reported apart, 10 and 5, and neither amount includes the other.
    EXPECT_EQ(GorrickBleedCritHandler::GetDebuffAmount(&hero), 10);
    EXPECT_EQ(GorrickBleedCritSpecHandler::GetDebuffAmount(&hero), 5);
    for (const Ref<Effect>& effect : {usual, chosen})
        effect->UnApplyDestroy();
}

TEST_F(Gorrick, CountsStacksSoonAfterANewArea)
{
    struct Counter : base::Object {
        Quad counted;
        void Count(Symbol, Quad amount) { counted += amount; }
    };
    const auto counter = New<Counter>();
    UserData::Instance().EventDispatcher().AddSimpleEventListener(
        "GorrickVizerered"_sym, Bind<&Counter::Count>(counter.Get()));
    const Ref<Effect> puzzle = Grant(91950);
    EffectStacks& stacks = *hero.GetUpgradeEffectStacks(91960);
    // No area change has opened the time for counting yet, so this stack must not be reported.
    stacks.SetStackCount(1);
    EXPECT_EQ(counter->counted, 0);
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    stacks.SetStackCount(3);
    // The total is 3, although the stacks rose from 1 to 3 and so by just 2.
    EXPECT_EQ(counter->counted, 3);
    // Going down to nothing makes the 2 set below a rise again, so only the 11 seconds that pass
    // can keep it from being counted.
    stacks.SetStackCount(0);
    Run(11);
    stacks.SetStackCount(2);
    EXPECT_EQ(counter->counted, 3) << "too late";
    puzzle->UnApplyDestroy();
}
