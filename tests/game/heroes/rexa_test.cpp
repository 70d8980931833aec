/*
 * Tests a hero who changes her attack when few monsters are about, gathers stacks while waiting,
 * and has an ultimate used in two steps: one use calls a bird, the next sends it off. The bird's
 * hits are measured as lost health divided by the damage of one hit. The same sequence runs in a
 * watched and an unwatched party and has to give equal numbers.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/rexa/rexa_im_to_old_for_this_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// Serves as attack id in Strike and Damage; the same number is also used for an effect and an
// upgrade.
constexpr std::int32_t callBird = 91250;

struct Rexa : HeroArena {
    explicit Rexa(bool watched = true)
        : HeroArena("rexa", {.heroes = {{1001, 5, {7177, 91250}}, {1002}, {1003}}, .watched = watched})
    {
    }

    bool IsImpatient() const { return RexaImToOldForThisHandler::HasSpawnDelayReduction(&hero); }
    // One use; the next one waits for the next call.
    void Use(double seconds)
    {
        Strike(callBird, 0.3);
        EXPECT_TRUE(hero.Attacking());
        // Attacks are paused once this use has begun, so that no further ultimate starts by itself
        // during the run. The returned value is needed to lift exactly this pause.
        const std::uint32_t pause = hero.PauseAttacks(AttacksPausedFlags::Ultimate);
        Run(seconds);
        hero.ResumeAttacks(pause);
    }
    // Counts hits: 2e9 can't occur, as monsters start at 1e9, but a loss of twice Damage gives 2.
    double Taken(const Monster& monster) const { return double((1e9 - monster.Health()) / Damage(callBird)); }
    void CallsAndSendsBird();
};

struct RexaUnseen : Rexa {
    RexaUnseen() : Rexa(false) { }
};

}

TEST_F(Rexa, LosesPatienceWhenFewMonstersCome)
{
    UserStatHandler& stats = UserData::Instance().StatHandler();
    Monster* const first = &Come({900, 450});
    const Ref<Effect> ability = Grant(91250);
    Run(0.2);
    EXPECT_FALSE(IsImpatient());
    // One monster is too few, but patience lasts a moment: it holds at 0.2 seconds and is gone at
    // 0.5.
    Run(0.3);
    EXPECT_TRUE(IsImpatient());
    EXPECT_EQ(ability->GetEffectKeyAtIndex(1)->Amount(), 75);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    EXPECT_EQ(hero.AnimationFrames().Idle(), 1);

    // With six monsters on the field the reduction ends, and the usual attack and idle sequence
    // return.
    for (std::int32_t i = 0; i < 5; ++i)
        Come({1000, 450});
    Run(0.5);
    EXPECT_FALSE(IsImpatient());
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    EXPECT_EQ(hero.AnimationFrames().Idle(), 0);

    // Catches up from area 10 over the given number of areas, then runs so the stat is up to date
    // when returned.
    const auto catchUp = [&](std::int32_t areas) {
        ActiveEffectKeyHandler::GetHandler<RexaImToOldForThisHandler>(&hero)->CatchUp(
            {Party().GetActiveCampaignData(), 10, 10 + areas, 0, 0});
        Run(0.5);
        return stats.RexaMyWorkHereIsDone;
    };
    // The stat isn't a running sum: 3 areas give 3, 96 give 0 and 100 give 100, while catching up
    // over none leaves it as it was.
    EXPECT_EQ(catchUp(3), 3);
    EXPECT_EQ(catchUp(0), 3);
    first->KillMonster({.ForceKillNow = true});
    Run(2);
    EXPECT_EQ(catchUp(96), 0) << "no hero has so large a bonus any more";
    EXPECT_EQ(catchUp(100), 100);
    EXPECT_EQ(catchUp(0), 100);
    ability->UnApplyDestroy();
}

TEST_F(Rexa, GrowsStrongerWhileSheWaits)
{
    const EffectStacks& stacks = *hero.GetUpgradeEffectStacks(91250);
    const Ref<Effect> ability = Grant(91251);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    // One stack for each full second without monsters: 3.5 seconds give 3.
    Run(3.5);
    EXPECT_EQ(stacks.StackCount(), 3);
    Come({900, 450});
    Come({900, 550});
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    // Waiting time no longer counts with monsters present, but the stacks gathered so far are
    // kept.
    Run(3);
    EXPECT_EQ(stacks.StackCount(), 3);
    ability->UnApplyDestroy();
}

void Rexa::CallsAndSendsBird()
{
    const auto lateUses
        = [this] { return StacksDataBinderHandler::GetAccountStat(Party(), "RexaItchyTriggerFinger"_sym); };
    const Ref<Effect> timing = Grant(91254);
    Monster &near = Come({900, 450}), &far = Come({1300, 550});
    // This use calls the bird: it hits only the near monster, twice, and the ultimate stays ready
    // so that the bird can be sent.
    Use(2.3);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_TRUE(hero.UltimateAttack()->Ready());
    EXPECT_NEAR(Taken(near), 2, 1e-9);
    EXPECT_EQ(Taken(far), 0);
    // Sends the bird: ten hits on each monster, taking the near one from 2 to 12, and the cooldown
    // begins.
    Use(6);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(Taken(near), 12, 1e-9);
    EXPECT_NEAR(Taken(far), 10, 1e-9);
    EXPECT_EQ(lateUses(), 0);
    EXPECT_FALSE(hero.UltimateAttack()->Ready());

    Use(7);
    EXPECT_NEAR(Taken(near), 19, 1e-9);
    // Called again and sent later than the first time, after 7 seconds instead of 2.3. This counts
    // as a late use and leaves a cooldown of at most 3.
    Use(6);
    EXPECT_EQ(lateUses(), 1);
    EXPECT_LE(hero.UltimateAttack()->CooldownTimer(), 3);

    // Nobody sends the bird this time, so it leaves by itself and the long cooldown applies. The
    // last two uses add 21 hits, from 19 to 40.
    Use(16);
    EXPECT_GT(hero.UltimateAttack()->CooldownTimer(), 50) << "its time was up";
    EXPECT_NEAR(Taken(near), 40, 1e-9);
    timing->UnApplyDestroy();
}

TEST_F(Rexa, BirdAlsoComesToTheFallen)
{
    const Monster& monster = Come({900, 450});
    Strike(callBird, 0.3);
    // Stored before the hero falls, so the expected value can't change with her death.
    const double shot = double(Damage(callBird));
    hero.KillHero(false);
    Run(1);
    EXPECT_NEAR(double(1e9 - monster.Health()), shot, 1e-3);
    EXPECT_TRUE(hero.UltimateAttack()->Ready());
    Run(3);
    EXPECT_NEAR(double(1e9 - monster.Health()), shot, 1e-3) << "it has gone";
}

TEST_F(Rexa, CallsAndSendsHerBird)
{
    CallsAndSendsBird();
}

TEST_F(RexaUnseen, CallsAndSendsHerBird)
{
    CallsAndSendsBird();
}
