/*
 * Checks three things that this hero does to monsters: hits that weaken armor a little more each
 * time, an overlay on those whom his attacks stun, and a sleet that strikes and slows a group. The
 * monsters' own effects, overlays and health are read after each step. Since the effects wear off,
 * the tests depend on the exact time that Run lets pass.
 */
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Shorvick : HeroArena {
    Shorvick() : HeroArena("shorvick") { }
};

}

TEST_F(Shorvick, EachHitWeakensArmor)
{
    const Ref<Effect> ability = Grant(91010);
    Monster &soft = Come({1200, 500}), &hard = Come({1300, 500});
    HealthRange armor;
    armor.HealthType = MonsterHealthType::ArmorBased;
    armor.MaxHealth = 1e6;
    armor.ArmorChunks = 100;
    // Only this monster has armor, of 100 chunks with 10,000 health each; the other one shows that
    // nothing happens without it.
    hard.AddHealthRange("first"_sym, armor);
    // Looks only at effects on the monster itself, and gives 0 when there is none.
    const auto weakness = [](Monster& monster) {
        const EffectKey* const key
            = monster.EffectKeys()
                  .GetEffectsByKey("reduce_armor_section_health"_sym, ParentMode::DontIncludeParents)
                  .FirstOrDefault();
        return key ? double(key->GetBaseAmount()) : 0;
    };
    // Each hit takes 10% of what the ones before it left: 10, then 10 + 9, then 19 + 8.1. The
    // fourth adds nothing, so three is the most.
    for (const double expected : {10., 19., 27.1, 27.1}) {
        Hit(soft, 2e4);
        Hit(hard, 2e4);
        EXPECT_NEAR(weakness(hard), expected, 1e-9);
        Run(1);
    }
    EXPECT_EQ(weakness(soft), 0);
    EXPECT_EQ(UserData::Instance().StatHandler().ShorvickEvenThePlayingField, 3);
    Run(2.5);
    EXPECT_NEAR(weakness(hard), 19, 1e-9) << "the oldest is gone";
    Run(2);
    EXPECT_EQ(weakness(hard), 0);
    // Weakens the armor again, so that ending the ability has something to remove.
    Hit(hard, 2e4);
    ability->UnApplyDestroy();
    EXPECT_EQ(weakness(hard), 0);
}

TEST_F(Shorvick, SnowFallsOnWhomHeStuns)
{
    const Ref<Effect> ability = Grant(91011);
    Monster& monster = Come({1200, 500});
    OverlayDef snow;
    snow.ManualGraphic = "shorvick_stun_overlay";
    HeroAttackInstance& attack = BeginAttack();
    monster.Stun(1, {}, true, attack.Source(), true);
    EXPECT_TRUE(monster.GetOverlay(snow, false));
    // The second stun comes while the first one lasts. The overlay must stay for the longer of
    // them: still there after 1.5 seconds, gone after 2.5.
    monster.Stun(2, {}, true, attack.Source(), true);
    Run(1.5);
    EXPECT_TRUE(monster.GetOverlay(snow, false));
    Run(1);
    EXPECT_FALSE(monster.GetOverlay(snow, false));
    // Here the source is the hero and not one of his attacks, so no overlay appears.
    monster.Stun(1, {}, true, &hero, true);
    EXPECT_FALSE(monster.GetOverlay(snow, false)) << "by no attack";
    attack.FinishedUse();
    ability->UnApplyDestroy();
}

TEST_F(Shorvick, SleetStrikesAndFreezes)
{
    Monster &first = Come({1000, 500}), &near = Come({1150, 500}), &far = Come({1300, 500});
    Strike(91012, 0.9);
    EXPECT_EQ(1e9, first.Health()) << "it falls";
    Run(9);
    const auto isSlow = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents);
    };
    // The second monster stands 150 from the first and is struck with it; the third, at 300, is
    // out of reach.
    for (Monster* const struck : {&first, &near}) {
        EXPECT_EQ(1e9 - struck->Health(), Damage(91012) * 3);
        EXPECT_TRUE(isSlow(*struck));
    }
    EXPECT_EQ(1e9, far.Health());
    EXPECT_FALSE(hero.Attacking() || isSlow(far));
    EXPECT_EQ(Party().Controller()->GetWeatherType(), WeatherType::SnowingOnly);
}
