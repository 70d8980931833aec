/*
 * Follows Quenira's looks as she loses an arm instead of her life and throws her sword away. Three
 * abilities are granted with the fixture and work on the same graphic, so the tests check how the
 * losses combine and in which order they are made good. The destructor expects her usual look
 * after each test.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t noArm = 19236, noSword = 19240, neither = 19241;

struct Quenira : HeroArena {
    Quenira() : HeroArena("quenira") { }
    ~Quenira() override
    {
        ult->UnApplyDestroy();
        // In two of the tests arms is already gone here, so UnApplyDestroy has to bear a second
        // call.
        arms->UnApplyDestroy();
        looks->UnApplyDestroy();
        EXPECT_EQ(hero.HeroGraphic(), usual);
    }

    // Members are initialised in this order, so her look is read before the abilities can change
    // it.
    const std::int32_t usual = hero.HeroGraphic();
    const Ref<Effect> looks = Grant(90931), arms = Grant(90932), ult = Grant(90933);
};

}

TEST_F(Quenira, LosesAnArmInsteadOfHerLife)
{
    const auto seconds = [&] { return static_cast<int>(arms->GetEffectKeyAtIndex(1)->GetStackCount()); };
    Run(3.3);
    EXPECT_EQ(seconds(), 3);
    hero.KillHero(true);
    EXPECT_EQ(hero.Health(), hero.MaxHealth());
    EXPECT_EQ(hero.HeroGraphic(), noArm);
    EXPECT_TRUE(arms->GetEffectKeyAtIndex(2)->IsApplied());
    Run(3);
    // The count began anew when she lost the arm, so it is 3 again and not 6.
    EXPECT_EQ(seconds(), 3);
    hero.KillHero(true);
    EXPECT_FALSE(hero.Alive()) << "the other one she keeps";
    hero.SetHealth(hero.GetMaxHealthIfAlive());
    Party().GetActiveCampaignData().SetHighestAvailableAreaLevel(2);
    Party().Controller()->SetActiveAreaByID(2, true);
    Run(10);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_LT(seconds(), 10);
    EXPECT_FALSE(arms->GetEffectKeyAtIndex(2)->IsApplied());
}

TEST_F(Quenira, CountsFromTheBenchOn)
{
    arms->UnApplyDestroy();
    Place().Init(nullptr);
    const Ref<Effect> later = Grant(90932);
    Place().Init(&hero);
    Run(3.3);
    EXPECT_EQ(static_cast<int>(later->GetEffectKeyAtIndex(1)->GetStackCount()), 3);
    later->UnApplyDestroy();
}

TEST_F(Quenira, ThrowsHerSwordAway)
{
    Strike(90934, 0.1);
    while (hero.Attacking())
        Run(0.1);
    EXPECT_EQ(hero.HeroGraphic(), noSword);
    EXPECT_TRUE(ult->GetEffectKeyAtIndex(1)->IsApplied());
    hero.KillHero(true);
    EXPECT_EQ(hero.HeroGraphic(), neither);
    // The sword comes back within 3.3 seconds but the arm doesn't; taking the ability away
    // restores that too.
    Run(3.3);
    EXPECT_EQ(hero.HeroGraphic(), noArm);
    EXPECT_FALSE(ult->GetEffectKeyAtIndex(1)->IsApplied());
    arms->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), usual);
}
