/*
 * Checks a bonus for completing an area, a change of form while the hero is attacked, and an
 * ultimate in which his friends run across the field. Two tests drive the quest and the formation
 * slot directly and read the effects over time. The run itself is a fixture method, shared by the
 * watched and the unseen arena.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/monster_target.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t stampede = 91310;

struct Hazzleby : HeroArena {
    explicit Hazzleby(bool watched = true)
        : HeroArena("hazzleby", {.heroes = {{1001, 5, {380, 2389}}, {1002}, {1003}}, .watched = watched})
    {
    }

    bool IsAbilityStronger() { return hero.CheckHasEffect("buff_upgrade"_sym, true); }
    void FriendsRun();
};

struct HazzlebyUnseen : Hazzleby {
    HazzlebyUnseen() : Hazzleby(false) { }
};

}

TEST_F(Hazzleby, EnjoysACompletedArea)
{
    // Fetches the level anew on each call, because completing one leads to another. The arena sets
    // a very high quest goal, so areas are completed here and not by chance.
    const auto complete = [this] {
        AreaLevel& area = *GetArea().GetAreaLevel();
        area.AddQuestProgress(area.QuestRemaining());
    };
    const auto timeLeft = [this] {
        const EffectKey* const bonus
            = hero.EffectKeys().GetEffectsByKey("buff_upgrade"_sym, ParentMode::IncludeParents).FirstOrDefault();
        return bonus ? bonus->ParentEffectKeyHandler().TimeLeft() : 0;
    };
    const Ref<Effect> ability = Grant(91310);
    EXPECT_EQ(timeLeft(), 0);
    complete();
    // The change of area takes a while, and the bonus can't run down while the game's timers stand
    // still. Both must be settled before the 5 seconds below mean anything.
    while (GetArea().GetAreaLevel()->Level() == 1 || !Party().Controller()->ShouldGameTimersRun())
        Run(0.5);
    Run(5);
    const std::int32_t left = timeLeft();
    EXPECT_LE(left, 6);
    Come({900, 450}).KillMonster({.ForceKillNow = true});
    EXPECT_EQ(timeLeft(), left) << "this area isn't complete";
    complete();
    // A new completion starts the bonus at its full 10 seconds again instead of adding to what is
    // left.
    EXPECT_EQ(timeLeft(), 10);
    ability->UnApplyDestroy();
    EXPECT_EQ(timeLeft(), 0);
}

TEST_F(Hazzleby, IsAWolfWhileHeIsAttacked)
{
    const EffectStacks& pet = *hero.GetUpgradeEffectStacks(380);
    const Ref<Effect> ability = Grant(91311);
    Monster& monster = Come({900, 450});
    const Ref<MonsterTarget> archer = &monster.TargetReference();
    Place().AddRangedAttacker(*archer, 7);
    Run(0.2);
    EXPECT_TRUE(hero.BaseAttacksPaused() && IsAbilityStronger());
    EXPECT_EQ(hero.TemporaryHP(), 20);
    // At 6.7 seconds the stacks have reached 5 and the form is complete, with its own attack and
    // graphic.
    Run(6.5);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    EXPECT_EQ(hero.HeroGraphic(), 20012);
    EXPECT_EQ(pet.StackCount(), 5);
    EXPECT_GE(UserData::Instance().StatHandler().HazzlebyMobbikMaxedTime, 1);
    Run(9);
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    EXPECT_FALSE(IsAbilityStronger());
    // When the form ends the stacks fall from 5 to 3 and aren't lost at once.
    EXPECT_EQ(pet.StackCount(), 3);
    ability->UnApplyDestroy();
}

void Hazzleby::FriendsRun()
{
    Hero& other = GetHero(1002);
    const Monster& strong = Come({1200, 500});
    Strike(stampede, 3);
    EXPECT_TRUE(hero.Attacking());
    Run(4);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_GE(double((1e9 - strong.Health()) / Damage(stampede)), 1);
    EXPECT_EQ(other.TemporaryHP(), other.MaxHealth()) << "they have killed nobody";

    other.SetHealth(other.MaxHealth() / 2);
    // Held weakly, because the monster may be destroyed after its death while the attack is still
    // running.
    const Weak<Monster> weak = &Come({900, 500}, 1);
    Strike(stampede, 7);
    EXPECT_FALSE(weak && weak->IsAlive());
    // From half health the kill heals a tenth of the maximum: 0.5 + 0.1 = 0.6.
    EXPECT_NEAR(other.HealthPercent(), 0.6, 1e-6);
}

TEST_F(Hazzleby, FriendsRunAcrossTheField)
{
    FriendsRun();
}

TEST_F(HazzlebyUnseen, FriendsRunAcrossTheField)
{
    FriendsRun();
}
