/*
 * Checks a hero whose ultimates transform her for a while, and an ability that keeps party members
 * from dying. The first two tests share a fixture built on HeroArena and run both watched and
 * unwatched. The last one builds its own party instead, because there the hero must carry the id
 * 23.
 */
#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/heroes/ombrel/ombrel_death_ward_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "platform/files/files.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Ombrel : HeroArena, testing::WithParamInterface<bool> {
    Ombrel() : HeroArena("ombrel", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }

    // Reports the end of an attack straight to the hero without letting time pass, so what changes
    // between two calls depends on the number of attacks and not on the clock.
    void AttackOnce()
    {
        HeroAttackInstance& attack = BeginAttack();
        hero.OnAttackEnded(attack);
        attack.FinishedUse();
    }
    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }
};

}

TEST_P(Ombrel, IsAnotherForSomeAttacks)
{
    const std::int32_t usual = hero.HeroGraphic();
    Come({1200, 500});
    Strike(92301, 15);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    EXPECT_TRUE(Has("strength"_sym));
    EXPECT_TRUE(Place().Companion()->ShouldBeVisible());
    // The bonus covers two attacks: the multiplier is still there after the first, and both keys
    // are gone after the second.
    AttackOnce();
    EXPECT_TRUE(Has("hero_dps_multiplier_mult"_sym));
    AttackOnce();
    EXPECT_FALSE(Has("hero_dps_multiplier_mult"_sym) || Has("strength"_sym));
    EXPECT_EQ(hero.HeroGraphic(), 20002) << "she transforms back slowly";
    Run(10);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_TRUE(Place().Companion()->ShouldBeVisible()) << "as before";
}

TEST_P(Ombrel, ReturnsBeforeTheNextTransformation)
{
    const std::int32_t usual = hero.HeroGraphic();
    Come({1200, 500});
    Strike(92302, 9);
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    // A second ultimate during the transformation first turns her back, so her usual graphic shows
    // after 9 seconds and 20002 again only after 9 more.
    Strike(92302, 9);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    Run(9);
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    Run(30);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_FALSE(hero.Attacking());
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Ombrel, testing::Bool());

// Only with her own id
TEST_F(BattleParty, OmbrelWardsOffDeath)
{
    constexpr std::int32_t ombrel = 23;
    Define(platform::ReadFile("tests/game/heroes/ombrel.json").value());
    // The definition of 1001 is copied under the id 23, so the hero fights with the same data but
    // is known by the other id.
    Json record = Definition("hero_defines"_sym, 1001);
    record.Set("id"_sym, ombrel);
    Define(base::Concat(R"({"hero_defines": [)", record.Write(), "]}"));
    Begin({.heroes = {{ombrel, 5}, {1002}}});
    Hero &hero = GetHero(ombrel), &saved = GetHero(1002);
    const Ref<Effect> ability = Apply(hero, *OstvarsGameDataSet::Instance().GetEffectDefByID(92300));
    // A reference, so each later comparison reads the current count, while the next line keeps a
    // copy of the first value.
    const std::int32_t& deaths = Party().StatHandler().OmbrelHauntedDeaths;
    const std::int32_t before = deaths;
    // With a cooldown of 60, the 95 seconds hold one full period, so one death is counted.
    Party().GetActiveCampaignData().EventDispatcher().FireOfflineAreaSeconds(1, 95);
    EXPECT_EQ(deaths, before + 1) << "without a familiar";
    EXPECT_EQ(OmbrelDeathWardHandler::GetTotalCooldownTime(&hero), 60);
    EXPECT_EQ(OmbrelDeathWardHandler::GetCurrentCooldownDescription(&hero), "Ready!");
    saved.KillHero(true);
    EXPECT_TRUE(saved.Alive());
    EXPECT_GE(deaths, before + 6);
    EXPECT_TRUE(saved.CheckHasEffect("strength"_sym, false));
    // Two of the 60 seconds pass, which leaves the 58 in the text.
    Run(2);
    EXPECT_EQ(OmbrelDeathWardHandler::GetCurrentCooldownDescription(&hero), "Cooldown: 58");
    ability->UnApplyDestroy();
    EXPECT_FALSE(saved.CheckHasEffect("strength"_sym, false));
}
