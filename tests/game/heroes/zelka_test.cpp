/*
 * Checks a hero who collects hearts and brains from monsters and turns them into stronger buffs
 * and barriers for the party. The totals live in the party's statistics, and an event tells the
 * granted effects when they change. The tests write totals and ability scores directly, fire the
 * matching event, and compare health, shields, stacks and description texts with worked values.
 * Each runs in a watched and an unwatched party; only the picking up of drops is expected to
 * differ between the two.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/zelka/zelka_curiosity_handler.h"
#include "game/effects/heroes/zelka/zelka_discovery_handler.h"
#include "game/effects/heroes/zelka/zelka_failsafe_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/heroes/hero_arena.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// In a party that somebody sees, or nobody.
struct Zelka : HeroArena, testing::WithParamInterface<bool> {
    Zelka() : HeroArena("zelka", {.heroes = {{1001, 5}, {1002, 10}, {1003, 50}}, .watched = GetParam()}) { }

    // Overwrites the totals instead of adding to them. The event is what lets an effect that is
    // already granted work out its bonus again.
    void Collect(std::int32_t hearts, std::int32_t brains)
    {
        stats.ZelkaMonsterHearts = hearts;
        stats.ZelkaMonsterBrains = brains;
        Party().Events().FireZelkaMonsterPartsChanged();
    }
    // Only the fourth of the six scores is set, the one announced as int; the empty optionals
    // stand for scores without an override.
    void SetInt(std::int32_t id, std::int32_t score)
    {
        std::array<std::optional<std::int32_t>, 6> scores;
        scores[3] = score;
        GetHero(id).OverrideAbilityScores(scores);
        UserData::Instance().EventDispatcher().FireHeroAbilityScoreChanged(id, "int"_sym);
    }
    // The damage taken so far in multiples of the attack's own damage. This holds only for
    // monsters that started with 1e9 health.
    double Taken(const Monster& monster, std::int32_t attack) const
    {
        return static_cast<double>((1e9 - monster.Health()) / Damage(attack));
    }

    // A reference to the party's live statistics, so a write here is seen by the effects at once.
    PartyStats& stats = Party().StatHandler();
};

}

TEST_P(Zelka, CollectsHeartsAndBrains)
{
    const Ref<Effect> ability = Grant(92220);
    auto& curiosity = *ActiveEffectKeyHandler::GetHandler<ZelkaCuriosityHandler>(&hero);
    const auto collect = [this] {
        Party().Controller()->GetGooberManager().PickupAllActiveGoobers();
        Run(5);
    };
    // With a health of 1 the monster falls to an ordinary attack of hero 1001, and its drop can be
    // picked up.
    Come({900, 500}, 1);
    LetAttack(1001);
    Run(6);
    collect();
    EXPECT_EQ(stats.ZelkaMonsterHearts, GetParam() ? 1 : 0) << "a party in the background catches up";
    curiosity.CatchUp({Party().Controller()->ActiveCampaign(), 11, 20, 0, 0});
    // The catch-up brings 45 hearts to both kinds of party. GetParam adds 1 for the heart picked
    // up in a watched party, which makes 46.
    EXPECT_EQ(stats.ZelkaMonsterHearts, 45 + GetParam());
    EXPECT_EQ(stats.ZelkaMonsterBrains, 1);
    EXPECT_EQ(stats.ZelkaMonsterBrainsHighestLevel, 15);
    EXPECT_EQ(curiosity.GetEffectDescription(false),
        GetParam() ? "Monster Hearts: 46\nMonster Brains: 1" : "Monster Hearts: 45\nMonster Brains: 1");
    // The account statistic is compared only after the party's stacks have been saved. It equals
    // the number of hearts, 46 or 45; the brain is not added.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(UserData::Instance().StatHandler().ZelkaSamplesCollected, 45 + GetParam());
    ability->UnApplyDestroy();
}

TEST_P(Zelka, AlsoGetsWhatIsPickedUpAfterSheHasLeft)
{
    const Ref<Effect> ability = Grant(92220);
    Come({900, 500}, 1);
    LetAttack(1001);
    Run(6);
    // The effect is removed while the drop still lies on the ground, so the heart has to be
    // credited without it.
    ability->UnApplyDestroy();
    Party().Controller()->GetGooberManager().PickupAllActiveGoobers();
    Run(5);
    EXPECT_EQ(stats.ZelkaMonsterHearts, GetParam() ? 1 : 0);
}

TEST_P(Zelka, StrengthensTheCleverest)
{
    // The scores are all different, so one target means hero 1001 with 18 and the next in line is
    // 1003 with 14.
    SetInt(1001, 18);
    SetInt(1002, 10);
    SetInt(1003, 14);
    const double usual = GetHero(1001).MaxHealth(), usualOfThird = GetHero(1003).MaxHealth();
    const Ref<Effect> ability = Grant(92221);
    const auto& discovery = *ActiveEffectKeyHandler::GetHandler<ZelkaDiscoveryHandler>(&hero);
    EXPECT_EQ(discovery.BuffedHeroCount(), 1);
    EXPECT_NEAR(hero.MaxHealth(), 2 * usual, 1e-6);
    // Hearts add up, 4 * 5% = 20%, while brains multiply, 1.1 * 1.1 * 1.1 = 1.331. Together they
    // give 1.2 * 1.331 = 1.5972, which raises the basic bonus of 100% to 159.72% and her health to
    // 2.5972 times the usual.
    Collect(4, 3);
    EXPECT_NEAR(hero.MaxHealth(), usual * 2.5972, 1e-3);
    EXPECT_EQ(discovery.EffectDescription(false),
        "Currently targetting: Marta.\n\nMonster Heart Buff: 20%\nMonster Brain Buff: 33.1%\n"
        "Total Monster Part Buff: 59.72%\nTotal Bonus: 159.7%");
    const Ref<Effect> appeal = Grant(631);
    EXPECT_EQ(discovery.BuffedHeroCount(), 2);
    EXPECT_GT(GetHero(1003).MaxHealth(), usualOfThird);
    // Two targets reach down to the score of 14. Hero 1002 now ties with that score, and a tie is
    // taken in whole, which makes three.
    SetInt(1002, 14);
    EXPECT_EQ(discovery.BuffedHeroCount(), 3) << "as clever as the last";
    appeal->UnApplyDestroy();
    EXPECT_EQ(discovery.BuffedHeroCount(), 1);
    ability->UnApplyDestroy();
    EXPECT_NEAR(hero.MaxHealth(), usual, 1e-6);

    // The order of granting is reversed here: the description must name 2 targets even though the
    // effect that raises the number came first.
    const Ref<Effect> first = Grant(631), second = Grant(92221);
    EXPECT_THAT(second->GetDescription(), testing::HasSubstr("the 2 cleverest"));
    for (const Ref<Effect>& effect : {second, first})
        effect->UnApplyDestroy();
}

TEST_P(Zelka, ABarrierProtectsHerOnceInAnArea)
{
    const auto overwhelm = [this](bool on) { Party().Events().FireHeroOverwhelmedChanged(hero, on); };
    const auto isStunning = [this] { return hero.CheckHasEffect("strength"_sym, false); };
    // Two brains give 1.1 * 1.1 = 1.21, which turns a barrier of 100 into 121.
    Collect(0, 2);
    const Ref<Effect> ability = Grant(92222);
    EXPECT_EQ(ActiveEffectKeyHandler::GetHandler<ZelkaFailsafeHandler>(&hero)->EffectDescription(false),
        "Monster Brain Buff: 21%\nBarrier Health: 121");
    overwhelm(true);
    EXPECT_NEAR(hero.TemporaryHP(), 121, 1e-6);
    EXPECT_TRUE(isStunning());
    overwhelm(false);
    EXPECT_EQ(hero.TemporaryHP(), 0);
    EXPECT_FALSE(isStunning());
    // The barrier has been used up in this area, so being overwhelmed again brings nothing until
    // the area changes.
    overwhelm(true);
    EXPECT_EQ(hero.TemporaryHP(), 0);
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    overwhelm(true);
    EXPECT_GT(hero.TemporaryHP(), 0);
    // More is removed than the 121 the barrier holds. A broken barrier must end the stunning as
    // well, though she is still overwhelmed.
    hero.RemoveTempHP(1000);
    EXPECT_FALSE(isStunning());
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    overwhelm(true);
    // She leaves her place while the barrier is up, and the event that would normally end it comes
    // only afterwards.
    Place().Init(nullptr);
    overwhelm(false);
    EXPECT_EQ(hero.TemporaryHP(), 0) << "it doesn't stay where she was";
    EXPECT_FALSE(isStunning());
    ability->UnApplyDestroy();
}

TEST_P(Zelka, CountsTheLevelsOfHerCrew)
{
    const Ref<Effect> ability = Grant(92223);
    // Her own level counts in full, 5. The others count for half: 10 gives 5, and 50 is first cut
    // to 20 and then gives 10.
    EXPECT_EQ(ability->GetEffectKeyAtIndex(1)->Stacks()->StackCount(), 5 + 5 + 10) << "at most 20, and half of others'";
    EXPECT_EQ(UserData::Instance().StatHandler().GetStatValue("ZelkaCrewStacks"_sym), 20);
    ability->UnApplyDestroy();
}

TEST_P(Zelka, WeakensWhoeverComes)
{
    const Ref<Effect> ability = Grant(92224);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    // The monster comes after the ability was granted, so newcomers have to be weakened too, not
    // only those already there.
    Monster& monster = Come({1200, 500});
    EXPECT_NEAR(static_cast<double>(monster.GetTakeDamageMod()), 1.5, 1e-6);
    ability->UnApplyDestroy();
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
}

TEST_P(Zelka, BarriersProtectSeveral)
{
    const Ref<Effect> ability = Grant(92227);
    // These stacks count the barriers of hers that still stand, and they drop when one is broken
    // or replaced by a larger one.
    const EffectStacks& buff = *ability->GetEffectKeyAtIndex(3)->Stacks();
    const auto isStunning = [this] { return hero.CheckHasEffect("weakness"_sym, false); };
    EXPECT_FALSE(isStunning());
    Party().Events().FireHeroOverwhelmedChanged(hero, true);
    EXPECT_TRUE(isStunning());
    for (const std::int32_t id : {1001, 1002, 1003})
        EXPECT_NEAR(GetHero(id).TemporaryHP(), hero.MaxHealth() / 2, 1e-6);
    EXPECT_EQ(buff.StackCount(), 3);
    GetHero(1002).RemoveTempHP(1000);
    EXPECT_EQ(buff.StackCount(), 2);
    GetHero(1003).ActivateTemporaryHP(1000, &GetHero(1003));
    EXPECT_EQ(buff.StackCount(), 1) << "he has more from somebody else";
    // Unlike the single barrier of 92222, these stay up when she is no longer overwhelmed; only
    // the stunning ends.
    Party().Events().FireHeroOverwhelmedChanged(hero, false);
    EXPECT_FALSE(isStunning());
    EXPECT_GT(hero.TemporaryHP(), 0);
    // The change of area removes her own barriers but must leave the 1000 that hero 1003 has from
    // another source.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(hero.TemporaryHP(), 0);
    EXPECT_EQ(GetHero(1003).TemporaryHP(), 1000);
    ability->UnApplyDestroy();
}

TEST_P(Zelka, BarriersLeaveStrongerOnesAlone)
{
    const Ref<Effect> ability = Grant(92227);
    // The larger shield is there first, so only two of the three heroes get a barrier. Removing
    // the ability must not touch the 1000 either.
    GetHero(1003).ActivateTemporaryHP(1000, &GetHero(1003));
    Party().Events().FireHeroOverwhelmedChanged(hero, true);
    EXPECT_EQ(ability->GetEffectKeyAtIndex(3)->Stacks()->StackCount(), 2);
    ability->UnApplyDestroy();
    EXPECT_EQ(GetHero(1003).TemporaryHP(), 1000);
}

TEST_P(Zelka, GainsStacksFromTheStunnedAndTheSlow)
{
    const Ref<Effect> ability = Grant(92231);
    const EffectStacks& stacks = *ability->GetEffectKeyAtIndex(1)->Stacks();
    Monster& monster = Come({1200, 500});
    monster.Stun(1, {}, true, &hero, true);
    EXPECT_EQ(stacks.StackCount(), 1);
    // The time lets the stun pass. A stack once gained stays, and the same stun does not count
    // twice.
    Run(2);
    EXPECT_EQ(stacks.StackCount(), 1);
    const auto slow = New<Effect>(
        Party().Controller(), &hero, EffectDef::GetEffectDefFromString("monster_speed_reduce,10"), &monster);
    slow->RemoveOnFinish();
    slow->CheckRequirementsAndApply();
    EXPECT_EQ(stacks.StackCount(), 2);
    // The long offline time would bring more, but the stacks stop at 10.
    Party().Events().FireOfflineAreaSeconds(1, 600);
    EXPECT_EQ(stacks.StackCount(), 10) << "not more";
    ability->UnApplyDestroy();
}

TEST_P(Zelka, HerSwordSendsArcs)
{
    // Set without the event, because no effect is granted yet that would have to hear of it.
    stats.ZelkaMonsterHearts = 5;
    const Monster &near = Come({900, 500}), &distant = Come({1500, 700});
    Strike(92229, 40);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(Taken(near, 92229), 3 * 1.5, 1e-6);
    EXPECT_NEAR(Taken(distant, 92229), 3 * 1.5, 1e-6);
    Strike(92230, 40);
    EXPECT_FALSE(hero.Attacking());
    // Taken measures the whole loss since 1e9, not just that of the latest strike.
    EXPECT_NEAR(Taken(near, 92230), 3 * 1.5 + 1, 1e-6);
}

// The function gives the two runs readable names; GoogleTest needs them to be unique and made of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Heroes, Zelka, testing::Bool(),
    [](const testing::TestParamInfo<bool>& seen) { return seen.param ? "Seen" : "Unseen"; });
