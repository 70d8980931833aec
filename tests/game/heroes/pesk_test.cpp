/*
 * Tries Pesk's two attacks, rapier and friendship, and the count of completed areas that ability
 * 91300 keeps. One long fight is run both watched and unwatched, and measures lost health in
 * multiples of the rapier's damage. The tests of the count fire the campaign's events by hand and
 * read the result from the user's stats; the unwatched one has the stacks saved first.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/pesk/pesk_selvhara_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t rapier = 91300, friendship = 91301;

struct Pesk : HeroArena {
    explicit Pesk(bool watched = true)
        : HeroArena("pesk", {.heroes = {{1001, 5, {13429}}, {1002}, {1003}}, .watched = watched})
    {
    }

    bool HasFriend() const { return PeskSelvharaHandler::IsSelvharaActive(&hero); }
    bool IsStronger() const { return hero.CheckHasEffect("strength"_sym, false); }
    void FightsWithHisFriend();
};

struct PeskUnseen : Pesk {
    PeskUnseen() : Pesk(false) { }
};

}

void Pesk::FightsWithHisFriend()
{
    const Ref<Effect> ability = Grant(91300);
    Monster& strong = Come({900, 450});
    Strike(rapier, 15);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(double((1e9 - strong.Health()) / Damage(rapier)), 2, 1e-9);

    Strike(friendship, 1);
    EXPECT_TRUE(HasFriend());
    Run(8);
    EXPECT_TRUE(HasFriend() && IsStronger());
    const Quad before = strong.Health(), grudge = 4 * Party().GetActiveCampaignData().UltimateDamageDPS();
    Party().Events().FireHeroSlotChanged(hero, nullptr, &Place());
    hero.SetNewUltimateAttack(rapier, false);
    hero.SetUltimateAttackReady();
    Run(0.1);
    // Paused once the rapier has had 0.1 seconds to begin, so that no further ultimate adds to the
    // loss measured below.
    hero.PauseAttacks(AttacksPausedFlags::Ultimate);
    Run(1);
    EXPECT_TRUE(HasFriend());
    Run(14);
    EXPECT_FALSE(HasFriend() || IsStronger());
    // Beyond two hits of the rapier the loss must exceed a quarter of the grudge, which is the
    // party's ultimate DPS taken once.
    EXPECT_GT(before - strong.Health(), 2 * Damage(rapier) + grudge / 4);
    ability->UnApplyDestroy();
}

TEST_F(Pesk, FightsWithHisFriend)
{
    FightsWithHisFriend();
}

TEST_F(PeskUnseen, FightsWithHisFriend)
{
    FightsWithHisFriend();
}

TEST_F(Pesk, ShootsTheWeakest)
{
    for (const float x : {900.f, 850.f, 800.f, 750.f})
        Come({x, 450});
    Monster& weak = Come({700, 450}, 1e8);
    Strike(rapier, 15);
    EXPECT_GE((1e8 - weak.Health()) / Damage(rapier), 1);
}

TEST_F(Pesk, IsAHeroOfThePeople)
{
    const Ref<Effect> ability = Grant(91300);
    // Without a monster in the area five completed areas count for nothing; with one they count 5,
    // and after 1003 has left no more are added.
    const auto after = [this](std::int32_t areas) {
        Party().Events().FireOfflineAreasCompleted(1, 1 + areas, areas);
        return UserData::Instance().StatHandler().GetStatValue("pesk_hero_of_the_people"_sym);
    };
    EXPECT_EQ(after(5), 0) << "nobody is counted";
    Come({900, 450});
    EXPECT_EQ(after(5), 5);
    GetHero(1003).Slot()->Init(nullptr);
    EXPECT_EQ(after(5), 5);
    ability->UnApplyDestroy();
}

// AreaCompleted also reports the last one.
TEST_F(PeskUnseen, CountsEachAreaOfACatchUpOnce)
{
    const Ref<Effect> ability = Grant(91300);
    Come({900, 450});
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    Party().Events().FireOfflineAreasCompleted(1, 6, 5);
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    // The area reported by AreaCompleted is among the five, so the sum is 5 and not 6.
    EXPECT_EQ(UserData::Instance().StatHandler().GetStatValue("pesk_hero_of_the_people"_sym), 5);
    ability->UnApplyDestroy();
}
