// The attacks that heroes share.
#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

// The reference to the hero is initialised by Prepare(), so the whole battle is set up while the
// fixture is being constructed. A test therefore starts with hero 1001 in place and the list of
// monsters empty, and calls CallMonsters() at the moment it wants them.
struct UsualAttacks : BattleParty {
    Hero& Prepare()
    {
        Define(*platform::ReadFile("tests/game/heroes/usual_attacks.json"));
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "hero_defines": [{"id": 1001, "base_health": 1000000}]})");
        UseLongFigures();
        Begin({.heroes = {{.id = 1001, .level = 5}}, .watched = true});
        // With the base attacks paused, the health that Strike() sees vanish comes from the
        // ultimate attack alone.
        GetHero(1001).PauseAttacks(AttacksPausedFlags::Base);
        return GetHero(1001);
    }

    void CallMonsters()
    {
        // They stand 400 apart at one height. The health of 1e6 is repeated in the test that
        // checks whether each of them was hurt, so change both together.
        for (const float x : {800, 1200, 1600})
            monsters.push_back(&CallMonster(Party(), {.Health = 1e6, .At = {x, 500}, .Stands = true}));
    }

    // How many times the attack's damage each of the monsters gets, the least first.
    std::vector<double> Strike(std::int32_t attack)
    {
        // Health is noted anew for each strike, because the same monsters serve several strikes in
        // a row and are not healed between them.
        std::vector<Quad> before;
        for (const Ref<Monster>& monster : monsters)
            before.push_back(monster->Health());
        hero.SetNewUltimateAttack(attack, false);
        hero.SetUltimateAttackReady();
        Run(0.2);
        // The attack has to be under way 0.2 after it was made ready and over 12 later. An attack
        // that never starts, or never ends, fails here and not just in the figures.
        EXPECT_TRUE(hero.UltimateAttack()->Active);
        Run(12);
        EXPECT_FALSE(hero.UltimateAttack()->Active);
        std::vector<double> times;
        // The loss is divided by the damage of the attack still set on the hero: a monster that
        // lost twice that damage yields 2, an untouched one 0.
        for (std::size_t i = 0; i < monsters.size(); ++i)
            times.push_back(double((before[i] - monsters[i]->Health()) / hero.AttackDamage(*hero.UltimateAttack())));
        // Sorting frees the tests from knowing which monster was chosen. {0, 0, 1} says that just
        // one of them was struck, once.
        std::ranges::sort(times);
        return times;
    }

    std::vector<Ref<Monster>> monsters;
    Hero& hero{Prepare()};
};

}

TEST_F(UsualAttacks, DealTheirDamageOnce)
{
    CallMonsters();
    using Times = std::vector<double>;
    EXPECT_EQ(Strike(90010), Times({1, 1, 1})) << "leaps from one to the next";
    EXPECT_EQ(Strike(90011), Times({0, 0, 1})) << "teleports";
    EXPECT_EQ(Strike(90012), Times({0, 0, 1})) << "whirls";
    EXPECT_EQ(Strike(90013), Times({0, 0, 1})) << "jumps";
    EXPECT_EQ(Strike(90014), Times({0, 0, 2})) << "shoots";
    EXPECT_EQ(Strike(90015), Times({0, 0, 1})) << "stabs";
    EXPECT_EQ(Strike(90017), Times({0, 0, 1})) << "jumps and hesitates";
}

// It leaps where it stands, and then to each of them.
TEST_F(UsualAttacks, ReachAllMonstersThatComeAfterTheStart)
{
    hero.SetNewUltimateAttack(90010, false);
    // Nobody is there to aim at yet, so the attack would otherwise wait. The flag belongs to the
    // attack that was just set, hence it comes after SetNewUltimateAttack() and before the attack
    // is made ready.
    hero.UltimateAttack()->RequireTargetsToStart = false;
    hero.SetUltimateAttackReady();
    Run(0.2);
    CallMonsters();
    Run(12);
    for (const Ref<Monster>& monster : monsters)
        EXPECT_LT(monster->Health(), 1e6) << monster->X();
}

TEST_F(UsualAttacks, ShotsHitOnceMoreForEachAbilityThatSpreadsThem)
{
    CallMonsters();
    const Ref<Effect> spread = Apply(hero, "add_attack_aoe_targets,50,600");
    // One monster stays untouched, one takes the plain damage and one takes half as much again.
    EXPECT_EQ(Strike(90016), std::vector<double>({0, 1, 1.5}));
    spread->UnApplyDestroy();
}

TEST_F(UsualAttacks, ArriveWithoutAProjectile)
{
    Define(
        R"({"attack_defines": [{"id": 90014, "num_targets": 1, "animations": [{"type": "ranged_attack", "projectile": "no such thing",
        "hold_shoot_frame": true, "shoot_frame": 5, "end_frame": 19}]}]})");
    // The battle began in the fixture with the earlier definitions, so the changed attack has to
    // be loaded before Strike() sets it.
    LoadDefinitions({"attack_defines"_sym});
    CallMonsters();
    // The last figure is the greatest after sorting: the damage arrives once even though the
    // projectile's name is unknown, and the log gets a single warning for it.
    EXPECT_EQ(Strike(90014).back(), 1);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(UsualAttacks, EffectsWaitForAHit)
{
    // The effect is tied to the projectile and not to a frame of the animation, so it may come
    // after the attack itself has ended.
    Define(R"({"attack_defines": [
        {"id": 90014, "num_targets": 1, "animations": [{"type": "ranged_attack", "projectile": "generic", "shoot_frame": 5, "end_frame": 19,
         "effect_frames": {"projectile+3": {"effect_string": "hero_dps_multiplier_mult,100", "apply_to_hero": true, "for_time": 5}}}]}]})");
    LoadDefinitions({"attack_defines"_sym});
    CallMonsters();
    const auto begin = [&](std::int32_t attack) {
        hero.SetNewUltimateAttack(attack, false);
        hero.SetUltimateAttackReady();
        Run(0.1, 0.05);
        EXPECT_TRUE(hero.UltimateAttack()->Active);
    };
    const auto hasEffect = [&] { return hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false); };
    begin(90014);
    // At 2.6 the attack is over and the effect has not come; at 4.6 it has. As it lasts 5, it is
    // gone by 9.6 at the latest, well before the check at 14.6.
    Run(2.5);
    EXPECT_FALSE(hero.UltimateAttack()->Active);
    EXPECT_FALSE(hasEffect());
    Run(2);
    EXPECT_TRUE(hasEffect()) << "also after its attack";
    Run(10);
    EXPECT_FALSE(hasEffect());

    begin(90014);
    // Stopped after 0.1, the attack has not shot yet. What it was waiting for must be dropped, or
    // the hits of 90016 would set off the effect of 90014.
    hero.Slot()->HeroGraphic().StopAnimation();
    begin(90016);
    Run(5);
    EXPECT_FALSE(hasEffect()) << "the shots of another attack bring none";
    begin(90014);
    Run(0.3);
    // This time the stop comes at 0.4, when the shots have already left, and their effect must
    // still arrive.
    hero.Slot()->HeroGraphic().StopAnimation();
    Run(4.5);
    EXPECT_TRUE(hasEffect()) << "its own shots were on their way";
    Run(10);
}

TEST_F(UsualAttacks, ComeHome)
{
    Define(R"({"attack_defines": [
        {"id": 90013, "animations": [{"type": "melee_attack", "return_to_formation": true, "jump_back_speed": 0, "end_frame": 19}]},
        {"id": 90015, "target": "none", "tags": ["ultimate"], "animations": [{"type": "melee_attack", "end_frame": 19}]}]})");
    LoadDefinitions({"attack_defines"_sym});
    FormationCharacter& figure = hero.Slot()->HeroGraphic();
    const Vector2 home = figure.Position();
    const auto begin = [&](std::int32_t attack) {
        hero.SetNewUltimateAttack(attack, false);
        hero.SetUltimateAttackReady();
        // Short steps are used to look at the figure in the middle of its movement.
        Run(0.4, 0.05);
        EXPECT_TRUE(hero.UltimateAttack()->Active);
    };
    begin(90015);
    EXPECT_EQ(figure.X(), home.x) << "there is nobody to leap to";
    Run(2);
    CallMonsters();
    begin(90013);
    EXPECT_GT(figure.X(), home.x + 100);
    Run(2);
    EXPECT_FALSE(hero.UltimateAttack()->Active);
    // The comparison is exact: he must stand on his old place again, not merely near it, even with
    // a jump back speed of 0.
    EXPECT_EQ(figure.X(), home.x);

    begin(90011);
    EXPECT_GT(figure.X(), home.x + 100);
    // The attack is broken off while he is away from home. The sign of the inner graphic's
    // horizontal scale tells which way he looks, so it must be positive after the new scale is
    // set.
    figure.StopAnimation();
    figure.SetScaleMod(2, true);
    EXPECT_GT(figure.HeroGraphic().ScaleX(), 0) << "he looks ahead again";
}

TEST_F(UsualAttacks, LeapsComeToTheirEnd)
{
    FormationCharacter& figure = hero.Slot()->HeroGraphic();
    const Vector2 start = figure.Position();
    auto* const leap = figure.GetAnimation<FormationCharacterAnimationLeap>();
    std::string ends;
    // Each end adds one sign, '+' for a finished leap and '-' for one broken off, so the string
    // also shows a callback that comes twice.
    const auto done = Bind(&hero, [&ends](bool finished) { ends += finished ? '+' : '-'; });
    figure.SetAnimation(leap);
    // A way of 300 at a speed of 300 takes 1, which is what Start() returns. Halfway, at 0.5, the
    // figure is 150 along and 100 up, and up means a smaller Y.
    EXPECT_EQ(leap->Start(start + Vector2{300, 0}, 300, 100, done, {.JumpSequence = 2, .FollowAnimation = 3}), 1);
    Run(0.5, 0.05);
    EXPECT_NEAR(figure.X(), start.x + 150, 20);
    EXPECT_NEAR(figure.Y(), start.y - 100, 5);
    Run(0.7, 0.05);
    EXPECT_EQ(figure.X(), start.x + 300);
    EXPECT_EQ(ends, "+");
    // The delay is not part of the returned time, which is 1 again. The stop at 0.5 falls within
    // the delay, so the figure has not moved, yet the callback must still report the end, once.
    EXPECT_EQ(leap->Start(start, 300, 0, done, {.Delay = 1}), 1);
    Run(0.5);
    figure.StopAnimation();
    Run(2);
    EXPECT_EQ(figure.X(), start.x + 300);
    EXPECT_EQ(ends, "+-");
}
