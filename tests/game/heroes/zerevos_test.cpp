/*
 * Checks a hero who leaves a weakness on the monster his latest attack hit. A single helper plays
 * a whole attack, from its start through an optional hit to the event that ends it, and then
 * reports both monsters as a pair of marks. The calls build on each other, since each starts from
 * the weakness the previous one left.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Zerevos : HeroArena {
    Zerevos() : HeroArena("zerevos") { }
};

}

TEST_F(Zerevos, WeakensWhomHeHitLast)
{
    Monster &first = Come({1200, 500}), &second = Come({1300, 500});
    const Ref<Effect> ability = Grant(90001);
    const auto weakened = [&](Monster* hit, std::int32_t attackID) {
        HeroAttackInstance& attack = BeginAttack(attackID);
        if (hit)
            attack.DamageMonsterTarget(&hit->TargetReference(), 1, 1);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
        const auto has = [](Monster& one) {
            // A plus means weakened, with the first monster's mark in front, so "+-" is the first
            // alone.
            return one.EffectKeys().HasEffect("weakened"_sym, ParentMode::DontIncludeParents) ? "+" : "-";
        };
        return std::string(has(first)) + has(second);
    };
    EXPECT_EQ(weakened(&first, 3001), "+-");
    EXPECT_EQ(weakened(&second, 3001), "-+");
    // An ultimate that hits nobody leaves the weakness where it is, whereas an ordinary attack
    // that hits nobody takes it away.
    EXPECT_EQ(weakened(nullptr, 3002), "-+") << "his ultimate";
    EXPECT_EQ(weakened(nullptr, 3001), "--");
    EXPECT_EQ(weakened(&first, 3001), "+-");
    // His death has to clear the mark. The ultimate that follows would not have cleared it, so it
    // shows only what the death did.
    hero.KillHero(false);
    EXPECT_EQ(weakened(nullptr, 3002), "--");
    ability->UnApplyDestroy();
}
