/*
 * Checks a hero with four abilities: support that depends on place and race, marks on monsters by
 * their nature, a supplement whose strength is drawn anew after fifty areas, and meteors hurled
 * with his attacks. Each test grants the ability it needs and removes it again, and most also
 * check what the removal leaves behind. Whatever depends on chance is checked with wide bounds or
 * with fixed seeds. All tests run both watched and unwatched.
 */
#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/ossel/ossel_adaptive_support_handler.h"
#include "game/effects/heroes/ossel/ossel_speedy_suppliment_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Ossel : HeroArena, testing::WithParamInterface<bool> {
    Ossel() : HeroArena("ossel", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }

    // The ability is granted first, so that it meets each monster as it comes. The marked ones are
    // returned, and the indestructible ones are left in the member untouched, which the next call
    // overwrites. Both states must vanish with the ability. The monsters are then taken away, so
    // that another call starts without them.
    std::size_t CountMarked(std::int32_t ability) // of forty monsters, and those that nothing harms
    {
        const Ref<Effect> determination = Grant(ability);
        std::vector<Ref<Monster>> monsters;
        for (int i = 0; i < 40; ++i)
            monsters.emplace_back(&Come({1200, 500}));
        const auto marked = [](const Ref<Monster>& monster) {
            const EffectKey* const mark
                = monster->EffectKeys()
                      .GetEffectsByKey("increase_monster_damage"_sym, ParentMode::DontIncludeParents)
                      .FirstOrDefault();
            // A monster without the key gives null here and counts as unmarked.
            return mark && mark->GetDefaultComputedAmount() == 50;
        };
        const auto unharmed = [](const Ref<Monster>& monster) { return monster->Indestructable(); };
        const auto count = static_cast<std::size_t>(std::ranges::count_if(monsters, marked));
        untouched = static_cast<std::size_t>(std::ranges::count_if(monsters, unharmed));
        determination->UnApplyDestroy();
        EXPECT_TRUE(std::ranges::none_of(monsters, marked) && std::ranges::none_of(monsters, unharmed));
        for (const Ref<Monster>& monster : monsters)
            GetArea().DeactivateMonster(*monster, {.CheckNewSpawns = false});
        return count;
    }
    std::size_t untouched = 0;
};
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Ossel, testing::Bool());

}

TEST_P(Ossel, SupportsByPlaceAndRace)
{
    const Ref<Effect> support = Grant(92210);
    const auto* const handler = ActiveEffectKeyHandler::GetHandler<OsselAdaptiveSupportHandler>(&hero);
    const std::string bonuses = "\nCurrent Range: 1\nElf Bonus: +20%\nUnique Race Bonus: +30%\n\nTotal Bonus: +40%";
    EXPECT_EQ(handler->GetEffectDescription(&Place(), false), bonuses);
    // Without a slot the text must be the same as for his own place.
    EXPECT_EQ(handler->GetEffectDescription(nullptr, false), bonuses);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    support->UnApplyDestroy();
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
}

TEST_P(Ossel, TellsEvilFromGood)
{
    const std::size_t marked = CountMarked(92211);
    // Each monster's nature is left to chance, so of 40 anything from 11 to 29 will do.
    EXPECT_TRUE(marked > 10 && marked < 30) << marked;
    EXPECT_EQ(untouched, 0u);
    const std::size_t evil = CountMarked(92212);
    EXPECT_TRUE(evil > 10 && evil < 30) << evil;
    // Here every monster is one or the other: those not marked are indestructible, so the two
    // counts make up all 40.
    EXPECT_EQ(evil + untouched, 40u) << "in this adventure nothing harms the others";
}

TEST_P(Ossel, SupplementStaysForFiftyAreas)
{
    UserStatHandler& stats = UserData::Instance().StatHandler();
    ActiveCampaignData& campaign = Party().Controller()->ActiveCampaign();
    // The area is set before the grant, so that the supplement begins with it. It is removed
    // before returning, or the strengths of several calls would add up.
    const auto strengthAt = [&](std::int32_t area) {
        campaign.SetCurrentAreaID(area);
        const Ref<Effect> supplement = Grant(92213);
        const Quad strength = hero.EffectKeys().GetEffectKeyValue(
            "strength"_sym, {}, 0, EffectKeyCombineMode::Additive, Party().Controller()->ControllerQueryParams());
        supplement->UnApplyDestroy();
        return static_cast<int>(strength);
    };
    std::string drawn; // by the seeds 0, 10, 20 …
    for (stats.Resets = 0; stats.Resets < 6; ++stats.Resets) {
        // Areas 1 and 50 lie in the same stretch of fifty, so the strength must not differ between
        // them.
        EXPECT_EQ(strengthAt(1), strengthAt(50));
        drawn += base::Concat(strengthAt(0), strengthAt(50), strengthAt(51), strengthAt(101), " ");
    }
    // Each group holds the strengths in the areas 0, 50, 51 and 101. In "1133" the strength is 1
    // up to area 50 and 3 from 51 on.
    EXPECT_EQ(drawn, "1333 1333 1133 1223 1223 1323 ");
    // The stats belong to the user and not to this effect, so the value is put back.
    stats.Resets = 0;
}

TEST_P(Ossel, CountsAreasWithOneSupplement)
{
    const Ref<Effect> supplement = Grant(92213);
    UserStatHandler& stats = UserData::Instance().StatHandler();
    const auto countAfter = [&](std::int32_t area) {
        Party().Events().FireAreaCompleted(*Party().Controller()->ActiveCampaign().CurrentObjective()->GetAreaByLevel(
            Party().Controller()->ActiveCampaign(), area));
        return stats.OsselBrokenRNGAreaCompletedCount;
    };
    stats.OsselBrokenRNGLastSpeedyBuffIndex = 7;
    EXPECT_EQ(countAfter(47), 47);
    // The count follows the number of the area and does not rise by one per event: from 47 it goes
    // to 49, and a repeated 51 stays 51.
    EXPECT_EQ(countAfter(49), 49);
    EXPECT_EQ(countAfter(51), 51);
    EXPECT_EQ(countAfter(51), 51);
    stats.OsselBrokenRNGLastSpeedyBuffIndex = 7;
    // With the index set back to 7 the count starts afresh, and area 52 gives what lies beyond the
    // first fifty, 2.
    EXPECT_EQ(countAfter(52), 2);
    supplement->UnApplyDestroy();
}

TEST_P(Ossel, HurlsTheMeteorsThatHeHasCalled)
{
    const Ref<Effect> meteors = Grant(92214);
    Monster& monster = Come({1200, 500});
    const Quad each = Damage(595);
    // Only the end of an attack is reported and no blow is struck, so the health lost in the 2
    // seconds comes from meteors. The result is the number of meteors that hit.
    const auto attack = [&] {
        const Quad before = monster.Health();
        HeroAttackInstance& blow = BeginAttack();
        Party().Events().FireHeroAttackEnded(hero, blow);
        blow.FinishedUse();
        Run(2);
        return static_cast<double>((before - monster.Health()) / each);
    };
    EXPECT_EQ(attack(), 0);
    Strike(92215, 5);
    // One call brings six meteors, and each attack hurls one, so the seventh attack finds none.
    for (int i = 0; i < 6; ++i)
        EXPECT_NEAR(attack(), 1, 1e-6) << i;
    EXPECT_EQ(attack(), 0);
    Strike(92215, 5);
    // Six more have been called by now, and removing the effect must discard them.
    meteors->UnApplyDestroy();
    EXPECT_EQ(attack(), 0);
}
