/*
 * Lets a hero use two of his attacks and shorten the ultimates of others, and compares what
 * monsters lose, what he regains and which cooldowns fall. Damage is measured from the monsters'
 * maximum health, while the cooldown test fires the end of an attack by hand and lets no time
 * pass.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Kelvareth : HeroArena {
    Kelvareth() : HeroArena("kelvareth") { }
    static double Lost(const Monster& monster) { return double(monster.MaxHealth() - monster.Health()); }
};

}

TEST_F(Kelvareth, HitsAgainWhomSomebodyHasJustHit)
{
    Monster &first = Come({1200, 400}), &second = Come({1300, 600});
    Strike(90001, 14);
    EXPECT_FALSE(hero.Attacking());
    const double once = double(Damage(90001));
    EXPECT_NEAR(Lost(first), once, 1e-6);
    EXPECT_NEAR(Lost(second), once, 1e-6);
    const double ultimate = double(Party().GetActiveCampaignData().UltimateDamageDPS());
    hero.SetUltimateAttackReady();
    Run(14);
    // The first use has already cost each monster `once`. The second must add more than another
    // `once` and the whole ultimate damage together, so a plain repetition would fail.
    EXPECT_GT(Lost(first), 2 * once + ultimate);
    EXPECT_GT(Lost(second), 2 * once + ultimate);
}

TEST_F(Kelvareth, Pounces)
{
    Monster& monster = Come({800, 500});
    hero.ChangeHealthBy(-hero.MaxHealth() / 2, false, nullptr, false);
    Strike(90002, 14);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(Lost(monster), double(Damage(90002)), 1e-6);
    // He started from half his health, so more than 0.4 of the maximum has come back.
    EXPECT_GT(hero.HealthPercent(), 0.9);
}

TEST_F(Kelvareth, ShortensTheUltimatesOfOthers)
{
    const Ref<Effect> ability = Grant(90003);
    // The ultimate is set first because its definition is dereferenced next. No Run follows, so a
    // fall from 40 can come only from the event.
    const auto left = [this](std::int32_t id) {
        GetHero(id).SetNewUltimateAttack(3002, false);
        AttackDef& ultimate = *GetHero(id).UltimateAttack();
        ultimate.SetCooldownTimer(40);
        HeroAttackInstance& attack = BeginAttack(3002);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
        return ultimate.CooldownTimer();
    };
    EXPECT_EQ(left(1002), 40);
    const Ref<Effect> outflanks = Grant(90004);
    EXPECT_EQ(left(1002), 30);
    EXPECT_EQ(left(1003), 40) << "an exception";
    outflanks->UnApplyDestroy();
    ability->UnApplyDestroy();
}
