/*
 * Checks a wave that strikes the monsters and shields the hero for a time, and a ghostly double
 * that stands in a formation slot and counts areas completed offline. Much is driven by firing the
 * party's events directly, without playing through what causes them. Each test runs twice, with
 * the party watched and unwatched, and expects the same outcome.
 */
#include "engine/display/node/drawable.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Velthorna : HeroArena, testing::WithParamInterface<bool> {
    Velthorna()
        : HeroArena("velthorna",
              {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam(), .account = R"({"stats": {}})"})
    {
    }
    bool IsImmune() const { return hero.CheckHasEffect("block_monster_damage"_sym, false); }
};

}

TEST_P(Velthorna, WaveStrikesAndProtects)
{
    const Ref<Effect> immunity = Grant(92230);
    Monster &near = Come({700, 500}), &far = Come({1500, 600}), &weak = Come({1200, 400}, 1);
    Strike(92232, 2);
    // Near and far take the same damage, exactly once; distance does not weaken the wave.
    EXPECT_EQ(1e9 - near.Health(), Damage(92232));
    EXPECT_EQ(1e9 - far.Health(), Damage(92232));
    EXPECT_FALSE(weak.IsAlive());
    EXPECT_TRUE(IsImmune());
    Run(3);
    EXPECT_GT(near.X(), 700);
    EXPECT_FALSE(hero.Attacking());
    Run(3);
    EXPECT_FALSE(IsImmune());

    Party().Events().FireVelthornaUltImmunity();
    Run(4);
    Party().Events().FireVelthornaUltImmunity();
    // This is 8 after the first event, when a single immunity would be over, but 4 after the
    // second. So the second event must have started the time anew.
    Run(4);
    EXPECT_TRUE(IsImmune());
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    // A change of area ends the protection at once, whatever time was left.
    EXPECT_FALSE(IsImmune());
    immunity->UnApplyDestroy();
}

TEST_P(Velthorna, DoubleStandsBesideHer)
{
    const Ref<Effect> ability = Grant(92231);
    const auto stats = [this] {
        // An unwatched party keeps its count aside, so it has to be saved before the statistic can
        // be read.
        StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
        return UserData::Instance().StatHandler().GetStatValue("velthorna_servant_of_kethra"_sym);
    };
    ASSERT_TRUE(Place().Companion());
    EXPECT_EQ(Place().Companion()->HeroGraphic().AlphaMultiplier(), 0.5f);
    const Quad before = stats();
    Party().Events().FireOfflineAreasCompleted(1, 6, 5);
    EXPECT_EQ(stats(), before + 5);

    FormationSlot& other = *GetHero(1002).Slot();
    // The double moves along with her. The old slot must give it up, and the new one must hold one
    // and not two.
    other.SwapIn(Place());
    EXPECT_FALSE(Place().Companion());
    ASSERT_TRUE(other.Companion());
    EXPECT_EQ(other.CompanionGraphics().size(), 1u);
    other.Init(nullptr);
    EXPECT_FALSE(other.Companion());
    Party().Events().FireOfflineAreasCompleted(1, 6, 5);
    EXPECT_EQ(stats(), before + 5) << "without her";
    other.Init(&hero);
    ability->UnApplyDestroy();
    EXPECT_FALSE(other.Companion());
}

TEST_P(Velthorna, DoubleFollowsTheMostDexterousHero)
{
    const Ref<Effect> ability = Grant(1757);
    // The ability chooses the slot itself, and here it is not Velthorna's own.
    FormationSlot& first = *ability->GetOwnerFormationSlot();
    ASSERT_NE(&first, &Place());
    EXPECT_EQ(first.CompanionGraphics().size(), 1u);
    FormationSlot& second = *GetHero(first.GetHero() == &GetHero(1002) ? 1003 : 1002).Slot();
    second.SwapIn(first);
    EXPECT_EQ(first.CompanionGraphics().size(), 0u);
    EXPECT_EQ(second.CompanionGraphics().size(), 1u);
    second.Init(nullptr);
    // The owner is asked for again, because emptying the second slot made the ability choose
    // another one.
    EXPECT_EQ(ability->GetOwnerFormationSlot()->CompanionGraphics().size(), 1u);
    ability->UnApplyDestroy();
    // No slot that may have held the double keeps its picture.
    for (const FormationSlot* const slot : {&first, &second, &Place()})
        EXPECT_EQ(slot->CompanionGraphics().size(), 0u);
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Velthorna, testing::Bool());
