/*
 * Checks two abilities that work through stacks, each in a watched and an unwatched battle. The
 * first takes its stacks from the groups in the formation and must follow when a slot is emptied.
 * The second gains a stack for each attack with a critical hit, and loses it again after a while.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/heroes/bravannick/bravannick_honorary_member_handler.h"
#include "game/effects/heroes/bravannick/bravannick_righteous_might_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Bravannick : HeroArena, testing::WithParamInterface<bool> {
    Bravannick() : HeroArena("bravannick", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }

    // An effect can have several keys with stacks of their own; the index says which one to read.
    static std::int64_t Stacks(const Effect& effect, std::int32_t index = 0)
    {
        return effect.GetEffectKeyAtIndex(index)->Stacks()->StackCount();
    }
};

}

TEST_P(Bravannick, JoinsTheLargestGroups)
{
    const Ref<Effect> ability = Grant(92260);
    EXPECT_EQ(Stacks(*ability), 3) << "one group of two";
    EXPECT_EQ(BravannickHonoraryMemberHandler::GetDescription(&hero), "Good People: 2\n");
    // Empties the slot of one hero, which must bring the count down from 3 to 2 without granting
    // the ability anew.
    GetHero(1002).Slot()->Init(nullptr);
    EXPECT_EQ(Stacks(*ability), 2);
    ability->UnApplyDestroy();
    EXPECT_EQ(BravannickHonoraryMemberHandler::GetDescription(&hero), "");
}

TEST_P(Bravannick, CriticalHitsAddStacks)
{
    const Ref<Effect> ability = Grant(92261);
    Monster& monster = Come({1200, 500});
    // Ends an attack without dealing damage. Being listed among the critical targets is what makes
    // it count, so the monster's health plays no part.
    const auto attack = [&](bool isCritical) {
        HeroAttackInstance& one = BeginAttack();
        if (isCritical)
            one.AddCritMonsterTarget(monster.TargetReference());
        Party().Events().FireHeroAttackEnded(hero, one);
        one.FinishedUse();
    };
    attack(false);
    EXPECT_EQ(Stacks(*ability), 0);
    attack(true);
    Run(5);
    attack(true);
    EXPECT_EQ(BravannickRighteousMightHandler::GetDescription(&hero), "Current Stacks: 2");
    EXPECT_EQ(Stacks(*ability, 2), 2);
    Run(6);
    // Each stack runs out by itself, and a new one doesn't renew the old. Gained at 0 and 5
    // seconds, both are there at 5; at 11 the first is gone and the second, 6 seconds old,
    // remains; at 16 that is gone too.
    EXPECT_EQ(Stacks(*ability), 1);
    Run(5);
    EXPECT_EQ(Stacks(*ability), 0);
    // Adds a stack just before the removal, so that the 0 below comes from taking the ability off
    // and not from time.
    attack(true);
    ability->UnApplyDestroy();
    EXPECT_EQ(Stacks(*ability, 1), 0);
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Bravannick, testing::Bool());
