/*
 * Checks Pobbin's fireworks, the strength his ultimate gives him and the wonders of his wand.
 * Strike plays an attack in the running party, whereas the test of the wand lands its blows by
 * hand to see what a single one does. Damage is compared with that of attack 90953, also where
 * 90956 is struck.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Pobbin : HeroArena {
    Pobbin() : HeroArena("pobbin") { }
};

}

TEST_F(Pobbin, FireworksHurtEachMonsterOnce)
{
    Monster& monster = Come({900, 500});
    Strike(90953, 5);
    EXPECT_EQ(1e9 - monster.Health(), Damage(90953));
    EXPECT_FALSE(hero.Attacking());
    Strike(90956, 5);
    EXPECT_EQ(1e9 - monster.Health(), 2 * Damage(90953)) << "his last frame lights them";
    EXPECT_FALSE(hero.Attacking());
}

TEST_F(Pobbin, UltimateStrengthensHim)
{
    const Ref<Effect> effect = Grant(90952);
    const double health = hero.MaxHealth();
    Monster& monster = Come({900, 500});
    Strike(3002, 1);
    // Reports a change from the area to itself, so the monster is still there to be measured
    // afterwards.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    Run(1.5);
    EXPECT_EQ(hero.MaxHealth(), 2 * health) << "also in the next area";
    EXPECT_LT(monster.Health(), 1e9 - static_cast<double>(Damage(3002)) * 1.5) << "by the blow and by fireworks";
    Run(3);
    EXPECT_EQ(hero.MaxHealth(), health);
    effect->UnApplyDestroy();
}

TEST_F(Pobbin, WandGoesOffAtEverySecondAttack)
{
    const Ref<Effect> effect = Grant(90950);
    const auto wonder = [&] {
        // Keys 1 to 5 are the possible wonders; the first applied one is the answer, and 0 means
        // that none is waiting.
        for (int i = 1; i <= 5; ++i)
            if (effect->GetEffectKeyAtIndex(i)->IsApplied())
                return i;
        return 0;
    };
    const auto attackTransforms = [this] {
        HeroAttackInstance& blow = BeginAttack();
        hero.OnAttackLanded(blow, Come({900, 500}).TargetReference(), {}, 1);
        hero.OnAttackEnded(blow);
        blow.FinishedUse();
        const bool transformed = GetArea().IsMonsterWithIDActive(90955);
        GetArea().KillAllMonsters();
        Run(3);
        return transformed;
    };
    Set<int> seen;
    // Attacks come in pairs: the first draws a wonder, the second uses it up, and 1 to 3 transform
    // the monster while 4 and 5 don't. Twenty pairs must show all five.
    for (int i = 0; i < 20; ++i) {
        EXPECT_EQ(wonder(), 0);
        EXPECT_FALSE(attackTransforms());
        const int now = wonder();
        EXPECT_GT(now, 0);
        seen.Add(now);
        EXPECT_EQ(attackTransforms(), now <= 3);
    }
    EXPECT_EQ(seen.Count(), 5u);
    effect->UnApplyDestroy();
}
