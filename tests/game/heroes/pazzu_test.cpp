/*
 * Holds Pazzu to exact figures: his ultimate is a game of well-timed uses, and his other abilities
 * earn and spend ki points. A test grants an ability by its number, brings monsters, lets him
 * strike and reads points, cooldown and lost health. UseUltimate goes through the running party,
 * while Blow calls the attack's steps itself and lets no time pass. One scenario is shared by the
 * watched and the blind set-up; unwatched, the game is left out.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/monster_target.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/pazzu/ki_points_handler.h"
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Pazzu : HeroArena {
    explicit Pazzu(bool watched = true, bool blind = false)
        : HeroArena("pazzu", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched, .blind = blind})
    {
        hero.SetNewUltimateAttack(93225, false);
    }

    PazzuKiPoints& Points() const { return PazzuKiPoints::Of(*Party().Controller()); }
    float UntilUltimate() const { return hero.UltimateAttack()->CooldownTimer(); }
    // Makes the ultimate ready whatever its cooldown, then lets time pass, so seconds is the gap
    // until the next use. That gap decides between going on and losing.
    void UseUltimate(double seconds)
    {
        hero.SetUltimateAttackReady();
        Run(seconds);
    }
    // A blow that hits all of these.
    void Blow(std::initializer_list<Monster*> hit, std::int32_t attack = 3001, Quad damage = 1)
    {
        // One instance serves all the monsters, so whoever listens sees one blow, started and
        // ended once. An empty list still starts and ends the attack.
        HeroAttackInstance& blow = BeginAttack(attack);
        StartParams params;
        hero.OnAttackStarted(blow, params);
        for (Monster* const monster : hit)
            blow.DamageMonsterTarget(&monster->TargetReference(), damage, 1);
        hero.OnAttackEnded(blow);
        blow.FinishedUse();
    }

    void PlayUntilTheWave()
    {
        Ref<Effect> game = Grant(93224);
        Monster &near = Come({900, 450}), &far = Come({1500, 550});
        const Quad damage = Damage(93225);
        // Both begin with 1e9 health, so this is what they lost together, in multiples of the
        // ultimate's damage.
        const auto dealt = [&] { return double((2e9 - near.Health() - far.Health()) / damage); };
        UseUltimate(1.8);
        EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
        EXPECT_EQ(Points().Count(), 5);
        EXPECT_NEAR(dealt(), 0.5, 1e-9);
        EXPECT_LE(UntilUltimate(), 0);
        UseUltimate(1.8);
        UseUltimate(1.9);
        EXPECT_NEAR(dealt(), 1.5, 1e-9);
        UseUltimate(1);
        // Three uses dealt 0.5 each, which makes 1.5; the fourth adds 6. At 5 points a use the
        // count is then 20.
        EXPECT_NEAR(dealt(), 7.5, 1e-9) << "the wave";
        EXPECT_EQ(Points().Count(), 20);
        EXPECT_GT(UntilUltimate(), 50);
        EXPECT_TRUE(hero.BaseAttacksPaused());
        Run(3);
        EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
        game->UnApplyDestroy();
        EXPECT_EQ(Points().Count(), 20);
        // Ending the ability keeps the points; granting it anew starts from 0.
        game = Grant(93224);
        EXPECT_EQ(Points().Count(), 0);
        game->UnApplyDestroy();
    }
};

struct UnseenPazzu : Pazzu {
    UnseenPazzu() : Pazzu(true, true) { }
};

struct AbsentPazzu : Pazzu {
    AbsentPazzu() : Pazzu(false) { }
};

}

TEST_F(Pazzu, PlaysUntilTheWave)
{
    PlayUntilTheWave();
}

TEST_F(UnseenPazzu, PlaysUntilTheWave)
{
    PlayUntilTheWave();
}

// Unwatched there is no game: two uses give 5 points apiece, the long cooldown runs and the
// monster is unhurt.
TEST_F(AbsentPazzu, OnlyGainsPoints)
{
    const Ref<Effect> game = Grant(93224);
    const Monster& monster = Come({900, 450});
    UseUltimate(3);
    UseUltimate(3);
    EXPECT_EQ(Points().Count(), 10);
    EXPECT_GT(UntilUltimate(), 50);
    EXPECT_EQ(monster.Health(), 1e9);
    game->UnApplyDestroy();
}

TEST_F(Pazzu, LosesTooEarlyAndTooLate)
{
    const Ref<Effect> game = Grant(93224);
    const auto isPlaying = [&] { return hero.CheckHasEffect("strength"_sym, false); };
    for (const double until : {1., 4.}) {
        UseUltimate(until);
        // After 1 second a second use comes too early and loses. With 4 seconds no further use is
        // needed, since waiting that long has lost already.
        if (until < 3)
            UseUltimate(0.3);
        EXPECT_GT(UntilUltimate(), 50) << until;
        EXPECT_TRUE(isPlaying()) << until;
        Run(2);
        EXPECT_FALSE(isPlaying()) << until;
    }
    UseUltimate(1);
    Party().Controller()->SetActiveAreaByID(2, true);
    Run(0.1);
    EXPECT_FALSE(isPlaying());
    EXPECT_GT(UntilUltimate(), 50);
    Run(10);
    game->UnApplyDestroy();
}

TEST_F(Pazzu, StillShootsWhenHeChangesPlaces)
{
    const Ref<Effect> game = Grant(93224);
    const Monster& monster = Come({900, 450});
    Blow({}, 93225);
    // He stays where he is; the event alone ends the game, while the shot already begun still
    // lands for 0.5.
    Party().Events().FireHeroSlotChanged(hero, &Place(), &Place());
    EXPECT_GT(UntilUltimate(), 50);
    Run(1.5);
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / Damage(93225)), 0.5, 1e-9);
    game->UnApplyDestroy();
}

TEST_F(Pazzu, WaveOfAnEndedGameLeavesTheNextAlone)
{
    const Ref<Effect> game = Grant(93224);
    Come({900, 450});
    UseUltimate(1.8);
    UseUltimate(1.8);
    UseUltimate(1.9);
    // The fourth use would bring the wave, but the change of place ends the game first. A new game
    // begins half a second later and must outlast whatever is left of the old one.
    Blow({}, 93225);
    Party().Events().FireHeroSlotChanged(hero, &Place(), &Place());
    Run(0.5);
    UseUltimate(1.75);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    game->UnApplyDestroy();
}

TEST_F(Pazzu, ADoubleClickStillShoots)
{
    const Ref<Effect> game = Grant(93224);
    const Monster& monster = Come({900, 450});
    // Two uses 0.02 seconds apart make one shot of 0.5 and don't lose the game.
    UseUltimate(0.02);
    UseUltimate(1.9);
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / Damage(93225)), 0.5, 1e-9);
    for (int uses = 0; uses < 2; ++uses) { // the second ends a game, the next begins another
        UseUltimate(1);
        EXPECT_EQ(UntilUltimate() <= 0, uses == 0) << uses;
    }
    UseUltimate(1.5);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_LE(UntilUltimate(), 0) << "the end of the last game doesn't stop it";
    game->UnApplyDestroy();
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
}

TEST_F(Pazzu, StunsAsLongAsHeHasKi)
{
    const Ref<Effect> strike = Grant(93223);
    Monster &first = Come({900, 450}), &second = Come({950, 550}), &weak = Come({1000, 500}, 1);
    const auto isWeak = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents);
    };
    Blow({&first});
    EXPECT_FALSE(first.Stunned());
    Points().Add(100);
    // The 100 are cut to the maximum of 60, and 57 less leaves 3. A blow then costs one point
    // however many it hits, so the one on two monsters leaves 2, and two more blows leave 0.
    EXPECT_EQ(Points().Count(), 60);
    Points().Add(-57);
    Blow({&first, &second});
    EXPECT_EQ(Points().Count(), 2);
    EXPECT_TRUE(first.Stunned() && second.Stunned());
    Blow({&first, &weak}, 3001, 5);
    EXPECT_TRUE(isWeak(first) && isWeak(second));
    EXPECT_EQ(first.EffectKeys()
                  .GetEffectsByKey("weakness"_sym, ParentMode::DontIncludeParents)
                  .FirstOrDefault()
                  ->GetBaseAmount(),
        25);
    Blow({&first});
    EXPECT_EQ(Points().Count(), 0);
    EXPECT_FALSE(isWeak(first) || isWeak(second));
    EXPECT_EQ(Party().StatHandler().GetStatValue("pazzu_maximum_ki_points"_sym), 60);
    strike->UnApplyDestroy();
}

TEST_F(Pazzu, HurriesWithoutKi)
{
    const Ref<Effect> perfect = Grant(93222);
    Monster &usual = Come({900, 450}), &boss = Come({950, 550}, 1e9, true);
    hero.UltimateAttack()->SetCooldownTimer(30);
    Blow({&usual, &boss});
    // No time passes in Blow, so the cooldown can be compared exactly: 30 less 5, once for two
    // monsters. Neither the blow with 93226 nor the one with a point in hand takes off more.
    EXPECT_EQ(UntilUltimate(), 25);
    Blow({&boss}, 93226);
    Points().Add(1);
    Blow({&boss});
    EXPECT_EQ(UntilUltimate(), 25);
    perfect->UnApplyDestroy();
}

TEST_F(Pazzu, CollectsPoints)
{
    const Ref<Effect> ability = Grant(93220);
    auto& points = *ActiveEffectKeyHandler::GetHandler<KiPointsHandler>(&hero);
    Monster &first = Come({900, 450}), &second = Come({950, 550});
    Blow({&first, &second});
    // A point is worth 20% and half a second: 4 make 80% and 2 seconds, 6 make 120% and 3 seconds.
    EXPECT_EQ(points.GetDescription(), "Current Ki Points: 1\nDamage Bonus: 20%\nBase Attack Cooldown: 0.5s");
    const Ref<Effect> more = Grant(93221);
    Blow({&first, &second});
    EXPECT_EQ(points.GetDescription(), "Current Ki Points: 4\nDamage Bonus: 80%\nBase Attack Cooldown: 2s");
    Blow({&first}, 93226);
    EXPECT_TRUE(points.ConsumeKiPoints(5));
    EXPECT_FALSE(points.ConsumeKiPoints(1));
    for (int i = 0; i < 4; ++i)
        Blow({&first});
    EXPECT_EQ(points.GetDescription(), "Current Ki Points: 6\nDamage Bonus: 120%\nBase Attack Cooldown: 3s");
    more->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_F(Pazzu, IsStrongerAfterHisFirstUltimate)
{
    Strike(93226, 1);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
    Run(5);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
}
