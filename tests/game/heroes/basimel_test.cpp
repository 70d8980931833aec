/*
 * Checks a hero's abilities in a small arena by granting their effects by ID and comparing health,
 * stacks and slots with worked-out numbers. Most tests act through the party's events or direct
 * damage instead of waiting for the hero to attack by himself, then let time run so that burns,
 * cooldowns and swaps can pass. Each granted effect is taken off again within its test. The rain
 * of fire is the one played both watched and unwatched, with the same results expected.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/heroes/basimel/basimel_healing_flame_handler.h"
#include "game/effects/heroes/basimel/basimel_self_sacrifice_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Basimel : HeroArena {
    explicit Basimel(bool watched = true, std::int32_t level = 5)
        : HeroArena("basimel", {.heroes = {{1001, level, {5572, 5576}}, {1002}, {1003}}, .watched = watched})
    {
    }

    // Deals a flat 1000 with an attack of its own making. The event has to follow the damage and
    // precede FinishedUse, since its listeners are still handed the attack. It hides the Strike of
    // HeroArena, which a test must therefore call by its full name.
    void Strike(Monster& monster, std::int32_t attackID = 3001)
    {
        HeroAttackInstance& attack = BeginAttack(attackID);
        attack.DamageMonsterTarget(&monster.TargetReference(), 1000, 1);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
    }
};

struct BasimelsPhoenix : Basimel {
    BasimelsPhoenix() : Basimel(true, 50) { }
};

struct BasimelSeenOrNot : Basimel, testing::WithParamInterface<bool> {
    BasimelSeenOrNot() : Basimel(GetParam()) { }
};

}

TEST_F(Basimel, MonstersBurnUntilNobodyFansTheFire)
{
    const Ref<Effect> fire = Grant(91942);
    Monster& monster = Come({1200, 500});
    // Returns the health lost since the previous call: the exchange stores the present health as
    // the new starting point, so each expectation below covers just the time since the last one.
    auto lost = [&monster, before = monster.Health()]() mutable {
        return double(std::exchange(before, monster.Health()) - monster.Health());
    };
    Strike(monster);
    const double tick = double(hero.AttackDamage(*hero.BaseAttack())) / 2;
    EXPECT_NEAR(lost(), 1000, 0.01);
    Run(1.1);
    // One tick falls into the 1.1 seconds. The burn raises the damage the monster takes by a fifth
    // for each stack, its own ticks included, hence the 1.2.
    EXPECT_NEAR(lost(), tick * 1.2, 0.01);
    Strike(monster);
    // The first burn is still on, so the blow of 1000 counts 1.2 times. It then adds a second
    // stack, and the next tick is worth two ticks at a factor of 1.4.
    EXPECT_NEAR(lost(), 1200, 0.01);
    Run(1);
    EXPECT_NEAR(lost(), tick * 2 * 1.4, 0.01);
    Run(5);
    EXPECT_NEAR(lost(), tick * 4 * 1.4, 0.01) << "two more ticks";
    // By now the burn has gone out, and the blow is back to its plain 1000.
    Strike(monster);
    EXPECT_NEAR(lost(), 1000, 0.01);
    fire->UnApplyDestroy();
    Strike(monster);
    Run(3);
    // With the effect removed a blow lights no fire: three more seconds add nothing to the 1000.
    EXPECT_NEAR(lost(), 1000, 0.01);
}

TEST_F(BasimelsPhoenix, BreathFansTheFire)
{
    const Ref<Effect> fire = Grant(91942), breath = Grant(91948);
    Monster& monster = Come({1200, 500});
    // At a fifth for each stack, 1.6 means that the first blow left three stacks. Three more would
    // make 2.2, but the limit of four holds the factor at 1.8.
    for (const double factor : {1., 1.6, 1.8}) { // at most four stacks
        const Quad before = monster.Health();
        Strike(monster);
        EXPECT_NEAR(double(before - monster.Health()), 1000 * factor, 0.01);
    }
    fire->UnApplyDestroy();
    breath->UnApplyDestroy();
}

TEST_F(Basimel, HealingCountsByItsDigits)
{
    const Ref<Effect> flame = Grant(91943);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<BasimelHealingFlameHandler>(&hero);
    const EffectStacks& stacks = *flame->GetEffectKeyAtIndex(1)->Stacks();
    // Takes the full amount of the heal and the part of it that counted as separate numbers, so
    // that a test can make them differ.
    const auto heal = [this](Hero& by, double amount, double counted) {
        Party().Events().FireHealApplied(by, amount, counted, GetHero(1002));
    };
    heal(GetHero(1002), 100, 100);
    EXPECT_EQ(handler.AmountHealed(), 0);
    // The counted 999 goes into the total, not the 2000. The stacks are one less than the digits
    // of the total: 999 gives 2, and one point more makes 1000 and gives 3.
    heal(hero, 2000, 999);
    EXPECT_EQ(handler.AmountHealed(), 999);
    EXPECT_EQ(stacks.StackCount(), 2);
    heal(hero, 1, 1);
    EXPECT_EQ(stacks.StackCount(), 3);
    const auto catchUp = [&] {
        const_cast<BasimelHealingFlameHandler&>(handler).CatchUp(
            {Party().Controller()->ActiveCampaign(), 1, 1, 100, 0});
    };
    catchUp();
    // The catch-up adds nothing as long as the second effect isn't granted.
    EXPECT_EQ(handler.AmountHealed(), 1000);

    const Ref<Effect> tailfeathers = Grant(91944);
    heal(hero, 100, 60);
    // With the second effect on, half of the uncounted healing is added too: 60 + (100 - 60) * 0.5
    // = 80 on top of 1000.
    EXPECT_EQ(handler.AmountHealed(), 1080);
    catchUp();
    // The same catch-up that added nothing before now brings 312 more.
    EXPECT_NEAR(double(handler.AmountHealed()), 1080 + 2 * 3.9 * 100 * 0.5 * 0.8, 0.01);
    tailfeathers->UnApplyDestroy();
    flame->UnApplyDestroy();
    EXPECT_EQ(stacks.StackCount(), 0);
}

TEST_F(Basimel, TakesThePlaceOfWhoWouldDie)
{
    const Ref<Effect> ability = Grant(91945);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<BasimelSelfSacrificeHandler>(&hero);
    UserStatHandler& stats = UserData::Instance().StatHandler();
    Monster& killer = Come({1200, 500});
    Hero& other = GetHero(1002);
    // Both slots are fetched before anyone moves, so the names keep meaning the original places
    // while the heroes trade them.
    FormationSlot &mine = *hero.Slot(), &theirs = *other.Slot();
    // Hits for 40 more than the hero has left, which kills unless something steps in.
    const auto kill = [&](Hero& one) { one.TakeDamage(one.Health() + 40, &killer, HeroDamageType{}); };

    // The blow is noted beforehand because the health it is computed from changes. The saved hero
    // is expected to get the whole blow as health, up to the maximum.
    const double blow = other.Health() + 40;
    kill(other);
    EXPECT_DOUBLE_EQ(other.Health(), std::min(blow, other.MaxHealth()));
    EXPECT_TRUE(mine.GetHero() == &other && theirs.GetHero() == &hero);
    // During the swap the saved slot stays his own, although he stands in the other's.
    EXPECT_EQ(hero.SaveSlotID(), mine.SlotID());
    EXPECT_TRUE(mine.Locked() && theirs.Locked());
    Run(2.5);
    EXPECT_EQ(handler.DurationRemaining(), 3);
    // 18 seconds are left here, and the runs of 3 and 15 below use them up, so the second
    // sacrifice can happen. The kill in between comes too early and is fatal.
    EXPECT_EQ(handler.CooldownRemaining(), 18);
    Run(3);
    EXPECT_TRUE(mine.GetHero() == &hero && theirs.GetHero() == &other);
    EXPECT_FALSE(mine.Locked() || theirs.Locked());
    EXPECT_EQ(stats.BasimelNobleSacrifice, 1);
    kill(other);
    EXPECT_FALSE(other.Alive()) << "too soon";
    other.RestoreHealth(false);
    Run(15);

    kill(other);
    EXPECT_TRUE(theirs.GetHero() == &hero);
    // A change of area ends the swap at once, with the slots unlocked again. The statistic counts
    // swaps that last their full time, so it stays at 1.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_TRUE(mine.GetHero() == &hero && !mine.Locked());
    EXPECT_EQ(stats.BasimelNobleSacrifice, 1) << "it was cut short";
    ability->UnApplyDestroy();
}

TEST_P(BasimelSeenOrNot, FireRainsOnAllFiveTimes)
{
    Monster &near = Come({700, 500}), &far = Come({1500, 500});
    HeroArena::Strike(91947, 3.4);
    // One rain has fallen after 3.4 seconds. He is still attacking at 10.4, and by 12.4 all five
    // have hit the near and the far monster alike.
    EXPECT_EQ(1e9 - near.Health(), Damage(91947));
    Run(7);
    EXPECT_TRUE(hero.Attacking());
    Run(2);
    for (const Monster* const monster : {&near, &far})
        EXPECT_EQ(1e9 - monster->Health(), Damage(91947) * 5);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
}

INSTANTIATE_TEST_SUITE_P(Party, BasimelSeenOrNot, testing::Bool());
