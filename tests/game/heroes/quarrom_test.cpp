/*
 * Checks how Quarrom ends another hero's wait by taking it upon himself, how his upgrade changes
 * with who is in the formation, and how he is swapped for another between areas. LetWait prepares
 * the other heroes' cooldowns, and the small readers turn upgrades and effect keys into numbers,
 * with 0 where there is none. Areas are completed and changed by firing the events, in the order
 * the swap depends on.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/dfa3.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Quarrom : HeroArena {
    Quarrom() : HeroArena("quarrom", {.heroes = {{1001, 5, {7844}}, {1002}, {1003}}, .watched = true}) { }

    void LetWait(std::int32_t id, float seconds)
    {
        GetHero(id).SetNewUltimateAttack(3004, false);
        // The cooldown belongs to the attack, so it is set after the new one is in place.
        GetHero(id).UltimateAttack()->SetCooldownTimer(seconds);
    }
    double Upgrade() const
    {
        const EffectKeyHandler* const key = hero.GetUpgradeEffectKeyHandler(7844, 0);
        return key ? double(key->GetOutputValueForTarget(hero)) : 0;
    }
    double Amount(Symbol key) const
    {
        const EffectKey* const found
            = hero.EffectKeys().GetEffectsByKey(key, ParentMode::IncludeParents).FirstOrDefault();
        return found ? double(found->GetBaseAmount()) : 0;
    }
};

}

TEST_F(Quarrom, TakesTheLongestWait)
{
    LetWait(1002, 41.5);
    LetWait(1003, 55);
    Strike(90713, 1);
    // That is 41.5 less the one second of the strike; the wait has not been taken yet.
    EXPECT_NEAR(GetHero(1002).UltimateAttack()->CooldownTimer(), 40.5, 0.3) << "the stars are on their way";
    Run(1);
    EXPECT_LE(GetHero(1002).UltimateAttack()->CooldownTimer(), 0);
    EXPECT_NEAR(hero.UltimateAttack()->CooldownTimer(), 41, 1);
    EXPECT_GT(GetHero(1003).UltimateAttack()->CooldownTimer(), 50) << "not his";
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    // Half of about 41 seconds is less than 21, so 22 more are enough for the strength to end.
    Run(22);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false)) << "half the time";
}

TEST_F(Quarrom, LikesTheYoung)
{
    const Ref<Effect> ability = Grant(90710);
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_EQ(Upgrade(), 150);
    EXPECT_EQ(stats.DAchievement, 1);
    GetHero(1002).Slot()->Init(nullptr);
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_EQ(Upgrade(), 100) << "they have 52 years";
    EXPECT_EQ(stats.DAchievement, 1);
    hero.SetNewUltimateAttack(90713, false);
    Run(0.2);
    EXPECT_FALSE(hero.UltimateAttackEnabled) << "nobody waits";
    LetWait(1003, 40);
    Run(0.2);
    EXPECT_FALSE(hero.UltimateAttackEnabled) << "not for him";
    // A wait counts when the hero stands beside him: 1003 waited 40 seconds in vain, but 1002, put
    // into a neighbouring slot, enables the ultimate.
    hero.Slot()->Neighbors().front()->Init(&GetHero(1002));
    LetWait(1002, 40);
    Run(0.2);
    EXPECT_TRUE(hero.UltimateAttackEnabled);
    ability->UnApplyDestroy();
}

TEST_F(Quarrom, SendsAnotherNowAndThen)
{
    const Ref<Effect> health = Grant(90711), swap = Grant(90712);
    Party().Events().FireAreaChangedTransitionComplete(*GetArea().GetAreaLevel());
    EXPECT_EQ(GetHero(1002).TemporaryHP(), 40);
    // Taken away so that the 0 further down shows that he gives none while he is swapped.
    GetHero(1002).RemoveTempHP(40);
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    // Completing the area doesn't swap him yet; that waits until the heroes have gone off. The
    // next time they do, he is back.
    EXPECT_FALSE(DFA3::IsSwapped(&hero));
    Party().Events().FireHeroTransitionOffComplete();
    EXPECT_TRUE(DFA3::IsSwapped(&hero));
    EXPECT_EQ(hero.HeroGraphic(), 20003);
    EXPECT_EQ(Amount("gold_multiplier_mult"_sym), 25);
    Party().Events().FireAreaChangedTransitionComplete(*GetArea().GetAreaLevel());
    EXPECT_EQ(GetHero(1002).TemporaryHP(), 0);

    LetWait(1002, 40);
    Strike(90713, 3);
    EXPECT_LE(GetHero(1002).UltimateAttack()->CooldownTimer(), 0) << "he only looks in";
    Run(5);
    EXPECT_FALSE(hero.Attacking());
    Party().Events().FireHeroTransitionOffComplete();
    EXPECT_FALSE(DFA3::IsSwapped(&hero));
    EXPECT_EQ(Amount("gold_multiplier_mult"_sym), 0);
    swap->UnApplyDestroy();
    health->UnApplyDestroy();
}
