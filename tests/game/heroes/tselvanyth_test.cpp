/*
 * Tests a panther who fights beside a hero as the companion of his slot. She runs in from the left
 * when her effect is granted, strikes shortly before his base attack is ready and hides when the
 * effect ends. Damage is measured in parts of the hero's own attack, and one of her strikes is
 * worth half of it.
 */
#include "engine/core/util/utils_collections.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tselvanyth : HeroArena {
    Tselvanyth() : HeroArena("mavrel")
    {
        // The arena's hero gets a hidden companion in his definition. The slot is then emptied and
        // filled again, so that it builds the figure from the changed definition.
        hero.Def().CompanionGraphics.assign(1, {.GraphicId = 20001, .OffsetX = 45, .OffsetY = 40, .Visible = false});
        Place().Init(nullptr);
        Place().Init(&hero);
    }

    FormationCharacter& Panther() const { return *Place().Companion(); }
    // Brings the cooldown down to 0.4 seconds, near enough to its end for her to strike.
    void HeIsAlmostReady() { hero.BaseAttack()->SetCooldownTimer(0.4f); }
    double Dealt(Monster& monster) const // in parts of his own attack
    {
        return double((1e9 - monster.Health()) / hero.AttackDamage(*hero.BaseAttack()));
    }
};

}

TEST_F(Tselvanyth, StrikesBeforeHerHero)
{
    const Ref<Effect> first = Grant(91160);
    EXPECT_LT(Panther().X(), 0);
    Run(2);
    EXPECT_EQ(Panther().X(), Place().SlotBasePosition().x + 45);
    Monster& monster = Come({900, 500});
    Run(1);
    // As long as his attack isn't almost ready, she waits although a monster is there.
    EXPECT_EQ(Dealt(monster), 0);
    HeIsAlmostReady();
    Run(3);
    EXPECT_NEAR(Dealt(monster), 0.5, 1e-9) << "once, since he doesn't attack";

    const Ref<Effect> second = Grant(91160);
    EXPECT_LT(Panther().X(), 0) << "comes again for the newer one";
    EXPECT_TRUE(Panther().ShouldBeVisible());
    // The newer grant replaces the older one, so only one key is in force and she doesn't strike
    // twice.
    EXPECT_EQ(engine::Utils::ToList(
                  hero.EffectKeys().GetEffectsByKey("tselvanyth_pre_attack"_sym, ParentMode::DontIncludeParents))
                  .size(),
        1u);
    HeIsAlmostReady();
    Run(3);
    // Half from before and half from this strike.
    EXPECT_NEAR(Dealt(monster), 1, 1e-9);
    hero.KillHero(true);
    EXPECT_FALSE(hero.CheckHasEffect("tselvanyth_pre_attack"_sym, false));
    Run(3);
    EXPECT_FALSE(Panther().ShouldBeVisible());
}

TEST_F(Tselvanyth, StrikesBeforeSheLeaves)
{
    const Ref<Effect> ability = Grant(91160);
    Run(2);
    Monster& monster = Come({900, 500});
    HeIsAlmostReady();
    Run(0.1);
    ASSERT_TRUE(Panther().IsAttacking());
    // The effect goes in the middle of her strike. She must finish it, deal her damage and only
    // then disappear.
    ability->UnApplyDestroy();
    Run(0.1);
    EXPECT_TRUE(Panther().IsAttacking());
    Run(8);
    EXPECT_NEAR(Dealt(monster), 0.5, 1e-9);
    EXPECT_FALSE(Panther().ShouldBeVisible());
}

TEST_F(Tselvanyth, WaitsForAPlace)
{
    // While the hero has no slot there is no companion to show, so the effect must wait and send
    // her in when he returns.
    Place().Init(nullptr);
    const Ref<Effect> ability = Grant(91160);
    Place().Init(&hero);
    EXPECT_TRUE(Panther().ShouldBeVisible());
    EXPECT_LT(Panther().X(), 0);
    ability->UnApplyDestroy();
}

TEST_F(Tselvanyth, AttacksWithHim)
{
    const Ref<Effect> stalking = Grant(91161);
    Monster& monster = Come({900, 500});
    HeroAttackInstance& attack = BeginAttack();
    StartParams params;
    hero.OnAttackStarted(attack, params);
    EXPECT_TRUE(Panther().IsAttacking());
    // The hero's attack is over before any time passes, yet her strike goes on and does the
    // damage.
    attack.FinishedUse();
    Run(2);
    EXPECT_LT(monster.Health(), monster.MaxHealth());
}

TEST_F(Tselvanyth, DashesOff)
{
    Strike(91162, 1);
    EXPECT_TRUE(hero.Attacking() && Panther().ShouldBeVisible());
    Run(3);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_FALSE(Panther().ShouldBeVisible());
    // She leaves to the right past x 1000 and is hidden there.
    EXPECT_GT(Panther().X(), 1000);
}
