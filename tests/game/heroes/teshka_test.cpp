/*
 * Checks three abilities of a hero, in a party that is watched and in one that is not: clones that
 * die in her place, bodyguards beside the others, and skeletons that strike one after another. The
 * first shows in stacks and her health, the second in the companion graphics of the slots, the
 * third in the health of a monster.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/teshka/teshka_zombie_bodyguards_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/background/paralax_background.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Teshka : HeroArena, testing::WithParamInterface<bool> {
    Teshka() : HeroArena("teshka", {.heroes = {{1001, 5, {92280}}, {1002}, {1003}}, .watched = GetParam()}) { }
};
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Teshka, testing::Bool());

}

TEST_P(Teshka, ClonesDieInsteadOfHer)
{
    EffectStacks& cage = *hero.GetUpgradeEffectStacks(92280);
    cage.SetStackCount(1);
    const Ref<Effect> ability = Grant(92281);
    const EffectStacks &clones = *ability->GetEffectKeyAtIndex(0)->Stacks(),
                       &used = *ability->GetEffectKeyAtIndex(1)->Stacks();
    EXPECT_EQ(clones.StackCount(), 1);
    // The clones follow the stacks of the upgrade while the ability runs, not just when it starts.
    cage.SetStackCount(2);
    EXPECT_EQ(clones.StackCount(), 2);
    // Each death costs one clone and fills her health: 2 clones become 1, then 0, while the used
    // ones go to 1 and 2.
    for (const std::int64_t left : {1, 0}) {
        hero.KillHero(true);
        EXPECT_EQ(hero.Health(), hero.MaxHealth());
        EXPECT_EQ(clones.StackCount(), left);
        EXPECT_EQ(used.StackCount(), 2 - left);
    }
    hero.KillHero(true);
    EXPECT_FALSE(hero.Alive());
    hero.RestoreHealth(false);
    // A new area gives the clones back; she is revived first because the third death was real.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(clones.StackCount(), 2);
    EXPECT_EQ(used.StackCount(), 0);
    ability->UnApplyDestroy();
}

TEST_P(Teshka, BodyguardsStandBesideTheOthers)
{
    const Ref<Effect> ability = Grant(92282);
    Hero &other = GetHero(1002), &third = GetHero(1003);
    EXPECT_EQ(TeshkaZombieBodyguardsHandler::GetUnsharedDamagePercent(&other), 70);
    // A headless party shows no companions, so there the count must stay at zero.
    const std::size_t seen = Party().IsHeadless() ? 0 : 1;
    const auto countAt = [](const Hero& at) { return at.Slot()->CompanionGraphics().size(); };
    Run(1);
    EXPECT_EQ(countAt(other), seen);
    EXPECT_EQ(countAt(hero), 0u);
    Party().Events().FireTeshkaZombieBodyguardDamageAbsorbed(other);
    FormationSlot& left = *third.Slot();
    // An emptied slot loses its bodyguard and gets it back with the hero; a second runs each time
    // before that is checked.
    left.Init(nullptr);
    Run(1);
    EXPECT_EQ(left.CompanionGraphics().size(), 0u);
    left.Init(&third);
    Run(1);
    EXPECT_EQ(countAt(third), seen);
    ability->UnApplyDestroy();
    EXPECT_EQ(countAt(other) + countAt(third), 0u);
}

TEST_P(Teshka, SkeletonsStrikeInTurn)
{
    Monster& monster = Come({1000, 500});
    const Quad damage = Damage(92283);
    Strike(92283, 2);
    EXPECT_TRUE(hero.CheckHasEffect("confusion"_sym, false));
    EXPECT_FALSE(GetArea().IsScrolling());
    Run(5.5);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / damage), 5, 1e-6);
    Run(2);
    EXPECT_FALSE(hero.CheckHasEffect("confusion"_sym, false));
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / damage), 5, 1e-6);
}
