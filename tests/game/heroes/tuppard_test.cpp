/*
 * Checks the abilities of one hero by granting effects by number and watching what changes around
 * him: points that depend on who stands beside him, a delayed strike, bombs, smoke and healing.
 * The fixture adds only Points(), which asks the handler for its current sum. Time passes only
 * inside Strike and Run, so the order of strikes, waits and checks is what proves a delay or an
 * expiry.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tuppard : HeroArena {
    Tuppard() : HeroArena("tuppard") { }
    int Points() const { return TuppardAtonementForThePastHandler::GetAtonementPoints(&hero); }
};

}

TEST_F(Tuppard, AtonesBesideOthers)
{
    const Ref<Effect> effect = Grant(90840);
    EXPECT_EQ(Points(), -1) << "1002 is chaotic";
    const Ref<Effect> neutral = Grant(90847);
    EXPECT_EQ(Points(), -2) << "1003 is neutral";
    // With 1002 out of the formation only the neutral 1003 still counts, so -2 becomes -1, and
    // without the second effect it is 0.
    GetHero(1002).Slot()->Init(nullptr);
    EXPECT_EQ(Points(), -1);
    neutral->UnApplyDestroy();
    EXPECT_EQ(Points(), 0);

    Come({700, 500});
    // The key at index 1 is the temporary buff: the strike switches it on, and two more seconds
    // are enough for it to run out.
    const EffectKeyHandler& buff = *effect->GetEffectKeyAtIndex(1);
    EXPECT_FALSE(buff.IsApplied());
    Strike(526, 0.5);
    EXPECT_TRUE(buff.IsApplied());
    Run(2);
    EXPECT_FALSE(buff.IsApplied());
    effect->UnApplyDestroy();
}

TEST_F(Tuppard, CloudStrikesAndBlesses)
{
    const Ref<Effect> effect = Grant(90841);
    const double health = hero.MaxHealth();
    Monster& monster = Come({700, 500});
    Strike(90848, 1);
    // The second spent in Strike passes without damage; the blow lands during the next 1.5
    // seconds, together with the doubled health.
    EXPECT_EQ(monster.Health(), 1e9);
    Run(1.5);
    EXPECT_EQ(1e9 - monster.Health(), Damage(90848));
    EXPECT_EQ(hero.MaxHealth(), health * 2);
    Run(5);
    // The same loss as before shows that the cloud strikes once, while the blessing has ended.
    EXPECT_EQ(1e9 - monster.Health(), Damage(90848));
    EXPECT_EQ(hero.MaxHealth(), health);
    effect->UnApplyDestroy();
}

TEST_F(Tuppard, DropsBombsThatHurtOthers)
{
    const Ref<Effect> effect = Grant(90843);
    const Hero &first = GetHero(1002), &second = GetHero(1003);
    Run(30);
    const double lost = first.MaxHealth() - first.Health() + second.MaxHealth() - second.Health();
    EXPECT_GT(lost, 0);
    // Whom the bombs hit and how often is left open, so the losses are summed and need only be a
    // multiple of 7.
    EXPECT_EQ(std::fmod(lost, 7), 0);
    effect->UnApplyDestroy();
}

TEST_F(Tuppard, SmokeStaysWhereHeStrikes)
{
    const Ref<Effect> effect = Grant(90844);
    Monster &struck = Come({900, 500}), &near = Come({1000, 500}), &far = Come({1300, 500});
    const auto isInSmoke = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("increase_monster_damage_taken"_sym, ParentMode::DontIncludeParents);
    };
    HeroAttackInstance& attack = BeginAttack(90849);
    attack.DamageMonsterTarget(&struck.TargetReference(), 1, 1);
    attack.FinishedUse();
    Run(1);
    EXPECT_TRUE(isInSmoke(struck) && isInSmoke(near));
    // The smoke reaches the monster 100 away from the one struck, but not the one 400 away.
    EXPECT_FALSE(isInSmoke(far));
    Run(3);
    EXPECT_FALSE(isInSmoke(struck));
    effect->UnApplyDestroy();
}

TEST_F(Tuppard, HealsTheWeakestOnceSomebodyIsBadlyHurt)
{
    const Ref<Effect> effect = Grant(90845), more = Grant(90846);
    Hero &weak = GetHero(1002), &weaker = GetHero(1003);
    const double first = weak.MaxHealth() * 0.8, second = weaker.MaxHealth() * 0.6;
    weak.SetHealth(first);
    weaker.SetHealth(second);
    Come({700, 500});
    Strike(90849, 3);
    // At 80% and 60% health nobody is hurt badly enough, so the attack heals no one; with 1003 at
    // 1 health, the same attack gives 5 to both.
    EXPECT_EQ(weak.Health(), first);
    EXPECT_EQ(weaker.Health(), second);
    weaker.SetHealth(1);
    Strike(90849, 3);
    EXPECT_EQ(weak.Health(), first + 5);
    EXPECT_EQ(weaker.Health(), 6);
    effect->UnApplyDestroy();
    more->UnApplyDestroy();
}
