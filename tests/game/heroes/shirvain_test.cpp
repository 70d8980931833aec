/*
 * Checks two gold abilities: one pays twice for a monster that the first of two arrows kills, the
 * other collects part of the monsters' gold and turns the total into a bonus. The first is judged
 * by the gold of the campaign and by the drops on the field, the second by a total kept with the
 * account. The unwatched party has its own fixture, because what it collects reaches the account
 * only when it is saved.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/generic/paid_up_front_handler.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Shirvain : HeroArena {
    explicit Shirvain(bool watched = true)
        : HeroArena("shirvain", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    // A reference to the statistic itself, so a test can also set the total.
    Quad& Collected() const { return UserData::Instance().StatHandler().TotalPaidUpFrontGold; }
    // The gold of a monster that the first arrow kills.
    double GoldFrom(float distance, Symbol death = {})
    {
        const auto gold = [this] { return static_cast<double>(Party().Controller()->ActiveCampaign().Gold()); };
        const double before = gold();
        // With a health of 1 the first arrow is sure to kill, and the second finds no living
        // target.
        Come({distance, 500}, 1).Def().DeathAnimation = death;
        Strike(92172, 6);
        // Gold counts only once it is picked up, and the run after it gives the picked up drops
        // time to arrive.
        Party().Controller()->GetGooberManager().PickupAllActiveGoobers();
        Run(5);
        return gold() - before;
    }
    void ExpectDoubleGold()
    {
        // Measured before the ability is granted. It must be above zero, or the comparisons with
        // its double would prove nothing.
        const double usual = GoldFrom(900);
        EXPECT_GT(usual, 0);
        const Ref<Effect> ability = Grant(92170);
        EXPECT_EQ(GoldFrom(700), 2 * usual) << "dead before the second is shot";
        EXPECT_EQ(GoldFrom(1500), 2 * usual) << "and while it flies";
        EXPECT_EQ(GoldFrom(700, "simple_animation"_sym), 2 * usual) << "it falls for longer than both fly";
        ability->UnApplyDestroy();
    }
};

struct UnseenShirvain : Shirvain {
    UnseenShirvain() : Shirvain(false) { }
};

}

TEST_F(Shirvain, IsPaidTwiceForTheFirstArrow)
{
    ExpectDoubleGold();
}

TEST_F(UnseenShirvain, IsPaidTwiceForTheFirstArrow)
{
    ExpectDoubleGold();
}

TEST_F(Shirvain, IsPaidForAnArrowInFlightWhenTheAbilityEnds)
{
    const auto drops = [this] { return Party().Controller()->GetGooberManager().ActiveGooberCount(); };
    const Ref<Effect> ability = Grant(92170);
    // The weak reference becomes null when the monster is gone, which ends the loop while the
    // second arrow is still on its way.
    const Weak<Monster> monster = &Come({1500, 500}, 1);
    Strike(92172, 0);
    while (monster)
        Run(0.05);
    ability->UnApplyDestroy();
    const std::int32_t usual = drops();
    Run(0.5);
    EXPECT_EQ(drops(), usual + 3);
}

TEST_F(UnseenShirvain, CollectsForTheAccountOnceThePartyIsSaved)
{
    const Ref<Effect> ability = Grant(92171);
    const auto collect = [this] {
        std::int32_t drops = 1;
        Party().Events().FireMonsterGold(400, drops, {900, 500});
        return PaidUpFrontHandler::GetBuffFromCollectedGold(Party().Controller()->ActiveCampaign(), 20);
    };
    const std::int32_t id = Party().GameInstanceId();
    EXPECT_EQ(collect(), 40) << "its own battle knows at once";
    EXPECT_EQ(Collected(), 0);
    // Drops what was collected but not saved. The bonus can't show this, as 800 would give 40 just
    // like 400; only the final total of 400 does.
    StacksDataBinderHandler::ForgetBGStacksOfGameInstance(id); // it is played again
    EXPECT_EQ(collect(), 40);
    StacksDataBinderHandler::SaveBGStacksForGameInstance(id);
    EXPECT_EQ(Collected(), 400);
}

TEST_F(Shirvain, CollectsWhatMonstersWithhold)
{
    const Ref<Effect> ability = Grant(92171);
    const auto& handler = *ability->BaseEffectKey().GetActiveEffectKeyHandler<PaidUpFrontHandler>();
    const auto bonus
        = [this] { return PaidUpFrontHandler::GetBuffFromCollectedGold(Party().Controller()->ActiveCampaign(), 20); };
    EXPECT_EQ(bonus(), 0);
    std::int32_t drops = 3;
    // The count is passed by reference: one of the three drops is withheld for her.
    Party().Events().FireMonsterGold(400, drops, {900, 500});
    EXPECT_EQ(drops, 2);
    EXPECT_EQ(Collected(), 400);
    EXPECT_EQ(Party().Controller()->GetGooberManager().ActiveGooberCount(), 1) << "it flies to her";
    // The bonus is 20 for each full power of ten: 400 gives 2 * 20.
    EXPECT_EQ(bonus(), 40);
    EXPECT_EQ(handler.GetEffectDescription(false), "Total gold collected: 400 (40% bonus)");
    drops = 1;
    // A single drop isn't withheld, but its gold counts all the same: 400 + 600 = 1000, which
    // gives 3 * 20.
    Party().Events().FireMonsterGold(600, drops, {900, 500});
    EXPECT_EQ(drops, 1);
    EXPECT_EQ(bonus(), 60);
    // Below 1 the power is negative, so 0.5 gives -20, whereas a total of exactly 0 gave 0.
    Collected() = 0.5;
    EXPECT_EQ(bonus(), -20);
    Run(5);
    ability->UnApplyDestroy();
    Party().Events().FireMonsterGold(600, drops, {900, 500});
    EXPECT_EQ(Collected(), 0.5);
}
