/*
 * Tests healing of the most damaged hero, falling stars with a temporary change of form, and the
 * collecting of stars from kills. The stars come from an attack, and what they do depends on which
 * effects are applied at the time, so each test grants just those it needs. Damage is compared
 * with the monsters' starting health of 1e9 or, for one monster, counted in hits. Some tests break
 * off half-way, by undoing the form or changing the area, to see that nothing is left hanging.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

struct Voshkai : HeroArena {
    Voshkai() : HeroArena("voshkai") { }
};

}

TEST_F(Voshkai, HealsTheMostDamaged)
{
    const Ref<Effect> nursery = Grant(91153);
    for (const std::int32_t id : {1001, 1002, 1003})
        GetHero(id).SetHealth(GetHero(id).MaxHealth() - (id == 1002 ? 50 : 20));
    const double worst = GetHero(1002).Health(), other = GetHero(1003).Health();
    Run(5.2);
    EXPECT_GT(GetHero(1002).Health(), worst);
    // Equal health, and not just less healing, shows that one hero was chosen.
    EXPECT_EQ(GetHero(1003).Health(), other);
    nursery->UnApplyDestroy();
}

TEST_F(Voshkai, StarsFallOnMonsters)
{
    const Ref<Effect> form = Grant(91152), caller = Grant(91154);
    Monster* const monsters[] = {&Come({900, 400}), &Come({1100, 500}), &Come({1300, 600})};
    const std::int32_t usual = hero.HeroGraphic();
    const Quad damage = Damage(91155);
    Strike(91155, 6);
    EXPECT_EQ(hero.HeroGraphic(), 21152);
    for (Monster* const monster : monsters) {
        // Every monster loses three times the damage, so all three stars reach each of them.
        EXPECT_EQ(1e9 - monster->Health(), damage * 3) << "three stars, each on another";
        EXPECT_TRUE(monster->EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
    }
    Run(12);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_FALSE(monsters[0]->EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
    caller->UnApplyDestroy();
    form->UnApplyDestroy();
}

TEST_F(Voshkai, TurnsBackWithTheAbility)
{
    const Ref<Effect> form = Grant(91152), counter = Grant(91157);
    const auto counted = [&] { return double(counter->BaseEffectKey().GetStackCount()); };
    const std::int32_t usual = hero.HeroGraphic();
    Come({1100, 500});
    Strike(91155, 6);
    // The counter goes up at each change of form: once on the way in and, when the ability is
    // taken away, once more on the way back.
    EXPECT_EQ(counted(), 1);
    form->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_EQ(counted(), 2);
    counter->UnApplyDestroy();
}

TEST_F(Voshkai, EachStarCountsAsAHit)
{
    const Ref<Effect> caller = Grant(91154);
    // The definition is altered as the monster is called, so that its health falls by hits and not
    // by damage.
    Monster& monster = CallMonster(Party(), {.Stands = true, .Change = [](MonsterDef& def) {
                                                 def.HealthRanges.front().HealthType = MonsterHealthType::HitsBased;
                                             }});
    Strike(91155, 6);
    EXPECT_EQ(monster.MaxHealth() - monster.Health(), 3);
    Strike(91156, 6);
    // The second attack takes the loss from 3 to 5.
    EXPECT_EQ(monster.MaxHealth() - monster.Health(), 5) << "two of its hits count at most";
    caller->UnApplyDestroy();
}

TEST_F(Voshkai, StarsAlsoFallInTheNextArea)
{
    Monster& former = Come({1100, 500});
    // Stops while the attack is still going on, so the target can die and the area change before
    // the stars have fallen.
    Strike(91155, 1.5);
    former.KillMonster({.ForceKillNow = true});
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    // Called after the event, so it belongs to the new area; its lost health proves that the
    // attack went on there.
    Monster& next = Come({1100, 500});
    Run(5);
    EXPECT_LT(next.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking());
}

TEST_F(Voshkai, CollectsStars)
{
    const Ref<Effect> collector = Grant(91151);
    const auto collected = [&] { return double(collector->GetEffectKeyAtIndex(1)->GetStackCount()); };
    Come({1200, 500}, 1).KillMonster({.ForceKillNow = true});
    Run(30);
    EXPECT_EQ(collected(), 1);
    // Kills made offline are added in one go and without any waiting: 1 + 25 = 26.
    Party().Events().FireOfflineSimulatedMonstersKilled(1001, 25);
    EXPECT_EQ(collected(), 26);
    collector->UnApplyDestroy();
}
