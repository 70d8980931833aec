/*
 * Tests a hero whose arrows are counted by the monsters they hit, and whose ultimate covers the
 * area with fog. The fixture plays an arrow by hand: it begins the attack, damages chosen
 * monsters, announces the end and gives the attack back. This lets the tests fix exactly who is
 * hit and when, both in watched and in unwatched battles.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/torvika/torvika_explosive_arrow_handler_v2.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Torvika : HeroArena, testing::WithParamInterface<bool> {
    Torvika() : HeroArena("torvika", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }

    // The end is announced before the attack is given back, because the event still hands the
    // arrow to its listeners.
    void Shoot(std::initializer_list<Monster*> hit)
    {
        HeroAttackInstance& arrow = BeginAttack(92252);
        for (Monster* const monster : hit)
            arrow.DamageMonsterTarget(&monster->TargetReference(), 1, 1);
        Party().Events().FireHeroAttackEnded(hero, arrow);
        arrow.FinishedUse();
    }
};

}

TEST_P(Torvika, ArrowsExplodeWhileMonstersAttack)
{
    const Ref<Effect> ability = Grant(92250);
    const std::int32_t usual = hero.BaseAttack()->ID;
    Monster &first = Come({1200, 500}), &second = Come({1300, 500});
    const auto text = [this] { return TorvikaExplosiveArrowHandlerV2::GetDescription(&hero); };
    // The special base attack is in use only while a monster attacks his slot, so the attacker is
    // added and removed by hand.
    Place().AddAttacker(first);
    Run(0.5);
    EXPECT_EQ(hero.BaseAttack()->ID, 92252);
    Shoot({&first, &second});
    Shoot({&first});
    // The record keeps its largest value: the second arrow hits only one monster and doesn't lower
    // it.
    EXPECT_EQ(text(), "Largest number of enemies hit: 2");
    Place().RemoveAttacker(first);
    Run(0.5);
    EXPECT_EQ(hero.BaseAttack()->ID, usual);
    // Changing to the same area is enough to reset the record.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(text(), "Largest number of enemies hit: 0");
    Place().AddAttacker(first);
    ability->UnApplyDestroy();
    // No time passes after the removal, so the ability itself must restore the usual attack
    // although a monster still attacks.
    EXPECT_EQ(hero.BaseAttack()->ID, usual);
    EXPECT_EQ(text(), "");
    Place().RemoveAttacker(first);
}

TEST_P(Torvika, StacksAreTheMonstersHitLately)
{
    const Ref<Effect> ability = Grant(92253);
    EffectKeyHandler& key = ability->BaseEffectKey();
    Monster &first = Come({1200, 500}), &second = Come({1300, 500});
    Shoot({&first, &second});
    Run(0.1);
    EXPECT_EQ(key.Stacks()->StackCount(), 2);
    Run(1.5);
    Shoot({&first});
    Run(1.1);
    // The hit on the second monster is now 2.7 seconds old and no longer counts; the newer one on
    // the first is 1.1 seconds old and does.
    EXPECT_EQ(key.Stacks()->StackCount(), 1);
    ability->UnApply(UnapplyReason::MayReturn);
    ability->CheckRequirementsAndApply();
    Run(0.1);
    // The last hit would still be recent enough, but taking the effect off and applying it again
    // forgets all hits.
    EXPECT_EQ(key.Stacks()->StackCount(), 0);
    ability->UnApplyDestroy();
}

TEST_P(Torvika, FogHurtsEachMonsterOnce)
{
    Monster& early = Come({900, 500});
    const auto lost = [](const Monster& monster) { return 1e9 - double(monster.Health()); };
    const auto damage = double(Damage(92251));
    Strike(92251, 3);
    // The whole damage has arrived, give or take 5%.
    EXPECT_NEAR(lost(early) / damage, 1, 0.05);
    EXPECT_TRUE(GetArea().EffectKeys().HasEffect("attack_miss_chance"_sym, ParentMode::DontIncludeParents));
    Monster& late = Come({1000, 500});
    Run(0.5);
    EXPECT_GT(lost(late), 0);
    // Whoever comes late has taken only a part of the damage after half a second, so the fog works
    // gradually and not in one blow.
    EXPECT_LT(lost(late), 0.9 * damage);
    EXPECT_TRUE(hero.Attacking());
    const double once = lost(early);
    Run(5);
    // The fog is still there for a while, but a monster that has had its full share loses nothing
    // more.
    EXPECT_EQ(lost(early), once);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_FALSE(GetArea().EffectKeys().HasEffect("attack_miss_chance"_sym, ParentMode::DontIncludeParents));
    Run(8);
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Torvika, testing::Bool());
