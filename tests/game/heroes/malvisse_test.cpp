/*
 * Raises the dead as helpers and strikes at night, and checks whom they hurt, how many there may
 * be and what they do to the scenery. Kill supplies the dead at a chosen place, and Undead counts
 * the helpers alive. Damage is compared with half of the campaign's ultimate damage, which is one
 * stroke of a helper.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/malvisse/malvisse_undead.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Malvisse : HeroArena {
    Malvisse() : HeroArena("malvisse") { }

    // The 0.2 seconds give the helper time to appear before it is counted.
    void Kill(Vector2 place)
    {
        Come(place, 1).KillMonster({.ForceKillNow = true});
        Run(0.2);
    }
    static std::size_t Undead() { return base::Object::Count<MalvisseUndead>(); }
};

}

TEST_F(Malvisse, DeadMonstersHurtOthers)
{
    ParalaxBackground& scenery = GetArea().GetParalaxBackground();
    scenery.Pause("test"_sym); // else the places move
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        const Ref<Effect> ability = Grant(92420);
        Monster &near = Come({1250, 500}), &far = Come({1500, 500});
        const Quad stroke = Party().Controller()->ActiveCampaign().UltimateDamageDPS() / 2;
        Kill({1200, 500});
        EXPECT_EQ(Undead(), 1u);
        Run(5);
        EXPECT_EQ(Undead(), 0u);
        // Four strokes for the monster 50 away from the dead one, and none for the one at 300.
        EXPECT_EQ(1e9 - near.Health(), stroke * 4);
        EXPECT_EQ(far.Health(), 1e9);
        for (int i = 0; i < 3; ++i)
            Kill({1200, 500});
        EXPECT_EQ(Undead(), 2u) << "at most";
        ability->UnApplyDestroy();
        // The helpers go shortly after the effect is removed. They must be gone before the next
        // round, since Undead counts all that exist.
        Run(0.1);
        EXPECT_EQ(Undead(), 0u);
        GetArea().KillAllMonsters();
    }
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    // Four kills in each of two rounds make 8, so the one beyond the limit of two helpers counts
    // as well.
    EXPECT_EQ(UserData::Instance().StatHandler().MalvisseHordeCreation, 8);
}

TEST_F(Malvisse, DeadMonstersStrikeOftenEnough)
{
    GetArea().GetParalaxBackground().Pause("test"_sym);
    const Ref<Effect> ability = Grant(92423);
    const Quad stroke = Party().Controller()->ActiveCampaign().UltimateDamageDPS() / 2;
    // The lengths of a single step of the clock. The number of strokes must be 5 with each, also
    // with 0.0217, which doesn't divide 1.2 evenly.
    for (const double pass : {0.1, 1 / 30., 1 / 60., 0.0217}) {
        const Monster& near = Come({1250, 500});
        Kill({1200, 500});
        Run(6.5, pass);
        EXPECT_EQ(1e9 - near.Health(), stroke * 5) << "every 1.2 seconds, until 5 have passed; " << pass;
        GetArea().KillAllMonsters();
        Run(8);
    }
    ability->UnApplyDestroy();
}

TEST_F(Malvisse, NobodyWalksPastTheDead)
{
    const Ref<Effect> ability = Grant(92420);
    const float front = Party().Controller()->GetFormation().FormationBounds().Right();
    ParalaxBackground& scenery = GetArea().GetParalaxBackground();
    Kill({front + 110, 500});
    // The scenery moves on at first and halts within 2 seconds, once the dead one is close to the
    // front. Benching the hero sets it free at once.
    EXPECT_FALSE(scenery.Paused());
    Run(2);
    EXPECT_TRUE(scenery.Paused());
    Place().Init(nullptr);
    EXPECT_FALSE(scenery.Paused());
    ability->UnApplyDestroy();
}

TEST_F(Malvisse, WeakensMonstersOfATag)
{
    const Ref<Effect> ability = Grant(92421);
    Monster& monster = Come({1200, 500});
    // The tag is on the definition only while the effect lasts, so the same monster answers
    // differently before and after.
    EXPECT_TRUE(monster.Def().HasTag("undead"_sym));
    ability->UnApplyDestroy();
    EXPECT_FALSE(monster.Def().HasTag("undead"_sym));
}

TEST_F(Malvisse, StrikesInTheNight)
{
    ParalaxBackground& scenery = GetArea().GetParalaxBackground();
    Monster &first = Come({1000, 500}), &other = Come({1500, 500});
    for (int i = 1; i < 3; ++i) {
        // 0.9 seconds is long enough for the night to be nearly full. Four more end both the
        // attack and the night.
        Strike(92422, 0.9);
        EXPECT_GT(scenery.GetNightPercent(), 0.9);
        Run(4);
        EXPECT_FALSE(hero.Attacking());
        // The monsters stay for both rounds, so their losses add up to one use and then two.
        EXPECT_EQ(1e9 - first.Health(), Damage(92422) * i);
        EXPECT_EQ(1e9 - other.Health(), Damage(92422) * i);
        EXPECT_EQ(scenery.GetNightPercent(), 0);
    }
}
