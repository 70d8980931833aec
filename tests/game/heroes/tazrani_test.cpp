/*
 * Checks a hero whose imps are called one after another and sent off to explode. The fixture
 * grants three effects before each test and destroys them, with those a test has pushed to the
 * same list, when it is torn down. Tests strike with attack 268 to call an imp and with 269 to
 * send one, then read the active imps, the effect keys on hero, party and monsters, and the
 * monsters' health.
 */
#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/tazrani/tazrani_imp_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tazrani : HeroArena {
    Tazrani() : HeroArena("tazrani")
    {
        for (const std::int32_t id : {91030, 91031, 91032})
            effects.push_back(Grant(id));
    }
    // Runs before the destructor of the arena, so hero and party still exist while the effects are
    // taken off.
    ~Tazrani() override
    {
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }

    std::string Imps() const
    {
        std::string imps;
        // Goes through the numbers in rising order, so "02" stands for the imps 0 and 2, whatever
        // order they came in.
        for (std::int32_t imp = 0; imp < 4; ++imp)
            if (ActiveEffectKeyHandler::GetHandler<TazraniImpHandler>(&hero)->ActiveImps().Contains(imp))
                imps += base::Concat(imp);
        return imps;
    }
    // The sum of such keys there.
    static double Sum(IEffectOwner& on, Symbol name)
    {
        double sum = 0;
        for (const EffectKey* const key : on.EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents))
            sum += double(key->GetBaseAmount());
        return sum;
    }

    std::vector<Ref<Effect>> effects;
};

}

TEST_F(Tazrani, ImpsTakeTurns)
{
    Monster &struck = Come({1000, 500}), &near = Come({1100, 500}), &far = Come({1400, 500});
    EXPECT_EQ(Imps(), "01");
    EXPECT_EQ(hero.UltimateAttack()->ID, 269);
    EXPECT_EQ(Sum(hero, "strength"_sym), 1 + 2);
    EXPECT_EQ(Sum(hero, "weakness"_sym), 1);
    EXPECT_EQ(Sum(Party().GetActiveCampaignData(), "weakness"_sym), 2);
    // Sending an imp leaves 0 alone, and the next call brings the one whose turn it is: after 1
    // come 2, 3 and then 1 again.
    for (const std::string expected : {"02", "03", "01"}) {
        const Quad before = struck.Health(), damage = Damage(269);
        Strike(269, 1);
        EXPECT_TRUE(hero.UltimateAttack()->Ready() && hero.UltimateAttack()->Queued) << "the imp is on its way";
        Run(5);
        EXPECT_FALSE(hero.OwnAttack(269)->Queued);
        EXPECT_EQ(Imps(), "0") << "it has exploded";
        EXPECT_FALSE(hero.Attacking());
        // It may be more than the explosion, since the imps also attack by themselves during these
        // seconds.
        EXPECT_GE(before - struck.Health(), damage);
        Strike(268, 6);
        EXPECT_EQ(Imps(), expected);
    }
    const auto slows = [](Monster& monster) { return Sum(monster, "monster_speed_reduce"_sym); };
    // Three explosions have hit this one, yet the sum is 50 and not 150, so a slow is not piled on
    // the one before.
    EXPECT_EQ(slows(struck), 50) << "once";
    EXPECT_EQ(slows(near), 50);
    EXPECT_EQ(slows(far), 0);
    EXPECT_EQ(UserData::Instance().StatHandler().TazraniFeelingImpish, 1);
    hero.KillHero(true);
    Run(3);
    EXPECT_EQ(Imps(), "");
    EXPECT_EQ(Sum(hero, "strength"_sym), 0);
}

TEST_F(Tazrani, ImpsAreNotStrengthenedByTheirUpgrade)
{
    effects.push_back(GrantBy(91034));
    effects.push_back(Grant(91035));
    for (const EffectKey* const key : hero.EffectKeys().GetEffectsByKey("strength"_sym, ParentMode::DontIncludeParents))
        EXPECT_EQ(key->GetDefaultComputedAmount(), key->GetBaseAmount());
    // The sum of 3 is doubled in the base amounts themselves; nothing more is computed on top of
    // them.
    EXPECT_EQ(Sum(hero, "strength"_sym), 2 * (1 + 2));
}

TEST_F(Tazrani, ImpOnItsWayStrikesThoughSheFallsInTheNextArea)
{
    Monster& monster = Come({1000, 500});
    Strike(269, 1);
    const Quad before = monster.Health();
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    hero.KillHero(true);
    Run(5);
    EXPECT_LT(monster.Health(), before);
}

TEST_F(Tazrani, ImpsAttackOnTheirOwn)
{
    Monster& monster = Come({1000, 500});
    Run(4);
    EXPECT_LT(monster.Health(), 1e9);
    // An empty slot stops the imps: 8 seconds bring nothing, though 4 were enough before.
    Place().Init(nullptr);
    const Quad before = monster.Health();
    Run(8);
    EXPECT_EQ(monster.Health(), before);
}

TEST_F(Tazrani, SummonsSoonerAlsoIfThatComesWhileSheIsDown)
{
    hero.KillHero(true);
    // Granted while she is down, it must still take 40 of the 60 seconds off once she lives.
    effects.push_back(Grant(91037));
    hero.SetHealth(hero.GetMaxHealthIfAlive());
    EXPECT_EQ(hero.OwnAttack(268)->BaseCooldownTime, 20);
    effects.back()->UnApplyDestroy();
    EXPECT_EQ(hero.OwnAttack(268)->BaseCooldownTime, 60);
}

TEST_F(Tazrani, HitsAreStacksForAWhile)
{
    effects.push_back(Grant(91033));
    const EffectStacks& stacks = *effects.back()->GetEffectKeyAtIndex(1)->Stacks();
    Come({1000, 500});
    Come({1100, 500});
    Strike(3002, 2);
    EXPECT_EQ(stacks.StackCount(), 2);
    Run(3);
    EXPECT_EQ(stacks.StackCount(), 0) << "half of her cooldown has passed";
}
