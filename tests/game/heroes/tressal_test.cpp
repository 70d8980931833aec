/*
 * Tests a hero with two ultimates, arrows and darts, and the effects that build on them: extra
 * damage to a favored foe, spells cast with every second attack, and a statistic for foes who die.
 * Lost health is expressed in units of one hit, so the expected values are numbers of hits.
 */
#include "game/battle/active_campaign_data.h"
#include "game/defs/battle/monster_def.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t arrows = 91174, darts = 91175, frog = 91176;

struct Tressal : HeroArena {
    Tressal() : HeroArena("tressal") { }

    // Counts from the arena's usual health of 1e9, so it doesn't fit monsters made with another
    // health.
    double Dealt(const Monster& monster, std::int32_t attack) const
    {
        return double((1e9 - monster.Health()) / Damage(attack));
    }
    bool HasFrog() const
    {
        return std::ranges::any_of(
            GetArea().ActiveMonsters(), [](const Ref<Monster>& monster) { return monster->Def().ID == frog; });
    }
};

}

TEST_F(Tressal, ShootsEachTarget)
{
    Monster &first = Come({900, 450}), &second = Come({950, 550});
    Strike(arrows, 8);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(Dealt(first, arrows), 1, 1e-9);
    EXPECT_NEAR(Dealt(second, arrows), 1, 1e-9);

    const Ref<Effect> foes = Grant(91173);
    Strike(arrows, 8);
    const double grudge = 2 * double(Party().GetActiveCampaignData().UltimateDamageDPS());
    // Two volleys make 2 hits. The grudge adds twice the ultimate damage, divided by an arrow's
    // damage to bring it into the same unit.
    EXPECT_NEAR(Dealt(first, arrows), 2 + grudge / double(Damage(arrows)), 1e-6);
    foes->UnApplyDestroy();
}

TEST_F(Tressal, CastsWithEverySecondAttack)
{
    const Ref<Effect> foes = Grant(91173), polymorph = Grant(91171), stoneskin = Grant(91172);
    Come({900, 450});
    Strike(arrows, 8);
    // The first attack casts nothing; the frog and the temporary health come only with the second.
    EXPECT_FALSE(HasFrog());
    EXPECT_EQ(hero.TemporaryHP(), 0);
    Strike(arrows, 12);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_TRUE(HasFrog());
    // Stoneskin reaches just the heroes in column 0, and the others must stay without it.
    for (const std::int32_t id : {1001, 1002, 1003})
        EXPECT_EQ(GetHero(id).TemporaryHP() > 0, GetHero(id).SlotColumn() == 0) << id;
    // Makes sure that the loop above saw at least one hero outside column 0.
    EXPECT_NE(GetHero(1001).SlotColumn(), GetHero(1003).SlotColumn());
    for (const Ref<Effect>& effect : {stoneskin, polymorph, foes})
        effect->UnApplyDestroy();
}

TEST_F(Tressal, DartsFromOneToTheOther)
{
    const Ref<Effect> controller = Grant(91170), foes = Grant(91173);
    Monster &first = Come({900, 450}), &second = Come({950, 550});
    Strike(darts, 20);
    EXPECT_FALSE(hero.Attacking());
    // Three darts fly: to the first monster, to the second and back to the first.
    EXPECT_NEAR(Dealt(first, darts), 2, 1e-9);
    EXPECT_NEAR(Dealt(second, darts), 1, 1e-9);
    first.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(UserData::Instance().StatHandler().TressalFavoredExFoes, 1);
    for (const Ref<Effect>& effect : {foes, controller})
        effect->UnApplyDestroy();
}
