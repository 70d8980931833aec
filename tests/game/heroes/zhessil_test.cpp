/*
 * Plays the hero "zhessil" in an arena and checks two strikes and three granted abilities. The
 * strike checks are methods of the fixture, so a derived fixture can run the same expectations
 * with watched set to false. The ability tests grant an effect, fire events or kill monsters, read
 * the answer from health, stacks or the area, and then take the effect off again.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Zhessil : HeroArena {
    explicit Zhessil(bool watched = true)
        : HeroArena("zhessil", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    void StrikeAround()
    {
        // The blow has to reach x 1250 but not 1850. A monster comes with 1e9 health unless a
        // second argument says otherwise.
        Monster &near = Come({1150, 500}), &weak = Come({1250, 550}, 1), &far = Come({1850, 500});
        const Quad damage = Damage(93273);
        Strike(93273, 9);
        EXPECT_FALSE(hero.Attacking());
        EXPECT_EQ(1e9 - near.Health(), damage);
        EXPECT_TRUE(near.Stunned());
        EXPECT_FALSE(weak.IsAlive());
        EXPECT_EQ(far.Health(), 1e9);
    }
    void SendMissiles()
    {
        // Alone in the arena, this monster has to take every missile, so none can go missing
        // unnoticed.
        const Monster& only = Come({900, 450});
        const Quad damage = Damage(93274);
        Strike(93274, 12);
        EXPECT_FALSE(hero.Attacking());
        EXPECT_EQ(1e9 - only.Health(), damage * 4) << "a blow and three missiles";
    }
};

struct UnseenZhessil : Zhessil {
    UnseenZhessil() : Zhessil(false) { }
};

}

TEST_F(Zhessil, StrikesAround)
{
    StrikeAround();
}

TEST_F(UnseenZhessil, StrikesAround)
{
    StrikeAround();
}

TEST_F(Zhessil, SendsMissiles)
{
    SendMissiles();
}

TEST_F(UnseenZhessil, SendsMissiles)
{
    SendMissiles();
}

TEST_F(Zhessil, Distracts)
{
    const Ref<Effect> ability = Grant(93271);
    Monster& monster = Come({900, 450});
    // Only the event is fired, so any health lost comes from the ability's answer to it.
    const auto hit = [&](Hero& by) {
        const Quad before = monster.Health();
        HeroAttackInstance& attack = BeginAttack();
        Party().Events().FireAttemptedMonsterHit(by, monster, attack, {});
        attack.FinishedUse();
        return double(before - monster.Health());
    };
    EXPECT_EQ(hit(GetHero(1002)), 0);
    // His own hit deals nothing but readies the next hit of another hero, which spends it.
    EXPECT_EQ(hit(hero), 0);
    EXPECT_NEAR(hit(GetHero(1002)), 2 * double(Party().GetActiveCampaignData().UltimateDamageDPS()), 1e-3);
    EXPECT_EQ(hit(GetHero(1002)), 0);
    // Readied once more, so that the final 0 shows the ability gone and not merely spent.
    hit(hero);
    ability->UnApplyDestroy();
    EXPECT_EQ(hit(GetHero(1002)), 0);
}

TEST_F(Zhessil, BringsMoreMonsters)
{
    const Ref<Effect> ability = Grant(93270);
    const auto kinds = [this] {
        std::vector<std::int32_t> ids;
        for (const Ref<Monster>& monster : GetArea().ActiveMonsters())
            if (monster->Def().HasTag("zhessil_aberration_hunter_spawn"_sym))
                ids.push_back(monster->Def().ID);
        return ids;
    };
    Party().Events().FireWaveSpawned(true, 1);
    Run(1);
    EXPECT_TRUE(kinds().empty());
    Party().Events().FireWaveSpawned(false, 2);
    Run(1);
    EXPECT_EQ(kinds(), (std::vector<std::int32_t>{2001, 2002, 2001}));
    ability->UnApplyDestroy();
}

TEST_F(Zhessil, EndsTheQuest)
{
    const Ref<Effect> ability = Grant(93272);
    const EffectStacks& stacks = *ability->GetEffectKeyAtIndex(0)->Stacks();
    const AreaLevel& area = *GetArea().GetAreaLevel();
    // Two kills leave 2 and 4 stacks with the area still open; the third completes it and empties
    // the count.
    for (const std::int32_t expected : {2, 4, 0}) {
        EXPECT_FALSE(area.IsComplete());
        Come({900, 450}, 1).KillMonster({.ForceKillNow = true});
        Run(0.1);
        EXPECT_EQ(stacks.StackCount(), expected);
    }
    EXPECT_TRUE(area.IsComplete());
    ability->UnApplyDestroy();
}
