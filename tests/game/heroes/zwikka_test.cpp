/*
 * Checks the stacks of a synergy and a feather attack of "zwikka", once for each value of watched.
 * Stacks grow with time and shrink when the party's events report new or completed areas.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Zwikka : HeroArena, testing::WithParamInterface<bool> {
    Zwikka() : HeroArena("zwikka", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }
};

}

TEST_P(Zwikka, StacksGrowAndNewAreasTakeHalf)
{
    const Ref<Effect> synergy = Grant(91980);
    EffectStacks& stacks = *synergy->BaseEffectKey().Stacks();
    Run(5.1);
    EXPECT_EQ(stacks.StackCount(), 10);
    const auto go = [this](std::int32_t to) {
        // Only the event is fired and the party stays where it is, so "now" is the same level on
        // both calls.
        AreaLevel& now = *GetArea().GetAreaLevel();
        Party().Events().FireAreaChanged(
            now, *New<AreaLevel>(Party().Controller()->ActiveCampaign(), now.GetAreaDef(), 0, to), true);
    };
    go(GetArea().GetAreaLevel()->Level());
    EXPECT_EQ(stacks.StackCount(), 10) << "it is the same";
    go(7);
    EXPECT_EQ(stacks.StackCount(), 5);
    // Half of 5 is 2.5, and 3 remain, so the half is rounded up.
    Party().Events().FireOfflineAreasCompleted(1, 2, 1);
    EXPECT_EQ(stacks.StackCount(), 3);
    // So many seconds come close to the limit of an int32; growth has to stop at 30 and not wrap
    // around.
    Party().Events().FireOfflineAreaSeconds(1, 2'000'000'000);
    EXPECT_EQ(stacks.StackCount(), 30);
    synergy->UnApplyDestroy();
}

TEST_P(Zwikka, FeathersFall)
{
    Monster &near = Come({700, 500}), &far = Come({1500, 500});
    Strike(91981, 2);
    for (const Monster* const monster : {&near, &far})
        EXPECT_EQ(1e9 - monster->Health(), Damage(91981));
    EXPECT_FALSE(hero.Attacking());
    Run(3);
}

INSTANTIATE_TEST_SUITE_P(Party, Zwikka, testing::Bool());
