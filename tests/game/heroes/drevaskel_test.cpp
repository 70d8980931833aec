/*
 * Covers gem collecting with lasting upgrades, an ultimate that hits unmarked monsters harder, and
 * another that brings fog. The gem total lives in the user's stats, so the test sets it just below
 * a threshold and opens sacks to cross it. The other tests strike once and compare health or
 * screen effects.
 */
#include "game/defs/effects/effect_def.h"
#include "game/effects/generic/jewel_thief_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/effects/fog_effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Drevaskel : HeroArena {
    Drevaskel() : HeroArena("drevaskel") { }

    void OpenSack()
    {
        // One loot entry worth 3 gems still raises the total by one.
        const auto gems = New<ChestLootDetails>();
        gems->AddDrevaskelRedGemsAmount = 3;
        GetArea().OnBossSackOpened(*New<Goober>(), {gems});
    }
};

}

TEST_F(Drevaskel, CollectsGems)
{
    std::int32_t& total = UserData::Instance().StatHandler().DrevaskelTotalGems;
    // Starting at 8, the first sack gives 9 and the second 10, where strength and upgrade 0
    // appear.
    total = 8;
    const Ref<Effect> ability = Grant(92110);
    const auto& thief = *ActiveEffectKeyHandler::GetHandler<JewelThiefHandler>(&hero);
    EXPECT_FALSE(thief.PermaUpgradeUnlocked(0));
    OpenSack();
    Run(10);
    EXPECT_EQ(total, 9) << "one for each entry";
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
    OpenSack();
    Run(10);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_TRUE(thief.PermaUpgradeUnlocked(0));
    // Two gems this adventure give 1.1 squared, which is the 21% shown.
    EXPECT_EQ(thief.GetDescription(),
        "Gems Collected This Adventure: 2\nBonus: 21% Damage\n\nTotal Gems Collected All Adventures: 10\n"
        "10: Aura of Infamy now also affects buffs from Rangers and Warlocks\nNext Bonus at 50 Gems");
    const Quad before = hero.DPS();
    // The third gem lifts the total to 800 and the bonus from 1.21 to 1.331, now doubled as well.
    // The expected ratio is 3.662 / 2.21, about 1.66.
    total = 799;
    OpenSack();
    Run(10);
    EXPECT_NEAR(static_cast<double>(hero.DPS() / before), (1 + 1.331 * 2) / (1 + 1.21), 1e-6);
    EXPECT_FALSE(thief.PermaUpgradeUnlocked(10));
    ability->UnApplyDestroy();
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, true));
}

TEST_F(Drevaskel, StrikesHarderFromBehind)
{
    Monster &fresh = Come({1000, 500}), &struck = Come({1300, 500});
    const Ref<Effect> sneak = Grant(92111);
    // Only the struck monster carries sneak attack hits, two of them, before the ultimate. It then
    // takes the plain damage, while the fresh one takes double.
    for (int i = 0; i < 2; ++i) {
        const auto mark = New<Effect>(
            Party().Controller(), &hero, EffectDef::GetEffectDefFromString("sneak_attack_hit,0"), &struck);
        mark->RemoveOnFinish();
        mark->CheckRequirementsAndApply();
    }
    const Quad damage = Damage(92113);
    Strike(92113, 10);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(static_cast<double>((1e9 - fresh.Health()) / damage), 2, 1e-9);
    EXPECT_NEAR(static_cast<double>((1e9 - struck.Health()) / damage), 1, 1e-9);
    sneak->UnApplyDestroy();
}

TEST_F(Drevaskel, BringsFogForAWhile)
{
    OstvarsGameController& party = *Party().Controller();
    Come({1200, 500});
    // After 14 seconds the attack is over but its fog and strength remain; 22 seconds later the
    // fog has gone.
    Strike(92112, 14);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_FALSE(hero.Attacking());
    EXPECT_TRUE(party.GetFullScreenEffect<FogEffect>());
    Run(22);
    EXPECT_FALSE(party.GetFullScreenEffect<FogEffect>());
}
