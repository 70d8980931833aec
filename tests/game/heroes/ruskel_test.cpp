/*
 * Drives this hero's abilities by hand: attack and area events are fired straight at the party,
 * and the results are read from the abilities' handlers, the heroes' effects and a statistic of
 * the account. Each test runs for a watched and an unwatched party. Where an ability is granted,
 * events reach it from Grant until UnApplyDestroy, and Run lets time pass between them. The last
 * test strikes with an attack instead and judges it by the health that a monster has lost.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/formation_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/ruskel/ruskel_contractual_obligations_handler.h"
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// In a party that somebody sees, or nobody.
struct Ruskel : HeroArena, testing::WithParamInterface<bool> {
    Ruskel() : HeroArena("ruskel", {.heroes = {{1001, 5, {92240}}, {1002}, {1003}}, .watched = GetParam()}) { }

    // Start and end are fired with no time between them, so only what listens to these events
    // responds; no blow is struck. FinishedUse comes last because both events still refer to the
    // instance.
    void AttackBegins(Hero& attacker, std::int32_t id = 3001)
    {
        HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
            *Party().Controller(), attacker.Slot()->HeroGraphic(), attacker, *attacker.OwnAttack(id), true);
        Party().Events().FireHeroAttackStarted(attacker, attack);
        Party().Events().FireHeroAttackEnded(attacker, attack);
        attack.FinishedUse();
    }
    // Looks at the slots anew on each call and skips the empty ones, so the result shrinks as soon
    // as a neighbor leaves. The hero himself isn't in it, hence the "+ 1" in the counts below.
    std::vector<Hero*> Near(const Hero& one) const
    {
        std::vector<Hero*> near;
        for (FormationSlot* const slot : one.Slot()->Neighbors())
            if (slot->GetHero())
                near.push_back(slot->GetHero());
        return near;
    }
};

}

TEST_P(Ruskel, BlessesThoseBesideHim)
{
    const Ref<Effect> ability = Grant(92241);
    const auto& blessings = *ActiveEffectKeyHandler::GetHandler<RuskelValdrunOfFessaliHandler>(&hero);
    ASSERT_FALSE(Near(hero).empty());
    Hero& near = *Near(hero).front();
    const Quad usual = near.DPS();
    AttackBegins(near);
    AttackBegins(hero, 3002);
    EXPECT_EQ(blessings.GetActiveFessaliCount(), 1) << "an ultimate, and somebody who isn't blessed";
    AttackBegins(hero);
    // His base attack blesses the neighbors at once, and he counts as one himself.
    EXPECT_EQ(blessings.GetActiveFessaliCount(), std::ssize(Near(hero)) + 1);
    Run(2);
    EXPECT_NEAR(static_cast<double>(near.DPS() / usual), 2, 1e-6);
    // Renewed two seconds after the first blessing. The blessing is still there four seconds after
    // the first attack, but gone four seconds after this one, so the second attack must have
    // started its time afresh.
    AttackBegins(hero);
    Run(2);
    EXPECT_GT(blessings.GetActiveFessaliCount(), 1) << "renewed";
    Run(2);
    EXPECT_EQ(blessings.GetActiveFessaliCount(), 1);
    EXPECT_EQ(near.DPS(), usual);
    AttackBegins(hero);
    // No time passes before the next check: a hero who leaves the formation must lose the blessing
    // at once.
    near.Slot()->Init(nullptr);
    EXPECT_EQ(blessings.GetActiveFessaliCount(), std::ssize(Near(hero)) + 1);
    ability->UnApplyDestroy();
}

TEST_P(Ruskel, PartnersBringGold)
{
    const Formation& formation = Party().Controller()->GetFormation();
    // Must come before the column is looked up, since the next column is reckoned from the slot in
    // which he then stands.
    hero.Slot()->SwapIn(*formation.Slots().back());
    const Ref<Effect> ability = Grant(92244);
    const auto& contract = *ActiveEffectKeyHandler::GetHandler<RuskelContractualObligationsHandler>(&hero);
    const auto hasGold = [this] { return hero.CheckHasEffect("gold_multiplier_mult"_sym, false); };
    // Later checks compare with this value rather than with false, so they hold even if he had
    // such an effect from elsewhere.
    const bool before = hasGold();
    const auto column = formation.ProcessTargetsFromKey(nullptr, "next_col"_sym, hero.Slot(), {}, true, true);
    ASSERT_FALSE(column.empty());
    GetHero(1002).Slot()->SwapIn(*column.front());
    AttackBegins(GetHero(1002));
    EXPECT_EQ(contract.GetEffectDescription(false), "\n\nObligations Fulfilled: 1/2");
    EXPECT_EQ(hasGold(), before);
    // The second attack fulfills the contract: the count goes from 1/2 back to 0/2, the gold
    // effect begins and the description gains the time that remains.
    AttackBegins(GetHero(1002));
    EXPECT_TRUE(hasGold());
    EXPECT_THAT(contract.GetEffectDescription(false), testing::StartsWith("\n\nObligations Fulfilled: 0/2\nRemaining"));
    Run(21);
    EXPECT_EQ(hasGold(), before);
    ability->UnApplyDestroy();
}

TEST_P(Ruskel, CountsAreasThatAllCompleteBlessed)
{
    const std::int32_t& counted = UserData::Instance().StatHandler().RuskelArmyOfFessali;
    // An unwatched party gets both events for one area, and together they must count once. The
    // save comes before the count is read, since what an unwatched party gathers may reach the
    // account only then.
    const auto complete = [this] {
        if (!GetParam()) // the end of a catch-up reports its last area once more
            Party().Events().FireAreaCompletedOffline(*GetArea().GetAreaLevel());
        Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
        StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    };
    Formation& formation = Party().Controller()->GetFormation();
    const auto small = New<FormationDef>();
    // Two places are enough to have a formation that is first half empty and then full.
    small->ReadData(*Json::Parse(R"({"formation": [{"x": 0, "y": 0, "col": 0}, {"x": 0, "y": 10, "col": 0}]})"));
    formation.Init(small);
    formation.PlaceInSlotByIndex(hero, 0);
    const Ref<Effect> ability = Grant(92242);
    complete();
    EXPECT_EQ(counted, 0) << "there is an empty place";
    formation.PlaceInSlotByIndex(GetHero(1002), 1);
    complete();
    EXPECT_EQ(counted, 1);
    // Fired without the offline event even for the unwatched party, so here the ordinary event has
    // to count by itself.
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(counted, 2) << "only the end of a catch-up reports an area that was left before its quest was done";
    ability->UnApplyDestroy();
    formation.Clear();
}

TEST_P(Ruskel, SpiritsBurstOneAfterTheOther)
{
    const Monster& middle = Come({1100, 500});
    // Lost health measured in hits of this attack, so 3 means three full hits.
    const auto taken = [&] { return static_cast<double>((1e9 - middle.Health()) / Damage(92245)); };
    Strike(92245, 1.5);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(taken(), 1, 1e-6);
    Run(31);
    const double all = taken();
    // A whole number shows that each burst deals one full hit. Together with the bounds below,
    // that allows 6 to 16 bursts.
    EXPECT_NEAR(all, std::round(all), 1e-6);
    EXPECT_GT(all, 5);
    EXPECT_LE(all, 16);
    Run(10);
    EXPECT_EQ(taken(), all);
}

INSTANTIATE_TEST_SUITE_P(Heroes, Ruskel, testing::Bool(),
    [](const testing::TestParamInfo<bool>& seen) { return seen.param ? "Seen" : "Unseen"; });
